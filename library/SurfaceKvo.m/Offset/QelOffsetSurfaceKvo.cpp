/*
 * Ties together a reference surface, a held surface that is its offset, the signed distance, the
 * kind and the limits, and keeps them consistent through set-up, trimming, copies and motions.
 * Both Set methods check first, then link, then store the distance, the kind and the limits, and
 * announce the change last. The parameter methods share FindParamMap, which works out the map at
 * each call from the two surfaces as they are, so no stored map can go stale. Stored limits may
 * reach beyond the held surface: readers get them cut, while code that maps them takes them uncut.
 */
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"

#include <algorithm>
#include <memory>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSweepSurface.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelTwx_CHECKUP.h"

QEL_KVO_CLASS_ENTRY(QelOffsetSurface, QelOffsetSurfaceKvo)

// --- Kinds

namespace {

struct KindInfo {
  int persistentType;
  const char* name;
};

// In the order of the enumeration.
constexpr KindInfo kKinds[] = {{215, "ProcOffsetSurface"},
                               {201, "Cylinder"},
                               {203, "Sphere"},
                               {204, "Torus"},
                               {202, "Cone"},
                               {200, "Plane"},
                               {216, "GenericFillet"},
                               {211, "RevolutionSurface"},
                               {210, "TabulatedCylinder"},
                               {231, "Nurbs"},
                               {0, "Other (abnormal!)"}};

}  // namespace

// The row where the search stops is the kind: type 203 fails against 215 and 201 and stops at row
// 2, Sphere. A missing object matches no row, so the loop runs on to Other, whose own number is
// never compared.
QelOffsetSurfaceKvo::Kind QelOffsetSurfaceKvo::FindKind(const QelSurface* geometry) {
  const QelKvoObject* const object = GetImplKvo(geometry);
  int kind = 0;
  while (kind < Other && !(object && object->GetType() == kKinds[kind].persistentType)) ++kind;
  return static_cast<Kind>(kind);
}

const char* QelOffsetSurfaceKvo::GetKindName(Kind kind) { return kKinds[kind].name; }

// --- Set-up

void QelOffsetSurfaceKvo::Set(double offset, QelSurface* reference, QelSurface* geometry) {
  // All checks come before Link, the first step that changes this object, so a check that throws
  // leaves the earlier definition whole.
  QelCheckNumber(offset, "Offset");
  QelSurface* const own = QelOwnInterface(reference);
  QelSurface* const shape = QelOwnInterface(geometry);
  QelCheckPointer(GetImplKvo(own), "Surface pointer");
  QelCheckPointer(GetImplKvo(shape), "Surface pointer");
  GetUses().RefuseCircle(own);
  Link(own, shape);
  _offset = offset;
  _kind = FindKind(shape);
  StoreLimits(shape->GetMaxLimits());
  DefinitionHasChanged();
}

void QelOffsetSurfaceKvo::Set(double offset, QelSurface* reference, const QelSurLimits& limits) {
  QelCheckNumber(offset, "Offset");
  QelCheckOptionalLimits(limits);
  QelSurface* const own = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(own), "Surface pointer");
  GetUses().RefuseCircle(own);
  QelSurLimits asked = limits.IsEmpty() ? own->GetLimits() : limits;
  asked.SetParamReference(own->GetParamReference());

  // CreateOffset can hand back a map from parameters on the reference to those on the offset,
  // which the unique_ptr below then owns. Null means that the parameters agree, and the asked
  // limits are stored as they are.
  QelMathTransformation2D* given = nullptr;
  // Has to be read before CreateOffset: afterwards it would take in the tags of the new objects
  // too.
  const unsigned lastTag = GetLastTag();
  QelSurface* const shape = own->CreateOffset(GetFactory(), offset, asked, given);
  const std::unique_ptr<const QelMathTransformation2D> map(given);
  QelSurLimits onOffset = asked;
  if (map) asked.ApplyTransformation2D(*map, onOffset);
  Adopt(
      shape, [&] { Link(own, shape); }, lastTag);
  _offset = offset;
  // The kind of an image is that of what it shows.
  const bool isImage = shape->IsATypeOf(QelLinearTransfoSurface::TypeCode);
  _kind =
      FindKind(isImage ? QelImplOf<const QelLinearTransfoSurfaceKvo>(*shape).GetReferenceSurface() : shape);
  StoreLimits(onOffset);
  DefinitionHasChanged();
}

