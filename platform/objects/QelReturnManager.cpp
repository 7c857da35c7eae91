#include "platform/objects/QelReturnManager.h"

#include "platform/framework/QelKvoOutput.h"

QelReturnManager::~QelReturnManager() {
  if (!error_) return;
  try {
    QelKvoOutput::GetOdt() << error_->what() << '\n';
  } catch (...) {
    // There is nobody left to tell.
  }
}
