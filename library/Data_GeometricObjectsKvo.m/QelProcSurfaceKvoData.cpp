/*
 * Streams a surface that is defined by a reference surface, limits and a definition. The
 * definition writes its kind itself, but the reader takes the kind first, to check it before it
 * makes the definition and lets Part read the rest.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

int QelProcSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  return _definition ? _definition->IsStreamable(version, exact) : 1;
}

void QelProcSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelSurface* reference = GetReferenceSurface();
  record.PlainLink(reference, "Refer Surface");
  double u0 = 0, v0 = 0, u1 = 0, v1 = 0;
  if (record.IsWriting()) GetLimits().GetExtremities(u0, v0, u1, v1);
  // The record holds both u limits before the v limits, unlike the argument order of
  // GetExtremities.
  record.Field(u0, "Start u");
  record.Field(u1, "End u");
  record.Field(v0, "Start v");
  record.Field(v1, "End v");
  if (record.IsWriting()) return record.Part(*_definition);  // begins with its kind

  std::int32_t kind = 0;
  record.Field(kind, "Type");
  if (!reference) RefuseRecord("Refer Surface");
  if (kind != QelProcSurfaceLinear2DKind) RefuseRecord("Type");
  auto definition = std::make_unique<QelProcSurfaceLinear2D>(reference);
  definition->SetLimits(QelSurLimits(u0, v0, u1, v1, nullptr), GetParamReference());
  record.Part(*definition);
  if (!definition->IsSound()) RefuseRecord("Limits");
  // Has to precede the last check, which asks the surface for its limits.
  Store(std::move(definition));
  // Damaged ones can leave a part without end, which can't be saved.
  for (const double end : GetLimits().GetExtremities())
    if (!std::isfinite(end)) RefuseRecord("Limits");
}
