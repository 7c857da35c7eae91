#pragma once

#include <algorithm>
#include <cmath>

#include "platform/mathematics/QelMathInterval.h"

// How the ranges of functions of two variables are found. For this folder only.

// Images take the ends of a range in any order.
inline QelMathInterval QelInOrder(const QelMathInterval& x) {
  return x.GetLow() > x.GetHigh() ? QelMathInterval(x.GetHigh(), x.GetLow()) : x;
}

// The range of the Bernstein coefficients over a box of the polynomial with the coefficients c[k * (degreeY +
// 1) + l] of x^k * y^l: it holds every value, and is exact for a polynomial that is linear in each variable.
QelMathInterval QelPolynomialRange(int degreeX, int degreeY, const double* c, const QelMathInterval& x,
                                   const QelMathInterval& y);
// The same for a quotient of two polynomials; false when the denominator isn't seen to be positive.
bool QelPolynomialQuotientRange(int degreeX, int degreeY, const double* c, int divisorDegreeX,
                                int divisorDegreeY, const double* d, const QelMathInterval& x,
                                const QelMathInterval& y, QelMathInterval& range);

// How far an end of a range may lie outside the true one.
struct QelImagePrecision {
  double absolute;
  double ofWidth;  // factor of the range's width
  double Get(const QelMathInterval& attained) const {
    return absolute + ofWidth * attained.GetLength() +
           1e-12 * std::max(std::abs(attained.GetLow()), std::abs(attained.GetHigh()));
  }
};

// Refines an enclosure `start` of a function's range over a box. Value is a function of two numbers, Enclose
// of two intervals. The box is cut into parts; the part whose enclosure sticks out most beyond the values
// found so far is cut next, across the variable that changes the function most. What is `known` of the range
// saves the parts that stay within it.
template <class Value, class Enclose>
QelMathInterval QelRefineImage(const QelMathInterval& x, const QelMathInterval& y,
                               const QelMathInterval& start, const QelImagePrecision& precision,
                               const Value& value, const Enclose& enclose, int maxBoxes = 400,
                               const QelMathInterval& known = {}) {
  constexpr int kMaxParts = 400;
  struct Part {
    double x0, x1, y0, y1, low, high;
  };
  Part parts[kMaxParts];  // those that stick out
  parts[0] = {x.GetLow(), x.GetHigh(), y.GetLow(), y.GetHigh(), start.GetLow(), start.GetHigh()};
  int count = 1, boxes = 1;

  QelMathInterval attained = known, settled;
  const auto sample = [&](double u, double v) {
    const double f = value(u, v);
    attained.AddInside(f);
    return f;
  };
  for (const double u : {x.GetLow(), x.GetHigh()}) {
    for (const double v : {y.GetLow(), y.GetHigh()}) sample(u, v);
  }
  const auto excess = [&](const Part& part) {
    return std::max(attained.GetLow() - part.low, part.high - attained.GetHigh());
  };

  while (count > 0) {
    int worst = 0;
    double most = 0.0;
    for (int i = 0; i < count;) {
      const double e = excess(parts[i]);
      if (!(e > 0.0)) {
        parts[i] = parts[--count];
        continue;
      }
      if (e > most) {
        most = e;
        worst = i;
      }
      ++i;
    }
    if (count == 0 || most <= precision.Get(attained) || boxes + 2 > maxBoxes || count == kMaxParts) break;

    const Part part = parts[worst];
    const double xm = 0.5 * (part.x0 + part.x1), ym = 0.5 * (part.y0 + part.y1);
    const bool canCutX = part.x0 < xm && xm < part.x1, canCutY = part.y0 < ym && ym < part.y1;
    if (!canCutX && !canCutY) {
      settled.AddInside(QelMathInterval(part.low, part.high));
      parts[worst] = parts[--count];
      continue;
    }
    const double middle = sample(xm, ym);
    const double alongX = std::abs(sample(part.x0, ym) - middle) + std::abs(sample(part.x1, ym) - middle);
    const double alongY = std::abs(sample(xm, part.y0) - middle) + std::abs(sample(xm, part.y1) - middle);
    // Where the enclosure is much wider, as when a denominator can be 0, the values don't tell which way it
    // changes.
    const bool isUnbounded = part.high - part.low >= 16.0 * (alongX + alongY);
    const bool cutX =
        canCutX && (!canCutY || (!isUnbounded && alongX > alongY) ||
                    ((isUnbounded || alongX == alongY) &&
                     (part.x1 - part.x0) * y.GetLength() >= (part.y1 - part.y0) * x.GetLength()));
    Part halves[2] = {part, part};
    (cutX ? halves[0].x1 : halves[0].y1) = cutX ? xm : ym;
    (cutX ? halves[1].x0 : halves[1].y0) = cutX ? xm : ym;
    for (Part& half : halves) {
      const QelMathInterval range =
          enclose(QelMathInterval(half.x0, half.x1), QelMathInterval(half.y0, half.y1));
      half.low = std::max(part.low, range.GetLow());
      half.high = std::min(part.high, range.GetHigh());
    }
    boxes += 2;
    parts[worst] = halves[0];
    parts[count++] = halves[1];
  }

  QelMathInterval image = attained;
  image.AddInside(settled);
  for (int i = 0; i < count; ++i) image.AddInside(QelMathInterval(parts[i].low, parts[i].high));
  image.SetToIntersection(image, start);
  return image.IsEmpty() ? start : image;
}

// The polynomial through samples of a function at the Chebyshev nodes of a box: 8 or 16 in each variable.
class QelChebyshevModel {
 public:
  static constexpr int kMaxNodes = 16;

  QelChebyshevModel(int nodes, const QelMathInterval& x, const QelMathInterval& y);

  // Sample i * nodes + j belongs to the abscissa i and the ordinate j.
  const double* GetAbscissae() const { return _x; }
  const double* GetOrdinates() const { return _y; }
  void Fit(const double* samples);

  // The sum of the coefficients of the two highest degrees in each variable: about what the polynomial
  // misses.
  double GetDiscarded() const { return _discardedX + _discardedY; }
  bool IsWorseInX() const { return _discardedX >= _discardedY; }
  // The polynomial, with both variables scaled to [-1, 1].
  double Eval(double x, double y) const;
  QelMathInterval GetRange(const QelImagePrecision& precision) const;

 private:
  int _nodes;
  double _x[kMaxNodes], _y[kMaxNodes];
  double _coefficients[kMaxNodes * kMaxNodes];  // of powers of the variables scaled to [-1, 1]
  double _discardedX = 0.0, _discardedY = 0.0;
};
