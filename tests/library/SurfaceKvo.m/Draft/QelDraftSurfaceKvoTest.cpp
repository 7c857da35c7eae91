/*
 * Tests draft surfaces from creation to storage: a draft is made from a neutral curve or from
 * creation data, then moved, cloned, duplicated with its container or read from a record, and
 * checked again. ExpectDraft measures the geometry itself, comparing rulings and normals with the
 * neutral curve. ExpectDraftFollowsItsLaw takes its expectations from the draft's own data, so it
 * serves equally for an original, a moved image and a loaded duplicate. The fixture supplies
 * curves of different kinds, and their parameters are lengths or numbers of that size, which lets
 * tests share one set of limits.
 */
#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

const QelMathDirection kUp(0, 0, 1);

// The map receives couples of curve and surface parameters and is dropped here, and the two null
// pointers stand for limits and for parameters to be met exactly. Tests that need one of these
// call the factory directly.
QelDraftSurface* CreateDraft(QelGeoFactory& factory, const QelCurve* neutral, double angle, double start,
                             double end, const QelMathDirection& d = kUp) {
  QelMathSetOfPointsND map(2);
  return factory.CreateDraftSurface(neutral, d, angle, start, end, map, nullptr, nullptr);
}

class QelDraftSurfaceKvoTest : public QelClassTest {
 protected:
  QelDraftSurface* Create(const QelCurve* neutral, double angle, double start, double end) {
    return CreateDraft(*factory, neutral, angle, start, end);
  }
  QelCurve* CreateCircle(double end = Qel2PI) { return factory->CreateCircle(30, QelMathPlane(), 0, end); }
  // The knots are the x values, so parameter 20 gives the point (20, 4, 2). The curve bends and
  // climbs at once, so its draft is neither a plane nor a cone.
  QelCurve* CreateFreeCurve() {
    QelMathSetOfPointsND points(3);
    for (const double x : {0, 20, 50, 70}) points.AddPoint(std::array{x, 0.01 * x * x, 0.1 * x}.data());
    const double params[] = {0, 20, 50, 70};
    return factory->CreateSplineCurve(&points, 0, 1, 2, params);
  }
  // Along a parabola, from rest.
  QelCurve* CreateCurveFromRest() {
    QelMathSetOfPointsND params(1), points(3), tangents(3), seconds(3);
    // With x = t * t / 60 the first derivative vanishes at t = 0, and the direction there has to
    // come from the second one. The other derivatives follow from the chain rule: t = 40 gives x =
    // 26.67, dx = 1.333, y = 7.11 and dy = 0.02 * 26.67 * 1.333 = 0.711.
    for (const double t : {0, 15, 40, 60}) {
      const double x = t * t / 60, dx = t / 30, ddx = 1 / 30.;
      params.AddPoint(&t);
      points.AddPoint(std::array{x, 0.01 * x * x, 0.1 * x}.data());
      tangents.AddPoint(std::array{dx, 0.02 * x * dx, 0.1 * dx}.data());
      seconds.AddPoint(std::array{ddx, 0.02 * (dx * dx + x * ddx), 0.1 * ddx}.data());
    }
    return factory->CreateSplineCurve(&params, &points, &tangents, &seconds, 0, 1, 2);
  }
  // Makes new curves at each call, so a test that moves them in place can start afresh by calling
  // again. The set covers a climbing line, closed curves, an open arc, a free curve and one that
  // starts at rest.
  std::vector<QelCurve*> CreateCurves() {
    return {CreateLine(),      CreateCircle(),
            CreateCircle(2),   factory->CreateEllipse(30, 20, QelMathPlane()),
            CreateFreeCurve(), CreateCurveFromRest()};
  }
  // The line is 100 long with direction (0.6, 0, 0.8), which is 36.9 degrees from upright. Drafts
  // against the upward direction therefore exist for angles below that, and their rulings lean
  // along the line as well as across it.
  QelLine* CreateLine() { return factory->CreateLine({0, 0, 0}, QelMathPoint(60, 0, 80)); }
};

// The rulings leave the neutral curve and have the lengths, and every normal makes the angle with the pulling
// direction: seen along the curve, with this one up, a positive angle leans to the right.
void ExpectDraft(const QelDraftSurface* draft, const QelCurve* neutral, const QelMathVector& d, double angle,
                 double start, double end) {
  const double sine = std::sin(angle * QelDegreeToRadian);
  const auto [low, high] = neutral->GetLimits().GetExtremities();
  double from, to;
  // The same ratio is applied to the curve's limits and to this range, so the checks hold only if
  // u runs evenly with the curve's parameter.
  draft->GetNeutralRange(from, to);
  for (const double ratio : {0.0, 0.1, 0.35, 0.6, 1.0}) {
    SCOPED_TRACE(ratio);
    const QelCrvParam place = neutral->CreateParam(low + ratio * (high - low));
    const QelMathPoint foot = neutral->EvalPoint(place);
    const double near = ratio + (ratio < 1 ? 1e-3 : -1e-3);  // curves can be at rest at an end
    const QelMathPoint next = neutral->EvalPoint(neutral->CreateParam(low + near * (high - low)));
    // A short chord stands in for the tangent, which can vanish. Its cross product with d points
    // to the right: for a curve along x and d along z it is (0, -1, 0).
    const QelMathVector right = (near > ratio ? next - foot : foot - next) ^ d;
    const QelPLine* const ruling = draft->CreateRulingPCurve(
        draft->GetContainer(), QelSurParam(from + ratio * (to - from), 0, draft->GetParamReference()));
    // A failed assertion leaves this helper but not the calling test, which goes on with its next
    // draft.
    ASSERT_NE(ruling, nullptr);
    const QelMathPoint first = ruling->EvalPoint(ruling->GetStartLimit());
    const QelMathPoint last = ruling->EvalPoint(ruling->GetEndLimit());
    // Dividing by the wanted length makes this a unit vector exactly when the ruling has that
    // length. Stepping from the foot by start must then reach the first end, so with start = -5
    // the ruling begins 5 behind the neutral curve and crosses it.
    const QelMathVector line = (last - first) / (end - start);
    EXPECT_NEAR(line.Norm(), 1, 1e-6);
    EXPECT_LE((foot + start * line).DistanceTo(first), 1e-4);
    for (const double part : {0.0, 0.5, 1.0}) {
      QelCrvParam along;
      along.SetParam(part, ruling->GetLimits());
      const QelMathDirection normal = draft->EvalNormal(ruling->EvalPointUV(along));
      // A normal may point to either side, so it is first turned to the right of the curve. Its
      // product with d is then the signed sine: 0.0872 for 5 degrees and -0.2079 for -12. Testing
      // three points of a ruling shows that the normal doesn't turn along it.
      EXPECT_NEAR(normal * d * (normal * right < 0 ? -1 : 1), sine, 1e-5);
    }
  }
}

