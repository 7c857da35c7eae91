#pragma once

#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelMathEvalOption.h"

class QelCrvEvalCommand;
class QelCrvEvalLocal;
class QelCrvEvalResult;
class QelCrvParamReference;
class QelKnotVector;
class QelKvoQueryManager;
class QelMathAdvancedBox;
class QelMathBox;
class QelMathCurve;
class QelMathFunctionX;
class QelMathPoint;
class QelMathSetOfPoints;
class QelMathSetOfVectors;
class QelMathTransformation;
class QelMathTransformation1D;
class QelMathVector;
class QelPlane;
class QelSetOfCrvParams;
enum QelSolutionDiagnostic : int;

// A curve in space: t -> C(t), evaluated between its current limits.
//
// A curve is a chain of arcs, numbered from 1 (arcs that an extrapolation added in front carry 0, -1, ...). A
// global parameter runs over the whole curve; a local one is measured from the start of its arc, but is the
// global one on curves without knots. QelCrvParam carries local value, arc and the curve's own reference, so
// a parameter belongs to the curve that made it.
// What one unit of the parameter means is told by each kind of curve; for most it is a length, also on
// circles. Use GetParamFromNaturalParam to turn an angle into a parameter.
//
// The current limits are the part in use; they lie within the maximum limits, unless SetLimits kept others.
// Evaluation doesn't test them: outside, the formula of the first or last arc goes on, and a closed curve
// goes around, unless it is given by functions. A trimmed p-curve refuses what lies beyond its maximum
// limits.
class QEL_EXPORT QelCurve : public QelInterface<QelCurve, QelGeometry> {
 public:
  static constexpr const char* kName = "QelCurve";
  static constexpr QelGeometricType TypeCode = 0x3000002;
  using QelInterface::QelInterface;

  using QelSolutionDiagnostic = ::QelSolutionDiagnostic;

