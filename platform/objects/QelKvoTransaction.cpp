/*
 * Links the transactions of each thread into a list from the innermost outward: construction puts
 * one at the head, destruction takes it out, and the static queries walk the list from the head.
 */
#include "platform/objects/QelKvoTransaction.h"

namespace {
thread_local QelKvoTransaction* innermost = nullptr;
}

QelKvoTransaction::QelKvoTransaction(unsigned kind) : _kind(kind), _outer(innermost) { innermost = this; }

// It has to end on the thread where it began, since only the current thread's list is searched.
QelKvoTransaction::~QelKvoTransaction() {
  // Transactions on the heap can end in another order than they began.
  for (QelKvoTransaction** link = &innermost; *link; link = &(*link)->_outer) {
    if (*link != this) continue;
    *link = _outer;
    return;
  }
}

QelKvoTransaction* QelKvoTransaction::TrueSearch(unsigned kind, int) {
  QelKvoTransaction* transaction = innermost;
  while (transaction && transaction->_kind != kind) transaction = transaction->_outer;
  return transaction;
}

bool QelKvoTransaction::UsedTransactions() { return innermost != nullptr; }

unsigned QelKvoTransaction::AllKindOfTransactions() {
  unsigned kinds = 0;
  for (const QelKvoTransaction* transaction = innermost; transaction; transaction = transaction->_outer) {
    kinds |= transaction->_kind;
  }
  return kinds;
}
