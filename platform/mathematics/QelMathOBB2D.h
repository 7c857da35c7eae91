#pragma once

#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathVector2D.h"

// An oriented box in a parameter plane: centre, two unit axes and the half-lengths along them. Half-lengths
// of -1 mark a box that is not defined yet.
class QEL_EXPORT QelMathOBB2D : public QelMathAdvancedBox {
 public:
  QelMathAdvancedBoxTypeEnum GetType() const override { return QelMathOBB2DType; }

  void Set(const QelMathVector2D& a1, const QelMathVector2D& a2, const double half[2],
           const QelMathPoint2D& centre) {
    _axes[0] = a1;
    _axes[1] = a2;
    _half[0] = half[0];
    _half[1] = half[1];
    _centre = centre;
  }
  bool IsDefined() const { return _half[0] >= 0.0; }
  const QelMathVector2D& GetAxis(int k) const { return _axes[k]; }  // k is 0 or 1
  double GetHalfLength(int k) const { return _half[k]; }
  const QelMathPoint2D& GetCentre() const { return _centre; }

 private:
  QelMathVector2D _axes[2] = {QelMathVector2D(1.0, 0.0), QelMathVector2D(0.0, 1.0)};
  double _half[2] = {-1.0, -1.0};
  QelMathPoint2D _centre;
};
