#pragma once

#include <algorithm>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"

class QelTolerance;

// An oriented box: centre, three unit axes and the half-lengths along them. Half-lengths of -1 mark a box
// that is not defined yet.
class QEL_EXPORT QelMathOBBBase {
 public:
  QelMathOBBBase() = default;
  QelMathOBBBase(const QelMathVector& a1, const QelMathVector& a2, const QelMathVector& a3,
                 const double half[3], const QelMathPoint& centre)
      : _axes{a1, a2, a3}, _half{half[0], half[1], half[2]}, _centre(centre) {}

  bool IsDefined() const { return _half[0] >= 0.0; }
  const QelMathVector& GetAxis(int k) const { return _axes[k]; }  // k from 0 to 2
  double GetHalfLength(int k) const { return _half[k]; }
  const QelMathPoint& GetCentre() const { return _centre; }
  double Volume() const { return IsDefined() ? 8.0 * _half[0] * _half[1] * _half[2] : 0.0; }

  // Adds d to every half-length. A box that is not defined stays so, and one of which nothing is left becomes
  // that.
  void Inflate(double d) {
    if (!IsDefined()) return;
    for (double& half : _half) half += d;
    if (std::min({_half[0], _half[1], _half[2]}) < 0.0) *this = QelMathOBBBase();
  }
  // Adds what rounding can take from coordinates of this size, as QelMathBox does.
  void InflateForRounding(const QelTolerance& tolerance);
  // Coordinates of a point along the axes, counted from the centre.
  QelMathVector XYZtoUVW(const QelMathPoint& p) const {
    const QelMathVector fromCentre = p - _centre;
    return QelMathVector(fromCentre * _axes[0], fromCentre * _axes[1], fromCentre * _axes[2]);
  }

 private:
  QelMathVector _axes[3] = {QelMathVector(1.0, 0.0, 0.0), QelMathVector(0.0, 1.0, 0.0),
                            QelMathVector(0.0, 0.0, 1.0)};
  double _half[3] = {-1.0, -1.0, -1.0};
  QelMathPoint _centre;
};
