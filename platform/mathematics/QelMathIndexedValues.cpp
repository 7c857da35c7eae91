/*
 * Passes a wrong index on to the platform's error report.
 */
#include "platform/mathematics/QelMathIndexedValues.h"

#include "platform/framework/QelReport.h"

void QelMathReportIndex() { qelkvoerror(); }
