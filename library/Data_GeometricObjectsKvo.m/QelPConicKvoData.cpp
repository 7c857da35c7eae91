// What the records of circles and ellipses in the parameter plane have in common.
#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kFirstVersionWithMinParam = 1012;

}  // namespace

// In local values of a patch. Without the patch numbers it is the first one.
void QelPConicKvo::WriteCenter(QelKvoStreamImpl& out, bool hasPatches) const {
  const QelSurParam center = GetCenter();
  out.WriteDouble(center.GetLocalParamU(), "OrU");
  out.WriteDouble(center.GetLocalParamV(), "OrV");
  if (!hasPatches) return;
  out.WriteLong(center.GetPatchU(), "OrIU");
  out.WriteLong(center.GetPatchV(), "OrIV");
}

QelMathVector2D QelPConicKvo::ReadCenter(QelKvoStreamImpl& in, const QelSurfaceKvo& surface,
                                         bool hasPatches) {
  QelParamData u, v;
  in.ReadDouble(u.LocalValue, "OrU");
  in.ReadDouble(v.LocalValue, "OrV");
  u.ArcNumber = v.ArcNumber = 1;
  if (hasPatches) {
    int offsetU, countU, offsetV, countV;
    surface.GetArcIndexing(offsetU, countU, offsetV, countV);
    in.ReadLong(u.ArcNumber, "OrIU");
    in.CheckIndex(u.ArcNumber, 1 - offsetU, countU - offsetU, "OrIU");
    in.ReadLong(v.ArcNumber, "OrIV");
    in.CheckIndex(v.ArcNumber, 1 - offsetV, countV - offsetV, "OrIV");
  }
  const QelSurParamReference& reference = *surface.GetParamReference();
  return {reference.ComputeGlobalParamU(u), reference.ComputeGlobalParamV(v)};
}

void QelPConicKvo::WriteTurn(QelKvoStreamImpl& out) const {
  if (out.GetVersion() >= kFirstVersionWithMinParam) out.WriteDouble(_turn.GetLow(), "MinParam");
}

// The minor axis can be the longer one. Older records don't tell the turn, and one that doesn't hold the
// limits is of no use.
void QelPConicKvo::FinishReading(QelKvoStreamImpl& in, const Shape& shape, double start, double end,
                                 double unit) {
  if (!(shape.major > 0)) in.ThrowBadValue("MajorAxis");
  if (!(shape.minor > 0)) in.ThrowBadValue("MinorAxis");
  if (!(start <= end)) in.ThrowBadValue("End");
  StoreShape(shape);
  _start = start;
  _end = end;
  _turn = QelParamTurn(GetLengthOf(shape), unit);
  double low = 0;
  const bool hasLow = in.GetVersion() >= kFirstVersionWithMinParam;
  if (hasLow) in.ReadDouble(low, "MinParam");
  if (hasLow) {
    _turn.SetLow(low);
    KeepLimitsInTurn(start, end);
  } else {
    _turn.PlaceAround(start, end, GetToleranceObject());
  }
  if (!_turn.IsValid()) in.ThrowBadValue("Unit");
  SaveLimitData(in);
}
