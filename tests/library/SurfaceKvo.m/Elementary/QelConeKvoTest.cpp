/*
 * Checks the cone surface by comparing it with points, normals, boxes and parameter maps worked
 * out by hand. Most tests use a cone of radius 15 whose rules rise 0.8 and widen 0.6 per unit of
 * length, so its apex lies 25 back along a rule and 20 back along the axis. By default v is that
 * rule length and u is 100 times the angle, so a whole turn is 200 pi. Tests that change scales or
 * limits do so on cones they made themselves, and the last one passes randomly altered cones
 * through their records.
 */
#include "platform/interfaces/QelCone.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <random>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Tilted, and away from the origin.
const QelMathAxis kTilted({1000, 2000, 500}, {2, -1, 2}, {2, 2, -1}, {-1, 2, 2});
// The first two directions are those of kTilted and the third is reversed. The vectors have length
// 3, and the expected points below rely on them being used as unit directions.
const QelMathAxis kLeftHanded({1000, 2000, 500}, {2, -1, 2}, {2, 2, -1}, {1, -2, -2});
const double kAngle = std::atan2(4, 3);  // the radius grows by 0.6, the height by 0.8

class QelConeKvoTest : public QelClassTest {
 protected:
  // The defaults give a whole turn over rule lengths 0 to 50. A start rule down to -25 is still a
  // cone, since the radius there is 15 - 0.6 * 25 = 0.
  QelCone* MakeCone(double startRule = 0, double endRule = 50, const QelMathAxis& axis = kTilted,
                    double startAngle = 0, double endAngle = Qel2PI) {
    return factory->CreateCone(axis, 15, kAngle, startAngle, endAngle, startRule, endRule);
  }
  static QelMathPoint PointAt(const QelSurface* surface, double u, double v) {
    return surface->EvalPoint(surface->CreateParam(u, v));
  }
};

// Each kind is built from the plane and size handed in by the shared checks, so all lengths scale
// with size while the angles stay fixed. The second kind runs from 5 to 9 radians and so crosses 2
// pi.
TEST_F(QelConeKvoTest, IsASurface) {
  struct Kind {
    const char* name;
    double hand, radius, angle, startAngle, endAngle;
  };
  for (const Kind& kind :
       {Kind{"whole", 1, 0.4, 1, 0, Qel2PI}, Kind{"left-handed, over the seam, flat", -1, 0.4, 0.3, 5, 9},
        Kind{"narrow, from its apex", 1, 0, 1.2, -0.2, 0.5}}) {
    SCOPED_TRACE(kind.name);
    QelCheckSurfaces(
        [&](QelGeoFactory& made, const QelMathPlane& plane, double size) {
          QelMathVector u, v;
          plane.GetDirections(u, v);
          // Multiplying the cross product by -1 turns the third direction round and makes the axis
          // left-handed.
          const QelMathAxis axis(plane.GetOrigin(), u, v, kind.hand * (u ^ v));
          return made.CreateCone(axis, kind.radius * size, kind.angle, kind.startAngle, kind.endAngle, 0,
                                 0.7 * size);
        },
        {.makesOffsets = kind.radius > 0, .invariantMotions = 1});
  }
}