void QelOffsetSurfaceKvo::Link(QelSurface* reference, QelSurface* held) {
  HoldWith(held, _reference, reference, QelKvoSubscription);
}

// A geometry with no object behind it is ignored here, where Set would fail its check. The
// reference and the distance stay as they were.
void QelOffsetSurfaceKvo::ReplaceOffsetGeometry(QelSurface* geometry) {
  QelSurface* const shape = QelOwnInterface(geometry);
  if (!GetImplKvo(shape)) return;
  Hold(shape);
  _kind = Nurbs;  // whatever it is: that is what callers put in here
  StoreLimits(shape->GetMaxLimits());
  DefinitionHasChanged();
}

// --- Changes of the reference

// What is removable was made for other objects. Only what a caller holds can change by itself.
bool QelOffsetSurfaceKvo::StandsBeside(const QelSurfaceKvo& surface) const {
  const QelKvoObject* const held = GetImplKvo(GetHeld());
  if (!held || !held->IsRemovable()) return false;  // gone, or the caller's
  const std::vector<const QelKvoObject*> needed = held->GetUses().GetNeededObjects();
  // Three cases: if the held surface needs nothing, all_of over the empty list is true and the
  // answer is no. If it needs the given surface itself, find succeeds and the answer is no. If it
  // needs a curve that isn't removable, and not the given surface, the answer is yes.
  return std::find(needed.begin(), needed.end(), &surface) == needed.end() &&
         !std::all_of(needed.begin(), needed.end(),
                      [](const QelKvoObject* object) { return object->IsRemovable(); });
}

void QelOffsetSurfaceKvo::KeepShape() {
  const unsigned lastTag = GetLastTag();
  QelCloneManager copies(GetFactory(), QelDeepDuplicate);
  // Finish is reached only once the copy is adopted, so an exception on the way leaves this work
  // marked as unfinished.
  QelUnfinishedWork work(GetFactory());
  auto* const copy = static_cast<QelSurface*>(copies.ReadImage(GetHeld()));
  Adopt(
      copy, [&] { Hold(copy); }, lastTag);
  work.Finish();
  SetDiff_Modified(1);
}

void QelOffsetSurfaceKvo::ComeAlongOrKeepShape(QelTransfoManager& manager) {
  if (manager.IsAdded(GetInterface()) || manager.IsAdded(GetHeld())) return;
  // Only a similitude keeps an offset an offset. Stretch a sphere of radius 1 and its offset of
  // radius 2 by two along x: the gap becomes 2 along x but stays 1 along y.
  if (manager.IsSimilitude() && manager.IsAdded(GetReference()) && manager.MovesItself(GetHeld())) {
    manager.BringAlong(GetInterface());
  } else if (manager.KeepUser(*this)) {
    KeepShape();
  }
}

// --- Parameters on the reference and on the offset

