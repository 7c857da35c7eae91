#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "platform/objects/QelKvoLinkList.h"

// --- Copies and motions

bool QelEdgeCurveRefKvo::CopyFrom(const QelKvoObject&, QelCloneManager&) { RefuseOperation("Clone"); }

void QelEdgeCurveRefKvo::Move3D(QelTransfoManager&) { RefuseOperation("Move3D"); }

QelGeometry* QelEdgeCurveRefKvo::CloneAndMove3D(QelTransfoManager&) const {
  RefuseOperation("CloneAndMove3D");
}

QelKvoAttrReframeDesignLimits* QelEdgeCurveRefKvo::ReframeDesignLimits(const double&,
                                                                       const QelCloneManager*) {
  RefuseOperation("ReframeDesignLimits");
}

// --- Links and check-up

void QelEdgeCurveRefKvo::ListLinks(const QelKvoLinkList& list) const {
  for (int i = 0; i < GetNbCurves(); ++i)
    list.Add(GetICurve(i), i == 0 ? QelNeeded::Referred : QelNeeded::FromOutside, "Component Curve");
}

void QelEdgeCurveRefKvo::CheckUp(QelTwx_CHECKUP* report) { QelCurveBaseKvo::CheckUp(report); }

void QelEdgeCurveRefKvo::CheckLoaded() const {
  if (_maps.empty() || !_reference.Get()) RefuseRecord();
}

// --- Dump

std::size_t QelEdgeCurveRefKvo::GetDynamicMemoryBytes() const {
  return QelCurveBaseKvo::GetDynamicMemoryBytes();
}

void QelEdgeCurveRefKvo::Dump(QelKvoOutput&) const { RefuseOperation("Dump"); }

void QelEdgeCurveRefKvo::DeepDump(QelKvoOutput&, short) const { RefuseOperation("DeepDump"); }
