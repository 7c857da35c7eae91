#pragma once

#include <memory>

#include "platform/functions/QelMathLineSampler.h"
#include "platform/functions/QelMathNormal.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"

class QelMathFunctionX;

// The lines of a bisector as a function of the parameter t on its first p-curve: the point on the curve and
// the other end, six coordinates. See QelSpecBissectorSurfaceDef.
class QEL_EXPORT QelBissectorSampler final : public QelMathLineSampler {
 public:
  // The second p-curve can be null. The function takes a parameter of the first to one of the second; null:
  // they are equal. All stay the caller's, and must outlive the sampler.
  QelBissectorSampler(const QelPCurve* first, const QelPCurve* second, const QelMathFunctionX* toSecond,
                      double angle, double length, double lambda);
  ~QelBissectorSampler() override;

 protected:
  std::vector<double> FindBorders(const QelMathInterval& interval) const override;
  void EvalLine(double t, int order, LineOrders& out) const override;
  bool HasBorderBetween(double t, double near) const override;

 private:
  // A p-curve with the normals of its support.
  class Side;

  std::unique_ptr<const Side> _first, _second;
  const QelMathFunctionX* _toSecond;
  double _cosine, _sine;
  double _length;
  double _lambda;
};
