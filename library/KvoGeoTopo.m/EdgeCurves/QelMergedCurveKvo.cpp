/*
 * Makes one edge of two curves by a single map from a reference curve to the other one, and gives
 * it to Define with the limits on the reference. Set ties the curves linearly, SetWithPointsBuffer
 * through couples of parameters. Both ask FindKeptReference first, and only without an answer
 * prefer a curve that has a math curve. AdjustToNestedMergedCurve works later on the map that is
 * stored by then, and cuts map and limits together.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelMergedCurveKvo.h"

#include <algorithm>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCast.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelSetOfPointsMapX.h"

QEL_KVO_CLASS_ENTRY(QelMergedCurve, QelMergedCurveKvo)

namespace {

QelCrvLimits Given(const QelCrvLimits& limits, const QelCurve* curve) {
  QelCheckOptionalLimits(limits);
  return limits.IsEmpty() ? curve->GetLimits() : limits;
}

// Asks for a real gain: when both curves have a math curve, or neither has, the answer is false
// and the first one stays the reference.
bool IsBetterReference(const QelCurve* other, const QelCurve* curve) {
  return !curve->HasMathCurve() && other->HasMathCurve();
}

}  // namespace

void QelMergedCurveKvo::Set(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                            const QelCrvLimits& secondLimits) {
  QelCurve *reference = QelOwnInterface(first), *other = QelOwnInterface(second);
  QelCheckPointer(reference, "First Curve");
  QelCrvLimits limits = Given(other ? firstLimits : QelCrvLimits(), reference);
  Maps maps;
  if (other) {
    QelCrvLimits otherLimits = Given(secondLimits, other);
    const QelCurve* const kept = FindKeptReference({reference, other});
    if (kept ? kept != reference : IsBetterReference(other, reference)) {
      std::swap(reference, other);
      // The limits change places with their curves, because Define gets them as parameters on the
      // reference.
      std::swap(limits, otherLimits);
    }
    maps.push_back(MakeLinearMap(reference, limits, other, otherLimits));
  } else {
    maps.push_back(std::make_shared<QelMapX>(reference));
  }
  Define(std::move(maps), limits, 0.0, "MergedCurve::Set");
}

void QelMergedCurveKvo::SetWithPointsBuffer(QelCurve* first, const QelCrvLimits& firstLimits,
                                            QelCurve* second, const QelCrvLimits& secondLimits,
                                            const QelMathSetOfPointsND& couples, double gap) {
  QelCurve *const one = QelOwnInterface(first), *const two = QelOwnInterface(second);
  QelCheckPointer(one, "First Curve");
  QelCheckPointer(two, "Second Curve");
  if (one == two) QelGeometricObjectsInputError(QelErrorSameCurve).Throw("QelMergedCurveKvo", __LINE__);
  if (couples.GetNumberOfPoints() < 2)
    QelGeometricObjectsInputError(QelErrorOnePoint)
        .SetParameters(1, "Points Buffer")
        .SetParameters(1, couples.GetNumberOfPoints())
        .Throw("QelMergedCurveKvo", __LINE__);
  if (couples.GetDimension() != 2)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Points Buffer")
        .SetParameters(1, couples.GetDimension())
        .Explain("Points Buffer: holds ", couples.GetDimension(),
                 " numbers a point, must hold couples of two")
        .Throw("QelMergedCurveKvo", __LINE__);
  QelCheckSet(&couples);
  QelCheckNumber(gap, "Gap");

  const QelCurve* const curves[] = {one, two};
  QelCrvLimits ranges[] = {Given(firstLimits, one), Given(secondLimits, two)};
  for (int k = 0; k < 2; ++k) {
    auto [low, high] = ranges[k].GetExtremities();
    // Limits can run downwards, but growing them needs the lower end first. Limits 5 to 2 with
    // couples at 1 and 4 become 2 to 5, then 1 to 5.
    if (low > high) std::swap(low, high);
    for (int i = 0; i < couples.GetNumberOfPoints(); ++i) {
      // Number k of a couple belongs to curve k in the caller's order, so the ranges are grown
      // before a reference is chosen.
      low = std::min(low, couples.GetPoint(i)[k]);
      high = std::max(high, couples.GetPoint(i)[k]);
    }
    ranges[k] = QelCrvLimits(low, high, curves[k]->GetParamReference());
  }

  const QelCurve* const kept = FindKeptReference({one, two});
  // Without a kept reference, a first curve that is the reference already stays so, even if the
  // second would be better.
  const bool isSwapped = kept ? kept != one : GetRefCurve() != one && IsBetterReference(two, one);
  const int r = isSwapped ? 1 : 0, c = 1 - r;
  Maps maps;
  // The couples stay in the caller's order after a swap. The last argument equals c, the place of
  // the other curve's parameter in each couple.
  maps.push_back(Simplest(std::make_unique<QelSetOfPointsMapX>(curves[r], ranges[r], curves[c], ranges[c],
                                                               gap, &couples, isSwapped ? 0 : 1)));
  Define(std::move(maps), ranges[r], gap, "MergedCurve::Set");
}

bool QelMergedCurveKvo::AdjustToNestedMergedCurve() {
  if (GetMaps().empty()) return true;
  QelMapX& map = *GetMaps().front();
  const auto* const nested = QelCast<QelMergedCurve>(map.GetCurve());
  if (!nested || QelTurnsOf(nested).ComesBack()) return true;  // a whole turn covers everything
  const QelMathInterval covered = map.GetImage(false, nested->GetMaxLimits().GetRange());
  QelCrvLimits common(covered.GetLow(), covered.GetHigh(), GetParamReference());
  common.SetToIntersection(GetMaxLimits());
  // Both refusals come before the caches are dropped and before limits are stored.
  if (common.IsEmpty() || map.Unextrapolate(common, 0.0, 0) != 0) return false;
  DropCaches();
  QelCrvLimits current = GetLimits();
  // Limits that fit within the tiny length stay as they are. With common 2 to 8, limits 0 to 5
  // become 2 to 5, while 9 to 12 miss it altogether and become 2 to 8.
  if (!common.IsContaining(current, GetToleranceObject().GetTinyLength())) {
    current.SetToIntersection(common);
    const auto [low, high] = (current.IsEmpty() ? common : current).GetExtremities();
    StoreLimits(low, high);
  }
  DefinitionHasChanged();
  return true;
}
