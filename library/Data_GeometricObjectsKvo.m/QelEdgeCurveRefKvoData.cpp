/*
 * Streams an edge curve from version 1002 on: its reference curve, a table of maps, two limits, a
 * gap and the sharpness entries. The same Exchange methods of Record serve reading and writing, so
 * the order of their calls is the format. QelEdgeCurveRefKvo::Exchange fills a Record, runs it
 * and, after reading, stores the results in the members. A compact record carries flags for values
 * it leaves out, which the reader takes from defaults or from the reference curve. The limits
 * alone are obtained by reading a whole temporary edge curve.
 */
#include <bit>
#include <cstdint>
#include <utility>

#include "library/Data_GeometricObjectsKvo.m/QelSaveLimitData.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kWithTable = 1002, kWithSharpness = 1003, kWithKnownCount = 1012;  // stream versions
constexpr int kMostMaps = 65534;

// What the first byte of a compact record tells, so that the value need not be stored.
enum Flag : unsigned { kWithoutGap = 1, kWithoutSharpness = 2, kOneCurve = 4, kOneMap = 8 };

// What the count of maps tells besides: the limits are those of the reference curve.
enum LimitsFlag : unsigned { kStart = 1, kEnd = 2 };

// Compares the bits, so -0.0 differs from 0.0 and is stored rather than replaced by the known
// value.
bool AreIdentical(double a, double b) {
  return std::bit_cast<std::uint64_t>(a) == std::bit_cast<std::uint64_t>(b);
}

// Writer and reader both call this, and a limit left out of the record is restored from the
// result. Curves of other types give 0 and 0, so their limits are left out when they happen to be
// 0.
std::pair<double, double> KnownLimits(const QelCurve* reference) {
  for (const QelGeometricType type :
       {QelPLine::TypeCode, QelPCircle::TypeCode, QelPSpline::TypeCode, QelEdgeCurve::TypeCode}) {
    if (!reference->IsATypeOf(type)) continue;
    const auto [start, end] = reference->GetLimits().GetExtremities();
    return {start, end};
  }
  return {0.0, 0.0};
}

}  // namespace

// One map that can't be streamed makes the result 0. A map that can be streamed, but not exactly,
// leaves the result at 1 and clears exact.
int QelEdgeCurveRefKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  if (version < kWithTable) return HasOldRecord(exact);
  for (const auto& map : GetMaps()) {
    unsigned char isExact = 1;
    if (map->IsStreamable(version, isExact) != 1) return exact = 0;
    if (isExact != 1) exact = 0;
  }
  return 1;
}

// The definition on its way. Its links are the reference curve, the curves of the table, and two p-curves for
// each entry of the sharpness.
struct QelEdgeCurveRefKvo::Record {
  const QelEdgeCurveRefKvo& edge;  // for errors
  QelKvoStreamImpl& stream;
  QelCurve* reference;
  Maps maps;
  double start, end, gap;
  std::vector<QelSharpnessKvoData> sharpness;

  // Initializers run in the order of declaration, so maps must stay above count and isAlone. When
  // reading, maps is empty, count is 0 and front() isn't called.
  std::uint32_t count = static_cast<std::uint32_t>(maps.size());
  bool isAlone = count == 1 && !maps.front()->GetCurve();  // the reference curve has one map, without a curve
  unsigned flags = 0, limitsFlags = 0;

  bool IsCompact() const { return stream.GetOptions() & QelOptionCompactEdges; }

  // The reference curve comes first because the known limits and the maps need it, and the flags
  // come before the count, which they can replace. Without the compact option flags stays 0, and
  // so no value is left out on its account.
  void Exchange() {
    stream.PlainLink(reference, "");
    if (!reference) edge.RefuseRecord("Curve");
    if (IsCompact()) ExchangeFlags();
    const auto [knownStart, knownEnd] = KnownLimits(reference);
    ExchangeCount(knownStart, knownEnd);
    for (std::uint32_t i = 0; i < count; ++i) ExchangeMap(i);
    stream.FieldUnless(limitsFlags & kStart, knownStart, start, "LowLimit");
    stream.FieldUnless(limitsFlags & kEnd, knownEnd, end, "HighLimit");
    stream.FieldUnless(flags & kWithoutGap, 0.0, gap, "DataMaxGap");
    if (stream.GetVersion() >= kWithSharpness) ExchangeSharpness();
  }

  void ExchangeFlags() {
    if (AreIdentical(gap, 0.0)) flags |= kWithoutGap;
    if (sharpness.empty()) flags |= kWithoutSharpness;
    if (isAlone) flags |= kOneCurve;
    if (count == 1) flags |= kOneMap;
    stream.FieldAs<unsigned char>(flags, "MonoCurve");
  }

