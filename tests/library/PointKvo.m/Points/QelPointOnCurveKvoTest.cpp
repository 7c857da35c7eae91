/*
 * Checks points that are defined by a curve and a parameter on it, and so have no coordinates of
 * their own. A place is computed from the curve, hence a change of the curve must show in the
 * point's place and stamp. Parameters are pairs of an arc number and a local value counted from
 * the start of that arc, and copies, motions and cleaning of arcs must keep the pair meaningful.
 * Managers for motion, cloning and queries carry points and curves together; record and dump tests
 * use the implementation object directly.
 */
#include "library/PointKvo.m/Points/QelPointOnCurveKvo.h"

#include <array>
#include <cmath>
#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "library/PointKvo.m/Points/QelPointTest.h"
#include "library/QelGeometryChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelPointOnCurveKvoTest : public QelPointTest {
 protected:
  // Takes a parameter of the whole curve; the curve finds the arc.
  QelPointOnCurve* CreateOn(QelCurve* curve, double t) {
    return factory->CreatePointOnCurve(curve->CreateParam(t), curve);
  }
  // Names the arc explicitly, which matters at a knot, where two arcs meet at one global value.
  QelPointOnCurve* CreateOn(QelCurve* curve, double local, int arc) {
    return factory->CreatePointOnCurve(QelCrvParam(local, arc, curve->GetParamReference()), curve);
  }
  // Two arcs, from 0 to 0.1 and on to 1.
  QelSplineCurve* CreateSpline() {
    QelMathSetOfPointsND points(3);
    for (const auto& row : {std::array{0.0, 0.0, 0.0}, {10.0, 0.0, 5.0}, {20.0, 30.0, 0.0}}) {
      points.AddPoint(row.data());
    }
    const double params[] = {0, 0.1, 1};
    return factory->CreateSplineCurve(&points, 0, 1, 2, params);
  }
  // Compares exactly, as local value and arc must be carried over and not recomputed. The
  // reference must be that of the point's present curve.
  static void ExpectParam(const QelPointOnCurve* point, double local, int arc) {
    EXPECT_EQ(point->GetParam().GetLocalParam(), local);
    EXPECT_EQ(point->GetParam().GetArcNumber(), arc);
    EXPECT_EQ(point->GetParam().GetParamReference(), point->GetCurve()->GetParamReference());
  }
};

TEST_F(QelPointOnCurveKvoTest, FollowsItsCurveAlsoAfterLoading) {
  // On radius 2 the parameter pi stands for the angle pi / 2, hence (0, 2, 0).
  const QelPointOnCurve* const point = CreateOn(factory->CreateCircle(2, QelMathPlane(), 0, 3), QelPI);
  QelCheckRecordAndDump(*factory, *point);
  // Duplicated before the loop changes the first model, so both models start from radius 2.
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  for (QelGeoFactory* const model : {factory.get(), loaded.get()}) {
    const auto* const here = QelCast<QelPointOnCurve>(model->FindObjectFromTag(point->GetTag()));
    ASSERT_NE(here, nullptr);
    auto* const circle = QelCast<QelCircle>(here->GetCurve());
    ASSERT_NE(circle, nullptr);
    ExpectAt(here, {0, 2, 0}, 1e-15);
    const unsigned before = StampOf(here);
    // The point goes to (0, 4, 0): its angle is kept, not its distance along the circle.
    circle->SetRadius(4);
    ExpectAt(here, {0, 4, 0}, 1e-15);
    EXPECT_GT(StampOf(here), before);
    circle->ApplyTransformation(QelMathTransformation(QelMathVector(5, 0, 0)));
    ExpectAt(here, {5, 4, 0}, 1e-15);
    circle->SetLimits(QelCrvLimits(0, 1, circle->GetParamReference()));  // cuts the point's place off
    ExpectAt(here, {5, 4, 0}, 1e-15);
  }
}

