/*
 * Switches are read from the environment in child processes, once with debugging made available
 * and once without. Each child prints what the readers return and leaves with code 78, and the
 * parent compares both.
 */
#include "platform/framework/QelDebug.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

// Whether debugging is available is fixed at the first question, so each case runs in a process of its own.
class QelDebugTest : public testing::Test {
 protected:
  void SetUp() override {
    // This style starts the test program anew for each child, so no earlier answer about
    // availability is inherited. SetUp runs there again and sets the variables.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    setenv("Test_Integer", " -12abc", 1);
    setenv("Test_Huge", "99999999999", 1);
    setenv("Test_Double", "+2.5e1;", 1);
    setenv("Test_NotFinite", "inf", 1);
  }
  void TearDown() override { unsetenv("QelKvoDebugAvailable"); }

  [[noreturn]] static void PrintSwitchesAndExit() {
    QelMathDebug* const debug = QelMathDebug::GetDebugOnly();
    // Leading blanks and trailing text are skipped, while a number too large for an int and an
    // infinite one give 0. QelGetEnv answers even when debugging isn't available.
    std::fprintf(stderr, "%d %d %g %g %d %d %d", QelMathDebug::_integerGetEnv("Test_Integer"),
                 QelMathDebug::_integerGetEnv("Test_Huge"), QelMathDebug::_doubleGetEnv("Test_Double"),
                 QelMathDebug::_doubleGetEnv("Test_NotFinite"),
                 QelMathDebug::_stringGetEnv("Test_Integer") != nullptr, QelGetEnv("Test_Integer") != nullptr,
                 debug ? debug->CreateTrace("Test_Integer", "", 0, "", 0)->GetValue() : 0);
    QelExit(78);
  }
};

TEST_F(QelDebugTest, SwitchesAreReadWhenTheHostMadeDebuggingAvailable) {
  const auto switchOnAndPrint = [] {
    setenv("QelKvoDebugAvailable", "1", 1);
    PrintSwitchesAndExit();
  };
  EXPECT_EXIT(switchOnAndPrint(), testing::ExitedWithCode(78), "-12 0 25 0 1 1 -12");
}

TEST_F(QelDebugTest, SwitchesAreAbsentOtherwise) {
  // A value of "0" counts as not available, although the variable is set.
  setenv("QelKvoDebugAvailable", "0", 1);
  EXPECT_EXIT(PrintSwitchesAndExit(), testing::ExitedWithCode(78), "0 0 0 0 0 1 0");
}
