#include "platform/mathematics/QelMathIndexedValues.h"

#include "platform/framework/QelReport.h"

bool QelMathIsIndexIn(int index, int count) {
  if (index >= 0 && index < count) return true;
  qelkvoerror();
  return false;
}
