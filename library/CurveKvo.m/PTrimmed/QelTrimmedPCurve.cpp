/*
 * Public entry of the trimmed p-curve: hands set-up, the change of its greatest limits and the
 * question for its reference to the implementation object.
 */
#include "platform/interfaces/QelTrimmedPCurve.h"

#include "library/CurveKvo.m/PTrimmed/QelTrimmedPCurveKvo.h"

void QelTrimmedPCurve::Set(QelSurface* support, QelPCurve* reference, const QelCrvLimits& limits) {
  Impl<QelTrimmedPCurveKvo>().Set(support, reference, limits);
}

void QelTrimmedPCurve::SetMaxLimits(const QelCrvLimits& limits) {
  Impl<QelTrimmedPCurveKvo>().SetMaxLimits(limits);
}

QelPCurve* QelTrimmedPCurve::GetReference() const { return Impl<QelTrimmedPCurveKvo>().GetReference(); }
