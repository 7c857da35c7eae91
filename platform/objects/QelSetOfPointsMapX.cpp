#include "platform/objects/QelSetOfPointsMapX.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelLinearMapX.h"

namespace {

// The broken line through (x, y) at a value; x runs one way and may stand still.
double Interpolate(const std::vector<double>& x, const std::vector<double>& y, double value) {
  const bool isRising = x.front() <= x.back();
  const auto found =
      std::partition_point(x.begin(), x.end(), [&](double t) { return isRising ? t < value : t > value; });
  if (found != x.end() && *found == value) return y[found - x.begin()];
  const auto i = std::clamp<std::ptrdiff_t>(found - x.begin(), 1, static_cast<std::ptrdiff_t>(x.size()) - 1);
  const double width = x[i] - x[i - 1];
  return width == 0 ? y[i - 1] : y[i - 1] + (value - x[i - 1]) * ((y[i] - y[i - 1]) / width);
}

}  // namespace

QelSetOfPointsMapX::QelSetOfPointsMapX(const QelCurve* reference, const QelCrvLimits& limits,
                                       const QelCurve* curve, const QelCrvLimits& curveLimits, double gap,
                                       const QelMathSetOfPointsND* couples, short direct)
    : QelSetOfPointsMapX(reference, GetValues(limits).GetLow(), GetValues(limits).GetHigh(), curve,
                         GetValues(curveLimits).GetLow(), GetValues(curveLimits).GetHigh(), gap, couples,
                         direct) {}

QelSetOfPointsMapX::QelSetOfPointsMapX(const QelCurve* reference, double low, double high,
                                       const QelCurve* curve, double curveLow, double curveHigh, double gap,
                                       const QelMathSetOfPointsND* couples, short direct)
    : QelIdentityMapX(reference, low, high, curve, curveLow, curveHigh, gap) {
  std::vector<std::pair<double, double>> sorted;
  for (int i = 0; couples && couples->GetDimension() == 2 && i < couples->GetNumberOfPoints(); ++i) {
    const double* const couple = couples->GetPoint(i);
    if (!QelMathIsAGoodFP(couple[0]) || !QelMathIsAGoodFP(couple[1]))
      QelGeometricObjectsInputError(QelErrorOnePoint)
          .SetParameters(2, couple[0], couple[1])
          .Explain("Couple: ", couple[0], " and ", couple[1], ", both must be finite")
          .Throw("QelSetOfPointsMapX", __LINE__);
    sorted.emplace_back(couple[direct ? 0 : 1], couple[direct ? 1 : 0]);
  }
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  const bool isRising = sorted.empty() || sorted.front().second <= sorted.back().second;
  std::stable_sort(sorted.begin(), sorted.end(), [&](const auto& a, const auto& b) {
    return a.first != b.first ? a.first < b.first : isRising ? a.second < b.second : a.second > b.second;
  });
  for (const auto& [onReference, onCurve] : sorted) {
    const double last = sorted.back().second;
    const double previous = _onCurve.empty() ? sorted.front().second : _onCurve.back();
    const bool runsBack =
        isRising ? onCurve < previous || onCurve > last : onCurve > previous || onCurve < last;
    const bool isRepeated = !_onCurve.empty() && onReference == _onReference.back() && onCurve == previous;
    if (runsBack || isRepeated) continue;
    _onReference.push_back(onReference);
    _onCurve.push_back(onCurve);
  }
  if (_onReference.size() < 2)
    QelGeometricObjectsInputError(QelErrorOnePoint)
        .Explain("Couples: at least two with different parameters are needed, which run one way")
        .Throw("QelSetOfPointsMapX", __LINE__);
  if (low == 0 && high == 0 && curveLow == 0 && curveHigh == 0) {
    SetRange(true, {_onReference.front(), _onReference.back()});
    SetRange(false, MapRange(true, GetRange(true)));
  }
}

std::size_t QelSetOfPointsMapX::GetDynamicMemoryBytes() const {
  return (_onReference.capacity() + _onCurve.capacity()) * sizeof(double);
}

