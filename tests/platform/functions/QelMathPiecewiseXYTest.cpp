/*
 * Checks functions assembled from a grid of patches, where a patch is evaluated at the distance of
 * the point from the lower knots of its cell. The tests build small polynomial patches, pass them
 * by pointer together with the knots of both directions, and compare values and ranges with
 * figures worked out by hand. They also cover what depends on state: the seam of a closed grid, a
 * grid replaced later, and evaluation from two threads.
 */
#include "platform/functions/QelMathPiecewiseXY.h"

#include <future>
#include <limits>

#include "platform/functions/QelMathLinearXY.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

const double kKnotsU[] = {0, 1, 3}, kKnotsV[] = {0, 1};

TEST(QelMathPiecewiseXY, CommonRules) {
  // One bicubic function cut into patches with local parameters.
  const double c[16] = {0, 1, -0.5, 0.2, 2, 0.3, 0.1, 0, -1, 0.4, 0, 0.1, 0.5, -0.2, 0.1, 0.05};
  const double knotsV[] = {-1, 0.5, 1, 2};
  std::vector<QelMathPolynomXY> patches;
  for (int i = 0; i < 2; ++i) {
    // The origin -knot undoes the local parameter: at x = 2 the patch from knot 1 gets 1, and 1 -
    // (-1) is 2 again. The second direction runs fastest in the list.
    for (int j = 0; j < 3; ++j) patches.emplace_back(3, 3, c, -kKnotsU[i], -knotsV[j]);
  }
  const QelMathFunctionXY* pointers[6];
  // Pointers are taken once the vector is complete, because growing it can move the patches.
  for (int k = 0; k < 6; ++k) pointers[k] = &patches[k];
  CheckFunctionXY(QelMathPiecewiseXY(2, kKnotsU, 3, knotsV, pointers, nullptr, nullptr), {0, 3}, {-1, 2});
}

TEST(QelMathPiecewiseXY, PatchesOfPoints) {
  const QelMathLinearXY first(0, 1, 0), second(10, 1, 0);
  const QelMathFunctionXY* patches[] = {&first, &second};
  const QelMathPiecewiseXY f(2, kKnotsU, 1, kKnotsV, patches, nullptr, nullptr);
  // A knot belongs to the patch that begins there: x = 1 gives 10 + 0, not 0 + 1. Outside the grid
  // the outermost patch goes on, so 4 gives 10 + 3.
  const double cases[][2] = {{1, 10}, {3, 12}, {4, 13}, {-1, -1}, {0.5, 0.5}};
  for (const auto& [x, value] : cases) EXPECT_EQ(f.Eval(x, 0.5), value) << x;
  // The interval meets the second patch only at the knot 1, yet the value 10 there has to be in
  // the image.
  const QelMathInterval image = f.Eval({0.5, 1.0}, {0, 1}, QelGetDefaultTolerance());
  EXPECT_EQ(image.GetLow(), 0.5);
  EXPECT_EQ(image.GetHigh(), 10);
}

// A wave of parabolas in x, of period 2: its first derivative is continuous at the seam too.
TEST(QelMathPiecewiseXY, ClosedGridsGoAround) {
  const double up[] = {0, 4, -4}, down[] = {0, -4, 4}, knotsU[] = {0, 1, 2};
  const QelMathPolynomXY first(2, 0, up, 0, 0), second(2, 0, down, 0, 0);
  const QelMathFunctionXY* patches[] = {&first, &second};
  QelMathPiecewiseXY f(2, knotsU, 1, kKnotsV, patches, nullptr, nullptr);
  f.SetSeamMargins(1e-9, std::numeric_limits<double>::infinity());
  const std::unique_ptr<const QelMathFunctionXY> copy(f.DeepDuplicate());
  // Whole periods are taken off: 7.5 - 6 = 1.5 is the middle of the second patch, -9.5 + 10 = 0.5
  // that of the first.
  const double cases[][2] = {{0.5, 1}, {1.5, -1}, {2.5, 1}, {-0.5, -1}, {7.5, -1}, {-9.5, 1}};
  for (const auto& [x, value] : cases) {
    EXPECT_EQ(f.Eval(x, 0.5), value) << x;
    EXPECT_EQ(copy->Eval(x, 3), value) << x;
  }
  // Adding the period would round x to steps of about 2e-16, far coarser than the 1e-18 allowed
  // here.
  EXPECT_NEAR(f.Eval(-1e-10, 0), -4e-10, 1e-18);  // rounding stays on its side
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  // Both intervals cross a seam, the second one two periods later. They start in the middle of the
  // second patch at -1 and end at 4 * 0.25 - 4 * 0.0625 = 0.75.
  for (const QelMathInterval& x : {QelMathInterval(-0.5, 0.25), QelMathInterval(3.5, 4.25)}) {
    const QelMathInterval image = f.ComputeOptimalImage(x, {0, 1}, tolerance, nullptr);
    EXPECT_NEAR(image.GetLow(), -1, 1e-6);
    EXPECT_NEAR(image.GetHigh(), 0.75, 1e-6);
    const QelMathInterval bend = f.EvalInterval(x, {0, 1}, 2, 0);
    EXPECT_EQ(bend.GetLow(), -8);
    EXPECT_EQ(bend.GetHigh(), 8);
  }
}

