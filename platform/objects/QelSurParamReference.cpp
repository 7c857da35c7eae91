/*
 * Gives the derived conversions of a reference, built on the pure virtual ones of the concrete
 * class. Shifts and differences go by way of global values, as local values on different patches
 * can't be compared directly.
 */
#include "platform/objects/QelSurParamReference.h"

void QelSurParamReference::AddGlobalToLocalU(double delta, QelParamData& position) const {
  // The old position is turned into a global value before the new one is written over it, possibly
  // on another patch.
  ComputeLocalPositionU(ComputeGlobalParamU(position) + delta, position);
}

void QelSurParamReference::AddGlobalToLocalV(double delta, QelParamData& position) const {
  ComputeLocalPositionV(ComputeGlobalParamV(position) + delta, position);
}

double QelSurParamReference::SubstractLocalParamU(const QelParamData& a, const QelParamData& b) const {
  return ComputeGlobalParamU(a) - ComputeGlobalParamU(b);
}

double QelSurParamReference::SubstractLocalParamV(const QelParamData& a, const QelParamData& b) const {
  return ComputeGlobalParamV(a) - ComputeGlobalParamV(b);
}

void QelSurParamReference::ConvertGlobalToLocal(double u, QelParamData& positionU, double v,
                                                QelParamData& positionV, int /*mode*/) const {
  ComputeLocalPositions(u, positionU, v, positionV);
}

void QelSurParamReference::ConvertLocalToGlobal(const QelParamData& positionU, double& u,
                                                const QelParamData& positionV, double& v,
                                                int /*mode*/) const {
  ComputeGlobalParams(positionU, u, positionV, v);
}
