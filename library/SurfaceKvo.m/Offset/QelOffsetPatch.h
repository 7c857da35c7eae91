#pragma once

#include <cmath>

#include "platform/functions/QelMathNormal.h"

class QelTolerance;

// A patch O(u, v) = S(u, v) + d * N(u, v), at a signed distance d from a patch S of any kind, along its unit
// normal N.
//
// Where Su and Sv are parallel or vanish, N and its derivatives are their limits from the centre, a regular
// point inside: at the apex of a cone the points of the offset form a circle.
class QelOffsetPatch {
 public:
  using Centre = QelMathNormal::Centre;

  QelOffsetPatch(QelMathNormal::Evaluator evaluate, const void* surface, double offset, const Centre& centre,
                 const QelTolerance& tolerance)
      : _evaluate(evaluate), _surface(surface), _offset(offset), _centre(centre), _tolerance(tolerance) {}

  // O | Ou, Ov | Ouu, Ouv, Ovv | Ouuu, Ouuv, Ouvv, Ovvv, up to the order.
  void EvalOrders(double u, double v, int order, QelMathVector* out) const;

  // The same up to the second order at an ordinary point, from the normal and the derivatives of S to one
  // order more. False where EvalOrders has to look at the neighbourhood.
  static bool EvalRegular(const QelMathVector* S, const QelMathVector& normal, double offset,
                          const QelTolerance& tolerance, int order, QelMathVector* out);

 private:
  QelMathNormal MakeNormal() const { return {_evaluate, _surface, _centre, _tolerance}; }
  void EvalFlatter(double u, double v, const QelMathVector* S, QelMathVector* N) const;
  void EvalThirds(double u, double v, const QelMathVector* S, const QelMathVector* N,
                  QelMathVector* thirds) const;

  QelMathNormal::Evaluator _evaluate;
  const void* _surface;
  double _offset;
  Centre _centre;
  const QelTolerance& _tolerance;
};
