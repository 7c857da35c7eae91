/*
 * Compares two edge curves by their reference curves and then by their maps, pair by pair. The
 * comparison of two maps checks that they belong to these references and have the same type, and
 * SameKind sends them to the overload for that type. Each such overload first compares what its
 * base has, through SameAs, and then adds its own data, down to the curve and bounds of a trivial
 * map. The first difference ends the chain, and its outcome is left in the result that is passed
 * along.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelCompareEdgeCurves.h"

#include <algorithm>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/objects/QelAdjustedMapX.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelMathFunctionMapX.h"
#include "platform/objects/QelProjectCrvSurMapX.h"

bool SameData(const QelEdgeCurveRefKvo* first, const QelEdgeCurveRefKvo* second, QelCompareContext& context,
              QelCompareResult& result) {
  // An answer here means that the addresses alone have settled it; without one the contents are
  // compared.
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const auto &maps = first->GetMaps(), &otherMaps = second->GetMaps();
  // The loop below uses one index for both lists, so they must be equally long.
  if (maps.size() != otherMaps.size()) return result.SetOutcome(QelCompareDifferent);
  const QelCurve *const reference = first->GetRefCurve(), *const otherReference = second->GetRefCurve();
  if (!CompareGeometricEntities(reference, otherReference, context, result)) return false;
  const bool areAllCompared =
      GetKvoLevel(context.GetSoftwareConfiguration(), "QelCompareGeometryUtilityKvo::SameData") >=
      QelKvoVersionLevel_CompareGeometry_MapXTable;
  // Below that level the first pair alone is compared: three maps give a count of 1, and no maps
  // give 0, so that the references decide.
  const std::size_t count = areAllCompared ? maps.size() : std::min<std::size_t>(maps.size(), 1);
  for (std::size_t i = 0; i < count; ++i) {
    if (!SameData(maps[i].get(), otherMaps[i].get(), reference, otherReference, context, result))
      return false;
  }
  return true;
}

// --- Maps

namespace {

// The casts choose the overload by static type. Called with its own pointers instead, an overload
// that wants its base compared would call itself without end. Nothing is checked here: the objects
// must be of the type named, or of one that extends it.
template <class Map>
bool SameAs(const QelMapX* first, const QelMapX* second, QelCompareContext& context,
            QelCompareResult& result) {
  return SameData(static_cast<const Map*>(first), static_cast<const Map*>(second), context, result);
}

// The types must be equal already, since the first map's type alone picks the cast for both.
bool SameKind(const QelMapX* first, const QelMapX* second, QelCompareContext& context,
              QelCompareResult& result) {
  switch (first->GetType()) {
    // This type covers adjusted maps and others. Two of the others have nothing more to compare
    // and count as the same.
    case 0:
      if (first->IsAdjustedMapXType() != second->IsAdjustedMapXType())
        return result.SetOutcome(QelCompareDifferent);
      if (!first->IsAdjustedMapXType()) return result.SetOutcome(QelCompareSame);
      return SameData(static_cast<const QelAdjustedMapX*>(first), static_cast<const QelAdjustedMapX*>(second),
                      context.GetTolerance(), result);
    case 1:
      return SameAs<QelTrivialMapX>(first, second, context, result);
    case 2:
      return SameAs<QelIdentityMapX>(first, second, context, result);
    case 3:
      return SameAs<QelLinearMapX>(first, second, context, result);
    case 4:
      return SameAs<QelMathFunctionMapX>(first, second, context, result);
    case 5:
      return SameAs<QelSetOfPointsMapX>(first, second, context, result);
    case 6:
      return SameAs<QelProjectCrvSurMapX>(first, second, context, result);
    case 7:
      return SameAs<QelProjectInDirectionCrvSurMapX>(first, second, context, result);
    // A type without a comparison is an error, not a difference.
    default:
      return result.SetOutcome(QelCompareError);
  }
}

// Where the mappings are defined, on one side of each.
bool SameMappingLimits(const QelMapX& first, const QelCurve* firstSide, const QelMapX& second,
                       const QelCurve* secondSide, double tolerance, QelCompareResult& result) {
  double start, end, otherStart, otherEnd;
  first.GetMappingLimits(firstSide, start, end);
  second.GetMappingLimits(secondSide, otherStart, otherEnd);
  return SameData(start, otherStart, tolerance, result) && SameData(end, otherEnd, tolerance, result);
}

}  // namespace

// Settles what doesn't depend on the kind of map, before any cast is made.
bool SameData(const QelMapX* first, const QelMapX* second, const QelCurve* firstReference,
              const QelCurve* secondReference, QelCompareContext& context, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // Compares addresses, not geometry. A map that leads elsewhere makes the comparison itself
  // invalid, hence an error rather than a difference.
  if (first->GetRefCurve() != firstReference || second->GetRefCurve() != secondReference)
    return result.SetOutcome(QelCompareError);
  if (first->GetType() != second->GetType()) return result.SetOutcome(QelCompareDifferent);
  // The answer of SameKind isn't enough by itself; the outcome must say the same.
  return SameKind(first, second, context, result) && result.Outcome == QelCompareSame;
}

// Compares eight bounds, the mapping's and then the full ones, for the reference and the curve in
// turn. The first that differs by more than the tolerance allows stops the rest.
bool SameData(const QelAdjustedMapX* first, const QelAdjustedMapX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // Takes the getter as a member pointer, so that both maps are asked for the same bound.
  const auto isSame = [&](double (QelAdjustedMapX::*bound)() const) {
    return SameData((first->*bound)(), (second->*bound)(), tolerance, result);
  };
  return isSame(&QelAdjustedMapX::GetRefMappingStart) && isSame(&QelAdjustedMapX::GetRefMappingEnd) &&
         isSame(&QelAdjustedMapX::GetCrvMappingStart) && isSame(&QelAdjustedMapX::GetCrvMappingEnd) &&
         isSame(&QelAdjustedMapX::GetRefStart) && isSame(&QelAdjustedMapX::GetRefEnd) &&
         isSame(&QelAdjustedMapX::GetCrvStart) && isSame(&QelAdjustedMapX::GetCrvEnd);
}

// The end of the chain for the types that extend this one, so the test of the addresses here
// serves them too. The curves come before the numbers.
bool SameData(const QelTrivialMapX* first, const QelTrivialMapX* second, QelCompareContext& context,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const double tolerance = context.GetTolerance();
  return CompareGeometricEntities(first->GetCurve(), second->GetCurve(), context, result) &&
         SameData(first->GetMaxGap(), second->GetMaxGap(), tolerance, result) &&
         SameData(first->GetRefCurveLow(), second->GetRefCurveLow(), tolerance, result) &&
         SameData(first->GetRefCurveHigh(), second->GetRefCurveHigh(), tolerance, result);
}

// Adds the bounds on the curve's side; those on the reference's side belong to the trivial map.
bool SameData(const QelIdentityMapX* first, const QelIdentityMapX* second, QelCompareContext& context,
              QelCompareResult& result) {
  const double tolerance = context.GetTolerance();
  return SameAs<QelTrivialMapX>(first, second, context, result) &&
         SameData(first->GetCurveLow(), second->GetCurveLow(), tolerance, result) &&
         SameData(first->GetCurveHigh(), second->GetCurveHigh(), tolerance, result);
}

// Runs through the identity map and the trivial map before scale and shift are looked at.
bool SameData(const QelLinearMapX* first, const QelLinearMapX* second, QelCompareContext& context,
              QelCompareResult& result) {
  const double tolerance = context.GetTolerance();
  return SameAs<QelIdentityMapX>(first, second, context, result) &&
         SameData(first->GetScale(), second->GetScale(), tolerance, result) &&
         SameData(first->GetShift(), second->GetShift(), tolerance, result);
}

// Besides the function, compares where the mapping is defined, first on the reference's side and
// then on the curve's, each map being asked with its own curves.
bool SameData(const QelMathFunctionMapX* first, const QelMathFunctionMapX* second, QelCompareContext& context,
              QelCompareResult& result) {
  const double tolerance = context.GetTolerance();
  return SameAs<QelIdentityMapX>(first, second, context, result) &&
         SameData(first->GetFunction(), second->GetFunction(), tolerance, result) &&
         SameMappingLimits(*first, first->GetRefCurve(), *second, second->GetRefCurve(), tolerance, result) &&
         SameMappingLimits(*first, first->GetCurve(), *second, second->GetCurve(), tolerance, result);
}

bool SameData(const QelSetOfPointsMapX* first, const QelSetOfPointsMapX* second, QelCompareContext& context,
              QelCompareResult& result) {
  if (!SameAs<QelIdentityMapX>(first, second, context, result)) return false;
  // Compared exactly, without a tolerance. Equal numbers of points also let one index serve both
  // maps below.
  if (first->GetOriginAllocation() != second->GetOriginAllocation() ||
      first->GetNbPoints() != second->GetNbPoints())
    return result.SetOutcome(QelCompareDifferent);
  // Couples are compared in their order, so the same points in another order count as different.
  // Maps without points have nothing left to differ in.
  for (int i = 0; i < first->GetNbPoints(); ++i) {
    double couple[2], other[2];
    first->GetCouple(i, couple[0], couple[1]);
    second->GetCouple(i, other[0], other[1]);
    if (!SameData(couple, other, 2, context.GetTolerance(), result)) return false;
  }
  return true;
}

// Compares nothing beyond the set of points, so what else such a map may hold has no effect on the
// outcome.
bool SameData(const QelProjectCrvSurMapX* first, const QelProjectCrvSurMapX* second,
              QelCompareContext& context, QelCompareResult& result) {
  return SameAs<QelSetOfPointsMapX>(first, second, context, result);
}

// The direction is compared last, once the points agree.
bool SameData(const QelProjectInDirectionCrvSurMapX* first, const QelProjectInDirectionCrvSurMapX* second,
              QelCompareContext& context, QelCompareResult& result) {
  return SameAs<QelSetOfPointsMapX>(first, second, context, result) &&
         SameData(first->GetDir(), second->GetDir(), context.GetTolerance(), result);
}
