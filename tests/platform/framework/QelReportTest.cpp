/*
 * Checks how failures are announced: a report goes to the installed handler and lets the caller go
 * on, while a failed assertion throws. The fixture's handler copies each report into _heard, which
 * the first test then reads by position.
 */
#include "platform/framework/QelReport.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "platform/framework/QelError.h"

namespace {

class QelReportTest : public testing::Test {
 protected:
  struct Heard {
    QelReportKind kind;
    std::string text;
    const void* object;
    int number;
  };
  QelReportTest() {
    QelSetReportHandler(
        [](const QelReport& report, void* context) {
          static_cast<QelReportTest*>(context)->_heard.push_back(
              {report.kind, report.text, report.object, report.number});
        },
        this);
  }
  // The handler holds the fixture's address, so it has to go before the fixture does.
  ~QelReportTest() override { QelSetReportHandler(nullptr, nullptr); }

  std::vector<Heard> _heard;
};

}  // namespace

TEST_F(QelReportTest, EveryReportReachesTheHandlerAndReturns) {
  const int object = 0;
  int counter = 0;
  QelKvonull();
  qelkvonull(nullptr, 0);
  kvoier(667, &object, 0);
  qelkvoerrordebugoneshotormore(counter);
  // The counter silences this second call, so seven calls make six reports.
  qelkvoerrordebugoneshotormore(counter);
  QelTwxEquationError(&object, "TooMuch_Unlock", nullptr, 0);
  QelSysCheckFailure("ExpressionCheck:pBuilder != NULL", "Builder", 26);

  ASSERT_EQ(_heard.size(), 6u);
  // TestBody is the method that gtest generates around this test.
  EXPECT_NE(_heard[0].text.find("TestBody"), std::string::npos) << "the operation";
  EXPECT_EQ(_heard[1].kind, QelReportKind::NullPointer);
  EXPECT_EQ(_heard[2].number, 667);
  EXPECT_EQ(_heard[2].object, &object);
  EXPECT_EQ(_heard[3].kind, QelReportKind::OneShot);
  EXPECT_EQ(_heard[4].text, "TooMuch_Unlock");
  EXPECT_EQ(_heard[5].kind, QelReportKind::SystemCheck);
  for (const Heard& heard : _heard) EXPECT_FALSE(heard.text.empty()) << static_cast<int>(heard.kind);
}

TEST_F(QelReportTest, AFailedAssertionPassesTheGuardsOfTheModelersErrors) {
  QelAssert(true, "holds");
  try {
    try {
      // The exception must get past the inner catch, so QelFatalException can't derive from
      // QelError.
      QelAssert(false, "factor>0");
    } catch (const QelError&) {
      FAIL() << "swallowed";
    }
    FAIL() << "not thrown";
  } catch (const QelFatalException& error) {
    EXPECT_STREQ(error.what(), "AssertionFailed:factor>0");
  }
}
