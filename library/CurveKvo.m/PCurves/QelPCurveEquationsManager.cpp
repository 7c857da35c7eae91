/*
 * Fills the arc cache of a p-curve by calling back into the curve for equations and boxes.
 */
#include "library/CurveKvo.m/PCurves/QelPCurveEquationsManager.h"

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"

QelPCurveEquationsManager::QelPCurveEquationsManager(QelPCurveKvo& curve)
    : QelArcCache(curve), _curve(curve) {}

QelCurveEquationUV QelPCurveEquationsManager::MakeArcEquation(int arc) const {
  return _curve.GetArcEquationUV(arc);
}

void QelPCurveEquationsManager::MakeArcBox(int arc, QelSurLimits& box) const {
  QelCrvLimits limits;
  // The arc's own full limits, so that the box stays valid when the curve is trimmed.
  _curve.GetInternalMaxLimits(arc, limits);
  _curve.ComputeUVBox(arc, limits.GetLow().GetLocalParam(), limits.GetHigh().GetLocalParam(), box);
}

void QelPCurveEquationsManager::MakeBox(const QelCrvLimits& limits, QelSurLimits& box) const {
  _curve.ComputeBoxUV(limits, box);
}
