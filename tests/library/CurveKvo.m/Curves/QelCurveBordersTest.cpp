/*
 * Tests that the borders between the polynomial pieces under a curve are found, and that the
 * operations built on curves do not step over short details between them. Most curves lie on a
 * strip whose u equals x, so a place on a line along it can be read as its x coordinate. The first
 * tests compare borders with known lists, also across seams and at huge parameters. The later ones
 * let comparison, projection, gaps and derived surfaces meet a narrow bead, and projection meet a
 * tightly wound thread.
 */
#include "platform/objects/QelCurveBorders.h"

#include <cmath>
#include <vector>

#include "library/QelClassTest.h"
#include "platform/functions/QelMathPassages.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/interfaces/QelSpecSurface.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelProjectPointOnCurve.h"

namespace {

// A strip of 1000 x 40 along x, flat but for a bead across it, from x = 300 to 304.
class QelCurveBordersTest : public QelClassTest {
 protected:
  QelSurface* CreateStrip(double height) {
    const double borders[] = {0, 300, 301, 302, 303, 304, 1000}, ends[] = {0, 40};
    const int multiplicities[] = {4, 1, 1, 1, 1, 1, 4}, two[] = {2, 2};
    // Each x is the mean of three successive inner knots, such as (0 + 300 + 301) / 3 = 601 / 3.
    // With poles placed so, x equals u along the whole strip; other values would break the tests
    // that use x as a parameter.
    const double x[] = {0, 100, 601 / 3., 301, 302, 303, 1607 / 3., 2304 / 3., 1000};
    QelMathGridOfPoints poles(9, 2);
    for (int i = 0; i < 9; ++i)
      for (int j = 0; j < 2; ++j) poles.SetPoint({x[i], ends[j], i == 4 ? height : 0}, i, j);
    // Only the pole with i = 4 is raised. At degree 3 it acts on the knots from 300 to 304 and
    // nowhere else, so the rest stays exactly flat. The strip with height 0 has the same knots,
    // and so the same borders.
    return factory->CreateNurbsSurface(QelKnotVector(3, false, 7, borders, multiplicities),
                                       QelKnotVector(1, false, 2, ends, two), 0, poles, nullptr,
                                       QelKeepKnots);
  }
  QelPCurve* CreateLine(QelSurface* surface, double u0, double v0, double u1, double v1) {
    return factory->CreatePLine(surface->CreateParam(u0, v0), surface->CreateParam(u1, v1), surface);
  }
  // Every call builds a strip of its own, so two such lines never share a support.
  QelPCurve* CreateLineAlong(double height) { return CreateLine(CreateStrip(height), 0, 20, 1000, 20); }