// What lies in a direction of a surface: its patches are as simple as those of the coordinates.
TEST(QelMathPiecewiseXY, CombinesPatchByPatch) {
  const double one[] = {1, 3, 2, 0}, other[] = {4, 6, 5, 1};
  const QelMathPolynomXY first(1, 1, one, 0, 0), second(1, 1, other, 0, 0);
  // With the order swapped, the two cells of the sum get different coefficients, so a mix-up of
  // patches changes the value.
  const QelMathFunctionXY *patches[] = {&first, &second}, *swapped[] = {&second, &first};
  const QelMathPiecewiseXY f(2, kKnotsU, 1, kKnotsV, patches, nullptr, nullptr),
      g(2, kKnotsU, 1, kKnotsV, swapped, nullptr, nullptr);
  const QelMathFunctionXY* const functions[] = {&f, &g};
  const double factors[] = {2, -1};
  const std::unique_ptr<QelMathFunctionXY> sum(
      QelMathFunctionXY::CreateCombination(2, functions, factors, 7));
  const auto* const piecewise = dynamic_cast<const QelMathPiecewiseXY*>(sum.get());
  ASSERT_NE(piecewise, nullptr);
  EXPECT_TRUE(dynamic_cast<const QelMathPolynomXY*>(piecewise->GetFunction(1)));
  for (const double x : {0.3, 2.0}) EXPECT_EQ(sum->Eval(x, 0.5), 2 * f.Eval(x, 0.5) - g.Eval(x, 0.5) + 7);
}

// A surface is evaluated by several threads at once, and each gets the patches of its own points.
TEST(QelMathPiecewiseXY, ThreadsDontReadEachOthersPatch) {
  const QelMathLinearXY first(0, 0, 0), second(10, 0, 0);
  const QelMathFunctionXY* patches[] = {&first, &second};
  const QelMathPiecewiseXY f(2, kKnotsU, 1, kKnotsV, patches, nullptr, nullptr);
  const auto countErrors = [&](double x, double expected) {
    int errors = 0;
    for (int i = 0; i < 200000; ++i) errors += f.Eval(x, 0.5) != expected;
    return errors;
  };
  // A deferred call would run only in get(), after the loop of this thread, and the two would
  // never overlap.
  auto other = std::async(std::launch::async, countErrors, 0.5, 0.0);
  EXPECT_EQ(countErrors(2, 10), 0);
  EXPECT_EQ(other.get(), 0);
}

TEST(QelMathPiecewiseXY, FollowsItsNewGrid) {
  const QelMathLinearXY zero(0, 1, 0), ten(10, 1, 0), twenty(20, 1, 0);
  const QelMathFunctionXY *two[] = {&zero, &ten}, *three[] = {&zero, &ten, &twenty};
  const double longer[] = {0, 1, 3, 4};
  QelMathPiecewiseXY f(2, kKnotsU, 1, kKnotsV, two, nullptr, nullptr);
  EXPECT_EQ(f.Eval(3.5, 0), 12.5);
  // Evaluating before the change matters: a cell kept from the old grid would give 10 + 2.5 again
  // instead of 20 + 0.5.
  f.Extrapol(3, longer, 1, kKnotsV, three);
  EXPECT_EQ(f.Eval(3.5, 0), 20.5);
}

}  // namespace
