#pragma once

#include "platform/objects/QelSurParamRefOnKnots.h"

class QelSurfaceKvo;

// The parameter reference of a surface whose patches lie between knots. The surface embeds it.
//
// The ends of a range are kept off the wrong side of a knot: a range never starts at the very end of an arc,
// nor ends at the very start of one.
class QEL_EXPORT QelSurfaceKvoParamReference final
    : public QelSurParamRefOnKnots<QelSurfaceKvoParamReference> {
 public:
  explicit QelSurfaceKvoParamReference(const QelSurfaceKvo* surface) : _surface(surface) {}
  QelSurfaceKvoParamReference(const QelSurfaceKvoParamReference&) = delete;
  QelSurfaceKvoParamReference& operator=(const QelSurfaceKvoParamReference&) = delete;

  const QelKnotVector* KnotsU() const;
  const QelKnotVector* KnotsV() const;

  using QelSurParamRefOnKnots::ComputeLocalPositionU;
  using QelSurParamRefOnKnots::ComputeLocalPositionV;
  void ComputeLocalPositionU(double u0, QelParamData& position0, double u1, QelParamData& position1,
                             QelKvoStreamKvoImpl* stream) const override;
  void ComputeLocalPositionV(double v0, QelParamData& position0, double v1, QelParamData& position1,
                             QelKvoStreamKvoImpl* stream) const override;

 private:
  const QelSurfaceKvo* _surface;
};
