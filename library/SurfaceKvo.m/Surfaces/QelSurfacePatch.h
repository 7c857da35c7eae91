#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/functions/QelMathNormal.h"
#include "platform/objects/QelSurParam.h"

// One patch of a surface in its local parameters. QelMathNormal looks around on it, and stays on the same
// side of the knots.
struct QelSurfacePatch {
  const QelSurfaceKvo& surface;
  int i, j;

  QelSurParam At(double u, double v) const { return {u, i, v, j, surface.GetParamReference()}; }
  static void Eval(const void* patch, double u, double v, int order, QelMathVector* out) {
    const auto& self = *static_cast<const QelSurfacePatch*>(patch);
    self.surface.EvalOrders(self.At(u, v), order, out);
  }
  QelMathNormal MakeNormal(const QelMathNormal::Centre& centre) const {
    return {&Eval, this, centre, surface.GetToleranceObject()};
  }
};
