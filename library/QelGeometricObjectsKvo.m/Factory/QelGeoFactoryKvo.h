#pragma once

#include "platform/objects/QelGeoFactoryProtected.h"

class QelGeoMeshFactory;
class QelKvoJournal;
class QelSoftwareConfiguration;

// The library's factory: makes every concrete geometry, and removes what it has made.
//
// The methods CreateXBasic are the last step of a creation, behind the checks of the protected layer. Their
// bodies stand in one source file for each family. One whose class does not exist yet throws "unavailable".
class QEL_EXPORT QelGeoFactoryKvo final : public QelGeoFactoryProtected {
 public:
  explicit QelGeoFactoryKvo(QelKvoMode mode = QelKvoOrdinary);
  ~QelGeoFactoryKvo() override;
  // An ordinary factory; it makes its container on first use, unless it is bound to one.
  static QelGeoFactoryProtected* CreateItself();

  static const char* ClassName() { return "QelGeoFactoryKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;
  static const QelIID& ClassId() { return MetaObject().ClassId(); }

  // Who holds the factory also holds the container that it extends. Release answers the container's count, or
  // 0 when the factory extends none.
  std::uint32_t AddRef() noexcept override;
  std::uint32_t Release() noexcept override;
  // State 2: the container is going away.
  QelResult ChangeComponentState(int from, int to, const void* context) override;

  // Of another library; null without it.
  QelGeoMeshFactory* GetGeoMeshFactory();

  // Removes an object of this factory. One that others use stays until the last of them goes. With a policy
  // other than 0 its helpers go with it.
  void CommonRemove(QelIKvoObject* object, int policy, QelKvoJournal* journal,
                    QelSoftwareConfiguration* configuration);

  // Points
  QelCartesianPoint* CreateCartesianPointBasic(double x, double y, double z) override;
  QelPointOnCurve* CreatePointOnCurveBasic(const QelCrvParam& param, QelCurve* curve) override;
  QelPointOnSurface* CreatePointOnSurfaceBasic(const QelSurParam& param, QelSurface* surface) override;
  QelPointOnEdgeCurve* CreatePointOnEdgeCurveBasic(int n, QelCurve** curves, QelCrvParam* params,
                                                   QelCurve* edgeCurve) override;
  QelMacroPoint* CreateMacroPointBasic() override;

  // Curves in space
  QelLine* CreateLineBasic(const QelMathPoint& first, const QelMathPoint& second) override;
  QelLine* CreateLineBasic(const QelMathPoint& origin, const QelMathDirection& direction) override;
  QelCircle* CreateCircleBasic(double radius, const QelMathPlane& plane, double startAngle,
                               double endAngle) override;
  QelEllipse* CreateEllipseBasic(double major, double minor, const QelMathPlane& plane, double startAngle,
                                 double endAngle) override;
  QelHelix* CreateHelixBasic(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                             double endAngle, double pitch, int orientation, double radiusEvolution) override;
  QelNurbsCurve* CreateNurbsCurveBasic(const QelKnotVector& knots, int isRational,
                                       const QelMathSetOfPoints& points, const double* weights,
                                       QelParameterizationOption option, int check) override;
  QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int ix, int iy, int iz) override;
  QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsNDWithVectors* points,
                                         const double* params) override;
  QelIForeignCurve* CreateForeignCurveBasic(QelForeignCurveData* data) override;
  QelProcCurve* CreateProcCurveBasic(QelProcCurveDef* definition) override;

  // Curves in a surface's parameter plane
  QelPLine* CreatePLineBasic(QelSurface* support, const QelSurParam& start, const QelSurParam& end) override;
  QelPCircle* CreatePCircleBasic(double radius, const QelSurParam& center, double startAngle, double endAngle,
                                 QelSurface* support) override;
  QelPEllipse* CreatePEllipseBasic(double major, double minor, double offsetAngle, const QelSurParam& center,
                                   double startAngle, double endAngle, QelSurface* support) override;
  QelPParabola* CreatePParabolaBasic(const QelMathAxis2D& axis, double focal, const double* limits,
                                     QelSurface* support) override;
  QelPHyperbola* CreatePHyperbolaBasic(const QelMathAxis2D& axis, double a, double b, const double* limits,
                                       QelSurface* support) override;
  QelPNurbs* CreatePNurbsBasic(QelKnotVector& knots, int isRational, const double* uv, const double* weights,
                               QelSurface* support, QelParameterizationOption option, int check) override;
  QelPSpline* CreatePSplineBasic(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                                 const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iu,
                                 int iv, QelSurface* support) override;
  QelPSpline* CreatePSplineBasic(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                 QelSurface* support) override;
  QelTrimmedPCurve* CreateTrimmedPCurveBasic(QelSurface* support, QelPCurve* reference,
                                             const QelCrvLimits& limits) override;
  QelIForeignPCurve* CreateForeignPCurveBasic(QelForeignPCurveData* data, QelSurface* support) override;
  QelPCurveEquation* CreatePCurveEquationBasic(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                               double start, double end, double maxStart, double maxEnd,
                                               QelSurface* support) override;
  QelNonLinearTransfoPCurve* CreateNonLinearTransfoPCurveBasic(
      QelPCurve* source, double shiftU, double shiftV, QelMathNonLinearTransformation2D* transformation,
      QelSurface* support) override;

  // Edge curves
  QelIntCurve* CreateIntCurveBasic(QelPCurve* first, QelPCurve* second) override;
  QelIntCurve* CreateIntCurveBasic(int n, QelMapX* maps[], double gap) override;
  QelSimCurve* CreateSimCurveBasic(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                                   const QelRawCollint& orientations, double gap) override;
  QelSimCurve* CreateSimCurveBasic(int n, QelMapX* maps[], double gap) override;
  QelMergedCurve* CreateMergedCurveBasic(int n, QelMapX* maps[], double gap) override;
  QelMergedCurve* CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                         const QelCrvLimits& secondLimits) override;
  QelMergedCurve* CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                         const QelCrvLimits& secondLimits,
                                         const QelMathSetOfPointsND& couples, double gap) override;
  QelContactCurve* CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface) override;

  // Laws
  QelConstantLaw* CreateConstantLawBasic(double t1, double t2, double value) override;
  QelLinearLaw* CreateLinearLawBasic(double t1, double v1, double t2, double v2) override;
  QelSTypeLaw* CreateSTypeLawBasic(double t1, double v1, int order1, double t2, double v2,
                                   int order2) override;
  QelSplineLaw* CreateSplineLawBasic(int n, const double* params, const double* values) override;
  QelCompositeLaw* CreateCompositeLawBasic(int n, const double* params,
                                           const QelMathFunctionX** functions) override;
  QelCompositeLaw* CreateC2ExtrapolationCompositeLawBasic(const QelLaw* law, double minValue, double maxValue,
                                                          int mode) override;

  // Surfaces
  QelPlane* CreatePlaneBasic(const QelMathPlane& plane) override;
  QelCylinder* CreateCylinderBasic(const QelMathAxis& axis, double radius, double axisStart, double axisEnd,
                                   double startAngle, double endAngle) override;
  QelCone* CreateConeBasic(const QelMathAxis& axis, double startRadius, double coneAngle, double startAngle,
                           double endAngle, double startRule, double endRule) override;
  QelSphere* CreateSphereBasic(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                               double parStart, double parEnd) override;
  QelTorus* CreateTorusBasic(const QelMathAxis& axis, double majorRadius, double majorStart, double majorEnd,
                             double minorRadius, double minorStart, double minorEnd) override;
  QelNurbsSurface* CreateNurbsSurfaceBasic(const QelKnotVector& u, const QelKnotVector& v, int isRational,
                                           const QelMathGridOfPoints& points, const double* weights,
                                           QelParameterizationOption option, int check) override;
  QelRevolutionSurface* CreateRevolutionSurfaceBasic(QelCurve* profile, const QelCrvLimits& limits,
                                                     const QelMathAxis& axis, double startAngle,
                                                     double endAngle) override;
  QelTabulatedCylinder* CreateTabulatedCylinderBasic(QelCurve* profile, const QelCrvLimits& limits,
                                                     const QelMathDirection& direction, double start,
                                                     double end) override;
  QelRuledSurface* CreateRuledSurfaceBasic(const QelCurve* first, double vA, double vStart,
                                           const QelCurve* second, double vB, double vEnd) override;
  QelRuledSurface* CreateRuledSurfaceBasic(const QelCurve* curve, const QelMathDirection& direction,
                                           double angle, double vStart, double vEnd,
                                           const QelCrvLimits* limits,
                                           const QelListPtrQelCrvParam* stops) override;
  QelOffsetSurface* CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                             QelSurface* offsetGeometry) override;
  QelOffsetSurface* CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                             const QelSurLimits& limits) override;
  QelIForeignSurface* CreateForeignSurfaceBasic(QelForeignSurfaceData* data) override;
  QelDraftSurface* CreateDraftSurfaceBasic(QelDraftSurfaceCreationData* data) override;
  QelDraftSurface* CreateDraftSurfaceBasic(const QelSurface* surface) override;
  QelDraftSurface* CreateDraftSurfaceBasic(const QelCurve* neutral, const QelMathDirection& direction,
                                           double angle, double length1, double length2,
                                           QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                           const QelListPtrQelCrvParam* exact) override;
  QelGenericRuledSurface* CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND* params,
                                                         const QelMathSetOfPointsND* sections,
                                                         const QelMathSetOfPointsND* d1,
                                                         const QelMathSetOfPointsND* d2, int offsetT1,
                                                         int offsetT2) override;
  QelGenericFillet* CreateGenericFilletBasic(const QelMathSetOfPointsND* params,
                                             const QelMathSetOfPointsND* sections,
                                             const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                             int iTrace1, int iTrace2, int iCenter, int iSectorU,
                                             const QelMathBox2D* box) override;
  QelCircularSweep* CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors* points,
                                             const double* params) override;
  QelDirectionalSurface* CreateDirectionalSurfaceBasic(QelPCurve* contact, QelCrvLimits* limits, double angle,
                                                       double length, QelMathSetOfPointsND& map) override;
  QelSweepSurface* CreateSweepSurfaceBasic(QelNurbsSurface* surface) override;
  QelSweepSegmentSurface* CreateSweepSegmentSurfaceBasic(
      const QelSweepSegmentSurfaceCreationData* data) override;
  QelSpecSurface* CreateSpecSurfaceBasic(QelSpecSurfaceDef* definition) override;
  QelProcSurface* CreateProcSurfaceBasic(QelProcSurfaceDef* definition) override;
  QelProcOffsetSurface* CreateProcOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits) override;
  QelLinearTransfoSurface* CreateLinearTransfoSurfaceBasic(QelMathTransformation& transformation,
                                                           QelSurface* surface) override;
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurfaceBasic(
      QelMathNonLinearTransformation& transformation, QelSurface* surface) override;
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurfaceBasic(
      QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) override;
  QelFilletSurface* CreateFilletSurfaceBasic(const QelMathSetOfPointsND* params,
                                             const QelMathSetOfPointsND* sections,
                                             const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                             int iTrace1, int iTrace2, int iCenter, int iSectorU,
                                             short configuration, double radius, QelGeometry* support1,
                                             QelGeometry* support2, int orientation1, int orientation2,
                                             QelGeometry* contact1, QelGeometry* contact2,
                                             int& orientation) override;
  QelFilletSurface* CreateFilletSurfaceBasic(const QelMathSetOfPointsND* params,
                                             const QelMathSetOfPointsND* sections,
                                             const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                             int iTrace1, int iTrace2, int iCenter, int iSectorU,
                                             short configuration, QelCurve* spine, QelLaw* radius,
                                             QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
                                             int orientation1, int orientation2, QelGeometry* contact1,
                                             QelGeometry* contact2, int& orientation, int g1) override;
  QelFilletSurface* CreateChordalFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, double chord, QelGeometry* support1, QelGeometry* support2,
      int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
      int& orientation) override;
  QelFilletSurface* CreateChordalFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelCurve* spine, QelLaw* chord, QelLaw* mapping,
      QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1,
      QelGeometry* contact2, int& orientation, int flag) override;
  QelFilletSurface* CreateBiTangentCircleFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius,
      QelLaw* mapping, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
      QelGeometry* contact1, QelGeometry* contact2, int& orientation) override;
  QelFilletSurface* CreateSweepCircleSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, double radius, QelCurve* circleSpine, QelGeometry* support1,
      QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
      int& orientation) override;
  QelFilletSurface* CreateTriTangentFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelGeometry* support1, QelGeometry* support2, QelGeometry* support3,
      int orientation1, int orientation2, int orientation3, QelGeometry* contact1, QelGeometry* contact2,
      QelGeometry* contact3, int& orientation) override;
  QelChamferSurface* CreateChamferSurfaceBasic(const QelMathSetOfPointsND* params,
                                               const QelMathSetOfPointsND* sections,
                                               const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                               int iTrace1, int iTrace2, short planeOnMiddleOfTrack,
                                               int toolType, double first, double second,
                                               QelSurface* surface1, QelSurface* surface2, int orientation1,
                                               int orientation2, QelGeometry* contact1,
                                               QelGeometry* contact2) override;

 private:
  bool IsExtension() const;  // of a container, which made it

  QelBaseUnknown* _meshFactory = nullptr;
};

// A container's own interface with one reference added.
extern "C" QEL_EXPORT QelBaseUnknown* CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container,
                                                                             QelBaseUnknown*);