TEST_F(QelPointOnCurveKvoTest, SettersTellOfRealChangesOnly) {
  QelLine* const line = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
  QelLine* const other = factory->CreateLine(QelMathPoint(0, 7, 0), QelMathPoint(10, 7, 0));
  QelPointOnCurve* const point = CreateOn(line, 1);
  unsigned stamp = StampOf(point);
  // Setting the same parameter, the same curve or no curve leaves place and stamp as they are.
  point->SetParam(line->CreateParam(1.0));
  point->SetCurve(line);
  point->SetCurve(nullptr);
  for (const double refused : {std::numeric_limits<double>::quiet_NaN(), HUGE_VAL}) {
    EXPECT_EQ(ErrorCodeOf([&] { point->SetParam(QelCrvParam(refused, nullptr)); }), 0x20008u);
  }
  // The parameter of this line is counted from its middle, so 1 lies at x = 5 + 1.
  ExpectAt(point, {6, 0, 0});
  EXPECT_EQ(StampOf(point), stamp);

  point->SetParam(line->CreateParam(2.0));
  ExpectAt(point, {7, 0, 0});
  // A real change raises the stamp by exactly one.
  EXPECT_EQ(StampOf(point), ++stamp);
  point->SetCurve(other);
  ExpectAt(point, {7, 7, 0});
  EXPECT_EQ(StampOf(point), ++stamp);
  // The point must have let go of its former curve, or this change would still reach its stamp.
  line->SetOrigin(QelMathPoint(100, 100, 100));  // no longer its curve
  EXPECT_EQ(StampOf(point), stamp);

  QelSplineCurve* const spline = CreateSpline();
  point->SetCurve(spline);
  // Points of the spline count from 1, so the third is its end.
  const QelMathPoint end = spline->GetPoint(3);
  point->SetParam(spline->GetEndLimit());
  ExpectAt(point, end, 1e-13);
  // With two arcs, number 3 is refused by the setter as well as at creation, and the point stays
  // at the end.
  EXPECT_EQ(ErrorCodeOf([&] { point->SetParam(QelCrvParam(0, 3, nullptr)); }), 0x20006u);
  EXPECT_EQ(ErrorCodeOf([&] { CreateOn(spline, 0, 3); }), 0x20006u);
  ExpectAt(point, end, 1e-13);
}

// Parameters come from anywhere; the curve that they were made for may go.
TEST_F(QelPointOnCurveKvoTest, KeepsNoReferenceOfAnotherCurve) {
  QelFactoryOwner elsewhere(QelCreateKvoContainer(0, 1.0));
  const auto createLine = [&] {
    return elsewhere->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
  };
  QelCurve* const passing = CreateSpline();
  // The parameter refers to the spline while the point gets a line. Both ways to hand over such a
  // parameter are covered: at creation here, through the setter below.
  QelPointOnCurve* const created = factory->CreatePointOnCurve(passing->CreateParam(0.05), createLine());
  QelPointOnCurve* const set = CreateOn(createLine(), 1);
  set->SetParam(passing->CreateParam(0.05));
  // With the spline gone, a reference kept to it would lead nowhere. The points must have taken
  // the reference of their own line, keeping the value 0.05, at x = 5 + 0.05.
  factory->Remove(passing, QelRemoveAlone);
  for (const QelPointOnCurve* const point : {created, set}) {
    ExpectParam(point, 0.05, 1);
    ExpectAt(point, {5.05, 0, 0}, 1e-15);
  }
  // Nor of its own, when that goes with its factory.
  elsewhere.reset();
  // The point is in the fixture's factory and outlives its line. It still knows its parameter, and
  // its box is empty because there is no place to enclose.
  EXPECT_EQ(created->GetParam().GetParam(), 0.05);
  EXPECT_TRUE(created->GetBoundingBox().IsEmpty());
}

