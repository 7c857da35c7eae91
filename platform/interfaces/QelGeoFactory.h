#pragma once

#include <span>

#include "platform/mathematics/QelMathConstants.h"
#include "platform/objects/QelIKvoObject.h"

class QelBezierCurve;
class QelBody;
class QelCartesianPoint;
class QelChamferSurface;
class QelCircle;
class QelCompositeLaw;
class QelCone;
class QelConstantLaw;
class QelCylinder;
class QelDraftSurface;
class QelDraftSurfaceCreationData;
class QelEllipse;
class QelFilletSurface;
class QelForeignCurveData;
class QelForeignPCurveData;
class QelForeignSurfaceData;
class QelGeoMeshFactory;
class QelGeoPolyFactory;
class QelHelix;
class QelHyperbola;
class QelIForeignCurve;
class QelIForeignPCurve;
class QelIForeignSurface;
class QelIntCurve;
class QelKnotVector;
class QelKvoAttrId;
class QelKvoJournal;
class QelKvoQueryManager;
class QelLaw;
class QelLine;
class QelLinearLaw;
class QelMacroPoint;
class QelMapX;
class QelMathAxis;
class QelMathAxis2D;
class QelMathDirection;
class QelMathFunctionX;
class QelMathGridOfPoints;
class QelMathLine;
class QelMathPlane;
class QelMathPoint;
class QelMathSetOfPoints;
class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;
class QelMergedCurve;
class QelNurbsCurve;
class QelNurbsSurface;
class QelOffsetSurface;
class QelPCircle;
class QelPCurveEquation;
class QelPEllipse;
class QelPHyperbola;
class QelPLine;
class QelPNurbs;
class QelPParabola;
class QelPSpline;
class QelParabola;
class QelPlane;
class QelPointOnCurve;
class QelPointOnEdgeCurve;
class QelPointOnSurface;
class QelRevolutionSurface;
class QelRuledSurface;
class QelSTypeLaw;
class QelSimCurve;
class QelSphere;
class QelSplineCurve;
class QelSplineLaw;
class QelSurLimits;
class QelSurParam;
class QelSurface;
class QelTabulatedCylinder;
class QelTopData;
class QelTorus;
class QelTrimmedPCurve;
enum QelParameterizationOption : int;
enum QelResolutionType : int;

// Makes geometric objects, owns them in its container, and answers for the model they belong to.
//
// A creation method answers the new object's interface, which the caller borrows: the object lives in the
// container until it is removed or the container is closed. What is given to it stays the caller's and is
// copied, except for foreign data, which the call takes over whether it succeeds or throws.
// Curves and surfaces that the new object stands on are linked, not copied; they stay as long as it uses
// them. Those of another model are accepted, but then this one can't be saved, and the new object is of no
// use once that model is closed. Ruled surfaces copy their curves, and a draft that is made of a surface
// alone copies it.
//
// A value that cannot be used is refused with an error that names it, before anything was made. Catch
// QelError: most are input errors, but splines, ruled surfaces and drafts also throw internal error
// QelErrorBadData.
//
// Lengths are in model units, angles in radians, but draft, directional and chamfer angles in degrees. A
// start angle above the end angle is refused, except by cylinders, where it makes a whole turn; more than a
// turn is cut to one, but kept by helices, and refused by tori.
class QEL_EXPORT QelGeoFactory : public QelInterface<QelGeoFactory, QelIKvoObject> {
 public:
  static constexpr const char* kName = "QelGeoFactory";
  static constexpr QelGeometricType TypeCode = 0x20000001;
  using QelInterface::QelInterface;

