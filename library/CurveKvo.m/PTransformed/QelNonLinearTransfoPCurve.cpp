#include "platform/interfaces/QelNonLinearTransfoPCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelPCurve* QelNonLinearTransfoPCurve::GetSourcePCurve() const {
  QelUnavailable("QelNonLinearTransfoPCurve::GetSourcePCurve");
}
