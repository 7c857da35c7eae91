/*
 * Passes the calls of the public sphere interface on to the QelSphereKvo behind it, and checks and
 * stores nothing here. Meridian angles belong to the turn around the axis, so their getters read
 * the plain start and end angle; parallel angles run along the profile and have getters of their
 * own.
 */
#include "platform/interfaces/QelSphere.h"

#include "library/SurfaceKvo.m/Elementary/QelSphereKvo.h"

void QelSphere::SetCenter(const QelMathPoint& center) { Impl<QelSphereKvo>().SetOrigin(center); }

double QelSphere::GetRadius() const { return Impl<QelSphereKvo>().GetRadius(); }

void QelSphere::SetRadius(double radius) { Impl<QelSphereKvo>().SetRadius(radius); }

double QelSphere::GetMeridianStartAngle() const { return Impl<QelSphereKvo>().GetStartAngle(); }

double QelSphere::GetMeridianEndAngle() const { return Impl<QelSphereKvo>().GetEndAngle(); }

double QelSphere::GetParallelStartAngle() const { return Impl<QelSphereKvo>().GetParallelStartAngle(); }

double QelSphere::GetParallelEndAngle() const { return Impl<QelSphereKvo>().GetParallelEndAngle(); }

void QelSphere::Set(const QelMathAxis& axis, double radius, double merStart, double merEnd, double parStart,
                    double parEnd) {
  Impl<QelSphereKvo>().Set(axis, radius, merStart, merEnd, parStart, parEnd);
}
