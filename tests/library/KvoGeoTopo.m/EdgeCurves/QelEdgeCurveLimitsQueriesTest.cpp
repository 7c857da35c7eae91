/*
 * Asks edge curves how their limits are managed and runs the query manager to cut the curves
 * beneath an edge down to the limits set on it. A run starts from a list of objects and follows
 * them to nested edges and their curves. It either cuts all of them consistently, drops the
 * request, or leaves the curves whole and the request standing.
 */
#include <gtest/gtest.h>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelSurParam.h"

namespace {

class QelEdgeCurveLimitsQueriesTest : public QelEdgeCurveTest {
 protected:
  // (start + slope * t, 0), with a knot at each whole number from 0 to 10.
  QelPSpline* CreateSpline(double start, double slope) {
    // The dimensions are 1 for the parameters and 2 for points on the surface. The second
    // derivatives are zero, so the spline is a straight line run at an even speed. With a start of
    // 10 and a slope of -1, parameter 3 lies at 7.
    QelMathSetOfPointsND params(1), points(2), tangents(2), seconds(2);
    for (int i = 0; i <= 10; ++i) {
      const double t = i, point[] = {start + slope * t, 0}, tangent[] = {slope, 0}, second[] = {0, 0};
      params.AddPoint(&t);
      points.AddPoint(point);
      tangents.AddPoint(tangent);
      seconds.AddPoint(second);
    }
    return factory->CreatePSpline(&params, &points, &tangents, &seconds, 0, 1,
                                  factory->CreatePlane(QelMathPlane()));
  }
  QelPLine* CreateLine(double start, double end, double height = 0) {
    return factory->CreatePLine(QelSurParam(start, height, nullptr), QelSurParam(end, height, nullptr),
                                factory->CreatePlane(QelMathPlane()));
  }
  static unsigned ManagementOf(const QelIKvoObject* object) {
    return object->GetImplKvo()->GetLimitsManagement();
  }
};

TEST_F(QelEdgeCurveLimitsQueriesTest, TellsHowItsLimitsAreManaged) {
  QelPCircle* circles[2];
  for (QelPCircle*& circle : circles)
    circle =
        factory->CreatePCircle(3, QelSurParam(0, 0, nullptr), 0, 1, factory->CreatePlane(QelMathPlane()));
  QelPSpline *const a = CreateSpline(0, 1), *const b = CreateSpline(0, 1);
  // The same two splines give different answers in an intersection and in a merged curve, so the
  // kind of edge counts as well as its curves.
  EXPECT_EQ(ManagementOf(factory->CreateIntCurve(a, b)), 112u);
  EXPECT_EQ(ManagementOf(factory->CreateMergedCurve(a, {}, b, {})), 48u);
  EXPECT_EQ(ManagementOf(factory->CreateMergedCurve(a, {}, nullptr, {})), 49u);
  EXPECT_EQ(ManagementOf(factory->CreateIntCurve(circles[0], circles[1])), 0u);
}

TEST_F(QelEdgeCurveLimitsQueriesTest, IsCutTogetherWithItsCurves) {
  // The second spline runs backwards, so parameter t on one is 10 - t on the other.
  QelPSpline *const a = CreateSpline(0, 1), *const b = CreateSpline(10, -1);
  QelIntCurve* const inner = factory->CreateIntCurve(a, b);
  QelPLine* const c = CreateLine(0, 10);
  QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, c, {});
  edge->SetLimits(Limits(edge, 2, 7));
  QelKvoQueryManager manager;
  QelListPtrQelIKvoObject start;
  // Only the outer edge is given. The manager has to find the inner edge and all three curves from
  // there.
  start.Append(edge);
  manager.Run(start);
  EXPECT_FALSE(manager.HasLimitsRequest(edge));
  EXPECT_FALSE(manager.HasLimitsRequest(inner));
  ExpectEnds(a->GetMaxLimits(), 2, 7);
  // Limits of 2 and 7 become 10 - 7 = 3 and 10 - 2 = 8 on the reversed spline.
  ExpectEnds(b->GetMaxLimits(), 3, 8);
  for (const QelEdgeCurve* const each :
       {static_cast<QelEdgeCurve*>(inner), static_cast<QelEdgeCurve*>(edge)}) {
    ExpectEnds(each->GetMaxLimits(), 2, 7);
    ExpectLimits(each, 2, 7);
    // The tie between the curves outlives the cut: 3 on one is still 7 on the other.
    ExpectEquivalent(each, a, 3, b, 7);
  }
  ExpectRange(inner, b, 3, 8);
}

