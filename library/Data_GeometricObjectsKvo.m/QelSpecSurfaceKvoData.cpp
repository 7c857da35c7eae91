/*
 * Exchanges a surface that is held together with the definition it was made from. The links come
 * first, then the definition, which starts with its type. Reading checks the links, builds a
 * bisector definition around the curves and stores both at the end.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceKvo.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/stream/QelKvoStreamImpl.h"

// Without a definition, or below the first version for it, the answer is 0 and not exact;
// otherwise the definition decides.
int QelSpecSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  constexpr int kWithBisectors = 1007;
  exact = 0;
  return _definition && version >= kWithBisectors ? _definition->IsStreamable(version, exact) : 0;
}

void QelSpecSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelSurface* held = GetHeld();
  record.PlainLink(held, "SpecSurface");
  Curves curves(_definition.get());
  // Behind the held surface stand either three links, with an edge curve and two PCurves, or one
  // PCurve alone.
  const bool hasEdge = record.IsWriting() ? curves.edge != nullptr : record.GetRemainingLinks() == 3;
  if (hasEdge) record.PlainLink(curves.edge, "EdgeCurve");
  record.PlainLink(curves.first, "PCurve1");
  if (hasEdge) record.PlainLink(curves.second, "PCurve2");
  if (record.IsWriting()) return record.Part(*_definition);  // begins with its type

  if (record.GetRemainingLinks() != 0) RefuseRecord("PCurve2");
  std::int16_t type = 0;
  // Read here, because it must be known before a definition can be made; Part below then goes on
  // behind it.
  record.Field(type, "Type");
  if (type != QelSpecSurfaceBissector) RefuseRecord("Type");
  if (!GetImplKvo(held)) RefuseRecord("SpecSurface");
  if (!GetImplKvo(curves.first)) RefuseRecord("PCurve1");
  if (hasEdge && (!GetImplKvo(curves.edge) || !GetImplKvo(curves.second))) RefuseRecord("EdgeCurve");
  auto definition = std::make_unique<QelSpecBissectorSurfaceDef>();
  definition->SetBissectorData(curves.edge, curves.first, curves.second);
  record.Part(*definition);
  Store(std::move(definition), held);
}
