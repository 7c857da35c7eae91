/*
 * Lets an axis-parallel box be passed where the abstract advanced box is expected: GetType tells
 * its kind, and SetBox replaces the box, which is empty after default construction.
 */
#pragma once

#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/mathematics/QelMathBox.h"

// The advanced box along the axes of space.
class QEL_EXPORT QelMathAABB : public QelMathAdvancedBox {
 public:
  QelMathAABB() = default;
  explicit QelMathAABB(const QelMathBox& box) : _box(box) {}
  QelMathAdvancedBoxTypeEnum GetType() const override { return QelMathAABBType; }

  void SetBox(const QelMathBox& box) { _box = box; }
  const QelMathBox& GetBox() const { return _box; }

 private:
  QelMathBox _box;
};
