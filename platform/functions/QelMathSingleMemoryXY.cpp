/*
 * Keeps the last point of a function of two variables with its value and derivatives, and
 * evaluates again only if the point, a higher order or a changed revision asks for it. Recall
 * decides and Remember refills; intervals and images bypass the memory.
 */
#include "platform/functions/QelMathSingleMemoryXY.h"

#include <algorithm>

QelMathSingleMemoryXY::QelMathSingleMemoryXY(QelMathFunctionXY* function, double x, double y,
                                             const QelTolerance& tolerance, bool owns)
    : QelMathFunctionClass({function}, &tolerance),
      _isLeaf(function && function->GetDirectComponents(0, nullptr) == 0),
      _x(x),
      _y(y) {
  // Without owns the function must outlive this object, unless it is handed over later, as
  // ReadSingleMemory does.
  if (owns) OwnComponents();
}

// The copy takes over the point but not the order, which stays -1, so the point doesn't count as
// remembered.
QelMathSingleMemoryXY::QelMathSingleMemoryXY(const QelMathSingleMemoryXY& other)
    : QelMathFunctionClass(other), _isLeaf(other._isLeaf), _x(other._x), _y(other._y) {}

void QelMathSingleMemoryXY::Remember(double x, double y, int order, unsigned revision) const {
  Component(0)->EvalOrders(x, y, order, _values);
  _x = x;
  _y = y;
  _order = order;
  _revision = revision;
}

void QelMathSingleMemoryXY::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  // Copies all derivatives up to the total order: 3 values for order 1, 10 for order 3, which
  // fills the memory.
  std::copy_n(Recall(x, y, order), NumberOfOrders(order), out);
}

QelMathInterval QelMathSingleMemoryXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                    int orderX, int orderY) const {
  return IsComplete() ? EvalComponent(0, x, y, orderX, orderY) : QelMathWholeLine();
}

QelMathInterval QelMathSingleMemoryXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                                    const QelTolerance& tolerance,
                                                    const QelMathAttrScaleOption* scale) const {
  return IsComplete() ? Component(0)->ComputeOptimalImage(x, y, tolerance, scale) : QelMathWholeLine();
}

QelMathFunctionXY* QelMathSingleMemoryXY::Duplicate() const { return new QelMathSingleMemoryXY(*this); }