TEST_F(QelConeKvoTest, StandsWhereItsAxisSays) {
  const QelCone* const cone = MakeCone();
  // u = 50 pi is a quarter turn, so the point lies along the second direction. At v = 10 the
  // radius is 15 + 6 = 21 and the height 8, which gives x = 1000 + 21 * 2/3 - 8/3 = 1011.333.
  const QelSurParam place = cone->CreateParam(50 * QelPI, 10);
  EXPECT_LT(cone->EvalPoint(place).DistanceTo({1011.333333, 2019.333333, 498.333333}), 1e-6);
  EXPECT_LT((cone->EvalNormal(place) - QelMathVector(0.733333, 0.133333, -0.666667)).Norm(), 1e-6);
  const QelCone* const mirrored = MakeCone(0, 50, kLeftHanded);
  EXPECT_LT(mirrored->EvalPoint(place).DistanceTo({1016.666667, 2008.666667, 487.666667}), 1e-6);
  // The normal follows the handedness of the axis. It is 0.8 of the second direction less 0.6 of
  // the third for kTilted, pointing outwards, and the opposite sign for the left-handed axis,
  // pointing inwards.
  EXPECT_LT((mirrored->EvalNormal(place) - QelMathVector(-0.333333, -0.933333, -0.133333)).Norm(), 1e-6);
  EXPECT_LT(cone->GetApex().DistanceTo({1006.666667, 1986.666667, 486.666667}), 1e-6);
  EXPECT_NEAR(cone->GetRadius(10), 21, 1e-12);

  double origin[] = {1000, 2000, 500};
  EXPECT_NEAR(cone->GetImplicitEquation()->Eval(origin), -4 / 3.0, 1e-12);
}

TEST_F(QelConeKvoTest, EndsAtItsApex) {
  // A start that passes the apex by 0.0005 is pulled back to exactly -25, while one that passes it
  // by 0.01 is refused.
  EXPECT_NEAR(MakeCone(-25.0005)->GetStartRuleLength(), -25, 1e-12);
  EXPECT_THROW(MakeCone(-25.01), QelGeoObInError);
  QelCone* const cone = MakeCone(50, 0);  // in any order
  EXPECT_EQ(cone->GetStartRuleLength(), 0);
  EXPECT_EQ(cone->GetEndRuleLength(), 50);

  // The point and limits are taken before the refused calls, so that the checks afterwards show
  // that a failed SetLimits changed nothing.
  const QelMathPoint before = PointAt(cone, 1, 2);
  const QelSurLimits limits = cone->GetLimits();
  const auto refusesLimits = [&](double startV, double endV) {
    return ErrorCodeOf([&] {
             cone->SetLimits(QelSurLimits(0, startV, 1, endV, cone->GetParamReference()));
           }) == 0x20009u;
  };
  // -26 lies beyond the apex at -25. The next pair is refused because it is reversed: unlike
  // creation, SetLimits doesn't put the ends in order.
  EXPECT_TRUE(refusesLimits(-26, 10));
  EXPECT_TRUE(refusesLimits(10, 5));
  EXPECT_TRUE(cone->GetLimits() == limits);
  EXPECT_EQ(PointAt(cone, 1, 2).DistanceTo(before), 0);

  // Each row spoils one argument: a negative radius, a half angle of 0, a half angle of a right
  // angle, an empty angular range and an empty rule.
  struct Refused {
    double radius, angle, endAngle, endRule;
    unsigned error;
  };
  for (const Refused& r :
       {Refused{-0.001, 1, 1, 1, 0x20008}, Refused{1, 0, 1, 1, 0x20009}, Refused{1, QelPIBY2, 1, 1, 0x20009},
        Refused{1, 1, 0, 1, 0x2001E}, Refused{1, 1, 1, 0, 0x20008}}) {
    EXPECT_EQ(
        ErrorCodeOf([&] { factory->CreateCone(kTilted, r.radius, r.angle, 0, r.endAngle, 0, r.endRule); }),
        r.error);
  }
  // Only the two cones that were made successfully are counted, so no refused creation leaves an
  // object behind.
  EXPECT_EQ(GetCount(), 2u);
}

TEST_F(QelConeKvoTest, KeepsItsPlaceWithOtherScales) {
  QelCone* const cone = MakeCone(0, 50, kTilted, 0.5, 2);
  // Both corners are kept as points in space, because the scales renumber the parameters and the
  // old parameter values would no longer name the same places.
  const QelMathPoint start = cone->EvalPoint(cone->GetStartLimit()),
                     end = cone->EvalPoint(cone->GetEndLimit());
  cone->SetUScale(7);
  cone->SetVScale(1e6);
  cone->SetVAtLenZero(-3);
  cone->SetUScale(0);  // ignored
  EXPECT_EQ(cone->GetUScale(), 7);
  EXPECT_LT(cone->EvalPoint(cone->GetStartLimit()).DistanceTo(start), 1e-9);
  EXPECT_LT(cone->EvalPoint(cone->GetEndLimit()).DistanceTo(end), 1e-9);
  // Setting the limits to what they already are must survive the conversion from the new v, with
  // its large scale and shifted zero, back to rule lengths.
  cone->SetLimits(cone->GetLimits());
  EXPECT_NEAR(cone->GetEndRuleLength(), 50, 1e-9);
}

