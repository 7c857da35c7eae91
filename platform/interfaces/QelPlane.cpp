/*
 * Passes each request for the plane's geometry, or for a change of it, to QelUnavailable with the
 * method's name and arguments; the form by value gets there through the one by reference.
 */
#include "platform/interfaces/QelPlane.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathPlane.h"

QelMathPlane QelPlane::GetMathPlane() const {
  QelMathPlane plane;
  // The int result is dropped, so a caller who must know whether the directions were accepted
  // needs the form by reference.
  GetMathPlane(plane);
  return plane;
}

int QelPlane::GetMathPlane(QelMathPlane& plane) const { QelUnavailable("QelPlane::GetMathPlane", plane); }

void QelPlane::GetOriginAndDirections(QelMathPoint& origin, QelMathVector& u, QelMathVector& v) const {
  QelUnavailable("QelPlane::GetOriginAndDirections", origin, u, v);
}

void QelPlane::GetOriginAndNormal(QelMathPoint& origin, QelMathVector& normal) const {
  QelUnavailable("QelPlane::GetOriginAndNormal", origin, normal);
}

void QelPlane::Set(const QelMathPlane& plane) { QelUnavailable("QelPlane::Set", plane); }