TEST_F(QelPointOnCurveKvoTest, ScaledCopiesTakeTheirCurvesAlong) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  // The copies are the point and its curve; a line on a plane brings the plane as a third.
  const struct {
    const char* name;
    QelCurve* curve;
    double t;
    unsigned copies;  // of the point and of what it needs
  } cases[] = {
      {"circle", factory->CreateCircle(1, QelMathPlane(), 0, QelPI), QelPI / 2, 2},
      {"spline", CreateSpline(), 0.3, 2},
      {"line on a plane", factory->CreatePLine(QelSurParam(1, 2, nullptr), QelSurParam(1, 9, nullptr), plane),
       5, 3},
  };
  for (const auto& c : cases) {
    const QelPointOnCurve* const point = CreateOn(c.curve, c.t);
    for (const double factor : {1.0, 3.0}) {
      SCOPED_TRACE(std::string(c.name) + (factor == 1 ? ", same parameters" : ", scaled parameters"));
      const unsigned before = GetCount();
      QelTransfoManager manager(QelMathTransformation(QelMathO, 3), factory.get(), QelMovedCopies);
      // Decides how a scaling by 3 acts on parameters: either the value stays, or it grows with
      // the curve, as 0.3 to 0.9 on the spline. The place is the same in both cases.
      manager.SetIsoSimilitudeFixed(factor != 1);
      manager.Add(point, nullptr);
      manager.Run();
      EXPECT_EQ(GetCount(), before + c.copies);
      const auto* const copy = QelCast<QelPointOnCurve>(manager.ReadImage(point));
      ASSERT_NE(copy, nullptr);
      // The copy must sit on the image that the manager gives for the curve, not on a second copy.
      EXPECT_EQ(copy->GetCurve(), manager.ReadImage(c.curve));
      EXPECT_NEAR(copy->GetParam().GetParam(), factor * c.t, 1e-15);
      ExpectAt(copy, QelMathO + 3 * (point->GetMathPoint() - QelMathO), 1e-13);
    }
  }
}

TEST_F(QelPointOnCurveKvoTest, CopiesStayOnTheirArc) {
  QelSplineCurve* const spline = CreateSpline();
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  // The first two pairs are the same place. Going through the global value 0.1 could turn one into
  // the other, so the arc is compared too.
  for (const auto& [local, arc] : {std::pair{0.1, 1}, {0.0, 2}, {0.2, 2}}) {
    const QelPointOnCurve* const point = CreateOn(spline, local, arc);
    // Within the same factory the copy shares the spline; in another factory the spline has to be
    // copied as well.
    QelCloneManager sharing(factory.get(), QelDuplicate), copying(other.get(), QelDuplicate);
    const auto* const neighbour = QelCast<QelPointOnCurve>(sharing.ReadImage(point));
    const auto* const copy = QelCast<QelPointOnCurve>(copying.ReadImage(point));
    ASSERT_TRUE(neighbour && copy);
    ExpectParam(neighbour, local, arc);
    ExpectParam(copy, local, arc);
    EXPECT_EQ(neighbour->GetCurve(), spline);
    EXPECT_NE(copy->GetCurve(), spline);
  }
  // On a curve with other knots the value counts, unless the caller wants the place.
  const QelPointOnCurve* const point = CreateOn(spline, 0.2, 2);
  for (const bool keeps : {false, true}) {
    // The image has its middle knot at 0.25 instead of 0.1. Keeping the local 0.2 on arc 2 gives
    // 0.25 + 0.2 = 0.45; keeping the value gives 0.1 + 0.2 = 0.3.
    QelSplineCurve* const image = CreateSpline();
    image->SetParameter(2, 0.25);
    QelCloneManager manager(factory.get(), QelDuplicate);
    manager.SetKeepsParameters(keeps);
    // Given beforehand, so that the manager uses this image rather than make its own copy.
    manager.Add(spline, image);
    const auto* const copy = QelCast<QelPointOnCurve>(manager.ReadImage(point));
    ASSERT_NE(copy, nullptr);
    EXPECT_NEAR(copy->GetParam().GetParam(), keeps ? 0.45 : 0.3, 1e-15);
  }
}

// The curve goes with the point that alone uses it; otherwise a copy of it does.
TEST_F(QelPointOnCurveKvoTest, MovesWithoutTheOthersOnItsCurve) {
  const QelMathTransformation up(QelMathVector(0, 0, 5));
  QelSplineCurve* const spline = CreateSpline();
  QelPointOnCurve* const moved = CreateOn(spline, 0.1, 1);
  // The second point of the spline is its knot, where the point sits. It is read before the
  // motion, as the spline moves too.
  const QelMathPoint place = spline->GetPoint(2);
  moved->ApplyTransformation(up);
  EXPECT_EQ(moved->GetCurve(), spline);
  ExpectAt(moved, up * place, 1e-14);

  // Created after the first motion, so it starts one step up and must stay there. As a second user
  // of the spline it forces the next motion to work on a copy.
  const QelPointOnCurve* const staying = CreateOn(spline, 0.1, 1);
  moved->ApplyTransformation(up);
  EXPECT_NE(moved->GetCurve(), spline);
  ExpectParam(moved, 0.1, 1);
  ExpectAt(moved, up * (up * place), 1e-14);
  ExpectAt(staying, up * place, 1e-14);
}

