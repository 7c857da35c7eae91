/*
 * Compares knot vectors either whole or within the run of knots that both share. Both ways begin
 * with SameKnotVectorSubData, which compares what stands beside the knots and hands out the arrays
 * that the later steps read. For a shared run, FindRun walks the two rows in step like a merge,
 * and TakeRun turns its find into two starts and a length, or into the outcome different.
 * Tolerance objects have a comparison of their own at the end.
 */
#include "library/Shared.m/Comparison/QelCompareKnotVectors.h"

#include <algorithm>

#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

namespace {

// Increasing knots. The first and the last few may have no partner in another row: an end can be cut there,
// and extrapolation may have gone on in other steps.
struct KnotRow {
  const double* knots;
  int count;
  int free[2];  // in front, behind; at least 1

  // The maximum keeps the outermost knot free even without extrapolation, since a cut can fall
  // there: an offset of 0 frees 1 knot, an offset of 3 frees 3.
  KnotRow(const double* values, int n, int left = 0, int right = 0)
      : knots(values), count(n), free{std::max(left, 1), std::max(right, 1)} {}
};

struct KnotRun {
  // The place of the first common knot in each row, counted from 0; it has no meaning while the
  // length is 0.
  int start[2] = {0, 0};
  int length = 0;
};

// The knots that two rows have in common: from behind the last front knot without a partner to before the
// first back one. No run when another knot has none, although it lies inside the other row.
KnotRun FindRun(const KnotRow& first, const KnotRow& second, double tolerance) {
  const KnotRow* const rows[2] = {&first, &second};
  int next[2] = {0, 0};
  KnotRun run;
  bool isOver = false;
  while (next[0] < first.count && next[1] < second.count) {
    const double a = first.knots[next[0]], b = second.knots[next[1]];
    if (QelIsSameNumber(a, b, tolerance)) {
      // The length is 0 at the first match and again after a reset, so the start is taken anew
      // each time.
      if (!isOver && run.length++ == 0) std::copy_n(next, 2, run.start);
      ++next[0];
      ++next[1];
      continue;
    }
    const int lower = a < b ? 0 : 1;
    const int place = next[lower]++;
    if (next[1 - lower] == 0) continue;  // before the other row's first knot
    if (place < rows[lower]->free[0]) {
      // The run must begin behind this knot, so matches before it are dropped. With {0.5, 1, 2}
      // and {0, 1, 2}, the cut end 0.5 lands here and the run then starts at 1 in both rows.
      run.length = 0;
    } else if (place >= rows[lower]->count - rows[lower]->free[1]) {
      // Closes the run but not the walk, because a later inner knot without a partner must still
      // reject the pair.
      isOver = true;
    } else {
      // Drops a run already found: {0, 1, 2, 3} and {0, 1, 3} fail at the 2, although 0 and 1
      // matched.
      return {};
    }
  }
  return run;
}

bool TakeRun(const KnotRun& run, int& firstStart, int& secondStart, int& length, QelCompareResult& result) {
  // One common knot spans no interval, so {0, 1} and {1, 2}, which merely touch, are different.
  if (run.length < 2) return result.SetOutcome(QelCompareDifferent);
  firstStart = run.start[0];
  secondStart = run.start[1];
  length = run.length;
  return true;
}

}  // namespace

bool SameData(const QelKnotVector& first, const QelKnotVector& second, double tolerance,
              QelCompareResult& result) {
  int count, secondCount;
  const double *knots, *secondKnots;
  if (!SameKnotVectorSubData(first, second, tolerance, true, true, count, secondCount, knots, secondKnots,
                             result)) {
    return false;
  }
  if (first.IsUniform() != second.IsUniform() || count != secondCount ||
      first.GetNumberOfVertices() != second.GetNumberOfVertices()) {
    return result.SetOutcome(QelCompareDifferent);
  }
  if (!SameData(knots, secondKnots, count, tolerance, result)) return false;
  // Multiplicities are numbered from 1, while the knot arrays start at 0.
  for (int i = 1; i <= count; ++i) {
    if (first.GetKnotMultiplicity(i) != second.GetKnotMultiplicity(i)) {
      return result.SetOutcome(QelCompareDifferent);
    }
  }
  return true;
}

