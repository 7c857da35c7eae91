#include "platform/interfaces/QelForeignCurveBaseData.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

const QelKnotVector* QelForeignCurveBaseData::GetKnotVector() const { return nullptr; }

void QelForeignCurveBaseData::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  static_cast<const QelCurveKvo&>(GetOwner(QelCurve::TypeCode))
      .QelCurveKvo::GetInternalMaxLimits(arc, limits);
}

bool QelForeignCurveBaseData::IsClosed() const { return false; }

bool QelForeignCurveBaseData::IsInvariant(const QelMathTransformation& transformation,
                                          QelMathTransformation1D* map) const {
  return static_cast<const QelCurveKvo&>(GetOwner(QelCurve::TypeCode))
      .QelCurveBaseKvo::IsInvariant(transformation, map);
}

bool QelForeignCurveBaseData::IsConfused(const QelMathTransformation& transformation, const QelCurve* other,
                                         QelMathTransformation1D* map) const {
  return static_cast<const QelCurveKvo&>(GetOwner(QelCurve::TypeCode))
      .QelCurveBaseKvo::IsConfused_Protected(transformation, other, map);
}

const QelCrvParamReference* QelForeignCurveBaseData::GetParamReference() const {
  if (GetKnotVector()) return &_onKnots;
  return &_monoArc;
}

// The reference outlives a knot vector that the data gives up.
double QelForeignCurveBaseData::OnKnots::ComputeGlobalParam(const QelParamData& position) const {
  const QelKnotVector* const knots = _data->GetKnotVector();
  return knots ? knots->ComputeGlobalParam(position) : position.LocalValue;
}

void QelForeignCurveBaseData::OnKnots::ComputeLocalPosition(double global, QelParamData& position) const {
  position = {global, 1};
  if (const QelKnotVector* const knots = _data->GetKnotVector())
    knots->ComputeLocalPosition(global, position);
}

void QelForeignCurveBaseData::OnKnots::ComputeLocalPositions(double global1, QelParamData& position1,
                                                             double global2, QelParamData& position2) const {
  if (const QelKnotVector* const knots = _data->GetKnotVector())
    return knots->ComputeLocalPositions(global1, position1, global2, position2, QelGetDefaultTolerance());
  position1 = {global1, 1};
  position2 = {global2, 1};
}