// Returns a snapshot that the caller owns, so a test asks again after it has changed the draft.
// The surfaces and curves it points to belong to the container and outlast it, which lets callers
// take Surface from a temporary. Data of another kind give null.
std::unique_ptr<const QelSimpleDraftSurfaceCreationData> GetData(const QelDraftSurface* draft) {
  return std::unique_ptr<const QelSimpleDraftSurfaceCreationData>(
      dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(draft->GetCreationData()));
}

TEST_F(QelDraftSurfaceKvoTest, IsASurface) {
  // The start is negative and the end positive, so the neutral curve lies inside the surface and
  // not on its border.
  QelCheckSurfaces([](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
    const QelMathPoint end = frame.EvalPoint(size, 0.3 * size);
    return CreateDraft(made, made.CreateLine(frame.GetOrigin(), end), 8, -0.2 * size, 0.5 * size,
                       QelMathDirection(frame.GetNormal()));
  });
  // An arc whose plane is square to the pulling direction gives a cone, which a turn about its
  // axis maps onto itself.
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        return CreateDraft(made, made.CreateCircle(0.5 * size, frame, 0.3, 4), 8, -0.2 * size, 0.5 * size,
                           QelMathDirection(frame.GetNormal()));
      },
      {.invariantMotions = 1});
  // The draft of an ellipse has neither the form of a plane nor that of a cone, so the checks
  // named by these flags are left out for it.
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        return CreateDraft(made, made.CreateEllipse(0.5 * size, 0.3 * size, frame, 0.3, 2), 8, -0.2 * size,
                           0.5 * size, QelMathDirection(frame.GetNormal()));
      },
      {.findsParams = false, .findsMotions = false, .measuresLines = false});
}

TEST_F(QelDraftSurfaceKvoTest, LeansAtTheAngle) {
  for (const QelCurve* const curve : CreateCurves()) {
    for (const double angle : {5.0, -12.0}) {
      SCOPED_TRACE(angle);
      ExpectDraft(Create(curve, angle, 0, 10), curve, kUp, angle, 0, 10);
      ExpectDraft(Create(curve, angle, -5, 10), curve, kUp, angle, -5, 10);
    }
  }
}

// The side to which it leans.
TEST_F(QelDraftSurfaceKvoTest, LeansToTheRightOfTheCurve) {
  const QelDraftSurface* draft = Create(CreateLine(), 5, 0, 10);
  const QelPLine* ruling = draft->CreateStartRulingPCurve(factory.get());
  // At length 10 the ruling drops 10 * cos 5 = 9.96195 and moves sideways by 10 * sin 5 = 0.87156.
  // Because the line climbs, the normal must tilt back to stay square to it, by -4/3 * tan 5 =
  // -0.11665 of that sideways part, which gives x = -0.10167.
  ExpectPoint(ruling, 10, {-0.1016685, -0.8656072, -9.9619470}, 1e-7);
  ruling = draft->CreateEndRulingPCurve(factory.get());
  // The same ruling moved to the line's end at (60, 0, 80): 60 - 0.10167 and 80 - 9.96195.
  ExpectPoint(ruling, 10, {59.8983315, -0.8656072, 70.0380530}, 1e-7);
  for (const double t : {0.0, 10.0})
    EXPECT_TRUE(draft->GetLimits().IsContaining(ruling->EvalPointUV(ruling->CreateParam(t)), 1e-9));

  const QelMathPlane downwards({0, 0, 0}, QelMathI, -QelMathJ);
  const QelCurve* const circles[] = {CreateCircle(), factory->CreateCircle(30, downwards, 0, 2)};
  // The radius changes by 20 * sin 10 = 3.472964, outwards for the first circle and inwards for
  // the second, while both rulings drop by 20 * cos 10 = 19.696155.
  const double radii[] = {33.472964, 26.527036};
  for (int k = 0; k < 2; ++k) {
    draft = Create(circles[k], 10, 0, 20);
    ruling = draft->CreateStartRulingPCurve(factory.get());
    EXPECT_LE(ruling->EvalPoint(ruling->GetStartLimit()).DistanceTo({30, 0, 0}), 1e-9);
    EXPECT_LE(ruling->EvalPoint(ruling->GetEndLimit()).DistanceTo({radii[k], 0, -19.696155}), 1e-6);
  }
}

// Angles and directions in the data follow the motion, and so do lengths.
TEST_F(QelDraftSurfaceKvoTest, LeansAtTheAngleWhenItHasMoved) {
  // The determinant is -2 * (0 * 0 - 2 * 2) = 8, so this motion doubles lengths and keeps
  // handedness. It exchanges y and z, which takes the upward direction to y.
  const QelMathTransformation mirror(QelMath3x3Matrix({-2, 0, 0}, {0, 0, 2}, {0, 2, 0}), {5, 6, 7});
  const QelMathTransformation turn(0.7, QelMathLine({1, 2, 3}, QelMathVector(2, 3, 6)));
  constexpr double start = -5, end = 10;
  // The ratios are 2, 4 and 1. A length of 10 thus becomes 20 or 40, or stays as it is.
  for (const QelMathTransformation& motion : {mirror, mirror * mirror, turn}) {
    double ratio = 1;
    motion.IsSimilitude(&ratio);
    for (const int mode : {0, 1, 2}) {  // copies, copies whose parameters grow, in place
      // The curves are made anew for each motion and mode, because moving in place changes the
      // curves themselves.
      for (QelCurve* const curve : CreateCurves()) {
        SCOPED_TRACE(testing::Message() << curve->IsA() << ", mode " << mode << ", ratio " << ratio);
        QelDraftSurface* const draft = Create(curve, 8, start, end);
        QelTransfoManager manager(motion, factory.get(), mode == 2 ? QelMovedInPlace : QelMovedCopies);
        manager.SetIsoSimilitudeFixed(mode == 1);
        manager.Add(draft, nullptr);
        manager.Add(curve, nullptr);
        manager.Run();
        auto* const moved = static_cast<QelDraftSurface*>(manager.ReadImage(draft));
        const auto* const neutral = static_cast<const QelCurve*>(manager.ReadImage(curve));
        const auto data = GetData(moved);
        const QelMathVector d(data->Direction[0], data->Direction[1], data->Direction[2]);
        // The motion stretches the upward vector by the ratio, and dividing by it leaves the unit
        // vector that the data must hold.
        EXPECT_LE((d - motion * QelMathVector(0, 0, 1) / ratio).Norm(), 1e-13);
        // The angle comes from the moved data and not from the 8 given at first, so its sign has
        // to fit the image of the curve and the image of the direction.
        ExpectDraft(moved, neutral, d, data->Angle, ratio * start, ratio * end);
        if (data->NeutralCurve) {
          const auto [low, high] = neutral->GetLimits().GetExtremities();
          ExpectEnds(data->NeutralLimits, low, high);
        }
        double first, last;
        moved->GetLengths(first, last);
        // The factors apply in the order of v: 1.5 at its low end and 2 at its high end. With
        // lengths -5 and 10 and v along the rulings they give -7.5 and 20. With v against them the
        // factors change places, giving -10 and 15.
        moved->SetLengths(1.5 * first, 2 * last);
        short along, sense;  // v can run against the rulings of a cone
        moved->GetOrientations(along, sense);
        ExpectDraft(moved, neutral, d, data->Angle, (sense < 0 ? 2 : 1.5) * ratio * start,
                    (sense < 0 ? 1.5 : 2) * ratio * end);
      }
    }
  }
}

