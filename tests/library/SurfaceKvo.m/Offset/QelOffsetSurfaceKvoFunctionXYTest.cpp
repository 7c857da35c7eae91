/*
 * Builds offsets of polynomial surfaces as three coordinate functions and checks their values,
 * derivatives, bounds and stored form. CreateXYZ takes the three functions of the reference with a
 * signed distance; what it returns is evaluated alone, in linear combinations, or after a round
 * trip through a stream. Many expected numbers belong to the exact coefficients of a surface, so
 * the two change together. Reading back relies on the selector that is registered while the
 * constants are initialized.
 */
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvoFunctionXY.h"

#include "library/Data_GeometricObjectsKvo.m/QelGetFunctionXYUnStreamKvo.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

// The library tells its readers when it opens the first stream.
const bool kIsKnown = (QelMathFunctionGeneral::RegisterSelector(&QelGetFunctionXYUnStreamKvo), true);

const QelTolerance& kTolerance = QelGetDefaultTolerance();

// x = 10 u, y = 8 v, z = u^3 - 2 u v + v^2 / 2
struct Wave {
  // The power of v runs fastest in the table: with degrees 3 and 2, the factor of u^i v^j stands
  // at 3i + j. So z[4] = -2 belongs to u v, and z[9] = 1 to u^3.
  const double x[2] = {0, 10}, y[2] = {0, 8}, z[12] = {0, 0, 0.5, 0, -2, 0, 0, 0, 0, 1, 0, 0};
  const QelMathPolynomXY X{1, 0, x, 0, 0}, Y{0, 1, y, 0, 0}, Z{3, 2, z, 0, 0};

  QelSurfaceEquation Offset(double distance) const {
    return QelOffsetSurfaceKvoFunctionXY::CreateXYZ({&X, &Y, &Z, distance, 0.5, 0.5}, kTolerance);
  }
};

TEST(QelOffsetSurfaceKvoFunctionXYTest, CommonRules) {
  const Wave wave;
  const QelSurfaceEquation offset = wave.Offset(-3);
  for (const auto& coordinate : offset) CheckFunctionXY(*coordinate, {0, 1}, {0, 1}, 1e-8);
  const QelMathFunctionXY* const xyz[] = {offset[0].get(), offset[1].get(), offset[2].get()};
  const double axis[] = {0.6, 0, -0.8};
  const std::unique_ptr<QelMathFunctionXY> along(QelMathFunctionXY::CreateCombination(3, xyz, axis, 7));
  EXPECT_STREQ(along->IsA(), "QelOffsetSurfaceKvoFunctionXY");
  EXPECT_NEAR(along->Eval(0.2, 0.9), 0.6 * xyz[0]->Eval(0.2, 0.9) - 0.8 * xyz[2]->Eval(0.2, 0.9) + 7, 1e-13);
  CheckFunctionXY(*along, {0, 1}, {0, 1}, 1e-8);

  const QelSurfaceEquation other = wave.Offset(-4);
  const QelMathFunctionXY* const mixed[] = {offset[0].get(), other[2].get()};
  // One coordinate comes from distance -3 and the other from -4, so no single offset function
  // stands for the sum. Null is expected although the second factor, axis[1], is 0.
  EXPECT_EQ(offset[0]->FormalCombination(2, mixed, axis, 0), nullptr);
}

TEST(QelOffsetSurfaceKvoFunctionXYTest, FollowsTheNormal) {
  const Wave wave;
  double v[10];
  wave.Offset(-3)[2]->EvalOrders(0.5, 1, 3, v);
  // The order is value, u, v, uu, uv, vv. At (0.5, 1) Su = (10, 0, -1.25) and Sv = (0, 8, 0), so
  // Su x Sv = (10, 0, 80) and the normal's z is 80 / 80.6226 = 0.992278. The value is -0.375 - 3 *
  // 0.992278 = -3.351834.
  const double expected[] = {-3.35183363, -1.35991386, 0.07327590, 3.21498023, -2.25934034, 1.15762774};
  for (int k = 0; k < 6; ++k) EXPECT_NEAR(v[k], expected[k], 1e-8) << k;
  EXPECT_NEAR(v[6], 7.655997, 1e-6);
}

