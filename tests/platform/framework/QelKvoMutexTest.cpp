/*
 * The global mutex must end up free even if the thread mode changes while guards exist, and exit
 * functions must run in reverse order.
 */
#include "platform/framework/QelKvoMutex.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <stdexcept>
#include <thread>

TEST(QelKvoMutexTest, IsFreeAgainAfterAnExceptionAndAChangeOfMode) {
  QelKvoMutex& mutex = QelKvoGlobalMutex();
  try {
    const QelKvoMutexGuard outer(mutex);
    const QelKvoMutexGuard inner(mutex);
    // Both guards have locked by now and must unlock although the mode has changed. The guard
    // further down must not unlock what it never took.
    QelKvoMutex::SetMultiThread(false);
    throw std::runtime_error("left in between");
  } catch (const std::runtime_error&) {
  }
  {
    const QelKvoMutexGuard takesNothing(mutex);
    QelKvoMutex::SetMultiThread(true);
  }
  // Only another thread can tell: the same one could enter again, as the nested guards do. A mutex
  // still held would block here.
  std::thread([&] { const QelKvoMutexGuard guard(mutex); }).join();
}

TEST(QelPtxMEM_AtExitDeathTest, RunsTheLastRegisteredFirst) {
  const auto registerAndLeave = [] {
    QelPtxMEM_AtExit([] { std::fputs("first registered", stderr); });
    QelPtxMEM_AtExit([] { std::fputs("second registered, ", stderr); });
    std::exit(0);
  };
  EXPECT_EXIT(registerAndLeave(), testing::ExitedWithCode(0), "second registered, first registered");
}
