#include "library/CurveKvo.m/Conics/QelCircleKvo.h"
#include "library/CurveKvo.m/Conics/QelEllipseKvo.h"
#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"
#include "library/CurveKvo.m/Helix/QelHelixKvo.h"
#include "library/CurveKvo.m/Line/QelLineKvo.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"
#include "library/CurveKvo.m/Procedural/QelProcCurveKvo.h"
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

QelLine* QelGeoFactoryKvo::CreateLineBasic(const QelMathPoint& first, const QelMathPoint& second) {
  return Create<QelLineKvo>([&](QelLineKvo& line) { line.SetFromPoints(first, second); },
                            {.cleanerRule = 611});
}

QelLine* QelGeoFactoryKvo::CreateLineBasic(const QelMathPoint& origin, const QelMathDirection& direction) {
  return Create<QelLineKvo>([&](QelLineKvo& line) { line.SetFromPointAndDirection(origin, direction); },
                            {.cleanerRule = 611});
}

QelCircle* QelGeoFactoryKvo::CreateCircleBasic(double radius, const QelMathPlane& plane, double startAngle,
                                               double endAngle) {
  return Create<QelCircleKvo>([&](QelCircleKvo& circle) { circle.Set(radius, plane, startAngle, endAngle); },
                              {.cleanerRule = 612});
}

QelEllipse* QelGeoFactoryKvo::CreateEllipseBasic(double major, double minor, const QelMathPlane& plane,
                                                 double startAngle, double endAngle) {
  return Create<QelEllipseKvo>(
      [&](QelEllipseKvo& ellipse) { ellipse.Set(major, minor, plane, startAngle, endAngle); },
      {.cleanerRule = 613});
}

QelHelix* QelGeoFactoryKvo::CreateHelixBasic(const QelMathLine& axis, const QelMathPoint& start,
                                             double startAngle, double endAngle, double pitch,
                                             int orientation, double radiusEvolution) {
  return Create<QelHelixKvo>(
      [&](QelHelixKvo& helix) {
        helix.Set(axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution);
      },
      {.modifiedAfter = true});
}

QelNurbsCurve* QelGeoFactoryKvo::CreateNurbsCurveBasic(const QelKnotVector& knots, int isRational,
                                                       const QelMathSetOfPoints& points,
                                                       const double* weights,
                                                       QelParameterizationOption option, int check) {
  return Create<QelNurbsCurveKvo>(
      [&](QelNurbsCurveKvo& curve) { curve.Set(knots, isRational != 0, points, weights, option, check); });
}

namespace {

[[noreturn]] void RefuseSplineCurve(int line) {
  QelGeometricObjectsInternalError(0x20002)
      .SetParameters(1, "QelSplineCurveKvo")
      .Throw("QelGeoFactoryKvo_Curve", line);
}

}  // namespace

QelSplineCurve* QelGeoFactoryKvo::CreateSplineCurveBasic(const QelMathSetOfPointsND* params,
                                                         const QelMathSetOfPointsND* points,
                                                         const QelMathSetOfPointsND* d1,
                                                         const QelMathSetOfPointsND* d2, int ix, int iy,
                                                         int iz) {
  if (!params || !points || !d1 || !d2) return QelNoObject();
  const int count = params->GetNumberOfPoints();
  if (count < 2 || points->GetNumberOfPoints() != count || d1->GetNumberOfPoints() != count ||
      d2->GetNumberOfPoints() != count)
    RefuseSplineCurve(__LINE__);
  return Create<QelSplineCurveKvo>(
      [&](QelSplineCurveKvo& curve) { curve.Set(params, points, d1, d2, ix, iy, iz); });
}

QelSplineCurve* QelGeoFactoryKvo::CreateSplineCurveBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                         const double* params) {
  if (!points) return QelNoObject();
  if (points->GetNumberOfPoints() < 2) RefuseSplineCurve(__LINE__);
  return Create<QelSplineCurveKvo>([&](QelSplineCurveKvo& curve) { curve.Set(points, params); });
}

QelIForeignCurve* QelGeoFactoryKvo::CreateForeignCurveBasic(QelForeignCurveData* data) {
  if (!data) return QelNoObject();
  const QelForeignDataOwner<QelForeignCurveData> owned(data);
  return Create<QelForeignCurveKvo>([data](QelForeignCurveKvo& curve) { curve.SetData(data); });
}

QelProcCurve* QelGeoFactoryKvo::CreateProcCurveBasic(QelProcCurveDef* definition) {
  if (!definition) return QelNoObject();
  std::unique_ptr<QelProcCurveDef> owned(definition);
  return Create<QelProcCurveKvo>([&](QelProcCurveKvo& curve) { curve.SetCurve(std::move(owned)); });
}
