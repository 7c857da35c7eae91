/*
 * Checks chamfer surfaces made from sampled sections: which simple shape they turn into, where
 * their borders run, and what they keep of their supports, contacts and tool. A band supplies the
 * points and derivatives of both borders, Origin the rest, and Create hands both to the factory.
 * The shape tests ask for the held kind, which is a plane, a cone or a generic ruled surface, and
 * then check its geometry. The border tests also need supports, and the last tests follow the tool
 * data through motions, dumps and records of several versions.
 */
#include "library/SurfaceKvo.m/Chamfer/QelChamferSurfaceKvo.h"

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelTestBand.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

using Band = QelTestBand;

// What a chamfer is made from beside its sections.
struct Origin {
  // Without changes this gives the distances 3 and 2 and opposite orientations. Null surfaces and
  // contacts stand for a chamfer that knows its sections but not what it lies between.
  int type = QelChamferD1D2ToolType;
  double first = 3, second = 2;
  QelSurface *surface1 = nullptr, *surface2 = nullptr;
  QelGeometry *contact1 = nullptr, *contact2 = nullptr;
  int orientation1 = 1, orientation2 = -1;
  short planeOnMiddle = 0;
};

QelChamferSurface* Create(QelGeoFactory& factory, const Band& band, const Origin& from = {}) {
  return factory.CreateChamferSurface(&band.params, &band.points, &band.tangents, &band.seconds, 0, 3,
                                      from.planeOnMiddle, from.type, from.first, from.second, from.surface1,
                                      from.surface2, from.orientation1, from.orientation2, from.contact1,
                                      from.contact2);
}

// The kind isn't part of the public interface, so it is read from the implementation object behind
// it.
int GetHeldKind(const QelChamferSurface* surface) {
  return QelImplOf<const QelChamferSurfaceKvo>(*surface).GetHeldKind();
}

// The checks belong to the band helper and are run here with surfaces that have no supports.
TEST(QelChamferSurfaceKvoTest, IsASurface) {
  Band::CheckSurfaces([](QelGeoFactory& factory, const Band& band) { return Create(factory, band); });
}

class QelChamferSurfaceTest : public QelClassTest {
 protected:
  // A rectangle of 10 by 3 in the plane z = 0, with its borders along x at y = 0 and y = 3.
  const Band straight{Band::Line({0, 0, 0}, {10, 0, 0}), Band::Line({0, 3, 0}, {10, 0, 0}), 1};

  // On the planes z = 0 and y = 3, along the lines of the straight one.
  Origin MakeSupports() {
    Origin from;
    from.surface1 = factory->CreatePlane(QelMathPlane());
    // Spanned by x and z, so its normal is -y. The first parameter runs along x on both planes,
    // which lets both contacts go from 0 to 10.
    from.surface2 =
        factory->CreatePlane(QelMathPlane({0, 3, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 0, 1)));
    from.contact1 = factory->CreatePLine({0, 0, nullptr}, {10, 0, nullptr}, from.surface1);
    from.contact2 = factory->CreatePLine({0, 0, nullptr}, {10, 0, nullptr}, from.surface2);
    return from;
  }

  // Bit k of which asks for made[k]: the first and the second border, then the start and the end
  // section. Direction counts, since the two ends are checked apart. A failing ASSERT leaves this
  // helper but not the test that called it.
  static void ExpectBorder(const QelChamferSurface& surface, int which, const QelMathPoint& start,
                           const QelMathPoint& end) {
    QelGeometry* made[4] = {};
    surface.CreateBorders(surface.GetContainer(), which, &made[0], &made[1], &made[2], &made[3], nullptr,
                          nullptr, nullptr, nullptr, 0);
    for (int k = 0; k < 4; ++k) {
      if (!(which & 1 << k)) continue;
      ASSERT_NE(made[k], nullptr);
      const auto* const line = static_cast<const QelPLine*>(made[k]);
      ASSERT_TRUE(line->IsATypeOf(QelPLine::TypeCode));
      EXPECT_LE(line->EvalPoint(line->GetStartLimit()).DistanceTo(start), 1e-9);
      EXPECT_LE(line->EvalPoint(line->GetEndLimit()).DistanceTo(end), 1e-9);
    }
  }
};

