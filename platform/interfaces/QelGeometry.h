#pragma once

#include "platform/objects/QelIKvoObject.h"

class QelMathAdvancedBox;
class QelMathBox;
class QelMathTransformation;
class QelTransfoManager;
enum QelMathAdvancedBoxTypeEnum : int;

// Any object with a place in space: a curve, a surface or a point. Laws are no geometry.
//
// Lengths are in model units, angles in radians; draft, directional, chamfer and bisector angles are in
// degrees.
//
// Who owns what, here and in every interface that derives from this one:
// - The object belongs to the container of the factory that made it, and so does all geometry that an
//   operation creates. It goes when it is removed or its container is closed. A pointer that outlives it
//   answers as QelIKvoObject tells of removed objects, provided that it was held with AddRef; a pointer that
//   was not held must not be used any more.
// - A pointer that an operation returns is borrowed, unless its comment says that the caller deletes it.
// - Sets and grids are given by the caller with the size that he wants filled; no operation allocates them.
//
// Threads: const operations may run side by side, also on the same object, and so may Lock and Unlock.
// Whatever makes, changes or removes an object needs the whole model for itself. Models don't disturb each
// other.
class QEL_EXPORT QelGeometry : public QelInterface<QelGeometry, QelIKvoObject> {
 public:
  static constexpr const char* kName = "QelGeometry";
  static constexpr QelGeometricType TypeCode = 0x1;
  using QelInterface::QelInterface;

  QelMathBox GetBoundingBox() const;
  void GetBoundingBox(QelMathBox& box) const;
  // Fills a box of the kind that is passed in. 0: done, -1: this object does not offer that kind.
  [[nodiscard]] int GetAdvancedBoundingBox(QelMathAdvancedBox& box) const;
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const;

  // Moves this object by the manager's transformation; the images of what it depends on come from the
  // manager.
  void Move3D(QelTransfoManager& manager);
  // The moved copy, in the manager's target factory.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const;
  // Whether this object, moved by the manager's transformation, covers the other one.
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const;
  // Moves the object in place, together with what it alone depends on. A motion that would make another kind
  // of it, such as an ellipse from a circle, is refused with internal error QelErrorNotPossible; a moved
  // copy, which a QelTransfoManager makes, can become that.
  void ApplyTransformation(const QelMathTransformation& transformation);
};

inline constexpr QelIID IID_QelGeometry = QelIIDFromName(QelGeometry::kName);
