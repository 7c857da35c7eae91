// The records of edge curves in versions that knew no table of maps: the curves, their limits, and a linear
// law or couples of parameters at best. What they leave open follows from the curves.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelMergedCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelSimCurveKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelSetOfPointsMapX.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// curve = scale * reference + shift
struct Law {
  double scale = 1, shift = 0;
};

bool FindLaw(const QelMapX& map, Law& law) {
  if (map.GetType() == QelLinearMapXType) {
    const auto& linear = static_cast<const QelLinearMapX&>(map);
    law = {linear.GetScale(), linear.GetShift()};
  }
  return map.GetType() >= QelTrivialMapXType && map.GetType() <= QelLinearMapXType;
}

void ExchangeLimits(QelKvoStreamImpl& record, const QelCurve* curve, QelCrvLimits& limits,
                    const char* label) {
  record.IsWriting() ? record.WriteCrvLimits(limits, label) : record.ReadCrvLimits(limits, curve, label);
}

QelMathPoint PointAt(const QelCurve& curve, const QelCrvLimits& range, double ratio) {
  QelCrvParam param;
  param.SetParam(ratio, range);
  return curve.EvalPoint(param);
}

// -1 when two curves run against each other over limits that correspond.
short FindOrientation(const QelCurve& first, const QelCrvLimits& limits, const QelCurve& second,
                      const QelCrvLimits& otherLimits) {
  double along = 0, against = 0;
  for (const double ratio : {0.0, 0.25, 0.75, 1.0}) {  // the ends of a closed edge tell nothing
    const QelMathPoint point = PointAt(first, limits, ratio);
    along += point.DistanceTo(PointAt(second, otherLimits, ratio));
    against += point.DistanceTo(PointAt(second, otherLimits, 1 - ratio));
  }
  return against < along ? -1 : 1;
}

std::unique_ptr<QelMapX> MakeMap(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                                 const QelCrvLimits& otherLimits, double gap, short orientation) {
  // Of a very short edge rounding can leave a single parameter, which tells no scale.
  const auto isPoint = [](const QelMathInterval& range) { return range.GetLow() == range.GetHigh(); };
  if (!isPoint(limits.GetRange()) && !isPoint(otherLimits.GetRange()))
    return std::make_unique<QelLinearMapX>(reference, limits, curve, otherLimits, gap, orientation);
  const auto [low, high] = limits.GetExtremities();
  const auto [otherLow, otherHigh] = otherLimits.GetExtremities();
  return std::make_unique<QelLinearMapX>(reference, low, high, curve, otherLow, otherHigh, gap, orientation,
                                         otherLow - orientation * low);
}

// Whether an extreme scale leaves a range on one curve, and of that on the other no more than rounding.
bool HasLostRange(const QelMapX& map, double resolution) {
  const QelCurve *const reference = map.GetRefCurve(), *const curve = map.GetCurve();
  const auto isRounding = [&](const QelCurve* side) {
    const QelMathInterval range = map.GetLimits(side).GetRange();
    return range.GetLength() <= 1e-12 * std::max(std::abs(range.GetLow()), std::abs(range.GetHigh()));
  };
  // In space: the parameters of a curve can lie as close together as its speed is high.
  const auto isLong = [&](const QelCurve* side) {
    const QelCrvLimits limits = map.GetLimits(side);
    const QelMathPoint start = PointAt(*side, limits, 0);
    return !(start.DistanceTo(PointAt(*side, limits, 0.5)) <= resolution &&
             start.DistanceTo(PointAt(*side, limits, 1)) <= resolution);
  };
  return (isRounding(reference) && isLong(curve)) || (isRounding(curve) && isLong(reference));
}

