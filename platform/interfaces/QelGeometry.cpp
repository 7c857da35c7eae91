#include "platform/interfaces/QelGeometry.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathBox.h"

QelMathBox QelGeometry::GetBoundingBox() const {
  QelMathBox result;
  GetBoundingBox(result);
  return result;
}

void QelGeometry::GetBoundingBox(QelMathBox& box) const {
  QelUnavailable("QelGeometry::GetBoundingBox", box);
}

int QelGeometry::GetAdvancedBoundingBox(QelMathAdvancedBox& box) const {
  QelUnavailable("QelGeometry::GetAdvancedBoundingBox", box);
}

bool QelGeometry::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  QelUnavailable("QelGeometry::IsAdvancedBoundingBoxTypeAvailable", type);
}

void QelGeometry::Move3D(QelTransfoManager& manager) { QelUnavailable("QelGeometry::Move3D", manager); }

QelGeometry* QelGeometry::CloneAndMove3D(QelTransfoManager& manager) const {
  QelUnavailable("QelGeometry::CloneAndMove3D", manager);
}

bool QelGeometry::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  QelUnavailable("QelGeometry::IsDeepConfused", manager, other);
}

void QelGeometry::ApplyTransformation(const QelMathTransformation& transformation) {
  QelUnavailable("QelGeometry::ApplyTransformation", transformation);
}
