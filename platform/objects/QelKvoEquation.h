#pragma once

#include "platform/framework/QelExport.h"

class QelKvoObject;

// Called by every Lock and Unlock, with the new lock count.
inline void QelKvoEquationAddRef(QelKvoObject*, const void* /*owner*/, int /*count*/ = 0,
                                 unsigned /*delta*/ = 1) {}
// At count 0 the functions that were replaced under the lock go.
QEL_EXPORT void QelKvoEquationRelease(QelKvoObject* object, const void* owner, int count = 0,
                                      unsigned delta = 1);
// 1 would mean that equations are kept after the last unlock. They aren't.
inline int QelKvoEquationsDelete(const QelKvoObject* = nullptr) { return 0; }
