#include "library/CurveKvo.m/Curves/QelCurveKvoOptData.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/interfaces/QelUnavailable.h"

struct QelCurveKvoOptData::Arc {
  QelMathFunctionX* functions[3] = {};
  QelMathBox box;
};

QelCurveKvoOptData::QelCurveKvoOptData(const QelCurveKvo& owner) : _owner(owner) {}

QelCurveKvoOptData::~QelCurveKvoOptData() = default;

void QelCurveKvoOptData::GetArcEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                        const QelMathFunctionX*& z) {
  QelUnavailable("QelCurve::GetEquation", arc, x, y, z);
}

void QelCurveKvoOptData::GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                           const QelMathFunctionX*& z) {
  QelUnavailable("QelCurve::GetGlobalEquation", x, y, z);
}

void QelCurveKvoOptData::GetArcBox(int arc, QelMathBox& box) {
  QelUnavailable("QelCurve::GetInternalMaxBoundingBox", arc, box);
}

void QelCurveKvoOptData::GetGlobalBox(QelMathBox& box) { QelUnavailable("QelCurve::GetBoundingBox", box); }

void QelCurveKvoOptData::UpdateArcRange() {}

void QelCurveKvoOptData::ReleaseBoxes() {}

void QelCurveKvoOptData::ReleaseEquations() {}
