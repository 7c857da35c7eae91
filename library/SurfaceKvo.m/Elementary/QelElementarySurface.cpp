/*
 * Hands out the axis of a revolved surface as a value, into a caller's object, or split into an
 * origin and three directions. The last two forms go through the first, the only one that asks the
 * implementation.
 */
#include "platform/interfaces/QelElementarySurface.h"

#include "library/SurfaceKvo.m/Elementary/QelRevolvedSurfaceKvo.h"
#include "platform/mathematics/QelMathAxis.h"

QelMathAxis QelElementarySurface::GetAxis() const { return Impl<QelRevolvedSurfaceKvo>().GetAxis(); }

void QelElementarySurface::GetAxis(QelMathAxis& axis) const { axis = GetAxis(); }

void QelElementarySurface::GetAxis(QelMathPoint& origin, QelMathVector& first, QelMathVector& second,
                                   QelMathVector& third) const {
  const QelMathAxis axis = GetAxis();
  origin = axis.GetOrigin();
  axis.GetDirections(first, second, third);
}
