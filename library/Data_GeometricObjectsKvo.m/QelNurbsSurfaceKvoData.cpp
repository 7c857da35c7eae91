/*
 * Exchanges the record of a B-spline surface in a full or a compact form. Exchange fills a Record
 * from the surface when writing and an empty one when reading. Both knot vectors go first, because
 * the numbers of poles and weights follow from them; then the options of the stream choose the
 * form, and patches kept by the net stand at the end. A reader checks the limits, builds a new net
 * with its patches and only then changes the surface. The order of the fields is the format, so
 * reader and writer share the same calls.
 */
#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "library/Data_GeometricObjectsKvo.m/QelCompactWeights.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Nurbs/QelNurbsSurfaceKvo.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"
#include "platform/stream/QelNurbsSurfaceCompactor.h"

namespace {

// Stream versions.
constexpr int kWithExtrapolation = 1007, kAlwaysWithExtrapolation = 1010, kWithPeriodicity = 1668,
              kWithPatches = 1710;

// Limits in one direction, each on its arc.
struct Range {
  QelParamData start, end;
};

}  // namespace

// What the record holds, in the order of its full form.
struct QelNurbsSurfaceKvo::Record {
  // Exchange handles these before either form is called; the counts below rest on them.
  QelKnotVector knotsU, knotsV;
  std::vector<double> poles, weights;
  bool isRational;
  Range limitsU, limitsV;
  Scaling scalingU, scalingV;
  Extrapolation extrapolation;
  QelKvoPeriodicityInfo periodicityU, periodicityV;

  void ExchangeFull(QelKvoStreamImpl& record);
  void ExchangeCompact(QelKvoStreamImpl& record);

 private:
  // A pole for each pair of vertices: 4 in U and 5 in V make 20.
  int GetCount() const { return knotsU.GetNumberOfVertices() * knotsV.GetNumberOfVertices(); }
  void ExchangePoles(QelKvoStreamImpl& record);
  void ExchangeWeights(QelKvoStreamImpl& record);
  void ExchangeLimits(QelKvoStreamImpl& record);
};

// Exchanges the poles as plain doubles or, if the option is set, packed by the compactor in a
// block of their own. Reader and writer have to see the same option.
void QelNurbsSurfaceKvo::Record::ExchangePoles(QelKvoStreamImpl& record) {
  const int counts[] = {knotsU.GetNumberOfVertices(), knotsV.GetNumberOfVertices()};
  const bool isPacked = record.GetOptions() & QelOptionPackedPoles;
  if (!record.IsWriting()) {
    // A packed coordinate takes a byte at least.
    record.CheckCount(3LL * counts[0] * counts[1], isPacked ? 1 : sizeof(double), "Vertices");
    // The size is taken only after the check above, which multiplies in 64 bits so that large
    // counts can't overflow there.
    poles.resize(3 * static_cast<std::size_t>(GetCount()));
  }
  if (!isPacked) return record.Fields(poles.data(), 3 * GetCount(), "Vertices");
  // The block has to be closed again after the compactor, in both directions.
  record.OpenBlock();
  if (record.IsWriting()) {
    QelNurbsSurfaceCompactor::StaticStream(&record, 0, poles.data(), nullptr, counts, 0);
  } else {
    QelNurbsSurfaceCompactor::StaticUnstream(&record, 0, poles.data(), nullptr, counts, 0);
  }
  record.CloseBlock();
}

// Does nothing for a surface that isn't rational, so the flag must be known before the call.
void QelNurbsSurfaceKvo::Record::ExchangeWeights(QelKvoStreamImpl& record) {
  if (!isRational) return;
  const int rows = knotsU.GetNumberOfVertices();
  // The option for compact weights counts only in the full form; a compact record keeps its
  // weights as doubles.
  const bool isCompact =
      record.GetOptions() & QelOptionCompactWeights && !(record.GetOptions() & QelOptionCompactNurbs);
  if (isCompact) {
    weights.resize(static_cast<std::size_t>(GetCount()));  // no more than there are poles
    QelExchangeCompactWeights(record, rows, weights);
  } else {
    record.Fields(weights, GetCount(), "Weights");
  }
}

