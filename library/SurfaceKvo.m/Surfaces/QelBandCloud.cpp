/*
 * Splits the limits into boxes, range by range in u and band by band in v, and gives them to the
 * cloud only after the last has succeeded, so a failure leaves the cloud untouched.
 */
#include "library/SurfaceKvo.m/Surfaces/QelBandCloud.h"

#include <algorithm>
#include <vector>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/objects/QelPatchRanges.h"

int QelCoverWithBands(const QelSurfaceKvo& surface, const QelSurLimits& limits,
                      const std::function<int(int arcU)>& countBands, QelMathOBBCloud& cloud) {
  if (limits.IsEmpty()) return -1;
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  const double width = endV - startV;
  const QelSurParamReference* const reference = surface.GetParamReference();
  const QelPatchRanges ranges(surface, limits);
  std::vector<QelMathOBB> boxes;
  for (const QelPatchRanges::Range& u : ranges.GetU()) {
    const int bands = countBands(u.arc);
    for (int k = 0; k < bands; ++k) {
      // For v from 0 to 6 and 3 bands this gives 0 to 2, 2 to 4 and 4 to 6. Neighbours compute
      // their common border alike, so no gap opens.
      const QelSurParam low(u.local.GetLow(), u.arc, startV + width * k / bands, 1, reference),
          high(u.local.GetHigh(), u.arc, startV + width * (k + 1) / bands, 1, reference);
      if (surface.GetAdvancedBox(QelSurLimits(low, high), boxes.emplace_back()) != 0) return -1;
    }
  }
  if (boxes.empty()) return -1;
  auto children = std::make_unique<QelMathOBB[]>(boxes.size());
  std::copy(boxes.begin(), boxes.end(), children.get());
  // Ownership goes with the pointer.
  cloud.SetChildrenNoAlloc(children.release(), static_cast<int>(boxes.size()));
  return 0;
}
