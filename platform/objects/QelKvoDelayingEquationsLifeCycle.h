#pragma once

#include <vector>

#include "platform/objects/QelKvoTransaction.h"

class QelCurve;
class QelSurface;

// Keeps the equations of the added objects until the transaction ends, by one lock on each.
class QEL_EXPORT QelKvoDelayingEquationsLifeCycle : public QelKvoTransaction {
 public:
  QelKvoDelayingEquationsLifeCycle() : QelKvoTransaction(QelKvoDelayingEquations) {}
  ~QelKvoDelayingEquationsLifeCycle() override;

  void AddDelayingCurve(QelCurve* curve);
  void AddDelayingSurface(QelSurface* surface);

 private:
  std::vector<QelCurve*> _curves;
  std::vector<QelSurface*> _surfaces;
};
