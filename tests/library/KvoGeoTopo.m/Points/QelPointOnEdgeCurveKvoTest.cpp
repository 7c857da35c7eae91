/*
 * Tests a point that is held by a place on an edge curve together with places on the curves under
 * that edge. The first fixture builds two lines and an edge over them, and its tests follow the
 * edge parameter and the list of kept places through creation, moves, a change of edge, copying,
 * transformation and reading from records. The geometry check and the dump are run on such points
 * too. A second fixture derives from the first and merges six curves under one edge, two of them
 * with several arcs, so that arc numbers matter in records, copies and range queries.
 */
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"

#include <cmath>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "library/PointKvo.m/Points/QelPointTest.h"
#include "library/QelTestRecord.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

class QelPointOnEdgeCurveKvoTest : public QelPointTest {
 protected:
  // Along x on a plane of its own, with the length as parameter.
  QelPLine* CreateLine(double end, double y = 0) {
    // Each call makes a plane of its own, so a line adds two objects to the factory. The plane has
    // its U axis along x and its origin at height y, which lets a test set two lines apart by a
    // known distance.
    QelPlane* const plane =
        factory->CreatePlane(QelMathPlane({0, y, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
    return factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(end, 0, nullptr), plane);
  }
  // The count comes from the curves alone, so params must hold at least as many values. The
  // parameters are passed without a parameter reference, and ExpectSpecs later checks that each
  // kept place carries the reference of its own curve. The vector is taken by value because the
  // factory wants a pointer to non-const curve pointers.
  QelPointOnEdgeCurve* Create(std::vector<QelCurve*> curves, const std::vector<double>& params,
                              QelCurve* edgeCurve) {
    std::vector<QelCrvParam> given;
    for (const double param : params) given.emplace_back(param, nullptr);
    return factory->CreatePointOnEdgeCurve(static_cast<int>(curves.size()), curves.data(), given.data(),
                                           edgeCurve);
  }
  static void ExpectSpecs(const QelPointOnEdgeCurve* point, double param,
                          const std::vector<std::pair<QelCurve*, double>>& specs) {
    // The places are compared in order and with exact equality, since the tests use numbers that
    // survive the mapping between the curves without rounding. A failed ASSERT leaves just this
    // function, and the calling test goes on.
    ASSERT_NE(point, nullptr);
    EXPECT_EQ(point->GetParam().GetParam(), param);
    ASSERT_EQ(point->GetNumberOfSpecCurves(), static_cast<int>(specs.size()));
    for (int i = 0; i < point->GetNumberOfSpecCurves(); ++i) {
      QelCurve* curve;
      QelCrvParam found;
      point->GetSpec(i, curve, found);
      EXPECT_EQ(curve, specs[static_cast<std::size_t>(i)].first);
      EXPECT_EQ(found.GetParam(), specs[static_cast<std::size_t>(i)].second);
      EXPECT_EQ(found.GetParamReference(), curve->GetParamReference());
    }
  }

  // A parameter on the second line is twice that on the first one.
  QelPLine *const a = CreateLine(10), *const b = CreateLine(20);
  // Members are initialised in the order of their declaration, so a and b must stay above this
  // line. The parameter of the edge is that of a: edge parameter 3 is 3 on a and 6 on b.
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
};

TEST_F(QelPointOnEdgeCurveKvoTest, KeepsWhatItWasGiven) {
  // With a place on b alone, the edge parameter is worked out backwards through the edge, from 6
  // to 3, and no place on a is added.
  ExpectSpecs(Create({b}, {6}, edge), 3, {{b, 6}});
  // The line a is given twice, with 1 and then 3. One entry is left, in the position of the first
  // mention but with the later value 3.
  ExpectSpecs(Create({a, b, a}, {1, 6, 3}, edge), 3, {{a, 3}, {b, 6}});
  ExpectSpecs(Create({edge}, {4}, edge), 4, {{edge, 4}});
  QelPointOnEdgeCurve* const point = Create({a}, {3}, edge);
  ExpectAt(point, {3, 0, 0});
  QelCrvParam param;
  EXPECT_TRUE(point->GetParamOn(a, param));
  // The return value tells whether a place on the curve is kept, not whether param was filled. For
  // b nothing is kept, yet param receives 6, mapped from 3 on the edge.
  EXPECT_FALSE(point->GetParamOn(b, param));
  EXPECT_EQ(param.GetParam(), 6);
  EXPECT_EQ(point->GetBoundingBox().GetHigh().GetX(), 3);

  // Taken before the refused calls, so that the final count shows that a refused creation leaves
  // no point behind. The refusals cover no curves at all, a plain line as the edge curve, a curve
  // that isn't under the edge, alone or after a good one, and an index past the single place.
  const unsigned count = GetCount();
  EXPECT_EQ(ErrorCodeOf([&] { Create({}, {}, edge); }), 0x20005u);
  EXPECT_EQ(ErrorCodeOf([&] { Create({a}, {3}, a); }), 0x2000Eu);
  EXPECT_EQ(ErrorCodeOf([&] { Create({CreateLine(1)}, {0}, edge); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] { Create({a, CreateLine(1)}, {3, 0}, edge); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] {
              QelCurve* curve;
              point->GetSpec(1, curve, param);
            }),
            0x20006u);
  EXPECT_EQ(GetCount(), count + 4);  // the lines and their planes
}

TEST_F(QelPointOnEdgeCurveKvoTest, MovesAlongTheEdgeOrOnOneCurve) {
  QelPointOnEdgeCurve* const point = Create({a, b}, {3, 6}, edge);
  unsigned stamp = StampOf(point);
  // Setting a value that is already there must not count as a change, so the stamp stays the same
  // after both calls.
  point->SetParam(QelCrvParam(3, nullptr));
  point->SetParamOn(b, QelCrvParam(6, nullptr));
  EXPECT_EQ(StampOf(point), stamp);
  // Moving along the edge takes every kept place along: 4 on the edge gives 4 on a and 8 on b.
  point->SetParam(QelCrvParam(4, nullptr));
  ExpectSpecs(point, 4, {{a, 4}, {b, 8}});
  // A move on one curve touches that place alone. The edge stays at 4, although 8.5 on b would
  // correspond to 4.25. The two real changes so far raise the stamp by one each.
  point->SetParamOn(b, QelCrvParam(8.5, nullptr));
  ExpectSpecs(point, 4, {{a, 4}, {b, 8.5}});
  EXPECT_EQ(StampOf(point), stamp + 2);

  QelPointOnEdgeCurve* const other = Create({a}, {3}, edge);
  stamp = StampOf(other);
  // No place on b was kept before, so this adds one after that on a. The value 7 is taken as
  // given, even though 3 on the edge corresponds to 6.
  other->SetParamOn(b, QelCrvParam(7, nullptr));
  ExpectSpecs(other, 3, {{a, 3}, {b, 7}});
  EXPECT_GT(StampOf(other), stamp);
  EXPECT_EQ(ErrorCodeOf([&] { other->SetParamOn(CreateLine(1), QelCrvParam()); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] { other->SetParam(QelCrvParam(NAN, nullptr)); }), 0x20008u);

  // To an edge that shares one of the curves. The others are free.
  QelPLine* const c = CreateLine(40);
  // The sum must fall by two after the change of edge, one use for the former edge and one for the
  // place on a, which isn't under the new edge.
  const unsigned uses = edge->GetImplKvo()->GetUseCount() + a->GetImplKvo()->GetUseCount();
  // The place on b is what carries the point over. As b is the first curve of the new edge, 7 on b
  // becomes 7 on the edge.
  other->SetCurve(factory->CreateIntCurve(b, c));
  ExpectSpecs(other, 7, {{b, 7}});
  EXPECT_EQ(edge->GetImplKvo()->GetUseCount() + a->GetImplKvo()->GetUseCount(), uses - 2);
  // This edge has a and c but not b, the one curve on which the point still has a place. Nothing
  // could locate the point there, so the call is refused and the point keeps its former edge and
  // place.
  EXPECT_EQ(ErrorCodeOf([&] { other->SetCurve(factory->CreateIntCurve(a, c)); }), 0x20005u);
  ExpectSpecs(other, 7, {{b, 7}});
}

TEST_F(QelPointOnEdgeCurveKvoTest, StaysAtTheSeamOfAClosedEdge) {
  const auto createCircle = [&] {
    return factory->CreatePCircle(10, QelSurParam(0, 0, nullptr), 0, 2 * QelPI, a->GetSupport());
  };
  QelPCircle *const first = createCircle(), *const second = createCircle(), *const third = createCircle();
  QelMergedCurve* const turn =
      factory->CreateMergedCurve(factory->CreateIntCurve(first, second), {}, third, {});
  // The parameter of a circle of radius 10 is a length, so a turn is 20 * pi. The two places lie
  // 0.0004 after and 0.0003 before the seam. A plain mean of the numbers would be near 10 * pi, on
  // the opposite side, while the mean across the seam is 0.00005. Neither place alone is within
  // the tolerance of 1e-4.
  const QelPointOnEdgeCurve* const point = Create({second, third}, {0.0004, 20 * QelPI - 0.0003}, turn);
  ExpectAt(point, {10, 0, 0}, 1e-4);
}

// What reaches the end of a small model reaches the end of a large one.
TEST_F(QelPointOnEdgeCurveKvoTest, KeepsToTheEndInAModelOfAnotherSize) {
  const double infinite = factory->GetInfinite();
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  const auto createLine = [&] {
    return factory->CreatePLine(QelSurParam(-infinite, -infinite, nullptr),
                                QelSurParam(infinite, infinite, nullptr), plane);
  };
  QelPLine* const line = createLine();
  QelIntCurve* const border = factory->CreateIntCurve(line, createLine());
  // The end is asked of the edge instead of being computed, so that the first point lies exactly
  // on the limit. The second one, at 7, is the counterpart: it must keep its position when the
  // limits grow.
  const double end = border->GetEndLimit().GetParam();
  const QelPointOnEdgeCurve* const atEnd = Create({line}, {end}, border);
  const QelPointOnEdgeCurve* const inside = Create({line}, {7}, border);
  const QelFactoryOwner large(QelCreateKvoContainer(1, 1.0));
  QelCloneManager manager(large.get(), QelDuplicate);
  const auto* const copy = QelCast<QelPointOnEdgeCurve>(manager.ReadImage(atEnd));
  const auto* const near = QelCast<QelPointOnEdgeCurve>(manager.ReadImage(inside));
  ASSERT_TRUE(copy && near);
  ExpectAt(copy, {large->GetInfinite(), large->GetInfinite(), 0}, 1);
  ExpectAt(near, inside->GetMathPoint());
}

TEST_F(QelPointOnEdgeCurveKvoTest, TakesRecordsInParts) {
  QelPointOnEdgeCurve* const point = Create({a}, {3}, edge);
  auto& implementation = static_cast<QelPointOnEdgeCurveKvo&>(*point->GetImplKvo());
  QelCurve* const curves[] = {edge, a, b};
  const QelCrvParam params[] = {{9, nullptr}, {3, nullptr}, {6, nullptr}};
  // The first entry of a part names the edge curve, followed by the places under it. This part
  // holds just a at 3, which the point already has, so nothing is added and the result is false.
  EXPECT_FALSE(implementation.UnStreamAddSpec(2, curves, params));
  // Now b is new and gets added. The 9 given for the edge curve has no effect: the point stays at
  // 3.
  EXPECT_TRUE(implementation.UnStreamAddSpec(3, curves, params));
  ExpectSpecs(point, 3, {{a, 3}, {b, 6}});
  const QelTestReports reports;
  // Shifting params by one pairs edge with 3 and a with 6, against the kept 3. The next call
  // shifts the curves as well, so that a stands where the edge curve is expected. Both parts are
  // refused with a report, and the point is left as it was.
  EXPECT_FALSE(implementation.UnStreamAddSpec(2, curves, params + 1));      // another place on a
  EXPECT_FALSE(implementation.UnStreamAddSpec(2, curves + 1, params + 1));  // another edge curve
  EXPECT_EQ(reports.GetCount(), 2);
  ExpectSpecs(point, 3, {{a, 3}, {b, 6}});
}

// Curves of several kinds under one edge curve; the first one has three arcs.
class QelPointOnManyCurvesTest : public QelPointOnEdgeCurveKvoTest {
 protected:
  QelNurbsCurve* CreateNurbs() {
    // The multiplicities add up to 8, which is the five poles plus the degree 2 plus 1. The four
    // distinct knots bound three arcs, from 0 to 0.1, to 1 and to 3. The first arc is short, so a
    // test can easily name a value beyond its end.
    const double knots[] = {0, 0.1, 1, 3};
    const int multiplicities[] = {3, 1, 1, 3};
    QelMathSetOfPoints poles(5);
    for (int i = 0; i < 5; ++i) poles.SetPoint(QelMathPoint(i, i * i, 1), i);
    const QelKnotVector vector(2, false, 4, knots, multiplicities);
    return factory->CreateNurbsCurve(vector, 0, poles, nullptr, QelKeepKnots);
  }
  QelMergedCurve* Merge() {
    // The first curve serves as the reference, and each other curve gets a linear map between its
    // limits and those of the reference. The curves need not coincide in space for this. The
    // vector owned keeps the maps alive during the call, while maps holds the bare pointers that
    // the factory takes.
    const QelCurve* const reference = curves.front();
    std::vector<std::unique_ptr<QelMapX>> owned;
    std::vector<QelMapX*> maps;
    for (std::size_t i = 1; i < curves.size(); ++i) {
      owned.push_back(std::make_unique<QelLinearMapX>(reference, reference->GetLimits(), curves[i],
                                                      curves[i]->GetLimits(), 0.0, 1));
      maps.push_back(owned.back().get());
    }
    return factory->CreateMergedCurve(static_cast<int>(maps.size()), maps.data(), 0.5);
  }
  // Gives the place on the edge curve first and then the kept ones, as local value and arc number.
  // A knot can be written as the end of one arc or the start of the next, and a comparison of
  // global values would miss that difference.
  static std::vector<std::pair<double, int>> PlacesOf(const QelPointOnEdgeCurve* point) {
    QelCrvParam param = point->GetParam();
    std::vector<std::pair<double, int>> places{{param.GetLocalParam(), param.GetArcNumber()}};
    for (int i = 0; i < point->GetNumberOfSpecCurves(); ++i) {
      QelCurve* curve;
      point->GetSpec(i, curve, param);
      places.emplace_back(param.GetLocalParam(), param.GetArcNumber());
    }
    return places;
  }

  // This must be declared before merged, whose initialiser calls Merge and reads the list. The
  // line b occurs both directly and under edge, which is itself one of the curves.
  std::vector<QelCurve*> curves{
      CreateNurbs(),
      b,
      factory->CreatePCircle(4, QelSurParam(0, 0, nullptr), 0.5, 3, a->GetSupport()),
      edge,
      CreateLine(7),
      CreateNurbs()};
  QelMergedCurve* const merged = Merge();
};

TEST_F(QelPointOnManyCurvesTest, RecordsGiveTheSameBitsBack) {
  constexpr unsigned kWithoutCount = 0x8000, kCompact = 0x10000;
  const auto place = [](const QelCurve* curve, int where) {
    const QelCrvLimits limits = curve->GetLimits();
    return where == 0 ? limits.GetLow() : where == 1 ? limits.GetHigh() : curve->CreateParam(0.7);
  };
  for (std::size_t n = 1; n <= curves.size(); ++n) {
    for (int pattern = 0; pattern < 9; ++pattern) {
      std::vector<QelCrvParam> params;
      // The pattern is read as two digits in base 3, one for the curves at even positions and one
      // for those at odd positions. Pattern 5, for example, gives 0.7 to the even ones and the
      // high limit to the odd ones. So ends and other places get mixed within a record.
      for (std::size_t i = 0; i < n; ++i)
        params.push_back(place(curves[i], static_cast<int>(i) % 2 ? pattern / 3 : pattern % 3));
      QelPointOnEdgeCurve* const point =
          factory->CreatePointOnEdgeCurve(static_cast<int>(n), curves.data(), params.data(), merged);
      for (const int version : {1011, 1012, 1710}) {
        for (const unsigned options : {0u, kWithoutCount, kCompact, kWithoutCount | kCompact}) {
          SCOPED_TRACE(testing::Message() << n << " curves, pattern " << pattern << ", options " << options);
          const QelTestRecord record(*point, version, options);
          // The copy starts on another edge with another place, so that whatever the reading
          // failed to replace would show up in the comparison. The byte count proves that the
          // record was read to its end.
          QelPointOnEdgeCurve* const copy = Create({a}, {3}, edge);
          EXPECT_EQ(record.Read(*copy, version, options), record.bytes.size());
          EXPECT_EQ(PlacesOf(copy), PlacesOf(point));
          EXPECT_EQ(copy->GetCurve(), merged);
        }
      }
    }
  }
  // The point is at the low end of both the edge and a. The plain record takes 28 bytes, which is
  // a count of 4 and twice 12 for arc and value. In the compact form one byte stands for both
  // ends, which gives 5 with the count and 1 without it.
  const QelPointOnEdgeCurve* const start = Create({a}, {0}, edge);
  EXPECT_EQ(QelTestRecord(*start).bytes.size(), 28u);
  EXPECT_EQ(QelTestRecord(*start, 1710, kCompact).bytes.size(), 5u);
  EXPECT_EQ(QelTestRecord(*start, 1710, kWithoutCount | kCompact).bytes.size(), 1u);
  // The count, where the ends are, arc and value on the edge curve, the value on a circle.
  EXPECT_EQ(QelTestRecord(*Create({curves[2]}, {5}, merged), 1710, kCompact).bytes.size(), 4u + 1 + 12 + 8);
}

TEST_F(QelPointOnManyCurvesTest, WrongPlacesOfOldRecordsAreLeftOut) {
  std::vector<QelCrvParam> params{curves[0]->CreateParam(0.7), curves[1]->CreateParam(2),
                                  QelCrvParam(0.5, 5, nullptr)};
  std::vector<QelCurve*> given{curves[0], curves[1], curves[5]};
  QelPointOnEdgeCurve* const point = Create({curves[0], curves[1]}, {0.05, 2}, merged);
  // Arc 5 doesn't exist on this curve, but the setter takes it. Reading with version 1707 drops
  // the place and writes a message, while from 1708 on it is read as it stands.
  point->SetParamOn(curves[5], QelCrvParam(0.5, 5, nullptr));  // it has three arcs
  for (const int version : {1707, 1708}) {
    const QelTestRecord record(*point, version, 0x10000);
    QelKvoOutput output(3);
    QelKvoOutput* const former = QelKvoOutput::Redirect(1, &output);
    QelPointOnEdgeCurve* const copy = Create({a}, {3}, edge);
    record.Read(*copy, version, 0x10000);
    // The former output must be back before the local one is destroyed at the end of this pass.
    QelKvoOutput::Redirect(1, former);
    EXPECT_EQ(copy->GetNumberOfSpecCurves(), version == 1707 ? 2 : 3);
    EXPECT_EQ(output.GetText(), version == 1707 ? "DetectCorruptPOECData \n" : "");
  }
  QelTestRecord withoutEdge(*point);
  // With a plain line in place of this link, the reading has to throw instead of giving a point
  // without a proper edge curve.
  withoutEdge.links.Replace(1, a);
  EXPECT_THROW(withoutEdge.Read(*Create({a}, {3}, edge)), QelError);
}

TEST_F(QelPointOnManyCurvesTest, CopiesStayOnTheirArcs) {
  QelCurve* given[] = {curves[0], curves[5]};
  // On the last curve 0.1 is the end of arc 1 and also the knot where arc 2 begins. A copy made
  // through a single global value could come out on arc 2, which PlacesOf would show.
  QelCrvParam params[] = {QelCrvParam(0.2, 2, nullptr), QelCrvParam(0.1, 1, nullptr)};
  const QelPointOnEdgeCurve* const point = factory->CreatePointOnEdgeCurve(2, given, params, merged);
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelTransfoManager still(QelMathTransformation(), other.get(), QelMovedCopies);
  QelCloneManager cloning(other.get(), QelDuplicate);
  // The same expectations hold for a plain duplicate and for a copy moved by the identity, both
  // made in another factory. The edge curve of the copy must be the image that the same manager
  // made of merged.
  for (QelCloneManager* const manager : std::initializer_list<QelCloneManager*>{&cloning, &still}) {
    const auto* const copy = QelCast<QelPointOnEdgeCurve>(manager->ReadImage(point));
    ASSERT_NE(copy, nullptr);
    EXPECT_EQ(PlacesOf(copy), PlacesOf(point));
    EXPECT_EQ(copy->GetCurve(), manager->ReadImage(merged));
    ExpectAt(copy, point->GetMathPoint());
  }
}

TEST_F(QelPointOnManyCurvesTest, QueriesReachEveryCurve) {
  QelMacroPoint* const vertex = factory->CreateMacroPoint();
  vertex->Append(Create({b}, {6}, edge));
  vertex->Append(Create({a, b}, {4, 8}, edge));
  QelKvoQueryManager manager;
  manager.Run({vertex});
  // The first point keeps no place on a, so the 3 there has to be mapped from the edge. The second
  // adds 4 on a and 8 on b, and the recorded ranges must span both points.
  const std::pair<const QelCurve*, std::pair<double, double>> expected[] = {
      {edge, {3, 4}}, {a, {3, 4}}, {b, {6, 8}}};
  for (const auto& [curve, ends] : expected) {
    QelCrvLimits used;
    ASSERT_TRUE(manager.GetRecordedCurveLimits(curve, used));
    EXPECT_EQ(used, Limits(curve, ends.first, ends.second));
  }
  // A place beyond the end of its arc would be lost by a cut.
  QelPointOnEdgeCurve* const point = Create({curves[0]}, {0.05}, merged);
  // Arc 1 of this curve ends at 0.1. The value 0.1 is still on the arc, but 0.5 isn't, and then
  // the point asks for limits and the whole of the curve is recorded as used.
  for (const double local : {0.1, 0.5}) {
    point->SetParamOn(curves[5], QelCrvParam(local, 1, curves[5]->GetParamReference()));
    QelKvoQueryManager other;
    other.Run({point});
    EXPECT_EQ(other.HasLimitsRequest(point), local == 0.5);
    QelCrvLimits used;
    ASSERT_TRUE(other.GetRecordedCurveLimits(curves[5], used));
    EXPECT_TRUE(local == 0.1 || used.IsContaining(curves[5]->GetMaxLimits()));
  }
}

TEST_F(QelPointOnEdgeCurveKvoTest, FollowsAMovedEdge) {
  QelPointOnEdgeCurve* const point = Create({a, b}, {3, 6}, edge);
  const QelMathTransformation map(QelMathPoint(1, 2, 3), 2);
  // Computed before anything moves, because the point itself is transformed further down. The copy
  // is checked first, along with the original staying at its place.
  const QelMathPoint moved = map * point->GetMathPoint();
  QelTransfoManager growing(map, factory.get(), QelMovedCopies);
  growing.SetIsoSimilitudeFixed(true);
  const auto* const copy = QelCast<QelPointOnEdgeCurve>(growing.ReadImage(point));
  ASSERT_NE(copy, nullptr);
  ExpectAt(copy, moved, 1e-12);
  ExpectAt(point, {3, 0, 0});
  point->ApplyTransformation(map);
  ExpectAt(point, moved, 1e-12);
  QelCurve* curve;
  QelCrvParam param;
  for (int i = 0; i < 2; ++i) {
    point->GetSpec(i, curve, param);
    // The place on b lies at x = 6, not at the point, since b is twice as long as a. It's the
    // position that is compared and not the parameter, so the test doesn't depend on how the
    // scaling changes the parameters.
    const QelMathPoint place = i == 0 ? moved : map * QelMathPoint(6, 0, 0);
    EXPECT_LE(curve->EvalPoint(param).DistanceTo(place), 1e-12);
  }
}

// A copied curve isn't one of an edge that stays as it is.
TEST_F(QelPointOnEdgeCurveKvoTest, CopiesStandOnCurvesOfTheirEdge) {
  const QelPointOnEdgeCurve* const point = Create({a, b}, {3, 6}, edge);
  QelCloneManager manager(factory.get(), QelDuplicate);
  // Only a and the point are added. The edge isn't, so the copied point still stands on the
  // original edge and must refer to the original a, although an image of a exists.
  manager.Add(a, nullptr);
  manager.Add(point, nullptr);
  manager.Run();
  EXPECT_NE(manager.ReadImage(a), a);
  ExpectSpecs(QelCast<QelPointOnEdgeCurve>(manager.ReadImage(point)), 3, {{a, 3}, {b, 6}});
}

// It keeps no place on a curve that the edge doesn't have any more.
TEST_F(QelPointOnEdgeCurveKvoTest, StaysOnAnEdgeThatGetsOtherCurves) {
  QelPLine *const first = CreateLine(10), *const second = CreateLine(10);
  QelIntCurve* const inner = factory->CreateIntCurve(first, second);
  QelMergedCurve* const around = factory->CreateMergedCurve(inner, {}, CreateLine(10), {});
  QelPointOnEdgeCurve *const point = Create({first, second}, {3, 3}, inner), *const outer =
                                                                                 Create({first, second},
                                                                                        {3, 3}, around);
  const auto expectOnEdge = [&](const char* change, double height, int places, int outerPlaces) {
    EXPECT_EQ(point->GetNumberOfSpecCurves(), places) << change;
    EXPECT_EQ(outer->GetNumberOfSpecCurves(), outerPlaces) << change;
    for (QelPointOnEdgeCurve* const each : {point, outer}) {
      // The points stand at 3 on entry. Going to 4 first makes a real change, since setting the
      // same value does nothing, and going back to 3 restores the start for the next round. A box
      // that still came from the former position would fail here.
      for (const double x : {4.0, 3.0}) {
        each->SetParam(QelCrvParam(x, nullptr));
        EXPECT_LE(each->GetBoundingBox().GetLow().DistanceTo({x, 0, height}), 1e-12) << change;
        EXPECT_LE(each->GetBoundingBox().GetHigh().DistanceTo({x, 0, height}), 1e-12) << change;
      }
    }
  };
  const auto move = [](std::initializer_list<QelGeometry*> objects, const QelMathTransformation& motion) {
    QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
    for (const QelGeometry* const object : objects) manager.Add(object, nullptr);
    manager.Run();
  };
  const QelMathTransformation up(QelMathVector(0, 0, 5));
  move({inner, around}, up);
  expectOnEdge("both edges move", 5, 2, 2);
  factory->CreatePointOnCurve(QelCrvParam(1, nullptr), second);  // so that it stays where it is
  QelHelix* const helix = factory->CreateHelix({QelMathO, QelMathK}, {1, 0, 0}, 0, 1, 1, 1, 0);
  const QelMathTransformation stretch({{2, 0, 0}, {0, 1, 0}, {0, 0, 1}}, {});  // which no helix can follow
  // The helix makes the whole run fail, though inner alone could have been stretched. The next
  // check shows that neither the edges nor the points were left half moved.
  EXPECT_THROW(move({inner, helix}, stretch), QelError);
  expectOnEdge("a motion is refused", 5, 2, 2);
  // The line second is held by the other point and stays behind. The point on the moved edge still
  // has two places, while the one on around loses one of them.
  move({inner}, up);
  expectOnEdge("one edge moves", 10, 2, 1);
  // The line second is replaced under inner, so its place goes, and the one on first keeps both
  // points at height 10.
  inner->Set(first, CreateLine(10));
  expectOnEdge("it gets another curve", 10, 1, 1);
}

TEST_F(QelPointOnEdgeCurveKvoTest, TheCheckFindsPlacesThatLieApart) {
  QelPLine *const first = CreateLine(10), *const second = CreateLine(10, 0.5);
  QelIntCurve* const pair = factory->CreateIntCurve(first, second);
  const auto check = [](const QelPointOnEdgeCurve* point, double tolerance = 0) {
    QelTwx_CHECKUP report(true, true);
    point->CheckGeometry(tolerance, &report);
    std::string found;
    for (const QelKvoFinding& finding : report.GetFindings())
      found += finding.item + " " + finding.diagnostic + " " + finding.texts.at(0) + "; ";
    return found;
  };
  // The lines are 0.5 apart and still nothing is found, so the default tolerance of 0 doesn't ask
  // for exact coincidence. With 0.4 given, the same gap is reported further down.
  EXPECT_EQ(check(Create({first, second}, {3, 3}, pair)), "");
  QelMergedCurve* const around = factory->CreateMergedCurve(pair, {}, CreateLine(10), {});
  EXPECT_EQ(check(Create({first, second}, {3, 3}, around)), "");
  // The places are 0.7 apart along x and 0.5 along y, and the root of 0.49 + 0.25 is 0.860233.
  EXPECT_EQ(check(Create({first, second}, {3, 3.7}, pair)),
            "GeometryComp Gap 0.860233; GeometrySpec Gap 0.860233; ");
  EXPECT_EQ(check(Create({first}, {3}, pair), 0.4), "GeometryComp Gap 0.5; ");
  QelPointOnEdgeCurve* const outside = Create({first}, {3}, pair);
  outside->SetParam(QelCrvParam(12, nullptr));
  EXPECT_EQ(check(outside), "EdgeCurve MaxLimitsHigh           12; ");
  outside->SetParam(QelCrvParam(-2, nullptr));
  EXPECT_EQ(check(outside), "EdgeCurve MaxLimitsLow           -2; ");
  // This is beyond the end of the edge as well, but leaving the model size is the one thing
  // reported.
  outside->SetParam(QelCrvParam(2e6, nullptr));
  EXPECT_EQ(check(outside), "ModelSize Outside 1e+06; ");

  // On a piece of a closed curve a place is the same after a whole turn.
  QelCircle* const circle = factory->CreateCircle(10, QelMathPlane());
  QelCircle* const other = factory->CreateCircle(10, QelMathPlane());
  // A turn is 20 * pi long, so the piece covers half a circle from 15 * pi to 25 * pi. The
  // parameter pi is inside after one turn, at 21 * pi. For 10 * pi a turn gives 30 * pi, which is
  // still outside.
  QelMergedCurve* const arc = factory->CreateMergedCurve(circle, Limits(circle, 15 * QelPI, 25 * QelPI),
                                                         other, Limits(other, 15 * QelPI, 25 * QelPI));
  QelPointOnEdgeCurve* const onArc = Create({circle}, {21 * QelPI}, arc);
  onArc->SetParam(QelCrvParam(QelPI, nullptr));
  EXPECT_EQ(check(onArc), "");
  onArc->SetParam(QelCrvParam(10 * QelPI, nullptr));
  EXPECT_NE(check(onArc), "");
}

TEST_F(QelPointOnEdgeCurveKvoTest, DumpsEachPlace) {
  QelKvoOutput output(3);
  Create({b}, {6}, edge)->GetImplKvo()->Dump(output);
  const std::string text = output.GetText();
  // The parts are searched one by one, so their order isn't checked. Type names are cut after the
  // underscore, which leaves out whatever the dump appends there.
  for (const char* const part :
       {" Supporting EdgeCurve[0] : QelIntCurveKvo_", " with [ LocalParam 3, on ArcNumber 1 ] ",
        " SpecCurve[2] : QelPLineKvo_",
        "[ LocalParam 6, on ArcNumber 1 ]  ( GlobalParam=6 )  ( U=6 V=0 on QelPlaneKvo_",
        " Geometric location : "})
    EXPECT_NE(text.find(part), std::string::npos) << part << " in\n" << text;
}

}  // namespace
