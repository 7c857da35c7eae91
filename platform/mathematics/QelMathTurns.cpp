/*
 * Moves parameter values and ranges by whole multiples of _turn and finds what two ranges have in
 * common on a closed parameter line. GetShiftTowards supplies the move for MoveTowards, FoldInto
 * and the search behind GetCommon. A turn of 0 means that nothing comes back, so it must be ruled
 * out before any division by it.
 */
#include "platform/mathematics/QelMathTurns.h"

#include <cmath>

#include "platform/mathematics/QelTolerance.h"

double QelMathTurns::GetMargin(const QelMathInterval& range) {
  return QelGetDefaultTolerance().Margin(range.GetLow(), range.GetHigh());
}

double QelMathTurns::MoveInto(const QelMathInterval& range, double value, double margin) const {
  const double low = range.GetLow() - margin, high = range.GetHigh() + margin;
  if (!ComesBack() || (value >= low && value <= high)) return value;
  // The fewest turns that reach low or more: with range [0, 6], turn 6 and no margin, 7 becomes 1
  // and -1 becomes 5. In a range shorter than a turn this can overshoot high.
  const double moved = value + std::ceil((low - value) / _turn) * _turn;
  return moved <= high ? moved : value;
}

double QelMathTurns::GetShiftTowards(const QelMathInterval& other, const QelMathInterval& range) const {
  if (!ComesBack()) return 0.0;
  // The distance between the midpoints, which is then rounded to whole turns.
  const double distance = 0.5 * (other.GetLow() + other.GetHigh() - range.GetLow() - range.GetHigh());
  return std::round(distance / _turn) * _turn;
}

QelMathInterval QelMathTurns::MoveTowards(const QelMathInterval& other, const QelMathInterval& range) const {
  return IsWholeTurn(range) ? range : range + GetShiftTowards(other, range);
}

QelMathInterval QelMathTurns::GetTurnAround(const QelMathInterval& range) const {
  const double margin = GetMargin(_whole), low = range.GetLow(), high = range.GetHigh();
  const bool leavesLow = low<_whole.GetLow() - margin, leavesHigh = high> _whole.GetHigh() + margin;
  if (!ComesBack() || (!leavesLow && !leavesHigh)) return _whole;
  // For the whole range [0, 6], [5, 8] gives [2, 8], while the longer [5, 13] stays as it is.
  return leavesLow ? QelMathInterval(low, std::max(low + _turn, high))
                   : QelMathInterval(std::min(high - _turn, low), high);
}

QelMathInterval QelMathTurns::GetOneTurnAround(const QelMathInterval& range) const {
  const QelMathInterval turn = GetTurnAround(range);
  if (!(turn.GetLength() > _whole.GetLength() + GetMargin(_whole))) return turn;
  return {range.GetLow(), range.GetLow() + _whole.GetLength()};
}

QelMathInterval QelMathTurns::GetCommon(const QelMathInterval& range, const QelMathInterval& other) const {
  if (range.IsEmpty() || other.IsEmpty()) return {};
  if (ComesBack() && _hasEnds) return QelMathTurns(_whole, false).GetCommon(range, other);
  if (IsWholeTurn(other)) return range;
  if (IsWholeTurn(range)) return MoveTowards(range, other);
  QelMathInterval longest;
  ForEachCommon(range, other, [&](const QelMathInterval& part) {
    // Strictly longer, so that of equal parts the nearest one is kept.
    if (part.GetLength() > longest.GetLength()) longest = part;
  });
  return longest;
}

QelMathInterval QelMathTurns::FoldInto(const QelMathInterval& range, const QelMathInterval& other) const {
  const QelMathInterval moved = other + GetShiftTowards(range, other);
  QelMathInterval part;
  // An overlap with a neighbouring copy means that one interval can't describe the common part.
  // With turn 6, [5, 7] covers both [0, 1] and [5, 6] of [0, 6], so the full range is returned.
  for (const double shift : {-_turn, _turn}) {
    if (part.SetToIntersection(range, moved + shift) && part.GetLength() > GetMargin(range)) return range;
  }
  const bool isPart =
      part.SetToIntersection(range, moved) && part.GetLength() >= GetLeastCommon(range, other);
  return isPart ? part : range;
}
