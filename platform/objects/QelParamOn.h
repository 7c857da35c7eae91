#pragma once

#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurParam.h"

// Callers can leave out the reference of parameters and limits, and then give global values. These are the
// same with the object's own reference, without which nobody inside could tell the arcs. The object is an
// interface or what stands behind it.

// Limits can also come from another curve: their global values count.
template <class Curve>
QelCrvLimits QelLimitsOn(const Curve& curve, const QelCrvLimits& limits) {
  const QelCrvParamReference* const reference = curve.GetParamReference();
  if (limits.IsEmpty() || limits.GetParamReference() == reference) return limits;
  const auto [low, high] = limits.GetExtremities();
  return {low, high, reference};
}

template <class Curve>
QelCrvParam QelParamOn(const Curve& curve, const QelCrvParam& param) {
  return param.GetParamReference() ? param : QelCrvParam(param.GetLocalParam(), curve.GetParamReference());
}

template <class Surface>
QelSurParam QelParamOn(const Surface& surface, const QelSurParam& param) {
  if (param.GetParamReference()) [[likely]]
    return param;
  return {param.GetLocalParamU(), param.GetLocalParamV(), surface.GetParamReference()};
}
