/*
 * Checks the input for points, curves in space and edge curves, then has the Basic method of the
 * same kind make the object. The checks' results are not used, so a check can stop a creation only
 * by not returning, as the error thrown in CreateContactCurve does. Pointers are checked before
 * anything is read through them, and that order must be kept. One spline overload does more: it
 * computes tangents from bare points and passes them to the overload that takes points with
 * vectors. CheckMaps serves the creations that start from an array of maps.
 */
#include <algorithm>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"

// Creation of points, curves in space and edge curves: checks and conversions.

QelCartesianPoint* QelGeoFactoryProtected::CreateCartesianPoint(double x, double y, double z) {
  // The three numbers are wrapped in a temporary point so that they pass the same check as the
  // points of a line.
  QelCheckPoint(QelMathPoint(x, y, z));
  return CreateCartesianPointBasic(x, y, z);
}

QelPointOnCurve* QelGeoFactoryProtected::CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve) {
  QelCheckPointer(curve, "Curve pointer");
  QelCheckNumber(param.GetLocalParam(), "Parameter");
  return CreatePointOnCurveBasic(param, curve);
}

QelPointOnSurface* QelGeoFactoryProtected::CreatePointOnSurface(const QelSurParam& param,
                                                                QelSurface* surface) {
  QelCheckPointer(surface, "Surface pointer");
  QelCheckParam(param);
  return CreatePointOnSurfaceBasic(param, surface);
}

QelPointOnEdgeCurve* QelGeoFactoryProtected::CreatePointOnEdgeCurve(int n, QelCurve** curves,
                                                                    QelCrvParam* params,
                                                                    QelCurve* edgeCurve) {
  QelCheckPointer(edgeCurve, "Curve pointer");
  // Both arrays must exist even when n is 0, and they are checked before the loop because it
  // indexes them.
  QelCheckPointer(curves, "Array");
  QelCheckPointer(params, "Array");
  // Each curve is paired with the parameter at the same index. With n equal to 0 or less the loop
  // does nothing and only the edge curve and the arrays have been checked.
  for (int i = 0; i < n; ++i) {
    QelCheckPointer(curves[i], "Curve pointer");
    QelCheckNumber(params[i].GetLocalParam(), "Parameter");
  }
  return CreatePointOnEdgeCurveBasic(n, curves, params, edgeCurve);
}

QelMacroPoint* QelGeoFactoryProtected::CreateMacroPoint() { return CreateMacroPointBasic(); }

QelLine* QelGeoFactoryProtected::CreateLine(const QelMathPoint& first, const QelMathPoint& second) {
  QelCheckPoint(first);
  QelCheckPoint(second);
  return CreateLineBasic(first, second);
}

QelLine* QelGeoFactoryProtected::CreateLine(const QelMathPoint& origin, const QelMathDirection& direction) {
  QelCheckPoint(origin);
  QelCheckDirection(direction, "Direction");
  return CreateLineBasic(origin, direction);
}

QelCircle* QelGeoFactoryProtected::CreateCircle(double radius, const QelMathPlane& plane, double startAngle,
                                                double endAngle) {
  QelCheckCircle(radius, plane, startAngle, endAngle);
  return CreateCircleBasic(radius, plane, startAngle, endAngle);
}

QelEllipse* QelGeoFactoryProtected::CreateEllipse(double major, double minor, const QelMathPlane& plane,
                                                  double startAngle, double endAngle) {
  QelCheckEllipse(major, minor, plane, startAngle, endAngle);
  return CreateEllipseBasic(major, minor, plane, startAngle, endAngle);
}

QelHelix* QelGeoFactoryProtected::CreateHelix(const QelMathLine& axis, const QelMathPoint& start,
                                              double startAngle, double endAngle, double pitch,
                                              int orientation, double radiusEvolution) {
  // The check also gets the factory's tolerance for identical points, so what is accepted as a
  // helix can depend on the factory. CreateHelixBasic is not given that tolerance.
  QelCheckHelix(axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution,
                GetIdenticalPointTolerance());
  return CreateHelixBasic(axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution);
}

QelNurbsCurve* QelGeoFactoryProtected::CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                                        const QelMathSetOfPoints& points,
                                                        const double* weights,
                                                        QelParameterizationOption option, int check) {
  // Only the knots, the rational flag, the points and the weights are checked; option and check go
  // on as they came.
  QelCheckNurbsCurve(knots, isRational, points, weights);
  return CreateNurbsCurveBasic(knots, isRational, points, weights, option, check);
}