// Whether the range of a map takes a closed curve around more than once, as a line beside it does.
bool GoesOnAround(const QelMapX& map) {
  const auto isLonger = [&](const QelCurve* side, double length) {
    return length > 1.001 * side->GetMaxLimits().GetRange().GetLength() && QelTurnsOf(side).ComesBack();
  };
  Law law;
  if (!map.GetCurve() || !FindLaw(map, law)) return false;
  const double length = map.GetLimits(map.GetRefCurve()).GetRange().GetLength();
  return isLonger(map.GetRefCurve(), length) || isLonger(map.GetCurve(), std::abs(law.scale) * length);
}

}  // namespace

bool QelEdgeCurveRefKvo::HasOldRecord(unsigned char& exact) const {
  for (const auto& map : GetMaps()) {
    Law law;
    if (map->GetCurve() && !FindLaw(*map, law)) exact = 0;
  }
  if (!GetSharpnessKvoData().empty()) exact = 0;
  return FitsOldRecord();
}

// Limits can't run over the ends of an open curve of several arcs, even where these meet: there they are the
// whole curve.
bool QelEdgeCurveRefKvo::HasEndsOnEveryCurve() const {
  const QelCrvLimits limits = GetLimits();
  return std::all_of(GetMaps().begin(), GetMaps().end(), [&](const auto& map) {
    const QelCurve* const curve = map->GetCurve();
    if (!curve) return true;
    const QelCrvLimits there = GetTable().MapLimits(limits, curve);
    const auto isEnd = [&](const QelCrvParam& param, const QelCrvParam& end) {
      QelCrvParam image;
      map->GetEquivalentParam(GetRefCurve(), param, image);
      return curve->EvalPoint(image).DistanceTo(curve->EvalPoint(end)) <= GetResolution(QelResolutionLength);
    };
    const bool isAlong = map->GetOrientation() > 0;
    return isEnd(limits.GetLow(), isAlong ? there.GetLow() : there.GetHigh()) &&
           isEnd(limits.GetHigh(), isAlong ? there.GetHigh() : there.GetLow());
  });
}

bool QelIntCurveKvo::FitsOldRecord() const {
  Law law;
  return GetTable().GetNbCurves() == 2 && (FindLaw(*GetMaps().front(), law) || HasEndsOnEveryCurve());
}

bool QelSimCurveKvo::FitsOldRecord() const { return HasEndsOnEveryCurve(); }

void QelEdgeCurveRefKvo::TakeOldRecord(Maps maps, const QelCrvLimits& limits, double gap) {
  constexpr double kLongest = 1e50;  // beyond it maps lose their other range
  const auto [low, high] = limits.GetExtremities();
  if (!(std::abs(high - low) <= kLongest)) RefuseRecord("Limits");
  // As far as both curves reach.
  for (const auto& map : maps) {
    const QelCurve* const curve = map->GetCurve();
    if (!curve) continue;
    map->SetLimits(map->GetRefCurve(), map->GetRefCurve()->GetMaxLimits());
    map->SetLimits(curve, curve->GetMaxLimits());
    map->AdjustLimits();
    // Such maps lose their digits each time that they are saved.
    if (HasLostRange(*map, GetResolution(QelResolutionLength))) RefuseRecord("Limits");
  }
  TakeOldMaps(std::move(maps), limits, gap);
  const bool isAround =
      std::any_of(GetMaps().begin(), GetMaps().end(), [](const auto& map) { return GoesOnAround(*map); });
  const double whole = isAround ? GetInfinite() : GetTable().MeasureGap();

  // Beyond the limits the curves can go their own ways. Then they are tied together within them only.
  Maps used;
  for (const auto& map : GetMaps()) {
    used.push_back(std::shared_ptr<QelMapX>(map->Duplicate()));
    if (!map->GetCurve()) continue;
    const QelCrvLimits onCurve = GetTable().MapLimits(GetLimits(), map->GetCurve());
    used.back()->SetLimits(map->GetRefCurve(), GetLimits());
    used.back()->SetLimits(map->GetCurve(), onCurve);
  }
  const double within = QelMapXTable::ComputeGap(used);
  // Maps of curves farther apart than any model is long lose their digits, too: these don't belong together.
  if (!(within <= GetInfinite())) RefuseRecord("Limits");
  const double known = std::max(gap, within);
  if (!(whole <= std::max(1.1 * known, known + GetResolution(QelResolutionLength))))
    TakeOldMaps(std::move(used), limits, gap);
  if (!(gap > 0)) _table.SetGap(within);
}

