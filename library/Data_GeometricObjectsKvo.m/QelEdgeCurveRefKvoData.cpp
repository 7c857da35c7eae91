#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

int QelEdgeCurveRefKvo::_IsStreamable(int version, unsigned char& exact) const {
  return QelCurveBaseKvo::_IsStreamable(version, exact);
}

void QelEdgeCurveRefKvo::Exchange(QelKvoStreamImpl&) { RefuseOperation("Exchange"); }

void QelEdgeCurveRefKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl*,
                                                                    QelListPtrQelIKvoObject&,
                                                                    LimitCompactInfo&) {
  RefuseOperation("SpecificUnstreamLimitsForIncrementalStream");
}
