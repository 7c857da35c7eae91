/*
 * Splits limits into one list of arc ranges for each direction; a patch is then any pair from the
 * two lists. The constructor first expresses the limits in the surface's own reference, then takes
 * both them and the surface's full limits apart into arcs and local parameters, from which
 * RangesOf builds each list.
 */
#include "platform/objects/QelPatchRanges.h"

#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

using Ranges = std::vector<QelPatchRanges::Range>;

struct End {
  int arc;
  double local;
};

// One direction. `extentOf` answers the whole range of an arc in its local parameter. Limits that reach over
// all patches and more, on several turns, get each of them once.
template <class ExtentOf>
Ranges RangesOf(End first, End last, const End& start, const End& end, const ExtentOf& extentOf) {
  // With arcs 1 to 4, limits from arc 3 to 7 stay and meet patch 3 at both ends; from 3 to 8 they
  // become 1 to 4.
  if (last.arc - first.arc > end.arc - start.arc + 1) {
    first = start;
    last = end;
  }
  Ranges ranges;
  for (int arc = first.arc; arc <= last.arc; ++arc) {
    const QelMathInterval whole = extentOf(arc);
    // Only the outermost arcs are cut by the limits, and there the local value may also lie
    // outside the patch.
    const double low = arc == first.arc ? first.local : whole.GetLow();
    const double high = arc == last.arc ? last.local : whole.GetHigh();
    ranges.push_back({arc, {low, high}, low == whole.GetLow() && high == whole.GetHigh()});
  }
  return ranges;
}

}  // namespace

QelPatchRanges::QelPatchRanges(const QelSurfaceSource& surface, const QelSurLimits& limits) {
  if (limits.IsEmpty()) return;
  const QelSurParamReference* const reference = surface.GetParamReference();
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  const QelSurLimits own(startU, startV, endU, endV, reference, QelLimitsInOrder);
  if (own.IsEmpty()) return;
  QelSurLimits whole;
  surface.GetMaxLimits(whole);
  End u0, v0, u1, v1, firstU, firstV, lastU, lastV;
  own.GetLocalExtremities(u0.local, v0.local, u1.local, v1.local, u0.arc, v0.arc, u1.arc, v1.arc);
  whole.GetLocalExtremities(firstU.local, firstV.local, lastU.local, lastV.local, firstU.arc, firstV.arc,
                            lastU.arc, lastV.arc);

  // Patch limits are global, so the arc's start is subtracted: 10 to 15 on an arc that starts at
  // 10 gives 0 to 5.
  const auto extentU = [&](int i) {
    QelSurLimits patch;
    surface.GetInternalMaxLimits(i, firstV.arc, patch);
    return patch.GetRangeU() - reference->ComputeGlobalParamU({0.0, i});
  };
  const auto extentV = [&](int j) {
    QelSurLimits patch;
    surface.GetInternalMaxLimits(firstU.arc, j, patch);
    return patch.GetRangeV() - reference->ComputeGlobalParamV({0.0, j});
  };
  _u = RangesOf(u0, u1, firstU, lastU, extentU);
  _v = RangesOf(v0, v1, firstV, lastV, extentV);
}
