#pragma once

#include <array>
#include <memory>

#include "library/SurfaceKvo.m/ArcSweep/QelArcWeights.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "platform/functions/QelMathCompositeXY.h"

class QelSweptArc;

// One coordinate of what a circular arc sweeps, or any combination of its coordinates:
//   f(x, y) = C(x) + p * A(x) + q * B(x),
// with the arc's centre C, two arms A and B, and weights that depend on the opening at x and on y.
//
// The functions of x are shared by all who use them, and live as long as these. Evaluation keeps nothing, so
// that threads can share the function.
class QEL_EXPORT QelArcSweepFunctionXY : public QelMathCompositeXY {
 public:
  // Arms that are blended are given by the arc's ends, to which they reach from the centre. Those that are
  // turned are given themselves.
  struct Guides {
    std::shared_ptr<const QelMathFunctionX> a, b, centre, opening;
  };

  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;

  QelMathFunctionXY* Duplicate() const override { return CreateLike(_guides, GetWorkingTolerance()); }
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  // Of coordinates of one and the same arc.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  // Those of a coordinate, from 0, of an arc that is turned; the opening is shared.
  static Guides GetGuides(const QelSweptArc& arc, int coordinate,
                          const std::shared_ptr<const QelMathFunctionX>& opening);

 protected:
  QelArcSweepFunctionXY(const Guides& guides, const QelArcWeights& weights, const QelTolerance& tolerance);

  const Guides& GetGuides() const { return _guides; }
  const QelArcWeights& GetWeights() const { return _weights; }
  virtual QelArcSweepFunctionXY* CreateLike(const Guides& guides, const QelTolerance& tolerance) const = 0;

 private:
  Guides _guides;
  std::shared_ptr<const QelMathFunctionX> _a, _b;  // the arms
  QelArcWeights _weights;
};
