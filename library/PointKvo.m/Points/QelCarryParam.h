#pragma once

#include "platform/objects/QelCrvParam.h"

class QelMathTransformation1D;

// The parameter on another curve that runs through the same values, such as a copy, given by its reference.
// The map, which can be null, takes a value on the first curve to one on the second.
//
// Arc and local value stay when they mean the same there. The way through the global value would change last
// digits, and take a parameter from the end of an arc to the start of the next one.
QEL_EXPORT QelCrvParam QelCarryParam(const QelCrvParam& param, const QelCrvParamReference* reference,
                                     const QelMathTransformation1D* map = nullptr);
