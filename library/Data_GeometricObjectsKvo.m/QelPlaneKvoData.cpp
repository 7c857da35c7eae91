#include <algorithm>
#include <bit>

#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

namespace {

// Options of the stream that leave out what is usual. The first one goes further, and wins.
constexpr unsigned kShortMaskOption = 0x2000000, kByteMaskOption = 0x2000;

// The short mask: bits 0 to 2 for coordinates of the origin that are zero, then, for each direction, whether
// it is an axis of space, and its components that are zero. An axis needs no numbers at all.
constexpr int kAxisU = 3, kZerosU = 4, kAxisV = 7, kZerosV = 8, kUnits = 11, kLimits = 12;

template <class Value>
unsigned GetZeros(const Value& value) {
  unsigned zeros = 0;
  for (int k = 0; k < 3; ++k) zeros |= (value[k] == 0.0) << k;
  return zeros;
}

bool IsAxis(const QelMathVector& v) { return std::popcount(GetZeros(v)) == 2 && v[0] + v[1] + v[2] == 1.0; }

// The components that the short mask leaves out, as a mask for both directions.
unsigned char GetLeftOut(unsigned mask) {
  const unsigned u = mask >> kAxisU & 1 ? 7 : mask >> kZerosU & 7;
  const unsigned v = mask >> kAxisV & 1 ? 7 : mask >> kZerosV & 7;
  return static_cast<unsigned char>(u | v << 3);
}

}  // namespace

// What is stored of a plane. Limits that reach to both ends of the model count as usual.
struct QelPlaneKvo::Record {
  Frame frame;
  double limits[4];  // start u, start v, end u, end v

  void Write(QelKvoStreamImpl& out, double infinite) const;
  void Read(QelKvoStreamImpl& in, double infinite);
};

void QelPlaneKvo::Record::Write(QelKvoStreamImpl& out, double infinite) const {
  const auto& [origin, u, v, unitU, unitV] = frame;
  const double greatest[] = {-infinite, -infinite, infinite, infinite};
  bool hasUnits = !(unitU == 1.0 && unitV == 1.0);
  bool hasLimits = !std::equal(limits, limits + 4, greatest);
  if (out.GetOptions() & kShortMaskOption) {
    const unsigned mask = GetZeros(origin) | IsAxis(u) << kAxisU | GetZeros(u) << kZerosU |
                          IsAxis(v) << kAxisV | GetZeros(v) << kZerosV | !hasUnits << kUnits |
                          !hasLimits << kLimits;
    out.WriteUShort(static_cast<std::uint16_t>(mask), "InfoCompact");
    for (int k = 0; k < 3; ++k) {
      if (!(mask >> k & 1)) out.WriteDouble(origin[k], "Origin");
    }
    QelWriteNonZeros(out, GetLeftOut(mask), u, v);
  } else {
    out.WritePoint(origin, "Origin");
    if (out.GetOptions() & kByteMaskOption) {
      const unsigned mask = QelGetMaskOfZeros(u, v) | !hasUnits << 6 | !hasLimits << 7;
      out.WriteUChar(static_cast<unsigned char>(mask), "InfoCompact");
      QelWriteNonZeros(out, static_cast<unsigned char>(mask), u, v);
    } else {
      hasUnits = hasLimits = true;
      const bool compactsU = out.IsCSVActivated(1), compactsV = out.IsCSVActivated(2);
      if (compactsU || compactsV) {
        const unsigned mask = (compactsU ? GetZeros(u) : 0) | (compactsV ? GetZeros(v) : 0) << 3;
        out.WriteUChar(static_cast<unsigned char>(mask), "Mask1");
        QelWriteNonZeros(out, static_cast<unsigned char>(mask), u, v);
      } else {
        out.WriteVector(u, "U");
        out.WriteVector(v, "V");
      }
    }
  }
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
  if (in.GetOptions() & kShortMaskOption) {
    std::uint16_t mask = 0;
    in.ReadUShort(mask, "InfoCompact");
    for (int k = 0; k < 3; ++k) {
      origin[k] = 0.0;
      if (!(mask >> k & 1)) in.ReadDouble(origin[k], "Origin");
    }
    QelReadNonZeros(in, GetLeftOut(mask), u, v);
    for (int k = 0; k < 3; ++k) {
      if (mask >> kAxisU & 1) u[k] = mask >> (kZerosU + k) & 1 ? 0.0 : 1.0;
      if (mask >> kAxisV & 1) v[k] = mask >> (kZerosV + k) & 1 ? 0.0 : 1.0;
    }
    hasUnits = !(mask >> kUnits & 1);
    hasLimits = !(mask >> kLimits & 1);
  } else {
    in.ReadPoint(origin, "Origin");
    if (in.GetOptions() & kByteMaskOption) {
      unsigned char mask = 0;
      in.ReadUChar(mask, "InfoCompact");
      QelReadNonZeros(in, mask, u, v);
      hasUnits = !(mask >> 6 & 1);
      hasLimits = !(mask >> 7 & 1);
    } else if (in.IsCSVActivated(1) || in.IsCSVActivated(2)) {
      unsigned char mask = 0;
      in.ReadUChar(mask, "Mask1");
      QelReadNonZeros(in, mask, u, v);
    } else {
      in.ReadVector(u, "U");
      in.ReadVector(v, "V");
    }
  }
  unitU = unitV = 1.0;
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
  Record record{_frame, {}};
  double* const limits = record.limits;
  GetStoredLimits().GetExtremities(limits[0], limits[1], limits[2], limits[3]);
  record.Write(*out, GetInfinite());
}

void QelPlaneKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  Record record;
  record.Read(*in, GetInfinite());
  _frame = record.frame;
  StoreLimits(record.limits[0], record.limits[1], record.limits[2], record.limits[3]);

  // Records of curves on the plane leave out limits that are its own.
  QelKvoStreamKvoImpl* const engine = in->CastToKvoImpl();
  if (!engine || !engine->IsSavingLimitData()) return;
  double limits[4];
  GetLimits().GetExtremities(limits[0], limits[1], limits[2], limits[3]);
  engine->SaveLimitData_Partial(GetInterface(), limits, nullptr);
}

void QelPlaneKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                             QelListPtrQelIKvoObject&,
                                                             LimitCompactInfo& limits) {
  if (!stream) return QelKvonull();
  Record record;
  record.Read(*stream, GetInfinite());
  std::copy(record.limits, record.limits + 4, limits.values);
}
