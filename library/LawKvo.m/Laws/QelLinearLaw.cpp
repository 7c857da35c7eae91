/*
 * Hands each call on the public linear law to the QelLinearLawKvo behind it, which Impl gives
 * access to; checks, scaling and storage are all left to that class.
 */
#include "platform/interfaces/QelLinearLaw.h"

#include "library/LawKvo.m/Laws/QelLinearLawKvo.h"

void QelLinearLaw::GetCoefficients(double& a, double& b) const {
  Impl<QelLinearLawKvo>().GetCoefficients(a, b);
}

void QelLinearLaw::SetCoefficients(double a, double b) { Impl<QelLinearLawKvo>().SetCoefficients(a, b); }

void QelLinearLaw::GetDefinition(double& t1, double& v1, double& t2, double& v2) const {
  Impl<QelLinearLawKvo>().GetDefinition(t1, v1, t2, v2);
}

void QelLinearLaw::Set(double t1, double v1, double t2, double v2) {
  Impl<QelLinearLawKvo>().Set(t1, v1, t2, v2);
}
