#pragma once

#include "platform/framework/QelBaseUnknown.h"

// Brackets a piece of work on a model. Nothing depends on it here.
class QEL_EXPORT QelGeometricModelTransaction : public QelBaseUnknown {
 public:
  // A new one, which the caller releases.
  static QelGeometricModelTransaction* Create(int kind);

 private:
  QelGeometricModelTransaction() = default;
};
