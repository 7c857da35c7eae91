#pragma once

#include "platform/interfaces/QelSurface.h"

class QelSurParam;

// The ruled surface that cuts the edge between two supports, joining a contact curve on each.
//
// It holds a plane, a cone or a ruled surface, whose parameters are its own.
class QEL_EXPORT QelChamferSurface : public QelInterface<QelChamferSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelChamferSurface";
  static constexpr QelGeometricType TypeCode = 0x6010004;
  using QelInterface::QelInterface;

  // The segment between two parameters of the chamfer: a p-line, or a point when they give the same place. In
  // the given factory.
  QelGeometry* CreateSupportImage(QelGeoFactory* factory, const QelSurParam& from, const QelSurParam& to,
                                  QelGeometry*& result) const;
  // Makes the borders that "which" asks for (bits of QelBorderMask) in the given factory: p-lines of this
  // surface, or points where a border shrinks to one. Bounds are parameters on the contact curve of that
  // index (0 or 1), but on a ruled surface values of its u, which a motion can make differ from those on the
  // contact. Without them borders run from end to end of the surface's limits, on a plane also where a
  // contact ends before.
  void CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1, QelGeometry** border2,
                     QelGeometry** startSection, QelGeometry** endSection, const QelCrvParam* borderStart,
                     const QelCrvParam* borderEnd, const QelCrvParam* startAt, const QelCrvParam* endAt,
                     int contactIndex) const;
  // Supports and contacts are numbered 0 and 1. Null for a support that is no surface.
  void GetSurface(int index, QelSurface*& support, int& orientation) const;
  void GetSupport(int index, QelGeometry*& support, int& orientation) const;
  void GetContact(int index, QelGeometry*& contact) const;
  // The tool type is a QelChamferToolType; its values are lengths (D) and angles in degrees (A), in the order
  // of its name.
  void GetChamferData(int& type, double& first, double& second) const;
  // With the values that SetOriginalValues gave, 0 before. A scaling doesn't change them, and files keep them
  // only for the type QelChamferApproxD1D2ToolType.
  void GetOriginalChamferData(int& type, double& first, double& second) const;
  void SetOriginalValues(double first, double second);
  void MarkTrimmed();
};

inline constexpr QelIID IID_QelChamferSurface = QelIIDFromName(QelChamferSurface::kName);
