/*
 * Moves a planar spline between memory and a record, with the same routines for both directions.
 * The values go through a temporary Record that holds knots, nodes, limits and periodicity. An
 * option of the stream selects the full layout or the compact one, which opens with a byte of
 * flags for what can be left out. On reading, the knots have to be in place first, since offsets
 * and limits refer to them. The curve takes these values only after the whole record has been
 * accepted.
 */
#include <algorithm>
#include <vector>

#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"
#include "library/CurveKvo.m/PSpline/QelPSplineKvo.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithPeriodicity = 1668, kWithExtrapolation = 1710;  // stream versions

// What the first byte of a compact record tells, so that the value need not be stored.
enum Flag : unsigned {
  // When this bit is clear, the reader takes degree 3.
  kDegree5 = 0x01,
  kPeriodic = 0x02,
  kUniform = 0x04,
  // FindFlags sets both offset bits together, but a reader tests each one for its own copy of the
  // offset.
  kKnotsWithoutOffset = 0x08,
  kWithoutOffset = 0x10,
  kWithSeconds = 0x20,
  kGreatestLimits = 0x40,
  kWithoutPeriodicity = 0x80,
};

}  // namespace

// The values as they stand in a record. The index offset is in it twice, and the second one counts.
struct QelPSplineKvo::Record {
  QelKnotVector knots{3};
  QelHermiteNodes nodes{2};
  double start = 0, end = 0;
  QelKvoPeriodicityInfo periodicity;

  double GetFirst() const { return knots.GetKnots()[0]; }
  double GetLast() const { return knots.GetKnots()[knots.GetNumberOfArcs()]; }

  void Exchange(QelKvoStreamImpl& record) {
    record.GetOptions() & QelOptionCompactPSplines ? ExchangeCompact(record) : ExchangeFull(record);
    record.CheckKnotOffsets(knots, "IndexOffset");
  }

  void ExchangeOffset(QelKvoStreamImpl& record) {
    int offset = knots.GetIndexOffset();
    record.FieldAs<std::int16_t>(offset, "IndexOffset");
    if (!record.IsWriting()) knots.SetIndexOffset(offset);
  }

  void ExchangeFull(QelKvoStreamImpl& record) {
    record.Field(knots, "KnotVector");
    const int count = knots.GetNumberOfKnots();
    record.CheckIndex(count, 2, QelMAXKnotsCount, "KnotVector");
    int pointsCount = count;
    record.FieldAs<std::int16_t>(pointsCount, "PointsCount");
    // Lower and upper bound are the same, so the number of points has to equal that of the knots.
    record.CheckIndex(pointsCount, count, count, "PointsCount");
    ExchangeOffset(record);
    nodes.Exchange(record, count);
    record.Field(start, "Start");
    record.Field(end, "End");
    if (record.GetVersion() >= kWithPeriodicity) record.Field(periodicity, "Periodicity");
    if (record.GetVersion() >= kWithExtrapolation) QelKvoKnotExtrapolation::Exchange(record, knots);
  }

  // A cubic with uniform, non-periodic knots, no offset, no second derivatives, limits at its end
  // knots and no periodicity to store gives 0x04 + 0x08 + 0x10 + 0x40 + 0x80 = 0xDC.
  unsigned FindFlags() const {
    unsigned flags = 0;
    if (knots.GetDegree() == 5) flags |= kDegree5;
    if (knots.IsPeriodic()) flags |= kPeriodic;
    if (knots.IsUniform()) flags |= kUniform;
    if (knots.GetIndexOffset() == 0) flags |= kKnotsWithoutOffset | kWithoutOffset;
    if (nodes.IsQuintic()) flags |= kWithSeconds;
    // Compared exactly, because the reader puts the end knots in place of the limits.
    if (start == GetFirst() && end == GetLast()) flags |= kGreatestLimits;
    if (!periodicity.IsPresent()) flags |= kWithoutPeriodicity;
    return flags;
  }

  void SetKnots(const QelKvoStreamImpl& record, unsigned flags, const std::vector<double>& values) {
    const int degree = flags & kDegree5 ? 5 : 3;
    // Inner knots get degree - 2, which keeps the second derivative continuous there, and the ends
    // get degree + 1. Four knots have the multiplicities 4, 1, 1, 4 in degree 3 and 6, 3, 3, 6 in
    // degree 5.
    std::vector<int> multiplicities(values.size(), degree - 2);
    multiplicities.front() = multiplicities.back() = degree + 1;
    try {
      knots.SetNonUniformKnotVector(degree, flags & kPeriodic, static_cast<int>(values.size()), values.data(),
                                    multiplicities.data(), 0);
    } catch (const QelError&) {  // they don't increase
      record.ThrowBadValue("Knots");
    }
    knots.SetIsUniform(flags & kUniform);
  }

