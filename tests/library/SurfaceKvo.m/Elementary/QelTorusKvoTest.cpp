/*
 * Checks a torus from the geometry factory: its points, normals, boxes, parameter search, offsets,
 * implicit equation and record. The fixture's helper takes the tube's range in radians, while
 * points and limits are given in surface parameters, which start out as angle times radius: on the
 * radii 40 and 10 a full turn is 80 * pi in u and 20 * pi in v. A tube wider than the major radius
 * crosses the axis, and many cases depend on which side of that crossing its angles lie. Refused
 * creations must leave the factory's object count as it was.
 */
#include "platform/interfaces/QelTorus.h"

#include <cmath>
#include <memory>
#include <random>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// The directions are at right angles and of length 3, so expected values come in thirds: 46 * (2,
// 2, -1) / 3 + 8 * (-1, 2, 2) / 3 is (28, 36, -10).
const QelMathAxis kTilted({1000, 2000, 500}, {2, -1, 2}, {2, 2, -1}, {-1, 2, 2});
constexpr double kCrossing = Qel2PI / 3;  // where the tube of a torus with the radii 10 and 20 meets the axis

class QelTorusKvoTest : public QelClassTest {
 protected:
  QelTorus* Make(double major, double minor, double minorStart = 0, double minorEnd = Qel2PI,
                 const QelMathAxis& axis = kTilted) const {
    return factory->CreateTorus(axis, major, 0, Qel2PI, minor, minorStart, minorEnd);
  }
  static QelMathPoint PointAt(const QelSurface* surface, double u, double v) {
    return surface->EvalPoint(surface->CreateParam(u, v));
  }
  // The low corner comes first, then the high one, in parameters and not in angles.
  static QelSurLimits LimitsOf(const QelSurface* surface, double u0, double v0, double u1, double v1) {
    return {u0, v0, u1, v1, surface->GetParamReference()};
  }
  // What creation says of a torus that cuts itself.
  template <class Call>
  static bool IsSelfIntersecting(const Call& call) {
    // No exception, or another message id, gives false. An exception of another class leaves this
    // function.
    try {
      call();
    } catch (const QelGeoObInError& error) {
      return std::string(error.GetMessageId()) == "GeoObInTorusSelfIntersecting_ERR_1150";
    }
    return false;
  }
};

TEST_F(QelTorusKvoTest, IsASurface) {
  struct Kind {
    const char* name;
    double hand, major, minor, majorStart, majorEnd, minorStart, minorEnd;
    // False where the tube reaches the axis at its ends or touches it: an offset to one side would
    // bring the crossing into the range, which creation refuses. With 0.2 and 0.45 it moves from
    // 120 to about 116 degrees, inside the outer part's end.
    bool makesOffsets = true;
  };
  for (const Kind& kind : {Kind{"whole", 1, 0.4, 0.2, 0, Qel2PI, 0, Qel2PI},
                           Kind{"left-handed, over both seams", -1, 0.4, 0.2, 5, 9, -1, 2},
                           Kind{"touches the axis", 1, 0.3, 0.3, 0, Qel2PI, 0, Qel2PI, false},
                           Kind{"outer part", 1, 0.2, 0.4, 1, 5, -kCrossing, kCrossing, false},
                           Kind{"inner part", -1, 0.2, 0.4, 0, Qel2PI, kCrossing, 2 * kCrossing, false}}) {
    SCOPED_TRACE(kind.name);
    QelCheckSurfaces(
        [&](QelGeoFactory& made, const QelMathPlane& plane, double size) {
          QelMathVector u, v;
          plane.GetDirections(u, v);
          const QelMathAxis axis(plane.GetOrigin(), u, v, kind.hand * (u ^ v));
          return made.CreateTorus(axis, kind.major * size, kind.majorStart, kind.majorEnd, kind.minor * size,
                                  kind.minorStart, kind.minorEnd);
        },
        {.makesOffsets = kind.makesOffsets, .invariantMotions = 2});
  }
}

