/*
 * Checks fillets that are given as a row of arcs, each with its derivatives along the path.
 * CreateFillet turns test sections into a surface; u runs from section to section and v along each
 * arc. Much depends on the side on which the arcs travel, which the fillet must find from the
 * sections alone and reports as 1 or -1. The other tests look at shape, normals, limits and
 * iso-parametric curves, and at input that cannot be a fillet.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <vector>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestSections.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Each section is a row of ten numbers: three points that start at columns 0, 3 and 6, and the
// opening in column 9. Some callers pass sections that are temporaries, already gone when the
// fillet is used. Input that is no fillet ends in an error, not in a null pointer.
QelGenericFillet* CreateFillet(QelGeoFactory& factory, const QelTestSections& s,
                               const QelMathBox2D* box = nullptr) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateGenericFillet(
      &s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, box);
}

// Both ends are included, so Spread(0, 1.2, 3) gives 0, 0.6 and 1.2. The division by count - 1
// needs a count of at least 2.
std::vector<double> Spread(double low, double high, int count) {
  std::vector<double> values;
  for (int i = 0; i < count; ++i) values.push_back(low + i * (high - low) / (count - 1));
  return values;
}

TEST(QelGenericFilletKvoTest, IsASurface) {
  constexpr QelSurfaceAbilities abilities = {.findsParams = false, .stretches = false, .findsMotions = false};
  struct Case {
    const char* name;
    // The path radius is a fraction of the size of the surface, the angles are in radians, and
    // growth is the change per unit of u.
    double pathRadius, startAngle, endAngle, growth;
  };
  // The offset of a ball's path is a fillet again: quintics hit it exactly on a line.
  for (const Case& c : {Case{"constant", 0, 0.4, 1.9, 0}, Case{"variable", 0.5, 2, 3.2, 0.2},
                        Case{"half-round", 0, 1, 1 + QelPI, 0}}) {
    SCOPED_TRACE(c.name);
    QelCheckSurfaces(
        [&c](QelGeoFactory& factory, const QelMathPlane& plane, double size) -> QelSurface* {
          const QelTestBall ball{plane,      c.pathRadius * size, 0.5 * size,
                                 0.2 * size, c.startAngle,        c.endAngle};
          // With growth, the radius rises and the arc gets shorter. In the variable case, at u =
          // 1.2, the radius is 0.2 * 1.24 = 0.248 times the size and the end angle 3.2 - 0.24 =
          // 2.96.
          return CreateFillet(factory, QelTestSections(Spread(0, 1.2, 3), [&](const QelTestNumber& u) {
                                QelTestArc arc = ball(u);
                                arc.radius = arc.radius * (u * c.growth + 1);
                                arc.endAngle = arc.endAngle - u * c.growth;
                                return arc;
                              }));
        },
        abilities);
  }
}

TEST(QelGenericFilletKvoTest, IsASurfaceThatClosesOnItself) {
  QelCheckSurfaces(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        const QelTestBall ball{plane, 0.4 * size, 0, 0.1 * size, 1, 2.5};
        // Nine sections over a full turn lie 45 degrees apart. The ball does not climb, so the
        // last section falls on the first.
        return CreateFillet(factory, QelTestSections(Spread(0, Qel2PI, 9), ball));
      },
      {.findsParams = false, .makesOffsets = false, .stretches = false, .findsMotions = false});
}

// Turns y into -y and keeps x and z, so it reverses the sense of rotation.
const QelMathTransformation kMirror(QelMath3x3Matrix({1, 0, 0}, {0, -1, 0}, {0, 0, 1}), QelMathVector());

class QelGenericFilletTest : public QelClassTest {
 protected:
  // A ball along x that touches two lines across it, told as angles from z towards -y.
  QelGenericFillet* CreateStraight(double radius, double startAngle, double endAngle,
                                   const QelMathBox2D* box = nullptr) {
    // The angles count from the first direction, z, towards the second, -y: at angle pi a ball of
    // radius 5 touches z = -5, at pi / 2 it touches y = -5. The normal of the plane is x, along
    // which the ball travels.
    const QelMathPlane acrossX(QelMathO, QelMathVector(0, 0, 1), QelMathVector(0, -1, 0));
    return CreateFillet(
        *factory, QelTestSections({0, 4, 10}, QelTestBall{acrossX, 0, 1, radius, startAngle, endAngle}), box);
  }
};

TEST_F(QelGenericFilletTest, TellsOnWhichSideTheCentresAre) {
  // Between the planes z = -5 and y = -5.
  const QelGenericFillet* const fillet = CreateStraight(5, QelPI, QelPIBY2);
  ExpectPoint(fillet, 3, 0, {3, 0, -5}, 1e-14);
  ExpectPoint(fillet, 3, 5, {3, -5, 0}, 1e-14);
  EXPECT_EQ(fillet->GetFilletOrientation(), -1);
  // The same arc told from the other end, so the side changes its sign.
  EXPECT_EQ(CreateStraight(5, QelPIBY2, QelPI)->GetFilletOrientation(), 1);
  // A ball that turns in its place, about z.
  for (const double turn : {1.0, -1.0}) {
    // The centre stays at the origin and gives no travel, so the side can only come from the
    // motion of the arc itself. Reversing the turn reverses that motion.
    const QelTestSections sections({0, 1, 2}, [&](const QelTestNumber& u) {
      return QelTestArc{{0, 0, 0}, {cos(u), sin(u) * turn, 0}, {0, 0, 1}, 5, 0.2, 1.2};
    });
    EXPECT_EQ(CreateFillet(*factory, sections)->GetFilletOrientation(), -turn);
  }
}

TEST_F(QelGenericFilletTest, TellsTheSideWhereItIsUsed) {
  // A ball larger than its path: beyond the axis, the arcs travel backwards.
  const QelTestSections sections({0, 0.5, 1}, QelTestBall{QelMathPlane(), 3, 0, 5, 0.2, 3});
  // The box limits where the fillet looks at its arcs. Both boxes cover all of u, but one holds
  // the first part of each arc and the other its last part, where the radius 5 has outgrown the
  // path radius 3.
  const auto find = [&](double u0, double v0, double u1, double v1) {
    const QelMathBox2D box({u0, v0}, {u1, v1});
    return CreateFillet(*factory, sections, &box)->GetFilletOrientation();
  };
  EXPECT_EQ(find(0, 0, 1, 1), 1);
  EXPECT_EQ(find(0, 4.5, 1, 5), -1);
  // The sections cover u from 0 to 1 only, so a box from 2 to 3 misses them all and the creation
  // fails.
  EXPECT_EQ(ErrorCodeOf([&] { find(2, 0, 3, 1); }), 0x20009u);
}

TEST_F(QelGenericFilletTest, FindsTheOnlyArcThatTells) {
  // Closed from the second section on.
  const QelTestSections sections({0, 1, 2, 3}, [](const QelTestNumber& u) {
    // The end angle is 2 - left^3: 1 at the first section, so the opening there is -1, and 2 from
    // u = 1 on, where the opening is 0. The third power makes the first and second derivatives
    // vanish at u = 1 too, so the closed sections carry no hint of a side.
    const QelTestNumber left = u.orders[0] < 1 ? u * -1.0 + 1 : QelTestNumber(0);
    return QelTestArc{{u, 0, 0}, {0, 1, 0}, {0, 0, 1}, 5, 2, left * left * left * -1.0 + 2};
  });
  EXPECT_EQ(CreateFillet(*factory, sections)->GetFilletOrientation(), -1);
}

TEST_F(QelGenericFilletTest, TakesTheSpineFromItsSections) {
  const QelTestSections sections({0, 1}, QelTestBall{QelMathPlane(), 10, 0, 2, 0, 1});
  struct Case {
    int dimension, first, opening, spine;
  };
  // The points and the opening take ten columns; the spine is looked for in what is left. With 11
  // columns it is column 10, after the opening; with points from column 5 on, it is column 4, just
  // before them. When two columns follow the opening, no spine is expected.
  for (const Case& c : {Case{11, 0, 9, 10}, Case{15, 5, 14, 4}, Case{12, 0, 9, -1}}) {
    QelMathSetOfPointsND sets[] = {QelMathSetOfPointsND(c.dimension), QelMathSetOfPointsND(c.dimension),
                                   QelMathSetOfPointsND(c.dimension)};
    const QelMathSetOfPointsND* const from[] = {&sections.values, &sections.d1, &sections.d2};
    for (int n = 0; n < 3; ++n) {
      for (int i = 0; i < 2; ++i) {
        std::vector<double> point(static_cast<std::size_t>(c.dimension));
        std::copy_n(from[n]->GetPoint(i), 10, point.begin() + c.first);
        // The values differ by order and section, so a mix-up shows: section 1 holds 8, 18 and 28
        // for the orders 0, 1 and 2.
        if (c.spine >= 0) point[static_cast<std::size_t>(c.spine)] = 7 + 10 * n + i;
        sets[n].AddPoint(point.data());
      }
    }
    const QelGenericFillet* const fillet =
        QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
            ->CreateGenericFillet(&sections.params, &sets[0], &sets[1], &sets[2], c.first, c.first + 3,
                                  c.first + 6, c.opening);
    int count;
    const double* orders[3];
    fillet->GetPointSpine(count, orders[0], orders[1], orders[2]);
    EXPECT_EQ(count, 2);
    for (int n = 0; n < 3; ++n) {
      // Without a spine, all three pointers are null although the count is still 2, so callers
      // have to test the pointers.
      ASSERT_EQ(orders[n] != nullptr, c.spine >= 0);
      if (!orders[n]) continue;
      EXPECT_EQ(orders[n][1], 8 + 10 * n);
    }
  }
}

TEST_F(QelGenericFilletTest, GoesRoundOnTheSideOfItsTravel) {
  // The ends of a half-round arc lie opposite each other, at z = -2 and z = 2, so they and the
  // centre allow two ways round. The middle, at v = 1, tells which one was taken: y = 2.
  QelGenericFillet* const fillet = CreateStraight(2, QelPI, 2 * QelPI);
  ExpectPoint(fillet, 3, 0, {3, 0, -2}, 1e-14);
  ExpectPoint(fillet, 3, 1, {3, 2, 0}, 1e-14);
  // Mirrored, it stays the image of what it was.
  fillet->ApplyTransformation(kMirror);
  ExpectPoint(fillet, 3, 1, {3, -2, 0}, 1e-14);
  EXPECT_EQ(fillet->GetFilletOrientation(), -1);
}

// Where the centre is at rest, the way in which it starts or arrives tells the side.
TEST_F(QelGenericFilletTest, StartsAndEndsAtRest) {
  const auto create = [&](double startAngle, double endAngle) {
    const QelTestBall ball{QelMathPlane(QelMathO, QelMathVector(0, 0, 1), QelMathVector(0, -1, 0)),
                           0,
                           10,
                           2,
                           startAngle,
                           endAngle};
    return CreateFillet(*factory, QelTestSections({0, 1}, [&](const QelTestNumber& u) {
      // The factor u^2 * (3 - 2 * u) has no slope at 0 and at 1, so the centre rests at both
      // sections, and the first derivatives there cannot give the direction of travel.
      return ball(u * u * (u * -2.0 + 3));
    }));
  };
  const QelGenericFillet* const round = create(QelPI, 2 * QelPI);
  // The centre is at 10 * u^2 * (3 - 2 * u), which equals 10 * u just at these three parameters.
  for (const double u : {0.0, 0.5, 1.0}) ExpectPoint(round, u, 1, {10 * u, 2, 0}, 1e-13);
  EXPECT_EQ(create(QelPI, QelPIBY2)->GetFilletOrientation(), -1);
  EXPECT_EQ(create(QelPIBY2, QelPI)->GetFilletOrientation(), 1);
}

TEST_F(QelGenericFilletTest, HasSplinesAlongItsTraces) {
  // The ball has radius 5 and opens by 1.6, so the traces are at v = 0 and v = 5.
  QelGenericFillet* const fillet =
      CreateFillet(*factory, {Spread(0, 1, 4), {QelTestBall{QelMathPlane(), 30, 8, 5, 0.3, 1.9}}});
  fillet->SetLimits(QelSurLimits(0.2, 0, 0.7, 5, fillet->GetParamReference()));
  for (const double v : {0.0, 2.0, 5.0}) {
    const QelCurve* const curve =
        fillet->MakeIsoParametricCurve(QelIsoParameterV, fillet->CreateParam(0.4, v), factory.get());
    // Only the traces become splines; the curve at v = 2, inside the arcs, is of another class.
    EXPECT_EQ(curve->IsATypeOf(QelSplineCurve::TypeCode), v != 2);
    // The curve covers the limits of the surface, not the full range 0 to 1 of the sections.
    ExpectLimits(curve, 0.2, 0.7);
    for (const double u : {0.2, 0.45, 0.7})
      ExpectPoint(curve, u, fillet->EvalPoint(fillet->CreateParam(u, v)), 1e-13);
  }
}

// Far from the origin, where the ends of the arcs have large coordinates but small arms.
TEST_F(QelGenericFilletTest, CombinesItsCoordinates) {
  for (const double opening : {1.6, QelPI}) {
    const QelTestBall ball{QelMathPlane({1e4, 2e4, 3e4}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)),
                           30,
                           8,
                           5,
                           0.3,
                           0.3 + opening};
    const QelGenericFillet* const fillet = CreateFillet(*factory, {Spread(0, 1, 3), ball});
    // The lock has to outlive every use of the equations below; they belong to the fillet and are
    // not deleted here.
    const QelEquationLock lock(fillet);
    const QelMathFunctionXY* xyz[3];
    fillet->GetEquation(1, 1, xyz[0], xyz[1], xyz[2]);
    const QelMathFunctionXY* const both[] = {xyz[0], xyz[2]};
    const double coefficients[] = {0.6, -0.8};
    const std::unique_ptr<const QelMathFunctionXY> sum(xyz[0]->FormalCombination(2, both, coefficients, 3));
    ASSERT_NE(sum, nullptr);
    // The result is about 0.6 * 1e4 - 0.8 * 3e4 + 3 = -17997. At that size 1e-10 is only a few
    // dozen rounding steps, so precision lost in combining the large coordinates would show.
    EXPECT_NEAR(sum->Eval(0.2, 1.4), 0.6 * xyz[0]->Eval(0.2, 1.4) - 0.8 * xyz[2]->Eval(0.2, 1.4) + 3, 1e-10);
  }
}

TEST_F(QelGenericFilletTest, MeasuresVAlongShortArcs) {
  struct Case {
    double opening, extent;
  };
  // At a quarter turn the range of v equals the radius, 10. For a short arc it falls to the length
  // of the arc, 10 * 0.1 = 1, and without an opening to 0. The second case lies between the two:
  // its arc is 4.49 long, but v goes up to 7.24664.
  for (const Case& c : {Case{QelPIBY2, 10}, Case{0.449329, 7.24664}, Case{0.1, 1}, Case{0, 0}}) {
    const QelGenericFillet* const fillet = CreateStraight(10, 1, 1 + c.opening);
    double low, high;
    fillet->GetCreationLimitsV(low, high);
    EXPECT_EQ(low, 0);
    EXPECT_NEAR(high, c.extent, 1e-5) << c.opening;
    EXPECT_NEAR(fillet->GetMeanRadius(), 10, 1e-13);
  }
}

TEST_F(QelGenericFilletTest, HasANormalWhereItsArcsClose) {
  // The opening shrinks to nothing along x, and the radius too, but not to nothing.
  const QelTestSections sections({0, 5, 20}, [](const QelTestNumber& u) {
    // At u = 20 the radius is 10 - 5 = 5, and the end angle has come down to the start angle 0.3,
    // so the whole arc is one point.
    return QelTestArc{{u, 0, 0}, {0, 1, 0}, {0, 0, 1}, u * -0.25 + 10, 0.3, (u * -0.05 + 1) * 0.9 + 0.3};
  });
  const QelGenericFillet* const fillet = CreateFillet(*factory, sections);
  const double extent = fillet->GetLimits().GetRangeV().GetHigh();
  // Towards u = 20 the surface is like a cone at angle 0.3 whose radius falls by 0.25 per unit of
  // x. Its normal is (0.25, cos 0.3, sin 0.3) divided by its length 1.0308. The comparison below
  // accepts either sign.
  const QelMathVector expected(0.242536, 0.926813, 0.286697);
  for (const double v : {0.0, 0.5 * extent, extent}) {
    const QelSurParam param = fillet->CreateParam(20, v);
    const QelMathDirection normal = fillet->EvalNormal(param);
    EXPECT_NEAR(std::abs(normal * expected), 1, 1e-6) << v;
  }
  // Without any opening, there is still the centre. A mirror turns the normal away from it.
  QelGenericFillet* const closed = CreateStraight(10, QelPI, QelPI);
  const QelSurParam param = closed->CreateParam(3, 0);
  // The closed arc sits at (3, 0, -10) and its centre at (3, 0, 0), so the normal points along z.
  // The mirror moves neither of them and still has to turn the normal.
  EXPECT_LE((closed->EvalNormal(param) - QelMathVector(0, 0, 1)).Norm(), 1e-14);
  closed->ApplyTransformation(kMirror);
  EXPECT_LE((closed->EvalNormal(param) + QelMathVector(0, 0, 1)).Norm(), 1e-14);
}

TEST_F(QelGenericFilletTest, TakesLimitsBeyondItsTraces) {
  QelGenericFillet* const fillet = CreateStraight(5, 0, QelPIBY2);
  const auto setLimits = [&](double u0, double v0, double u1, double v1) {
    return ErrorCodeOf([&] { fillet->SetLimits(QelSurLimits(u0, v0, u1, v1, fillet->GetParamReference())); });
  };
  // The arcs end at v = 0 and v = 5, but they can be prolonged both ways. In u there is nothing
  // beyond the sections, which run from 0 to 10, hence the refusal of 11 below.
  EXPECT_EQ(setLimits(1, -2, 9, 8), 0u);
  ExpectLimits(fillet, 1, -2, 9, 8);
  EXPECT_EQ(setLimits(1, 0, 11, 12), 0x20009u);
  EXPECT_EQ(setLimits(1, std::numeric_limits<double>::quiet_NaN(), 9, 12), 0x2000Au);
  ExpectLimits(fillet, 1, -2, 9, 8);
  EXPECT_EQ(fillet->GetMaxLimits().GetRangeV().GetLow(), -2);
  // The maximum has grown with the accepted limits alone; the 12 of the refused calls has left no
  // trace.
  EXPECT_EQ(fillet->GetMaxLimits().GetRangeV().GetHigh(), 8);
}

TEST_F(QelGenericFilletTest, RefusesWhatIsNoFillet) {
  const unsigned count = GetCount();
  const QelTestBall ball{QelMathPlane(), 10, 0, 2, 0, 1};
  // One section gives no path, and a ball of radius 0 gives no arc. The uneven set gets second
  // derivatives for one section while the rest has two.
  QelTestSections one({0}, ball), uneven({0, 1}, ball),
      flat({0, 1}, QelTestBall{QelMathPlane(), 10, 0, 0, 0, 1});
  uneven.d2 = one.d2;
  for (const QelTestSections* const sections : {&one, &uneven, &flat})
    EXPECT_EQ(ErrorCodeOf([&] { CreateFillet(*factory, *sections); }), 0x20008u);
  // A half-round arc that only turns has no side.
  const QelTestSections still({0, 1}, [](const QelTestNumber& u) {
    // The centre rests, and the two halves of the arc, on either side of the axis z, move in
    // opposite directions, so neither sense prevails.
    return QelTestArc{{0, 0, 0}, {cos(u), sin(u), 0}, {0, 0, 1}, 3, 0, QelPI};
  });
  EXPECT_EQ(ErrorCodeOf([&] { CreateFillet(*factory, still); }), 0x20008u);
  // Failed creations must not leave a half-made fillet behind in the factory.
  EXPECT_EQ(GetCount(), count);
}

}  // namespace
