#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

bool QelEdgeCurveRefKvo::CheckGeometry(QelPointOnEdgeCurve*, QelPointOnEdgeCurve*, double, QelTwx_CHECKUP*,
                                       QelKvoObject*) const {
  RefuseOperation("CheckGeometry");
}

bool QelEdgeCurveRefKvo::IsContainingWithLimits(const QelCurve*, QelPointOnEdgeCurve*, QelPointOnEdgeCurve*,
                                                QelPointOnEdgeCurve*, QelPointOnEdgeCurve*) const {
  RefuseOperation("IsContainingWithLimits");
}
