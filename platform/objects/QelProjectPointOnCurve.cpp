#include "platform/objects/QelProjectPointOnCurve.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <memory>
#include <vector>

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelArcPieces.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveOutline.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelParamOn.h"

namespace {

// A point of the curve with its derivatives by the local parameter, and half the square of its distance with
// the derivatives of that.
struct Sample : QelCurveOutline::End {
  double value, slope, curvature;
};

// A part of one arc between two samples.
struct Part {
  int arc;
  Sample low, high;
  double deviation;  // how far the curve was seen to leave the quintic of the part that was cut into this one
};

double GetDistance(const QelMathPoint& point, const QelMathPoint& start, const QelMathVector& segment) {
  const QelMathVector away = point - start;
  const double square = segment.SquareNorm();
  return (away - (square > 0 ? std::clamp(away * segment / square, 0.0, 1.0) : 0.0) * segment).Norm();
}

// The polynomial of degree 5 that has the points and derivatives of both samples, by its Bezier polygon.
class Quintic {
 public:
  Quintic(const Sample& low, const Sample& high) {
    const double h = high.local - low.local;
    _poles[0] = low.point;
    _poles[1] = low.point + 0.2 * h * low.d1;
    _poles[2] = low.point + 0.4 * h * low.d1 + 0.05 * h * h * low.d2;
    _poles[3] = high.point - 0.4 * h * high.d1 + 0.05 * h * h * high.d2;
    _poles[4] = high.point - 0.2 * h * high.d1;
    _poles[5] = high.point;
  }

  double GetLength() const {  // of the polygon
    double length = 0;
    for (int i = 1; i < 6; ++i) length += _poles[i].DistanceTo(_poles[i - 1]);
    return length;
  }
  // It lies in the hull of its polygon: no point of it is closer than this.
  double GetLeastDistance(const QelMathPoint& point) const {
    double height = 0;
    for (int i = 1; i < 5; ++i) height = std::max(height, GetDistance(_poles[i], _poles[0], GetChord()));
    return GetDistance(point, _poles[0], GetChord()) - height;
  }
  // The direction changes by less than 50 degrees. Sides without length, at an end at rest, have none.
  bool IsNearlyStraight() const {
    const QelMathVector chord = GetChord();
    const double smallest = 1e-6 * GetLength();
    for (int i = 1; i < 6; ++i) {
      const QelMathVector side = _poles[i] - _poles[i - 1];
      const double length = side.Norm();
      if (length > smallest && !(side * chord > 0.9 * length * chord.Norm())) return false;
    }
    return true;
  }
  // How often the distance from a point can turn between falling and rising: the sign changes of the Bezier
  // coefficients of half its square's slope (Descartes' rule), without those that are noise.
  int CountTurns(const QelMathPoint& point, double noise) const {
    constexpr double kFifth[] = {1, 5, 10, 10, 5, 1}, kFourth[] = {1, 4, 6, 4, 1};
    constexpr double kNinth[] = {1, 9, 36, 84, 126, 126, 84, 36, 9, 1};
    double slopes[10] = {};
    for (int i = 0; i < 6; ++i)
      for (int j = 0; j < 5; ++j)
        slopes[i + j] += kFifth[i] * kFourth[j] * ((_poles[i] - point) * (_poles[j + 1] - _poles[j]));
    int turns = 0;
    double last = 0;
    for (int k = 0; k < 10; ++k) {
      if (std::abs(slopes[k]) <= noise * kNinth[k]) continue;
      if (last * slopes[k] < 0) ++turns;
      last = slopes[k];
    }
    return turns;
  }

 private:
  QelMathVector GetChord() const { return _poles[5] - _poles[0]; }

  QelMathPoint _poles[6];
};

// Cuts the curve until each part is too far away, or so simple that Newton's method finds its minimum.
class Projection {
 public:
  Projection(const QelMathPoint& point, const QelCurveSource& curve)
      : _point(point), _curve(curve), _rounding(1e-30 * (point - QelMathPoint()).SquareNorm()) {}

