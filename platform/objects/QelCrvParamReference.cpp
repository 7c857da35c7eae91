/*
 * Builds the other operations from the two pure virtual conversions, so a reference that defines
 * only those is complete.
 */
#include "platform/objects/QelCrvParamReference.h"

void QelCrvParamReference::ComputeLocalPositions(double global1, QelParamData& position1, double global2,
                                                 QelParamData& position2) const {
  // Each end is placed without regard to the other; a reference that must keep both on one arc
  // overrides this.
  ComputeLocalPosition(global1, position1);
  ComputeLocalPosition(global2, position2);
}

void QelCrvParamReference::AddGlobalToLocal(double delta, QelParamData& position) const {
  // The sum is formed globally, so the position can change arcs: local 3 on an arc that starts at
  // 10, plus 4, becomes the place of 17.
  ComputeLocalPosition(ComputeGlobalParam(position) + delta, position);
}

double QelCrvParamReference::SubstractLocalParam(const QelParamData& a, const QelParamData& b) const {
  return ComputeGlobalParam(a) - ComputeGlobalParam(b);
}

void QelCrvParamReference::ConvertGlobalToLocal(double global, QelParamData& position, int /*mode*/) const {
  ComputeLocalPosition(global, position);
}

double QelCrvParamReference::ConvertLocalToGlobal(const QelParamData& position, int /*mode*/) const {
  return ComputeGlobalParam(position);
}
