/*
 * Streams a point as a list of curves with its place on each. The links to the curves come first,
 * then the places, either in full or in a compact form where KnownEnds replaces a place at an end
 * by a code. The reader rebuilds such a place from the curve itself, so writer and reader have to
 * find the same ends. The work is done on a copy of the list, which ReplaceAll takes over once the
 * record has been accepted.
 */
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/PointKvo.m/Points/QelCarryParam.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithoutCount = 1012, kWithSoundArcs = 1708;  // stream versions

// Compact records leave out a place at an end of its curve, where every reader finds it again.
enum End : unsigned { kBetween, kAtStart, kAtEnd };

// The sign is compared too, because -0.0 == 0.0 holds: a place at -0.0 would otherwise come back
// as 0.0.
bool AreIdentical(const QelCrvParam& a, const QelCrvParam& b) {
  return a == b && std::signbit(a.GetLocalParam()) == std::signbit(b.GetLocalParam());
}

struct KnownEnds {
  explicit KnownEnds(const QelCurve* curve)
      : implementation(static_cast<const QelCurveBaseKvo*>(QelKvoObject::GetImplKvo(curve))) {
    if (!implementation) return;
    constexpr int kPLine = 150, kPCircle = 151, kPSpline = 160, kIntCurve = 191, kMergedCurve = 193;
    const int type = implementation->GetType();
    hasOneArc = type == kPLine || type == kPCircle;
    hasEnds = hasOneArc || type == kPSpline || (type >= kIntCurve && type <= kMergedCurve);
    if (!hasEnds) return;  // places on other curves are compared with arc 0
    double local;
    int arc;
    implementation->GetStartLocalParam(local, arc);
    start = {local, arc, nullptr};
    implementation->GetEndLocalParam(local, arc);
    end = {local, arc, nullptr};
  }

  // The start is tested first. On curves without known ends, start and end are both local 0 on arc
  // 0, so a place there counts as the start.
  unsigned Find(const QelCrvParam& place) const {
    if (!implementation) return kBetween;
    return AreIdentical(place, start) ? kAtStart : AreIdentical(place, end) ? kAtEnd : kBetween;
  }

  // A place at an end adds nothing to the record. Between the ends, a line or circle stores the
  // local value alone, and the reader puts it on arc 1: 2.5 comes back as 2.5 on arc 1.
  void Exchange(QelKvoStreamImpl& record, unsigned where, QelCrvParam& place) const {
    if (where == kBetween && !hasOneArc) return record.Field(place, "PartNumber");
    double local = place.GetLocalParam();
    if (where == kBetween) record.Field(local, "LocalParam");
    if (record.IsWriting()) return;
    place = where == kAtStart ? start : where == kAtEnd ? end : QelCrvParam(local, 1, nullptr);
  }

  // Former versions wrote arcs that their curves don't have.
  bool IsOnCurve(const QelCrvParam& place) const {
    if (!implementation || hasEnds) return true;
    const double local = place.GetLocalParam();
    const int arc = place.GetArcNumber();
    if (const QelKnotVector* const knots = implementation->GetKnotVector()) {
      // Arc numbers begin at 1 and are shifted by the offset. With knots 0, 2, 5, 9 and offset 1,
      // arc 1 has index 2 and length 5 - 2 = 3, so local values from -1 to 4 pass.
      const int index = arc + knots->GetIndexOffset();
      if (index < 1 || index >= knots->GetNumberOfKnots()) return false;
      return local >= -1 && local <= knots->GetKnots()[index] - knots->GetKnots()[index - 1] + 1;
    }
    double low, high;
    int arcLow, arcHigh;
    implementation->GetMaxLimits().GetLocalExtremities(low, high, arcLow, arcHigh);
    return arc >= arcLow && arc <= arcHigh && local >= low - 1 && local <= high + 1;
  }

