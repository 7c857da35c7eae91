#include <memory>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Foreign/QelForeignDataLink.h"
#include "library/SurfaceKvo.m/Directional/QelDirectionalSurfaceKvo.h"
#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelConeKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelSphereKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusKvo.h"
#include "library/SurfaceKvo.m/Foreign/QelForeignSurfaceKvo.h"
#include "library/SurfaceKvo.m/Nurbs/QelNurbsSurfaceKvo.h"
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"
#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvo.h"
#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceKvo.h"
#include "library/SurfaceKvo.m/Specification/QelSpecSurfaceKvo.h"
#include "library/SurfaceKvo.m/Sweep/QelSweepSegmentSurfaceKvo.h"
#include "library/SurfaceKvo.m/Sweep/QelSweepSurfaceKvo.h"
#include "library/SurfaceKvo.m/Tabulated/QelTabulatedCylinderKvo.h"
#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"
#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelProcSurfaceDef.h"
#include "platform/interfaces/QelSpecSurfaceDef.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurLimits.h"

QelPlane* QelGeoFactoryKvo::CreatePlaneBasic(const QelMathPlane& plane) {
  return Create<QelPlaneKvo>([&](QelPlaneKvo& created) { created.Set(plane); }, {.cleanerRule = 610});
}

// Callers try another surface when there is no plane, so that is no error.
QelPlane* QelGeoFactoryKvo::CreatePlaneBasic(const QelMathPoint& origin, const QelMathPoint& second,
                                             const QelMathPoint& third) {
  for (const QelMathPoint* const point : {&origin, &second, &third}) QelCheckPoint(*point);
  if (!Compare(origin, second)) return nullptr;
  if (!(QelMathLine(origin, second).DistanceTo(third) > GetIdenticalPointTolerance())) return nullptr;
  QelMathPlane plane;
  plane.SetOrigin(origin);
  if (plane.SetDirections(second - origin, third - origin) != 0) return nullptr;
  return CreatePlaneBasic(plane);
}

QelCylinder* QelGeoFactoryKvo::CreateCylinderBasic(const QelMathAxis& axis, double radius, double axisStart,
                                                   double axisEnd, double startAngle, double endAngle) {
  return Create<QelCylinderKvo>(
      [&](QelCylinderKvo& cylinder) { cylinder.Set(axis, radius, axisStart, axisEnd, startAngle, endAngle); },
      {.cleanerRule = 650});
}

QelCone* QelGeoFactoryKvo::CreateConeBasic(const QelMathAxis& axis, double startRadius, double coneAngle,
                                           double startAngle, double endAngle, double startRule,
                                           double endRule) {
  return Create<QelConeKvo>(
      [&](QelConeKvo& cone) {
        cone.Set(axis, startRadius, coneAngle, startAngle, endAngle, startRule, endRule);
      },
      {.cleanerRule = 652});
}

QelSphere* QelGeoFactoryKvo::CreateSphereBasic(const QelMathAxis& axis, double radius, double merStart,
                                               double merEnd, double parStart, double parEnd) {
  return Create<QelSphereKvo>(
      [&](QelSphereKvo& sphere) { sphere.Set(axis, radius, merStart, merEnd, parStart, parEnd); },
      {.cleanerRule = 651});
}

QelTorus* QelGeoFactoryKvo::CreateTorusBasic(const QelMathAxis& axis, double majorRadius, double majorStart,
                                             double majorEnd, double minorRadius, double minorStart,
                                             double minorEnd) {
  return Create<QelTorusKvo>(
      [&](QelTorusKvo& torus) {
        torus.Set(axis, majorRadius, majorStart, majorEnd, minorRadius, minorStart, minorEnd);
      },
      {.cleanerRule = 653});
}

QelNurbsSurface* QelGeoFactoryKvo::CreateNurbsSurfaceBasic(const QelKnotVector& u, const QelKnotVector& v,
                                                           int isRational, const QelMathGridOfPoints& points,
                                                           const double* weights,
                                                           QelParameterizationOption option, int check) {
  return Create<QelNurbsSurfaceKvo>([&](QelNurbsSurfaceKvo& surface) {
    surface.Set(u, v, isRational != 0, points, weights, option, check);
  });
}

QelRevolutionSurface* QelGeoFactoryKvo::CreateRevolutionSurfaceBasic(QelCurve* profile,
                                                                     const QelCrvLimits& limits,
                                                                     const QelMathAxis& axis,
                                                                     double startAngle, double endAngle) {
  return Create<QelRevolutionSurfaceKvo>(
      [&](QelRevolutionSurfaceKvo& surface) { surface.Set(profile, limits, axis, startAngle, endAngle); });
}

QelTabulatedCylinder* QelGeoFactoryKvo::CreateTabulatedCylinderBasic(QelCurve* profile,
                                                                     const QelCrvLimits& limits,
                                                                     const QelMathDirection& direction,
                                                                     double start, double end) {
  return Create<QelTabulatedCylinderKvo>(
      [&](QelTabulatedCylinderKvo& surface) { surface.Set(profile, limits, direction, start, end); });
}

