/*
 * Connects the curve interface to what answers it. Evaluation at one parameter, GetLimits,
 * GetMaxLimits, the locks and some other calls go to the curve that
 * Impl<QelGeometryKvo>().AsCurve() gives; further basic calls go to QelUnavailable with their name
 * and arguments. Forms that return a point, vector, parameter, limits or box by value make a local
 * object and let another form fill it, so a change to the filling form reaches both.
 */
#include "platform/interfaces/QelCurve.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelGeometryKvo.h"

// The single-point evaluation that EvalPoint and the derivative forms end in. Null outputs are
// passed on untested, so the command has to match the pointers given. The result of AsCurve is
// used directly, which requires an implementation that is a curve.
void QelCurve::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
                    QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  Impl<QelGeometryKvo>().AsCurve()->Eval(param, command, point, d1, d2, d3);
}

void QelCurve::Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                    QelCrvEvalResult& result) const {
  QelUnavailable("QelCurve::Eval", limits, count, command, result);
}

void QelCurve::EvalLocal(const QelCrvParam& param, const QelCrvEvalCommand& command,
                         QelCrvEvalLocal& result) const {
  QelUnavailable("QelCurve::EvalLocal", param, command, result);
}

void QelCurve::EvalPointsOnLimits(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points,
                                  QelMathSetOfVectors* d1, QelMathSetOfVectors* d2) const {
  QelUnavailable("QelCurve::EvalPointsOnLimits", limits, mask, points, d1, d2);
}

// Only another name for EvalLocal. The type of the last argument picks this form: a
// QelCrvEvalLocal comes here, a pointer to a point goes to the evaluation above.
void QelCurve::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
                    QelCrvEvalLocal& result) const {
  EvalLocal(param, command, result);
}

// Another name for EvalPointsOnLimits. The mask and the sets go on unchanged, so its rules on
// missing or short sets hold here too.
void QelCurve::Eval(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points, QelMathSetOfVectors* d1,
                    QelMathSetOfVectors* d2) const {
  EvalPointsOnLimits(limits, mask, points, d1, d2);
}

QelMathPoint QelCurve::EvalPoint(const QelCrvParam& param) const {
  QelMathPoint point;
  Eval(param, QelCrvEvalCommand::EvalPoint, &point);
  return point;
}

// The null holds the place of the point, because outputs are told apart by position. The command
// and the nulls belong together: if the command is changed to ask for more, the matching output
// must be supplied.
QelMathVector QelCurve::EvalFirstDeriv(const QelCrvParam& param) const {
  QelMathVector d1;
  Eval(param, QelCrvEvalCommand::EvalFirstDerivative, nullptr, &d1);
  return d1;
}

QelMathVector QelCurve::EvalSecondDeriv(const QelCrvParam& param) const {
  QelMathVector d2;
  Eval(param, QelCrvEvalCommand::EvalSecondDerivative, nullptr, nullptr, &d2);
  return d2;
}

// The third derivative is the last output, so three nulls stand before it for the point and the
// first two derivatives.
QelMathVector QelCurve::EvalThirdDeriv(const QelCrvParam& param) const {
  QelMathVector d3;
  Eval(param, QelCrvEvalCommand::EvalThirdDerivative, nullptr, nullptr, nullptr, &d3);
  return d3;
}

// The second argument, a QelCrvParam, selects the form that takes a global value. With an int in
// its place, the value would be read as local to an arc.
QelCrvParam QelCurve::CreateParam(const double& global) const {
  QelCrvParam param;
  CreateParam(global, param);
  return param;
}

// Passes value and arc on in the same order: CreateParam(2.5, 3) asks for the place 2.5 on arc 3,
// not for the global value 2.5.
QelCrvParam QelCurve::CreateParam(const double& local, const int& arc) const {
  QelCrvParam param;
  CreateParam(local, arc, param);
  return param;
}

void QelCurve::CreateParam(double local, int arc, QelCrvParam& param) const {
  QelUnavailable("QelCurve::CreateParam", local, arc, param);
}

void QelCurve::CreateParam(double global, QelCrvParam& param) const {
  QelUnavailable("QelCurve::CreateParam", global, param);
}

const QelKnotVector* QelCurve::GetKnotVector() const { QelUnavailable("QelCurve::GetKnotVector"); }

// Hands on what the implementation answers, without copying the reference object behind the
// pointer.
const QelCrvParamReference* QelCurve::GetParamReference() const {
  return Impl<QelGeometryKvo>().AsCurve()->GetParamReference();
}

double QelCurve::GetNaturalParamFromParam(const QelCrvParam& param) const {
  QelUnavailable("QelCurve::GetNaturalParamFromParam", param);
}

void QelCurve::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  QelUnavailable("QelCurve::GetParamFromNaturalParam", natural, param);
}

QelCrvLimits QelCurve::GetLimits() const {
  QelCrvLimits result;
  GetLimits(result);
  return result;
}

void QelCurve::GetLimits(QelCrvLimits& limits) const { Impl<QelGeometryKvo>().AsCurve()->GetLimits(limits); }

QelCrvLimits QelCurve::GetMaxLimits() const {
  QelCrvLimits result;
  GetMaxLimits(result);
  return result;
}

void QelCurve::GetMaxLimits(QelCrvLimits& limits) const {
  Impl<QelGeometryKvo>().AsCurve()->GetMaxLimits(limits);
}

QelCrvLimits QelCurve::GetInternalLimits(int arc) const {
  QelCrvLimits result;
  GetInternalLimits(arc, result);
  return result;
}

