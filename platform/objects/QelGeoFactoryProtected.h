#pragma once

#include <memory>
#include <new>
#include <utility>

#include "platform/framework/QelBaseUnknown.h"
#include "platform/framework/QelLists.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/objects/QelKvoMode.h"
#include "platform/objects/QelRootContainerKvo.h"

class QelBezierCurve;
class QelCartesianPoint;
class QelChamferSurface;
class QelCircle;
class QelCircularSweep;
class QelCompositeLaw;
class QelCone;
class QelConstantLaw;
class QelContactCurve;
class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelCylinder;
class QelDirectionalSurface;
class QelDraftSurface;
class QelDraftSurfaceCreationData;
class QelEllipse;
class QelFilletSurface;
class QelForeignCurveData;
class QelForeignPCurveData;
class QelForeignSurfaceData;
class QelGenericFillet;
class QelGenericRuledSurface;
class QelGeometry;
class QelHelix;
class QelHyperbola;
class QelIForeignCurve;
class QelIForeignPCurve;
class QelIForeignSurface;
class QelIntCurve;
class QelKnotVector;
class QelLaw;
class QelLine;
class QelLinearLaw;
class QelLinearTransfoSurface;
class QelMacroPoint;
class QelMapX;
class QelMathAxis;
class QelMathAxis2D;
class QelMathBox2D;
class QelMathDirection;
class QelMathFunctionX;
class QelMathGridOfPoints;
class QelMathLine;
class QelMathNonLinearTransformation;
class QelMathNonLinearTransformation2D;
class QelMathPlane;
class QelMathPoint;
class QelMathSetOfPoints;
class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;
class QelMathTransformation;
class QelMergedCurve;
class QelNonLinearTransfoPCurve;
class QelNonLinearTransfoSurface;
class QelNurbsCurve;
class QelNurbsSurface;
class QelOffsetSurface;
class QelParabola;
class QelPCircle;
class QelPCurve;
class QelPCurveEquation;
class QelPEllipse;
class QelPHyperbola;
class QelPlane;
class QelPLine;
class QelPNurbs;
class QelPointOnCurve;
class QelPointOnEdgeCurve;
class QelPointOnSurface;
class QelPParabola;
class QelProcCurve;
class QelProcCurveDef;
class QelProcOffsetSurface;
class QelProcSurface;
class QelProcSurfaceDef;
class QelPSpline;
class QelRevolutionSurface;
class QelRuledSurface;
class QelSimCurve;
class QelSpecSurface;
class QelSpecSurfaceDef;
class QelSphere;
class QelSplineCurve;
class QelSplineLaw;
class QelSTypeLaw;
class QelSurface;
class QelSurLimits;
class QelSurParam;
class QelSweepSegmentSurface;
class QelSweepSegmentSurfaceCreationData;
class QelSweepSurface;
class QelTabulatedCylinder;
class QelTorus;
class QelTrimmedPCurve;
enum QelParameterizationOption : int;

// How a creation ends: the cleaner rule to run (0: none), and whether the object's users hear of it.
struct QelCreation {
  int cleanerRule = 0;
  bool modifiedAfter = false;
};

// The factory as the library's own code sees it. It makes objects in a root container, which it creates on
// first use. The methods CreateX check what they are given, then call CreateXBasic, which the library
// defines.
//
// As an extension of a root container it answers the operations of the container's interface, a
// QelGeoFactory.
class QEL_EXPORT QelGeoFactoryProtected : public QelBaseUnknown {
 public:
  explicit QelGeoFactoryProtected(QelKvoMode mode = QelKvoOrdinary);
  ~QelGeoFactoryProtected() override;

  // Makes the extension of every new root container. Null: one that creates nothing.
  using Creator = QelGeoFactoryProtected* (*)();
  static void SetCreator(Creator creator);
  static Creator GetCreator();
  // Null for null and for a closed factory.
  static QelGeoFactoryProtected* GetFactoryProtectedInterface(const QelGeoFactory* factory);

  using QelBaseUnknown::QueryInterface;
  QelResult QueryInterface(const QelIID& id, void** out) override;
  QelBaseUnknown* GetImpl(int which = 0) override;  // the container; 1: this object
  void SetImpl(QelBaseUnknown* container) override;
  void OnInterfaceUnused() noexcept override;

