/*
 * Finds the source behind a surface and locks or unlocks it with the caller's key; without a
 * source, both calls go to QelKvonull instead.
 */
#include "platform/objects/QelLockSurface.h"

#include "platform/framework/QelReport.h"
#include "platform/objects/QelSurfaceSource.h"

void QelLockSurface(QelSurface* surface, const void* key) {
  if (QelSurfaceSource* const source = QelSourceOf(surface))
    source->Lock(key);
  else
    QelKvonull();
}

void QelUnlockSurface(QelSurface* surface, const void* key) {
  if (QelSurfaceSource* const source = QelSourceOf(surface))
    source->Unlock(key);
  else
    QelKvonull();
}
