/*
 * Passes the calls made on a surface of revolution to its implementation, reached through Impl. No
 * state is kept here, and arguments go on unchecked, so checks and errors are the
 * implementation's. Results come back as return values or through output arguments.
 */
#include "platform/interfaces/QelRevolutionSurface.h"

#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvo.h"
#include "platform/framework/QelKvoOutput.h"

// Gives the whole profile curve, but limits that cover just the part used by the surface's present
// limits. For another part of the surface, GetProfileLimits takes the limits as an argument.
QelCurve* QelRevolutionSurface::GetProfile(QelCrvLimits& limits) const {
  const auto& implementation = Impl<QelRevolutionSurfaceKvo>();
  implementation.GetProfileLimits(implementation.GetLimits(), limits);
  return implementation.GetProfileCurve();
}

QelCurve* QelRevolutionSurface::GetProfileCurve() const {
  return Impl<QelRevolutionSurfaceKvo>().GetProfileCurve();
}

void QelRevolutionSurface::GetProfileLimits(const QelSurLimits& limits, QelCrvLimits& profileLimits) const {
  Impl<QelRevolutionSurfaceKvo>().GetProfileLimits(limits, profileLimits);
}

void QelRevolutionSurface::GetULimits(QelCrvLimits& limits) const {
  Impl<QelRevolutionSurfaceKvo>().GetULimits(limits);
}

QelMathAxis QelRevolutionSurface::GetAxis() const {
  // The warning is printed at each call; the overload with an output argument gives the same axis
  // without it.
  QelPrintFixed(
      "Warning.  ne plus utiliser QelMathAxis QelRevolutionSurfaceKvo::GetAxis()."
      " Remplacer par void QelRevolutionSurfaceKvo::GetAxis(QelMathAxis &oMathAxis) const. Merci.\n");
  return Impl<QelRevolutionSurfaceKvo>().GetAxis();
}

void QelRevolutionSurface::GetAxis(QelMathAxis& axis) const {
  axis = Impl<QelRevolutionSurfaceKvo>().GetAxis();
}

void QelRevolutionSurface::GetAxis(QelMathPoint& origin, QelMathVector& first, QelMathVector& second,
                                   QelMathVector& third) const {
  // Origin and directions are read from one copy of the axis, so they belong together.
  const QelMathAxis axis = Impl<QelRevolutionSurfaceKvo>().GetAxis();
  origin = axis.GetOrigin();
  axis.GetDirections(first, second, third);
}

double QelRevolutionSurface::GetStartAngle() const { return Impl<QelRevolutionSurfaceKvo>().GetStartAngle(); }

double QelRevolutionSurface::GetEndAngle() const { return Impl<QelRevolutionSurfaceKvo>().GetEndAngle(); }

void QelRevolutionSurface::Set(QelCurve* profile, const QelCrvLimits& limits, const QelMathAxis& axis,
                               const double& startAngle, const double& endAngle) {
  Impl<QelRevolutionSurfaceKvo>().Set(profile, limits, axis, startAngle, endAngle);
}

// UpdateOptData runs first, then the surface is marked through IsTrimmed. The qualified name picks
// the version of QelGeometryKvo, whatever a class in between overrides.
void QelRevolutionSurface::UpdateCache() {
  auto& implementation = Impl<QelRevolutionSurfaceKvo>();
  implementation.UpdateOptData();
  implementation.QelGeometryKvo::IsTrimmed(1);
}

void QelRevolutionSurface::SetProfile(QelCurve* profile) {
  Impl<QelRevolutionSurfaceKvo>().SetProfile(profile);
}

void QelRevolutionSurface::SetAxis(const QelMathAxis& axis) { Impl<QelRevolutionSurfaceKvo>().SetAxis(axis); }

void QelRevolutionSurface::SetStartAngle(double angle) {
  Impl<QelRevolutionSurfaceKvo>().SetStartAngle(angle);
}

void QelRevolutionSurface::SetEndAngle(double angle) { Impl<QelRevolutionSurfaceKvo>().SetEndAngle(angle); }

void QelRevolutionSurface::SetMeanAngle(double angle) { Impl<QelRevolutionSurfaceKvo>().SetMeanAngle(angle); }

void QelRevolutionSurface::ScaleVParameter(double factor) {
  Impl<QelRevolutionSurfaceKvo>().ScaleVParameter(factor);
}
