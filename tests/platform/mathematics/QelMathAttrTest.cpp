/*
 * Checks that a list finds an attribute only if both name and class match, and that names are
 * compared as text and not by address.
 */
#include "platform/mathematics/QelMathAttr.h"

#include <gtest/gtest.h>

#include <string>

namespace {

TEST(QelMathAttrList, FindsByNameAndClass) {
  const int powers[] = {1, 1};
  QelMathAttrScaleOption scale(1, powers, 2, powers);
  QelMathAttrDoubleValue limit("LimitValue", 2.5);
  QelMathAttrList list;
  list.Add(&scale);
  list.Add(&limit);

  const std::string name = "LimitValue";  // not the same literal
  ASSERT_EQ(list.Find<QelMathAttrDoubleValue>(name.c_str()), &limit);
  EXPECT_EQ(list.Find<QelMathAttrString>("LimitValue"), nullptr);
  EXPECT_EQ(list.Find("AbsoluteExtremum"), nullptr);
  int n = 0;
  const int* const x = list.Find<QelMathAttrScaleOption>(QelMathAttrScaleOption::kName)->GetPowerScaleX(n);
  EXPECT_EQ(n, 2);
  EXPECT_EQ(x[1], 1);
  // n still holds 2, so the getter has to write the 0 itself.
  QelMathAttrScaleOption(0, 3).GetPowerScaleG(n);
  EXPECT_EQ(n, 0);
}

}  // namespace
