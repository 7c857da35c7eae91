#pragma once

#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"

// Rolls the plane's u axis on the circle of radius R that touches it at the origin (folded), or unrolls it:
//   folded:   (u, v) -> ((R + v) sin(u / R), (R + v) cos(u / R) - R)
//   unfolded: its inverse, with the angle in (limit - 2 pi, limit]
// Its coefficients are the radius and that limit.
class QEL_EXPORT QelMathCylindricDeformation2D final : public QelMathNonLinearTransformation2D {
 public:
  // Ask before constructing.
  static bool IsValid(double radius) { return QelMathCylindricDeformation::IsValid(radius); }
  QelMathCylindricDeformation2D(double radius, bool isFolded, double arctanLimit = QelPI,
                                const QelTolerance& tolerance = QelGetDefaultTolerance())
      : QelMathNonLinearTransformation2D(tolerance),
        _radius(radius),
        _arctanLimit(arctanLimit),
        _isFolded(isFolded) {}

  int GetKind() const override;
  const char* IsA() const override;
  QelMathCylindricDeformation2D* Duplicate() const override;
  int GetNumberOfCoefficients() const override;
  void GetCoefficients(double* coefficients) const override;
  double GetRadius() const { return _radius; }
  double GetArctanLimit() const { return _arctanLimit; }

 private:
  QelMathPlaneMapValue Deform(const QelMathPoint2D& p, int order) const override;
  void Deform(const QelMathInterval in[2], QelMathInterval out[2]) const override;
  void DeformSlopes(const QelMathInterval in[2], QelMathInterval out[2][2]) const override;

  double _radius, _arctanLimit;
  bool _isFolded;
};
