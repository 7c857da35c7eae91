/*
 * Hands requests for the rule, the source curve and the update to QelUnavailable.
 */
#include "platform/interfaces/QelProcCurve.h"

#include "platform/interfaces/QelUnavailable.h"

QelProcCurveDef* QelProcCurve::GetDefinition() const { QelUnavailable("QelProcCurve::GetDefinition"); }

QelCurve* QelProcCurve::GetCurve() const { QelUnavailable("QelProcCurve::GetCurve"); }

// The order matters: first is the number of arcs, second the index offset.
void QelProcCurve::UpdateAfterExtrapolation(int first, int second) {
  QelUnavailable("QelProcCurve::UpdateAfterExtrapolation", first, second);
}