// The parameter of a helix is a length, and grows with it.
TEST_F(QelPointOnCurveKvoTest, GrowsWithAHelix) {
  const QelMathTransformation doubled(QelMathPoint(1, 2, 3), 2);
  QelHelix* const helix = factory->CreateHelix(QelMathLine(QelMathPoint(0, 0, 0), QelMathVector(0, 0, 1)),
                                               QelMathPoint(5, 0, 0), 0, 20, 3, 1, 0);
  QelPointOnCurve* const point = CreateOn(helix, 40);
  const QelMathPoint place = point->GetMathPoint();
  point->ApplyTransformation(doubled);
  EXPECT_EQ(point->GetCurve(), helix);
  // Twice the size means twice the length, so 40 becomes 80.
  EXPECT_EQ(point->GetParam().GetParam(), 80);
  ExpectAt(point, doubled * place, 1e-13);
  // Moving the helix alone would leave 80 on a curve twice as long, half as far along its turns.
  // The motion is refused and the point keeps its place.
  EXPECT_EQ(ErrorCodeOf([&] { helix->ApplyTransformation(doubled); }), 0x20008u);  // it would slide
  ExpectAt(point, doubled * place, 1e-13);
}

TEST_F(QelPointOnCurveKvoTest, HoldsItsCurve) {
  QelCircle* const circle = factory->CreateCircle(1, QelMathPlane());
  QelPointOnCurve* const point = CreateOn(circle, 0);
  // These handles are still asked after the objects have been removed from the factory.
  const QelPtr<QelCircle> heldCircle(circle);
  const QelPtr<QelPointOnCurve> heldPoint(point);
  // The point still uses the circle, so removing it has no effect on the place. Once the point
  // goes too, nothing holds the circle and the factory is empty.
  factory->Remove(circle, QelRemoveAlone);
  ExpectAt(point, {1, 0, 0});
  factory->Remove(point, QelRemoveAlone);
  EXPECT_TRUE(heldCircle->IsNull() && heldPoint->IsNull());
  // A curve that has been removed is refused as the support of a new point.
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreatePointOnCurve(QelCrvParam(), heldCircle.Get()); }), 0x20001u);
  EXPECT_EQ(GetCount(), 0u);
}

TEST_F(QelPointOnCurveKvoTest, IsConfusedWhenItsCurveIsToo) {
  const QelMathTransformation shift(QelMathVector(0, 0, 5));
  QelCircle* const circle = factory->CreateCircle(1, QelMathPlane());
  // The tangent touches the circle at (1, 0, 0), which is also its middle, so both points have the
  // same place.
  QelLine* const tangent = factory->CreateLine(QelMathPoint(1, -1, 0), QelMathPoint(1, 1, 0));
  QelTransfoManager manager(shift, factory.get(), QelMovedCopies);
  const QelPointOnCurve* const onCircle = CreateOn(circle, 0);
  const QelPointOnCurve* const onTangent = CreateOn(tangent, 0);
  auto* const copy = QelCast<QelPointOnCurve>(manager.ReadImage(onCircle));
  EXPECT_TRUE(manager.AreConfused(onCircle, copy));
  // The same place is not enough: the curves differ, so the points do too.
  EXPECT_FALSE(manager.AreConfused(onTangent, copy));
}

TEST_F(QelPointOnCurveKvoTest, QueriesReachTheCurve) {
  QelCircle* const circle = factory->CreateCircle(1, QelMathPlane());
  QelListPtrQelIKvoObject points;
  // Appended in falling order, so the recorded limits 1 to 2 must come from comparing the
  // parameters and not from their order.
  points.Append(CreateOn(circle, 2));
  points.Append(CreateOn(circle, 1));
  QelKvoQueryManager manager;
  manager.Run(points);
  QelCrvLimits used;
  ASSERT_TRUE(manager.GetRecordedCurveLimits(circle, used));
  EXPECT_EQ(used, QelCrvLimits(1, 2, circle->GetParamReference()));
}

