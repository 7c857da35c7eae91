#pragma once

#include <memory>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelMathKernelX.h"

// A function of two variables with one of them fixed: the coordinate of an isoparametric curve. It refers to
// that function, unless it is a deep copy.
class QEL_EXPORT QelMathIsoparX : public QelMathFunctionClass<QelMathIsoparX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathIsoparX", 94, 0};
  enum Fixed : int { X = 0, Y = 1 };

  QelMathIsoparX(const QelMathFunctionXY* f, Fixed fixed, double value);
  QelMathIsoparX(const QelMathIsoparX&);

  bool IsOption(int option) const override;
  int GetDirectComponents(int size, const QelMathFunctionGeneral** out) const override;
  unsigned GetDeepRevision() const override;

  using QelMathKernelX::Eval;
  void EvalOrders(double t, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& t, int order) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicate() const override { return DeepDuplicateWithTol(nullptr); }
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  const QelMathFunctionXY* _function;
  Fixed _fixed;
  double _value;
  std::unique_ptr<const QelMathFunctionXY> _owned;
};
