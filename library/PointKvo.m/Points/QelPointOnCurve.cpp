/*
 * Forwards the curve and parameter calls of the interface to the QelPointKvo behind it, whose
 * overrides in the concrete class do the work.
 */
#include "platform/interfaces/QelPointOnCurve.h"

#include "library/PointKvo.m/Points/QelPointKvo.h"
#include "platform/objects/QelCrvParam.h"

// Points on edge curves answer these operations too.

QelCrvParam QelPointOnCurve::GetParam() const {
  QelCrvParam result;
  // The by-value form is filled by the by-reference one, so both give the same parameter.
  GetParam(result);
  return result;
}

void QelPointOnCurve::GetParam(QelCrvParam& param) const { Impl<QelPointKvo>().GetParam(param); }

void QelPointOnCurve::SetParam(const QelCrvParam& param) { Impl<QelPointKvo>().SetParam(param); }

QelCurve* QelPointOnCurve::GetCurve() const { return Impl<QelPointKvo>().GetCurve(); }

void QelPointOnCurve::SetCurve(QelCurve* curve) { Impl<QelPointKvo>().SetCurve(curve); }
