/*
 * Checks an offset surface that is evaluated from its reference: the point plus the distance times
 * the normal, with derivatives that include the turn of the normal. Many references have a pole or
 * a side where Su or Sv vanishes, and the offset is compared there with closed forms, with places
 * close by or with differences of lower derivatives. Other tests change, trim or remove the
 * reference and look at what the offset then reports. An offset of such an offset refers to the
 * first reference, so its distance is a sum.
 */
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestProfiles.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelTestSupport.h"

namespace {

QelProcOffsetSurface* CreateOffset(QelGeoFactory& factory, double offset, QelSurface* reference,
                                   const QelSurLimits& limits = {}) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateProcOffsetSurface(
      offset, reference, limits);
}

class QelProcOffsetSurfaceKvoTest : public QelClassTest {
 protected:
  // x = 10 u, y = 8 v, z = u^3 - 2 u v + v^2 / 2
  TestPatches& CreateWave() {
    // Each term is a coordinate, the power of u, the power of v and a factor. The surface has u
    // from 0 to 2, split into two patches at 0.4, and v from 0 to 3; the tests of limits and of
    // old records rely on these bounds.
    return TestPatches::CreateIn(*factory,
                                 {{0, 1, 0, 10}, {1, 0, 1, 8}, {2, 3, 0, 1}, {2, 1, 1, -2}, {2, 0, 2, 0.5}},
                                 {0, 0.4, 2}, {0, 3});
  }
};

// Of a surface with a record, and of one in patches.
TEST_F(QelProcOffsetSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        QelMathVector x, y;
        frame.GetDirections(x, y);
        const QelMathAxis axis(frame.GetOrigin(), x, y, x ^ y);
        QelSurface* const cylinder = made.CreateCylinder(axis, 0.4 * size, 0, size, 0.3, 4);
        return CreateOffset(made, -0.1 * size, cylinder);
      },
      {.findsParams = false});
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        QelMathVector a, b;
        frame.GetDirections(a, b);
        const QelMathVector origin = frame.GetOrigin() - QelMathO, normal = frame.GetNormal();
        std::vector<TestPatches::Term> terms;
        for (int k = 0; k < 3; ++k) {
          terms.push_back({k, 0, 0, origin[k]});
          terms.push_back({k, 1, 0, 0.4 * size * a[k]});
          terms.push_back({k, 0, 1, 0.3 * size * b[k]});
          terms.push_back({k, 2, 1, 0.05 * size * normal[k]});
        }
        return CreateOffset(made, 0.2 * size, TestPatches::CreateIn(made, terms, {-1, 0.5, 2}, {0, 2}).Get());
      },
      {.findsParams = false, .hasRecord = false, .findsMotions = false});
}

TEST_F(QelProcOffsetSurfaceKvoTest, FollowsTheNormal) {
  const QelSurface& offset = *CreateOffset(*factory, -3, CreateWave().Get());
  // u = 0.5 lies in the second patch. The normal there is (10, 0, 80) / 80.6226, so x = 5 - 3 *
  // 0.124035 = 4.627896, while y stays 8.
  const QelSurParam param = offset.CreateParam(0.5, 1);
  QelMathVector Su, Sv, Suu, Suv, Svv;
  offset.EvalFirstDeriv(param, Su, Sv);
  offset.EvalSecondDeriv(param, Suu, Suv, Svv);
  const std::pair<QelMathVector, QelMathVector> rows[] = {
      {offset.EvalPoint(param) - QelMathO, {4.62789580, 8, -3.35183363}},
      {Su, {10.87931086, -0.74420841, -1.35991386}},
      {Sv, {-0.58620724, 8.37210420, 0.07327590}},
      {Svv, {0.04901383, -0.01831898, 1.15762774}},
  };
  for (const auto& [value, expected] : rows) EXPECT_LE((value - expected).Norm(), 2e-8) << expected.GetX();
}

