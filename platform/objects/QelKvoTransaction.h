#pragma once

#include "platform/framework/QelExport.h"

enum QelKvoTransactionKind : unsigned {
  QelKvoDelayingEquations = 0x40,
  QelKvoMultiCopyPaste = 0x100,
  QelKvoEvaluatingEdgeCurve = 0x400000
};

// Something that a thread is in the middle of, from construction to destruction. Transactions nest.
class QEL_EXPORT QelKvoTransaction {
 public:
  explicit QelKvoTransaction(unsigned kind);
  virtual ~QelKvoTransaction();
  QelKvoTransaction(const QelKvoTransaction&) = delete;
  QelKvoTransaction& operator=(const QelKvoTransaction&) = delete;

  unsigned GetKind() const { return _kind; }
  // The thread's innermost transaction of that kind; null when there is none.
  static QelKvoTransaction* TrueSearch(unsigned kind, int = 0);
  static bool UsedTransactions();           // the thread is in any
  static unsigned AllKindOfTransactions();  // all their kinds

 private:
  unsigned _kind;
  QelKvoTransaction* _outer;
};
