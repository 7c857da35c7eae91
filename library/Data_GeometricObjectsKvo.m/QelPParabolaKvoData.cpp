/*
 * Streams the branch through the shared ExchangeBranch, under its own three labels.
 */
#include "library/CurveKvo.m/PConics/QelPParabolaKvo.h"

void QelPParabolaKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeBranch(record, "VertexU", "VertexV", "FocalParam");
}
