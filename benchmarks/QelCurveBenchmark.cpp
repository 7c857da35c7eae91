#include <cmath>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelSurParam.h"

// A point of a curve with two derivatives at random parameters, on a locked curve.

namespace {

constexpr int kCount = 1000;

// A circle, against the sine and the cosine that it can't do without.
void Circle(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelMathPlane plane({12.3, -45.6, 7.8}, QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7));
  QelCircle* const circle = factory->CreateCircle(25, plane);
  const QelEquationLock lock(circle);

  std::mt19937 random(4);
  std::uniform_real_distribution<double> anyAngle(0, Qel2PI);
  std::vector<double> angles(kCount);
  std::vector<QelCrvParam> params(kCount);
  for (int i = 0; i < kCount; ++i) {
    angles[i] = anyAngle(random);
    circle->GetParamFromNaturalParam(angles[i], params[i]);
  }

  const auto eval = [&] {
    for (const QelCrvParam& param : params) {
      QelMathPoint point;
      QelMathVector d1, d2;
      circle->Eval(param, QelCrvEvalCommand::EvalUpToSecondDerivative, &point, &d1, &d2);
      benchmark::DoNotOptimize(point);
      benchmark::DoNotOptimize(d1);
      benchmark::DoNotOptimize(d2);
    }
  };
  const auto sineAndCosine = [&] {
    for (const double angle : angles) {
      double out[2] = {std::cos(angle), std::sin(angle)};
      benchmark::DoNotOptimize(out);
    }
  };
  CompareWithYardstick(state, kCount, eval, sineAndCosine);
}
BENCHMARK(Circle)->Name("curves/circle/random");

// A line in the parameter plane of a plane, against the same line in space.
void PLine(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  const QelCurve* const onPlane = factory->CreatePLine({1, 2, nullptr}, {40, 30, nullptr}, plane);
  const QelCurve* const inSpace = factory->CreateLine({1, 2, 0}, {40, 30, 0});
  const auto evalOn = [](const QelCurve* curve) {
    return [curve] {
      for (int i = 0; i < kCount; ++i) {
        QelMathPoint point;
        QelMathVector d1, d2;
        curve->Eval(QelCrvParam(0.01 * i, 1, nullptr), QelCrvEvalCommand::EvalUpToSecondDerivative, &point,
                    &d1, &d2);
        benchmark::DoNotOptimize(point);
        benchmark::DoNotOptimize(d1);
        benchmark::DoNotOptimize(d2);
      }
    };
  };
  CompareWithYardstick(state, kCount, evalOn(onPlane), evalOn(inSpace));
}
BENCHMARK(PLine)->Name("curves/p-line/even");

}  // namespace
