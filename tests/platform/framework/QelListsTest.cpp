/*
 * Checks that lists count positions from 1 and what they do outside their range: the pointer list
 * reports and answers null, the value list throws. The ordered set and map must keep the order of
 * insertion, whatever the order of the keys.
 */
#include "platform/framework/QelLists.h"

#include <gtest/gtest.h>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelOrderedMap.h"
#include "platform/framework/QelOrderedSet.h"
#include "platform/framework/QelReport.h"

TEST(QelListsTest, PointerListAnswersNullWithAReportOutside) {
  int one = 1, two = 2, three = 3;
  QelListPtr<int> list{&one, &two, &three};
  EXPECT_EQ(list[1], &one);
  EXPECT_EQ(list.Locate(&three), 3);
  list.RemovePosition(1);
  EXPECT_EQ(list, (QelListPtr<int>{&two, &three}));
  // 0 can stand for absence because positions start at 1.
  EXPECT_EQ(list.Locate(&one), 0);

  int reports = 0;
  // The handler captures nothing, so the counter reaches it through the context pointer. It must
  // be unset before the counter's scope ends.
  QelSetReportHandler(
      [](const QelReport& report, void* count) {
        EXPECT_EQ(report.kind, QelReportKind::NullPointer);
        ++*static_cast<int*>(count);
      },
      &reports);
  EXPECT_EQ(list[0], nullptr);
  EXPECT_EQ(list[3], nullptr);
  list.RemovePosition(3);
  QelSetReportHandler(nullptr, nullptr);
  // Two entries are left, so reading 0, reading 3 and removing 3 report once each.
  EXPECT_EQ(reports, 3);
  EXPECT_EQ(list.Size(), 2);
}

TEST(QelListsTest, ValueListThrowsOutside) {
  QelRawCollint list{5};
  list.Size(3, 7);
  EXPECT_EQ(list, (QelRawCollint{5, 7, 7}));
  try {
    list[4] = 0;
    FAIL() << "nothing thrown";
  } catch (const QelGeometricObjectsInputError& error) {
    EXPECT_EQ(error.GetCode(), 0x20006u);
    // The numbers match the first and last valid positions, not the 4 asked for.
    EXPECT_EQ(error.GetNumbers(), (std::vector<double>{1, 3}));
  }
}

TEST(QelListsTest, OrderedSetAndMapKeepTheOrderOfInsertion) {
  QelOrderedSet<int> set;
  EXPECT_TRUE(set.Insert(9));
  EXPECT_TRUE(set.Insert(3));
  EXPECT_FALSE(set.Insert(9));
  EXPECT_EQ(std::vector<int>(set.begin(), set.end()), (std::vector<int>{9, 3}));

  QelOrderedMap<int, char> map;
  map.Set(9, 'a');
  map.Set(3, 'b');
  // Setting a key again replaces its value but not its place: 9 stays ahead of 3.
  map.Set(9, 'c');
  EXPECT_EQ((std::vector<std::pair<int, char>>(map.begin(), map.end())),
            (std::vector<std::pair<int, char>>{{9, 'c'}, {3, 'b'}}));
  EXPECT_EQ(*map.Find(3), 'b');
  EXPECT_EQ(map.Find(4), nullptr);
}
