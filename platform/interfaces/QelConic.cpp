/*
 * Gives a conic's plane and centre in two forms, and passes the basic calls to QelUnavailable. The
 * forms that return by value fill a local object through the reference form, so the request itself
 * is written once.
 */
#include "platform/interfaces/QelConic.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathPoint.h"

QelMathPlane QelConic::GetPlane() const {
  QelMathPlane result;
  GetPlane(result);
  return result;
}

void QelConic::GetPlane(QelMathPlane& plane) const { QelUnavailable("QelConic::GetPlane", plane); }

double QelConic::GetEccentricity() const { QelUnavailable("QelConic::GetEccentricity"); }

QelMathPoint QelConic::GetCenter() const {
  QelMathPoint result;
  GetCenter(result);
  return result;
}

void QelConic::GetCenter(QelMathPoint& point) const { QelUnavailable("QelConic::GetCenter", point); }

void QelConic::SetCenter(const QelMathPoint& center) { QelUnavailable("QelConic::SetCenter", center); }
