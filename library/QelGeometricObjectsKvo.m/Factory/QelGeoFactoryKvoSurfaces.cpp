#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"

QelPlane* QelGeoFactoryKvo::CreatePlaneBasic(const QelMathPlane& plane) {
  return Create<QelPlaneKvo>([&](QelPlaneKvo& created) { created.Set(plane); }, {.cleanerRule = 610});
}

QelCylinder* QelGeoFactoryKvo::CreateCylinderBasic(const QelMathAxis& axis, double radius, double axisStart,
                                                   double axisEnd, double startAngle, double endAngle) {
  QelUnavailable("CreateCylinderBasic", axis, radius, axisStart, axisEnd, startAngle, endAngle);
}

QelCone* QelGeoFactoryKvo::CreateConeBasic(const QelMathAxis& axis, double startRadius, double coneAngle,
                                           double startAngle, double endAngle, double startRule,
                                           double endRule) {
  QelUnavailable("CreateConeBasic", axis, startRadius, coneAngle, startAngle, endAngle, startRule, endRule);
}

QelSphere* QelGeoFactoryKvo::CreateSphereBasic(const QelMathAxis& axis, double radius, double merStart,
                                               double merEnd, double parStart, double parEnd) {
  QelUnavailable("CreateSphereBasic", axis, radius, merStart, merEnd, parStart, parEnd);
}

QelTorus* QelGeoFactoryKvo::CreateTorusBasic(const QelMathAxis& axis, double majorRadius, double majorStart,
                                             double majorEnd, double minorRadius, double minorStart,
                                             double minorEnd) {
  QelUnavailable("CreateTorusBasic", axis, majorRadius, majorStart, majorEnd, minorRadius, minorStart,
                 minorEnd);
}

QelNurbsSurface* QelGeoFactoryKvo::CreateNurbsSurfaceBasic(const QelKnotVector& u, const QelKnotVector& v,
                                                           int isRational, const QelMathGridOfPoints& points,
                                                           const double* weights,
                                                           QelParameterizationOption option, int check) {
  QelUnavailable("CreateNurbsSurfaceBasic", u, v, isRational, points, weights, option, check);
}

QelRevolutionSurface* QelGeoFactoryKvo::CreateRevolutionSurfaceBasic(QelCurve* profile,
                                                                     const QelCrvLimits& limits,
                                                                     const QelMathAxis& axis,
                                                                     double startAngle, double endAngle) {
  QelUnavailable("CreateRevolutionSurfaceBasic", profile, limits, axis, startAngle, endAngle);
}

QelTabulatedCylinder* QelGeoFactoryKvo::CreateTabulatedCylinderBasic(QelCurve* profile,
                                                                     const QelCrvLimits& limits,
                                                                     const QelMathDirection& direction,
                                                                     double start, double end) {
  QelUnavailable("CreateTabulatedCylinderBasic", profile, limits, direction, start, end);
}

QelRuledSurface* QelGeoFactoryKvo::CreateRuledSurfaceBasic(const QelCurve* first, double vA, double vStart,
                                                           const QelCurve* second, double vB, double vEnd) {
  QelUnavailable("CreateRuledSurfaceBasic", first, vA, vStart, second, vB, vEnd);
}

QelRuledSurface* QelGeoFactoryKvo::CreateRuledSurfaceBasic(const QelCurve* curve,
                                                           const QelMathDirection& direction, double angle,
                                                           double vStart, double vEnd,
                                                           const QelCrvLimits* limits,
                                                           const QelListPtrQelCrvParam* stops) {
  QelUnavailable("CreateRuledSurfaceBasic", curve, direction, angle, vStart, vEnd, limits, stops);
}

QelOffsetSurface* QelGeoFactoryKvo::CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             QelSurface* offsetGeometry) {
  QelUnavailable("CreateOffsetSurfaceBasic", offset, reference, offsetGeometry);
}

QelOffsetSurface* QelGeoFactoryKvo::CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             const QelSurLimits& limits) {
  QelUnavailable("CreateOffsetSurfaceBasic", offset, reference, limits);
}