  // The handle of the container that matches the factory's mode, made on first use. The factory closes a
  // container that it made itself.
  QelRootContainerKvo* GetRootContainer();
  void InitRootContainer();
  bool IsExplicit() const { return _isExplicit; }
  // Null until the container exists.
  QelRootContainerKvo* FindRootContainer() const { return _container; }

  [[noreturn]] static void RaiseUnavailableMethod(const char* method);

  // True when the points are farther apart than the resolution.
  bool Compare(const QelMathPoint& first, const QelMathPoint& second);
  double GetIdenticalPointTolerance();
  double GetKvoInternalTol();

  // A copy in this factory.
  QelGeometry* Clone(const QelGeometry* object);

  // An empty object of the same class as another one, inserted.
  QelIKvoObject* CreateEmpty(const QelKvoObject& like);

  // Makes an object of the class Impl: setUp gives it its definition before it's inserted. When anything
  // throws, the container holds what it held before.
  template <class Impl, class SetUp>
  typename Impl::Interface* Create(SetUp&& setUp, QelCreation creation = {});

  // --- Creation with checks. See QelGeoFactory.
  QelCartesianPoint* CreateCartesianPoint(double x, double y, double z);
  QelPointOnCurve* CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve);
  QelPointOnSurface* CreatePointOnSurface(const QelSurParam& param, QelSurface* surface);
  QelPointOnEdgeCurve* CreatePointOnEdgeCurve(int n, QelCurve** curves, QelCrvParam* params,
                                              QelCurve* edgeCurve);
  QelMacroPoint* CreateMacroPoint();
  QelLine* CreateLine(const QelMathPoint& first, const QelMathPoint& second);
  QelLine* CreateLine(const QelMathPoint& origin, const QelMathDirection& direction);
  QelCircle* CreateCircle(double radius, const QelMathPlane& plane, double startAngle = 0.0,
                          double endAngle = Qel2PI);
  QelEllipse* CreateEllipse(double major, double minor, const QelMathPlane& plane, double startAngle = 0.0,
                            double endAngle = Qel2PI);
  QelHelix* CreateHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                        double endAngle, double pitch, int orientation, double radiusEvolution);
  QelNurbsCurve* CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                  const QelMathSetOfPoints& points, const double* weights,
                                  QelParameterizationOption option, int check = 1);
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                                    const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int ix,
                                    int iy, int iz);
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points, const double* params);
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                    const double* params);
  QelIForeignCurve* CreateForeignCurve(QelForeignCurveData* data);
  QelProcCurve* CreateProcCurve(QelProcCurveDef* definition);
  QelPLine* CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support);
  QelPCircle* CreatePCircle(double radius, const QelSurParam& center, double startAngle, double endAngle,
                            QelSurface* support);
  QelPEllipse* CreatePEllipse(double major, double minor, double offsetAngle, const QelSurParam& center,
                              double startAngle, double endAngle, QelSurface* support);
  QelPParabola* CreatePParabola(const QelMathAxis2D& axis, double focal, const double* limits,
                                QelSurface* support);
  QelPHyperbola* CreatePHyperbola(const QelMathAxis2D& axis, double a, double b, const double* limits,
                                  QelSurface* support);
  QelPNurbs* CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv, const double* weights,
                          QelSurface* support, QelParameterizationOption option, int check = 1);
  QelPSpline* CreatePSpline(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                            const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iu, int iv,
                            QelSurface* support);
  QelPSpline* CreatePSpline(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                            QelSurface* support);
  QelTrimmedPCurve* CreateTrimmedPCurve(QelSurface* support, QelPCurve* reference,
                                        const QelCrvLimits& limits);
  QelIForeignPCurve* CreateForeignPCurve(QelForeignPCurveData* data, QelSurface* support);
  QelPCurveEquation* CreatePCurveEquation(const QelMathFunctionX* u, const QelMathFunctionX* v, double start,
                                          double end, double maxStart, double maxEnd, QelSurface* support);
  QelNonLinearTransfoPCurve* CreateNonLinearTransfoPCurve(QelPCurve* source, double shiftU, double shiftV,
                                                          QelMathNonLinearTransformation2D* transformation,
                                                          QelSurface* support);
  QelIntCurve* CreateIntCurve(QelPCurve* first, QelPCurve* second);
  QelIntCurve* CreateIntCurve(int n, QelMapX* maps[], double gap);
  QelSimCurve* CreateSimCurve(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                              const QelRawCollint& orientations, double gap);
  QelSimCurve* CreateSimCurve(int n, QelMapX* maps[], double gap);
  QelMergedCurve* CreateMergedCurve(int n, QelMapX* maps[], double gap);
  QelMergedCurve* CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                    const QelCrvLimits& secondLimits);
  QelMergedCurve* CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                    const QelCrvLimits& secondLimits, const QelMathSetOfPointsND& couples,
                                    double gap);
  QelContactCurve* CreateContactCurve(QelCurve* edgeCurve, QelSurface* surface);
  QelConstantLaw* CreateConstantLaw(double t1, double t2, double value);
  QelLinearLaw* CreateLinearLaw(double t1, double v1, double t2, double v2);
  QelSTypeLaw* CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2, int order2);
  QelSplineLaw* CreateSplineLaw(int n, const double* params, const double* values);
  QelCompositeLaw* CreateCompositeLaw(int n, const double* params, const QelMathFunctionX** functions);
  QelCompositeLaw* CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue, double maxValue,
                                                     int mode);
  QelPlane* CreatePlane(const QelMathPlane& plane);
  QelPlane* CreatePlane(const QelMathPoint& origin, const QelMathPoint& second, const QelMathPoint& third);
  QelCylinder* CreateCylinder(const QelMathAxis& axis, double radius, double axisStart, double axisEnd,
                              double startAngle, double endAngle);
  QelCone* CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle, double startAngle,
                      double endAngle, double startRule, double endRule);
  QelSphere* CreateSphere(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                          double parStart, double parEnd);
  QelTorus* CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart, double majorEnd,
                        double minorRadius, double minorStart, double minorEnd);
  QelNurbsSurface* CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v, int isRational,
                                      const QelMathGridOfPoints& points, const double* weights,
                                      QelParameterizationOption option, int check = 1);
  QelRevolutionSurface* CreateRevolutionSurface(QelCurve* profile, const QelMathAxis& axis, double startAngle,
                                                double endAngle);
  QelRevolutionSurface* CreateRevolutionSurface(QelCurve* profile, const QelCrvLimits& limits,
                                                const QelMathAxis& axis, double startAngle, double endAngle);
  QelTabulatedCylinder* CreateTabulatedCylinder(QelCurve* profile, const QelMathDirection& direction,
                                                double start, double end);
  QelTabulatedCylinder* CreateTabulatedCylinder(QelCurve* profile, const QelCrvLimits& limits,
                                                const QelMathDirection& direction, double start, double end);
  QelRuledSurface* CreateRuledSurface(const QelCurve* first, double vA, double vStart, const QelCurve* second,
                                      double vB, double vEnd);
  QelRuledSurface* CreateRuledSurface(const QelCurve* curve, const QelMathDirection& direction, double angle,
                                      double vStart, double vEnd, const QelCrvLimits* limits,
                                      const QelListPtrQelCrvParam* stops);
  QelOffsetSurface* CreateOffsetSurface(double offset, QelSurface* reference, QelSurface* offsetGeometry);
  QelOffsetSurface* CreateOffsetSurface(double offset, QelSurface* reference, const QelSurLimits& limits);
  QelIForeignSurface* CreateForeignSurface(QelForeignSurfaceData* data);
  QelDraftSurface* CreateDraftSurface(QelDraftSurfaceCreationData* data);
  QelDraftSurface* CreateDraftSurface(const QelSurface* surface);
  QelDraftSurface* CreateDraftSurface(const QelCurve* neutral, const QelMathDirection& direction,
                                      double angle, double length1, double length2, QelMathSetOfPointsND& map,
                                      const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact);
  QelGenericRuledSurface* CreateGenericRuledSurface(const QelMathSetOfPointsND* params,
                                                    const QelMathSetOfPointsND* sections,
                                                    const QelMathSetOfPointsND* d1,
                                                    const QelMathSetOfPointsND* d2, int offsetT1,
                                                    int offsetT2);
  QelGenericFillet* CreateGenericFillet(const QelMathSetOfPointsND* params,
                                        const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
                                        const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
                                        int iSectorU, const QelMathBox2D* box = nullptr);
  QelCircularSweep* CreateCircularSweep(const QelMathSetOfPointsNDWithVectors* points, const double* params);
  QelDirectionalSurface* CreateDirectionalSurface(QelPCurve* contact, QelCrvLimits* limits, double angle,
                                                  double length, QelMathSetOfPointsND& map);
  QelSweepSurface* CreateSweepSurface(QelNurbsSurface* surface);
  QelSweepSegmentSurface* CreateSweepSegmentSurface(const QelSweepSegmentSurfaceCreationData* data);
  QelSpecSurface* CreateSpecSurface(QelSpecSurfaceDef* definition);
  QelProcSurface* CreateProcSurface(QelProcSurfaceDef* definition);
  QelProcOffsetSurface* CreateProcOffsetSurface(double offset, QelSurface* reference,
                                                const QelSurLimits& limits);
  QelLinearTransfoSurface* CreateLinearTransfoSurface(QelMathTransformation& transformation,
                                                      QelSurface* surface);
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurface(QelMathNonLinearTransformation& transformation,
                                                            QelSurface* surface);
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurface(QelMathNonLinearTransformation& transformation,
                                                            QelSurface* surface, QelSurLimits& limits);
  QelFilletSurface* CreateFilletSurface(const QelMathSetOfPointsND* params,
                                        const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
                                        const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
                                        int iSectorU, short configuration, double radius,
                                        QelGeometry* support1, QelGeometry* support2, int orientation1,
                                        int orientation2, QelGeometry* contact1, QelGeometry* contact2,
                                        int& orientation);
  QelFilletSurface* CreateFilletSurface(const QelMathSetOfPointsND* params,
                                        const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
                                        const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
                                        int iSectorU, short configuration, QelCurve* spine, QelLaw* radius,
                                        QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
                                        int orientation1, int orientation2, QelGeometry* contact1,
                                        QelGeometry* contact2, int& orientation, int g1);
  QelFilletSurface* CreateChordalFilletSurface(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, double chord, QelGeometry* support1, QelGeometry* support2,
      int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation);
  QelFilletSurface* CreateChordalFilletSurface(const QelMathSetOfPointsND* params,
                                               const QelMathSetOfPointsND* sections,
                                               const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                               int iTrace1, int iTrace2, int iCenter, int iSectorU,
                                               short configuration, QelCurve* spine, QelLaw* chord,
                                               QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
                                               int orientation1, int orientation2, QelGeometry* contact1,
                                               QelGeometry* contact2, int& orientation, int flag);
  QelFilletSurface* CreateBiTangentCircleFilletSurface(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius,
      QelLaw* mapping, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
      QelGeometry* contact1, QelGeometry* contact2, int& orientation);
  QelFilletSurface* CreateSweepCircleSurface(const QelMathSetOfPointsND* params,
                                             const QelMathSetOfPointsND* sections,
                                             const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                             int iTrace1, int iTrace2, int iCenter, int iSectorU,
                                             short configuration, double radius, QelCurve* circleSpine,
                                             QelGeometry* support1, QelGeometry* support2, int orientation1,
                                             int orientation2, QelGeometry* contact1, QelGeometry* contact2,
                                             int& orientation);
  QelFilletSurface* CreateTriTangentFilletSurface(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelGeometry* support1, QelGeometry* support2, QelGeometry* support3,
      int orientation1, int orientation2, int orientation3, QelGeometry* contact1, QelGeometry* contact2,
      QelGeometry* contact3, int& orientation);
  QelChamferSurface* CreateChamferSurface(const QelMathSetOfPointsND* params,
                                          const QelMathSetOfPointsND* sections,
                                          const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                          int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
                                          double first, double second, QelSurface* surface1,
                                          QelSurface* surface2, int orientation1, int orientation2,
                                          QelGeometry* contact1, QelGeometry* contact2);
  QelBezierCurve* CreateBezierCurve(const int& degree, const int& count, const int* orders,
                                    const QelMathPoint* points);
  QelParabola* CreateParabola(const double& focal, const QelMathPlane& plane);
  QelHyperbola* CreateHyperbola(const double& a, const double& b, const QelMathPlane& plane);
  QelGeometry* CreateOrientable(QelGeometry* geometry);

  // --- Creation itself. What isn't defined is an unavailable method.
  virtual QelCartesianPoint* CreateCartesianPointBasic(double x, double y, double z);
  virtual QelPointOnCurve* CreatePointOnCurveBasic(const QelCrvParam& param, QelCurve* curve);
  virtual QelPointOnSurface* CreatePointOnSurfaceBasic(const QelSurParam& param, QelSurface* surface);
  virtual QelPointOnEdgeCurve* CreatePointOnEdgeCurveBasic(int n, QelCurve** curves, QelCrvParam* params,
                                                           QelCurve* edgeCurve);
  virtual QelMacroPoint* CreateMacroPointBasic();
  virtual QelLine* CreateLineBasic(const QelMathPoint& first, const QelMathPoint& second);
  virtual QelLine* CreateLineBasic(const QelMathPoint& origin, const QelMathDirection& direction);
  virtual QelCircle* CreateCircleBasic(double radius, const QelMathPlane& plane, double startAngle,
                                       double endAngle);
  virtual QelEllipse* CreateEllipseBasic(double major, double minor, const QelMathPlane& plane,
                                         double startAngle, double endAngle);
  virtual QelHelix* CreateHelixBasic(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                                     double endAngle, double pitch, int orientation, double radiusEvolution);
  virtual QelNurbsCurve* CreateNurbsCurveBasic(const QelKnotVector& knots, int isRational,
                                               const QelMathSetOfPoints& points, const double* weights,
                                               QelParameterizationOption option, int check);
  virtual QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int ix, int iy, int iz);
  virtual QelSplineCurve* CreateSplineCurveBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params);
  virtual QelIForeignCurve* CreateForeignCurveBasic(QelForeignCurveData* data);
  virtual QelProcCurve* CreateProcCurveBasic(QelProcCurveDef* definition);
  virtual QelPLine* CreatePLineBasic(QelSurface* support, const QelSurParam& start, const QelSurParam& end);
  virtual QelPCircle* CreatePCircleBasic(double radius, const QelSurParam& center, double startAngle,
                                         double endAngle, QelSurface* support);
  virtual QelPEllipse* CreatePEllipseBasic(double major, double minor, double offsetAngle,
                                           const QelSurParam& center, double startAngle, double endAngle,
                                           QelSurface* support);
  virtual QelPParabola* CreatePParabolaBasic(const QelMathAxis2D& axis, double focal, const double* limits,
                                             QelSurface* support);
  virtual QelPHyperbola* CreatePHyperbolaBasic(const QelMathAxis2D& axis, double a, double b,
                                               const double* limits, QelSurface* support);
  virtual QelPNurbs* CreatePNurbsBasic(QelKnotVector& knots, int isRational, const double* uv,
                                       const double* weights, QelSurface* support,
                                       QelParameterizationOption option, int check);
  virtual QelPSpline* CreatePSplineBasic(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int iu, int iv, QelSurface* support);
  virtual QelPSpline* CreatePSplineBasic(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                         QelSurface* support);
  virtual QelTrimmedPCurve* CreateTrimmedPCurveBasic(QelSurface* support, QelPCurve* reference,
                                                     const QelCrvLimits& limits);
  virtual QelIForeignPCurve* CreateForeignPCurveBasic(QelForeignPCurveData* data, QelSurface* support);
  virtual QelPCurveEquation* CreatePCurveEquationBasic(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                                       double start, double end, double maxStart,
                                                       double maxEnd, QelSurface* support);
  virtual QelNonLinearTransfoPCurve* CreateNonLinearTransfoPCurveBasic(
      QelPCurve* source, double shiftU, double shiftV, QelMathNonLinearTransformation2D* transformation,
      QelSurface* support);
  virtual QelIntCurve* CreateIntCurveBasic(QelPCurve* first, QelPCurve* second);
  virtual QelIntCurve* CreateIntCurveBasic(int n, QelMapX* maps[], double gap);
  virtual QelSimCurve* CreateSimCurveBasic(const QelListPtrQelCurve& curves,
                                           const QelListPtrQelCrvLimits& limits,
                                           const QelRawCollint& orientations, double gap);
  virtual QelSimCurve* CreateSimCurveBasic(int n, QelMapX* maps[], double gap);
  virtual QelMergedCurve* CreateMergedCurveBasic(int n, QelMapX* maps[], double gap);
  virtual QelMergedCurve* CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits);
  virtual QelMergedCurve* CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits,
                                                 const QelMathSetOfPointsND& couples, double gap);
  virtual QelContactCurve* CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface);
  virtual QelConstantLaw* CreateConstantLawBasic(double t1, double t2, double value);
  virtual QelLinearLaw* CreateLinearLawBasic(double t1, double v1, double t2, double v2);
  virtual QelSTypeLaw* CreateSTypeLawBasic(double t1, double v1, int order1, double t2, double v2,
                                           int order2);
  virtual QelSplineLaw* CreateSplineLawBasic(int n, const double* params, const double* values);
  virtual QelCompositeLaw* CreateCompositeLawBasic(int n, const double* params,
                                                   const QelMathFunctionX** functions);
  virtual QelCompositeLaw* CreateC2ExtrapolationCompositeLawBasic(const QelLaw* law, double minValue,
                                                                  double maxValue, int mode);
  virtual QelPlane* CreatePlaneBasic(const QelMathPlane& plane);
  virtual QelCylinder* CreateCylinderBasic(const QelMathAxis& axis, double radius, double axisStart,
                                           double axisEnd, double startAngle, double endAngle);
  virtual QelCone* CreateConeBasic(const QelMathAxis& axis, double startRadius, double coneAngle,
                                   double startAngle, double endAngle, double startRule, double endRule);
  virtual QelSphere* CreateSphereBasic(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                                       double parStart, double parEnd);
  virtual QelTorus* CreateTorusBasic(const QelMathAxis& axis, double majorRadius, double majorStart,
                                     double majorEnd, double minorRadius, double minorStart, double minorEnd);
  virtual QelNurbsSurface* CreateNurbsSurfaceBasic(const QelKnotVector& u, const QelKnotVector& v,
                                                   int isRational, const QelMathGridOfPoints& points,
                                                   const double* weights, QelParameterizationOption option,
                                                   int check);
  virtual QelRevolutionSurface* CreateRevolutionSurfaceBasic(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathAxis& axis, double startAngle,
                                                             double endAngle);
  virtual QelTabulatedCylinder* CreateTabulatedCylinderBasic(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathDirection& direction, double start,
                                                             double end);
  virtual QelRuledSurface* CreateRuledSurfaceBasic(const QelCurve* first, double vA, double vStart,
                                                   const QelCurve* second, double vB, double vEnd);
  virtual QelRuledSurface* CreateRuledSurfaceBasic(const QelCurve* curve, const QelMathDirection& direction,
                                                   double angle, double vStart, double vEnd,
                                                   const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* stops);
  virtual QelOffsetSurface* CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                     QelSurface* offsetGeometry);
  virtual QelOffsetSurface* CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits);
  virtual QelIForeignSurface* CreateForeignSurfaceBasic(QelForeignSurfaceData* data);
  virtual QelDraftSurface* CreateDraftSurfaceBasic(QelDraftSurfaceCreationData* data);
  virtual QelDraftSurface* CreateDraftSurfaceBasic(const QelSurface* surface);
  virtual QelDraftSurface* CreateDraftSurfaceBasic(const QelCurve* neutral, const QelMathDirection& direction,
                                                   double angle, double length1, double length2,
                                                   QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* exact);
  virtual QelGenericRuledSurface* CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND* params,
                                                                 const QelMathSetOfPointsND* sections,
                                                                 const QelMathSetOfPointsND* d1,
                                                                 const QelMathSetOfPointsND* d2, int offsetT1,
                                                                 int offsetT2);
  virtual QelGenericFillet* CreateGenericFilletBasic(const QelMathSetOfPointsND* params,
                                                     const QelMathSetOfPointsND* sections,
                                                     const QelMathSetOfPointsND* d1,
                                                     const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2,
                                                     int iCenter, int iSectorU, const QelMathBox2D* box);
  virtual QelCircularSweep* CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                     const double* params);
  virtual QelDirectionalSurface* CreateDirectionalSurfaceBasic(QelPCurve* contact, QelCrvLimits* limits,
                                                               double angle, double length,
                                                               QelMathSetOfPointsND& map);
  virtual QelSweepSurface* CreateSweepSurfaceBasic(QelNurbsSurface* surface);
  virtual QelSweepSegmentSurface* CreateSweepSegmentSurfaceBasic(
      const QelSweepSegmentSurfaceCreationData* data);
  virtual QelSpecSurface* CreateSpecSurfaceBasic(QelSpecSurfaceDef* definition);
  virtual QelProcSurface* CreateProcSurfaceBasic(QelProcSurfaceDef* definition);
  virtual QelProcOffsetSurface* CreateProcOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             const QelSurLimits& limits);
  virtual QelLinearTransfoSurface* CreateLinearTransfoSurfaceBasic(QelMathTransformation& transformation,
                                                                   QelSurface* surface);
  virtual QelNonLinearTransfoSurface* CreateNonLinearTransfoSurfaceBasic(
      QelMathNonLinearTransformation& transformation, QelSurface* surface);
  virtual QelNonLinearTransfoSurface* CreateNonLinearTransfoSurfaceBasic(
      QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits);
  virtual QelFilletSurface* CreateFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, double radius, QelGeometry* support1, QelGeometry* support2,
      int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation);
  virtual QelFilletSurface* CreateFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelCurve* spine, QelLaw* radius, QelLaw* mapping,
      QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1,
      QelGeometry* contact2, int& orientation, int g1);
  virtual QelFilletSurface* CreateChordalFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, double chord, QelGeometry* support1, QelGeometry* support2,
      int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation);
  virtual QelFilletSurface* CreateChordalFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelCurve* spine, QelLaw* chord, QelLaw* mapping,
      QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1,
      QelGeometry* contact2, int& orientation, int flag);
  virtual QelFilletSurface* CreateBiTangentCircleFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius,
      QelLaw* mapping, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
      QelGeometry* contact1, QelGeometry* contact2, int& orientation);
  virtual QelFilletSurface* CreateSweepCircleSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, double radius, QelCurve* circleSpine, QelGeometry* support1,
      QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
      int& orientation);
  virtual QelFilletSurface* CreateTriTangentFilletSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelGeometry* support1, QelGeometry* support2, QelGeometry* support3,
      int orientation1, int orientation2, int orientation3, QelGeometry* contact1, QelGeometry* contact2,
      QelGeometry* contact3, int& orientation);
  virtual QelChamferSurface* CreateChamferSurfaceBasic(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2,
      short planeOnMiddleOfTrack, int toolType, double first, double second, QelSurface* surface1,
      QelSurface* surface2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2);
  virtual QelBezierCurve* CreateBezierCurveBasic(const int& degree, const int& count, const int* orders,
                                                 const QelMathPoint* points);
  virtual QelParabola* CreateParabolaBasic(const double& focal, const QelMathPlane& plane);
  virtual QelHyperbola* CreateHyperbolaBasic(const double& a, const double& b, const QelMathPlane& plane);
  virtual QelGeometry* CreateOrientableBasic(QelGeometry* geometry);

 private:
  // Undoes a creation that doesn't get to its end.
  class QEL_EXPORT Guard {
   public:
    Guard(QelKvoContainer& container, QelKvoObject& object) : _container(container), _object(&object) {}
    ~Guard();
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;
    void SetInserted() { _inserted = true; }
    void Release() { _object = nullptr; }

   private:
    QelKvoContainer& _container;
    QelKvoObject* _object;
    bool _inserted = false;
  };
  QelKvoContainer* GetOpenContainer();  // the ordinary handle; null when closed
  void FinishCreation(QelKvoContainer& container, QelKvoObject& object, const QelCreation& creation);

  QelRootContainerKvo* _container = nullptr;
  bool _isExplicit;
  std::unique_ptr<QelRootContainerKvo> _own;  // a container that the factory made
};

template <class Impl, class SetUp>
typename Impl::Interface* QelGeoFactoryProtected::Create(SetUp&& setUp, QelCreation creation) {
  QelKvoContainer* const container = GetOpenContainer();
  Impl* const object = container ? new (std::nothrow) Impl(container) : nullptr;
  if (!object) return QelNoObject();
  container->SetContainerImpl(object);
  Guard guard(*container, *object);
  QelIKvoObject* const itf = object->GetInterface();
  if (!itf) return QelNoObject();
  std::forward<SetUp>(setUp)(*object);
  if (!container->Add(object, 1)) return nullptr;
  guard.SetInserted();
  FinishCreation(*container, *object, creation);
  guard.Release();
  return static_cast<typename Impl::Interface*>(itf);
}
