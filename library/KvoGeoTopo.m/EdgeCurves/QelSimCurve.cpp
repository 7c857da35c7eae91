#include "platform/interfaces/QelSimCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelSimCurve::Set(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                      const QelRawCollint& orientations, double gap) {
  QelUnavailable("QelSimCurve::Set", curves, limits, orientations, gap);
}

void QelSimCurve::Append(QelCurve* curve) { QelUnavailable("QelSimCurve::Append", curve); }

void QelSimCurve::Append(QelCurve* curve, double gap, short orientation) {
  QelUnavailable("QelSimCurve::Append", curve, gap, orientation);
}
