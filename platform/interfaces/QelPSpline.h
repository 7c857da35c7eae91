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
  // The unchecked forms leave out the check of the whole curve; the index is always checked.
  void SetPoint(int i, const QelSurParam& point);
  void SetPointUnchecked(int i, const QelSurParam& point);
  void SetTangent(int i, const QelMathVector2D& tangent);
  void SetTangentUnchecked(int i, const QelMathVector2D& tangent);
  void SetSecondDerivative(int i, const QelMathVector2D& second);
  void SetParameter(int i, const double& value);
  void SetParameterUnchecked(int i, const double& value);
  // A new point after the given one; false on a cubic curve, which takes none. iu and iv are the components
  // that hold u and v in the arrays.
  bool InsertPoint(int after, double t, const double* point, const double* tangent, const double* second,
                   int iu, int iv);
  // Adds the given points before the first or after the last one; seconds may be null.
  void Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu, int iv);
  // Drops the points that the limits do not need.
  bool ReduceToLimits(const QelCrvLimits& limits, int cut);
};

inline constexpr QelIID IID_QelPSpline = QelIIDFromName(QelPSpline::kName);
