/*
 * Times the evaluation of circles, lines and NURBS curves, in space and in a plane's parameter
 * space, as ratios to yardsticks of comparable work. A benchmark builds its geometry in a
 * container of its own, wraps subject and yardstick in callables without arguments and hands both
 * to CompareWithYardstick, which runs them in turns. Geometry and random parameters are made
 * before the timing starts. The callables refer to curves and parameters without owning them, so
 * these must live until the comparison ends.
 */
#include <cmath>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfVectors.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurParam.h"

// A point of a curve with two derivatives at random parameters, on a locked curve.

namespace {

// Evaluations in one call of a callable. The measured time is divided by it as the number of
// operations, so a loop over another count would falsify the nanoseconds.
constexpr int kCount = 1000;

// A circle, against the sine and the cosine that it can't do without.
void Circle(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelMathPlane plane({12.3, -45.6, 7.8}, QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7));
  QelCircle* const circle = factory->CreateCircle(25, plane);
  // Declared after the factory, so it is destroyed first, while the circle's container still
  // exists.
  const QelEquationLock lock(circle);

  std::mt19937 random(4);
  std::uniform_real_distribution<double> anyAngle(0, Qel2PI);
  std::vector<double> angles(kCount);
  std::vector<QelCrvParam> params(kCount);
  // Angle and param at one index are the same place. The conversion happens here to stay out of
  // the measured time.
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
    // Captures the pointer by value, since the outer lambda's parameter is gone when the loop
    // runs. Both curves share this closure type and are called as QelCurve, so the ratio compares
    // evaluations and not two different loops.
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

// A rational cubic curve of uneven arcs.
class NurbsCurve {
 public:
  // Steps of at least 0.1 keep the knots strictly increasing. With 100 arcs there are 101 distinct
  // knots; the two end knots count four times and the 99 inner ones once, 107 in all, which leaves
  // 107 - 4 = 103 poles.
  explicit NurbsCurve(int arcs = 100) {
    std::mt19937 random(4);
    std::uniform_real_distribution<double> step(0.1, 1.9), coordinate(-10, 10), weight(0.5, 2);
    std::vector<double> knots{0.0};
    for (int i = 0; i < arcs; ++i) knots.push_back(knots.back() + step(random));
    std::vector<int> multiplicities(arcs + 1, 1);
    multiplicities.front() = multiplicities.back() = kDegree + 1;
    const QelKnotVector vector(kDegree, false, arcs + 1, knots.data(), multiplicities.data());

    const int count = vector.GetNumberOfVertices();
    QelMathSetOfPoints poles(count);
    std::vector<double> weights;
    for (int i = 0; i < count; ++i) {
      const QelMathPoint pole(coordinate(random), coordinate(random), coordinate(random));
      poles.SetPoint(pole, i);
      weights.push_back(weight(random));
      // Poles for EvalTextbookSpline in four coordinates: x, y and z times the weight, then the
      // weight, by which the sums are divided later. A pole (2, 4, 6) of weight 0.5 is stored as
      // 1, 2, 3, 0.5.
      for (int c = 0; c < 3; ++c) _homogeneous.push_back(weights[i] * pole[c]);
      _homogeneous.push_back(weights[i]);
    }
    _curve = _factory->CreateNurbsCurve(vector, 1, poles, weights.data(), QelKeepKnots);
    // The end knots are in the list once already, so three more copies at each end make four: 3 +
    // 101 + 3 = 107 for 100 arcs, the 103 poles plus the Degree + 1 that the textbook spline
    // needs.
    _flatKnots.assign(kDegree, knots.front());
    _flatKnots.insert(_flatKnots.end(), knots.begin(), knots.end());
    _flatKnots.insert(_flatKnots.end(), kDegree, knots.back());

    std::uniform_real_distribution<double> anywhere(knots.front(), knots.back());
    for (int i = 0; i < kCount; ++i) {
      // Value and param at one index belong together, so that loops over either list visit the
      // same places in the same order.
      _values.push_back(anywhere(random));
      _params.push_back(_curve->CreateParam(_values[i]));
    }
  }

