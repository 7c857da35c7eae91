#pragma once

#include "platform/functions/QelMathCompositeXY.h"
#include "platform/mathematics/QelMathPoint.h"

// One coordinate of a surface of revolution, or any combination of its coordinates: the component along a
// vector d of
//   O + e * cos(k * y) + t * sin(k * y) + h,
// where the profile's arm C(x) - O has the part h along the axis, the part e across it, and t is e turned by
// a right angle. So the function is
//   d * O + sum over j of (C(x) - O)_j * (A_j * cos(k * y) + B_j * sin(k * y) + H_j).
class QelRevolutionSurfaceKvoFunctionXY final
    : public QelMathFunctionClass<QelRevolutionSurfaceKvoFunctionXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelRevolutionSurfaceKvoFunctionXY", 0, 0};

  // The axis is a unit vector, k the angle for each unit of y. The profile's coordinates are referred to.
  QelRevolutionSurfaceKvoFunctionXY(const QelMathVector& d, const QelMathPoint& origin,
                                    const QelMathVector& axis, double k,
                                    const QelMathFunctionX* const (&profile)[3],
                                    const QelTolerance& tolerance);

  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                               const QelTolerance& tolerance,
                               const QelMathAttrScaleOption* scale) const override;
  QelMathFunctionXY* Duplicate() const override;
  // For functions of one profile and axis.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

 private:
  // The range for one x: exact.
  QelMathInterval EvalTurn(double x, const QelMathInterval& y) const;

  double _constant;  // d * O
  double _k;
  QelMathVector _origin;
  QelMathVector _cosine, _sine, _height;  // A, B and H
};
