#pragma once

#include "platform/mathematics/QelMathNonLinearTransformation.h"

// Wraps the plane z = 0 on the cylinder of radius R that touches it along the y axis, or unwraps it; lengths
// in the plane are kept. The radius is the one coefficient. A negative one bends the plane to the other side.
class QEL_EXPORT QelMathCylindricDeformation : public QelMathNonLinearTransformation {
 public:
  // A radius is refused below the length resolution of the finest models, in every model: a scaled copy keeps
  // it, while the affine maps around the deformation grow. Ask before constructing.
  static bool IsValid(double radius) {
    return std::isfinite(radius) &&
           std::abs(radius) >= QelTolerance::Get(QelScaleSmall).GetLengthResolution();
  }
  double GetRadius() const { return _radius; }
  int GetNumberOfCoefficients() const override;
  void GetCoefficients(double* coefficients) const override;

 protected:
  QelMathCylindricDeformation(double radius, const QelTolerance& tolerance)
      : QelMathNonLinearTransformation(tolerance), _radius(radius) {}

 private:
  double _radius;
};

// (x, y, z) -> ((R + z) sin(x / R), y, (R + z) cos(x / R) - R)
class QEL_EXPORT QelMathCylindricDeformationFolded final : public QelMathCylindricDeformation {
 public:
  explicit QelMathCylindricDeformationFolded(double radius,
                                             const QelTolerance& tolerance = QelGetDefaultTolerance())
      : QelMathCylindricDeformation(radius, tolerance) {}
  int GetKind() const override;
  const char* IsA() const override;
  QelMathCylindricDeformationFolded* Duplicate() const override;

 private:
  QelMathPoint Deform(const QelMathPoint& p, double arctanLimit) const override;
  QelMath3x3Matrix DeformJacobian(const QelMathPoint& p) const override;
  void Deform(const QelMathInterval in[3], QelMathInterval out[3], double arctanLimit) const override;
};

// Its inverse, as far as the angles' window reaches.
class QEL_EXPORT QelMathCylindricDeformationUnfolded final : public QelMathCylindricDeformation {
 public:
  explicit QelMathCylindricDeformationUnfolded(double radius,
                                               const QelTolerance& tolerance = QelGetDefaultTolerance())
      : QelMathCylindricDeformation(radius, tolerance) {}
  int GetKind() const override;
  const char* IsA() const override;
  QelMathCylindricDeformationUnfolded* Duplicate() const override;

 private:
  QelMathPoint Deform(const QelMathPoint& p, double arctanLimit) const override;
  QelMath3x3Matrix DeformJacobian(const QelMathPoint& p) const override;
  void Deform(const QelMathInterval in[3], QelMathInterval out[3], double arctanLimit) const override;
};
