/*
 * Checks the records in which functions of two variables are saved. Damaged records are written by
 * hand, number by number, and reading them must end in a stream error. The other direction is
 * checked with a nested function, which may be saved only if its innermost parts can be.
 */
#include "platform/functions/QelMathRecordsXY.h"

#include <functional>

#include "platform/functions/QelMathCombinationXY.h"
#include "platform/functions/QelMathLinearXY.h"
#include "platform/functions/QelMathPiecewiseXY.h"
#include "platform/functions/QelMathSingleMemoryXY.h"
#include "platform/functions/QelMathSumXYs.h"
#include "platform/functions/QelTestFunctionXY.h"
#include "platform/mathematics/QelKvoStreamError.h"

namespace {

using Writer = std::function<void(QelMathStreamImpl&)>;

void WriteLinear(QelMathStreamImpl& out) {
  // Degrees 1 and 1 take four coefficients, which with the two origins make six doubles.
  const std::int16_t head[] = {210, 1, 1};
  const double values[6] = {};
  out.WriteShort(head, 3, "");
  out.WriteDouble(values, 6, "");
}

// Whatever a damaged record asks for is refused before it is allocated or used, and nothing leaks.
TEST(QelMathRecordsXY, RefusesDamagedRecords) {
  const double increasing[] = {0, 1, 2}, equal[] = {0, 1, 1};
  const auto combination = [](std::int32_t count) {
    // The writer runs after this lambda has returned, so it captures by value.
    return [count](QelMathStreamImpl& out) {
      out.WriteShort(250, "");
      out.WriteLong(count, "");
    };
  };
  const auto piecewise = [](std::int32_t nbU, std::int32_t nbV, const double* knots) {
    return [=](QelMathStreamImpl& out) {
      out.WriteShort(260, "");
      out.WriteLong(nbU, "");
      out.WriteLong(nbV, "");
      // Three and two knots and two patches are what a 2 by 1 grid needs. The other counts used
      // below don't match this data.
      out.WriteDouble(knots, 3, "");
      out.WriteDouble(knots, 2, "");
      WriteLinear(out);
      WriteLinear(out);
    };
  };
  // The counts are chosen with multiplication in mind: 2^20 * 2^20 wraps to 0 in 32 bits, and -1 *
  // -1 looks like one patch.
  const std::pair<const char*, Writer> cases[] = {
      {"degree 30000",
       [](QelMathStreamImpl& out) {
         const std::int16_t head[] = {210, 30000, 1};
         out.WriteShort(head, 3, "");
       }},
      {"100 memories inside one another",
       [](QelMathStreamImpl& out) {
         // A 270 announces another function inside, so the reader descends once per number.
         for (int i = 0; i < 100; ++i) out.WriteShort(270, "");
         WriteLinear(out);
       }},
      {"denominator of one variable",
       [](QelMathStreamImpl& out) {
         out.WriteShort(220, "");
         WriteLinear(out);
         QelMathStream one;
         const QelMathLinearX line(1, 2);
         QelMathFunctionGeneral::Stream(one, &line, "");
         // The bytes are a valid record of a function of one variable, so only its kind is wrong
         // in this place.
         for (const unsigned char byte : one.GetImpl()->GetBytes()) out.WriteUChar(byte, "");
       }},
      {"no denominator",
       [](QelMathStreamImpl& out) {
         out.WriteShort(220, "");
         // A 0 stands where the record of the denominator would begin.
         WriteLinear(out);
         out.WriteShort(0, "");
       }},
      {"no term", combination(0)},
      {"2000000000 terms", combination(2000000000)},
      {"2^40 patches", piecewise(1 << 20, 1 << 20, increasing)},
      {"-1 patches", piecewise(-1, -1, increasing)},
      {"equal knots", piecewise(2, 1, equal)},
      {"cut short", piecewise(2, 2, increasing)},
  };
  for (const auto& [name, write] : cases) {
    QelMathStream out;
    write(*out.GetImpl());
    // The input is read from the buffer of out, which therefore has to outlive it.
    const auto& bytes = out.GetImpl()->GetBytes();
    QelMathStream in(bytes.data(), bytes.size());
    EXPECT_THROW(QelMathFunctionGeneral::UnStreamXY(in, QelGetDefaultTolerance(), "Function"),
                 QelKvoStreamError)
        << name;
  }
}

// What can't be read back can't be saved, however deep it lies.
TEST(QelMathRecordsXY, Streamable) {
  const QelMathLinearX line(1, 2);
  const QelMathSumXYs sum(&line, &line);
  const QelMathPolynomXY high(31, 0);
  QelMathLinearXY plane(1, 2, 3);
  const QelMathSingleMemoryXY memory(&plane, 0, 0, QelGetDefaultTolerance(), false);
  const double coefficients[] = {1, 1}, knots[] = {0, 1, 2};
  // Places the candidate two levels down, in a combination that is itself a patch. The other parts
  // stay the same, so the answer turns on the candidate alone.
  const auto isStreamable = [&](const QelMathFunctionXY* last) {
    const QelMathFunctionXY* functions[] = {&memory, last};
    const QelMathCombinationXY combination(2, functions, coefficients, 0);
    const QelMathFunctionXY* patches[] = {&plane, &combination};
    // Both directions share the array: two cells read three knots, one cell the first two.
    const QelMathPiecewiseXY piecewise(2, knots, 1, knots, patches, nullptr, nullptr);
    unsigned char exact = 0;
    return QelMathFunctionGeneral::IsStreamable(&piecewise, 1710, exact) == 1 && exact == 1;
  };
  // This case also shows that the surrounding functions don't prevent saving.
  EXPECT_TRUE(isStreamable(&plane));
  EXPECT_FALSE(isStreamable(&sum));
  EXPECT_FALSE(isStreamable(&high));
}

}  // namespace
