#pragma once

#include "platform/mathematics/QelMathNonLinearTransformation.h"

// Wraps the plane z = 0 on the cone around the z axis with its apex at the origin, or unwraps it; lengths in
// the plane are kept. The cone's half-angle alpha, in radians, is the one coefficient.
class QEL_EXPORT QelMathConicDeformation : public QelMathNonLinearTransformation {
 public:
  // Only half-angles between 0 and pi / 2 make a cone: ask before constructing.
  static bool IsValid(double halfAngle) { return halfAngle > 0.0 && halfAngle < QelPIBY2; }

  double GetHalfAngle() const { return _halfAngle; }
  // 1 / sin(alpha): turns about the axis per turn in the plane.
  double GetC() const { return _c; }
  int GetNumberOfCoefficients() const override;
  void GetCoefficients(double* coefficients) const override;

 protected:
  QelMathConicDeformation(double halfAngle, const QelTolerance& tolerance)
      : QelMathNonLinearTransformation(tolerance),
        _halfAngle(halfAngle),
        _sine(std::sin(halfAngle)),
        _cosine(std::cos(halfAngle)),
        _c(1.0 / _sine) {}

  double _halfAngle, _sine, _cosine, _c;
};

// With r and phi the polar coordinates of (x, y), theta = phi / sin(alpha), k = r sin(alpha) - z cos(alpha):
// (x, y, z) -> (k cos(theta), k sin(theta), r cos(alpha) + z sin(alpha))
class QEL_EXPORT QelMathConicDeformationFolded final : public QelMathConicDeformation {
 public:
  explicit QelMathConicDeformationFolded(double halfAngle,
                                         const QelTolerance& tolerance = QelGetDefaultTolerance())
      : QelMathConicDeformation(halfAngle, tolerance) {}
  int GetKind() const override;
  const char* IsA() const override;
  QelMathConicDeformationFolded* Duplicate() const override;

 private:
  QelMathPoint Deform(const QelMathPoint& p, double arctanLimit) const override;
  QelMath3x3Matrix DeformJacobian(const QelMathPoint& p) const override;
  void Deform(const QelMathInterval in[3], QelMathInterval out[3], double arctanLimit) const override;
};

// Its inverse. With rho and theta the polar coordinates of (x, y), phi = theta sin(alpha),
// r = rho sin(alpha) + z cos(alpha):
// (x, y, z) -> (r cos(phi), r sin(phi), z sin(alpha) - rho cos(alpha))
class QEL_EXPORT QelMathConicDeformationUnfolded final : public QelMathConicDeformation {
 public:
  explicit QelMathConicDeformationUnfolded(double halfAngle,
                                           const QelTolerance& tolerance = QelGetDefaultTolerance())
      : QelMathConicDeformation(halfAngle, tolerance) {}
  int GetKind() const override;
  const char* IsA() const override;
  QelMathConicDeformationUnfolded* Duplicate() const override;

 private:
  QelMathPoint Deform(const QelMathPoint& p, double arctanLimit) const override;
  QelMath3x3Matrix DeformJacobian(const QelMathPoint& p) const override;
  void Deform(const QelMathInterval in[3], QelMathInterval out[3], double arctanLimit) const override;
};