  // The model. Size, scale and resolution can be changed only while the container is empty; the unit can be
  // changed at any time, and coordinates stay as they are.
  double GetModelSize() const;
  double GetUnit() const;
  // The length that stands for "no limit" in this model.
  double GetInfinite() const;
  // The distance below which two points are the same.
  double GetResolution(QelResolutionType type = QelResolutionType(0)) const;
  void SetModelSize(const double& size);
  void SetModelSizeAndResolution(double size, bool withResolution, double resolution);
  void SetUnit(double unit);
  // A QelScaleCategory.
  int GetScaleCategory() const;
  void SetScaleCategory(int category);
  const QelTolerance& GetToleranceObject() const;
  // 0: equal, 1: same scale category, 2: the models do not fit together.
  int CompareTolerances(QelGeoFactory* other, bool flag) const;
  // True when the points are DISTINCT.
  bool Compare(const QelMathPoint& first, const QelMathPoint& second) const;

  // The factories of this container: objects made through the explicit one are what the user asked for, those
  // of the implicit one are helpers. GetGeoFactory answers the one that this factory is.
  QelGeoFactory* GetExplicitGeoFactory() const;
  QelGeoFactory* GetImplicitGeoFactory() const;
  QelGeoFactory* GetGeoFactory() const;

  // The objects. Tag 0 and unknown tags give null. Type code 1 accepts every object, laws too.
  QelIKvoObject* FindObjectFromTag(unsigned tag, QelGeometricType typeCode = 1) const;
  void FindObjectsFromTag(int count, const unsigned* tags, QelListPtrQelIKvoObject& objects) const;
  // Walks through the geometry of a type: null gives the first, null ends the walk. It can't go on from an
  // object that was removed, whose pointer is invalid, so collect what is to be removed first. Laws are found
  // by their tags, or as links of what uses them.
  QelGeometry* Next(QelGeometry* previous, QelGeometricType typeCode) const;
  // 1 or 2: the one that was made first; 0 when that cannot be told.
  int GetOldestElem(const QelGeometry* first, const QelGeometry* second) const;
  // Removes an object of this factory; one that others use stays, whole and usable, until the last of them
  // goes. The policy is a QelRemovalPolicy; with a journal the helpers go too.
  void Remove(QelIKvoObject* object, int policy);
  void Remove(QelIKvoObject* object, QelKvoJournal* journal);
  void Remove(QelBody* body, QelTopData* data);
  QelGeometry* GetDatum(int id) const;
  // Frees the index by which tags are found; the next search builds it anew.
  void Tass();

