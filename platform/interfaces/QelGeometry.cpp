/*
 * Forwards geometry queries and motions to the QelGeometryKvo behind the interface, which Impl
 * fetches anew for each call; nothing is cached or checked on the way. Results, status codes and
 * pointers come back unchanged.
 */
#include "platform/interfaces/QelGeometry.h"

#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelGeometryKvo.h"

QelMathBox QelGeometry::GetBoundingBox() const {
  // Making a box by value needs the complete type, which the header only declares.
  QelMathBox result;
  // The argument selects the overload below, so this doesn't call itself.
  GetBoundingBox(result);
  return result;
}

void QelGeometry::GetBoundingBox(QelMathBox& box) const { Impl<QelGeometryKvo>().GetBoundingBox(box); }

int QelGeometry::GetAdvancedBoundingBox(QelMathAdvancedBox& box) const {
  return Impl<QelGeometryKvo>().GetAdvancedBoundingBox(box);
}

bool QelGeometry::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  return Impl<QelGeometryKvo>().IsAdvancedBoundingBoxTypeAvailable(type);
}

void QelGeometry::Move3D(QelTransfoManager& manager) { Impl<QelGeometryKvo>().Move3D(manager); }

QelGeometry* QelGeometry::CloneAndMove3D(QelTransfoManager& manager) const {
  return Impl<QelGeometryKvo>().CloneAndMove3D(manager);
}

bool QelGeometry::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  return Impl<QelGeometryKvo>().IsDeepConfused(manager, other);
}

void QelGeometry::ApplyTransformation(const QelMathTransformation& transformation) {
  Impl<QelGeometryKvo>().ApplyTransformation(transformation);
}
