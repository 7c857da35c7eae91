/*
 * Holds the registered services pointer and supplies its neutral fallback.
 */
#include "platform/objects/QelKvoDebug.h"

QelKvoDebug* QelKvoDebug::_implement = nullptr;
int QelKvoDebug::EventsOnImplicit = 0;

QelKvoDebug::~QelKvoDebug() = default;

QelKvoDebug& QelKvoDebug::Services() {
  // Built on first call, so static initializers can use it.
  static QelKvoDebug neutral;
  return _implement ? *_implement : neutral;
}
