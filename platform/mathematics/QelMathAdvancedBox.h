#pragma once

#include "platform/framework/QelExport.h"

enum QelMathAdvancedBoxTypeEnum : int {
  QelMathAABBType = 0,      // along the axes of space
  QelMathOBBType = 1,       // oriented
  QelMathOBBCloudType = 2,  // several oriented ones
  QelMathOBB2DType = 3      // oriented, in a parameter plane
};

// A box of the kind that its caller has chosen: geometry fills the one it is given.
class QEL_EXPORT QelMathAdvancedBox {
 public:
  virtual ~QelMathAdvancedBox();
  virtual QelMathAdvancedBoxTypeEnum GetType() const = 0;

 protected:
  QelMathAdvancedBox() = default;
  QelMathAdvancedBox(const QelMathAdvancedBox&) = default;
  QelMathAdvancedBox& operator=(const QelMathAdvancedBox&) = default;
};
