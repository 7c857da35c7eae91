/*
 * Gives out the origin, directions and normal of the QelPlaneKvo behind the interface, and sends a
 * new definition back to it. No state is kept here.
 */
#include "platform/interfaces/QelPlane.h"

#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"
#include "platform/mathematics/QelMathPlane.h"

QelMathPlane QelPlane::GetMathPlane() const {
  QelMathPlane plane;
  GetMathPlane(plane);
  return plane;
}

int QelPlane::GetMathPlane(QelMathPlane& plane) const {
  const auto& implementation = Impl<QelPlaneKvo>();
  plane.SetOrigin(implementation.GetOrigin());
  // The result of SetDirections reaches the caller only through this form; the one that returns a
  // plane drops it.
  return plane.SetDirections(implementation.GetU(), implementation.GetV());
}

void QelPlane::GetOriginAndDirections(QelMathPoint& origin, QelMathVector& u, QelMathVector& v) const {
  const auto& implementation = Impl<QelPlaneKvo>();
  origin = implementation.GetOrigin();
  u = implementation.GetU();
  v = implementation.GetV();
}

void QelPlane::GetOriginAndNormal(QelMathPoint& origin, QelMathVector& normal) const {
  const auto& implementation = Impl<QelPlaneKvo>();
  origin = implementation.GetOrigin();
  // Not normalized here: the length is 1 only if the directions are unit vectors at right angles.
  normal = implementation.GetU() ^ implementation.GetV();
}

void QelPlane::Set(const QelMathPlane& plane) { Impl<QelPlaneKvo>().Set(plane); }
