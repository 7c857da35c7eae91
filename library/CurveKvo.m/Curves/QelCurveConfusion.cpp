#include "library/CurveKvo.m/Curves/QelCurveConfusion.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCurveBorders.h"

namespace {

// Points that far from the origin are the same when their squared distance is not greater.
double SquareMargin(const QelTolerance& tolerance, double squareDistance) {
  return (squareDistance + tolerance.GetSquareScale()) * tolerance.GetSquareRelative();
}

// Inverts the images of samples on the other curve, for curves that can find parameters.
bool AreConfusedByInversion(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                            const QelCurveBaseKvo& second, double firstRatio, int count,
                            QelMathTransformation1D* map) {
  const QelTolerance& tolerance = first.GetToleranceObject();
  const QelCrvLimits limits = first.GetMaxLimits();
  QelCrvParam middle;
  middle.SetParam(0.5, first.GetLimits());
  for (int i = 0; i < count; ++i) {
    QelCrvParam param, image;
    param.SetParam(firstRatio + i * (1 - firstRatio) / count, limits);
    QelMathPoint point = transformation * first.EvalPoint(param);
    QelSolutionDiagnostic found = second.GetParam(point, image);
    // The image of what is nearly endless can lie beyond the other's end. Samples are taken nearer then.
    const double far = 0.1 * first.GetInfinite();
    for (int k = 0; k < 20 && found == QelSolutionNone && point.DistanceTo(QelMathO) > far; ++k) {
      first.CreateParam(0.5 * (param.GetParam() + middle.GetParam()), param);
      point = transformation * first.EvalPoint(param);
      found = second.GetParam(point, image);
    }
    if (found == QelSolutionNone || found == QelSolutionSingular) return false;
    if (!(point.SquareDistanceTo(second.EvalPoint(image)) <=
          SquareMargin(tolerance, point.SquareDistanceTo(QelMathO))))
      return false;
  }

  // Both run at speeds that differ by the map's factor. Two pairs of parameters would not tell it across a
  // seam. Where the curve is in use, its parameters are the most precise.
  QelCrvParam param, image;
  param.SetParam(0.5, first.GetLimits());
  if (second.GetParam(transformation * first.EvalPoint(param), image) == QelSolutionNone) return false;
  const QelMathVector speed = first.EvalFirstDeriv(param), moved = transformation * speed;
  if (!(moved.Norm() > tolerance.GetNumerical() * speed.Norm())) return false;  // flattened to a point
  if (!map) return true;
  const QelMathVector own = second.EvalFirstDeriv(image);
  const double factor = moved * own / own.SquareNorm();
  map->SetCoef(factor, image.GetParam() - factor * param.GetParam());
  return true;
}

// Whether the directions of both curves at an end agree, whatever their senses. Derivatives that move a point
// over the whole range by no more than rounding have none.
bool AreParallel(const QelMathVector& first, const QelMathVector& second, double margin) {
  const double a = first.SquareNorm(), b = second.SquareNorm();
  return (first ^ second).SquareNorm() <= 1e-16 * a * b + margin * (a + b);
}

// The places of a curve's borders in its greatest limits, from 0 to 1.
std::vector<double> GetBorderRatios(const QelCurveBaseKvo& curve, const QelMathInterval& range) {
  std::vector<double> ratios = QelCurveBorders(curve, range);
  for (double& ratio : ratios) ratio = (ratio - range.GetLow()) / range.GetLength();
  return ratios;
}

// Where a straight line leaves the model, its end depends on where it lies: such an end tells nothing.
bool IsEndless(const QelCurveBaseKvo& curve, const QelCrvParam& end) {
  return curve.EvalPoint(end).DistanceTo(QelMathO) >= 0.9 * curve.GetInfinite();
}

// Takes the limits back to what both curves have between their endless ends.
void CutEndlessEnds(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                    const QelCurveBaseKvo& second, bool isReversed, QelCrvLimits& limits1,
                    QelCrvLimits& limits2) {
  double ends1[2], ends2[2];
  limits1.GetExtremities(ends1[0], ends1[1]);
  limits2.GetExtremities(ends2[0], ends2[1]);
  for (const int i : {0, 1}) {
    const int k = isReversed ? 1 - i : i;
    const QelCrvParam param(ends1[i], first.GetParamReference()), other(ends2[k], second.GetParamReference());
    if (!IsEndless(first, param) || !IsEndless(second, other)) continue;
    const QelMathPoint image = transformation * first.EvalPoint(param);
    const QelMathVector speed1 = transformation * first.EvalFirstDeriv(param),
                        speed2 = second.EvalFirstDeriv(other), way = second.EvalPoint(other) - image;
    if ((speed1 * speed2 < 0) != isReversed ||
        way.SquareNorm() <= SquareMargin(first.GetToleranceObject(), image.SquareDistanceTo(QelMathO)))
      continue;
    if ((way * speed1 < 0) == (i == 1))
      ends1[i] += way * speed1 / speed1.SquareNorm();
    else
      ends2[k] -= way * speed2 / speed2.SquareNorm();
  }
  limits1 = {ends1[0], ends1[1], first.GetParamReference()};
  limits2 = {ends2[0], ends2[1], second.GetParamReference()};
}

// Compares places on both curves, in the same and in the opposite sense: the ends with their tangents, and
// then some between each two borders of either curve. These lie unevenly, or those of a spring would also fit
// one with twice the turns.
bool AreConfusedBySamples(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                          const QelCurveBaseKvo& second, QelMathTransformation1D* map) {
  const QelCrvLimits whole1 = first.GetMaxLimits(), whole2 = second.GetMaxLimits();
  const bool isEndless = IsEndless(first, whole1.GetLow()) || IsEndless(first, whole1.GetHigh());
  const auto at = [](double ratio, const QelCrvLimits& limits) {
    QelCrvParam param;
    param.SetParam(ratio, limits);
    return param;
  };
  const QelTolerance& tolerance = first.GetToleranceObject();
  // By how much a point of the curve is uncertain because its parameter is rounded.
  const auto getBlur = [&](const QelMathVector& speed, double low, double high) {
    return tolerance.GetNumerical() * std::max(std::abs(low), std::abs(high)) * speed.Norm();
  };

  for (const bool isReversed : {false, true}) {
    QelCrvLimits limits1 = whole1, limits2 = whole2;
    if (isEndless) CutEndlessEnds(first, transformation, second, isReversed, limits1, limits2);
    const auto [low1, high1] = limits1.GetExtremities();
    const auto [low2, high2] = limits2.GetExtremities();
    const double length1 = high1 - low1, length2 = high2 - low2;
    const auto agreeAt = [&](double ratio) {
      const QelCrvParam param = at(ratio, limits1), other = at(isReversed ? 1 - ratio : ratio, limits2);
      const QelMathPoint point = transformation * first.EvalPoint(param);
      const double distance = point.SquareDistanceTo(second.EvalPoint(other));
      const double margin = SquareMargin(tolerance, point.SquareDistanceTo(QelMathO));
      const bool isEnd = ratio == 0 || ratio == 1;
      if (distance <= margin && !isEnd) return true;
      const QelMathVector speed1 = transformation * first.EvalFirstDeriv(param),
                          speed2 = second.EvalFirstDeriv(other);
      const double blur = getBlur(speed1, low1, high1) + getBlur(speed2, low2, high2);
      if (!(distance <= margin + blur * blur)) return false;
      return !isEnd || AreParallel(length1 * speed1, length2 * speed2, margin);
    };
    if (!agreeAt(0) || !agreeAt(1)) continue;

    std::vector<double> borders = GetBorderRatios(first, {low1, high1});
    for (const double ratio : GetBorderRatios(second, {low2, high2}))
      borders.push_back(isReversed ? 1 - ratio : ratio);
    QelThinOutBorders(borders, 1e-12);
    constexpr double kGoldenRatio = 0.6180339887498949;
    constexpr int kPerPiece = 5;
    bool agree = true;
    for (std::size_t i = 1; agree && i < borders.size(); ++i) {
      for (int k = 1; agree && k <= kPerPiece; ++k) {
        const double part = std::fmod(k * kGoldenRatio, 1.0);
        agree = agreeAt(borders[i - 1] + part * (borders[i] - borders[i - 1]));
      }
    }
    if (!agree) continue;
    if (map)
      *map = isReversed ? QelMathTransformation1D(low1, high1, high2, low2)
                        : QelMathTransformation1D(low1, high1, low2, high2);
    return true;
  }
  return false;
}

// A line on a surface can be a circle in space while its surface can't tell where a point lies.
bool FindsParams(const QelCurveBaseKvo& curve) {
  if (!curve.HasMathCurve()) return false;
  try {
    QelCrvParam param;
    (void)curve.GetParam(curve.EvalPoint(curve.GetLimits().GetLow()), param);
    return true;
  } catch (const QelGeometricObjectsInternalError&) {
    return false;
  }
}

bool IsEllipse(const QelCurveBaseKvo& curve) { return curve.IsATypeOf(QelEllipse::TypeCode); }

}  // namespace

bool QelAreCurvesConfused(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                          const QelCurveBaseKvo& second, QelMathTransformation1D* map) {
  if (IsEllipse(first) && IsEllipse(second))  // four points would not tell a conic
    return AreConfusedByInversion(first, transformation, second, 0.1, 6, map);
  if (first.HasMathCurve() && FindsParams(second))
    return AreConfusedByInversion(first, transformation, second, 0.2, 4, map);
  return AreConfusedBySamples(first, transformation, second, map);
}

bool QelIsCurveInvariant(const QelCurveBaseKvo& curve, const QelMathTransformation& transformation,
                         QelMathTransformation1D* map) {
  return AreConfusedByInversion(curve, transformation, curve, 0.05, 10, map);
}
