#include "platform/functions/QelMathFunctionDebugTool.h"

#include <gtest/gtest.h>

#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathLinearX.h"

TEST(QelMathFunctionDebugToolTest, WritesValueAndSlopeAtEqualSteps) {
  QelKvoOutput output(3);
  const QelMathLinearX line(1, 2);
  QelMathFunctionDebugTool(output).SampleDumpAndDerivControl(&line, 1, 1, 2, 0, 1, 0, 1);
  EXPECT_EQ("0 1 2\n0.5 2 2\n1 3 2\n", output.GetText());
}