  void ExchangeCompact(QelKvoStreamImpl& record) {
    unsigned flags = record.IsWriting() ? FindFlags() : 0;
    record.FieldAs<unsigned char>(flags, "InfoCompact");
    int count = nodes.GetCount();
    record.FieldAs<std::int16_t>(count, "PointsCount");
    record.CheckIndex(count, 2, QelMAXKnotsCount, "PointsCount");
    std::vector<double> values;
    if (record.IsWriting()) values.assign(knots.GetKnots(), knots.GetKnots() + count);
    record.Fields(values, count, "Knots");
    // This has to precede offsets and limits: it builds the vector that SetIndexOffset changes and
    // from which GetFirst and GetLast take the end knots.
    if (!record.IsWriting()) SetKnots(record, flags, values);
    int offset = knots.GetIndexOffset();
    if (!(flags & kKnotsWithoutOffset)) record.FieldAs<std::int16_t>(offset, "KnotVectorOffset");
    if (!(flags & kWithoutOffset)) ExchangeOffset(record);

    if (!record.IsWriting()) {
      // A node has two numbers for its point and two for its tangent, and two more with second
      // derivatives, so 10 nodes take 40 or 60 numbers. The count is checked before the nodes are
      // allocated.
      record.CheckCount(count, (flags & kWithSeconds ? 6 : 4) * sizeof(double), "Points");
      nodes = QelHermiteNodes(2, count, flags & kWithSeconds);
    }
    record.Fields(nodes.GetValues(QelHermiteNodes::Points), 2 * count, "Points");
    record.Fields(nodes.GetValues(QelHermiteNodes::Tangents), 2 * count, "Tangents");
    if (nodes.IsQuintic()) record.Fields(nodes.GetValues(QelHermiteNodes::Seconds), 2 * count, "SecondDeriv");
    record.FieldUnless(flags & kGreatestLimits, GetFirst(), start, "Start");
    record.FieldUnless(flags & kGreatestLimits, GetLast(), end, "End");
    if (!(flags & kWithoutPeriodicity)) {
      record.Field(periodicity.Continuity, "Continuity");
      if (!record.IsWriting()) periodicity.UnStreamCompact(true, periodicity.Continuity);
    }
    ExchangeExtrapolation(record);
  }

  // At the end, and only as much of it as there is to tell.
  void ExchangeExtrapolation(QelKvoStreamImpl& record) {
    // A reader knows from what is left of the record whether this part and its degree follow; a
    // writer replaces both answers below.
    bool isThere = record.HasMore(2), hasDegree = record.HasMore(4);
    if (record.IsWriting()) {
      hasDegree = knots.GetDegree() != knots.GetOriginalDegree();
      isThere = record.GetVersion() >= kWithExtrapolation &&
                (knots.GetIndexOffset() > 0 || knots.GetRightIndexOffset() != 0 || hasDegree);
    }
    // Without this part, 5 arcs and an index offset of 8 give a right offset of min(5 - 8, 0) =
    // -3, while an index offset of 2 gives 0.
    if (isThere) return QelKvoKnotExtrapolation::ExchangeV1(record, knots, hasDegree);
    // Of arcs that were cut off behind, older records tell nothing: there were so many at least.
    if (!record.IsWriting())
      knots.SetRightIndexOffset(std::min(knots.GetNumberOfArcs() - knots.GetIndexOffset(), 0));
  }
};

// A refused record leaves the curve as it was.
void QelPSplineKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  Record values;
  values.knots.SetTolerance(GetToleranceObject());
  if (record.IsWriting()) {
    values.knots = _knots;
    values.nodes = _nodes;
    GetLimits().GetExtremities(values.start, values.end);
    values.periodicity = _periodicity;
  }
  values.Exchange(record);
  if (record.IsWriting()) return;

  Store({values.knots, std::move(values.nodes)});
  PlaceLimits(values.start, values.end);
  _periodicity = values.periodicity;
  SaveLimitData(record, GetMaxLimits());
}

// Reads the record into a temporary and leaves the curve's own data alone. The limits handed out
// are the greatest ones of the knots, each with its arc, and not the stored start and end.
void QelPSplineKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                               QelListPtrQelIKvoObject& links,
                                                               LimitCompactInfo& limits) {
  if (!stream || links.Size() == 0) return QelKvonull();
  Record values;
  values.Exchange(*stream);
  values.knots.GetMaxExtremities(limits.values[0], limits.arcs[0], limits.values[1], limits.arcs[1]);
}