  QelNurbsCurve* Get() const { return _curve; }
  auto EvalOneByOne() const {
    return [this] {
      for (const QelCrvParam& param : _params) {
        QelMathPoint point;
        QelMathVector d1, d2;
        _curve->Eval(param, QelCrvEvalCommand::EvalUpToSecondDerivative, &point, &d1, &d2);
        benchmark::DoNotOptimize(point);
        benchmark::DoNotOptimize(d1);
        benchmark::DoNotOptimize(d2);
      }
    };
  }
  // Makes the param within the timed loop, where EvalOneByOne finds it ready.
  auto EvalFromValues() const {
    return [this] {
      for (const double value : _values) {
        QelMathPoint point;
        QelMathVector d1, d2;
        _curve->Eval(_curve->CreateParam(value), QelCrvEvalCommand::EvalUpToSecondDerivative, &point, &d1,
                     &d2);
        benchmark::DoNotOptimize(point);
        benchmark::DoNotOptimize(d1);
        benchmark::DoNotOptimize(d2);
      }
    };
  }
  // One denominator with its derivatives is shared by three fractions. Only the local parameter
  // comes from the curve; the coefficients are fixed, so the results are not points of it and
  // serve for timing alone.
  auto EvalBare() const {
    return [this] {
      for (const QelCrvParam& param : _params) {
        const double t = param.GetLocalParam();
        double d[3], out[9];
        EvalBarePolynomial<kDegree>(kDenominator, t, d);
        for (int c = 0; c < 3; ++c) EvalBareFraction<kDegree>(kNumerators[c], d, t, out + 3 * c);
        benchmark::DoNotOptimize(out);
      }
    };
  }
  auto EvalTextbook() const {
    return [this] {
      for (const double value : _values) {
        double h[12], out[9];
        EvalTextbookSpline<kDegree, 4>(_flatKnots, _homogeneous, value, h);
        // h has three numbers for each of four rows, so the weight and its derivatives begin at h
        // + 9.
        for (int c = 0; c < 3; ++c) DivideBare(h + 3 * c, h + 9, out + 3 * c);
        benchmark::DoNotOptimize(out);
      }
    };
  }

 private:
  static constexpr int kDegree = 3;
  static constexpr double kNumerators[][kDegree + 1] = {
      {0.3, -1.2, 0.7, 0.4}, {1.3, 0.2, -0.7, 0.1}, {0.9, -0.4, 0.3, 0.2}};
  // Stays above 0.96 for t >= 0, with its lowest point near t = 1.58, so the divisions there
  // remain finite.
  static constexpr double kDenominator[] = {1.0, 0.2, -0.3, 0.1};

