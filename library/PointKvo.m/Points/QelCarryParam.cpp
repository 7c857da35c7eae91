/*
 * Brings curve parameters, each a local value with an arc number, onto a curve or over to another
 * reference. QelOnCurve does this for a stored place, QelGivenOnCurve for what a caller passes in,
 * and QelCarryParam works from references alone.
 */
#include "library/PointKvo.m/Points/QelCarryParam.h"

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParamOn.h"

QelCrvParam QelOnCurve(const QelCrvParam& place, const QelCurveSource& curve) {
  const int arc = place.GetArcNumber();
  const QelKnotVector* const knots = static_cast<const QelCurveBaseKvo&>(curve).GetKnotVector();
  if (!knots || knots->FindArc(arc) >= 0) [[likely]]
    return {place.GetLocalParam(), arc, curve.GetParamReference()};
  QelCrvLimits left;
  curve.GetMaxLimits(left);
  // With arcs 2 to 4 left, arc 1 gives the low end and arc 5 the high end.
  return arc < left.GetLow().GetArcNumber() ? left.GetLow() : left.GetHigh();
}

QelCrvParam QelGivenOnCurve(const QelCrvParam& param, const QelCurveSource& curve) {
  const QelCrvParam given = param.GetArcNumber() == 1 ? QelParamOn(curve, param) : param;
  return {given.GetLocalParam(), given.GetArcNumber(), curve.GetParamReference()};
}

QelMathPoint QelEvalOn(const QelCurveSource& curve, const QelCrvParam& param) {
  QelMathPoint point;
  curve.Eval(param, QelCrvEvalCommand::EvalPoint, &point, nullptr, nullptr, nullptr);
  return point;
}

QelCrvParam QelCarryParam(const QelCrvParam& param, const QelCrvParamReference* reference,
                          const QelMathTransformation1D* map) {
  const double value = param.GetParam();
  if (map && !map->IsIdentity()) return {map->Apply(value), reference};
  const QelCrvParam same(param.GetLocalParam(), param.GetArcNumber(), reference);
  // The comparison is exact: if the arcs start elsewhere under the new reference, the global value
  // decides instead.
  return same.GetParam() == value ? same : QelCrvParam(value, reference);
}
