/*
 * Passes calls on edge curves to the implementation object. Calls that change the table, which are
 * SetMapX, UpdateMapX and ComputeMaxGap, go to the object that GetTableOwner returns. For a
 * contact curve that is the edge curve it holds, so the change reaches whoever else uses that
 * curve.
 */
#include "platform/interfaces/QelEdgeCurve.h"

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "platform/objects/QelCrvParam.h"

const QelCurve* QelEdgeCurve::Next(const QelCurve* previous) const {
  return Impl<QelEdgeCurveRefKvo>().GetTable().Next(previous);
}

const QelCurve* QelEdgeCurve::NextThru(const QelCurve* previous) const {
  return Impl<QelEdgeCurveRefKvo>().GetTable().NextThru(previous);
}

const QelPCurve* QelEdgeCurve::NextOnSupport(const QelCurve* previous, const QelSurface* support) const {
  return Impl<QelEdgeCurveRefKvo>().GetTable().NextOnSupport(previous, support);
}

void QelEdgeCurve::GetEquivalentParam(int n, const QelCurve* const curves[], const QelCrvParam params[],
                                      QelCrvParam& result) const {
  Impl<QelEdgeCurveRefKvo>().GetEquivalentParam(n, curves, params, result);
}

int QelEdgeCurve::Compare(int n, const QelCurve* const curves[], const QelCrvParam params[],
                          QelCrvParam& result, double* length) const {
  return Impl<QelEdgeCurveRefKvo>().Compare(n, curves, params, result, length);
}

QelCrvParam QelEdgeCurve::GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                             const QelCurve* to, short mode) const {
  QelCrvParam result;
  // Goes through the overload with an output parameter, so both forms give the same point.
  GetEquivalentPoint(param, from, to, result, mode);
  return result;
}

void QelEdgeCurve::GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                                      QelCrvParam& result, short mode) const {
  Impl<QelEdgeCurveRefKvo>().GetEquivalentPoint(param, from, to, result, mode);
}

long QelEdgeCurve::GetApproximateEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                                 const QelCurve* to, const double& tolerance,
                                                 QelCrvParam& result) const {
  constexpr long unknownCurve = 0x80004005;
  // Carry only tells whether it succeeded, so a failure of whatever kind becomes the one error
  // code. The tolerance goes along as a list with one entry.
  return Impl<QelEdgeCurveRefKvo>().Carry(param, from, to, result, {1, &tolerance}) ? 0 : unknownCurve;
}

short QelEdgeCurve::GetRelativeOrientation(const QelCurve* component) const {
  return Impl<QelEdgeCurveRefKvo>().GetRelativeOrientation(component);
}

double QelEdgeCurve::GetMaxGap() const { return Impl<QelEdgeCurveRefKvo>().GetMaxGap(); }

// Unlike GetMaxGap this isn't const: it measures the maps again, stores the result and can make
// edges around this one forget their gaps.
double QelEdgeCurve::ComputeMaxGap() { return Impl<QelEdgeCurveRefKvo>().GetTableOwner().ComputeMaxGap(); }

QelCurve* QelEdgeCurve::GetRefCurve() const { return Impl<QelEdgeCurveRefKvo>().GetRefCurve(); }

short QelEdgeCurve::GetSharpness(const QelPCurve* first, const QelPCurve* second, short* continuity,
                                 short* convexity) const {
  return Impl<QelEdgeCurveRefKvo>().GetSharpness(first, second, continuity, convexity);
}

void QelEdgeCurve::SetSharpness(const QelPCurve* first, const QelPCurve* second, short continuity,
                                short convexity) {
  Impl<QelEdgeCurveRefKvo>().SetSharpness(first, second, continuity, convexity);
}

QelMathFunctionX* QelEdgeCurve::GetParamMap(const QelCurve* from, const QelCurve* to, unsigned char flag,
                                            const double* values) const {
  // The map from GetMapX belongs to this call and is deleted at its end. Only the function made
  // from it goes to the caller, or null when there is no map.
  const std::unique_ptr<const QelMapX> map(GetMapX(from, to));
  return map ? map->CreateFunctionX(1, flag, values) : nullptr;
}

bool QelEdgeCurve::CheckGeometry(QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end, double gap,
                                 QelTwx_CHECKUP* report) const {
  // Without an object to report on, findings are told of the edge curve itself.
  return Impl<QelEdgeCurveRefKvo>().CheckGeometry(start, end, gap, report, nullptr);
}

bool QelEdgeCurve::IsContainingWithLimits(const QelCurve* curve, QelPointOnEdgeCurve* start,
                                          QelPointOnEdgeCurve* end, QelPointOnEdgeCurve* curveStart,
                                          QelPointOnEdgeCurve* curveEnd) const {
  return Impl<QelEdgeCurveRefKvo>().IsContainingWithLimits(curve, start, end, curveStart, curveEnd);
}

QelCurve* QelEdgeCurve::Simplify(QelSurface* first, QelSurface* second, QelMathFunctionX*& mapping) const {
  return Impl<QelEdgeCurveRefKvo>().Simplify(first, second, mapping);
}

QelMapX* QelEdgeCurve::GetMapX(const QelCurve* first, const QelCurve* second) const {
  return Impl<QelEdgeCurveRefKvo>().GetMapX(first, second);
}

QelMapX* QelEdgeCurve::GetMapX(const QelCurve* component) const {
  return Impl<QelEdgeCurveRefKvo>().GetTable().GetMapX(component);
}

void QelEdgeCurve::SetMapX(const QelMapX* map) {
  // The zero stands for no gap given. The first map of an empty edge has its gap measured in
  // Define, and a later one gets the gap measured over the whole list.
  Impl<QelEdgeCurveRefKvo>().GetTableOwner().SetMapX(map, 0.0);
}

// Cuts the limits of the maps, and those of the edge if need be, to what the curves still cover.
void QelEdgeCurve::UpdateMapX() { Impl<QelEdgeCurveRefKvo>().GetTableOwner().UpdateMapX(); }