QelMathTransformation2D QelOffsetSurfaceKvo::FindParamMap() const {
  const QelSurface* const shape = _reference ? _reference->GetGeometricRep() : nullptr;
  // Without a shape to compare with, the problem is reported and the default map goes back, so
  // callers that only apply the map need no case of their own.
  if (!GetImplKvo(shape)) {
    QelKvonull();
    return {};
  }
  const QelSurfaceKvo& held = Held();
  QelMathTransformation2D map;
  if (held.IsATypeOf(QelCylinder::TypeCode) && shape->IsATypeOf(QelCylinder::TypeCode)) {
    // The same angle.
    QelMathTransformation1D onHeld, onReference;
    held.GetMappingU(onHeld);
    shape->GetMappingU(onReference);
    double a, b, shift;
    onHeld.GetCoef(a, shift);
    onReference.GetCoef(b, shift);
    // Equal angles mean a * uHeld = b * uReference. With a = 0.05 and b = 0.1 the factor is 2: u =
    // 10 on the reference is angle 1, which is u = 20 on the held cylinder. The v parameter passes
    // unchanged.
    map.SetCoef(b / a, 0, 0, 1, 0, 0);
  } else if (held.IsATypeOf(QelPlane::TypeCode) && shape->IsATypeOf(QelPlane::TypeCode)) {
    // Far apart, so that a small turn isn't lost.
    const QelMathPoint2D from[] = {{0, 0}, {1000, 0}, {0, 1000}};
    QelMathPoint2D to[3];
    // Each point is taken on the reference plane, moved along the normal by the distance and read
    // back in the held plane's parameters. Three pairs fix a plane map completely. If the held
    // origin lies 5 further along u, the points become (-5, 0), (995, 0) and (-5, 1000), a shift
    // by -5.
    for (int k = 0; k < 3; ++k) {
      const QelSurParam param(from[k].GetX(), from[k].GetY(), shape->GetParamReference());
      QelSurParam found;
      held.GetParam(shape->EvalPoint(param) + _offset * shape->EvalNormal(param), found);
      const auto [u, v] = found.GetParams();
      to[k] = {u, v};
    }
    map = QelMathTransformation2D(from, to);
  }
  // A map that passes for the identity is replaced by the default one, so that parameters don't
  // pick up rounding on their way.
  return IsIdentity2D(map, 1) ? QelMathTransformation2D() : map;
}

void QelOffsetSurfaceKvo::GetOffsetParam(const QelSurParam& onReference, QelSurParam& onOffset) const {
  const auto [u, v] = onReference.GetParams();
  const QelMathPoint2D place = FindParamMap() * QelMathPoint2D(u, v);
  CreateParam(place.GetX(), place.GetY(), onOffset);
}

void QelOffsetSurfaceKvo::GetReferenceParam(const QelSurParam& onOffset, QelSurParam& onReference) const {
  QelMathTransformation2D inverse;
  // The map can't be turned back if it flattens the plane; then, as without a reference,
  // onReference is left untouched.
  if (!_reference || FindParamMap().GetInverse(inverse) != 0) return QelKvonull();
  const auto [u, v] = onOffset.GetParams();
  const QelMathPoint2D place = inverse * QelMathPoint2D(u, v);
  _reference->CreateParam(place.GetX(), place.GetY(), onReference);
}

QelPCurve* QelOffsetSurfaceKvo::CreatePCurveOnOffset(const QelPCurve* onReference) const {
  QelCheckPointer(onReference, "Curve pointer");
  const QelMathTransformation2D map = FindParamMap();
  QelPCurve* result = nullptr;
  QelMathTransformation1D alongCurve;
  onReference->CloneAndTransform2D(&map, GetOwnSurface(), result, &alongCurve);
  return result ? result : QelNoObject();
}

// --- Limits

QelSurLimits QelOffsetSurfaceKvo::CutToHeld(const QelSurLimits& limits) const {
  // The limits are put in order first, so that ends given the wrong way round are cut as the range
  // they span.
  return KeepWithin(GetMaxLimits(), InOrder(limits));
}

void QelOffsetSurfaceKvo::GetLimits(QelSurLimits& limits) const {
  QelSurfaceKvo::GetLimits(limits);
  // Cutting happens at each reading and the stored limits stay. If 0 to 10 is stored and the held
  // surface reaches to 8, readers get 0 to 8, and 0 to 10 again once it reaches that far.
  limits = CutToHeld(limits);
}

