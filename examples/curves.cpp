// Makes a curve of each kind, evaluates its ends and measures its length.
#include <cmath>
#include <cstdio>

#include "platform/interfaces/QelGeometricObjects.h"

// How fast the point moves along the curve: |C'(t)|.
class Speed : public QelMathBasisFunctionX {
 public:
  explicit Speed(const QelCurve* curve) : QelMathBasisFunctionX(curve->GetToleranceObject()), _curve(curve) {}

  using QelMathBasisFunctionX::Eval;
  double Eval(double t) const override { return _curve->EvalFirstDeriv(_curve->CreateParam(t)).Norm(); }
  QelMathFunctionX* Duplicate() const override { return new Speed(*this); }

 private:
  const QelCurve* const _curve;
};

double Length(const QelCurve* curve) {
  const auto [low, high] = curve->GetLimits().GetExtremities();
  return Speed(curve).Integrate(low, high, 1e-9);
}

int main() {
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));
  bool isRight = true;
  const auto show = [&](const char* kind, const QelCurve* curve, double expectedLength) {
    const QelMathPoint start = curve->EvalPoint(curve->GetStartLimit());
    const QelMathPoint end = curve->EvalPoint(curve->GetEndLimit());
    const double length = Length(curve);
    std::printf("%-8s from (%5.2f, %5.2f, %5.2f) to (%5.2f, %5.2f, %5.2f), %9.5f mm long\n", kind,
                start.GetX(), start.GetY(), start.GetZ(), end.GetX(), end.GetY(), end.GetZ(), length);
    if (!(std::abs(length - expectedLength) < 1e-6)) {
      std::printf("  It should be %.5f mm long.\n", expectedLength);
      isRight = false;
    }
  };

  show("line", model->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(30, 40, 0)), 50);

  // A plane without arguments is the xy plane. Angles are in radians.
  show("circle", model->CreateCircle(10, QelMathPlane(), 0, 120 * QelDegreeToRadian), 10 * Qel2PI / 3);
  // A quarter of the ellipse with half axes of 20 mm along y and 10 mm along z.
  show("ellipse", model->CreateEllipse(20, 10, QelMathPlane(QelMathO, QelMathJ, QelMathK), 0, QelPIBY2),
       20 * std::comp_ellint_2(std::sqrt(0.75)));

  // Two turns and an eighth about the z axis, counter-clockwise, which rise by 5 mm each. Unrolled, a turn is
  // the diagonal of a rectangle.
  const QelMathLine axis(QelMathO, QelMathK);
  show("helix", model->CreateHelix(axis, QelMathPoint(10, 0, 0), 0, 2.125 * Qel2PI, 5, 1, 0),
       2.125 * std::hypot(10 * Qel2PI, 5));

  // Through points with tangents, each at a parameter t. These are of the parabola (t, t^2, 0).
  QelMathSetOfPointsNDWithVectors points(3);
  const double params[] = {0, 1, 2};
  for (const double t : params) {
    const double point[] = {t, t * t, 0}, tangent[] = {1, 2 * t, 0};
    points.AddPoint(point, tangent);
  }
  show("spline", model->CreateSplineCurve(&points, params), std::sqrt(17.0) + std::asinh(4.0) / 4);

  // A quarter of a circle as a rational curve of degree 2 with three control points.
  const double weights[] = {1, std::sqrt(0.5), 1};
  show("NURBS",
       model->CreateNurbsCurve(QelKnotVector(2), 1, {{10, 0, 0}, {10, 10, 0}, {0, 10, 0}}, weights,
                               QelKeepKnots),
       10 * QelPIBY2);
  return isRight ? 0 : 1;
}