// A vertex at its end, and an older one beyond it.
TEST_F(QelEdgeCurveLimitsQueriesTest, IsNotCutToNothingByAVertexBeyondItsEnd) {
  QelPLine* const line = CreateLine(0, 30);
  QelCrvLimits whole = line->GetLimits();
  QelEdgeCurve* const edge = factory->CreateSimCurve({line}, {&whole}, {1}, 0);
  QelListPtrQelIKvoObject vertices;
  for (const double place : {20.0, 30.0}) {
    QelCurve* curves[] = {line};
    QelCrvParam params[] = {line->CreateParam(place)};
    vertices.Append(factory->CreatePointOnEdgeCurve(1, curves, params, edge));
  }
  edge->SetLimits(Limits(edge, 0, 20));
  // The run starts from the vertices, not from the edge, so the one at 30 is looked at although
  // the edge ends at 20.
  QelKvoQueryManager().Run(vertices);
  // A lower bound is enough here: the point is that the edge keeps a real length between 0 and its
  // end at 20.
  EXPECT_GE(edge->GetLimits().GetRange().GetLength(), 10);
}

TEST_F(QelEdgeCurveLimitsQueriesTest, KeepsAllWhenItsCurvesDisagree) {
  // They meet at their ends only.
  const double u[] = {0, 1}, v[] = {0, 1, -0.1};
  const QelMathPolynomX pu(1, u), pv(2, v);
  QelPCurve* const bow =
      factory->CreatePCurveEquation(&pu, &pv, 0, 10, 0, 10, factory->CreatePlane(QelMathPlane()));
  QelPSpline* const straight = CreateSpline(0, 1);
  QelIntCurve* const edge = factory->CreateIntCurve(straight, bow);
  edge->SetLimits(Limits(edge, 4, 6));
  QelKvoOutput output(3);
  // The message is caught in a buffer. The former output is put back before any expectation, so
  // that a failure is printed where it belongs.
  QelKvoOutput* const former = QelKvoOutput::Redirect(1, &output);
  QelKvoQueryManager manager;
  QelListPtrQelIKvoObject start;
  start.Append(edge);
  manager.Run(start);
  QelKvoOutput::Redirect(1, former);
  // At 4 the height is 4 - 1.6 = 2.4 and at 6 it is 6 - 3.6 = 2.4. The squared distance is 5.76 at
  // both ends, above the squared tolerance of 1.21, so nothing is cut.
  EXPECT_EQ(output.GetText().find("check_ko d2lo 5.76 d2hi 5.76 tol2 1.21"), 0u) << output.GetText();
  // The request remains since it could not be met, and both curves keep their full range.
  EXPECT_TRUE(manager.HasLimitsRequest(edge));
  ExpectEnds(straight->GetMaxLimits(), 0, 10);
  ExpectEnds(edge->GetMaxLimits(), 0, 10);
}

TEST_F(QelEdgeCurveLimitsQueriesTest, LeavesEndlessLinesAlone) {
  for (const double size : {1000.0, 200000.0}) {
    QelIntCurve* const edge = factory->CreateIntCurve(CreateLine(-size, size), CreateLine(size, -size));
    QelKvoQueryManager manager;
    QelListPtrQelIKvoObject start;
    start.Append(edge);
    edge->SetLimits(Limits(edge, 0, 1));
    manager.Run(start);
    EXPECT_FALSE(manager.HasLimitsRequest(edge));
    // The lines are 2000 and 400000 long. The shorter pair is cut to the limits of length 1, the
    // longer one keeps its whole range, and in both cases the request is gone.
    EXPECT_NEAR(edge->GetMaxLimits().GetRange().GetLength(), size > 100000 ? 2 * size : 1, 1e-9);
  }
}

}  // namespace
