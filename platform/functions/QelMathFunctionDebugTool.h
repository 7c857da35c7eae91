#pragma once

#include "platform/framework/QelExport.h"

class QelKvoOutput;
class QelMathFunctionX;

// Writes functions as tables of samples.
class QEL_EXPORT QelMathFunctionDebugTool {
 public:
  explicit QelMathFunctionDebugTool(QelKvoOutput& output) : _output(output) {}

  // n + 1 lines with x, f and f' at equal steps from start to end. The other arguments are not used.
  void SampleDumpAndDerivControl(const QelMathFunctionX* function, int, int, int n, double start, double end,
                                 double, double) const;

 private:
  QelKvoOutput& _output;
};
