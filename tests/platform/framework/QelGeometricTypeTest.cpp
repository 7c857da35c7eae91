/*
 * A table of pairs shows when one geometric type counts as a kind of another.
 */
#include "platform/framework/QelGeometricType.h"

#include <gtest/gtest.h>

TEST(QelGeometricTypeTest, AgreesInTheLeadingDigitsThatAreAsked) {
  constexpr QelGeometricType circle = 0x3310004, pLine = 0x3740004, constantLaw = 0x12000002,
                             plane = 0x6090004;
  // The last hex digit of the asked type tells how many of its eight digits count: 0x3300003
  // compares 033, and 0 compares nothing. With F the whole values must be equal.
  const struct {
    QelGeometricType own, asked;
    bool expected;
  } cases[] = {
      {circle, 0x3300003, true},
      {circle, 0x3320004, false},
      {pLine, 0x3700003, true},
      {pLine, 0x3500003, false},
      {constantLaw, 0x10000001, true},
      {constantLaw, 1, false},
      {plane, 0x6050004, false},
      {plane, 0x609000F, false},
      {plane, plane, true},
      {constantLaw, 0, true},
      {circle, 1, true},
      {0x609000F, 0x609000F, true},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(QelIsTypeOf(c.own, c.asked), c.expected) << std::hex << c.own << " asked " << c.asked;
  }
}