TEST_F(QelConeKvoTest, FindsParametersAtSeamAndApex) {
  for (const QelMathPoint& origin : {QelMathPoint(1000, 2000, 500), QelMathPoint(1e5, -2e5, 5e4)}) {
    QelMathAxis axis = kTilted;
    axis.SetOrigin(origin);
    QelCone* const cone = MakeCone(-25, 50, axis);
    // This point is taken at u = 0, and the limits are then cut to the second half turn. There the
    // same point can only be answered with u = 200 pi, the other side of the seam.
    const QelMathPoint seam = PointAt(cone, 0, 10);
    cone->SetLimits(QelSurLimits(100 * QelPI, -25, 200 * QelPI, 50, cone->GetParamReference()));
    QelSurParam found;
    EXPECT_EQ(cone->GetParam(seam, found, cone->GetLimits()), QelSolutionOne);
    EXPECT_NEAR(found.GetParamU(), 200 * QelPI, 1e-9);
    EXPECT_NEAR(found.GetParamV(), 10, 1e-6);
    const QelMathVector z(-1 / 3.0, 2 / 3.0, 2 / 3.0);
    // The second depth lies 0.0009 beyond the apex and still counts as the apex. All u values meet
    // there, so the answer is the middle of the limits, (100 pi + 200 pi) / 2, with v = -25.
    for (const double depth : {20.0, 20.0009}) {
      const QelMathPoint apex = origin - depth * z;
      for (const bool isWithin : {false, true}) {
        EXPECT_EQ(isWithin ? cone->GetParam(apex, found, cone->GetLimits()) : cone->GetParam(apex, found),
                  QelSolutionSingular);
        EXPECT_NEAR(found.GetParamU(), 150 * QelPI, 1e-9);
        EXPECT_NEAR(found.GetParamV(), -25, 1e-6);
      }
    }
    // The limits passed in decide the middle, not those of the cone: (50 + 100) / 2 = 75. One unit
    // beyond the apex there is no solution at all.
    const QelSurLimits narrow(50, -25, 100, 50, cone->GetParamReference());
    EXPECT_EQ(cone->GetParam(origin - 20 * z, found, narrow), QelSolutionSingular);
    EXPECT_NEAR(found.GetParamU(), 75, 1e-9);
    EXPECT_EQ(cone->GetParam(origin - 21 * z, found), QelSolutionNone);
  }
}

TEST_F(QelConeKvoTest, HasTightBoxes) {
  // Tilted by so little that nobody sees it, but wide.
  const QelCone* const wide = factory->CreateCone(
      {QelMathO, {1, 0, 0}, {0, std::cos(1e-6), -std::sin(1e-6)}, {0, std::sin(1e-6), std::cos(1e-6)}}, 1000,
      QelPI / 4, 0, Qel2PI, 0, 100);
  // The tilt of 1e-6 lowers the edge of radius 1000 by 0.001. At the top, 100 * sin(45 degrees) =
  // 70.710678 gains another 0.001071 from the radius of 1070.7.
  EXPECT_NEAR(wide->GetBoundingBox().GetLow().GetZ(), -0.001, 1e-6);
  EXPECT_NEAR(wide->GetBoundingBox().GetHigh().GetZ(), 70.711749, 1e-5);

  QelMathOBB box;
  const QelCone* const part = MakeCone(0, 10, kTilted, -QelPI / 6, QelPI / 6);
  ASSERT_EQ(part->GetAdvancedBoundingBox(box), 0);
  // The factors after 8 are half sides. 10.5 is 21 * sin(30 degrees), across the part. The other
  // two belong to a box laid along the plane through the two side rules, not along the axis.
  EXPECT_NEAR(box.Volume(), 8 * 1.179726 * 10.5 * 5.535950, 0.01);
  QelMathDirBox normals;
  part->GetDirBox(normals);
  // The two outermost normals differ by 2 * 0.8 * sin(30 degrees) = 0.8, so the half angle is
  // asin(0.4). It is less than the 30 degrees of the part because the normals lean along the axis.
  EXPECT_NEAR(normals.GetHalfAngle(), 0.411517, 1e-6);
}