// The full form stores nearly every value, usual or not. With packed poles one byte in front holds
// the rational flag and both extrapolation flags, and the three extrapolation fields further down
// are left out.
void QelNurbsSurfaceKvo::Record::ExchangeFull(QelKvoStreamImpl& record) {
  constexpr unsigned char kRational = 1, kExtrapolU = 2, kExtrapolV = 4;
  const bool isPacked = record.GetOptions() & QelOptionPackedPoles;
  if (isPacked) {
    // A rational surface extrapolated in V alone gives 1 + 4 = 5.
    unsigned char flags = (isRational ? kRational : 0) | (extrapolation.u ? kExtrapolU : 0) |
                          (extrapolation.v ? kExtrapolV : 0);
    record.Field(flags, "RationalExtrap");
    if (!record.IsWriting()) {
      // Has to be set before the weights are reached, which are skipped otherwise.
      isRational = flags & kRational;
      extrapolation.u = flags & kExtrapolU ? 1 : 0;
      extrapolation.v = flags & kExtrapolV ? 1 : 0;
    }
  } else {
    record.FieldAs<std::int16_t>(isRational, "");
  }
  ExchangePoles(record);
  ExchangeWeights(record);
  // Only a reader checks the weights, and only if the switch is on.
  if (!record.IsWriting() && isRational && QelKvoSwitches::Get().CompactRationalWeightsCheck)
    QelCheckCompactWeights(knotsU.GetNumberOfVertices(), weights);

  record.FieldAs<std::int16_t>(limitsU.start.ArcNumber, "StartRankU");
  record.FieldAs<std::int16_t>(limitsU.end.ArcNumber, "EndRankU");
  record.FieldAs<std::int16_t>(limitsV.start.ArcNumber, "StartRankV");
  record.FieldAs<std::int16_t>(limitsV.end.ArcNumber, "EndRankV");
  record.Field(limitsU.start.LocalValue, "StartU");
  record.Field(limitsU.end.LocalValue, "EndU");
  record.Field(limitsV.start.LocalValue, "StartV");
  record.Field(limitsV.end.LocalValue, "EndV");
  record.Field(scalingU.coefficient, "CoeffU");
  record.Field(scalingU.shift, "ShiftU");
  record.Field(scalingV.coefficient, "CoeffV");
  record.Field(scalingV.shift, "ShiftV");
  // The packed form has told U and V in its first byte; it doesn't hold the type.
  if (!isPacked) {
    record.Field(extrapolation.u, "ExtrapolU");
    record.Field(extrapolation.v, "ExtrapolV");
    record.Field(extrapolation.type, "ExtrapolType");
  }
  record.Fields(extrapolation.alpha, 4, "Alpha");
  record.Fields(extrapolation.beta, 4, "Beta");
  // Exchanges the extrapolation behind one direction. From version 1010 on it is always stored,
  // from 1007 to 1009 only if the index offset isn't 0. Where it isn't stored, the offset is
  // worked out.
  const auto exchangeOffset = [&](QelKnotVector& knots, const char* right, const char* isModified,
                                  const char* original) {
    int offset = knots.GetRightIndexOffset(), degree = knots.GetOriginalDegree();
    bool isDegreeModified = degree != knots.GetDegree();
    if (record.GetVersion() >= kAlwaysWithExtrapolation ||
        (record.GetVersion() >= kWithExtrapolation && knots.GetIndexOffset() != 0)) {
      record.FieldAs<std::int16_t>(offset, right);
      record.Field(isDegreeModified, isModified);
      // The original degree follows only if it differs from the present one.
      if (isDegreeModified) record.FieldAs<std::int16_t>(degree, original);
    } else {
      // Older versions extrapolated by two arcs behind whenever they did so in front.
      constexpr int kUsual = 2;
      const bool isExtrapolated = record.GetVersion() < kWithExtrapolation && knots.GetIndexOffset() != 0;
      // At version 1006 with an index offset of 2, 6 arcs give 2, since 2 + 2 < 6, while 4 arcs
      // give 0. Versions 1007 to 1009 come here with an index offset of 0 and get 0.
      offset = isExtrapolated && knots.GetIndexOffset() + kUsual < knots.GetNumberOfArcs() ? kUsual : 0;
    }
    if (record.IsWriting()) return;
    knots.SetRightIndexOffset(offset);
    knots.SetOriginalDegree(isDegreeModified ? degree : knots.GetDegree());
  };
  exchangeOffset(knotsU, "RightIndexOffsetU", "IsDegreeModifiedU", "OriginalDegreeU");
  exchangeOffset(knotsV, "RightIndexOffsetV", "IsDegreeModifiedV", "OriginalDegreeV");
  // Nothing may follow the periodicities in this form, since older versions end here.
  if (record.GetVersion() < kWithPeriodicity) return;
  record.Field(periodicityU, "PeriodicityU");
  record.Field(periodicityV, "PeriodicityV");
}

