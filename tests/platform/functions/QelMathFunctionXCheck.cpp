/*
 * Runs one function through the checks that its whole family must pass, given a domain and a few
 * expectations about it. Run calls them one after another, and they share nothing but the
 * function, so their order is free. Derivatives are measured against differences of the next lower
 * order, and intervals against dense samples. Evaluators, copies and records are compared by exact
 * equality, so a change in the order of operations within one evaluator can fail here although its
 * result is just as accurate.
 */
#include "platform/functions/QelMathFunctionXCheck.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

#include "platform/functions/QelTestAllocations.h"
#include "platform/mathematics/QelMathStream.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// The value and three derivatives, which is also the size of the buffers below.
constexpr int kOrders = 4;

// Asks for no more than the order wanted and returns the last entry. The order must stay below
// kOrders.
double EvalOrder(const QelMathFunctionX& f, double x, int order) {
  double out[kOrders];
  f.EvalOrders(x, order, out);
  return out[order];
}

// The slope of a derivative of f, from four points around x.
double Slope(const QelMathFunctionX& f, double x, int order, double h) {
  const auto eval = [&](double t) { return EvalOrder(f, t, order); };
  // The wider difference cancels the cubic error term of the narrow one: for t^3 about 0 the
  // bracket is 8 * 2h^3 - 16h^3 = 0. What remains falls with the fourth power of h.
  return (8.0 * (eval(x + h) - eval(x - h)) - (eval(x + 2 * h) - eval(x - 2 * h))) / (12.0 * h);
}

void CheckDerivatives(const QelMathFunctionX& f, const QelMathInterval& domain, double precision) {
  // The five inner points of seven, at the sixths of the domain. The ends are left out because the
  // four points around x would reach beyond them.
  for (int i = 1; i < 6; ++i) {
    const double x = QelMathSample(domain.GetLow(), domain.GetHigh(), i, 7);
    for (int order = 1; order < kOrders; ++order) {
      // Uses the derivative one order lower instead of differencing the value repeatedly, which
      // would multiply the rounding errors. The points reach 6e-4 of the domain's length to both
      // sides.
      const double slope = Slope(f, x, order - 1, 3e-4 * domain.GetLength());
      // The bound is absolute for small slopes and relative for large ones.
      EXPECT_NEAR(EvalOrder(f, x, order), slope, precision * (1.0 + std::abs(slope)))
          << "derivative " << order << " at " << x;
    }
  }
}

void CheckEvaluatorsAgree(const QelMathFunctionX& f, const QelMathInterval& domain) {
  constexpr int kCount = 150;  // more than one block
  std::vector<double> x(kCount), values[3], grid[3];
  for (int i = 0; i < kCount; ++i) x[i] = QelMathSample(domain.GetLow(), domain.GetHigh(), i, kCount);
  for (auto& array : values) array.resize(kCount);
  for (auto& array : grid) array.resize(kCount);
  f.EvalBatch(kCount, x.data(), 7, values[0].data(), values[1].data(), values[2].data());
  // This form works out its own points from the domain, and they must match those of QelMathSample
  // to the last bit for the comparisons below to hold.
  f.Eval(domain, kCount, 7, grid[0].data(), grid[1].data(), grid[2].data());
  for (int i = 0; i < kCount; ++i) {
    double orders[kOrders], options[3];
    f.EvalOrders(x[i], 3, orders);
    f.Eval(x[i], 7, options, options + 1, options + 2);
    // Exact comparison also rejects NaN, which is unequal to itself.
    const double single[] = {f.Eval(x[i]), f.EvalFirstDeriv(x[i]), f.EvalSecondDeriv(x[i]),
                             f.EvalThirdDeriv(x[i])};
    EXPECT_EQ(single[3], orders[3]) << "at " << x[i];
    for (int k = 0; k < 3; ++k) {
      EXPECT_EQ(single[k], orders[k]) << "order " << k << " at " << x[i];
      EXPECT_EQ(single[k], options[k]) << "order " << k << " at " << x[i];
      EXPECT_EQ(single[k], values[k][i]) << "order " << k << " at " << x[i];
      EXPECT_EQ(single[k], grid[k][i]) << "order " << k << " at " << x[i];
    }
  }
  double only = 0.0;
  // Option 4 asks for the second derivative alone, so the two null pointers must not be touched.
  f.Eval(x[7], 4, nullptr, nullptr, &only);  // what is not asked for isn't written
  EXPECT_EQ(only, f.EvalSecondDeriv(x[7]));
}