  static void Expect(const char* what, const QelCurve* curve, const std::vector<double>& inner) {
    SCOPED_TRACE(what);
    const QelMathInterval range = curve->GetLimits().GetRange();
    const std::vector<double> borders = QelCurveBorders(*QelSourceOf(curve), range);
    // The borders include both ends of the range, hence two more than the inner ones. The check
    // must stop here on a mismatch, as the loop below indexes by the expected count.
    ASSERT_EQ(borders.size(), inner.size() + 2);
    EXPECT_EQ(borders.front(), range.GetLow());
    EXPECT_EQ(borders.back(), range.GetHigh());
    for (std::size_t i = 0; i < inner.size(); ++i) EXPECT_NEAR(borders[i + 1], inner[i], 1e-9);
  }
  // Halves the u range along v = 0 until the surface's x meets the wanted one, then measures from
  // there to the curve. It needs a surface whose x grows with u, and a curve whose parameter is
  // its x, as on the strip.
  static double GetDistance(const QelSurface* surface, const QelCurve* curve, double x) {
    auto [low, v0, high, v1] = surface->GetLimits().GetExtremities();
    for (int k = 0; k < 60; ++k) {
      const double middle = 0.5 * (low + high);
      (surface->EvalPoint(surface->CreateParam(middle, 0)).GetX() < x ? low : high) = middle;
    }
    return surface->EvalPoint(surface->CreateParam(low, 0))
        .DistanceTo(curve->EvalPoint(curve->CreateParam(x)));
  }
};

TEST_F(QelCurveBordersTest, LieWhereACurvePassesFromPatchToPatch) {
  QelSurface* const strip = CreateStrip(3);
  const std::vector<double> all{300, 301, 302, 303, 304};
  QelPCurve* const line = CreateLineAlong(3);
  Expect("line", line, all);
  Expect("edge", factory->CreateIntCurve(line, CreateLineAlong(0)), all);
  // It looks into the patch behind u = 300, for the hundredth part of its way.
  const double reach = 10 * std::acos(9.9985 / 10);
  // The circle's parameter is an arc length. Its far point is at u = 290.0015 + 10 = 300.0015, and
  // it crosses 300 where the cosine is 0.99985, at an angle of about 0.0173, so the borders are
  // near -0.173 and 0.173.
  Expect("circle", factory->CreatePCircle(10, strip->CreateParam(290.0015, 20), -QelPIBY2, QelPIBY2, strip),
         {-reach, reach});
  // The strip is two levels down here: the surface is pulled from the line, and the line lies on
  // the strip.
  QelSurface* const pulled = factory->CreateTabulatedCylinder(line, QelMathDirection(0, 1, 0), 0, 10);
  Expect("line on a pulled curve", CreateLine(pulled, 0, 5, 1000, 5), all);
}

TEST_F(QelCurveBordersTest, LieOnBothSidesOfASeam) {
  const double knots[] = {0, 1, 3, 4, 6};
  const int multiplicities[] = {1, 1, 1, 1, 1};
  QelMathSetOfPoints poles(4);
  for (int i = 0; i < 4; ++i) poles.SetPoint({std::cos(1.5 * i), std::sin(1.5 * i), 0}, i);
  const QelCurve* const ring = factory->CreateNurbsCurve(QelKnotVector(3, true, 5, knots, multiplicities), 0,
                                                         poles, nullptr, QelKeepKnots);
  // The period is 6, so the knots 1 and 3 come again at 7 and 9. The seam at 6 is listed once,
  // though it is the end of one turn and the start of the next.
  EXPECT_EQ(QelCurveBorders(*QelSourceOf(ring), {3.5, 9.5}), (std::vector<double>{3.5, 4, 6, 7, 9, 9.5}));

  // A surface can close on knots that have ends.
  QelMathSetOfPointsND params(1), lines(6), tangents(6), seconds(6);
  // The places 0 to 4 are quarter turns, so the last line falls on the first and closes the tube.
  // Each entry holds the line's two end points, at z = 0 and z = 1.
  for (const double t : {0, 1, 2, 3, 4}) {
    const double c = std::cos(t * QelPIBY2), s = std::sin(t * QelPIBY2), zero[6] = {};
    const double line[] = {c, s, 0, c, s, 1}, tangent[] = {-s, c, 0, -s, c, 0};
    params.AddPoint(&t);
    lines.AddPoint(line);
    tangents.AddPoint(tangent);
    seconds.AddPoint(zero);
  }
  QelSurface* const tube = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                               ->CreateGenericRuledSurface(&params, &lines, &tangents, &seconds, 0, 3);
  // The line runs past the seam at 4, and 5 is the border 1 met on the next turn.
  Expect("line around a tube", CreateLine(tube, 2.5, 0, 5.5, 0), {3, 4, 5});

  // Where a turn is less than rounding, it ends.
  const QelMathInterval farAway(1e18, 1e18 + 256);
  // Near 1e18 neighbouring doubles are 128 apart, so adding a period of 6 changes nothing, and a
  // loop that goes on turn by turn would never get to the end. Just the two ends of the range are
  // demanded.
  EXPECT_GE(QelCurveBorders(*QelSourceOf(ring), farAway).size(), 2u);
  // A straight climb over the same far range, for the search that works on functions. The number
  // of places is bounded, not their values, which rounding leaves undefined.
  const double climb[] = {farAway.GetLow(), farAway.GetHigh() - farAway.GetLow()};
  std::vector<double> places;
  QelMathAddPassages(QelMathPolynomX(1, climb), {0, 1}, {0}, 6, places);
  EXPECT_LE(places.size(), 1000u);
}

// Whoever samples a curve sees a bead of 4 on a length of 1000.
TEST_F(QelCurveBordersTest, LetNoShortBeadSlipThrough) {
  QelPCurve *const flat = CreateLineAlong(0), *const beaded = CreateLineAlong(3);
  // Halfway along the four equal knot spans the raised pole has a weight of 2/3, which makes the
  // top 3 * 2/3 = 2.
  const double top = beaded->EvalPoint(beaded->CreateParam(302)).GetZ();
  ASSERT_GT(top, 1.9);
  EXPECT_FALSE(flat->IsConfused({}, beaded));
  // The two lines lie on separate strips, so they must be compared by shape and not by identity.
  EXPECT_TRUE(beaded->IsConfused({}, CreateLineAlong(3)));
  EXPECT_NEAR(factory->CreateIntCurve(flat, beaded)->GetMaxGap(), top, 1e-9);
  QelCrvParam nearest;
  double distance = 0;
  const QelMathPoint beside(299.7, 20, 3.5);
  EXPECT_EQ(QelProjectPointOnCurve(beside, beaded, beaded->GetLimits(), 0, nearest, distance), 1);
  // Straight below the point the strip is flat and 3.5 away, while the bead at 301.3 is about 2.93
  // away. A search that misses the bead fails here.
  EXPECT_LE(distance, beside.DistanceTo(beaded->EvalPoint(beaded->CreateParam(301.3))));
  // Also on a part of it, and where it has gone meanwhile.
  const QelCrvLimits behind(302, 1000, beaded->GetParamReference());
  EXPECT_EQ(QelProjectPointOnCurve(beside, beaded, behind, 0, nearest, distance), 1);
  // The part starts at the top of the bead and leads away from the point, so the nearest place is
  // its cut end.
  EXPECT_NEAR(nearest.GetParam(), 302, 1e-9);
  const QelMathTransformation away(QelMathVector(0, 0, 500));
  // Moving the support moves the line with it. Anything remembered from the searches above would
  // now be 500 out of place.
  beaded->GetSupport()->ApplyTransformation(away);
  EXPECT_EQ(QelProjectPointOnCurve(away * beside, beaded, behind, 0, nearest, distance), 1);
  EXPECT_NEAR(distance, beside.DistanceTo({302, 20, top}), 1e-9);
  // The surfaces below are built on this line, and the rest expects it at its old height.
  beaded->GetSupport()->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, -500)));

  QelMathSetOfPointsND map(2);
  const QelMathDirection across(0, 1, 0);
  QelGeoFactoryProtected& more = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  const QelSurface* const surfaces[] = {
      factory->CreateDraftSurface(beaded, across, 3, 0, 5, map, nullptr, nullptr),
      more.CreateSpecSurface(new QelSpecBissectorSurfaceDef(beaded, beaded->GetLimits(), 30, 0.1))};
  for (const QelSurface* const surface : surfaces)
    for (const double x : {300.8, 301.5, 302.0}) EXPECT_LE(GetDistance(surface, beaded, x), 1e-3) << x;

  // Its profile lies in no plane with the axis there, whatever is in use.
  const QelMathAxis axis({0, 200, 0}, {0, 1, 0}, {0, 0, 1}, {1, 0, 0});
  QelSurface* const turned = factory->CreateRevolutionSurface(beaded, axis, 0, 1);
  const QelSurLimits all = turned->GetLimits();
  const auto [u0, v0, u1, v1] = all.GetExtremities();
  // The surface now ends at u = 100, well before the bead, but the offset is asked for over the
  // full limits read earlier. It must be right at 301.3 all the same.
  turned->SetLimits({u0, v0, 100, v1, turned->GetParamReference()});
  QelMathTransformation2D* toOffset = nullptr;
  const QelSurface* const offset = turned->CreateOffset(factory.get(), 0.2, all, toOffset);
  const QelSurParam place = turned->CreateParam(301.3, 0.5 * v1);
  // An offset keeps the parameters of its surface, so the same u and v must give the point shifted
  // by 0.2 along the normal.
  EXPECT_LE(offset->EvalPoint(offset->CreateParam(301.3, 0.5 * v1))
                .DistanceTo(turned->EvalPoint(place) + 0.2 * QelMathVector(turned->EvalNormal(place))),
            1e-9);
}