TEST_F(QelPointOnCurveKvoTest, FollowsTheNumbersOfArcs) {
  QelSplineCurve* const spline = CreateSpline();
  const QelPointOnCurve* const point = CreateOn(spline, 0.2, 2);
  QelKvoObject& object = *point->GetImplKvo();
  QelListPtrQelIKvoObject sensitive;
  // The point reports the curve whose arc numbers it depends on.
  EXPECT_EQ(object.IsIndexOffsetSensitive(sensitive), 1);
  ASSERT_EQ(sensitive.Size(), 1);
  EXPECT_EQ(sensitive[1], spline);
  // An offset for a curve that the point does not use must leave it alone. For its own curve, arc
  // 2 becomes arc 1 and the local value stays.
  object.UpdateAfterCleanNegativeOffsets(factory->CreateCircle(1, QelMathPlane()), -1);
  ExpectParam(point, 0.2, 2);
  object.UpdateAfterCleanNegativeOffsets(spline, -1);
  ExpectParam(point, 0.2, 1);
}

// A curve on a surface loses the arcs that nobody asks for.
TEST_F(QelPointOnCurveKvoTest, StaysAtTheNearestEndWhenItsArcIsCutOff) {
  // Equal steps of 10 with tangents of 10 make u = 10 * t on every arc, so 0.3 and 2.7 lie at u =
  // 3 and u = 27.
  const double params[] = {0, 1, 2, 3}, tangent[] = {10, 0};
  QelMathSetOfPointsNDWithVectors points(2);
  for (const double u : {0.0, 10.0, 20.0, 30.0}) points.AddPoint(std::array{u, 0.0}.data(), tangent);
  QelPSpline* const curve = factory->CreatePSpline(&points, params, factory->CreatePlane(QelMathPlane()));
  const QelPointOnCurve *const first = CreateOn(curve, 0.3), *const last = CreateOn(curve, 2.7);
  curve->SetLimits(QelCrvLimits(1, 2, curve->GetParamReference()));
  // The limits alone were set before; this run drops the arcs outside them. The points lose their
  // arcs and go to the ends of what remains, u = 10 and u = 20.
  QelKvoQueryManager().Run({curve});
  ExpectAt(first, {10, 0, 0}, 1e-14);
  ExpectAt(last, {20, 0, 0}, 1e-14);
  // Arc 1 is gone, and its number is not passed on to an arc that remains.
  EXPECT_EQ(ErrorCodeOf([&] { CreateOn(curve, 0.3, 1); }), 0x20006u);
}

TEST_F(QelPointOnCurveKvoTest, RefusesRecordsWithoutCurve) {
  QelPointOnCurve* const point = CreateOn(factory->CreateCircle(1, QelMathPlane()), 0);
  // Writes the record of the point and reads it back into the same point. The curve is taken from
  // the links, so other links put the point on another curve.
  const auto read = [&](std::initializer_list<QelIKvoObject*> linked) {
    QelKvoStream out;
    point->GetImplKvo()->Stream(out);
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    QelKvoStream in(bytes.data(), bytes.size());
    QelListPtrQelIKvoObject links;
    for (QelIKvoObject* const link : linked) links.Append(link);
    point->GetImplKvo()->UnStream(links, in);
  };
  read({factory->CreateCircle(3, QelMathPlane())});
  ExpectAt(point, {3, 0, 0});
  // Missing links and a link that is no curve both throw, and the point stays on the circle of
  // radius 3 from the good read.
  EXPECT_THROW(read({}), QelGeoObIntError);
  EXPECT_THROW(read({factory->CreatePlane(QelMathPlane())}), QelGeoObIntError);
  ExpectAt(point, {3, 0, 0});
}

TEST_F(QelPointOnCurveKvoTest, DumpsItsPlace) {
  QelPointOnCurve* const point =
      CreateOn(factory->CreateLine(QelMathPoint(-1, 0, 1e-4), QelMathPoint(1, 0, 1e-4)), 1.23456);
  // Three digits apply to the place: 1.23456 becomes 1.235, and 1e-4 becomes 0. The parameter is
  // printed unrounded.
  QelKvoOutput output(3);
  point->GetImplKvo()->Dump(output);
  EXPECT_EQ(output.GetText(),
            " Dump Point on Curve Values :\n"
            " ____________________________\n"
            " Parameter is : ( GlobalParam=1.23456 ) ( ArcNumber=1, LocalParam=1.23456 )\n"
            " Supporting curve is QelLine 1\n"
            " Geometric location : ( x=1.235, y=0, z=0 )\n");
}

}  // namespace
