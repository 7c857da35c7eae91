/*
 * Checks functions whose two parameters first pass through an affine map. Map fills the matrix by
 * columns: the inner x is c0 x + c2 y + c4 and the inner y is c1 x + c3 y + c5. The tests compare
 * results with direct evaluation of the inner function, and images with a known range.
 */
#include "platform/functions/QelMathReparamXY.h"

#include "platform/functions/QelMathPiecewiseXY.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelTestFunctionXY.h"
#include "platform/mathematics/QelMathTransformation2D.h"

namespace {

const double kCubic[16] = {0, 1, -0.5, 0.2, 2, 0.3, 0.1, 0, -1, 0.4, 0, 0.1, 0.5, -0.2, 0.1, 0.05};

QelMathTransformation2D Map(double c0, double c1, double c2, double c3, double c4, double c5) {
  QelMathTransformation2D map;
  map.SetCoef(c0, c1, c2, c3, c4, c5);
  return map;
}

TEST(QelMathReparamXY, CommonRules) {
  const QelMathPolynomXY f(3, 3, kCubic, 0.25, 0);
  // Both inner parameters depend on both outer ones, so the derivatives mix too.
  CheckFunctionXY(QelMathReparamXY(&f, Map(0.5, 1, -1, 0.3, 0.1, 0)), {0, 1}, {0, 1});
}

// One patch of a hundred has a bump, between all places where samples would be taken.
TEST(QelMathReparamXY, ImagesHoldANarrowBump) {
  const double flat[] = {0}, bump[] = {0, 0, 0, 0, 16, -16, 0, -16, 16};  // 16 x (1 - x) y (1 - y)
  const QelMathPolynomXY zero(0, 0, flat, 0, 0), one(2, 2, bump, 0, 0);
  std::vector<const QelMathFunctionXY*> patches(100, &zero);
  // With ten patches per column this is the cell [3, 4] x [7, 8], whose middle carries the peak 16
  // / 16 = 1.
  patches[37] = &one;
  std::vector<double> knots;
  for (int i = 0; i <= 10; ++i) knots.push_back(i);
  const QelMathPiecewiseXY f(10, knots.data(), 10, knots.data(), patches.data(), nullptr, nullptr);
  const double c = std::sqrt(0.5);
  const struct {
    QelMathTransformation2D map;
    QelMathInterval x, y;
  } cases[] = {{Map(0, 10, -10, 0, 10, 0), {0, 1}, {0, 1}}, {Map(c, c, -c, c, 5, 0), {2, 6}, {5, 8}}};
  // The first map is a quarter turn enlarged ten times, the second an eighth of a turn, after
  // which the cells lie askew to the rectangle. Both rectangles contain the peak, at (0.75, 0.65)
  // in the first.
  for (const auto& [map, x, y] : cases) {
    const QelMathInterval image =
        QelMathReparamXY(&f, map).ComputeOptimalImage(x, y, QelGetDefaultTolerance(), nullptr);
    EXPECT_NEAR(image.GetLow(), 0, 1.01e-5);
    EXPECT_NEAR(image.GetHigh(), 1, 1.01e-5);
  }
}

TEST(QelMathReparamXY, ClosedForm) {
  const QelMathPolynomXY f(3, 3, kCubic, 0.25, 0);
  const std::unique_ptr<QelMathFunctionXY> scaled(QelMathReparamXY::Create(&f, Map(2, 0, 0, -3, 1, 0.5)));
  const std::unique_ptr<QelMathFunctionXY> turned(QelMathReparamXY::Create(&f, Map(0, 1, 1, 0, 0, 0)));
  EXPECT_TRUE(scaled->IsATypeOf(QelMathPolynomXY::kInfo.kind));
  // The inner point is 2 * 0.3 + 1 = 1.6 and -3 * 0.2 + 0.5 = -0.1.
  EXPECT_NEAR(scaled->Eval(0.3, 0.2), f.Eval(1.6, -0.1), 1e-14);
  // Exchanging the variables isn't turned into new coefficients.
  EXPECT_FALSE(turned->IsATypeOf(QelMathPolynomXY::kInfo.kind));
  EXPECT_EQ(turned->Eval(0.3, 0.2), f.Eval(0.2, 0.3));
}

}  // namespace
