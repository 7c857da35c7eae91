#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelParamOn.h"

QEL_KVO_CLASS_ENTRY(QelIForeignCurve, QelForeignCurveKvo)

void QelForeignCurveKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  QelCrvEvalLocal local;
  _data.Get().Eval(QelParamOn(*this, param), QelCrvEvalCommand::UpToOrder(order), local);
  std::copy_n(local.GetOrders(), order + 1, out);
}

void QelForeignCurveKvo::EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points,
                                     QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  const int command =
      (points ? QelCrvEvalCommand::EvalPoint : 0) | (d1 ? QelCrvEvalCommand::EvalFirstDerivative : 0) |
      (d2 ? QelCrvEvalCommand::EvalSecondDerivative : 0) | (d3 ? QelCrvEvalCommand::EvalThirdDerivative : 0);
  QelCrvEvalResult result;
  _data.Get().Eval(limits, count, command, result);
  if (points) std::copy_n(result.GetPoints()->GetPoints(), count, points);
  if (d1) std::copy_n(result.GetFirstDeriv()->GetVectors(), count, d1);
  if (d2) std::copy_n(result.GetSecondDeriv()->GetVectors(), count, d2);
  if (d3) std::copy_n(result.GetThirdDeriv()->GetVectors(), count, d3);
}

namespace {

// A line or a circle takes over the parameters of the curve on it, which counts in units of its own.
void TakeParams(const QelForeignCurveKvo& curve, const QelCrvLimits& limits, QelMathLine& line) {
  const auto [low, high] = limits.GetExtremities();
  double start, end;
  line.Project(curve.EvalPoint(limits.GetLow()), &start);
  line.Project(curve.EvalPoint(limits.GetHigh()), &end);
  const double speed = (end - start) / (high - low);
  line = QelMathLine(line.EvalPoint(start - speed * low), speed * line.GetDirection());
}

void TakeParams(const QelForeignCurveKvo& curve, const QelCrvLimits& limits, QelMathCircle& circle) {
  QelCrvParam middle;
  middle.SetParam(0.5, limits);
  const double t = middle.GetParam();
  circle.RunAlong(t, curve.EvalPoint(middle), curve.EvalFirstDeriv(middle));
  const auto findAngle = [&](const QelCrvParam& end) {
    double onCircle = end.GetParam();
    const double expected = circle.ConvertParamToAngle(onCircle);
    circle.Project(curve.EvalPoint(end), onCircle);
    const QelMathTurns turns({0, Qel2PI});
    const double angle = turns.MoveNear(expected, circle.ConvertParamToAngle(onCircle));
    if (std::abs(angle - expected) <= curve.GetToleranceObject().GetAngular()) return angle;
    // The speed in the middle doesn't lead there: the arc runs unevenly, and has one turn at most.
    return turns.MoveNear(circle.ConvertParamToAngle(t) + std::copysign(QelPI, end.GetParam() - t), angle);
  };
  const double start = findAngle(limits.GetLow()), end = findAngle(limits.GetHigh());
  const auto [low, high] = limits.GetExtremities();
  circle.SetScale((end - start) / (high - low));
  circle.SetShift(start - circle.GetScale() * low);
}

}  // namespace

QelMathCurve* QelForeignCurveKvo::GetMathCurve() const {
  std::unique_ptr<QelMathCurve> curve(_data.Get().GetMathCurve());
  const QelCrvLimits limits = GetLimits();
  const auto [low, high] = limits.GetExtremities();
  if (!curve || low == high) return curve.release();
  if (curve->IsATypeOf(QelMathLine::TypeCode)) TakeParams(*this, limits, static_cast<QelMathLine&>(*curve));
  if (curve->IsATypeOf(QelMathCircle::TypeCode))
    TakeParams(*this, limits, static_cast<QelMathCircle&>(*curve));
  return curve.release();
}

// --- Copies and motions

QelIKvoObject* QelForeignCurveKvo::Clone(QelCloneManager& manager) const {
  const QelForeignDataOwner<QelForeignCurveData> data(_data.Get().Clone(manager));
  QelIKvoObject* const copy = data ? CreateOfSameType(manager.GetFactory()) : nullptr;
  QelKvoObject* const object = GetImplKvo(copy);
  if (!object) return QelNoObject();
  static_cast<QelForeignCurveKvo*>(object)->SetData(data.get());
  return copy;
}

void QelForeignCurveKvo::Move3D(QelTransfoManager& manager) {
  _data.Get().Move3D(manager);
  QelScaledParams(manager).Record(manager, GetInterface());
  DefinitionHasChanged();
}

// --- Comparison and dump

bool QelForeignCurveKvo::CompareDefinition(const QelCurveKvo&, QelCompareContext&,
                                           QelCompareResult& result) const {
  return result.SetOutcome(QelCompareNotComparable);
}

void QelForeignCurveKvo::Dump(QelKvoOutput& output) const {
  output << " Foreign Curve  : " << GetTag();
  const QelForeignCurveData* const data = _data.Find();
  if (data && !output.IsDedicatedToPersistentData()) data->Dump(output);
}