// Chamfer 2 x 45 degrees of a bore, here and 100 m away. Two sections do, when their tangents fit.
TEST_F(QelChamferSurfaceTest, OfABoreIsACone) {
  const QelMathPlane near, far({6e4, -7e4, 4e4}, QelMathVector(1, 2, 3), QelMathVector(3, 1, -2));
  for (const QelMathPlane& top : {near, far}) {
    for (const int count : {2, 7}) {
      // The radius falls from 22 to 20 over a depth of 2, so it reaches 0 at a depth of 22, where
      // the apex lies. From there the rules measure 20 * sqrt(2) and 22 * sqrt(2). The cone starts
      // at its smaller circle, which is the second border, and so the borders are swapped.
      const Band band(Band::Arc(top, 22, 0), Band::Arc(top, 20, -2), 2, count);
      const QelChamferSurface* const surface = Create(*factory, band);
      ASSERT_EQ(GetHeldKind(surface), QelHoldsCone);
      EXPECT_TRUE(QelImplOf<const QelChamferSurfaceKvo>(*surface).AreBordersSwapped());
      const auto* const cone = static_cast<const QelCone*>(surface->GetGeometricRep());
      EXPECT_LE(cone->GetApex().DistanceTo(top.GetOrigin() - 22 * top.GetNormal()), 1e-8);
      EXPECT_NEAR(cone->GetStartRuleLength(), 20 * std::sqrt(2), 1e-8);
      EXPECT_NEAR(cone->GetEndRuleLength(), 22 * std::sqrt(2), 1e-8);
    }
  }
}

// The lower circle of a plate's edge lies aside by less than the resolution.
TEST_F(QelChamferSurfaceTest, OfALargePlateStandsUpright) {
  // The radius shrinks by 0.5 over a height of 0.5, which puts the apex at z = 3000. An axis drawn
  // through the two centres would lean by 4e-5 / 0.5 and miss the apex by 0.24 at that height, far
  // beyond the bound of 1e-3.
  const Band band(
      Band::Arc(QelMathPlane(), 2999.5, 0.5),
      Band::Arc(QelMathPlane({4e-5, 0, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)), 3000, 0), Qel2PI,
      17);
  const QelChamferSurface* const surface = Create(*factory, band);
  ASSERT_EQ(GetHeldKind(surface), QelHoldsCone);
  const auto* const cone = static_cast<const QelCone*>(surface->GetGeometricRep());
  EXPECT_LE(cone->GetApex().DistanceTo({0, 0, 3000}), 1e-3);
}

// Along an ellipse, evenly about its vertex: ends and tangents fit a circle too, but the edge bends
// otherwise.
TEST_F(QelChamferSurfaceTest, OfAnOvalIsNoCone) {
  // The normals of the ellipse at both ends cross in this centre, about (0, -47.8). A circle
  // around it through the ends has a radius of about 87.8 and shares their tangents, yet it passes
  // the vertex at y = 40.02 instead of 40. The second track is the first scaled about the same
  // centre, so the two also fit together as on a cone.
  const double a = 60, b = 40, reach = 0.3, centre = std::cos(reach) * (b - a * a / b);
  const auto ellipse = [=](double size, double z) -> Band::Track {
    return [=](double t) {
      const double s = std::sin(t - reach), c = std::cos(t - reach);
      return Band::End{{size * a * s, centre + size * (b * c - centre), z},
                       {size * a * c, -size * b * s, 0},
                       {-size * a * s, -size * b * c, 0}};
    };
  };
  const Band band(ellipse(1, 0), ellipse(0.95, -2), 2 * reach, 2);
  EXPECT_EQ(GetHeldKind(Create(*factory, band)), QelHoldsGenericRuled);
}

