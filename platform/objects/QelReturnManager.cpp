#include "platform/objects/QelReturnManager.h"

#include "platform/framework/QelKvoOutput.h"

QelReturnManager::~QelReturnManager() {
  if (!_error) return;
  try {
    QelKvoOutput::GetOdt() << _error->what() << '\n';
  } catch (...) {
    // There is nobody left to tell.
  }
}
