/*
 * Exercises a curve on a surface that is made from another such curve by a cylindric bend and a
 * shift. Bend builds it through the protected factory, and the fixture bends a straight line on a
 * plane, so that places and derivatives can be worked out by hand. From there the cases cover what
 * the curve depends on: the limits of its source, the smallest radius that can be saved, its two
 * surfaces under a motion, and a source that vanishes with its model. The last case keeps the
 * equations after the curve has been removed.
 */
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"

#include <algorithm>
#include <vector>

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/QelGeometryChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// The shift comes after the bend. With radius 10 and shift (3, -2), a source point (t, 0) goes to
// u = 3 + 10 sin(t / 10) and v = -2 - 10 (1 - cos(t / 10)). The support may be another surface
// than the one the source lies on, as in MovesWithBothSurfaces.
QelNonLinearTransfoPCurve* Bend(QelGeoFactory& factory, QelPCurve* source, double radius, double shiftU,
                                double shiftV, QelSurface* support) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateNonLinearTransfoPCurve(
      source, shiftU, shiftV, new QelMathCylindricDeformation2D(radius, true), support);
}

class QelNonLinearTransfoPCurveKvoTest : public QelClassTest {
 protected:
  static void ExpectPlace(const QelPCurve* curve, double t, double u, double v) {
    const auto [foundU, foundV] = curve->EvalPointUV(curve->CreateParam(t)).GetParams();
    EXPECT_NEAR(foundU, u, 1e-12) << t;
    EXPECT_NEAR(foundV, v, 1e-12) << t;
  }

  // The plane and the line must stay declared before the curve: members are initialized in the
  // order of declaration, and the curve's initializer reads both.
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  // u = t, v = 0
  QelPLine* const line = factory->CreatePLine({0, 0, nullptr}, {20, 0, nullptr}, plane);
  QelNonLinearTransfoPCurve* const curve = Bend(*factory, line, 10, 3, -2, plane);
};

TEST_F(QelNonLinearTransfoPCurveKvoTest, IsAPCurve) {
  QelCheckPCurves(
      [](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
        const auto [u0, v0, u1, v1] = room.GetExtremities();
        const double radius = 0.5 * std::min(u1 - u0, v1 - v0);
        // The coefficients grow with the radius, and so does the source's u. The bend angle u /
        // radius is therefore the same however large the support's room is.
        const double coefficients[] = {0.1 * radius, 0.6 * radius, -0.1 * radius};
        const QelMathPolynomX u(1, coefficients), v(2, coefficients);
        QelPCurve* const source = made.CreatePCurveEquation(&u, &v, 0, 2, 0, 2, support);
        return Bend(made, source, radius, 0.8 * u0 + 0.2 * u1, 0.3 * v0 + 0.7 * v1, support);
      },
      {.findsParams = false});
}

TEST_F(QelNonLinearTransfoPCurveKvoTest, BendsItsSource) {
  // 5 pi is a quarter turn at radius 10: the sine is 1 and the cosine 0, hence u = 3 + 10 and v =
  // -2 - 10.
  ExpectPlace(curve, 5 * QelPI, 13, -12);
  QelSurParam point;
  QelMathVector2D third;
  curve->EvalUV(curve->CreateParam(5 * QelPI), 8, point, nullptr, nullptr, &third);
  // Differentiating 10 sin(t / 10) three times gives -cos(t / 10) / 100, which is 0 here. The same
  // for 10 cos(t / 10) gives sin(t / 10) / 100, which is 0.01. The shift drops out.
  EXPECT_NEAR(third[0], 0, 1e-9);
  EXPECT_NEAR(third[1], 0.01, 1e-9);
  EXPECT_EQ(curve->GetSourcePCurve(), line);

  const QelMathTransformation2D quarterTurn(QelMath2x2Matrix({0, 1}, {-1, 0}), {});
  QelPCurve* image = nullptr;
  ASSERT_EQ(curve->CloneAndTransform2D(&quarterTurn, nullptr, image, nullptr), 0);
  // The turn takes (u, v) to (-v, u), so (13, -12) becomes (12, 13). The curve itself must stay
  // where it was, since only a clone is turned.
  ExpectPlace(image, 5 * QelPI, 12, 13);
  ExpectPlace(curve, 5 * QelPI, 13, -12);
}

TEST_F(QelNonLinearTransfoPCurveKvoTest, RunsOverTheSeamOfAClosedSource) {
  // Knots from 0 to 4 make a period of 4, so limits from 3.5 to 4.5 run across the seam and end
  // beyond the last knot. The bent curve must take them over as they are and not fold 4.5 back to
  // 0.5.
  const double values[] = {0, 1, 2, 3, 4}, uv[] = {1, 0, 0, 1, -1, 0, 0, -1};
  const int multiplicities[] = {1, 1, 1, 1, 1};
  QelKnotVector knots(3, true, 5, values, multiplicities);
  QelPNurbs* const loop = factory->CreatePNurbs(knots, 0, uv, nullptr, plane, QelKeepKnots, 0);
  loop->SetLimits({3.5, 4.5, loop->GetParamReference()});
  const QelNonLinearTransfoPCurve* const bent = Bend(*factory, loop, 10, 0, 0, plane);
  const auto [start, end] = bent->GetLimits().GetExtremities();
  EXPECT_EQ(start, 3.5);
  EXPECT_EQ(end, 4.5);
}

