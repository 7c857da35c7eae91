#pragma once

#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelMathEvalOption.h"

class QelKnotVector;
class QelKvoQueryManager;
class QelMathAdvancedBox;
class QelMathBox;
class QelMathCurve;
class QelMathDirBox;
class QelMathDirection;
class QelMathFunctionRN;
class QelMathFunctionXY;
class QelMathGridOfPoints;
class QelMathGridOfVectors;
class QelMathPoint;
class QelMathSetOfLongs;
class QelMathTransformation;
class QelMathTransformation1D;
class QelMathTransformation2D;
class QelMathVector;
class QelSurEvalCommand;
class QelSurEvalLocal;
class QelSurEvalResult;
class QelSurLimits;
class QelSurParam;
class QelSurParamReference;
enum QelIsoParameter : int;
enum QelSolutionDiagnostic : int;

// A surface in space: (u, v) -> S(u, v), evaluated between its current limits.
//
// A surface is a grid of patches, numbered from 1 in u and in v (patches that an extrapolation added in front
// carry 0, -1, ...). Global parameters run over the whole surface; local ones are measured from the start of
// their patch. QelSurParam carries both with the surface's own reference, so a parameter belongs to the
// surface that made it. What one unit of u and v means is told by each kind of surface.
//
// The normal is the unit vector of dS/du x dS/dv. That of a QelProcOffsetSurface is its reference's, which
// can point the other way beyond a centre of curvature.
//
// Evaluation doesn't test the current limits: outside, the formula of the outermost patch goes on, and a
// closed surface goes around.
class QEL_EXPORT QelSurface : public QelInterface<QelSurface, QelGeometry> {
 public:
  static constexpr const char* kName = "QelSurface";
  static constexpr QelGeometricType TypeCode = 0x6000002;
  using QelInterface::QelInterface;

  using QelSolutionDiagnostic = ::QelSolutionDiagnostic;