// A cone that ends in its apex: there the offset is a circle.
TEST_F(QelProcOffsetSurfaceKvoTest, TakesTheLimitAtAPole) {
  // v (1 - u^2 / 2, u - u^3 / 6, 1)
  TestPatches& cone = TestPatches::CreateIn(
      *factory, {{0, 0, 1, 1}, {0, 2, 1, -0.5}, {1, 1, 1, 1}, {1, 3, 1, -1 / 6.0}, {2, 0, 1, 1}}, {-0.5, 0.5},
      {0, 20});
  const QelSurface& offset = *CreateOffset(*factory, 5, cone.Get());
  const double r = 5 * std::sqrt(0.5);
  const QelSurParam apex = offset.CreateParam(0, 0);
  ExpectPoint(&offset, 0, 0, {r, 0, -r}, 1e-9);
  QelMathVector Su, Sv;
  offset.EvalFirstDeriv(apex, Su, Sv);
  // Su of the cone is 0 at the apex, so only the distance times the turn of the normal is left, 5
  // * sqrt(0.5) along y. Sv is that of the cone itself, since the normal doesn't change along v.
  EXPECT_LE((Su - QelMathVector(0, r, 0)).Norm(), 1e-4);
  EXPECT_LE((Sv - QelMathVector(1, 0, 1)).Norm(), 1e-4);
}

// There only rounding is left of Su x Sv. The line goes on beyond the pole, where the normal is another one.
TEST_F(QelProcOffsetSurfaceKvoTest, TurnsAtAPoleAsItDoesBesideIt) {
  QelCurve* const line = factory->CreateLine(kFar, kFar + 8 * kU + 5 * kW);
  const QelSurface& offset = *CreateOffset(
      *factory, 0.5, factory->CreateRevolutionSurface(line, QelMathAxis(kFar, kU, kV, kW), 0, 2));
  const auto [u0, v0, u1, v1] = offset.GetLimits().GetExtremities();
  const QelEquationLock lock(&offset);
  const QelMathFunctionXY* xyz[3];
  offset.GetEquation(1, 1, xyz[0], xyz[1], xyz[2]);
  for (const double part : {0.1, 0.4, 0.8}) {
    const double v = v0 + part * (v1 - v0);
    QelMathVector Su, atPole, beside;
    offset.EvalFirstDeriv(offset.CreateParam(u0, v), Su, atPole);
    offset.EvalFirstDeriv(offset.CreateParam(u0 + 1e-4, v), Su, beside);
    // The reference has no Sv at the pole, so there the offset's Sv comes from the turn of the
    // normal around the axis alone. The place beside it has a usable Su x Sv and serves as the
    // measure.
    EXPECT_LE((atPole - beside).Norm(), 1e-4) << "at v = " << v;
    ExpectPoint(&offset, u0, v, {xyz[0]->Eval(u0, v), xyz[1]->Eval(u0, v), xyz[2]->Eval(u0, v)}, 1e-6);
  }
}

// Lines from (3t, 0, 0), or from where all of them meet, to (5t, t^2, 20).
QelSurface* CreateRuled(QelGeoFactory& factory, bool doMeet) {
  const double speed = doMeet ? 0 : 3;
  QelMathSetOfPointsND params(1), lines(6), first(6), second(6);
  for (const double t : {0.0, 1.0, 2.0}) {
    params.AddPoint(&t);
    // Each row holds the end at height 20 first and then the one at height 0, so an apex, if there
    // is one, lies at the high end of v. A speed of 0 puts all the lower ends at the origin.
    lines.AddPoint(std::array{5 * t, t * t, 20.0, speed * t, 0.0, 0.0}.data());
    first.AddPoint(std::array{5.0, 2 * t, 0.0, speed, 0.0, 0.0}.data());
    second.AddPoint(std::array{0.0, 2.0, 0.0, 0.0, 0.0, 0.0}.data());
  }
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateGenericRuledSurface(
      &params, &lines, &first, &second, 0, 3);
}

// The lines have no end, but the surface has the size of what is used of it.
TEST_F(QelProcOffsetSurfaceKvoTest, HasTheThirdDerivativesOfARuledSurface) {
  const QelSurface& offset = *CreateOffset(*factory, 2, CreateRuled(*factory, false));
  const double u = 0.7, v = 8, step = 1e-3;
  QelMathVector uuu, uuv, uvv, vvv, uu, uv, before, after;
  offset.EvalThirdDeriv(offset.CreateParam(u, v), uuu, uuv, uvv, vvv);
  offset.EvalSecondDeriv(offset.CreateParam(u, v - step), uu, uv, before);
  offset.EvalSecondDeriv(offset.CreateParam(u, v + step), uu, uv, after);
  // A central difference of Svv has an error of step^2 / 6 times the fifth derivative by v. With a
  // step of 1e-3 it stays within 1e-8 as long as that derivative is below about 0.06.
  EXPECT_LE((vvv - (after - before) / (2 * step)).Norm(), 1e-8);
}

