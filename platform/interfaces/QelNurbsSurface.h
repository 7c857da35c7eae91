#pragma once

#include "platform/interfaces/QelSurface.h"

class QelKnotVector;
class QelMathGridOfPoints;
class QelMathPoint;
class QelSurLimits;
enum QelParameterizationOption : int;

// A B-spline surface, rational or not, over a net of control points and a knot vector in each direction.
//
// The parameters are those of the knots, or, with the option that rescales them, lengths along the net.
// Control points are numbered from 1 in both directions; arrays run through j first.
class QEL_EXPORT QelNurbsSurface : public QelInterface<QelNurbsSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelNurbsSurface";
  static constexpr QelGeometricType TypeCode = 0x6070004;
  using QelInterface::QelInterface;

  QelMathPoint GetOneControlPoint(int i, int j) const;
  void GetOneControlPoint(int i, int j, QelMathPoint& point) const;
  void SetOneControlPoint(int i, int j, const QelMathPoint& point);
  // 1 on a surface that is not rational; setting has no effect there.
  double GetOneWeight(int i, int j) const;
  void SetOneWeight(int i, int j, double weight);
  bool IsRational() const;
  // Defines the surface anew, after the checks that the factory makes too. On the curve in space "Set" is the
  // form without the check of continuity. Here the option that rescales the knots keeps the range of the
  // parameters.
  void Set(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
           const QelMathGridOfPoints& points, const double* weights, QelParameterizationOption option);
  void SetAndCheck(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                   const QelMathGridOfPoints& points, const double* weights,
                   QelParameterizationOption option);
  void SetUnchecked(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                    const QelMathGridOfPoints& points, const double* weights,
                    QelParameterizationOption option);
  // Parameter = coefficient * given knot + shift.
  void GetReparameterization(double& coeffU, double& shiftU, double& coeffV, double& shiftV) const;
  // Takes over a definition with patches added at the borders; the current limits stay. A
  // rational surface stays one: isRational is accepted, without effect.
  void Extrapol(const QelKnotVector& u, const QelKnotVector& v, const int& isRational,
                const QelMathGridOfPoints& points, const double* weights);
  // The limits without the patches added at the borders. Always true.
  bool GetUnextrapolatedLimits(QelSurLimits& limits) const;
  // Side: a QelSurfaceSide.
  bool IsExtrapolated(int side) const;
  void GetOriginalDegrees(int& degreeU, int& degreeV) const;
  // What an extrapolation remembers at the four borders.
  void GetAlphaBeta(double alpha[4], double beta[4]) const;
  void SetAlphaBeta(const double alpha[4], const double beta[4], short extrapolU, short extrapolV);
};

inline constexpr QelIID IID_QelNurbsSurface = QelIIDFromName(QelNurbsSurface::kName);
