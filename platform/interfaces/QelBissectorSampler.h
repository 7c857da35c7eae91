#pragma once

#include <memory>

#include "platform/functions/QelMathNormal.h"
#include "platform/functions/QelMathVectorialFunctionX.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"

class QelMathFunctionX;

// The lines of a bisector as a function of the parameter t on its first p-curve: the point on the curve and
// the other end, six coordinates. See QelSpecBissectorSurfaceDef.
class QEL_EXPORT QelBissectorSampler final : public QelMathVectorialFunctionX {
 public:
  // The second p-curve can be null. The function takes a parameter of the first to one of the second; null:
  // they are equal.
  QelBissectorSampler(const QelPCurve* first, const QelPCurve* second, const QelMathFunctionX* toSecond,
                      double angle, double length, double lambda);
  ~QelBissectorSampler() override;

  void Eval(double t, double* f, double* d1) const override;
  void Eval(double t, double* f) const override;
  void EvalFirstDeriv(double t, double* d1) const override;
  void EvalSecondDeriv(double t, double* d2) const override;

 private:
  // A p-curve with the normals of its support, whose equations it keeps locked.
  class Side;

  // Writes the derivatives up to the order, 2 at most.
  void EvalOrders(double t, int order, double (&out)[3][6]) const;

  std::unique_ptr<const Side> _first, _second;
  const QelMathFunctionX* _toSecond;
  double _cosine, _sine;
  double _length;
  double _lambda;
};
