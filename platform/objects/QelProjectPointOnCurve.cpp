#include "platform/objects/QelProjectPointOnCurve.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelArcBorders.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"

namespace {

// The squared distance of C(t) from a point, with half its derivatives.
struct Distance {
  double parameter, square, slope, curvature;
};

class Projection {
 public:
  Projection(const QelMathPoint& point, const QelCurveSource& curve) : _point(point), _curve(curve) {}

  const Distance& GetNearest() const { return _nearest; }

  // Searches one arc, on which the curve is smooth.
  void SearchArc(double low, double high) {
    const int count = CountSamples(low, high);
    Distance previous = Evaluate(low);
    Keep(previous);
    for (int i = 1; i <= count; ++i) {
      const Distance next = Evaluate(QelMathSample(low, high, i, count + 1));
      Keep(next);
      // Between the two the distance has a minimum.
      if (previous.slope < 0 && next.slope > 0) Keep(Refine(previous, next));
      previous = next;
    }
  }

 private:
  Distance Evaluate(double parameter) {
    QelMathPoint c;
    QelMathVector d1, d2;
    _curve.Eval(QelCrvParam(parameter, _curve.GetParamReference()),
                QelCrvEvalCommand::EvalUpToSecondDerivative, &c, &d1, &d2, nullptr);
    const QelMathVector away = c - _point;
    _turning = (d1 ^ d2).Norm() / d1.SquareNorm();
    return {parameter, away.SquareNorm(), away * d1, d1 * d1 + away * d2};
  }

  void Keep(const Distance& distance) {
    if (!(distance.square >= _nearest.square)) _nearest = distance;
  }

  // At least 16 steps an arc, and so many that the tangent turns by half a radian at most in each: a helix
  // has all its turns on one arc.
  int CountSamples(double low, double high) {
    constexpr int least = 16, most = 10000;
    double turning = 0;
    for (int i = 0; i <= least; ++i) {
      Evaluate(QelMathSample(low, high, i, least + 1));
      if (_turning > turning && QelMathIsAGoodFP(_turning)) turning = _turning;
    }
    return static_cast<int>(std::clamp<double>(std::ceil(2 * turning * (high - low)), least, most));
  }

  // Newton's method on the slope, kept between two parameters at which it has different signs.
  Distance Refine(Distance low, Distance high) {
    Distance current = low.square < high.square ? low : high;
    for (int i = 0; i < 100; ++i) {
      double next = current.parameter - current.slope / current.curvature;
      if (!(next > low.parameter && next < high.parameter))
        next = low.parameter + 0.5 * (high.parameter - low.parameter);
      if (next == current.parameter || next == low.parameter || next == high.parameter) break;
      current = Evaluate(next);
      if (current.slope == 0) break;
      (current.slope < 0 ? low : high) = current;
    }
    return current;
  }

  const QelMathPoint& _point;
  const QelCurveSource& _curve;
  Distance _nearest{0, HUGE_VAL, 0, 0};
  double _turning = 0;  // of the tangent at the last parameter, in radians a unit
};

}  // namespace

int QelProjectPointOnCurve(const QelMathPoint& point, const QelCurve* curve, const QelCrvLimits& limits,
                           double /*tolerance*/, QelCrvParam& param, double& distance) {
  const QelCurveSource* const source = QelSourceOf(curve);
  if (!source || limits.IsEmpty()) return 0;
  const auto [low, high] = limits.GetExtremities();
  if (!QelMathIsAGoodFP(low) || !QelMathIsAGoodFP(high)) return 0;

  Projection projection(point, *source);
  const std::vector<double> borders = QelArcBorders(*source, {std::min(low, high), std::max(low, high)});
  for (std::size_t i = 1; i < borders.size(); ++i) projection.SearchArc(borders[i - 1], borders[i]);
  const Distance& nearest = projection.GetNearest();
  if (!QelMathIsAGoodFP(nearest.square)) return 0;

  // An end keeps its side of a knot.
  const QelCrvParam ends[] = {limits.GetLow(), limits.GetHigh()};
  const QelCrvParamReference* const reference = source->GetParamReference();
  param.SetParam(nearest.parameter, reference);
  for (const QelCrvParam& end : ends)
    if (end.GetParamReference() == reference && end.GetParam() == nearest.parameter) param = end;
  distance = std::sqrt(nearest.square);
  return 1;
}
