#pragma once

#include "library/CurveKvo.m/Conics/QelConicKvo.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/objects/QelKvoClass.h"

// An ellipse or an arc of one: C(t) = Center + Major * cos a * U + Minor * sin a * V, with the angle
// a = t * Unit / sqrt(Major^2 + Minor^2).
class QEL_EXPORT QelEllipseKvo final : public QelKvoClass<QelEllipseKvo, QelConicKvo, QelEllipse> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelEllipseKvo", 102};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the ellipse as it was.
  // Half axes; angles in radians; more than a turn is cut to one.
  void Set(double major, double minor, const QelMathPlane& plane, double startAngle, double endAngle);
  void SetMajorAxis(double major);
  void SetMinorAxis(double minor);
  double GetMajorAxis() const { return GetMajor(); }
  double GetMinorAxis() const { return GetMinor(); }

  // --- Limits
  void SetLimits(const QelCrvLimits& limits) override;

  // --- Copies and motions
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  double GetReferenceLength(double major, double minor) const override;
  int GetCleanerRule() const override { return 613; }
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;

 private:
  // Also the length that the arc would get with them.
  void CheckNewAxes(double major, double minor) const;
  // Refuses to get shorter than the resolution.
  void CheckScaled(double ratio, double resolution) const;
};
