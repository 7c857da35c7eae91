#include "platform/objects/QelCurveOutline.h"

#include <algorithm>
#include <cmath>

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

// Between two samples the curve stays within half its length there from one of them, which is little more
// than half their distance.
void FindBall(const QelCurveSource& curve, QelCurveOutline::Part& part) {
  constexpr int kSteps = 6;
  constexpr double kHalf = 0.6;
  QelMathPoint points[kSteps + 1] = {part.low.point};
  points[kSteps] = part.high.point;
  for (int k = 1; k < kSteps; ++k) {
    const double local = std::lerp(part.low.local, part.high.local, double(k) / kSteps);
    curve.Eval(QelCrvParam(local, part.arc, curve.GetParamReference()), QelCrvEvalCommand::EvalPoint,
               &points[k], nullptr, nullptr, nullptr);
  }
  part.middle = points[kSteps / 2];
  double farthest = 0, longest = 0;
  for (int k = 0; k < kSteps; ++k) {
    farthest = std::max({farthest, points[k].DistanceTo(part.middle), points[k + 1].DistanceTo(part.middle)});
    longest = std::max(longest, points[k].DistanceTo(points[k + 1]));
  }
  part.radius = farthest + kHalf * longest;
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

std::shared_ptr<const QelCurveOutline> QelCurveSource::GetOutline(const QelCrvLimits& limits) const {
  return std::make_shared<const QelCurveOutline>(*this, limits);
}

bool QelCurveOutline::IsCovering(const QelCrvLimits& other) const {
  const auto [start, end] = limits.GetExtremities();
  const QelMathInterval own = QelMathInterval::Between(start, end);
  return limits.GetParamReference() == other.GetParamReference() &&
         limits.IsContaining(other, QelMathTurns::GetMargin(own));
}