// --- Drafts that lean against a wall, by an angle that a law drives

constexpr double kGrowth = 0.2;  // of the angle, in degrees for each length
// Takes a parameter of the neutral curve and gives degrees: 5 at 0 and 13 at 40. The rulings and
// the law are both made from it, so they agree.
double GetAngle(double t) { return 5 + kGrowth * t; }

// Rulings from a level curve on an upright wall. They lean to the right of the curve.
QelGenericRuledSurface* CreateLeaningRulings(const QelCurve& curve, double reach) {
  const QelMathVector up(0, 0, 1);
  // The growth in radians for each unit of the parameter, which is the first derivative of the
  // angle. The angle is linear, so its second derivative is zero and has no term in the formulas
  // below.
  const double da = kGrowth * QelDegreeToRadian;
  QelMathSetOfPointsND params(1),
      sets[] = {QelMathSetOfPointsND(6), QelMathSetOfPointsND(6), QelMathSetOfPointsND(6)};
  const auto [low, high] = curve.GetLimits().GetExtremities();
  for (int i = 0; i <= 64; ++i) {
    const double t = low + (high - low) * i / 64, a = GetAngle(t) * QelDegreeToRadian, s = std::sin(a),
                 c = std::cos(a);
    QelMathPoint point;
    QelMathVector C[4];
    // The sideways direction is built from the first derivative of the curve, so two derivatives
    // of that direction need the curve's third.
    curve.Eval(curve.CreateParam(t), QelCrvEvalCommand::EvalUpToThirdDerivative, &point, &C[1], &C[2], &C[3]);
    C[0] = point - QelMathO;
    double across[3][4] = {}, unit[3][4];  // of each coordinate
    for (int order = 0; order < 3; ++order) {
      // The upward vector is constant, so each derivative of the cross product is the cross
      // product of the next derivative of the curve.
      const QelMathVector right = C[order + 1] ^ up;
      for (int k = 0; k < 3; ++k) across[k][order] = right[k];
    }
    // Brings the sideways vector to unit length together with its first two derivatives. The
    // arrays are indexed by coordinate and then by order, and the loop after this turns them into
    // one vector for each order.
    QelMathUnitVectorOrders(2, across, unit);
    QelMathVector n[3];
    for (int order = 0; order < 3; ++order) n[order] = {unit[0][order], unit[1][order], unit[2][order]};
    // The ruling sin a * n - cos a * up and its first two derivatives by the product rule, with a'
    // = da. Differentiating sin a * n, for instance, gives da * cos a * n + sin a * n'. The sets
    // must agree as derivatives of one another, since the surface is built from all three.
    const QelMathVector ruling[] = {s * n[0] - c * up, da * (c * n[0] + s * up) + s * n[1],
                                    da * da * (c * up - s * n[0]) + 2 * da * c * n[1] + s * n[2]};
    params.AddPoint(&t);
    for (int order = 0; order < 3; ++order) {
      // A row holds two points of a ruling or their derivatives: the one on the curve and the one
      // at half the reach, 5 along for a reach of 10. The limits set at the end let v run from 0
      // to the whole reach.
      const QelMathVector end = C[order] + 0.5 * reach * ruling[order];
      const double row[] = {C[order][0], C[order][1], C[order][2], end[0], end[1], end[2]};
      sets[order].AddPoint(row);
    }
  }
  QelGenericRuledSurface* const surface =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(curve.GetContainer())
          ->CreateGenericRuledSurface(&params, &sets[0], &sets[1], &sets[2], 0, 3);
  surface->SetLimits({low, 0, high, reach, surface->GetParamReference()});
  return surface;
}

void ExpectDraftFollowsItsLaw(const QelDraftSurface* draft) {
  const auto data = GetData(draft);
  ASSERT_NE(data->AngleLaw, nullptr);
  // The profile must be a curve on the wall, because the wall and its normal are reached through
  // it.
  const auto& profile = static_cast<const QelPCurve&>(*data->Profile);
  // The direction isn't normalized here, so the cosine below is met only if the data return a unit
  // vector. With the 3 that one test passes in, the product would be three times too large.
  const QelMathVector down(-data->Direction[0], -data->Direction[1], -data->Direction[2]);
  for (const double ratio : {0.0, 0.3, 1.0}) {
    QelCrvParam onCurve, onProfile;
    onCurve.SetParam(ratio, data->NeutralLimits);
    // The same ratio is used on the curve and on the profile, so a test must give a profile that
    // runs evenly beside the neutral curve.
    onProfile.SetParam(ratio, profile.GetLimits());
    // The surface's u is the curve's own parameter, and v = 0 is the neutral curve.
    const QelSurParam place = draft->CreateParam(onCurve.GetParam(), 0);
    EXPECT_LE(draft->EvalPoint(place).DistanceTo(data->NeutralCurve->EvalPoint(onCurve)), 1e-6);
    QelMathVector Su, Sv;
    draft->EvalFirstDeriv(place, Su, Sv);
    // The length of this derivative depends on how v is scaled, which a motion can change, so only
    // its direction is compared.
    Sv.Normalize();
    const double angle = data->AngleLaw->Eval(onCurve.GetParam()) * QelDegreeToRadian;
    const QelMathVector wall = profile.GetSupport()->EvalNormal(profile.EvalPointUV(onProfile));
    EXPECT_NEAR(Sv * down, std::cos(angle), 1e-6);
    // The line must lean away from the wall on the side that the orientation tells, whereas the
    // sign of the draft's own normal is left open in the next check.
    EXPECT_NEAR(Sv * wall * (data->SurfaceOrientation ? 1 : -1), std::sin(angle), 1e-6);
    EXPECT_NEAR(std::abs(draft->EvalNormal(place) * down), std::sin(angle), 1e-6);
  }
}

