#pragma once

#include "platform/framework/QelExport.h"

// The affine map of a parameter t -> a * t + b. The identity (1, 0) by default.
class QEL_EXPORT QelMathTransformation1D {
 public:
  constexpr QelMathTransformation1D() = default;
  constexpr QelMathTransformation1D(double a, double b) : _a(a), _b(b) {}
  // Takes x0 to y0 and x1 to y1; the translation of x0 to y0 when x0 = x1.
  constexpr QelMathTransformation1D(double x0, double x1, double y0, double y1)
      : _a(x0 == x1 ? 1 : (y1 - y0) / (x1 - x0)), _b(y0 - _a * x0) {}

  constexpr void SetCoef(double a, double b) { *this = QelMathTransformation1D(a, b); }
  constexpr void GetCoef(double& a, double& b) const {
    a = _a;
    b = _b;
  }

  constexpr double Apply(double t) const { return _a * t + _b; }
  // The right-hand map first.
  constexpr QelMathTransformation1D operator*(const QelMathTransformation1D& t) const {
    return {_a * t._a, Apply(t._b)};
  }
  // 0; 1 when the map is constant, and the output stays as it is.
  constexpr int GetInverse(QelMathTransformation1D& inverse) const {
    if (_a == 0) return 1;
    inverse = {1 / _a, -_b / _a};
    return 0;
  }
  constexpr bool IsIdentity() const { return _a == 1.0 && _b == 0.0; }  // exactly

 private:
  double _a = 1;
  double _b = 0;
};
