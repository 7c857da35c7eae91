/*
 * Exercises curves that are computed from a reference curve by a definition: its image under an
 * affine transformation, and offsets of profiles of tabulated and revolved surfaces. Create passes
 * a definition to the protected factory. PointsOf samples a curve before a change, and
 * ExpectImages compares the samples with the curve afterwards, which shows both what moved and
 * what stayed. Much of the code concerns moving objects singly or together, where an affine image
 * adapts its own transformation and an offset depends on its profile. The rest covers limits,
 * locks, long chains and null input.
 */
#include <gtest/gtest.h>

#include <initializer_list>
#include <string>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

QelProcCurve* Create(QelGeoFactory& factory, QelProcCurveDef* definition) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateProcCurve(definition);
}

// The three vectors differ in length and the determinant is -0.494, so this is no similarity and
// it also reverses orientation. An ellipse can't follow it as an ellipse, which is what the cases
// on moving in place rely on.
const QelMathTransformation kShear(QelMath3x3Matrix(QelMathVector(0.5, 0, 0.1), QelMathVector(0.2, 1, 0),
                                                    QelMathVector(0, 0.3, -1)),
                                   QelMathVector(1, -2, 3));

// An open arc of an ellipse, from 0.3 to 4 in its natural parameter. Its tightest radius is (size
// / 3)^2 / (size / 2), about 0.22 size, well above the offsets of size / 10 used below.
QelCurve* CreateProfile(QelGeoFactory& factory, const QelMathPlane& plane, double size) {
  return factory.CreateEllipse(size / 2, size / 3, plane, 0.3, 4);
}

TEST(QelProcCurveKvoTest, AffineImagesAreCurves) {
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        return Create(factory, new QelProcLinearTransfoDef(CreateProfile(factory, plane, size), kShear));
      },
      {.findsParams = false});
}

TEST(QelProcCurveKvoTest, OffsetsOfTabulatedProfilesAreCurves) {
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelMathVector u, v;
        plane.GetDirections(u, v);
        // The direction leans from the plane's normal towards u, so the offset does not simply
        // stay in the plane of the profile.
        return Create(factory, new QelProcOffsetTabProfileDef(CreateProfile(factory, plane, size),
                                                              3 * (u ^ v) + u, size / 10, 0, size));
      },
      {.findsParams = false});
}

TEST(QelProcCurveKvoTest, OffsetsOfRevolutionProfilesAreCurves) {
  for (const double lean : {0.0, 0.3}) {  // with and without a plane of the profile
    QelCheckCurves(
        [lean](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          QelMathVector u, v;
          plane.GetDirections(u, v);
          const QelMathAxis axis(plane.GetOrigin() + size * u, v, u ^ v, v + lean * u);
          // A zero vector stands for a profile that is given without a plane; otherwise the
          // plane's normal is passed. The offset is negative here and positive for the tabulated
          // profile, so both signs occur.
          const QelMathVector vector = lean == 0 ? (u ^ v) : QelMathVector();
          return Create(factory, new QelProcOffsetRevolProfileDef(CreateProfile(factory, plane, size), axis,
                                                                  vector, -size / 10, 0, size));
        },
        {.findsParams = false});
  }
}