TEST_F(QelDraftSurfaceKvoTest, FollowsALaw) {
  constexpr double reach = 10;
  const QelMathTransformation mirror(QelMath3x3Matrix({-2, 0, 0}, {0, 2, 0}, {0, 0, 2}), {5, 6, 7});
  enum Wall { Flat, Round, Free };
  for (const Wall kind : {Flat, Round, Free}) {
    for (const int mode : {0, 1, 2}) {  // copies, copies whose parameters grow, in place
      SCOPED_TRACE(testing::Message() << "wall " << kind << ", mode " << mode);
      QelSimpleDraftSurfaceCreationData data;
      QelSurface* wall = nullptr;
      double scale = 1;  // of the wall's u, for one of the curve's parameter
      if (kind == Free) {
        const double params[] = {0, 12, 25, 40};
        QelMathSetOfPointsND points(3);
        for (const double x : params) points.AddPoint(std::array{x, 0.01 * x * x, 0.0}.data());
        data.NeutralCurve = factory->CreateSplineCurve(&points, 0, 1, 2, params);
        // This wall is swept from the neutral curve, so its u is the curve's parameter and the
        // scale stays 1.
        wall = factory->CreateTabulatedCylinder(data.NeutralCurve, kUp, -5, 5);
      } else {
        if (kind == Round) {
          data.NeutralCurve = factory->CreateCircle(30, QelMathPlane(), 0, 40 / 30.);
          wall = factory->CreateCylinder(QelMathAxis(), 30, -5, 5, 0, 4);
        } else {
          data.NeutralCurve = factory->CreateLine({-20, 0, 0}, QelMathPoint(20, 0, 0));
          wall = factory->CreatePlane(QelMathPlane(QelMathO, QelMathI, kUp));
        }
        QelMathTransformation1D measure;  // of u: an angle or a length
        double unit, shift;
        wall->GetMappingU(measure);
        measure.GetCoef(unit, shift);
        // The circle's parameter is a length, so it is divided by the radius to give an angle and
        // then by the unit to give u. With a unit of 1, the end at 40 becomes 1.3333, the angle at
        // which the arc ends.
        scale = 1 / (kind == Round ? 30 * unit : unit);
      }
      data.NeutralLimits = data.NeutralCurve->GetLimits();
      const auto [low, high] = data.NeutralLimits.GetExtremities();
      data.Profile =
          factory->CreatePLine(wall->CreateParam(scale * low, 0), wall->CreateParam(scale * high, 0), wall);
      data.Surface = CreateLeaningRulings(*data.NeutralCurve, reach);
      data.Direction[2] = 3;
      data.Length2 = reach;
      data.SurfaceOrientation = 1;
      data.AngleLaw = factory->CreateLinearLaw(low, GetAngle(low), high, GetAngle(high));
      QelDraftSurface* const draft = factory->CreateDraftSurface(&data);
      ExpectDraftFollowsItsLaw(draft);
      EXPECT_NEAR(GetData(draft)->Length2, reach, 1e-9);

      QelTransfoManager manager(mirror, factory.get(), mode == 2 ? QelMovedInPlace : QelMovedCopies);
      manager.SetIsoSimilitudeFixed(mode == 1);
      // Only the draft is handed over, so the curve, the profile, the wall and the law have to
      // follow through it.
      manager.Add(draft, nullptr);
      manager.Run();
      const auto* const moved = static_cast<const QelDraftSurface*>(manager.ReadImage(draft));
      ExpectDraftFollowsItsLaw(moved);
      // Tags survive the duplication of a container, which is how the same draft is found there.
      const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
      ExpectDraftFollowsItsLaw(
          static_cast<const QelDraftSurface*>(loaded->FindObjectFromTag(moved->GetTag())));
    }
  }
}

// A mirror turns a circle on a cylinder about, and a helix that is scaled in place gets longer parameters.
TEST_F(QelDraftSurfaceKvoTest, LawsFollowTheNeutralCurve) {
  const QelMathTransformation mirror(QelMath3x3Matrix({-2, 0, 0}, {0, 2, 0}, {0, 0, 2}), {5, 6, 7});
  struct Place {
    double ratio, angle;
    QelMathPoint point;
  };
  // Evaluates the angle in one or two steps, through the mapping law if there is one. Dividing by
  // the fixed angle compares the two in proportion, so a sign that both of them change cancels
  // out.
  const auto getAngle = [](const QelSimpleDraftSurfaceCreationData& data, double t) {
    return data.AngleLaw->Eval(data.MappingLaw ? data.MappingLaw->Eval(t) : t) / data.Angle;
  };
  for (const bool isHelix : {false, true}) {
    for (const bool leansAgainstWall : {false, true}) {
      for (const int mode : {0, 1, 2}) {  // copies, copies whose parameters grow, in place
        SCOPED_TRACE(testing::Message() << isHelix << leansAgainstWall << ", mode " << mode);
        QelSurface* const wall = factory->CreateCylinder(QelMathAxis(), 30, -20, 20, 0, 3);
        QelSimpleDraftSurfaceCreationData data;
        if (isHelix) {
          data.NeutralCurve = factory->CreateHelix(QelMathLine(QelMathO, kUp), {30, 0, 0}, 0.5, 2, 10, 1, 0);
        } else {
          data.NeutralCurve = factory->CreatePCircle(10, wall->CreateParam(45, 0), 0.5, 2.5, wall);
        }
        data.NeutralLimits = data.NeutralCurve->GetLimits();
        const auto [low, high] = data.NeutralLimits.GetExtremities();
        data.Surface = CreateLeaningRulings(*data.NeutralCurve, 10);
        data.Direction[2] = 1;
        data.Length2 = 10;
        data.Angle = 8;
        // The angle runs from 3 to 7, so at a ratio of 0.2 without a mapping law it is 3.8, and
        // getAngle gives 3.8 / 8 = 0.475.
        data.AngleLaw = factory->CreateLinearLaw(low, 3, high, 7);
        if (leansAgainstWall) {
          data.Profile = factory->CreatePLine(wall->CreateParam(0, 0), wall->CreateParam(40, 5), wall);
          data.MappingLaw = factory->CreateSTypeLaw(low, low, 1, high, high, 2);
        }
        // Points and angles are noted before the motion, since moving in place changes the curve
        // and the laws that the data point to.
        std::vector<Place> places;
        for (const double ratio : {0.0, 0.2, 1.0}) {
          QelCrvParam place;
          place.SetParam(ratio, data.NeutralLimits);
          places.push_back({ratio, getAngle(data, place.GetParam()), data.NeutralCurve->EvalPoint(place)});
        }

        QelDraftSurface* const draft = factory->CreateDraftSurface(&data);
        QelTransfoManager manager(mirror, factory.get(), mode == 2 ? QelMovedInPlace : QelMovedCopies);
        manager.SetIsoSimilitudeFixed(mode == 1);
        manager.Add(draft, nullptr);
        manager.Run();
        const auto moved = GetData(static_cast<const QelDraftSurface*>(manager.ReadImage(draft)));
        for (const Place& before : places) {
          QelCrvParam place;
          // The image of the circle runs the other way, so what was at 0.2 is found at 0.8, and
          // the laws have to be reversed with it. The helix keeps its sense.
          place.SetParam(isHelix ? before.ratio : 1 - before.ratio, moved->NeutralLimits);
          EXPECT_LE(moved->NeutralCurve->EvalPoint(place).DistanceTo(mirror * before.point), 1e-9);
          EXPECT_NEAR(getAngle(*moved, place.GetParam()), before.angle, 1e-9);
        }
      }
    }
  }
}

