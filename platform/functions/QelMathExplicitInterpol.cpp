/*
 * Samples a vector function densely enough for quintic Hermite pieces to follow it. Run turns the
 * initial parameters into sorted stops, Refine cuts the gaps between them recursively, and
 * IsFollowed decides on a cut by asking GetQuality for the misfit along a gap. The samples
 * gathered on the way become the output sets. GetQuality writes to the shared _work and Run
 * changes the function's domain, so neither this object nor its function can serve two runs at
 * once.
 */
#include "platform/functions/QelMathExplicitInterpol.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathVectorialFunctionX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"

// The function and the tolerance are kept by address and must outlive this object.
QelMathExplicitInterpol::QelMathExplicitInterpol(QelSoftwareConfiguration*, int dimension,
                                                 QelMathVectorialFunctionX* function, double squaredTolerance,
                                                 const QelTolerance& tolerance)
    : _dimension(dimension),
      _function(function),
      _squaredTolerance(squaredTolerance),
      _tolerance(&tolerance),
      _work(2 * static_cast<std::size_t>(dimension)) {}

QelMathExplicitInterpol::~QelMathExplicitInterpol() = default;

// What a sample holds: the parameter, then F, F' and F''.
struct QelMathExplicitInterpol::Sample {
  double t;
  std::vector<double> f, d1, d2;
};

QelMathExplicitInterpol::Sample QelMathExplicitInterpol::Take(double t) const {
  Sample sample{t, std::vector<double>(_dimension), std::vector<double>(_dimension),
                std::vector<double>(_dimension)};
  _function->Eval(t, sample.f.data(), sample.d1.data());
  _function->EvalSecondDeriv(t, sample.d2.data());
  return sample;
}

bool QelMathExplicitInterpol::IsFollowed(const Sample& start, const Sample& end) {
  const double h = end.t - start.t;
  std::vector<double> quintics(6 * static_cast<std::size_t>(_dimension));
  for (int k = 0; k < _dimension; ++k)
    QelMathHermiteQuintic(start.f[k], start.d1[k], start.d2[k], end.f[k], end.d1[k], end.d2[k], h,
                          quintics.data() + 6 * k);
  return _function->HoldsAlong(start.t, end.t, [&](double t) {
    return GetQuality(start.t, end.t, t, h, quintics.data()) <= _squaredTolerance;
  });
}

// `start` must already be in `samples`, since only the end of each finished piece is added. Going
// left before right keeps the parameters rising: one cut of [0, 1] at 0.5 adds 0.5, then 1.
int QelMathExplicitInterpol::Refine(const Sample& start, const Sample& end, double shortest,
                                    std::vector<Sample>& samples) {
  int answer = 0;
  if (!IsFollowed(start, end)) {
    // With `shortest` at 0.25 a gap of 0.4 is given up, its half being 0.2, while one of 0.5 is
    // still cut. A border inside the gap forces a cut whatever the length.
    if (0.5 * (end.t - start.t) < shortest && !_function->HasBorderWithin(start.t, end.t)) {
      answer = 1;
    } else {
      const Sample middle = Take(_function->GetCut(start.t, end.t));
      const int first = Refine(start, middle, shortest, samples);
      const int second = Refine(middle, end, shortest, samples);
      return std::max(first, second);
    }
  }
  samples.push_back(end);
  return answer;
}

