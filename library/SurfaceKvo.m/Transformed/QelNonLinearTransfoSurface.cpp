#include "platform/interfaces/QelNonLinearTransfoSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

const QelMathNonLinearTransformation* QelNonLinearTransfoSurface::GetTransformation() const {
  QelUnavailable("QelNonLinearTransfoSurface::GetTransformation");
}

QelSurface* QelNonLinearTransfoSurface::GetReferenceSurface() const {
  QelUnavailable("QelNonLinearTransfoSurface::GetReferenceSurface");
}

void QelNonLinearTransfoSurface::Set(QelMathNonLinearTransformation& transformation, QelSurface* reference) {
  QelUnavailable("QelNonLinearTransfoSurface::Set", transformation, reference);
}

void QelNonLinearTransfoSurface::SetMaxLimits(const QelSurLimits& limits) {
  QelUnavailable("QelNonLinearTransfoSurface::SetMaxLimits", limits);
}
