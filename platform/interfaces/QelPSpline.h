#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelMathSetOfPointsND;
class QelMathVector2D;
class QelSurParam;

// A smooth curve through given points of a surface's parameter plane: cubic between them, or quintic when
// second derivatives are given too.
//
// Each point has its own parameter, a knot. Points are numbered from 1.
class QEL_EXPORT QelPSpline : public QelInterface<QelPSpline, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPSpline";
  static constexpr QelGeometricType TypeCode = 0x3770004;
  using QelInterface::QelInterface;

  int GetNumberOfPoints() const;
  // 3 or 5.
  int GetInterpolationDegree() const;
  QelSurParam GetPoint(int i) const;
  void GetPoint(int i, QelSurParam& param) const;
  QelMathVector2D GetTangent(int i) const;
  void GetTangent(int i, QelMathVector2D& vector) const;
  void GetSecondDerivative(int i, QelMathVector2D& second) const;
  double GetParameter(int i) const;
  // While the model's status 1 is under way, SetPoint, SetTangent and SetParameter refuse a cubic curve, and
  // the unchecked forms don't. The index is always checked. SetSecondDerivative makes a cubic curve quintic.
  void SetPoint(int i, const QelSurParam& point);
  void SetPointUnchecked(int i, const QelSurParam& point);
  void SetTangent(int i, const QelMathVector2D& tangent);
  void SetTangentUnchecked(int i, const QelMathVector2D& tangent);
  void SetSecondDerivative(int i, const QelMathVector2D& second);
  void SetParameter(int i, const double& value);
  void SetParameterUnchecked(int i, const double& value);
  // A new point after the given one, or in front of all after 0. False, and nothing has changed, on a cubic
  // curve, and when t doesn't lie between the neighbours' parameters. iu and iv are the components that
  // hold u and v in the arrays.
  bool InsertPoint(int after, double t, const double* point, const double* tangent, const double* second,
                   int iu, int iv);
  // Goes on through the given points in front of the first or behind the last one, which is the last or first
  // of them and stays what it is. The current limits stay. Seconds may be null for a cubic curve.
  void Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu, int iv);
  // Drops the points that the limits do not need; with a cut other than 0 the curve ends at the limits
  // themselves. False, and nothing has changed, when no part of the curve lies between them.
  bool ReduceToLimits(const QelCrvLimits& limits, int cut);
};

inline constexpr QelIID IID_QelPSpline = QelIIDFromName(QelPSpline::kName);
