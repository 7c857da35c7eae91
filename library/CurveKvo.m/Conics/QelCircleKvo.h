#pragma once

#include "library/CurveKvo.m/Conics/QelConicKvo.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/objects/QelKvoClass.h"

// A circle or an arc of one: C(t) = Center + Radius * (cos a * U + sin a * V), a = t * Unit / Radius. With
// unit 1 the parameter is the length from the point at angle 0.
class QEL_EXPORT QelCircleKvo final : public QelKvoClass<QelCircleKvo, QelConicKvo, QelCircle> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelCircleKvo", 101};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the circle as it was.
  // Angles in radians; more than a turn is cut to one.
  void Set(double radius, const QelMathPlane& plane, double startAngle, double endAngle);
  void SetRadius(double radius);
  double GetRadius() const { return GetMajor(); }

  // --- Limits and evaluation
  void SetLimits(const QelCrvLimits& limits) override;
  bool HasMathCurve() const override { return true; }
  QelMathCurve* GetMathCurve() const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  double GetReferenceLength(double radius, double) const override { return radius; }
  int GetCleanerRule() const override { return 612; }
};
