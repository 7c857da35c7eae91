#include <memory>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/Conics/QelCircleKvo.h"
#include "library/CurveKvo.m/Conics/QelEllipseKvo.h"
#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"
#include "library/CurveKvo.m/Helix/QelHelixKvo.h"
#include "library/CurveKvo.m/Line/QelLineKvo.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"
#include "library/CurveKvo.m/Procedural/QelProcCurveKvo.h"
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& first, const QelMathPoint& second) {
  return QelGeoFactoryKvo::Of(*this).CreateLineBasic(first, second);
}

QelLine* QelGeoFactoryKvo::CreateLineBasic(const QelMathPoint& first, const QelMathPoint& second) {
  return Create<QelLineKvo>([&](QelLineKvo& line) { line.SetFromPoints(first, second); });
}

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& origin, const QelMathDirection& direction) {
  return QelGeoFactoryKvo::Of(*this).CreateLineBasic(origin, direction);
}

QelLine* QelGeoFactoryKvo::CreateLineBasic(const QelMathPoint& origin, const QelMathDirection& direction) {
  return Create<QelLineKvo>([&](QelLineKvo& line) { line.SetFromPointAndDirection(origin, direction); });
}

QelCircle* QelGeoFactory::CreateCircle(double radius, const QelMathPlane& plane, double startAngle,
                                       double endAngle) {
  return QelGeoFactoryKvo::Of(*this).CreateCircleBasic(radius, plane, startAngle, endAngle);
}

QelCircle* QelGeoFactoryKvo::CreateCircleBasic(double radius, const QelMathPlane& plane, double startAngle,
                                               double endAngle) {
  return Create<QelCircleKvo>([&](QelCircleKvo& circle) { circle.Set(radius, plane, startAngle, endAngle); });
}

QelEllipse* QelGeoFactory::CreateEllipse(double major, double minor, const QelMathPlane& plane,
                                         double startAngle, double endAngle) {
  return QelGeoFactoryKvo::Of(*this).CreateEllipseBasic(major, minor, plane, startAngle, endAngle);
}

QelEllipse* QelGeoFactoryKvo::CreateEllipseBasic(double major, double minor, const QelMathPlane& plane,
                                                 double startAngle, double endAngle) {
  return Create<QelEllipseKvo>(
      [&](QelEllipseKvo& ellipse) { ellipse.Set(major, minor, plane, startAngle, endAngle); });
}

QelHelix* QelGeoFactory::CreateHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                                     double endAngle, double pitch, int orientation, double radiusEvolution) {
  return QelGeoFactoryKvo::Of(*this).CreateHelixBasic(axis, start, startAngle, endAngle, pitch, orientation,
                                                      radiusEvolution);
}

QelHelix* QelGeoFactoryKvo::CreateHelixBasic(const QelMathLine& axis, const QelMathPoint& start,
                                             double startAngle, double endAngle, double pitch,
                                             int orientation, double radiusEvolution) {
  return Create<QelHelixKvo>(
      [&](QelHelixKvo& helix) {
        helix.Set(axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution);
      },
      true);
}

QelNurbsCurve* QelGeoFactory::CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                               const QelMathSetOfPoints& points, const double* weights,
                                               QelParameterizationOption option, int check) {
  return QelGeoFactoryKvo::Of(*this).CreateNurbsCurveBasic(knots, isRational, points, weights, option, check);
}

QelNurbsCurve* QelGeoFactoryKvo::CreateNurbsCurveBasic(const QelKnotVector& knots, int isRational,
                                                       const QelMathSetOfPoints& points,
                                                       const double* weights,
                                                       QelParameterizationOption option, int check) {
  return Create<QelNurbsCurveKvo>(
      [&](QelNurbsCurveKvo& curve) { curve.Set(knots, isRational != 0, points, weights, option, check); });
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int ix, int iy, int iz) {
  return QelGeoFactoryKvo::Of(*this).CreateSplineCurveBasic(params, points, d1, d2, ix, iy, iz);
}

QelSplineCurve* QelGeoFactoryKvo::CreateSplineCurveBasic(const QelMathSetOfPointsND* params,
                                                         const QelMathSetOfPointsND* points,
                                                         const QelMathSetOfPointsND* d1,
                                                         const QelMathSetOfPointsND* d2, int ix, int iy,
                                                         int iz) {
  return Create<QelSplineCurveKvo>(
      [&](QelSplineCurveKvo& curve) { curve.Set(params, points, d1, d2, ix, iy, iz); });
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params) {
  return QelGeoFactoryKvo::Of(*this).CreateSplineCurveBasic(points, params);
}

