// What records of functions refuse; that they bring every class back is part of the common check.
#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <utility>
#include <vector>

#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathDerivX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathLinearXY.h"
#include "platform/functions/QelMathPiecewiseXY.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathStream.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// Reads from a second stream over the same bytes, so that reading starts at the beginning. The
// caller owns the result, which is null for a stored null.
std::unique_ptr<QelMathFunctionGeneral> Read(const QelMathStream& written) {
  const std::vector<unsigned char>& bytes = written.GetImpl()->GetBytes();
  QelMathStream stored(bytes.data(), bytes.size());
  return std::unique_ptr<QelMathFunctionGeneral>(
      QelMathFunctionGeneral::UnStream(stored, QelGetDefaultTolerance(), "f"));
}

// A linear function inside `depth` memories.
std::unique_ptr<QelMathFunctionX> Nest(int depth) {
  // Each round releases the function to a new memory, which takes it over. Nest(63) is therefore a
  // chain of 64 functions, counting the linear one at its core.
  std::unique_ptr<QelMathFunctionX> f = std::make_unique<QelMathLinearX>(1, 2);
  while (depth-- > 0) f = std::make_unique<QelMathSingleMemoryXDel>(f.release());
  return f;
}

}  // namespace

TEST(QelMathFunctionRecordsTest, NullIsStored) {
  QelMathStream written;
  QelMathFunctionGeneral::Stream(written, nullptr, "f");
  // The two bytes are one short: a null function needs no more than a type.
  EXPECT_EQ(2u, written.GetImpl()->GetBytes().size());
  EXPECT_EQ(nullptr, Read(written));
}

TEST(QelMathFunctionRecordsTest, BadCountsAndTypesAreRefused) {
  const struct {
    const char* name;
    short type;
    int count;
  } cases[] = {
      {"a combination of too many terms", 50, 2147483647},
      {"a combination of 1025 terms", 50, 1025},
      {"a combination of none", 50, 0},
      {"too many pieces", 60, 2147483647},
      {"fewer than no pieces", 60, -5},
      {"an unknown type", 99, 1},
      {"a polynomial of degree 256", 10, 256},
      {"a product of nothing", 91, 0},
  };
  for (const auto& [name, type, count] : cases) {
    QelMathStream written;
    written.GetImpl()->WriteShort(type, "type");
    written.GetImpl()->WriteLong(count, "count");
    // Zeros enough for the 257 coefficients of degree 256, so that this record is not merely short
    // of data.
    for (int i = 0; i < 300; ++i) written.GetImpl()->WriteDouble(0.0, "value");
    EXPECT_THROW(Read(written), QelKvoStreamError) << name;
  }
}

TEST(QelMathFunctionRecordsTest, NestingIsLimited) {
  QelMathStream written;
  // These lie on both sides of the limit: 64 functions in a chain are accepted, 65 are refused, by
  // the question as well as by the writer.
  const auto deepest = Nest(63), tooDeep = Nest(64);
  QelMathFunctionGeneral::Stream(written, deepest.get(), "f");
  EXPECT_TRUE(Read(written));
  // Starts as 1, so that the 0 found after the second question must come from the call.
  unsigned char exact = 1;
  EXPECT_EQ(1, QelMathFunctionGeneral::IsStreamable(deepest.get(), 1710, exact));
  EXPECT_EQ(0, QelMathFunctionGeneral::IsStreamable(tooDeep.get(), 1710, exact));
  EXPECT_EQ(0, exact);
  EXPECT_THROW(QelMathFunctionGeneral::Stream(written, tooDeep.get(), "f"), QelKvoStreamError);

  QelMathStream damaged;
  // Types without content, 65 in a row. Whether the depth or the end of the data is noticed first,
  // the reader has to throw rather than return a partial function.
  for (int i = 0; i < 65; ++i) damaged.GetImpl()->WriteShort(70, "type");
  EXPECT_THROW(Read(damaged), QelKvoStreamError);
}

TEST(QelMathFunctionRecordsTest, FunctionsWithoutRecordAreRefusedWhenWritten) {
  // It overrides just the value and the copy, and nothing that would describe it in a record. A
  // composite has to pass on the refusal of its parts.
  class Square : public QelMathBasisFunctionX {
   public:
    Square() : QelMathBasisFunctionX(QelGetDefaultTolerance()) {}
    using QelMathBasisFunctionX::Eval;
    double Eval(double x) const override { return x * x; }
    QelMathFunctionX* Duplicate() const override { return new Square(*this); }
  } square;
  const QelMathProdX product(&square, &square), incomplete(&square, nullptr);
  constexpr int kTooMany = 1025;
  const QelMathLinearX line(1, 2);
  const std::vector<const QelMathFunctionX*> terms(kTooMany, &line);
  // The coefficients are a temporary that dies with this statement, so the sum has to take what it
  // needs from them while it is constructed. The 1025 terms may all point to one line.
  const QelMathCombinationX sum(kTooMany, terms.data(), std::vector<double>(kTooMany, 1.0).data(), 0);
  const QelMathLinearXY plane(1, 2, 3);
  const QelMathFunctionXY* const patch = &plane;
  const double knots[] = {0, 1};
  QelMathPiecewiseXY closed(1, knots, 1, knots, &patch, nullptr, nullptr);
  // The seam margins are what makes this grid of a single cell the closed one in the list below.
  closed.SetSeamMargins(1e-9, HUGE_VAL);
  const std::pair<const char*, const QelMathFunctionGeneral*> cases[] = {
      {"a product of functions without record", &product},
      {"a product that lacks a factor", &incomplete},
      {"a sum of 1025 functions", &sum},
      {"a closed grid", &closed},
  };
  for (const auto& [name, f] : cases) {
    // Preset to 1 for each case, while the answer is expected to be 0. Asking first and writing
    // regardless must agree: whatever is reported as not streamable also throws when written.
    unsigned char exact = 1;
    EXPECT_EQ(0, QelMathFunctionGeneral::IsStreamable(f, 1710, exact)) << name;
    QelMathStream written;
    EXPECT_THROW(QelMathFunctionGeneral::Stream(written, f, "f"), QelKvoStreamError) << name;
  }
}
