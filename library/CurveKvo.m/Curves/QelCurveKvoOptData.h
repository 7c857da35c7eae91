#pragma once

#include "library/CurveKvo.m/Curves/QelArcCache.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelCurveOutline.h"

// What a curve keeps of its shape in space.
class QelCurveKvoOptData final : public QelArcCache<3, QelMathBox> {
 public:
  explicit QelCurveKvoOptData(QelCurveKvo& curve) : QelArcCache(curve), _curve(curve) {}

  // The last one, or one over the current limits, when these reach as far as the given ones.
  std::shared_ptr<const QelCurveOutline> GetOutline(const QelCrvLimits& limits);
  void ReleaseOutline() { _outline.reset(); }

 private:
  QelCurveEquation MakeArcEquation(int arc) const override;
  void MakeArcBox(int arc, QelMathBox& box) const override;
  void MakeBox(const QelCrvLimits& limits, QelMathBox& box) const override;

  const QelCurveKvo& _curve;
  std::shared_ptr<const QelCurveOutline> _outline;
};
