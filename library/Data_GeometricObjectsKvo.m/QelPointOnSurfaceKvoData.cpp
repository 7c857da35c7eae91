#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"

#include <cmath>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelSurfaceSource.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kGlobalValues = 1007;  // the first version that stores them

}  // namespace

void QelPointOnSurfaceKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteSupport(*out);
  out->WriteDouble(_uv[0], "U");
  out->WriteDouble(_uv[1], "V");
}

void QelPointOnSurfaceKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadSupport<QelSurface>(links, stream);
  in->SkipRemainingLinkedObjectsToRead();
  in->ReadDouble(_uv[0], "U");
  in->ReadDouble(_uv[1], "V");
  if (in->GetVersion() >= kGlobalValues || in->GetNumberOfBytesToRead() == 0) return;

  std::int32_t patchU = 0, patchV = 0;
  in->ReadLong(patchU, "PartNumberU");
  in->ReadLong(patchV, "PartNumberV");
  const QelSurfaceSource* const surface = QelSourceOf(GetSurface());
  if (!surface) return QelKvonull();
  QelSurParam(_uv[0], patchU, _uv[1], patchV, surface->GetParamReference()).GetParams(_uv[0], _uv[1]);
  if (!(std::isfinite(_uv[0]) && std::isfinite(_uv[1]))) in->ThrowBadValue("PartNumber");
}
