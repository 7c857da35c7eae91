#pragma once

#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/objects/QelKvoClass.h"

struct LimitCompactInfo;

// A circle in the parameter plane of a surface, or an arc of one:
//   (u, v)(t) = Center + Radius * (cos a, sin a), a = t * Unit / Radius.
// With unit 1 the parameter is the length in the parameter plane from the point at angle 0.
class QEL_EXPORT QelPCircleKvo final : public QelKvoClass<QelPCircleKvo, QelPConicKvo, QelPCircle> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPCircleKvo", 151};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the circle as it was.
  // Angles in radians; more than a turn is cut to one.
  void Set(double radius, const QelSurParam& center, double startAngle, double endAngle, QelSurface* support);
  void SetRadius(double radius);
  double GetRadius() const { return GetShape().major; }

  // --- Shape
  bool HasMathCurve() const override;
  QelMathCurve* GetMathCurve() const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;
  void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream, QelListPtrQelIKvoObject& links,
                                                  LimitCompactInfo& limits) override;

 protected:
  bool IsCircle() const override { return true; }
  double GetSideMargin(double farthestLimit) const override;
  const char* GetSizeMessage() const override { return "GeoObImpossibleCreation_ERR_1016"; }
  const char* GetStartName() const override { return "Start Limit Angle"; }
  const char* GetEndName() const override { return "End Limit Angle"; }
  QelCurve* CreateInSpace(QelGeoFactory& factory, const PlaneFrame& frame) const override;

 private:
  friend class QelPConicKvo;  // makes images of conics
  struct Record;
};
