#pragma once

#include <memory>

#include "library/Shared.m/Foreign/QelForeignDataLink.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelGeoFactoryProtected.h"

class QelSoftwareConfiguration;
struct QelChamferDefinition;
struct QelFilletDefinition;
struct QelFilletSections;

// The library's factory: makes every concrete geometry, and removes what it has made.
//
// Its methods CreateXBasic are what CreateX of QelGeoFactory or QelGeoFactoryProtected calls. Both stand side
// by side, in one source file for each family. The class's set-up checks the arguments. There is no class for
// Bezier curves, parabolas, hyperbolas and orientable geometry in space: their methods throw "unavailable".
class QEL_EXPORT QelGeoFactoryKvo final : public QelGeoFactoryProtected {
 public:
  explicit QelGeoFactoryKvo(QelKvoMode mode = QelKvoOrdinary);
  ~QelGeoFactoryKvo() override;
  // An ordinary factory; it makes its container on first use, unless it is bound to one.
  static QelGeoFactoryProtected* CreateItself();
  // What makes the objects of a factory, for its creation methods. Somebody can still hold a factory that is
  // closed: it makes none.
  static QelGeoFactoryKvo& Of(const QelGeoFactory& factory);
  // Throws "unavailable" with the operation's name for a factory that was made before the library was
  // started.
  static QelGeoFactoryKvo& Of(QelGeoFactoryProtected& factory,
                              const char* operation = "QelGeoFactoryProtected::Create");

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
  QelCartesianPoint* CreateCartesianPointBasic(double x, double y, double z);
  QelPointOnCurve* CreatePointOnCurveBasic(const QelCrvParam& param, QelCurve* curve);
  QelPointOnSurface* CreatePointOnSurfaceBasic(const QelSurParam& param, QelSurface* surface);
  QelPointOnEdgeCurve* CreatePointOnEdgeCurveBasic(int n, QelCurve** curves, QelCrvParam* params,
                                                   QelCurve* edgeCurve);
  QelMacroPoint* CreateMacroPointBasic();