TEST_F(QelTorusKvoTest, StandsWhereItsAxisSays) {
  // The cosine is 0.6 and the sine 0.8, so a quarter turn in u gives the radius 40 + 10 * 0.6 = 46
  // and the height 8.
  const double angle = std::atan2(4, 3);
  const QelTorus* const ring = Make(40, 10);
  ExpectPoint(ring, 20 * QelPI, 10 * angle, {1028, 2036, 490}, 1e-11);
  const QelMathVector normal = ring->EvalNormal(ring->CreateParam(20 * QelPI, 10 * angle));
  EXPECT_LT((normal - QelMathVector(0.133333, 0.933333, 0.333333)).Norm(), 1e-6);
  QelMathBox box;
  ring->GetBox(LimitsOf(ring, 0, 0, 20 * QelPI, 10 * QelPI), box);
  EXPECT_LT(box.GetLow().DistanceTo({1019.213107, 1983.333333, 483.333333}), 1e-5);
  EXPECT_LT(box.GetHigh().DistanceTo({1047.140452, 2036.094757, 536.094757}), 1e-5);
  QelMathOBB oriented;
  ASSERT_EQ(ring->GetAdvancedBox(LimitsOf(ring, -8, 5, 8, 12), oriented), 0);
  // Eight times the product of the half lengths. The last is half the patch's width, (40 + 10 *
  // cos(0.5)) * sin(0.2), rounded up. A box along the torus's own axis would need about 3.01 and
  // 2.26 for the other two.
  EXPECT_LE(oriented.Volume(), 8 * 0.63766 * 3.7584 * 9.6904);

  const QelTorus* const inner = Make(10, 20, kCrossing, 2 * kCrossing);
  // v = 60 is 3 radians, where 10 + 20 * cos(3) is about -9.8: beyond the axis the radius is
  // negative, and the point lies opposite to the direction of u.
  ExpectPoint(inner, 5 * QelPI, 60, {992.525967, 1995.348367, 505.148217}, 1e-6);
  const QelMathVector inward = inner->EvalNormal(inner->CreateParam(5 * QelPI, 60));
  // Here the normal points into the tube, the reverse of the ring's above.
  EXPECT_LT((inward - QelMathVector(0.707035, 0.565915, -0.424078)).Norm(), 1e-6);
  EXPECT_NEAR(inner->GetBoundingBox().GetLow().GetX(), 989.428090, 1e-5);
  EXPECT_NEAR(inner->GetBoundingBox().GetHigh().GetX(), 1010.571910, 1e-5);
}

// A tube that cuts itself is one of two parts, whatever turn its angles are given on.
TEST_F(QelTorusKvoTest, IsOnePart) {
  // The range passes 2 * pi, so the angles are kept a turn lower, and the shift makes up for it in
  // the parameters: v still runs from 20 * 5.5 = 110 to 20 * 7 = 140.
  const QelTorus* const outer = Make(10, 20, 5.5, 7);
  EXPECT_TRUE(outer->IsOuterPart());
  EXPECT_NEAR(outer->GetMinorStartAngle(), -0.783185, 1e-6);
  EXPECT_NEAR(outer->GetMinorEndAngle(), 0.716815, 1e-6);
  EXPECT_EQ(outer->GetAngleShift(), -Qel2PI);
  ExpectLimits(outer, 0, 110, 20 * QelPI, 140);

  // The crossings lie at about 2.094 and 4.189, so this range is within the inner part. A turn
  // less must give the same place.
  const QelTorus* const inner = Make(1, 2, 2.2, 4);
  const QelTorus* const turned = Make(1, 2, 2.2 - Qel2PI, 4 - Qel2PI);
  EXPECT_FALSE(inner->IsOuterPart());
  EXPECT_FALSE(turned->IsOuterPart());
  EXPECT_LT(turned->EvalPoint(turned->GetStartLimit()).DistanceTo(inner->EvalPoint(inner->GetStartLimit())),
            1e-11);
  const QelTorus* const whole = Make(10, 20, kCrossing, 2 * kCrossing);
  EXPECT_FALSE(whole->IsConfused(QelMathTransformation(), Make(10, 20, -kCrossing, kCrossing)));
  // An excess of 1e-10 over the major radius still counts as touching, so the full turn is
  // accepted.
  EXPECT_TRUE(Make(10, 10 * (1 + 1e-11))->IsOuterPart());
}

