/*
 * Exchanges the link to the held surface, and when reading holds it once its implementation has
 * been found.
 */
#include "library/SurfaceKvo.m/Sweep/QelSweepSurfaceKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelSweepSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelSurface* held = GetHeld();
  record.PlainLink(held, "SweepSurface");
  if (record.IsWriting()) return;
  if (!GetImplKvo(held)) RefuseRecord("SweepSurface");
  Hold(held);
}
