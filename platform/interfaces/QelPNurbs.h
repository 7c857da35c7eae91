#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelKnotVector;
class QelSurParam;
class QelSurface;
enum QelParameterizationOption : int;

// A B-spline curve in a surface's parameter plane, rational or not.
//
// The parameter is that of the knots, or, with the option that rescales them, runs from 0 to the length of
// the control polygon; a curve that is defined anew with it keeps its former range. Control points are
// numbered from 1; arrays hold u and v of each in turn.
class QEL_EXPORT QelPNurbs : public QelInterface<QelPNurbs, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPNurbs";
  static constexpr QelGeometricType TypeCode = 0x3750004;
  using QelInterface::QelInterface;

  int GetNumberOfControlPoints() const;
  QelSurParam GetOneControlPoint(int i) const;
  void GetOneControlPoint(int i, QelSurParam& param) const;
  void SetOneControlPoint(int i, const QelSurParam& point);
  // 1 on a curve that is not rational; setting has no effect there.
  double GetOneWeight(int i) const;
  void SetOneWeight(int i, double weight);
  bool IsRational() const;
  // Defines the curve anew, after the checks that the factory makes too. On the curve in space "Set" is the
  // form without the check of continuity.
  void Set(QelKnotVector& knots, const int& isRational, const double* uv, const double* weights,
           QelSurface* support, QelParameterizationOption option);
  void SetAndCheck(QelKnotVector& knots, const int& isRational, const double* uv, const double* weights,
                   QelSurface* support, QelParameterizationOption option);
  void SetUnchecked(QelKnotVector& knots, const int& isRational, const double* uv, const double* weights,
                    QelSurface* support, QelParameterizationOption option);
  // Parameter = coefficient * given knot + shift.
  void GetCoefficientAndShift(double& coefficient, double& shift) const;
  // Takes over a definition with arcs added at the ends; the current limits stay.
  void SetExtendedDefinition(const QelKnotVector& knots, const int& isRational, const double* uv,
                             const double* weights);
  // Cuts off the extrapolated arcs that the limits do not need: whole ones, or with a mode other than 0 also
  // parts of them. False, and nothing has changed, when the limits leave out a part of the curve that was not
  // extrapolated.
  bool SplitAtLimits(const QelCrvLimits& limits, int mode);
  // The limits without the arcs added at the ends. Always true.
  bool GetUnextrapolatedLimits(QelCrvLimits& limits) const;
  // Side: a QelCurveSide.
  bool IsExtrapolated(int side) const;
  void GetOriginalDegree(int& degree) const;
};

inline constexpr QelIID IID_QelPNurbs = QelIIDFromName(QelPNurbs::kName);