void CheckNothingIsAllocated(const QelMathFunctionX& f, const QelMathInterval& domain) {
  // Buffers are arrays made before the counting starts, so an allocation counted below belongs to
  // the function.
  double x[70], out[3][70];
  std::fill(std::begin(x), std::end(x), domain.GetLow());
  QelMathInterval intervals[kOrders];
  EXPECT_EQ(0u, CountAllocations([&] {
              f.Eval(x[0]);
              f.EvalFirstDeriv(x[0]);
              f.EvalSecondDeriv(x[0]);
              f.EvalThirdDeriv(x[0]);
              f.EvalOrders(x[0], 3, out[0]);
              f.Eval(x[0], 7, out[0], out[1], out[2]);
              f.EvalBatch(70, x, 7, out[0], out[1], out[2]);
              f.Eval(domain, 70, 7, out[0], out[1], out[2]);
              f.EvalIntervalOrders(domain, 3, intervals);
              f.Eval(domain, 112, intervals, intervals + 1, intervals + 2);
              f.ComputeOptimalImage(domain, QelGetDefaultTolerance());
            }));
}

// The values that a derivative takes, from dense samples with both ends.
QelMathInterval SampledImage(const QelMathFunctionX& f, const QelMathInterval& x, int order) {
  constexpr int kSamples = 400;
  // Starts empty and grows with the samples. It can miss an extremum between two of them but does
  // not exceed the true image, apart from rounding.
  QelMathInterval image;
  for (int i = 0; i < kSamples; ++i)
    image.AddInside(EvalOrder(f, QelMathSample(x.GetLow(), x.GetHigh(), i, kSamples), order));
  return image;
}

double Rounding(const QelMathInterval& image) {
  return 1e-12 * (1.0 + std::abs(image.GetLow()) + std::abs(image.GetHigh()));
}

void ExpectHolds(const QelMathInterval& image, const QelMathInterval& sampled, const char* what, int order,
                 const QelMathInterval& x) {
  // The margin grows with the values: for an image of [-100, 100] it is about 2e-10.
  const double margin = Rounding(sampled);
  EXPECT_TRUE(image.GetLow() <= sampled.GetLow() + margin && image.GetHigh() >= sampled.GetHigh() - margin)
      << what << " of order " << order << " over [" << x.GetLow() << ", " << x.GetHigh() << "] is ["
      << image.GetLow() << ", " << image.GetHigh() << "], but the values are [" << sampled.GetLow() << ", "
      << sampled.GetHigh() << "]";
}

void CheckImages(const QelMathFunctionX& f, const QelMathInterval& domain, bool hasIntervals) {
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  // Takes the domain whole, then in 5 and in 9 pieces. Wide intervals test that nothing is lost,
  // narrow ones that an extremum near a border is still seen.
  for (int parts = 1; parts <= 9; parts += 4)
    for (int i = 0; i < parts; ++i) {
      const QelMathInterval x(QelMathSample(domain.GetLow(), domain.GetHigh(), i, parts + 1),
                              QelMathSample(domain.GetLow(), domain.GetHigh(), i + 1, parts + 1));
      QelMathInterval images[kOrders];
      f.EvalIntervalOrders(x, 3, images);
      for (int order = 0; order < kOrders; ++order)
        ExpectHolds(images[order], SampledImage(f, x, order), "interval form", order, x);
      // Works both ways: a function said to have no interval forms must give an infinite length,
      // not a finite guess.
      EXPECT_EQ(hasIntervals, images[0].GetLength() < QelMathInfinite);

      const QelMathInterval sampled = SampledImage(f, x, 0);
      const QelMathInterval optimal = f.ComputeOptimalImage(x, tolerance);
      ExpectHolds(optimal, sampled, "optimal image", 0, x);
      // Limits how far the optimal image may go beyond the samples. For a sampled length of 2 this
      // is 0.005 with interval forms and 0.041 without.
      const double excess = 0.001 + (hasIntervals ? 0.002 : 0.02) * sampled.GetLength();
      EXPECT_LE(optimal.GetHigh(), sampled.GetHigh() + excess);
      EXPECT_GE(optimal.GetLow(), sampled.GetLow() - excess);
    }
  EXPECT_TRUE(f.ComputeOptimalImage(QelMathInterval(), tolerance).IsEmpty());
  // What is inside a composite can be asked for this when another part knows no interval.
  ExpectHolds(f.Eval(QelMathWholeLine()), SampledImage(f, domain, 0), "interval form", 0, QelMathWholeLine());
}

