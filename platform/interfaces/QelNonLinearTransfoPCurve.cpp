/*
 * The request goes to QelUnavailable under the method's qualified name; no pointer is returned
 * here.
 */
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"

#include "platform/interfaces/QelUnavailable.h"

QelPCurve* QelNonLinearTransfoPCurve::GetSourcePCurve() const {
  QelUnavailable("QelNonLinearTransfoPCurve::GetSourcePCurve");
}
