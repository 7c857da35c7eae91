/*
 * Reads and writes a cylinder, in a full form or a compact one that leaves out zero components and
 * usual values. The fields pass through a Record, which both the full reading and the reading of
 * mere limits use, so the two can't drift apart. Exchange fills it from the surface, and when
 * reading checks it before the surface is changed.
 */
#include <algorithm>

#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderKvo.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithMinParam = 1012;  // stream version

// What a compact record leaves out.
constexpr unsigned char kUsualUnitU = 1, kUsualUnitV = 2, kStartsAtMinParam = 4;

}  // namespace

// Start and end are limits around the axis, axisStart and axisEnd those along it. The order of
// members matters, as Exchange fills and unpacks them by position.
struct QelCylinderKvo::Record {
  QelMathPoint center;
  QelMathVector u, v;
  double radius = 0, start = 0, end = 0, axisStart = 0, axisEnd = 0, unitU = 1, unitV = 1, minParam = 0;
  bool hasMinParam = true;  // older records leave it to the reader

  void Exchange(QelKvoStreamImpl& record);
};

void QelCylinderKvo::Record::Exchange(QelKvoStreamImpl& record) {
  const bool isCompact = record.GetOptions() & QelOptionCompactElementary;
  record.Field(center, "Base.Center");
  // Both masks stay 0 in a full record, so that nothing is left out on their account.
  unsigned char zeros = 0, leftOut = 0;
  if (isCompact) {
    zeros = QelGetMaskOfZeros(u, v);
    record.Field(zeros, "InfoUV");
  }
  QelExchangeNonZeros(record, zeros, u, v);
  record.Field(radius, "Base.Radius");
  record.Field(start, "Base.Start");
  record.Field(end, "Base.End");
  record.Field(axisStart, "AxisStart");
  record.Field(axisEnd, "AxisEnd");
  if (isCompact) {
    // With unitU 1, unitV 2 and minParam equal to start the mask is 1 + 4 = 5, and of these three
    // just UnitV is stored.
    leftOut = static_cast<unsigned char>((unitU == 1.0 ? kUsualUnitU : 0) | (unitV == 1.0 ? kUsualUnitV : 0) |
                                         (minParam == start ? kStartsAtMinParam : 0));
    record.Field(leftOut, "InfoCompact");
  }
  record.FieldUnless(leftOut & kUsualUnitU, 1.0, unitU, "UnitU");
  record.FieldUnless(leftOut & kUsualUnitV, 1.0, unitV, "UnitV");
  hasMinParam = isCompact || record.GetVersion() >= kWithMinParam;
  // Falls back on start, which therefore has to be exchanged earlier.
  record.FieldUnless(!hasMinParam || leftOut & kStartsAtMinParam, start, minParam, "MinParam");
}

void QelCylinderKvo::Exchange(QelKvoStreamImpl& record) {
  const Frame& frame = GetFrame();
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  Record cylinder{frame.origin,        frame.x, frame.y,           GetRadius(), startU, endU, startV, endV,
                  GetTurn().GetUnit(), _unitV,  GetTurn().GetLow()};
  cylinder.Exchange(record);
  if (record.IsWriting()) return;

  const auto& [center, u, v, radius, start, end, axisStart, axisEnd, unitU, unitV, minParam, hasMinParam] =
      cylinder;
  QelParamTurn turn(radius, unitU, minParam);
  // Perpendicular unit directions give 1; parallel or very short ones fall below the bound.
  if (!((u ^ v).Norm() >= 0.5)) RefuseRecord("Directions");
  if (!(radius > 0)) RefuseRecord("Radius");
  if (!(turn.IsValid() && unitV > 0)) RefuseRecord("Unit");
  CheckRecordedRange(turn, start, end, "Base.End");
  // For older records minParam is merely the start, so the turn is placed anew around the range.
  if (!hasMinParam) turn.PlaceAround(start, end, GetToleranceObject());
  // The axis isn't stored but follows from u and v, which makes the frame right-handed.
  SetFrame({center, u, v, u ^ v});
  SetTurn(turn);
  _unitV = unitV;
  StoreLimits(start, axisStart, end, axisEnd);
  SaveLimitData(record);
}

// Reads the whole record but hands out only the four limits; the surface stays as it is.
void QelCylinderKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                                QelListPtrQelIKvoObject&,
                                                                LimitCompactInfo& limits) {
  if (!stream) return;
  Record record;
  record.Exchange(*stream);
  // Brings the greatest length into parameters: if it were 1000, a unitV of 2 would allow -500 to
  // 500 along the axis.
  const double reach = GetInfinite() / record.unitV;
  // In the order of stored limits: both starts, then both ends.
  const double values[] = {record.start, std::clamp(record.axisStart, -reach, reach), record.end,
                           std::clamp(record.axisEnd, -reach, reach)};
  std::copy(values, values + 4, limits.values);
}