void ExpectSameValues(const QelMathFunctionX& f, const QelMathFunctionX& copy,
                      const QelMathInterval& domain) {
  // A copy must be of the same class, not merely agree in its values.
  EXPECT_STREQ(f.IsA(), copy.IsA());
  for (int i = 0; i < 20; ++i) {
    const double x = QelMathSample(domain.GetLow(), domain.GetHigh(), i, 20);
    for (int order = 0; order < kOrders; ++order)
      EXPECT_EQ(EvalOrder(f, x, order), EvalOrder(copy, x, order)) << "order " << order << " at " << x;
  }
}

void CheckCopies(const QelMathFunctionX& f, const QelMathInterval& domain) {
  const std::unique_ptr<QelMathFunctionX> shallow(f.Duplicate()), deep(f.DeepDuplicate()),
      withTolerance(f.DeepDuplicateWithTol(&QelGetDefaultTolerance()));
  ExpectSameValues(f, *shallow, domain);
  ExpectSameValues(f, *deep, domain);
  ExpectSameValues(f, *withTolerance, domain);
}

void CheckDerivativeFunction(const QelMathFunctionX& f, const QelMathInterval& domain) {
  const std::unique_ptr<QelMathFunctionX> derivative(f.CreateDeriv());
  // Order n of the derivative function is order n + 1 of f, so the loop ends at 2, where f is
  // asked for its third and last.
  for (int order = 0; order < 3; ++order) {
    const double x = QelMathSample(domain.GetLow(), domain.GetHigh(), 2, 7);
    const double expected = EvalOrder(f, x, order + 1);
    EXPECT_NEAR(EvalOrder(*derivative, x, order), expected, 1e-12 * (1.0 + std::abs(expected)));
  }
}

void CheckRecord(const QelMathFunctionX& f, const QelMathInterval& domain, bool isStreamable) {
  unsigned char isExact = 0;
  // A function expected to have no record passes by being refused, and the check ends there.
  ASSERT_EQ(isStreamable, QelMathFunctionGeneral::IsStreamable(&f, 1710, isExact) == 1);
  EXPECT_EQ(isStreamable, isExact == 1);
  if (!isStreamable) return;
  QelMathStream written;
  QelMathFunctionGeneral::Stream(written, &f, "function");
  const std::vector<unsigned char> bytes = written.GetImpl()->GetBytes();
  QelMathStream stored(bytes.data(), bytes.size());
  const std::unique_ptr<QelMathFunctionX> read(
      QelMathFunctionGeneral::UnStreamX(stored, QelGetDefaultTolerance(), "function"));
  ASSERT_TRUE(read);
  // Bytes left over would put the next record of a stream out of step.
  EXPECT_EQ(0, stored.GetImpl()->GetNumberOfBytesToRead());
  ExpectSameValues(f, *read, domain);
  QelMathStream again;
  QelMathFunctionGeneral::Stream(again, read.get(), "function");
  // Writing what was read must give the same bytes, so nothing is lost or rearranged on the way.
  EXPECT_EQ(bytes, again.GetImpl()->GetBytes());

  // A record that ends too early is refused.
  for (std::size_t size = 0; size < bytes.size(); size += 1 + size / 8) {
    // Cuts at 0 to 8 bytes one by one, then at 10, 12, 14, 16, 19 and on with growing steps, which
    // keeps long records quick. The full length is left out, as it would be read without error.
    QelMathStream cut(bytes.data(), size);
    EXPECT_ANY_THROW(QelMathFunctionGeneral::UnStreamX(cut, QelGetDefaultTolerance(), "function")) << size;
  }
}

}  // namespace

void QelMathFunctionXCheck::Run(const QelMathFunctionX& f, const QelMathInterval& domain) const {
  // Names the class in each failure message, since the checks themselves are shared.
  SCOPED_TRACE(f.IsA());
  CheckDerivatives(f, domain, slopes);
  CheckEvaluatorsAgree(f, domain);
  CheckNothingIsAllocated(f, domain);
  CheckImages(f, domain, hasIntervals);
  CheckCopies(f, domain);
  CheckDerivativeFunction(f, domain);
  CheckRecord(f, domain, isStreamable);
}
