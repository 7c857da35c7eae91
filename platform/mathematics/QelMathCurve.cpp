/*
 * Gives the curve base class's defaulted destructor its out-of-line definition.
 */
#include "platform/mathematics/QelMathCurve.h"

QelMathCurve::~QelMathCurve() = default;
