/*
 * Carries the public calls of a NURBS surface over to its implementation, QelNurbsSurfaceKvo, and
 * keeps no state here. The calls that define the surface differ in the check flag they hand on;
 * the others read or change one pole, one weight or the data of the extrapolation. Control points
 * and weights are addressed by a number in u and one in v, which the implementation checks.
 */
#include "platform/interfaces/QelNurbsSurface.h"

#include <algorithm>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Nurbs/QelNurbsSurfaceKvo.h"

QelMathPoint QelNurbsSurface::GetOneControlPoint(int i, int j) const {
  return Impl<QelNurbsSurfaceKvo>().GetControlPoint(i, j);
}

void QelNurbsSurface::GetOneControlPoint(int i, int j, QelMathPoint& point) const {
  point = GetOneControlPoint(i, j);
}

void QelNurbsSurface::SetOneControlPoint(int i, int j, const QelMathPoint& point) {
  Impl<QelNurbsSurfaceKvo>().SetControlPoint(i, j, point);
}

double QelNurbsSurface::GetOneWeight(int i, int j) const {
  return Impl<QelNurbsSurfaceKvo>().GetWeight(i, j);
}

void QelNurbsSurface::SetOneWeight(int i, int j, double weight) {
  Impl<QelNurbsSurfaceKvo>().SetWeight(i, j, weight);
}

bool QelNurbsSurface::IsRational() const { return Impl<QelNurbsSurfaceKvo>().IsRational(); }

void QelNurbsSurface::Set(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                          const QelMathGridOfPoints& points, const double* weights,
                          QelParameterizationOption option) {
  // The last argument asks for the check of the knots' continuity.
  Impl<QelNurbsSurfaceKvo>().Set(u, v, isRational != 0, points, weights, option, 1);
}

void QelNurbsSurface::SetAndCheck(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                                  const QelMathGridOfPoints& points, const double* weights,
                                  QelParameterizationOption option) {
  // Set checks already, so both calls do the same.
  Set(u, v, isRational, points, weights, option);
}

void QelNurbsSurface::SetUnchecked(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                                   const QelMathGridOfPoints& points, const double* weights,
                                   QelParameterizationOption option) {
  // The 0 leaves out the continuity check alone; the counts, the grid and the weights are still
  // looked at.
  Impl<QelNurbsSurfaceKvo>().Set(u, v, isRational != 0, points, weights, option, 0);
}

void QelNurbsSurface::GetReparameterization(double& coeffU, double& shiftU, double& coeffV,
                                            double& shiftV) const {
  const auto& surface = Impl<QelNurbsSurfaceKvo>();
  // A given knot t became coefficient * t + shift in the surface, further scaled by motions that
  // let the parameters grow.
  coeffU = surface.GetScalingU().coefficient;
  shiftU = surface.GetScalingU().shift;
  coeffV = surface.GetScalingV().coefficient;
  shiftV = surface.GetScalingV().shift;
}

// The flag for rational is ignored: the surface stays what it is, and that decides whether weights
// are read.
void QelNurbsSurface::Extrapol(const QelKnotVector& u, const QelKnotVector& v, const int&,
                               const QelMathGridOfPoints& points, const double* weights) {
  Impl<QelNurbsSurfaceKvo>().SetExtrapolated(u, v, points, weights);
}

bool QelNurbsSurface::GetUnextrapolatedLimits(QelSurLimits& limits) const {
  Impl<QelNurbsSurfaceKvo>().GetUnextrapolatedLimits(limits);
  return true;
}

bool QelNurbsSurface::IsExtrapolated(int side) const {
  return Impl<QelNurbsSurfaceKvo>().IsExtrapolated(side);
}

void QelNurbsSurface::GetOriginalDegrees(int& degreeU, int& degreeV) const {
  degreeU = GetKnotVectorU()->GetOriginalDegree();
  degreeV = GetKnotVectorV()->GetOriginalDegree();
}

void QelNurbsSurface::GetAlphaBeta(double alpha[4], double beta[4]) const {
  // Both arrays are checked before the first is written. Each must have room for four numbers.
  QelCheckPointer(alpha, "Array");
  QelCheckPointer(beta, "Array");
  const auto& extrapolation = Impl<QelNurbsSurfaceKvo>().GetExtrapolation();
  std::copy_n(extrapolation.alpha, 4, alpha);
  std::copy_n(extrapolation.beta, 4, beta);
}

void QelNurbsSurface::SetAlphaBeta(const double alpha[4], const double beta[4], short extrapolU,
                                   short extrapolV) {
  Impl<QelNurbsSurfaceKvo>().SetExtrapolation(alpha, beta, extrapolU, extrapolV);
}
