/*
 * Answers questions about a p-curve by passing them to the foreign data it holds: places and
 * derivatives, copies, and motions of the parameter plane. Set checks both arguments before it
 * stores either, then takes the data, subscribes to the support and reports the change. Where the
 * data isn't asked, the answer is fixed, as for the resolution and comparisons.
 */
#include "library/CurveKvo.m/PForeign/QelForeignPCurveKvo.h"

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelParamOn.h"

QEL_KVO_CLASS_ENTRY(QelIForeignPCurve, QelForeignPCurveKvo)

void QelForeignPCurveKvo::Set(QelForeignPCurveData* data, QelSurface* support) {
  QelCheckPointer(data, "Foreign data");
  QelSurface* const own = CheckSurfacePointer(support);
  _data.Set(data);
  SubscribeToSupport(own);
  DefinitionHasChanged();
}

double QelForeignPCurveKvo::GetParamResolution(const QelCrvLimits&) const {
  return GetToleranceObject().GetNumerical();
}

void QelForeignPCurveKvo::EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const {
  QelSurParam point;
  // Null tells the data which derivatives nobody wants: order 2 passes out + 1, out + 2 and null.
  // The caller provides order + 1 places.
  _data.Get().EvalUV(QelParamOn(*this, param), QelCrvEvalCommand::UpToOrder(order), &point,
                     order >= 1 ? out + 1 : nullptr, order >= 2 ? out + 2 : nullptr,
                     order >= 3 ? out + 3 : nullptr);
  const auto [u, v] = point.GetParams();
  out[0] = {u, v};
}

// --- Copies and motions

bool QelForeignPCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& curve = static_cast<const QelForeignPCurveKvo&>(source);
  // The clone is made first and held by a local owner, so _data stays as it was if the clone or
  // the base copy fails.
  const QelForeignDataOwner<QelForeignPCurveData> data(curve._data.Get().Clone(manager));
  if (!data || !QelPCurveKvo::CopyFrom(source, manager)) return false;
  _data.Set(data.get());
  return true;
}

QelMathTransformation1D QelForeignPCurveKvo::TransformDefinitionUV(
    const QelMathTransformation2D& transformation, double) {
  QelMathTransformation1D map;
  // The growth goes unused: the data itself reports how its parameters change.
  _data.Get().ApplyTransformation2D(transformation, &map);
  return map;
}

// --- Comparison and dump

bool QelForeignPCurveKvo::CompareDefinitionUV(const QelPCurveKvo&, QelCompareContext&,
                                              QelCompareResult& result) const {
  return result.SetOutcome(QelCompareNotComparable);
}

void QelForeignPCurveKvo::Dump(QelKvoOutput& output) const {
  output << " Foreign PCurve  : " << GetTag();
  // Find instead of Get, so that a curve without data can still be dumped.
  const QelForeignPCurveData* const data = _data.Find();
  if (data && !output.IsDedicatedToPersistentData()) data->Dump(output);
}
