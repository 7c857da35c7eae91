/*
 * Tests edge curves, which tie several curves along one path to the parameters of a reference
 * curve. The tests take their factory and helpers from the fixture QelEdgeCurveTest, join simple
 * curves with CreateIntCurve, CreateSimCurve or CreateMergedCurve, and compare what the edge tells
 * with numbers worked out by hand. They look at boxes, limits, equivalent parameters, walks over
 * nested edge curves, locks, refused definitions and projections. In many of them the order
 * matters: the edge is built or asked first, and a curve, a surface or a nested edge changes
 * afterwards, so an answer kept from before would fail.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

#include <gtest/gtest.h>

#include <vector>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "library/QelGeometryChecks.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// The empty limits leave the range to the curves: a first curve from 0 to 5 gives an edge from 0
// to 5. The first curve becomes the reference curve, whose parameters the edge takes over. The
// second may be null, which gives an edge on one curve alone.
QelMergedCurve* Merge(QelGeoFactory& factory, QelCurve* first, QelCurve* second) {
  return factory.CreateMergedCurve(first, {}, second, {});
}

// No count of locks is -1, so that result shows that IsLocked wrote nothing.
int LocksOf(const QelCurve* curve) {
  int count = -1;
  curve->GetImplKvo()->IsLocked(&count);
  return count;
}

TEST_F(QelEdgeCurveTest, BoxesHoldEveryCurve) {
  QelCurve* const a = CreateStraight(0, 10);
  QelCurve* const b = CreateStraight(0, 10, 0, 1, 0.3);
  QelCurve* const c = CreateStraight(0, 10, 0, 1, 0.5);
  QelEdgeCurve* const edge = Merge(*factory, a, b);
  EXPECT_NEAR(edge->GetMaxGap(), 0.3, 1e-12);
  const QelLinearMapX map(a, a->GetLimits(), c, c->GetLimits(), 0, 1);
  // c lies at y = 0.5, farther away than the gap of 0.3 found when a and b were merged. A box
  // widened by that gap alone would miss it.
  edge->SetMapX(&map);
  const QelMathBox box = edge->GetBoundingBox();
  QelMathOBB oriented;
  QelMathOBBCloud cloud;
  EXPECT_EQ(edge->GetAdvancedBoundingBox(oriented), 0);
  EXPECT_EQ(edge->GetAdvancedBoundingBox(cloud), 0);
  for (const QelCurve* const curve : {a, b, c}) {
    const QelMathPoint middle = curve->EvalPoint(curve->CreateParam(5));
    // A box from middle to middle is a single point, so intersecting it means holding it.
    EXPECT_TRUE(box.IsIntersecting(QelMathBox(middle, middle)));
    EXPECT_TRUE(QelHolds(oriented, middle));
    bool isHeld = false;
    // The cloud stands for its children together, so it is enough that one of them holds the
    // point.
    for (int i = 0; i < cloud.GetNumberOfChildren(); ++i) isHeld |= QelHolds(cloud.GetChild(i), middle);
    EXPECT_TRUE(isHeld);
  }
  // A further edge curve around it counts its other curves too.
  QelEdgeCurve* const outer = Merge(*factory, CreateStraight(0, 10), edge);
  EXPECT_GE(outer->GetBoundingBox().GetHigh().GetY(), 0.5);
  QelCurve* const joining = CreateStraight(0, 10, 0, 1, 2);
  const QelLinearMapX another(a, a->GetLimits(), joining, joining->GetLimits(), 0, 1);
  // outer has been asked for its box just before. If it kept that one, which only had to reach
  // 0.5, the curve at y = 2 that now joins the nested edge would lie outside.
  edge->SetMapX(&another);
  EXPECT_GE(outer->GetBoundingBox().GetHigh().GetY(), 2);
}

// The gap stays what it was: it tells how well the curves fitted.
TEST_F(QelEdgeCurveTest, BoxesHoldCurvesThatCameApart) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10);
  const QelEdgeCurve *const edge = factory->CreateIntCurve(a, b), *const outer =
                                                                      Merge(*factory, CreateStraight(0, 10),
                                                                            const_cast<QelEdgeCurve*>(edge));
  EXPECT_LE(edge->GetBoundingBox().GetHigh().GetZ(), 0.01);
  // Only the surface below b moves, and the edge isn't told. Its box was flat a moment ago, so the
  // next one has to come from where the curves lie now.
  b->GetSupport()->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 3)));
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  for (const QelEdgeCurve* const each : {edge, outer}) {
    EXPECT_GE(each->GetBoundingBox().GetHigh().GetZ(), 3);
    EXPECT_LE(each->GetMaxGap(), 1e-9);
    // The duplicate is made when the curves are 3 apart already, while the gap still says almost
    // 0. The object with the same tag has to find the distance there too.
    const auto* const copy = static_cast<const QelEdgeCurve*>(loaded->FindObjectFromTag(each->GetTag()));
    EXPECT_GE(copy->GetBoundingBox().GetHigh().GetZ(), 3);
  }
}

// The end of a curve moves by more than the gap, and places farther inside by less.
TEST_F(QelEdgeCurveTest, BoxesHoldAnEndThatMoved) {
  QelPCurveEquation *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10);
  QelCrvLimits onA = a->GetLimits(), onB = b->GetLimits();
  const QelEdgeCurve* const edge = factory->CreateSimCurve({a, b}, {&onA, &onB}, {1, 1}, 0.1);
  // The last coefficient belongs to t to the 9th, so b leaves the line steeply near its end: y is
  // about 0.0008 at t = 5 and 0.054 at t = 8, both less than the 0.1 given to the edge, but 0.4 at
  // t = 10. Looking at places inside the range alone would miss that.
  const double along[] = {0, 1}, aside[] = {0, 0, 0, 0, 0, 0, 0, 0, 0, 0.4e-9};
  const QelMathPolynomX u(1, along), v(9, aside);
  b->Set(&u, &v, 0, 10, 0, 10, b->GetSupport());
  EXPECT_GE(edge->GetBoundingBox().GetHigh().GetY(), 0.4);
}

// What is known of the distance between the curves goes along with a motion of all, and with no other.
TEST_F(QelEdgeCurveTest, BoxesHoldCurvesThatMovedAlongOrStayed) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10);
  QelEdgeCurve* const edge = factory->CreateIntCurve(a, b);
  // Asks for the box before the motion, so that whatever the edge keeps about it is there by then,
  // moves the edge in place and returns the height of the new box. With isLeftBehind, b is given
  // as its own image and stays where it is.
  const auto move = [&](const QelMathTransformation& motion, bool isLeftBehind) {
    edge->GetBoundingBox();
    QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
    if (isLeftBehind) manager.Add(b, b);
    manager.Add(edge, nullptr);
    manager.Run();
    const QelMathBox box = edge->GetBoundingBox();
    for (const QelCurve* const curve : {a, b}) {
      const QelMathPoint middle = curve->EvalPoint(curve->CreateParam(5));
      EXPECT_TRUE(box.IsIntersecting(QelMathBox(middle, middle)));
    }
    return box.GetHigh().GetZ() - box.GetLow().GetZ();
  };
  // The motions add up, since each starts where the last one ended. After the first, both curves
  // lie at z = 1; after the second, a is at 4 and b still at 1; doubling from the origin takes
  // them to 8 and 2. They are 6 apart then, and 6 to either side of a makes a height of 12.
  EXPECT_LE(move(QelMathTransformation(QelMathVector(0, 0, 1)), false), 0.01);
  EXPECT_GE(move(QelMathTransformation(QelMathVector(0, 0, 3)), true), 3);
  EXPECT_NEAR(move(QelMathTransformation(QelMathO, 2), false), 12, 0.01);  // to both sides of the first
}

// The greatest limits of a surface can change without a word to the edges on its curves.
TEST_F(QelEdgeCurveTest, EndsWhereTheSurfaceOfItsCurveEnds) {
  QelMathCylindricDeformationFolded roll(500);
  QelNonLinearTransfoSurface* const surface =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
          ->CreateNonLinearTransfoSurface(roll, factory->CreatePlane(QelMathPlane()));
  QelPLine* const line =
      factory->CreatePLine(surface->CreateParam(0, 0), surface->CreateParam(60, 0), surface);
  // The line reaches 60, farther than either end set below, so it is the surface that cuts it. The
  // edge is built once, before both changes, and has to look up its end when it is asked.
  const QelEdgeCurve* const edge = Merge(*factory, line, nullptr);
  for (const double end : {50, 40}) {
    surface->SetMaxLimits(QelSurLimits(-10, -10, end, 10, surface->GetParamReference()));
    ExpectEnds(edge->GetLimits(), 0, end);
  }
}

TEST_F(QelEdgeCurveTest, BoxesOfArcsAreThoseOfTheEdge) {
  QelCurve* const a = CreateStraight(0, 5, 0, 10, 0, 1, 0);
  QelEdgeCurve* const edge = Merge(*factory, a, nullptr);
  ExpectLimits(edge, 0, 5);
  // The ends come in the wrong order, and 9 lies past the present end at 5. The edge takes them
  // sorted, as 0 to 9, and the box of its arc has to grow along to x = 9.
  edge->SetLimits(Limits(edge, 9, 0));
  ExpectLimits(edge, 0, 9);
  EXPECT_NEAR(edge->GetInternalBoundingBox(1).GetHigh().GetX(), 9, 0.01);
  // Parameters of one curve mean nothing on another, so these limits are passed over without an
  // error and 0 to 9 stays.
  edge->SetLimits(Limits(CreateStraight(0, 10), 1, 2));  // of another curve
  ExpectLimits(edge, 0, 9);
}

TEST_F(QelEdgeCurveTest, CoversAPartOfItsCurves) {
  const QelCurve* const circle = factory->CreateCircle(10, QelMathPlane());
  const QelCurve* const other = factory->CreateCircle(10, QelMathPlane());
  // The map ties only the stretch from start to end of the two circles. This makes the edge an
  // arc, down to its greatest limits, although both curves below it are closed.
  const auto createArc = [&](double start, double end) {
    QelLinearMapX map(circle, Limits(circle, start, end), other, Limits(other, start, end), 0, 1);
    QelMapX* maps[] = {&map};
    return factory->CreateMergedCurve(1, maps, 0);
  };
  // Parameters on this circle are lengths along it, so a quarter of 2 * pi * 10 is 5 * pi.
  const double quarter = 5 * QelPI;
  const QelEdgeCurve* const first = createArc(0, quarter);
  ExpectEnds(first->GetMaxLimits(), 0, quarter);
  ExpectEnds(first->GetInternalMaxLimits(1), 0, quarter);
  EXPECT_FALSE(first->IsClosed());
  // Turned over, the circles lie on themselves, but an arc does so only when its ends change places.
  const QelMathTransformation turnOver(QelPI, QelMathLine({0, 0, 0}, QelMathVector(1, 0, 0)));
  EXPECT_TRUE(circle->IsInvariant(turnOver));
  EXPECT_FALSE(first->IsInvariant(turnOver));
  // The half turn takes y to -y. The first arc, from (10, 0) to (0, 10), lands on the quarter
  // below the x axis. This one runs from (0, 10) over (-10, 0) to (0, -10), so its ends change
  // places and it covers itself.
  EXPECT_TRUE(createArc(quarter, 3 * quarter)->IsInvariant(turnOver));
}

TEST_F(QelEdgeCurveTest, TakesItsOwnMaps) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 20, 0, 0.5);
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
  // The edge gets back the map that it has just handed out. Replacing has to finish reading the
  // new map before it gives up the former one, because here they can be the same object.
  edge->SetMapX(edge->GetMapX(b));
  ExpectEquivalent(edge, a, 3, b, 6);
  // Both places get the same curve now. It is kept once, so the walk ends right after a.
  edge->Set(a, a);
  ExpectEquivalent(edge, edge, 3, a, 3);
  EXPECT_EQ(edge->Next(a), nullptr);
  // This map starts from b, while the reference curve is a. It is refused, and the definition
  // stays as it was.
  const QelLinearMapX ofAnother(b, b->GetLimits(), a, a->GetLimits(), 0, 1);
  EXPECT_EQ(ErrorCodeOf([&] { edge->SetMapX(&ofAnother); }), 0x20019u);
  EXPECT_EQ(edge->GetRefCurve(), a);
}

// What stands on the edge has parameters of that curve.
TEST_F(QelEdgeCurveTest, KeepsItsReferenceCurveWhenItGetsItsOwnCurvesAgain) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10);
  QelCrvLimits onA = a->GetLimits(), onB = b->GetLimits();
  QelIntCurve* const cut = factory->CreateIntCurve(a, b);
  // From here on the edges get their curves with b in front, and limits change places along with
  // them. The curve that was the reference before still belongs to the edge, so it has to keep
  // that part in spite of the new order.
  cut->Set(b, a);
  QelSimCurve* const similar = factory->CreateSimCurve({a, b}, {&onA, &onB}, {1, 1}, 0);
  similar->Set({b, a}, {&onB, &onA}, {1, 1}, 0);
  QelMergedCurve *const merged = Merge(*factory, a, b), *const byCouples = Merge(*factory, a, b);
  merged->Set(b, onB, a, onA);
  QelMathSetOfPointsND couples(2);
  // Each couple holds a parameter on b and the one on a that goes with it: 0 with 0 and 10 with
  // 10.
  for (const double t : {0, 10}) {
    const double couple[] = {t, t};
    couples.AddPoint(couple);
  }
  byCouples->SetWithPointsBuffer(b, onB, a, onA, couples, 0);
  for (const QelEdgeCurve* const edge : std::initializer_list<QelEdgeCurve*>{cut, similar, merged, byCouples})
    EXPECT_EQ(edge->GetRefCurve(), a) << edge->IsA();
}

TEST_F(QelEdgeCurveTest, FindsCurvesThatRunAgainstEachOther) {
  const QelSurParam start(0, 0, nullptr), end(7, 3, nullptr);
  QelPLine* const there = factory->CreatePLine(start, end, factory->CreatePlane(QelMathPlane()));
  QelPLine* const back = factory->CreatePLine(end, start, factory->CreatePlane(QelMathPlane()));
  // Nothing tells the edge that one line starts where the other ends. Matched start to start, they
  // would be the square root of 49 + 9, about 7.6, apart at their ends, so a gap near 0 shows that
  // the direction was found.
  const QelIntCurve* const edge = factory->CreateIntCurve(there, back);
  EXPECT_EQ(edge->GetRelativeOrientation(back), -1);
  EXPECT_LT(edge->GetMaxGap(), 1e-9);
}

TEST_F(QelEdgeCurveTest, MovesItsLocksToANewReferenceCurve) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10),
                   *const c = CreateStraight(0, 10);
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
  edge->Lock();
  edge->Lock();
  // c takes over as the reference curve, and the two locks set through the edge go along: a has
  // none left and c has 2.
  edge->Set(c, b);
  EXPECT_EQ(LocksOf(a), 0);
  EXPECT_EQ(LocksOf(c), 2);
  const QelTestReports reports;
  // The first two calls undo the two locks. The third has nothing left to undo: it is reported
  // once, although edge and c are both concerned, and neither count falls below 0.
  for (int i = 0; i < 3; ++i) edge->Unlock();
  EXPECT_EQ(LocksOf(c), 0);
  EXPECT_EQ(LocksOf(edge), 0);
  EXPECT_EQ(reports.GetTexts(), std::vector<std::string>{"TooMuch_Unlock"});
}

TEST_F(QelEdgeCurveTest, NeverContainsItself) {
  QelCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10);
  QelMergedCurve* const inner = Merge(*factory, a, b);
  QelMergedCurve* const outer = Merge(*factory, inner, b);
  // inner would hold itself directly in the first round and by way of outer in the second. Such a
  // ring would leave a walk through the nested curves without an end, so it is refused in either
  // place.
  for (QelCurve* const curve : {static_cast<QelCurve*>(inner), static_cast<QelCurve*>(outer)}) {
    EXPECT_EQ(ErrorCodeOf([&] { inner->Set(curve, {}, b, {}); }), 0x20008u);
    EXPECT_EQ(ErrorCodeOf([&] { inner->Set(b, {}, curve, {}); }), 0x20008u);
  }
  // The refused calls leave nothing half done: inner still has its former curves, and outer still
  // finds its way through them.
  EXPECT_EQ(inner->GetRefCurve(), a);
  ExpectEquivalent(outer, a, 3, b, 3);
}

TEST_F(QelEdgeCurveTest, MapsParametersThroughNestedEdgeCurves) {
  QelPCurve* const a = CreateStraight(0, 10);
  QelPCurve* const b = CreateStraight(0, 20, 0, 0.5);
  QelPCurve* const c = CreateStraight(0, 10, 10, -1);
  QelPCurve* const d = CreateStraight(0, 10, 0, 1);
  // One place has a different parameter on each curve. At x = 3 it is 3 on a, 6 on b, 7 on c and 3
  // on d. inner counts as b does, while outer and edge count as a does.
  QelEdgeCurve* const inner = Merge(*factory, b, c);
  QelEdgeCurve* const outer = Merge(*factory, a, inner);
  QelEdgeCurve* const edge = Merge(*factory, outer, d);
  ExpectEquivalent(edge, a, 3, c, 7);
  ExpectEquivalent(edge, c, 7, d, 3);
  ExpectEquivalent(edge, b, 6, c, 7);
  ExpectEquivalent(edge, inner, 6, edge, 3);
  ExpectEquivalent(edge, b, 25, b, 25);  // only its own edge curve knows its range
  // inner knows that b runs from 0 to 20 and cuts 25 down to 20.
  ExpectEquivalent(inner, b, 25, b, 20);
  // 12 lies past the end of c at 10. It is cut to 10, which is x = 0 and so 0 on d.
  ExpectEquivalent(edge, c, 12, d, 0);
  EXPECT_EQ(edge->GetRelativeOrientation(c), -1);
  EXPECT_TRUE(edge->IsContaining(c));
  EXPECT_FALSE(inner->IsContaining(a));
  QelCrvParam result;
  EXPECT_EQ(ErrorCodeOf([&] { inner->GetEquivalentPoint(a->CreateParam(1), a, b, result); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] { inner->GetEquivalentParam(0, nullptr, nullptr, result); }), 0x20005u);
  EXPECT_EQ(ErrorCodeOf([&] { inner->GetEquivalentParam(1, nullptr, nullptr, result); }), 0x20001u);
  // The approximate call tells of a foreign curve by its return value, where GetEquivalentPoint
  // above raises an error.
  EXPECT_EQ(inner->GetApproximateEquivalentPoint(a->CreateParam(1), a, b, 1e-3, result), 0x80004005);
  EXPECT_EQ(edge->GetApproximateEquivalentPoint(a->CreateParam(3), a, c, 1e-3, result), 0);
  EXPECT_NEAR(result.GetParam(), 7, 1e-12);

  // For each of the 49 pairs, a curve with itself included, the map has to agree with the direct
  // answer. A map asked for with two curves belongs to the caller, hence the unique_ptr.
  const QelCurve* const curves[] = {a, b, c, d, inner, outer, edge};
  for (const QelCurve* const from : curves) {
    for (const QelCurve* const to : curves) {
      const std::unique_ptr<QelMapX> map(edge->GetMapX(from, to));
      ASSERT_NE(map, nullptr);
      const QelCrvParam param = edge->GetEquivalentPoint(a->CreateParam(3), a, from);
      map->GetEquivalentParam(from, param, result);
      EXPECT_NEAR(result.GetParam(), edge->GetEquivalentPoint(param, from, to).GetParam(), 1e-12);
    }
  }
}

TEST_F(QelEdgeCurveTest, WalksThroughSharedCurvesOnce) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10),
                   *const c = CreateStraight(0, 10);
  QelEdgeCurve* const first = factory->CreateIntCurve(a, b);
  QelEdgeCurve* const second = factory->CreateIntCurve(b, c);
  const QelEdgeCurve* const edge = Merge(*factory, first, second);
  std::vector<const QelCurve*> through, direct;
  // Both walks begin and end with null. NextThru goes down into nested edge curves and names b
  // once, though first and second both hold it, while Next stays with the curves given to the edge
  // itself.
  for (const QelCurve* curve = edge->NextThru(nullptr); curve; curve = edge->NextThru(curve))
    through.push_back(curve);
  for (const QelCurve* curve = edge->Next(nullptr); curve; curve = edge->Next(curve)) direct.push_back(curve);
  EXPECT_EQ(through, (std::vector<const QelCurve*>{a, b, c}));
  EXPECT_EQ(direct, (std::vector<const QelCurve*>{first, second}));
  EXPECT_EQ(edge->NextOnSupport(nullptr, b->GetSupport()), b);
  EXPECT_EQ(edge->NextOnSupport(b, b->GetSupport()), nullptr);
  // The answers follow when a nested edge curve changes.
  static_cast<QelIntCurve*>(second)->Set(c, a);
  // second holds c and a now, so it is a that occurs twice. It counts at its first place, which
  // leaves c as the last one.
  EXPECT_EQ(edge->NextThru(b), c);
  EXPECT_EQ(edge->NextThru(c), nullptr);
}

TEST_F(QelEdgeCurveTest, OutlivesTheModelOfANestedEdgeCurve) {
  QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  const auto createLine = [](QelGeoFactory& model) {
    return model.CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(10, 0, nullptr),
                             model.CreatePlane(QelMathPlane()));
  };
  QelPLine *const own = createLine(*factory), *const a = createLine(*other), *const b = createLine(*other);
  // own lies in the model of the fixture and the nested edge in another one, so this merged curve
  // reaches across two models.
  const QelEdgeCurve* const edge = Merge(*factory, own, other->CreateIntCurve(a, b));
  EXPECT_EQ(edge->NextThru(own), a);
  other.reset();
  // With the other model gone, the walk still comes to an object in the place of a, but one that
  // says it is null. The calls below, which need a real curve, are refused.
  const auto* const gone = static_cast<const QelPCurve*>(edge->NextThru(own));
  EXPECT_TRUE(gone->IsNull());
  EXPECT_EQ(ErrorCodeOf([&] { (void)edge->GetEquivalentPoint(own->CreateParam(3), own, gone); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] { (void)edge->GetRelativeOrientation(gone); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] { (void)edge->GetSharpness(gone, gone, nullptr, nullptr); }), 0x20001u);
  // The reference curve lies in the model that is left, so evaluating the edge still works.
  ExpectPoint(edge, 3, {3, 0, 0});
}

TEST_F(QelEdgeCurveTest, FindsAPointAtTheSeam) {
  QelCircle* const circle = factory->CreateCircle(10, QelMathPlane());
  QelPCircle* const onPlane = factory->CreatePCircle(10, QelSurParam(0, 0, nullptr), 0, 2 * QelPI,
                                                     factory->CreatePlane(QelMathPlane()));
  QelCylinder* const cylinder = factory->CreateCylinder(QelMathAxis(), 10, -5, 5, 0, 2 * QelPI);
  QelPLine* const onCylinder =
      factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(20 * QelPI, 0, nullptr), cylinder);
  QelEdgeCurve* const edge = Merge(*factory, circle, onPlane);
  const QelLinearMapX map(circle, circle->GetLimits(), onCylinder, onCylinder->GetLimits(), 0, 1);
  edge->SetMapX(&map);
  const QelCurve* const curves[] = {onPlane, onCylinder};
  // The circle is 20 * pi long. One point lies 0.0004 past its seam and the other 0.0003 before
  // it.
  const QelCrvParam params[] = {onPlane->CreateParam(0.0004),
                                onCylinder->CreateParam(onCylinder->GetEndLimit().GetParam() - 0.0003)};
  QelCrvParam result;
  double length;
  EXPECT_EQ(edge->Compare(2, curves, params, result, &length), QelEdgeCurveClose);
  // The way across the seam is 0.0004 + 0.0003 long, and its middle is at (0.0004 - 0.0003) / 2 =
  // 0.00005. A plain mean of the two parameters would be close to 10 * pi, on the far side of the
  // circle.
  EXPECT_NEAR(length, 0.0007, 1e-9);
  EXPECT_NEAR(result.GetParam(), 0.00005, 1e-9);
  EXPECT_TRUE(edge->IsClosed());
}

TEST_F(QelEdgeCurveTest, FollowsCurvesThatBecameShorter) {
  QelCurve* const reference = CreateStraight(0, 10);
  QelPCurveEquation* const b = CreateStraight(0, 10, 10, -1);
  QelCurve* const c = CreateStraight(100, 110, -100);
  QelCurve* const d = CreateStraight(0, 10);
  QelEdgeCurve* const edge = Merge(*factory, reference, d);
  // b runs backwards and c counts from 100, so x = 3 is 7 on b and 103 on c.
  for (const QelCurve* const curve : {static_cast<const QelCurve*>(b), static_cast<const QelCurve*>(c)}) {
    const QelLinearMapX map(reference, reference->GetLimits(), curve, curve->GetLimits(), 0,
                            curve == b ? -1 : 1);
    edge->SetMapX(&map);
  }
  const double u[] = {10, -1}, v = 0;
  const QelMathPolynomX pu(1, u), pv(0, &v);
  // b now stops at 8, which is x = 2. The part common to the curves shrinks to x from 2 to 10, and
  // that is 102 to 110 on c.
  b->Set(&pu, &pv, 0, 8, 0, 8, b->GetSupport());
  edge->SetLimits(Limits(edge, 0, 1));
  // The maps are brought in line with the shorter b here. The limits of 0 to 1 lie wholly outside
  // 2 to 10, and cutting them would leave nothing, so the edge takes its full range.
  edge->UpdateMapX();
  ExpectRange(edge, b, 0, 8);
  ExpectRange(edge, c, 102, 110);
  ExpectRange(edge, d, 2, 10);
  ExpectEnds(edge->GetMaxLimits(), 2, 10);
  ExpectLimits(edge, 2, 10);  // nothing of the former ones is left
}

TEST_F(QelEdgeCurveTest, FindsParametersOnTheCurveThatCan) {
  QelPCurve* const a = CreateStraight(0, 10);  // can't tell
  QelPLine* const b = factory->CreatePLine(QelSurParam(10, 0, nullptr), QelSurParam(0, 0, nullptr),
                                           factory->CreatePlane(QelMathPlane()));
  QelEdgeCurve* const edge = factory->CreateIntCurve(a, b);
  ASSERT_EQ(edge->GetRefCurve(), a);
  QelCrvParam param = edge->CreateParam(1);
  // The line b starts at x = 10 and finds 7 for this point, which its map turns into 3 on a. param
  // comes in as 1, so a call that left it alone would show.
  EXPECT_EQ(edge->GetParam({3, 0, 0}, param), QelSolutionOne);
  EXPECT_NEAR(param.GetParam(), 3, 1e-12);
  EXPECT_EQ(edge->GetParam({30, 0, 0}, param), QelSolutionNone);
  EXPECT_NEAR(param.GetParam(), 3, 1e-12);
  // Where no curve of the edge can tell, the question is refused, which differs from the answer
  // that there is no solution.
  EXPECT_EQ(ErrorCodeOf([&] {
              (void)Merge(*factory, a, CreateStraight(0, 10))->GetParam({3, 0, 0}, param);
            }),
            0x20008u);
}

TEST_F(QelEdgeCurveTest, ProjectsOntoAPlaneThatHoldsItAlready) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 20, 0, 0.5);
  const QelEdgeCurve* const edge = factory->CreateIntCurve(a, b);
  auto* const plane = static_cast<QelPlane*>(b->GetSupport());
  const QelSetOfCrvParams params(1, edge->CreateParam(3));
  QelSetOfCrvParams projected;
  QelPCurve* result = nullptr;
  const unsigned before = GetCount();
  // b lies on this plane already, but the caller still gets a curve of its own: exactly one new
  // object, and not b. The given parameter comes back as one of the new curve and fits only that.
  EXPECT_EQ(edge->CreateProjection(plane, result, const_cast<QelSetOfCrvParams*>(&params), &projected),
            QelProjectionDone);
  ASSERT_NE(result, nullptr);
  EXPECT_EQ(GetCount(), before + 1);
  EXPECT_NE(result, b);
  EXPECT_EQ(result->GetSupport(), plane);
  EXPECT_EQ(projected.GetParamReference(), result->GetParamReference());
  ExpectPoint(result, projected.GetPoint(0).GetParam(), {3, 0, 0});
}

// Not the curves below, which can be longer.
TEST_F(QelEdgeCurveTest, ProjectsThePartBetweenItsLimits) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  const auto createCircle = [&] {
    return factory->CreateCircle(1, QelMathPlane({0, 0, 5}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
  };
  QelEdgeCurve* const edge = Merge(*factory, createCircle(), createCircle());
  // The radius is 1, so parameters are angles. The second round goes from 5 to 7 and passes the
  // seam at about 6.28.
  for (const double start : {0.5, 5.0}) {  // also over the seam
    edge->SetLimits(QelCrvLimits(start, start + 2, edge->GetParamReference()));
    const QelSetOfCrvParams params(1, edge->CreateParam(start + 0.3));
    QelSetOfCrvParams projected;
    QelPCurve* result = nullptr;
    EXPECT_EQ(edge->CreateProjection(plane, result, const_cast<QelSetOfCrvParams*>(&params), &projected),
              QelProjectionDone);
    ASSERT_NE(result, nullptr);
    const auto [low, high] = result->GetLimits().GetExtremities();
    ExpectPoint(result, low, {std::cos(start), std::sin(start), 0});
    // The rest of the circle has the same two ends, so only a place between them shows that the
    // right part was taken.
    ExpectPoint(result, 0.5 * (low + high), {std::cos(start + 1), std::sin(start + 1), 0});
    ExpectPoint(result, projected.GetPoint(0).GetParam(), {std::cos(start + 0.3), std::sin(start + 0.3), 0});
  }
}

}  // namespace
