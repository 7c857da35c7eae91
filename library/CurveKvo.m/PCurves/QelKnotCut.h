#pragma once

#include <optional>

class QelCrvLimits;
class QelKnotVector;
class QelMathInterval;
class QelTolerance;

// What is left of a curve over a knot vector that is cut back to limits. Its arcs keep their numbers.
struct QelKnotCut {
  int first, last;    // arcs
  double start, end;  // global values; not those of knots where an arc is cut
  bool cutsFirst, cutsLast;

  // Gives the knots that are left the offsets and the original degree that go with those before.
  void Number(const QelKnotVector& before, QelKnotVector& left) const;
};

// Whole arcs, or with cuts inside the first and the last one. Ends near a knot are put on it. None when an
// end lies on no arc, or when nothing would be left.
std::optional<QelKnotCut> QelFindKnotCut(const QelKnotVector& knots, const QelCrvLimits& limits,
                                         bool cutsArcs, const QelTolerance& tolerance);
std::optional<QelKnotCut> QelFindKnotCut(const QelKnotVector& knots, const QelMathInterval& range,
                                         bool cutsArcs, const QelTolerance& tolerance);
