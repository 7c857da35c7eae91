#pragma once

#include <memory>
#include <vector>

#include "platform/functions/QelMathFunctionGeneral.h"
#include "platform/objects/QelKvoDynObject.h"

class QelKvoStreamAttribute;

// What few objects have, so that the others don't pay for it.
struct QelKvoObjectExtras {
  std::vector<QelKvoStreamAttribute*> attributes;  // with one reference each
  std::unique_ptr<QelKvoDynObject> dynObject;
  std::vector<std::unique_ptr<QelMathFunctionGeneral>> retired;  // borrowed until the last unlock
};
