/*
 * Checks the function behind one coordinate of a generic fillet, on an arc whose value can be
 * written down in closed form. CreateArc builds it from guides that vary with x and a weight along
 * y. The tests compare its derivatives with known numbers, run the general function checks over
 * several rectangles, and damage its stored form to see that loading refuses it.
 */
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletEquation.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/functions/QelTestFunctionXY.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

// 10 * cos(opening * y / 8), with the opening start + 0.3 * x: an arc of radius 10 about 0, seen from its
// side.
std::unique_ptr<QelGenericFilletEquation> CreateArc(double start) {
  const auto constant = [](double value) { return std::make_shared<const QelMathLinearX>(value, 0); };
  // The end of the arc is 10 * cos(start + 0.3 * x), expanded into 10 * cos(start) * cos(0.3 * x)
  // - 10 * sin(start) * sin(0.3 * x).
  const auto end =
      std::make_shared<const QelMathTrigonometricX>(10 * std::cos(start), -10 * std::sin(start), 0, 0.3);
  return std::make_unique<QelGenericFilletEquation>(
      QelArcSweepFunctionXY::Guides{constant(10), end, constant(0),
                                    std::make_shared<const QelMathLinearX>(start, 0.3)},
      QelArcWeights{QelArcWeights::Blend, 8}, QelGetDefaultTolerance());
}

TEST(QelGenericFilletEquationTest, HasTheDerivativesOfAnArc) {
  const auto arc = CreateArc(1.2);
  // In the order f, x, y, xx, xy, yy, xxx, xxy, xyy. At (0.5, 3) the opening is 1.35 and the angle
  // 1.35 * 3 / 8 = 0.50625, so f is 10 * cos(0.50625) = 8.7457. The 0 at index 6 only holds the
  // place of a value that is not compared.
  const double expected[] = {
      8.745690316, -0.545513659, -0.818270488, -0.110687643, -0.347869351, -0.249047197,
      0,           -0.063435526, -0.095153289};
  double f[10];
  arc->EvalOrders(0.5, 3, 3, f);
  for (int n = 0; n < 9; ++n) {
    if (n == 6) continue;
    EXPECT_NEAR(f[n], expected[n], 1e-9) << n;
  }
  // Where the opening vanishes.
  CreateArc(0)->EvalOrders(0, 4, 2, f);
  EXPECT_NEAR(f[0], 10, 1e-14);
  // The second derivative by x at y = 4 is -10 * (0.3 * 4 / 8)^2 = -0.225.
  EXPECT_NEAR(f[3], -0.225, 1e-14);
}

TEST(QelGenericFilletEquationTest, IsAFunction) {
  CheckFunctionXY(*CreateArc(1.2), {0, 1}, {0, 8}, 1e-8);
  CheckFunctionXY(*CreateArc(0), {0, 1}, {0, 8}, 1e-8);
  CheckFunctionXY(*CreateArc(1.2), {0, 0.1}, {-10, 25}, 1e-7);  // once around
}

TEST(QelGenericFilletEquationTest, RefusesDamagedRecords) {
  const auto arc = CreateArc(1.2);
  QelMathStream out;
  QelMathFunctionGeneral::Stream(out, arc.get(), "Function");
  const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
  int refused = 0;
  for (std::size_t i = 0; i + 1 < bytes.size(); ++i) {
    // Looks for 1515 stored with its low byte first, as 235 and 5. Raising the low byte makes it
    // 1516 without a carry.
    if (bytes[i] != 1515 % 256 || bytes[i + 1] != 1515 / 256) continue;
    std::vector<unsigned char> damaged = bytes;
    damaged[i]++;
    QelMathStream in(damaged.data(), damaged.size());
    EXPECT_ANY_THROW(std::unique_ptr<QelMathFunctionXY>(
        QelMathFunctionGeneral::UnStreamXY(in, QelGetDefaultTolerance(), "Function")));
    ++refused;
  }
  EXPECT_EQ(refused, 5);
  unsigned char exact;
  EXPECT_EQ(QelMathFunctionGeneral::IsStreamable(arc.get(), 1669, exact), 0);
  EXPECT_EQ(QelMathFunctionGeneral::IsStreamable(arc.get(), 1670, exact), 1);
}

}  // namespace
