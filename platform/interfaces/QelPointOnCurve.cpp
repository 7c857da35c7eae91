/*
 * Reading or setting the parameter or the curve ends in QelUnavailable, which receives the
 * method's name and arguments; nothing is stored here.
 */
#include "platform/interfaces/QelPointOnCurve.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/objects/QelCrvParam.h"

QelCrvParam QelPointOnCurve::GetParam() const {
  QelCrvParam result;
  GetParam(result);
  return result;
}

void QelPointOnCurve::GetParam(QelCrvParam& param) const {
  QelUnavailable("QelPointOnCurve::GetParam", param);
}

void QelPointOnCurve::SetParam(const QelCrvParam& param) {
  QelUnavailable("QelPointOnCurve::SetParam", param);
}

// Without a return statement, this relies on QelUnavailable not coming back.
QelCurve* QelPointOnCurve::GetCurve() const { QelUnavailable("QelPointOnCurve::GetCurve"); }

void QelPointOnCurve::SetCurve(QelCurve* curve) { QelUnavailable("QelPointOnCurve::SetCurve", curve); }
