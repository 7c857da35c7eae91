/*
 * Forwards reading and setting the value to the QelConstantLawKvo behind the interface.
 */
#include "platform/interfaces/QelConstantLaw.h"

#include "library/LawKvo.m/Laws/QelConstantLawKvo.h"

double QelConstantLaw::GetValue() const { return Impl<QelConstantLawKvo>().GetValue(); }

void QelConstantLaw::SetValue(double value) { Impl<QelConstantLawKvo>().SetValue(value); }
