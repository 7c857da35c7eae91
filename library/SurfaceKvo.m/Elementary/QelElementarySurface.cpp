#include "platform/interfaces/QelElementarySurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/mathematics/QelMathAxis.h"

QelMathAxis QelElementarySurface::GetAxis() const {
  QelMathAxis result;
  GetAxis(result);
  return result;
}

void QelElementarySurface::GetAxis(QelMathAxis& axis) const {
  QelUnavailable("QelElementarySurface::GetAxis", axis);
}

void QelElementarySurface::GetAxis(QelMathPoint& origin, QelMathVector& first, QelMathVector& second,
                                   QelMathVector& third) const {
  QelUnavailable("QelElementarySurface::GetAxis", origin, first, second, third);
}