// The compact form holds the poles, a mask of 16 bits, the fields that the mask doesn't declare
// usual, and the weights. Reader and writer go through the same conditions on the mask, so a field
// has to be left out by the same bit on both sides.
void QelNurbsSurfaceKvo::Record::ExchangeCompact(QelKvoStreamImpl& record) {
  enum : std::uint16_t {
    kIsRational = 0x1,
    kIsExtrapol = 0x2,
    // What is usual and left out.
    kRightOffsets = 0x4,
    kDegrees = 0x8,
    kStartRanks = 0x10,
    kEndRankU = 0x20,
    kEndRankV = 0x40,
    kStarts = 0x80,
    kCoefficients = 0x400,
    kShifts = 0x800,
    kPeriodicityU = 0x1000,
    kPeriodicityV = 0x2000,
    // Of Alpha and Beta: 0 and 2 are the same, 1 and 3 too, or everything is 0.
    kEqualEven = 0x4000,
    kEqualPairs = 0x8000,
    // Both bits together, so the cases must be compared as a whole: testing kEqualEven alone would
    // also hit this one.
    kNoFactors = 0xC000
  };
  ExchangePoles(record);

  // The knots give these through getters only, so copies are exchanged and a reader sets them back
  // further down.
  int rightU = knotsU.GetRightIndexOffset(), rightV = knotsV.GetRightIndexOffset();
  int degreeU = knotsU.GetOriginalDegree(), degreeV = knotsV.GetOriginalDegree();
  double *const alpha = extrapolation.alpha, *const beta = extrapolation.beta;
  const auto isZero = [](double value) { return value == 0; };
  const bool hasEqualEven = alpha[0] == alpha[2] && beta[0] == beta[2];
  const auto bit = [](bool isSet, std::uint16_t mask) { return isSet ? mask : 0; };
  // The first two bits carry a value, the others say that something is usual. A bit shared by U
  // and V needs both: if U starts at 0 and V at 1, both starts are stored. A surface with one arc
  // each way and nothing unusual gets 0xFCFC, and only EndU and EndV follow. A reader computes a
  // mask too, but the stored one replaces it.
  unsigned mask = bit(isRational, kIsRational) | bit(extrapolation.u && extrapolation.v, kIsExtrapol) |
                  bit(rightU == 0 && rightV == 0, kRightOffsets) |
                  bit(degreeU == knotsU.GetDegree() && degreeV == knotsV.GetDegree(), kDegrees) |
                  bit(limitsU.start.ArcNumber == 1 && limitsV.start.ArcNumber == 1, kStartRanks) |
                  bit(limitsU.end.ArcNumber == 1, kEndRankU) | bit(limitsV.end.ArcNumber == 1, kEndRankV) |
                  bit(limitsU.start.LocalValue == 0 && limitsV.start.LocalValue == 0, kStarts) |
                  bit(scalingU.coefficient == 1 && scalingV.coefficient == 1, kCoefficients) |
                  bit(scalingU.shift == 0 && scalingV.shift == 0, kShifts) |
                  bit(!periodicityU.IsPresent(), kPeriodicityU) |
                  bit(!periodicityV.IsPresent(), kPeriodicityV);
  // Tested first, because zeros would also pass as equal pairs and be stored for nothing.
  if (std::all_of(alpha, alpha + 4, isZero) && std::all_of(beta, beta + 4, isZero)) {
    mask |= kNoFactors;
  } else if (hasEqualEven) {
    mask |= alpha[1] == alpha[3] && beta[1] == beta[3] ? kEqualPairs : kEqualEven;
  }
  record.FieldAs<std::uint16_t>(mask, "InfoCompact");

  // Stores the value unless its bit is set. A reader then puts in the usual value; a writer has it
  // already.
  const auto exchange = [&](unsigned known, int usual, int& value, const char* label) {
    if (!(mask & known)) return record.FieldAs<std::int16_t>(value, label);
    if (!record.IsWriting()) value = usual;
  };
  exchange(kRightOffsets, 0, rightU, "RightIndexOffsetU");
  exchange(kRightOffsets, 0, rightV, "RightIndexOffsetV");
  // Usual is the present degree, which means that the extrapolation didn't change it.
  exchange(kDegrees, knotsU.GetDegree(), degreeU, "OriginalDegreeU");
  exchange(kDegrees, knotsV.GetDegree(), degreeV, "OriginalDegreeV");
  exchange(kStartRanks, 1, limitsU.start.ArcNumber, "StartRankU");
  exchange(kStartRanks, 1, limitsV.start.ArcNumber, "StartRankV");
  exchange(kEndRankU, 1, limitsU.end.ArcNumber, "EndRankU");
  exchange(kEndRankV, 1, limitsV.end.ArcNumber, "EndRankV");
  record.FieldUnless(mask & kStarts, 0, limitsU.start.LocalValue, "StartU");
  record.FieldUnless(mask & kStarts, 0, limitsV.start.LocalValue, "StartV");
  record.Field(limitsU.end.LocalValue, "EndU");
  record.Field(limitsV.end.LocalValue, "EndV");
  record.FieldUnless(mask & kCoefficients, 1, scalingU.coefficient, "CoeffU");
  record.FieldUnless(mask & kCoefficients, 1, scalingV.coefficient, "CoeffV");
  record.FieldUnless(mask & kShifts, 0, scalingU.shift, "ShiftU");
  record.FieldUnless(mask & kShifts, 0, scalingV.shift, "ShiftV");
  // The mask tells whether there is a periodicity, this number only its continuity. A reader needs
  // both to restore it.
  int continuityU = periodicityU.Continuity, continuityV = periodicityV.Continuity;
  exchange(kPeriodicityU, 0, continuityU, "Continuity");
  exchange(kPeriodicityV, 0, continuityV, "Continuity");
  const unsigned factors = mask & kNoFactors;
  // For kEqualEven the first value is left out and three are stored: 5, 1, 5, 2 becomes 1, 5, 2.
  // For kEqualPairs the first two are enough, for kNoFactors none is stored, otherwise all four.
  const int first = factors == kEqualEven ? 1 : 0;
  const int count = factors == kNoFactors ? 0 : factors == kEqualPairs ? 2 : 4 - first;
  record.Fields(alpha + first, count, "Alpha");
  record.Fields(beta + first, count, "Beta");
  if (!record.IsWriting()) {
    // Must come before the weights at the end, which ask for it.
    isRational = mask & kIsRational;
    extrapolation.u = extrapolation.v = mask & kIsExtrapol ? 1 : 0;
    knotsU.SetRightIndexOffset(rightU);
    knotsV.SetRightIndexOffset(rightV);
    knotsU.SetOriginalDegree(degreeU);
    knotsV.SetOriginalDegree(degreeV);
    periodicityU.UnStreamCompact(!(mask & kPeriodicityU), continuityU);
    periodicityV.UnStreamCompact(!(mask & kPeriodicityV), continuityV);
    for (double* const values : {alpha, beta}) {
      // Doubles the stored pair: 3, 4 becomes 3, 4, 3, 4.
      if (factors == kEqualPairs) std::copy_n(values, 2, values + 2);
      // Brings back the first value from the third, as in 1, 5, 2, which stands at places 1 to 3.
      if (factors == kEqualEven) values[0] = values[2];
    }
  }
  ExchangeWeights(record);
}

