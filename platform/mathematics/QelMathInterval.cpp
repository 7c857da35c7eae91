#include "platform/mathematics/QelMathInterval.h"

#include <cmath>

namespace {

// Not for a whole turn, and for ends that are infinite, not a number, or so large that angles have lost their
// digits.
bool HasEnds(const QelMathInterval& t) {
  return t.GetHigh() - t.GetLow() < Qel2PI && std::abs(t.GetLow()) < 1e15;
}

// Range of a function r*cos(t - phase) that takes the values first and last at the ends of t: its extremes
// stand at phase + k*pi, r for even k and -r for odd k.
QelMathInterval RangeOfWave(const QelMathInterval& t, double r, double phase, double first, double last) {
  if (t.IsEmpty()) return t;
  if (!HasEnds(t)) return {-r, r};

  QelMathInterval range = QelMathInterval::Between(first, last);
  const double firstExtreme = std::ceil((t.GetLow() - phase) / QelPI);
  const double lastExtreme = std::floor((t.GetHigh() - phase) / QelPI);
  for (double k = firstExtreme; k <= lastExtreme; ++k) range.AddInside(std::fmod(k, 2.0) == 0.0 ? r : -r);
  return range;
}

}  // namespace

double QelMathInterval::PeriodicResidue(double x, double period) const {
  if (!(period > 0.0)) return x;
  double residue = x - std::floor((x - _low) / period) * period;
  // The quotient's rounding can miss the window by one period at either end.
  if (residue < _low) residue += period;
  if (residue >= _low + period) residue = std::max(_low, residue - period);
  return residue;
}

bool QelMathInterval::InPeriodicTrim(double x, double period, double tol) const {
  if (IsEmpty()) return false;
  if (!(period > 0.0)) return x >= _low - tol && x <= _high + tol;
  const double residue = PeriodicResidue(x, period);
  return residue <= _high + tol || residue - period >= _low - tol;
}

double QelMathInterval::ClosestPeriodicEndpoint(double& x, double period) const {
  const double toLow = std::abs(std::remainder(x - _low, period));
  const double toHigh = std::abs(std::remainder(x - _high, period));
  x = toHigh < toLow ? _high : _low;
  return std::min(toLow, toHigh);
}

QelMathInterval operator*(const QelMathInterval& a, const QelMathInterval& b) {
  if (a.IsEmpty() || b.IsEmpty()) return {};
  const auto [low, high] = std::minmax({a.GetLow() * b.GetLow(), a.GetLow() * b.GetHigh(),
                                        a.GetHigh() * b.GetLow(), a.GetHigh() * b.GetHigh()});
  return {low, high};
}

QelMathInterval operator/(double x, const QelMathInterval& a) {
  if (a.IsEmpty()) return a;
  if (a.GetLow() <= 0.0 && a.GetHigh() >= 0.0) return {-QelMathInfinite, QelMathInfinite};
  return QelMathInterval::Between(x / a.GetLow(), x / a.GetHigh());
}

QelMathInterval square(const QelMathInterval& a) {
  if (a.IsEmpty()) return a;
  const double low = a.GetLow() * a.GetLow(), high = a.GetHigh() * a.GetHigh();
  return {a.IsContaining(0.0) ? 0.0 : std::min(low, high), std::max(low, high)};
}

QelMathInterval sqrt(const QelMathInterval& a) {
  if (a.IsEmpty()) return a;
  return {std::sqrt(std::max(a.GetLow(), 0.0)), std::sqrt(std::max(a.GetHigh(), 0.0))};
}

QelMathInterval sin(const QelMathInterval& t) {
  return RangeOfWave(t, 1.0, QelPIBY2, std::sin(t.GetLow()), std::sin(t.GetHigh()));
}

QelMathInterval cos(const QelMathInterval& t) {
  return RangeOfWave(t, 1.0, 0.0, std::cos(t.GetLow()), std::cos(t.GetHigh()));
}

QelMathInterval ACosPlusBSin(const QelMathInterval& t, double a, double b) {
  if (t.IsEmpty()) return t;
  const double r = std::hypot(a, b);
  if (!HasEnds(t)) return {-r, r};
  const double cosLow = std::cos(t.GetLow()), sinLow = std::sin(t.GetLow());
  const double cosHigh = std::cos(t.GetHigh()), sinHigh = std::sin(t.GetHigh());
  const double first = a * cosLow + b * sinLow, last = a * cosHigh + b * sinHigh;
  if (t.GetLength() > 3.0) return RangeOfWave(t, r, std::atan2(b, a), first, last);
  // Within less than half a turn there is one extreme at most, with the sign of both ends together. The
  // slopes there tell of it, quicker than its angle.
  QelMathInterval range = QelMathInterval::Between(first, last);
  const double slopeLow = b * cosLow - a * sinLow, slopeHigh = b * cosHigh - a * sinHigh;
  if (slopeLow >= 0 && slopeHigh <= 0 && first + last >= 0) range.AddInside(r);
  if (slopeLow <= 0 && slopeHigh >= 0 && first + last <= 0) range.AddInside(-r);
  return range;
}
