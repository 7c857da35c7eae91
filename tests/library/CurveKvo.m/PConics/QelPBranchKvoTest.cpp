/*
 * Tests parabolas and hyperbola branches in the parameter plane of a surface, from their bare
 * equations up to curves in a container. The fixture supplies a factory and flat patches with
 * sides, because limits and refusals depend on where a branch leaves its support. Limits passed as
 * nullptr are found from the support, given ones are checked against it, and a refused curve must
 * leave the container as it was.
 */
#include "library/CurveKvo.m/PConics/QelPBranchKvo.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/CurveKvo.m/PConics/QelPHyperbolaEquationX.h"
#include "library/CurveKvo.m/PConics/QelPParabolaEquationXY.h"
#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/functions/QelMathFunctionXCheck.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPHyperbola.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// F at an angle from u, S a quarter turn on.
QelMathAxis2D AxisAt(double u, double v, double angle = 0, double length = 1) {
  // Both axes get the same length, so a length of 2 at angle 0 gives (2, 0) and (0, 2), a frame
  // that is scaled evenly.
  const QelMathVector2D first(length * std::cos(angle), length * std::sin(angle));
  return {{u, v}, first, {-first[1], first[0]}};
}

class QelPBranchKvoTest : public testing::Test {
 protected:
  QelSurface* CreatePatch(double u0, double v0, double u1, double v1) {
    return TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {u0, u1}, {v0, v1}).Get();
  }
  static void ExpectRange(const QelCrvLimits& limits, double low, double high) {
    double start, end;
    limits.GetExtremities(start, end);
    EXPECT_NEAR(start, low, 1e-6);
    EXPECT_NEAR(end, high, 1e-6);
  }
  static void ExpectPlace(const QelPCurve* curve, const QelCrvParam& param, double u, double v) {
    EXPECT_NEAR(curve->EvalPointUV(param).GetParamU(), u, 1e-9);
    EXPECT_NEAR(curve->EvalPointUV(param).GetParamV(), v, 1e-9);
  }

  // Has to stand before patch: members are initialized in the order of their declaration, and
  // CreatePatch already uses the factory.
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelSurface* const patch = CreatePatch(0, 0, 200, 100);
};

TEST_F(QelPBranchKvoTest, ArePCurves) {
  struct Frame {
    QelMathAxis2D axis;
    double size;
  };
  // The origin lies a tenth of the way along u and halfway up v, which leaves room for branches
  // that open towards growing u.
  const auto frameIn = [](const QelSurLimits& room) {
    double u0, v0, u1, v1;
    room.GetExtremities(u0, v0, u1, v1);
    return Frame{AxisAt(0.9 * u0 + 0.1 * u1, 0.5 * (v0 + v1), 0.1), std::min(u1 - u0, v1 - v0)};
  };
  const QelPCurveAbilities abilities{.findsParams = false, .crossesSeams = false};
  QelCheckPCurves(
      [&](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
        const auto [axis, size] = frameIn(room);
        const double limits[] = {-0.4 * size, 0.3 * size};
        return made.CreatePParabola(axis, 0.2 * size, limits, support);
      },
      abilities);
  QelCheckPCurves(
      [&](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
        const auto [axis, size] = frameIn(room);
        const double limits[] = {-1.3, 1.1};
        return made.CreatePHyperbola(axis, 0.3 * size, 0.2 * size, limits, support);
      },
      abilities);
}

