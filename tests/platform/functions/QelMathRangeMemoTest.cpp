/*
 * Checks that values remembered for one function are not handed out for its successor at the same
 * address.
 */
#include "platform/functions/QelMathRangeMemo.h"

#include <gtest/gtest.h>

#include <optional>

#include "platform/functions/QelMathCombinationXY.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPolynomXY.h"

// The next function at the same place in memory has its own values.
TEST(QelMathRangeMemoTest, ForgetsFunctionsThatAreGone) {
  const double one[] = {1};
  const QelMathPolynomXY part(0, 0, one, 0, 0);
  const QelMathFunctionXY* const parts[] = {&part, &part, &part};
  const double weights[] = {1, 1, 1};
  const QelMathCombinationXY coordinates(3, parts, weights, 0);
  // The calls below are static and don't receive the memo, so it has to stay alive around them.
  const QelMathRangeMemo memo(coordinates);

  std::optional<QelMathLinearX> f;
  for (const double slope : {1.0, 2.0}) {
    // emplace destroys the old function and builds the new one in the same storage. Stale values
    // would give 5 instead of 10.
    f.emplace(0, slope);
    double value;
    QelMathRangeMemo::EvalOrders(*f, 5, 0, &value);
    EXPECT_EQ(value, 5 * slope);
    EXPECT_EQ(QelMathRangeMemo::EvalInterval(*f, {1, 3}, 0).GetHigh(), 3 * slope);
  }
}
