#include "platform/interfaces/QelPSpline.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelSurParam.h"

int QelPSpline::GetNumberOfPoints() const { QelUnavailable("QelPSpline::GetNumberOfPoints"); }

int QelPSpline::GetInterpolationDegree() const { QelUnavailable("QelPSpline::GetInterpolationDegree"); }

QelSurParam QelPSpline::GetPoint(int i) const {
  QelSurParam result;
  GetPoint(i, result);
  return result;
}

void QelPSpline::GetPoint(int i, QelSurParam& param) const {
  QelUnavailable("QelPSpline::GetPoint", i, param);
}

QelMathVector2D QelPSpline::GetTangent(int i) const {
  QelMathVector2D result;
  GetTangent(i, result);
  return result;
}

void QelPSpline::GetTangent(int i, QelMathVector2D& vector) const {
  QelUnavailable("QelPSpline::GetTangent", i, vector);
}

void QelPSpline::GetSecondDerivative(int i, QelMathVector2D& second) const {
  QelUnavailable("QelPSpline::GetSecondDerivative", i, second);
}

double QelPSpline::GetParameter(int i) const { QelUnavailable("QelPSpline::GetParameter", i); }

void QelPSpline::SetPoint(int i, const QelSurParam& point) {
  QelUnavailable("QelPSpline::SetPoint", i, point);
}

void QelPSpline::SetPointUnchecked(int i, const QelSurParam& point) {
  QelUnavailable("QelPSpline::SetPointUnchecked", i, point);
}

void QelPSpline::SetTangent(int i, const QelMathVector2D& tangent) {
  QelUnavailable("QelPSpline::SetTangent", i, tangent);
}

void QelPSpline::SetTangentUnchecked(int i, const QelMathVector2D& tangent) {
  QelUnavailable("QelPSpline::SetTangentUnchecked", i, tangent);
}

void QelPSpline::SetSecondDerivative(int i, const QelMathVector2D& second) {
  QelUnavailable("QelPSpline::SetSecondDerivative", i, second);
}

void QelPSpline::SetParameter(int i, const double& value) {
  QelUnavailable("QelPSpline::SetParameter", i, value);
}

void QelPSpline::SetParameterUnchecked(int i, const double& value) {
  QelUnavailable("QelPSpline::SetParameterUnchecked", i, value);
}

bool QelPSpline::InsertPoint(int after, double t, const double* point, const double* tangent,
                             const double* second, int iu, int iv) {
  QelUnavailable("QelPSpline::InsertPoint", after, t, point, tangent, second, iu, iv);
}

void QelPSpline::Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                          const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu,
                          int iv) {
  QelUnavailable("QelPSpline::Extrapol", parameters, points, tangents, seconds, iu, iv);
}

bool QelPSpline::ReduceToLimits(const QelCrvLimits& limits, int cut) {
  QelUnavailable("QelPSpline::ReduceToLimits", limits, cut);
}
