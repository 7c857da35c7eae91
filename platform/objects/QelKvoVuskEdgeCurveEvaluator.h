#pragma once

#include "platform/framework/QelLists.h"
#include "platform/objects/QelKvoTransaction.h"

// Tells which surfaces an edge curve is evaluated on just now.
class QEL_EXPORT QelKvoVuskEdgeCurveEvaluator : public QelKvoTransaction {
 public:
  explicit QelKvoVuskEdgeCurveEvaluator(const QelListPtrQelGeometry& supports)
      : QelKvoTransaction(QelKvoEvaluatingEdgeCurve), supports_(supports) {}

  void GetSupport(QelListPtrQelGeometry& supports) const { supports = supports_; }

 private:
  QelListPtrQelGeometry supports_;
};
