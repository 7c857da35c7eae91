/*
 * Forwards every call on a spline law to the method of the same name in QelSplineLawKvo, reached
 * through Impl, and hands back its result unchanged. No state is kept and no argument is checked
 * here: the checks of index, number and tolerance, the rebuilding of the arcs and the undo of a
 * refused change take place in the implementation.
 */
#include "platform/interfaces/QelSplineLaw.h"

#include "library/LawKvo.m/Laws/QelSplineLawKvo.h"

void QelSplineLaw::GetConstraints(int& n, double*& params, double*& values) const {
  Impl<QelSplineLawKvo>().GetConstraints(n, params, values);
}

void QelSplineLaw::GetConstraint(int i, double& t, double& value) const {
  Impl<QelSplineLawKvo>().GetConstraint(i, t, value);
}

// The output is written only when the answer is true, so a caller must test it before reading
// slope; the same goes for GetSecondDerivative.
bool QelSplineLaw::GetSlope(int i, double& slope) const { return Impl<QelSplineLawKvo>().GetSlope(i, slope); }

bool QelSplineLaw::GetSecondDerivative(int i, double& second) const {
  return Impl<QelSplineLawKvo>().GetSecondDerivative(i, second);
}

void QelSplineLaw::SetConstraint(int i, double t, double value) {
  Impl<QelSplineLawKvo>().SetConstraint(i, t, value);
}

void QelSplineLaw::SetConstraintParam(int i, double t) { Impl<QelSplineLawKvo>().SetConstraintParam(i, t); }

void QelSplineLaw::SetValue(int i, double value) { Impl<QelSplineLawKvo>().SetValue(i, value); }

void QelSplineLaw::SetSlope(int i, double slope) { Impl<QelSplineLawKvo>().SetSlope(i, slope); }

void QelSplineLaw::SetSecondDerivative(int i, double second) {
  Impl<QelSplineLawKvo>().SetSecondDerivative(i, second);
}

int QelSplineLaw::AddConstraint(double t, double value) {
  return Impl<QelSplineLawKvo>().AddConstraint(t, value);
}

void QelSplineLaw::RemoveConstraint(int i) { Impl<QelSplineLawKvo>().RemoveConstraint(i); }

void QelSplineLaw::RemoveSlope(int i) { Impl<QelSplineLawKvo>().RemoveSlope(i); }

void QelSplineLaw::RemoveSecondDerivative(int i) { Impl<QelSplineLawKvo>().RemoveSecondDerivative(i); }

bool QelSplineLaw::HasPeriodicConstraints() const { return Impl<QelSplineLawKvo>().HasPeriodicConstraints(); }

void QelSplineLaw::SetPeriodicConstraints(int periodic) {
  Impl<QelSplineLawKvo>().SetPeriodicConstraints(periodic);
}
