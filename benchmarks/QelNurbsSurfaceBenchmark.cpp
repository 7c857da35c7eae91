/*
 * Measures the evaluation of a NURBS surface at single parameters and over a grid. Surface builds
 * it through the factory and, from the same knots, poles and weights, works out the polynomial
 * coefficients of the hundred patches, so that EvalBare and EvalBarePoint reach the same points by
 * Horner's scheme and one division. The benchmarks create the parameters beforehand, so that the
 * plain timing does not include finding the patch.
 */
#include <array>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/functions/QelBsplineKernel.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

// A rational bicubic surface of 10 x 10 patches, through the public interface, against the bare arithmetic on
// the coefficients of each patch, which are ready.

namespace {

constexpr int kDegree = 3, kPatches = 10, kPoles = kPatches + kDegree, kCount = 1000;

using Coefficients = std::array<std::array<double, 16>, 4>;  // of x w, y w, z w and w; u^k v^l at 4 k + l

class Surface {
 public:
  Surface() : _factory(QelCreateKvoContainer(0, 1.0)), _knots(kDegree) {
    _knots.SetUniformKnotVector(kDegree, false, kPatches, 0, 1, 0);
    QelMathGridOfPoints poles(kPoles, kPoles);
    std::vector<double> weights;
    for (int i = 0; i < kPoles; ++i) {
      for (int j = 0; j < kPoles; ++j) {
        poles.SetPoint(10.0 * i + j, 9.0 * j - i, (i * j) % 3 + 0.5 * i, i, j);
        // Stored in the order of the poles, j fastest, which the index place below relies on. The
        // weights lie between 1 and 1.3, so the denominator stays well away from zero.
        weights.push_back(1 + 0.1 * ((i * 7 + j * 5) % 4));
      }
    }
    surface = _factory->CreateNurbsSurface(_knots, _knots, 1, poles, weights.data(), QelKeepKnots);
    for (int i = 0; i < kPatches; ++i) {
      for (int j = 0; j < kPatches; ++j) {
        double u[16], v[16];
        // Spans count from 1. The four coefficients from u[4 * a] on belong to the a-th pole that
        // acts on the span, the lowest power first.
        _knots.GetShiftedBasisCoefficients(i + 1, u);
        _knots.GetShiftedBasisCoefficients(j + 1, v);
        Coefficients& patch = _patches[i * kPatches + j] = {};
        for (int a = 0; a < 4; ++a) {
          for (int b = 0; b < 4; ++b) {
            // Patch (i, j) depends on the poles i to i + 3 and j to j + 3; index 9, the last,
            // reaches pole 12, the last of 13.
            const int place = (i + a) * kPoles + j + b;
            const QelMathPoint& P = poles.GetPoints()[place];
            const double w = weights[place], values[] = {w * P[0], w * P[1], w * P[2], w};
            for (int c = 0; c < 4; ++c)
              for (int k = 0; k < 16; ++k) patch[c][k] += u[4 * a + k / 4] * v[4 * b + k % 4] * values[c];
          }
        }
      }
    }
  }

