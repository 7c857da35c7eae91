/*
 * Prints a function and its first derivative as a text table of sampled points.
 */
#include "platform/functions/QelMathFunctionDebugTool.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"

void QelMathFunctionDebugTool::SampleDumpAndDerivControl(const QelMathFunctionX* function, int, int, int n,
                                                         double start, double end, double, double) const {
  if (!function) return QelKvonull();
  for (int i = 0; i <= n; ++i) {
    // The sample count includes both ends: n = 4 gives five lines. A negative n prints nothing.
    const double x = QelMathSample(start, end, i, n + 1);
    double f[2];
    function->EvalOrders(x, 1, f);
    _output << x << " " << f[0] << " " << f[1] << "\n";
  }
}
