/*
 * Passes each call on the public surface object to the QelNonLinearTransfoSurfaceKvo behind it,
 * which Impl fetches. Set keeps a copy of the deformation there and takes over the current and
 * greatest limits of the reference.
 */
#include "platform/interfaces/QelNonLinearTransfoSurface.h"

#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvo.h"

const QelMathNonLinearTransformation* QelNonLinearTransfoSurface::GetTransformation() const {
  return Impl<QelNonLinearTransfoSurfaceKvo>().GetTransformation();
}

QelSurface* QelNonLinearTransfoSurface::GetReferenceSurface() const {
  return Impl<QelNonLinearTransfoSurfaceKvo>().GetReferenceSurface();
}

void QelNonLinearTransfoSurface::Set(QelMathNonLinearTransformation& transformation, QelSurface* reference) {
  Impl<QelNonLinearTransfoSurfaceKvo>().Set(transformation, reference);
}

void QelNonLinearTransfoSurface::SetMaxLimits(const QelSurLimits& limits) {
  Impl<QelNonLinearTransfoSurfaceKvo>().SetMaxLimits(limits);
}
