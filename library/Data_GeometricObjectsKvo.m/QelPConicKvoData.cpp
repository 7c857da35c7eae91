// What the records of circles and ellipses in the parameter plane have in common.
#include <algorithm>

#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithMinParam = 1012;  // stream version

}  // namespace

// In local values of a patch. Without the patch numbers it is the first one. The centre of an arc can lie
// beyond the surface, where patches don't count: then the nearest one tells it.
QelMathVector2D QelPConicKvo::ExchangeCenter(QelKvoStreamImpl& record, const QelSurfaceKvo& surface,
                                             const QelSurParam& center, bool hasPatches) {
  const QelSurParamReference& reference = *surface.GetParamReference();
  QelParamData u{center.GetLocalParamU(), 1}, v{center.GetLocalParamV(), 1};
  int offsetU, countU, offsetV, countV;
  if (hasPatches) {
    surface.GetArcIndexing(offsetU, countU, offsetV, countV);
    u.ArcNumber = std::clamp(center.GetPatchU(), 1 - offsetU, countU - offsetU);
    v.ArcNumber = std::clamp(center.GetPatchV(), 1 - offsetV, countV - offsetV);
    if (u.ArcNumber != center.GetPatchU())
      u.LocalValue = center.GetParamU() - reference.ComputeGlobalParamU({0, u.ArcNumber});
    if (v.ArcNumber != center.GetPatchV())
      v.LocalValue = center.GetParamV() - reference.ComputeGlobalParamV({0, v.ArcNumber});
  }
  record.Field(u.LocalValue, "OrU");
  record.Field(v.LocalValue, "OrV");
  if (hasPatches) {
    record.Field(u.ArcNumber, "OrIU");
    record.CheckIndex(u.ArcNumber, 1 - offsetU, countU - offsetU, "OrIU");
    record.Field(v.ArcNumber, "OrIV");
    record.CheckIndex(v.ArcNumber, 1 - offsetV, countV - offsetV, "OrIV");
  }
  return {reference.ComputeGlobalParamU(u), reference.ComputeGlobalParamV(v)};
}

// The minor axis can be the longer one. Older records don't tell the turn, and one that doesn't hold the
// limits is of no use.
void QelPConicKvo::FinishExchange(QelKvoStreamImpl& record, const Shape& shape, double start, double end,
                                  double unit) {
  double low = _turn.GetLow();
  const bool hasLow = record.GetVersion() >= kWithMinParam;
  if (hasLow) record.Field(low, "MinParam");
  if (record.IsWriting()) return;

  if (!(shape.major > 0)) RefuseRecord("MajorAxis");
  if (!(shape.minor > 0)) RefuseRecord("MinorAxis");
  if (!(start <= end)) RefuseRecord("End");
  StoreShape(shape);
  _start = start;
  _end = end;
  _turn = QelParamTurn(GetLengthOf(shape), unit);
  if (hasLow) {
    _turn.SetLow(low);
    KeepLimitsInTurn(start, end);
  } else {
    _turn.PlaceAround(start, end, GetToleranceObject());
  }
  if (!_turn.IsValid()) RefuseRecord("Unit");
  SaveLimitData(record);
}
