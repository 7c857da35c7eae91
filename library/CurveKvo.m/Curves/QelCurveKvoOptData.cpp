#include "library/CurveKvo.m/Curves/QelCurveKvoOptData.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"

QelCurveEquation QelCurveKvoOptData::MakeArcEquation(int arc) const { return _curve.GetArcEquation(arc); }

void QelCurveKvoOptData::MakeArcBox(int arc, QelMathBox& box) const { _curve.GetArcMaxBox(arc, box); }

void QelCurveKvoOptData::MakeBox(const QelCrvLimits& limits, QelMathBox& box) const {
  _curve.ComputeBox(limits, box);
}
