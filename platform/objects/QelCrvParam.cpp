/*
 * Places a parameter by a ratio between two others, or by a transformation, working on global
 * values and leaving the choice of arc to the reference.
 */
#include "platform/objects/QelCrvParam.h"

#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelRelativePosition.h"

void QelCrvParam::SetParam(double ratio, const QelCrvLimits& limits) {
  SetParam(ratio, limits.GetLow(), limits.GetHigh());
}

void QelCrvParam::SetParam(double ratio, const QelCrvParam& start, const QelCrvParam& end) {
  // The ends are copied, not computed, since a global value at a knot could be placed on the
  // neighbouring arc.
  if (ratio == 0) {
    *this = start;
  } else if (QelIsRelativeEnd(ratio)) {
    *this = end;
  } else {
    // Ratio 0.25 between 2 and 6 gives 3, on the start's reference.
    const double low = start.GetParam();
    SetParam(low + ratio * (end.GetParam() - low), start.GetParamReference());
  }
}

QelCrvParam operator*(const QelMathTransformation1D& transformation, const QelCrvParam& param) {
  return {transformation.Apply(param.GetParam()), param.GetParamReference()};
}

QelCrvParam operator*(const QelCrvParam& param, const QelMathTransformation1D& transformation) {
  return transformation * param;
}