TEST_F(QelPBranchKvoTest, EquationsHoldTheCommonContract) {
  const QelMathFunctionXCheck check{.isStreamable = false};
  for (const double p : {0.3, 7.5}) check.Run(QelPParabolaEquationXY(p, 1.2, -0.7, 3), {-12, 9});
  check.Run(QelPHyperbolaEquationX(2, 3), {-5, 9});

  const QelPHyperbolaEquationX branch(2, 3);
  // The values fit x = 2 * sqrt(1 + (t / 3)^2), which is 2.4037 at t = 2. The lowest value, 2,
  // belongs to t = 0 inside the interval, so looking at its two ends alone would miss it.
  EXPECT_NEAR(branch.EvalInterval({-1, 2}, 0).GetHigh(), 2.40370085, 1e-8);
  EXPECT_EQ(branch.EvalInterval({-1, 2}, 0).GetLow(), 2);
  EXPECT_NEAR(branch.EvalThirdDeriv(2), -0.05908049, 1e-8);
  const QelPParabolaEquationXY x(1, 1, 0, 0), y(1, 0, 1, 0);
  // Both coordinates belong to one point of y^2 = 2 * p * x with p = 1: 3.1623^2 = 10 = 2 * 5.
  EXPECT_NEAR(x.Eval(5.3392706050), 5, 1e-9);
  EXPECT_NEAR(y.Eval(5.3392706050), 3.1622776602, 1e-9);
  EXPECT_NEAR(x.EvalInterval({4, 6}, 0).GetLow(), 3.5777088, 1e-7);
  // Fits x = t^2 / sqrt(t^2 + 4 * p^2): 36 / sqrt(40) = 5.6921.
  EXPECT_NEAR(x.EvalInterval({4, 6}, 0).GetHigh(), 5.6920998, 1e-7);
  // With p and t both 0 that quotient would be 0 / 0, but the value has to be 0 and not NaN.
  EXPECT_EQ(QelPParabolaEquationXY(0, 1, 1, 0).Eval(0), 0);
}

// Without limits, as far as the branch stays on the support.
TEST_F(QelPBranchKvoTest, ReachAsFarAsTheirSupport) {
  ExpectRange(factory->CreatePHyperbola(AxisAt(30, 50, 0.3), 12, 9, nullptr, patch)->GetLimits(),
              -89.3946362677, 36.7372820161);
  // The branch meets u = 5 where sqrt(1 + t^2) = 5, so at t = sqrt(24), shortly before v would
  // reach 5.
  ExpectRange(factory->CreatePHyperbola(AxisAt(0, 0), 1, 1, nullptr, CreatePatch(-5, -5, 5, 5))->GetLimits(),
              -std::sqrt(24), std::sqrt(24));

  QelSurface* const small = CreatePatch(0, 0, 100, 60);
  const QelPParabola* const parabola = factory->CreatePParabola(AxisAt(0, 30), 8, nullptr, small);
  ExpectRange(parabola->GetLimits(), -58.327930, 58.327930);  // its vertex only touches u = 0
  // The sides lie 30 away from the axis of the parabola, and 30^2 / (2 * 8) = 56.25.
  ExpectPlace(parabola, parabola->GetStartLimit(), 56.25, 0);
  ExpectPlace(parabola, parabola->GetEndLimit(), 56.25, 60);
  double start, end;
  // Natural limits use another parameter than GetLimits, the distance from the axis: 10^2 / (2 *
  // 1) = 50 leads from u = 50 to the side at 100.
  factory->CreatePParabola(AxisAt(50, 30), 1, nullptr, small)->GetNaturalLimits(start, end);
  EXPECT_NEAR(start, -10, 1e-9);
  EXPECT_NEAR(end, 10, 1e-9);
  // Nearly along v: the quadratic term is hardly there.
  QelMathAxis2D slanted({50, 30}, {1e-9, 1}, {1, 0});
  // Here u = 50 + t + 5e-15 * t^2, which reaches 55 at t = 5. The textbook root would subtract 1
  // from about 1 + 5e-14 and lose nearly all digits.
  factory->CreatePParabola(slanted, 1e5, nullptr, CreatePatch(0, 0, 55, 60))->GetNaturalLimits(start, end);
  EXPECT_NEAR(end, 5, 1e-9);
}

