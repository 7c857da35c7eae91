#pragma once

#include "platform/framework/QelExport.h"
#include "platform/stream/QelFixedPoint64.h"

class QelMathStreamImpl;

struct QelMathStreamBits {
  enum FlowType : int { Write = 0, Read = 1 };
};

// Stores numbers by what sets them apart from a prediction: the closer the prediction, the fewer the bytes.
// Nothing is lost. Writer and reader must give the same references in the same order.
class QEL_EXPORT QelDoubleCompactor {
 public:
  QelDoubleCompactor(QelMathStreamImpl& stream, QelMathStreamBits::FlowType) : _stream(stream) {}

  void WriteDoubleStandard(double value, int = 0);  // in full
  double ReadDoubleStandard();
  // All values against the one reference. Precision and order change nothing.
  void WriteDoubleWithRef(const double* value, const QelFixedPoint64::Number& reference, int count,
                          int precision, int order);
  void ReadDoubleWithRef(const QelFixedPoint64::Number& reference, int count, int precision, double* value);
  void EndWrite() {}

 private:
  QelMathStreamImpl& _stream;
};