  // Curves in space
  QelLine* CreateLineBasic(const QelMathPoint& first, const QelMathPoint& second);
  QelLine* CreateLineBasic(const QelMathPoint& origin, const QelMathDirection& direction);
  QelCircle* CreateCircleBasic(double radius, const QelMathPlane& plane, double startAngle, double endAngle);
  QelEllipse* CreateEllipseBasic(double major, double minor, const QelMathPlane& plane, double startAngle,
                                 double endAngle);
  QelHelix* CreateHelixBasic(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                             double endAngle, double pitch, int orientation, double radiusEvolution);
  QelNurbsCurve* CreateNurbsCurveBasic(const QelKnotVector& knots, int isRational,
                                       const QelMathSetOfPoints& points, const double* weights,
                                       QelParameterizationOption option, int check);
  QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int ix, int iy, int iz);
  QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsNDWithVectors* points, const double* params);
  // The tangents are found.
  QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                         const double* params);
  QelIForeignCurve* CreateForeignCurveBasic(QelForeignDataOwner<QelForeignCurveData> data);
  QelProcCurve* CreateProcCurveBasic(std::unique_ptr<QelProcCurveDef> definition);

  // Curves in a surface's parameter plane
  QelPLine* CreatePLineBasic(QelSurface* support, const QelSurParam& start, const QelSurParam& end);
  QelPCircle* CreatePCircleBasic(double radius, const QelSurParam& center, double startAngle, double endAngle,
                                 QelSurface* support);
  QelPEllipse* CreatePEllipseBasic(double major, double minor, double offsetAngle, const QelSurParam& center,
                                   double startAngle, double endAngle, QelSurface* support);
  QelPParabola* CreatePParabolaBasic(const QelMathAxis2D& axis, double focal, const double* limits,
                                     QelSurface* support);
  QelPHyperbola* CreatePHyperbolaBasic(const QelMathAxis2D& axis, double a, double b, const double* limits,
                                       QelSurface* support);
  QelPNurbs* CreatePNurbsBasic(QelKnotVector& knots, int isRational, const double* uv, const double* weights,
                               QelSurface* support, QelParameterizationOption option, int check);
  QelPSpline* CreatePSplineBasic(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                                 const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iu,
                                 int iv, QelSurface* support);
  QelPSpline* CreatePSplineBasic(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                 QelSurface* support);
  QelTrimmedPCurve* CreateTrimmedPCurveBasic(QelSurface* support, QelPCurve* reference,
                                             const QelCrvLimits& limits);
  QelIForeignPCurve* CreateForeignPCurveBasic(QelForeignDataOwner<QelForeignPCurveData> data,
                                              QelSurface* support);
  QelPCurveEquation* CreatePCurveEquationBasic(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                               double start, double end, double maxStart, double maxEnd,
                                               QelSurface* support);
  QelNonLinearTransfoPCurve* CreateNonLinearTransfoPCurveBasic(
      QelPCurve* source, double shiftU, double shiftV,
      std::unique_ptr<QelMathNonLinearTransformation2D> transformation, QelSurface* support);

  // Edge curves
  QelIntCurve* CreateIntCurveBasic(QelPCurve* first, QelPCurve* second);
  QelIntCurve* CreateIntCurveBasic(int n, QelMapX* maps[], double gap);
  QelSimCurve* CreateSimCurveBasic(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                                   const QelRawCollint& orientations, double gap);
  QelSimCurve* CreateSimCurveBasic(int n, QelMapX* maps[], double gap);
  QelMergedCurve* CreateMergedCurveBasic(int n, QelMapX* maps[], double gap);
  QelMergedCurve* CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                         const QelCrvLimits& secondLimits);
  QelMergedCurve* CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                         const QelCrvLimits& secondLimits,
                                         const QelMathSetOfPointsND& couples, double gap);
  QelContactCurve* CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface);

  // Laws
  QelConstantLaw* CreateConstantLawBasic(double t1, double t2, double value);
  QelLinearLaw* CreateLinearLawBasic(double t1, double v1, double t2, double v2);
  QelSTypeLaw* CreateSTypeLawBasic(double t1, double v1, int order1, double t2, double v2, int order2);
  QelSplineLaw* CreateSplineLawBasic(int n, const double* params, const double* values);
  QelCompositeLaw* CreateCompositeLawBasic(int n, const double* params, const QelMathFunctionX** functions);
  QelCompositeLaw* CreateC2ExtrapolationCompositeLawBasic(const QelLaw* law, double minValue, double maxValue,
                                                          int mode);

  // Surfaces
  QelPlane* CreatePlaneBasic(const QelMathPlane& plane);
  QelPlane* CreatePlaneBasic(const QelMathPoint& origin, const QelMathPoint& second,
                             const QelMathPoint& third);
  QelCylinder* CreateCylinderBasic(const QelMathAxis& axis, double radius, double axisStart, double axisEnd,
                                   double startAngle, double endAngle);
  QelCone* CreateConeBasic(const QelMathAxis& axis, double startRadius, double coneAngle, double startAngle,
                           double endAngle, double startRule, double endRule);
  QelSphere* CreateSphereBasic(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                               double parStart, double parEnd);
  QelTorus* CreateTorusBasic(const QelMathAxis& axis, double majorRadius, double majorStart, double majorEnd,
                             double minorRadius, double minorStart, double minorEnd);
  QelNurbsSurface* CreateNurbsSurfaceBasic(const QelKnotVector& u, const QelKnotVector& v, int isRational,
                                           const QelMathGridOfPoints& points, const double* weights,
                                           QelParameterizationOption option, int check);
  QelRevolutionSurface* CreateRevolutionSurfaceBasic(QelCurve* profile, const QelCrvLimits& limits,
                                                     const QelMathAxis& axis, double startAngle,
                                                     double endAngle);
  QelTabulatedCylinder* CreateTabulatedCylinderBasic(QelCurve* profile, const QelCrvLimits& limits,
                                                     const QelMathDirection& direction, double start,
                                                     double end);
  QelRuledSurface* CreateRuledSurfaceBasic(const QelCurve* first, double vA, double vStart,
                                           const QelCurve* second, double vB, double vEnd);
  QelRuledSurface* CreateRuledSurfaceBasic(const QelCurve* curve, const QelMathDirection& direction,
                                           double angle, double vStart, double vEnd,
                                           const QelCrvLimits* limits, const QelListPtrQelCrvParam* stops);
  QelOffsetSurface* CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                             QelSurface* offsetGeometry);
  QelOffsetSurface* CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                             const QelSurLimits& limits);
  QelIForeignSurface* CreateForeignSurfaceBasic(QelForeignDataOwner<QelForeignSurfaceData> data);
  QelDraftSurface* CreateDraftSurfaceBasic(QelDraftSurfaceCreationData* data);
  QelDraftSurface* CreateDraftSurfaceBasic(const QelSurface* surface);
  QelDraftSurface* CreateDraftSurfaceBasic(const QelCurve* neutral, const QelMathDirection& direction,
                                           double angle, double length1, double length2,
                                           QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                           const QelListPtrQelCrvParam* exact);
  QelGenericRuledSurface* CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND* params,
                                                         const QelMathSetOfPointsND* sections,
                                                         const QelMathSetOfPointsND* d1,
                                                         const QelMathSetOfPointsND* d2, int offsetT1,
                                                         int offsetT2);
  QelGenericFillet* CreateGenericFilletBasic(const QelFilletSections& sections, const QelMathBox2D* box);
  QelCircularSweep* CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors* points,
                                             const double* params);
  QelDirectionalSurface* CreateDirectionalSurfaceBasic(QelPCurve* contact, QelCrvLimits* limits, double angle,
                                                       double length, QelMathSetOfPointsND& map);
  QelSweepSurface* CreateSweepSurfaceBasic(QelNurbsSurface* surface);
  QelSweepSegmentSurface* CreateSweepSegmentSurfaceBasic(const QelSweepSegmentSurfaceCreationData* data);
  QelSpecSurface* CreateSpecSurfaceBasic(std::unique_ptr<QelSpecSurfaceDef> definition);
  QelProcSurface* CreateProcSurfaceBasic(std::unique_ptr<QelProcSurfaceDef> definition);
  QelProcOffsetSurface* CreateProcOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits);
  QelLinearTransfoSurface* CreateLinearTransfoSurfaceBasic(QelMathTransformation& transformation,
                                                           QelSurface* surface);
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurfaceBasic(
      QelMathNonLinearTransformation& transformation, QelSurface* surface);
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurfaceBasic(
      QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits);
  // The last value is an answer: the new fillet's orientation.
  QelFilletSurface* CreateFilletSurfaceBasic(const QelFilletDefinition& definition, double radius,
                                             int& orientation);
  QelFilletSurface* CreateFilletSurfaceBasic(const QelFilletDefinition& definition, QelCurve* spine,
                                             QelLaw* radius, QelLaw* mapping, bool isG1, int& orientation);
  QelFilletSurface* CreateChordalFilletSurfaceBasic(const QelFilletDefinition& definition, double chord,
                                                    int& orientation);
  QelFilletSurface* CreateChordalFilletSurfaceBasic(const QelFilletDefinition& definition, QelCurve* spine,
                                                    QelLaw* chord, QelLaw* mapping, int& orientation);
  QelFilletSurface* CreateBiTangentCircleFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                            QelCurve* circleSpine, QelCurve* radiusSpine,
                                                            QelLaw* radius, QelLaw* mapping,
                                                            int& orientation);
  QelFilletSurface* CreateSweepCircleSurfaceBasic(const QelFilletDefinition& definition, double radius,
                                                  QelCurve* circleSpine, int& orientation);
  QelFilletSurface* CreateTriTangentFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                       int& orientation);
  QelChamferSurface* CreateChamferSurfaceBasic(const QelChamferDefinition& definition);

  // Not available.
  QelBezierCurve* CreateBezierCurveBasic(const int& degree, const int& count, const int* orders,
                                         const QelMathPoint* points);
  QelParabola* CreateParabolaBasic(const double& focal, const QelMathPlane& plane);
  QelHyperbola* CreateHyperbolaBasic(const double& a, const double& b, const QelMathPlane& plane);
  QelGeometry* CreateOrientableBasic(QelGeometry* geometry);

 private:
  bool IsExtension() const;  // of a container, which made it

  QelBaseUnknown* _meshFactory = nullptr;
};

// A container's own interface with one reference added.
extern "C" QEL_EXPORT QelBaseUnknown* CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container,
                                                                             QelBaseUnknown*);
