/*
 * Keeps a location in a single member and answers it through GetMathPoint, which always succeeds
 * here; the base class builds its box and its comparison of places on that. Set checks and stores
 * a new location, Move3D goes through it, and CopyFrom takes over another point's member.
 */
#pragma once

#include "library/PointKvo.m/Points/QelPointKvo.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/objects/QelKvoClass.h"

// A point given by its coordinates. It depends on no other geometry.
class QEL_EXPORT QelCartesianPointKvo final
    : public QelKvoClass<QelCartesianPointKvo, QelPointKvo, QelCartesianPoint> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelCartesianPointKvo", 10};
  using QelKvoClass::QelKvoClass;

  void Set(const QelMathPoint& location);

  bool GetMathPoint(QelMathPoint& point) const override;

  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;

  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 private:
  QelMathPoint _location;
};
