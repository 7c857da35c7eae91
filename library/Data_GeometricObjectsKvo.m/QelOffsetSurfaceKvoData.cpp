/*
 * Writes and reads an offset surface: the links to the held and the reference surface, the offset,
 * the kind and the limits in u and v. One routine serves both directions, so the fields must keep
 * their order; on reading, the checks come before the two surfaces are linked. _IsStreamable
 * answers whether a version can take the kind and whether it comes back unchanged.
 */
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Stream versions.
constexpr int kWithOffsets = 1002, kWithLimits = 1007, kWithFillets = 1010, kWithAllKinds = 1104;
constexpr std::int16_t kOther = 100;

}  // namespace

int QelOffsetSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  const bool canBeWritten = version >= (_kind <= GenericFillet ? kWithOffsets : kWithAllKinds);
  // A GenericFillet at version 1005 can be written but not exactly, since Exchange then stores
  // ProcOffset in its place.
  exact = canBeWritten && (_kind != GenericFillet || version >= kWithFillets);
  return canBeWritten;
}

void QelOffsetSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelSurface *held = GetHeld(), *reference = _reference;
  record.PlainLink(held, "OffsetSurface");
  record.PlainLink(reference, "Reference");
  record.Field(_offset, "Offset");

  const int version = record.GetVersion();
  const bool isKnown =
      _kind < GenericFillet || version >= (_kind == GenericFillet ? kWithFillets : kWithAllKinds);
  std::int16_t kind = static_cast<std::int16_t>(isKnown ? _kind : ProcOffset);
  if (isKnown && _kind == Other) kind = kOther;
  record.Field(kind, "Type");
  const bool hasLimits = record.IsWriting() || version >= kWithLimits || record.HasMore(1);
  double ends[4] = {};  // start u, end u, start v, end v
  if (record.IsWriting()) {
    QelSurLimits stored;
    QelSurfaceKvo::GetLimits(stored);
    // GetExtremities gives both starts before both ends, hence the indices 0, 2, 1, 3.
    InOrder(stored).GetExtremities(ends[0], ends[2], ends[1], ends[3]);
  }
  if (hasLimits) record.Fields(ends, 4, "Limits");
  if (record.IsWriting()) return;

  if (!GetImplKvo(held)) RefuseRecord("OffsetSurface");
  if (!GetImplKvo(reference)) RefuseRecord("Reference");
  // Negated, so that a NaN is refused, too.
  if (hasLimits && !(ends[0] <= ends[1] && ends[2] <= ends[3])) RefuseRecord("Limits");
  Link(reference, held);
  _kind = kind == kOther ? Other : kind >= Cylinder && kind <= Nurbs ? static_cast<Kind>(kind) : ProcOffset;
  if (hasLimits) {
    StoreLimits(ends[0], ends[2], ends[1], ends[3]);
  } else {
    StoreLimits(reference->GetLimits());
  }
}