  // S, Su, Sv
  void EvalBare(const QelSurParam& param, double (&out)[9]) const {
    // Patch numbers start at 1: patch (3, 5) is at 2 * 10 + 4 = 24.
    const Coefficients& patch = _patches[(param.GetPatchU() - 1) * kPatches + param.GetPatchV() - 1];
    const double u = param.GetLocalParamU(), v = param.GetLocalParamV();
    double values[4][3];
    for (int c = 0; c < 4; ++c) {
      double f = 0, fu = 0, fv = 0;
      for (int k = kDegree; k >= 0; --k) {
        const double* const row = &patch[c][4 * k];
        const double r = ((row[3] * v + row[2]) * v + row[1]) * v + row[0];
        const double rv = (3 * row[3] * v + 2 * row[2]) * v + row[1];
        // fu takes the old f, so it must be updated first. For 2u + 5 at u = 3, f goes 2, 11 and
        // fu goes 0, 2.
        fu = fu * u + f;
        f = f * u + r;
        fv = fv * u + rv;
      }
      values[c][0] = f;
      values[c][1] = fu;
      values[c][2] = fv;
    }
    const double reciprocal = 1 / values[3][0];
    for (int c = 0; c < 3; ++c) {
      // The quotient rule with the point already divided: for x w = 6, w = 2 and their derivatives
      // 4 and 1, x is 3 and its derivative (4 - 3 * 1) / 2 = 0.5. So out[c] has to be set before
      // the two lines below.
      out[c] = values[c][0] * reciprocal;
      out[3 + c] = (values[c][1] - out[c] * values[3][1]) * reciprocal;
      out[6 + c] = (values[c][2] - out[c] * values[3][2]) * reciprocal;
    }
  }
  QelMathPoint EvalBarePoint(const QelSurParam& param) const {
    const Coefficients& patch = _patches[(param.GetPatchU() - 1) * kPatches + param.GetPatchV() - 1];
    const double u = param.GetLocalParamU(), v = param.GetLocalParamV();
    double values[4];
    for (int c = 0; c < 4; ++c) {
      double f = 0;
      for (int k = kDegree; k >= 0; --k) {
        const double* const row = &patch[c][4 * k];
        f = f * u + ((row[3] * v + row[2]) * v + row[1]) * v + row[0];
      }
      values[c] = f;
    }
    const double reciprocal = 1 / values[3];
    return {values[0] * reciprocal, values[1] * reciprocal, values[2] * reciprocal};
  }

  // Points to an object made by _factory, so it is of use only while this Surface exists.
  const QelNurbsSurface* surface;

 private:
  QelFactoryOwner _factory;
  QelKnotVector _knots;
  std::vector<Coefficients> _patches{kPatches * kPatches};
};

void NurbsSurfacePointAndFirstDerivatives(benchmark::State& state) {
  const Surface surface;
  std::mt19937 random(4);
  std::uniform_real_distribution<double> anywhere(0, kPatches);
  std::vector<QelSurParam> params;
  for (int i = 0; i < kCount; ++i)
    params.push_back(surface.surface->CreateParam(anywhere(random), anywhere(random)));
  constexpr int both = QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalFirstDerivative;
  QelSurEvalLocal local;
  const auto interface = [&] {
    for (const QelSurParam& param : params) {
      surface.surface->EvalLocal(param, both, local);
      benchmark::DoNotOptimize(local);
    }
  };
  const auto plain = [&] {
    for (const QelSurParam& param : params) {
      double out[9];
      surface.EvalBare(param, out);
      benchmark::DoNotOptimize(out);
    }
  };
  CompareWithYardstick(state, kCount, interface, plain);
}
BENCHMARK(NurbsSurfacePointAndFirstDerivatives);

void NurbsSurfaceGridOfPoints(benchmark::State& state) {
  constexpr int kSide = 100;
  const Surface surface;
  std::vector<QelSurParam> params;
  // Both directions run from 0 to 10 with the ends included: i * 10 / 99.0 is 10 at i = 99. The
  // 1.0 keeps the division from being one of integers.
  for (int i = 0; i < kSide; ++i)
    for (int j = 0; j < kSide; ++j)
      params.push_back(
          surface.surface->CreateParam(i * kPatches / (kSide - 1.0), j * kPatches / (kSide - 1.0)));
  const QelSurLimits limits = surface.surface->GetLimits();
  QelMathGridOfPoints points(kSide, kSide), plainPoints(kSide, kSide);
  const auto interface = [&] {
    surface.surface->Eval(limits, 1, &points, nullptr, nullptr);
    benchmark::DoNotOptimize(points.GetPoints());
  };
  const auto plain = [&] {
    for (std::size_t k = 0; k < params.size(); ++k)
      plainPoints.GetPoints()[k] = surface.EvalBarePoint(params[k]);
    benchmark::DoNotOptimize(plainPoints.GetPoints());
  };
  CompareWithYardstick(state, params.size(), interface, plain);
}
BENCHMARK(NurbsSurfaceGridOfPoints);

}  // namespace
