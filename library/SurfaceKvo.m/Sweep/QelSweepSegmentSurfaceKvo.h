#pragma once

#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandKvo.h"
#include "platform/interfaces/QelSweepSegmentSurface.h"
#include "platform/objects/QelKvoClass.h"

class QelSweepSegmentSurfaceCreationData;

// The surface that a straight segment sweeps while one end runs along a support, the other along a guide, and
// a spine may lead it. Support and guide are surfaces or curves. See QelRuledBandKvo.
class QEL_EXPORT QelSweepSegmentSurfaceKvo final
    : public QelKvoClass<QelSweepSegmentSurfaceKvo, QelRuledBandKvo, QelSweepSegmentSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSweepSegmentSurfaceKvo", 247};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  void Set(const QelSweepSegmentSurfaceCreationData* data);

  // --- Links
  void ListLinks(const QelKvoLinkList& list) const override;

  // --- Dump and record
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool CanBeStretched() const override { return true; }
};