void QelCurve::GetInternalLimits(int arc, QelCrvLimits& limits) const {
  QelUnavailable("QelCurve::GetInternalLimits", arc, limits);
}

QelCrvLimits QelCurve::GetInternalMaxLimits(int arc) const {
  QelCrvLimits result;
  GetInternalMaxLimits(arc, result);
  return result;
}

// The arc number isn't tested or shifted here; numbers of 0 and below, which extrapolated arcs can
// carry, reach the implementation as they are.
void QelCurve::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  Impl<QelGeometryKvo>().AsCurve()->GetInternalMaxLimits(arc, limits);
}

// Goes through its own reference form instead of taking the low end from GetLimits, so a change to
// GetLimits doesn't carry over to it. GetEndLimit works the same way.
QelCrvParam QelCurve::GetStartLimit() const {
  QelCrvParam result;
  GetStartLimit(result);
  return result;
}

void QelCurve::GetStartLimit(QelCrvParam& param) const { QelUnavailable("QelCurve::GetStartLimit", param); }

QelCrvParam QelCurve::GetEndLimit() const {
  QelCrvParam result;
  GetEndLimit(result);
  return result;
}

void QelCurve::GetEndLimit(QelCrvParam& param) const { QelUnavailable("QelCurve::GetEndLimit", param); }

void QelCurve::SetLimits(const QelCrvLimits& limits) { QelUnavailable("QelCurve::SetLimits", limits); }

void QelCurve::Lock(const void* holder) { Impl<QelGeometryKvo>().AsCurve()->Lock(holder); }

void QelCurve::Unlock(const void* holder) { Impl<QelGeometryKvo>().AsCurve()->Unlock(holder); }

// Keeps no state of its own: since this is Lock under another name, and CloseEquation is Unlock,
// the two pairs act on the same lock and can be mixed.
void QelCurve::OpenEquation(const void* holder) { Lock(holder); }

void QelCurve::CloseEquation(const void* holder) { Unlock(holder); }

// Takes no lock itself. The caller must hold one from before this call until it has finished with
// the three functions.
void QelCurve::GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                           const QelMathFunctionX*& z) const {
  Impl<QelGeometryKvo>().AsCurve()->GetEquation(arc, x, y, z);
}

void QelCurve::GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                 const QelMathFunctionX*& z) const {
  QelUnavailable("QelCurve::GetGlobalEquation", x, y, z);
}

int QelCurve::GetNumberOfComponent() const {
  return Impl<QelGeometryKvo>().AsCurve()->GetNumberOfComponent();
}

bool QelCurve::IsClosed() const { return Impl<QelGeometryKvo>().AsCurve()->IsClosed(); }

bool QelCurve::IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const {
  QelUnavailable("QelCurve::IsInvariant", transformation, map);
}

bool QelCurve::IsConfused(const QelMathTransformation& transformation, const QelCurve* other,
                          QelMathTransformation1D* map) const {
  QelUnavailable("QelCurve::IsConfused", transformation, other, map);
}

// Asks for the box of the arc's maximum limits; GetInternalBoundingBox is the counterpart for its
// current ones, and neither is computed from the other.
QelMathBox QelCurve::GetInternalMaxBoundingBox(int arc) const {
  QelMathBox result;
  GetInternalMaxBoundingBox(arc, result);
  return result;
}

void QelCurve::GetInternalMaxBoundingBox(int arc, QelMathBox& box) const {
  QelUnavailable("QelCurve::GetInternalMaxBoundingBox", arc, box);
}

QelMathBox QelCurve::GetInternalBoundingBox(int arc) const {
  QelMathBox result;
  GetInternalBoundingBox(arc, result);
  return result;
}

void QelCurve::GetInternalBoundingBox(int arc, QelMathBox& box) const {
  QelUnavailable("QelCurve::GetInternalBoundingBox", arc, box);
}

void QelCurve::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  QelUnavailable("QelCurve::GetBox", limits, box);
}

int QelCurve::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  QelUnavailable("QelCurve::GetAdvancedBox", limits, box);
}

bool QelCurve::HasMathCurve() const { QelUnavailable("QelCurve::HasMathCurve"); }

QelMathCurve* QelCurve::GetMathCurve() const { QelUnavailable("QelCurve::GetMathCurve"); }

const QelCurve* QelCurve::GetGeometricRep(QelCrvLimits& limits, short& orientation) const {
  QelUnavailable("QelCurve::GetGeometricRep", limits, orientation);
}

QelSolutionDiagnostic QelCurve::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  QelUnavailable("QelCurve::GetParam", point, param);
}

// Gives the same method name as the form without limits; the extra argument is what distinguishes
// the two calls.
QelSolutionDiagnostic QelCurve::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                         const QelCrvLimits& limits) const {
  QelUnavailable("QelCurve::GetParam", point, param, limits);
}

bool QelCurve::IsContaining(const QelCurve* other) const { QelUnavailable("QelCurve::IsContaining", other); }

// The sets "in" and "out" are null unless the caller gives them, and are passed on in that state.
int QelCurve::CreateProjection(QelPlane* plane, QelPCurve*& result, QelSetOfCrvParams* in,
                               QelSetOfCrvParams* out) const {
  QelUnavailable("QelCurve::CreateProjection", plane, result, in, out);
}

void QelCurve::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) {
  QelUnavailable("QelCurve::PropagateQuery", from, limits, manager);
}