QelRuledSurface* QelGeoFactoryKvo::CreateRuledSurfaceBasic(const QelCurve* first, double vA, double vStart,
                                                           const QelCurve* second, double vB, double vEnd) {
  return Create<QelRuledSurfaceKvo>(
      [&](QelRuledSurfaceKvo& surface) { surface.Set(first, vA, vStart, second, vB, vEnd); });
}

QelRuledSurface* QelGeoFactoryKvo::CreateRuledSurfaceBasic(const QelCurve* curve,
                                                           const QelMathDirection& direction, double angle,
                                                           double vStart, double vEnd,
                                                           const QelCrvLimits* limits,
                                                           const QelListPtrQelCrvParam* stops) {
  return Create<QelRuledSurfaceKvo>([&](QelRuledSurfaceKvo& surface) {
    surface.Set(curve, direction, angle, vStart, vEnd, limits, stops);
  });
}

QelOffsetSurface* QelGeoFactoryKvo::CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             QelSurface* offsetGeometry) {
  return Create<QelOffsetSurfaceKvo>(
      [&](QelOffsetSurfaceKvo& created) { created.Set(offset, reference, offsetGeometry); });
}

QelOffsetSurface* QelGeoFactoryKvo::CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             const QelSurLimits& limits) {
  return Create<QelOffsetSurfaceKvo>(
      [&](QelOffsetSurfaceKvo& created) { created.Set(offset, reference, limits); });
}

QelIForeignSurface* QelGeoFactoryKvo::CreateForeignSurfaceBasic(QelForeignSurfaceData* data) {
  const QelForeignDataOwner<QelForeignSurfaceData> owned(data);
  QelCheckPointer(data, "Foreign data");
  return Create<QelForeignSurfaceKvo>([&](QelForeignSurfaceKvo& surface) { surface.SetData(data); });
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(QelDraftSurfaceCreationData* data) {
  return Create<QelDraftSurfaceKvo>([&](QelDraftSurfaceKvo& draft) { draft.Set(data); });
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(const QelSurface* surface) {
  return Create<QelDraftSurfaceKvo>([&](QelDraftSurfaceKvo& draft) { draft.Set(surface); });
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(
    const QelCurve* neutral, const QelMathDirection& direction, double angle, double length1, double length2,
    QelMathSetOfPointsND& map, const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact) {
  return Create<QelDraftSurfaceKvo>([&](QelDraftSurfaceKvo& draft) {
    draft.Set(neutral, direction, angle, length1, length2, map, limits, exact);
  });
}

QelDirectionalSurface* QelGeoFactoryKvo::CreateDirectionalSurfaceBasic(QelPCurve* contact,
                                                                       QelCrvLimits* limits, double angle,
                                                                       double length,
                                                                       QelMathSetOfPointsND& map) {
  return Create<QelDirectionalSurfaceKvo>(
      [&](QelDirectionalSurfaceKvo& surface) { surface.Set(contact, limits, angle, length, map); });
}

QelSweepSurface* QelGeoFactoryKvo::CreateSweepSurfaceBasic(QelNurbsSurface* surface) {
  return Create<QelSweepSurfaceKvo>([&](QelSweepSurfaceKvo& sweep) { sweep.Set(surface); });
}

QelSweepSegmentSurface* QelGeoFactoryKvo::CreateSweepSegmentSurfaceBasic(
    const QelSweepSegmentSurfaceCreationData* data) {
  return Create<QelSweepSegmentSurfaceKvo>([&](QelSweepSegmentSurfaceKvo& sweep) { sweep.Set(data); });
}

QelSpecSurface* QelGeoFactoryKvo::CreateSpecSurfaceBasic(QelSpecSurfaceDef* definition) {
  std::unique_ptr<QelSpecSurfaceDef> owned(definition);
  return Create<QelSpecSurfaceKvo>([&](QelSpecSurfaceKvo& surface) { surface.Set(std::move(owned)); });
}

QelProcSurface* QelGeoFactoryKvo::CreateProcSurfaceBasic(QelProcSurfaceDef* definition) {
  std::unique_ptr<QelProcSurfaceDef> owned(definition);
  return Create<QelProcSurfaceKvo>([&](QelProcSurfaceKvo& surface) { surface.Set(std::move(owned)); });
}

QelProcOffsetSurface* QelGeoFactoryKvo::CreateProcOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                                     const QelSurLimits& limits) {
  return Create<QelProcOffsetSurfaceKvo>(
      [&](QelProcOffsetSurfaceKvo& created) { created.Set(offset, reference, limits); });
}

QelLinearTransfoSurface* QelGeoFactoryKvo::CreateLinearTransfoSurfaceBasic(
    QelMathTransformation& transformation, QelSurface* surface) {
  return Create<QelLinearTransfoSurfaceKvo>(
      [&](QelLinearTransfoSurfaceKvo& image) { image.Set(transformation, surface); });
}

QelNonLinearTransfoSurface* QelGeoFactoryKvo::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation& transformation, QelSurface* surface) {
  return Create<QelNonLinearTransfoSurfaceKvo>(
      [&](QelNonLinearTransfoSurfaceKvo& image) { image.Set(transformation, surface); });
}

QelNonLinearTransfoSurface* QelGeoFactoryKvo::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) {
  return Create<QelNonLinearTransfoSurfaceKvo>(
      [&](QelNonLinearTransfoSurfaceKvo& image) { image.Set(transformation, surface, limits); });
}