  void Search(const QelCrvLimits& limits) {
    const std::shared_ptr<const QelCurveOutline> outline = _curve.GetOutline(limits);
    std::vector<Ball> balls;
    auto part = outline->parts.begin();
    const auto last = outline->parts.end();
    int pieces = 0;
    QelForEachArcPiece(_curve, limits, [&](int arc, double low, double high, bool) {
      ++pieces;
      if (outline->parts.empty()) return Add(arc, low, high);
      for (; part != last && part->arc <= arc; ++part) {
        const double from = std::max(low, part->low.local), to = std::min(high, part->high.local);
        if (part->arc != arc || !(from <= to)) continue;
        const double away = _point.DistanceTo(part->middle.point) - part->radius;
        balls.push_back({std::isnan(away) ? -HUGE_VAL : away, &*part, from, to});
      }
    });
    _mostEvaluations = 10000 + 100 * (pieces + static_cast<int>(balls.size()) + 1);
    // Once the nearest parts have been searched, the others are soon too far away.
    std::sort(_parts.begin(), _parts.end(), [](const Part& a, const Part& b) {
      return std::min(a.low.value, a.high.value) > std::min(b.low.value, b.high.value);
    });
    SearchParts();
    const auto isFarther = [](const Ball& a, const Ball& b) { return a.away > b.away; };
    std::make_heap(balls.begin(), balls.end(), isFarther);
    while (!balls.empty() && _nearest.value > _rounding && !(balls.front().away >= GetDistance())) {
      Add(balls.front());
      SearchParts();
      std::pop_heap(balls.begin(), balls.end(), isFarther);
      balls.pop_back();
    }
  }

  double GetDistance() const { return std::sqrt(2 * _nearest.value); }
  QelCrvParam GetParam() const { return {_nearest.local, _arc, _curve.GetParamReference()}; }

 private:
  // A smooth part of an arc, and the least distance that it can have.
  struct Ball {
    double away;
    const QelCurveOutline::Part* part;
    double low, high;  // of what the limits cover
  };

  void Add(int arc, double low, double high) {
    const Sample first = Evaluate(arc, low);
    if (high > low) Cut({arc, first, Evaluate(arc, high), HUGE_VAL});
  }

  void Add(const Ball& ball) {
    const QelCurveOutline::Part& part = *ball.part;
    if (ball.low != part.low.local || ball.high != part.high.local) return Add(part.arc, ball.low, ball.high);
    const Sample low = Measure(part.arc, part.low), high = Measure(part.arc, part.high);
    Cut({part.arc, low, high, HUGE_VAL}, Measure(part.arc, part.middle));
  }

  void SearchParts() {
    while (!_parts.empty() && _nearest.value > _rounding) {
      const Part part = _parts.back();
      _parts.pop_back();
      SearchPart(part);
    }
  }

  Sample Evaluate(int arc, double local) {
    ++_evaluations;
    QelCurveOutline::End place;
    place.local = local;
    _curve.Eval(QelCrvParam(local, arc, _curve.GetParamReference()),
                QelCrvEvalCommand::EvalUpToSecondDerivative, &place.point, &place.d1, &place.d2, nullptr);
    return Measure(arc, place);
  }

  Sample Measure(int arc, const QelCurveOutline::End& place) {
    Sample s{place, 0, 0, 0};
    const QelMathVector away = s.point - _point;
    s.value = 0.5 * away.SquareNorm();
    s.slope = away * s.d1;
    s.curvature = s.d1 * s.d1 + away * s.d2;
    if (s.value < _nearest.value) {  // not where the curve can't be evaluated
      _nearest = s;
      _arc = arc;
    }
    return s;
  }

  void Cut(const Part& part) {
    const double local = 0.5 * (part.low.local + part.high.local);
    if (local > part.low.local && local < part.high.local) Cut(part, Evaluate(part.arc, local));
  }

  void Cut(const Part& part, const Sample& middle) {
    const double deviation = middle.point.DistanceTo(QelCurveOutline::GetMiddleBetween(part.low, part.high));
    const Part halves[] = {{part.arc, part.low, middle, deviation}, {part.arc, middle, part.high, deviation}};
    const bool isFirstNearer = part.low.value < part.high.value;  // the last one is searched first
    _parts.push_back(halves[isFirstNearer]);
    _parts.push_back(halves[!isFirstNearer]);
  }

