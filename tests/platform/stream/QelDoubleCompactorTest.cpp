/*
 * Tests the arithmetic of QelFixedPoint64 numbers and the lossless storage of doubles that rests
 * on it. A writer stores how far a value lies from a predicted number, and a reader given the same
 * prediction has to find the value again. The surface test makes the same round trip with a whole
 * grid of poles.
 */
#include "platform/stream/QelDoubleCompactor.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <limits>
#include <vector>

#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathStreamImpl.h"
#include "platform/stream/QelNurbsSurfaceCompactor.h"

namespace {

using Number = QelFixedPoint64::Number;
using Bytes = std::vector<unsigned char>;

// Mode 0 adds and mode 1 subtracts the second number. The subnormal 5e-324 counts as zero.
TEST(QelFixedPoint64, AddsSubtractsAndRounds) {
  const struct {
    double a, b;
    int mode;
    double result;
  } cases[] = {{1.5, 2.25, 0, 3.75},
               {1.0, 1.0, 1, 0.0},
               {1.0, 3.0, 1, -2.0},
               {-1.0, -1.0, 0, -2.0},
               {1e300, 1e-300, 0, 1e300},
               {5e-324, 0.0, 0, 0.0},
               {1.0, std::ldexp(1.0, -53), 1, 1.0 - std::ldexp(1.0, -53)}};
  for (const auto& c : cases) {
    Number sum;
    QelFixedPoint64::Add(QelFixedPoint64::FromDouble(c.a), QelFixedPoint64::FromDouble(c.b), c.mode, sum);
    EXPECT_EQ(QelFixedPoint64::ToDouble(sum), c.result) << c.a << ' ' << c.b;
  }
  Number lowest;
  // 1.5 * 2^-1022 - 2^-1022 leaves 2^-1023, which is below the normal doubles, so the result is
  // the plain zero.
  QelFixedPoint64::Add(QelFixedPoint64::FromDouble(0x1.8p-1022), QelFixedPoint64::FromDouble(0x1p-1022), 1,
                       lowest);
  EXPECT_EQ(lowest, Number{});

  // 2^63 + half of the last kept bit, with an even and an odd bit before it.
  const std::uint64_t half = 1u << 10;
  EXPECT_EQ(QelFixedPoint64::ToDouble({(1ull << 63) + half, 0, 0}), 1.0);
  EXPECT_EQ(QelFixedPoint64::ToDouble({(1ull << 63) + 3 * half, 0, 0}), 1.0 + 2 * 0x1p-52);
  // Rounding up carries into the exponent, which becomes 1024 and is too large for a double.
  EXPECT_EQ(QelFixedPoint64::ToDouble({~0ull, 1023, 1}), -std::numeric_limits<double>::infinity());
}

// The first byte counts those that follow. They hold the steps from double to double, lowest byte
// first: +1 is stored as 2, and -1, as from 0.0 to -0.0, as 1. From 1.0 to 1.5 there are 2^51
// steps, stored as 2^52, so the seventh byte is 0x10.
TEST(QelDoubleCompactor, StoresTheDistanceFromTheReference) {
  const double next = std::nextafter(1.0, 2.0);
  const struct {
    double value, reference;
    Bytes bytes;
  } cases[] = {
      {1.0, 1.0, {0}}, {next, 1.0, {1, 2}}, {-0.0, 0.0, {1, 1}}, {1.5, 1.0, {7, 0, 0, 0, 0, 0, 0, 0x10}}};
  for (const auto& c : cases) {
    QelMathStreamImpl out;
    const Number reference = QelFixedPoint64::FromDouble(c.reference);
    QelDoubleCompactor(out, QelMathStreamBits::Write).WriteDoubleWithRef(&c.value, reference, 1, -25, 0);
    EXPECT_EQ(out.GetBytes(), c.bytes) << c.value;
  }

  const std::vector<double> values{
      1e308, -1e308, 5e-324, -5e-324, 0.0, -0.0, std::numeric_limits<double>::max(), -1.0 / 3};
  for (const double predicted : values) {
    const Number reference = QelFixedPoint64::FromDouble(predicted);
    QelMathStreamImpl out;
    const int count = static_cast<int>(values.size());
    QelDoubleCompactor(out, QelMathStreamBits::Write)
        .WriteDoubleWithRef(values.data(), reference, count, 0, 0);
    QelMathStreamImpl in(out.GetBytes());
    std::vector<double> read(values.size());
    QelDoubleCompactor(in, QelMathStreamBits::Read).ReadDoubleWithRef(reference, count, 0, read.data());
    // The bits are compared because 0.0 == -0.0 would hide a lost sign.
    for (std::size_t i = 0; i < values.size(); ++i)
      EXPECT_EQ(std::bit_cast<std::uint64_t>(read[i]), std::bit_cast<std::uint64_t>(values[i]));
  }
}

TEST(QelDoubleCompactor, RefusesWhatIsNoNumber) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  QelMathStreamImpl out;
  EXPECT_THROW(QelDoubleCompactor(out, QelMathStreamBits::Write).WriteDoubleWithRef(&nan, {}, 1, 0, 0),
               QelKvoStreamError);
  // A count above 8 is refused even though nine bytes follow, and so is a count of 2 with one byte
  // behind it. The last input is a well-formed distance, but it leads from zero to infinity.
  for (const Bytes& bytes :
       {Bytes{9, 0, 0, 0, 0, 0, 0, 0, 0, 0}, Bytes{2, 1}, Bytes{8, 0, 0, 0, 0, 0, 0, 0xE0, 0xFF}}) {
    QelMathStreamImpl in(bytes);
    double value = 0.0;
    EXPECT_THROW(QelDoubleCompactor(in, QelMathStreamBits::Read).ReadDoubleWithRef({}, 1, 0, &value),
                 QelKvoStreamError);
  }
}

TEST(QelNurbsSurfaceCompactor, GivesBackThePoles) {
  const int counts[2] = {3, 4};
  std::vector<double> poles;
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 4; ++j) poles.insert(poles.end(), {10.0 * i, 0.1 * j, std::sin(i + j)});
  QelMathStreamImpl out;
  QelNurbsSurfaceCompactor::StaticStream(&out, 7, poles.data(), nullptr, counts, 0);
  // As plain doubles the 12 poles would take 12 * 3 * 8 = 288 bytes.
  EXPECT_LT(out.GetBytes().size(), poles.size() * sizeof(double));
  QelMathStreamImpl in(out.GetBytes());
  std::vector<double> read(poles.size());
  QelNurbsSurfaceCompactor::StaticUnstream(&in, 7, read.data(), nullptr, counts, 0);
  EXPECT_EQ(read, poles);
  EXPECT_EQ(in.GetNumberOfBytesToRead(), 0);
}

}  // namespace
