#pragma once

#include "platform/objects/QelSurParamReference.h"

class QelKnotVector;
class QelSurfaceKvo;

// The parameter reference of a surface whose patches lie between knots. The surface embeds it. A direction
// without knots has one arc, on which local and global values are the same.
//
// The ends of a range are kept off the wrong side of a knot: a range never starts at the very end of an arc,
// nor ends at the very start of one.
class QEL_EXPORT QelSurfaceKvoParamReference final : public QelSurParamReference {
 public:
  explicit QelSurfaceKvoParamReference(const QelSurfaceKvo* surface) : _surface(surface) {}
  QelSurfaceKvoParamReference(const QelSurfaceKvoParamReference&) = delete;
  QelSurfaceKvoParamReference& operator=(const QelSurfaceKvoParamReference&) = delete;

  int IsMonoPatch() const override { return 0; }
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

 private:
  const QelKnotVector* KnotsU() const;
  const QelKnotVector* KnotsV() const;

  const QelSurfaceKvo* _surface;
};
