/*
 * Finds out whether a curve's global values repeat, and over which length, from its greatest
 * limits. A closed curve takes them as one turn; for another, the points at both ends are compared
 * as well. GetMaxLimitsAround uses such a turn to move the limits to where a given range lies.
 */
#include "platform/objects/QelCurveTurns.h"

#include "platform/framework/QelError.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"

QelMathTurns QelTurnsOf(const QelCurveSource& curve) {
  QelCrvLimits limits;
  curve.GetMaxLimits(limits);
  const QelMathInterval whole = limits.GetRange();
  if (curve.IsClosed()) return QelMathTurns(whole);
  const QelCrvParamReference* const reference = curve.GetParamReference();
  const auto pointAt = [&](double value) {
    QelMathPoint point;
    curve.Eval({value, reference}, QelCrvEvalCommand::EvalPoint, &point, nullptr, nullptr, nullptr);
    return point;
  };
  const auto endsMeet = [&] {
    try {
      return QelGetDefaultTolerance().AreConfused(pointAt(whole.GetLow()), pointAt(whole.GetHigh()));
    } catch (const QelError&) {
      return false;  // what the curve stands on has become too short for one of them
    }
  };
  // Length comes first: the ends of a range within the margin would meet without the curve going
  // around, and the curve needn't be evaluated then.
  const bool comesBack = whole.GetLength() > QelMathTurns::GetMargin(whole) && endsMeet();
  // The last argument is true for a curve with numbered arcs.
  return QelMathTurns(whole, comesBack, reference && !reference->IsMonoArc());
}

// A curve without a source gets default turns.
QelMathTurns QelTurnsOf(const QelCurve* curve) {
  const QelCurveSource* const source = QelSourceOf(curve);
  return source ? QelTurnsOf(*source) : QelMathTurns();
}

void QelCurveSource::GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const {
  GetMaxLimits(limits);
  const QelCrvParamReference* const reference = GetParamReference();
  const QelMathInterval whole = limits.GetRange();
  // On numbered arcs a place has the same parameter in every turn.
  if (range.IsIncludedIn(whole) || !reference || !reference->IsMonoArc() || !IsClosed()) return;
  const QelMathInterval turn = QelMathTurns(whole).GetTurnAround(range);
  // With a single arc the values are stored as they are, even outside the curve's own greatest
  // limits.
  limits.SetExtremities(turn.GetLow(), turn.GetHigh(), reference);
}
