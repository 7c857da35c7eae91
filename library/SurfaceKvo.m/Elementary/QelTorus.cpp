/*
 * Hands each call of the public torus interface straight to the QelTorusKvo behind the object. No
 * argument is checked or converted here, so the implementation decides what is refused or ignored.
 */
#include "platform/interfaces/QelTorus.h"

#include "library/SurfaceKvo.m/Elementary/QelTorusKvo.h"

void QelTorus::SetOrigin(const QelMathPoint& origin) { Impl<QelTorusKvo>().SetOrigin(origin); }

double QelTorus::GetMajorRadius() const { return Impl<QelTorusKvo>().GetMajorRadius(); }

double QelTorus::GetMajorStartAngle() const { return Impl<QelTorusKvo>().GetStartAngle(); }

double QelTorus::GetMajorEndAngle() const { return Impl<QelTorusKvo>().GetEndAngle(); }

double QelTorus::GetMinorRadius() const { return Impl<QelTorusKvo>().GetMinorRadius(); }

double QelTorus::GetMinorStartAngle() const { return Impl<QelTorusKvo>().GetMinorStartAngle(); }

double QelTorus::GetMinorEndAngle() const { return Impl<QelTorusKvo>().GetMinorEndAngle(); }

// An angle outside -2 * pi to 0, or a period that would cut the present zone, is ignored without
// an error.
void QelTorus::SetMinorPeriodStart(double angle) { Impl<QelTorusKvo>().SetMinorPeriodStart(angle); }

void QelTorus::SetMinorPeriodEnd(double angle) { Impl<QelTorusKvo>().SetMinorPeriodEnd(angle); }

double QelTorus::GetUScale() const { return Impl<QelTorusKvo>().GetUScale(); }

void QelTorus::SetUScale(double scale) { Impl<QelTorusKvo>().SetUScale(scale); }

double QelTorus::GetVScale() const { return Impl<QelTorusKvo>().GetVScale(); }

void QelTorus::SetVScale(double scale) { Impl<QelTorusKvo>().SetVScale(scale); }

double QelTorus::GetAngleShift() const { return Impl<QelTorusKvo>().GetAngleShift(); }

// Takes whole turns, whereas GetAngleShift returns radians: after SetAngleShift(2) it gives 4 *
// pi.
void QelTorus::SetAngleShift(int turns) { Impl<QelTorusKvo>().SetAngleShift(turns); }

bool QelTorus::IsOuterPart() const { return Impl<QelTorusKvo>().IsOuterPart(); }
