/*
 * Checks how values and ranges are shifted by whole periods, with numbers small enough to follow
 * by hand. A turn is given by one range whose length is the period, so {10, 14} means steps of 4.
 * Single values are compared directly, and ranges through a helper that compares both ends.
 */
#include "platform/mathematics/QelMathTurns.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

void ExpectRange(const QelMathInterval& range, double low, double high) {
  EXPECT_DOUBLE_EQ(range.GetLow(), low);
  EXPECT_DOUBLE_EQ(range.GetHigh(), high);
}

TEST(QelMathTurns, MovesByWholeTurns) {
  const QelMathTurns turns({10, 14});
  EXPECT_EQ(turns.MoveInto({30, 33}, 11), 31);
  EXPECT_EQ(turns.MoveInto({-30, -27}, 11), -29);
  EXPECT_EQ(turns.MoveInto({30, 36}, 35), 35);  // it's there already
  EXPECT_EQ(turns.MoveInto({30, 31}, 12), 12);  // not within
  // The candidates around 101 are 99.5 and 103.5, and 99.5 is the closer one.
  EXPECT_EQ(turns.MoveNear(101, 11.5), 99.5);
  ExpectRange(turns.MoveTowards({20, 22}, {9, 10}), 21, 22);
  ExpectRange(turns.MoveTowards({20, 22}, {9, 13}), 9, 13);  // it covers everything

  const QelMathTurns none({10, 14}, false);
  EXPECT_EQ(none.MoveInto({30, 33}, 11), 11);
  EXPECT_FALSE(none.IsWholeTurn({10, 14}));
  ExpectRange(none.GetCommon({10, 14}, {13, 20}), 13, 14);
}

TEST(QelMathTurns, FindsWhatRangesHaveInCommon) {
  const QelMathTurns turns({0, 10});
  // With a period of 10, {28, 32} comes to {-2, 2} and {8, 12}, which meet {1, 9} in two parts of
  // equal length, and GetCommon gives the lower. When range is a whole turn, GetCommon gives {7,
  // 11} in one piece although it runs past the end, while ForEachCommon splits it there.
  const struct {
    QelMathInterval range, other, longest;
    int parts;
  } cases[] = {{{2, 5}, {34, 37}, {4, 5}, 1}, {{2, 5}, {35, 37}, {}, 0}, {{1, 9}, {28, 32}, {1, 2}, 2},
               {{1, 9}, {27, 32}, {7, 9}, 2}, {{2, 5}, {-7, -7}, {}, 1}, {{0, 10}, {57, 61}, {7, 11}, 2},
               {{2, 5}, {57, 67}, {2, 5}, 1}};
  for (const auto& [range, other, longest, parts] : cases) {
    SCOPED_TRACE(other.GetLow());
    int count = 0;
    turns.ForEachCommon(range, other, [&](const QelMathInterval& part) {
      EXPECT_TRUE(part.IsIncludedIn(range));
      ++count;
    });
    EXPECT_EQ(count, parts);
    ExpectRange(turns.GetCommon(range, other), longest.GetLow(), longest.GetHigh());
  }
  ExpectRange(turns.FoldInto({0, 10}, {32, 35}), 2, 5);
  ExpectRange(turns.FoldInto({0, 10}, {38, 41}), 0, 10);
  ExpectRange(turns.FoldInto({2, 5}, {5, 7}), 2, 5);  // they only touch
  ExpectRange(turns.FoldInto({2, 5}, {5, 5}), 5, 5);
}

}  // namespace
