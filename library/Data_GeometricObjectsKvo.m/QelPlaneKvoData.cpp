#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// The bits of the short mask: zeros of the origin; for each direction, whether it is an axis of space, which
// needs no numbers at all, and its zeros; then usual units and usual limits.
constexpr int kAxisU = 3, kZerosU = 4, kAxisV = 7, kZerosV = 8, kUnits = 11, kLimits = 12;

bool HasBit(unsigned mask, int bit) { return mask >> bit & 1; }

// Bits 0 to 2 for coordinates that are zero, whatever the sign.
template <class Value>
unsigned GetZeros(const Value& value) {
  return (value[0] == 0.0) | (value[1] == 0.0) << 1 | (value[2] == 0.0) << 2;
}

bool IsAxis(const QelMathVector& v) { return std::popcount(GetZeros(v)) == 2 && v[0] + v[1] + v[2] == 1.0; }

// Components that are zero, and the one that is 1 on an axis, need no numbers.
void ExchangeDirection(QelKvoStreamImpl& record, unsigned zeros, bool isAxis, QelMathVector& direction,
                       const char* label) {
  for (int k = 0; k < 3; ++k) {
    const bool isZero = HasBit(zeros, k);
    record.FieldUnless(isZero || isAxis, isZero ? 0.0 : 1.0, direction[k], label);
  }
}

}  // namespace

struct QelPlaneKvo::Record {
  Frame frame;
  std::array<double, 4> limits;  // start u, start v, end u, end v

  // Usual limits reach to the ends of the model, also of another one than that of the writer.
  void Exchange(QelKvoStreamImpl& record, double infinite);
};

void QelPlaneKvo::Record::Exchange(QelKvoStreamImpl& record, double infinite) {
  auto& [origin, u, v, unitU, unitV] = frame;
  const std::array greatest = {-infinite, -infinite, infinite, infinite};
  bool isUsualUnits = unitU == 1.0 && unitV == 1.0;
  bool isUsualLimits = limits == greatest;
  if (record.GetOptions() & QelOptionCompactPlanes) {
    unsigned mask = GetZeros(origin) | IsAxis(u) << kAxisU | GetZeros(u) << kZerosU | IsAxis(v) << kAxisV |
                    GetZeros(v) << kZerosV | isUsualUnits << kUnits | isUsualLimits << kLimits;
    record.FieldAs<std::uint16_t>(mask, "InfoCompact");
    for (int k = 0; k < 3; ++k) record.FieldUnless(HasBit(mask, k), 0.0, origin[k], "Origin");
    ExchangeDirection(record, mask >> kZerosU, HasBit(mask, kAxisU), u, "U");
    ExchangeDirection(record, mask >> kZerosV, HasBit(mask, kAxisV), v, "V");
    isUsualUnits = HasBit(mask, kUnits);
    isUsualLimits = HasBit(mask, kLimits);
  } else {
    record.Field(origin, "Origin");
    unsigned char mask = 0;
    if (record.GetOptions() & QelOptionCompactElementary) {
      mask = static_cast<unsigned char>(QelGetMaskOfZeros(u, v) | isUsualUnits << 6 | isUsualLimits << 7);
      record.Field(mask, "InfoCompact");
      isUsualUnits = HasBit(mask, 6);
      isUsualLimits = HasBit(mask, 7);
    } else {
      isUsualUnits = isUsualLimits = false;
      const bool isShortU = record.IsCSVActivated(QelKindShortPlaneU);
      const bool isShortV = record.IsCSVActivated(QelKindShortPlaneV);
      if (isShortU) mask |= GetZeros(u);
      if (isShortV) mask |= GetZeros(v) << 3;
      if (isShortU || isShortV) record.Field(mask, "Mask1");
    }
    QelExchangeNonZeros(record, mask, u, v);
  }
  record.FieldUnless(isUsualUnits, 1.0, unitU, "UnitU");
  record.FieldUnless(isUsualUnits, 1.0, unitV, "UnitV");
  record.FieldUnless(isUsualLimits, -infinite, limits[0], "UMin");
  record.FieldUnless(isUsualLimits, infinite, limits[2], "UMax");
  record.FieldUnless(isUsualLimits, -infinite, limits[1], "VMin");
  record.FieldUnless(isUsualLimits, infinite, limits[3], "VMax");
}

void QelPlaneKvo::Exchange(QelKvoStreamImpl& record) {
  Record plane{_frame, {}};
  if (record.IsWriting()) plane.limits = GetStoredLimits().GetExtremities();
  plane.Exchange(record, GetInfinite());
  if (record.IsWriting()) return;

  const auto& [origin, u, v, unitU, unitV] = plane.frame;
  for (const double unit : {unitU, unitV}) {  // the greatest limits are numbers too
    if (!(unit > 0 && std::isfinite(GetInfinite() / unit))) RefuseRecord("Unit");
  }
  if (!(u.Norm() >= 0.5 && v.Norm() >= 0.5)) RefuseRecord("Directions");
  _frame = plane.frame;
  StoreLimits(plane.limits[0], plane.limits[1], plane.limits[2], plane.limits[3]);
  SaveLimitData(record);
}

void QelPlaneKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                             QelListPtrQelIKvoObject&,
                                                             LimitCompactInfo& limits) {
  if (!stream) return QelKvonull();
  Record record{};
  record.Exchange(*stream, GetInfinite());
  std::copy(record.limits.begin(), record.limits.end(), limits.values);
}
