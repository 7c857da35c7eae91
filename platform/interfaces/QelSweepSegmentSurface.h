#pragma once

#include "platform/interfaces/QelSurface.h"

// The surface that a straight segment sweeps while its ends run along a support and a guide.
//
// It holds a plane, a cone or a ruled surface, whose parameters are its own.
class QEL_EXPORT QelSweepSegmentSurface : public QelInterface<QelSweepSegmentSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelSweepSegmentSurface";
  static constexpr QelGeometricType TypeCode = 0x6150004;
  using QelInterface::QelInterface;

  // Makes the borders that "which" asks for (bits of QelBorderMask) in the given factory: p-lines of this
  // surface, or points where a border shrinks to one. Bounds are parameters on the contact curve of that
  // index (0 or 1), but on a ruled surface values of its u, which a motion can make differ from those on the
  // contact. Without them borders run from end to end of the surface's limits, on a plane also where a
  // contact ends before.
  void CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1, QelGeometry** border2,
                     QelGeometry** startSection, QelGeometry** endSection, const QelCrvParam* borderStart,
                     const QelCrvParam* borderEnd, const QelCrvParam* startAt, const QelCrvParam* endAt,
                     int contactIndex) const;
  // Index 0: the support, 1: the guide. The orientation is always 0.
  void GetSurface(int index, QelGeometry*& support, int& orientation) const;
  void GetContact(int index, QelGeometry*& contact) const;
  // Null without a spine.
  QelCurve* GetSpine() const;
};

inline constexpr QelIID IID_QelSweepSegmentSurface = QelIIDFromName(QelSweepSegmentSurface::kName);