// A radius that can't be saved is refused.
TEST_F(QelNonLinearTransfoPCurveKvoTest, CanBeSavedInModelsOfEachScale) {
  // The bound comes from the small scale whatever the scale of the model: half of it is refused in
  // normal, large and small models alike, and twice of it can be made and recorded in each.
  const double smallest = QelTolerance::Get(QelScaleSmall).GetLengthResolution();
  for (const QelScaleCategory category : {QelScaleNormal, QelScaleLarge, QelScaleSmall}) {
    const QelFactoryOwner model(QelCreateKvoContainer(category, 1));
    QelPlane* const flat = model->CreatePlane(QelMathPlane());
    QelPLine* const source = model->CreatePLine({0, 0, nullptr}, {20, 0, nullptr}, flat);
    EXPECT_EQ(ErrorCodeOf([&] { Bend(*model, source, 0.5 * smallest, 0, 0, flat); }), 0x20008u) << category;
    QelCheckRecordAndDump(*model, *Bend(*model, source, 2 * smallest, 0, 0, flat));
  }
}

// The source's surface and the curve's own change their parameters each in its own way.
TEST_F(QelNonLinearTransfoPCurveKvoTest, MovesWithBothSurfaces) {
  // The matrix mirrors x and doubles lengths, so the motion is a similarity that also reverses
  // orientation.
  const QelMathTransformation motion(QelMath3x3Matrix({-2, 0, 0}, {0, 2, 0}, {0, 0, 2}), {1, 2, 3});
  QelSurface* const cylinder = TestCylinder::CreateIn(*factory, QelMathO, {10, 0, 0}, {0, 10, 0}).Get();
  QelSurface* const other = TestCylinder::CreateIn(*factory, {9, 8, 7}, {0, 5, 0}, {0, 0, 5}).Get();
  QelPCurve* const bent =
      Bend(*factory, factory->CreatePLine({0, 0, nullptr}, {2, 1, nullptr}, cylinder), 3, 1, 2, other);
  const auto expectImage = [&](const QelCurve* image, const QelMathTransformation1D& params,
                               const std::vector<QelMathPoint>& expected) {
    for (std::size_t i = 0; i < expected.size(); ++i)
      ExpectPoint(image, params.Apply(0.3 * static_cast<double>(i)), expected[i], 1e-12);
  };
  // The expected places are collected before anything moves, because ApplyTransformation at the
  // end changes the bent curve in place.
  std::vector<QelMathPoint> points;
  for (int i = 0; i < 4; ++i) points.push_back(motion * bent->EvalPoint(bent->CreateParam(0.3 * i)));
  for (const bool grows : {true, false}) {
    QelTransfoManager manager(motion, factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(grows);
    QelCurve* image = nullptr;
    const QelMathTransformation1D* params = nullptr;
    manager.ComputeW(bent, image, params);
    ASSERT_NE(image, nullptr);
    // A null params means that the image keeps the parameters of the curve, so the identity is
    // used for it.
    expectImage(image, params ? *params : QelMathTransformation1D(), points);
  }
  // Moving in place hands back no parameter map, so the old parameters themselves must lead to the
  // moved points.
  bent->ApplyTransformation(motion);
  expectImage(bent, {}, points);
}

// A source in another model can go away. Then there is no point, and whatever can say so does.
TEST_F(QelNonLinearTransfoPCurveKvoTest, CanLoseItsSource) {
  // Both pointers are set inside the block and used after it. The curves belong to the fixture's
  // factory, while the source's model ends with its owner at the closing brace.
  QelPCurve *bent = nullptr, *trimmed = nullptr;
  {
    const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
    QelPCurve* const source =
        others->CreatePLine({0, 0, nullptr}, {2, 1, nullptr}, others->CreatePlane(QelMathPlane()));
    bent = Bend(*factory, source, 3, 1, 2, plane);
    trimmed = factory->CreateTrimmedPCurve(plane, source, {0, 1, source->GetParamReference()});
  }
  for (const QelPCurve* const lost : {bent, trimmed}) {
    SCOPED_TRACE(lost->IsA());
    // 0.5 lay within the limits of both curves: the line is sqrt(5) long and the trimmed part ran
    // from 0 to 1. The throw is thus due to the lost source and not to the range.
    EXPECT_THROW(lost->EvalPoint(QelCrvParam(0.5, 1, nullptr)), QelError);
    EXPECT_TRUE(lost->GetLimits().IsEmpty());
    EXPECT_TRUE(lost->GetMaxLimits().IsEmpty());
    EXPECT_TRUE(lost->GetBoundingBox().IsEmpty());
    EXPECT_TRUE(lost->GetBoundingBoxUV().IsEmpty());
    EXPECT_FALSE(lost->IsClosed());
    QelKvoOutput output(3);
    // There is nothing to compare here; the dump only has to get through without throwing.
    QelDump(lost, output);
  }
}

// Functions handed out live on in deep copies.
TEST_F(QelNonLinearTransfoPCurveKvoTest, FunctionsCanBeKept) {
  QelPCurveEquation* kept = nullptr;
  {
    // The lock spans the time in which u and v are borrowed from the curve, and it ends with the
    // block, before the curve is removed.
    const QelEquationLock lock(curve);
    const QelMathFunctionX *u, *v;
    curve->GetGlobalEquationUV(u, v);
    const auto [low, high] = curve->GetLimits().GetExtremities();
    kept = factory->CreatePCurveEquation(u, v, low, high, low, high, plane);
  }
  // From here on the fixture's pointer to the curve must not be used. The kept equations have to
  // give the place known from BendsItsSource on their own.
  factory->Remove(curve, 0);
  ExpectPlace(kept, 5 * QelPI, 13, -12);
}

}  // namespace