QelIForeignSurface* QelGeoFactoryKvo::CreateForeignSurfaceBasic(QelForeignSurfaceData* data) {
  QelUnavailable("CreateForeignSurfaceBasic", data);
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(QelDraftSurfaceCreationData* data) {
  QelUnavailable("CreateDraftSurfaceBasic", data);
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(const QelSurface* surface) {
  QelUnavailable("CreateDraftSurfaceBasic", surface);
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(
    const QelCurve* neutral, const QelMathDirection& direction, double angle, double length1, double length2,
    QelMathSetOfPointsND& map, const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact) {
  QelUnavailable("CreateDraftSurfaceBasic", neutral, direction, angle, length1, length2, map, limits, exact);
}

QelGenericRuledSurface* QelGeoFactoryKvo::CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND* params,
                                                                         const QelMathSetOfPointsND* sections,
                                                                         const QelMathSetOfPointsND* d1,
                                                                         const QelMathSetOfPointsND* d2,
                                                                         int offsetT1, int offsetT2) {
  QelUnavailable("CreateGenericRuledSurfaceBasic", params, sections, d1, d2, offsetT1, offsetT2);
}

QelGenericFillet* QelGeoFactoryKvo::CreateGenericFilletBasic(const QelMathSetOfPointsND* params,
                                                             const QelMathSetOfPointsND* sections,
                                                             const QelMathSetOfPointsND* d1,
                                                             const QelMathSetOfPointsND* d2, int iTrace1,
                                                             int iTrace2, int iCenter, int iSectorU,
                                                             const QelMathBox2D* box) {
  QelUnavailable("CreateGenericFilletBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                 box);
}

QelCircularSweep* QelGeoFactoryKvo::CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                             const double* params) {
  QelUnavailable("CreateCircularSweepBasic", points, params);
}

QelDirectionalSurface* QelGeoFactoryKvo::CreateDirectionalSurfaceBasic(QelPCurve* contact,
                                                                       QelCrvLimits* limits, double angle,
                                                                       double length,
                                                                       QelMathSetOfPointsND& map) {
  QelUnavailable("CreateDirectionalSurfaceBasic", contact, limits, angle, length, map);
}

QelSweepSurface* QelGeoFactoryKvo::CreateSweepSurfaceBasic(QelNurbsSurface* surface) {
  QelUnavailable("CreateSweepSurfaceBasic", surface);
}

QelSweepSegmentSurface* QelGeoFactoryKvo::CreateSweepSegmentSurfaceBasic(
    const QelSweepSegmentSurfaceCreationData* data) {
  QelUnavailable("CreateSweepSegmentSurfaceBasic", data);
}

QelSpecSurface* QelGeoFactoryKvo::CreateSpecSurfaceBasic(QelSpecSurfaceDef* definition) {
  QelUnavailable("CreateSpecSurfaceBasic", definition);
}

QelProcSurface* QelGeoFactoryKvo::CreateProcSurfaceBasic(QelProcSurfaceDef* definition) {
  QelUnavailable("CreateProcSurfaceBasic", definition);
}

QelProcOffsetSurface* QelGeoFactoryKvo::CreateProcOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                                     const QelSurLimits& limits) {
  QelUnavailable("CreateProcOffsetSurfaceBasic", offset, reference, limits);
}

QelLinearTransfoSurface* QelGeoFactoryKvo::CreateLinearTransfoSurfaceBasic(
    QelMathTransformation& transformation, QelSurface* surface) {
  QelUnavailable("CreateLinearTransfoSurfaceBasic", transformation, surface);
}

QelNonLinearTransfoSurface* QelGeoFactoryKvo::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation& transformation, QelSurface* surface) {
  QelUnavailable("CreateNonLinearTransfoSurfaceBasic", transformation, surface);
}

QelNonLinearTransfoSurface* QelGeoFactoryKvo::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) {
  QelUnavailable("CreateNonLinearTransfoSurfaceBasic", transformation, surface, limits);
}

QelFilletSurface* QelGeoFactoryKvo::CreateFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  QelUnavailable("CreateFilletSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                 configuration, radius, support1, support2, orientation1, orientation2, contact1, contact2,
                 orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  QelUnavailable("CreateFilletSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                 configuration, spine, radius, mapping, support1, support2, orientation1, orientation2,
                 contact1, contact2, orientation, g1);
}

QelFilletSurface* QelGeoFactoryKvo::CreateChordalFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  QelUnavailable("CreateChordalFilletSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU, configuration, chord, support1, support2, orientation1, orientation2, contact1,
                 contact2, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateChordalFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int flag) {
  QelUnavailable("CreateChordalFilletSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU, configuration, spine, chord, mapping, support1, support2, orientation1,
                 orientation2, contact1, contact2, orientation, flag);
}

QelFilletSurface* QelGeoFactoryKvo::CreateBiTangentCircleFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  QelUnavailable("CreateBiTangentCircleFilletSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2,
                 iCenter, iSectorU, configuration, circleSpine, radiusSpine, radius, mapping, support1,
                 support2, orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateSweepCircleSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  QelUnavailable("CreateSweepCircleSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU, configuration, radius, circleSpine, support1, support2, orientation1, orientation2,
                 contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateTriTangentFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  QelUnavailable("CreateTriTangentFilletSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU, configuration, support1, support2, support3, orientation1, orientation2,
                 orientation3, contact1, contact2, contact3, orientation);
}

QelChamferSurface* QelGeoFactoryKvo::CreateChamferSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  QelUnavailable("CreateChamferSurfaceBasic", params, sections, d1, d2, iTrace1, iTrace2,
                 planeOnMiddleOfTrack, toolType, first, second, surface1, surface2, orientation1,
                 orientation2, contact1, contact2);
}
