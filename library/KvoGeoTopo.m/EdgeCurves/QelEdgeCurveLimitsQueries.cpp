#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

unsigned QelEdgeCurveRefKvo::QueryLimitsManagement(QelCrvLimits* limits) const {
  return QelCurveBaseKvo::QueryLimitsManagement(limits);
}

void QelEdgeCurveRefKvo::DoLimitsRequest(QelKvoLimitsRequest request, QelKvoQueryManager& manager) {
  QelCurveBaseKvo::DoLimitsRequest(request, manager);
}

void QelEdgeCurveRefKvo::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                                        QelKvoQueryManager& manager) {
  QelCurveBaseKvo::PropagateQuery(from, limits, manager);
}
