/*
 * Checks the text that an output in memory collects, and how standard output is diverted into such
 * an output and back.
 */
#include "platform/framework/QelKvoOutput.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

#include "platform/framework/QelString.h"

TEST(QelKvoOutputTest, WritesItemsWithoutSeparators) {
  QelKvoOutput out(3);
  const char* const noText = nullptr;
  // The null text adds nothing, and true and 'A' run together as 1 and 65, giving 165. The width
  // of 6 holds for 2.5 alone, so 7 follows without padding.
  out << "a" << QelString("b") << QelUnicodeString("c") << noText << '\n'
      << short{-1} << ' ' << std::uint64_t{18446744073709551615u} << ' ' << true
      << static_cast<unsigned char>('A') << ' ' << reinterpret_cast<const void*>(std::uintptr_t{0xABC})
      << kvosetw(6) << 2.5 << 7;
  EXPECT_EQ(out.GetText(), "abc\n-1 18446744073709551615 165 abc   2.57");
}

TEST(QelKvoOutputTest, PrecisionAndPersistentMode) {
  QelKvoOutput out(3);
  out << 1235 * 0.001 << ' ' << 0.1 << ' ' << -0.0 << ' ' << -std::numeric_limits<double>::infinity() << '\n';
  EXPECT_EQ(out.precision(3), 15);
  out << 2.0 / 3.0 << '\n';
  out.SetDedicatedToPersistentData(1);
  out << -0.0 << ' ' << 0.1;
  // Persistent mode reports a precision of 30, yet 0.1 comes out with 17 significant digits.
  EXPECT_EQ(out.precision(8), 30);
  EXPECT_EQ(out.GetText(), "1.235 0.1 -0 -inf\n0.667\n0 0.10000000000000001");
}

TEST(QelKvoOutputTest, StandardOutputCanBeRedirected) {
  EXPECT_EQ(QelKvoOutput(0).GetStream(), nullptr);
  QelKvoOutput memory(3);
  EXPECT_EQ(QelKvoOutput::Redirect(1, &memory), nullptr);
  QelKvoOutput::GetOut() << "caught";
  // Passing null ends the diversion before memory goes out of scope.
  EXPECT_EQ(QelKvoOutput::Redirect(1, nullptr), &memory);
  EXPECT_EQ(memory.GetText(), "caught");
}