QelSplineCurve* QelGeoFactoryProtected::CreateSplineCurve(const QelMathSetOfPointsND* params,
                                                          const QelMathSetOfPointsND* points,
                                                          const QelMathSetOfPointsND* d1,
                                                          const QelMathSetOfPointsND* d2, int ix, int iy,
                                                          int iz) {
  QelCheckSamples(params, points, d1, d2);
  return CreateSplineCurveBasic(params, points, d1, d2, ix, iy, iz);
}

QelSplineCurve* QelGeoFactoryProtected::CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                                          const double* params) {
  QelCheckSamples(points, params);
  return CreateSplineCurveBasic(points, params);
}

// Makes a spline from points without derivatives: finds a tangent at each point, picks three
// components as x, y and z, and ends in the overload for points with vectors.
QelSplineCurve* QelGeoFactoryProtected::CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy,
                                                          int iz, const double* params) {
  QelCheckPointer(points, "Set of points");
  QelCheckPointer(params, "Array");
  const int components[] = {ix, iy, iz};
  // ix, iy and iz are zero-based and each names a single component, hence the width of 1. They
  // index both the points and the tangents below, so they must be checked first.
  for (const int component : components) QelCheckComponent(component, 1, *points);
  const int n = points->GetNumberOfPoints();
  // The parameters must be known to increase before ComputeTangents works with them.
  QelCheckIncreasing(n, params);

  // A set with end tangents, or one marked periodic, has its say; a plain one gets natural ends.
  QelMathSetOfPointsNDTwoTangents plain(points->GetDimension(), n);
  // The test is on the object's real type, since points is declared as the plain base set and may
  // still carry end tangents.
  const auto* shaped = dynamic_cast<const QelMathSetOfPointsNDTwoTangents*>(points);
  if (!shaped) {
    // The copy keeps all components, not only the three chosen, so the indices ix, iy and iz
    // remain valid for the tangents. plain is declared outside this block because shaped points to
    // it until the tangents are computed.
    for (int i = 0; i < n; ++i) plain.AddPoint(points->GetPoint(i));
    shaped = &plain;
  }
  // Room for one value per point and component, all zero at first.
  std::vector<double> tangents(static_cast<std::size_t>(n * points->GetDimension()));
  // A single point has no neighbour to give it a direction, so it keeps the zero tangent from the
  // vector. With no points the vector is empty and the loops below do nothing.
  if (n > 1) shaped->ComputeTangents(params, tangents.data());

  // This set has three components whatever the dimension of the input. It is a local object and
  // lives only until this method returns.
  QelMathSetOfPointsNDWithVectors withTangents(3, n);
  for (int i = 0; i < n; ++i) {
    double point[3], tangent[3];
    for (int c = 0; c < 3; ++c) {
      point[c] = points->GetPoint(i)[components[c]];
      // Tangents are stored component by component, not point by point. With n = 4, component 2 of
      // point 1 is at 2 * 4 + 1 = 9.
      tangent[c] = tangents[static_cast<std::size_t>(components[c] * n + i)];
    }
    withTangents.AddPoint(point, tangent);
  }
  // Going through the public overload puts the computed set through QelCheckSamples as well,
  // before the Basic method sees it.
  return CreateSplineCurve(&withTangents, params);
}

QelIForeignCurve* QelGeoFactoryProtected::CreateForeignCurve(QelForeignCurveData* data) {
  QelCheckPointer(data, "Foreign data");
  return CreateForeignCurveBasic(data);
}

QelProcCurve* QelGeoFactoryProtected::CreateProcCurve(QelProcCurveDef* definition) {
  QelCheckPointer(definition, "Definition");
  return CreateProcCurveBasic(definition);
}

namespace {

// Shared by the intersection, simultaneous and merged curves made from maps. The array itself must
// exist even when n is 0; only its first n entries are looked at.
void CheckMaps(int n, QelMapX* const maps[], double gap) {
  QelCheckPointer(maps, "Array");
  for (int i = 0; i < n; ++i) QelCheckPointer(maps[i], "Map");
  QelCheckNumber(gap, "Gap");
}

}  // namespace

// A missing second p-curve is refused below, with the limits that it would have to have.
QelIntCurve* QelGeoFactoryProtected::CreateIntCurve(QelPCurve* first, QelPCurve* second) {
  QelCheckPointer(first, "Curve pointer");
  return CreateIntCurveBasic(first, second);
}

QelIntCurve* QelGeoFactoryProtected::CreateIntCurve(int n, QelMapX* maps[], double gap) {
  CheckMaps(n, maps, gap);
  return CreateIntCurveBasic(n, maps, gap);
}

