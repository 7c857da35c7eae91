#include "library/CurveKvo.m/Curves/QelCurveMultiArcParamRef.h"

#include <cmath>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

double QelCurveMultiArcParamRef::ComputeGlobalParam(const QelParamData& position) const {
  const QelKnotVector* const knots = _owner->GetKnotVector();
  return knots ? knots->ComputeGlobalParam(position) : position.LocalValue;
}

void QelCurveMultiArcParamRef::ComputeLocalPosition(double global, QelParamData& position) const {
  if (const QelKnotVector* const knots = _owner->GetKnotVector()) {
    knots->ComputeLocalPosition(global, position);
  } else {
    position = {global, 1};
  }
}

void QelCurveMultiArcParamRef::ComputeLocalPositions(double global1, QelParamData& position1, double global2,
                                                     QelParamData& position2) const {
  ComputeLocalPosition(global1, position1);
  ComputeLocalPosition(global2, position2);
  const QelKnotVector* const knots = _owner->GetKnotVector();
  if (!knots || position1.ArcNumber >= position2.ArcNumber) return;
  const QelTolerance& tolerance = _owner->GetToleranceObject();
  const auto margin = [&](double global) {
    return (std::abs(global) + tolerance.GetScale()) * tolerance.GetNumerical();
  };
  double start, end;
  knots->GetInternalExtremities(position1.ArcNumber, start, end);
  if (std::abs(position1.LocalValue - end) < margin(global1)) position1 = {0.0, position1.ArcNumber + 1};
  if (position1.ArcNumber < position2.ArcNumber && std::abs(position2.LocalValue) < margin(global2)) {
    knots->GetInternalExtremities(position2.ArcNumber - 1, start, end);
    position2 = {end, position2.ArcNumber - 1};
  }
}
