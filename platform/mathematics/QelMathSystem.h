/*
 * Refers to a tolerance object owned elsewhere, which must outlive the map and its copies, since
 * they share it.
 */
#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelTolerance.h"

// Base of maps that keep the tolerance object of their model.
class QEL_EXPORT QelMathSystem {
 public:
  virtual ~QelMathSystem();
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }
  void SetToleranceObject(const QelTolerance& tolerance) { _tolerance = &tolerance; }

 protected:
  explicit QelMathSystem(const QelTolerance& tolerance) : _tolerance(&tolerance) {}
  QelMathSystem(const QelMathSystem&) = default;
  QelMathSystem& operator=(const QelMathSystem&) = default;

 private:
  // Never null, as it is set from references only; a pointer so that assignment can change it.
  const QelTolerance* _tolerance;
};
