#pragma once

#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/interfaces/QelSweepSurface.h"
#include "platform/objects/QelKvoClass.h"

class QelNurbsSurface;

// A swept surface that was computed elsewhere as a B-spline surface. It holds a copy of that, which nobody
// else knows: neither sees changes of the other.
class QEL_EXPORT QelSweepSurfaceKvo final
    : public QelKvoClass<QelSweepSurfaceKvo, QelSpecSurfaceBaseKvo, QelSweepSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSweepSurfaceKvo", 212};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  void Set(const QelNurbsSurface* surface);

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override { ListHeld(list, "SweepSurface"); }
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return QelLimitsFollow | QelLimitsGrow; }
  bool QelKvoPeriodicityManager_GetInfo(unsigned char direction, QelKvoPeriodicityInfo& info) const override;

  // --- Dump and record
  void Dump(QelKvoOutput& output) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool CanBeStretched() const override { return true; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
};
