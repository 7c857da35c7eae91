/*
 * Answers GetForeignData by handing the method's qualified name to QelUnavailable.
 */
#include "platform/interfaces/QelIForeignCurve.h"

#include "platform/interfaces/QelUnavailable.h"

QelForeignCurveData* QelIForeignCurve::GetForeignData() const {
  QelUnavailable("QelIForeignCurve::GetForeignData");
}
