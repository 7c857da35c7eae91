#include "platform/objects/QelKvoTransaction.h"

namespace {
thread_local QelKvoTransaction* innermost = nullptr;
}

QelKvoTransaction::QelKvoTransaction(unsigned kind) : kind_(kind), outer_(innermost) { innermost = this; }

QelKvoTransaction::~QelKvoTransaction() {
  // Transactions on the heap can end in another order than they began.
  for (QelKvoTransaction** link = &innermost; *link; link = &(*link)->outer_) {
    if (*link != this) continue;
    *link = outer_;
    return;
  }
}

QelKvoTransaction* QelKvoTransaction::TrueSearch(unsigned kind, int) {
  QelKvoTransaction* transaction = innermost;
  while (transaction && transaction->kind_ != kind) transaction = transaction->outer_;
  return transaction;
}

bool QelKvoTransaction::UsedTransactions() { return innermost != nullptr; }

unsigned QelKvoTransaction::AllKindOfTransactions() {
  unsigned kinds = 0;
  for (const QelKvoTransaction* transaction = innermost; transaction; transaction = transaction->outer_) {
    kinds |= transaction->kind_;
  }
  return kinds;
}
