#include <cmath>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

// A point of a surface with its first derivatives at random parameters, through the public interface, against
// the same formulas on plain numbers: what the way from the caller to the surface costs.

namespace {

constexpr int kBoth = QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalFirstDerivative;

// plain(u, v, out) writes the coordinates of the point, and of its derivatives along u and v.
template <class Plain>
void ComparePointAndFirstDerivatives(benchmark::State& state, const QelSurface& surface, const Plain& plain) {
  constexpr int kCount = 1000;
  std::mt19937 random(4);
  std::uniform_real_distribution<double> anywhere(-100, 100);
  std::vector<QelSurParam> params;
  for (int i = 0; i < kCount; ++i) params.push_back(surface.CreateParam(anywhere(random), anywhere(random)));
  const auto throughInterface = [&] {
    QelSurEvalLocal frame;
    for (const QelSurParam& param : params) {
      surface.EvalLocal(param, kBoth, frame);
      benchmark::DoNotOptimize(frame);
    }
  };
  const auto onPlainNumbers = [&] {
    for (const QelSurParam& param : params) {
      double out[3][3];
      plain(param.GetLocalParamU(), param.GetLocalParamV(), out);
      benchmark::DoNotOptimize(out);
    }
  };
  CompareWithYardstick(state, kCount, throughInterface, onPlainNumbers);
}

void PlanePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelPlane& plane = *factory->CreatePlane(
      QelMathPlane(QelMathPoint(1, 2, 3), QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7)));
  QelSurEvalLocal frame;
  plane.EvalLocal(plane.CreateParam(0, 0), kBoth, frame);
  double coefficients[3][3];  // origin, along u, along v
  for (int k = 0; k < 3; ++k) {
    coefficients[0][k] = frame.GetPoint()[k];
    coefficients[1][k] = frame.GetFirstDerivU()[k];
    coefficients[2][k] = frame.GetFirstDerivV()[k];
  }
  benchmark::DoNotOptimize(coefficients);
  ComparePointAndFirstDerivatives(state, plane, [&](double u, double v, double(&out)[3][3]) {
    for (int k = 0; k < 3; ++k) {
      out[0][k] = coefficients[0][k] + u * coefficients[1][k] + v * coefficients[2][k];
      out[1][k] = coefficients[1][k];
      out[2][k] = coefficients[2][k];
    }
  });
}
BENCHMARK(PlanePointAndFirstDerivatives);

// Against the surface that it is the offset of, evaluated to two orders more.
void OffsetPointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelCylinder& cylinder = *factory->CreateCylinder(QelMathAxis(), 40, -100, 100, 0, Qel2PI);
  const QelSurface& offset = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                  ->CreateProcOffsetSurface(3, &cylinder, cylinder.GetLimits());
  constexpr int kAll =
      kBoth | QelSurEvalCommand::EvalSecondDerivative | QelSurEvalCommand::EvalThirdDerivative;
  QelSurEvalLocal frame;
  ComparePointAndFirstDerivatives(state, offset, [&](double u, double v, double(&)[3][3]) {
    cylinder.EvalLocal(QelSurParam(u, v, nullptr), kAll, frame);
    benchmark::DoNotOptimize(frame);
  });
}
BENCHMARK(OffsetPointAndFirstDerivatives);

const QelMathAxis kAxis({1, 2, 3}, {2, 1, 2}, {-2, 2, 1}, {-1, -2, 2});

// The origin and the directions of an axis system as plain numbers.
struct PlainFrame {
  double numbers[4][3];

  explicit PlainFrame(const QelElementarySurface& surface) {
    QelMathPoint origin;
    QelMathVector directions[3];
    surface.GetAxis(origin, directions[0], directions[1], directions[2]);
    for (int k = 0; k < 3; ++k) {
      numbers[0][k] = origin[k];
      for (int i = 0; i < 3; ++i) numbers[i + 1][k] = directions[i][k];
    }
    benchmark::DoNotOptimize(numbers);
  }
  const double* operator[](int i) const { return numbers[i]; }
};

void CylinderPointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelCylinder& cylinder = *factory->CreateCylinder(kAxis, 40, -100, 100, 0, Qel2PI);
  const PlainFrame frame(cylinder);
  double radius = cylinder.GetRadius();
  benchmark::DoNotOptimize(radius);
  const double speed = 1 / radius;
  ComparePointAndFirstDerivatives(state, cylinder, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speed * u), s = std::sin(speed * u);
    for (int k = 0; k < 3; ++k) {
      out[0][k] = frame[0][k] + radius * (c * frame[1][k] + s * frame[2][k]) + v * frame[3][k];
      out[1][k] = c * frame[2][k] - s * frame[1][k];
      out[2][k] = frame[3][k];
    }
  });
}
BENCHMARK(CylinderPointAndFirstDerivatives);

void ConePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelCone& cone = *factory->CreateCone(kAxis, 40, 0.7, 0, Qel2PI, 0, 100);
  const PlainFrame frame(cone);
  double numbers[] = {cone.GetStartRadius(), std::cos(0.7), std::sin(0.7), 1 / cone.GetUScale()};
  benchmark::DoNotOptimize(numbers);
  const auto [startRadius, growth, slope, speed] = numbers;
  ComparePointAndFirstDerivatives(state, cone, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speed * u), s = std::sin(speed * u), radius = startRadius + growth * v;
    for (int k = 0; k < 3; ++k) {
      const double radial = c * frame[1][k] + s * frame[2][k];
      out[0][k] = frame[0][k] + radius * radial + slope * v * frame[3][k];
      out[1][k] = speed * radius * (c * frame[2][k] - s * frame[1][k]);
      out[2][k] = growth * radial + slope * frame[3][k];
    }
  });
}
BENCHMARK(ConePointAndFirstDerivatives);

void SpherePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelSphere& sphere = *factory->CreateSphere(kAxis, 40, 0, Qel2PI, -QelPIBY2, QelPIBY2);
  const PlainFrame frame(sphere);
  double radius = sphere.GetRadius();
  benchmark::DoNotOptimize(radius);
  const double speed = 1 / radius;
  ComparePointAndFirstDerivatives(state, sphere, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speed * u), s = std::sin(speed * u);
    const double across = std::cos(speed * v), along = std::sin(speed * v);
    for (int k = 0; k < 3; ++k) {
      const double radial = c * frame[1][k] + s * frame[2][k];
      out[0][k] = frame[0][k] + radius * (across * radial + along * frame[3][k]);
      out[1][k] = across * (c * frame[2][k] - s * frame[1][k]);
      out[2][k] = across * frame[3][k] - along * radial;
    }
  });
}
BENCHMARK(SpherePointAndFirstDerivatives);

void TorusPointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelTorus& torus = *factory->CreateTorus(kAxis, 40, 0, Qel2PI, 10, 0, Qel2PI);
  const PlainFrame frame(torus);
  double major = torus.GetMajorRadius(), minor = torus.GetMinorRadius();
  benchmark::DoNotOptimize(major);
  benchmark::DoNotOptimize(minor);
  const double speedU = 1 / major, speedV = 1 / minor;
  ComparePointAndFirstDerivatives(state, torus, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speedU * u), s = std::sin(speedU * u);
    const double across = std::cos(speedV * v), along = std::sin(speedV * v);
    const double radius = major + minor * across;
    for (int k = 0; k < 3; ++k) {
      const double radial = c * frame[1][k] + s * frame[2][k];
      out[0][k] = frame[0][k] + radius * radial + minor * along * frame[3][k];
      out[1][k] = speedU * radius * (c * frame[2][k] - s * frame[1][k]);
      out[2][k] = across * frame[3][k] - along * radial;
    }
  });
}
BENCHMARK(TorusPointAndFirstDerivatives);

// The image of a surface under a linear map, against that surface.
void LinearImagePointAndFirstDerivatives(benchmark::State& state) {
  constexpr int kCount = 1000;
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelCylinder* const cylinder = factory->CreateCylinder(QelMathAxis(), 40, -100, 100, 0, Qel2PI);
  QelMathTransformation map(QelMath3x3Matrix({1, 0.3, 0}, {0, 2, 0.4}, {0.5, 0, 3}), {4, 5, 6});
  const QelSurface* const image = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                      ->CreateLinearTransfoSurface(map, cylinder);
  const auto evaluate = [](const QelSurface& surface) {
    const QelSurParamReference* const reference = surface.GetParamReference();
    QelSurEvalLocal frame;
    for (int i = 0; i < kCount; ++i) {
      surface.EvalLocal(QelSurParam(0.2 * i, 1, 50 - 0.1 * i, 1, reference), kBoth, frame);
      benchmark::DoNotOptimize(frame);
    }
  };
  CompareWithYardstick(
      state, kCount, [&] { evaluate(*image); }, [&] { evaluate(*cylinder); });
}
BENCHMARK(LinearImagePointAndFirstDerivatives);

}  // namespace