// Along each line the normal stays the same.
TEST_F(QelProcOffsetSurfaceKvoTest, HasTheThirdDerivativesOfAConeUpToItsApex) {
  const QelSurface& offset = *CreateOffset(*factory, 2, CreateRuled(*factory, true));
  const double end = offset.GetLimits().GetRangeV().GetHigh();
  for (const double toApex : {0.0, 1e-4, 1e-3, 0.1}) {
    QelMathVector uuu, uuv, uvv, vvv;
    offset.EvalThirdDeriv(offset.CreateParam(0.7, end - toApex), uuu, uuv, uvv, vvv);
    // With a normal that depends on u alone the offset is linear in v, so deriving twice by v
    // leaves 0. The distance 0 asks for the apex itself, where Su of the reference vanishes.
    EXPECT_LE(uvv.Norm() + vvv.Norm(), 1e-6) << toApex << " from the apex";
  }
}

// A patch whose first two rows are one point: next to it, most of Sv is rounding.
TEST_F(QelProcOffsetSurfaceKvoTest, TurnsBesideATipAsItDoesThere) {
  const double knots[] = {0, 1}, rows[][2] = {{0, 0}, {0, 0}, {10, 4}, {20, 5}};  // place and width
  const int multiplicities[] = {4, 4};
  QelMathGridOfPoints poles(4, 4);
  for (int i = 0; i < 4; ++i) {
    const auto& [place, width] = rows[i];
    for (int j = 0; j < 4; ++j)
      poles.SetPoint(QelMathO + (place * kU + width * (j - 1.5) * kV + width * (j % 3 > 0) * kW), i, j);
  }
  const QelKnotVector vector(3, false, 2, knots, multiplicities);
  const QelSurface& offset = *CreateOffset(
      *factory, 2, factory->CreateNurbsSurface(vector, vector, 0, poles, nullptr, QelKeepKnots));
  QelMathVector Su, Sv, expectedSu, expectedSv;
  offset.EvalFirstDeriv(offset.CreateParam(0, 0.3), expectedSu, expectedSv);
  // Near the tip the third row of poles has the weight 3 u^2 (1 - u), so Sv shrinks with u^2 while
  // Su shrinks with u. At u = 1e-9 the weight is 3e-18, far below the rounding of the coordinates.
  // The derivatives at the tip itself are the measure.
  for (const double u : {1e-9, 1e-8, 1e-7, 1e-6, 1e-5}) {
    offset.EvalFirstDeriv(offset.CreateParam(u, 0.3), Su, Sv);
    EXPECT_LE((Su - expectedSu).Norm() + (Sv - expectedSv).Norm(), 0.01) << u << " from the tip";
  }
}

// (10 w, 5 v, 2 w v) with w = u^2 or u^3 leaves its side from rest. The normal is one of w and v.
TEST_F(QelProcOffsetSurfaceKvoTest, HasTheThirdDerivativesOfAPatchThatStartsFromRest) {
  for (const int power : {2, 3}) {
    TestPatches& patch =
        TestPatches::CreateIn(*factory, {{0, power, 0, 10}, {1, 0, 1, 5}, {2, power, 1, 2}}, {0, 1}, {0, 3});
    const QelSurface& offset = *CreateOffset(*factory, 3, patch.Get());
    // ofW is w''' at u = 0. The other terms of the third derivative contain w' = 0, so the result
    // is ofW times the derivative by w. The normal is (-0.2 v, -0.4 w, 1) over its length, which
    // gives the y below. For w = u^3 and v = 0.5 that makes about (60, -7.164, 6).
    const double v = 0.5, ofW = power == 3 ? 6 : 0;
    const QelMathVector expected(10 * ofW, -3 * 0.4 * ofW / std::hypot(1, 0.2 * v), 2 * v * ofW);
    QelMathVector uuu, uuv, uvv, vvv;
    offset.EvalThirdDeriv(offset.CreateParam(0, v), uuu, uuv, uvv, vvv);
    EXPECT_LE((uuu - expected).Norm(), 1e-3) << "w = u^" << power;
  }
}

