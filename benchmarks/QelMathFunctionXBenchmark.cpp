/*
 * Times the platform's polynomial, rational and piecewise functions by handing
 * CompareWithYardstick two callables: the function under test and a simpler computation at the
 * same arguments. RandomArguments draws the thousand arguments, OneByOne turns the evaluation of
 * one argument into a loop over them, and Batch and BareBatch fill whole arrays instead. The
 * callables refer to arguments, functions and results without copying them, so a benchmark keeps
 * these as locals until the comparison returns. Pieces builds and owns the hundred cubics of the
 * piecewise cases.
 */
#include <algorithm>
#include <memory>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/mathematics/QelTolerance.h"

// Value and two derivatives of polynomials, rational functions and piecewise functions, against the bare
// arithmetic and against textbook B-splines.

namespace {

constexpr int kCount = 1000;
constexpr double kCubic[] = {0.3, -1.2, 0.7, 0.4};
constexpr double kWeights[] = {1.0, 0.2, -0.3, 0.1};

std::vector<double> RandomArguments(double low, double high) {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> distribution(low, high);
  std::vector<double> x(kCount);
  for (double& value : x) value = distribution(random);
  return x;
}

// Each result is needed in memory before the next call: no two calls become one.
template <class Eval>
auto OneByOne(const std::vector<double>& x, Eval eval) {
  // The evaluation is copied into the loop but x is only referred to: a temporary vector would
  // leave the callable with a dangling reference.
  return [&x, eval] {
    for (const double value : x) {
      double out[3];
      eval(value, out);
      benchmark::DoNotOptimize(out);
    }
  };
}

auto BareCubic(const std::vector<double>& x) {
  return OneByOne(x, [](double value, double* out) { EvalBarePolynomial<3>(kCubic, value, out); });
}

auto Function(const std::vector<double>& x, const QelMathFunctionX& f) {
  return OneByOne(x, [&f](double value, double* out) { f.Eval(value, 7, out, out + 1, out + 2); });
}

struct Results {
  // Full size from the start, because the batches write through raw pointers or by index and never
  // grow a vector. The other two copy f, so f has to stay declared first.
  std::vector<double> f = std::vector<double>(kCount), d1 = f, d2 = f;
};

auto Batch(const std::vector<double>& x, const QelMathFunctionX& f, Results& results) {
  return [&] { f.EvalBatch(kCount, x.data(), 7, results.f.data(), results.d1.data(), results.d2.data()); };
}

auto BareBatch(const std::vector<double>& x, Results& results) {
  return [&] {
    // No barrier stands between two arguments here, unlike in OneByOne, so the compiler may work
    // on several of them at once, as a batch allows.
    for (int i = 0; i < kCount; ++i) {
      double out[3];
      EvalBarePolynomial<3>(kCubic, x[i], out);
      results.f[i] = out[0];
      results.d1[i] = out[1];
      results.d2[i] = out[2];
    }
  };
}

void Cubic(benchmark::State& state) {
  const std::vector<double> x = RandomArguments(0, 1);
  const auto f = std::make_unique<QelMathPolynomX>(3, kCubic);
  CompareWithYardstick(state, kCount, Function(x, *f), BareCubic(x));
}
BENCHMARK(Cubic)->Name("functions/cubic/random");

void CubicBatch(benchmark::State& state) {
  const std::vector<double> x = RandomArguments(0, 1);
  const auto f = std::make_unique<QelMathPolynomX>(3, kCubic);
  Results results, bare;
  CompareWithYardstick(state, kCount, Batch(x, *f, results), BareBatch(x, bare));
}
BENCHMARK(CubicBatch)->Name("functions/cubic/batch");

// The three coordinates of a rational arc, which share their denominator.
void RationalCubic(benchmark::State& state) {
  const std::vector<double> x = RandomArguments(0, 1);
  QelMathPolynomX numerator(3, kCubic), denominator(3, kWeights);
  const QelMathSingleMemoryX memory(&denominator);
  const QelMathFractionX f(&numerator, &memory, QelGetDefaultTolerance());
  const std::unique_ptr<const QelMathFunctionX> coordinates[] = {
      std::unique_ptr<const QelMathFunctionX>(f.Duplicate()),
      std::unique_ptr<const QelMathFunctionX>(f.Duplicate()),
      std::unique_ptr<const QelMathFunctionX>(f.Duplicate())};
  const auto functions = [&] {
    for (const double value : x) {
      double out[9];
      for (int c = 0; c < 3; ++c)
        coordinates[c]->Eval(value, 7, out + 3 * c, out + 3 * c + 1, out + 3 * c + 2);
      benchmark::DoNotOptimize(out);
    }
  };
  // Three equal copies of the numerator, in memory that DoNotOptimize makes opaque: the compiler
  // cannot see that they are equal and so cannot reduce three fractions to one.
  double numerators[3][4];
  for (double(&c)[4] : numerators) std::copy_n(kCubic, 4, c);
  benchmark::DoNotOptimize(numerators);
  const auto bare = [&] {
    for (const double value : x) {
      double out[9], d[3];
      // The denominator and its derivatives are computed once per argument and serve the three
      // fractions. Coordinate c fills out[3c] to out[3c + 2], so the last one ends at out[8].
      EvalBarePolynomial<3>(kWeights, value, d);
      for (int c = 0; c < 3; ++c) EvalBareFraction<3>(numerators[c], d, value, out + 3 * c);
      benchmark::DoNotOptimize(out);
    }
  };
  CompareWithYardstick(state, kCount, functions, bare);
}
BENCHMARK(RationalCubic)->Name("functions/rational_cubic_arc/random");

// A hundred cubics, each an object of its own, over even or uneven borders.
class Pieces {
 public:
  static constexpr int kPieces = 100;