bool SameData(const QelKnotVector& first, const QelKnotVector& second, double tolerance, bool checkLeftOffset,
              bool checkRightOffset, int& firstStart, int& secondStart, int& length,
              QelCompareResult& result) {
  int count, secondCount;
  const double *knots, *secondKnots;
  if (!SameKnotVectorSubData(first, second, tolerance, checkLeftOffset, checkRightOffset, count, secondCount,
                             knots, secondKnots, result)) {
    return false;
  }
  const KnotRow row(knots, count, first.GetIndexOffset(), first.GetRightIndexOffset());
  const KnotRow secondRow(secondKnots, secondCount, second.GetIndexOffset(), second.GetRightIndexOffset());
  if (!TakeRun(FindRun(row, secondRow, tolerance), firstStart, secondStart, length, result)) return false;

  // Where one vector ends, its multiplicity tells nothing about the other.
  const bool isStartInside = firstStart > 0 && secondStart > 0;
  const bool isEndInside = firstStart + length < count && secondStart + length < secondCount;
  // The first and last knots of the run are skipped unless both vectors go on beyond them. With
  // starts 2 and 0, the loop begins at i = 2 and compares multiplicity 4 of the first with 2 of
  // the second.
  for (int i = isStartInside ? 1 : 2; i <= (isEndInside ? length : length - 1); ++i) {
    if (first.GetKnotMultiplicity(firstStart + i) != second.GetKnotMultiplicity(secondStart + i)) {
      return result.SetOutcome(QelCompareDifferent);
    }
  }
  // Must be set here, as none of the steps above writes an outcome when it succeeds.
  return result.SetOutcome(QelCompareSame);
}

bool FindKnotSequence(int firstCount, int secondCount, const double* firstKnots, const double* secondKnots,
                      double tolerance, int& firstStart, int& secondStart, int& length,
                      QelCompareResult& result) {
  return TakeRun(FindRun({firstKnots, firstCount}, {secondKnots, secondCount}, tolerance), firstStart,
                 secondStart, length, result);
}

// Sets the counts and pointers only on success, so a caller must not read them after false.
bool SameKnotVectorSubData(const QelKnotVector& first, const QelKnotVector& second, double,
                           bool checkLeftOffset, bool checkRightOffset, int& firstCount, int& secondCount,
                           const double*& firstKnots, const double*& secondKnots, QelCompareResult& result) {
  // Not the uniform mark: an extension takes it away.
  if (first.IsPeriodic() != second.IsPeriodic() || first.GetDegree() != second.GetDegree() ||
      first.GetOriginalDegree() != second.GetOriginalDegree() ||
      (checkLeftOffset && first.GetIndexOffset() != second.GetIndexOffset()) ||
      (checkRightOffset && first.GetRightIndexOffset() != second.GetRightIndexOffset())) {
    return result.SetOutcome(QelCompareDifferent);
  }
  firstCount = first.GetNumberOfKnots();
  secondCount = second.GetNumberOfKnots();
  firstKnots = first.GetKnots();
  secondKnots = second.GetKnots();
  return true;
}

bool SameData(const QelTolerance& first, const QelTolerance& second, QelCompareResult& result) {
  // Far below the spacing of doubles at ordinary tolerance values, so those must in effect be
  // equal.
  constexpr double kSameValue = 1e-38;
  if (&first == &second) return result.SetOutcome(QelCompareSame);
  if (first.GetScaleCategory() != second.GetScaleCategory() || first.GetRange() != second.GetRange()) {
    return result.SetOutcome(QelCompareDifferent);
  }
  if (!SameData(first.GetSingleScale(), second.GetSingleScale(), kSameValue, result)) return false;
  for (int k = 0; k < first.GetNumberOfValues(); ++k) {
    if (!SameData(first.GetValue(k), second.GetValue(k), kSameValue, result)) return false;
  }
  return true;
}