// Two samples at rest: only the way in which they start and arrive tells that the edge isn't straight.
TEST_F(QelChamferSurfaceTest, OfABoreIsAConeWhenItsEndsAreAtRest) {
  const auto rest = [](const Band::Track& track) -> Band::Track {
    return [=](double t) {
      // The time law t^2 * (3 - 2 * t) runs from 0 to 1 with speed 0 at both ends. By the chain
      // rule the second derivative is speed^2 * second + (6 - 12 * t) * first, so at the ends the
      // tangents vanish and 6 or -6 times the former tangent is left.
      const Band::End end = track(t * t * (3 - 2 * t));
      const double speed = 6 * t * (1 - t);
      return Band::End{end.point, speed * end.first, speed * speed * end.second + (6 - 12 * t) * end.first};
    };
  };
  const QelMathPlane top;
  const Band band(rest(Band::Arc(top, 22, 0)), rest(Band::Arc(top, 20, -2)), 1, 2);
  const QelChamferSurface* const surface = Create(*factory, band);
  ASSERT_EQ(GetHeldKind(surface), QelHoldsCone);
  QelSurParam param;
  // Halfway between the circles and halfway along the arc. A straight edge between the two samples
  // would pass at a radius of 21 * cos(0.5), about 18.4, and miss this point.
  const QelMathPoint middle(21 * std::cos(0.5), 21 * std::sin(0.5), -1);
  ASSERT_NE(surface->GetParam(middle, param, surface->GetLimits()), QelSolutionNone);
  EXPECT_LE(surface->EvalPoint(param).DistanceTo(middle), 1e-12);
}

TEST_F(QelChamferSurfaceTest, BetweenLinesIsAPlane) {
  const Band::Track line = Band::Line({0, 0, 0}, {10, 0, 0});
  // At both ends z and its first derivative are 0 but the second derivative is 2. With two
  // samples, as used in the table below, nothing else tells that the border leaves the plane.
  const Band::Track swinging = [](double t) {  // z = t^2 * (1 - t)^2
    return Band::End{{10 * t, 3, t * t * (1 - t) * (1 - t)},
                     {10, 0, 2 * t * (1 - t) * (1 - 2 * t)},
                     {0, 0, 2 - 12 * t + 12 * t * t}};
  };
  const struct {
    const char* name;
    Band band;
    int kind;
  } rows[] = {
      {"rectangle", straight, QelHoldsPlane},
      {"trapezoid", {line, Band::Line({2, 3, 0}, {5, 0, 0}), 1}, QelHoldsPlane},
      {"first a point", {Band::Point({4, 0, 0}), Band::Line({0, 3, 0}, {10, 0, 0}), 1}, QelHoldsPlane},
      {"second a point", {line, Band::Point({4, 3, 0}), 1}, QelHoldsPlane},
      {"growing from nothing", {line, Band::Line({0, 0, 0}, {10, 3, 0}), 1}, QelHoldsPlane},
      {"shrinking to nothing", {line, Band::Line({0, 3, 0}, {10, -3, 0}), 1}, QelHoldsPlane},
      {"shrinking", {line, Band::Line({0, 3, 0}, {10, -1, 0}), 1}, QelHoldsPlane},
      {"twisted", {line, Band::Line({0, 3, 0}, {10, 0, 1}), 1}, QelHoldsGenericRuled},
      {"swinging out and back", {line, swinging, 1, 2}, QelHoldsGenericRuled},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    const QelChamferSurface* const surface = Create(*factory, row.band);
    EXPECT_EQ(GetHeldKind(surface), row.kind);
    if (row.kind != QelHoldsPlane) continue;
    for (const int i : {0, 6}) {  // its corners lie within the limits
      // A sample holds six numbers, the point on the first border and, from index 3 on, the one on
      // the second. Samples 0 and 6 are the two ends, which gives the four corners.
      const double* const x = row.band.points.GetPoint(i);
      for (const int end : {0, 3}) {
        QelSurParam param;
        EXPECT_NE(surface->GetParam({x[end], x[end + 1], x[end + 2]}, param, surface->GetLimits()),
                  QelSolutionNone);
        EXPECT_LE(surface->EvalPoint(param).DistanceTo({x[end], x[end + 1], x[end + 2]}), 1e-12);
      }
    }
  }
  QelKvoOutput text(3);
  // The text is a local object, so the former output has to be put back before it goes out of
  // scope.
  QelKvoOutput* const former = QelKvoOutput::Redirect(1, &text);
  // With this flag the origin lies in the middle of the track, and its length of 10 runs from -5
  // to 5.
  const QelChamferSurface* const centred = Create(*factory, straight, {.planeOnMiddle = 1});
  QelKvoOutput::Redirect(1, former);
  EXPECT_EQ(text.GetText(), "ChamferSurface CreatePlaneOnMiddleOfTrack \n");
  ExpectLimits(centred, -5, 0, 5, 3);
}

