/*
 * Answers GetForeignData by passing its own qualified name to QelUnavailable.
 */
#include "platform/interfaces/QelIForeignPCurve.h"

#include "platform/interfaces/QelUnavailable.h"

QelForeignPCurveData* QelIForeignPCurve::GetForeignData() const {
  QelUnavailable("QelIForeignPCurve::GetForeignData");
}
