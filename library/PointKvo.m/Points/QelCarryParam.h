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
// The parameter with that arc and local value on the curve, whatever reference it comes with.
QEL_EXPORT QelCrvParam QelOnCurve(const QelCrvParam& place, const QelCurveSource& curve);
QEL_EXPORT QelMathPoint QelEvalPlace(const QelCurveSource& curve, const QelCrvParam& place);

// The parameter on another curve that runs through the same values, such as a copy, given by its reference.
// The map, which can be null, takes a value on the first curve to one on the second.
//
// Arc and local value stay when they mean the same there. The way through the global value would change last
// digits, and take a parameter from the end of an arc to the start of the next one.
QEL_EXPORT QelCrvParam QelCarryParam(const QelCrvParam& param, const QelCrvParamReference* reference,
                                     const QelMathTransformation1D* map = nullptr);
