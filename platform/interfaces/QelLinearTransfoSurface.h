#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathTransformation;

// The image of another surface under an affine transformation.
//
// Its parameters are those of the other surface. Made from another surface of this class, it refers to that
// one's reference, under both transformations.
class QEL_EXPORT QelLinearTransfoSurface : public QelInterface<QelLinearTransfoSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelLinearTransfoSurface";
  static constexpr QelGeometricType TypeCode = 0x6120004;
  using QelInterface::QelInterface;

  // Borrowed.
  const QelMathTransformation* GetTransformation() const;
  QelSurface* GetReferenceSurface() const;
  void Set(QelMathTransformation& transformation, QelSurface* reference);
};

inline constexpr QelIID IID_QelLinearTransfoSurface = QelIIDFromName(QelLinearTransfoSurface::kName);
