#pragma once

#include <memory>

#include "platform/framework/QelError.h"

// Keeps the error of an operation that answers null instead of throwing; its end writes the error to the
// trace.
class QEL_EXPORT QelReturnManager {
 public:
  QelReturnManager() = default;
  ~QelReturnManager();
  QelReturnManager(const QelReturnManager&) = delete;
  QelReturnManager& operator=(const QelReturnManager&) = delete;

  void SetError(QelError* error) { _error.reset(error); }  // takes it over
  const QelError* GetError() const { return _error.get(); }

 private:
  std::unique_ptr<QelError> _error;
};
