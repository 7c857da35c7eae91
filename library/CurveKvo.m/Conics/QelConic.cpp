/*
 * Hands a conic's calls over from the interface to QelConicKvo, which holds the data. Plane and
 * centre can each be had as a value or through the caller's object, with equal results.
 */
#include "platform/interfaces/QelConic.h"

#include "library/CurveKvo.m/Conics/QelConicKvo.h"
#include "platform/mathematics/QelMathPlane.h"

QelMathPlane QelConic::GetPlane() const {
  QelMathPlane result;
  GetPlane(result);
  return result;
}

void QelConic::GetPlane(QelMathPlane& plane) const { Impl<QelConicKvo>().GetPlane(plane); }

double QelConic::GetEccentricity() const { return Impl<QelConicKvo>().GetEccentricity(); }

QelMathPoint QelConic::GetCenter() const { return Impl<QelConicKvo>().GetCenter(); }

void QelConic::GetCenter(QelMathPoint& point) const { point = Impl<QelConicKvo>().GetCenter(); }

void QelConic::SetCenter(const QelMathPoint& center) { Impl<QelConicKvo>().SetCenter(center); }
