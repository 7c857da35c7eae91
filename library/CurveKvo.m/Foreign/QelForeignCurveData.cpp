#include "platform/interfaces/QelForeignCurveData.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Curves/QelCurveSamples.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"

namespace {

const QelCurveKvo& AsCurve(const QelKvoObject& owner) { return static_cast<const QelCurveKvo&>(owner); }

}  // namespace

void QelForeignCurveData::Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                               QelCrvEvalResult& result) const {
  result.SetNumberOfPoints(count);
  result.SetCommand(command);
  QelForEachSample(AsCurve(GetOwner(QelIForeignCurve::TypeCode)), limits, count,
                   [&](int i, const QelCrvParam& param) {
                     QelCrvEvalLocal local;
                     Eval(param, command, local);
                     if (auto* const points = result.GetPoints()) points->GetPoints()[i] = local.GetPoint();
                     if (auto* const d1 = result.GetFirstDeriv()) d1->GetVectors()[i] = local.GetFirstDeriv();
                     if (auto* const d2 = result.GetSecondDeriv())
                       d2->GetVectors()[i] = local.GetSecondDeriv();
                     if (auto* const d3 = result.GetThirdDeriv()) d3->GetVectors()[i] = local.GetThirdDeriv();
                   });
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
