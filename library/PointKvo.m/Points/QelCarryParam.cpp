#include "library/PointKvo.m/Points/QelCarryParam.h"

#include "platform/mathematics/QelMathTransformation1D.h"

QelCrvParam QelCarryParam(const QelCrvParam& param, const QelCrvParamReference* reference,
                          const QelMathTransformation1D* map) {
  const double value = param.GetParam();
  if (map && !map->IsIdentity()) return {map->Apply(value), reference};
  const QelCrvParam same(param.GetLocalParam(), param.GetArcNumber(), reference);
  return same.GetParam() == value ? same : QelCrvParam(value, reference);
}
