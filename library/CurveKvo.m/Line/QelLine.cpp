/*
 * Hands every call of the line interface on to QelLineKvo, which holds the data and checks the
 * input; nothing is stored or tested here.
 */
#include "platform/interfaces/QelLine.h"

#include "library/CurveKvo.m/Line/QelLineKvo.h"

QelMathPoint QelLine::GetOrigin() const { return Impl<QelLineKvo>().GetOrigin(); }

void QelLine::GetOrigin(QelMathPoint& point) const { point = Impl<QelLineKvo>().GetOrigin(); }

QelMathVector QelLine::GetDirection() const { return Impl<QelLineKvo>().GetDirection(); }

void QelLine::GetDirection(QelMathVector& vector) const { vector = Impl<QelLineKvo>().GetDirection(); }

void QelLine::Set(const QelMathPoint& origin, const QelMathDirection& direction) {
  Impl<QelLineKvo>().SetFromPointAndDirection(origin, direction);
}

// Unlike the overload with a direction, which lets the line run as far as the model allows, this
// one ends it at the two points.
void QelLine::Set(const QelMathPoint& first, const QelMathPoint& second) {
  Impl<QelLineKvo>().SetFromPoints(first, second);
}

void QelLine::SetOrigin(const QelMathPoint& origin) { Impl<QelLineKvo>().SetOrigin(origin); }

void QelLine::SetDirection(const QelMathVector& direction) { Impl<QelLineKvo>().SetDirection(direction); }
