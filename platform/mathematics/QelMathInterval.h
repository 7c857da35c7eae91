#pragma once

#include <algorithm>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathConstants.h"

// A closed interval [low, high] of real numbers; low > high is the empty interval. The arithmetic rounds to
// nearest and does not widen its results, so that zero stays exactly zero: who bounds a shape adds a margin.
// An empty operand gives an empty result.
class QEL_EXPORT QelMathInterval {
 public:
  constexpr QelMathInterval() = default;
  constexpr QelMathInterval(double low, double high) : _low(low), _high(high) {}
  // Between two numbers in either order.
  static constexpr QelMathInterval Between(double a, double b) { return {std::min(a, b), std::max(a, b)}; }

  constexpr double GetLow() const { return _low; }
  constexpr double GetHigh() const { return _high; }
  constexpr double GetLength() const { return IsEmpty() ? 0.0 : _high - _low; }
  constexpr bool IsEmpty() const { return _low > _high; }
  constexpr bool IsContaining(double x) const { return _low <= x && x <= _high; }
  // Bounds included; the empty interval lies in every other.
  constexpr bool IsIncludedIn(const QelMathInterval& other) const {
    return IsEmpty() || (other._low <= _low && _high <= other._high);
  }

  void SetEmpty() { *this = QelMathInterval(); }
  // The smallest interval that holds this one and what is added.
  void AddInside(double x) { AddInside(QelMathInterval(x, x)); }
  void AddInside(const QelMathInterval& other) {
    if (other.IsEmpty()) return;
    *this = IsEmpty() ? other : QelMathInterval(std::min(_low, other._low), std::max(_high, other._high));
  }
  // False and empty when the two do not meet.
  bool SetToIntersection(const QelMathInterval& a, const QelMathInterval& b) {
    *this = a.IsEmpty() || b.IsEmpty()
                ? QelMathInterval()
                : QelMathInterval(std::max(a._low, b._low), std::min(a._high, b._high));
    return !IsEmpty();
  }

  // x moved by whole periods into [low, low + period).
  double PeriodicResidue(double x, double period = Qel2PI) const;
  // True when x, moved by whole periods, reaches [low - tol, high + tol].
  bool InPeriodicTrim(double x, double period, double tol) const;
  // Sets x to the end that is nearer to it modulo the period, the low one when both are equally near, and
  // returns that distance, in [0, period / 2].
  double ClosestPeriodicEndpoint(double& x, double period) const;

 private:
  double _low = QelMathInfinite;
  double _high = -QelMathInfinite;
};

inline QelMathInterval operator+(const QelMathInterval& a, const QelMathInterval& b) {
  return a.IsEmpty() || b.IsEmpty() ? QelMathInterval()
                                    : QelMathInterval(a.GetLow() + b.GetLow(), a.GetHigh() + b.GetHigh());
}
inline QelMathInterval operator-(const QelMathInterval& a, const QelMathInterval& b) {
  return a.IsEmpty() || b.IsEmpty() ? QelMathInterval()
                                    : QelMathInterval(a.GetLow() - b.GetHigh(), a.GetHigh() - b.GetLow());
}
inline QelMathInterval operator-(const QelMathInterval& a) {
  return a.IsEmpty() ? a : QelMathInterval(-a.GetHigh(), -a.GetLow());
}
inline QelMathInterval operator+(const QelMathInterval& a, double x) { return a + QelMathInterval(x, x); }
inline QelMathInterval operator+(double x, const QelMathInterval& a) { return a + x; }
inline QelMathInterval operator-(const QelMathInterval& a, double x) { return a - QelMathInterval(x, x); }
inline QelMathInterval operator-(double x, const QelMathInterval& a) { return QelMathInterval(x, x) - a; }
inline QelMathInterval operator*(const QelMathInterval& a, double x) {
  if (a.IsEmpty()) return a;
  return x < 0.0 ? QelMathInterval(a.GetHigh() * x, a.GetLow() * x)
                 : QelMathInterval(a.GetLow() * x, a.GetHigh() * x);
}
inline QelMathInterval operator*(double x, const QelMathInterval& a) { return a * x; }
QEL_EXPORT QelMathInterval operator*(const QelMathInterval& a, const QelMathInterval& b);
// The whole line [-QelMathInfinite, QelMathInfinite] when the divisor holds or touches 0.
QEL_EXPORT QelMathInterval operator/(double x, const QelMathInterval& a);

// Squares of the interval's numbers: never negative.
QEL_EXPORT QelMathInterval square(const QelMathInterval& a);
// Roots of the interval's numbers, negative ones counting as 0.
QEL_EXPORT QelMathInterval sqrt(const QelMathInterval& a);
// Exact ranges over the angles t, in radians.
QEL_EXPORT QelMathInterval sin(const QelMathInterval& t);
QEL_EXPORT QelMathInterval cos(const QelMathInterval& t);
// Exact range of a*cos(t) + b*sin(t).
QEL_EXPORT QelMathInterval ACosPlusBSin(const QelMathInterval& t, double a, double b);

// The domain of a function of two variables: one interval for each.
class QEL_EXPORT QelMathIntervalND {
 public:
  constexpr QelMathIntervalND() = default;
  constexpr QelMathIntervalND(const QelMathInterval& x, const QelMathInterval& y) : _sides{x, y} {}

  constexpr int GetDimension() const { return 2; }
  constexpr const QelMathInterval& operator[](int k) const { return _sides[k]; }
  constexpr QelMathInterval& operator[](int k) { return _sides[k]; }

 private:
  QelMathInterval _sides[2];
};
