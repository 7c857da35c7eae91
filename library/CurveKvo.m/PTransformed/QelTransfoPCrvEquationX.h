#pragma once

#include <memory>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"

class QelMathNonLinearTransformation2D;

// A coordinate of a curve in a parameter plane that was bent: Fk(u(t), v(t)) + shift, where F is a map of the
// plane. It has its own copy of F, and refers to the functions u and v unless it is a deep copy.
class QEL_EXPORT QelTransfoPCrvEquationX final
    : public QelMathFunctionClass<QelTransfoPCrvEquationX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelTransfoPCrvEquationX", 0, 0};

  // Coordinate 0 or 1.
  QelTransfoPCrvEquationX(int coordinate, double shift, const QelMathNonLinearTransformation2D& map,
                          const QelMathFunctionX* u, const QelMathFunctionX* v);
  ~QelTransfoPCrvEquationX() override;

  // A coordinate of F(u, v) with its derivatives up to the order, from those of u and v. The map tells
  // partial derivatives up to the second: the third ones come from differences of these.
  static void EvalImage(const QelMathNonLinearTransformation2D& map, int coordinate, const double* u,
                        const double* v, int order, double* out);

  int GetDirectComponents(int size, const QelMathFunctionGeneral** out) const override;
  unsigned GetDeepRevision() const override;
  bool IsOption(int option) const override {
    return (option & ~(QelMathAtPoints | QelMathValueRange | QelMathFirstDerivRange)) == 0;
  }
  void EvalOrders(double t, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& t, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& t, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicate() const override { return DeepDuplicateWithTol(nullptr); }
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  const int _coordinate;
  const double _shift;
  const std::unique_ptr<const QelMathNonLinearTransformation2D> _map;
  const QelMathFunctionX *_u, *_v;
  std::unique_ptr<const QelMathFunctionX> _ownedU, _ownedV;
};