  QelMathPoint EvalPoint(const QelSurParam& param) const;
  void EvalPoint(const QelSurParam& param, QelMathPoint& point) const;
  void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const;
  void EvalSecondDeriv(const QelSurParam& param, QelMathVector& duu, QelMathVector& duv,
                       QelMathVector& dvv) const;
  void EvalThirdDeriv(const QelSurParam& param, QelMathVector& duuu, QelMathVector& duuv, QelMathVector& duvv,
                      QelMathVector& dvvv) const;
  QelMathDirection EvalNormal(const QelSurParam& param) const;
  void EvalNormal(const QelSurParam& param, QelMathDirection& direction) const;
  // Evaluates a grid of nbU x nbV points evenly spread over the limits, from end to end; a single one in a
  // direction lies at the low end. The command is a mask of 1 point, 2 first derivatives, 4 NORMAL, 8 second
  // and 16 third derivatives (4 is the second derivative on curves).
  void EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                    QelSurEvalResult& result) const;
  void EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command, QelSurEvalLocal& result) const;
  // Fills the given grids, as many points as they hold. The mask is of QelMathEvalOption, up to second
  // derivatives. The grids hold 2 first and 3 second derivatives for each point.
  void Eval(const QelSurLimits& limits, int mask, QelMathGridOfPoints* points, QelMathGridOfVectors* first,
            QelMathGridOfVectors* second) const;
  // The curve of constant u (QelIsoParameterU) or v (QelIsoParameterV) through a parameter, in the given
  // factory. Of most kinds of surfaces it's a copy, which doesn't follow the surface.
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const;

  bool IsPeriodicU() const;
  bool IsPeriodicV() const;
  // Whether the transformation maps the surface onto itself, or onto the other surface; the map gives the
  // parameter of the image point. False can also mean that this kind of surface can't tell: IsConfused finds
  // moved images only of planes, cylinders, cones, spheres, tori, tabulated cylinders and foreign surfaces,
  // of offsets and affine images of these, and of surfaces that hold one.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map = nullptr) const;
  bool IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                  QelMathTransformation2D* map = nullptr) const;
  // Whether the curves of constant u (1), constant v (2), both (3) or neither (0) are known to be lines or
  // circles. Not every kind of surface knows it: a QelRuledSurface answers 0.
  QelIsoParameter IsLinear() const;
  QelIsoParameter IsCircular() const;
  // The surface that carries the geometry.
  const QelSurface* GetGeometricRep() const;
  // Takes u or v to what it measures: on a plane both to lengths, on a cylinder, cone, sphere or torus u to
  // the angle about the axis. Where a profile sweeps the surface, u goes to the profile's parameter, and v to
  // the angle or the length. Surfaces that hold one of these answer as it does; the others throw internal
  // error QelErrorNotPossible.
  void GetMappingU(QelMathTransformation1D& map) const;
  void GetMappingV(QelMathTransformation1D& map) const;
  // Deprecated: always 1, no effect.
  short GetOrientation() const;
  void SetOrientation(short orientation);

  // Null for a surface without knots. Borrowed.
  const QelKnotVector* GetKnotVectorU() const;
  const QelKnotVector* GetKnotVectorV() const;
  // From global values.
  QelSurParam CreateParam(const double& u, const double& v) const;
  void CreateParam(const double& u, const double& v, QelSurParam& param) const;
  // From local values on a patch.
  QelSurParam CreateParam(const double& u, const int& arcU, const double& v, const int& arcV) const;
  void CreateParam(const double& u, const int& arcU, const double& v, const int& arcV,
                   QelSurParam& param) const;
  const QelSurParamReference* GetParamReference() const;
  // True when the two points are APART by more than the resolution.
  bool Compare(const QelSurParam& first, const QelSurParam& second) const;

  QelSurParam GetStartLimit() const;
  void GetStartLimit(QelSurParam& param) const;
  QelSurParam GetEndLimit() const;
  void GetEndLimit(QelSurParam& param) const;
  // A plane keeps reversed limits: the first form puts the ends in order, the second gives them as they are.
  QelSurLimits GetLimits() const;
  void GetLimits(QelSurLimits& limits) const;
  QelSurLimits GetMaxLimits() const;
  void GetMaxLimits(QelSurLimits& limits) const;
  QelSurLimits GetInternalLimits(int i, int j) const;
  void GetInternalLimits(int i, int j, QelSurLimits& limits) const;
  QelSurLimits GetInternalMaxLimits(int i, int j) const;
  void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const;
  void SetLimits(const QelSurLimits& limits);

  // Equations: x, y and z as functions of two variables. The surface owns them: never delete them. They may
  // be asked for between Lock and Unlock only, and live until the last Unlock; QelEquationLock pairs the two.
  // Without a lock they are answered too, but the next operation that locks the object inside, as
  // GetBoundingBox can, deletes them. The holder serves those who look for forgotten locks.
  void Lock(const void* holder = nullptr);
  void Unlock(const void* holder = nullptr);
  void OpenEquation(const void* holder = nullptr);
  void CloseEquation(const void* holder = nullptr);
  // Functions of the patch's local parameters.
  void GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                   const QelMathFunctionXY*& z) const;
  void GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                         const QelMathFunctionXY*& z) const;
  // F(x, y, z) = 0 on the surface. Borrowed.
  bool HasImplicitEquation() const;
  QelMathFunctionRN* GetImplicitEquation() const;
  // The curve of constant u or v through a parameter as plain mathematics, or null. The caller deletes it.
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const;

  // The parameter of a point on the surface. Offered by planes, cylinders, cones, spheres, tori, foreign
  // surfaces, and surfaces that hold one of these; the others throw internal error QelErrorNotPossible.
  //
  // A point beside the surface gets the parameter of the nearest place. Only a torus answers QelSolutionNone
  // when the two are more than 100 resolutions apart, and a cone for points beyond the level of its apex. The
  // centre of a sphere is input error QelErrorManyParams. With limits, all answer QelSolutionNone for a place
  // outside of them by more than the resolution. Cones, spheres and tori still take one that is outside by
  // less, as a place on the border; others don't.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const;
  [[nodiscard]] QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                               const QelSurLimits& limits) const;
  // On a curve of constant u or v between two parameters: the ratio is 0 at the first and 1 at the second.
  // Offered by spheres, foreign surfaces, and surfaces that hold one of these; the others throw internal
  // error QelErrorNotPossible.
  [[nodiscard]] QelSolutionDiagnostic GetParamOnIsopar(const QelMathPoint& point, const QelIsoParameter& iso,
                                                       const QelSurParam& from, const QelSurParam& to,
                                                       double& ratio) const;

  // The numbers of patches. A new set of two numbers, in u and in v. The caller deletes it.
  QelMathSetOfLongs* GetNumberOfComponent() const;
  void GetNumberOfArcs(int& nbU, int& nbV) const;

  // The surface at a signed distance along the normal, in the given factory. The map takes a parameter of
  // this surface to one of the result; it is null when they are the same, otherwise the caller deletes it.
  // Of a piece of a cylinder, cone, torus or sphere, the result goes all around the axis, whatever the limits
  // in u.
  QelSurface* CreateOffset(QelGeoFactory* factory, const double& offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const;

  void GetBox(const QelSurLimits& limits, QelMathBox& box) const;
  QelMathBox GetInternalBoundingBox(int i, int j) const;
  void GetInternalBoundingBox(int i, int j, QelMathBox& box) const;
  QelMathBox GetInternalMaxBoundingBox(int i, int j) const;
  void GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const;
  // Cones that hold all normals.
  void GetDirBox(QelMathDirBox& box) const;
  void GetInternalDirBox(int i, int j, QelMathDirBox& box) const;
  // 0: done, -1: this kind of box is not offered.
  [[nodiscard]] int GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const;
  [[nodiscard]] int GetInternalMaxAdvancedBoundingBox(int i, int j, QelMathAdvancedBox& box) const;

  // Tells the manager which part of the objects below this surface the given limits use.
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager);
};

inline constexpr QelIID IID_QelSurface = QelIIDFromName(QelSurface::kName);
