#pragma once

#include "platform/functions/QelMathFunctionX.h"

// The reader of the record of a function of one variable, for its type number; null for a number that is
// none.
QelMathFunctionX* (*QelGetFunctionXUnStream(short type))(QelMathStream&, const QelTolerance&);
