/*
 * Exchanges a spline curve: knots, nodes, limits and, by version, its periodicity and
 * extrapolation. References let the same calls write from the members or read into locals. The
 * limits are then checked against the end knots, and the curve is replaced as a whole, with the
 * limits placed last on the new knots.
 */
#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithPeriodicity = 1668, kWithExtrapolation = 1710;  // stream versions

}  // namespace

// A refused record leaves the curve as it was.
void QelSplineCurveKvo::Exchange(QelKvoStreamImpl& record) {
  QelKnotVector readKnots(1);
  // The knots are read with the curve's own tolerance.
  readKnots.SetTolerance(GetToleranceObject());
  QelHermiteNodes readNodes(3);
  QelKvoPeriodicityInfo periodicity = _periodicity;
  QelKnotVector& knots = record.IsWriting() ? _knots : readKnots;
  QelHermiteNodes& nodes = record.IsWriting() ? _nodes : readNodes;
  double start = 0, end = 0;
  if (record.IsWriting()) GetLimits().GetExtremities(start, end);

  record.Field(knots, "KnotVector");
  const int count = knots.GetNumberOfKnots();
  record.CheckIndex(count, 2, QelMAXKnotsCount, "KnotVector");
  int pointsCount = count;
  record.FieldAs<std::int16_t>(pointsCount, "PointsCount");
  // There must be one point for each knot, as the nodes are exchanged with the knots' count.
  record.CheckIndex(pointsCount, count, count, "PointsCount");
  nodes.Exchange(record, count);
  record.Field(start, "Start");
  record.Field(end, "End");
  if (record.GetVersion() >= kWithPeriodicity) record.Field(periodicity, "Periodicity");
  if (record.GetVersion() >= kWithExtrapolation) QelKvoKnotExtrapolation::Exchange(record, knots);
  if (record.IsWriting()) return;

  // Taken behind the last field, so that these are the knots as the exchanges above left them.
  const double low = knots.GetKnots()[0], high = knots.GetKnots()[count - 1];
  const double margin = GetToleranceObject().Margin(low, high);
  // Limits may pass the end knots by the margin. With knots from 0 to 10, a start just below 0 is
  // accepted within it, and so is an end just below the start.
  if (!(start >= low - margin && start <= high + margin)) RefuseRecord("Start");
  if (!(end >= start - margin && end <= high + margin)) RefuseRecord("End");
  _knots = knots;
  _nodes = std::move(nodes);
  _periodicity = periodicity;
  PlaceLimits(start, end);
}
