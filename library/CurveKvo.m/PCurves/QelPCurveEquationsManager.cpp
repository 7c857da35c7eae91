#include "library/CurveKvo.m/PCurves/QelPCurveEquationsManager.h"

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"

QelPCurveEquationsManager::QelPCurveEquationsManager(QelPCurveKvo& curve)
    : QelArcCache(curve, curve.MakesArcEquationsUV()), _curve(curve) {}

void QelPCurveEquationsManager::MakeArcEquation(int arc, QelMathFunctionX* (&uv)[2]) const {
  _curve.GetArcEquationUV(arc, uv[0], uv[1]);
}

void QelPCurveEquationsManager::MakeArcBox(int arc, QelSurLimits& box) const {
  QelCrvLimits limits;
  _curve.GetInternalMaxLimits(arc, limits);
  _curve.ComputeUVBox(arc, limits.GetLow().GetLocalParam(), limits.GetHigh().GetLocalParam(), box);
}

void QelPCurveEquationsManager::MakeBox(const QelCrvLimits& limits, QelSurLimits& box) const {
  _curve.ComputeBoxUV(limits, box);
}
