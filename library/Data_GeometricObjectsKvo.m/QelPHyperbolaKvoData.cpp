/*
 * Names the fields for ExchangeBranch; giving "B" stores the second length, too.
 */
#include "library/CurveKvo.m/PConics/QelPHyperbolaKvo.h"

void QelPHyperbolaKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeBranch(record, "CenterU", "CenterV", "A", "B");
}
