#pragma once

#include "platform/functions/QelMathCompositeX.h"
#include "platform/mathematics/QelMathPoint2D.h"

// The angle under which the point (u(x), v(x)) is seen from an origin, measured from the direction
// (cosTheta, sinTheta): in (-pi, pi] for domain side 0, in [0, 2 pi) for 1.
class QEL_EXPORT QelMathAngleFromUVX : public QelMathFunctionClass<QelMathAngleFromUVX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathAngleFromUVX", 32, 32};

  QelMathAngleFromUVX(const QelMathFunctionX* u, const QelMathFunctionX* v, const QelMathPoint2D& origin,
                      double cosTheta, double sinTheta, int domainSide, const QelTolerance& tolerance);

  int GetDomainSide() const { return _domainSide; }
  double GetCosTheta() const { return _cosTheta; }
  double GetSinTheta() const { return _sinTheta; }
  const QelMathPoint2D& GetOrigin() const { return _origin; }
  const QelTolerance* GetToleranceObject() const override { return _tolerance; }

  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  // The angle of (p, q), within the domain side.
  double GetAngle(double p, double q) const;
  // (u, v) and its derivatives, seen from the origin, in the frame of the direction.
  template <class T>
  void Turn(int order, const T* u, const T* v, T* p, T* q) const;

  QelMathPoint2D _origin;
  double _cosTheta;
  double _sinTheta;
  int _domainSide;
  const QelTolerance* _tolerance;
};

class QEL_EXPORT QelMathAngleFromUVXDel : public QelMathOwningX<QelMathAngleFromUVX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
