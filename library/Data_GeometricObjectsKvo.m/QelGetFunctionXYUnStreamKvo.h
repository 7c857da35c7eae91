#pragma once

#include "platform/functions/QelMathFunctionGeneral.h"

// The reader of the records that start with this type number, for the equations that belong to this library;
// null when there is none.
QEL_EXPORT QelFunctionXYUnStream QelGetFunctionXYUnStreamKvo(short type);
