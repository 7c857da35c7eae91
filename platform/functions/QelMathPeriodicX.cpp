/*
 * Repeats a function by shifting each abscissa into one base period and asking the component
 * there. An interval becomes one or two parts of that period, and the hull of their results is the
 * answer. Derivatives need no factor, since a shift has slope 1.
 */
#include "platform/functions/QelMathPeriodicX.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"

QelMathPeriodicX::QelMathPeriodicX(const QelMathFunctionX* f, double period, double origin)
    : QelMathFunctionClass({f}), _period(period), _origin(origin) {
  // Negated so that a NaN period is refused as well.
  if (!(period > 0.0 && std::isfinite(period)))
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(2, "QelMathPeriodicX", period)
        .Throw("QelMathPeriodicX", __LINE__);
}

double QelMathPeriodicX::Fold(double x, double period, double origin) {
  const double end = origin + period;
  // Both ends belong to the base period. With origin 0 and period 10, 10 stays, 23 becomes 3 and
  // -3 becomes 7, but 30 becomes 10 and -10 becomes 0.
  if ((x >= origin && x <= end) || !std::isfinite(x)) return x;
  const double folded =
      x > end ? x - period * std::ceil((x - end) / period) : x + period * std::ceil((origin - x) / period);
  // Rounding in the shift can land slightly outside.
  return std::clamp(folded, origin, end);
}

int QelMathPeriodicX::FoldInterval(const QelMathInterval& x, QelMathInterval parts[2]) const {
  const double end = _origin + _period;
  const double width = x.GetHigh() - x.GetLow();
  if (!(width < _period)) {
    parts[0] = {_origin, end};
    return 1;
  }
  const double low = Fold(x.GetLow()), high = Fold(x.GetHigh());
  // Without a seam between them the folded ends differ by the width, otherwise by a period less;
  // half a period tells these apart despite rounding. With origin 0 and period 10, 8 to 13 folds
  // to 8 and 3, and -5 isn't above 0, so there are two parts.
  if (high - low > width - 0.5 * _period) {  // not a period less
    parts[0] = {low, high};
    return 1;
  }
  parts[0] = {low, end};
  parts[1] = {_origin, high};
  return 2;
}

void QelMathPeriodicX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  Component(0)->EvalOrders(Fold(x), order, out);
}

// Where the function or a derivative jumps from one period to the next, the next derivative is beyond all
// bounds.
QelMathInterval QelMathPeriodicX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  const QelMathFunctionX& f = *Component(0);
  QelMathInterval parts[2], hull;
  const int count = FoldInterval(x, parts);
  // A whole period comes back as one part, yet contains the seam.
  const bool isAcrossSeam = count == 2 || x.GetHigh() - x.GetLow() >= _period;
  if (order > 0 && isAcrossSeam && !IsSmooth(f, _origin + _period, f, _origin, order - 1))
    return QelMathWholeLine();
  for (int i = 0; i < count; ++i) hull.AddInside(f.EvalIntervalOrder(parts[i], order));
  return hull;
}

QelMathInterval QelMathPeriodicX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                                      const QelMathAttrScaleOption* scale) const {
  if (x.IsEmpty()) return x;
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval parts[2], hull;
  const int count = FoldInterval(x, parts);
  // Only values are asked for, so a jump at the seam needs no test: the hull spans both sides.
  for (int i = 0; i < count; ++i)
    hull.AddInside(Component(0)->ComputeOptimalImage(parts[i], tolerance, scale));
  return hull;
}

QelMathFunctionX* QelMathPeriodicX::Duplicate() const { return new QelMathPeriodicX(*this); }

QelMathFunctionX* QelMathPeriodicX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new QelMathPeriodicXDel(f[0], _period, _origin);
  });
}
