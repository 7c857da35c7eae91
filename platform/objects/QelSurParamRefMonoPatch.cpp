#include "platform/objects/QelSurParamRefMonoPatch.h"

double QelSurParamRefMonoPatch::ComputeGlobalParamU(const QelParamData& position) const {
  return position.LocalValue;
}

double QelSurParamRefMonoPatch::ComputeGlobalParamV(const QelParamData& position) const {
  return position.LocalValue;
}

void QelSurParamRefMonoPatch::ComputeGlobalParams(const QelParamData& positionU, double& u,
                                                  const QelParamData& positionV, double& v) const {
  u = positionU.LocalValue;
  v = positionV.LocalValue;
}

void QelSurParamRefMonoPatch::ComputeLocalPositionU(double u0, QelParamData& position0, double u1,
                                                    QelParamData& position1, QelKvoStreamKvoImpl*) const {
  position0 = {u0, 1};
  position1 = {u1, 1};
}

void QelSurParamRefMonoPatch::ComputeLocalPositionU(double u, QelParamData& position) const {
  position = {u, 1};
}

void QelSurParamRefMonoPatch::ComputeLocalPositionV(double v0, QelParamData& position0, double v1,
                                                    QelParamData& position1, QelKvoStreamKvoImpl*) const {
  position0 = {v0, 1};
  position1 = {v1, 1};
}

void QelSurParamRefMonoPatch::ComputeLocalPositionV(double v, QelParamData& position) const {
  position = {v, 1};
}

void QelSurParamRefMonoPatch::ComputeLocalPositions(double u, QelParamData& positionU, double v,
                                                    QelParamData& positionV) const {
  positionU = {u, 1};
  positionV = {v, 1};
}

const QelSurParamReference* QelGetDefaultSurParamReference() {
  static const QelSurParamReference* const reference = new QelSurParamRefMonoPatch;
  return reference;
}
