#include "platform/interfaces/QelIForeignPCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelForeignPCurveData* QelIForeignPCurve::GetForeignData() const {
  QelUnavailable("QelIForeignPCurve::GetForeignData");
}
