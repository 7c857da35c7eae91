/*
 * Measures what it costs to carry a parameter from one curve of an edge to another. MappedPoint
 * builds an edge from two curves, maps parameters of one to the edge and evaluates there, against
 * direct evaluation of the reference curve. FindPiece only maps, on a merged edge of 1000 pieces
 * and on one of two, to show how the cost grows with their number. Edges and curves are built
 * before the timing and stay in their factory's container, which has to outlive the callables.
 */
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
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurParam.h"

namespace {

constexpr int kCount = 1000;

// The edge where a plane cuts a cylinder. Few curves are evaluated faster than its ellipse.
QelIntCurve* CutCylinder(QelGeoFactory& factory) {
  // At angle a the ellipse below is 12.5 cos a along (0.8, 0, 0.6) and 10 sin a along y, which is
  // (10 cos a, 10 sin a, 7.5 cos a): on the cylinder of radius 10, and within its heights of -20
  // to 20.
  QelPlane* const plane = factory.CreatePlane(QelMathPlane({0, 0, 0}, QelMathVector(0.8, 0, 0.6), {0, 1, 0}));
  QelCylinder* const cylinder = factory.CreateCylinder(QelMathAxis(), 10, -20, 20, 0, 2 * QelPI);
  QelPCurve* const ellipse =
      factory.CreatePEllipse(12.5, 10, 0, QelSurParam(0, 0, nullptr), 0, 2 * QelPI, plane);
  const double identity[] = {0, 1};
  const QelMathPolynomX u(1, identity);
  // The same ellipse on the cylinder, with the length s around it as parameter: 20 pi is the
  // circumference, so a = s / 10 and the height is 7.5 cos(0.1 s). Radius, slope of the plane and
  // these numbers must change together, or the two curves no longer coincide.
  const QelMathTrigonometricX v(7.5, 0, 0, 0.1);
  return factory.CreateIntCurve(ellipse,
                                factory.CreatePCurveEquation(&u, &v, 0, 20 * QelPI, 0, 20 * QelPI, cylinder));
}

// The common border of two B-spline surfaces.
QelIntCurve* JoinNurbsSurfaces(QelGeoFactory& factory) {
  const double ends[] = {0, 1};
  const int multiplicities[] = {4, 4};
  const QelKnotVector knots(3, false, 2, ends, multiplicities);
  QelPCurve* curves[2];
  for (const int side : {0, 1}) {
    // The sides differ only in the sign of y, so the rows j = 0 are equal: i = 2 gives (20, 0, 4)
    // on both. For j = 1 they part, to y = 10 and y = -10.
    QelMathGridOfPoints poles(4, 4);
    for (int i = 0; i < 4; ++i)
      for (int j = 0; j < 4; ++j)
        poles.SetPoint(10.0 * i, (side == 0 ? 10.0 : -10.0) * j, i * i - j * j, i, j);
    QelSurface* const surface = factory.CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
    // Runs along v = 0, the border of the poles with j = 0, in the same direction on both
    // surfaces.
    curves[side] = factory.CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(1, 0, nullptr), surface);
  }
  return factory.CreateIntCurve(curves[0], curves[1]);
}

constexpr auto kPoint = [](const QelCurve* curve, const QelCrvParam& param) {
  const QelMathPoint point = curve->EvalPoint(param);
  benchmark::DoNotOptimize(point);
};

constexpr auto kPointAndDerivatives = [](const QelCurve* curve, const QelCrvParam& param) {
  QelMathPoint point;
  QelMathVector d1, d2;
  curve->Eval(param, QelCrvEvalCommand::EvalUpToSecondDerivative, &point, &d1, &d2);
  benchmark::DoNotOptimize(point);
  benchmark::DoNotOptimize(d1);
  benchmark::DoNotOptimize(d2);
};

// Points of the edge at parameters given on its other curve, against the same on the reference curve.
void MappedPoint(benchmark::State& state, QelIntCurve* (*create)(QelGeoFactory&), auto eval) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelIntCurve* const edge = create(*factory);
  QelCurve* const reference = edge->GetRefCurve();
  const QelCurve* const other = edge->GetOtherCurve(reference);
  const auto paramsOf = [](const QelCurve* curve) {
    std::vector<QelCrvParam> params(kCount);
    // Takes the middles of kCount equal parts, at ratios 0.0005 to 0.9995 of the limits, so the
    // ends of the curve are not hit.
    for (int i = 0; i < kCount; ++i) params[i].SetParam((i + 0.5) / kCount, curve->GetLimits());
    return params;
  };
  const std::vector<QelCrvParam> onReference = paramsOf(reference), onOther = paramsOf(other);
  const auto evalEdge = [&] {
    for (const QelCrvParam& given : onOther) {
      QelCrvParam param;
      // Turns the parameter on the other curve into one on the edge, which eval needs; this step
      // is the extra work that the yardstick doesn't have.
      edge->GetEquivalentPoint(given, other, edge, param);
      eval(edge, param);
    }
  };
  const auto evalReference = [&] {
    for (const QelCrvParam& param : onReference) eval(reference, param);
  };
  CompareWithYardstick(state, kCount, evalEdge, evalReference);
}
BENCHMARK_CAPTURE(MappedPoint, cylinderPoint, &CutCylinder, kPoint)
    ->Name("edge-curves/mapped-point/plane-and-cylinder");
BENCHMARK_CAPTURE(MappedPoint, splinePoint, &JoinNurbsSurfaces, kPoint)
    ->Name("edge-curves/mapped-point/b-splines");
BENCHMARK_CAPTURE(MappedPoint, cylinderDerivatives, &CutCylinder, kPointAndDerivatives)
    ->Name("edge-curves/mapped-derivatives/plane-and-cylinder");
BENCHMARK_CAPTURE(MappedPoint, splineDerivatives, &JoinNurbsSurfaces, kPointAndDerivatives)
    ->Name("edge-curves/mapped-derivatives/b-splines");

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
    // Owns the maps until the constructor ends, while table lists them for CreateMergedCurve.
    // Growth of the vector moves the pointers but not the maps, so the addresses in table stay
    // valid.
    std::vector<std::unique_ptr<QelMapX>> maps;
    std::vector<QelMapX*> table;
    for (int i = 0; i < count; ++i) {
      // Overwritten at each turn, so that Map starts from the piece added last.
      _last = line();
      QelCurve* const piece = _factory->CreateIntCurve(_last, line());
      // Each piece is a line over the same stretch as the reference, so the map joins the full
      // limits of both.
      maps.push_back(std::make_unique<QelLinearMapX>(reference, reference->GetLimits(), piece,
                                                     piece->GetLimits(), 0.0, 1));
      table.push_back(maps.back().get());
    }
    _edge = _factory->CreateMergedCurve(count, table.data(), 1e-6);
  }

  void Map() const {
    for (int i = 0; i < kCount; ++i) {
      // The param is both input and result, so it is made anew each time. Values from 0 to 9.99
      // stay within the line, which ends at 10.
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
  // Both edges answer the same kCount requests; a ratio near 1 means that the number of pieces
  // hardly matters.
  const Pieces many(1000), few(2);
  CompareWithYardstick(
      state, kCount, [&] { many.Map(); }, [&] { few.Map(); });
}
BENCHMARK(FindPiece)->Name("edge-curves/piece-of-1000");

}  // namespace
