#pragma once

#include "platform/framework/QelExport.h"

// What a container remembers of its incremental saves.
class QEL_EXPORT QelKvoIncrementalData {
 public:
  bool HasBeenSavedIncrementally() const { return _saved; }
  void SetSavedIncrementally(bool saved) { _saved = saved; }

 private:
  bool _saved = false;
};
