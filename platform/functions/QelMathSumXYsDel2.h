#pragma once

#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathSumXYs.h"

// F(x, y) = f(x) + g(y), where f was made for this function and is deleted with it; g belongs to somebody
// else.
class QEL_EXPORT QelMathSumXYsDel2 : public QelMathSumXYs {
 public:
  QelMathSumXYsDel2(const QelMathFunctionX* f, const QelMathFunctionX* g) : QelMathSumXYs(f, g) { Own(f); }
};