TEST_F(QelTorusKvoTest, RefusesWhatIsNoTorus) {
  EXPECT_EQ(ErrorCodeOf([&] { Make(10, -5); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { Make(0, 5); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { Make(10, 5, 2, 1); }), 0x2001Eu);
  EXPECT_EQ(ErrorCodeOf([&] { Make(10, 5, 0, 6.3); }), 0x2001Fu);
  // The range passes the crossings at -2.094 and 2.094 and so holds pieces of both parts.
  EXPECT_TRUE(IsSelfIntersecting([&] { Make(1, 2, -3, 3); }));
  EXPECT_EQ(GetCount(), 0u);
}

TEST_F(QelTorusKvoTest, FindsParamsOverTheSeams) {
  QelSurParam found;
  const QelTorus* const ring = Make(40, 10);
  const QelMathPoint corner = PointAt(ring, 0, 0);
  EXPECT_EQ(ring->GetParam(corner, found), QelSolutionOnSeam);
  const double turnU = 80 * QelPI, turnV = 20 * QelPI;
  // The corner has four pairs of parameters. These limits leave only the highest of them.
  EXPECT_EQ(ring->GetParam(corner, found, LimitsOf(ring, turnU / 2, turnV / 2, turnU, turnV)),
            QelSolutionOne);
  EXPECT_NEAR(found.GetParamU(), turnU, 1e-9);
  EXPECT_NEAR(found.GetParamV(), turnV, 1e-9);

  // Where the tube touches the axis it isn't periodic, and yet its ends are the same place.
  const QelTorus* const horn = Make(10, 10);
  // Here the tube is only about 8e-7 from the axis, since 10 * (1 - cos(4e-4)) is that small, but
  // 4e-3 from the point where it touches. The search must not take the one for the other.
  const double nearAxis = 10 * (QelPI - 4e-4);
  ASSERT_NE(horn->GetParam(PointAt(horn, 3, nearAxis), found, LimitsOf(horn, 0, 5 * QelPI, 20 * QelPI, 62)),
            QelSolutionNone);
  EXPECT_NEAR(found.GetParamV(), nearAxis, 1e-6);
  ASSERT_NE(horn->GetParam(PointAt(horn, 3, 0), found, LimitsOf(horn, 0, 10 * QelPI, 20 * QelPI, 20 * QelPI)),
            QelSolutionNone);
  EXPECT_NEAR(found.GetParamV(), 20 * QelPI, 1e-9);
}

TEST_F(QelTorusKvoTest, FindsParamsWhereManyAreAsNear) {
  QelSurParam found;
  const QelTorus* const ring = Make(40, 10);
  // The centre of the tube's circle at u = 0 is 10 away from every v there. Without limits the
  // answer is the v that faces the axis.
  const QelMathPoint middle = kTilted.GetOrigin() + 40 * QelMathVector(2, -1, 2) / 3;
  EXPECT_EQ(ring->GetParam(middle, found), QelSolutionSingular);
  EXPECT_NEAR(found.GetParamV(), 10 * QelPI, 1e-9);
  EXPECT_EQ(ring->GetParam(middle, found, ring->GetLimits()), QelSolutionNone);  // too far away
  EXPECT_EQ(ring->GetParam(kTilted.GetOrigin(), found), QelSolutionNone);

  // The ends of the inner and the outer part, on the axis.
  std::mt19937 random(3);
  std::uniform_real_distribution<double> number(-1, 1);
  const auto vector = [&] { return QelMathVector(number(random), number(random), number(random)); };
  for (int k = 0; k < 50; ++k) {
    // Each product is perpendicular to its factors, so the axes are right-angled whatever numbers
    // are drawn.
    const QelMathVector z = vector(), x = z ^ vector();
    const QelMathAxis axis(QelMathO + 1e5 * vector(), x, z ^ x, z);
    for (const QelTorus* const part :
         {Make(10, 20, -kCrossing, kCrossing, axis), Make(10, 20, kCrossing, 2 * kCrossing, axis)}) {
      // 20 * sin(120 degrees) is sqrt(300), so both parts end at the same two poles, where every u
      // gives the same point.
      for (const double height : {-std::sqrt(300), std::sqrt(300)}) {
        const QelMathPoint pole = axis.GetOrigin() + height / z.Norm() * z;
        EXPECT_EQ(part->GetParam(pole, found), QelSolutionSingular);
        EXPECT_EQ(part->GetParam(pole, found, part->GetLimits()), QelSolutionSingular);
        EXPECT_LT(part->EvalPoint(found).DistanceTo(pole), 1e-6);
        // Limits of a single u leave no choice.
        const auto [startU, startV, endU, endV] = part->GetLimits().GetExtremities();
        EXPECT_EQ(part->GetParam(pole, found, LimitsOf(part, 5, startV, 5, endV)), QelSolutionOne);
        EXPECT_EQ(found.GetParamU(), 5);
      }
    }
  }
}

TEST_F(QelTorusKvoTest, KeepsItsPointsWithOtherParameters) {
  QelTorus* const torus = Make(40, 10, 0, QelPI);
  const QelTorus* const before = Make(40, 10, 0, QelPI);
  // The argument counts turns. One turn lowers v by 20 * pi and moves no point, so the map below
  // is the identity with that translation.
  torus->SetAngleShift(1);
  ExpectLimits(torus, 0, -20 * QelPI, 80 * QelPI, -10 * QelPI);
  QelMathTransformation2D map;
  ASSERT_TRUE(before->IsConfused(QelMathTransformation(), torus, &map));
  double c[6];
  map.GetCoef(c);
  EXPECT_NEAR(c[0], 1, 1e-12);
  EXPECT_NEAR(c[3], 1, 1e-12);
  EXPECT_NEAR(c[4], 0, 1e-9);
  EXPECT_NEAR(c[5], -20 * QelPI, 1e-9);

  // Functions that are in use stay as they are.
  torus->SetAngleShift(0);
  const QelEquationLock lock(torus);
  const QelMathFunctionXY *x, *y, *z;
  torus->GetGlobalEquation(x, y, z);
  const std::unique_ptr<QelMathFunctionXY> copy(x->Duplicate());
  // u now counts radians, so the old 30 becomes 30 / 40, while the duplicate still takes the old
  // u. v keeps its scale.
  torus->SetUScale(1);
  EXPECT_NEAR(copy->Eval(30, 7), PointAt(before, 30, 7).GetX(), 1e-10);
  EXPECT_NEAR(PointAt(torus, 30 / 40.0, 7).DistanceTo(PointAt(before, 30, 7)), 0, 1e-10);

  // This moves the range that the limits may take, not the limits themselves.
  torus->SetMinorPeriodStart(-QelPI);
  EXPECT_NEAR(torus->GetMaxLimits().GetRangeV().GetLow(), -10 * QelPI, 1e-12);
  EXPECT_EQ(torus->GetMinorStartAngle(), 0);
  torus->SetMinorPeriodStart(-4);  // would cut the current limits
  EXPECT_NEAR(torus->GetMaxLimits().GetRangeV().GetLow(), -10 * QelPI, 1e-12);
  torus->SetMinorPeriodStart(0);
  torus->SetMinorPeriodEnd(3.141592653);  // where the current limits end, with nine decimals
  EXPECT_NEAR(torus->GetMaxLimits().GetRangeV().GetHigh(), 31.41592653, 1e-12);
  EXPECT_NE(torus->MakeIsoParametricCurve(QelIsoParameterU, torus->GetStartLimit(), factory.get()), nullptr);
}

TEST_F(QelTorusKvoTest, HasOffsetsUpToTheAxis) {
  QelMathTransformation2D* map = nullptr;
  const QelTorus* const inner = Make(10, 20, kCrossing, 2 * kCrossing);
  const QelTorus* const ring = Make(40, 10);
  const auto offset = [&](const QelTorus* torus, double distance) {
    return torus->CreateOffset(factory.get(), distance, torus->GetLimits(), map);
  };
  // The inner part's normal points into the tube, so -1 widens it to 21. The crossings move out to
  // about 118 and 242 degrees, and the range from 120 to 240 stays between them.
  const QelSurface* const thicker = offset(inner, -1);
  ASSERT_NE(thicker, nullptr);
  const QelSurParam param = inner->CreateParam(7, 65);
  const QelMathVector normal = inner->EvalNormal(param);
  // The offset keeps the parameters: v = 65 still means 65 / 20 radians, though the radius is 21.
  ExpectPoint(thicker, 7, 65, inner->EvalPoint(param) - normal, 1e-10);
  const unsigned count = GetCount();
  // At the minor radius 19 the crossings close in to about 122 and 238 degrees, inside the range.
  // At 9 the tube no longer reaches the axis, so the inner part has no counterpart. The ring at 41
  // is wider than its major radius, and at -2 it has no tube.
  EXPECT_TRUE(IsSelfIntersecting([&] { offset(inner, 1); }));
  EXPECT_TRUE(IsSelfIntersecting([&] { offset(inner, 11); }));
  EXPECT_TRUE(IsSelfIntersecting([&] { offset(ring, 31); }));
  EXPECT_EQ(ErrorCodeOf([&] { offset(ring, -12); }), 0x20008u);
  EXPECT_EQ(GetCount(), count);
}

TEST_F(QelTorusKvoTest, HasAnImplicitEquation) {
  const QelTorus* const torus = Make(40, 10);
  const QelEquationLock lock(torus);
  const QelMathFunctionRN* const f = torus->GetImplicitEquation();
  const double centre[] = {1000, 2000, 500};
  // The usual quartic of a torus gives (1600 - 100)^2 at the centre. The expected value is that
  // divided by 400^2.
  EXPECT_NEAR(f->Eval(centre), 14.0625, 1e-12);
  const double place[] = {1017, 2031, 488}, step = 1e-3;
  const QelMathInterval box[] = {{1016, 1018}, {2030, 2032}, {487, 489}};
  // An interval result must enclose the values at places in the box, or code that rules out boxes
  // by it would lose solutions.
  EXPECT_TRUE(f->Eval(box).IsContaining(f->Eval(place)));
  for (int i = 0; i < 3; ++i) {
    double before[3], after[3];
    std::copy(place, place + 3, before);
    std::copy(place, place + 3, after);
    before[i] -= step;
    after[i] += step;
    // The central difference along coordinate i of the next lower derivative. Second derivatives
    // of a quartic are quadratic, so for the third ones only rounding remains as an error.
    const auto slope = [&](const auto& value) { return (value(after) - value(before)) / (2 * step); };
    EXPECT_NEAR(f->EvalFirstDeriv(i, place), slope([&](const double* p) { return f->Eval(p); }), 1e-8);
    EXPECT_TRUE(f->EvalFirstDeriv(i, box).IsContaining(f->EvalFirstDeriv(i, place)));
    for (int j = 0; j < 3; ++j) {
      EXPECT_NEAR(f->EvalSecondDeriv(i, j, place),
                  slope([&](const double* p) { return f->EvalFirstDeriv(j, p); }), 1e-9);
      EXPECT_TRUE(f->EvalSecondDeriv(i, j, box).IsContaining(f->EvalSecondDeriv(i, j, place)));
      for (int k = 0; k < 3; ++k)
        EXPECT_NEAR(f->EvalThirdDeriv(i, j, k, place),
                    slope([&](const double* p) { return f->EvalSecondDeriv(j, k, p); }), 1e-9);
    }
  }
}

TEST_F(QelTorusKvoTest, Records) {
  QelTorus* const torus = Make(10, 20, 5.5, 7);
  // Its radii and range differ from the source's, so reading has to replace them all.
  QelTorus* const copy = Make(3, 1);
  EXPECT_EQ(QelWriteRecord(*torus).size(), 200u);
  std::mt19937 random(5);
  std::uniform_real_distribution<double> u(0, 20 * QelPI), v(110, 140);
  for (int k = 0; k < 200; ++k) {
    const double u0 = u(random), v0 = v(random), u1 = u(random), v1 = v(random);
    torus->SetLimits(LimitsOf(torus, std::min(u0, u1), std::min(v0, v1), std::max(u0, u1), std::max(v0, v1)));
    QelReadRecord(*copy, QelWriteRecord(*torus));
    ASSERT_TRUE(copy->GetLimits() == torus->GetLimits());
    ASSERT_TRUE(copy->GetMaxLimits() == torus->GetMaxLimits());
    // The distance must be exactly 0: the values that place a point come back without rounding.
    ASSERT_EQ(PointAt(copy, u0, v0).DistanceTo(PointAt(torus, u0, v0)), 0);
  }
  QelTestRecord damaged(*torus);
  std::fill_n(damaged.bytes.begin() + 104, 8, static_cast<unsigned char>(0));  // the minor radius
  EXPECT_THROW(damaged.Read(*copy), QelGeoObIntError);
}

}  // namespace