// Also where the supports run towards each other, and where the chamfer is a triangle.
TEST_F(QelChamferSurfaceTest, BordersOfAPlaneLieOnTheSupports) {
  Origin from = MakeSupports();
  const QelMathPoint a0(0, 0, 0), a1(10, 0, 0), b0(0, 3, 0), b1(10, 3, 0), end(10, 2, 0);
  ExpectBorder(*Create(*factory, straight, from), QelBorder1, a0, a1);
  ExpectBorder(*Create(*factory, straight, from), QelBorderEndSection, a1, b1);
  // A first border that is a point, and no supports at all: the second border must still come out
  // as a line.
  const Band fromPoint(Band::Point({4, 0, 0}), Band::Line(b0, {10, 0, 0}), 1);
  ExpectBorder(*Create(*factory, fromPoint), QelBorder2, b0, b1);

  // The tip stands within the stretch of the opposite border at 4 and beyond its end at 14. In
  // both cases the first border is a point on the surface, and the sections run from the tip to
  // the two ends of the second border.
  for (const double x : {4.0, 14.0}) {
    const QelMathPoint tip(x, 0, 0);
    const Band triangle(Band::Point(tip), Band::Line(b0, {10, 0, 0}), 1);
    from.contact1 = factory->CreatePointOnSurface({x, 0, nullptr}, from.surface1);
    const QelChamferSurface* const surface = Create(*factory, triangle, from);
    QelGeometry* corner = nullptr;
    surface->CreateBorders(factory.get(), QelBorder1, &corner, nullptr, nullptr, nullptr, nullptr, nullptr,
                           nullptr, nullptr, 0);
    ASSERT_TRUE(corner && corner->IsATypeOf(QelPointOnSurface::TypeCode));
    EXPECT_LE(static_cast<QelPoint*>(corner)->GetMathPoint().DistanceTo(tip), 1e-12);
    ExpectBorder(*surface, QelBorder2, b0, b1);
    ExpectBorder(*surface, QelBorderStartSection, tip, b0);
    ExpectBorder(*surface, QelBorderEndSection, tip, b1);
  }

  from = MakeSupports();
  // Both contacts now lie on the same plane. The second comes closer, from y = 3 to y = 2, so its
  // border and the end section have to meet in (10, 2, 0).
  from.surface2 = from.surface1;
  from.contact2 = factory->CreatePLine({0, 3, nullptr}, {10, 2, nullptr}, from.surface1);
  const Band shrinking(Band::Line(a0, {10, 0, 0}), Band::Line(b0, {10, -1, 0}), 1);
  ExpectBorder(*Create(*factory, shrinking, from), QelBorder2, b0, end);
  ExpectBorder(*Create(*factory, shrinking, from), QelBorderEndSection, a1, end);
}