QelSimCurve* QelGeoFactoryProtected::CreateSimCurve(const QelListPtrQelCurve& curves,
                                                    const QelListPtrQelCrvLimits& limits,
                                                    const QelRawCollint& orientations, double gap) {
  // Taking the longest list as the expected count means that whichever list is too short is the
  // one that fails. With sizes 3, 2 and 3, n is 3 and the error is about the limits, not the
  // curves.
  const int n = std::max({curves.Size(), limits.Size(), orientations.Size()});
  QelCheckCount(curves.Size(), n, "Number of Curves");
  QelCheckCount(limits.Size(), n, "Number of Limits");
  QelCheckCount(orientations.Size(), n, "Number of Orientations");
  // These lists are indexed from 1, unlike the plain arrays above. The counts are checked first so
  // that no index runs past a shorter list.
  for (int i = 1; i <= n; ++i) {
    QelCheckPointer(curves[i], "Curve pointer");
    const QelCrvLimits* const range = limits[i];
    // A single curve may come with null limits; with two or more, each needs its own.
    if (n > 1) QelCheckPointer(range, "Limits");
    // The test on range covers the single curve without limits, where dereferencing would fail.
    if (range) QelCheckOptionalLimits(*range);
    QelCheckOrientation(orientations[i]);
  }
  QelCheckNumber(gap, "Gap");
  return CreateSimCurveBasic(curves, limits, orientations, gap);
}

QelSimCurve* QelGeoFactoryProtected::CreateSimCurve(int n, QelMapX* maps[], double gap) {
  CheckMaps(n, maps, gap);
  return CreateSimCurveBasic(n, maps, gap);
}

QelMergedCurve* QelGeoFactoryProtected::CreateMergedCurve(int n, QelMapX* maps[], double gap) {
  CheckMaps(n, maps, gap);
  return CreateMergedCurveBasic(n, maps, gap);
}

QelMergedCurve* QelGeoFactoryProtected::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                          QelCurve* second,
                                                          const QelCrvLimits& secondLimits) {
  QelCheckPointer(first, "First Curve");
  QelCheckOptionalLimits(firstLimits);
  QelCheckOptionalLimits(secondLimits);
  return CreateMergedCurveBasic(first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactoryProtected::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                          QelCurve* second, const QelCrvLimits& secondLimits,
                                                          const QelMathSetOfPointsND& couples, double gap) {
  QelCheckPointer(first, "First Curve");
  QelCheckPointer(second, "Second Curve");
  QelCheckOptionalLimits(firstLimits);
  QelCheckOptionalLimits(secondLimits);
  // couples is a reference, so the address is never null; the call is there for the set itself.
  QelCheckSet(&couples);
  QelCheckNumber(gap, "Gap");
  return CreateMergedCurveBasic(first, firstLimits, second, secondLimits, couples, gap);
}

QelContactCurve* QelGeoFactoryProtected::CreateContactCurve(QelCurve* edgeCurve, QelSurface* surface) {
  QelCheckPointer(edgeCurve, "Curve pointer");
  QelCheckPointer(surface, "Surface pointer");
  // The parameter is any QelCurve, so the compiler cannot ensure an edge curve; the type is tested
  // at run time. The error carries the type found and the name of the class wanted.
  if (!edgeCurve->IsATypeOf(QelEdgeCurve::TypeCode))
    QelGeometricObjectsInputError(0x2000E)
        .SetParameters(2, edgeCurve->IsA(), QelEdgeCurve::ClassName())
        .Throw("QelGeoFactoryProtected", __LINE__);
  return CreateContactCurveBasic(edgeCurve, surface);
}

// Nobody offers these. The error names the method that would make them.
QelBezierCurve* QelGeoFactoryProtected::CreateBezierCurve(const int& degree, const int& count,
                                                          const int* orders, const QelMathPoint* points) {
  // No argument is checked here or in the three methods below, so what comes back does not depend
  // on a check made in this layer.
  return CreateBezierCurveBasic(degree, count, orders, points);
}

QelParabola* QelGeoFactoryProtected::CreateParabola(const double& focal, const QelMathPlane& plane) {
  return CreateParabolaBasic(focal, plane);
}

QelHyperbola* QelGeoFactoryProtected::CreateHyperbola(const double& a, const double& b,
                                                      const QelMathPlane& plane) {
  return CreateHyperbolaBasic(a, b, plane);
}

QelGeometry* QelGeoFactoryProtected::CreateOrientable(QelGeometry* geometry) {
  return CreateOrientableBasic(geometry);
}