void QelEdgeCurveRefKvo::TakeOldMaps(Maps maps, const QelCrvLimits& limits, double gap) {
  ReplaceMaps(std::move(maps), gap);
  const auto [start, end] = limits.GetExtremities();
  StoreLimits(start, end);
  for (const auto& map : GetMaps()) {
    if (!map->GetCurve()) continue;
    const auto [low, high] = GetTable().MapLimits(GetLimits(), map->GetCurve()).GetExtremities();
    if (!std::isfinite(low) || !std::isfinite(high)) RefuseRecord("Limits");
  }
}

// --- Two p-curves

void QelIntCurveKvo::ExchangeOldRecord(QelKvoStreamImpl& record) {
  const QelMapX* const map = record.IsWriting() ? GetMaps().front().get() : nullptr;
  QelCurve* curves[] = {GetRefCurve(), map ? map->GetCurve() : nullptr};
  for (QelCurve*& curve : curves) {
    record.PlainLink(curve, "Curve");
    if (!curve) RefuseRecord("Curve");
  }
  QelCrvLimits limits[2];
  Law law;
  int isFirstReference = 1, hasLaw = 0;
  if (map) {
    limits[0] = GetLimits();
    limits[1] = GetTable().MapLimits(limits[0], curves[1]);
    hasLaw = FindLaw(*map, law);
  }
  ExchangeLimits(record, curves[0], limits[0], "Limits_1");
  ExchangeLimits(record, curves[1], limits[1], "Limits_2");
  record.FieldAs<std::int16_t>(isFirstReference, "");
  record.FieldAs<std::int16_t>(hasLaw, "");
  double scaleBack = 1 / law.scale, shiftBack = -law.shift / law.scale;
  if (hasLaw) {
    record.Field(scaleBack, "");
    record.Field(shiftBack, "");
  }
  if (record.IsWriting()) return;

  Maps maps;
  try {
    if (hasLaw) {
      // Both ranges here: later, when a curve is tied to itself, the map can't tell its sides apart.
      const auto [low, high] = curves[0]->GetMaxLimits().GetExtremities();
      const auto [otherLow, otherHigh] = curves[1]->GetMaxLimits().GetExtremities();
      maps.push_back(std::make_shared<QelLinearMapX>(curves[0], low, high, curves[1], otherLow, otherHigh, 0,
                                                     1 / scaleBack, -shiftBack / scaleBack));
    } else {
      maps.push_back(MakeMap(curves[0], limits[0], curves[1], limits[1], 0,
                             FindOrientation(*curves[0], limits[0], *curves[1], limits[1])));
    }
  } catch (const QelGeometricObjectsInputError&) {  // no curve has such parameters
    RefuseRecord(hasLaw ? "Law" : "Limits_1");
  }
  if (!isFirstReference) maps.front()->Invert();
  TakeOldRecord(std::move(maps), limits[isFirstReference ? 0 : 1], 0);
}

// --- Several curves

