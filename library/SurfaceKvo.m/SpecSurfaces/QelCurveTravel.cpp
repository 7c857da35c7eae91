/*
 * Evaluates a curve at a parameter and finds a usable direction of travel even where the first
 * derivative vanishes. There the direction comes from the lowest higher derivative that counts,
 * and its own derivatives come from differences with nearby evaluations. A separate function tells
 * which arc and surface patch answer at a parameter.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelCurveTravel.h"

#include <algorithm>

#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelSurParam.h"

QelCurveTravel::QelCurveTravel(const QelCurve& curve, double t) {
  const auto eval = [&curve](double at, QelMathPoint& place, QelMathVector(&d)[3]) {
    curve.Eval(curve.CreateParam(at), QelCrvEvalCommand::EvalUpToThirdDerivative, &place, &d[0], &d[1],
               &d[2]);
  };
  eval(t, point, derivatives);
  std::copy_n(derivatives, 3, direction);
  // So slow that over the whole range it makes no difference to the acceleration, or is rounding alone.
  const auto [low, high] = curve.GetLimits().GetExtremities();
  // Multiplying by powers of the range turns all three derivatives into lengths, so they compare
  // whatever the parametrization.
  const double range = high - low;
  const double speed = range * derivatives[0].Norm(), acceleration = range * range * derivatives[1].Norm(),
               jerk = range * range * range * derivatives[2].Norm();
  const double size = point.DistanceTo(QelMathO) + acceleration + jerk;
  constexpr double kRounding = 1e-12;
  if (speed > 1e-9 * acceleration && speed > kRounding * size) return;

  // The step goes towards the farther end, so it stays on the curve: on 0 to 10 it is 0.001 at 0
  // and -0.001 at 10.
  const double step = (t - low < high - t ? 1e-4 : -1e-4) * range, sense = step < 0 ? -1 : 1;
  QelMathPoint nextPoint;
  QelMathVector next[3];
  eval(t + step, nextPoint, next);
  if (acceleration > 10 * kRounding * size) {
    // At the time s from rest the speed is s * (C'' + s/2 * C''' + s^2/6 * C'''' + ...).
    direction[0] = sense * derivatives[1];
    // At the end of the range s is negative and the factor s turns the series round; sense undoes
    // that. In the next case the factor is s^2, which needs no sign.
    direction[1] = sense / 2 * derivatives[2];
    direction[2] = sense / 3 * (next[2] - derivatives[2]) / step;
  } else if (jerk > 0) {
    // It is s^2/2 * (C''' + s/3 * C'''' + s^2/12 * C''''' + ...).
    QelMathVector afterNext[3];
    eval(t + 2 * step, nextPoint, afterNext);
    direction[0] = derivatives[2];
    // The one-sided difference over three places gives C'''' divided by 3; the next line gives
    // C''''' divided by 6.
    direction[1] = (4 * next[2] - 3 * derivatives[2] - afterNext[2]) / (6 * step);
    direction[2] = (afterNext[2] - 2 * next[2] + derivatives[2]) / (6 * step * step);
  }
}

std::array<int, 3> QelFindCurvePiece(const QelCurve& curve, double t) {
  // Edge curves can refer to further edge curves, so this goes down to a curve that isn't one. The
  // same t is then used on that curve.
  const QelCurve* shape = &curve;
  while (const auto* const edge = QelCast<QelEdgeCurve>(shape)) shape = edge->GetRefCurve();
  const QelCrvParam param = shape->CreateParam(t);
  const auto* const drawn = QelCast<QelPCurve>(shape);
  if (!drawn) return {param.GetArcNumber(), 0, 0};
  const QelSurParam place = drawn->EvalPointUV(param);
  return {param.GetArcNumber(), place.GetPatchU(), place.GetPatchV()};
}
