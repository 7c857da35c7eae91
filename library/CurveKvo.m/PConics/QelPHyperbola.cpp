/*
 * Passes the calls of the public hyperbola interface on to the QelPHyperbolaKvo behind the object.
 * Numbers that arrive by reference are handed on as they are, and the checks are left to the
 * implementation.
 */
#include "platform/interfaces/QelPHyperbola.h"

#include "library/CurveKvo.m/PConics/QelPHyperbolaKvo.h"

// The limits are two hyperbolic angles. A null pointer is allowed and selects the stretch on the
// support nearest to the vertex.
void QelPHyperbola::Set(const QelMathAxis2D& axis, const double& a, const double& b, const double* limits,
                        QelSurface* support) {
  Impl<QelPHyperbolaKvo>().Set(axis, a, b, limits, support);
}

void QelPHyperbola::GetAxis(QelMathAxis2D& axis) const { Impl<QelPHyperbolaKvo>().GetAxis(axis); }

void QelPHyperbola::GetParameters(double& a, double& b) const {
  Impl<QelPHyperbolaKvo>().GetParameters(a, b);
}

void QelPHyperbola::GetNaturalLimits(double& start, double& end) const {
  Impl<QelPHyperbolaKvo>().GetNaturalLimits(start, end);
}

void QelPHyperbola::SetAxis(const QelMathAxis2D& axis) { Impl<QelPHyperbolaKvo>().SetAxis(axis); }

void QelPHyperbola::SetParameters(const double& a, const double& b) {
  Impl<QelPHyperbolaKvo>().SetParameters(a, b);
}

void QelPHyperbola::SetNaturalLimits(const double& start, const double& end) {
  Impl<QelPHyperbolaKvo>().SetNaturalLimits(start, end);
}
