/*
 * Computes the box of a surface within limits, by bounding the three coordinate functions of each
 * patch. ComputeSurfaceBox splits the limits into parts of patches, locks the surface and lets
 * QelAddPatchBox add one part after the other.
 */
#include "platform/objects/QelComputeSurfaceBox.h"

#include <algorithm>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelPatchRanges.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

// Unlocks on leaving the scope, also when an evaluation throws.
class Lock {
 public:
  explicit Lock(QelSurfaceSource& surface) : _surface(surface) { _surface.Lock(this); }
  ~Lock() { _surface.Unlock(this); }
  Lock(const Lock&) = delete;

 private:
  QelSurfaceSource& _surface;
};

}  // namespace

// Only adds to box, so the caller empties it before the first patch.
void QelAddPatchBox(const QelSurfaceSource& surface, int i, int j, const QelMathInterval& u,
                    const QelMathInterval& v, const QelTolerance& tolerance, QelMathBox& box) {
  const QelMathFunctionXY* functions[3] = {};
  surface.GetEquation(i, j, functions[0], functions[1], functions[2]);
  constexpr int powerF = 1, powersX[] = {1, 1};
  const QelMathAttrScaleOption scale(1, &powerF, 2, powersX);
  double low[3], high[3];
  for (int k = 0; k < 3; ++k) {
    const QelMathInterval image = ComputeOptimalImageFunctionXY(functions[k], u, v, tolerance, &scale);
    low[k] = image.GetLow();
    high[k] = image.GetHigh();
  }
  QelMathBox ofPatch({low[0], low[1], low[2]}, {high[0], high[1], high[2]});
  // Widens the patch's own box before it is joined, to take up rounding in the images.
  ofPatch.InflateForRounding(tolerance);
  box.AddInside(ofPatch);
}

void ComputeSurfaceBox(const QelSurface* surface, const QelSurLimits& limits, QelMathBox& box) {
  // Comes first, so that a surface without source leaves an empty box and not the former one.
  box.SetEmpty();
  QelSurfaceSource* const source = QelSourceOf(surface);
  if (!source) {
    QelKvonull();
    return;
  }
  const QelPatchRanges ranges(*source, limits);
  const Lock lock(*source);
  for (const auto& u : ranges.GetU()) {
    for (const auto& v : ranges.GetV())
      QelAddPatchBox(*source, u.arc, v.arc, u.local, v.local, surface->GetToleranceObject(), box);
  }
}