// Exchanges one patch. The checks run in both directions, so a patch with a bad degree, length or
// weight range is refused when writing too.
void QelNurbsPatch::Exchange(QelKvoStreamImpl& record) {
  for (int* const degree : {&_form.degreeU, &_form.degreeV}) {
    record.FieldAs<std::int16_t>(*degree, "Degree");
    // Checked at once, before the rest of the patch is exchanged.
    record.CheckIndex(*degree, 1, QelKnotVector::kMaxDegree, "Degree");
  }
  for (double* const length : {&_form.lengthU, &_form.lengthV}) {
    record.Field(*length, "Length");
    // Refuses 0, negative lengths and NaN.
    if (!(*length > 0)) record.ThrowBadValue("Length");
  }
  for (QelMathVector* const point : {&_form.origin, &_low, &_high}) record.Field(*point, "Point");
  double weights[] = {_weights.GetLow(), _weights.GetHigh()};
  record.Fields(weights, 2, "Weights");
  // The bounds may be equal but not in the wrong order.
  if (!(weights[0] <= weights[1])) record.ThrowBadValue("Weights");
  _weights = QelMathInterval(weights[0], weights[1]);
  // Four doubles each, so a count of 16 means 64 numbers.
  record.Fields(_values, 4 * static_cast<int>(GetCount()), "Values");
}

