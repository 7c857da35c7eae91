/*
 * Checks what the base class supplies when a function of two variables defines only part of
 * itself: derivatives by differences, and enclosures over rectangles. TorusX gives derivatives up
 * to the second at points, ValueOnly just the value, so whatever else is asked of them comes from
 * the base. The results are compared with the known formulas.
 */
#include "platform/functions/QelMathBasisFunctionXY.h"

#include "platform/functions/QelTestFunctionXY.h"

namespace {

// The x coordinate of a torus: its value and derivatives up to the second at points, nothing else.
class TorusX : public QelMathBasisFunctionXY {
 public:
  TorusX() : QelMathBasisFunctionXY(QelGetDefaultTolerance(), 1, 1) {}
  using QelMathBasisFunctionXY::Eval;
  using QelMathBasisFunctionXY::EvalFirstDerivX;
  using QelMathBasisFunctionXY::EvalFirstDerivY;
  using QelMathBasisFunctionXY::EvalSecondDerivX2;
  using QelMathBasisFunctionXY::EvalSecondDerivXY;
  using QelMathBasisFunctionXY::EvalSecondDerivY2;
  double Eval(double x, double y) const override { return (2 + std::cos(y)) * std::cos(x); }
  double EvalFirstDerivX(double x, double y) const override { return -(2 + std::cos(y)) * std::sin(x); }
  double EvalFirstDerivY(double x, double y) const override { return -std::sin(y) * std::cos(x); }
  double EvalSecondDerivX2(double x, double y) const override { return -Eval(x, y); }
  double EvalSecondDerivXY(double x, double y) const override { return std::sin(y) * std::sin(x); }
  double EvalSecondDerivY2(double x, double y) const override { return -std::cos(y) * std::cos(x); }
  QelMathFunctionXY* DeepDuplicate() const override { return new TorusX(*this); }
};

// Its value e^x * sin(y) equals its own derivative in x, which gives the tests a simple reference.
// The using line keeps the inherited overloads of Eval visible beside the override.
class ValueOnly : public QelMathBasisFunctionXY {
 public:
  ValueOnly() : QelMathBasisFunctionXY(QelGetDefaultTolerance(), 1, 1) {}
  using QelMathBasisFunctionXY::Eval;
  double Eval(double x, double y) const override { return std::exp(x) * std::sin(y); }
};

TEST(QelMathBasisFunctionXY, CommonRules) {
  CheckFunctionXY(TorusX(), {0, 2}, {-1, 3}, 1e-7);
  CheckFunctionXY(TorusX(), {0, Qel2PI}, {0, Qel2PI}, 1e-7);
}

TEST(QelMathBasisFunctionXY, DerivativesByDifferences) {
  const TorusX f;
  // The third derivative in x is (2 + cos y) * sin x. The error allowed is the square of the step,
  // the order of a central difference.
  EXPECT_NEAR(f.EvalThirdDerivX3(1, 1), (2 + std::cos(1.0)) * std::sin(1.0), f.GetStep() * f.GetStep());
  const ValueOnly g;
  EXPECT_NEAR(g.EvalFirstDerivX(0.5, 1), g.Eval(0.5, 1), 1e-8);
  // The mixed derivative differentiates twice by differences and so gets a wider bound than the
  // first derivative above.
  EXPECT_NEAR(g.EvalSecondDerivXY(0.5, 1), std::exp(0.5) * std::cos(1.0), 1e-6);
}

TEST(QelMathBasisFunctionXY, EnclosuresBySamples) {
  // -(2 + cos y) * sin x runs from -3, at x = pi/2 and y = 0, up to 0 at x = 0. The enclosure must
  // contain all of that and may exceed it by 0.03 at either end.
  const QelMathInterval fx =
      TorusX().EvalFirstDerivX(QelMathInterval(0, QelPIBY2), QelMathInterval(0, QelPI));
  EXPECT_TRUE(QelMathInterval(-3, 0).IsIncludedIn(fx));
  EXPECT_TRUE(fx.IsIncludedIn({-3.03, 0.03}));
}

// In a large model too, values that don't grow with it are known as exactly as in others.
TEST(QelMathBasisFunctionXY, ImagesFollowTheScaleOfTheValues) {
  const QelMathAttrScaleOption angle(0, 0);
  // The largest value, e, lies at x = 1 and y = pi/2, on an edge of the rectangle but at no
  // corner.
  const QelMathInterval image =
      ValueOnly().ComputeOptimalImage({0, 1}, {0, 3}, QelTolerance::Get(QelScaleLarge), &angle);
  EXPECT_NEAR(image.GetHigh(), std::exp(1.0), 1e-5);
}

}  // namespace
