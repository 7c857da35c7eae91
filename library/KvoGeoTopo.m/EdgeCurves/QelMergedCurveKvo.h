#pragma once

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/objects/QelKvoClass.h"

// The edge that makes one of two curves. The second one can be missing, or be a merged curve itself. A curve
// that is a line or a circle goes before one that isn't, as the reference curve.
class QEL_EXPORT QelMergedCurveKvo final
    : public QelKvoClass<QelMergedCurveKvo, QelEdgeCurveRefKvo, QelMergedCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelMergedCurveKvo", 193};
  using QelKvoClass::QelKvoClass;

  // Empty limits are the curve's current ones, and so are those of a single curve.
  void Set(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
           const QelCrvLimits& secondLimits);
  // The couples hold a parameter on the first curve and one on the second. The limits grow to hold them all.
  void SetWithPointsBuffer(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                           const QelCrvLimits& secondLimits, const QelMathSetOfPointsND& couples, double gap);
  // When the second curve is a merged curve too: cuts the map to what that one covers. False, with nothing
  // changed, when it covers nothing of this one.
  bool AdjustToNestedMergedCurve();

 protected:
  void ExchangeOldRecord(QelKvoStreamImpl& record) override;
};