// By an angle that doesn't change, from a line: a plane. A law that says the same counts for more.
TEST_F(QelDraftSurfaceKvoTest, LeansAgainstAWall) {
  const double a = 8 * QelDegreeToRadian;
  QelSurface* const wall = factory->CreatePlane(QelMathPlane(QelMathO, QelMathI, kUp));
  for (const unsigned char isPositive : {1, 0}) {
    // The wall's normal is I ^ up = -J, so a positive orientation leans the ruling towards
    // negative y.
    const QelMathVector ruling(0, (isPositive ? -1 : 1) * std::sin(a), -std::cos(a));
    QelSimpleDraftSurfaceCreationData data;
    data.Surface = factory->CreatePlane(QelMathPlane({30, 0, 0}, QelMathI, ruling));
    data.NeutralCurve = factory->CreateLine({10, 0, 0}, QelMathPoint(50, 0, 0));
    data.Profile = factory->CreatePLine(wall->CreateParam(10, 0), wall->CreateParam(50, 0), wall);
    data.AngleLaw = factory->CreateConstantLaw(0, 1, 8);
    data.SurfaceOrientation = isPositive;
    data.Direction[2] = 1;
    data.Length2 = 10;
    const QelDraftSurface* const draft = factory->CreateDraftSurface(&data);
    // The data were given no angle apart from the constant law, so the 8 must have been taken from
    // it.
    EXPECT_EQ(GetData(draft)->Angle, 8);
    const QelPLine* const line = draft->CreateEndRulingPCurve(factory.get());
    EXPECT_LE(line->EvalPoint(line->GetEndLimit()).DistanceTo(QelMathPoint(50, 0, 0) + 10 * ruling), 1e-12);
    // The plane has its origin at x = 30, so the line from 10 to 50 spans u from -20 to 20, and v
    // is the length along the rulings.
    ExpectLimits(draft, -20, 0, 20, 10);
  }
}

// Above a parting plane a part leaves its mould upwards, and below it downwards, each side at its own angle.
TEST_F(QelDraftSurfaceKvoTest, LeansOnBothSidesOfAParting) {
  const QelMathTransformation mirror(QelMath3x3Matrix({-2, 0, 0}, {0, 0, 2}, {0, 2, 0}), {5, 6, 7});
  for (const short side : {0, 1}) {
    QelDraftBothSidesSurfaceCreationData data;
    data.Angle = 5;
    data.Beta = 8;
    data.Direction[2] = 1;
    // The length of 3 mustn't show in the data that come back, because the sine below is compared
    // with a product that needs a unit vector.
    data.Direction2[2] = -3;
    data.DraftSide = side;
    data.Parting = factory->CreatePlane(QelMathPlane());
    data.Support1 = factory->CreatePlane(QelMathPlane({0, 0, 10}, QelMathI, QelMathJ));
    data.Support2 = factory->CreatePlane(QelMathPlane({0, 0, -10}, QelMathI, QelMathJ));
    data.ContactParting = factory->CreateEllipse(30, 20, QelMathPlane());
    // Rulings run against the pulling direction, so the negative lengths from -10 to 0 reach the
    // other way: upwards on side 0 and downwards on side 1, towards the support of that side.
    const QelDraftSurface* const half =
        CreateDraft(*factory, static_cast<QelCurve*>(data.ContactParting), side == 0 ? data.Angle : data.Beta,
                    -10, 0, QelMathDirection(0, 0, side == 0 ? 1 : -1));
    data.Surface = GetData(half)->Surface;
    QelDraftSurface* const draft = factory->CreateDraftSurface(&data);
    // The parting and the supports aren't moved separately. The heights below are measured from
    // those in the data, so these must have moved along with the draft.
    draft->ApplyTransformation(mirror);
    const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
    for (const QelIKvoObject* const object :
         {static_cast<QelIKvoObject*>(draft), loaded->FindObjectFromTag(draft->GetTag())}) {
      const auto* const each = static_cast<const QelDraftSurface*>(object);
      const std::unique_ptr<const QelDraftSurfaceCreationData> found(each->GetCreationData());
      const auto& sides = dynamic_cast<const QelDraftBothSidesSurfaceCreationData&>(*found);
      const double(&d)[3] = side == 0 ? sides.Direction : sides.Direction2;
      const double angle = (side == 0 ? sides.Angle : sides.Beta) * QelDegreeToRadian;
      for (const double ratio : {0.0, 0.3, 0.8}) {
        // The lengths end at 0, so the parting lies at the high end of v and the far border at the
        // low end.
        QelSurParam parting, end;
        parting.SetParam(ratio, 1, each->GetLimits());
        end.SetParam(ratio, 0, each->GetLimits());
        EXPECT_NEAR(std::abs(each->EvalNormal(parting) * QelMathVector(d[0], d[1], d[2])), std::sin(angle),
                    1e-5);
        // It starts from the parting, and reaches towards the support of its side.
        const auto getHeight = [&](const QelSurface* support, const QelSurParam& place) {
          const QelSurParam origin = support->CreateParam(0, 0);
          return std::abs((each->EvalPoint(place) - support->EvalPoint(origin)) *
                          support->EvalNormal(origin));
        };
        EXPECT_NEAR(getHeight(sides.Parting, parting), 0, 1e-5);
        // The border rises by 10 * cos a towards a support at height 10, and the motion doubles
        // the gap that is left. That makes 20 * (1 - cos a), or 0.076 for 5 degrees and 0.195 for
        // 8.
        EXPECT_NEAR(getHeight(side == 0 ? sides.Support1 : sides.Support2, end), 20 * (1 - std::cos(angle)),
                    1e-5);
      }
    }
  }
}

// --- Creation data

TEST_F(QelDraftSurfaceKvoTest, RefusesWhatIsNoDraft) {
  constexpr std::uint32_t internal = 0x20002;
  const QelMathDirection leaning(1, 0, 1);
  QelSimpleDraftSurfaceCreationData data;
  data.Length2 = 10;
  data.Direction[2] = 1;
  const auto create = [&](QelSurface* surface) {
    data.Surface = surface;
    return ErrorCodeOf([&] { factory->CreateDraftSurface(&data); });
  };
  data.Surface = factory->CreateCone(QelMathAxis(), 5, 1.4, 0, 1, 0, 10);  // a given cone is one
  QelKvoOutput text(3);
  QelDump(factory->CreateDraftSurface(&data), text);
  EXPECT_NE(text.GetText().find(" Cone \n"), std::string::npos);
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelLine* const upright = factory->CreateLine(QelMathO, QelMathPoint(0, 0, 9));
  // Counted after the plane and the line are made. The refused calls below may add nothing but the
  // cylinder and the circle that are made as their arguments, hence the count + 2 at the end.
  const unsigned count = GetCount();
  EXPECT_EQ(create(plane), internal);  // without a neutral curve
  data.NeutralCurve = upright;
  EXPECT_EQ(create(plane), internal);  // where no plane is
  EXPECT_EQ(create(factory->CreateCylinder(QelMathAxis(), 5, 0, 10, 0, 1)), internal);
  // Both lengths are now 10, which leaves rulings without extent.
  data.Length1 = 10;
  EXPECT_EQ(create(plane), internal);
  // A line along the pulling direction lies inside the cone of every angle above zero, so no plane
  // through it has the slope.
  EXPECT_EQ(ErrorCodeOf([&] { Create(upright, 5, 0, 10); }), internal);
  EXPECT_EQ(ErrorCodeOf([&] { Create(upright, 90, 0, 10); }), internal);
  // The line is 45 degrees from this direction, and an angle of 50 puts it inside the cone.
  EXPECT_EQ(ErrorCodeOf([&] { CreateDraft(*factory, upright, 50, 0, 10, leaning); }), internal);
  // The radius at length L is 30 + L * sin 30, which reaches zero at L = -60, so the whole range
  // from -90 to -61 lies beyond that point.
  EXPECT_EQ(ErrorCodeOf([&] { Create(CreateCircle(), 30, -90, -61); }), internal);  // behind the apex
  data.DraftDataType = QelDraftBothSides;
  data.Length1 = 0;
  EXPECT_EQ(create(plane), internal);
  EXPECT_EQ(GetCount(), count + 2);
}

