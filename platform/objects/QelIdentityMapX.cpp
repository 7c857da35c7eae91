/*
 * Maps a curve to its reference by equal parameters while each curve keeps a range of its own,
 * until Simplify finds both ranges equal within GetNoise and goes on with the one-range trivial
 * mapping.
 */
#include "platform/objects/QelIdentityMapX.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelCrvLimits.h"

QelIdentityMapX::QelIdentityMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                                 const QelCrvLimits& curveLimits, double gap)
    : QelTrivialMapX(reference, GetValues(limits), curve, GetValues(curveLimits), gap) {}

QelIdentityMapX::QelIdentityMapX(const QelCurve* reference, double low, double high, const QelCurve* curve,
                                 double curveLow, double curveHigh, double gap)
    : QelTrivialMapX(reference, InOrder(low, high), curve, InOrder(curveLow, curveHigh), gap) {}

QelMapX* QelIdentityMapX::Simplify() {
  const double difference =
      std::max(std::abs(GetRefCurveLow() - GetCurveLow()), std::abs(GetRefCurveHigh() - GetCurveHigh()));
  if (!(difference <= GetNoise())) return this;
  // Only the reference range is handed on, as the other one differs from it by no more than the
  // noise.
  return Simplest(std::make_unique<QelTrivialMapX>(GetRefCurve(), GetRefCurveLow(), GetRefCurveHigh(),
                                                   GetCurve(), GetMaxGap()));
}

double QelIdentityMapX::GetNoise() const {
  double largest = 0;
  for (const double value : {GetRefCurveLow(), GetRefCurveHigh(), GetCurveLow(), GetCurveHigh()})
    largest = std::max(largest, std::abs(value));
  // The 1 keeps the limit above zero for ranges around 0. A largest end of 999 gives 1e-12 * 1000
  // = 1e-9.
  return 1e-12 * (1 + largest);
}

void QelIdentityMapX::Dump(QelKvoOutput& output) const { output << "Identity mapping\n"; }
