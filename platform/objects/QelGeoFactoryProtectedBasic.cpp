#include "platform/objects/QelGeoFactoryProtected.h"

// What a factory can't create until a class of the library defines it.
QelCartesianPoint* QelGeoFactoryProtected::CreateCartesianPointBasic(double, double, double) {
  RaiseUnavailableMethod("CreateCartesianPointBasic");
}
QelPointOnCurve* QelGeoFactoryProtected::CreatePointOnCurveBasic(const QelCrvParam&, QelCurve*) {
  RaiseUnavailableMethod("CreatePointOnCurveBasic");
}
QelPointOnSurface* QelGeoFactoryProtected::CreatePointOnSurfaceBasic(const QelSurParam&, QelSurface*) {
  RaiseUnavailableMethod("CreatePointOnSurfaceBasic");
}
QelPointOnEdgeCurve* QelGeoFactoryProtected::CreatePointOnEdgeCurveBasic(int, QelCurve**, QelCrvParam*,
                                                                         QelCurve*) {
  RaiseUnavailableMethod("CreatePointOnEdgeCurveBasic");
}
QelMacroPoint* QelGeoFactoryProtected::CreateMacroPointBasic() {
  RaiseUnavailableMethod("CreateMacroPointBasic");
}
QelLine* QelGeoFactoryProtected::CreateLineBasic(const QelMathPoint&, const QelMathPoint&) {
  RaiseUnavailableMethod("CreateLineBasic");
}
QelLine* QelGeoFactoryProtected::CreateLineBasic(const QelMathPoint&, const QelMathDirection&) {
  RaiseUnavailableMethod("CreateLineBasic");
}
QelCircle* QelGeoFactoryProtected::CreateCircleBasic(double, const QelMathPlane&, double, double) {
  RaiseUnavailableMethod("CreateCircleBasic");
}
QelEllipse* QelGeoFactoryProtected::CreateEllipseBasic(double, double, const QelMathPlane&, double, double) {
  RaiseUnavailableMethod("CreateEllipseBasic");
}
QelHelix* QelGeoFactoryProtected::CreateHelixBasic(const QelMathLine&, const QelMathPoint&, double, double,
                                                   double, int, double) {
  RaiseUnavailableMethod("CreateHelixBasic");
}
QelNurbsCurve* QelGeoFactoryProtected::CreateNurbsCurveBasic(const QelKnotVector&, int,
                                                             const QelMathSetOfPoints&, const double*,
                                                             QelParameterizationOption, int) {
  RaiseUnavailableMethod("CreateNurbsCurveBasic");
}
QelSplineCurve* QelGeoFactoryProtected::CreateSplineCurveBasic(const QelMathSetOfPointsND*,
                                                               const QelMathSetOfPointsND*,
                                                               const QelMathSetOfPointsND*,
                                                               const QelMathSetOfPointsND*, int, int, int) {
  RaiseUnavailableMethod("CreateSplineCurveBasic");
}
QelSplineCurve* QelGeoFactoryProtected::CreateSplineCurveBasic(const QelMathSetOfPointsNDWithVectors*,
                                                               const double*) {
  RaiseUnavailableMethod("CreateSplineCurveBasic");
}
QelIForeignCurve* QelGeoFactoryProtected::CreateForeignCurveBasic(QelForeignCurveData*) {
  RaiseUnavailableMethod("CreateForeignCurveBasic");
}
QelProcCurve* QelGeoFactoryProtected::CreateProcCurveBasic(QelProcCurveDef*) {
  RaiseUnavailableMethod("CreateProcCurveBasic");
}
QelPLine* QelGeoFactoryProtected::CreatePLineBasic(QelSurface*, const QelSurParam&, const QelSurParam&) {
  RaiseUnavailableMethod("CreatePLineBasic");
}
QelPCircle* QelGeoFactoryProtected::CreatePCircleBasic(double, const QelSurParam&, double, double,
                                                       QelSurface*) {
  RaiseUnavailableMethod("CreatePCircleBasic");
}
QelPEllipse* QelGeoFactoryProtected::CreatePEllipseBasic(double, double, double, const QelSurParam&, double,
                                                         double, QelSurface*) {
  RaiseUnavailableMethod("CreatePEllipseBasic");
}
QelPParabola* QelGeoFactoryProtected::CreatePParabolaBasic(const QelMathAxis2D&, double, const double*,
                                                           QelSurface*) {
  RaiseUnavailableMethod("CreatePParabolaBasic");
}
QelPHyperbola* QelGeoFactoryProtected::CreatePHyperbolaBasic(const QelMathAxis2D&, double, double,
                                                             const double*, QelSurface*) {
  RaiseUnavailableMethod("CreatePHyperbolaBasic");
}
QelPNurbs* QelGeoFactoryProtected::CreatePNurbsBasic(QelKnotVector&, int, const double*, const double*,
                                                     QelSurface*, QelParameterizationOption, int) {
  RaiseUnavailableMethod("CreatePNurbsBasic");
}
QelPSpline* QelGeoFactoryProtected::CreatePSplineBasic(const QelMathSetOfPointsND*,
                                                       const QelMathSetOfPointsND*,
                                                       const QelMathSetOfPointsND*,
                                                       const QelMathSetOfPointsND*, int, int, QelSurface*) {
  RaiseUnavailableMethod("CreatePSplineBasic");
}
QelPSpline* QelGeoFactoryProtected::CreatePSplineBasic(const QelMathSetOfPointsNDWithVectors*, const double*,
                                                       QelSurface*) {
  RaiseUnavailableMethod("CreatePSplineBasic");
}
QelTrimmedPCurve* QelGeoFactoryProtected::CreateTrimmedPCurveBasic(QelSurface*, QelPCurve*,
                                                                   const QelCrvLimits&) {
  RaiseUnavailableMethod("CreateTrimmedPCurveBasic");
}
QelIForeignPCurve* QelGeoFactoryProtected::CreateForeignPCurveBasic(QelForeignPCurveData*, QelSurface*) {
  RaiseUnavailableMethod("CreateForeignPCurveBasic");
}
QelPCurveEquation* QelGeoFactoryProtected::CreatePCurveEquationBasic(const QelMathFunctionX*,
                                                                     const QelMathFunctionX*, double, double,
                                                                     double, double, QelSurface*) {
  RaiseUnavailableMethod("CreatePCurveEquationBasic");
}
QelNonLinearTransfoPCurve* QelGeoFactoryProtected::CreateNonLinearTransfoPCurveBasic(
    QelPCurve*, double, double, QelMathNonLinearTransformation2D*, QelSurface*) {
  RaiseUnavailableMethod("CreateNonLinearTransfoPCurveBasic");
}
QelIntCurve* QelGeoFactoryProtected::CreateIntCurveBasic(QelPCurve*, QelPCurve*) {
  RaiseUnavailableMethod("CreateIntCurveBasic");
}
QelIntCurve* QelGeoFactoryProtected::CreateIntCurveBasic(int, QelMapX*[], double) {
  RaiseUnavailableMethod("CreateIntCurveBasic");
}
QelSimCurve* QelGeoFactoryProtected::CreateSimCurveBasic(const QelListPtrQelCurve&,
                                                         const QelListPtrQelCrvLimits&, const QelRawCollint&,
                                                         double) {
  RaiseUnavailableMethod("CreateSimCurveBasic");
}
QelSimCurve* QelGeoFactoryProtected::CreateSimCurveBasic(int, QelMapX*[], double) {
  RaiseUnavailableMethod("CreateSimCurveBasic");
}
QelMergedCurve* QelGeoFactoryProtected::CreateMergedCurveBasic(int, QelMapX*[], double) {
  RaiseUnavailableMethod("CreateMergedCurveBasic");
}
QelMergedCurve* QelGeoFactoryProtected::CreateMergedCurveBasic(QelCurve*, const QelCrvLimits&, QelCurve*,
                                                               const QelCrvLimits&) {
  RaiseUnavailableMethod("CreateMergedCurveBasic");
}
QelMergedCurve* QelGeoFactoryProtected::CreateMergedCurveBasic(QelCurve*, const QelCrvLimits&, QelCurve*,
                                                               const QelCrvLimits&,
                                                               const QelMathSetOfPointsND&, double) {
  RaiseUnavailableMethod("CreateMergedCurveBasic");
}
QelContactCurve* QelGeoFactoryProtected::CreateContactCurveBasic(QelCurve*, QelSurface*) {
  RaiseUnavailableMethod("CreateContactCurveBasic");
}
QelConstantLaw* QelGeoFactoryProtected::CreateConstantLawBasic(double, double, double) {
  RaiseUnavailableMethod("CreateConstantLawBasic");
}
QelLinearLaw* QelGeoFactoryProtected::CreateLinearLawBasic(double, double, double, double) {
  RaiseUnavailableMethod("CreateLinearLawBasic");
}
QelSTypeLaw* QelGeoFactoryProtected::CreateSTypeLawBasic(double, double, int, double, double, int) {
  RaiseUnavailableMethod("CreateSTypeLawBasic");
}
QelSplineLaw* QelGeoFactoryProtected::CreateSplineLawBasic(int, const double*, const double*) {
  RaiseUnavailableMethod("CreateSplineLawBasic");
}
QelCompositeLaw* QelGeoFactoryProtected::CreateCompositeLawBasic(int, const double*,
                                                                 const QelMathFunctionX**) {
  RaiseUnavailableMethod("CreateCompositeLawBasic");
}
QelCompositeLaw* QelGeoFactoryProtected::CreateC2ExtrapolationCompositeLawBasic(const QelLaw*, double, double,
                                                                                int) {
  RaiseUnavailableMethod("CreateC2ExtrapolationCompositeLawBasic");
}
QelPlane* QelGeoFactoryProtected::CreatePlaneBasic(const QelMathPlane&) {
  RaiseUnavailableMethod("CreatePlaneBasic");
}
QelCylinder* QelGeoFactoryProtected::CreateCylinderBasic(const QelMathAxis&, double, double, double, double,
                                                         double) {
  RaiseUnavailableMethod("CreateCylinderBasic");
}
QelCone* QelGeoFactoryProtected::CreateConeBasic(const QelMathAxis&, double, double, double, double, double,
                                                 double) {
  RaiseUnavailableMethod("CreateConeBasic");
}
QelSphere* QelGeoFactoryProtected::CreateSphereBasic(const QelMathAxis&, double, double, double, double,
                                                     double) {
  RaiseUnavailableMethod("CreateSphereBasic");
}
QelTorus* QelGeoFactoryProtected::CreateTorusBasic(const QelMathAxis&, double, double, double, double, double,
                                                   double) {
  RaiseUnavailableMethod("CreateTorusBasic");
}
QelNurbsSurface* QelGeoFactoryProtected::CreateNurbsSurfaceBasic(const QelKnotVector&, const QelKnotVector&,
                                                                 int, const QelMathGridOfPoints&,
                                                                 const double*, QelParameterizationOption,
                                                                 int) {
  RaiseUnavailableMethod("CreateNurbsSurfaceBasic");
}
QelRevolutionSurface* QelGeoFactoryProtected::CreateRevolutionSurfaceBasic(QelCurve*, const QelCrvLimits&,
                                                                           const QelMathAxis&, double,
                                                                           double) {
  RaiseUnavailableMethod("CreateRevolutionSurfaceBasic");
}
QelTabulatedCylinder* QelGeoFactoryProtected::CreateTabulatedCylinderBasic(QelCurve*, const QelCrvLimits&,
                                                                           const QelMathDirection&, double,
                                                                           double) {
  RaiseUnavailableMethod("CreateTabulatedCylinderBasic");
}
QelRuledSurface* QelGeoFactoryProtected::CreateRuledSurfaceBasic(const QelCurve*, double, double,
                                                                 const QelCurve*, double, double) {
  RaiseUnavailableMethod("CreateRuledSurfaceBasic");
}
QelRuledSurface* QelGeoFactoryProtected::CreateRuledSurfaceBasic(const QelCurve*, const QelMathDirection&,
                                                                 double, double, double, const QelCrvLimits*,
                                                                 const QelListPtrQelCrvParam*) {
  RaiseUnavailableMethod("CreateRuledSurfaceBasic");
}
QelOffsetSurface* QelGeoFactoryProtected::CreateOffsetSurfaceBasic(double, QelSurface*, QelSurface*) {
  RaiseUnavailableMethod("CreateOffsetSurfaceBasic");
}
QelOffsetSurface* QelGeoFactoryProtected::CreateOffsetSurfaceBasic(double, QelSurface*, const QelSurLimits&) {
  RaiseUnavailableMethod("CreateOffsetSurfaceBasic");
}
QelIForeignSurface* QelGeoFactoryProtected::CreateForeignSurfaceBasic(QelForeignSurfaceData*) {
  RaiseUnavailableMethod("CreateForeignSurfaceBasic");
}
QelDraftSurface* QelGeoFactoryProtected::CreateDraftSurfaceBasic(QelDraftSurfaceCreationData*) {
  RaiseUnavailableMethod("CreateDraftSurfaceBasic");
}
QelDraftSurface* QelGeoFactoryProtected::CreateDraftSurfaceBasic(const QelSurface*) {
  RaiseUnavailableMethod("CreateDraftSurfaceBasic");
}
QelDraftSurface* QelGeoFactoryProtected::CreateDraftSurfaceBasic(const QelCurve*, const QelMathDirection&,
                                                                 double, double, double,
                                                                 QelMathSetOfPointsND&, const QelCrvLimits*,
                                                                 const QelListPtrQelCrvParam*) {
  RaiseUnavailableMethod("CreateDraftSurfaceBasic");
}
QelGenericRuledSurface* QelGeoFactoryProtected::CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND*,
                                                                               const QelMathSetOfPointsND*,
                                                                               const QelMathSetOfPointsND*,
                                                                               const QelMathSetOfPointsND*,
                                                                               int, int) {
  RaiseUnavailableMethod("CreateGenericRuledSurfaceBasic");
}
QelGenericFillet* QelGeoFactoryProtected::CreateGenericFilletBasic(const QelMathSetOfPointsND*,
                                                                   const QelMathSetOfPointsND*,
                                                                   const QelMathSetOfPointsND*,
                                                                   const QelMathSetOfPointsND*, int, int, int,
                                                                   int, const QelMathBox2D*) {
  RaiseUnavailableMethod("CreateGenericFilletBasic");
}
QelCircularSweep* QelGeoFactoryProtected::CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors*,
                                                                   const double*) {
  RaiseUnavailableMethod("CreateCircularSweepBasic");
}
QelDirectionalSurface* QelGeoFactoryProtected::CreateDirectionalSurfaceBasic(QelPCurve*, QelCrvLimits*,
                                                                             double, double,
                                                                             QelMathSetOfPointsND&) {
  RaiseUnavailableMethod("CreateDirectionalSurfaceBasic");
}
QelSweepSurface* QelGeoFactoryProtected::CreateSweepSurfaceBasic(QelNurbsSurface*) {
  RaiseUnavailableMethod("CreateSweepSurfaceBasic");
}
QelSweepSegmentSurface* QelGeoFactoryProtected::CreateSweepSegmentSurfaceBasic(
    const QelSweepSegmentSurfaceCreationData*) {
  RaiseUnavailableMethod("CreateSweepSegmentSurfaceBasic");
}
QelSpecSurface* QelGeoFactoryProtected::CreateSpecSurfaceBasic(QelSpecSurfaceDef*) {
  RaiseUnavailableMethod("CreateSpecSurfaceBasic");
}
QelProcSurface* QelGeoFactoryProtected::CreateProcSurfaceBasic(QelProcSurfaceDef*) {
  RaiseUnavailableMethod("CreateProcSurfaceBasic");
}
QelProcOffsetSurface* QelGeoFactoryProtected::CreateProcOffsetSurfaceBasic(double, QelSurface*,
                                                                           const QelSurLimits&) {
  RaiseUnavailableMethod("CreateProcOffsetSurfaceBasic");
}
QelLinearTransfoSurface* QelGeoFactoryProtected::CreateLinearTransfoSurfaceBasic(QelMathTransformation&,
                                                                                 QelSurface*) {
  RaiseUnavailableMethod("CreateLinearTransfoSurfaceBasic");
}
QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation&, QelSurface*) {
  RaiseUnavailableMethod("CreateNonLinearTransfoSurfaceBasic");
}
QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation&, QelSurface*, QelSurLimits&) {
  RaiseUnavailableMethod("CreateNonLinearTransfoSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateFilletSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, double, QelGeometry*, QelGeometry*, int, int,
    QelGeometry*, QelGeometry*, int&) {
  RaiseUnavailableMethod("CreateFilletSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateFilletSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, QelCurve*, QelLaw*, QelLaw*, QelGeometry*,
    QelGeometry*, int, int, QelGeometry*, QelGeometry*, int&, int) {
  RaiseUnavailableMethod("CreateFilletSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateChordalFilletSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, double, QelGeometry*, QelGeometry*, int, int,
    QelGeometry*, QelGeometry*, int&) {
  RaiseUnavailableMethod("CreateChordalFilletSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateChordalFilletSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, QelCurve*, QelLaw*, QelLaw*, QelGeometry*,
    QelGeometry*, int, int, QelGeometry*, QelGeometry*, int&, int) {
  RaiseUnavailableMethod("CreateChordalFilletSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateBiTangentCircleFilletSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, QelCurve*, QelCurve*, QelLaw*, QelLaw*,
    QelGeometry*, QelGeometry*, int, int, QelGeometry*, QelGeometry*, int&) {
  RaiseUnavailableMethod("CreateBiTangentCircleFilletSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateSweepCircleSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, double, QelCurve*, QelGeometry*, QelGeometry*,
    int, int, QelGeometry*, QelGeometry*, int&) {
  RaiseUnavailableMethod("CreateSweepCircleSurfaceBasic");
}
QelFilletSurface* QelGeoFactoryProtected::CreateTriTangentFilletSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, int, int, short, QelGeometry*, QelGeometry*, QelGeometry*, int,
    int, int, QelGeometry*, QelGeometry*, QelGeometry*, int&) {
  RaiseUnavailableMethod("CreateTriTangentFilletSurfaceBasic");
}
QelChamferSurface* QelGeoFactoryProtected::CreateChamferSurfaceBasic(
    const QelMathSetOfPointsND*, const QelMathSetOfPointsND*, const QelMathSetOfPointsND*,
    const QelMathSetOfPointsND*, int, int, short, int, double, double, QelSurface*, QelSurface*, int, int,
    QelGeometry*, QelGeometry*) {
  RaiseUnavailableMethod("CreateChamferSurfaceBasic");
}
QelBezierCurve* QelGeoFactoryProtected::CreateBezierCurveBasic(const int&, const int&, const int*,
                                                               const QelMathPoint*) {
  RaiseUnavailableMethod("CreateBezierCurveBasic");
}
QelParabola* QelGeoFactoryProtected::CreateParabolaBasic(const double&, const QelMathPlane&) {
  RaiseUnavailableMethod("CreateParabolaBasic");
}
QelHyperbola* QelGeoFactoryProtected::CreateHyperbolaBasic(const double&, const double&,
                                                           const QelMathPlane&) {
  RaiseUnavailableMethod("CreateHyperbolaBasic");
}
QelGeometry* QelGeoFactoryProtected::CreateOrientableBasic(QelGeometry*) {
  RaiseUnavailableMethod("CreateOrientableBasic");
}