int QelMathExplicitInterpol::Run(const QelMathSetOfPointsND& initial, QelMathSetOfPointsND& parameters,
                                 QelMathSetOfPointsND& points, QelMathSetOfPointsND& firstDerivatives,
                                 QelMathSetOfPointsND& secondDerivatives,
                                 QelMathSetOfPointsND& functionParameters) {
  std::vector<double> stops;
  for (int i = 0; i < initial.GetNumberOfPoints(); ++i) stops.push_back(*initial.GetPoint(i));
  for (const int index : _exactPoints)
    if (index < 0 || index >= initial.GetNumberOfPoints())
      QelGeometricObjectsInputError(QelErrorIndex)
          .SetParameters(3, 0, initial.GetNumberOfPoints() - 1, index)
          .Explain("Point Index: ", index, ", must lie between 0 and ", initial.GetNumberOfPoints() - 1)
          .Throw("QelMathExplicitInterpol", __LINE__);
  std::sort(stops.begin(), stops.end());
  // Equal stops would make a piece of length 0. Sorting comes first because unique compares
  // neighbours only.
  stops.erase(std::unique(stops.begin(), stops.end()), stops.end());
  for (QelMathSetOfPointsND* const set :
       {&parameters, &points, &firstDerivatives, &secondDerivatives, &functionParameters})
    set->Reset();
  if (stops.empty()) return 0;

  _function->SetDomain({stops.front(), stops.back()});
  const double shortest = _smallestStep * _function->GetShortestPiece();
  std::vector<Sample> samples{Take(stops.front())};
  int answer = 0;
  for (std::size_t i = 1; i < stops.size(); ++i) {
    // A copy, not a reference: Refine appends to `samples`, and a reallocation would leave a
    // reference dangling.
    const Sample start = samples.back();
    answer = std::max(answer, Refine(start, Take(stops[i]), shortest, samples));
  }
  for (const Sample& sample : samples) {
    parameters.AddPoint(&sample.t);
    functionParameters.AddPoint(&sample.t);
    points.AddPoint(sample.f.data());
    firstDerivatives.AddPoint(sample.d1.data());
    secondDerivatives.AddPoint(sample.d2.data());
  }
  return answer;
}

// Replaces the earlier indices. They are checked in Run, where the number of initial points is
// known; the values are ignored.
void QelMathExplicitInterpol::SetExactPoints(const int* indices, int count, const double*) {
  _exactPoints.assign(indices, indices + count);
}

double QelMathExplicitInterpol::GetSquare3DDistance(const double* a, const double* b) const {
  return QelSquareDistanceND(3, a, b);
}

double QelMathExplicitInterpol::GetScale() const { return _tolerance->GetScale(); }

void QelMathExplicitInterpol::EvalQuintics(int dimension, const double* quintics, double t, double* values) {
  for (int k = 0; k < dimension; ++k) QelMathHorner<0>(quintics + 6 * k, 5, t, values + k);
}

// The distance is stationary where the way to the point is at right angles to the derivative.
bool QelMathExplicitInterpol::NewtonOnQuintic(const double* point, const double* quintics, double h,
                                              double& t) const {
  constexpr int kMaxSteps = 10;
  constexpr double kPrecision = 1e-12;
  for (int i = 0; i < kMaxSteps; ++i) {
    double slope = 0.0, bend = 0.0;
    for (int k = 0; k < _dimension; ++k) {
      double q[3];
      QelMathHorner<2>(quintics + 6 * k, 5, t, q);
      // `slope` is half the derivative of the squared distance, and `bend` is the derivative of
      // `slope`. In one dimension with q(t) = t, point 2 and t = 0 they are -2 and 1, so the step
      // of -2 moves t to 2, where the slope is 0.
      slope += (q[0] - point[k]) * q[1];
      bend += q[1] * q[1] + (q[0] - point[k]) * q[2];
    }
    if (slope == 0.0) return true;
    if (bend == 0.0) return false;
    const double step = slope / bend;
    t -= step;
    if (std::abs(step) < kPrecision * h) return true;
  }
  return false;
}

double QelMathExplicitInterpol::GetQuality(double x0, double x1, double t, double h, const double* quintics) {
  double* const point = GetWorkPoint();
  double* const fitted = point + _dimension;
  _function->Eval(x0 + t * (x1 - x0), point);
  // Newton's steps look for a nearer point of the quintics, so that a mere lag along the curve
  // weighs little. They start from the matching local parameter: t = 0.25 with h = 0.4 gives 0.1.
  double nearest = t * h;
  if (NewtonOnQuintic(point, quintics, h, nearest) && !(nearest >= 0.0 && nearest <= h)) nearest = t * h;
  EvalQuintics(_dimension, quintics, nearest, fitted);
  return QelSquareDistanceND(_dimension, point, fitted);
}