  void ExchangeCount(double knownStart, double knownEnd) {
    if (stream.GetOptions() & QelOptionKnownLimits) {
      if (AreIdentical(start, knownStart)) limitsFlags |= kStart;
      if (AreIdentical(end, knownEnd)) limitsFlags |= kEnd;
      // The two low bits hold limitsFlags. Three maps with both limits known give 4 * 3 + 3 = 15,
      // and reading gets back 15 / 4 = 3 and 15 % 4 = 3.
      std::uint32_t stored = 4 * count + limitsFlags;
      stream.Field(stored, "NbMapX");
      count = stored / 4;
      limitsFlags = stored % 4;
    } else if (flags & kOneCurve || (flags & kOneMap && stream.GetVersion() >= kWithKnownCount)) {
      count = 1;
    } else {
      stream.Field(count, "NbMapX");
    }
    if (stream.IsWriting()) return;
    if (count < 1 || count > kMostMaps) edge.RefuseRecord("NbMapX");
    // The links left are one curve for each map, unless the only map has none, and two for each
    // sharpness entry. Three maps and two entries leave 7, and 7 - 3 is even; a map without a
    // curve and one entry leave 2, and 2 - 1 is odd. With no links left the difference is -1,
    // which also counts as odd.
    const int curves = stream.GetRemainingLinks(), needed = static_cast<int>(count);
    isAlone = flags & kOneCurve || (curves - needed) % 2 != 0;  // the sharpness has pairs
    if (isAlone ? needed != 1 : needed > curves) edge.RefuseRecord("NbMapX");
  }

  void ExchangeMap(std::uint32_t i) {
    QelCurve* curve = stream.IsWriting() ? maps[i]->GetCurve() : nullptr;
    if (!isAlone) {
      stream.PlainLink(curve, "");
      if (!curve) edge.RefuseRecord("Curve");
    }
    // With kOneCurve neither link nor map is in the record, and the reader builds the map from the
    // reference curve. If isAlone holds without that flag, just the link is missing.
    const bool isThere = !(flags & kOneCurve);
    if (stream.IsWriting()) {
      if (isThere) QelMapX::Stream(stream.GetStream(), maps[i].get(), "");
      return;
    }
    QelMapX* map = nullptr;
    if (isThere) {
      QelMapX::UnStream(reference, curve, stream.GetStream(), map, "");
    } else {
      map = new QelMapX(reference);
    }
    // The table owns the map before the check, so a refused record doesn't leak it.
    maps.push_back(std::shared_ptr<QelMapX>(map));
    if (!map || map->IsATypeOf(QelBareMapXType) != isAlone) edge.RefuseRecord("NbMapX");
  }

  void ExchangeSharpness() {
    int entries = static_cast<int>(sharpness.size());
    if (!(flags & kWithoutSharpness)) stream.FieldAs<std::int32_t>(entries, "NbSharpness");
    if (!stream.IsWriting()) {
      // Each entry takes two links, so 5 remaining links allow at most 2 entries. This bounds the
      // count before the vector is resized.
      if (entries < 0 || entries > stream.GetRemainingLinks() / 2) edge.RefuseRecord("NbSharpness");
      sharpness.resize(static_cast<std::size_t>(entries));
    }
    for (QelSharpnessKvoData& entry : sharpness) {
      for (QelPtr<QelPCurve>* const held : {&entry.first, &entry.second}) {
        QelPCurve* curve = held->Get();
        stream.PlainLink(curve, "");
        *held = curve;
      }
      stream.Field(entry.continuity, "Continuity");
      stream.Field(entry.convexity, "Convexity");
    }
  }
};

void QelEdgeCurveRefKvo::Exchange(QelKvoStreamImpl& record) {
  if (record.GetVersion() < kWithTable) return ExchangeOldRecord(record);
  const bool isWriting = record.IsWriting();
  Record values{*this,
                record,
                _reference.Get(),
                isWriting ? GetMaps() : Maps(),
                _start,
                _end,
                _table.GetKnownGap(),
                isWriting && record.GetVersion() >= kWithSharpness ? GetSharpnessKvoData()
                                                                   : std::vector<QelSharpnessKvoData>()};
  // Reading works on the values of the Record, so the maps, limits and sharpness of the edge curve
  // are replaced only after the whole record has been read.
  values.Exchange();
  if (isWriting) return;
  ReplaceMaps(std::move(values.maps), values.gap);
  StoreLimits(values.start, values.end);
  StoreSharpness(std::move(values.sharpness));
  QelSaveLimitData(*this, GetLimits(), record);
}

void QelEdgeCurveRefKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                                    QelListPtrQelIKvoObject& links,
                                                                    LimitCompactInfo& limits) {
  QelKvoContainer* const container = GetOwningContainer();
  if (!stream || !container || links.Size() == 0 || !links[1]) return QelKvonull();
  // Maps can only be read whole: an edge curve that nobody sees takes the record.
  QelKvoStream rest(stream->GetData() + stream->GetPosition(),
                    static_cast<std::size_t>(stream->GetNumberOfBytesToRead()));
  // Version and options decide which fields the record has, so they must be set before UnStream.
  rest.GetImpl()->SetVersion(stream->GetVersion());
  rest.GetImpl()->SetOptions(stream->GetOptions());
  struct Reader {
    // Deletes the temporary edge curve on every way out, also when UnStream throws.
    ~Reader() { container->DeleteUnfinished(edge); }
    QelKvoContainer* container;
    QelEdgeCurveRefKvo* edge;
  } const reader{container, static_cast<QelEdgeCurveRefKvo*>(NewSameType(container))};
  if (!reader.edge) return QelKvonull();
  container->SetContainerImpl(reader.edge);
  reader.edge->UnStream(links, rest);
  limits.values[0] = reader.edge->_start;
  limits.values[1] = reader.edge->_end;
  const QelCurve* const reference = reader.edge->GetRefCurve();
  // For other reference curves arcs is left as it came in.
  if (reference->IsATypeOf(QelPLine::TypeCode) || reference->IsATypeOf(QelPCircle::TypeCode))
    limits.arcs[0] = limits.arcs[1] = 1;
}
