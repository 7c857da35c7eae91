#pragma once

#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelProcOffsetProfileDef.h"
#include "platform/mathematics/QelMathAxis.h"

// The offset of a revolution surface's profile: P = C + Radius * n. The surfaces that both make about the
// axis are offsets of each other.
//
// The normal n of a plane profile is the unit vector along C' ^ Vector, the vector being normal to that
// plane. For others the vector is zero, and n along C' ^ (D ^ (C - O)), with the origin O and the third
// direction D of the axis.
class QEL_EXPORT QelProcOffsetRevolProfileDef final : public QelProcOffsetProfileDef {
 public:
  QelProcOffsetRevolProfileDef(QelCurve* curve, const QelMathAxis& axis, const QelMathVector& vector,
                               double radius, double uMin, double uMax)
      : QelProcOffsetProfileDef(curve, radius, uMin, uMax), _axis(axis), _vector(vector) {}
  explicit QelProcOffsetRevolProfileDef(QelCurve* curve)  // for reading
      : QelProcOffsetRevolProfileDef(curve, {}, {}, 0, 0, 0) {}

  int GetType() const override { return QelProcCurveRevolutionProfileOffset; }
  const QelMathAxis& GetAxis() const { return _axis; }
  const QelMathVector& GetVector() const { return _vector; }
  // For a curve that has left its plane, or come into one.
  void SetPlane(const QelMathVector& vector, double radius);
  QelProcOffsetRevolProfileDef* Duplicate() const override { return new QelProcOffsetRevolProfileDef(*this); }

  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelKvoStream& stream) override;
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 protected:
  const char* GetName() const override { return "QelProcOffsetRevolProfileDef"; }
  void GetRule(QelProfileOffset& offset) const override;
  bool MoveRule(const QelMathTransformation& transformation, double ratio) override;

 private:
  QelMathAxis _axis;
  QelMathVector _vector;
};
