#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

QelKvoDynObject* QelEdgeCurveRefKvo::CreateDynObject() { return QelCurveBaseKvo::CreateDynObject(); }

short QelEdgeCurveRefKvo::DynObjectIsUseless() const { return QelCurveBaseKvo::DynObjectIsUseless(); }

QelSharpnessKvoData* QelEdgeCurveRefKvo::GetSharpnessKvoData(int*) const {
  RefuseOperation("GetSharpnessKvoData");
}

void QelEdgeCurveRefKvo::SetSharpnessKvoData(QelSharpnessKvoData*) { RefuseOperation("SetSharpnessKvoData"); }

short QelEdgeCurveRefKvo::GetSharpness(const QelPCurve*, const QelPCurve*, short*, short*) const {
  RefuseOperation("GetSharpness");
}

void QelEdgeCurveRefKvo::SetSharpness(const QelPCurve*, const QelPCurve*, short, short) {
  RefuseOperation("SetSharpness");
}
