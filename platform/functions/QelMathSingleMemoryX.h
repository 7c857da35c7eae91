#pragma once

#include "platform/functions/QelMathCompositeX.h"

// f with a memory of one abscissa: three coordinates that share a denominator or an angle evaluate it once.
// Evaluation writes the memory, so one thread at a time may use it. A change of f in place is noticed.
class QEL_EXPORT QelMathSingleMemoryX : public QelMathFunctionClass<QelMathSingleMemoryX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathSingleMemoryX", 70, 70};

  // The memory starts empty, whatever the abscissa given.
  explicit QelMathSingleMemoryX(const QelMathFunctionX* f, double x = 0.0);
  QelMathSingleMemoryX(const QelMathSingleMemoryX& other);

  // Whoever made f may change it in place through this pointer.
  QelMathFunctionX* GetFunctionX() const { return const_cast<QelMathFunctionX*>(Component(0)); }
  // 0 always: what was evaluated last makes no difference between two functions.
  double GetX() const { return 0.0; }

  void EvalOrders(double x, int order, double* out) const override;
  // The same results where they are remembered, until the next call.
  const double* Recall(double x, int order) const {
    const QelMathFunctionX& f = *Component(0);
    const unsigned revision = _isLeaf ? f.GetRevision() : f.GetRevisionAt(x);
    if (!(x == _x && order <= _order && revision == _revision)) Remember(x, order, revision);
    return _values;
  }
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  void Remember(double x, int order, unsigned revision) const;

  bool _isLeaf;             // f has no components, so its own revision tells all
  mutable int _order = -1;  // highest order remembered; -1 when nothing is
  mutable unsigned _revision = 0;
  mutable double _x = 0.0;
  mutable double _values[4] = {};
};

class QEL_EXPORT QelMathSingleMemoryXDel : public QelMathOwningX<QelMathSingleMemoryX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
