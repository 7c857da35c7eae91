/*
 * Methods here hand their qualified name and then their arguments, in declared order, to
 * QelUnavailable, except two that go through a sibling: GetControlPoint by value uses the overload
 * with an output point, and SetUnchecked uses Set. Methods with a result that call QelUnavailable
 * have no return statement, so control must not come back from that call.
 */
#include "platform/interfaces/QelNurbsCurve.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathPoint.h"

QelMathPoint QelNurbsCurve::GetControlPoint(int i) const {
  QelMathPoint result;
  // Picks the overload with the output point, so both forms share one path and report the same
  // name. The index goes on unchanged and unchecked.
  GetControlPoint(i, result);
  return result;
}

void QelNurbsCurve::GetControlPoint(int i, QelMathPoint& point) const {
  QelUnavailable("QelNurbsCurve::GetControlPoint", i, point);
}

void QelNurbsCurve::SetControlPoint(int i, const QelMathPoint& point) {
  QelUnavailable("QelNurbsCurve::SetControlPoint", i, point);
}

double QelNurbsCurve::GetWeight(int i) const { QelUnavailable("QelNurbsCurve::GetWeight", i); }

void QelNurbsCurve::SetWeight(int i, double weight) { QelUnavailable("QelNurbsCurve::SetWeight", i, weight); }

bool QelNurbsCurve::IsRational() const { QelUnavailable("QelNurbsCurve::IsRational"); }

void QelNurbsCurve::SetAndCheck(const QelKnotVector& knots, const int& isRational,
                                const QelMathSetOfPoints& points, const double* weights,
                                QelParameterizationOption option) {
  // The weights go on as a bare pointer, null included, without a look at isRational here.
  QelUnavailable("QelNurbsCurve::SetAndCheck", knots, isRational, points, weights, option);
}

void QelNurbsCurve::Set(const QelKnotVector& knots, const int& isRational, const QelMathSetOfPoints& points,
                        const double* weights, QelParameterizationOption option) {
  QelUnavailable("QelNurbsCurve::Set", knots, isRational, points, weights, option);
}

void QelNurbsCurve::SetUnchecked(const QelKnotVector& knots, const int& isRational,
                                 const QelMathSetOfPoints& points, const double* weights,
                                 QelParameterizationOption option) {
  // Adds no check and drops none: the outcome is that of Set with the same five arguments, and a
  // failure carries the name of Set. A change to Set changes this method too.
  Set(knots, isRational, points, weights, option);
}

void QelNurbsCurve::GetParameterization(double& coefficient, double& shift) const {
  QelUnavailable("QelNurbsCurve::GetParameterization", coefficient, shift);
}

void QelNurbsCurve::SetExtrapolated(const QelKnotVector& knots, const int& isRational,
                                    const QelMathSetOfPoints& points, const double* weights) {
  QelUnavailable("QelNurbsCurve::SetExtrapolated", knots, isRational, points, weights);
}

bool QelNurbsCurve::GetUnextrapolatedLimits(QelCrvLimits& limits) const {
  QelUnavailable("QelNurbsCurve::GetUnextrapolatedLimits", limits);
}

bool QelNurbsCurve::IsExtrapolated(int side) const { QelUnavailable("QelNurbsCurve::IsExtrapolated", side); }

void QelNurbsCurve::GetOriginalDegree(int& degree) const {
  QelUnavailable("QelNurbsCurve::GetOriginalDegree", degree);
}
