#pragma once

#include "platform/framework/QelExport.h"

class QelMathBox;
class QelMathInterval;
class QelSurface;
class QelSurfaceSource;
class QelSurLimits;
class QelTolerance;

// The box of a surface over limits, from the images of its equations. It must not be called by a surface
// whose own GetEquation asks for a box. Surfaces themselves go patch by patch, with QelAddPatchBox.
QEL_EXPORT void ComputeSurfaceBox(const QelSurface* surface, const QelSurLimits& limits, QelMathBox& box);

// Adds the box of a part of one patch, in its local parameters. The caller has locked the surface.
QEL_EXPORT void QelAddPatchBox(const QelSurfaceSource& surface, int i, int j, const QelMathInterval& u,
                               const QelMathInterval& v, const QelTolerance& tolerance, QelMathBox& box);
