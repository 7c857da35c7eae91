/*
 * Forwards each call on the public line to its implementation, QelPLineKvo, which checks the
 * points and holds the equation. Nothing is stored here, and what the implementation throws goes
 * on to the caller.
 */
#include "platform/interfaces/QelPLine.h"

#include "library/CurveKvo.m/PLine/QelPLineKvo.h"

QelIsoParameter QelPLine::GetIsoKind() const { return Impl<QelPLineKvo>().GetIsoKind(); }

QelSurParam QelPLine::GetStartPoint() const { return Impl<QelPLineKvo>().GetStartPoint(); }

QelSurParam QelPLine::GetEndPoint() const { return Impl<QelPLineKvo>().GetEndPoint(); }

void QelPLine::Set(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  Impl<QelPLineKvo>().Set(start, end, support);
}

void QelPLine::SetStartPoint(const QelSurParam& start) { Impl<QelPLineKvo>().SetStartPoint(start); }

void QelPLine::SetEndPoint(const QelSurParam& end) { Impl<QelPLineKvo>().SetEndPoint(end); }
