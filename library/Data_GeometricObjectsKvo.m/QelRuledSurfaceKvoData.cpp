/*
 * Exchanges the knots and the points and tangents of a ruled surface's two curves, then leaves the
 * limits and the storing to ExchangeRanges. The members stay untouched until then, as reading
 * fills copies.
 */
#include <utility>

#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelRuledSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelKnotVector knots = _knots;
  record.Field(knots, "KnotVectorU");
  int count = knots.GetNumberOfKnots();
  record.CheckIndex(count, 2, QelMAXKnotsCount, "KnotVectorU");
  const int knotsCount = count;
  record.FieldAs<std::int16_t>(count, "PointsCount");
  // Both bounds are the number of knots, so a different number of points is refused.
  record.CheckIndex(count, knotsCount, knotsCount, "PointsCount");
  std::int32_t isClosed = knots.IsPeriodic();  // said again
  record.Field(isClosed, "IsClosedU");

  QelHermiteNodes a = _a, b = _b;
  if (!record.IsWriting()) {
    // Two curves with points and tangents of 3 coordinates make 12 doubles a knot. The count is
    // checked before the nodes are sized by it.
    record.CheckCount(count, 12 * sizeof(double), "Points");
    a = b = QelHermiteNodes(3, count);
  }
  for (const auto order : {QelHermiteNodes::Points, QelHermiteNodes::Tangents}) {
    for (QelHermiteNodes* const nodes : {&a, &b}) record.Fields(nodes->GetValues(order), 3 * count, "Points");
  }
  if (!record.IsWriting()) {
    // Those of a curve that was extended in front can stand in a record. The surface's arcs count from 1.
    knots.SetIndexOffset(0);
    knots.SetRightIndexOffset(0);
  }
  // With 0 as the version, the v values of the curves are expected in any record.
  ExchangeRanges(record, 0, std::move(knots), std::move(a), std::move(b));
}
