#include "library/CurveKvo.m/Curves/QelCurveConfusion.h"

#include <algorithm>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalResult.h"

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
  for (int i = 0; i < count; ++i) {
    QelCrvParam param, image;
    param.SetParam(firstRatio + i * (1 - firstRatio) / count, limits);
    const QelMathPoint point = transformation * first.EvalPoint(param);
    const QelSolutionDiagnostic found = second.GetParam(point, image);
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

// Compares as many samples on both curves, from end to end, in the same and in the opposite sense.
bool AreConfusedBySamples(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                          const QelCurveBaseKvo& second, QelMathTransformation1D* map) {
  if (!DoBoxesMeet(first, transformation, second)) return false;
  const int count = 5 * std::max(first.GetNumberOfComponent(), second.GetNumberOfComponent());
  const QelCrvLimits limits1 = first.GetMaxLimits(), limits2 = second.GetMaxLimits();
  QelCrvEvalResult samples1, samples2;
  first.Eval(limits1, count, QelCrvEvalCommand::EvalPoint, samples1);
  second.Eval(limits2, count, QelCrvEvalCommand::EvalPoint, samples2);
  QelMathPoint* const points1 = samples1.GetPoints()->GetPoints();
  const QelMathPoint* const points2 = samples2.GetPoints()->GetPoints();
  for (int i = 0; i < count; ++i) points1[i] = transformation * points1[i];
  const double margin = SquareMargin(
      first.GetToleranceObject(),
      std::max(points1[0].SquareDistanceTo(QelMathO), points1[count - 1].SquareDistanceTo(QelMathO)));

  const auto [low1, high1] = limits1.GetExtremities();
  const auto [low2, high2] = limits2.GetExtremities();
  for (const bool isReversed : {false, true}) {
    int i = 0;
    while (i < count && points1[i].SquareDistanceTo(points2[isReversed ? count - 1 - i : i]) <= margin) ++i;
    if (i < count) continue;
    if (map)
      *map = isReversed ? QelMathTransformation1D(low1, high1, high2, low2)
                        : QelMathTransformation1D(low1, high1, low2, high2);
    return true;
  }
  return false;
}

bool IsEllipse(const QelCurveBaseKvo& curve) { return curve.IsATypeOf(QelEllipse::TypeCode); }

}  // namespace

bool QelAreCurvesConfused(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                          const QelCurveBaseKvo& second, QelMathTransformation1D* map) {
  if (IsEllipse(first) && IsEllipse(second))  // four points would not tell a conic
    return AreConfusedByInversion(first, transformation, second, 0.1, 6, map);
  if (first.HasMathCurve() && second.HasMathCurve())
    return AreConfusedByInversion(first, transformation, second, 0.2, 4, map);
  return AreConfusedBySamples(first, transformation, second, map);
}

bool QelIsCurveInvariant(const QelCurveBaseKvo& curve, const QelMathTransformation& transformation,
                         QelMathTransformation1D* map) {
  return AreConfusedByInversion(curve, transformation, curve, 0.05, 10, map);
}