// A cone with its apex at v = 0: there the offset is a circle.
TEST(QelOffsetSurfaceKvoFunctionXYTest, TakesTheLimitOfTheNormalAtAPole) {
  // (v (1 - u^2 / 2), v (u - u^3 / 6), v), nearly a cone of 45 degrees
  const double x[] = {0, 1, 0, 0, 0, -0.5}, y[] = {0, 0, 0, 1, 0, 0, 0, -1 / 6.0}, z[] = {0, 1};
  const QelMathPolynomXY X(2, 1, x, 0, 0), Y(3, 1, y, 0, 0), Z(0, 1, z, 0, 0);
  const QelSurfaceEquation offset =
      QelOffsetSurfaceKvoFunctionXY::CreateXYZ({&X, &Y, &Z, 5, 0.1, 0.5}, kTolerance);
  const double r = 5 * std::sqrt(0.5), expected[][3] = {{r, 0, 1}, {0, r, 0}, {-r, 0, 1}};  // O, Ou, Ov
  for (int k = 0; k < 3; ++k) {
    double v[3];
    offset[k]->EvalOrders(0, 0, 1, v);
    EXPECT_NEAR(v[0], expected[k][0], 1e-12);
    EXPECT_NEAR(v[1], expected[k][1], 1e-4);
    EXPECT_NEAR(v[2], expected[k][2], 1e-4);
    const QelMathInterval range = offset[k]->Eval({-0.1, 0.1}, {0, 1}, kTolerance);
    EXPECT_TRUE(range.IsContaining(v[0]));
    // A normal known only to lie within [-1, 1] would give a width of 10 at distance 5, so this
    // bound asks for a range that follows the normal up to the pole.
    EXPECT_LT(range.GetLength(), 4);
  }
}

// A sheet that folds along v = 0.37, where the normal turns about within a ten-millionth of the width.
TEST(QelOffsetSurfaceKvoFunctionXYTest, ImagesHoldASharpTurn) {
  const double x[] = {0, 1e-5}, y[] = {0, 10}, z[] = {0, 0, 50};
  const QelMathPolynomXY X(0, 1, x, 0, 0), Y(1, 0, y, 0, 0), Z(0, 2, z, 0, 0.37);
  for (const double distance : {1, -1}) {
    const QelSurfaceEquation offset =
        QelOffsetSurfaceKvoFunctionXY::CreateXYZ({&X, &Y, &Z, distance, 0.5, 0.9}, kTolerance);
    const QelMathInterval image = offset[2]->ComputeOptimalImage({0, 1}, {0, 1}, kTolerance, nullptr);
    // At the fold Su x Sv is vertical, so the height is the distance with one sign or the other.
    // Where it is -1, an image taken from samples beside the fold would miss the minimum. The
    // highest place is at v = 1, with 50 * 0.63^2 = 19.845.
    const double atFold = offset[2]->Eval(0.5, 0.37);
    EXPECT_NEAR(std::abs(atFold), 1, 1e-9);
    EXPECT_LE(image.GetLow(), atFold);
    EXPECT_GE(image.GetLow(), -1.05);
    EXPECT_LE(image.GetHigh(), 19.9);
  }
}

// Read back with all originals gone; damaged records are refused.
TEST(QelOffsetSurfaceKvoFunctionXYTest, Record) {
  QelMathStream out;
  std::size_t ofComponents = 0;
  double expected[10], read[10];
  {
    const Wave wave;
    const QelSurfaceEquation offset = wave.Offset(-3);
    offset[2]->EvalOrders(0.5, 1, 3, expected);
    QelMathFunctionGeneral::Stream(out, offset[2].get(), "");
    for (const QelMathFunctionXY* const component : {&wave.X, &wave.Y, &wave.Z}) {
      QelMathStream alone;
      QelMathFunctionGeneral::Stream(alone, component, "");
      ofComponents += alone.GetImpl()->GetBytes().size();
    }
  }
  const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
  EXPECT_EQ(bytes.size(), ofComponents + 70);
  QelMathStream in(bytes.data(), bytes.size());
  std::unique_ptr<QelMathFunctionXY>(QelMathFunctionGeneral::UnStreamXY(in, kTolerance, ""))
      ->EvalOrders(0.5, 1, 3, read);
  EXPECT_EQ(std::memcmp(read, expected, sizeof read), 0);

  for (const std::size_t place : {std::size_t{4}, bytes.size() - 1}) {  // the coordinate, the last mark
    std::vector<unsigned char> damaged = bytes;
    damaged[place] = 3;
    QelMathStream again(damaged.data(), damaged.size());
    EXPECT_ANY_THROW(QelMathFunctionGeneral::UnStreamXY(again, kTolerance, "")) << place;
  }
}

}  // namespace
