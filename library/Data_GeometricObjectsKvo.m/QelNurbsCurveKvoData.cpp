/*
 * Exchanges the curve as a full record, knot vector first.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"

void QelNurbsCurveKvo::Exchange(QelKvoStreamImpl& record) { ExchangeNurbs(record, RecordForm::KnotsFirst); }
