/*
 * Checks the borders that a fillet surface creates: a curve or a point along each support, and a
 * section at either end. The tests describe a fillet by the arcs of a ball at a few parameter
 * values, have a surface made from them and compare its borders with places that follow from the
 * same arcs. Most cases are spheres, where a contact may stand still, or closed rings, where start
 * and end share a seam. The fixture's helpers make sections, ask for borders and read places from
 * them in a fixed order: first border, second border, start section, end section.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletBorders.h"

#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletTest.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// A ball of radius 5 about the origin fills a corner. It touches a plane at (0, 0, -5) all the time, while
// the other end of its arcs runs on the great circle from (-4, 0, -3) to (0, -3, -4), or back.
class QelFilletBordersTest : public QelFilletTest {
 protected:
  QelFilletSurface* CreatePatch(bool runsBack = false) {
    const QelMathVector from = runsBack ? b : a, to = runsBack ? a : b;
    // a * b is 12 and both have length 5, so the angle is acos(12 / 25), about 1.07. Taking away
    // the part along "from" leaves a side at right angles to it. With that side brought to length
    // 5, the sum below stays on the great circle and reaches "to" at u = 1.
    const double angle = from.GetAngleTo(to);
    QelMathVector side = to - std::cos(angle) * from;
    side *= 5 / side.Norm();
    // The number u carries its derivatives along, so one expression gives the sections' places and
    // their derivatives.
    const QelTestSections sections({0, 0.5, 1}, [&](const QelTestNumber& u) {
      const QelTestNumber turn = u * angle;
      QelTestTriple end;
      // The factor 0.2 turns vectors of length 5 into unit directions.
      for (int k = 0; k < 3; ++k)
        end[static_cast<std::size_t>(k)] = (cos(turn) * from[k] + sin(turn) * side[k]) * 0.2;
      return QelTestArc{{0, 0, 0}, {0, 0, -1}, end, 5, 0, QelPIBY2};  // the opening plays no part
    });
    return Make(sections, QelFilletDegenerated1, 5);
  }
  // The ball at rest between two curves: its arcs stand on meridians, from one longitude to another. Both
  // ends run on great circles, or one stays at a pole.
  static QelTestSections BlockBall(double from, double to, bool staysAtPole) {
    // Both contacts have the same ratio of y to x at a given longitude, which keeps each arc on a
    // meridian.
    const auto placeAt = [=](const QelTestNumber& longitude, double slope) -> QelTestTriple {
      // Only the contact with the positive slope can be held at the pole. The other one runs in
      // every case.
      if (slope > 0 && staysAtPole) return {0, 0, 1};
      // z = slope * x, on the unit sphere.
      const QelTestNumber x = cos(longitude), square = x * x * (slope * slope) + 1;
      // This is the squared length of (x, y, slope * x). It is at least 1, so the divisions below
      // never meet 0.
      const double s = square.orders[0], root = std::sqrt(s);
      // The value and the first two derivatives of 1 / sqrt(s), for the chain rule. At s = 4 they
      // are 0.5, -0.0625 and about 0.0234.
      const QelTestNumber factor = square.Apply(1 / root, -0.5 / (s * root), 0.75 / (s * s * root));
      return {x * factor, sin(longitude) * factor, x * factor * slope};
    };
    return QelTestSections({0, 0.5, 1}, [&](const QelTestNumber& u) {
      const QelTestNumber t = u * (to - from) + from;
      return QelTestArc{{0, 0, 0}, placeAt(t, -0.3), placeAt(t, 0.5), 5, 0, QelPIBY2};
    });
  }
  // A border that isn't asked for, or that the fillet can't make, stays null.
  struct Borders {
    QelGeometry *border1 = nullptr, *border2 = nullptr, *start = nullptr, *end = nullptr;
  };
  // 15 sets all four bits, for both borders and both sections. The optional places cut the
  // sections only, and the borders keep their full length.
  Borders MakeBorders(const QelFilletSurface* fillet, int which = 15, const QelCrvParam* startAt = nullptr,
                      const QelCrvParam* endAt = nullptr) {
    Borders made;
    const QelCrvParam* const none = nullptr;
    fillet->CreateBorders(factory.get(), which, &made.border1, &made.border2, &made.start, &made.end, none,
                          none, startAt, endAt, 0);
    return made;
  }
  // Start, middle and end of each border.
  static std::vector<QelMathPoint> FindPlaces(const Borders& borders) {
    std::vector<QelMathPoint> places;
    // Each border that exists adds three places, a point the same one three times, and a null
    // border adds none. With all four there are 12, and they begin at 0, 3, 6 and 9.
    for (const QelGeometry* const border : {borders.border1, borders.border2, borders.start, borders.end}) {
      for (const double ratio : {0.0, 0.5, 1.0}) {
        if (const auto* const point = QelCast<const QelPoint>(border))
          places.push_back(point->GetMathPoint());
        const auto* const curve = QelCast<const QelCurve>(border);
        if (!curve) continue;
        QelCrvParam param;
        param.SetParam(ratio, curve->GetLimits());
        places.push_back(curve->EvalPoint(param));
      }
    }
    return places;
  }
  static void ExpectEndsAt(const QelGeometry* border, const QelMathPoint& from, const QelMathPoint& to) {
    // The type must be known before the cast. A failed assertion leaves only this helper, and the
    // calling test goes on.
    ASSERT_TRUE(border && border->IsATypeOf(QelCurve::TypeCode));
    const auto* const curve = static_cast<const QelCurve*>(border);
    EXPECT_LE(curve->EvalPoint(curve->GetStartLimit()).DistanceTo(from), 1e-9);
    EXPECT_LE(curve->EvalPoint(curve->GetEndLimit()).DistanceTo(to), 1e-9);
  }
  static void ExpectPointAt(const QelGeometry* border, const QelMathPoint& expected) {
    ASSERT_TRUE(border && border->IsATypeOf(QelPoint::TypeCode));
    EXPECT_LE(static_cast<const QelPoint*>(border)->GetMathPoint().DistanceTo(expected), 1e-9);
  }

  const QelMathVector a{-4, 0, -3}, b{0, -3, -4};
  const QelMathPoint pole{0, 0, -5};
};

TEST_F(QelFilletBordersTest, IsASphereAroundItsFixedContact) {
  for (const bool runsBack : {false, true}) {
    SCOPED_TRACE(runsBack);
    const unsigned before = GetCount();
    QelFilletSurface* const fillet = CreatePatch(runsBack);
    ASSERT_NE(Held<QelSphere>(fillet), nullptr);
    // The parameters are the sphere's angles times 5, and its pole is the fixed contact, at v1. a
    // and b are a quarter turn apart in longitude. a is farther from the pole, at the latitude
    // atan2(3, 4), and so sets v0. Running back must not change these limits.
    const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
    EXPECT_NEAR(u1 - u0, 5 * QelPIBY2, 1e-12);
    EXPECT_NEAR(v0, 5 * std::atan2(3, 4), 1e-12);
    EXPECT_NEAR(v1, 5 * QelPIBY2, 1e-12);
    const QelPCurve* const border =
        ImplOf(fillet).GetProtectedPCurves().Get(ImplOf(fillet).GetKeptBorders().rolling);
    ASSERT_NE(border, nullptr);
    const auto [start, end] = border->GetLimits().GetExtremities();
    for (const double t : {start, 0.7 * start + 0.3 * end, end}) {
      const QelMathVector place = border->EvalPoint(border->CreateParam(t)) - QelMathO;
      // The product is 0 in the plane through a, b and the centre. Together with the length 5 this
      // puts the place on their great circle.
      EXPECT_NEAR((a ^ b) * place, 0, 1e-10);
      EXPECT_NEAR(place.Norm(), 5, 1e-12);
    }
    // The middle in the parameter is the middle in longitude, not along the arc. The plane of the
    // circle has the normal (-9, -16, 12), so halfway the tangent of the latitude is 25 / (12 *
    // sqrt(2)). That is about 0.9744 radians, and 5 times it gives 4.872. Halfway along the arc
    // the latitude would be about 0.9505.
    const QelCrvParam middle = border->CreateParam(0.5 * (start + end));
    EXPECT_NEAR(border->EvalPointUV(middle).GetParamV(), 4.872126, 1e-6);
    factory->Remove(fillet, 0);
    // The fillet's own objects must go with it, and only the supports stay.
    EXPECT_EQ(GetCount(), before + 2 * kTestSupports);  // with their lines
  }
}

TEST_F(QelFilletBordersTest, HasAPointAndAnArcAsBorders) {
  const QelFilletSurface* const fillet = CreatePatch();
  const unsigned before = GetCount();
  // With no bit set, nothing may be left in the factory.
  MakeBorders(fillet, 0);
  EXPECT_EQ(GetCount(), before);
  const Borders made = MakeBorders(fillet);
  ExpectPointAt(made.border1, pole);
  ExpectEndsAt(made.border2, QelMathO + a, QelMathO + b);
  ExpectEndsAt(made.start, pole, QelMathO + a);
  ExpectEndsAt(made.end, pole, QelMathO + b);
}

// A mirrored sphere or cylinder runs the other way.
TEST_F(QelFilletBordersTest, MoveWithTheFillet) {
  const QelTestBall line{QelMathPlane(), 0, 1, 5, 0.3, 1.9}, ring{QelMathPlane(), 30, 0, 5, 0.3, 1.9};
  // These are functions because a transformation in place changes the fillet itself, so each
  // comparison needs a fresh one of the same shape.
  const std::function<QelFilletSurface*()> makers[] = {
      [&] { return CreatePatch(); },
      [&] {
        return Make(QelTestSections({0, 4, 9}, line));
      },
      [&] {
        return Make(QelTestSections({0, 1, 2}, ring));
      },
      [&] { return Make(QelTestBallOnHelix(6)); },
      [&] { return Make(BlockBall(0.3, 1.5, false), QelFilletBlockedSphere); }};
  // The owners are declared outside the loops, so the copies still exist when their borders are
  // made.
  const QelFactoryOwner models[] = {QelFactoryOwner(QelCreateKvoContainer(QelScaleNormal, 1.0)),
                                    QelFactoryOwner(QelCreateKvoContainer(QelScaleLarge, 1.0)),
                                    QelFactoryOwner(QelCreateKvoContainer(QelScaleSmall, 1.0))};
  const QelMathTransformation mirror(QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}),
                                     QelMathVector(1, 2, 3)),
      twice(QelMathPoint(1, 2, 3), 2);
  for (const auto& make : makers) {
    for (const QelMathTransformation& motion : {mirror, twice}) {
      SCOPED_TRACE(std::string(make()->GetGeometricRep()->IsA()) +
                   (&motion == &twice ? " scaled" : " mirrored"));
      const std::vector<QelMathPoint> places = FindPlaces(MakeBorders(make()));
      ASSERT_EQ(places.size(), 12u);
      // One fillet is moved in place. Six more are copies, from three containers with two settings
      // each, and all seven must give the same places.
      QelFilletSurface* const inPlace = make();
      inPlace->ApplyTransformation(motion);
      std::vector<const QelFilletSurface*> moved{inPlace};
      for (const QelFactoryOwner& model : models) {
        for (const bool areParamsScaled : {false, true}) {
          const QelFilletSurface* const source = make();
          QelTransfoManager manager(motion, model.get(), QelMovedCopies);
          manager.SetIsoSimilitudeFixed(areParamsScaled);
          manager.Add(source, nullptr);
          manager.Run();
          moved.push_back(static_cast<const QelFilletSurface*>(manager.ReadImage(source)));
        }
      }
      for (const QelFilletSurface* const fillet : moved) {
        const std::vector<QelMathPoint> images = FindPlaces(MakeBorders(fillet));
        ASSERT_EQ(images.size(), 12u);
        // Places are compared by index, so a border that came out reversed would fail at its start
        // and end even if it covered the same curve.
        for (std::size_t k = 0; k < 12; ++k) EXPECT_LE(images[k].DistanceTo(motion * places[k]), 1e-9) << k;
      }
    }
  }
}

TEST_F(QelFilletBordersTest, AreSavedWithTheFillet) {
  const QelFilletSurface* const fillet = CreatePatch();
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  const auto* const copy = static_cast<const QelFilletSurface*>(loaded->FindObjectFromTag(fillet->GetTag()));
  ASSERT_NE(copy, nullptr);
  ExpectEndsAt(MakeBorders(copy).border2, QelMathO + a, QelMathO + b);
  // Equal records show that the duplicate kept everything that is written, not just what the
  // second border needs.
  EXPECT_EQ(QelWriteRecord(*copy), QelWriteRecord(*fillet));
}

TEST_F(QelFilletBordersTest, HasTwoArcsWhereTheBallIsBlocked) {
  struct Case {
    const char* name;
    double from, to;  // longitudes
    bool staysAtPole;
  };
  for (const Case& c : {Case{"forwards", 0.3, 1.5, false}, Case{"backwards", 1.5, 0.3, false},
                        Case{"at a pole", 0.3, 1.5, true}, Case{"backwards at a pole", 1.5, 0.3, true}}) {
    SCOPED_TRACE(c.name);
    const QelTestSections sections = BlockBall(c.from, c.to, c.staysAtPole);
    // A row of values holds the first contact in its numbers 0 to 2 and the second in 3 to 5. With
    // three sections, k = 2 is the last.
    const auto endAt = [&](int k, int trace) {
      const double* const x = sections.values.GetPoint(k) + 3 * trace;
      return QelMathPoint(x[0], x[1], x[2]);
    };
    const QelFilletSurface* const fillet = Make(sections, QelFilletBlockedSphere);
    ASSERT_NE(Held<QelSphere>(fillet), nullptr);
    const Borders made = MakeBorders(fillet);
    ExpectEndsAt(made.border1, endAt(0, 0), endAt(2, 0));
    // A curve is expected even where this contact stays at the pole, with both ends at the same
    // place, unlike the patch above, whose fixed contact gives a point.
    ExpectEndsAt(made.border2, endAt(0, 1), endAt(2, 1));
    ExpectEndsAt(made.start, endAt(0, 0), endAt(0, 1));
    ExpectEndsAt(made.end, endAt(2, 0), endAt(2, 1));
  }
}

// A ball at rest between two planes that turns along a third support: its arcs go from pole to pole.
TEST_F(QelFilletBordersTest, ArePolesWhereABallClosesASlot) {
  for (const double turn : {1.2, -1.2}) {
    const QelTestSections sections({0, 0.5, 1}, [&](const QelTestNumber& u) {
      // Only one pole and the rolling contact are given. The contact is a quarter turn from the
      // pole and halfway along the arc, so the arc ends at the opposite pole.
      return QelTestArc{{0, 0, 0}, {0, 0, 1}, {cos(u * turn), sin(u * turn), 0}, 5, 0, QelPIBY2};
    });
    const QelFilletSurface* const fillet = QelMakeTestFillet(
        *factory, sections, QelFilletSurfaceKvoToolData(QelTriTangentFillet), QelFilletTriTangent);
    ASSERT_NE(Held<QelSphere>(fillet), nullptr);
    const Borders made = MakeBorders(fillet);
    ExpectPointAt(made.border1, {0, 0, 5});
    ExpectPointAt(made.border2, {0, 0, -5});
    const std::vector<QelMathPoint> places = FindPlaces(made);
    ASSERT_EQ(places.size(), 12u);
    for (int end = 0; end < 2; ++end) {
      // The places of the start section begin at 6 and those of the end section at 9. The middle
      // one of each is the rolling contact, at the angle 0 or turn.
      const std::size_t section = end == 0 ? 6 : 9;
      EXPECT_LE(places[section].DistanceTo({0, 0, 5}), 1e-9);
      EXPECT_LE(places[section + 1].DistanceTo({5 * std::cos(end * turn), 5 * std::sin(end * turn), 0}),
                1e-9);
      EXPECT_LE(places[section + 2].DistanceTo({0, 0, -5}), 1e-9);
    }
  }
}

// However the slot lies: rounding puts the rolling border above or below the equator.
TEST_F(QelFilletBordersTest, IsASphereInATiltedSlot) {
  for (int k = 1; k <= 8; ++k) {
    // In exact numbers the rolling contact would have the latitude 0 about z. Eight turns, from
    // 0.7 to 5.6 radians, round it in different ways, and each must still give a sphere.
    const QelMathTransformation tilt(0.7 * k, QelMathLine(QelMathO, QelMathVector(1, 2, 3)));
    const QelMathVector x = tilt * QelMathVector(1, 0, 0), y = tilt * QelMathVector(0, 1, 0), z = x ^ y;
    const QelTestSections sections({0, 0.5, 1}, [&](const QelTestNumber& u) {
      QelTestTriple rolling;
      for (int c = 0; c < 3; ++c) rolling[static_cast<std::size_t>(c)] = cos(u) * x[c] + sin(u) * y[c];
      return QelTestArc{{100, 200, 300}, {z[0], z[1], z[2]}, rolling, 5, 0, QelPIBY2};
    });
    EXPECT_NE(Held<QelSphere>(QelMakeTestFillet(
                  *factory, sections, QelFilletSurfaceKvoToolData(QelTriTangentFillet), QelFilletTriTangent)),
              nullptr)
        << k;
  }
}

// A cone takes its sections from the contact, whichever way it runs.
TEST_F(QelFilletBordersTest, AreCutAlongTheContact) {
  QelPlane* const floor = factory->CreatePlane(QelMathPlane());
  struct Case {
    const char* name;
    double startRadius, growth;
  };
  for (const Case& c : {Case{"grows", 5, 0.1}, Case{"shrinks", 15, -0.1}, Case{"constant", 5, 0}}) {
    SCOPED_TRACE(c.name);
    // The arcs are centred on the x axis. They start in the floor at y = radius and end above it
    // at z = radius, so the contact line below joins their starts: from (0, 5) to (100, 15) in the
    // growing case.
    const QelTestSections s({0, 50, 100}, [&](const QelTestNumber& u) {
      return QelTestArc{{u, 0, 0}, {0, 1, 0}, {0, 0, 1}, u * c.growth + c.startRadius, 0, QelPIBY2};
    });
    const QelPLine* const contact = factory->CreatePLine(
        floor->CreateParam(0, c.startRadius), floor->CreateParam(100, c.startRadius + 100 * c.growth), floor);
    int answer = 0;
    const QelFilletSurface* const fillet = factory->CreateFilletSurface(
        &s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, 1, -1.0, floor, floor, 1, 1,
        const_cast<QelPLine*>(contact), const_cast<QelPLine*>(contact), answer);
    QelCrvParam low, high;
    // These ratios of the contact's length of 100 stand for x = 20 and x = 70. The radii there are
    // 7 and 12 in the growing case, 13 and 8 in the shrinking one.
    low.SetParam(0.2, contact->GetLimits());
    high.SetParam(0.7, contact->GetLimits());
    Borders made;
    // The first pair of places cuts the borders, the second pair the sections.
    fillet->CreateBorders(factory.get(), 15, &made.border1, &made.border2, &made.start, &made.end, &low,
                          &high, &low, &high, 0);
    const double r0 = c.startRadius + 20 * c.growth, r1 = c.startRadius + 70 * c.growth;
    ExpectEndsAt(made.border1, {20, r0, 0}, {70, r1, 0});
    ExpectEndsAt(made.border2, {20, 0, r0}, {70, 0, r1});
    ExpectEndsAt(made.start, {20, r0, 0}, {20, 0, r0});
    ExpectEndsAt(made.end, {70, r1, 0}, {70, 0, r1});

    const QelTestReports reports;
    const bool isCone = fillet->GetGeometricRep()->IsATypeOf(QelCone::TypeCode);
    // Without places on the contact a cone makes no start section and reports that. The constant
    // case is no cone and makes one as usual.
    EXPECT_EQ(MakeBorders(fillet).start == nullptr, isCone);
    EXPECT_EQ(reports.GetCount() > 0, isCone);
  }
}

TEST_F(QelFilletBordersTest, TakesASeamForTheEndThatIsMeant) {
  const QelTestBall ball{QelMathPlane(), 45, 0, 5, QelPIBY2, QelPI};
  // The sections cover a full turn from 0.5, and the contact circle below starts at the same
  // angle, so the seams of both agree.
  const QelTestSections s({0.5, 2, 4, 0.5 + 2 * QelPI}, ball);
  QelPlane* const floor = factory->CreatePlane(
      QelMathPlane(QelMathPoint(0, 0, -5), QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
  QelGeometry* const contact =
      factory->CreatePCircle(45, floor->CreateParam(0, 0), 0.5, 0.5 + 2 * QelPI, floor);
  int orientation = 0;
  const QelFilletSurface* const ring =
      factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, 5.0,
                                   floor, floor, 1, 1, contact, contact, orientation);
  ASSERT_NE(Held<QelTorus>(ring), nullptr);
  // The contact is closed, so this place is both its start and its end. Given as the start it must
  // mean u0, and as the end u1. In space the two sections coincide, and only their u tells them
  // apart.
  const QelCrvParam seam = static_cast<QelCurve*>(contact)->GetStartLimit();
  const Borders made = MakeBorders(ring, 15, &seam, &seam);
  const auto [u0, v0, u1, v1] = ring->GetLimits().GetExtremities();
  const auto uOf = [](QelGeometry* section) {
    return static_cast<QelPLine*>(section)->GetStartPoint().GetParamU();
  };
  EXPECT_NEAR(uOf(made.start), u0, 1e-10);
  EXPECT_NEAR(uOf(made.end), u1, 1e-10);

  // Two places on a ring don't tell on which side of it the border is.
  const auto* const around = static_cast<QelCurve*>(contact);
  // The contact ends at 0.5 + 2 * pi, about 6.78, so the ranges up to 8 pass its seam. The one
  // from 3 to 8 is also longer than half a turn, so the shorter way round would be the wrong one.
  for (const auto& [from, to] : {std::pair(1.0, 3.0), std::pair(5.0, 8.0), std::pair(3.0, 8.0)}) {
    const QelCrvParam start = around->CreateParam(45 * from), end = around->CreateParam(45 * to);
    QelGeometry *border = nullptr, *section = nullptr;
    ring->CreateBorders(factory.get(), QelBorder1 | QelBorderEndSection, &border, nullptr, nullptr, &section,
                        &start, &end, nullptr, &end);
    ASSERT_TRUE(border && border->IsATypeOf(QelCurve::TypeCode));
    // The border has to end at the same u as the section, not a turn away from it.
    EXPECT_NEAR(static_cast<QelPLine*>(border)->GetEndPoint().GetParamU(), uOf(section), 1e-10);
    QelCrvParam middle;
    middle.SetParam(0.5, static_cast<QelCurve*>(border)->GetLimits());
    const QelMathPoint place = static_cast<QelCurve*>(border)->EvalPoint(middle);
    const double angle = 0.5 * (from + to);
    // The two sides agree only if the place lies in the direction of the middle angle. A border
    // along the rest of the ring would have its middle opposite, and the left side would be
    // negative.
    EXPECT_NEAR(std::cos(angle) * place.GetX() + std::sin(angle) * place.GetY(),
                std::hypot(place.GetX(), place.GetY()), 1e-9);
  }
}

// A ball that turns about its highest point, on a circle across its centre or askew, which the contact runs
// either way.
TEST_F(QelFilletBordersTest, RunOnABallAsTheContactDoes) {
  struct Case {
    const char* name;
    int configuration;
    double height;  // of the circle's highest place
  };
  for (const Case& c :
       {Case{"rolling", QelFilletDegenerated1, 0}, Case{"rolling askew", QelFilletDegenerated1, 1},
        Case{"blocked", QelFilletBlockedSphere, 1}}) {
    // Both vectors have length 1, so the contact runs on a great circle. It is tilted about y
    // until its highest place is at z = height.
    const QelMathVector x(std::sqrt(25 - c.height * c.height) / 5, 0, c.height / 5), y(0, 1, 0);
    const QelTestSections s({0, 2, 4, 2 * QelPI}, [&](const QelTestNumber& u) {
      return QelTestArc{{0, 0, 0}, {0, 0, 1}, {cos(u) * x[0], sin(u), cos(u) * x[2]}, 5, 0, QelPIBY2};
    });
    for (const double sense : {1.0, -1.0}) {
      // With -1 the second direction of the floor is reversed, so the contact passes the same
      // circle against the direction of the sections.
      QelPlane* const floor = factory->CreatePlane(QelMathPlane(QelMathO, x, sense * y));
      QelCurve* const contact = factory->CreatePCircle(5, floor->CreateParam(0, 0), 0, 2 * QelPI, floor);
      int orientation = 0;
      const QelFilletSurface* const ball =
          factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, c.configuration, 5.0,
                                       floor, floor, 1, 1, contact, contact, orientation);
      ASSERT_NE(Held<QelSphere>(ball), nullptr);
      // The seam of the contact is at 2 * pi: the second range passes it, and the third starts on
      // it.
      for (const auto& [from, to] : {std::pair(1.0, 3.0), std::pair(5.0, 8.0), std::pair(0.0, 2.0)}) {
        SCOPED_TRACE(testing::Message() << c.name << ", " << sense * from << " to " << sense * to);
        const QelCrvParam start = contact->CreateParam(5 * from), end = contact->CreateParam(5 * to);
        Borders made;
        ball->CreateBorders(factory.get(), QelBorder2, nullptr, &made.border2, nullptr, nullptr, &start,
                            &end);
        const std::vector<QelMathPoint> places = FindPlaces(made);
        ASSERT_EQ(places.size(), 3u);
        // The circle's parameter is the angle times 5, so this is the place halfway. A border
        // along the rest of the circle would have its middle about 10 away, far beyond the bound.
        const QelMathPoint middle = contact->EvalPoint(contact->CreateParam(2.5 * (from + to)));
        EXPECT_LE(places[1].DistanceTo(middle), 0.1);  // askew, the two run at different speeds
      }
    }
  }
}

}  // namespace
