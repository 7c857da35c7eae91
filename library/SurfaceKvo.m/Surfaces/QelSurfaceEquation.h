#pragma once

#include <array>
#include <memory>

#include "platform/functions/QelMathFunctionXY.h"

// The coordinates x, y and z of a surface, or of one of its patches, as functions of two variables. All three
// are there, or none.
using QelSurfaceEquation = std::array<std::unique_ptr<QelMathFunctionXY>, 3>;