TEST_F(QelDraftSurfaceKvoTest, TellsWhereParametersLie) {
  // The list keeps pointers, so both parameters have to live until the drafts are made. One is
  // between the limits 5 and 18 and the other beyond them.
  QelCrvParam inside(12.345, nullptr), outside(99, nullptr);
  QelListPtrQelCrvParam exact;
  exact.Append(&inside);
  exact.Append(&outside);
  for (const QelCurve* const curve : CreateCurves()) {
    const QelCrvLimits limits = Limits(curve, 5, 18);
    QelMathSetOfPointsND map(2);
    const QelDraftSurface* const draft =
        factory->CreateDraftSurface(curve, kUp, 5, 0, 10, map, &limits, &exact);
    // A curve with a mathematical form of its own is let off. For the others a couple must hold
    // 12.345 exactly, not merely near it.
    bool isExact = curve->HasMathCurve();
    for (int i = 0; i < map.GetNumberOfPoints(); ++i) {
      const double* const couple = map.GetPoint(i);
      isExact = isExact || couple[0] == 12.345;
      ExpectPoint(draft, couple[1], 0, curve->EvalPoint(curve->CreateParam(couple[0])), 1e-9);
    }
    EXPECT_TRUE(isExact);
    EXPECT_EQ(map.GetPoint(0)[0], 5);
    // The parameter 99 was asked for as well, but the map must still end at the limit.
    EXPECT_EQ(map.GetPoint(map.GetNumberOfPoints() - 1)[0], 18);
  }
}

TEST_F(QelDraftSurfaceKvoTest, TakesNeutralLimitsFromEitherEnd) {
  for (const QelCurve* const curve : CreateCurves()) {
    SCOPED_TRACE(curve->IsA());
    // The limits are given from high to low, and the data have to return them in rising order.
    // SetNeutralRange is tested with reversed ends in the same way.
    const QelCrvLimits limits = Limits(curve, 18, 5);
    QelMathSetOfPointsND map(2);
    QelDraftSurface* const draft = factory->CreateDraftSurface(curve, kUp, 5, 0, 10, map, &limits, nullptr);
    ExpectEnds(GetData(draft)->NeutralLimits, 5, 18);
    draft->SetNeutralRange(17, 6);
    ExpectLimits(draft->CreateNeutralPCurve(factory.get()), 6, 17);
  }
}

// Rulings keep their place and get other ends.
TEST_F(QelDraftSurfaceKvoTest, LengthsOfRuledDrafts) {
  QelDraftSurface* const draft = Create(factory->CreateEllipse(30, 20, QelMathPlane()), 10, 0, 10);
  // Here v measures the length from the neutral curve, so the point at (3, 7) must stay put when
  // the ends of the rulings change.
  const QelMathPoint place = draft->EvalPoint(draft->CreateParam(3, 7));
  draft->SetLengths(-5, 25);
  ExpectPoint(draft, 3, 7, place, 1e-12);
  double start, end;
  draft->GetLengths(start, end);
  EXPECT_EQ(start, -5);
  EXPECT_EQ(end, 25);
  // The lowest point is at the end of the longest rulings, at -25 * cos 10 = -24.62.
  EXPECT_NEAR(draft->GetBoundingBox().GetLow().GetZ(), -25 * std::cos(10 * QelDegreeToRadian), 0.01);
  EXPECT_NEAR(GetData(draft)->Length1, -5, 1e-12);
  EXPECT_NEAR(GetData(draft)->Length2, 25, 1e-12);
  EXPECT_EQ(ErrorCodeOf([&] { draft->SetLengths(4, 4); }), 0x20002u);

  // Others give the held surface other lines: then it tells the lengths, as long as there is one.
  auto* const held = static_cast<QelGenericRuledSurface*>(GetData(draft)->Surface);
  // The data must now say 30 although SetLengths stored 25, so they can't simply repeat what was
  // stored.
  held->SetVRange(0, 15);
  EXPECT_NEAR(GetData(draft)->Length2, 30, 1e-12);
  held->SetVRange(0, 14);
  EXPECT_EQ(GetData(draft)->Length2, 0);
}

// A cone leans evenly all the way down, which a circle across another direction doesn't.
TEST_F(QelDraftSurfaceKvoTest, OfALeaningCircleIsNoConeHoweverShort) {
  // Over a length of 1, a tilt of 5e-4 moves the ends of the rulings by an amount of that order. A
  // coarse comparison would take the surface for a cone.
  for (const double lean : {0.0, 5e-4}) {
    const QelDraftSurface* const draft =
        CreateDraft(*factory, CreateCircle(3), 5, 0, 1, QelMathDirection(std::sin(lean), 0, std::cos(lean)));
    EXPECT_EQ(draft->GetGeometricRep()->IsATypeOf(QelCone::TypeCode), lean == 0);
  }
}

// A draft of a surface alone is that surface.
TEST_F(QelDraftSurfaceKvoTest, NeedsNoData) {
  QelDraftSurface* const draft =
      factory->CreateDraftSurface(factory->CreateCylinder(QelMathAxis(), 5, 0, 10, 0, 3));
  const double u = draft->GetLimits().GetRangeU().GetHigh();
  const QelMathPoint end(5 * std::cos(3), 5 * std::sin(3), 10);
  ExpectPoint(draft, u, 10, end);
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  ExpectPoint(static_cast<QelDraftSurface*>(loaded->FindObjectFromTag(draft->GetTag())), u, 10, end);
  const QelMathTransformation shift(QelMathVector(1, 2, 3));
  draft->ApplyTransformation(shift);
  ExpectPoint(draft, u, 10, shift * end);
  // Reports are counted from here on. The two requests below find nothing to return, and each must
  // say so once.
  const QelTestReports reports;
  EXPECT_EQ(draft->GetCreationData(), nullptr);
  EXPECT_EQ(draft->CreateNeutralPCurve(factory.get()), nullptr);
  EXPECT_EQ(reports.GetCount(), 2);
}

