#pragma once

#include <algorithm>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

// How the parameters of a curve, or one direction of a surface, go around: where it comes back to its start,
// values that lie whole turns apart are the same place. Where it doesn't, all values and ranges stay as they
// are.
//
// Who asks more than once makes one of these first: whether a curve comes back can take two of its points.
class QEL_EXPORT QelMathTurns {
 public:
  QelMathTurns() = default;
  // The whole range is one turn. With ends, parameters can't run over them, even though the place there is
  // the same.
  explicit QelMathTurns(const QelMathInterval& whole, bool comesBack = true, bool hasEnds = false)
      : _whole(whole), _turn(comesBack ? whole.GetLength() : 0.0), _hasEnds(hasEnds) {}

  bool ComesBack() const { return _turn > 0.0; }
  bool GoesOn() const { return ComesBack() && !_hasEnds; }  // over the seam
  const QelMathInterval& GetWhole() const { return _whole; }
  double GetTurn() const { return _turn; }  // its length; 0 when nothing comes back

  // Such a range covers everything, wherever it starts.
  bool IsWholeTurn(const QelMathInterval& range) const { return IsWholeTurn(range, GetMargin(range)); }
  bool IsWholeTurn(const QelMathInterval& range, double margin) const {
    return ComesBack() && range.GetLength() >= _turn - margin;
  }

  // The value moved into the range; as it is when that can't be done.
  double MoveInto(const QelMathInterval& range, double value) const {
    return MoveInto(range, value, GetMargin(range));
  }
  double MoveInto(const QelMathInterval& range, double value, double margin) const;
  // The range moved to where it lies nearest to another one. A whole turn stays.
  QelMathInterval MoveTowards(const QelMathInterval& other, const QelMathInterval& range) const;
  // The move that does it, also of a whole turn.
  double GetShiftTowards(const QelMathInterval& other, const QelMathInterval& range) const;
  // The value moved to where it is nearest to another one.
  double MoveNear(double other, double value) const {
    return value + GetShiftTowards({other, other}, {value, value});
  }

  // The turn on which a range lies: the whole range, or the same length beside it where the range leaves
  // that. A longer range is its own.
  QelMathInterval GetTurnAround(const QelMathInterval& range) const;
  // The same for what has one turn at most: of a longer range, the first one.
  QelMathInterval GetOneTurnAround(const QelMathInterval& range) const;

  // Calls use(part) for each part of a range that another one covers, the nearest first. Neither is longer
  // than a turn. Ranges that only touch have nothing in common, but one that is a single value can lie there.
  template <class Use>
  void ForEachCommon(const QelMathInterval& range, const QelMathInterval& other, Use&& use) const {
    const QelMathInterval moved = other + GetShiftTowards(range, other);
    const double least = GetLeastCommon(range, other);
    for (const double shift : {0.0, -_turn, _turn}) {
      QelMathInterval part;
      if (part.SetToIntersection(range, moved + shift) && part.GetLength() >= least) use(part);
      if (!ComesBack()) return;
    }
  }
  // The longest of them, empty when that is a single value. Of a whole turn that is all of the other range.
  QelMathInterval GetCommon(const QelMathInterval& range, const QelMathInterval& other) const;
  // The part of a range that another one covers, or all of it when there is none, or more than one. Only for
  // what comes back.
  QelMathInterval FoldInto(const QelMathInterval& range, const QelMathInterval& other) const;

  // What rounding leaves of the ends of a range.
  static double GetMargin(const QelMathInterval& range);

 private:
  // Less in common is no more than ends that touch.
  static double GetLeastCommon(const QelMathInterval& range, const QelMathInterval& other) {
    return std::min(GetMargin(range), 0.5 * std::min(range.GetLength(), other.GetLength()));
  }

  QelMathInterval _whole;
  double _turn = 0.0;
  bool _hasEnds = false;
};
