/*
 * Works out which arcs of a knot vector remain under given limits, and where the remainder starts
 * and ends. Both ends are located on arcs, moved to a knot when they lie within a margin of it,
 * and then turned into arc numbers and global values. Number afterwards carries the numbering over
 * to the shortened vector.
 */
#include "library/CurveKvo.m/PCurves/QelKnotCut.h"

#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"

void QelKnotCut::Number(const QelKnotVector& before, QelKnotVector& left) const {
  // Arc first gets place 0: with first = 3 the offset is -2, and HasArc computes 3 - 1 - 2 = 0.
  left.SetIndexOffset(1 - first);
  left.SetRightIndexOffset(last - before.GetNumberOfArcs() + before.GetIndexOffset() +
                           before.GetRightIndexOffset());
  left.SetOriginalDegree(before.GetOriginalDegree());
}

namespace {

bool HasArc(const QelKnotVector& knots, int arc) {
  const int place = arc - 1 + knots.GetIndexOffset();
  return place >= 0 && place < knots.GetNumberOfArcs();
}

}  // namespace

std::optional<QelKnotCut> QelFindKnotCut(const QelKnotVector& knots, const QelCrvLimits& limits,
                                         bool cutsArcs, const QelTolerance& tolerance) {
  for (const int arc : {limits.GetLow().GetArcNumber(), limits.GetHigh().GetArcNumber()})
    if (!HasArc(knots, arc)) return {};
  return QelFindKnotCut(knots, limits.GetRange(), cutsArcs, tolerance);
}

std::optional<QelKnotCut> QelFindKnotCut(const QelKnotVector& knots, const QelMathInterval& range,
                                         bool cutsArcs, const QelTolerance& tolerance) {
  const double low = range.GetLow(), high = range.GetHigh();
  // Cut arcs need the wider margin, or a sliver of an arc could be left.
  const double margin = (cutsArcs ? 1000 : 1) * tolerance.GetTinyLength();
  const int offset = knots.GetIndexOffset();
  QelParamData start, end;
  knots.ComputeLocalPosition(low, start);
  knots.ComputeLocalPosition(high, end);
  if (!HasArc(knots, start.ArcNumber) || !HasArc(knots, end.ArcNumber)) return {};  // beyond the seam
  const auto startOf = [&](int arc) { return knots.GetKnots()[arc - 1 + offset]; };
  QelKnotCut cut{start.ArcNumber, end.ArcNumber, low, high, cutsArcs, cutsArcs};
  // A start at the end of its arc belongs to the next one. With knots 0, 1, 2, 3 the limits 1 to 2
  // give arc 2, whichever arc a knot is counted to.
  if (startOf(cut.first + 1) - low < margin) {
    ++cut.first;
    cut.cutsFirst = false;
  }
  if (high - startOf(cut.last) < margin) {
    --cut.last;
    cut.cutsLast = false;
  }
  if (cut.first > cut.last) return {};
  if (low - startOf(cut.first) < margin) cut.cutsFirst = false;
  if (startOf(cut.last + 1) - high < margin) cut.cutsLast = false;
  if (!cut.cutsFirst) cut.start = startOf(cut.first);
  if (!cut.cutsLast) cut.end = startOf(cut.last + 1);
  if (!(cut.start < cut.end)) return {};
  return cut;
}
