#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelKvoVirtual.h"

// A line or a circle as a formula, without limits, factory or persistence. Whoever is handed a new one
// deletes it.
class QEL_EXPORT QelMathCurve : public QelKvoVirtual {
 public:
  virtual ~QelMathCurve();

  // By the type codes of the model's curves; the codes of their branches are answered too.
  virtual bool IsATypeOf(unsigned typeCode) const = 0;

 protected:
  QelMathCurve() = default;
  QelMathCurve(const QelMathCurve&) = default;
  QelMathCurve& operator=(const QelMathCurve&) = default;
};
