/*
 * Passes the spline law's calls to QelUnavailable, each with its qualified name and its arguments
 * in the order received. No state is read or changed in these bodies, and those with a result rely
 * on the call not coming back, as no return statement follows it.
 */
#include "platform/interfaces/QelSplineLaw.h"

#include "platform/interfaces/QelUnavailable.h"

// Allocates nothing itself: a caller has arrays to delete only after a normal return.
void QelSplineLaw::GetConstraints(int& n, double*& params, double*& values) const {
  QelUnavailable("QelSplineLaw::GetConstraints", n, params, values);
}

void QelSplineLaw::GetConstraint(int i, double& t, double& value) const {
  QelUnavailable("QelSplineLaw::GetConstraint", i, t, value);
}

bool QelSplineLaw::GetSlope(int i, double& slope) const {
  QelUnavailable("QelSplineLaw::GetSlope", i, slope);
}

bool QelSplineLaw::GetSecondDerivative(int i, double& second) const {
  QelUnavailable("QelSplineLaw::GetSecondDerivative", i, second);
}

// Doesn't split into SetConstraintParam and SetValue, so parameter and value travel in one call.
void QelSplineLaw::SetConstraint(int i, double t, double value) {
  QelUnavailable("QelSplineLaw::SetConstraint", i, t, value);
}

void QelSplineLaw::SetConstraintParam(int i, double t) {
  QelUnavailable("QelSplineLaw::SetConstraintParam", i, t);
}

void QelSplineLaw::SetValue(int i, double value) { QelUnavailable("QelSplineLaw::SetValue", i, value); }

void QelSplineLaw::SetSlope(int i, double slope) { QelUnavailable("QelSplineLaw::SetSlope", i, slope); }

void QelSplineLaw::SetSecondDerivative(int i, double second) {
  QelUnavailable("QelSplineLaw::SetSecondDerivative", i, second);
}

int QelSplineLaw::AddConstraint(double t, double value) {
  QelUnavailable("QelSplineLaw::AddConstraint", t, value);
}

void QelSplineLaw::RemoveConstraint(int i) { QelUnavailable("QelSplineLaw::RemoveConstraint", i); }

// The index is the constraint's and isn't shifted here: 2 means the third one.
void QelSplineLaw::RemoveSlope(int i) { QelUnavailable("QelSplineLaw::RemoveSlope", i); }

void QelSplineLaw::RemoveSecondDerivative(int i) {
  QelUnavailable("QelSplineLaw::RemoveSecondDerivative", i);
}

bool QelSplineLaw::HasPeriodicConstraints() const { QelUnavailable("QelSplineLaw::HasPeriodicConstraints"); }

// The int goes on as it came, not reduced to 0 or 1.
void QelSplineLaw::SetPeriodicConstraints(int periodic) {
  QelUnavailable("QelSplineLaw::SetPeriodicConstraints", periodic);
}