  // Evaluation. The command is a mask of 1 point, 2 first, 4 second and 8 third derivative; outputs that it
  // does not ask for may be null.
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
            QelMathVector* d1 = nullptr, QelMathVector* d2 = nullptr, QelMathVector* d3 = nullptr) const;
  // Evaluates count points evenly spread over the limits, from end to end. A single one lies at the low end,
  // on B-splines in the middle.
  void Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
            QelCrvEvalResult& result) const;
  void EvalLocal(const QelCrvParam& param, const QelCrvEvalCommand& command, QelCrvEvalLocal& result) const;
  // Fills the given sets with points evenly spread over the limits, as many as the sets hold; a single one
  // lies at the low end. The mask is of QelMathEvalOption, up to second derivatives. A set that is missing,
  // or shorter than the first one, is reported, and nothing is filled.
  void EvalPointsOnLimits(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points,
                          QelMathSetOfVectors* d1, QelMathSetOfVectors* d2) const;
  // The last two under the common name.
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelCrvEvalLocal& result) const;
  void Eval(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points, QelMathSetOfVectors* d1,
            QelMathSetOfVectors* d2) const;
  QelMathPoint EvalPoint(const QelCrvParam& param) const;
  QelMathVector EvalFirstDeriv(const QelCrvParam& param) const;
  QelMathVector EvalSecondDeriv(const QelCrvParam& param) const;
  QelMathVector EvalThirdDeriv(const QelCrvParam& param) const;

  // Parameters. The last two forms fold a value outside a closed curve's range back by whole periods; the end
  // stays the end. Edge curves keep the value, since they can run over the seam.
  QelCrvParam CreateParam(const double& global) const;
  QelCrvParam CreateParam(const double& local, const int& arc) const;
  void CreateParam(double local, int arc, QelCrvParam& param) const;
  void CreateParam(double global, QelCrvParam& param) const;
  // Null for a curve without knots. Borrowed.
  const QelKnotVector* GetKnotVector() const;
  const QelCrvParamReference* GetParamReference() const;
  // The natural parameter is the angle of a conic and the length along a line.
  double GetNaturalParamFromParam(const QelCrvParam& param) const;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const;

  QelCrvLimits GetLimits() const;
  void GetLimits(QelCrvLimits& limits) const;
  QelCrvLimits GetMaxLimits() const;
  void GetMaxLimits(QelCrvLimits& limits) const;
  QelCrvLimits GetInternalLimits(int arc) const;
  void GetInternalLimits(int arc, QelCrvLimits& limits) const;
  QelCrvLimits GetInternalMaxLimits(int arc) const;
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const;
  QelCrvParam GetStartLimit() const;
  void GetStartLimit(QelCrvParam& param) const;
  QelCrvParam GetEndLimit() const;
  void GetEndLimit(QelCrvParam& param) const;
  // The lower parameter first. Limits in reverse order, or beyond the maximum ones, are refused by some kinds
  // of curves, and kept by others. An edge curve ignores limits with another curve's reference.
  void SetLimits(const QelCrvLimits& limits);

  // Equations: x, y and z as functions of one variable. The curve owns them: never delete them. They may be
  // asked for between Lock and Unlock only, and live until the last Unlock; QelEquationLock pairs the two.
  // Without a lock they are answered too, but the next operation that locks the object inside, as
  // GetBoundingBox can, deletes them. The holder serves those who look for forgotten locks.
  void Lock(const void* holder = nullptr);
  void Unlock(const void* holder = nullptr);
  void OpenEquation(const void* holder = nullptr);
  void CloseEquation(const void* holder = nullptr);
  // Functions of the arc's local parameter.
  void GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                   const QelMathFunctionX*& z) const;
  void GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                         const QelMathFunctionX*& z) const;

  // The number of arcs.
  int GetNumberOfComponent() const;
  // Of the whole curve, not of the part in use: true for every arc of a circle or ellipse. Splines and NURBS
  // curves are closed by periodic knots, not by ends that meet.
  bool IsClosed() const;
  // Whether the transformation maps the curve onto itself, or onto the other curve; the map gives the
  // parameter of the image point. Current limits don't count. IsInvariant asks for more than IsConfused with
  // the curve itself: circles and ellipses must also keep the point where their maximum limits start, and
  // helices, splines and NURBS curves are invariant under the identity only.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map = nullptr) const;
  bool IsConfused(const QelMathTransformation& transformation, const QelCurve* other,
                  QelMathTransformation1D* map = nullptr) const;
  QelMathBox GetInternalMaxBoundingBox(int arc) const;
  void GetInternalMaxBoundingBox(int arc, QelMathBox& box) const;
  QelMathBox GetInternalBoundingBox(int arc) const;
  void GetInternalBoundingBox(int arc, QelMathBox& box) const;
  void GetBox(const QelCrvLimits& limits, QelMathBox& box) const;
  // 0: done, -1: this kind of box is not offered.
  [[nodiscard]] int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const;
  bool HasMathCurve() const;
  // A line or circle as plain mathematics, or null. The caller deletes it.
  QelMathCurve* GetMathCurve() const;
  // The curve that carries the geometry, its limits and whether it runs the same way (1) or against this one
  // (-1). An edge curve answers the first of its curves that is a line or circle, else the first one.
  const QelCurve* GetGeometricRep(QelCrvLimits& limits, short& orientation) const;

  // The parameter of a point on the curve. Offered by lines, circles, ellipses, the p-curves of these shapes
  // on surfaces that offer it too, also trimmed, foreign curves, and edge curves over any of them; the others
  // throw internal error QelErrorNotPossible. Whether the point lies on the curve is not tested; for any
  // point and curve QelProjectPointOnCurve finds the nearest place.
  [[nodiscard]] QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const;
  [[nodiscard]] QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                               const QelCrvLimits& limits) const;
  // Whether the other curve is this edge curve or one of its curves. Other kinds always answer false.
  bool IsContaining(const QelCurve* other) const;
  // Projects the curve onto the plane. Answers a QelProjectionDiagnostic; the result is a new p-curve of the
  // plane, or null. The parameters in "in" are taken over into "out", as parameters of the result. Not
  // handled are helices, procedural curves, spline curves without second derivatives, and curves on surfaces
  // other than planes, unless they are lines or circles in space.
  // Circles and ellipses always run counter-clockwise in the plane's parameters: on a plane that looks the
  // other way, the result runs against this curve. To learn it, give both ends in "in": then the start's
  // parameter comes out as the larger one.
  [[nodiscard]] int CreateProjection(QelPlane* plane, QelPCurve*& result, QelSetOfCrvParams* in = nullptr,
                                     QelSetOfCrvParams* out = nullptr) const;
  // Tells the manager which part of the objects below this curve the given limits use.
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager);
};

inline constexpr QelIID IID_QelCurve = QelIIDFromName(QelCurve::kName);
