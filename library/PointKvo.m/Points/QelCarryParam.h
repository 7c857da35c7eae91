#pragma once

#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCrvParam.h"

class QelCurveSource;
class QelMathTransformation1D;

// Points keep arc and local value alone, as a place: they ask the curve for its reference when they need it,
// so that none can outlive its curve.
inline QelCrvParam QelWithoutReference(const QelCrvParam& param) {
  return {param.GetLocalParam(), param.GetArcNumber(), nullptr};
}
// Such a place on its curve. When its arc has been cut off, it's the nearest end that is left.
QEL_EXPORT QelCrvParam QelOnCurve(const QelCrvParam& place, const QelCurveSource& curve);
// What a caller gives, on the curve. Without a reference it's a global value, unless it names another arc
// than the first one. The reference can be another curve's: arc and local value count.
QEL_EXPORT QelCrvParam QelGivenOnCurve(const QelCrvParam& param, const QelCurveSource& curve);
QEL_EXPORT QelMathPoint QelEvalOn(const QelCurveSource& curve, const QelCrvParam& param);

// The parameter on another curve that runs through the same values, such as a copy, given by its reference.
// The map, which can be null, takes a value on the first curve to one on the second.
//
// Arc and local value stay when they mean the same there. The way through the global value would change last
// digits, and take a parameter from the end of an arc to the start of the next one.
QEL_EXPORT QelCrvParam QelCarryParam(const QelCrvParam& param, const QelCrvParamReference* reference,
                                     const QelMathTransformation1D* map = nullptr);
