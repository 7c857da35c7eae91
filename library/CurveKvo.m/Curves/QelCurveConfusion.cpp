#include "library/CurveKvo.m/Curves/QelCurveConfusion.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"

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

bool DoBoxesMeet(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                 const QelCurveBaseKvo& second) {
  const QelCrvLimits limits1 = first.GetMaxLimits(), limits2 = second.GetMaxLimits();
  for (int i = limits1.GetLow().GetArcNumber(); i <= limits1.GetHigh().GetArcNumber(); ++i) {
    QelMathBox box1, box2;
    first.GetInternalMaxBoundingBox(i, box1);
    box1 = transformation * box1;
    for (int j = limits2.GetLow().GetArcNumber(); j <= limits2.GetHigh().GetArcNumber(); ++j) {
      second.GetInternalMaxBoundingBox(j, box2);
      if (box1.IsIntersecting(box2)) return true;
    }
  }
  return false;
}

// Whether the directions of both curves at an end agree, whatever their senses. Derivatives that move a point
// over the whole range by no more than rounding have none.
bool AreParallel(const QelMathVector& first, const QelMathVector& second, double margin) {
  const double a = first.SquareNorm(), b = second.SquareNorm();
  return (first ^ second).SquareNorm() <= 1e-16 * a * b + margin * (a + b);
}

// Compares samples on both curves, in the same and in the opposite sense, and the tangents at the ends. The
// samples lie unevenly, or those of a spring would also fit one with twice the turns.
bool AreConfusedBySamples(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                          const QelCurveBaseKvo& second, QelMathTransformation1D* map) {
  if (!DoBoxesMeet(first, transformation, second)) return false;
  constexpr double kGoldenRatio = 0.6180339887498949;
  const int count = 5 * std::max(first.GetNumberOfComponent(), second.GetNumberOfComponent());
  const QelCrvLimits limits1 = first.GetMaxLimits(), limits2 = second.GetMaxLimits();
  const auto [low1, high1] = limits1.GetExtremities();
  const auto [low2, high2] = limits2.GetExtremities();
  const double length1 = high1 - low1, length2 = high2 - low2;
  const auto at = [](double ratio, const QelCrvLimits& limits) {
    QelCrvParam param;
    param.SetParam(ratio, limits);
    return param;
  };
  const auto imageAt = [&](double ratio) { return transformation * first.EvalPoint(at(ratio, limits1)); };
  const double margin =
      SquareMargin(first.GetToleranceObject(),
                   std::max(imageAt(0).SquareDistanceTo(QelMathO), imageAt(1).SquareDistanceTo(QelMathO)));

  for (const bool isReversed : {false, true}) {
    const auto agreeAt = [&](double ratio) {
      const QelCrvParam other = at(isReversed ? 1 - ratio : ratio, limits2);
      if (!(imageAt(ratio).SquareDistanceTo(second.EvalPoint(other)) <= margin)) return false;
      if (ratio != 0 && ratio != 1) return true;
      const QelMathVector tangent = transformation * first.EvalFirstDeriv(at(ratio, limits1));
      return AreParallel(length1 * tangent, length2 * second.EvalFirstDeriv(other), margin);
    };
    bool agree = agreeAt(0) && agreeAt(1);
    for (int i = 1; agree && i < count; ++i) agree = agreeAt(std::fmod(i * kGoldenRatio, 1.0));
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
