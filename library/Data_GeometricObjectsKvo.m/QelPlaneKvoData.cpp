#include <algorithm>
#include <array>
#include <bit>

#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// Stream options that leave out what is usual. The short mask goes further, and wins.
constexpr unsigned kShortMask = 0x2000000, kByteMask = 0x2000;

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

// The components that the short mask leaves out, as a mask for both directions.
unsigned char GetLeftOut(unsigned mask) {
  const unsigned u = HasBit(mask, kAxisU) ? 7 : mask >> kZerosU & 7;
  const unsigned v = HasBit(mask, kAxisV) ? 7 : mask >> kZerosV & 7;
  return static_cast<unsigned char>(u | v << 3);
}

}  // namespace

struct QelPlaneKvo::Record {
  Frame frame;
  std::array<double, 4> limits;  // start u, start v, end u, end v

  // Usual limits reach to the ends of the model, also of another one than that of the writer.
  void Write(QelKvoStreamImpl& out, double infinite) const;
  void Read(QelKvoStreamImpl& in, double infinite);
};

void QelPlaneKvo::Record::Write(QelKvoStreamImpl& out, double infinite) const {
  const auto& [origin, u, v, unitU, unitV] = frame;
  const std::array greatest = {-infinite, -infinite, infinite, infinite};
  const bool isUsualUnits = unitU == 1.0 && unitV == 1.0;
  const bool isUsualLimits = limits == greatest;
  unsigned char leftOut = 0;
  bool hasUnits = true, hasLimits = true;
  if (out.GetOptions() & kShortMask) {
    const unsigned mask = GetZeros(origin) | IsAxis(u) << kAxisU | GetZeros(u) << kZerosU |
                          IsAxis(v) << kAxisV | GetZeros(v) << kZerosV | isUsualUnits << kUnits |
                          isUsualLimits << kLimits;
    out.WriteUShort(static_cast<std::uint16_t>(mask), "InfoCompact");
    for (int k = 0; k < 3; ++k) {
      if (!HasBit(mask, k)) out.WriteDouble(origin[k], "Origin");
    }
    leftOut = GetLeftOut(mask);
    hasUnits = !isUsualUnits;
    hasLimits = !isUsualLimits;
  } else {
    out.WritePoint(origin, "Origin");
    if (out.GetOptions() & kByteMask) {
      leftOut = QelGetMaskOfZeros(u, v);
      hasUnits = !isUsualUnits;
      hasLimits = !isUsualLimits;
      out.WriteUChar(static_cast<unsigned char>(leftOut | isUsualUnits << 6 | isUsualLimits << 7),
                     "InfoCompact");
    } else if (out.IsCSVActivated(1) || out.IsCSVActivated(2)) {
      const unsigned zerosU = out.IsCSVActivated(1) ? GetZeros(u) : 0;
      const unsigned zerosV = out.IsCSVActivated(2) ? GetZeros(v) : 0;
      leftOut = static_cast<unsigned char>(zerosU | zerosV << 3);
      out.WriteUChar(leftOut, "Mask1");
    }
  }
  QelWriteNonZeros(out, leftOut, u, v);
  if (hasUnits) {
    out.WriteDouble(unitU, "UnitU");
    out.WriteDouble(unitV, "UnitV");
  }
  if (hasLimits) {
    out.WriteDouble(limits[0], "UMin");
    out.WriteDouble(limits[2], "UMax");
    out.WriteDouble(limits[1], "VMin");
    out.WriteDouble(limits[3], "VMax");
  }
}

void QelPlaneKvo::Record::Read(QelKvoStreamImpl& in, double infinite) {
  auto& [origin, u, v, unitU, unitV] = frame;
  bool hasUnits = true, hasLimits = true;
  if (in.GetOptions() & kShortMask) {
    std::uint16_t mask = 0;
    in.ReadUShort(mask, "InfoCompact");
    for (int k = 0; k < 3; ++k) {
      origin[k] = 0.0;
      if (!HasBit(mask, k)) in.ReadDouble(origin[k], "Origin");
    }
    QelReadNonZeros(in, GetLeftOut(mask), u, v);
    for (int k = 0; k < 3; ++k) {
      if (HasBit(mask, kAxisU) && !HasBit(mask, kZerosU + k)) u[k] = 1.0;
      if (HasBit(mask, kAxisV) && !HasBit(mask, kZerosV + k)) v[k] = 1.0;
    }
    hasUnits = !HasBit(mask, kUnits);
    hasLimits = !HasBit(mask, kLimits);
  } else {
    in.ReadPoint(origin, "Origin");
    unsigned char mask = 0;
    if (in.GetOptions() & kByteMask) {
      in.ReadUChar(mask, "InfoCompact");
      hasUnits = !HasBit(mask, 6);
      hasLimits = !HasBit(mask, 7);
    } else if (in.IsCSVActivated(1) || in.IsCSVActivated(2)) {
      in.ReadUChar(mask, "Mask1");
    }
    QelReadNonZeros(in, mask, u, v);
  }
  if (hasUnits) {
    in.ReadDouble(unitU, "UnitU");
    in.ReadDouble(unitV, "UnitV");
  }
  limits[0] = limits[1] = -infinite;
  limits[2] = limits[3] = infinite;
  if (hasLimits) {
    in.ReadDouble(limits[0], "UMin");
    in.ReadDouble(limits[2], "UMax");
    in.ReadDouble(limits[1], "VMin");
    in.ReadDouble(limits[3], "VMax");
  }
  if (!(unitU > 0 && unitV > 0 && u.Norm() >= 0.5 && v.Norm() >= 0.5))
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelPlaneKvo", __LINE__);
}

void QelPlaneKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(this, 0, 0);
  Record{_frame, GetStoredLimits().GetExtremities()}.Write(*out, GetInfinite());
}

void QelPlaneKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  Record record{};
  record.Read(*in, GetInfinite());
  _frame = record.frame;
  StoreLimits(record.limits[0], record.limits[1], record.limits[2], record.limits[3]);
  SaveLimitData(*in);
}

void QelPlaneKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                             QelListPtrQelIKvoObject&,
                                                             LimitCompactInfo& limits) {
  if (!stream) return QelKvonull();
  Record record{};
  record.Read(*stream, GetInfinite());
  std::copy(record.limits.begin(), record.limits.end(), limits.values);
}
