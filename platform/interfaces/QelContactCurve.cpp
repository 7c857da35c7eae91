/*
 * Passes setting and asking for the curve's surface to QelUnavailable, the pointer as given.
 */
#include "platform/interfaces/QelContactCurve.h"

#include "platform/interfaces/QelUnavailable.h"

void QelContactCurve::SetSurface(QelSurface* surface) {
  QelUnavailable("QelContactCurve::SetSurface", surface);
}

QelSurface* QelContactCurve::GetSurface() const { QelUnavailable("QelContactCurve::GetSurface"); }
