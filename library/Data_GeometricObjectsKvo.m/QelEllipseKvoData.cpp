/*
 * Streams an ellipse through ExchangeConic, labelling the major axis before the minor.
 */
#include "library/CurveKvo.m/Conics/QelEllipseKvo.h"

void QelEllipseKvo::Exchange(QelKvoStreamImpl& record) { ExchangeConic(record, "MajorAxis", "MinorAxis"); }
