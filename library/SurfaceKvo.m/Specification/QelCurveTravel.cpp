#include "library/SurfaceKvo.m/Specification/QelCurveTravel.h"

#include <algorithm>

#include "platform/interfaces/QelCurve.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"

QelCurveTravel::QelCurveTravel(const QelCurve& curve, double t) {
  const auto eval = [&curve](double at, QelMathPoint& place, QelMathVector(&d)[3]) {
    curve.Eval(curve.CreateParam(at), QelCrvEvalCommand::EvalUpToThirdDerivative, &place, &d[0], &d[1],
               &d[2]);
  };
  eval(t, point, derivatives);
  std::copy_n(derivatives, 3, direction);
  // So slow that over the whole range it makes no difference to the acceleration.
  const auto [low, high] = curve.GetLimits().GetExtremities();
  const double range = high - low;
  if (derivatives[0].Norm() > 1e-9 * range * derivatives[1].Norm()) return;

  // At the time s from rest the speed is s * (C'' + s/2 * C''' + s^2/6 * C'''' + ...).
  const double step = (t - low < high - t ? 1e-4 : -1e-4) * range, sense = step < 0 ? -1 : 1;
  QelMathPoint nextPoint;
  QelMathVector next[3];
  eval(t + step, nextPoint, next);
  direction[0] = sense * derivatives[1];
  direction[1] = sense / 2 * derivatives[2];
  direction[2] = sense / 3 * (next[2] - derivatives[2]) / step;
}
