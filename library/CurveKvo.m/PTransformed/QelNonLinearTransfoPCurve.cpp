/*
 * Public entry that fetches the source p-curve from the implementation object behind the
 * interface.
 */
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"

#include "library/CurveKvo.m/PTransformed/QelNonLinearTransfoPCurveKvo.h"

QelPCurve* QelNonLinearTransfoPCurve::GetSourcePCurve() const {
  return Impl<QelNonLinearTransfoPCurveKvo>().GetReference();
}
