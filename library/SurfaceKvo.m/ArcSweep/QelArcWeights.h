#pragma once

#include <type_traits>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

// How much each of two arms A and B has of a point on an arc about C, whose opening is theta:
//   C + p * A + q * B,    t = v / extent.
// The arms point to two places on the arc's circle, and the rule tells which:
//   Turn:  a right angle apart. p = cos(phi), q = sin(phi), with phi = start + t * theta.
//   Blend: to the ends of the arc. p = sin((1 - t) * theta) / sin(theta), q = sin(t * theta) / sin(theta);
//          where the opening vanishes, 1 - t and t. Arms that point in opposite directions span no plane: a
//          half-round arc must be turned.
struct QEL_EXPORT QelArcWeights {
  enum Rule : int { Turn, Blend };

  Rule rule;
  double extent;
  double start = 0;  // for Turn

  // Both with their derivatives up to the order, 0 to 3, listed as
  //   p | pu, pv | puu, puv, pvv | ...
  // The opening comes with its derivatives in u.
  void Eval(int order, const double* theta, double v, double* p, double* q) const;
  // The same over intervals. Where a blended arc can be half-round, the whole line and more.
  void Eval(int order, const QelMathInterval* theta, const QelMathInterval& v, QelMathInterval* p,
            QelMathInterval* q) const;

  bool operator==(const QelArcWeights&) const = default;
};

// C + p * A + q * B with its derivatives, listed as above. C and the arms are functions of u alone. They can
// be vectors or single coordinates, and all can be intervals.
template <class Value, class Weight>
inline void QelEvalArcPoint(int order, const Value* C, const Value* A, const Value* B, const Weight* p,
                            const Weight* q, Value* out) {
  constexpr Value zero = [] {
    if constexpr (std::is_same_v<Value, QelMathInterval>) return QelMathInterval(0, 0);
    return Value{};
  }();
  constexpr double binomials[4][4] = {{1}, {1, 1}, {1, 2, 1}, {1, 3, 3, 1}};
  for (int n = 0, place = 0; n <= order; ++n) {
    for (int inV = 0; inV <= n; ++inV, ++place) {
      const int inU = n - inV;
      Value sum = inV == 0 ? C[inU] : zero;
      for (int k = 0; k <= inU; ++k) {  // the rule of Leibniz
        const int rest = n - k, weight = rest * (rest + 1) / 2 + inV;
        sum = sum + binomials[inU][k] * p[weight] * A[k] + binomials[inU][k] * q[weight] * B[k];
      }
      out[place] = sum;
    }
  }
}