// A motion keeps where the pulling direction points, not its length.
TEST_F(QelDraftSurfaceKvoTest, IsTheSameAsItsMovedCopy) {
  const double angle = 3 * QelDegreeToRadian;
  QelSimpleDraftSurfaceCreationData data;
  data.Surface = factory->CreatePlane({QelMathO, QelMathI, {0, std::sin(angle), -std::cos(angle)}});
  data.NeutralCurve = CreateLine();
  // The length of 25 is the point of this test: a comparison of raw components would find a
  // difference if the copy held a unit vector.
  data.Direction[2] = 25;
  data.Angle = 3;
  data.Length2 = 10;
  const QelIKvoObject* moved = factory->CreateDraftSurface(&data);
  QelCompareContext context(nullptr, 1e-9);
  const std::unique_ptr<QelCompareGeometry> comparison(QelCompareGeometry::CreateCompareGeometry(&context));
  const auto* const draft = static_cast<const QelGeometry*>(moved);
  for (const double way : {5, -5}) {
    QelTransfoManager manager(QelMathTransformation(QelMathVector(way, 0, 0)), factory.get(), QelMovedCopies);
    // Each pass moves the image made by the pass before. The shifts of 5 and -5 cancel, so the
    // second copy lies exactly where the draft is.
    moved = manager.ReadImage(moved);
  }
  comparison->SetGeometries(draft, static_cast<const QelGeometry*>(moved));
  comparison->Run();
  EXPECT_EQ(comparison->GetOutcome(), QelCompareSame);
}

// A copy's limits belong to its own supports.
TEST_F(QelDraftSurfaceKvoTest, DataOutliveTheirSource) {
  // The target is declared outside the block so that the copy lives on when the source container
  // goes at its end.
  const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
  QelDraftSurface* copy = nullptr;
  {
    const QelFactoryOwner source(QelCreateKvoContainer(0, 1.0));
    const double knots[] = {0, 4, 9};
    QelMathSetOfPointsND points(3);
    for (const double x : knots) points.AddPoint(std::array{x, x * x, 1.0}.data());
    QelDraftBothSidesNeutralNeutralSurfaceCreationData data;
    data.Surface = source->CreatePlane(QelMathPlane());
    data.Support1 = source->CreateSplineCurve(&points, 0, 1, 2, knots);
    data.Support1Limits = {2, 7, data.Support1->GetParamReference()};
    QelCloneManager manager(target.get(), QelDuplicate);
    copy = static_cast<QelDraftSurface*>(manager.ReadImage(source->CreateDraftSurface(&data)));
  }
  const std::unique_ptr<const QelDraftSurfaceCreationData> data(copy->GetCreationData());
  const auto& sides = dynamic_cast<const QelDraftBothSidesNeutralNeutralSurfaceCreationData&>(*data);
  // The knots 0, 4 and 9 make two arcs, so the parameter 2 lies on the first and 7 on the second.
  ExpectEnds(sides.Support1Limits, 2, 1, 7, 2);
  // Evaluating the support with its limits shows that neither leans on the closed container. The
  // spline meets y = x * x at its knots only, so the point at 2 is merely near (2, 4, 1), which
  // explains the wide tolerance.
  EXPECT_LE(sides.Support1->EvalPoint(sides.Support1Limits.GetLow()).DistanceTo({2, 4, 1}), 1);
}

// A curve of another model, which was closed.
// The parameters of an edge are those of one of its curves, which can go.
TEST_F(QelDraftSurfaceKvoTest, FollowsAnEdgeThatGetsOtherCurves) {
  const auto createSide = [&](double end) {
    QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 30, 0, 50, 0, 3);
    return factory->CreatePLine(cylinder->CreateParam(0, 0), cylinder->CreateParam(60, end), cylinder);
  };
  QelPCurve* const sides[] = {createSide(20), createSide(20)};
  QelIntCurve* const edge = factory->CreateIntCurve(sides[0], sides[1]);
  const QelDraftSurface* const draft = Create(edge, 10, 0, 10);
  // The draft's limits were made while the edge had its first curves. These are then removed, so
  // the data have to express the limits in the edge's present parameters.
  edge->Set(createSide(21), createSide(21));
  for (QelPCurve* const side : sides) factory->Remove(side, 0);
  const auto data = GetData(draft);
  ASSERT_EQ(data->NeutralCurve, edge);
  EXPECT_EQ(data->NeutralLimits.GetParamReference(), edge->GetParamReference());
}

TEST_F(QelDraftSurfaceKvoTest, OutlivesItsNeutralCurve) {
  QelDraftSurface* draft = nullptr;
  {
    const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
    draft = Create(other->CreateEllipse(30, 20, QelMathPlane()), 10, 0, 10);
  }
  // The draft can still be evaluated and given new lengths, since its shape is held in its own
  // container. Cloning needs the lost curve too, so it returns null and reports it.
  ExpectPoint(draft, 0, 0, {30, 0, 0}, 1e-9);
  EXPECT_NEAR(GetData(draft)->Length2, 10, 1e-12);
  draft->SetLengths(0, 12);
  const QelTestReports reports;
  EXPECT_EQ(QelCloneManager(factory.get(), QelDuplicate).ReadImage(draft), nullptr);
  EXPECT_GT(reports.GetCount(), 0);
}

// A mirror turns the normal of a plane, and reverses v on a cylinder.
TEST_F(QelDraftSurfaceKvoTest, SidesOfMirroredSupports) {
  QelDraftBothSidesSurfaceCreationData data;
  data.Surface = factory->CreatePlane(QelMathPlane());
  data.Support1 = factory->CreatePlane(QelMathPlane());
  data.Support2 = factory->CreateCylinder(QelMathAxis(), 5, 0, 10, 0, 3);
  data.Support2Limits = {0, 2, 1, 5, data.Support2->GetParamReference()};
  data.Orientation1 = data.Orientation2 = 1;
  data.Direction2[0] = 2;
  QelDraftSurface* const draft = factory->CreateDraftSurface(&data);
  draft->ApplyTransformation({QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}), QelMathVector()});
  const std::unique_ptr<const QelDraftSurfaceCreationData> found(draft->GetCreationData());
  const auto& moved = dynamic_cast<const QelDraftBothSidesSurfaceCreationData&>(*found);
  // The image of the plane has the axes -I and J, whose normal points down. The support still lies
  // on the upper side, so its orientation changes sign, whereas the outward normal of the cylinder
  // stays outward.
  EXPECT_EQ(moved.Orientation1, -1);
  EXPECT_EQ(moved.Orientation2, 1);
  // The motion reverses x, and the stored direction comes back with unit length, so 2 becomes -1.
  EXPECT_EQ(moved.Direction2[0], -1);
  // As v runs the other way, the range from 2 to 5 becomes -5 to -2, with its ends exchanged to
  // stay in rising order.
  EXPECT_EQ(moved.Support2Limits, QelSurLimits(0, -5, 1, -2, nullptr));
}

