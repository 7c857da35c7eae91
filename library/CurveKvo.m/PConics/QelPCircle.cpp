/*
 * Passes each call of the public circle interface on to QelPCircleKvo, which has the data and
 * makes the checks. The GetCenter that writes to an argument goes through the one that returns a
 * value, so the two always agree.
 */
#include "platform/interfaces/QelPCircle.h"

#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"

double QelPCircle::GetRadius() const { return Impl<QelPCircleKvo>().GetRadius(); }

QelSurParam QelPCircle::GetCenter() const { return Impl<QelPCircleKvo>().GetCenter(); }

void QelPCircle::GetCenter(QelSurParam& param) const { param = GetCenter(); }

double QelPCircle::GetStartAngle() const { return Impl<QelPCircleKvo>().GetStartAngle(); }

double QelPCircle::GetEndAngle() const { return Impl<QelPCircleKvo>().GetEndAngle(); }

void QelPCircle::Set(double radius, const QelSurParam& center, double startAngle, double endAngle,
                     QelSurface* support) {
  Impl<QelPCircleKvo>().Set(radius, center, startAngle, endAngle, support);
}

void QelPCircle::SetRadius(double radius) { Impl<QelPCircleKvo>().SetRadius(radius); }

void QelPCircle::SetCenter(const QelSurParam& center) { Impl<QelPCircleKvo>().SetCenter(center); }
