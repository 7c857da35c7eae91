#include "platform/objects/QelComputeSurfaceBox.h"

#include <algorithm>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

class Lock {
 public:
  explicit Lock(QelSurfaceSource& surface) : _surface(surface) { _surface.Lock(this); }
  ~Lock() { _surface.Unlock(this); }
  Lock(const Lock&) = delete;

 private:
  QelSurfaceSource& _surface;
};

// What limits and the patch from `start` to `end` have in common, in the patch's local parameter. The
// outermost patches go on outside, as they do in evaluation.
QelMathInterval LocalRange(const QelMathInterval& limits, double start, double end, double origin,
                           bool isFirst, bool isLast) {
  const double low = isFirst ? limits.GetLow() : std::max(limits.GetLow(), start);
  const double high = isLast ? limits.GetHigh() : std::min(limits.GetHigh(), end);
  return {low - origin, high - origin};
}

void AddPatch(const QelSurfaceSource& surface, int i, int j, const QelMathInterval& u,
              const QelMathInterval& v, const QelTolerance& tolerance, QelMathBox& box) {
  const QelMathFunctionXY* functions[3] = {};
  surface.GetEquation(i, j, functions[0], functions[1], functions[2]);
  constexpr int powerF = 1, powersX[] = {1, 1};
  const QelMathAttrScaleOption scale(1, &powerF, 2, powersX);
  double low[3], high[3];
  for (int k = 0; k < 3; ++k) {
    const QelMathInterval image = ComputeOptimalImageFunctionXY(functions[k], u, v, tolerance, &scale);
    const double margin = 10 * tolerance.Margin(image.GetLow(), image.GetHigh());
    low[k] = image.GetLow() - margin;
    high[k] = image.GetHigh() + margin;
  }
  box.AddInside(QelMathBox({low[0], low[1], low[2]}, {high[0], high[1], high[2]}));
}

}  // namespace

void ComputeSurfaceBox(const QelSurface* surface, const QelSurLimits& limits, QelMathBox& box) {
  box.SetEmpty();
  QelSurfaceSource* const source = QelSourceOf(surface);
  if (!source) {
    QelKvonull();
    return;
  }
  if (limits.IsEmpty()) return;
  const QelTolerance& tolerance = surface->GetToleranceObject();
  const QelSurParamReference* const reference = source->GetParamReference();
  double u0, v0, u1, v1;
  limits.GetExtremities(u0, v0, u1, v1);

  QelSurLimits patch;
  source->GetMaxLimits(patch);
  double start, end, unused;
  int firstI, firstJ, lastI, lastJ;
  patch.GetLocalExtremities(start, end, unused, unused, firstI, firstJ, lastI, lastJ);

  const Lock lock(*source);
  for (int i = firstI; i <= lastI; ++i) {
    source->GetInternalMaxLimits(i, firstJ, patch);
    patch.GetExtremities(start, unused, end, unused);
    const QelMathInterval u =
        LocalRange({u0, u1}, start, end, reference->ComputeGlobalParamU({0, i}), i == firstI, i == lastI);
    if (u.IsEmpty()) continue;
    for (int j = firstJ; j <= lastJ; ++j) {
      source->GetInternalMaxLimits(i, j, patch);
      patch.GetExtremities(unused, start, unused, end);
      const QelMathInterval v =
          LocalRange({v0, v1}, start, end, reference->ComputeGlobalParamV({0, j}), j == firstJ, j == lastJ);
      if (!v.IsEmpty()) AddPatch(*source, i, j, u, v, tolerance, box);
    }
  }
}
