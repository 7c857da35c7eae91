#pragma once

#include "platform/framework/QelLists.h"
#include "platform/objects/QelKvoTransaction.h"

// Tells which surfaces an edge curve is evaluated on just now.
class QEL_EXPORT QelKvoVuskEdgeCurveEvaluator : public QelKvoTransaction {
 public:
  explicit QelKvoVuskEdgeCurveEvaluator(const QelListPtrQelGeometry& supports)
      : QelKvoTransaction(QelKvoEvaluatingEdgeCurve), _supports(supports) {}

  void GetSupport(QelListPtrQelGeometry& supports) const { supports = _supports; }

 private:
  QelListPtrQelGeometry _supports;
};
