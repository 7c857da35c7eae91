#pragma once

#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/objects/QelKvoClass.h"

// An ellipse in the parameter plane of a surface, or an arc of one:
//   (u, v)(t) = Center + Major * cos a * F + Minor * sin a * G, a = t * Unit / sqrt(Major^2 + Minor^2),
// where the offset angle leads from the u direction to F, and G lies a quarter turn on.
class QEL_EXPORT QelPEllipseKvo final : public QelKvoClass<QelPEllipseKvo, QelPConicKvo, QelPEllipse> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPEllipseKvo", 152};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the ellipse as it was.
  // Half axes; angles in radians, that of the major axis at least 0 and less than a turn; more than a turn
  // of the arc is cut to one.
  void Set(double major, double minor, double offsetAngle, const QelSurParam& center, double startAngle,
           double endAngle, QelSurface* support);
  // One axis alone can come to be longer than the other one, whatever their names.
  void SetMajorAxis(double major);
  void SetMinorAxis(double minor);
  void SetOffsetAngle(double offsetAngle);
  double GetMajorAxis() const { return GetShape().major; }
  double GetMinorAxis() const { return GetShape().minor; }
  double GetOffsetAngle() const { return GetShape().offset; }

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool IsCircle() const override { return false; }
  double GetSideMargin(double farthestLimit) const override;
  const char* GetSizeMessage() const override { return "GeoObImpossibleCreation_ERR_1015"; }
  const char* GetStartName() const override { return "Start Angle"; }
  const char* GetEndName() const override { return "End Angle"; }
  QelCurve* CreateInSpace(QelGeoFactory& factory, const PlaneFrame& frame) const override;

 private:
  friend class QelPConicKvo;  // makes images of conics
};
