/*
 * Samples a vector function so that cubics through neighbouring samples, built from values and
 * first derivatives, stay within a tolerance of it. The borders of the domain are found first,
 * since first samples are moved onto them and parts are cut there before anywhere else. Each part
 * is then halved recursively until its cubic fits, and the samples are collected in increasing
 * order. The output sets are filled only after all of this has succeeded, so an error leaves them
 * empty.
 */
#include "platform/functions/QelMathVectorialFunctionX.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"

QelMathVectorialFunctionX::QelMathVectorialFunctionX(QelSoftwareConfiguration*, int dimension,
                                                     const QelTolerance& tolerance)
    : _dimension(dimension), _tolerance(&tolerance) {}

void QelMathVectorialFunctionX::SetDomain(const QelMathInterval& domain) {
  _domainLow = domain.GetLow();
  _domainHigh = domain.GetHigh();
  _borders = FindBorders(domain);
  std::sort(_borders.begin(), _borders.end());
  // A curve can pass two borders at nearly the same place.
  const double margin = 1e-9 * domain.GetLength();
  double last = domain.GetLow();
  // Relies on the sorted order and compares with the last border that was kept. On a domain of
  // length 10 the margin is 1e-8, so of 3, 3 + 5e-9 and 7 the second goes. Borders that close to
  // the domain's ends go too.
  const auto isSliver = [&](double border) {
    if (!(border > last + margin && border < domain.GetHigh() - margin)) return true;
    last = border;
    return false;
  };
  _borders.erase(std::remove_if(_borders.begin(), _borders.end(), isSliver), _borders.end());
}

double QelMathVectorialFunctionX::MoveToBorder(double t, double margin) const {
  const auto next = std::lower_bound(_borders.begin(), _borders.end(), t);
  // The border at or after t is tried first and wins even if the one before is closer.
  if (next != _borders.end() && *next - t < margin) return *next;
  return next != _borders.begin() && t - next[-1] < margin ? next[-1] : t;
}

bool QelMathVectorialFunctionX::HasBorderWithin(double start, double end) const {
  const auto border = std::upper_bound(_borders.begin(), _borders.end(), start);
  return border != _borders.end() && *border < end;
}

double QelMathVectorialFunctionX::GetShortestPiece() const {
  double last = _domainLow, shortest = _domainHigh - _domainLow;
  // The exchange hands back the previous border while storing the new one: on 0 to 10 with borders
  // 3 and 4 the pieces are 3, 1 and 6 long, so the result is 1.
  for (const double border : _borders) shortest = std::min(shortest, border - std::exchange(last, border));
  return std::min(shortest, _domainHigh - last);
}

double QelMathVectorialFunctionX::GetCut(double start, double end) const {
  const double middle = 0.5 * (start + end);
  if (!HasBorderWithin(start, end)) return middle;
  const auto next = std::lower_bound(_borders.begin(), _borders.end(), middle);
  // There is a border strictly inside, so if none lies from the middle up to the end, the one
  // before the middle exists and is inside.
  if (next == _borders.end() || *next >= end) return next[-1];
  if (next == _borders.begin() || next[-1] <= start) return *next;
  // For 0 to 10 with borders 2 and 6 the middle is 5, and 6 is nearer than 2.
  return *next - middle < middle - next[-1] ? *next : next[-1];
}

namespace {

struct Sample {
  double t;
  std::vector<double> f;
  std::vector<double> d1;
};

class Sampler {
 public:
  Sampler(const QelMathVectorialFunctionX& function, double length, std::vector<Sample>& samples)
      : _function(function),
        _precision(0.1 * function.GetToleranceObject().GetUnscaledResolution() *
                   function.GetToleranceObject().GetScale()),
        _shortest(kShortest * length),
        _samples(samples),
        _value(function.GetDimension()) {}

  Sample Take(double t) const {
    Sample sample{t, std::vector<double>(_function.GetDimension()),
                  std::vector<double>(_function.GetDimension())};
    _function.Eval(t, sample.f.data(), sample.d1.data());
    return sample;
  }

  // Adds what is needed between two samples, and the second.
  void Refine(const Sample& start, Sample end) {
    const bool isFollowed = IsFollowed(start, end);
    // A part shorter than the limit may still be cut at a border, so a kink doesn't end the search
    // too early. This limit and the one on the number of samples make the recursion end.
    const bool canBeCut = end.t - start.t >= _shortest || _function.HasBorderWithin(start.t, end.t);
    if (_samples.size() >= kMaxSamples || (!isFollowed && !canBeCut))
      QelGeometricObjectsInternalError(QelErrorNotPossible)
          .SetParameters(3, "QelMathVectorialFunctionX::Sample", start.t, end.t)
          .Explain("Limits: beyond ", start.t, " the shape can't be followed closely enough")
          .Throw("QelMathVectorialFunctionX", __LINE__);
    if (!isFollowed) {
      const Sample middle = Take(_function.GetCut(start.t, end.t));
      // The left half comes first, which keeps the samples in order. The middle is copied here
      // because it is the start of the right half.
      Refine(start, middle);
      return Refine(middle, std::move(end));
    }
    _samples.push_back(std::move(end));
  }

