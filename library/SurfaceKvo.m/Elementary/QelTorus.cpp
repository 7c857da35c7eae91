#include "platform/interfaces/QelTorus.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelTorus::SetOrigin(const QelMathPoint& origin) { QelUnavailable("QelTorus::SetOrigin", origin); }

double QelTorus::GetMajorRadius() const { QelUnavailable("QelTorus::GetMajorRadius"); }

double QelTorus::GetMajorStartAngle() const { QelUnavailable("QelTorus::GetMajorStartAngle"); }

double QelTorus::GetMajorEndAngle() const { QelUnavailable("QelTorus::GetMajorEndAngle"); }

double QelTorus::GetMinorRadius() const { QelUnavailable("QelTorus::GetMinorRadius"); }

double QelTorus::GetMinorStartAngle() const { QelUnavailable("QelTorus::GetMinorStartAngle"); }

double QelTorus::GetMinorEndAngle() const { QelUnavailable("QelTorus::GetMinorEndAngle"); }

void QelTorus::SetMinorPeriodStart(double angle) { QelUnavailable("QelTorus::SetMinorPeriodStart", angle); }

void QelTorus::SetMinorPeriodEnd(double angle) { QelUnavailable("QelTorus::SetMinorPeriodEnd", angle); }

double QelTorus::GetUScale() const { QelUnavailable("QelTorus::GetUScale"); }

void QelTorus::SetUScale(double scale) { QelUnavailable("QelTorus::SetUScale", scale); }

double QelTorus::GetVScale() const { QelUnavailable("QelTorus::GetVScale"); }

void QelTorus::SetVScale(double scale) { QelUnavailable("QelTorus::SetVScale", scale); }

double QelTorus::GetAngleShift() const { QelUnavailable("QelTorus::GetAngleShift"); }

void QelTorus::SetAngleShift(int turns) { QelUnavailable("QelTorus::SetAngleShift", turns); }

bool QelTorus::IsOuterPart() const { QelUnavailable("QelTorus::IsOuterPart"); }
