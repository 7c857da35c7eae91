/*
 * Builds edges like those of real parts, between planes, cylinders, tori, spheres and B-spline
 * surfaces, and tests what happens to them when a side moves, gets shorter, is copied or is
 * removed. The free functions supply edges whose sides agree by construction, so that a gap can
 * only come from what a test does next. The tests about turns deal with closed curves: parameters
 * a whole turn apart mean one point there, and limits may run over the seam, which curves with
 * open ends don't allow. The last test is about lifetime alone.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <string>
#include <utility>
#include <vector>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

// The plane z = 0.75 * x and a cylinder about the z axis meet in an ellipse.
QelIntCurve* CutCylinderByPlane(QelGeoFactory& factory) {
  // The long half axis, 12.5, lies along this slanted x direction: 12.5 * 0.8 = 10 is the radius
  // of the cylinder, and 12.5 * 0.6 = 7.5 the greatest height.
  QelPlane* const plane = factory.CreatePlane(QelMathPlane(QelMathO, QelMathVector(0.8, 0, 0.6), {0, 1, 0}));
  QelCylinder* const cylinder = factory.CreateCylinder(QelMathAxis(), 10, -20, 20, 0, 2 * QelPI);
  const double identity[] = {0, 1};
  const QelMathPolynomX u(1, identity);
  // Parameters around the cylinder are lengths, 10 times the angle, hence the factor 0.1 and the
  // limits 5 to 30 against 0.5 to 3 on the ellipse.
  const QelMathTrigonometricX v(7.5, 0, 0, 0.1);
  return factory.CreateIntCurve(
      factory.CreatePEllipse(12.5, 10, 0, QelSurParam(0, 0, nullptr), 0.5, 3, plane),
      factory.CreatePCurveEquation(&u, &v, 5, 30, 0, 20 * QelPI, cylinder));
}

// A torus and a sphere about one axis meet in circles.
QelIntCurve* CutTorusBySphere(QelGeoFactory& factory) {
  // The circle is on both surfaces: 0.6 * 0.6 + 8.64 = 9 is the square of the tube's radius 3, and
  // 10.6 * 10.6 + 8.64 = 121 that of the sphere's radius 11.
  const double height = std::sqrt(8.64), radius = 10.6;  // of one of the circles
  QelTorus* const torus = factory.CreateTorus(QelMathAxis(), 10, 0, 2 * QelPI, 3, -QelPI, QelPI);
  QelSphere* const sphere = factory.CreateSphere(QelMathAxis(), 11, 0, 2 * QelPI, -1, 1);
  // Surface parameters are lengths, so each angle is multiplied by the radius it belongs to.
  // Around the axis a turn is 20 * pi on the torus and 22 * pi on the sphere, where the line runs
  // backwards.
  const double onTorus = 3 * std::atan2(height, radius - 10), onSphere = 11 * std::asin(height / 11);
  return factory.CreateIntCurve(
      factory.CreatePLine(QelSurParam(0, onTorus, nullptr), QelSurParam(20 * QelPI, onTorus, nullptr), torus),
      factory.CreatePLine(QelSurParam(22 * QelPI, onSphere, nullptr), QelSurParam(0, onSphere, nullptr),
                          sphere));
}

// Two B-spline surfaces that share a border, through which they run in opposite directions.
QelIntCurve* JoinNurbsSurfaces(QelGeoFactory& factory) {
  const double ends[] = {0, 1}, border[][3] = {{0, 0, 0}, {20, 0, 15}, {50, 0, -5}};
  const int multiplicities[] = {3, 3};
  // Degree 2 with both end knots threefold: the surface has a single span, and its border follows
  // from the first row of poles alone.
  const QelKnotVector knots(2, false, 2, ends, multiplicities);
  QelPCurve* curves[2];
  for (const int side : {0, 1}) {
    QelMathGridOfPoints poles(3, 3);
    for (int i = 0; i < 3; ++i) {
      // The second surface takes the border's poles from the far end, so its parameter t is at the
      // place of 1 - t on the first.
      const double* const pole = border[side == 0 ? i : 2 - i];
      // For j = 0 all offsets vanish, which leaves both surfaces the very same border. The other
      // rows lead away to opposite sides of it.
      for (int j = 0; j < 3; ++j)
        poles.SetPoint({pole[0] + 3 * j, side == 0 ? 10.0 * j : -12.0 * j, pole[2] + j * j}, i, j);
    }
    QelSurface* const surface = factory.CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
    curves[side] = factory.CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(1, 0, nullptr), surface);
  }
  return factory.CreateIntCurve(curves[0], curves[1]);
}

// Around a cylinder, in four arcs. The parameter is the angle.
QelPNurbs* CreateTurnOfArcs(QelGeoFactory& factory) {
  constexpr double arc = QelPI / 2;
  const double knots[] = {0, arc, 2 * arc, 3 * arc, 4 * arc};
  const double uv[] = {0, 0, arc, 0, 2 * arc, 0, 3 * arc, 0, 4 * arc, 0};
  // Seven knots with repetitions, less degree 1 and one more, leave five poles, as many as there
  // are pairs in uv. Inner knots divide the curve into arcs, and its ends meet in space only: as a
  // curve it's open.
  const int multiplicities[] = {2, 1, 1, 1, 2};
  QelKnotVector vector(1, false, 5, knots, multiplicities);
  return factory.CreatePNurbs(vector, 0, uv, nullptr,
                              factory.CreateCylinder(QelMathAxis(), 1, -1, 1, 0, 4 * arc), QelKeepKnots, 0);
}

class QelEdgesOfPartsTest : public QelEdgeCurveTest {
 protected:
  // At even places along the edge, from both sides.
  static std::vector<QelMathPoint> PointsOf(const QelIntCurve& edge) {
    // Each place adds two points, first the edge's and then the other curve's, so index i / 2 * 2
    // finds the edge's point for either of them.
    const QelCurve* const other = edge.GetOtherCurve(edge.GetRefCurve());
    std::vector<QelMathPoint> points;
    for (int i = 0; i <= 20; ++i) {
      QelCrvParam param;
      param.SetParam(i / 20.0, edge.GetLimits());
      points.push_back(edge.EvalPoint(param));
      points.push_back(other->EvalPoint(edge.GetEquivalentPoint(param, &edge, other)));
    }
    return points;
  }
};

TEST_F(QelEdgesOfPartsTest, BothSidesAgreeAndFollowTheirSurfaces) {
  for (QelIntCurve* const edge : {CutTorusBySphere(*factory), JoinNurbsSurfaces(*factory)}) {
    auto* const reference = static_cast<QelPCurve*>(edge->GetRefCurve());
    const auto* const other = static_cast<QelPCurve*>(edge->GetOtherCurve(reference));
    // Both builders let the second side run backwards, so a map that ignored the direction would
    // show up below.
    EXPECT_EQ(edge->GetRelativeOrientation(other), -1);
    EXPECT_LT(edge->GetMaxGap(), 1e-9);
    const std::vector<QelMathPoint> before = PointsOf(*edge);
    const QelMathTransformation turn(0.7, QelMathLine({3, 2, 4}, QelMathVector(2, 3, -5)));
    // Curves lie in the parameters of their surfaces and move with them. With one surface turned
    // the sides are far apart; once the other has followed, the edge must fit again without having
    // been touched itself.
    reference->GetSupport()->ApplyTransformation(turn);
    EXPECT_GT(edge->ComputeMaxGap(), 1);
    other->GetSupport()->ApplyTransformation(turn);
    EXPECT_LT(edge->ComputeMaxGap(), 1e-9);
    const std::vector<QelMathPoint> after = PointsOf(*edge);
    for (std::size_t i = 0; i < before.size(); ++i) {
      EXPECT_LT(before[i].DistanceTo(before[i / 2 * 2]), 1e-9);
      // Comparing place by place shows that the parameters didn't slip either, which a gap near 0
      // alone would not.
      EXPECT_LT(after[i].DistanceTo(turn * before[i]), 1e-9);
    }
  }
}

TEST_F(QelEdgesOfPartsTest, TheCheckFindsASideThatWasMoved) {
  const double resolution = factory->GetResolution();
  for (QelIntCurve* const edge :
       {CutCylinderByPlane(*factory), CutTorusBySphere(*factory), JoinNurbsSurfaces(*factory)}) {
    QelCurve* const reference = edge->GetRefCurve();
    QelCurve* curves[] = {reference, edge->GetOtherCurve(reference)};
    const QelCrvLimits limits = edge->GetLimits();
    std::vector<QelPointOnEdgeCurve*> ends;
    std::vector<QelMacroPoint*> vertices;
    for (const QelCrvParam& end : {limits.GetLow(), limits.GetHigh()}) {
      // The order is that of curves, reference first. An edge's limits are in the parameters of
      // its reference curve, so they can be mapped from there.
      QelCrvParam params[] = {end, edge->GetEquivalentPoint(end, reference, curves[1])};
      ends.push_back(factory->CreatePointOnEdgeCurve(2, curves, params, edge));
      vertices.push_back(factory->CreateMacroPoint());
      vertices.back()->Append(ends.back());
      // With its point on the edge, each vertex holds three points that should be one: a surface
      // point per side comes on top.
      for (const int side : {0, 1}) {
        const auto* const pcurve = static_cast<const QelPCurve*>(curves[side]);
        vertices.back()->Append(
            factory->CreatePointOnSurface(pcurve->EvalPointUV(params[side]), pcurve->GetSupport()));
      }
    }
    // What each check finds, and the greatest gap among it.
    const auto check = [&] {
      std::vector<std::string> found;
      // Every run adds exactly one string, which stays empty if the check finds nothing. Thus the
      // strings keep the order of the checks below.
      const auto add = [&found](const auto& run) {
        QelTwx_CHECKUP report(true);
        run(report);
        found.emplace_back();
        for (const QelKvoFinding& finding : report.GetFindings())
          found.back() = finding.diagnostic + " " + finding.texts.at(0);
      };
      // Six strings in all: two for the edge, then one for each of the two ends and each of the
      // two vertices.
      add([&](QelTwx_CHECKUP& report) { edge->GetImplKvo()->CheckUp(&report); });
      add([&](QelTwx_CHECKUP& report) { edge->CheckGeometry(ends[0], ends[1], resolution, &report); });
      for (const QelPointOnEdgeCurve* const end : ends)
        add([&](QelTwx_CHECKUP& report) { end->CheckGeometry(resolution, &report); });
      for (const QelMacroPoint* const vertex : vertices)
        add([&](QelTwx_CHECKUP& report) { vertex->GetImplKvo()->CheckUp(&report); });
      return found;
    };
    EXPECT_EQ(check(), std::vector<std::string>(6));
    // A shift moves every point of that side equally far, so all three edges must report one gap,
    // whatever the shape of their surfaces. It's twice the resolution, to be clearly above it.
    static_cast<QelPCurve*>(curves[1])->GetSupport()->ApplyTransformation(
        QelMathTransformation(QelMathVector(0, 0, 2 * resolution)));
    EXPECT_EQ(check(), (std::vector<std::string>{"MaxGapError 0.002", "GapXYZ 0.002", "Gap 0.002",
                                                 "Gap 0.002", "Gap 0.002", "Gap 0.002"}));
  }
}

// The curves around a bore rarely start at the same place, and the part in use can run over any seam.
TEST_F(QelEdgesOfPartsTest, CurvesOfAWholeTurnCanStartAnywhere) {
  constexpr double turn = 2 * QelPI;
  const QelMathVector x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  const double identity[] = {0, 1}, zero = 0;
  const QelMathPolynomX u(1, identity), v(0, &zero);
  // The reference curve starts at x, and the curves below start at y, a quarter turn later.
  QelCurve* const reference = factory->CreatePCurveEquation(
      &u, &v, 0, turn, 0, turn, factory->CreateCylinder(QelMathAxis(), 1, -1, 1, 0, turn));
  const QelMathPlane turned(QelMathO, y, -x);
  QelCurve* const curves[] = {
      factory->CreateCircle(1, turned),
      factory->CreatePCircle(1, QelSurParam(0, 0, nullptr), 0, turn, factory->CreatePlane(turned)),
      factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(turn, 0, nullptr),
                           factory->CreateCylinder(QelMathAxis(QelMathO, y, -x, z), 1, -1, 1, 0, turn))};
  for (QelCurve* const curve : curves) {
    SCOPED_TRACE(curve->IsA());
    const auto merge = [&](QelCurve* other) {
      // Parameter 0 of the reference curve becomes -turn / 4, which is outside the range given for
      // the other curve and has to be understood as three quarters of a turn.
      QelLinearMapX map(reference, 0, turn, other, 0, turn, 0, 1, -turn / 4);
      QelMapX* maps[] = {&map};
      return factory->CreateMergedCurve(1, maps, 0);
    };
    QelMergedCurve* const edge = merge(curve);
    QelMergedCurve* const outer = merge(edge);
    unsigned char ok;
    outer->AdjustToNestedMergedCurve(ok);
    ExpectEnds(outer->GetMaxLimits(), 0, turn);
    EXPECT_LT(edge->GetMaxGap(), 1e-12);
    // The part in use runs over the seam of the reference curve, which is at turn.
    edge->SetLimits(Limits(edge, 0.9 * turn, 1.2 * turn));
    // Updating again must not shift or shrink what the first update left.
    for (int i = 0; i < 2; ++i) edge->UpdateMapX();
    QelKvoQueryManager manager;
    QelListPtrQelIKvoObject start;
    start.Append(edge);
    manager.Run(start);
    ExpectEnds(edge->GetMaxLimits(), 0, turn);
    ExpectLimits(edge, 0.9 * turn, 1.2 * turn);
    ExpectRange(edge, curve, 0, turn);

    QelCrvLimits limits;
    short orientation;
    // On this curve the part goes from 0.65 to 0.95 turns, clear of its seam, while on the
    // reference curve it runs over the seam.
    EXPECT_EQ(edge->GetGeometricRep(limits, orientation), curve);
    for (const double ratio : {0.0, 0.4, 1.0}) {
      QelCrvParam param, there, found;
      param.SetParam(ratio, edge->GetLimits());
      // The same ratio must give the same point, so the limits have to come in the direction of
      // the edge.
      there.SetParam(ratio, limits);
      const QelMathPoint point = edge->EvalPoint(param);
      EXPECT_LT(curve->EvalPoint(there).DistanceTo(point), 1e-12);
      EXPECT_TRUE(edge->GetInternalBoundingBox(1).IsIntersecting(QelMathBox(point, point)));
      EXPECT_NE(edge->GetParam(point, found, edge->GetLimits()), QelSolutionNone);
      // The turn counts here, not just the point: the upper end must be found at 1.2 turns and not
      // at 0.2.
      EXPECT_NEAR(found.GetParam(), param.GetParam(), 1e-12);
      QelCurve* given = edge;
      QelTwx_CHECKUP report(true, true);
      factory->CreatePointOnEdgeCurve(1, &given, &param, edge)->CheckGeometry(0, &report);
      EXPECT_EQ(report.GetFindings().size(), 0u);
    }
    QelCrvParam found;
    // This point is at half a turn, on the circle but outside the part in use.
    EXPECT_EQ(edge->GetParam({-1, 0, 0}, found, edge->GetLimits()), QelSolutionNone);
  }
}

// One of two curves around a bore gets shorter, in the edge and in a copy of it.
TEST_F(QelEdgesOfPartsTest, KeepAllThatAShorterCurveCoversOfATurn) {
  constexpr double turn = 2 * QelPI;
  struct Range {
    double low, high;
  };
  // A parameter on the curve is the one on the edge less the angle. In the first case 1 to 5 on
  // the curve is 3 to 7 on the edge, beyond the seam at 6.28. In the second, 1 to 3 was in use and
  // only touches that, so the limits become all that is left.
  const struct {
    const char* name;
    bool hasArcs;
    double angle;            // where the curve starts on the reference curve
    Range edge, used, left;  // left of the curve, in its own parameters
    Range max, limits, onCurve;
  } cases[] = {{"over the seam", false, 2, {0, turn}, {0, turn}, {1, 5}, {3, 7}, {3, 7}, {1, 5}},
               {"nothing in use is left", false, 2, {0, turn}, {1, 3}, {1, 5}, {3, 7}, {3, 7}, {1, 5}},
               {"used from the seam on",
                false,
                0,
                {0, turn},
                {5, 8},
                {1, 5},
                {1 + turn, 5 + turn},
                {1 + turn, 8},
                {1, 5}},
               {"part of a turn", false, 0, {5, 8}, {5, 8}, {0, 4}, {turn, 8}, {turn, 8}, {0, 8 - turn}},
               {"nothing is left", false, 0, {5, 6}, {5, 6}, {1, 4}, {5, 6}, {5, 6}, {5, 6}},
               {"arcs end at the seam", true, 2, {0, turn}, {0, turn}, {1, 5}, {0, turn}, {0, turn}, {1, 5}}};
  for (const auto& [name, hasArcs, angle, whole, used, left, max, limits, onCurve] : cases) {
    SCOPED_TRACE(name);
    const double start[] = {angle, 1}, zero = 0;
    const QelMathPolynomX u(1, start), v(0, &zero);
    const auto createCurve = [&](const Range& range) {
      return factory->CreatePCurveEquation(&u, &v, range.low, range.high, range.low, range.high,
                                           factory->CreateCylinder(QelMathAxis(), 1, -1, 1, 0, turn));
    };
    // The circle is closed and lets limits run over its seam. The arcs are open, so their edge
    // keeps its whole range in the last case.
    QelCurve* const reference = hasArcs ? static_cast<QelCurve*>(CreateTurnOfArcs(*factory))
                                        : factory->CreateCircle(1, QelMathPlane());
    QelPCurveEquation* const curve = createCurve({0, turn});
    QelPCurveEquation* const shorter = createCurve(left);
    QelLinearMapX map(reference, whole.low, whole.high, curve, whole.low, whole.high, 0, 1, -angle);
    QelMapX* maps[] = {&map};
    QelMergedCurve* const edge = factory->CreateMergedCurve(1, maps, 0);
    edge->SetLimits(Limits(edge, used.low, used.high));

    QelCloneManager manager(factory.get(), QelDuplicate);
    // The copy of the edge gets the shorter curve in place of a copy of the long one.
    manager.Add(curve, shorter);
    manager.Add(edge, nullptr);
    // The copy has to be made before Set shortens the original curve, so that both start from the
    // same whole edge. Then the same ranges are expected of both.
    manager.Run();
    curve->Set(&u, &v, left.low, left.high, left.low, left.high, curve->GetSupport());
    edge->UpdateMapX();
    for (const auto& [cut, component] :
         {std::pair(edge, curve), std::pair(QelCast<QelMergedCurve>(manager.ReadImage(edge)), shorter)}) {
      ExpectEnds(cut->GetMaxLimits(), max.low, max.high);
      ExpectLimits(cut, limits.low, limits.high);
      ExpectRange(cut, component, onCurve.low, onCurve.high);
    }
  }
}

// Limits of such open curves can't run over their ends, where these meet.
TEST_F(QelEdgesOfPartsTest, CurvesOfArcsKeepWhatIsUsedBeyondTheSeam) {
  constexpr double turn = 2 * QelPI;
  QelCurve* const circle = factory->CreateCircle(1, QelMathPlane());
  QelPNurbs *const a = CreateTurnOfArcs(*factory), *const b = CreateTurnOfArcs(*factory);
  // On the circle 5 to 8 runs over the seam and ends at 8 - 6.28 = 1.72. The open curve can't
  // express a range that leaves at one end and comes back at the other, so the answer is all that
  // the map covers.
  const QelMathInterval used = QelLinearMapX(circle, 0.5, 6, a, 0.5, 6, 0, 1, 0).GetImage(true, {5, 8});
  EXPECT_EQ(used.GetLow(), 0.5);
  EXPECT_EQ(used.GetHigh(), 6);

  // Old records hold nothing but limits.
  for (const double shift : {0.0, -2.0}) {
    QelLinearMapX map(circle, 0, turn, a, 0, turn, 0, 1, shift);
    QelMapX* maps[] = {&map};
    unsigned char exact = 1;
    EXPECT_EQ(factory->CreateSimCurve(1, maps, 0)->GetImplKvo()->_IsStreamable(1001, exact), shift == 0);
  }

  // Cut back to what is used they aren't closed any more, and can't tell turns.
  QelLinearMapX map(a, 5, 6, b, 5, 6, 0, 1, turn);
  QelMapX* maps[] = {&map};
  QelMergedCurve* const edge = factory->CreateMergedCurve(1, maps, 0);
  edge->SetLimits(Limits(edge, 5.2, 5.8));
  QelKvoQueryManager manager;
  QelListPtrQelIKvoObject start;
  start.Append(edge);
  manager.Run(start);
  // What remains is the whole arc that 5.2 to 5.8 lies in, from 4.71 to 6.28. The extra turn must
  // have left the map by then, as the next check shows.
  ExpectEnds(b->GetMaxLimits(), 0.75 * turn, turn);
  ExpectEquivalent(edge, a, 5.5, b, 5.5);
}

TEST_F(QelEdgesOfPartsTest, GoInAnyOrder) {
  const QelTestReports reports;
  std::vector<int> order(5);
  // The permutations start from sorted order, otherwise the loop would end before it had seen all
  // 120.
  std::iota(order.begin(), order.end(), 0);
  do {
    QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10),
                     *const c = CreateStraight(0, 10);
    // Use goes in layers: surfaces carry the curves, two curves make up an edge, and the outer
    // edge joins that with a third curve.
    QelIntCurve* const edge = factory->CreateIntCurve(a, b);
    QelMergedCurve* const outer = factory->CreateMergedCurve(edge, {}, c, {});
    outer->Lock();
    for (const QelPCurve* const curve : {a, b, c})
      factory->Remove(curve->GetSupport(), 0);  // when it's unused
    QelIKvoObject* const objects[] = {a, b, c, edge, outer};
    // Whatever the order, an object may be removed while others still use it, and it must be gone
    // once the last of them is.
    for (const int i : order) factory->Remove(objects[i], 0);
  } while (std::next_permutation(order.begin(), order.end()));
  // Nothing may be reported on the way, and the count shows that the planes went as well, though
  // they were removed first, while in use.
  EXPECT_EQ(reports.GetTexts(), std::vector<std::string>());
  EXPECT_EQ(GetCount(), 0u);
}

}  // namespace
