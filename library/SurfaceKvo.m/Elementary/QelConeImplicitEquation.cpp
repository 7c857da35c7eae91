/*
 * Turns the radius, sine and cosine of a cone into the weights of its quadric, which the base
 * class evaluates, after refusing a sine or cosine too near to 0.
 */
#include "library/SurfaceKvo.m/Elementary/QelConeImplicitEquation.h"

#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

void RequireSlope(double value, const char* name, const QelTolerance& tolerance) {
  // The negated comparison also refuses a value that is not a number.
  if (!(std::abs(value) >= tolerance.GetNumerical()))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, name, tolerance.GetNumerical())
        .Explain(name, ": ", value, ", must not be 0")
        .Throw("QelConeImplicitEquation", __LINE__);
}

}  // namespace

QelConeImplicitEquation::QelConeImplicitEquation(const QelMathPoint& origin, const QelMathVector& axis,
                                                 double radius, double cosine, double sine,
                                                 const QelTolerance& tolerance)
    : QelMathFunctionClass(origin, axis, GetWeights(radius, cosine, sine, tolerance)) {}

QelAxialQuadric::Weights QelConeImplicitEquation::GetWeights(double radius, double cosine, double sine,
                                                             const QelTolerance& tolerance) {
  RequireSlope(cosine, "Cos(Angle) ", tolerance);
  RequireSlope(sine, "Sin(Angle) ", tolerance);
  // Radius 2 at 45 degrees gives across 1/4, along -1/4 and shift 2, so the value on the start
  // circle is 4/4 - 4/4 = 0. A start at the apex has no radius to divide by and takes the scale of
  // the tolerance instead.
  const double balance = 1 / std::sqrt(std::abs(cosine * sine));
  const bool startsAtApex = std::abs(radius) < tolerance.GetTinyLength();
  const double length = startsAtApex ? tolerance.GetScale() : radius;
  const double weight = balance * sine / length, slope = balance * cosine / length;
  return {.across = weight * weight,
          .along = -slope * slope,
          .shift = startsAtApex ? 0 : radius * sine / cosine,  // to the apex
          .constant = 0};
}

QelMathFunctionRN* QelConeImplicitEquation::Duplicate() const { return new QelConeImplicitEquation(*this); }
