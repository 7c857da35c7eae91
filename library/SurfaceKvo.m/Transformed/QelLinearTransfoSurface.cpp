/*
 * Passes the calls of the public interface on to the implementation object, which holds both the
 * transformation and the reference; the transformation is handed out as a pointer, not as a copy.
 */
#include "platform/interfaces/QelLinearTransfoSurface.h"

#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"

const QelMathTransformation* QelLinearTransfoSurface::GetTransformation() const {
  return &Impl<QelLinearTransfoSurfaceKvo>().GetTransformation();
}

QelSurface* QelLinearTransfoSurface::GetReferenceSurface() const {
  return Impl<QelLinearTransfoSurfaceKvo>().GetReferenceSurface();
}

void QelLinearTransfoSurface::Set(QelMathTransformation& transformation, QelSurface* reference) {
  Impl<QelLinearTransfoSurfaceKvo>().Set(transformation, reference);
}
