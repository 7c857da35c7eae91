#pragma once

#include <vector>

#include "platform/mathematics/QelMathInterval.h"

class QelSurfaceSource;
class QelSurLimits;

// The patches of a surface that limits meet, each with the part of it that lies inside the limits. A patch
// that only touches them is left out. Outside the surface the outermost patches go on, as they do in
// evaluation; over the seam of a periodic surface its patches begin again.
//
//   for (const auto& u : ranges.GetU())
//     for (const auto& v : ranges.GetV()) … patch (u.arc, v.arc) over u.local and v.local …
class QEL_EXPORT QelPatchRanges {
 public:
  struct Range {
    int arc;
    QelMathInterval local;  // in the arc's local parameter
    bool isWhole;           // neither less nor more than the patch
  };

  QelPatchRanges(const QelSurfaceSource& surface, const QelSurLimits& limits);

  // In the order of the arcs. Both are empty when the limits are.
  const std::vector<Range>& GetU() const { return _u; }
  const std::vector<Range>& GetV() const { return _v; }

 private:
  std::vector<Range> _u, _v;
};
