/*
 * Passes calls on a law to the QelLawKvo behind the interface, which holds the state and does most
 * of the checking. Two things happen here: batch evaluation refuses a missing parameter array, and
 * Duplicate turns the caller's factory into a container for the copy. Constraints count from 0 and
 * arcs from 1.
 */
#include "platform/interfaces/QelLaw.h"

#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelKvoContainer.h"

namespace {

// Doesn't return, so that the quick way past it saves no registers.
[[noreturn]] void RefuseNoArray() {
  QelGeometricObjectsInputError(QelErrorNoObject).SetParameters(1, "Array").Throw("QelLaw", __LINE__);
}

}  // namespace

void QelLaw::GetDomain(double& start, double& end) const { Impl<QelLawKvo>().GetDomain(start, end); }

void QelLaw::SetDomain(double start, double end) { Impl<QelLawKvo>().SetDomain(start, end); }

void QelLaw::GetMinMax(double& low, double& high) const { Impl<QelLawKvo>().GetMinMax(low, high); }

int QelLaw::GetNumberOfConstraints() const { return Impl<QelLawKvo>().GetNumberOfConstraints(); }

double QelLaw::GetConstraintParam(int i) const { return Impl<QelLawKvo>().GetConstraintParam(i); }

// The array comes from new[] and belongs to the caller, who must free it with delete[]. A law
// without a shape gives count 0 and null.
double* QelLaw::GetConstraintParams(int& count) const { return Impl<QelLawKvo>().GetConstraintParams(count); }

int QelLaw::GetNearestConstraintIndex(double t) const {
  return Impl<QelLawKvo>().GetNearestConstraintIndex(t);
}

int QelLaw::GetArcIndex(double t) const { return Impl<QelLawKvo>().GetArcIndex(t); }

double QelLaw::Eval(double t) const { return Impl<QelLawKvo>().Eval(t); }

double QelLaw::EvalFirstDeriv(double t) const { return Impl<QelLawKvo>().EvalFirstDeriv(t); }

double QelLaw::EvalSecondDeriv(double t) const { return Impl<QelLawKvo>().EvalSecondDeriv(t); }

double QelLaw::EvalThirdDeriv(double t) const { return Impl<QelLawKvo>().EvalThirdDeriv(t); }

// The parameter is still one of the whole law; the arc only picks the function, which matters at a
// constraint, where two arcs meet. A law that always has one arc ignores the index.
double QelLaw::Eval(int arc, double t) const { return Impl<QelLawKvo>().Eval(arc, t); }

double QelLaw::EvalFirstDeriv(int arc, double t) const { return Impl<QelLawKvo>().EvalFirstDeriv(arc, t); }

double QelLaw::EvalSecondDeriv(int arc, double t) const { return Impl<QelLawKvo>().EvalSecondDeriv(arc, t); }

double QelLaw::EvalThirdDeriv(int arc, double t) const { return Impl<QelLawKvo>().EvalThirdDeriv(arc, t); }

void QelLaw::Eval(const double* params, int count, int mask, double* f, double* d1, double* d2,
                  double* d3) const {
  // A null array with count 0 passes, so an empty batch is no error.
  if (!params && count > 0) [[unlikely]]
    RefuseNoArray();
  Impl<QelLawKvo>().Eval(params, count, mask, f, d1, d2, d3);
}

void QelLaw::Eval(int arc, const double* params, int count, int mask, double* f, double* d1, double* d2,
                  double* d3) const {
  if (!params && count > 0) [[unlikely]]
    RefuseNoArray();
  Impl<QelLawKvo>().Eval(arc, params, count, mask, f, d1, d2, d3);
}

// Uses the law's own value tolerance, whereas SolveWithoutScale takes the caller's.
QelMathDiagnostic QelLaw::Solve(double value, QelMathSetOfPointsND& solutions) const {
  return Impl<QelLawKvo>().Solve(value, solutions);
}

QelMathDiagnostic QelLaw::SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                            double valueTolerance) const {
  return Impl<QelLawKvo>().SolveWithoutScale(value, solutions, valueTolerance);
}

void QelLaw::Lock(const void* holder) { Impl<QelLawKvo>().Lock(holder); }

void QelLaw::Unlock(const void* holder) { Impl<QelLawKvo>().Unlock(holder); }

// Sets equation to null unless the law is locked, so call Lock first. The function stays the law's
// property and must not be deleted.
void QelLaw::GetEquation(int arc, QelMathFunctionX*& equation) const {
  Impl<QelLawKvo>().GetEquation(arc, equation);
}

void QelLaw::GetGlobalEquation(QelMathFunctionX*& equation) const {
  Impl<QelLawKvo>().GetGlobalEquation(equation);
}

bool QelLaw::IsPeriodic() const { return Impl<QelLawKvo>().IsPeriodic(); }

// Any number but 0 makes the law periodic.
void QelLaw::SetPeriodic(int periodic) { Impl<QelLawKvo>().SetPeriodic(periodic); }

int QelLaw::GetContinuity() const { return Impl<QelLawKvo>().GetContinuity(); }

int QelLaw::GetContinuity(double tolerance) const { return Impl<QelLawKvo>().GetContinuity(tolerance); }

int QelLaw::GetContinuityAtConstraint(int i) const { return Impl<QelLawKvo>().GetContinuityAtConstraint(i); }

int QelLaw::GetContinuityAtConstraint(int i, double tolerance) const {
  return Impl<QelLawKvo>().GetContinuityAtConstraint(i, tolerance);
}

QelLaw* QelLaw::Duplicate(QelGeoFactory* factory) const {
  return Impl<QelLawKvo>().Duplicate(QelKvoContainer::GetContainer(factory, QelKvoOrdinary));
}

void QelLaw::MultiplyScaling(double factor) { Impl<QelLawKvo>().MultiplyScaling(factor); }

double QelLaw::GetScaling() const { return Impl<QelLawKvo>().GetScaling(); }

// Powers outside -100 to 100 are refused, and the former option then stays.
void QelLaw::SetScaleOption(int xPower, int fPower, int reviewLevel) {
  Impl<QelLawKvo>().SetScaleOption(xPower, fPower, reviewLevel);
}

// Returns 0 if no option has been set, and then gives both powers as 1 and the review level as 0.
int QelLaw::GetScaleOption(int& xPower, int& fPower, int& reviewLevel) const {
  return Impl<QelLawKvo>().GetScaleOption(xPower, fPower, reviewLevel);
}