  const QelCurveBaseKvo* implementation;
  QelCrvParam start{0.0, 0, nullptr}, end{0.0, 0, nullptr};
  bool hasEnds = false, hasOneArc = false;
};

}  // namespace

void QelPointOnEdgeCurveKvo::Exchange(QelKvoStreamImpl& record) {
  Specs specs = _specs;
  auto count = static_cast<std::uint32_t>(record.IsWriting() ? static_cast<int>(specs.size())
                                                             : record.GetRemainingLinks());
  const auto links = count;
  if (record.GetVersion() < kWithoutCount || !(record.GetOptions() & QelOptionWithoutSpecCount))
    record.Field(count, "SpecCount");
  // The count is unsigned, so a stored -1 becomes a huge number and is refused here as well. Zero
  // is refused because the first spec is used below without a test.
  if (count > links || count == 0) RefuseRecord("SpecCount");
  specs.resize(count);
  for (Spec& spec : specs) record.PlainLink(spec.curve, "Curve");

  if (!(record.GetOptions() & QelOptionCompactSpecs)) {
    for (Spec& spec : specs) record.Field(spec.place, "PartNumber");
  } else {
    // The first three share a byte, with two bits for each. The first one can also be that of the second one.
    constexpr unsigned kSameAsNext = 0x80;
    constexpr std::size_t kShared = 3;
    std::vector<KnownEnds> ends;
    for (const Spec& spec : specs) ends.emplace_back(spec.curve);
    // The shifts are 4, 2 and 0. A first place at the start, a second between and a third at the
    // end give 2 << 4 | 0 << 2 | 1 = 0x21.
    const auto shiftOf = [](std::size_t i) { return 4 - 2 * i; };
    const auto bitsOf = [](unsigned where) { return where == kAtStart ? 2u : where == kAtEnd ? 1u : 0u; };

    unsigned info = 0;
    if (record.IsWriting()) {
      if (count > 1 && AreIdentical(specs[0].place, specs[1].place)) info = kSameAsNext;
      for (std::size_t i = info ? 1 : 0; i < std::min<std::size_t>(count, kShared); ++i)
        info |= bitsOf(ends[i].Find(specs[i].place)) << shiftOf(i);
    }
    record.FieldAs<unsigned char>(info, "InfoSpecs");
    const bool isSame = (info & kSameAsNext) != 0;
    if (isSame && count < 2) RefuseRecord("InfoSpecs");
    for (std::size_t i = isSame ? 1 : 0; i < count; ++i) {
      unsigned where = kBetween;
      if (i < kShared) {
        const unsigned bits = info >> shiftOf(i);
        where = bits & 2 ? kAtStart : bits & 1 ? kAtEnd : kBetween;
      } else {
        // From the fourth spec on, each has a byte with the End value itself: 1 for the start and
        // 2 for the end, the reverse of the shared bits.
        if (record.IsWriting()) where = ends[i].Find(specs[i].place);
        record.FieldAs<unsigned char>(where, "InfoLimit");
        record.CheckIndex(where, kBetween, kAtEnd, "InfoLimit");
      }
      ends[i].Exchange(record, where, specs[i].place);
      const bool isDoubtful = i >= kShared && where == kBetween && record.GetVersion() < kWithSoundArcs;
      if (record.IsWriting() || !isDoubtful || ends[i].IsOnCurve(specs[i].place)) continue;
      // The place follows from that on the edge curve.
      QelPrintFixed("DetectCorruptPOECData \n");
      // Only marked here and erased after the loop, since specs[i] and ends[i] have to keep the
      // same index.
      specs[i].curve = nullptr;
    }
    if (isSame) specs[0].place = specs[1].place;
  }
  if (record.IsWriting()) return;

  // Tested before the erasure, which could move another spec to the front.
  if (!QelEdgeCurveRefKvo::Of(specs.front().curve)) RefuseRecord("EdgeCurve");
  std::erase_if(specs, [](const Spec& spec) { return !spec.curve; });
  ReplaceAll(std::move(specs));
}
