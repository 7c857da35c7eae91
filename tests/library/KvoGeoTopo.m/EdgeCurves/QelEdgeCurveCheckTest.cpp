/*
 * Puts edge curves through their geometry check, the rules of the cleaner and the comparison of
 * two stretches. The edges are made of lines and circles on separate planes, so the distance
 * between the planes is the gap between the curves. Points on the edge serve as its ends, and
 * findings go to a report if one is given.
 */
#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/QelClassTest.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

class QelEdgeCurveCheckTest : public QelClassTest {
 protected:
  QelPlane* CreatePlane(double y) {
    return factory->CreatePlane(QelMathPlane({0, y, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
  }
  // Each call makes its own plane, so two lines of the same height coincide in space without
  // sharing a support.
  QelPLine* CreateLine(double y) { return CreateLineOn(CreatePlane(y)); }
  QelPLine* CreateLineOn(QelPlane* plane) {
    return factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(10, 0, nullptr), plane);
  }
  // The point is known by a single curve and a parameter on it. The edge is the one that it
  // bounds.
  QelPointOnEdgeCurve* CreatePoint(QelCurve* curve, double param, QelCurve* edge) {
    QelCrvParam given(param, nullptr);
    return factory->CreatePointOnEdgeCurve(1, &curve, &given, edge);
  }
};

TEST_F(QelEdgeCurveCheckTest, FindsWhereTheCurvesLieApart) {
  QelPLine *const first = CreateLine(0), *const second = CreateLine(0.5);
  const QelIntCurve* const edge = factory->CreateIntCurve(first, second);
  // One end is given on the first line and the other on the second, so the check has to carry them
  // over between the curves.
  QelPointOnEdgeCurve* const start = CreatePoint(first, 0, const_cast<QelIntCurve*>(edge));
  QelPointOnEdgeCurve* const end = CreatePoint(second, 10, const_cast<QelIntCurve*>(edge));
  EXPECT_TRUE(edge->CheckGeometry(start, end, 0, nullptr));  // what the edge curve itself allows
  EXPECT_TRUE(edge->CheckGeometry(nullptr, nullptr, 0, nullptr));
  QelTwx_CHECKUP report;
  // The lines are 0.5 apart. A tolerance of 0.4 is below that, while a tolerance of 0 above left
  // the edge with its own gap.
  EXPECT_FALSE(edge->CheckGeometry(start, end, 0.4, &report));
  ASSERT_EQ(report.GetFindings().size(), 4u);
  for (const QelKvoFinding& finding : report.GetFindings()) {
    EXPECT_EQ(finding.diagnostic, "GapXYZ");
    EXPECT_EQ(finding.texts[0], "0.5");
  }
  // Without a report to fill, the failure is announced through the general reports instead, once
  // for the whole check.
  const QelTestReports reports;
  EXPECT_FALSE(edge->CheckGeometry(start, nullptr, 0, nullptr));
  EXPECT_EQ(reports.GetCount(), 1);
  // The check must leave no lock behind on the curves, whether it passed or failed.
  for (const QelCurve* const curve : {first, second}) EXPECT_FALSE(curve->GetImplKvo()->IsLocked());
}

TEST_F(QelEdgeCurveCheckTest, TheCleanerSeesNewAndChangedEdges) {
  // Static, so that the function below can reach it without a capture.
  static std::vector<int> runs;
  // An intersection runs the rules of all edges first and then one of its own. The lists are
  // compared in this order.
  const std::vector<int> ofEdges{570, 590, 640}, ofIntersections{570, 590, 640, 550};
  for (const int rule : ofIntersections) {
    QelKvoCleanerRegisterRule(rule,
                              [](QelIKvoObject*, QelTwx_CHECKUP*, const QelGeoClnCheckParameter* given) {
                                runs.push_back(given->rule);
                                return 0;
                              });
  }
  QelPLine *const first = CreateLine(0), *const second = CreateLine(0);
  QelIntCurve* const edge = factory->CreateIntCurve(first, second);
  // Taking the list out also empties it, so each step is compared with its own runs alone.
  EXPECT_EQ(std::exchange(runs, {}), ofIntersections);
  // Setting the same curves again still counts as a change and runs the rules once more.
  edge->Set(first, second);
  EXPECT_EQ(std::exchange(runs, {}), ofIntersections);
  factory->CreateMergedCurve(first, first->GetLimits(), second, second->GetLimits());
  EXPECT_EQ(std::exchange(runs, {}), ofEdges);
  // The registration is not tied to this test, so the noting functions are taken out again before
  // it ends.
  for (const int rule : ofIntersections) QelKvoCleanerRegisterRule(rule, nullptr);
}

TEST_F(QelEdgeCurveCheckTest, KnowsAWholeTurnFromAPoint) {
  const auto createCircle = [&] {
    // The circle runs from 0 to a full turn, which is what lets a single point be both of its
    // ends.
    return factory->CreatePCircle(4, QelSurParam(0, 0, nullptr), 0, QelPI * 2, CreatePlane(0));
  };
  QelPCircle* const circle = createCircle();
  QelIntCurve* const turn = factory->CreateIntCurve(circle, createCircle());
  QelPointOnEdgeCurve* const vertex = CreatePoint(circle, 3, turn);
  // Start and end are the same point object. On a closed curve this means a whole turn and not a
  // length of zero.
  EXPECT_TRUE(turn->CheckGeometry(vertex, vertex, 0, nullptr));

  QelPLine* const line = CreateLine(0);
  QelIntCurve* const edge = factory->CreateIntCurve(line, CreateLine(0));
  QelTwx_CHECKUP report;
  // Two different points only 0.0005 apart on a line leave too short a stretch, and that is the
  // first finding.
  EXPECT_FALSE(edge->CheckGeometry(CreatePoint(line, 3, edge), CreatePoint(line, 3.0005, edge), 0, &report));
  EXPECT_EQ(report.GetFindings().at(0).diagnostic, "InvalidLength");
}

TEST_F(QelEdgeCurveCheckTest, LooksAtASingleCurveBetweenItsLimits) {
  QelCone* const cone = factory->CreateCone(QelMathAxis(), 15, 0.5, 0, 3, 0, 10);
  QelCurve* const ruling =  // could be extrapolated beyond the model
      factory->CreatePLine(QelSurParam(1, 0, nullptr), QelSurParam(1, 10, nullptr), cone);
  // Without a second curve there is nothing to measure a gap against, and without end points the
  // limits of the curve bound the check.
  const QelMergedCurve* const edge = factory->CreateMergedCurve(ruling, {}, nullptr, {});
  QelTwx_CHECKUP report(true);
  EXPECT_TRUE(edge->CheckGeometry(nullptr, nullptr, 0, &report));
  EXPECT_TRUE(report.GetFindings().empty());
}

TEST_F(QelEdgeCurveCheckTest, ComparesTheStretchesOfTwoEdges) {
  for (const bool isReversed : {false, true}) {
    QelPLine* const first = CreateLine(0);
    // The origin is at x = 10 and the first direction points back, so parameter t on this plane
    // lies at x = 10 - t.
    const QelMathPlane turned({10, 0, 0}, QelMathVector(-1, 0, 0), QelMathVector(0, 1, 0));
    QelPLine* const second = isReversed ? CreateLineOn(factory->CreatePlane(turned)) : CreateLine(0);
    QelIntCurve* const edge = factory->CreateIntCurve(first, second);
    // The places are x coordinates, in the direction of the second line.
    const auto contains = [&](double start, double end) {
      // In the reversed case x from 2 to 7 becomes a start at x = 7 and an end at x = 2. On the
      // second line these are the parameters 3 and 8, which rise again.
      if (isReversed) std::swap(start, end);
      const auto createAt = [&](double x) { return CreatePoint(second, isReversed ? 10 - x : x, edge); };
      return edge->IsContainingWithLimits(second, CreatePoint(first, 2, edge), CreatePoint(first, 7, edge),
                                          createAt(start), createAt(end));
    };
    EXPECT_TRUE(contains(2, 7));
    // Ends that differ by 0.0005 still count as the same place.
    EXPECT_TRUE(contains(2.0005, 7));
    EXPECT_FALSE(contains(2, 6));
    // The same stretch run through backwards does not match, even though it covers the same
    // points.
    EXPECT_FALSE(contains(7, 2));
    // Without end points there are no stretches to compare, so the answer is no.
    EXPECT_FALSE(edge->IsContainingWithLimits(second, nullptr, nullptr, nullptr, nullptr));
  }
}

}  // namespace
