#pragma once

#include "platform/framework/QelExport.h"

// What a container remembers of its incremental saves.
class QEL_EXPORT QelKvoIncrementalData {
 public:
  bool HasBeenSavedIncrementally() const { return saved_; }
  void SetSavedIncrementally(bool saved) { saved_ = saved; }

 private:
  bool saved_ = false;
};