  // Initialized before the constructor's body, which creates the curve with it.
  const QelFactoryOwner _factory{QelCreateKvoContainer(0, 1.0)};
  QelNurbsCurve* _curve;
  std::vector<double> _flatKnots, _homogeneous;
  std::vector<double> _values;
  std::vector<QelCrvParam> _params;
};

void NurbsOneByOne(benchmark::State& state, bool againstTextbook) {
  const NurbsCurve curve;
  const QelEquationLock lock(curve.Get());
  if (againstTextbook) {
    CompareWithYardstick(state, kCount, curve.EvalOneByOne(), curve.EvalTextbook());
  } else {
    CompareWithYardstick(state, kCount, curve.EvalOneByOne(), curve.EvalBare());
  }
}
BENCHMARK_CAPTURE(NurbsOneByOne, bare, false)->Name("curves/nurbs/100_arcs/random");
BENCHMARK_CAPTURE(NurbsOneByOne, textbook, true)
    ->Name("curves/nurbs/100_arcs/random/against_textbook_spline");

// What a caller does who has only numbers: each finds its arc first.
void NurbsFromValues(benchmark::State& state) {
  const NurbsCurve curve(static_cast<int>(state.range(0)));
  const QelEquationLock lock(curve.Get());
  // The bare arithmetic is the same for 20 and 1000 arcs, so a higher ratio at 1000 points to the
  // cost of finding the arc.
  CompareWithYardstick(state, kCount, curve.EvalFromValues(), curve.EvalBare());
}
BENCHMARK(NurbsFromValues)->Name("curves/nurbs/from_values/arcs")->Arg(20)->Arg(1000);

void NurbsTogether(benchmark::State& state) {
  const NurbsCurve curve;
  const QelEquationLock lock(curve.Get());
  const QelCrvLimits limits = curve.Get()->GetLimits();
  // Room for the results is made once, before timing. A single call to eval counts as kCount
  // operations, next to a yardstick that loops over as many random parameters.
  QelMathSetOfPoints points(kCount);
  QelMathSetOfVectors d1(kCount), d2(kCount);
  const auto eval = [&] { curve.Get()->EvalPointsOnLimits(limits, 7, &points, &d1, &d2); };
  CompareWithYardstick(state, kCount, eval, curve.EvalBare());
}
BENCHMARK(NurbsTogether)->Name("curves/nurbs/100_arcs/over_limits");

// A rational cubic of 20 arcs in the parameter plane: the place there, with its first derivative, against the
// bare fractions; and the point in space, against the place and what the surface takes for its point.
void PNurbs(benchmark::State& state, bool isInSpace) {
  // With simple inner knots the multiplicities are 4 + 19 + 4 = 27; less 4, that is 23 poles.
  constexpr int kArcs = 20, kPoles = kArcs + 3;
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  std::mt19937 random(4);
  std::uniform_real_distribution<double> coordinate(-50, 50), weight(0.5, 2), anywhere(0, kArcs);
  std::vector<double> values, uv, weights;
  std::vector<int> multiplicities(kArcs + 1, 1);
  multiplicities.front() = multiplicities.back() = 4;
  for (int i = 0; i <= kArcs; ++i) values.push_back(i);
  for (int i = 0; i < kPoles; ++i) {
    uv.insert(uv.end(), {coordinate(random), coordinate(random)});
    weights.push_back(weight(random));
  }
  QelKnotVector knots(3, false, kArcs + 1, values.data(), multiplicities.data());
  QelPNurbs* const curve = factory->CreatePNurbs(knots, 1, uv.data(), weights.data(),
                                                 factory->CreatePlane(QelMathPlane()), QelKeepKnots);
  const QelEquationLock lock(curve);
  std::vector<QelCrvParam> params;
  for (int i = 0; i < kCount; ++i) params.push_back(curve->CreateParam(anywhere(random)));

  const auto eval = [&] {
    for (const QelCrvParam& param : params) {
      QelSurParam place;
      QelMathVector2D d1;
      curve->EvalUV(param, QelCrvEvalCommand::EvalPoint | QelCrvEvalCommand::EvalFirstDerivative, place, &d1);
      benchmark::DoNotOptimize(place);
      benchmark::DoNotOptimize(d1);
    }
  };
  // A set for each arc, so that the yardstick too must fetch the coefficients of the arc it is in.
  // Values from 0.5 to 2 keep the denominator at 0.5 or more for t >= 0.
  double coefficients[kArcs][3][4];  // of u, v and the denominator
  for (auto& arc : coefficients)
    for (auto& polynomial : arc)
      for (double& coefficient : polynomial) coefficient = weight(random);
  const auto evalBare = [&] {
    for (const QelCrvParam& param : params) {
      const double t = param.GetLocalParam();
      // Arc numbers start at 1: arc 20 uses index 19.
      const auto& arc = coefficients[param.GetArcNumber() - 1];
      double w[3], u[3], v[3];
      EvalBarePolynomial<3>(arc[2], t, w);
      EvalBareFraction<3>(arc[0], w, t, u);
      EvalBareFraction<3>(arc[1], w, t, v);
      double out[] = {u[0], u[1], v[0], v[1]};
      benchmark::DoNotOptimize(out);
    }
  };
  // The bare fractions end in the parameter plane, so they are a yardstick for this case only.
  if (!isInSpace) return CompareWithYardstick(state, kCount, eval, evalBare);

  const auto evalInSpace = [&] {
    for (const QelCrvParam& param : params) {
      QelMathPoint point = curve->EvalPoint(param);
      benchmark::DoNotOptimize(point);
    }
  };
  // Reaches the same point through the surface. A ratio above 1 means that EvalPoint on the curve
  // takes longer than these two calls.
  const auto evalInTwoSteps = [&] {
    for (const QelCrvParam& param : params) {
      QelSurParam place;
      curve->EvalUV(param, QelCrvEvalCommand::EvalPoint, place);
      QelMathPoint point = curve->GetSupport()->EvalPoint(place);
      benchmark::DoNotOptimize(point);
    }
  };
  CompareWithYardstick(state, kCount, evalInSpace, evalInTwoSteps);
}
BENCHMARK_CAPTURE(PNurbs, plane, false)->Name("curves/p_nurbs/20_arcs/random");
BENCHMARK_CAPTURE(PNurbs, space, true)->Name("curves/p_nurbs/20_arcs/in_space");

}  // namespace