// Around a bore. A section on the seam stands at the end that it's meant for.
TEST_F(QelChamferSurfaceTest, BordersOfAConeStartWhereTheyAreCut) {
  const QelMathPlane top;
  Origin from;
  from.surface1 = factory->CreatePlane(top);
  from.surface2 = factory->CreateCylinder(QelMathAxis(), 20, -50, 0, 0, Qel2PI);
  QelCurve* const edge = factory->CreatePCircle(22, {0, 0, nullptr}, 0, Qel2PI, from.surface1);
  from.contact1 = edge;
  // The first parameter of the cylinder is a length, so a full turn at radius 20 takes 20 * 2pi.
  from.contact2 = factory->CreatePLine({0, -2, nullptr}, {20 * Qel2PI, -2, nullptr}, from.surface2);
  const QelChamferSurface* const surface =
      Create(*factory, Band(Band::Arc(top, 22, 0), Band::Arc(top, 20, -2), Qel2PI), from);
  ASSERT_EQ(GetHeldKind(surface), QelHoldsCone);
  QelCrvParam quarter, seam = edge->GetEndLimit();
  // A share of 0.25 is a quarter turn, which takes the start of the borders to (0, 22, 0) and (0,
  // 20, -2).
  quarter.SetParam(0.25, edge->GetLimits());
  QelGeometry* made[4] = {};
  surface->CreateBorders(factory.get(), 15, &made[0], &made[1], &made[2], &made[3], &quarter, nullptr, &seam,
                         &seam, 0);
  const auto startOf = [&](int k) { return static_cast<const QelPLine*>(made[k])->GetStartPoint(); };
  EXPECT_LE(surface->EvalPoint(startOf(0)).DistanceTo({0, 22, 0}), 1e-9);
  EXPECT_LE(surface->EvalPoint(startOf(1)).DistanceTo({0, 20, -2}), 1e-9);
  // The same seam parameter is given for both sections. It names one place on the circle but two
  // on the surface, so the start section must take the low end of the range and the end section
  // the high one.
  EXPECT_NEAR(startOf(2).GetParamU(), surface->GetLimits().GetRangeU().GetLow(), 1e-9);
  EXPECT_NEAR(startOf(3).GetParamU(), surface->GetLimits().GetRangeU().GetHigh(), 1e-9);

  // Over the seam they run beside the contact, from section to section.
  QelCrvParam before, after;
  // From 0.9 to 1.1 turns the border crosses the seam. It has to run on for 0.2 of the full range
  // instead of jumping back, and it must end where the end section stands. The lambda startOf
  // reads the array by reference and therefore sees the new borders.
  before.SetParam(0.9, edge->GetLimits());
  after.SetParam(1.1, edge->GetLimits());
  surface->CreateBorders(factory.get(), 15, &made[0], &made[1], &made[2], &made[3], &before, &after, &before,
                         &after, 0);
  const double endU = static_cast<const QelPLine*>(made[0])->GetEndPoint().GetParamU();
  EXPECT_NEAR(endU - startOf(0).GetParamU(), 0.2 * surface->GetMaxLimits().GetRangeU().GetLength(), 1e-9);
  EXPECT_NEAR(endU, startOf(3).GetParamU(), 1e-9);

  // All round a contact that runs backwards, and starts beside the seam by less than the resolution.
  from.surface1 = factory->CreatePlane(QelMathPlane(QelMathO, QelMathI, -1 * QelMathJ));
  for (const double gap : {1e-6, -1e-6}) {
    // A gap of 1e-6 rad is 2.2e-5 along a circle of radius 22. Such a start must neither fall
    // outside the range nor make the full turn collapse to nothing.
    QelCurve* const back = factory->CreatePCircle(22, {0, 0, nullptr}, gap, gap + Qel2PI, from.surface1);
    from.contact1 = back;
    const QelChamferSurface* const band =
        Create(*factory, Band(Band::Arc(top, 22, 0), Band::Arc(top, 20, -2), Qel2PI), from);
    const QelCrvParam first = back->GetStartLimit(), last = back->GetEndLimit();
    band->CreateBorders(factory.get(), QelBorder1, &made[0], nullptr, nullptr, nullptr, &first, &last,
                        nullptr, nullptr, 0);
    const QelMathInterval whole = band->GetMaxLimits().GetRangeU();
    // The contact runs against the chamfer, so its border goes from the high end to the low one.
    // The one-sided checks keep it within the range, while the others allow it to be off by 1e-4.
    EXPECT_NEAR(startOf(0).GetParamU(), whole.GetHigh(), 1e-4);
    EXPECT_LE(startOf(0).GetParamU(), whole.GetHigh());
    EXPECT_NEAR(static_cast<const QelPLine*>(made[0])->GetEndPoint().GetParamU(), whole.GetLow(), 1e-4);
    EXPECT_GE(static_cast<const QelPLine*>(made[0])->GetEndPoint().GetParamU(), whole.GetLow());
  }
}

TEST_F(QelChamferSurfaceTest, ACurveThatIsHeldStandsForTheFirstSupport) {
  Origin from = MakeSupports();
  from.type = QelHoldCurveChamferD2ToolType;
  const QelChamferSurface* const surface = Create(*factory, straight, from);
  // Starts out with another surface, so that finding null afterwards proves that the call has
  // written it.
  QelSurface* found = from.surface2;
  QelGeometry* support = nullptr;
  int orientation = 0;
  surface->GetSurface(0, found, orientation);
  EXPECT_EQ(found, nullptr);
  EXPECT_EQ(orientation, 1);
  surface->GetSupport(0, support, orientation);
  EXPECT_EQ(support, from.contact1);
  surface->GetSupport(1, support, orientation);
  EXPECT_EQ(support, from.surface2);
  EXPECT_EQ(orientation, -1);
  // There are two contacts, 0 and 1, so index 2 is refused by an error.
  EXPECT_EQ(ErrorCodeOf([&] { surface->GetContact(2, support); }), 0x20008u);
  // A line in space lies on no surface and can't be a contact, so the creation itself fails.
  from.contact1 = factory->CreateLine({0, 0, 0}, QelMathPoint(1, 0, 0));
  EXPECT_EQ(ErrorCodeOf([&] { Create(*factory, straight, from); }), 0x20008u);
}