  void SearchPart(const Part& part) {
    constexpr double kRounding = 1e-14;
    const Quintic quintic(part.low, part.high);
    const double length = quintic.GetLength();
    if (quintic.GetLeastDistance(_point) - part.deviation >= GetDistance()) return;
    if (length <= kRounding * GetDistance()) return;
    const bool canCut = _evaluations < _mostEvaluations;
    if (canCut && (!(part.deviation <= 0.01 * length) || !quintic.IsNearlyStraight())) return Cut(part);

    // A convex function lies above its tangents, a concave one below them.
    const double h = part.high.local - part.low.local;
    const double size = length + GetDistance();
    const double noise = kRounding * size * (size + (part.low.point - QelMathPoint()).Norm());
    const double aboveFirst = part.high.value - part.low.value - h * part.low.slope;
    const double aboveLast = part.low.value - part.high.value + h * part.high.slope;
    const double bends[] = {h * h * part.low.curvature, h * h * part.high.curvature, aboveFirst, aboveLast};
    const auto [least, most] = std::minmax_element(std::begin(bends), std::end(bends));
    if (*most <= noise && *least >= -noise) return;  // all are equally near
    // In between it can still wind.
    const int turns = quintic.CountTurns(_point, noise);
    if (canCut && ((*most > noise && *least < -noise) || turns > 1)) return Cut(part);
    if (*most <= noise) return;  // the nearer end is nearest
    // At an end at rest the slope is rounding, and only the turns tell.
    const bool isSure = h * part.low.slope < -noise && h * part.high.slope > noise;
    const bool isPossible = h * part.low.slope <= noise && h * part.high.slope >= -noise;
    if (isSure || (isPossible && turns == 1)) Refine(part, isSure);
  }

  // Newton's method on the slope, kept between two parameters at which it has different signs. An end at rest
  // is no place to start from.
  void Refine(const Part& part, bool startsAtEnd) {
    double low = part.low.local, high = part.high.local;
    Sample current = part.low.value < part.high.value ? part.low : part.high;
    if (!startsAtEnd) {
      current = Evaluate(part.arc, 0.5 * (low + high));
      (current.slope < 0 ? low : high) = current.local;
    }
    for (int i = 0; i < 100; ++i) {
      // From an end, a step of no more than rounding could leave the part, and the search would start again.
      const double step = current.slope / current.curvature;
      if (std::abs(step) <= 1e-15 * std::max(std::abs(low), std::abs(high))) break;
      double next = current.local - step;
      if (!(next > low && next < high)) next = low + 0.5 * (high - low);
      if (next == current.local || next == low || next == high) break;
      current = Evaluate(part.arc, next);
      (current.slope < 0 ? low : high) = next;
    }
  }

  const QelMathPoint& _point;
  const QelCurveSource& _curve;
  const double _rounding;  // nothing can be nearer
  std::vector<Part> _parts;
  Sample _nearest{{}, HUGE_VAL, 0, 0};
  int _arc = 1;
  int _evaluations = 0;
  // Only a curve whose distance is noise everywhere asks for more, or one without end: beyond its limits a
  // rational curve on a torus can run round it ever faster. Then the nearest place so far has to do.
  int _mostEvaluations = 0;
};

}  // namespace

int QelProjectPointOnCurve(const QelMathPoint& point, const QelCurve* curve, const QelCrvLimits& limits,
                           double /*tolerance*/, QelCrvParam& param, double& distance) {
  const QelCurveSource* const source = QelSourceOf(curve);
  if (!source || limits.IsEmpty()) return 0;
  const auto [low, high] = limits.GetExtremities();
  if (!QelMathIsAGoodFP(low) || !QelMathIsAGoodFP(high)) return 0;

  const QelCrvLimits own = QelLimitsOn(*source, limits);
  Projection projection(point, *source);
  projection.Search(own);
  if (!QelMathIsAGoodFP(projection.GetDistance())) return 0;

  // On a knot it keeps its side, and behind the seam of a closed curve its turn.
  param = projection.GetParam();
  distance = projection.GetDistance();

  // Where both ends are the same place, it's found at the start.
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  const double margin = tolerance.Margin(low, high);
  if (std::abs(high - low) > margin && param.GetParam() >= std::max(low, high) - margin) {
    const QelCrvParam start = low < high ? own.GetLow() : own.GetHigh();
    QelMathPoint first, last;
    source->Eval(start, QelCrvEvalCommand::EvalPoint, &first, nullptr, nullptr, nullptr);
    source->Eval(param, QelCrvEvalCommand::EvalPoint, &last, nullptr, nullptr, nullptr);
    if (tolerance.AreConfused(first, last)) param = start;
  }
  return 1;
}
