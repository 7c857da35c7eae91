#pragma once

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/objects/QelKvoClass.h"

// The edge along which two surfaces meet: a p-curve on each of them. The simpler surface's p-curve is the
// reference curve.
class QEL_EXPORT QelIntCurveKvo final : public QelKvoClass<QelIntCurveKvo, QelEdgeCurveRefKvo, QelIntCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelIntCurveKvo", 191};
  using QelKvoClass::QelKvoClass;

  // The current limits of both p-curves have a length.
  void Set(QelPCurve* first, QelPCurve* second);
  // The other one of the first two curves; null for a stranger.
  QelCurve* GetOtherCurve(const QelCurve* curve) const;
  void RunCleanerRules() const override;

  // --- Queries
  unsigned QueryLimitsManagement(QelCrvLimits* limits) const override;
  void DoLimitsRequest(QelKvoLimitsRequest request, QelKvoQueryManager& manager) override;

 protected:
  bool FitsOldRecord() const override;
  void ExchangeOldRecord(QelKvoStreamImpl& record) override;

 private:
  bool IsBetweenSplines() const;
};
