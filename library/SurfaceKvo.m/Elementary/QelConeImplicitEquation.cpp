#include "library/SurfaceKvo.m/Elementary/QelConeImplicitEquation.h"

#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

void RequireSlope(double value, const char* name, const QelTolerance& tolerance) {
  if (!(std::abs(value) >= tolerance.GetNumerical()))
    QelGeometricObjectsInputError(0x20008)
        .SetParameters(2, name, tolerance.GetNumerical())
        .Explain(name, ": ", value, ", must not be 0")
        .Throw("QelConeImplicitEquation", __LINE__);
}

}  // namespace

QelConeImplicitEquation::QelConeImplicitEquation(const QelMathPoint& origin, const QelMathVector& axis,
                                                 double radius, double cosine, double sine,
                                                 const QelTolerance& tolerance)
    : QelMathFunctionClass(3), _origin(origin), _axis(axis) {
  RequireSlope(cosine, "Cos(Angle) ", tolerance);
  RequireSlope(sine, "Sin(Angle) ", tolerance);
  const double balance = 1 / std::sqrt(std::abs(cosine * sine));
  const bool startsAtApex = std::abs(radius) < tolerance.GetTinyLength();
  const double length = startsAtApex ? tolerance.GetScale() : radius;
  _weight = balance * sine / length;
  _slope = balance * cosine / length;
  _offset = startsAtApex ? 0 : balance * sine;
}

double QelConeImplicitEquation::Eval(const double* p) const {
  const QelMathVector arm = QelMathPoint(p[0], p[1], p[2]) - _origin;
  const double height = arm * _axis, radius = _slope * height + _offset;
  return _weight * _weight * (arm - height * _axis).SquareNorm() - radius * radius;
}

double QelConeImplicitEquation::EvalFirstDeriv(int i, const double* p) const {
  const QelMathVector arm = QelMathPoint(p[0], p[1], p[2]) - _origin;
  const double height = arm * _axis;
  return 2 * _weight * _weight * (arm[i] - height * _axis[i]) -
         2 * _slope * (_slope * height + _offset) * _axis[i];
}

double QelConeImplicitEquation::EvalSecondDeriv(int i, int j, const double*) const {
  return 2 * _weight * _weight * (i == j ? 1 : 0) -
         2 * (_weight * _weight + _slope * _slope) * _axis[i] * _axis[j];
}

QelMathInterval QelConeImplicitEquation::Eval(const QelMathInterval* box) const {
  QelMathInterval height(0, 0), distance(0, 0);
  for (int i = 0; i < 3; ++i) height = height + (box[i] - _origin[i]) * _axis[i];
  for (int i = 0; i < 3; ++i) distance = distance + square(box[i] - _origin[i] - height * _axis[i]);
  return distance * (_weight * _weight) - square(height * _slope + _offset);
}

// The gradient is linear in the point.
QelMathInterval QelConeImplicitEquation::EvalFirstDeriv(int i, const QelMathInterval* box) const {
  const double atOrigin = -2 * _slope * _offset * _axis[i];
  QelMathInterval sum(atOrigin, atOrigin);
  for (int j = 0; j < 3; ++j)
    sum = sum + (box[j] - _origin[j]) * EvalSecondDeriv(i, j, static_cast<const double*>(nullptr));
  return sum;
}

QelMathInterval QelConeImplicitEquation::EvalSecondDeriv(int i, int j, const QelMathInterval*) const {
  const double value = EvalSecondDeriv(i, j, static_cast<const double*>(nullptr));
  return {value, value};
}

QelMathInterval QelConeImplicitEquation::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return {0, 0};
}

QelMathFunctionRN* QelConeImplicitEquation::Duplicate() const { return new QelConeImplicitEquation(*this); }
