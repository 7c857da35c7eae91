/*
 * Answers what a surface is asked by passing it to another surface that it holds. Limits and
 * parameters carry a reference to the surface they belong to, so ParamOn and WithOwnReference
 * exchange it on the way in and out. Adopt takes over a freshly made surface, and MoveDefinition
 * replaces the held one by its moved image. In copies for a version that doesn't know this type
 * the held surface takes its place, which IsReplacedByHeld decides for Clone and CloneAndMove3D
 * alike.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTransfoManager.h"

// The values stay the same; what changes is the reference, so that the held surface gets a
// parameter that counts as its own.
QelSurParam QelSpecSurfaceBaseKvo::ParamOn(const QelSurfaceKvo& held, QelSurParam param) {
  param.SetParamReference(held.GetParamReference());
  return param;
}

QelSurLimits QelSpecSurfaceBaseKvo::WithOwnReference(QelSurLimits limits) const {
  limits.SetParamReference(GetParamReference());
  return limits;
}

// Taken before a surface is made, this tag parts the older objects from those made along with it,
// which Adopt knows by their higher tags. Without a container or its shared data, kNothingElse is
// returned instead.
unsigned QelSpecSurfaceBaseKvo::GetLastTag() const {
  const QelKvoContainer* const container = GetOwningContainer();
  return container && container->GetSharedData() ? container->GetSharedData()->GetLastTag() : kNothingElse;
}

// Makes a new surface part of this one. When link throws, the surface is taken out of its
// container again and the exception goes on to the caller. Its own mode and removability are set
// after link has succeeded.
void QelSpecSurfaceBaseKvo::Adopt(QelSurface* made, const std::function<void()>& link, unsigned lastTag) {
  QelKvoObject* const object = GetImplKvo(made);
  QelCheckPointer(object, "Surface pointer");
  for (const QelKvoObject* const needed : object->GetUses().GetNeededObjects()) {
    // Objects of another container, and those that were there before, keep their mode. With
    // lastTag 40 a needed object with tag 38 is passed over, and one with tag 41 becomes ordinary
    // and removable.
    if (needed->GetOwningContainer() != GetOwningContainer() || needed->GetTag() <= lastTag) continue;
    const_cast<QelKvoObject*>(needed)->SetMode(QelKvoOrdinary);
    const_cast<QelKvoObject*>(needed)->SetRemovable(true);
  }
  try {
    link();
  } catch (...) {
    made->GetContainer()->Remove(made, 0);
    throw;
  }
  object->SetMode(QelKvoOrdinary);
  object->SetRemovable(true);
}

// --- Limits and parameters

void QelSpecSurfaceBaseKvo::GetLimits(QelSurLimits& limits) const {
  limits = WithOwnReference(Held().GetLimits());
}

void QelSpecSurfaceBaseKvo::GetMaxLimits(QelSurLimits& limits) const {
  limits = WithOwnReference(Held().GetMaxLimits());
}

void QelSpecSurfaceBaseKvo::SetLimits(const QelSurLimits& limits) {
  // The held surface keeps the limits, and GetLimits reads them back from there, so a change made
  // to it directly shows here too.
  const_cast<QelSurfaceKvo&>(Held()).SetLimits(limits);
  IsTrimmed(1);
}

QelSolutionDiagnostic QelSpecSurfaceBaseKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  const QelSolutionDiagnostic found = Held().GetParam(point, param);
  // Without a solution param stays as the held surface left it, its reference included.
  if (found != QelSolutionNone) param.SetParamReference(GetParamReference());
  return found;
}

QelSolutionDiagnostic QelSpecSurfaceBaseKvo::GetParam(const QelMathPoint& point, QelSurParam& param,
                                                      const QelSurLimits& limits) const {
  const QelSolutionDiagnostic found = Held().GetParam(point, param, limits);
  if (found != QelSolutionNone) param.SetParamReference(GetParamReference());
  return found;
}

QelSolutionDiagnostic QelSpecSurfaceBaseKvo::GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                                              const QelSurParam& from, const QelSurParam& to,
                                                              double& ratio) const {
  return Held().GetParamOnIsopar(point, iso, from, to, ratio);
}

// --- Evaluation

void QelSpecSurfaceBaseKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  const QelSurfaceKvo& held = Held();
  held.EvalOrders(ParamOn(held, param), order, out);
}

void QelSpecSurfaceBaseKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                    QelMathVector* out) const {
  Held().EvalRow(u, v, order, out);
}

void QelSpecSurfaceBaseKvo::ComputeNormal(const QelSurParam& param, const QelMathVector& Su,
                                          const QelMathVector& Sv, QelMathDirection& normal) const {
  const QelSurfaceKvo& held = Held();
  held.ComputeNormal(ParamOn(held, param), Su, Sv, normal);
}

// --- Equations

void QelSpecSurfaceBaseKvo::Lock(const void* owner) {
  // GetEquation hands out functions of the held surface, so that one is locked before this one and
  // released after it.
  _held.Lock();
  QelSurfaceKvo::Lock(owner);
}

void QelSpecSurfaceBaseKvo::Unlock(const void* owner) {
  QelSurfaceKvo::Unlock(owner);
  _held.Unlock();
}

void QelSpecSurfaceBaseKvo::GetEquation(int i, int j, const QelMathFunctionXY*& x,
                                        const QelMathFunctionXY*& y, const QelMathFunctionXY*& z) const {
  Held().GetEquation(i, j, x, y, z);
}

void QelSpecSurfaceBaseKvo::GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                              const QelMathFunctionXY*& z) const {
  Held().GetGlobalEquation(x, y, z);
}

// --- Shape

QelIsoParameter QelSpecSurfaceBaseKvo::IsLinear() const { return Held().IsLinear(); }

QelIsoParameter QelSpecSurfaceBaseKvo::IsCircular() const { return Held().IsCircular(); }

QelMathCurve* QelSpecSurfaceBaseKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  return Held().GetMathCurve(iso, ParamOn(Held(), param));
}

bool QelSpecSurfaceBaseKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  return Held().HasMathCurve(iso, ParamOn(Held(), param));
}

// --- Iso-parametric curves

QelCurve* QelSpecSurfaceBaseKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                        QelGeoFactory* factory) const {
  const QelSurfaceKvo& held = Held();
  QelSurLimits limits = GetLimits();
  // The held surface can be trimmed further than this one, and its curves end where it does.
  const int along = iso == QelIsoParameterU ? 1 : 0;
  // The extremities come as low u, low v, high u, high v. A curve at constant u runs along v, so
  // along is 1 and its ends are entries 1 and 3.
  const auto ends = limits.GetExtremities(), endsOfHeld = held.GetLimits().GetExtremities();
  const double margin = GetToleranceObject().Margin(ends[along], ends[along + 2]);
  // Where this surface reaches beyond the held one by more than the margin, a curve of the held
  // one would be too short, so the base makes it instead.
  if (ends[along] < endsOfHeld[along] - margin || ends[along + 2] > endsOfHeld[along + 2] + margin)
    return QelSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);

  limits.SetParamReference(held.GetParamReference());
  QelCrvLimits covered;
  QelUnfinishedWork work(factory);
  QelCurve* const curve = held.CreateIsoParametricCurve(iso, ParamOn(held, param), limits, covered, factory);
  if (!curve) return nullptr;
  // A line in the parameter plane runs here as it does there.
  auto* const pcurve = QelCast<QelPCurve>(curve);
  // A pcurve that names the held surface as its support is handed to this one. With another
  // support it stays as it is.
  if (pcurve && pcurve->GetSupport() == GetHeld()) pcurve->SetSupport(GetOwnSurface());
  curve->SetLimits(covered);
  work.Finish();
  return curve;
}

// --- Boxes

// The held surface keeps the box of its own current limits.
void QelSpecSurfaceBaseKvo::GetBoundingBox(QelMathBox& box) const {
  const QelSurLimits limits = GetLimits();
  // The extremities must agree exactly for the kept box to serve. After the least difference
  // GetBox works one out for these limits.
  limits.GetExtremities() == Held().GetLimits().GetExtremities() ? Held().GetBoundingBox(box)
                                                                 : GetBox(limits, box);
}

void QelSpecSurfaceBaseKvo::GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const {
  Held().GetInternalMaxBoundingBox(i, j, box);
}

void QelSpecSurfaceBaseKvo::AddNormals(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                                       QelNormalCone& cone) const {
  Held().AddNormals(i, j, u, v, cone);
}

// --- Copies and motions

bool QelSpecSurfaceBaseKvo::IsInvariant(const QelMathTransformation& transformation,
                                        QelMathTransformation2D* map) const {
  return Held().IsInvariant(transformation, map);
}

bool QelSpecSurfaceBaseKvo::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                                       QelMathTransformation2D* map) const {
  // The other surface may have its shape behind it too, so its geometric representation is what
  // the held surface is compared with.
  const QelSurface* const shape = other ? other->GetGeometricRep() : nullptr;
  if (!shape) return QelNoObject();
  return Held().IsConfused(transformation, shape, map);
}

// What lies on the one's held surface corresponds to what lies on the other's.
bool QelSpecSurfaceBaseKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  if (!QelSurfaceKvo::IsDeepConfused(manager, other)) return false;
  const QelSurface* const shape = static_cast<const QelSurface*>(other)->GetGeometricRep();
  if (shape != other) manager.Add(GetHeld(), const_cast<QelSurface*>(shape));
  return true;
}

bool QelSpecSurfaceBaseKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  return _held.CopyFrom(static_cast<const QelSpecSurfaceBaseKvo&>(source)._held, manager) &&
         QelSurfaceKvo::CopyFrom(source, manager);
}

bool QelSpecSurfaceBaseKvo::IsKnownTo(int version) const {
  unsigned char exact;
  return _IsStreamable(version, exact);
}

bool QelSpecSurfaceBaseKvo::IsReplacedByHeld(const QelCloneManager& manager) const {
  constexpr int kCurrentVersion = 999;
  const int version = manager.GetQelBackTargetVersion();
  // With the current version as target nothing is replaced, whatever _IsStreamable says; it's
  // asked for the other versions only.
  return version != kCurrentVersion && !IsKnownTo(version);
}

void QelSpecSurfaceBaseKvo::TellReplacement(const QelIKvoObject& image) const {
  QelPrintFixed("\n", IsA(), "::Clone(...) de ", IsA(), GetTag(), " : QelBack : ", GetReplacementVerb(), " ",
                image.IsA(), " ", image.GetTag(), "\n\n");
}

QelIKvoObject* QelSpecSurfaceBaseKvo::Clone(QelCloneManager& manager) const {
  if (!IsReplacedByHeld(manager)) return QelSurfaceKvo::Clone(manager);
  // The image of the held surface stands for this one, so the manager must have it by now; none is
  // made here when it's missing.
  QelIKvoObject* const image = manager.ReadImage(GetHeld());
  if (!image) return QelNoObject();
  TellReplacement(*image);
  return image;
}

QelGeometry* QelSpecSurfaceBaseKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  const bool isStretched = manager.GetMathTransformation() && !manager.IsSimilitude();
  const bool isReplaced = IsReplacedByHeld(manager);
  // Two cases end with the moved held surface alone: a target version that doesn't know this type,
  // and a held plane that is stretched. The rest goes the usual way of the base.
  if (!isReplaced && !(isStretched && Held().IsATypeOf(QelPlane::TypeCode)))
    return QelSurfaceKvo::CloneAndMove3D(manager);
  const auto [image, map] = _held.FindMoved(manager);
  if (!image) return QelNoObject();
  // The map was found for the held surface but is recorded under this one, whose place the image
  // takes.
  manager.SetTransfoUV(GetInterface(), map);
  if (isReplaced) TellReplacement(*image);
  return image;
}

QelKvoAttrReframeDesignLimits* QelSpecSurfaceBaseKvo::ReframeDesignLimits(const double&,
                                                                          const QelCloneManager* manager) {
  // The change is read from the held surface. Without a manager, an attribute or a map in it there
  // is nothing to link; otherwise the link gets its own copy of the map.
  const auto* const change = manager ? QelKvoAttrReframeDesignLimits::ReadReframeAssoc(&Held()) : nullptr;
  if (!change || !change->GetMapUV()) return nullptr;
  return QelKvoAttrReframeDesignLimits::CreateReframeLink(
      this, new QelMathTransformation2D(*change->GetMapUV()), nullptr);
}

void QelSpecSurfaceBaseKvo::MoveDefinition(const QelMathTransformation&, QelTransfoManager& manager) {
  const bool isStretched = !manager.IsSimilitude();
  // Two things are refused before anything is exchanged: a stretch that this type can't take, and
  // a held surface that the manager treats as invariant.
  if ((isStretched && !CanBeStretched()) || manager.IsInvariant(GetHeld())) RefuseOperation("Move3D");
  const auto [image, map] = _held.FindMoved(manager);
  if (!image) return QelKvonull();
  // The stretched copy of a surface that others use too can be of another kind.
  if (isStretched && !image->IsSameTypeAs(GetHeld())) RefuseOperation("Move3D");
  // Comes after the refusals, so up to here the old surface is still held.
  Hold(image);
  manager.SetTransfoUV(GetInterface(), map);
}

QelSurface* QelSpecSurfaceBaseKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                                const QelSurLimits& limits,
                                                QelMathTransformation2D*& map) const {
  // The held surface makes the offset, so it needs the limits with its own reference. The caller's
  // limits stay as they are.
  QelSurLimits onHeld = limits;
  onHeld.SetParamReference(Held().GetParamReference());
  return Held().CreateOffset(factory, offset, onHeld, map);
}

void QelSpecSurfaceBaseKvo::Clear() {
  QelSurfaceKvo::Clear();
  _held.Clear();
}

void QelSpecSurfaceBaseKvo::ListHeld(const QelKvoLinkList& list, const char* name) const {
  list.Add(GetHeld(), QelNeeded::Evaluated, name);
}

// --- Queries

void QelSpecSurfaceBaseKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                           QelKvoQueryManager& manager) {
  // A query that cuts limits stops here. One that collects them goes to the held surface, and the
  // others take the way of the base.
  if (manager.QueryKind == QelKvoCutLimits) return;
  if (manager.QueryKind != QelKvoCollectLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  GetHeld() ? PassQueryTo(GetHeld(), limits, manager) : QelKvonull();
}

void QelSpecSurfaceBaseKvo::PassQueryTo(QelSurface* surface, QelSurLimits limits,
                                        QelKvoQueryManager& manager) const {
  // limits is a copy, so the caller's keep their reference. The manager is asked with the limits
  // as the held surface sees them, and can end the query here.
  limits.SetParamReference(surface->GetParamReference());
  if (manager.MustPropagateToSurface(GetOwnSurface(), limits, surface))
    surface->PropagateQuery(GetOwnSurface(), limits, manager);
}
