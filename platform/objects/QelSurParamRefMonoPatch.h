#pragma once

#include "platform/objects/QelSurParamReference.h"

// The reference of a surface with one patch, numbered (1, 1).
class QEL_EXPORT QelSurParamRefMonoPatch final : public QelSurParamReference {
 public:
  int IsMonoPatch() const override { return 1; }
  double ComputeGlobalParamU(const QelParamData& position) const override;
  double ComputeGlobalParamV(const QelParamData& position) const override;
  void ComputeGlobalParams(const QelParamData& positionU, double& u, const QelParamData& positionV,
                           double& v) const override;
  void ComputeLocalPositionU(double u0, QelParamData& position0, double u1, QelParamData& position1,
                             QelKvoStreamKvoImpl* stream) const override;
  void ComputeLocalPositionU(double u, QelParamData& position) const override;
  void ComputeLocalPositionV(double v0, QelParamData& position0, double v1, QelParamData& position1,
                             QelKvoStreamKvoImpl* stream) const override;
  void ComputeLocalPositionV(double v, QelParamData& position) const override;
  void ComputeLocalPositions(double u, QelParamData& positionU, double v,
                             QelParamData& positionV) const override;
};

// One reference for the whole process, never destroyed: for surfaces that embed none.
QEL_EXPORT const QelSurParamReference* QelGetDefaultSurParamReference();
