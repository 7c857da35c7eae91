/*
 * Turns a length in space into a step in the parameters, by dividing it by the greatest stretch of
 * the surface at the given parameter.
 */
#include "platform/objects/QelComputeUVTolerance.h"

#include <cmath>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelParamOn.h"
#include "platform/objects/QelSurfaceSource.h"

QelComputeUVTolerance::QelComputeUVTolerance(const QelSurface* surface, const QelSurParam& param,
                                             double length)
    : _surface(surface), _param(param), _length(length) {}

void QelComputeUVTolerance::Run() {
  _tolerance = 0;
  const QelSurfaceSource* const source = QelSourceOf(_surface);
  if (!source) {
    QelKvonull();
    return;
  }
  QelMathVector du, dv;
  source->EvalFirstDeriv(QelParamOn(*source, _param), du, dv);
  // The largest singular value of (du, dv): the root of the larger eigenvalue of the first fundamental form.
  const double e = du.SquareNorm(), f = du * dv, g = dv.SquareNorm();
  // With du = (3, 0, 0) and dv = (0, 4, 0), e is 9, f 0 and g 16: the root of 0.5 * (25 + 7) is 4,
  // so a length of 0.02 gives 0.005.
  const double stretch = std::sqrt(0.5 * (e + g + std::hypot(e - g, 2 * f)));
  // Where both derivatives vanish the tolerance stays 0, without a division by zero.
  if (stretch > 0) _tolerance = _length / stretch;
}

QelComputeUVTolerance* QelCreateComputeUVTolerance(QelGeoFactory*, QelSoftwareConfiguration*,
                                                   const QelSurface* surface, const QelSurParam& param,
                                                   double length) {
  if (surface) return new QelComputeUVTolerance(surface, param, length);
  return QelNoObject();
}
