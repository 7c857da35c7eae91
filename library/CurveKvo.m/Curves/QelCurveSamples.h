#pragma once

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/objects/QelKnotVector.h"

// Calls use(i, param) for each of `count` parameters spread evenly over the limits, from end to end. On a
// curve of several arcs most samples follow another one on the same arc, which saves the search for it.
template <class Use>
void QelForEachSample(const QelCurveBaseKvo& curve, const QelCrvLimits& limits, int count, Use&& use) {
  QelCrvParam param;
  if (count == 1) {
    param.SetParam(curve.GetRatioOfSingleSample(), limits);
    use(0, param);
    return;
  }
  const QelCrvParamReference* const reference = limits.GetParamReference();
  const QelKnotVector* const knots = reference == curve.GetParamReference() ? curve.GetKnotVector() : nullptr;
  const auto [low, high] = limits.GetExtremities();
  double start = 0, end = 0;  // of the arc that the last sample fell on
  for (int i = 0; i < count; ++i) {
    if (i == 0) {  // the ends keep the arcs that the limits give them
      limits.GetLow(param);
    } else if (i == count - 1) {
      limits.GetHigh(param);
    } else if (const double value = QelMathSample(low, high, i, count); value >= start && value < end) {
      param.SetParam(value - start, param.GetArcNumber(), reference);
    } else {
      param.SetParam(value, reference);
      if (knots) {
        const int arc = param.GetArcNumber();
        const double* const border = knots->GetKnots() + knots->FindArc(arc);
        start = knots->ComputeGlobalParam({0.0, arc});
        end = border[1] + (start - border[0]);  // whole turns away on a closed curve
      }
    }
    use(i, param);
  }
}
