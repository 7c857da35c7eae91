#include "platform/interfaces/QelPNurbs.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/objects/QelSurParam.h"

int QelPNurbs::GetNumberOfControlPoints() const { QelUnavailable("QelPNurbs::GetNumberOfControlPoints"); }

QelSurParam QelPNurbs::GetOneControlPoint(int i) const {
  QelSurParam result;
  GetOneControlPoint(i, result);
  return result;
}

void QelPNurbs::GetOneControlPoint(int i, QelSurParam& param) const {
  QelUnavailable("QelPNurbs::GetOneControlPoint", i, param);
}

void QelPNurbs::SetOneControlPoint(int i, const QelSurParam& point) {
  QelUnavailable("QelPNurbs::SetOneControlPoint", i, point);
}

double QelPNurbs::GetOneWeight(int i) const { QelUnavailable("QelPNurbs::GetOneWeight", i); }

void QelPNurbs::SetOneWeight(int i, double weight) { QelUnavailable("QelPNurbs::SetOneWeight", i, weight); }

bool QelPNurbs::IsRational() const { QelUnavailable("QelPNurbs::IsRational"); }

void QelPNurbs::Set(QelKnotVector& knots, const int& isRational, const double* uv, const double* weights,
                    QelSurface* support, QelParameterizationOption option) {
  QelUnavailable("QelPNurbs::Set", knots, isRational, uv, weights, support, option);
}

void QelPNurbs::SetAndCheck(QelKnotVector& knots, const int& isRational, const double* uv,
                            const double* weights, QelSurface* support, QelParameterizationOption option) {
  Set(knots, isRational, uv, weights, support, option);
}

void QelPNurbs::SetUnchecked(QelKnotVector& knots, const int& isRational, const double* uv,
                             const double* weights, QelSurface* support, QelParameterizationOption option) {
  QelUnavailable("QelPNurbs::SetUnchecked", knots, isRational, uv, weights, support, option);
}

void QelPNurbs::GetCoefficientAndShift(double& coefficient, double& shift) const {
  QelUnavailable("QelPNurbs::GetCoefficientAndShift", coefficient, shift);
}

void QelPNurbs::SetExtendedDefinition(const QelKnotVector& knots, const int& isRational, const double* uv,
                                      const double* weights) {
  QelUnavailable("QelPNurbs::SetExtendedDefinition", knots, isRational, uv, weights);
}

bool QelPNurbs::SplitAtLimits(const QelCrvLimits& limits, int mode) {
  QelUnavailable("QelPNurbs::SplitAtLimits", limits, mode);
}

bool QelPNurbs::GetUnextrapolatedLimits(QelCrvLimits& limits) const {
  QelUnavailable("QelPNurbs::GetUnextrapolatedLimits", limits);
}

bool QelPNurbs::IsExtrapolated(int side) const { QelUnavailable("QelPNurbs::IsExtrapolated", side); }

void QelPNurbs::GetOriginalDegree(int& degree) const {
  QelUnavailable("QelPNurbs::GetOriginalDegree", degree);
}
