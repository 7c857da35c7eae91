#pragma once

#include "library/CurveKvo.m/Curves/QelArcCache.h"
#include "platform/objects/QelSurLimits.h"

class QelPCurveKvo;

// What a p-curve keeps of its shape in the parameter plane.
class QelPCurveEquationsManager final : public QelArcCache<2, QelSurLimits> {
 public:
  explicit QelPCurveEquationsManager(QelPCurveKvo& curve);

 private:
  QelCurveEquationUV MakeArcEquation(int arc) const override;
  void MakeArcBox(int arc, QelSurLimits& box) const override;
  void MakeBox(const QelCrvLimits& limits, QelSurLimits& box) const override;

  const QelPCurveKvo& _curve;
};
