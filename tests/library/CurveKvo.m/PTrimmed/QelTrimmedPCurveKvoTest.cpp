/*
 * Exercises a curve that is a stretch of another curve on a surface, bounded by parameters of that
 * reference. It has current limits inside greatest limits, and shortening the greatest ones
 * reaches the curves and points that stand on it. The fixture supplies a plane and a circle, and
 * Trim cuts parts from a reference on that plane. The cases go from finding parameters and
 * changing limits to saving models in which a part has lost its ground, and on to stretching and
 * mirroring a part together with its reference or apart from it.
 */
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelTransfoManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/PCurves/QelTestUVCubics.h"
#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelProcSurfaceLinear2D.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTestSupport.h"

namespace {

class QelTrimmedPCurveKvoTest : public QelClassTest {
 protected:
  // The bounds are given in the reference's own parameters and carry its parameter reference, so a
  // part has no parameters of its own that start at 0.
  QelTrimmedPCurve* Trim(QelPCurve* reference, double low, double high) {
    return factory->CreateTrimmedPCurve(plane, reference, {low, high, reference->GetParamReference()});
  }
  static QelCrvLimits Limits(const QelCurve* curve, double low, double high) {
    return {low, high, curve->GetParamReference()};
  }

  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelPCircle* const circle = factory->CreatePCircle(10, {3, 4, nullptr}, 0, Qel2PI, plane);
};

TEST_F(QelTrimmedPCurveKvoTest, IsAPCurve) {
  QelCheckPCurves([](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
    const auto [u0, v0, u1, v1] = room.GetExtremities();
    QelPLine* const line = made.CreatePLine({u0, v0, nullptr}, {u1, v1, nullptr}, support);
    const auto [low, high] = line->GetLimits().GetExtremities();
    // The part leaves out a tenth of the line at the start and a fifth at the end, so both of its
    // ends lie inside the line.
    return made.CreateTrimmedPCurve(
        support, line, {0.9 * low + 0.1 * high, 0.2 * low + 0.8 * high, line->GetParamReference()});
  });
}

TEST_F(QelTrimmedPCurveKvoTest, FindsItsEnds) {
  for (int i = 0; i < 200; ++i) {
    // The first part runs from -20 to -19.7 and the last from 29.75 to 69.85, so the parts get
    // longer while they travel round the circle.
    const double low = 0.25 * i - 20, high = low + 0.3 + 0.2 * i;  // also over the seam of the circle
    const QelPCurve* const part = Trim(circle, low, high);
    for (const double end : {low, high}) {
      QelCrvParam found;
      // The parameter found must be the one within the part's own range. Over the seam the circle
      // has another parameter for the same point, and that one would fail the comparison with the
      // end.
      ASSERT_EQ(part->GetParam(part->EvalPoint(part->CreateParam(end)), found), QelSolutionOne) << i;
      EXPECT_NEAR(found.GetParam(), end, 1e-9) << i;
    }
  }
  QelCrvParam found;
  // The point at 3 lies on the circle but beyond the part from 1 to 2, so the part must not report
  // it.
  EXPECT_EQ(Trim(circle, 1, 2)->GetParamUV(circle->EvalPointUV(circle->CreateParam(3)), found),
            QelSolutionNone);
}

TEST_F(QelTrimmedPCurveKvoTest, EndsAtItsGreatestLimits) {
  QelTrimmedPCurve* const part = Trim(circle, 10, 40);
  // Evaluation and limits are held to the greatest limits of 10 to 40: 41 lies above them and 9
  // below, and both are refused with the same code.
  EXPECT_EQ(ErrorCodeOf([&] { part->EvalPoint(part->CreateParam(41)); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { part->SetLimits(Limits(part, 9, 20)); }), 0x20009u);
  part->SetLimits(Limits(part, 15, 30));
  // The greatest limits may grow beyond the 40 given at creation. The current ones are only cut to
  // fit: 15 to 30 becomes 20 to 30.
  part->SetMaxLimits(Limits(part, 20, 60));
  ExpectLimits(part, 20, 30);
  ExpectEnds(part->GetMaxLimits(), 20, 60);
  // 0 to 10 shares nothing with the current 20 to 30, so nothing is left to cut and the current
  // limits become the whole new range. An empty range such as 3 to 3 is refused.
  part->SetMaxLimits(Limits(part, 0, 10));
  ExpectLimits(part, 0, 10);
  EXPECT_EQ(ErrorCodeOf([&] { part->SetMaxLimits(Limits(part, 3, 3)); }), 0x20009u);
  EXPECT_EQ(part->GetReference(), circle);
}

// Nothing that stands on it reaches beyond its end, and it keeps what a point or a curve can't do without.
TEST_F(QelTrimmedPCurveKvoTest, GetsShorterWithWhatStandsOnIt) {
  QelTrimmedPCurve *const part = Trim(circle, 0, 10), *const other = Trim(circle, 0, 10);
  QelGeoFactoryProtected& inner = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  // The users are a part of the part, an intersection curve over it and a bent image of it. Each
  // takes its range from it in another way.
  const std::vector<QelCurve*> users = {
      Trim(part, 1, 9), factory->CreateIntCurve(part, other),
      inner.CreateNonLinearTransfoPCurve(part, 0, 0, new QelMathCylindricDeformation2D(50, true), plane)};
  QelPoint* const point = factory->CreatePointOnCurve(part->CreateParam(5), part);
  // The first user ran from 1 to 9 and must now end at 6 as well; the point at 5 still has its
  // place.
  part->SetMaxLimits(Limits(part, 0, 6));
  const auto expectEnds = [&] {
    for (const QelCurve* const user : users) {
      EXPECT_EQ(user->GetLimits().GetHigh().GetParam(), 6) << user->IsA();
      EXPECT_EQ(user->GetMaxLimits().GetHigh().GetParam(), 6) << user->IsA();
      // The end limit itself must still be a parameter that can be evaluated, not just a number
      // that was cut down.
      EXPECT_NO_THROW(user->EvalPoint(user->GetEndLimit())) << user->IsA();
    }
  };
  expectEnds();
  EXPECT_EQ(ErrorCodeOf([&] { part->SetMaxLimits(Limits(part, 0, 4)); }), 0x20009u);  // the point's place
  factory->Remove(point, 0);
  // With the point gone, what stands in the way is the first user. It starts at 1, so an end at
  // 0.5 would leave nothing of it. The refusal must not have shortened the others either, hence
  // the second look at the ends.
  EXPECT_EQ(ErrorCodeOf([&] { part->SetMaxLimits(Limits(part, 0, 0.5)); }), 0x20009u);  // all of the first
  expectEnds();
}

// The line becomes another one, and nothing is left of it where the part was.
TEST_F(QelTrimmedPCurveKvoTest, CanBeSavedWhenItsPartIsGone) {
  QelSurface* const face = QelCreateTestTube(*factory);
  const auto [u0, v0, u1, v1] = face->GetLimits().GetExtremities();
  QelPLine* const line = factory->CreatePLine({u0, v0, nullptr}, {u0, v1, nullptr}, face);
  const double length = v1 - v0;
  QelPCurve* const part = factory->CreateTrimmedPCurve(
      face, line, {v0 + 0.8 * length, v0 + 0.9 * length, line->GetParamReference()});
  // The wall is what makes the part matter when saving: it takes its shape from the part, and the
  // part from the line that changes next.
  const QelSurface* const wall = factory->CreateTabulatedCylinder(part, QelMathDirection(1, 2, 3), 0, 5);
  line->Set({u0, v0, nullptr}, {0.5 * (u0 + u1), v0 + 0.1 * length, nullptr}, face);
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  // The duplicate is searched by tag, and its wall must have exactly the limits of the living one,
  // although the part can no longer be taken from the line.
  EXPECT_TRUE(QelCast<QelSurface>(loaded->FindObjectFromTag(wall->GetTag()))->GetLimits() ==
              wall->GetLimits());
}

// They lie beyond the new end of a wall.
TEST_F(QelTrimmedPCurveKvoTest, CanBeSavedWithEdgesAndSurfacesThatItLeaves) {
  QelPLine* const line = factory->CreatePLine({0, -40, nullptr}, {0, 40, nullptr}, plane);
  QelTrimmedPCurve* const profile = Trim(line, -9, 9);
  QelSurface* const wall = factory->CreateTabulatedCylinder(profile, QelMathDirection(1, 0, 0), 0, 50);
  // The arc, the circle and the rectangle lie on the wall around 5 or 6 in both directions: the
  // arc has its vertex at (6, 5), the circle spans 3 to 7 and the rectangle 4 to 6. They fit while
  // the profile reaches 9.
  const double ends[] = {-0.5, 0.5};
  QelPParabola* const arc = factory->CreatePParabola(
      {QelMathPoint2D(6, 5), QelMathVector2D(1, 0), QelMathVector2D(0, 1)}, 0.5, ends, wall);
  factory->CreateSimCurve({arc}, {nullptr}, {1}, 0);
  QelSurface* const upper = factory->CreateTabulatedCylinder(
      factory->CreatePCircle(2, {5, 5, nullptr}, 0, 3, wall), QelMathDirection(0, 0, 1), 0, 10);
  factory->CreateSimCurve({factory->CreatePLine({2, 2, nullptr}, {2.01, 8, nullptr}, upper)}, {nullptr}, {1},
                          0);
  QelMathTransformation2D turn;
  turn.SetCoef(std::cos(0.1), std::sin(0.1), -std::sin(0.1), std::cos(0.1), 0, 0);
  QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
      ->CreateProcSurface(new QelProcSurfaceLinear2D(wall, turn, {4, 4, 6, 6, nullptr}));
  // The profile now ends at 1, which is below all of these places. The cut has to come after they
  // are made, since they are created on the longer wall.
  profile->SetMaxLimits(Limits(line, -9, 1));
  // The arc is changed once more after the wall has withdrawn from under it, so the model to be
  // saved also holds an edge altered in that state.
  arc->SetNaturalLimits(0, 0.3);
  EXPECT_NO_THROW(QelFactoryOwner(QelDuplicateKvoContainer(factory.get())));
}

TEST_F(QelTrimmedPCurveKvoTest, KeepsItsBoxesWhenItsReferenceIsDivided) {
  // Two nodes at 0 and 6 with unit tangents and no second derivatives give a straight line with u
  // = t and a single arc.
  QelMathSetOfPointsND params(1), points(2), tangents(2), seconds(2);
  for (const double t : {0, 6}) {
    params.AddPoint(&t);
    points.AddPoint(std::array{t, 0.0}.data());
    tangents.AddPoint(std::array{1.0, 0.0}.data());
    seconds.AddPoint(std::array{0.0, 0.0}.data());
  }
  QelPSpline* const line = factory->CreatePSpline(&params, &points, &tangents, &seconds, 0, 1, plane);
  // The part is made while the line still has one arc. A new part of a reference with two arcs is
  // refused, as NeedsAReferenceOfOneArc shows, but an existing part must cope when its reference
  // is divided.
  const QelPCurve* const part = Trim(line, 1, 5);
  const double point[] = {2.5, 0}, tangent[] = {1, 0}, second[] = {0, 0};
  // The inserted point has just the place and derivatives that the line has at 2.5, so the shape
  // stays and only the division into arcs changes.
  EXPECT_TRUE(line->InsertPoint(1, 2.5, point, tangent, second, 0, 1));
  const double borders[] = {1, 2.5, 5};
  for (const int arc : {1, 2}) {
    // The part from 1 to 5 now has arcs from 1 to 2.5 and from 2.5 to 5. Since u = t, the box of
    // an arc ends at the arc's upper parameter, and a box kept from before the division would
    // still reach 5 for the first one.
    ExpectEnds(part->GetInternalMaxLimits(arc), borders[arc - 1], borders[arc]);
    EXPECT_NEAR(part->GetInternalMaxBoundingBox(arc).GetHigh().GetX(), borders[arc], 1e-6);
  }
}

// A stretched circle is an ellipse. A mirror turns the ends around.
TEST_F(QelTrimmedPCurveKvoTest, IsStretchedWithItsReference) {
  QelTrimmedPCurve* const part = Trim(circle, 10, 40);
  part->SetLimits(Limits(part, 15, 30));
  // Counted before each image is made, so that whatever a stretch adds besides the image can be
  // noticed at the end.
  const unsigned count = GetCount();
  for (const double stretch : {2.0, -0.5}) {
    const QelMathTransformation2D map(QelMath2x2Matrix({stretch, 0}, {0, 1}), {1, 2});
    QelPCurve* image = nullptr;
    QelMathTransformation1D params;
    ASSERT_EQ(part->CloneAndTransform2D(&map, nullptr, image, &params), 0);
    const auto expectPart = [&](const QelCrvLimits& limits, double low, double high) {
      // Min and max are needed because the factor -0.5 may map the lower parameter to the upper
      // one.
      const double ends[] = {params.Apply(low), params.Apply(high)};
      ExpectEnds(limits, std::min(ends[0], ends[1]), std::max(ends[0], ends[1]));
    };
    expectPart(image->GetLimits(), 15, 30);
    expectPart(image->GetMaxLimits(), 10, 40);
    // 10 and 40 lie outside the current limits but are the ends of the greatest ones, so the image
    // must be right there too.
    for (const double t : {10.0, 15.0, 27.0, 40.0}) {
      const auto [u, v] = part->EvalPointUV(part->CreateParam(t)).GetParams();
      ExpectPoint(image, params.Apply(t), {stretch * u + 1, v + 2, 0}, 1e-12);
    }
    // The image brings a reference of its own. Removing both has to bring the number of objects
    // back to what it was.
    factory->Remove(image, QelRemoveWithReferences);
    EXPECT_EQ(GetCount(), count);
  }
}

// A mirror turns v about on a cylinder, and not on a plane.
TEST_F(QelTrimmedPCurveKvoTest, IsMirroredBesideItsReference) {
  const QelMathTransformation mirror({{1, 0, 0}, {0, 1, 0}, {0, 0, -1}}, QelMathVector(1, 2, 3));
  QelSurface* const cylinder =
      factory->CreateCylinder(QelMathAxis(QelMathO, QelMathI, QelMathJ, QelMathK), 10, -50, 50, 0, 6);
  // The line lies on the first surface of a pair and the part on the second, so in each case the
  // motion acts differently on the parameters of the two.
  const std::pair<QelSurface*, QelSurface*> cases[] = {{plane, cylinder}, {cylinder, plane}};
  for (const auto& [below, own] : cases) {
    QelPLine* const line = factory->CreatePLine({5, 1, nullptr}, {12, 6, nullptr}, below);
    const QelTrimmedPCurve* const part = factory->CreateTrimmedPCurve(own, line, line->GetLimits());
    const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
    QelTransfoManager manager(mirror, target.get(), QelMovedCopies);
    // ReadImage makes the copy by itself here, without Add and Run before it. The line is copied
    // along into the target model.
    const auto* const copy = static_cast<const QelCurve*>(manager.ReadImage(part));
    ASSERT_TRUE(copy);
    const QelMathPoint place = mirror * part->EvalPoint(part->GetStartLimit());
    EXPECT_LE(copy->EvalPoint(copy->GetStartLimit()).DistanceTo(place), 1e-12);
  }
}

// It would land in a third place.
TEST_F(QelTrimmedPCurveKvoTest, KeepsItsReferenceFromBeingMirroredAlone) {
  QelSurface* const cylinder =
      factory->CreateCylinder(QelMathAxis(QelMathO, QelMathI, QelMathJ, QelMathK), 10, -50, 50, 0, 6);
  QelPLine* const line = factory->CreatePLine({5, 1, nullptr}, {12, 6, nullptr}, cylinder);
  factory->CreateTrimmedPCurve(cylinder, line, line->GetLimits());
  const QelMathTransformation mirror({{1, 0, 0}, {0, 1, 0}, {0, 0, -1}}, QelMathVector(0, 0, 3));
  // Only the line is told to move, while the trimmed curve on it is not, so the call must throw
  // instead of carrying the line away from under the part.
  EXPECT_THROW(line->ApplyTransformation(mirror), QelError);
}

TEST_F(QelTrimmedPCurveKvoTest, IsStretchedInItsOwnModel) {
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  // The line is 5 long (3, 4, 5), so the part from 1 to 4 fits. It belongs to the fixture's
  // factory although its reference lives in the other model.
  QelPCurve* const line =
      other->CreatePLine({0, 0, nullptr}, {3, 4, nullptr}, other->CreatePlane(QelMathPlane()));
  const QelMathTransformation2D map(QelMath2x2Matrix({2, 0}, {0, 1}), {});
  QelPCurve* image = nullptr;
  ASSERT_EQ(Trim(line, 1, 4)->CloneAndTransform2D(&map, nullptr, image, nullptr), 0);
  // The stretched reference must be made where the image is, and not in the model of the old
  // reference.
  EXPECT_EQ(static_cast<QelTrimmedPCurve*>(image)->GetReference()->GetContainer(), image->GetContainer());
}

TEST_F(QelTrimmedPCurveKvoTest, IsNotSavedForOldReaders) {
  const QelKvoObject& part = *Trim(circle, 10, 40)->GetImplKvo();
  // The flag starts as 1 so that the call for 1011 has to clear it. It is then 0, so that the call
  // for 1012 has to set it.
  unsigned char exact = 1;
  EXPECT_EQ(part._IsStreamable(1011, exact), 0);
  EXPECT_EQ(exact, 0);
  EXPECT_EQ(part._IsStreamable(1012, exact), 1);
  EXPECT_EQ(exact, 1);
}

// Global and local parameters differ here.
TEST_F(QelTrimmedPCurveKvoTest, NeedsAReferenceOfOneArc) {
  using Node = TestUVCubics::Node;
  // A node holds its parameter, its place and its tangent. The first two make one arc from 10 to
  // 20, and the third adds another up to 30.
  const Node nodes[] = {{10, {1, 1}, {1, 0}}, {20, {11, 1}, {1, 0}}, {30, {21, 1}, {1, 0}}};
  QelPCurve* const one = TestUVCubics::Create(*factory, plane, {nodes, nodes + 2});
  QelPCurve* const two = TestUVCubics::Create(*factory, plane, {nodes, nodes + 3});
  // 12 to 15 lies wholly within the first arc, and still the reference with two arcs is refused.
  EXPECT_EQ(ErrorCodeOf([&] { Trim(two, 12, 15); }), 0x20009u);
  const QelPCurve* const part = Trim(one, 12, 15);
  ExpectLimits(part, 12, 15);
  // Global parameters count: at 14 the curve is 4 beyond the node at 10, so u = 1 + 4 = 5.
  // Likewise the box starts at 12, where u = 3.
  ExpectPoint(part, 14, {5, 1, 0});
  EXPECT_NEAR(part->GetBoundingBoxUV().GetRangeU().GetLow(), 3, 1e-9);
}

}  // namespace
