#include "platform/objects/QelCurveOutline.h"

#include <algorithm>

#include "platform/mathematics/QelMathTurns.h"
#include "platform/objects/QelArcPieces.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelCurveSource.h"

namespace {

void Evaluate(const QelCurveSource& curve, int arc, QelCurveOutline::End& end) {
  curve.Eval(QelCrvParam(end.local, arc, curve.GetParamReference()),
             QelCrvEvalCommand::EvalUpToSecondDerivative, &end.point, &end.d1, &end.d2, nullptr);
}

// The ball holds what the search for a nearest place takes for possible: it cuts a part in the middle, and
// takes each half for a polynomial of degree 5. Samples alone don't tell the length between them, since a
// thread can make a whole turn there.
void FindBall(const QelCurveSource& curve, QelCurveOutline::Part& part) {
  QelCurveOutline::End& middle = part.middle;
  middle.local = 0.5 * (part.low.local + part.high.local);
  Evaluate(curve, part.arc, middle);
  double farthest = 0, speed = 0, bend = 0;
  for (const QelCurveOutline::End* const place : {&middle, &part.low, &part.high}) {
    farthest = std::max(farthest, place->point.DistanceTo(middle.point));
    speed = std::max(speed, place->d1.Norm());
    bend = std::max(bend, place->d2.Norm());
  }
  // The inner control points of a half lie no farther from its ends than the second term.
  const double h = 0.5 * (part.high.local - part.low.local);
  part.radius = farthest + h * (0.4 * speed + 0.05 * h * bend) +
                middle.point.DistanceTo(QelCurveOutline::GetMiddleBetween(part.low, part.high));
}

}  // namespace

QelCurveOutline::QelCurveOutline(const QelCurveSource& curve, const QelCrvLimits& where) : limits(where) {
  const auto [start, end] = limits.GetExtremities();
  const std::vector<double> borders = QelCurveBorders(curve, QelMathInterval::Between(start, end));
  auto border = borders.begin();
  std::size_t arcs = 0;
  // An arc's end belongs to it, not to the next one.
  QelForEachArcPiece(curve, limits, [&](int arc, double low, double high, bool) {
    const double origin = QelCrvParam(0, arc, curve.GetParamReference()).GetParam();
    ++arcs;
    do {
      while (border != borders.end() && !(*border - origin > low)) ++border;
      const bool isInside = border != borders.end() && *border - origin < high;
      parts.push_back({arc, {low, {}, {}, {}}, {isInside ? *border - origin : high, {}, {}, {}}, {}, 0});
      low = parts.back().high.local;
    } while (low < high);
  });
  if (parts.size() == arcs) parts.clear();
  for (std::size_t i = 0; i < parts.size(); ++i) {
    Part& part = parts[i];
    if (i > 0 && parts[i - 1].arc == part.arc) {
      part.low = parts[i - 1].high;
    } else {
      Evaluate(curve, part.arc, part.low);
    }
    Evaluate(curve, part.arc, part.high);
    FindBall(curve, part);
  }
}

QelMathPoint QelCurveOutline::GetMiddleBetween(const End& low, const End& high) {
  const double h = high.local - low.local;
  return low.point + 0.5 * (high.point - low.point) + 5 * h / 32 * (low.d1 - high.d1) +
         h * h / 64 * (low.d2 + high.d2);
}

std::shared_ptr<const QelCurveOutline> QelCurveSource::GetOutline(const QelCrvLimits& limits) const {
  return std::make_shared<const QelCurveOutline>(*this, limits);
}

bool QelCurveOutline::IsCovering(const QelCrvLimits& other) const {
  const auto [start, end] = limits.GetExtremities();
  const QelMathInterval own = QelMathInterval::Between(start, end);
  return limits.GetParamReference() == other.GetParamReference() &&
         limits.IsContaining(other, QelMathTurns::GetMargin(own));
}
