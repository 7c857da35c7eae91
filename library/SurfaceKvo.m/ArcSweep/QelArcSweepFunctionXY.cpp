/*
 * Evaluates one coordinate of an arc that changes along x, with its derivatives and its bounds
 * over intervals. The ends, the centre and the opening depend on x alone; y enters only through
 * the weights that are applied to the two arms. Derivatives lie in triangular arrays, by total
 * order and then by order in y. Copies and combinations are built from the guides, from which the
 * constructor derives the arms again.
 */
#include "library/SurfaceKvo.m/ArcSweep/QelArcSweepFunctionXY.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "library/SurfaceKvo.m/ArcSweep/QelSweptArc.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathMeanValue.h"

namespace {

using Function = std::shared_ptr<const QelMathFunctionX>;

// A sum that has no closed form refers to its parts; the result has copies of them.
Function Combine(const std::vector<const QelMathFunctionX*>& parts, const double* coefficients,
                 double constant) {
  const std::unique_ptr<const QelMathFunctionX> sum(QelMathFunctionX::CreateCombination(
      static_cast<int>(parts.size()), parts.data(), coefficients, constant));
  return Function(sum ? sum->DeepDuplicate() : nullptr);
}

// From the centre to an end. Polynomials are subtracted number by number, which far from the origin loses
// nothing.
Function GetArm(const Function& end, const Function& centre) {
  constexpr double coefficients[] = {1, -1};
  return end && centre ? Combine({end.get(), centre.get()}, coefficients, 0) : nullptr;
}

}  // namespace

// With the rule Turn the guides a and b serve as arms themselves; otherwise the centre is
// subtracted. The base class gets plain pointers, and _guides keeps the functions alive.
QelArcSweepFunctionXY::QelArcSweepFunctionXY(const Guides& guides, const QelArcWeights& weights,
                                             const QelTolerance& tolerance)
    : QelMathCompositeXY({guides.a.get(), guides.b.get(), guides.centre.get(), guides.opening.get()},
                         &tolerance),
      _guides(guides),
      _a(weights.rule == QelArcWeights::Turn ? guides.a : GetArm(guides.a, guides.centre)),
      _b(weights.rule == QelArcWeights::Turn ? guides.b : GetArm(guides.b, guides.centre)),
      _weights(weights) {}

QelArcSweepFunctionXY::Guides QelArcSweepFunctionXY::GetGuides(const QelSweptArc& arc, int coordinate,
                                                               const Function& opening) {
  // Coordinate 2, for example, asks for kA + 2, kB + 2 and kCentre + 2. The opening is shared
  // instead of created, which FormalCombination relies on.
  const auto create = [&](int first) { return arc.CreateFunction(first + coordinate); };
  return {create(QelSweptArc::kA), create(QelSweptArc::kB), create(QelSweptArc::kCentre), opening};
}

// --- Evaluation

void QelArcSweepFunctionXY::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  // Room for orders up to 3: 4 values in one variable, 1 + 2 + 3 + 4 = 10 in two.
  double centre[4], a[4], b[4], opening[4], p[10], q[10];
  _guides.centre->EvalOrders(x, order, centre);
  _a->EvalOrders(x, order, a);
  _b->EvalOrders(x, order, b);
  _guides.opening->EvalOrders(x, order, opening);
  _weights.Eval(order, opening, y, p, q);
  QelEvalArcPoint(order, centre, a, b, p, q, out);
}

QelMathInterval QelArcSweepFunctionXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                    int orderX, int orderY) const {
  const int order = orderX + orderY, place = NumberOfOrders(order - 1) + orderY;
  if (!IsComplete() || order > 3) return QelMathWholeLine();
  // One order more than asked for, as slopes for the mean value step.
  const int upTo = std::min(order + 1, 3);
  QelMathInterval centre[4], a[4], b[4], opening[4], p[10], q[10], f[10];
  _guides.centre->EvalIntervalOrders(x, upTo, centre);
  _a->EvalIntervalOrders(x, upTo, a);
  _b->EvalIntervalOrders(x, upTo, b);
  _guides.opening->EvalIntervalOrders(x, upTo, opening);
  _weights.Eval(upTo, opening, y, p, q);
  QelEvalArcPoint(upTo, centre, a, b, p, q, f);
  // Far beyond the ends numbers can overflow.
  const auto isFinite = [](const QelMathInterval& range) {
    return std::isfinite(range.GetLow()) && std::isfinite(range.GetHigh());
  };
  if (!isFinite(f[place])) return QelMathWholeLine();
  // For orderX = orderY = 1 the place is 3 + 1 = 4, and its derivatives along x and y are at 7 and
  // 8.
  const int alongX = place + order + 1, alongY = alongX + 1;
  // Order 3 must be tested first: its places start at 6, and 6 + 3 + 1 = 10 is past the end of f.
  if (order == 3 || !isFinite(f[alongX]) || !isFinite(f[alongY])) return f[place];
  return QelNarrowByMeanValue(f[place], {f[alongX], f[alongY]}, {x, y}, [&](double atX, double atY) {
    double values[10];
    EvalOrders(atX, atY, order, values);
    return values[place];
  });
}

// --- Copies

QelMathFunctionXY* QelArcSweepFunctionXY::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  if (!IsComplete()) return QelNoObject();
  Guides copies;
  const auto copy = [tolerance](const auto& from, auto& to) {
    to.reset(from->DeepDuplicateWithTol(tolerance));
    return to != nullptr;
  };
  const bool isComplete = copy(_guides.centre, copies.centre) && copy(_guides.a, copies.a) &&
                          copy(_guides.b, copies.b) && copy(_guides.opening, copies.opening);
  return isComplete ? CreateLike(copies, tolerance ? *tolerance : GetWorkingTolerance()) : nullptr;
}

QelMathFunctionXY* QelArcSweepFunctionXY::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                            const double* coefficients,
                                                            double constant) const {
  std::vector<const QelMathFunctionX*> centres, as, bs;
  for (int i = 0; i < n; ++i) {
    const auto* const function = dynamic_cast<const QelArcSweepFunctionXY*>(functions[i]);
    // Only the centres and ends are combined, so the weights must be common to all. The opening is
    // compared by pointer: an equal one from a deep copy is refused.
    if (!function || !function->IsComplete() || function->_guides.opening != _guides.opening ||
        !(function->_weights == _weights))
      return nullptr;
    centres.push_back(function->_guides.centre.get());
    as.push_back(function->_guides.a.get());
    bs.push_back(function->_guides.b.get());
  }
  // An arm that is an end minus the centre must not change with the constant, so both are shifted:
  // with 10 added, 7 - 5 becomes 17 - 15, still 2. With Turn the arms aren't differences, and only
  // the centre takes it.
  const double ofEnds = _weights.rule == QelArcWeights::Turn ? 0 : constant;
  const Guides guides{Combine(as, coefficients, ofEnds), Combine(bs, coefficients, ofEnds),
                      Combine(centres, coefficients, constant), _guides.opening};
  return guides.centre && guides.a && guides.b ? CreateLike(guides, GetWorkingTolerance()) : nullptr;
}
