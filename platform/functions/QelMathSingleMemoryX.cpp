#include "platform/functions/QelMathSingleMemoryX.h"

#include <algorithm>

QelMathSingleMemoryX::QelMathSingleMemoryX(const QelMathFunctionX* f, double)
    : QelMathFunctionClass({f}), _isLeaf(f && f->GetDirectComponents(0, nullptr) == 0) {}

QelMathSingleMemoryX::QelMathSingleMemoryX(const QelMathSingleMemoryX& other)
    : QelMathSingleMemoryX(other.Component(0)) {}

void QelMathSingleMemoryX::Invalidate() { _order = -1; }

void QelMathSingleMemoryX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  const QelMathFunctionX& f = *Component(0);
  const unsigned revision = _isLeaf ? f.GetRevision() : f.GetRevisionAt(x);
  if (!(x == _x && order <= _order && revision == _revision)) {
    f.EvalOrders(x, order, _values);
    _x = x;
    _order = order;
    _revision = revision;
  }
  std::copy_n(_values, order + 1, out);
}

QelMathInterval QelMathSingleMemoryX::EvalInterval(const QelMathInterval& x, int order) const {
  return IsComplete() ? Component(0)->EvalIntervalOrder(x, order) : QelMathWholeLine();
}

QelMathInterval QelMathSingleMemoryX::ComputeOptimalImage(const QelMathInterval& x,
                                                          const QelTolerance& tolerance,
                                                          const QelMathAttrScaleOption* scale) const {
  return IsComplete() ? Component(0)->ComputeOptimalImage(x, tolerance, scale) : QelMathWholeLine();
}

QelMathFunctionX* QelMathSingleMemoryX::Duplicate() const { return new QelMathSingleMemoryX(*this); }

QelMathFunctionX* QelMathSingleMemoryX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return new QelMathSingleMemoryXDel(CopyComponents(tolerance)[0]);
}