void QelOffsetSurfaceKvo::SetLimits(const QelSurLimits& limits) {
  QelCheckLimits(limits, GetMaxLimits(), GetToleranceObject());
  QelSurface* const held = GetHeld();
  // Relies on Cylinder, Sphere, Torus and Cone being neighbours in Kind. For these the held
  // surface keeps its own u range, and the asked one is kept only here: asking a full cylinder for
  // u from 1 to 2 and v from 0 to 5 trims the held one in v alone, while this surface stores both
  // ranges.
  const bool keepsU = _kind >= Cylinder && _kind <= Cone;
  const QelMathInterval u = (keepsU ? held->GetLimits() : limits).GetRangeU(), v = limits.GetRangeV();
  held->SetLimits({u.GetLow(), v.GetLow(), u.GetHigh(), v.GetHigh(), held->GetParamReference()});
  StoreLimits(limits);
  IsTrimmed(1);
}

// --- Copies and motions

bool QelOffsetSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  QelIKvoObject* const image = manager.ReadImage(static_cast<const QelOffsetSurfaceKvo&>(source)._reference);
  if (!image || !image->IsATypeOf(QelSurface::TypeCode)) return false;
  // SubscribeTo needs the old pointer to end the old subscription, so _reference may change only
  // after it. MoveDefinition and Clear keep the same order.
  SubscribeTo(image, _reference, QelKvoSubscription);
  _reference = static_cast<QelSurface*>(image);
  return QelSpecSurfaceBaseKvo::CopyFrom(source, manager);
}

void QelOffsetSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& surface = static_cast<const QelOffsetSurfaceKvo&>(source);
  _offset = surface._offset;
  // Copied, not found again from the geometry: after ReplaceOffsetGeometry the kind is Nurbs
  // whatever is held, and FindKind could give another answer.
  _kind = surface._kind;
  CopyLimits(surface);
}

QelKvoAttrReframeDesignLimits* QelOffsetSurfaceKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                        const QelCloneManager* manager) {
  QelKvoAttrReframeDesignLimits* const change =
      QelSpecSurfaceBaseKvo::ReframeDesignLimits(oldInfinite, manager);
  if (!change) return nullptr;
  QelSurLimits limits;
  QelSurfaceKvo::GetLimits(limits);  // uncut: they are on the held surface as it was
  // The input is a temporary copy, because the result is written into limits itself.
  QelSurLimits(limits).ApplyTransformation2D(*change->GetMapUV(), limits);
  StoreLimits(limits);
  return change;
}

void QelOffsetSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  QelSurface *reference = nullptr, *held = nullptr;
  const QelMathTransformation2D *mapOfReference = nullptr, *map = nullptr;
  manager.ComputeUV(_reference, reference, mapOfReference);
  // Leaves before anything of this surface has changed, so the old links, distance and limits
  // still belong together.
  if (!reference) return QelKvonull();
  manager.ComputeUV(GetHeld(), held, map);
  QelSurLimits limits;
  QelSurfaceKvo::GetLimits(limits);  // uncut: the held surface can have moved already
  if (map) QelSurLimits(limits).ApplyTransformation2D(*map, limits);
  QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);
  SubscribeTo(reference, _reference, QelKvoSubscription);
  _reference = reference;
  // The parameter map counts as well as the motion: exchanging u and v turns the normal Su x Sv
  // round, and a signed distance depends on its side.
  _offset = QelProcOffsetSurfaceKvo::GetMovedOffset(_offset, motion, mapOfReference);
  // Cut only now, after the base class has moved what is held, so that the limits meet the bounds
  // of the moved surface.
  StoreLimits(CutToHeld(limits));
}

void QelOffsetSurfaceKvo::Clear() {
  QelSpecSurfaceBaseKvo::Clear();
  SubscribeTo(nullptr, _reference, QelKvoSubscription);
  // From here on _reference is null, which is why the methods that follow it test it first.
  _reference = nullptr;
}

// --- Links and queries

void QelOffsetSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(_reference, QelNeeded::FromOutside, "Reference");
  ListHeld(list, "OffsetSurface");
}

void QelOffsetSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                         QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCollectLimits) {
    QelMathTransformation2D toReference;
    // Limits arrive in this surface's parameters and have to be taken back before the reference
    // sees them: with a cylinder factor of 2, u from 0 to 20 here is 0 to 10 there.
    if (!_reference || FindParamMap().GetInverse(toReference) != 0) return QelKvonull();
    QelSurLimits onReference;
    limits.ApplyTransformation2D(toReference, onReference);
    PassQueryTo(_reference, onReference, manager);
  }
  QelSpecSurfaceBaseKvo::PropagateQuery(from, limits, manager);
}

unsigned QelOffsetSurfaceKvo::QueryLimitsManagement(QelSurLimits* limits) const {
  const auto* const reference = static_cast<const QelSurfaceKvo*>(GetImplKvo(_reference));
  if (!reference || _kind == GenericFillet) return QelLimitsFollow;
  // Growth is promised only if the reference has all bits of QelLimitsGrow; comparing with the
  // mask, not with zero, rules out a partial match.
  return (reference->QueryLimitsManagement(limits) & QelLimitsGrow) == QelLimitsGrow
             ? QelLimitsFollow | QelLimitsGrow
             : QelLimitsFollow;
}

// --- Comparison and dump

bool QelOffsetSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                            QelCompareResult& result) const {
  const auto& surface = static_cast<const QelOffsetSurfaceKvo&>(other);
  if (!CompareGeometricEntities(GetHeld(), surface.GetHeld(), context, result)) return false;
  // Has to come before the test for equal kinds, or two surfaces of unknown kind would pass as
  // alike.
  if (_kind == Other || surface._kind == Other) return result.SetOutcome(QelCompareError);
  if (_kind != surface._kind) return result.SetOutcome(QelCompareDifferent);
  return CompareLimits(other, context, result) &&
         SameData(_offset, surface._offset, context.GetTolerance(), result) &&
         CompareGeometricEntities(_reference, surface._reference, context, result);
}

// The offset of a sweep stands on what the sweep holds now.
void QelOffsetSurfaceKvo::CheckDefinition(QelTwx_CHECKUP& report) {
  if (!_reference || !GetHeld()) return QelKvonull();
  if (!_reference->IsATypeOf(QelSweepSurface::TypeCode) ||
      !GetHeld()->IsATypeOf(QelProcOffsetSurface::TypeCode))
    return;
  auto* const shape = const_cast<QelSurface*>(_reference->GetGeometricRep());
  QelSurface* const below = QelImplOf<const QelProcOffsetSurfaceKvo>(*GetHeld()).GetReferenceSurface();
  // Compares the objects, not their shapes: an equal copy below the held surface is reported too,
  // since it wouldn't follow the sweep.
  if (below == shape) return;
  report.PotDeVin(QelKvoInconsistent, this, "OffSetSurface", "IncoherantDependancy",
                  {_reference, shape, GetHeld(), below});
}

void QelOffsetSurfaceKvo::GetSessionType(QelUnicodeString& type) const {
  QelSpecSurfaceBaseKvo::GetSessionType(type);
  type.Append(".");
  // The table's text for Other is meant for dumps; the type name gets the plain word.
  type.Append(_kind == Other ? "Other" : GetKindName(_kind));
}

void QelOffsetSurfaceKvo::Dump(QelKvoOutput& output) const {
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  output << " OffsetSurface of Type : " << GetKindName(_kind) << "\n"
         << " Limits of OffsetSurface : \n"
         << " MinU = " << startU << " / MaxU = " << endU << "\n"
         << " MinV = " << startV << " / MaxV = " << endV << "\n";
  if (!GetHeld() || !_reference) return QelKvonull();
  // The first line names the held geometry; the reference has its own line after the distance.
  output << " Refers to Surface " << GetHeld()->IsA() << " " << GetHeld()->GetTag() << "\n"
         << " Offset is " << _offset << "\n"
         << " Reference is " << _reference->IsA() << _reference->GetTag() << "\n";
}
