/*
 * Defines the virtual destructor out of line, in one place.
 */
#include "platform/mathematics/QelMathSystem.h"

QelMathSystem::~QelMathSystem() = default;
