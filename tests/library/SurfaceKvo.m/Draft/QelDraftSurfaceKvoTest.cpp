#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

const QelMathDirection kUp(0, 0, 1);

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
  QelCurve* CreateFreeCurve() {
    QelMathSetOfPointsND points(3);
    for (const double x : {0, 20, 50, 70}) points.AddPoint(std::array{x, 0.01 * x * x, 0.1 * x}.data());
    const double params[] = {0, 20, 50, 70};
    return factory->CreateSplineCurve(&points, 0, 1, 2, params);
  }
  QelLine* CreateLine() { return factory->CreateLine({0, 0, 0}, QelMathPoint(60, 0, 80)); }
};

// The rulings start on the neutral curve and have the lengths, and every normal makes the angle with the
// pulling direction.
void ExpectDraft(const QelDraftSurface* draft, const QelCurve* neutral, const QelMathVector& d, double angle,
                 double start, double end) {
  const double sine = std::sin(angle * QelDegreeToRadian);
  const auto [low, high] = neutral->GetLimits().GetExtremities();
  double from, to;
  draft->GetNeutralRange(from, to);
  for (const double ratio : {0.0, 0.1, 0.35, 0.6, 1.0}) {
    SCOPED_TRACE(ratio);
    const QelMathPoint foot = neutral->EvalPoint(neutral->CreateParam(low + ratio * (high - low)));
    const QelPLine* const ruling = draft->CreateRulingPCurve(
        draft->GetContainer(), QelSurParam(from + ratio * (to - from), 0, draft->GetParamReference()));
    ASSERT_NE(ruling, nullptr);
    const QelMathPoint first = ruling->EvalPoint(ruling->GetStartLimit());
    const QelMathPoint last = ruling->EvalPoint(ruling->GetEndLimit());
    const QelMathVector line = (last - first) / (end - start);
    EXPECT_NEAR(line.Norm(), 1, 1e-7);
    EXPECT_LE((foot + start * line).DistanceTo(first), 1e-4);
    for (const double part : {0.0, 0.5, 1.0}) {
      QelCrvParam place;
      place.SetParam(part, ruling->GetLimits());
      EXPECT_NEAR(std::abs(draft->EvalNormal(ruling->EvalPointUV(place)) * d), std::abs(sine), 1e-5);
    }
  }
}

TEST_F(QelDraftSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces([](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
    const QelMathPoint end = frame.EvalPoint(size, 0.3 * size);
    return CreateDraft(made, made.CreateLine(frame.GetOrigin(), end), 8, -0.2 * size, 0.5 * size,
                       QelMathDirection(frame.GetNormal()));
  });
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        return CreateDraft(made, made.CreateCircle(0.5 * size, frame, 0.3, 4), 8, -0.2 * size, 0.5 * size,
                           QelMathDirection(frame.GetNormal()));
      },
      {.invariantMotions = 1});
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        return CreateDraft(made, made.CreateEllipse(0.5 * size, 0.3 * size, frame, 0.3, 2), 8, -0.2 * size,
                           0.5 * size, QelMathDirection(frame.GetNormal()));
      },
      {.findsParams = false, .findsMotions = false, .measuresLines = false});
}

TEST_F(QelDraftSurfaceKvoTest, LeansAtTheAngle) {
  const QelCurve* const curves[] = {CreateLine(), CreateCircle(), CreateCircle(2),
                                    factory->CreateEllipse(30, 20, QelMathPlane()), CreateFreeCurve()};
  for (const QelCurve* const curve : curves) {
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
  ExpectPoint(ruling, 10, {-0.1016685, -0.8656072, -9.9619470}, 1e-7);
  ruling = draft->CreateEndRulingPCurve(factory.get());
  ExpectPoint(ruling, 10, {59.8983315, -0.8656072, 70.0380530}, 1e-7);
  for (const double t : {0.0, 10.0})
    EXPECT_TRUE(draft->GetLimits().IsContaining(ruling->EvalPointUV(ruling->CreateParam(t)), 1e-9));

  const QelMathPlane downwards({0, 0, 0}, QelMathI, -QelMathJ);
  const QelCurve* const circles[] = {CreateCircle(), factory->CreateCircle(30, downwards, 0, 2)};
  const double radii[] = {33.472964, 26.527036};
  for (int k = 0; k < 2; ++k) {
    draft = Create(circles[k], 10, 0, 20);
    ruling = draft->CreateStartRulingPCurve(factory.get());
    EXPECT_LE(ruling->EvalPoint(ruling->GetStartLimit()).DistanceTo({30, 0, 0}), 1e-9);
    EXPECT_LE(ruling->EvalPoint(ruling->GetEndLimit()).DistanceTo({radii[k], 0, -19.696155}), 1e-6);
  }
}

}  // namespace
