#pragma once

#include "platform/framework/QelExport.h"

class QelMathBox;
class QelSurface;
class QelSurLimits;

// The box of a surface over limits, from the images of its equations. It must not be called by a surface
// whose own GetEquation asks for a box.
QEL_EXPORT void ComputeSurfaceBox(const QelSurface* surface, const QelSurLimits& limits, QelMathBox& box);
