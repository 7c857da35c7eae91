/*
 * Compares the definitions of procedural curves and of bisector surfaces part by part. The
 * overload for QelProcCurveDef looks at the type and passes the pair to the overload for the
 * concrete definition. All parts write to the one QelCompareResult of the caller, and the first
 * part that answers false ends the comparison. Numbers, points and vectors are compared with the
 * tolerance, while types, levels and the presence of optional parts must match exactly.
 */
#include "library/Shared.m/Comparison/QelCompareDefinitions.h"

#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Comparison/QelCompareLimits.h"
#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "library/Shared.m/Comparison/QelCompareValues.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/objects/QelCompareContext.h"

namespace {

// The casts are unchecked, so both definitions must already be known to have the type that belongs
// to Definition. The casts also choose the overload: with the base type, the call would go back to
// the dispatching SameData and never end.
template <class Definition>
bool SameAs(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
            QelCompareResult& result) {
  return SameData(static_cast<const Definition*>(first), static_cast<const Definition*>(second), tolerance,
                  result);
}

// Compares what the two kinds of profile offset share. If the radii already fail, the U limits are
// not looked at and the result keeps what the radii gave it.
bool SameDistance(const QelProcOffsetProfileDef& first, const QelProcOffsetProfileDef& second,
                  double tolerance, QelCompareResult& result) {
  return SameData(first.GetOffsetRadius(), second.GetOffsetRadius(), tolerance, result) &&
         SameData(first.GetUMin(), second.GetUMin(), tolerance, result) &&
         SameData(first.GetUMax(), second.GetUMax(), tolerance, result);
}

}  // namespace

bool SameData(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
              QelCompareResult& result) {
  // A value here settles the comparison by the pointers alone. It has to come first, because the
  // code below dereferences both.
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // The switch looks only at the first type and SameAs casts both definitions, so the types must
  // be equal from here on.
  if (first->GetType() != second->GetType()) return result.SetOutcome(QelCompareDifferent);
  switch (first->GetType()) {
    case QelProcCurveTabulatedProfileOffset:
      return SameAs<QelProcOffsetTabProfileDef>(first, second, tolerance, result);
    case QelProcCurveRevolutionProfileOffset:
      return SameAs<QelProcOffsetRevolProfileDef>(first, second, tolerance, result);
    case QelProcCurveLinearTransfo:
      return SameAs<QelProcLinearTransfoDef>(first, second, tolerance, result);
    default:
      // Both have the same type here, but one without a comparison. The outcome is an error, so
      // that such a pair passes neither for same nor for different.
      return result.SetOutcome(QelCompareError);
  }
}

bool SameData(const QelProcLinearTransfoDef* first, const QelProcLinearTransfoDef* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameData(first->GetTransfo(), second->GetTransfo(), tolerance, result);
}

bool SameData(const QelProcOffsetTabProfileDef* first, const QelProcOffsetTabProfileDef* second,
              double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // The direction is compared only after radius and limits agree.
  return SameDistance(*first, *second, tolerance, result) &&
         SameData(first->GetDirection(), second->GetDirection(), tolerance, result);
}

bool SameData(const QelProcOffsetRevolProfileDef* first, const QelProcOffsetRevolProfileDef* second,
              double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameDistance(*first, *second, tolerance, result) &&
         SameData(first->GetVector(), second->GetVector(), tolerance, result) &&
         SameData(first->GetAxis(), second->GetAxis(), tolerance, result);
}

bool SameData(const QelSpecBissectorSurfaceDef* first, const QelSpecBissectorSurfaceDef* second,
              QelCompareContext& context, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const double tolerance = context.GetTolerance();
  const auto isSame = [&](const auto& a, const auto& b) { return SameData(a, b, tolerance, result); };
  const auto differ = [&] { return result.SetOutcome(QelCompareDifferent); };

  if (first->GetLevel() != second->GetLevel()) return differ();
  if (!isSame(first->GetAngle(), second->GetAngle()) || !isSame(first->GetLength(), second->GetLength()) ||
      !isSame(first->GetLambda(), second->GetLambda()))
    return false;
  short isForced[2];
  QelMathPoint forced[2];
  first->GetForceThroughPoint(isForced[0], forced[0]);
  second->GetForceThroughPoint(isForced[1], forced[1]);
  // The points are compared only when both flags are set. With 0 and 0 their contents are ignored;
  // with 1 and 0 the definitions differ whatever the points are.
  if (isForced[0] != isForced[1]) return differ();
  if (isForced[0] && !isSame(forced[0], forced[1])) return false;
  const QelMathSetOfPointsND *const mapping = first->GetMapping(), *const other = second->GetMapping();
  // The two negations compare presence only: one mapping without the other is a difference, and
  // two missing ones go on to the constraints.
  if (!mapping != !other) return differ();
  // The comparison below is told to use 2 coordinates for each point, so a mapping of another
  // dimension is an error and not a difference.
  if (mapping && (mapping->GetDimension() != 2 || other->GetDimension() != 2))
    return result.SetOutcome(QelCompareError);
  if (mapping && !SameData(mapping, other, 2, mapping->GetNumberOfPoints(), tolerance, result)) return false;

  // Takes all constraints of a definition in one call. In vectors[k][end], k chooses the vector
  // and end the side, the same index as in type and point.
  struct Constraints {
    short type[2];
    QelMathPoint point[2];
    QelMathVector vectors[3][2];
    explicit Constraints(const QelSpecBissectorSurfaceDef& definition) {
      definition.GetConstraints(type, point, vectors[0], vectors[1], vectors[2]);
    }
  };
  const Constraints own(*first), others(*second);
  for (int end = 0; end < 2; ++end) {
    if (own.type[end] != others.type[end]) return differ();
    // The type tells how much of the constraint is compared: 1 means the point and one vector, 2
    // the point and three vectors, and any other value nothing more. With types 1 and 2, end 0
    // compares vectors[0][0], and end 1 compares vectors[0][1], vectors[1][1] and vectors[2][1].
    const int count = own.type[end] == 1 ? 1 : own.type[end] == 2 ? 3 : 0;
    if (count > 0 && !isSame(own.point[end], others.point[end])) return false;
    for (int k = 0; k < count; ++k) {
      if (!isSame(own.vectors[k][end], others.vectors[k][end])) return false;
    }
  }

  QelEdgeCurve* edges[2];
  QelPCurve *firsts[2], *seconds[2];
  QelCrvLimits limits[2];
  first->GetBissectorData(edges[0], firsts[0], seconds[0], limits[0]);
  second->GetBissectorData(edges[1], firsts[1], seconds[1], limits[1]);
  if (!edges[0] != !edges[1]) return differ();
  // The limits come first, so that no geometry is compared when they already fail. The second
  // curves and the edges count only if there are edges; with both edges null, limits and first
  // curves decide alone. The context goes along so that outcomes for pairs of entities can be
  // reused.
  return isSame(limits[0], limits[1]) && CompareGeometricEntities(firsts[0], firsts[1], context, result) &&
         (!edges[0] || (CompareGeometricEntities(seconds[0], seconds[1], context, result) &&
                        CompareGeometricEntities(edges[0], edges[1], context, result)));
}
