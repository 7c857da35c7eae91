/*
 * Hands each call on a law to QelUnavailable, with the method's qualified name first and then the
 * arguments in their declared order. Nothing is computed, checked or stored here, and no method
 * calls another. The methods with a result have no return statement after the call, so they rely
 * on QelUnavailable not coming back: if it did, running off their end would be undefined
 * behaviour. Output parameters are passed on without being written first.
 */
#include "platform/interfaces/QelLaw.h"

#include "platform/interfaces/QelUnavailable.h"

void QelLaw::GetDomain(double& start, double& end) const { QelUnavailable("QelLaw::GetDomain", start, end); }

void QelLaw::SetDomain(double start, double end) { QelUnavailable("QelLaw::SetDomain", start, end); }

void QelLaw::GetMinMax(double& low, double& high) const { QelUnavailable("QelLaw::GetMinMax", low, high); }

int QelLaw::GetNumberOfConstraints() const { QelUnavailable("QelLaw::GetNumberOfConstraints"); }

double QelLaw::GetConstraintParam(int i) const { QelUnavailable("QelLaw::GetConstraintParam", i); }

// Both answers, the array and its count, depend on the call. A caller must not read the count or
// delete the array unless this method has returned normally.
double* QelLaw::GetConstraintParams(int& count) const {
  QelUnavailable("QelLaw::GetConstraintParams", count);
}

int QelLaw::GetNearestConstraintIndex(double t) const {
  QelUnavailable("QelLaw::GetNearestConstraintIndex", t);
}

int QelLaw::GetArcIndex(double t) const { QelUnavailable("QelLaw::GetArcIndex", t); }

double QelLaw::Eval(double t) const { QelUnavailable("QelLaw::Eval", t); }

double QelLaw::EvalFirstDeriv(double t) const { QelUnavailable("QelLaw::EvalFirstDeriv", t); }

double QelLaw::EvalSecondDeriv(double t) const { QelUnavailable("QelLaw::EvalSecondDeriv", t); }

double QelLaw::EvalThirdDeriv(double t) const { QelUnavailable("QelLaw::EvalThirdDeriv", t); }

// Passes the same name as the overload without an arc; only the extra leading argument tells the
// two apart. The same goes for the derivatives below.
double QelLaw::Eval(int arc, double t) const { QelUnavailable("QelLaw::Eval", arc, t); }

double QelLaw::EvalFirstDeriv(int arc, double t) const { QelUnavailable("QelLaw::EvalFirstDeriv", arc, t); }

double QelLaw::EvalSecondDeriv(int arc, double t) const { QelUnavailable("QelLaw::EvalSecondDeriv", arc, t); }

double QelLaw::EvalThirdDeriv(int arc, double t) const { QelUnavailable("QelLaw::EvalThirdDeriv", arc, t); }

// The output arrays go on as bare pointers, with neither the mask nor null looked at here.
void QelLaw::Eval(const double* params, int count, int mask, double* f, double* d1, double* d2,
                  double* d3) const {
  QelUnavailable("QelLaw::Eval", params, count, mask, f, d1, d2, d3);
}

void QelLaw::Eval(int arc, const double* params, int count, int mask, double* f, double* d1, double* d2,
                  double* d3) const {
  QelUnavailable("QelLaw::Eval", arc, params, count, mask, f, d1, d2, d3);
}

QelMathDiagnostic QelLaw::Solve(double value, QelMathSetOfPointsND& solutions) const {
  QelUnavailable("QelLaw::Solve", value, solutions);
}

QelMathDiagnostic QelLaw::SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                            double valueTolerance) const {
  QelUnavailable("QelLaw::SolveWithoutScale", value, solutions, valueTolerance);
}

void QelLaw::Lock(const void* holder) { QelUnavailable("QelLaw::Lock", holder); }

void QelLaw::Unlock(const void* holder) { QelUnavailable("QelLaw::Unlock", holder); }

// The equation is a reference to the caller's pointer, so it is that pointer itself which is
// handed on, with whatever value it had.
void QelLaw::GetEquation(int arc, QelMathFunctionX*& equation) const {
  QelUnavailable("QelLaw::GetEquation", arc, equation);
}

void QelLaw::GetGlobalEquation(QelMathFunctionX*& equation) const {
  QelUnavailable("QelLaw::GetGlobalEquation", equation);
}

bool QelLaw::IsPeriodic() const { QelUnavailable("QelLaw::IsPeriodic"); }

void QelLaw::SetPeriodic(int periodic) { QelUnavailable("QelLaw::SetPeriodic", periodic); }

int QelLaw::GetContinuity() const { QelUnavailable("QelLaw::GetContinuity"); }

// Shares its name string with the overload without a tolerance, so the name alone doesn't tell
// which one was called.
int QelLaw::GetContinuity(double tolerance) const { QelUnavailable("QelLaw::GetContinuity", tolerance); }

int QelLaw::GetContinuityAtConstraint(int i) const { QelUnavailable("QelLaw::GetContinuityAtConstraint", i); }

int QelLaw::GetContinuityAtConstraint(int i, double tolerance) const {
  QelUnavailable("QelLaw::GetContinuityAtConstraint", i, tolerance);
}

QelLaw* QelLaw::Duplicate(QelGeoFactory* factory) const { QelUnavailable("QelLaw::Duplicate", factory); }

void QelLaw::MultiplyScaling(double factor) { QelUnavailable("QelLaw::MultiplyScaling", factor); }

double QelLaw::GetScaling() const { QelUnavailable("QelLaw::GetScaling"); }

// All three are plain ints, so swapped powers would compile unnoticed. The order, x before f,
// matches GetScaleOption.
void QelLaw::SetScaleOption(int xPower, int fPower, int reviewLevel) {
  QelUnavailable("QelLaw::SetScaleOption", xPower, fPower, reviewLevel);
}

int QelLaw::GetScaleOption(int& xPower, int& fPower, int& reviewLevel) const {
  QelUnavailable("QelLaw::GetScaleOption", xPower, fPower, reviewLevel);
}
