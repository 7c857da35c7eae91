#pragma once

#include <memory>

#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/mathematics/QelMathOBB.h"

// Several oriented boxes that together hold a shape.
class QEL_EXPORT QelMathOBBCloud : public QelMathAdvancedBox {
 public:
  QelMathAdvancedBoxTypeEnum GetType() const override { return QelMathOBBCloudType; }

  // Takes over an array made with new[]; the former one is deleted.
  void SetChildrenNoAlloc(QelMathOBB* children, int count) {
    if (children != _children.get()) _children.reset(children);
    _count = children ? count : 0;
  }
  bool IsDefined() const { return _count > 0; }
  int GetNumberOfChildren() const { return _count; }
  const QelMathOBB& GetChild(int i) const { return _children[i]; }  // i from 0

 private:
  std::unique_ptr<QelMathOBB[]> _children;
  int _count = 0;
};
