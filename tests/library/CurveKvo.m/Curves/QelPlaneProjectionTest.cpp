/*
 * Projects lines, conics, B-splines and splines at right angles onto planes and checks the
 * resulting curves point by point. One helper compares parameters carried from the source to the
 * result with feet of perpendiculars found independently by the plane. The other expects a given
 * refusal code and a container left as it was. The tests run curves of each kind through these
 * helpers, mostly against three planes held by the fixture: level, upright and tilted with a
 * scale.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/CurveKvo.m/PCurves/QelTestUVCubics.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelSurParam.h"

namespace {

// The factory is declared before the planes because their initializers use it.
class QelPlaneProjectionTest : public testing::Test {
 protected:
  QelPLine* CreatePLine(QelSurface* support, double u0, double v0, double u1, double v1) {
    return factory->CreatePLine(QelSurParam(u0, v0, nullptr), QelSurParam(u1, v1, nullptr), support);
  }

  // The result's points at the parameters taken over are the feet of the perpendiculars from the curve's.
  QelPCurve* ExpectProjection(const QelCurve* curve, QelPlane* plane) {
    constexpr int kCount = 11;
    const QelCrvLimits limits = curve->GetLimits();
    QelSetOfCrvParams in(kCount, limits.GetLow()), out;
    // Eleven parameters are spread evenly over the limits, both ends included: i = 5 gives the
    // ratio 0.5, the middle. The set starts out filled with the low limit and is then overwritten.
    for (int i = 0; i < kCount; ++i) {
      QelCrvParam param;
      param.SetParam(i / (kCount - 1.0), limits);
      in.SetPoint(i, param);
    }
    QelPCurve* result = nullptr;
    EXPECT_EQ(curve->CreateProjection(plane, result, &in, &out), QelProjectionDone);
    // Without a result, or with another number of parameters carried over, the comparisons below
    // have nothing to work on. The failure is recorded and the caller gets null.
    if (!result || out.GetNumberOfPoints() != kCount) {
      ADD_FAILURE() << "no projection";
      return nullptr;
    }
    EXPECT_EQ(result->GetSupport(), plane);
    for (int i = 0; i < kCount; ++i) {
      QelSurParam foot;
      // The plane finds the foot on its own, from the point in space. Comparing points instead of
      // parameters keeps the check free of how the result is parameterized.
      plane->GetParam(curve->EvalPoint(in.GetPoint(i)), foot);
      EXPECT_LE(result->EvalPoint(out.GetPoint(i)).DistanceTo(plane->EvalPoint(foot)), 1e-9) << i;
    }
    // The image of a conic can run the other way.
    const double first = out.GetPoint(0).GetParam();
    EXPECT_LE(std::min(std::abs(first - result->GetStartLimit().GetParam()),
                       std::abs(first - result->GetEndLimit().GetParam())),
              1e-9);
    return result;
  }

  // Nothing is made, and the parameter sets can be missing.
  void ExpectNone(const QelCurve* curve, QelPlane* plane, int expected) {
    const QelKvoContainer& container = *QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary);
    // The result starts out as a real curve, so that finding null afterwards proves the call has
    // reset it. This curve and its plane are made before the objects are counted.
    QelPCurve* result = factory->CreatePLine({0, 0, nullptr}, {1, 0, nullptr}, factory->CreatePlane({}));
    const unsigned count = container.GetObjectCount();
    EXPECT_EQ(curve->CreateProjection(plane, result), expected);
    EXPECT_EQ(result, nullptr);
    EXPECT_EQ(container.GetObjectCount(), count);
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelPlane* const flat = factory->CreatePlane(QelMathPlane());
  // This plane is x = 0, with y as its first direction and z as its second, so projecting onto it
  // drops x.
  QelPlane* const upright =
      factory->CreatePlane(QelMathPlane(QelMathO, QelMathVector(0, 1, 0), QelMathVector(0, 0, 1)));
  // 60 degrees about x, and with parameters that stand for twice their length.
  QelPlane* const tilted = [this] {
    // The second direction is (0, cos 60°, sin 60°), with sin 60° = √0.75. The scaling by 2 is
    // about (1, 1, 1), so it also moves the origin from (1, 2, 3) to (1, 3, 5).
    QelPlane* const plane = factory->CreatePlane(
        QelMathPlane({1, 2, 3}, QelMathVector(1, 0, 0), QelMathVector(0, 0.5, std::sqrt(0.75))));
    plane->ApplyTransformation(QelMathTransformation(QelMathPoint(1, 1, 1), 2));
    return plane;
  }();
};

TEST_F(QelPlaneProjectionTest, Lines) {
  QelLine* const line = factory->CreateLine(QelMathPoint(1, 2, 3), QelMathPoint(7, -4, 5));
  // The limits reach beyond both defining points, so the projection has to go by the limits and
  // not by those points.
  line->SetLimits(QelCrvLimits(-1, 4, line->GetParamReference()));
  for (QelPlane* const plane : {flat, upright, tilted}) ExpectProjection(line, plane);
  // This line runs along z, so both its ends fall on (1, 2) in the level plane.
  ExpectNone(factory->CreateLine(QelMathPoint(1, 2, 3), QelMathPoint(1, 2, 8)), flat,
             QelProjectionEndsCoincide);
  ExpectNone(line, nullptr, QelProjectionNotHandled);
}

TEST_F(QelPlaneProjectionTest, CurvesOfPlanes) {
  const QelPLine* const line = CreatePLine(flat, 1, 2, 4, -2);
  ExpectProjection(line, tilted);
  ExpectProjection(line, upright);
  ExpectProjection(CreatePLine(tilted, 1, 2, 4, -2), flat);
  ExpectProjection(CreatePLine(tilted, 0, 2, 0, 5), flat);
  // From (1, 2) to (4, 2) only x changes, and the upright plane drops x, so the whole line falls
  // on one point. A line drawn on a plane reports this with another code than the line in space
  // above.
  ExpectNone(CreatePLine(flat, 1, 2, 4, 2), upright, QelProjectionDegenerateConic);

  const QelPCurve* const any =
      TestUVCubics::Create(*factory, flat, {{1, {0, 1}, {2, 1}}, {3, {5, 2}, {0, 2}}, {4, {6, 9}, {1, 0}}});
  ExpectProjection(any, tilted);
  ExpectProjection(any, upright);
}

TEST_F(QelPlaneProjectionTest, ParametersOfAPointGoToTheStart) {
  const QelLine* const line = factory->CreateLine(QelMathPoint(1, 2, 3), QelMathPoint(7, -4, 5));
  const QelSetOfCrvParams in(1, line->GetStartLimit());
  QelSetOfCrvParams out;
  // Limits from 2 to 2 have no length, so a position within them cannot be expressed as a ratio.
  // The parameter is expected at the start of the target line.
  QelCarryParams(QelCrvLimits(2, 2, line->GetParamReference()), line, false, &in, &out);
  EXPECT_TRUE(out.GetPoint(0) == line->GetStartLimit());
}

TEST_F(QelPlaneProjectionTest, Conics) {
  // The two directions are perpendicular, as 1 * 2 + 2 * 1 - 2 * 2 = 0, and both have length 3.
  // The plane is neither parallel nor at right angles to any of the three targets, so the circle's
  // image is a true ellipse.
  const QelMathPlane own({3, 1, 2}, QelMathVector(1, 2, 2), QelMathVector(2, 1, -2));
  const QelCurve* const circle = factory->CreateCircle(5, own, 0.3, 4);
  const QelCurve* const ellipse = factory->CreateEllipse(5, 4, own, 0.3, 4);
  for (QelPlane* const plane : {flat, upright, tilted}) {
    EXPECT_TRUE(ExpectProjection(circle, plane)->IsATypeOf(QelPEllipse::TypeCode));
    ExpectProjection(ellipse, plane);
  }
  // Only here is the circle parallel to its target, and its image stays a circle.
  EXPECT_TRUE(
      ExpectProjection(factory->CreateCircle(5, QelMathPlane()), flat)->IsATypeOf(QelPCircle::TypeCode));
  const QelPCurve* const drawn = factory->CreatePCircle(3, QelSurParam(1, 2, nullptr), 0.5, 2, tilted);
  EXPECT_TRUE(ExpectProjection(drawn, flat)->IsATypeOf(QelPEllipse::TypeCode));
  // Nearly one and a half times around, either way.
  QelSurface* const cylinder =
      factory->CreateCylinder(QelMathAxis(QelMathO, QelMathI, QelMathJ, QelMathK), 10, -20, 20, 0, Qel2PI);
  // At constant height the line on the cylinder is an arc in space. With radius 10, going from 3
  // to 90 turns 87 / 10 = 8.7 radians, about 1.38 turns, and going from 3 to -80 turns 8.3 radians
  // the other way. The parameters must not be folded back into a single turn.
  for (const double end : {90, -80}) ExpectProjection(CreatePLine(cylinder, 3, 5, end, 5), tilted);
}

TEST_F(QelPlaneProjectionTest, NurbsCurves) {
  const double values[] = {0, 1, 3}, weights[] = {1, 2, 0.5, 1.5};
  // Degree 2 with multiplicities 3, 1, 3 makes seven flat knots, hence 7 - 2 - 1 = 4 poles and as
  // many weights.
  const int multiplicities[] = {3, 1, 3};
  QelMathSetOfPoints poles(4);
  for (int i = 0; i < 4; ++i) poles.SetPoint(QelMathPoint(3 * i, i * i, 2 - i), i);
  QelNurbsCurve* const curve = factory->CreateNurbsCurve(
      QelKnotVector(2, false, 3, values, multiplicities, 1), 1, poles, weights, QelKeepKnots);
  // The range from 0.5 to 2 starts and ends inside an arc and crosses the knot at 1, so parameters
  // on both arcs have to be carried over.
  curve->SetLimits(QelCrvLimits(0.5, 2, curve->GetParamReference()));
  for (QelPlane* const plane : {flat, upright, tilted}) ExpectProjection(curve, plane);
  ExpectNone(curve, nullptr, QelProjectionNotHandled);
}

TEST_F(QelPlaneProjectionTest, SplineCurves) {
  // Each row holds a point, its tangent and its second derivative, three numbers each, which is
  // why the loop below reads at offsets 0, 3 and 6.
  const double params[] = {0, 1, 3},
               data[][9] = {
                   {1, 2, 3, 1, 0, 1, 0, 2, 0}, {4, 1, 5, 2, 1, 0, 1, 0, 1}, {6, 7, 2, 0, 1, 1, 2, 0, 1}};
  QelMathSetOfPointsND knots(1), points(3), tangents(3), seconds(3);
  QelMathSetOfPointsNDWithVectors cubic(3);
  for (int i = 0; i < 3; ++i) {
    knots.AddPoint(params + i);
    points.AddPoint(data[i]);
    tangents.AddPoint(data[i] + 3);
    seconds.AddPoint(data[i] + 6);
    cubic.AddPoint(data[i], data[i] + 3);
  }
  QelSplineCurve* const curve = factory->CreateSplineCurve(&knots, &points, &tangents, &seconds, 0, 1, 2);
  curve->SetLimits(QelCrvLimits(0.5, 2, curve->GetParamReference()));
  for (QelPlane* const plane : {flat, upright, tilted}) ExpectProjection(curve, plane);
  // The same points with tangents but no second derivatives give a spline that the projection
  // declines.
  ExpectNone(factory->CreateSplineCurve(&cubic, params), flat, QelProjectionNotHandled);
}

TEST_F(QelPlaneProjectionTest, ConicsFromTheSideHaveNone) {
  // The circle lies in z = 0, and seen along x it folds onto the segment from y = -5 to 5, which
  // no ellipse can represent.
  ExpectNone(factory->CreateCircle(5, QelMathPlane()), upright, QelProjectionDegenerateConic);
  ExpectNone(factory->CreateEllipse(5, 2, QelMathPlane()), upright, QelProjectionDegenerateConic);
}

}  // namespace
