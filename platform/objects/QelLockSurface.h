#pragma once

#include "platform/framework/QelExport.h"

class QelSurface;

// Lock and Unlock, with the same key, of the object behind the interface.
QEL_EXPORT void QelLockSurface(QelSurface* surface, const void* key);
QEL_EXPORT void QelUnlockSurface(QelSurface* surface, const void* key);
