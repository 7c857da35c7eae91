/*
 * Fits a line through u at the two ends of a border, so that u and the border's parameter can be
 * turned into each other.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletBorderMap.h"

#include "platform/interfaces/QelPCurve.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurParam.h"

QelFilletBorderMap::QelFilletBorderMap(const QelPCurve& border) {
  const auto [start, end] = border.GetLimits().GetExtremities();
  const double first = border.EvalPointUV(border.GetStartLimit()).GetParamU();
  const double last = border.EvalPointUV(border.GetEndLimit()).GetParamU();
  // Without length, u is constant.
  slope = end > start ? (last - first) / (end - start) : 0;
  constant = first - slope * start;
}
