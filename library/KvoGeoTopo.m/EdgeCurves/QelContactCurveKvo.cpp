/*
 * Implements a curve that pairs a held edge curve with a surface and leaves the table of maps to
 * the held curve. Both setters link to the new surface first, then store it, then announce the
 * change. Copying and moving find their two images and go through Set, so they pass the same
 * checks as a direct call.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelContactCurveKvo.h"

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QEL_KVO_CLASS_ENTRY(QelContactCurve, QelContactCurveKvo)

// --- Set-up

void QelContactCurveKvo::Set(QelCurve* edgeCurve, QelSurface* surface, const char* operation) {
  QelEdgeCurve* const edge = QelCheckEdgeCurve(edgeCurve);
  QelSurface* const own = QelOwnInterface(surface);
  QelCheckPointer(own, "Surface pointer");
  GetUses().RefuseCircle(own);
  // The new surface is subscribed to before anything is stored. If holding the edge curve then
  // throws, taking back this one subscription restores the former state, since the old surface is
  // left only afterwards.
  SubscribeTo(own, nullptr, QelKvoTrimSubscription);
  try {
    _edgeCurve.Set(edge);
  } catch (...) {
    SubscribeTo(nullptr, own, QelKvoTrimSubscription);
    throw;
  }
  SubscribeTo(nullptr, _surface, QelKvoTrimSubscription);
  _surface = own;
  DefinitionHasChanged(operation);
}

void QelContactCurveKvo::SetSurface(QelSurface* surface) {
  QelSurface* const own = QelOwnInterface(surface);
  // The same surface again announces no change. Null on a curve that has no surface yet also ends
  // here, so null is reported only where there is a surface to lose.
  if (own == _surface) return;
  if (!own) return QelKvonull();
  GetUses().RefuseCircle(own);
  SubscribeTo(own, _surface, QelKvoTrimSubscription);
  _surface = own;
  DefinitionHasChanged();
}

// --- The held edge curve

const QelEdgeCurveRefKvo& QelContactCurveKvo::GetTableOwner() const {
  const QelEdgeCurveRefKvo* const held = Of(_edgeCurve.Get());
  // The held curve can itself be a contact curve, so the question is passed inwards until a curve
  // answers with itself.
  return held ? held->GetTableOwner() : *this;
}

void QelContactCurveKvo::SetLimits(const QelCrvLimits& limits) {
  QelEdgeCurveRefKvo* const held = Of(_edgeCurve.Get());
  if (!held) return QelKvonull();
  held->SetLimits(limits);
  IsTrimmed(1);
}

void QelContactCurveKvo::Lock(const void* owner) {
  // The held curve is locked first and unlocked last, so it stays locked for as long as this one
  // is.
  _edgeCurve.Lock();
  QelEdgeCurveRefKvo::Lock(owner);
}

void QelContactCurveKvo::Unlock(const void* owner) {
  QelEdgeCurveRefKvo::Unlock(owner);
  _edgeCurve.Unlock();
}

QelCurve* QelContactCurveKvo::Simplify(QelSurface* first, QelSurface* second,
                                       QelMathFunctionX*& mapping) const {
  const QelEdgeCurveRefKvo* const held = Of(_edgeCurve.Get());
  QelCurve* const found = held ? held->Simplify(first, second, mapping) : nullptr;
  if (!found) return QelNoObject();
  // What the held curve found is returned bare when it isn't an edge curve or when the surface is
  // neither of the two.
  if (!Of(found) || (_surface != first && _surface != second)) return found;
  return QelCreatorOf(GetFactory()).CreateContactCurve(found, _surface);
}

void QelContactCurveKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(_edgeCurve.Get(), QelNeeded::FromOutside, "Edge Curve");
  list.Add(_surface, QelNeeded::FromOutside, "Surface");
}

void QelContactCurveKvo::Clear() {
  _edgeCurve.Clear();
  SubscribeTo(nullptr, _surface, QelKvoTrimSubscription);  // which can still be asked for
  QelEdgeCurveRefKvo::Clear();
}

// --- Copies and motions

bool QelContactCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& contact = static_cast<const QelContactCurveKvo&>(source);
  auto* const edge = QelCast<QelEdgeCurve>(manager.ReadImage(contact._edgeCurve.Get()));
  auto* const surface = QelCast<QelSurface>(manager.ReadImage(contact._surface));
  // Nothing has been stored yet, so a missing image leaves this object as it was.
  if (!edge || !surface) return false;
  Set(edge, surface, nullptr);
  return true;
}

void QelContactCurveKvo::Move3D(QelTransfoManager& manager) {
  const auto [edge, change] = _edgeCurve.FindMoved(manager);
  QelSurface* surface = nullptr;
  const QelMathTransformation2D* changeOfSurface = nullptr;
  manager.ComputeUV(_surface, surface, changeOfSurface);
  if (!edge || !surface) return QelKvonull();
  // A curve moved in place passes an operation name and can be checked afterwards; a moving copy
  // passes none.
  Set(edge, surface, manager.IsMovingCopy(GetInterface()) ? nullptr : "EdgeCurveRef::Move3D");
  if (change) manager.SetTransfoW(GetInterface(), *change);
}

// --- What there is not

void QelContactCurveKvo::CompareGeometry(const QelGeometryKvo*, QelCompareContext&,
                                         QelCompareResult& result) const {
  result.SetOutcome(QelCompareNotComparable);
}

int QelContactCurveKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 0;
  return 0;
}