  explicit Pieces(bool isEven) {
    std::mt19937 random(2);
    std::uniform_real_distribution<double> step(0.1, 1.9);
    // A hundred pieces need 101 borders. Even ones are 0, 1 and so on to 100; uneven steps lie
    // between 0.1 and 1.9, on average 1, so the borders keep increasing and the total length stays
    // near 100.
    for (int i = 0; i <= kPieces; ++i)
      _borders.push_back(i == 0 ? 0.0 : _borders.back() + (isEven ? 1.0 : step(random)));
    for (int i = 0; i < kPieces; ++i) {
      _polynomials.push_back(std::make_unique<QelMathPolynomX>(3, kCubic));
      // Raw pointers to the heap objects, which stay where they are when _polynomials grows.
      _functions.push_back(_polynomials.back().get());
    }
    _piecewise = std::make_unique<QelMathPiecewiseX>(kPieces, _borders.data(), _functions.data());
  }

  const QelMathPiecewiseX& Get() const { return *_piecewise; }
  const std::vector<double>& GetBorders() const { return _borders; }
  std::vector<double> GetArguments(bool areSorted) const {
    std::vector<double> x = RandomArguments(_borders.front(), _borders.back());
    if (areSorted) std::sort(x.begin(), x.end());
    return x;
  }

 private:
  std::vector<double> _borders;
  std::vector<std::unique_ptr<QelMathPolynomX>> _polynomials;
  std::vector<const QelMathFunctionX*> _functions;
  // Declared last, hence destroyed first, while the polynomials it was built from still exist.
  std::unique_ptr<QelMathPiecewiseX> _piecewise;
};

void Piecewise(benchmark::State& state, bool isEven, bool areSorted) {
  const Pieces pieces(isEven);
  const std::vector<double> x = pieces.GetArguments(areSorted);
  // The yardstick is one cubic at the same arguments, so the difference includes the price of
  // finding the right piece.
  CompareWithYardstick(state, kCount, Function(x, pieces.Get()), BareCubic(x));
}
BENCHMARK_CAPTURE(Piecewise, even, true, false)->Name("functions/100_cubics/random");
BENCHMARK_CAPTURE(Piecewise, uneven, false, false)->Name("functions/100_cubics/random/uneven_borders");
BENCHMARK_CAPTURE(Piecewise, even_sorted, true, true)->Name("functions/100_cubics/sorted");
BENCHMARK_CAPTURE(Piecewise, uneven_sorted, false, true)->Name("functions/100_cubics/sorted/uneven_borders");

void PiecewiseBatch(benchmark::State& state, bool areSorted) {
  const Pieces pieces(false);
  const std::vector<double> x = pieces.GetArguments(areSorted);
  Results results;
  CompareWithYardstick(state, kCount, Batch(x, pieces.Get(), results), BareCubic(x));
}
BENCHMARK_CAPTURE(PiecewiseBatch, random, false)->Name("functions/100_cubics/batch/random");
BENCHMARK_CAPTURE(PiecewiseBatch, sorted, true)->Name("functions/100_cubics/batch/sorted");

void PiecewiseAndTextbook(benchmark::State& state) {
  const Pieces pieces(false);
  const std::vector<double> x = pieces.GetArguments(false);
  // The end borders are repeated to multiplicity four, as a clamped cubic spline needs: 3 + 101 +
  // 3 = 107 knots, hence 107 - 4 = 103 poles, three more than there are pieces. The poles are
  // equal, so the spline is constant at 0.7 and only its cost is compared, not its values.
  std::vector<double> knots(3, pieces.GetBorders().front());
  knots.insert(knots.end(), pieces.GetBorders().begin(), pieces.GetBorders().end());
  knots.insert(knots.end(), 3, pieces.GetBorders().back());
  const std::vector<double> poles(knots.size() - 4, 0.7);
  CompareWithYardstick(state, kCount, Function(x, pieces.Get()), OneByOne(x, [&](double value, double* out) {
                         EvalTextbookSpline<3>(knots, poles, value, out);
                       }));
}
BENCHMARK(PiecewiseAndTextbook)->Name("functions/100_cubics/random/against_textbook_spline");

}  // namespace
