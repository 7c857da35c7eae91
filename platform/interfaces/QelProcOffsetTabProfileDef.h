#pragma once

#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelProcOffsetProfileDef.h"
#include "platform/mathematics/QelMathVector.h"

// The offset of a tabulated cylinder's profile: P = C + Radius * n, n being the unit vector along
// C' ^ Direction. The surfaces swept by both along the direction are offsets of each other.
class QEL_EXPORT QelProcOffsetTabProfileDef final : public QelProcOffsetProfileDef {
 public:
  QelProcOffsetTabProfileDef(QelCurve* curve, const QelMathVector& direction, double radius, double uMin,
                             double uMax)
      : QelProcOffsetProfileDef(curve, radius, uMin, uMax), _direction(direction) {}
  explicit QelProcOffsetTabProfileDef(QelCurve* curve)  // for reading
      : QelProcOffsetTabProfileDef(curve, {0, 0, 1}, 0, 0, 0) {}

  int GetType() const override { return QelProcCurveTabulatedProfileOffset; }
  const QelMathVector& GetDirection() const { return _direction; }
  QelProcOffsetTabProfileDef* Duplicate() const override { return new QelProcOffsetTabProfileDef(*this); }

  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelKvoStream& stream) override;
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 protected:
  const char* GetName() const override { return "QelProcOffsetTabProfileDef"; }
  void GetRule(QelProfileOffset& offset) const override;
  bool MoveRule(const QelMathTransformation& transformation, double ratio) override;

 private:
  QelMathVector _direction;
};
