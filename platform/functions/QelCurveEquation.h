#pragma once

#include <array>
#include <memory>

#include "platform/functions/QelMathFunctionX.h"

// The coordinates of a curve, or of one of its arcs, as functions of one variable: x, y and z in space, u and
// v in the parameter plane of a surface. All of them are there, or none.
using QelCurveEquation = std::array<std::unique_ptr<QelMathFunctionX>, 3>;
using QelCurveEquationUV = std::array<std::unique_ptr<QelMathFunctionX>, 2>;