// An offset changes the start radius by 0.8 times its length, with the sign of the normal: 15 + 4
// = 19 outwards, 15 - 4 = 11 on the left-handed axis. In the last case 5 - 5.0002 is just below
// zero and becomes 0.
TEST_F(QelConeKvoTest, OffsetsFollowTheNormal) {
  struct Case {
    const QelMathAxis& axis;
    double radius, offset, startRadius;
  };
  // The last one passes the apex by next to nothing.
  for (const Case& c :
       {Case{kTilted, 15, 5, 19}, Case{kLeftHanded, 15, 5, 11}, Case{kTilted, 5, -6.25025, 0}}) {
    const QelCone* const cone = factory->CreateCone(c.axis, c.radius, kAngle, 0, Qel2PI, 0, 50);
    QelMathTransformation2D* map = nullptr;
    const auto* const offset =
        static_cast<const QelCone*>(cone->CreateOffset(factory.get(), c.offset, cone->GetLimits(), map));
    EXPECT_NEAR(offset->GetStartRadius(), c.startRadius, 1e-9);
    const QelSurParam param = cone->CreateParam(20, 30);
    // The same parameters must name corresponding points on both cones. In the last case this also
    // shows that the 0.0002 lost at the apex doesn't move the rest of the surface.
    EXPECT_LT(
        offset->EvalPoint(param).DistanceTo(cone->EvalPoint(param) + c.offset * cone->EvalNormal(param)),
        1e-9);
  }
  const QelCone* const cone = MakeCone();
  QelMathTransformation2D* map = nullptr;
  // The start radius would be 15 - 16 = -1, which is too far past the apex to be pulled back.
  EXPECT_EQ(ErrorCodeOf([&] { cone->CreateOffset(factory.get(), -20, cone->GetLimits(), map); }), 0x20008u);
}

TEST_F(QelConeKvoTest, IsInvariantAroundItsApex) {
  const QelCone* const cone = MakeCone();
  const QelMathVector z(-1 / 3.0, 2 / 3.0, 2 / 3.0);
  // The shift makes the apex the fixed point of the scaling, since 2 * apex - apex = apex.
  const QelMathTransformation scaling(QelMath3x3Matrix({2, 0, 0}, {0, 2, 0}, {0, 0, 2}),
                                      QelMathO - cone->GetApex());
  const QelMathTransformation turn(0.3, QelMathLine(QelMathPoint(1000, 2000, 500), z));
  struct Case {
    const QelMathTransformation& motion;
    std::vector<double> map;
  };
  // The first four coefficients are the linear part, the last two the shift. Doubling the distance
  // from the apex turns v + 25 into 2 * (v + 25), so v becomes 2v + 25. A turn by 0.3 adds 30 to
  // u.
  for (const Case& c : {Case{scaling, {1, 0, 0, 2, 0, 25}}, Case{turn, {1, 0, 0, 1, 30, 0}}}) {
    QelMathTransformation2D map;
    ASSERT_TRUE(cone->IsInvariant(c.motion, &map));
    double found[6];
    map.GetCoef(found);
    for (std::size_t k = 0; k < 6; ++k) EXPECT_NEAR(found[k], c.map[k], 1e-6);
  }
  EXPECT_FALSE(cone->IsInvariant(QelMathTransformation(0.01 * z)));

  // Far away, where a shift by a hair is none. On a cone that is nearly a plane it mustn't slide the points.
  const QelMathAxis far({9e5, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1});
  QelMathTransformation2D map;
  // Matching the points by height would turn the shift of 4e-5 into 4e-5 / 1e-5 = 4 along v, so v
  // = 5 has to come back as 5.
  ASSERT_TRUE(factory->CreateCone(far, 1, 1e-5, 0, 1, 0, 9)
                  ->IsInvariant(QelMathTransformation(QelMathVector(0, 0, 4e-5)), &map));
  EXPECT_NEAR((map * QelMathPoint2D(0, 5)).GetY(), 5, 1e-6);
}

