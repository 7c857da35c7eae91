/*
 * Forwards the public calls on a B-spline in a parameter plane to its QelPNurbsKvo object, reached
 * through Impl. What is done here is conversion: a QelSurParam becomes a plain (u, v) pair, an
 * integer flag becomes a bool, and limits pass through QelLimitsOn with this curve. The curve's
 * data and the rules for changing it lie in the implementation.
 */
#include "platform/interfaces/QelPNurbs.h"

#include "library/CurveKvo.m/PNurbs/QelPNurbsKvo.h"
#include "platform/objects/QelParamOn.h"

int QelPNurbs::GetNumberOfControlPoints() const { return Impl<QelPNurbsKvo>().GetNumberOfControlPoints(); }

QelSurParam QelPNurbs::GetOneControlPoint(int i) const { return Impl<QelPNurbsKvo>().GetOneControlPoint(i); }

void QelPNurbs::GetOneControlPoint(int i, QelSurParam& param) const { param = GetOneControlPoint(i); }

void QelPNurbs::SetOneControlPoint(int i, const QelSurParam& point) {
  const auto [u, v] = point.GetParams();
  Impl<QelPNurbsKvo>().SetControlPoint(i, {u, v});
}

double QelPNurbs::GetOneWeight(int i) const { return Impl<QelPNurbsKvo>().GetWeight(i); }

void QelPNurbs::SetOneWeight(int i, double weight) { Impl<QelPNurbsKvo>().SetWeight(i, weight); }

bool QelPNurbs::IsRational() const { return Impl<QelPNurbsKvo>().IsRational(); }

void QelPNurbs::Set(QelKnotVector& knots, const int& isRational, const double* uv, const double* weights,
                    QelSurface* support, QelParameterizationOption option) {
  // The last argument turns on the continuity check on the knots; SetUnchecked passes 0 here and
  // is otherwise the same call.
  Impl<QelPNurbsKvo>().Set(knots, isRational != 0, uv, weights, support, option, 1);
}

void QelPNurbs::SetAndCheck(QelKnotVector& knots, const int& isRational, const double* uv,
                            const double* weights, QelSurface* support, QelParameterizationOption option) {
  // Set already checks, so both names lead to the same behaviour.
  Set(knots, isRational, uv, weights, support, option);
}

void QelPNurbs::SetUnchecked(QelKnotVector& knots, const int& isRational, const double* uv,
                             const double* weights, QelSurface* support, QelParameterizationOption option) {
  Impl<QelPNurbsKvo>().Set(knots, isRational != 0, uv, weights, support, option, 0);
}

void QelPNurbs::GetCoefficientAndShift(double& coefficient, double& shift) const {
  Impl<QelPNurbsKvo>().GetParameterization(coefficient, shift);
}

void QelPNurbs::SetExtendedDefinition(const QelKnotVector& knots, const int& isRational, const double* uv,
                                      const double* weights) {
  Impl<QelPNurbsKvo>().SetExtendedDefinition(knots, isRational != 0, uv, weights);
}

bool QelPNurbs::SplitAtLimits(const QelCrvLimits& limits, int mode) {
  // Passes false for isForced, so a call from here is refused when the limits would cut off a part
  // that was not extrapolated. Only a query can force the cut.
  return Impl<QelPNurbsKvo>().SplitAtLimits(QelLimitsOn(*this, limits), mode, false);
}

bool QelPNurbs::GetUnextrapolatedLimits(QelCrvLimits& limits) const {
  // The result is true whether or not the curve was extrapolated; IsExtrapolated tells the two
  // cases apart.
  Impl<QelPNurbsKvo>().GetUnextrapolatedLimits(limits);
  return true;
}

bool QelPNurbs::IsExtrapolated(int side) const { return Impl<QelPNurbsKvo>().IsExtrapolated(side); }

void QelPNurbs::GetOriginalDegree(int& degree) const { degree = GetKnotVector()->GetOriginalDegree(); }