// An edge curve and a macro point stand for what lies on each of the surfaces around them.
TEST_F(QelChamferSurfaceTest, FindsItsContactsOnTheSupports) {
  const Origin from = MakeSupports();
  // In the same place as the first support but another object, so position can't tell which one a
  // contact belongs to.
  QelSurface* const other = factory->CreatePlane(QelMathPlane());
  const auto createLine = [&](QelSurface* surface) {
    return factory->CreatePLine({0, 0, nullptr}, {10, 0, nullptr}, surface);
  };
  QelPCurve* const line = createLine(from.surface1);
  QelPoint* const point = factory->CreatePointOnSurface({4, 0, nullptr}, from.surface1);
  QelMacroPoint* const macro = factory->CreateMacroPoint();
  // The point on the other plane goes in first, as does the line on it in the intersection curve
  // below. Taking the first part found would give the wrong contact.
  macro->Append(factory->CreatePointOnSurface({4, 0, nullptr}, other));
  macro->Append(point);
  const struct {
    QelGeometry *given, *expected;
  } rows[] = {
      {line, line}, {factory->CreateIntCurve(createLine(other), line), line}, {point, point}, {macro, point}};
  for (const auto& row : rows) {
    Origin changed = from;
    changed.contact1 = row.given;
    QelGeometry* found = nullptr;
    Create(*factory, straight, changed)->GetContact(0, found);
    EXPECT_EQ(found, row.expected) << row.given->IsA();
  }
}

// Lengths grow with the chamfer, angles don't. A mirror turns the normals of the planes.
TEST_F(QelChamferSurfaceTest, ToolAndOrientationsFollowAMotion) {
  // Mirrors x and doubles lengths. The distances 3 and 2 become 6 and 4, and the tool with a
  // distance and an angle gives 6 and 2. The held curve with an angle and the unknown type 99 keep
  // both values.
  const QelMathTransformation motion(QelMath3x3Matrix({-2, 0, 0}, {0, 2, 0}, {0, 0, 2}), QelMathVector());
  const struct {
    int type;
    double first, second;
  } rows[] = {{QelChamferD1D2ToolType, 6, 4},
              {QelChamferD1A1ToolType, 6, 2},
              {QelHoldCurveChamferA1ToolType, 3, 2},
              {QelChamferApproxD1D2ToolType, 6, 4},
              {99, 3, 2}};
  for (const auto& row : rows) {
    for (const bool hasSupports : {false, true}) {
      Origin from = hasSupports ? MakeSupports() : Origin();
      from.type = row.type;
      QelChamferSurface* const surface = Create(*factory, straight, from);
      // The original values are expected back as 7 and 8, so they don't scale with the others.
      surface->SetOriginalValues(7, 8);
      // The copy comes first because it leaves the surface as it was. After a move in place the
      // values would already be doubled, and a copy made then would show 12 instead of 6.
      for (const bool isCopied : {true, false}) {
        SCOPED_TRACE(testing::Message() << row.type << (hasSupports ? " with" : " without") << " supports"
                                        << (isCopied ? ", copied" : ""));
        QelTransfoManager manager(motion, factory.get(), isCopied ? QelMovedCopies : QelMovedInPlace);
        manager.Add(surface, nullptr);
        manager.Run();
        const auto* const moved = static_cast<const QelChamferSurface*>(manager.ReadImage(surface));
        int type;
        double first, second;
        moved->GetChamferData(type, first, second);
        EXPECT_EQ(first, row.first);
        EXPECT_EQ(second, row.second);
        moved->GetOriginalChamferData(type, first, second);
        EXPECT_EQ(first, 7);
        EXPECT_EQ(second, 8);
        if (!hasSupports) continue;
        QelGeometry* support = nullptr;
        int orientations[2];
        for (int k = 0; k < 2; ++k) moved->GetSupport(k, support, orientations[k]);
        EXPECT_EQ(orientations[0], -1);
        EXPECT_EQ(orientations[1], 1);
      }
    }
  }
}

