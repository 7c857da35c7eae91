/*
 * Passes calls on the curve interface to the QelCurveBaseKvo behind it, which Impl finds, and
 * keeps no state itself. What it adds is small: limits given as input are related to this curve by
 * QelLimitsOn, results returned by value are filled by the matching method with an output
 * argument, and second names such as OpenEquation lead to the main method. Functions from
 * GetEquation or GetGlobalEquation are to be used between Lock and Unlock.
 */
#include "platform/interfaces/QelCurve.h"

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelParamOn.h"

void QelCurve::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
                    QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  Impl<QelCurveBaseKvo>().Eval(param, command, point, d1, d2, d3);
}

void QelCurve::Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                    QelCrvEvalResult& result) const {
  // The implementation gets the limits only after QelLimitsOn has related them to this curve. The
  // other queries that take limits as input do the same, and a new one should follow them.
  Impl<QelCurveBaseKvo>().Eval(QelLimitsOn(*this, limits), count, command, result);
}

void QelCurve::EvalLocal(const QelCrvParam& param, const QelCrvEvalCommand& command,
                         QelCrvEvalLocal& result) const {
  // The type of the result picks the overload: a QelCrvEvalLocal leads to the evaluation around
  // one parameter, and a QelCrvEvalResult, as above, to the one for a count of points on limits.
  Impl<QelCurveBaseKvo>().Eval(param, command, result);
}

void QelCurve::EvalPointsOnLimits(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points,
                                  QelMathSetOfVectors* d1, QelMathSetOfVectors* d2) const {
  Impl<QelCurveBaseKvo>().Eval(QelLimitsOn(*this, limits), mask, points, d1, d2);
}

void QelCurve::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
                    QelCrvEvalLocal& result) const {
  // Only another name for EvalLocal. Going through it keeps a single path to the implementation,
  // so a change made there holds for both names.
  EvalLocal(param, command, result);
}

void QelCurve::Eval(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points, QelMathSetOfVectors* d1,
                    QelMathSetOfVectors* d2) const {
  // Likewise a second name, for EvalPointsOnLimits, which also takes care of relating the limits
  // to this curve.
  EvalPointsOnLimits(limits, mask, points, d1, d2);
}

QelMathPoint QelCurve::EvalPoint(const QelCrvParam& param) const {
  return Impl<QelCurveBaseKvo>().EvalPoint(param);
}

QelMathVector QelCurve::EvalFirstDeriv(const QelCrvParam& param) const {
  return Impl<QelCurveBaseKvo>().EvalFirstDeriv(param);
}

QelMathVector QelCurve::EvalSecondDeriv(const QelCrvParam& param) const {
  return Impl<QelCurveBaseKvo>().EvalSecondDeriv(param);
}

QelMathVector QelCurve::EvalThirdDeriv(const QelCrvParam& param) const {
  return Impl<QelCurveBaseKvo>().EvalThirdDeriv(param);
}

// The forms that return a parameter call CreateParamUnfolded, while those with an output argument
// call CreateParam. Replacing one form by the other in a caller therefore changes which method of
// the implementation runs, even with the same numbers.
QelCrvParam QelCurve::CreateParam(const double& global) const {
  return Impl<QelCurveBaseKvo>().CreateParamUnfolded(global);
}

QelCrvParam QelCurve::CreateParam(const double& local, const int& arc) const {
  return Impl<QelCurveBaseKvo>().CreateParamUnfolded(local, arc);
}

void QelCurve::CreateParam(double local, int arc, QelCrvParam& param) const {
  Impl<QelCurveBaseKvo>().CreateParam(local, arc, param);
}

void QelCurve::CreateParam(double global, QelCrvParam& param) const {
  Impl<QelCurveBaseKvo>().CreateParam(global, param);
}

// Can be null: QelArcCache tests the answer before it uses the knots, and other callers have to do
// so too.
const QelKnotVector* QelCurve::GetKnotVector() const { return Impl<QelCurveBaseKvo>().GetKnotVector(); }

const QelCrvParamReference* QelCurve::GetParamReference() const {
  return Impl<QelCurveBaseKvo>().GetParamReference();
}

double QelCurve::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return Impl<QelCurveBaseKvo>().GetNaturalParamFromParam(param);
}

void QelCurve::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  Impl<QelCurveBaseKvo>().GetParamFromNaturalParam(natural, param);
}

// Delegates to the form with an output argument, so that both give the same answer. The other
// pairs of limits and boxes below work in this way, which leaves one place to change for each.
QelCrvLimits QelCurve::GetLimits() const {
  QelCrvLimits result;
  GetLimits(result);
  return result;
}

void QelCurve::GetLimits(QelCrvLimits& limits) const { Impl<QelCurveBaseKvo>().GetLimits(limits); }

QelCrvLimits QelCurve::GetMaxLimits() const {
  QelCrvLimits result;
  GetMaxLimits(result);
  return result;
}

void QelCurve::GetMaxLimits(QelCrvLimits& limits) const { Impl<QelCurveBaseKvo>().GetMaxLimits(limits); }

QelCrvLimits QelCurve::GetInternalLimits(int arc) const {
  QelCrvLimits result;
  GetInternalLimits(arc, result);
  return result;
}

void QelCurve::GetInternalLimits(int arc, QelCrvLimits& limits) const {
  Impl<QelCurveBaseKvo>().GetInternalLimits(arc, limits);
}

QelCrvLimits QelCurve::GetInternalMaxLimits(int arc) const {
  QelCrvLimits result;
  GetInternalMaxLimits(arc, result);
  return result;
}

