#include "platform/interfaces/QelNurbsSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/mathematics/QelMathPoint.h"

QelMathPoint QelNurbsSurface::GetOneControlPoint(int i, int j) const {
  QelMathPoint result;
  GetOneControlPoint(i, j, result);
  return result;
}

void QelNurbsSurface::GetOneControlPoint(int i, int j, QelMathPoint& point) const {
  QelUnavailable("QelNurbsSurface::GetOneControlPoint", i, j, point);
}

void QelNurbsSurface::SetOneControlPoint(int i, int j, const QelMathPoint& point) {
  QelUnavailable("QelNurbsSurface::SetOneControlPoint", i, j, point);
}

double QelNurbsSurface::GetOneWeight(int i, int j) const {
  QelUnavailable("QelNurbsSurface::GetOneWeight", i, j);
}

void QelNurbsSurface::SetOneWeight(int i, int j, double weight) {
  QelUnavailable("QelNurbsSurface::SetOneWeight", i, j, weight);
}

bool QelNurbsSurface::IsRational() const { QelUnavailable("QelNurbsSurface::IsRational"); }

void QelNurbsSurface::Set(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                          const QelMathGridOfPoints& points, const double* weights,
                          QelParameterizationOption option) {
  QelUnavailable("QelNurbsSurface::Set", u, v, isRational, points, weights, option);
}

void QelNurbsSurface::SetAndCheck(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                                  const QelMathGridOfPoints& points, const double* weights,
                                  QelParameterizationOption option) {
  Set(u, v, isRational, points, weights, option);
}

void QelNurbsSurface::SetUnchecked(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                                   const QelMathGridOfPoints& points, const double* weights,
                                   QelParameterizationOption option) {
  QelUnavailable("QelNurbsSurface::SetUnchecked", u, v, isRational, points, weights, option);
}

void QelNurbsSurface::GetReparameterization(double& coeffU, double& shiftU, double& coeffV,
                                            double& shiftV) const {
  QelUnavailable("QelNurbsSurface::GetReparameterization", coeffU, shiftU, coeffV, shiftV);
}

void QelNurbsSurface::Extrapol(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                               const QelMathGridOfPoints& points, const double* weights) {
  QelUnavailable("QelNurbsSurface::Extrapol", u, v, isRational, points, weights);
}

bool QelNurbsSurface::GetUnextrapolatedLimits(QelSurLimits& limits) const {
  QelUnavailable("QelNurbsSurface::GetUnextrapolatedLimits", limits);
}

bool QelNurbsSurface::IsExtrapolated(int side) const {
  QelUnavailable("QelNurbsSurface::IsExtrapolated", side);
}

void QelNurbsSurface::GetOriginalDegrees(int& degreeU, int& degreeV) const {
  QelUnavailable("QelNurbsSurface::GetOriginalDegrees", degreeU, degreeV);
}

void QelNurbsSurface::GetAlphaBeta(double alpha[4], double beta[4]) const {
  QelUnavailable("QelNurbsSurface::GetAlphaBeta", alpha, beta);
}

void QelNurbsSurface::SetAlphaBeta(const double alpha[4], const double beta[4], short extrapolU,
                                   short extrapolV) {
  QelUnavailable("QelNurbsSurface::SetAlphaBeta", alpha, beta, extrapolU, extrapolV);
}
