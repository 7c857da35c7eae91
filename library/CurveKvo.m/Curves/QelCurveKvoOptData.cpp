#include "library/CurveKvo.m/Curves/QelCurveKvoOptData.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"

void QelCurveKvoOptData::MakeArcEquation(int arc, QelMathFunctionX* (&xyz)[3]) const {
  _curve.GetArcEquation(arc, xyz[0], xyz[1], xyz[2]);
}

void QelCurveKvoOptData::MakeArcBox(int arc, QelMathBox& box) const { _curve.GetArcMaxBox(arc, box); }

void QelCurveKvoOptData::MakeBox(const QelCrvLimits& limits, QelMathBox& box) const {
  _curve.ComputeBox(limits, box);
}
