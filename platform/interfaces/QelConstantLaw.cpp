/*
 * Passes reading and replacing the law's single value to QelUnavailable, by method name.
 */
#include "platform/interfaces/QelConstantLaw.h"

#include "platform/interfaces/QelUnavailable.h"

double QelConstantLaw::GetValue() const { QelUnavailable("QelConstantLaw::GetValue"); }

void QelConstantLaw::SetValue(double value) { QelUnavailable("QelConstantLaw::SetValue", value); }
