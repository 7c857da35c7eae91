/*
 * Builds a map between two curves over the same parameters by handing the base class one interval
 * twice.
 */
#include "platform/objects/QelTrivialMapX.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelCrvLimits.h"

QelTrivialMapX::QelTrivialMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                               double gap)
    : QelMapX(reference, GetValues(limits), curve, GetValues(limits), gap) {}

QelTrivialMapX::QelTrivialMapX(const QelCurve* reference, double low, double high, const QelCurve* curve,
                               double gap)
    : QelMapX(reference, InOrder(low, high), curve, InOrder(low, high), gap) {}

// The range goes to both curves, whichever was named, because equal parameters need equal ranges.
void QelTrivialMapX::SetRange(bool /*onReference*/, const QelMathInterval& range) {
  QelMapX::SetRange(true, range);
  QelMapX::SetRange(false, range);
}

void QelTrivialMapX::Dump(QelKvoOutput& output) const { output << "Trivial mapping\n"; }