 private:
  static constexpr std::size_t kMaxSamples = 32762;  // a spline curve accepts as many points
  static constexpr double kShortest = 1e-9;

  // The cubic through both samples meets the function in between.
  bool IsFollowed(const Sample& start, const Sample& end) {
    const double h = end.t - start.t;
    return _function.HoldsAlong(start.t, end.t, [&](double s) {
      _function.Eval(start.t + s * h, _value.data());
      for (std::size_t k = 0; k < _value.size(); ++k) {
        double c[4], cubic[1];
        QelMathPointsToCubic(start.f[k], start.d1[k], end.f[k], end.d1[k], h, c);
        QelMathHorner<0>(c, 3, s * h, cubic);
        // Negated so that a value that is not a number counts as a miss.
        if (!(std::abs(cubic[0] - _value[k]) <= _precision)) return false;
      }
      return true;
    });
  }

  const QelMathVectorialFunctionX& _function;
  double _precision;
  double _shortest;
  std::vector<Sample>& _samples;
  std::vector<double> _value;
};

// The interval's ends and, in between, the parameters at which the caller wants samples.
std::vector<double> GetStops(const QelMathInterval& interval, const QelMathAttrList* attributes) {
  std::vector<double> stops{interval.GetLow(), interval.GetHigh()};
  const auto* const attribute =
      attributes ? attributes->Find<QelMathAttrPointerValue>(AttrStopParam) : nullptr;
  if (const auto* const set =
          attribute ? static_cast<const QelMathSetOfPointsND*>(attribute->GetPointer()) : nullptr)
    for (int i = 0; i < set->GetNumberOfPoints(); ++i)
      if (interval.IsContaining(*set->GetPoint(i))) stops.push_back(*set->GetPoint(i));
  std::sort(stops.begin(), stops.end());
  stops.erase(std::unique(stops.begin(), stops.end()), stops.end());
  return stops;
}

}  // namespace

int QelMathVectorialFunctionX::Sample(const QelMathInterval& interval, QelMathSetOfPointsND& points,
                                      QelMathSetOfPointsND& parameters, const QelMathAttrList* attributes) {
  constexpr int kFirstParts = 4;
  points.Reset();
  parameters.Reset();
  // Also catches ends that are not numbers; both sets are empty by then.
  if (!(interval.GetLow() <= interval.GetHigh())) return 0;
  SetDomain(interval);
  // The global scope is named because Sample alone would mean this method.
  std::vector<::Sample> samples;
  Sampler sampler(*this, interval.GetLength(), samples);
  const std::vector<double> stops = GetStops(interval, attributes);
  samples.push_back(sampler.Take(stops.front()));
  for (std::size_t i = 1; i < stops.size(); ++i) {
    for (int k = 1; k <= kFirstParts; ++k) {
      // Between the stops 0 and 8 the first samples go to 2, 4, 6 and 8. With the margin 0.08 a
      // border at 4.05 draws the second one to itself. The last is never moved, so each stop is
      // hit exactly.
      const double even = QelMathSample(stops[i - 1], stops[i], k, kFirstParts + 1);
      const double t = k < kFirstParts ? MoveToBorder(even, 0.01 * (stops[i] - stops[i - 1])) : even;
      // Between neighbouring numbers there is none.
      if (k < kFirstParts && !(t > samples.back().t && t < stops[i])) continue;
      // Start must be a copy: Refine adds to the vector, which may move its elements while the
      // reference is still in use.
      sampler.Refine(::Sample(samples.back()), sampler.Take(t));
    }
  }

  auto* const withVectors = dynamic_cast<QelMathSetOfPointsNDWithVectors*>(&points);
  for (const ::Sample& sample : samples) {
    parameters.AddPoint(&sample.t);
    if (withVectors)
      withVectors->AddPoint(sample.f.data(), sample.d1.data());
    else
      points.AddPoint(sample.f.data());
  }
  // There is at least one sample here, even for an interval of a single point, where both tangents
  // are the same.
  if (auto* const withTangents = dynamic_cast<QelMathSetOfPointsNDTwoTangents*>(&points)) {
    withTangents->SetFirstTangent(samples.front().d1.data());
    withTangents->SetLastTangent(samples.back().d1.data());
  }
  return static_cast<int>(samples.size());
}
