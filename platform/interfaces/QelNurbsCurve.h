#pragma once

#include "platform/interfaces/QelCurve.h"

class QelKnotVector;
class QelMathPoint;
class QelMathSetOfPoints;
enum QelParameterizationOption : int;

// A B-spline curve, rational or not: C(t) = sum N_i(t) w_i P_i / sum N_i(t) w_i, over a knot vector. Weights
// can be 0 or negative as long as their sum vanishes nowhere on the curve.
//
// The parameter is that of the knots, or, with the option that rescales them, runs from 0 to the length of
// the control polygon; a curve that is defined anew with it keeps its former range. Control points are
// numbered from 1.
class QEL_EXPORT QelNurbsCurve : public QelInterface<QelNurbsCurve, QelCurve> {
 public:
  static constexpr const char* kName = "QelNurbsCurve";
  static constexpr QelGeometricType TypeCode = 0x3600003;
  using QelInterface::QelInterface;

  QelMathPoint GetControlPoint(int i) const;
  void GetControlPoint(int i, QelMathPoint& point) const;
  void SetControlPoint(int i, const QelMathPoint& point);
  // 1 on a curve that is not rational; setting has no effect there.
  double GetWeight(int i) const;
  void SetWeight(int i, double weight);
  bool IsRational() const;
  // Defines the curve anew, after the checks that the factory makes too. The weights may be null when the
  // curve is not rational.
  void SetAndCheck(const QelKnotVector& knots, const int& isRational, const QelMathSetOfPoints& points,
                   const double* weights, QelParameterizationOption option);
  // The same, without the check of continuity. On p-curves and surfaces "Set" is the checked form.
  void Set(const QelKnotVector& knots, const int& isRational, const QelMathSetOfPoints& points,
           const double* weights, QelParameterizationOption option);
  void SetUnchecked(const QelKnotVector& knots, const int& isRational, const QelMathSetOfPoints& points,
                    const double* weights, QelParameterizationOption option);
  // Parameter = coefficient * given knot + shift.
  void GetParameterization(double& coefficient, double& shift) const;
  // Takes over a definition with arcs added at the ends; the current limits stay.
  void SetExtrapolated(const QelKnotVector& knots, const int& isRational, const QelMathSetOfPoints& points,
                       const double* weights);
  // The limits without the arcs added at the ends. Always true.
  bool GetUnextrapolatedLimits(QelCrvLimits& limits) const;
  // Side: a QelCurveSide.
  bool IsExtrapolated(int side) const;
  void GetOriginalDegree(int& degree) const;
};

inline constexpr QelIID IID_QelNurbsCurve = QelIIDFromName(QelNurbsCurve::kName);
