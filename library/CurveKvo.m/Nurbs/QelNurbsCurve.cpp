/*
 * Passes the calls of the public curve interface on to QelNurbsCurveKvo, which holds the data and
 * does the checks. Flags that come as int become bool on the way, with any value other than 0
 * meaning rational.
 */
#include "platform/interfaces/QelNurbsCurve.h"

#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"

QelMathPoint QelNurbsCurve::GetControlPoint(int i) const {
  return Impl<QelNurbsCurveKvo>().GetControlPoint(i);
}

void QelNurbsCurve::GetControlPoint(int i, QelMathPoint& point) const { point = GetControlPoint(i); }

void QelNurbsCurve::SetControlPoint(int i, const QelMathPoint& point) {
  Impl<QelNurbsCurveKvo>().SetControlPoint(i, point);
}

double QelNurbsCurve::GetWeight(int i) const { return Impl<QelNurbsCurveKvo>().GetWeight(i); }

void QelNurbsCurve::SetWeight(int i, double weight) { Impl<QelNurbsCurveKvo>().SetWeight(i, weight); }

bool QelNurbsCurve::IsRational() const { return Impl<QelNurbsCurveKvo>().IsRational(); }

// The last argument, 1, makes the set-up test the continuity that the knots leave.
void QelNurbsCurve::SetAndCheck(const QelKnotVector& knots, const int& isRational,
                                const QelMathSetOfPoints& points, const double* weights,
                                QelParameterizationOption option) {
  Impl<QelNurbsCurveKvo>().Set(knots, isRational != 0, points, weights, option, 1);
}

// With 0 the continuity of the knots isn't tested. Knots, points and weights still are, in
// QelNurbsCurveKvo::Set.
void QelNurbsCurve::Set(const QelKnotVector& knots, const int& isRational, const QelMathSetOfPoints& points,
                        const double* weights, QelParameterizationOption option) {
  Impl<QelNurbsCurveKvo>().Set(knots, isRational != 0, points, weights, option, 0);
}

// Does the same as Set, checks included: only the continuity test is left out.
void QelNurbsCurve::SetUnchecked(const QelKnotVector& knots, const int& isRational,
                                 const QelMathSetOfPoints& points, const double* weights,
                                 QelParameterizationOption option) {
  Set(knots, isRational, points, weights, option);
}

void QelNurbsCurve::GetParameterization(double& coefficient, double& shift) const {
  Impl<QelNurbsCurveKvo>().GetParameterization(coefficient, shift);
}

// Keeps the present limits, and so refuses open knots that lack the arcs these lie on.
void QelNurbsCurve::SetExtrapolated(const QelKnotVector& knots, const int& isRational,
                                    const QelMathSetOfPoints& points, const double* weights) {
  Impl<QelNurbsCurveKvo>().SetExtrapolated(knots, isRational != 0, points, weights);
}

// True in every case, also when nothing was extrapolated; IsExtrapolated tells the difference.
bool QelNurbsCurve::GetUnextrapolatedLimits(QelCrvLimits& limits) const {
  Impl<QelNurbsCurveKvo>().GetUnextrapolatedLimits(limits);
  return true;
}

bool QelNurbsCurve::IsExtrapolated(int side) const { return Impl<QelNurbsCurveKvo>().IsExtrapolated(side); }

// Read from the knot vector, which keeps the degree from before an extension that raised it.
void QelNurbsCurve::GetOriginalDegree(int& degree) const { degree = GetKnotVector()->GetOriginalDegree(); }