QelSplineCurve* QelGeoFactoryKvo::CreateSplineCurveBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                         const double* params) {
  return Create<QelSplineCurveKvo>([&](QelSplineCurveKvo& curve) { curve.Set(points, params); });
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                                 const double* params) {
  return QelGeoFactoryKvo::Of(*this).CreateSplineCurveBasic(points, ix, iy, iz, params);
}

QelSplineCurve* QelGeoFactoryKvo::CreateSplineCurveBasic(const QelMathSetOfPointsND* points, int ix, int iy,
                                                         int iz, const double* params) {
  QelCheckPointer(points, "Set of points");
  const int n = points->GetNumberOfPoints();
  if (n > 0) QelCheckPointer(params, "Array");  // an empty list has none, and is refused below
  const int components[] = {ix, iy, iz};
  for (const int component : components) QelCheckComponent(component, 1, *points);
  QelCheckIncreasing(n, params);

  // A set with end tangents, or one marked periodic, has its say; a plain one gets natural ends.
  QelMathSetOfPointsNDTwoTangents plain(points->GetDimension(), n);
  const auto* shaped = dynamic_cast<const QelMathSetOfPointsNDTwoTangents*>(points);
  if (!shaped) {
    for (int i = 0; i < n; ++i) plain.AddPoint(points->GetPoint(i));
    shaped = &plain;
  }
  std::vector<double> tangents(static_cast<std::size_t>(n * points->GetDimension()));
  if (n > 1) shaped->ComputeTangents(params, tangents.data());

  QelMathSetOfPointsNDWithVectors withTangents(3, n);
  for (int i = 0; i < n; ++i) {
    double point[3], tangent[3];
    for (int c = 0; c < 3; ++c) {
      point[c] = points->GetPoint(i)[components[c]];
      tangent[c] = tangents[static_cast<std::size_t>(components[c] * n + i)];
    }
    withTangents.AddPoint(point, tangent);
  }
  return CreateSplineCurveBasic(&withTangents, params);
}

QelIForeignCurve* QelGeoFactory::CreateForeignCurve(QelForeignCurveData* data) {
  QelForeignDataOwner<QelForeignCurveData> owned(data);
  return QelGeoFactoryKvo::Of(*this).CreateForeignCurveBasic(std::move(owned));
}

QelIForeignCurve* QelGeoFactoryKvo::CreateForeignCurveBasic(QelForeignDataOwner<QelForeignCurveData> data) {
  QelCheckPointer(data.get(), "Foreign data");
  return Create<QelForeignCurveKvo>([&](QelForeignCurveKvo& curve) { curve.SetData(data.get()); });
}

QelProcCurve* QelGeoFactoryProtected::CreateProcCurve(QelProcCurveDef* definition) {
  std::unique_ptr<QelProcCurveDef> owned(definition);
  return QelGeoFactoryKvo::Of(*this).CreateProcCurveBasic(std::move(owned));
}

QelProcCurve* QelGeoFactoryKvo::CreateProcCurveBasic(std::unique_ptr<QelProcCurveDef> definition) {
  return Create<QelProcCurveKvo>([&](QelProcCurveKvo& curve) { curve.SetCurve(std::move(definition)); });
}

// There is no class for these.
QelBezierCurve* QelGeoFactory::CreateBezierCurve(const int& degree, const int& count, const int* orders,
                                                 const QelMathPoint* points) {
  return QelGeoFactoryKvo::Of(*this).CreateBezierCurveBasic(degree, count, orders, points);
}

QelBezierCurve* QelGeoFactoryKvo::CreateBezierCurveBasic(const int&, const int&, const int*,
                                                         const QelMathPoint*) {
  RaiseUnavailableMethod("CreateBezierCurveBasic");
}

QelParabola* QelGeoFactory::CreateParabola(const double& focal, const QelMathPlane& plane) {
  return QelGeoFactoryKvo::Of(*this).CreateParabolaBasic(focal, plane);
}

QelParabola* QelGeoFactoryKvo::CreateParabolaBasic(const double&, const QelMathPlane&) {
  RaiseUnavailableMethod("CreateParabolaBasic");
}

QelHyperbola* QelGeoFactory::CreateHyperbola(const double& a, const double& b, const QelMathPlane& plane) {
  return QelGeoFactoryKvo::Of(*this).CreateHyperbolaBasic(a, b, plane);
}

QelHyperbola* QelGeoFactoryKvo::CreateHyperbolaBasic(const double&, const double&, const QelMathPlane&) {
  RaiseUnavailableMethod("CreateHyperbolaBasic");
}

QelGeometry* QelGeoFactory::CreateOrientable(QelGeometry* geometry) {
  return QelGeoFactoryKvo::Of(*this).CreateOrientableBasic(geometry);
}

QelGeometry* QelGeoFactoryKvo::CreateOrientableBasic(QelGeometry*) {
  RaiseUnavailableMethod("CreateOrientableBasic");
}
