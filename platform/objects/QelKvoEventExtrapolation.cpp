/*
 * Supplies empty handlers, so that a subscriber overrides just the one for curves or for surfaces.
 */
#include "platform/objects/QelKvoEventExtrapolation.h"

QelKvoEventExtrapolation::~QelKvoEventExtrapolation() = default;

void QelKvoEventExtrapolation::Extrapolation(QelIKvoObject*, const QelCrvLimits&, const QelCrvLimits&) {}

void QelKvoEventExtrapolation::Extrapolation(QelIKvoObject*, const QelSurLimits&, const QelSurLimits&) {}
