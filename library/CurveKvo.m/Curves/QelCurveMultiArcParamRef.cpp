/*
 * Converts between global parameters and local positions through the owner's knot vector, which is
 * asked for anew in each call.
 */
#include "library/CurveKvo.m/Curves/QelCurveMultiArcParamRef.h"

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/objects/QelKnotVector.h"

double QelCurveMultiArcParamRef::ComputeGlobalParam(const QelParamData& position) const {
  const QelKnotVector* const knots = _owner->GetKnotVector();
  // Without knots the arc number is ignored: a local value of 2.5 is 2.5 globally.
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
  if (const QelKnotVector* const knots = _owner->GetKnotVector())
    return knots->ComputeLocalPositions(global1, position1, global2, position2, _owner->GetToleranceObject());
  // Without knots the curve is a single arc, numbered 1, whose local values are the global ones.
  position1 = {global1, 1};
  position2 = {global2, 1};
}
