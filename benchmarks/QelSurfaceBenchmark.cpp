#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurParam.h"

// A point of a plane with its first derivatives, through the public interface, against the same arithmetic on
// plain numbers: what the way from the caller to the surface costs.

namespace {

constexpr int kCount = 1000;

void PlanePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelPlane& plane = *factory->CreatePlane(
      QelMathPlane(QelMathPoint(1, 2, 3), QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7)));
  std::mt19937 random(4);
  std::uniform_real_distribution<double> anywhere(-100, 100);
  std::vector<QelSurParam> params;
  for (int i = 0; i < kCount; ++i) params.push_back(plane.CreateParam(anywhere(random), anywhere(random)));

  QelSurEvalLocal frame;
  constexpr int both = QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalFirstDerivative;
  plane.EvalLocal(plane.CreateParam(0, 0), both, frame);
  double coefficients[3][3];  // origin, along u, along v
  for (int k = 0; k < 3; ++k) {
    coefficients[0][k] = frame.GetPoint()[k];
    coefficients[1][k] = frame.GetFirstDerivU()[k];
    coefficients[2][k] = frame.GetFirstDerivV()[k];
  }
  benchmark::DoNotOptimize(coefficients);

  const auto interface = [&] {
    for (const QelSurParam& param : params) {
      plane.EvalLocal(param, both, frame);
      benchmark::DoNotOptimize(frame);
    }
  };
  const auto plain = [&] {
    for (const QelSurParam& param : params) {
      const double u = param.GetLocalParamU(), v = param.GetLocalParamV();
      double out[3][3];
      for (int k = 0; k < 3; ++k) {
        out[0][k] = coefficients[0][k] + u * coefficients[1][k] + v * coefficients[2][k];
        out[1][k] = coefficients[1][k];
        out[2][k] = coefficients[2][k];
      }
      benchmark::DoNotOptimize(out);
    }
  };
  CompareWithYardstick(state, kCount, interface, plain);
}
BENCHMARK(PlanePointAndFirstDerivatives);

}  // namespace
