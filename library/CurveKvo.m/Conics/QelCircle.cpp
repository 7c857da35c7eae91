/*
 * Passes the calls on a circle's radius, angles and definition from the interface on to
 * QelCircleKvo, which holds the data and makes the checks; nothing is stored or tested here.
 */
#include "platform/interfaces/QelCircle.h"

#include "library/CurveKvo.m/Conics/QelCircleKvo.h"

double QelCircle::GetRadius() const { return Impl<QelCircleKvo>().GetRadius(); }

double QelCircle::GetStartAngle() const { return Impl<QelCircleKvo>().GetStartAngle(); }

double QelCircle::GetEndAngle() const { return Impl<QelCircleKvo>().GetEndAngle(); }

void QelCircle::Set(double radius, const QelMathPlane& plane, double startAngle, double endAngle) {
  Impl<QelCircleKvo>().Set(radius, plane, startAngle, endAngle);
}

void QelCircle::SetRadius(double radius) { Impl<QelCircleKvo>().SetRadius(radius); }
