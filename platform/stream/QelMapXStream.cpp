/*
 * Writes a parameter map to a stream and builds it again. Stream and UnStream are mirror images:
 * the kind comes first and decides which fields follow, so a change to one side needs the same
 * change on the other. UnStream checks the kind and leaves the rest to ReadMap, which builds
 * simple maps itself and passes those with a function or a list of couples to a helper. The curves
 * aren't read here but come from the caller.
 */
#include <memory>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelAdjustedMapX.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelMathFunctionMapX.h"
#include "platform/objects/QelProjectCrvSurMapX.h"
#include "platform/stream/QelKvoStream.h"

// The record of a parameter map: its kind, then gap, the range on the reference curve, the range on the curve
// and what the mapping needs, each from the kind on that has it. The curves are links of the edge curve's
// record.

namespace {

// Beside those of QelMapXType.
constexpr std::int16_t kNone = -1, kAdjusted = -2;

// Takes two neighbouring doubles as start and end, so Limits(ranges) is the range on the reference
// curve and Limits(ranges + 2) that on the curve.
QelCrvLimits Limits(const double* values) { return QelCrvLimits(values[0], values[1], nullptr); }

std::unique_ptr<QelMapX> ReadFunctionMap(const QelCurve* reference, const QelCurve* curve,
                                         QelKvoStream& stream, double gap, const double* ranges,
                                         const char* label) {
  QelKvoStreamImpl& in = *stream.GetImpl();
  double mapping[4];  // its start and end on the reference curve and on the curve
  // Only the first two values go into the map. The other two must still be read to reach the
  // function behind them; Stream gets them by mapping the first two to the curve.
  in.ReadDouble(mapping, 4, label);
  QelMathFunctionX* const function =
      QelMathFunctionGeneral::UnStreamX(stream, in.GetToleranceObject(), label);
  if (!function) in.ThrowBadValue(label);
  auto map = std::make_unique<QelMathFunctionMapX>(reference, Limits(mapping), curve, Limits(ranges + 2), gap,
                                                   function);
  // The map was made over the whole mapping interval; its range on the reference curve is a
  // separate pair in the record and is set afterwards.
  map->SetLimits(reference, Limits(ranges));
  return map;
}

std::unique_ptr<QelMapX> ReadCouples(const QelCurve* reference, const QelCurve* curve, QelKvoStreamImpl& in,
                                     int kind, double gap, const double* ranges, const char* label) {
  std::int16_t originAllocation = 0;
  std::int32_t count = 0;
  // Read only to reach the count behind it.
  in.ReadShort(originAllocation, label);
  in.ReadLong(count, label);
  // Checked at 16 bytes for each couple, before the count sizes the point set and drives the loop.
  in.CheckCount(count, 2 * sizeof(double), label);
  QelMathSetOfPointsND couples(2, count);
  for (int i = 0; i < count; ++i) {
    double couple[2];
    in.ReadDouble(couple, 2, label);
    couples.AddPoint(couple);
  }
  const QelCrvLimits onReference = Limits(ranges), onCurve = Limits(ranges + 2);
  if (kind == QelSetOfPointsMapXType)
    return std::make_unique<QelSetOfPointsMapX>(reference, onReference, curve, onCurve, gap, &couples, 1);
  if (kind == QelProjectCrvSurMapXType)
    return std::make_unique<QelProjectCrvSurMapX>(reference, onReference, curve, onCurve, gap, &couples, 1);
  // Only the kind with a direction gets here, and only its record has a vector behind the couples.
  QelMathVector direction;
  in.ReadVector(direction, label);
  return std::make_unique<QelProjectInDirectionCrvSurMapX>(reference, onReference, curve, onCurve, gap,
                                                           &couples, 1, direction);
}

std::unique_ptr<QelMapX> ReadMap(const QelCurve* reference, const QelCurve* curve, QelKvoStream& stream,
                                 int kind, const char* label) {
  QelKvoStreamImpl& in = *stream.GetImpl();
  if (kind == QelBareMapXType) return std::make_unique<QelMapX>(reference);
  // This record has no gap and no separate ranges. Its eight doubles stand in the order of bounds
  // in Stream: four for the mapping, then four for the ranges.
  if (kind == kAdjusted) {
    double v[8];
    in.ReadDouble(v, 8, label);
    return std::make_unique<QelAdjustedMapX>(
        reference, curve, 0, QelAdjustedMapX::Bounds{v[0], v[1], v[2], v[3], v[4], v[5], v[6], v[7]});
  }
  double gap, ranges[4];
  in.ReadDouble(gap, label);
  // A trivial map stores one range only, so ranges[2] and ranges[3] stay unset and its branch must
  // not use them. Its record thus has three doubles after the kind, while a linear map has seven:
  // gap, four range ends, scale and shift.
  in.ReadDouble(ranges, kind == QelTrivialMapXType ? 2 : 4, label);
  if (kind == QelTrivialMapXType)
    return std::make_unique<QelTrivialMapX>(reference, Limits(ranges), curve, gap);
  if (kind == QelIdentityMapXType)
    return std::make_unique<QelIdentityMapX>(reference, Limits(ranges), curve, Limits(ranges + 2), gap);
  if (kind == QelLinearMapXType) {
    double map[2];
    in.ReadDouble(map, 2, label);
    return std::make_unique<QelLinearMapX>(reference, ranges[0], ranges[1], curve, ranges[2], ranges[3], gap,
                                           map[0], map[1]);
  }
  if (kind == QelMathFunctionMapXType) return ReadFunctionMap(reference, curve, stream, gap, ranges, label);
  // Takes whatever kind is left, so a new kind without couples needs its own branch above.
  return ReadCouples(reference, curve, in, kind, gap, ranges, label);
}

}  // namespace

