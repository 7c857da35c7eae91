#include "platform/interfaces/QelEdgeCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/objects/QelCrvParam.h"

const QelCurve* QelEdgeCurve::Next(const QelCurve* previous) const {
  QelUnavailable("QelEdgeCurve::Next", previous);
}

const QelCurve* QelEdgeCurve::NextThru(const QelCurve* previous) const {
  QelUnavailable("QelEdgeCurve::NextThru", previous);
}

const QelPCurve* QelEdgeCurve::NextOnSupport(const QelCurve* previous, const QelSurface* support) const {
  QelUnavailable("QelEdgeCurve::NextOnSupport", previous, support);
}

void QelEdgeCurve::GetEquivalentParam(int n, const QelCurve* const curves[], const QelCrvParam params[],
                                      QelCrvParam& result) const {
  QelUnavailable("QelEdgeCurve::GetEquivalentParam", n, curves, params, result);
}

int QelEdgeCurve::Compare(int n, const QelCurve* const curves[], const QelCrvParam params[],
                          QelCrvParam& result, double* length) const {
  QelUnavailable("QelEdgeCurve::Compare", n, curves, params, result, length);
}

QelCrvParam QelEdgeCurve::GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                             const QelCurve* to, short mode) const {
  QelCrvParam result;
  GetEquivalentPoint(param, from, to, result, mode);
  return result;
}

void QelEdgeCurve::GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                                      QelCrvParam& result, short mode) const {
  QelUnavailable("QelEdgeCurve::GetEquivalentPoint", param, from, to, result, mode);
}

long QelEdgeCurve::GetApproximateEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                                 const QelCurve* to, const double& tolerance,
                                                 QelCrvParam& result) const {
  QelUnavailable("QelEdgeCurve::GetApproximateEquivalentPoint", param, from, to, tolerance, result);
}

short QelEdgeCurve::GetRelativeOrientation(const QelCurve* component) const {
  QelUnavailable("QelEdgeCurve::GetRelativeOrientation", component);
}

double QelEdgeCurve::GetMaxGap() const { QelUnavailable("QelEdgeCurve::GetMaxGap"); }

double QelEdgeCurve::ComputeMaxGap() { QelUnavailable("QelEdgeCurve::ComputeMaxGap"); }

QelCurve* QelEdgeCurve::GetRefCurve() const { QelUnavailable("QelEdgeCurve::GetRefCurve"); }

short QelEdgeCurve::GetSharpness(const QelPCurve* first, const QelPCurve* second, short* continuity,
                                 short* convexity) const {
  QelUnavailable("QelEdgeCurve::GetSharpness", first, second, continuity, convexity);
}

void QelEdgeCurve::SetSharpness(const QelPCurve* first, const QelPCurve* second, short continuity,
                                short convexity) {
  QelUnavailable("QelEdgeCurve::SetSharpness", first, second, continuity, convexity);
}

QelMathFunctionX* QelEdgeCurve::GetParamMap(const QelCurve* from, const QelCurve* to, unsigned char flag,
                                            const double* values) const {
  QelUnavailable("QelEdgeCurve::GetParamMap", from, to, flag, values);
}

bool QelEdgeCurve::CheckGeometry(QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end, double gap,
                                 QelTwx_CHECKUP* report) const {
  QelUnavailable("QelEdgeCurve::CheckGeometry", start, end, gap, report);
}

bool QelEdgeCurve::IsContainingWithLimits(const QelCurve* curve, QelPointOnEdgeCurve* start,
                                          QelPointOnEdgeCurve* end, QelPointOnEdgeCurve* curveStart,
                                          QelPointOnEdgeCurve* curveEnd) const {
  QelUnavailable("QelEdgeCurve::IsContainingWithLimits", curve, start, end, curveStart, curveEnd);
}

QelCurve* QelEdgeCurve::Simplify(QelSurface* first, QelSurface* second, QelMathFunctionX*& mapping) const {
  QelUnavailable("QelEdgeCurve::Simplify", first, second, mapping);
}

QelMapX* QelEdgeCurve::GetMapX(const QelCurve* first, const QelCurve* second) const {
  QelUnavailable("QelEdgeCurve::GetMapX", first, second);
}

QelMapX* QelEdgeCurve::GetMapX(const QelCurve* component) const {
  QelUnavailable("QelEdgeCurve::GetMapX", component);
}

void QelEdgeCurve::SetMapX(const QelMapX* map) { QelUnavailable("QelEdgeCurve::SetMapX", map); }

void QelEdgeCurve::UpdateMapX() { QelUnavailable("QelEdgeCurve::UpdateMapX"); }
