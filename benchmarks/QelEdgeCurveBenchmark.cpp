#include <cmath>
#include <memory>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelSurParam.h"

namespace {

constexpr int kCount = 1000;

// The ellipse in which a plane cuts a cylinder: points of the edge at parameters given on the cylinder,
// against points of the ellipse itself.
void MappedPoint(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane =
      factory->CreatePlane(QelMathPlane({0, 0, 0}, QelMathVector(0.8, 0, 0.6), {0, 1, 0}));
  QelCylinder* const cylinder = factory->CreateCylinder(QelMathAxis(), 10, -20, 20, 0, 2 * QelPI);
  QelPCurve* const ellipse =
      factory->CreatePEllipse(12.5, 10, 0, QelSurParam(0, 0, nullptr), 0, 2 * QelPI, plane);
  const double identity[] = {0, 1};
  const QelMathPolynomX u(1, identity);
  const QelMathTrigonometricX v(7.5, 0, 0, 0.1);
  QelPCurve* const wave = factory->CreatePCurveEquation(&u, &v, 0, 20 * QelPI, 0, 20 * QelPI, cylinder);
  const QelEdgeCurve* const edge = factory->CreateIntCurve(ellipse, wave);

  const auto onEdge = [&] {
    for (int i = 0; i < kCount; ++i) {
      QelCrvParam param(0.06 * i, 1, wave->GetParamReference());
      edge->GetEquivalentPoint(param, wave, edge, param);
      benchmark::DoNotOptimize(edge->EvalPoint(param));
    }
  };
  const auto onReference = [&] {
    for (int i = 0; i < kCount; ++i) {
      const QelCrvParam param(0.09 * i, 1, ellipse->GetParamReference());
      benchmark::DoNotOptimize(ellipse->EvalPoint(param));
    }
  };
  CompareWithYardstick(state, kCount, onEdge, onReference);
}
BENCHMARK(MappedPoint)->Name("edge-curves/mapped-point");

// An edge of many merged pieces, each an edge curve of its own: parameters taken from the last piece to the
// reference curve, against the same on an edge of two.
class Pieces {
 public:
  explicit Pieces(int count) {
    QelPlane* const plane = _factory->CreatePlane(QelMathPlane());
    const auto line = [&] {
      return _factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(10, 0, nullptr), plane);
    };
    QelCurve* const reference = line();
    std::vector<std::unique_ptr<QelMapX>> maps;
    std::vector<QelMapX*> table;
    for (int i = 0; i < count; ++i) {
      _last = line();
      QelCurve* const piece = _factory->CreateIntCurve(_last, line());
      maps.push_back(std::make_unique<QelLinearMapX>(reference, reference->GetLimits(), piece,
                                                     piece->GetLimits(), 0.0, 1));
      table.push_back(maps.back().get());
    }
    _edge = _factory->CreateMergedCurve(count, table.data(), 1e-6);
  }

  void Map() const {
    for (int i = 0; i < kCount; ++i) {
      QelCrvParam param(0.01 * i, 1, _last->GetParamReference());
      _edge->GetEquivalentPoint(param, _last, _edge, param);
      benchmark::DoNotOptimize(param);
    }
  }

 private:
  const QelFactoryOwner _factory{QelCreateKvoContainer(0, 1.0)};
  QelPCurve* _last = nullptr;
  const QelEdgeCurve* _edge = nullptr;
};

void FindPiece(benchmark::State& state) {
  const Pieces many(1000), few(2);
  CompareWithYardstick(
      state, kCount, [&] { many.Map(); }, [&] { few.Map(); });
}
BENCHMARK(FindPiece)->Name("edge-curves/piece-of-1000");

}  // namespace