TEST_F(QelConeKvoTest, CombinesItsEquations) {
  const QelCone* const cone = MakeCone();
  const QelEquationLock lock(cone);
  const QelMathFunctionXY* f[3];
  cone->GetGlobalEquation(f[0], f[1], f[2]);
  const QelMathFunctionXY* const same[] = {f[0], f[0]};
  const double factors[] = {2, 3};
  const std::unique_ptr<QelMathFunctionXY> sum(f[0]->FormalCombination(2, same, factors, 4));
  ASSERT_NE(sum, nullptr);
  // Both terms are the same x equation, so the sum is (2 + 3) * x + 4.
  EXPECT_NEAR(sum->Eval(10, 20), 5 * PointAt(cone, 10, 20)[0] + 4, 1e-9);
  EXPECT_EQ(f[0]->FormalCombination(2, f, factors, 4), nullptr);  // of other phases
}

// The record holds angles and lengths, the cone parameters.
TEST_F(QelConeKvoTest, ComesBackFromItsRecordBitForBit) {
  EXPECT_EQ(QelWriteRecord(*MakeCone()).size(), 184u);
  std::mt19937 random(7);
  std::uniform_real_distribution<double> anywhere(0, 1);
  QelCone* const copy = MakeCone();
  for (int k = 0; k < 200; ++k) {
    // Odd rounds start exactly at the apex, even ones between -20 and 0. The start angle stays
    // below 1 and the end angle between 1 and 6, so the range is never reversed and stays below a
    // whole turn.
    QelCone* const cone = MakeCone(k % 2 ? -25 : -20 * anywhere(random), 1 + 50 * anywhere(random), kTilted,
                                   anywhere(random), 1 + 5 * anywhere(random));
    cone->ApplyTransformation(QelMathTransformation(QelMathO, 0.5 + anywhere(random)));
    cone->SetUScale(0.1 + 10 * anywhere(random));
    cone->SetVScale(0.1 + 10 * anywhere(random));
    cone->SetVAtLenZero(100 * anywhere(random) - 50);
    const auto [startU, startV, endU, endV] = cone->GetLimits().GetExtremities();
    // Trimming up to a tenth from the ends makes the limits differ from the greatest limits, so
    // that a mix-up of the two would show. Odd rounds keep their start at the apex, where rounding
    // could push it beyond.
    cone->SetLimits(QelSurLimits(startU + 0.1 * anywhere(random) * (endU - startU),
                                 startV + (k % 2 ? 0 : 0.1) * anywhere(random) * (endV - startV), endU,
                                 endV - 0.1 * anywhere(random) * (endV - startV), cone->GetParamReference()));
    // The same copy is read into every round, so whatever the previous record left in it must be
    // replaced.
    QelTestRecord(*cone).Read(*copy);
    ASSERT_TRUE(copy->GetLimits().GetExtremities() == cone->GetLimits().GetExtremities());
    ASSERT_TRUE(copy->GetMaxLimits().GetExtremities() == cone->GetMaxLimits().GetExtremities());
    ASSERT_EQ(PointAt(copy, 1, 2).DistanceTo(PointAt(cone, 1, 2)), 0);
    ASSERT_EQ(QelWriteRecord(*copy), QelWriteRecord(*cone));
  }
}

}  // namespace
