#include <algorithm>

#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kFirstVersionWithMinParam = 1012;
constexpr unsigned kByteMask = 0x2000;  // the stream option that leaves out what is usual

// What the compact record leaves out.
constexpr unsigned char kUsualUnitU = 1, kUsualUnitV = 2, kStartsAtMinParam = 4;

}  // namespace

struct QelCylinderKvo::Record {
  QelMathPoint center;
  QelMathVector u, v;
  double radius = 0, start = 0, end = 0, axisStart = 0, axisEnd = 0, unitU = 1, unitV = 1, minParam = 0;

  void Write(QelKvoStreamImpl& out) const;
  void Read(QelKvoStreamImpl& in, const QelTolerance& tolerance);
  QelParamTurn GetTurn() const { return QelParamTurn(radius, unitU, minParam); }
};

void QelCylinderKvo::Record::Write(QelKvoStreamImpl& out) const {
  const bool isCompact = out.GetOptions() & kByteMask;
  out.WritePoint(center, "Base.Center");
  if (isCompact) {
    const unsigned char zeros = QelGetMaskOfZeros(u, v);
    out.WriteUChar(zeros, "InfoUV");
    QelWriteNonZeros(out, zeros, u, v);
  } else {
    out.WriteVector(u, "Base.U");
    out.WriteVector(v, "Base.V");
  }
  out.WriteDouble(radius, "Base.Radius");
  out.WriteDouble(start, "Base.Start");
  out.WriteDouble(end, "Base.End");
  out.WriteDouble(axisStart, "AxisStart");
  out.WriteDouble(axisEnd, "AxisEnd");
  unsigned char leftOut = 0;
  if (isCompact) {
    if (unitU == 1.0) leftOut |= kUsualUnitU;
    if (unitV == 1.0) leftOut |= kUsualUnitV;
    if (minParam == start) leftOut |= kStartsAtMinParam;
    out.WriteUChar(leftOut, "InfoCompact");
  }
  if (!(leftOut & kUsualUnitU)) out.WriteDouble(unitU, "UnitU");
  if (!(leftOut & kUsualUnitV)) out.WriteDouble(unitV, "UnitV");
  if (isCompact ? !(leftOut & kStartsAtMinParam) : out.GetVersion() >= kFirstVersionWithMinParam)
    out.WriteDouble(minParam, "MinParam");
}

void QelCylinderKvo::Record::Read(QelKvoStreamImpl& in, const QelTolerance& tolerance) {
  const bool isCompact = in.GetOptions() & kByteMask;
  in.ReadPoint(center, "Base.Center");
  if (isCompact) {
    unsigned char zeros = 0;
    in.ReadUChar(zeros, "InfoUV");
    QelReadNonZeros(in, zeros, u, v);
  } else {
    in.ReadVector(u, "Base.U");
    in.ReadVector(v, "Base.V");
  }
  in.ReadDouble(radius, "Base.Radius");
  in.ReadDouble(start, "Base.Start");
  in.ReadDouble(end, "Base.End");
  in.ReadDouble(axisStart, "AxisStart");
  in.ReadDouble(axisEnd, "AxisEnd");
  unsigned char leftOut = 0;
  if (isCompact) in.ReadUChar(leftOut, "InfoCompact");
  if (!(leftOut & kUsualUnitU)) in.ReadDouble(unitU, "UnitU");
  if (!(leftOut & kUsualUnitV)) in.ReadDouble(unitV, "UnitV");
  minParam = start;
  const bool hasMinParam = isCompact || in.GetVersion() >= kFirstVersionWithMinParam;
  if (hasMinParam && !(leftOut & kStartsAtMinParam)) in.ReadDouble(minParam, "MinParam");
  if (!(GetTurn().IsValid() && unitV > 0 && (u ^ v).Norm() >= 0.5))
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelCylinderKvo", __LINE__);
  if (hasMinParam) return;
  QelParamTurn turn = GetTurn();
  turn.PlaceAround(start, end, tolerance);
  minParam = turn.GetLow();
}

void QelCylinderKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(this, 0, 0);
  const Frame& frame = GetFrame();
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  Record{frame.origin,        frame.x, frame.y,           GetRadius(), startU, endU, startV, endV,
         GetTurn().GetUnit(), _unitV,  GetTurn().GetLow()}
      .Write(*out);
}

void QelCylinderKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  Record record;
  record.Read(*in, GetToleranceObject());
  SetFrame({record.center, record.u, record.v, record.u ^ record.v});
  SetTurn(record.GetTurn());
  _unitV = record.unitV;
  StoreLimits(record.start, record.axisStart, record.end, record.axisEnd);
  SaveLimitData(*in);
}

void QelCylinderKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                                QelListPtrQelIKvoObject&,
                                                                LimitCompactInfo& limits) {
  if (!stream) return;
  Record record;
  record.Read(*stream, GetToleranceObject());
  const double reach = GetInfinite() / record.unitV;
  const double values[] = {record.start, std::clamp(record.axisStart, -reach, reach), record.end,
                           std::clamp(record.axisEnd, -reach, reach)};
  std::copy(values, values + 4, limits.values);
}
