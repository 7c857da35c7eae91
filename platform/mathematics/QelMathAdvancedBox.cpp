/*
 * Defines the destructor that the derived boxes share through their base.
 */
#include "platform/mathematics/QelMathAdvancedBox.h"

QelMathAdvancedBox::~QelMathAdvancedBox() = default;