void QelSimCurveKvo::ExchangeOldRecord(QelKvoStreamImpl& record) {
  const int linked = record.IsWriting() ? GetTable().GetNbCurves() : record.GetRemainingLinks();
  std::vector<QelCurve*> curves;
  for (int i = 0; i < linked; ++i) {
    curves.push_back(record.IsWriting() ? GetTable().GetICurve(i) : nullptr);
    record.PlainLink(curves.back(), "Curve");
    if (!curves.back()) RefuseRecord("Curve");
  }
  int count = linked, reference = 1;  // counted from 1
  double gap = record.IsWriting() ? GetMaxGap() : 0;
  record.FieldAs<std::int32_t>(count, "");
  record.Field(gap, "");
  record.FieldAs<std::int32_t>(reference, "");
  if (count < 1 || count != linked) RefuseRecord("Number of Curves");
  record.CheckIndex(reference, 1, count, "Reference Curve");

  std::vector<QelCrvLimits> limits;
  for (int i = 0; i < count; ++i) {
    limits.push_back(!record.IsWriting() ? QelCrvLimits()
                     : i == 0            ? GetLimits()
                                         : GetTable().MapLimits(GetLimits(), curves[i]));
    ExchangeLimits(record, curves[i], limits[i], "CurveLimits");
  }
  std::vector<int> orientations;
  for (int i = 0; i < count; ++i) {
    orientations.push_back(record.IsWriting() ? GetRelativeOrientation(curves[i]) : 1);
    record.FieldAs<std::int16_t>(orientations[i], "Orientation");
  }
  if (record.IsWriting()) return;

  const int first = reference - 1;
  Maps maps;
  if (count == 1) maps.push_back(std::make_shared<QelMapX>(curves[0]));
  for (int i = 0; i < count; ++i) {
    if (i == first) continue;
    const short orientation = orientations[i] * orientations[first] < 0 ? -1 : 1;
    try {
      maps.push_back(MakeMap(curves[first], limits[first], curves[i], limits[i], gap, orientation));
    } catch (const QelGeometricObjectsInputError&) {
      RefuseRecord("CurveLimits");
    }
  }
  TakeOldRecord(std::move(maps), limits[first], gap);
  _originalRange = GetLimits().GetRange();
}

// --- Two curves with couples of parameters. Nobody writes this record any more.

void QelMergedCurveKvo::ExchangeOldRecord(QelKvoStreamImpl& record) {
  if (record.IsWriting()) RefuseOperation("Stream");
  QelCurve* curves[] = {nullptr, nullptr};
  for (QelCurve*& curve : curves) record.PlainLink(curve, "Curve");
  int isFirstReference = 1, hasMore = 0;
  record.FieldAs<std::int16_t>(isFirstReference, "");
  record.FieldAs<std::int16_t>(hasMore, "");
  double unused;
  for (int i = 0; hasMore && i < 3; ++i) record.Field(unused, "");
  QelMathSetOfPointsND* read = nullptr;
  QelMathSetOfPointsND::UnStream(record.GetStream(), read, "PointsBuffer");
  const std::unique_ptr<const QelMathSetOfPointsND> couples(read);
  if (couples && couples->GetDimension() != 2) RefuseRecord("PointsBuffer");
  double gap = 0;
  record.Field(gap, "");
  const int first = isFirstReference ? 0 : 1;
  QelCurve *const reference = curves[first], *const other = curves[1 - first];
  if (!reference) RefuseRecord("Curve");
  QelCrvLimits limits;
  ExchangeLimits(record, reference, limits, "");

  Maps maps;
  try {
    if (!other) {
      maps.push_back(std::make_shared<QelMapX>(reference));
    } else if (couples && couples->GetNumberOfPoints() > 0) {
      maps.push_back(
          std::make_shared<QelSetOfPointsMapX>(curves[0], 0, 0, curves[1], 0, 0, gap, couples.get(), 1));
      if (!isFirstReference) maps.front()->Invert();
    } else {
      const QelCrvLimits otherLimits = other->GetLimits();
      maps.push_back(MakeMap(reference, limits, other, otherLimits, gap,
                             FindOrientation(*reference, limits, *other, otherLimits)));
    }
  } catch (const QelGeometricObjectsInputError&) {
    RefuseRecord("PointsBuffer");
  }
  TakeOldMaps(std::move(maps), limits, gap);
}
