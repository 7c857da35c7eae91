#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kWithPeriodicity = 1668, kWithExtrapolation = 1710;  // stream versions

}  // namespace

void QelSplineCurveKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  const auto [start, end] = GetLimits().GetExtremities();
  out->WriteLinkedObjectsCount(this, 0, 0);
  out->WriteKnotVector(_knots, "KnotVector");
  out->WriteShort(static_cast<std::int16_t>(_nodes.GetCount()), "PointsCount");
  _nodes.Stream(*out);
  out->WriteDouble(start, "Start");
  out->WriteDouble(end, "End");
  if (out->GetVersion() >= kWithPeriodicity) _periodicity.Stream(stream);
  if (out->GetVersion() >= kWithExtrapolation) QelKvoKnotExtrapolation::Write(out, _knots);
}

void QelSplineCurveKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  QelKnotVector knots = _knots;
  in->ReadKnotVector(knots, "KnotVector");
  const int count = knots.GetNumberOfKnots();
  in->CheckIndex(count, 2, QelMAXKnotsCount, "KnotVector");
  std::int16_t pointsCount = 0;
  in->ReadShort(pointsCount, "PointsCount");
  in->CheckIndex(pointsCount, count, count, "PointsCount");
  QelHermiteNodes nodes(3);
  nodes.UnStream(*in, count);

  const double low = knots.GetKnots()[0], high = knots.GetKnots()[count - 1];
  const double margin = GetToleranceObject().Margin(low, high);
  double start, end;
  in->ReadDouble(start, "Start");
  if (!(start >= low - margin && start <= high + margin)) in->ThrowBadValue("Start");
  in->ReadDouble(end, "End");
  if (!(end >= start - margin && end <= high + margin)) in->ThrowBadValue("End");
  QelKvoPeriodicityInfo periodicity;
  if (in->GetVersion() >= kWithPeriodicity) periodicity.UnStream(stream);
  if (in->GetVersion() >= kWithExtrapolation) QelKvoKnotExtrapolation::Read(in, knots);

  _knots = knots;
  _nodes = std::move(nodes);
  _periodicity = periodicity;
  PlaceLimits(start, end);
}