// Each case gets a model of its own, owned by the factory member, so objects and locks of one case
// can't reach another.
class QelProcCurveTest : public testing::Test {
 protected:
  // The tolerance grows with the distance from the origin, since rounding does so too: a point at
  // (0, 0, 1000) may be off by about 1e-9.
  static void ExpectAt(const QelCurve& curve, const QelCrvParam& param, const QelMathPoint& expected) {
    EXPECT_LE(curve.EvalPoint(param).DistanceTo(expected), 1e-12 * (1 + expected.DistanceTo(QelMathO)))
        << param.GetParam();
  }
  // Points of a curve between its current limits.
  static std::vector<QelMathPoint> PointsOf(const QelCurve& curve) {
    // The eleven samples are taken at tenths of the current range and not at fixed parameters. Two
    // curves can thus be compared point by point even if their parameters differ by a scale, as
    // those of a helix do after it has grown.
    std::vector<QelMathPoint> points;
    for (int i = 0; i <= 10; ++i) {
      QelCrvParam param;
      param.SetParam(i / 10.0, curve.GetLimits());
      points.push_back(curve.EvalPoint(param));
    }
    return points;
  }
  // The points must come from PointsOf before the change, as they are matched by index. An empty
  // motion is the identity and states that the curve stayed where it was.
  static void ExpectImages(const QelMathTransformation& motion, const std::vector<QelMathPoint>& points,
                           const QelCurve& curve) {
    const std::vector<QelMathPoint> images = PointsOf(curve);
    for (std::size_t i = 0; i < points.size(); ++i)
      EXPECT_LE((motion * points[i]).DistanceTo(images[i]), 1e-11) << i;
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelProcCurveTest, OffsetsFollowTheirProfile) {
  QelEllipse* const ellipse = factory->CreateEllipse(40, 25, QelMathPlane());
  QelProcCurve* const offset =
      Create(*factory, new QelProcOffsetTabProfileDef(ellipse, QelMathVector(0, 0, 1), 3, 0, 1));
  // The quarter is known as a natural parameter, pi / 2, and has to be turned into a parameter of
  // the curve before the offset can be evaluated with it.
  QelCrvParam start, quarter;
  ellipse->GetParamFromNaturalParam(0, start);
  ellipse->GetParamFromNaturalParam(QelPI / 2, quarter);
  // The offset goes along tangent x direction: at the start (0, 1, 0) x (0, 0, 1) = (1, 0, 0), so
  // 40 becomes 43. At the quarter 25 becomes 28 in y.
  ExpectAt(*offset, start, {43, 0, 0});
  ExpectAt(*offset, quarter, {0, 28, 0});
  EXPECT_NEAR(offset->GetBoundingBox().GetHigh().GetY(), 28, 0.1);
  // Changing the ellipse must show in the offset without touching it: 30 + 3 = 33. The box was
  // already asked for once, so a remembered one would still end at 28.
  ellipse->SetMinorAxis(30);
  ExpectAt(*offset, quarter, {0, 33, 0});
  EXPECT_NEAR(offset->GetBoundingBox().GetHigh().GetY(), 33, 0.1);

  // Moving the offset takes its profile along: the quarter turn brings (43, 0, 0) to (0, 43, 0),
  // and the ellipse's start from (40, 0, 0) to (0, 40, 0).
  offset->ApplyTransformation(
      QelMathTransformation(QelPI / 2, QelMathLine(QelMathO, QelMathVector(0, 0, 1))));
  ExpectAt(*offset, start, {0, 43, 0});
  ExpectAt(*ellipse, start, {0, 40, 0});

  // Endless ones stay so in a larger model, at both ends.
  QelLine* const line = factory->CreateLine(QelMathO, QelMathI);
  const QelFactoryOwner larger(QelCreateKvoContainer(QelScaleLarge, 1.0));
  QelCloneManager copies(larger.get(), QelDeepDuplicate);
  const auto* const endless = static_cast<const QelCurve*>(copies.ReadImage(
      Create(*factory, new QelProcOffsetTabProfileDef(line, QelMathVector(0, 0, 1), 3, 0, 1))));
  const auto [low, high] = endless->GetLimits().GetExtremities();
  // The copied limits must be the infinite of the larger model, and not the number that was the
  // end in the smaller one.
  EXPECT_EQ(low, -larger->GetInfinite());
  EXPECT_EQ(high, larger->GetInfinite());
}

// What starts or ends at rest has no first derivative there; the offset goes on to the end all the same.
TEST_F(QelProcCurveTest, OffsetsReachEndsAtRest) {
  QelMathSetOfPointsNDWithVectors points(3);
  // Both end tangents are zero vectors, so at 0 and 1 the first derivative gives no direction for
  // tangent x direction, and it has to be found in another way.
  const double from[3] = {0, 0, 0}, to[3] = {10, 0, 0}, rest[3] = {0, 0, 0}, params[2] = {0, 1};
  points.AddPoint(from, rest);
  points.AddPoint(to, rest);
  QelCurve* const curve = factory->CreateSplineCurve(&points, params);
  const QelProcCurve* const offset =
      Create(*factory, new QelProcOffsetTabProfileDef(curve, QelMathVector(0, 0, 1), 2, 0, 1));
  // The curve runs along x, and (1, 0, 0) x (0, 0, 1) = (0, -1, 0), so an offset of 2 lies at y =
  // -2. The motion is symmetric, hence x = 5 at the middle parameter.
  ExpectAt(*offset, offset->GetStartLimit(), {0, -2, 0});
  ExpectAt(*offset, offset->CreateParam(0.5), {5, -2, 0});
  ExpectAt(*offset, offset->GetEndLimit(), {10, -2, 0});
  EXPECT_LE(offset->GetBoundingBox().GetLow().GetY(), -2);

  // This line is parallel to the direction, so the cross product vanishes everywhere and there is
  // no side to go to. The curve can still be made; it is the evaluation that fails.
  QelCurve* const line = factory->CreateLine(QelMathPoint(0, 0, 1), QelMathPoint(0, 0, 5));
  const QelProcCurve* const none =
      Create(*factory, new QelProcOffsetTabProfileDef(line, QelMathVector(0, 0, 1), 2, 0, 1));
  EXPECT_EQ(ErrorCodeOf([&] { none->EvalPoint(none->GetStartLimit()); }), 0x20008u);
}

// The parameters of a helix grow with it, and those of its image along with them.
TEST_F(QelProcCurveTest, ScaledTogetherWithTheReference) {
  QelHelix* const helix = factory->CreateHelix(QelMathLine(QelMathO, QelMathVector(0, 0, 1)), {8, 0, 0}, 0,
                                               10 * QelPI, 3, -1, 0.5);
  QelProcCurve* const sheared = Create(*factory, new QelProcLinearTransfoDef(helix, kShear));
  // Sampled before any move: the same points serve for the copies and for the move in place
  // further down.
  const std::vector<QelMathPoint> points = PointsOf(*sheared), ofHelix = PointsOf(*helix);
  // If the helix gives twice * p, the image lands on twice * kShear * p only if its own
  // transformation becomes twice * kShear * twice^-1. Keeping kShear would put it elsewhere, since
  // the two do not commute here.
  const QelMathTransformation twice(QelMathPoint(1, 2, 3), 2.0);

  const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
  QelTransfoManager copies(twice, target.get(), QelMovedCopies);
  copies.Add(helix, nullptr);
  copies.Add(sheared, nullptr);
  copies.Run();
  ExpectImages(twice, points, *QelCast<QelCurve>(copies.ReadImage(sheared)));
  ExpectImages(twice, ofHelix, *QelCast<QelCurve>(copies.ReadImage(helix)));
  // The copied image must stand on the copied helix, so that the two stay linked in the target
  // model and do not reach back into the first one.
  EXPECT_EQ(QelCast<QelProcCurve>(copies.ReadImage(sheared))->GetCurve(), copies.ReadImage(helix));

  QelTransfoManager inPlace(twice, nullptr, QelMovedInPlace);
  // The image is added before its helix this time, the other way round than for the copies. The
  // order must not matter, and the image must not be scaled twice.
  inPlace.Add(sheared, nullptr);
  inPlace.Add(helix, nullptr);
  inPlace.Run();
  ExpectImages(twice, points, *sheared);
  ExpectImages(twice, ofHelix, *helix);
  // The parameter is radius times angle. It ended at 8 * 10 pi = 80 pi, and with the radius
  // doubled to 16 it ends at 160 pi.
  EXPECT_NEAR(sheared->GetEndLimit().GetParam(), 160 * QelPI, 1e-9);
}

// An affine image goes where its reference can't, or mustn't.
TEST_F(QelProcCurveTest, AffineImagesMoveAlone) {
  QelEllipse* const ellipse = factory->CreateEllipse(40, 25, QelMathPlane());
  QelProcCurve* const image = Create(*factory, new QelProcLinearTransfoDef(ellipse, kShear));
  QelProcCurve* const offset =
      Create(*factory, new QelProcOffsetTabProfileDef(ellipse, QelMathVector(0, 0, 1), 3, 0, 1));
  const std::vector<QelMathPoint> points = PointsOf(*image), ofEllipse = PointsOf(*ellipse);
  // An ellipse can't be sheared in place, so the image takes the shear into its own transformation
  // and leaves the ellipse alone.
  image->ApplyTransformation(kShear);
  ExpectImages(kShear, points, *image);
  ExpectImages({}, ofEllipse, *ellipse);

  const QelMathTransformation shift(QelMathVector(5, 0, 0));
  const auto moveAlone = [&](QelProcCurve* curve) {
    QelTransfoManager manager(shift, nullptr, QelMovedInPlace);
    // Adding the ellipse with itself as its image tells the manager that it stays, even though the
    // shift alone would be possible for it.
    manager.Add(ellipse, ellipse);
    manager.Add(curve, nullptr);
    manager.Run();
  };
  moveAlone(image);
  // The points were sampled before the first shear, so both motions are applied to them: the shear
  // first, then the shift.
  ExpectImages(shift * kShear, points, *image);
  EXPECT_EQ(image->GetCurve(), ellipse);
  ExpectImages({}, ofEllipse, *ellipse);
  // An offset has no transformation of its own to take up the shift, so with its profile held in
  // place it is refused.
  EXPECT_EQ(ErrorCodeOf([&] { moveAlone(offset); }), 0x20008u);

  // When the offset refuses, the image goes back, whether the ellipse was told to stay or left behind.
  for (const bool isTold : {true, false}) {
    // The image is added before the offset, so it may have moved already by the time the offset
    // refuses. It must be found again at the place it had before this run.
    QelTransfoManager both(isTold ? shift : kShear, nullptr, QelMovedInPlace);
    if (isTold) both.Add(ellipse, ellipse);
    both.Add(image, nullptr);
    both.Add(offset, nullptr);
    EXPECT_EQ(ErrorCodeOf([&] { both.Run(); }), 0x20008u);
    ExpectImages(shift * kShear, points, *image);
    ExpectImages({}, ofEllipse, *ellipse);
  }
  // The offset refuses the shear in place also when it is moved directly, because neither it nor
  // its ellipse can take such a shape.
  EXPECT_EQ(ErrorCodeOf([&] { offset->ApplyTransformation(kShear); }), 0x20008u);

  // A sheared copy of the offset is an affine image of it.
  QelTransfoManager copies(kShear, factory.get(), QelMovedCopies);
  const auto* const copy = QelCast<QelProcCurve>(copies.ReadImage(offset));
  ASSERT_NE(copy, nullptr);
  // The copy is not an offset any more: its reference is the old offset, and the shear is its
  // transformation. This works because the copy is made in the same factory.
  EXPECT_EQ(copy->GetCurve(), offset);
  ExpectImages(kShear, PointsOf(*offset), *copy);
  QelKvoOutput output(3);
  QelDump(copy, output);
  EXPECT_NE(output.GetText().find("ProcCurveType = Linear transformation of a curve\n"), std::string::npos);
}

// What stays behind must not move for another reason.
TEST_F(QelProcCurveTest, AffineImagesMoveWithOthers) {
  const auto shear = [](std::initializer_list<QelIKvoObject*> objects) {
    // Objects are added in the order given, and a null image leaves it to the manager to move
    // them.
    QelTransfoManager manager(kShear, nullptr, QelMovedInPlace);
    for (const QelIKvoObject* object : objects) manager.Add(object, nullptr);
    manager.Run();
  };
  QelMathSetOfPointsND nodes(3);
  const double params[3] = {0, 1, 2};
  // The nodes are (0, 0, 3), (1, 1, 2) and (2, 4, 1). A spline can take the shear itself, unlike
  // the ellipse below.
  for (const double t : params) nodes.AddPoint(std::vector{t, t * t, 3 - t}.data());
  QelCurve* const spline = factory->CreateSplineCurve(&nodes, 0, 1, 2, params);
  QelProcCurve* const image = Create(*factory, new QelProcLinearTransfoDef(spline, kShear));
  QelProcCurve* const onImage = Create(*factory, new QelProcLinearTransfoDef(image, kShear));
  const std::vector<QelMathPoint> ofSpline = PointsOf(*spline), points = PointsOf(*onImage);
  // The curve in the middle of the chain is not named. The outer image depends on it and through
  // it on the spline, yet it must move exactly once: a further shear passed up the chain would
  // spoil the comparison.
  shear({onImage, spline});
  ExpectImages(kShear, ofSpline, *spline);
  ExpectImages(kShear, points, *onImage);

  QelEllipse* const ellipse = factory->CreateEllipse(40, 25, QelMathPlane());
  QelProcCurve* const ofEllipse = Create(*factory, new QelProcLinearTransfoDef(ellipse, kShear));
  QelPointOnCurve* const point = factory->CreatePointOnCurve(ellipse->CreateParam(7.0), ellipse);
  const std::vector<QelMathPoint> before = PointsOf(*ofEllipse), stays = PointsOf(*ellipse);
  const QelMathPoint place = point->GetMathPoint();
  // Both objects stand on the ellipse, which is not asked to move and couldn't be sheared. The
  // point must nevertheless arrive at its sheared place, while the ellipse stays.
  shear({ofEllipse, point});
  ExpectImages(kShear, before, *ofEllipse);
  ExpectImages({}, stays, *ellipse);
  EXPECT_LE(point->GetMathPoint().DistanceTo(kShear * place), 1e-11);
}

// Copies, records and evaluation go down the chain; what would be too deep for them isn't made.
TEST_F(QelProcCurveTest, ChainsHaveALengthThatEverythingCopesWith) {
  const QelMathTransformation up(QelMathVector(0, 0, 1));
  QelCurve* curve = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
  // Each link lifts the curve by 1. A thousand links can be made, and the next one is refused when
  // it is created, not later when it is evaluated or saved.
  for (int i = 0; i < 1000; ++i) curve = Create(*factory, new QelProcLinearTransfoDef(curve, up));
  EXPECT_EQ(ErrorCodeOf([&] { Create(*factory, new QelProcLinearTransfoDef(curve, up)); }), 0x20009u);

  // The full chain goes through a duplicate of the whole model and then a clone into a third one,
  // so both ways of copying have to descend all of its links.
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  QelCurve* const copy = QelCast<QelCurve>(loaded->FindObjectFromTag(curve->GetTag()));
  ASSERT_NE(copy, nullptr);
  const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
  QelCloneManager manager(target.get(), QelDuplicate);
  // The line starts at (0, 0, 0), and a thousand steps of 1 bring it to z = 1000. A link lost or
  // repeated on the way would show there.
  ExpectAt(*QelCast<QelCurve>(manager.ReadImage(copy)), copy->GetStartLimit(), {0, 0, 1000});
}

TEST_F(QelProcCurveTest, LimitsAndLocksAreThoseOfTheReference) {
  QelLine* const line = factory->CreateLine(QelMathPoint(-5, 0, 0), QelMathPoint(5, 0, 0));
  QelEllipse* const ellipse = factory->CreateEllipse(40, 25, QelMathPlane());
  QelProcCurve* const curve = Create(*factory, new QelProcLinearTransfoDef(line, kShear));
  // The image has the parameters of its line, -5 to 5, and not lengths of its own, even though the
  // shear changes the length.
  EXPECT_EQ(curve->GetStartLimit().GetParam(), -5);
  EXPECT_EQ(curve->GetEndLimit().GetParam(), 5);
  EXPECT_EQ(curve->GetParamReference(), line->GetParamReference());

  QelProcCurve* const closed = Create(*factory, new QelProcLinearTransfoDef(ellipse, kShear));
  const double end = closed->GetMaxLimits().GetHigh().GetParam();
  const auto setLimits = [&](double from, double to) {
    return ErrorCodeOf([&] { closed->SetLimits(QelCrvLimits(from, to, closed->GetParamReference())); });
  };
  // The image is held to its greatest limits even though the ellipse is closed: -0.5 does not wrap
  // round the seam. A reversed range is refused as well, and after these refusals the end is still
  // the old one.
  EXPECT_EQ(setLimits(-0.5, 5), 0x20009u);
  EXPECT_EQ(setLimits(2, 1), 0x20009u);
  EXPECT_EQ(setLimits(1, end + 1), 0x20009u);
  EXPECT_DOUBLE_EQ(closed->GetEndLimit().GetParam(), end);
  EXPECT_EQ(setLimits(1, 2), 0u);
  EXPECT_EQ(closed->GetEndLimit().GetParam(), 2);

  // An edge on whole circles can be cut over their seam.
  const auto createCircle = [&] { return factory->CreateCircle(1, QelMathPlane()); };
  QelCurve *const one = createCircle(), *const two = createCircle();
  QelCurve* const edge = factory->CreateMergedCurve(one, one->GetLimits(), two, two->GetLimits());
  // 5 to 7 crosses the seam of a unit circle at 2 pi, about 6.28.
  edge->SetLimits(QelCrvLimits(5, 7, edge->GetParamReference()));
  QelProcCurve* const overSeam = Create(*factory, new QelProcLinearTransfoDef(edge, kShear));
  // Setting the limits to what they already are must work, so the check may not compare them with
  // a single turn from 0 to 2 pi.
  overSeam->SetLimits(overSeam->GetLimits());
  EXPECT_EQ(overSeam->GetStartLimit().GetParam(), 5);
  EXPECT_EQ(overSeam->GetEndLimit().GetParam(), 7);

  const auto locksOf = [](const QelCurve* locked) {
    int count = 0;
    locked->GetImplKvo()->IsLocked(&count);
    return count;
  };
  // Locks are passed on and counted: two on the image are two on its ellipse.
  closed->Lock();
  closed->Lock();
  EXPECT_EQ(locksOf(ellipse), 2);
  closed->Unlock();
  EXPECT_EQ(locksOf(ellipse), 1);
  // One lock is still held when the image is removed. It has to be given back then, or the ellipse
  // would stay locked with nobody left to unlock it.
  factory->Remove(closed, QelRemoveAlone);
  EXPECT_EQ(locksOf(ellipse), 0);
}

TEST_F(QelProcCurveTest, EndsWithItsReference) {
  QelMathSetOfPointsND nodes(3);
  const double params[3] = {0, 1, 2};
  for (const double t : params) nodes.AddPoint(std::vector{t, t * t, 3 - t}.data());
  auto* const spline = QelCast<QelSplineCurve>(factory->CreateSplineCurve(&nodes, 0, 1, 2, params));
  const QelProcCurve* const image = Create(*factory, new QelProcLinearTransfoDef(spline, kShear));
  // The third point moves from parameter 2 to 1.5. The image is not touched itself, but its end
  // must follow.
  spline->SetParameter(3, 1.5);
  EXPECT_EQ(image->GetEndLimit().GetParam(), 1.5);

  // Taken over from a smaller model: what reached its end reaches the end again, as it does on the line.
  QelLine* const line = factory->CreateLine(QelMathO, QelMathDirection(1, 0, 0));
  QelProcCurve* const ofLine = Create(*factory, new QelProcLinearTransfoDef(line, kShear));
  // The lower limit is set to -100, the very size passed to ReframeDesignLimits below, while 40
  // lies inside it.
  ofLine->SetLimits(QelCrvLimits(-100, 40, line->GetParamReference()));
  ofLine->GetImplKvo()->ReframeDesignLimits(100, nullptr);
  // -100 counted as the end of the smaller model, so it becomes the end of this one. 40 was an
  // ordinary limit and stays.
  EXPECT_EQ(ofLine->GetStartLimit().GetParam(), -factory->GetInfinite());
  EXPECT_EQ(ofLine->GetEndLimit().GetParam(), 40);
}

TEST_F(QelProcCurveTest, DefinitionsNeedACurve) {
  // A definition without a curve and a missing definition give the same error code, so neither
  // gets as far as making a curve.
  EXPECT_EQ(ErrorCodeOf([&] { Create(*factory, new QelProcLinearTransfoDef(nullptr)); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] { Create(*factory, nullptr); }), 0x20001u);
}

}  // namespace
