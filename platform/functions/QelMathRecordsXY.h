#pragma once

#include "platform/functions/QelMathFunctionGeneral.h"

// The reader of the record of a function of two variables, for its type number: 210 polynomial, 220 fraction,
// 250 combination, 260 piecewise, 270 memory. Null for any other number.
QelFunctionXYUnStream QelGetFunctionXYUnStream(short type);
