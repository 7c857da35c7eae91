// What the records of B-spline curves have in common.
#include <vector>

#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsArcs.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithExtrapolation = 1007, kWithPeriodicity = 1668;  // stream versions

// What the first byte of a compact record tells, so that the value need not be stored.
enum Flag : unsigned {
  kRational = 0x01,
  kStartsOnFirstArc = 0x02,  // the one with number 1
  kEndsOnFirstArc = 0x04,
  kStartsAtZero = 0x08,
  kKeepsKnots = 0x10,  // coefficient 1 and shift 0
  kExtrapolated = 0x20,
  kDegreeModified = 0x40,
  kPeriodicity = 0x80,
};

}  // namespace

// A curve extrapolated at either end can still be written before version 1007, only not exactly.
template <class Base, int Dimension>
int QelNurbsArcs<Base, Dimension>::_IsStreamable(int version, unsigned char& exact) const {
  const bool isExtrapolated = IsExtrapolated(QelCurveStart) || IsExtrapolated(QelCurveEnd);
  exact = !isExtrapolated || version >= kWithExtrapolation;
  return 1;
}

// The values as they stand in a record.
template <class Base, int Dimension>
struct QelNurbsArcs<Base, Dimension>::Record {
  QelKnotVector knots{1};
  bool isRational = false;
  std::vector<double> poles, weights;
  QelParamData start, end;
  double coefficient = 1, shift = 0;
  QelKvoPeriodicityInfo periodicity;

  // Needs the knots and the rational flag beforehand: the knots give the number of vertices. In
  // 3D, 7 vertices make 21 coordinates, and 7 weights if the curve is rational.
  void ExchangePoles(QelKvoStreamImpl& record) {
    const int count = knots.GetNumberOfVertices();
    record.Fields(poles, Dimension * count, "Vertices");
    if (isRational) record.Fields(weights, count, "Weights");
  }

  // The two full forms differ only in whether the knot vector or the rational flag comes first.
  // Both stand before the poles, which depend on them.
  void ExchangeFull(QelKvoStreamImpl& record, bool knotsFirst) {
    if (knotsFirst) record.Field(knots, "KnotVector");
    record.FieldAs<std::int16_t>(isRational, "IsRational");
    if (!knotsFirst) record.Field(knots, "KnotVector");
    ExchangePoles(record);
    record.FieldAs<std::int16_t>(start.ArcNumber, "StartRank");
    record.FieldAs<std::int16_t>(end.ArcNumber, "EndRank");
    record.Field(start.LocalValue, "Start");
    record.Field(end.LocalValue, "End");
    record.Field(coefficient, "Coefficient");
    record.Field(shift, "Shift");
    if (record.GetVersion() >= kWithExtrapolation) QelKvoKnotExtrapolation::Exchange(record, knots);
    if (record.GetVersion() >= kWithPeriodicity) record.Field(periodicity, "Periodicity");
  }

  // A flag is set where its value can be left out or where an optional part follows. The local end
  // value has no flag and is always stored.
  unsigned FindFlags() const {
    unsigned flags = 0;
    if (isRational) flags |= kRational;
    if (start.ArcNumber == 1) flags |= kStartsOnFirstArc;
    if (end.ArcNumber == 1) flags |= kEndsOnFirstArc;
    if (start.LocalValue == 0) flags |= kStartsAtZero;
    if (coefficient == 1 && shift == 0) flags |= kKeepsKnots;
    if (knots.GetIndexOffset() > 0 || knots.GetRightIndexOffset() > 0) {
      flags |= kExtrapolated;
      // Asked only for an extrapolated curve, because the degree flag is used nowhere but in the
      // extrapolation part.
      if (knots.GetDegree() != knots.GetOriginalDegree()) flags |= kDegreeModified;
    }
    if (periodicity.IsPresent()) flags |= kPeriodicity;
    return flags;
  }

