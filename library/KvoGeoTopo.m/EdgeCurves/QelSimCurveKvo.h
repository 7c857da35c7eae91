#pragma once

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/objects/QelKvoClass.h"

// The edge of several curves that run along the same path, each tied linearly to the reference curve: the
// first one that is a line or a circle, else the first that lies free in space, else the first of all.
//
// It remembers the range of the reference curve that it was made with: curves that join later cover the same.
class QEL_EXPORT QelSimCurveKvo final : public QelKvoClass<QelSimCurveKvo, QelEdgeCurveRefKvo, QelSimCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSimCurveKvo", 192};
  using QelKvoClass::QelKvoClass;

  // One entry for each curve. Limits may be missing for a single curve.
  void Set(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
           const QelRawCollint& orientations, double gap);
  // Over the curve's current limits; 1: as the reference curve, -1: against it.
  void Append(QelCurve* curve, double gap, short orientation);

  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void ChangeLimits(const RangeChange& change) override;
  bool FitsOldRecord() const override;
  void ExchangeOldRecord(QelKvoStreamImpl& record) override;

 private:
  // The current limits when nothing else is known.
  QelCrvLimits GetOriginalLimits() const;

  QelMathInterval _originalRange;  // empty: not known
};
