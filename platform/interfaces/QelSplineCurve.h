#pragma once

#include "platform/interfaces/QelCurve.h"

class QelMathPoint;
class QelMathSetOfPointsND;
class QelMathVector;

// A smooth curve through given points with given tangents: cubic between them, or quintic when second
// derivatives are given too.
//
// Each point has its own parameter, a knot; between two knots lies one arc. Points are numbered from 1;
// those that Extrapol adds in front get 0, -1, ...
//
// A curve that is made through points alone gets the tangents of a natural spline, whose second derivative is
// 0 at both ends. A QelMathSetOfPointsNDTwoTangents gives the tangents at the ends, or makes the spline
// run on smoothly where it comes back to its start; IsClosed answers false then too.
class QEL_EXPORT QelSplineCurve : public QelInterface<QelSplineCurve, QelCurve> {
 public:
  static constexpr const char* kName = "QelSplineCurve";
  static constexpr QelGeometricType TypeCode = 0x3800003;
  using QelInterface::QelInterface;

  int GetNumberOfPoints() const;
  QelMathPoint GetPoint(int i) const;
  void GetPoint(int i, double& x, double& y, double& z) const;
  QelMathVector GetTangent(int i) const;
  void GetTangent(int i, double& x, double& y, double& z) const;
  double GetParameter(int i) const;
  // While the model's status 1 is under way, SetPoint and SetTangent refuse a cubic curve, and the unchecked
  // forms don't. The index is always checked.
  void SetPoint(int i, double x, double y, double z);
  void SetPointUnchecked(int i, double x, double y, double z);
  void SetTangent(int i, double x, double y, double z);
  void SetTangentUnchecked(int i, double x, double y, double z);
  void SetParameter(int i, const double& value);
  // Goes on through the given points in front of the first or behind the last one, which is the last or first
  // of them and stays what it is. The current limits stay. ix, iy and iz are the components that hold the
  // coordinates in the sets; seconds may be null for a cubic curve.
  void Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix, int iy,
                int iz);
};

inline constexpr QelIID IID_QelSplineCurve = QelIIDFromName(QelSplineCurve::kName);
