#include "platform/interfaces/QelLinearTransfoSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

const QelMathTransformation* QelLinearTransfoSurface::GetTransformation() const {
  QelUnavailable("QelLinearTransfoSurface::GetTransformation");
}

QelSurface* QelLinearTransfoSurface::GetReferenceSurface() const {
  QelUnavailable("QelLinearTransfoSurface::GetReferenceSurface");
}

void QelLinearTransfoSurface::Set(QelMathTransformation& transformation, QelSurface* reference) {
  QelUnavailable("QelLinearTransfoSurface::Set", transformation, reference);
}
