#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

QelCurve* QelEdgeCurveRefKvo::Simplify(QelSurface*, QelSurface*, QelMathFunctionX*&) const {
  RefuseOperation("Simplify");
}