// Surfaces of revolution have formulas of their own: on either side, in left-handed axes, where a torus turns
// its inner side out, and at a pole.
TEST_F(QelProcOffsetSurfaceKvoTest, FollowsRoundSurfaces) {
  const QelMathAxis right({1, 2, 3}, {2, 1, 2}, {-2, 2, 1}, {-1, -2, 2});
  const QelMathAxis left({1, 2, 3}, {2, 1, 2}, {-2, 2, 1}, {1, 2, -2});
  for (const QelMathAxis& axis : {right, left}) {
    // The second torus has the radii 2 and 4 and angles from 2.2 to 4, where 2 + 4 cos stays
    // negative, -0.35 at 2.2, so that part lies across the axis. The sphere ends at a latitude of
    // 90 degrees, its pole.
    QelSurface* const references[] = {factory->CreateCylinder(axis, 7, -5, 5, 0, 3),
                                      factory->CreateCone(axis, 3, 0.7, 0, 3, -3 / std::cos(0.7), 9),
                                      factory->CreateSphere(axis, 6, 0, 3, -1, QelPIBY2),
                                      factory->CreateTorus(axis, 9, 0, 3, 4, -3, 3),
                                      factory->CreateTorus(axis, 2, 0, 3, 4, 2.2, 4)};
    for (QelSurface* const reference : references) {
      const QelSurface& offset = *CreateOffset(*factory, -1.5, reference);
      for (const double ratio : {0.0, 0.3, 1.0}) {
        QelSurParam param;
        param.SetParam(0.4, ratio, reference->GetLimits());
        const QelMathVector normal = reference->EvalNormal(param);
        QelMathVector Su, Sv;
        offset.EvalFirstDeriv(param, Su, Sv);
        EXPECT_LE(offset.EvalPoint(param).DistanceTo(reference->EvalPoint(param) - 1.5 * normal), 1e-13);
        EXPECT_NEAR(Su * normal, 0, 1e-13);
        EXPECT_NEAR(Sv * normal, 0, 1e-13);
      }
    }
  }
}

// Offsets of offsets add up on one reference. Beyond the radius the offset is turned inside out, but its
// normal isn't.
TEST_F(QelProcOffsetSurfaceKvoTest, OffsetsAddUp) {
  TestCylinder& cylinder = TestCylinder::CreateIn(*factory, {0, 0, 0}, {10, 0, 0}, {0, 10, 0});
  QelProcOffsetSurface* const first = CreateOffset(*factory, 2, cylinder.Get());
  QelProcOffsetSurface* const second = CreateOffset(*factory, 3, first);
  QelProcOffsetSurface* const third = CreateOffset(*factory, -35, second);
  // The second offset was made with 3 from the first but holds 2 + 3 = 5 from the cylinder. The
  // third holds 5 - 35 = -30, and a radius of 10 - 30 = -20 puts its point across the axis.
  EXPECT_EQ(second->GetOffset(), 5);
  EXPECT_EQ(third->GetReference(), cylinder.Get());
  ExpectPoint(second, 0, 0.5, {15, 0, 0.5});
  ExpectPoint(third, 0, 0.5, {-20, 0, 0.5});
  EXPECT_EQ(third->EvalNormal(third->CreateParam(0, 0.5)).GetX(), 1);
  QelMathDirBox cone;
  third->SetLimits({0, 0, 0.4, 1, nullptr});
  third->GetDirBox(cone);
  EXPECT_NEAR(cone.GetAxis().GetX(), std::cos(0.2), 1e-9);
}

