#pragma once

#include <memory>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelMathKernelX.h"

// t -> f(u(t), v(t)): the coordinate of a curve given in a surface's parameter plane. It refers to the three
// functions, unless it is a deep copy.
class QEL_EXPORT QelMathCompositionUVX : public QelMathFunctionClass<QelMathCompositionUVX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathCompositionUVX", 93, 0};

  QelMathCompositionUVX(const QelMathFunctionXY* f, const QelMathFunctionX* u, const QelMathFunctionX* v);
  QelMathCompositionUVX(const QelMathCompositionUVX&);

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
  const QelMathFunctionXY* _f;
  const QelMathFunctionX *_u, *_v;
  std::unique_ptr<const QelMathFunctionXY> _ownedF;
  std::unique_ptr<const QelMathFunctionX> _ownedU, _ownedV;
};