// Older dumps know fewer tools.
TEST_F(QelChamferSurfaceTest, Dump) {
  // The version decides which tools have a name. Type 29 has one at 1675 and an empty one at 1670,
  // whereas a type that isn't known at the given version gets the text about a problem.
  const struct {
    int type, version;
    const char* expected;
  } rows[] = {{QelChamferD1A1ToolType, 1710, "ChamferType: 4 : QelChamferD1A1ToolType\n"},
              {QelHoldCurveChamferD2ToolType, 1675, "ChamferType: 29 : QelHoldCurveChamferD2ToolType\n"},
              {QelHoldCurveChamferD2ToolType, 1670, "ChamferType: 29 : \n"},
              {QelChamferApproxD1D2ToolType, 1679, "ChamferType: 31 : Some problem: Need to fix\n"},
              {QelHoldCurveChamferApproxD2ToolType, 1695, "ChamferType: 33 : Some problem: Need to fix\n"},
              {99, 1710, "ChamferType: 99 : Some problem: Need to fix\n"}};
  Origin from = MakeSupports();
  for (const auto& row : rows) {
    from.type = row.type;
    const QelChamferSurface* const surface = Create(*factory, straight, from);
    QelKvoOutput text(3), warnings(3);
    text.SetVersionNumber(row.version);
    // The dump goes into text and warnings go to output 1, so the two can be checked apart. The
    // former output is put back before the local one ends.
    QelKvoOutput* const former = QelKvoOutput::Redirect(1, &warnings);
    surface->GetImplKvo()->Dump(text);
    QelKvoOutput::Redirect(1, former);
    EXPECT_NE(text.GetText().find(row.expected), std::string::npos) << text.GetText();
    // A warning is expected for the held curve with a distance, at both of its versions. The
    // problem texts stand in the dump itself and come without one.
    EXPECT_EQ(warnings.GetText().empty(), row.type != QelHoldCurveChamferD2ToolType);
  }
}

TEST_F(QelChamferSurfaceTest, Record) {
  Origin from = MakeSupports();
  const auto getType = [&](int type, int version) {
    from.type = type;
    const QelTestRecord record(*Create(*factory, straight, from), version);
    // This byte of the record holds the type. At version 1696 the tool is written as 32, but one
    // version earlier as 29, which is the number of the plain held curve in the dump above.
    return int{record.bytes[9]};
  };
  EXPECT_EQ(getType(QelHoldCurveChamferGenericD2ToolType, 1696), 32);
  EXPECT_EQ(getType(QelHoldCurveChamferGenericD2ToolType, 1695), 29);
  unsigned char exact;
  // The type is still the one that the last call of getType has set. At version 1674 such a
  // surface isn't streamable.
  EXPECT_EQ(Create(*factory, straight, from)->GetImplKvo()->_IsStreamable(1674, exact), 0);

  from.type = QelChamferApproxD1D2ToolType;
  QelChamferSurface* const surface = Create(*factory, straight, from);
  surface->SetOriginalValues(7, 8);
  // Writes the surface at a version, cuts the bytes if a length is given, and reads them into a
  // new surface without supports. A length of 0 leaves the record whole.
  const auto read = [&](int version, std::size_t length) {
    QelTestRecord record(*surface, version);
    EXPECT_EQ(record.links.Size(), 5);
    if (length > 0) record.bytes.resize(length);
    QelChamferSurface* const copy = Create(*factory, straight);
    record.Read(*copy, version);
    return copy;
  };
  int type, orientation;
  double first, second;
  // The original values enter the record at 1710. One version earlier they are missing, and the
  // copy answers 0 instead of 8.
  read(1710, 0)->GetOriginalChamferData(type, first, second);
  EXPECT_EQ(second, 8);
  read(1709, 0)->GetOriginalChamferData(type, first, second);
  EXPECT_EQ(second, 0);
  QelGeometry* support = nullptr;
  read(1006, 0)->GetSupport(1, support, orientation);
  EXPECT_EQ(orientation, -1);
  // Four bytes end before the orientations. The copy was created with -1, so the 0 comes from the
  // reading, which takes a short record without an error.
  read(1006, 4)->GetSupport(1, support, orientation);
  EXPECT_EQ(orientation, 0);
}

}  // namespace
