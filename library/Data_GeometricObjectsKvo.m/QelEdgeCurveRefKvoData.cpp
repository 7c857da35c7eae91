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
constexpr unsigned kIsCompact = 0x4000, kCompactsLimits = 0x400000;              // options of a stream
constexpr int kMostMaps = 65534;

// What the first byte of a compact record tells, so that the value need not be stored.
enum Flag : unsigned { kWithoutGap = 1, kWithoutSharpness = 2, kOneCurve = 4, kOneMap = 8 };

// What the count of maps tells besides: the limits are those of the reference curve.
enum LimitsFlag : unsigned { kStart = 1, kEnd = 2 };

bool AreIdentical(double a, double b) {
  return std::bit_cast<std::uint64_t>(a) == std::bit_cast<std::uint64_t>(b);
}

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

int QelEdgeCurveRefKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  if (version < kWithTable) return HasOldRecord(exact);
  for (const auto& map : _maps) {
    unsigned char isExact = 1;
    if (map->IsStreamable(version, isExact) != 1) return exact = 0;
    if (isExact != 1) exact = 0;
  }
  return 1;
}

// Links: the reference curve, the curves of the table, and two p-curves for each entry of the sharpness.
void QelEdgeCurveRefKvo::Exchange(QelKvoStreamImpl& record) {
  const int version = record.GetVersion();
  if (version < kWithTable) return ExchangeOldRecord(record);
  const bool isWriting = record.IsWriting();
  const bool isCompact = record.GetOptions() & kIsCompact,
             compactsLimits = record.GetOptions() & kCompactsLimits;
  Maps maps;
  std::vector<QelSharpnessKvoData> sharpness;
  double start = _start, end = _end, gap = _maxGap;
  if (isWriting) {
    maps = _maps;
    if (version >= kWithSharpness) sharpness = GetSharpnessKvoData();
  }
  QelCurve* reference = _reference.Get();
  record.PlainLink(reference, "");
  if (!reference) RefuseRecord("Curve");

  unsigned flags = kWithoutSharpness * sharpness.empty() + kWithoutGap * AreIdentical(gap, 0.0) +
                   kOneCurve * (GetNbCurves() == 1) + kOneMap * (maps.size() == 1);
  if (isCompact) record.FieldAs<unsigned char>(flags, "MonoCurve");
  if (!isCompact) flags = 0;
  std::uint32_t count = static_cast<std::uint32_t>(maps.size());
  const auto [knownStart, knownEnd] = KnownLimits(reference);
  unsigned limitsFlags = 0;
  if (compactsLimits) {
    if (AreIdentical(start, knownStart)) limitsFlags |= kStart;
    if (AreIdentical(end, knownEnd)) limitsFlags |= kEnd;
    std::uint32_t stored = 4 * count + limitsFlags;
    record.Field(stored, "NbMapX");
    count = stored / 4;
    limitsFlags = stored % 4;
  } else if (flags & kOneCurve || (flags & kOneMap && version >= kWithKnownCount)) {
    count = 1;
  } else {
    record.Field(count, "NbMapX");
  }

  // A reference curve alone has one map, without a curve.
  const int others = record.GetRemainingLinks();
  if (count < 1 || count > kMostMaps) RefuseRecord("NbMapX");
  const bool isAlone =
      isWriting ? GetNbCurves() == 1 : flags & kOneCurve || (others - static_cast<int>(count)) % 2 != 0;
  if (isAlone ? count != 1 : !isWriting && static_cast<int>(count) > others) RefuseRecord("NbMapX");
  for (std::uint32_t i = 0; i < count; ++i) {
    QelCurve* curve = isWriting ? maps[i]->GetCurve() : nullptr;
    if (!isAlone) {
      record.PlainLink(curve, "");
      if (!curve) RefuseRecord("Curve");
    }
    if (isWriting) {
      if (!(flags & kOneCurve)) QelMapX::Stream(record.GetStream(), maps[i].get(), "");
      continue;
    }
    QelMapX* map = nullptr;
    if (flags & kOneCurve) {
      map = new QelMapX(reference);
    } else {
      QelMapX::UnStream(reference, curve, record.GetStream(), map, "");
    }
    maps.push_back(std::shared_ptr<QelMapX>(map));
    if (!map || map->IsATypeOf(0) != isAlone) RefuseRecord("NbMapX");
  }
  record.FieldUnless(limitsFlags & kStart, knownStart, start, "LowLimit");
  record.FieldUnless(limitsFlags & kEnd, knownEnd, end, "HighLimit");
  record.FieldUnless(flags & kWithoutGap, 0.0, gap, "DataMaxGap");
  if (version >= kWithSharpness) ExchangeSharpness(record, !(flags & kWithoutSharpness), sharpness);
  if (isWriting) return;

  ReplaceMaps(std::move(maps));
  StoreLimits(start, end);
  StoreMaxGap(gap);
  StoreSharpness(std::move(sharpness));
  QelSaveLimitData(*this, GetLimits(), record);
}

void QelEdgeCurveRefKvo::ExchangeSharpness(QelKvoStreamImpl& record, bool isThere,
                                           std::vector<QelSharpnessKvoData>& sharpness) const {
  int count = static_cast<int>(sharpness.size());
  if (isThere) record.FieldAs<std::int32_t>(count, "NbSharpness");
  if (!record.IsWriting()) {
    if (count < 0 || count > record.GetRemainingLinks() / 2) RefuseRecord("NbSharpness");
    sharpness.resize(static_cast<std::size_t>(count));
  }
  for (QelSharpnessKvoData& entry : sharpness) {
    for (QelPtr<QelPCurve>* const held : {&entry.first, &entry.second}) {
      QelPCurve* curve = held->Get();
      record.PlainLink(curve, "");
      *held = curve;
    }
    record.Field(entry.continuity, "Continuity");
    record.Field(entry.convexity, "Convexity");
  }
}

void QelEdgeCurveRefKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                                    QelListPtrQelIKvoObject& links,
                                                                    LimitCompactInfo& limits) {
  QelKvoContainer* const container = GetOwningContainer();
  if (!stream || !container || links.Size() == 0 || !links[1]) return QelKvonull();
  // Maps can only be read whole: an edge curve that nobody sees takes the record.
  QelKvoStream rest(stream->GetData() + stream->GetPosition(),
                    static_cast<std::size_t>(stream->GetNumberOfBytesToRead()));
  rest.GetImpl()->SetVersion(stream->GetVersion());
  rest.GetImpl()->SetOptions(stream->GetOptions());
  struct Reader {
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
  if (reference->IsATypeOf(QelPLine::TypeCode) || reference->IsATypeOf(QelPCircle::TypeCode))
    limits.arcs[0] = limits.arcs[1] = 1;
}
