/*
 * Offers a line's origin and direction in two forms, by value and through a reference. The value
 * forms call the reference forms, which, like the setters, pass their name and arguments to
 * QelUnavailable.
 */
#include "platform/interfaces/QelLine.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"

QelMathPoint QelLine::GetOrigin() const {
  // Filled by the overload below, which the argument selects. The value is returned only if that
  // call comes back.
  QelMathPoint result;
  GetOrigin(result);
  return result;
}

void QelLine::GetOrigin(QelMathPoint& point) const { QelUnavailable("QelLine::GetOrigin", point); }

QelMathVector QelLine::GetDirection() const {
  QelMathVector result;
  GetDirection(result);
  return result;
}

void QelLine::GetDirection(QelMathVector& vector) const { QelUnavailable("QelLine::GetDirection", vector); }

void QelLine::Set(const QelMathPoint& origin, const QelMathDirection& direction) {
  QelUnavailable("QelLine::Set", origin, direction);
}

void QelLine::Set(const QelMathPoint& first, const QelMathPoint& second) {
  QelUnavailable("QelLine::Set", first, second);
}

void QelLine::SetOrigin(const QelMathPoint& origin) { QelUnavailable("QelLine::SetOrigin", origin); }

void QelLine::SetDirection(const QelMathVector& direction) {
  QelUnavailable("QelLine::SetDirection", direction);
}
