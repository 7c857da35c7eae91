/*
 * Streams the support surface and the point's two values on it. Values from old records with patch
 * numbers are local ones, and the reader turns them into global values.
 */
#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"

#include <cmath>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelSurfaceSource.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kGlobalValues = 1007;  // the first version that stores them

}  // namespace

void QelPointOnSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport<QelSurface>(record);
  record.Field(_uv[0], "U");
  record.Field(_uv[1], "V");
  // Old records can tell local values, with the patch that they belong to.
  const bool hasPatch = !record.IsWriting() && record.GetVersion() < kGlobalValues && record.HasMore(1);
  if (!hasPatch) return;

  std::int32_t patchU = 0, patchV = 0;
  record.Field(patchU, "PartNumberU");
  record.Field(patchV, "PartNumberV");
  // The conversion needs the surface's own parameter reference, so the support has to be read
  // before.
  const QelSurfaceSource* const surface = QelSourceOf(GetSurface());
  if (!surface) return QelKvonull();
  QelSurParam(_uv[0], patchU, _uv[1], patchV, surface->GetParamReference()).GetParams(_uv[0], _uv[1]);
  // Converted values that are infinite or not a number are refused.
  if (!(std::isfinite(_uv[0]) && std::isfinite(_uv[1]))) RefuseRecord("PartNumber");
}
