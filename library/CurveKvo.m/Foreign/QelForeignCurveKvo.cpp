#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"

#include <algorithm>

#include "library/Shared.m/QelGeometryClass.h"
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
