#pragma once

#include "platform/framework/QelExport.h"

class QelKvoObject;

struct QEL_EXPORT QelTwx_FREEZE {
  // Reports that a frozen object is about to change (before 1) or has just changed (before 0). The change
  // goes on.
  static void Error(QelKvoObject* object, const char* operation, int, int before, const char* text, int);
};
