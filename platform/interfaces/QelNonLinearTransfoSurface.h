#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathNonLinearTransformation;
class QelSurLimits;

// The image of another surface under a deformation of space. It keeps its own copy of the deformation.
//
// Its parameters are those of the other surface.
class QEL_EXPORT QelNonLinearTransfoSurface : public QelInterface<QelNonLinearTransfoSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelNonLinearTransfoSurface";
  static constexpr QelGeometricType TypeCode = 0x6110004;
  using QelInterface::QelInterface;

  // Borrowed.
  const QelMathNonLinearTransformation* GetTransformation() const;
  QelSurface* GetReferenceSurface() const;
  void Set(QelMathNonLinearTransformation& transformation, QelSurface* reference);
  // Sets the current limits too.
  void SetMaxLimits(const QelSurLimits& limits);
};

inline constexpr QelIID IID_QelNonLinearTransfoSurface = QelIIDFromName(QelNonLinearTransfoSurface::kName);
