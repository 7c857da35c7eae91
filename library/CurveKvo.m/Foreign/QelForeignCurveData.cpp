#include "platform/interfaces/QelForeignCurveData.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/interfaces/QelIForeignCurve.h"

namespace {

const QelCurveKvo& AsCurve(const QelKvoObject& owner) { return static_cast<const QelCurveKvo&>(owner); }

}  // namespace

void QelForeignCurveData::Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                               QelCrvEvalResult& result) const {
  AsCurve(GetOwner(QelIForeignCurve::TypeCode)).QelCurveBaseKvo::Eval(limits, count, command, result);
}

QelMathCurve* QelForeignCurveData::GetMathCurve() const { return nullptr; }

bool QelForeignCurveData::HasMathCurve() const { return false; }

QelSolutionDiagnostic QelForeignCurveData::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                                    const QelCrvLimits& limits) const {
  return AsCurve(GetOwner(QelIForeignCurve::TypeCode)).QelCurveKvo::GetParam(point, param, limits);
}

QelSolutionDiagnostic QelForeignCurveData::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  return AsCurve(GetOwner(QelIForeignCurve::TypeCode)).QelCurveKvo::GetParam(point, param);
}
