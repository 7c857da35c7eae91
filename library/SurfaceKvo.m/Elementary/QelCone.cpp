#include "platform/interfaces/QelCone.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/mathematics/QelMathPoint.h"

void QelCone::SetOrigin(const QelMathPoint& origin) { QelUnavailable("QelCone::SetOrigin", origin); }

double QelCone::GetConeAngle() const { QelUnavailable("QelCone::GetConeAngle"); }

double QelCone::GetStartRadius() const { QelUnavailable("QelCone::GetStartRadius"); }

double QelCone::GetStartAngle() const { QelUnavailable("QelCone::GetStartAngle"); }

double QelCone::GetEndAngle() const { QelUnavailable("QelCone::GetEndAngle"); }

double QelCone::GetStartRuleLength() const { QelUnavailable("QelCone::GetStartRuleLength"); }

double QelCone::GetEndRuleLength() const { QelUnavailable("QelCone::GetEndRuleLength"); }

double QelCone::GetUScale() const { QelUnavailable("QelCone::GetUScale"); }

void QelCone::SetUScale(double scale) { QelUnavailable("QelCone::SetUScale", scale); }

double QelCone::GetVScale() const { QelUnavailable("QelCone::GetVScale"); }

void QelCone::SetVScale(double scale) { QelUnavailable("QelCone::SetVScale", scale); }

double QelCone::GetVAtLenZero() const { QelUnavailable("QelCone::GetVAtLenZero"); }

void QelCone::SetVAtLenZero(double v) { QelUnavailable("QelCone::SetVAtLenZero", v); }

double QelCone::GetSemiAngle() const { QelUnavailable("QelCone::GetSemiAngle"); }

QelMathPoint QelCone::GetApex() const {
  QelMathPoint result;
  GetApex(result);
  return result;
}

void QelCone::GetApex(QelMathPoint& point) const { QelUnavailable("QelCone::GetApex", point); }

double QelCone::GetRadius(double v) const { QelUnavailable("QelCone::GetRadius", v); }
