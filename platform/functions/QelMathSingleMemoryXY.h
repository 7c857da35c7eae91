#pragma once

#include "platform/functions/QelMathCompositeXY.h"

// Another function that remembers its last point with the value and the derivatives there: the coordinates of
// a rational patch that share their denominator evaluate it once. Evaluation writes the memory, so one thread
// at a time may use it. A change of the function in place is noticed.
class QEL_EXPORT QelMathSingleMemoryXY
    : public QelMathFunctionClass<QelMathSingleMemoryXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathSingleMemoryXY", 70, 270};

  // The point is only stored: nothing is evaluated, and nothing counts as remembered.
  QelMathSingleMemoryXY(QelMathFunctionXY* function, double x, double y, const QelTolerance&, bool owns);
  QelMathSingleMemoryXY(const QelMathSingleMemoryXY& other);

  const QelMathFunctionXY* GetFunctionXY() const { return Component(0); }
  double GetX() const { return _x; }
  double GetY() const { return _y; }

  void EvalOrders(double x, double y, int order, double* out) const override;
  // The same results where they are remembered, until the next call.
  const double* Recall(double x, double y, int order) const {
    const unsigned revision = _isLeaf ? Component(0)->GetRevision() : Component(0)->GetDeepRevision();
    if (!(x == _x && y == _y && order <= _order && revision == _revision)) Remember(x, y, order, revision);
    return _values;
  }
  using QelMathCompositeXY::Eval;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  void Remember(double x, double y, int order, unsigned revision) const;

  bool _isLeaf;             // the function has no components, so its own revision tells all
  mutable int _order = -1;  // highest order remembered; -1 when nothing is
  mutable unsigned _revision = 0;
  mutable double _x, _y;
  mutable double _values[10] = {};
};
