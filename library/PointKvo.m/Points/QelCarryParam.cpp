#include "library/PointKvo.m/Points/QelCarryParam.h"

#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelParamOn.h"

QelCrvParam QelOnCurve(const QelCrvParam& place, const QelCurveSource& curve) {
  return {place.GetLocalParam(), place.GetArcNumber(), curve.GetParamReference()};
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
  return same.GetParam() == value ? same : QelCrvParam(value, reference);
}
