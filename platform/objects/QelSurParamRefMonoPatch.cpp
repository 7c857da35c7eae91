/*
 * Builds the shared one-patch reference on the first call, once even across threads.
 */
#include "platform/objects/QelSurParamRefMonoPatch.h"

const QelSurParamReference* QelGetDefaultSurParamReference() {
  static const QelSurParamReference* const reference = new QelSurParamRefMonoPatch;
  return reference;
}