// The reference may be trimmed to a part, and closed or removed before the offset.
TEST_F(QelProcOffsetSurfaceKvoTest, FollowsItsReference) {
  TestCylinder& cylinder = TestCylinder::CreateIn(*factory, {0, 0, 0}, {10, 0, 0}, {0, 10, 0});
  QelProcOffsetSurface* const offset = CreateOffset(*factory, 2, cylinder.Get());
  {
    // Locking the offset locks its reference once, and the end of the block releases both.
    // Functions obtained before the radius changes keep 10 + 2 = 12; a new call of GetEquation is
    // needed to get 20 + 2 = 22.
    const QelEquationLock lock(offset);
    EXPECT_EQ(cylinder.GetLockCount(), 1);
    const QelMathFunctionXY *before[3], *after[3];
    offset->GetEquation(1, 1, before[0], before[1], before[2]);
    cylinder.SetRadius(20);
    offset->GetEquation(1, 1, after[0], after[1], after[2]);
    EXPECT_NEAR(before[0]->Eval(0, 0), 12, 1e-12);
    EXPECT_NEAR(after[0]->Eval(0, 0), 22, 1e-12);
  }
  EXPECT_EQ(cylinder.GetLockCount(), 0);
  ExpectPoint(offset, 0, 0.5, {22, 0, 0.5});
  EXPECT_NEAR(offset->GetBoundingBox().GetHigh().GetX(), 22, 1e-3);

  cylinder.SetLimits({0, 0, 1, 1, nullptr});
  // The offset keeps the whole turn although the reference now covers only the angles from 0 to 1.
  // The low x of -22 lies at the angle pi, outside what the reference still covers.
  ExpectLimits(offset, 0, 0, Qel2PI, 1);
  EXPECT_NEAR(offset->GetBoundingBox().GetLow().GetX(), -22, 1e-3);

  QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  // This offset refers from the second container to the cylinder in the first, and the orphan
  // refers the other way. The reset destroys the second container with its plane, so the orphan
  // has no reference left and has to throw.
  QelProcOffsetSurface* const elsewhere = CreateOffset(*other, 2, cylinder.Get());
  QelProcOffsetSurface* const orphan =
      CreateOffset(*factory, 2, other->CreatePlane(QelMathPlane()), {0, 0, 1, 1, nullptr});
  factory->Remove(cylinder.Get(), 0);  // still in use
  ExpectPoint(elsewhere, 0, 0.5, {22, 0, 0.5});
  other.reset();
  EXPECT_THROW(orphan->EvalPoint(QelSurParam(0, 0, nullptr)), QelGeoObInError);
}

TEST_F(QelProcOffsetSurfaceKvoTest, RefusesLimitsBeyondTheReference) {
  QelSurface* const wave = CreateWave().Get();
  QelProcOffsetSurface* const offset = CreateOffset(*factory, 1, wave);
  const auto [u0, v0, u1, v1] = offset->GetLimits().GetExtremities();
  // In the first limits u runs backward, and in the second v = 3.1 passes the end of the wave at
  // 3. Neither call may leave a trace: a refused Init must not even have taken the distance 7.
  EXPECT_EQ(ErrorCodeOf([&] { offset->SetLimits({1, 0, 0.5, 1, nullptr}); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { offset->Init(7, wave, {0, 0, 1, 3.1, nullptr}); }), 0x20009u);
  EXPECT_EQ(offset->GetOffset(), 1);
  ExpectLimits(offset, u0, v0, u1, v1);
  // By no more than rounding they may be reversed; a file holds them in order.
  offset->Init(7, wave, {0.3, 1 + 1e-12, 0.5, 1, nullptr});
  EXPECT_GE(offset->GetLimits().GetRangeV().GetHigh(), offset->GetLimits().GetRangeV().GetLow());
}

// Old records hold places on patches.
TEST_F(QelProcOffsetSurfaceKvoTest, ReadsOldRecords) {
  QelSurface* const wave = CreateWave().Get();
  QelProcOffsetSurface* const offset = CreateOffset(*factory, 1, wave, {0.3, 1, 0.5, 2, nullptr});
  QelTestRecord record(*offset, 1006);
  EXPECT_EQ(record.bytes.size(), 40u);
  QelProcOffsetSurface* const read = CreateOffset(*factory, 9, wave);
  record.Read(*read, 1006);
  ExpectLimits(read, 0.3, 1, 0.5, 2);
  QelKvoStream patches;
  for (const int patch : {1, 1, 2, 1}) patches.GetImpl()->WriteLong(patch, "");
  const std::vector<unsigned char>& more = patches.GetImpl()->GetBytes();
  // The four numbers tell the patches of low u, low v, high u and high v, and each place then
  // counts from the start of its patch. High u is 0.5 in patch 2, which starts at 0.4, so it
  // becomes 0.9. The others lie in first patches, which start at 0, and stay as they are.
  record.bytes.insert(record.bytes.end(), more.begin(), more.end());
  record.Read(*read, 1006);
  ExpectLimits(read, 0.3, 1, 0.9, 2);
}

}  // namespace