// An older version, which doesn't know the draft, gets the held surface.
TEST_F(QelDraftSurfaceKvoTest, CopiesForOlderVersions) {
  QelDraftBothSidesSurfaceCreationData data;
  data.Surface = factory->CreatePlane(QelMathPlane());
  const QelDraftSurface* const draft = factory->CreateDraftSurface(&data);
  const QelMathTransformation shift(QelMathVector(1, 2, 3));
  // Version 999 gets a draft although it is lower than 1012, so the choice isn't a plain
  // comparison with one version. The place of the copy is the same in all three cases.
  for (const int version : {1012, 1013, 999}) {
    QelTransfoManager manager(shift, factory.get(), QelMovedCopies);
    manager.SetQelBackTargetVersion(version);
    const auto* const copy = static_cast<const QelSurface*>(manager.ReadImage(draft));
    ExpectPoint(copy, 0, 0, {1, 2, 3});
    EXPECT_EQ(copy->IsATypeOf(QelDraftSurface::TypeCode), version != 1012);
  }
}

TEST_F(QelDraftSurfaceKvoTest, TellsOfTheSurfaceInItsPlace) {
  QelDraftBothSidesSurfaceCreationData surfaces;
  QelDraftBothSidesNeutralNeutralSurfaceCreationData curves;
  const std::pair<QelDraftSurfaceCreationData*, const char*> cases[] = {{&surfaces, "on renvoie"},
                                                                        {&curves, "Returns"}};
  for (const auto& [data, verb] : cases) {
    data->Surface = factory->CreatePlane(QelMathPlane());
    const QelDraftSurface* const draft = factory->CreateDraftSurface(data);
    QelKvoOutput output(3);
    QelKvoOutput* const former = QelKvoOutput::Redirect(1, &output);
    QelCloneManager copier(factory.get(), QelDeepDuplicate);
    copier.SetQelBackTargetVersion(1012);
    const QelIKvoObject* const copy = copier.ReadImage(draft);
    // The former output is put back before the check, so a failure isn't written into the text
    // under test, and no pointer to the local output remains.
    QelKvoOutput::Redirect(1, former);
    EXPECT_EQ(output.GetText(), "\nQelDraftSurfaceKvo::Clone(...) de QelDraftSurfaceKvo" +
                                    std::to_string(draft->GetTag()) + " : QelBack : " + verb + " QelPlane " +
                                    std::to_string(copy->GetTag()) + "\n\n");
  }
}

TEST_F(QelDraftSurfaceKvoTest, FormerNeutralCurveIsFree) {
  QelCurve *const former = CreateFreeCurve(), *const next = factory->CreateEllipse(30, 20, QelMathPlane());
  QelDraftSurface* const draft = Create(former, 10, 0, 10);
  // Counted before the new curve is set. The total may then fall by exactly the removed curve, so
  // Set must leave no former surface behind and must give up its hold on the old curve.
  const unsigned count = GetCount();
  QelMathSetOfPointsND map(2);
  QelImplOf<QelDraftSurfaceKvo>(*draft).Set(next, kUp, 10, 0, 10, map, nullptr, nullptr);
  factory->Remove(former, 0);
  EXPECT_EQ(GetCount(), count - 1);
}

// --- Record and dump

TEST_F(QelDraftSurfaceKvoTest, Record) {
  QelDraftSurface* const draft = Create(CreateLine(), 5, 0, 10);
  EXPECT_EQ(QelWriteRecord(*draft).size(), 110u);
  // The size depends on the version for which the record is written, so a change to the fields of
  // one version shows up here.
  EXPECT_EQ(QelWriteRecord(*draft, 1112).size(), 62u);
  EXPECT_EQ(QelWriteRecord(*draft, 1012).size(), 60u);
  // The oldest records of ruled drafts end anywhere.
  QelDraftSurface* const ruled = Create(CreateFreeCurve(), 5, 0, 10);
  QelTestRecord record(*ruled, 1006);
  EXPECT_EQ(record.bytes.size(), 4 + 48 + 16u);
  // Only the first 4 of the 68 bytes are kept. Reading has to accept this early end and fall back
  // on an angle of 0.
  record.bytes.resize(4);
  record.Read(*ruled, 1006);
  EXPECT_EQ(GetData(ruled)->Angle, 0);
  EXPECT_NEAR(GetData(ruled)->Length2, 10, 1e-12);  // as the held surface has it
}

TEST_F(QelDraftSurfaceKvoTest, ReadsALawInThePlaceOfTheEdgeCurve) {
  QelDraftSurface* const draft = Create(CreateFreeCurve(), 5, 0, 10);
  QelSimpleDraftSurfaceCreationData data = *GetData(draft);
  QelSurface* const wall = factory->CreatePlane(QelMathPlane());
  data.Profile = factory->CreatePLine(wall->CreateParam(0, 0), wall->CreateParam(9, 0), wall);
  data.AngleLaw = factory->CreateLinearLaw(0, 3, 90, 7);
  QelTestRecord record(*factory->CreateDraftSurface(&data), 1112);
  // The links are listed anew with the law in fourth place, where an edge curve can stand as well.
  // The reader has to tell them apart by type and leave EdgeCurve null.
  record.links.RemoveAll();
  QelIKvoObject* const links[] = {data.Surface, data.NeutralCurve, data.Profile, data.AngleLaw};
  for (QelIKvoObject* const link : links) record.links.Append(link);
  record.Read(*draft, 1112);
  const auto found = GetData(draft);
  EXPECT_EQ(found->AngleLaw, data.AngleLaw);
  EXPECT_EQ(found->EdgeCurve, nullptr);
}

// Files hold drafts that were stretched together with their plane or cone.
TEST_F(QelDraftSurfaceKvoTest, KeepsWhatBecameOfItsShape) {
  // Heights are doubled and widths kept, so angles change. This is no similitude, and the image of
  // a cone isn't the cone of another draft.
  QelMathTransformation stretch({{1, 0, 0}, {0, 1, 0}, {0, 0, 2}}, QelMathVector());
  const QelCurve* const neutral[] = {CreateLine(), factory->CreateCircle(30, QelMathPlane(), 0, 2)};
  for (const QelCurve* const curve : neutral) {
    for (const double angle : {5, -5}) {
      const QelDraftSurface* const draft = Create(curve, angle, 0, 10);
      QelTestRecord record(*draft, 1112);
      // The shape is fetched before the list is emptied. Wrapped in the stretch, it then goes back
      // as the only link.
      QelSurface* const shape = static_cast<QelSurface*>(record.links[1]);
      record.links.RemoveAll();
      record.links.Append(QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                              ->CreateLinearTransfoSurface(stretch, shape));
      QelDraftSurface* const stretched = factory->CreateDraftSurface(shape);
      record.Read(*stretched, 1112);
      // Writing the draft again must give the same bytes, so reading may not convert the stretched
      // shape into something else.
      EXPECT_EQ(QelWriteRecord(*stretched, 1112), record.bytes);
      const QelPLine *const ruling = draft->CreateEndRulingPCurve(factory.get()),
                            *const image = stretched->CreateEndRulingPCurve(factory.get());
      // The rulings keep their parameters and their points are stretched. For the line at 5
      // degrees, the end at height 70.038 must come out at 140.076.
      for (const double v : {0, 10})
        ExpectPoint(image, v, stretch * ruling->EvalPoint(ruling->CreateParam(v)), 1e-9);
    }
  }
}

}  // namespace
