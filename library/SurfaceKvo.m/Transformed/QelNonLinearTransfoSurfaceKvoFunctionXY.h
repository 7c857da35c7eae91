/*
 * Declares a function of u and v that yields a single coordinate of a deformed surface, so three
 * of them make up its equation. They can share one constant deformation.
 */
#pragma once

#include <memory>

#include "platform/functions/QelMathCompositeXY.h"

class QelMathNonLinearTransformation;

// One coordinate of F(x(u, v), y(u, v), z(u, v)), with a deformation F of space.
class QEL_EXPORT QelNonLinearTransfoSurfaceKvoFunctionXY final
    : public QelMathFunctionClass<QelNonLinearTransfoSurfaceKvoFunctionXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelNonLinearTransfoSurfaceKvoFunctionXY", 0, 0};

  QelNonLinearTransfoSurfaceKvoFunctionXY(std::shared_ptr<const QelMathNonLinearTransformation> deformation,
                                          int coordinate, const QelMathFunctionXY* const (&xyz)[3],
                                          const QelTolerance& tolerance);

  using QelMathCompositeXY::Eval;
  void EvalOrders(double u, double v, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;
  QelMathFunctionXY* Duplicate() const override;

 private:
  // Shared ownership keeps it valid when the surface takes another deformation.
  std::shared_ptr<const QelMathNonLinearTransformation> _deformation;
  // 0, 1 or 2 for x, y or z; it is used as an index without a check.
  int _coordinate;
};
