/*
 * Exchanges a circle as a conic with a single radius.
 */
#include "library/CurveKvo.m/Conics/QelCircleKvo.h"

void QelCircleKvo::Exchange(QelKvoStreamImpl& record) { ExchangeConic(record, "Radius"); }
