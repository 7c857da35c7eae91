#pragma once

#include "platform/interfaces/QelCurve.h"

class QelProcCurveDef;

// A curve computed from another one by a rule: the offset of a swept surface's profile, or an affine image.
//
// Its parameters are those of the other curve.
class QEL_EXPORT QelProcCurve : public QelInterface<QelProcCurve, QelCurve> {
 public:
  static constexpr const char* kName = "QelProcCurve";
  static constexpr QelGeometricType TypeCode = 0x3a00003;
  using QelInterface::QelInterface;

  // Belongs to this curve.
  QelProcCurveDef* GetDefinition() const;
  // The curve that it is computed from.
  QelCurve* GetCurve() const;
  // To be called after the other curve got or lost arcs at its ends. What it had before, a number of arcs and
  // an index offset, makes no difference.
  void UpdateAfterExtrapolation(int arcs, int indexOffset);
};

inline constexpr QelIID IID_QelProcCurve = QelIIDFromName(QelProcCurve::kName);
