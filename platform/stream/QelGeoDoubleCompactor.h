#pragma once

#include <memory>

#include "platform/framework/QelExport.h"
#include "platform/stream/QelDoubleCompactor.h"

// Base of the classes that store the arrays of one kind of geometry, each value against a prediction made
// from those before it.
class QEL_EXPORT QelGeoDoubleCompactor {
 public:
  // Without a stream there is no compactor, and a pass does nothing.
  QelGeoDoubleCompactor(unsigned version, QelMathStreamImpl* stream, QelMathStreamBits::FlowType flow);
  virtual ~QelGeoDoubleCompactor();
  QelGeoDoubleCompactor(const QelGeoDoubleCompactor&) = delete;
  QelGeoDoubleCompactor& operator=(const QelGeoDoubleCompactor&) = delete;

 protected:
  // Subtracts the first parameter from all.
  static void ReframeParam(double* parameters, int count, bool);

  unsigned _version;
  QelMathStreamBits::FlowType _flow;
  std::unique_ptr<QelDoubleCompactor> _compactor;
  unsigned char _flag = 0;
};