TEST_F(QelPBranchKvoTest, AreRefusedBesideTheSupport) {
  // Counts objects around the call, since a curve that was only half made would remain in the
  // container.
  const auto refuses = [&](std::uint32_t code, const auto& make) {
    const QelKvoContainer& container = *QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary);
    const unsigned before = container.GetObjectCount();
    EXPECT_EQ(ErrorCodeOf(make), code);
    EXPECT_EQ(container.GetObjectCount(), before);
  };
  QelSurface* const around = CreatePatch(-5, -5, 5, 5);
  const double far[] = {-1, 9};
  // With a first half axis of 10 the branch begins at u = 10, beyond the side at 5.
  refuses(0x2000du, [&] { factory->CreatePHyperbola(AxisAt(0, 0), 10, 1, nullptr, around); });
  refuses(0x2000du, [&] { factory->CreatePHyperbola(AxisAt(0, 0), 1, 1, far, around); });
  refuses(0x20008u, [&] { factory->CreatePHyperbola(AxisAt(0, 0), 1, 0, nullptr, around); });
  refuses(4u, [&] { factory->CreatePHyperbola(AxisAt(9, 0), 1, 1, nullptr, around); });
  refuses(0x2000du, [&] { factory->CreatePParabola(AxisAt(0, 0), 1, far, around); });
  refuses(0x20009u, [&] { factory->CreatePParabola(AxisAt(0, 0), 0, nullptr, around); });
  // The axes (1, 2) and (2, 4) are parallel and span no plane.
  refuses(0x20008u, [&] { factory->CreatePParabola({{0, 0}, {1, 2}, {2, 4}}, 1, nullptr, around); });

  QelPHyperbola* const hyperbola = factory->CreatePHyperbola(AxisAt(0, 0), 1, 1, nullptr, around);
  // A failing Set must keep the former curve: the first half axis is still 1 and the vertex still
  // at (1, 0).
  EXPECT_EQ(ErrorCodeOf([&] { hyperbola->Set(AxisAt(1, 0), 10, 2, nullptr, around); }), 0x2000du);
  double a, b;
  hyperbola->GetParameters(a, b);
  EXPECT_EQ(a, 1);
  ExpectPlace(hyperbola, hyperbola->CreateParam(0), 1, 0);
  hyperbola->SetNaturalLimits(-20, 20);
  hyperbola->GetNaturalLimits(a, b);
  EXPECT_NEAR(a, -20, 1e-13);
  EXPECT_NEAR(b, 20, 1e-13);
}

// A mirrored copy, 2.5 times as large, whose parameters grow as lengths.
TEST_F(QelPBranchKvoTest, ParametersCanGrowWithTheSupport) {
  const QelMathTransformation enlarge(QelMathO, 2.5);
  QelTransfoManager manager(enlarge, factory.get(), QelDuplicate);
  QelMathTransformation2D map;
  map.SetCoef(-2.5, 0, 0, 2.5, 3, 4);
  const double angles[] = {-1, 1};
  for (const bool grows : {true, false}) {
    manager.SetIsoSimilitudeFixed(grows);
    for (QelPCurve* const curve :
         {static_cast<QelPCurve*>(factory->CreatePHyperbola(AxisAt(30, 50, 0.3, 2), 12, 9, angles, patch)),
          static_cast<QelPCurve*>(factory->CreatePParabola(AxisAt(30, 50, 0.3, 2), 8, angles, patch))}) {
      QelMathPoint2D images[5];
      const auto placeAt = [&](double t) {
        double u, v;
        curve->EvalPointUV(curve->CreateParam(t)).GetParams(u, v);
        return QelMathPoint2D(u, v);
      };
      // Taken beforehand, because ApplyTransformation2D changes the curve in place. The parameters
      // -5, -2, 1, 4 and 7 cover both sides of the vertex.
      for (int i = 0; i < 5; ++i) images[i] = map * placeAt(3 * i - 5);
      QelMathTransformation1D params;
      static_cast<QelPCurveKvo&>(*curve->GetImplKvo()).ApplyTransformation2D(&manager, map, &params);
      // The mirror doesn't reverse the parameters: 1 becomes 2.5 or stays 1, without a change of
      // sign.
      EXPECT_EQ(params.Apply(1), grows ? 2.5 : 1);
      for (int i = 0; i < 5; ++i) EXPECT_LE((placeAt(params.Apply(3 * i - 5)) - images[i]).Norm(), 1e-12);
    }
  }
}

}  // namespace
