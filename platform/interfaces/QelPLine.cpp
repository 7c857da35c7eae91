/*
 * Queries and setters of the line alike pass their qualified name, and the setters their arguments
 * too, to QelUnavailable. The queries have no return statement, so that call must not come back to
 * them.
 */
#include "platform/interfaces/QelPLine.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/objects/QelSurParam.h"

QelIsoParameter QelPLine::GetIsoKind() const { QelUnavailable("QelPLine::GetIsoKind"); }

QelSurParam QelPLine::GetStartPoint() const { QelUnavailable("QelPLine::GetStartPoint"); }

QelSurParam QelPLine::GetEndPoint() const { QelUnavailable("QelPLine::GetEndPoint"); }

void QelPLine::Set(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  // The support goes on as given, with no null check here.
  QelUnavailable("QelPLine::Set", start, end, support);
}

void QelPLine::SetStartPoint(const QelSurParam& start) { QelUnavailable("QelPLine::SetStartPoint", start); }

void QelPLine::SetEndPoint(const QelSurParam& end) { QelUnavailable("QelPLine::SetEndPoint", end); }
