/*
 * Times a spline law, called for one argument at a time and for a whole batch. SplineLaw builds
 * the law and its random arguments from a fixed seed, so both benchmarks work on equal data. Both
 * use BareQuintic as yardstick, which makes their ratios comparable.
 */
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelSplineLaw.h"

// Value and two derivatives of a spline law of a hundred arcs at random parameters, against the bare
// arithmetic of one quintic.

namespace {

constexpr int kArcs = 100;
constexpr int kCount = 1000;
constexpr double kQuintic[] = {0.3, -1.2, 0.7, 0.4, -0.2, 0.1};

class SplineLaw {
 public:
  SplineLaw() {
    std::mt19937 random(4);
    std::uniform_real_distribution<double> step(0.1, 1.9), value(-1, 1);
    std::vector<double> params{0.0}, values{0.0};
    // Steps of at least 0.1 keep the parameters strictly increasing; 100 arcs need 101 points.
    for (int i = 0; i < kArcs; ++i) {
      params.push_back(params.back() + step(random));
      values.push_back(value(random));
    }
    _law = _factory->CreateSplineLaw(kArcs + 1, params.data(), values.data());
    std::uniform_real_distribution<double> anywhere(params.front(), params.back());
    for (double& t : _arguments) t = anywhere(random);
  }
  const QelSplineLaw& Get() const { return *_law; }
  const std::vector<double>& GetArguments() const { return _arguments; }

 private:
  const QelFactoryOwner _factory{QelCreateKvoContainer(0, 1.0)};
  QelSplineLaw* _law;
  // Sized before the constructor's body runs, which then fills it. Braces around kCount would make
  // a single element instead.
  std::vector<double> _arguments = std::vector<double>(kCount);
};

// Each result is needed in memory before the next call: no two calls become one.
auto BareQuintic(const std::vector<double>& arguments) {
  // Holds a reference, so the law that owns the arguments must outlive the callable.
  return [&arguments] {
    for (const double t : arguments) {
      double out[3];
      EvalBarePolynomial<5>(kQuintic, t, out);
      benchmark::DoNotOptimize(out);
    }
  };
}

void SplineLawOneByOne(benchmark::State& state) {
  const SplineLaw law;
  const auto eval = [&] {
    for (const double t : law.GetArguments()) {
      double out[3];
      law.Get().Eval(&t, 1, 7, out, out + 1, out + 2, nullptr);
      benchmark::DoNotOptimize(out);
    }
  };
  CompareWithYardstick(state, kCount, eval, BareQuintic(law.GetArguments()));
}
BENCHMARK(SplineLawOneByOne)->Name("laws/spline/100_arcs/random");

void SplineLawBatch(benchmark::State& state) {
  const SplineLaw law;
  std::vector<double> f(kCount), d1(kCount), d2(kCount);
  const auto eval = [&] {
    // One call covers all kCount arguments and writes three separate arrays, allocated before the
    // timing, while the yardstick still goes one by one.
    law.Get().Eval(law.GetArguments().data(), kCount, 7, f.data(), d1.data(), d2.data(), nullptr);
  };
  CompareWithYardstick(state, kCount, eval, BareQuintic(law.GetArguments()));
}
BENCHMARK(SplineLawBatch)->Name("laws/spline/100_arcs/batch/random");

}  // namespace