void QelCurve::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  Impl<QelCurveBaseKvo>().GetInternalMaxLimits(arc, limits);
}

QelCrvParam QelCurve::GetStartLimit() const {
  QelCrvParam result;
  GetStartLimit(result);
  return result;
}

void QelCurve::GetStartLimit(QelCrvParam& param) const { Impl<QelCurveBaseKvo>().GetStartLimit(param); }

QelCrvParam QelCurve::GetEndLimit() const {
  QelCrvParam result;
  GetEndLimit(result);
  return result;
}

void QelCurve::GetEndLimit(QelCrvParam& param) const { Impl<QelCurveBaseKvo>().GetEndLimit(param); }

// Limits that already have a parameter reference are passed on untouched, so the implementation
// can still tell which curve they came from. Only those without one are related to this curve
// first.
void QelCurve::SetLimits(const QelCrvLimits& limits) {
  // Each kind of curve decides about those of another one.
  Impl<QelCurveBaseKvo>().SetLimits(limits.GetParamReference() ? limits : QelLimitsOn(*this, limits));
}

void QelCurve::Lock(const void* holder) { Impl<QelCurveBaseKvo>().Lock(holder); }

void QelCurve::Unlock(const void* holder) { Impl<QelCurveBaseKvo>().Unlock(holder); }

// Opening an equation is nothing more than locking, and closing it nothing more than unlocking.
// The two pairs of names can be mixed, as long as the holder is the same pointer.
void QelCurve::OpenEquation(const void* holder) { Lock(holder); }

void QelCurve::CloseEquation(const void* holder) { Unlock(holder); }

// The functions remain the property of the curve, so callers must not delete them. Lock the curve
// before asking and unlock it after the last use, since a change to an unlocked curve can end
// their life. They can be null if the curve has no functions, so test them first.
void QelCurve::GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                           const QelMathFunctionX*& z) const {
  Impl<QelCurveBaseKvo>().GetEquation(arc, x, y, z);
}

// The same rules hold as for the functions of one arc. With QelArcCache behind it, a curve of a
// single arc simply gives the function of that arc.
void QelCurve::GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                 const QelMathFunctionX*& z) const {
  Impl<QelCurveBaseKvo>().GetGlobalEquation(x, y, z);
}

int QelCurve::GetNumberOfComponent() const { return Impl<QelCurveBaseKvo>().GetNumberOfComponent(); }

bool QelCurve::IsClosed() const { return Impl<QelCurveBaseKvo>().IsClosed(); }

bool QelCurve::IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const {
  return Impl<QelCurveBaseKvo>().IsInvariant(transformation, map);
}

bool QelCurve::IsConfused(const QelMathTransformation& transformation, const QelCurve* other,
                          QelMathTransformation1D* map) const {
  return Impl<QelCurveBaseKvo>().IsConfused(transformation, other, map);
}

QelMathBox QelCurve::GetInternalMaxBoundingBox(int arc) const {
  QelMathBox result;
  GetInternalMaxBoundingBox(arc, result);
  return result;
}

void QelCurve::GetInternalMaxBoundingBox(int arc, QelMathBox& box) const {
  Impl<QelCurveBaseKvo>().GetInternalMaxBoundingBox(arc, box);
}

QelMathBox QelCurve::GetInternalBoundingBox(int arc) const {
  QelMathBox result;
  GetInternalBoundingBox(arc, result);
  return result;
}

void QelCurve::GetInternalBoundingBox(int arc, QelMathBox& box) const {
  Impl<QelCurveBaseKvo>().GetInternalBoundingBox(arc, box);
}

void QelCurve::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  Impl<QelCurveBaseKvo>().GetBox(QelLimitsOn(*this, limits), box);
}

// A negative answer means failure, and that is how QelComputeBoxCloud reads it. An answer of 0
// doesn't promise a defined box, so ask the box itself as well.
int QelCurve::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  return Impl<QelCurveBaseKvo>().GetAdvancedBox(QelLimitsOn(*this, limits), box);
}

bool QelCurve::HasMathCurve() const { return Impl<QelCurveBaseKvo>().HasMathCurve(); }

QelMathCurve* QelCurve::GetMathCurve() const { return Impl<QelCurveBaseKvo>().GetMathCurve(); }

const QelCurve* QelCurve::GetGeometricRep(QelCrvLimits& limits, short& orientation) const {
  return Impl<QelCurveBaseKvo>().GetGeometricRep(limits, orientation);
}

QelSolutionDiagnostic QelCurve::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  return Impl<QelCurveBaseKvo>().GetParam(point, param);
}

QelSolutionDiagnostic QelCurve::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                         const QelCrvLimits& limits) const {
  return Impl<QelCurveBaseKvo>().GetParam(point, param, QelLimitsOn(*this, limits));
}

bool QelCurve::IsContaining(const QelCurve* other) const {
  return Impl<QelCurveBaseKvo>().IsContaining(other);
}

int QelCurve::CreateProjection(QelPlane* plane, QelPCurve*& result, QelSetOfCrvParams* in,
                               QelSetOfCrvParams* out) const {
  const QelOngoingWork work;
  // Cleared first, so that a caller who passed an old pointer doesn't take it for a new curve if
  // the implementation throws or creates nothing. The work object above lives until the return,
  // and so spans the whole projection.
  result = nullptr;
  return Impl<QelCurveBaseKvo>().CreateProjection(plane, result, in, out);
}

void QelCurve::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) {
  Impl<QelCurveBaseKvo>().PropagateQuery(from, QelLimitsOn(*this, limits), manager);
}