namespace {

// Without its patches an extrapolated surface would come back with other last digits. They stand behind all
// else, and only where there are any.
void ExchangeKeptPatches(QelKvoStreamImpl& record, QelNurbsNet& net) {
  // Filled when writing; a reader takes only the number and the places from the record.
  std::vector<int> places = net.GetKeptPatches();
  int count = static_cast<int>(places.size());
  if (record.GetVersion() < kWithPatches ||
      (record.IsWriting() ? count == 0 : !record.HasMore(sizeof(count))))
    return;
  // One patch for each pair of arcs: 4 by 3 arcs have the places 0 to 11. A writer leaves the
  // count out if it is 0, so a stored 0 is refused.
  const int patches = net.GetKnotsU().GetNumberOfArcs() * net.GetKnotsV().GetNumberOfArcs();
  record.Field(count, "PatchesCount");
  record.CheckIndex(count, 1, patches, "PatchesCount");
  for (int k = 0; k < count; ++k) {
    int place = record.IsWriting() ? places[static_cast<std::size_t>(k)] : 0;
    record.Field(place, "Patch");
    record.CheckIndex(place, 0, patches - 1, "Patch");
    // When reading, this only supplies an object whose values are then replaced.
    QelNurbsPatch patch = net.GetPatch(place);
    patch.Exchange(record);
    // Kept only after the place and the patch have passed their checks.
    if (!record.IsWriting()) net.KeepPatch(place, patch);
  }
}

}  // namespace

// An extrapolation on one of the four sides makes versions before 1007 inexact, though still
// possible.
int QelNurbsSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  bool isExtrapolated = false;
  for (const int side : {QelSurfaceStartU, QelSurfaceEndU, QelSurfaceStartV, QelSurfaceEndV})
    isExtrapolated |= IsExtrapolated(side);
  exact = !isExtrapolated || version >= kWithExtrapolation;
  return 1;
}