void QelMapX::Stream(QelKvoStream& stream, const QelMapX* map, const char* label) {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  // Asks for an adjusted map before GetType, so that such a map is stored as -2 whatever type it
  // reports.
  const short kind = !map ? kNone : map->IsAdjustedMapXType() ? kAdjusted : map->GetType();
  out->WriteShort(kind, label);
  if (kind == kNone || kind == QelBareMapXType) return;
  if (kind == kAdjusted) {
    const auto& adjusted = static_cast<const QelAdjustedMapX&>(*map);
    const double bounds[] = {adjusted.GetRefMappingStart(), adjusted.GetRefMappingEnd(),
                             adjusted.GetCrvMappingStart(), adjusted.GetCrvMappingEnd(),
                             adjusted.GetRefStart(),        adjusted.GetRefEnd(),
                             adjusted.GetCrvStart(),        adjusted.GetCrvEnd()};
    return out->WriteDouble(bounds, 8, label);
  }
  const QelMathInterval onReference = map->GetRange(true), onCurve = map->GetRange(false);
  const double ranges[] = {onReference.GetLow(), onReference.GetHigh(), onCurve.GetLow(), onCurve.GetHigh()};
  out->WriteDouble(map->GetMaxGap(), label);
  out->WriteDouble(ranges, kind == QelTrivialMapXType ? 2 : 4, label);
  if (kind == QelLinearMapXType) {
    const auto& linear = static_cast<const QelLinearMapX&>(*map);
    out->WriteDouble(linear.GetScale(), label);
    out->WriteDouble(linear.GetShift(), label);
  } else if (kind == QelMathFunctionMapXType) {
    double mapping[4];
    map->GetMappingLimits(map->GetRefCurve(), mapping[0], mapping[1]);
    mapping[2] = map->MapToCurve(mapping[0]);
    mapping[3] = map->MapToCurve(mapping[1]);
    out->WriteDouble(mapping, 4, label);
    QelMathFunctionGeneral::Stream(stream, static_cast<const QelMathFunctionMapX&>(*map).GetFunction(),
                                   label);
  } else if (kind >= QelSetOfPointsMapXType) {
    // Reached by every kind from QelSetOfPointsMapXType up, so the cast needs all of those classes
    // to derive from QelSetOfPointsMapX. A new kind with a higher number would land here too.
    const auto& points = static_cast<const QelSetOfPointsMapX&>(*map);
    out->WriteShort(points.GetOriginAllocation(), label);
    out->WriteLong(points.GetNbPoints(), label);
    for (int i = 0; i < points.GetNbPoints(); ++i) {
      double couple[2];
      points.GetCouple(i, couple[0], couple[1]);
      out->WriteDouble(couple, 2, label);
    }
    if (kind == QelProjectInDirectionCrvSurMapXType)
      out->WriteVector(static_cast<const QelProjectInDirectionCrvSurMapX&>(*map).GetDir(), label);
  }
}

void QelMapX::UnStream(const QelCurve* reference, const QelCurve* curve, QelKvoStream& stream, QelMapX*& map,
                       const char* label) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  std::int16_t kind = kNone;
  in->ReadShort(kind, label);
  // The range runs from kAdjusted, the lowest kind, to the highest one that ReadMap can build;
  // kinds added outside it would be refused.
  in->CheckIndex(kind, kAdjusted, QelProjectInDirectionCrvSurMapXType, label);
  if (kind == kNone) {
    map = nullptr;
    return;
  }
  try {
    // The caller takes over the map. If ReadMap throws, the assignment doesn't happen and map
    // keeps its former value.
    map = ReadMap(reference, curve, stream, kind, label).release();
  } catch (const QelGeometricObjectsInputError&) {  // a map that can't be
    in->ThrowBadValue(label);
  }
}