  // How a law's value (f) and parameter (x) grow with the size of the model, as powers of a length. The law's
  // own operation of this name takes x first.
  void SetScaleOption(QelLaw* law, int fPower, int xPower, int reviewLevel);
  int GetScaleOption(QelLaw* law, int& fPower, int& xPower, int& reviewLevel) const;
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager);

  // Attributes that the modeler's kernel knows. Keys are numbered from 0.
  void AddKernelAttributeKey(const QelKvoAttrId* key);
  void RemoveKernelAttributeKey(const QelKvoAttrId* key);
  int GetNbKernelAttributeKeys() const;
  const QelKvoAttrId* GetKernelAttributeKey(int i) const;

  // Topology, meshes and polyhedra belong to other libraries. Without them CreateBody throws internal error
  // QelErrorNotPossible, and the others answer null.
  QelBody* CreateBody();
  QelGeoMeshFactory* GetGeoMeshFactory() const;
  QelGeoPolyFactory* GetGeoPolyFactory(bool create) const;

  // Points.
  QelCartesianPoint* CreateCartesianPoint(double x, double y, double z);
  QelPointOnCurve* CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve);
  QelPointOnSurface* CreatePointOnSurface(const QelSurParam& param, QelSurface* surface);
  // One parameter for each curve, all at the same place of the edge curve.
  QelPointOnEdgeCurve* CreatePointOnEdgeCurve(int n, QelCurve** curves, QelCrvParam* params,
                                              QelCurve* edgeCurve);
  // Empty; points are appended to it.
  QelMacroPoint* CreateMacroPoint();

  // Curves in space.
  //
  // In braces a point looks like a direction, so name one of the two:
  //   CreateLine({0, 0, 0}, QelMathPoint(3, 4, 0))
  QelLine* CreateLine(const QelMathPoint& first, const QelMathPoint& second);
  // As long as the model allows.
  QelLine* CreateLine(const QelMathPoint& origin, const QelMathDirection& direction);
  QelCircle* CreateCircle(double radius, const QelMathPlane& plane, double startAngle = 0.0,
                          double endAngle = Qel2PI);
  QelEllipse* CreateEllipse(double major, double minor, const QelMathPlane& plane, double startAngle = 0.0,
                            double endAngle = Qel2PI);
  // Pitch: advance along the axis in one turn; radius evolution: growth of the radius in one turn.
  // Orientation 1 turns counter-clockwise about the axis, -1 clockwise.
  QelHelix* CreateHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                        double endAngle, double pitch, int orientation, double radiusEvolution);
  // As many points as knots.GetNumberOfVertices() tells. Weights may be null when the curve is not rational.
  // Unless they are periodic, the knots at both ends have the degree plus 1 as their multiplicity. Restrict
  // in QelBsplineKernel.h brings others into that form. Unless check is 0, inner knots may have a
  // multiplicity of at most the degree less 1, however smooth the shape is; less 2 while the model's status 1
  // is under way. The same holds for p-curves and surfaces.
  QelNurbsCurve* CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                  const QelMathSetOfPoints& points, const double* weights,
                                  QelParameterizationOption option, int check = 1);
  // Through points with first and second derivatives. ix, iy and iz are the components, counted from 0, that
  // hold the coordinates.
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                                    const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int ix,
                                    int iy, int iz);
  // Through points with tangents; one increasing parameter for each.
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points, const double* params);
  // Through points alone; the tangents make the second derivative continuous, and 0 at both ends.
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                    const double* params);
  QelIForeignCurve* CreateForeignCurve(QelForeignCurveData* data);

  // Curves in a surface's parameter plane. The support comes last.
  QelPLine* CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support);
  QelPCircle* CreatePCircle(double radius, const QelSurParam& center, double startAngle, double endAngle,
                            QelSurface* support);
  QelPEllipse* CreatePEllipse(double major, double minor, double offsetAngle, const QelSurParam& center,
                              double startAngle, double endAngle, QelSurface* support);
  // The limits are two natural parameters, or null for all that lies within the support's greatest limits.
  QelPParabola* CreatePParabola(const QelMathAxis2D& axis, double focal, const double* limits,
                                QelSurface* support);
  QelPHyperbola* CreatePHyperbola(const QelMathAxis2D& axis, double a, double b, const double* limits,
                                  QelSurface* support);
  // uv holds the two coordinates of each control point in turn.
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

  // Edge curves. The gap is the largest distance between the curves; 0 has it computed.
  //
  // Without maps, the curves are tied evenly from one end to the other, whatever lies between. Curves that
  // run unevenly beside each other need maps: a QelSetOfPointsMapX ties couples of parameters. So do rings
  // that start at different places; the couples run on over the seam there.
  QelIntCurve* CreateIntCurve(QelPCurve* first, QelPCurve* second);
  QelIntCurve* CreateIntCurve(int n, QelMapX* maps[], double gap);
  // One entry for each curve: its limits, and 1 or -1 for its direction. Empty limits stand for the curve's
  // current ones; for a single curve, null does too.
  QelSimCurve* CreateSimCurve(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                              const QelRawCollint& orientations, double gap);
  QelSimCurve* CreateSimCurve(int n, QelMapX* maps[], double gap);
  QelMergedCurve* CreateMergedCurve(int n, QelMapX* maps[], double gap);
  // The second curve may be null; then the first one's current limits count, not the given ones.
  QelMergedCurve* CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                    const QelCrvLimits& secondLimits);
  // The couples are parameters of the same place on the first and on the second curve. The limits grow to
  // cover them: for a ring whose couples run on over the seam, give the ends of the couples as limits, or the
  // edge goes around more than once.
  QelMergedCurve* CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                    const QelCrvLimits& secondLimits, const QelMathSetOfPointsND& couples,
                                    double gap);

  // Laws.
  QelConstantLaw* CreateConstantLaw(double t1, double t2, double value);
  QelLinearLaw* CreateLinearLaw(double t1, double v1, double t2, double v2);
  // The orders are the numbers of derivatives that vanish at the ends.
  QelSTypeLaw* CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2, int order2);
  QelSplineLaw* CreateSplineLaw(int n, const double* params, const double* values);
  // n functions and n + 1 parameters. The variable of each function is 0 where its arc begins.
  QelCompositeLaw* CreateCompositeLaw(int n, const double* params, const QelMathFunctionX** functions);
  // A copy of the law with a smooth continuation that ends flat and stays within the two bounds. Where the
  // law is flat already, it goes on at that value, whatever the bounds. Mode: a QelLawExtrapolation.
  QelCompositeLaw* CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue, double maxValue,
                                                     int mode);

  // Elementary surfaces. The third direction of the axis system is the axis of revolution.
  // As large as the model allows.
  QelPlane* CreatePlane(const QelMathPlane& plane);
  // Null when the points lie on a line.
  QelPlane* CreatePlane(const QelMathPoint& origin, const QelMathPoint& second, const QelMathPoint& third);
  QelCylinder* CreateCylinder(const QelMathAxis& axis, double radius, double axisStart, double axisEnd,
                              double startAngle, double endAngle);
  // The cone angle lies between a rule and the plane across the axis; rule lengths are measured from the
  // start circle.
  QelCone* CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle, double startAngle,
                      double endAngle, double startRule, double endRule);
  // Meridian angles turn about the axis, parallel angles are latitudes.
  QelSphere* CreateSphere(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                          double parStart, double parEnd);
  QelTorus* CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart, double majorEnd,
                        double minorRadius, double minorStart, double minorEnd);

  // Other surfaces.
  QelNurbsSurface* CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v, int isRational,
                                      const QelMathGridOfPoints& points, const double* weights,
                                      QelParameterizationOption option, int check = 1);
  // The forms without limits take the profile's current ones.
  QelRevolutionSurface* CreateRevolutionSurface(QelCurve* profile, const QelMathAxis& axis, double startAngle,
                                                double endAngle);
  QelRevolutionSurface* CreateRevolutionSurface(QelCurve* profile, const QelCrvLimits& limits,
                                                const QelMathAxis& axis, double startAngle, double endAngle);
  QelTabulatedCylinder* CreateTabulatedCylinder(QelCurve* profile, const QelMathDirection& direction,
                                                double start, double end);
  QelTabulatedCylinder* CreateTabulatedCylinder(QelCurve* profile, const QelCrvLimits& limits,
                                                const QelMathDirection& direction, double start, double end);
  // Between two spline curves with as many points; vA and vB are the v of the curves, vStart and vEnd the
  // limits.
  QelRuledSurface* CreateRuledSurface(const QelCurve* first, double vA, double vStart, const QelCurve* second,
                                      double vB, double vEnd);
  // From a curve, at a draft angle to a direction. The surface passes exactly through the stops; null ones
  // are passed over. Without limits it has the curve's current ones, and can be extended over the greatest
  // range, but not on a curve that winds on without end.
  QelRuledSurface* CreateRuledSurface(const QelCurve* curve, const QelMathDirection& direction, double angle,
                                      double vStart, double vEnd, const QelCrvLimits* limits,
                                      const QelListPtrQelCrvParam* stops);
  QelOffsetSurface* CreateOffsetSurface(double offset, QelSurface* reference, QelSurface* offsetGeometry);
  QelOffsetSurface* CreateOffsetSurface(double offset, QelSurface* reference, const QelSurLimits& limits);
  QelIForeignSurface* CreateForeignSurface(QelForeignSurfaceData* data);
  QelDraftSurface* CreateDraftSurface(QelDraftSurfaceCreationData* data);
  QelDraftSurface* CreateDraftSurface(const QelSurface* surface);
  // From a neutral curve, at an angle to the pulling direction. Its lines run from length 1 to length 2,
  // which must be greater. The map is filled with couples of parameters: on the neutral curve, u of the
  // surface.
  QelDraftSurface* CreateDraftSurface(const QelCurve* neutral, const QelMathDirection& direction,
                                      double angle, double length1, double length2, QelMathSetOfPointsND& map,
                                      const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact);

  // Fillets. All take sections: their parameters, values, first and second derivatives, the components where
  // the arc's two ends (traces), its centre and its opening angle in radians begin, and bits of
  // QelFilletConfiguration. Sections are taken as they are: centre, angle and radius aren't checked against
  // the rest. More numbers can follow the first ten, up to the opening angle: in sections of 11 the last one
  // is the parameter on the spine, and in tri-tangent fillets the next one tells where on the arc the third
  // contact lies. Supports and contacts may be null all together, but not in tri-tangent fillets; an
  // orientation, 1 or -1, tells on which side of a support the fillet lies. Contacts that are p-splines must
  // have the parameters of the sections. The last orientation is an answer, the new fillet's
  // GetFilletOrientation.
  //
  // Constant radius; a radius below 0 stands for a held curve.
  QelFilletSurface* CreateFilletSurface(const QelMathSetOfPointsND* params,
                                        const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
                                        const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
                                        int iSectorU, short configuration, double radius,
                                        QelGeometry* support1, QelGeometry* support2, int orientation1,
                                        int orientation2, QelGeometry* contact1, QelGeometry* contact2,
                                        int& orientation);
  // The mapping law takes a parameter of the sections to one of the radius law. With g1 = 1 the fillet is of
  // the kind QelVariableFilletG1.
  QelFilletSurface* CreateFilletSurface(const QelMathSetOfPointsND* params,
                                        const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
                                        const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
                                        int iSectorU, short configuration, QelCurve* spine, QelLaw* radius,
                                        QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
                                        int orientation1, int orientation2, QelGeometry* contact1,
                                        QelGeometry* contact2, int& orientation, int g1);
  // The chord is the distance between the arc's ends. The flag of the second form is accepted, without
  // effect.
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
  // Touches three supports. Trace 2 is the middle of the arc, and the angle is that up to it.
  QelFilletSurface* CreateTriTangentFilletSurface(
      const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
      const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
      int iSectorU, short configuration, QelGeometry* support1, QelGeometry* support2, QelGeometry* support3,
      int orientation1, int orientation2, int orientation3, QelGeometry* contact1, QelGeometry* contact2,
      QelGeometry* contact3, int& orientation);
  // The tool type is a QelChamferToolType, first and second are its two values.
  QelChamferSurface* CreateChamferSurface(const QelMathSetOfPointsND* params,
                                          const QelMathSetOfPointsND* sections,
                                          const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2,
                                          int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
                                          double first, double second, QelSurface* surface1,
                                          QelSurface* surface2, int orientation1, int orientation2,
                                          QelGeometry* contact1, QelGeometry* contact2);

  // Some of the above for arrays that know their length: one that is too short is input error QelErrorTooFew.
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                    std::span<const double> params);
  QelSplineCurve* CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                    std::span<const double> params);
  QelPNurbs* CreatePNurbs(QelKnotVector& knots, int isRational, std::span<const double> uv,
                          std::span<const double> weights, QelSurface* support,
                          QelParameterizationOption option, int check = 1);
  QelPSpline* CreatePSpline(const QelMathSetOfPointsNDWithVectors* points, std::span<const double> params,
                            QelSurface* support);
  QelSplineLaw* CreateSplineLaw(std::span<const double> params, std::span<const double> values);
  QelCompositeLaw* CreateCompositeLaw(std::span<const double> params,
                                      std::span<const QelMathFunctionX*> functions);

  // Not available: internal error QelErrorNotPossible.
  QelBezierCurve* CreateBezierCurve(const int& degree, const int& count, const int* orders,
                                    const QelMathPoint* points);
  QelParabola* CreateParabola(const double& focal, const QelMathPlane& plane);
  QelHyperbola* CreateHyperbola(const double& a, const double& b, const QelMathPlane& plane);
  QelGeometry* CreateOrientable(QelGeometry* geometry);
};

inline constexpr QelIID IID_QelGeoFactory = QelIIDFromName(QelGeoFactory::kName);
