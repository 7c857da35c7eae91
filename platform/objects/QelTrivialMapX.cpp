#include "platform/objects/QelTrivialMapX.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelCrvLimits.h"

QelTrivialMapX::QelTrivialMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                               double gap)
    : QelMapX(reference, curve, gap), _refRange(GetValues(limits)) {}

QelTrivialMapX::QelTrivialMapX(const QelCurve* reference, double low, double high, const QelCurve* curve,
                               double gap)
    : QelMapX(reference, curve, gap), _refRange(InOrder(low, high)) {}

QelMathInterval QelTrivialMapX::GetRange(bool /*onReference*/) const { return _refRange; }

void QelTrivialMapX::SetRange(bool /*onReference*/, const QelMathInterval& range) { _refRange = range; }

void QelTrivialMapX::Dump(QelKvoOutput& output) const { output << "Trivial mapping\n"; }
