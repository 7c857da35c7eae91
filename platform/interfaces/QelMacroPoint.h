#pragma once

#include "platform/interfaces/QelPoint.h"

// One point that stands for several points at the same place, as those of the edges that meet in a vertex.
// Without any it has no location: input error QelErrorHoldsNothing.
class QEL_EXPORT QelMacroPoint : public QelInterface<QelMacroPoint, QelPoint> {
 public:
  static constexpr const char* kName = "QelMacroPoint";
  static constexpr QelGeometricType TypeCode = 0x4200003;
  using QelInterface::QelInterface;

  // The component points in turn: null gives the first, null ends the walk. With a support: those that lie on
  // it.
  QelPoint* Next(QelPoint* previous, QelGeometry* support) const;
  QelPoint* Next(QelPoint* previous) const;
  QelPoint* NextPointOnSupport(QelPoint* previous, QelGeometry* support) const;
  // Answers the point. Null when it is refused, since it holds this one. A macro point brings its points on
  // curves and surfaces along, and they stay when it is removed.
  QelPoint* Append(QelPoint* point);
  void Remove(QelPoint* point);
  bool Contains(QelPoint* point) const;
};

inline constexpr QelIID IID_QelMacroPoint = QelIIDFromName(QelMacroPoint::kName);