  // The flags come first, as they decide which fields follow. A curve that isn't rational, has one
  // arc, starts at 0 and keeps its knots gets 0x02 + 0x04 + 0x08 + 0x10 = 0x1E; then only the end,
  // the knots and the poles follow.
  void ExchangeCompact(QelKvoStreamImpl& record) {
    unsigned flags = record.IsWriting() ? FindFlags() : 0;
    record.FieldAs<unsigned char>(flags, "CompactInfo");
    isRational = flags & kRational;
    // A set flag replaces the number by 1. Otherwise the number stays as it is and is exchanged
    // below.
    start.ArcNumber = flags & kStartsOnFirstArc ? 1 : start.ArcNumber;
    end.ArcNumber = flags & kEndsOnFirstArc ? 1 : end.ArcNumber;
    if (!(flags & kStartsOnFirstArc)) record.FieldAs<std::int16_t>(start.ArcNumber, "StartRank");
    if (!(flags & kEndsOnFirstArc)) record.FieldAs<std::int16_t>(end.ArcNumber, "EndRank");
    record.FieldUnless(flags & kStartsAtZero, 0, start.LocalValue, "Start");
    record.Field(end.LocalValue, "End");
    record.FieldUnless(flags & kKeepsKnots, 1, coefficient, "Coefficient");
    record.FieldUnless(flags & kKeepsKnots, 0, shift, "Shift");
    // Must come before the poles, whose number it gives.
    record.Field(knots, "KnotVector");
    ExchangePoles(record);
    if (flags & kExtrapolated) QelKvoKnotExtrapolation::ExchangeV1(record, knots, flags & kDegreeModified);
    if (flags & kPeriodicity) record.Field(periodicity, "Periodicity");
  }
};

// Works on a Record of its own in both directions. A writer fills it from the curve, a reader
// checks it and hands it to Store, so the curve isn't touched before the checks are done.
template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::ExchangeNurbs(QelKvoStreamImpl& record, RecordForm form) {
  Record values;
  values.knots.SetTolerance(this->GetToleranceObject());
  if (record.IsWriting()) {
    const int count = _poles.GetCount();
    values.knots = _knots;
    values.isRational = IsRational();
    values.poles.assign(_poles.GetPoles(), _poles.GetPoles() + Dimension * count);
    if (IsRational()) values.weights.assign(_poles.GetWeights(), _poles.GetWeights() + count);
    values.start = _start;
    values.end = _end;
    values.coefficient = _coefficient;
    values.shift = _shift;
    values.periodicity = _periodicity;
  }
  form == RecordForm::Compact ? values.ExchangeCompact(record)
                              : values.ExchangeFull(record, form == RecordForm::KnotsFirst);
  if (record.IsWriting()) return;

  QelKnotVector& knots = values.knots;
  const int arcs = knots.GetNumberOfArcs(), offset = knots.GetIndexOffset();
  // The upper bound is the number itself, so this only demands at least one arc.
  record.CheckIndex(arcs, 1, arcs, "KnotVector");
  if (!knots.IsPeriodic()) {
    // Arcs are numbered from 1 behind those added in front. With 6 arcs and an offset of 2, the
    // numbers run from -1 to 4. A periodic curve isn't held to this range.
    record.CheckIndex(values.start.ArcNumber, 1 - offset, arcs - offset, "StartRank");
    record.CheckIndex(values.end.ArcNumber, 1 - offset, arcs - offset, "EndRank");
  }
  // Such a record tells nothing about an extrapolation, so the knots are set to have none behind
  // and their own degree as the original one.
  if (record.GetVersion() < kWithExtrapolation) {
    knots.SetRightIndexOffset(0);
    knots.SetOriginalDegree(knots.GetDegree());
  }
  Store({.knots = knots,
         .poles = {knots, values.poles.data(), values.isRational ? values.weights.data() : nullptr},
         .start = values.start,
         .end = values.end,
         .coefficient = values.coefficient,
         .shift = values.shift,
         .periodicity = values.periodicity});
}

// The templates are defined in this source file, so the space curve and the curve on a surface
// need their instances here.
template int QelNurbsArcs<QelCurveKvo, 3>::_IsStreamable(int, unsigned char&) const;
template int QelNurbsArcs<QelPCurveKvo, 2>::_IsStreamable(int, unsigned char&) const;
template void QelNurbsArcs<QelCurveKvo, 3>::ExchangeNurbs(QelKvoStreamImpl&, RecordForm);
template void QelNurbsArcs<QelPCurveKvo, 2>::ExchangeNurbs(QelKvoStreamImpl&, RecordForm);
