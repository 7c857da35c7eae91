#include "library/PointKvo.m/Points/QelCarryParam.h"

#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCurveSource.h"

QelCrvParam QelOnCurve(const QelCrvParam& place, const QelCurveSource& curve) {
  return {place.GetLocalParam(), place.GetArcNumber(), curve.GetParamReference()};
}

QelMathPoint QelEvalPlace(const QelCurveSource& curve, const QelCrvParam& place) {
  QelMathPoint point;
  curve.Eval(QelOnCurve(place, curve), QelCrvEvalCommand::EvalPoint, &point, nullptr, nullptr, nullptr);
  return point;
}

QelCrvParam QelCarryParam(const QelCrvParam& param, const QelCrvParamReference* reference,
                          const QelMathTransformation1D* map) {
  const double value = param.GetParam();
  if (map && !map->IsIdentity()) return {map->Apply(value), reference};
  const QelCrvParam same(param.GetLocalParam(), param.GetArcNumber(), reference);
  return same.GetParam() == value ? same : QelCrvParam(value, reference);
}