void QelSetOfPointsMapX::GetCouple(int i, double& onReference, double& onCurve) const {
  if (i < 0 || i >= GetNbPoints()) {
    qelkvoerror();
    return;
  }
  onReference = _onReference[i];
  onCurve = _onCurve[i];
}

void QelSetOfPointsMapX::GetMappingLimits(const QelCurve* side, double& start, double& end) const {
  const std::vector<double>& values = IsReferenceSide(side) ? _onReference : _onCurve;
  start = std::min(values.front(), values.back());
  end = std::max(values.front(), values.back());
}

void QelSetOfPointsMapX::SortByReference() {
  if (_onReference.front() <= _onReference.back()) return;
  std::reverse(_onReference.begin(), _onReference.end());
  std::reverse(_onCurve.begin(), _onCurve.end());
}

void QelSetOfPointsMapX::Invert() {
  QelIdentityMapX::Invert();
  std::swap(_onReference, _onCurve);
  SortByReference();
}

QelMapX* QelSetOfPointsMapX::Simplify() {
  const double length = _onReference.back() - _onReference.front();
  const double scale = (_onCurve.back() - _onCurve.front()) / length;
  if (scale == 0 || !QelMathIsAGoodFP(scale)) return this;
  double largest = 0, deviation = 0;
  for (std::size_t i = 0; i < _onCurve.size(); ++i) {
    largest = std::max({largest, std::abs(_onReference[i]), std::abs(_onCurve[i])});
    const double onLine = _onCurve.front() + scale * (_onReference[i] - _onReference.front());
    deviation = std::max(deviation, std::abs(_onCurve[i] - onLine));
  }
  if (deviation > 1e-12 * (1 + largest)) return this;
  return Simplest(std::make_unique<QelLinearMapX>(GetRefCurve(), GetRefCurveLow(), GetRefCurveHigh(),
                                                  GetCurve(), GetCurveLow(), GetCurveHigh(), GetMaxGap(),
                                                  scale, _onCurve.front() - scale * _onReference.front()));
}

QelMathFunctionX* QelSetOfPointsMapX::CreateFunctionX(short way, unsigned char, const double*) const {
  std::vector<double> x = way == 1 ? _onReference : _onCurve;
  std::vector<double> y = way == 1 ? _onCurve : _onReference;
  if (x.front() > x.back()) {
    std::reverse(x.begin(), x.end());
    std::reverse(y.begin(), y.end());
  }
  std::vector<double> borders{x.front()};
  std::vector<const QelMathFunctionX*> pieces;
  for (std::size_t i = 1; i < x.size(); ++i) {
    if (x[i] == x[i - 1]) continue;  // a jump
    pieces.push_back(new QelMathLinearX(y[i - 1], (y[i] - y[i - 1]) / (x[i] - x[i - 1])));
    borders.push_back(x[i]);
  }
  if (pieces.empty()) return new QelMathLinearX(y.front(), 0);
  return new QelMathPiecewiseXDel(static_cast<int>(pieces.size()), borders.data(), pieces.data());
}

double QelSetOfPointsMapX::MapToCurve(double reference) const {
  return Interpolate(_onReference, _onCurve, reference);
}

double QelSetOfPointsMapX::MapToReference(double curve) const {
  return Interpolate(_onCurve, _onReference, curve);
}

void QelSetOfPointsMapX::AddCouples(std::vector<double>& couples) const {
  for (std::size_t i = 0; i < _onReference.size(); ++i)
    couples.insert(couples.end(), {_onReference[i], _onCurve[i]});
}

void QelSetOfPointsMapX::ChangeParameter(bool onReference, double factor, double offset) {
  for (double& value : onReference ? _onReference : _onCurve) value = factor * value + offset;
  SortByReference();
  QelIdentityMapX::ChangeParameter(onReference, factor, offset);
}

void QelSetOfPointsMapX::Dump(QelKvoOutput& output) const {
  output << "Mapping by " << GetNbPoints() << " couples :";
  for (std::size_t i = 0; i < _onReference.size(); ++i)
    output << " ( " << _onReference[i] << " , " << _onCurve[i] << " )";
  output << "\n";
}
