/*
 * Forwards the public calls of a cone to its implementation, QelConeKvo, reached through Impl,
 * which holds the state. The semi-angle alone is worked out here, from the cone angle.
 */
#include "platform/interfaces/QelCone.h"

#include "library/SurfaceKvo.m/Elementary/QelConeKvo.h"

void QelCone::SetOrigin(const QelMathPoint& origin) { Impl<QelConeKvo>().SetOrigin(origin); }

double QelCone::GetConeAngle() const { return Impl<QelConeKvo>().GetConeAngle(); }

double QelCone::GetStartRadius() const { return Impl<QelConeKvo>().GetStartRadius(); }

double QelCone::GetStartAngle() const { return Impl<QelConeKvo>().GetStartAngle(); }

double QelCone::GetEndAngle() const { return Impl<QelConeKvo>().GetEndAngle(); }

double QelCone::GetStartRuleLength() const { return Impl<QelConeKvo>().GetStartRuleLength(); }

double QelCone::GetEndRuleLength() const { return Impl<QelConeKvo>().GetEndRuleLength(); }

double QelCone::GetUScale() const { return Impl<QelConeKvo>().GetUScale(); }

void QelCone::SetUScale(double scale) { Impl<QelConeKvo>().SetUScale(scale); }

double QelCone::GetVScale() const { return Impl<QelConeKvo>().GetVScale(); }

void QelCone::SetVScale(double scale) { Impl<QelConeKvo>().SetVScale(scale); }

double QelCone::GetVAtLenZero() const { return Impl<QelConeKvo>().GetVAtLenZero(); }

void QelCone::SetVAtLenZero(double v) { Impl<QelConeKvo>().SetVAtLenZero(v); }

// The cone angle lies between a rule and the plane across the axis, the semi-angle between a rule
// and the axis, so the two add up to pi / 2: a cone angle of pi / 6 gives pi / 3.
double QelCone::GetSemiAngle() const { return QelPIBY2 - GetConeAngle(); }

QelMathPoint QelCone::GetApex() const { return Impl<QelConeKvo>().GetApex(); }

void QelCone::GetApex(QelMathPoint& point) const { point = GetApex(); }

double QelCone::GetRadius(double v) const { return Impl<QelConeKvo>().GetRadius(v); }
