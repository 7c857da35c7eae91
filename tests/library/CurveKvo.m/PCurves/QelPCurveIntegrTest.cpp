/*
 * Compares areas and lengths of curves in (u, v) with values known in closed form. QelPCurveIntegr
 * gives the area swept between a fixed point and a curve, while a small function class integrates
 * the speed in space to get a length. The fixture's patch has x = u and y = v, so areas in
 * parameters and in space are the same. The last test checks what an integrand holds while it
 * lives, and what is left once its curve is removed.
 */
#include "platform/interfaces/QelPCurveIntegr.h"

#include <cmath>
#include <memory>

#include "library/CurveKvo.m/PCurves/QelTestUVCubics.h"
#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelTestSupport.h"

namespace {

class QelPCurveIntegrTest : public QelClassTest {
 protected:
  double AreaAround(double u, double v, QelPCurve* curve) {
    return QelPCurveIntegr(patch.Get(), {u, v, nullptr}, curve, QelGetDefaultTolerance()).Area();
  }

  TestPatches& patch =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {-50, 50}, {-50, 50});
};

TEST_F(QelPCurveIntegrTest, FindsAreas) {
  QelPCurve* const quarter = factory->CreatePCircle(1, {0, 0, nullptr}, 0, QelPIBY2, patch.Get());
  // Sweeping counterclockwise about the point counts as negative. Seen from (1, 1) the arc runs
  // clockwise and leaves the unit square without the quarter disc, 1 - pi/4.
  EXPECT_NEAR(AreaAround(1, 1, quarter), 1 - QelPI / 4, 1e-12);
  EXPECT_NEAR(AreaAround(0, 0, quarter), -QelPI / 4, 1e-12);
  QelPCurve* const circle = factory->CreatePCircle(3, {7, -8, nullptr}, 0, Qel2PI, patch.Get());
  // Around a closed curve the point doesn't matter, be it the centre or 47 away from it.
  for (const double u : {7.0, -40.0}) EXPECT_NEAR(AreaAround(u, -8, circle), -9 * QelPI, 1e-9);

  const QelCrvParam start = quarter->GetStartLimit(), end = quarter->GetEndLimit();
  const auto areaBetween = [&](const QelCrvParam& from, const QelCrvParam& to) {
    return QelPCurveIntegr(patch.Get(), {0, 0, nullptr}, quarter, from, to, QelGetDefaultTolerance()).Area();
  };
  EXPECT_NEAR(areaBetween(end, start), QelPI / 4, 1e-12);
  EXPECT_EQ(areaBetween(end, end), 0);
}

// Right over the corners, which lie unevenly, and with parameters that don't start at 0.
TEST_F(QelPCurveIntegrTest, FindsTheAreaOfATriangle) {
  const QelMathVector2D corners[] = {{0, 0}, {10, 0}, {0, 10}, {0, 0}};
  const double knots[] = {100, 103, 107, 112};
  std::vector<TestUVCubics::Node> nodes;
  // Without speed at both ends of an arc the cubic runs straight between its corners, so the edges
  // are exact and the area is half of 10 by 10.
  for (int i = 0; i < 4; ++i) nodes.push_back({knots[i], corners[i], {}});  // at rest in the corners
  EXPECT_NEAR(AreaAround(30, -20, TestUVCubics::Create(*factory, patch.Get(), nodes)), -50, 1e-9);
}

// How fast the point moves in space.
class Speed final : public QelMathBasisFunctionX {
 public:
  explicit Speed(const QelCurve* curve) : QelMathBasisFunctionX(curve->GetToleranceObject()), _curve(curve) {}

  using QelMathBasisFunctionX::Eval;
  double Eval(double t) const override { return _curve->EvalFirstDeriv(_curve->CreateParam(t)).Norm(); }
  QelMathFunctionX* Duplicate() const override { return new Speed(*this); }

 private:
  // A plain pointer without a lock: the curve must outlive the function and its duplicates.
  const QelCurve* const _curve;
};

TEST_F(QelPCurveIntegrTest, LengthsAreIntegralsOfTheSpeed) {
  QelSurface* const flat = patch.Get();
  QelSurface* const cylinder = TestCylinder::CreateIn(*factory, QelMathO, {10, 0, 0}, {0, 10, 0}).Get();
  const QelMathAxis2D axis({1, 2}, {0, 1}, {1, 0});
  const double ordinates[] = {0, 2};
  // The arc is 3 (2 - 0.5). The quarter ellipse has k^2 = 1 - (10/20)^2 = 0.75. The parabola is
  // the integral of sqrt(1 + t^2) from 0 to 2. On the cylinder of radius 10, u from 1 to 8 is 70
  // around, by 3 up.
  const struct {
    const QelPCurve* curve;
    double length;
  } cases[] = {
      {factory->CreatePCircle(3, {1, 2, nullptr}, 0.5, 2, flat), 4.5},
      {factory->CreatePEllipse(20, 10, 0.3, {1, 2, nullptr}, 0, QelPIBY2, flat),
       20 * std::comp_ellint_2(std::sqrt(0.75))},
      {factory->CreatePParabola(axis, 1, ordinates, flat), std::sqrt(5.0) + 0.5 * std::asinh(2.0)},
      // More than a turn, over the seam.
      {factory->CreatePLine({1, 0, nullptr}, {8, 3, nullptr}, cylinder), std::hypot(70, 3)},
  };
  for (const auto& [curve, length] : cases) {
    const auto [low, high] = curve->GetLimits().GetExtremities();
    EXPECT_NEAR(Speed(curve).Integrate(low, high, 1e-9), length, 1e-6) << curve->IsA();
  }
}

TEST_F(QelPCurveIntegrTest, HoldsCurveAndSurface) {
  QelPCurve* const circle = factory->CreatePCircle(1, {0, 0, nullptr}, 0, Qel2PI, patch.Get());
  auto integrand = std::make_unique<QelPCurveIntegr>(patch.Get(), QelSurParam(0, 0, nullptr), circle,
                                                     QelGetDefaultTolerance());
  const std::unique_ptr<QelMathFunctionX> copy(integrand->Duplicate());
  integrand.reset();
  int locks = 0;
  circle->GetImplKvo()->IsLocked(&locks);
  // The original gave back its lock when it was destroyed; the one left is the copy's own.
  EXPECT_EQ(locks, 1);
  // About its centre a unit circle sweeps half a unit of area per radian; the integrand is twice
  // that.
  EXPECT_NEAR(copy->Eval(2), -1, 1e-15);
  factory->Remove(circle, 0);
  EXPECT_EQ(copy->Eval(2), QelMathInfinite);
  EXPECT_EQ(ErrorCodeOf([&] { AreaAround(0, 0, nullptr); }), 0x20001u);
  // The copy still holds the patch, while the constructor that threw on the null curve has left no
  // lock.
  EXPECT_EQ(patch.GetLockCount(), 1);
}

}  // namespace
