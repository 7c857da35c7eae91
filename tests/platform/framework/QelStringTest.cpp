/*
 * Checks the text made from numbers by printf formats: %g keeps six significant digits, negative
 * zero keeps its sign, and a negative NaN loses it.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "platform/framework/QelString.h"

TEST(QelStringTest, NumberText) {
  const struct {
    double value;
    const char* format;
    const char* text;
  } cases[] = {
      {1.0 / 3.0, "%g", "0.333333"}, {1e-7, "%g", "1e-07"}, {1234567.0, "%g", "1.23457e+06"},
      {2.5, "%12g", "         2.5"}, {-0.0, "%g", "-0"},    {-std::nan(""), "%g", "nan"},
  };
  for (const auto& c : cases) EXPECT_EQ(QelNumberText(c.value, c.format), c.text);
  EXPECT_EQ(QelUnicodeString::BuildFromNum(2.5, "%g").Append(" mm"), "2.5 mm");
}