// It makes a whole turn on a sixth of the way between two borders.
TEST_F(QelCurveBordersTest, LetNoTurnOfAThreadSlipThrough) {
  const QelMathAxis axis({0, 200, 0}, {0, 1, 0}, {0, 0, 1}, {1, 0, 0});
  QelSurface* const neck =
      factory->CreateRevolutionSurface(CreateLine(CreateStrip(0), 200, 20, 400, 20), axis, 0, Qel2PI);
  const auto [u0, v0, u1, v1] = neck->GetLimits().GetExtremities();
  // Twelve turns while u goes from 200 to 400 make six between the start and the border at 300.
  const QelPCurve* const thread =
      factory->CreatePLine({u0, v0, nullptr}, {u1, v0 + 12 * (v1 - v0), nullptr}, neck);
  for (int i = 0; i <= 50; ++i) {
    QelCrvParam place, nearest;
    place.SetParam(i / 50.0, thread->GetLimits());
    double distance = 0;
    // The point is taken from the thread itself, so the distance must vanish. Landing on a
    // neighbouring turn, or finding several places, fails.
    EXPECT_EQ(
        QelProjectPointOnCurve(thread->EvalPoint(place), thread, thread->GetLimits(), 0, nearest, distance),
        1);
    EXPECT_LE(distance, 1e-9) << i;
  }
}

}  // namespace
