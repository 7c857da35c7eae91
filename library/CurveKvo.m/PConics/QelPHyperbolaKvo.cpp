/*
 * Supplies what is particular to a hyperbola for the branch curve it derives from: the check of A
 * and B, the change between parameter and hyperbolic angle, the points at which a line meets the
 * branch, and the evaluation. The parameter t is itself the coordinate along the second axis, so
 * only the first coordinate needs QelPHyperbolaEquationX.
 */
#include "library/CurveKvo.m/PConics/QelPHyperbolaKvo.h"

#include <cmath>
#include <memory>

#include "library/CurveKvo.m/PConics/QelPHyperbolaEquationX.h"
#include "library/Shared.m/QelGeometryClass.h"

QEL_KVO_CLASS_ENTRY(QelPHyperbola, QelPHyperbolaKvo)

// --- Set-up

void QelPHyperbolaKvo::CheckLengths(const Shape& shape) const {
  const double least = GetToleranceObject().GetTinyLength();
  // Negated so that NaN fails as well, while infinity needs its own test. Both lengths serve as
  // divisors further down, hence a least length instead of a bare 0.
  if (!(shape.a > least && shape.b > least && std::isfinite(shape.a) && std::isfinite(shape.b)))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Parameters A and B")
        .SetParameters(1, 0.0)
        .Explain("Parameters A and B: ", shape.a, " and ", shape.b, ", must be above 0")
        .Throw("QelPHyperbolaKvo", __LINE__);
}

void QelPHyperbolaKvo::GetParameters(double& a, double& b) const {
  a = GetShape().a;
  b = GetShape().b;
}

// --- Parameters

double QelPHyperbolaKvo::GetNatural(double t) const { return std::asinh(t / GetShape().b); }

// Inverse of GetNatural: with B = 2, t = 2 has the angle asinh(1), about 0.881, and 2 *
// sinh(0.881) leads back to 2.
double QelPHyperbolaKvo::GetParamOfNatural(double natural) const { return GetShape().b * std::sinh(natural); }

double QelPHyperbolaKvo::GetParamResolution(const QelCrvLimits&) const {
  const auto& [axis, a, b] = GetShape();
  // B^2 / A is the radius of curvature at the vertex, where the branch bends most. The limits play
  // no part.
  return b * b / a * GetToleranceObject().GetNumerical();
}

// The square of a * x = value - b * y also holds on the other branch, where the sides differ in sign.
int QelPHyperbolaKvo::FindHeights(double a, double b, double value, double (&y)[2]) const {
  const double reach = a * GetShape().a, width = GetShape().b;
  const double slope = reach / width;  // of a * x along the asymptote
  const double square = (b - slope) * (b + slope);
  double roots[2];
  // Squaring a * x = value - b * y gives a quadratic in y, passed with half its linear
  // coefficient. The last argument is its quarter discriminant, rearranged so that the terms in
  // value^2 * b^2 have already cancelled.
  const int found = SolveQuadratic(square, -value * b, (value - reach) * (value + reach),
                                   slope * slope * (value * value + width * width * square), roots);
  int count = 0;
  for (int i = 0; i < found; ++i)
    if ((value - b * roots[i]) * a >= 0) y[count++] = roots[i];
  return count;
}

// --- Evaluation

void QelPHyperbolaKvo::EvalFrame(double t, int order, double* x, double* y) const {
  QelPHyperbolaEquationX(GetShape().a, GetShape().b).EvalOrders(t, order, x);
  y[0] = t;
  // The second coordinate is t, so its first derivative is 1 and the higher ones are 0.
  for (int k = 1; k <= order; ++k) y[k] = k == 1;
}

QelCurveEquationUV QelPHyperbolaKvo::GetArcEquationUV(int) const {
  const auto& [axis, a, b] = GetShape();
  QelMathVector2D first, second;
  axis.GetDirections(first, second);
  const auto make = [&](int k) {
    // Index 0 gives u and 1 gives v, each mixing both axis directions and the centre. One equation
    // covers the whole branch, so the arc number isn't needed.
    return std::make_unique<QelPHyperbolaEquationX>(a, b, first[k], second[k], axis.GetOrigin()[k]);
  };
  return {make(0), make(1)};
}

// --- Dump

void QelPHyperbolaKvo::Dump(QelKvoOutput& output) const {
  output << " Dump PHyperbola values :\n"
         << " ______________________\n";
  DumpAxis(output, "Center");
  output << " A is " << GetShape().a << "\n"
         << " B is " << GetShape().b << "\n";
  DumpSupport(output);
  output << " Going from " << _start << " to " << _end << "\n";
}