// A refused record leaves the surface as it was.
void QelNurbsSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  Record values{QelKnotVector(1), QelKnotVector(1), {}, {}, false, {}, {}, {}, {}, {}, {}, {}};
  if (record.IsWriting()) {
    // The record holds limits as an arc and a position on it, so the global ones are split here.
    // The reader turns them back in getLimits.
    const auto [u0, v0, u1, v1] = GetLimits().GetExtremities();
    Range limitsU, limitsV;
    _reference.ComputeLocalPositions(u0, limitsU.start, v0, limitsV.start);
    _reference.ComputeLocalPositions(u1, limitsU.end, v1, limitsV.end);
    values = {_net.GetKnotsU(), _net.GetKnotsV(), _net.GetPoles(), _net.GetWeights(),
              IsRational(),     limitsU,          limitsV,         _scalingU,
              _scalingV,        _extrapolation,   _periodicityU,   _periodicityV};
  }
  // Both forms derive their counts from the knots, so these are exchanged and checked before
  // either is called.
  record.Field(values.knotsU, "KnotVectorU");
  record.Field(values.knotsV, "KnotVectorV");
  for (const QelKnotVector* const knots : {&values.knotsU, &values.knotsV})
    record.CheckIndex(knots->GetNumberOfArcs(), 1, QelKnotVector::kMaxKnots, "KnotVector");
  // Reader and writer must agree on this option, as the two forms share neither order nor fields.
  record.GetOptions() & QelOptionCompactNurbs ? values.ExchangeCompact(record) : values.ExchangeFull(record);
  if (record.IsWriting()) return ExchangeKeptPatches(record, _net);

  // Checks one direction and gives its limits as global parameters. Offsets, degree and arc
  // numbers are tested before the positions are computed from them.
  const auto getLimits = [&](const QelKnotVector& knots, const Range& limits, const char* label) {
    const int offset = knots.GetIndexOffset(), arcs = knots.GetNumberOfArcs();
    // A cut can leave nothing but patches that an extrapolation added behind.
    record.CheckIndex(knots.GetRightIndexOffset(), INT16_MIN, arcs - std::min(offset, 0), label);
    // An extrapolation may have raised the degree but not lowered it.
    record.CheckIndex(knots.GetOriginalDegree(), 1, knots.GetDegree(), label);
    for (const int arc : {limits.start.ArcNumber, limits.end.ArcNumber})
      if (!knots.IsPeriodic()) record.CheckIndex(arc, 1 - offset, arcs - offset, label);
    // With 5 arcs and an offset of 1, numbers from 0 to 4 get this far; periodic knots aren't held
    // to that.
    const double start = knots.ComputeGlobalParam(limits.start), end = knots.ComputeGlobalParam(limits.end);
    const double first = knots.GetKnots()[0], last = knots.GetKnots()[arcs];
    const double margin = GetToleranceObject().Margin(first, last);
    // The limits may pass the outer knots, or each other, by no more than the margin. NaN fails
    // the test as well.
    if (!(start >= first - margin && end >= start - margin && end <= last + margin))
      record.ThrowBadValue(label);
    return std::array{start, end};
  };
  const auto [u0, u1] = getLimits(values.knotsU, values.limitsU, "LimitsU");
  const auto [v0, v1] = getLimits(values.knotsV, values.limitsV, "LimitsV");
  // Takes the poles and weights out of the record's values, which must not be used for them
  // afterwards.
  QelNurbsNet net(values.knotsU, values.knotsV, std::move(values.poles), std::move(values.weights));
  // Read into the new net while the surface still has its old one, because a bad patch can still
  // refuse the record.
  ExchangeKeptPatches(record, net);
  // From here on the surface changes, after the last value has been read and checked.
  _net = std::move(net);
  _scalingU = values.scalingU;
  _scalingV = values.scalingV;
  _extrapolation = values.extrapolation;
  // The two extrapolation flags read from the record survive only with _HistoricalBinary set or an
  // incremental stream state of 2.
  if (!QelRootSharedDataKvo::_HistoricalBinary && QelKvoDebug::IsIncrementalStreamActivated() != 2)
    _extrapolation.u = _extrapolation.v = 0;
  _periodicityU = values.periodicityU;
  _periodicityV = values.periodicityV;
  // Comes last, when the new net and scalings are in place. The order is both starts, then both
  // ends.
  StoreLimits(u0, v0, u1, v1);
}
