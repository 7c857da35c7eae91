#include "library/SurfaceKvo.m/Transformed/QelTransformedSurfaceKvo.h"

#include <algorithm>

#include "library/QelGeometricObjectsKvo.m/Factory/QelFactoryTools.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTransfoManager.h"

const QelSurfaceKvo& QelTransformedSurfaceKvo::Reference() const {
  if (const QelSurface* const reference = GetReferenceSurface()) [[likely]]
    return QelImplOf<const QelSurfaceKvo>(*reference);
  QelGeoObInError(0, "GeoObInInvalidPointer")
      .SetParameters(1, "Surface pointer")
      .Throw("QelTransformedSurfaceKvo", __LINE__);
}

// --- Limits and parameters

void QelTransformedSurfaceKvo::GetLimits(QelSurLimits& limits) const {
  QelSurfaceKvo::GetLimits(limits);
  auto [u0, v0, u1, v1] = limits.GetExtremities();
  const auto [lowU, lowV, highU, highV] = GetMaxLimits().GetExtremities();
  const auto cut = [](double& start, double& end, double low, double high) {
    const bool isGone = start > high || end < low;  // nothing is left of the former range
    start = isGone ? low : std::max(start, low);
    end = isGone ? high : std::min(end, high);
  };
  cut(u0, u1, lowU, highU);
  cut(v0, v1, lowV, highV);
  limits.SetExtremities(u0, v0, u1, v1, GetParamReference());
}

void QelTransformedSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  Reference().GetMaxLimits(limits);
  limits.SetParamReference(GetParamReference());
}

int QelTransformedSurfaceKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  sensitive.Append(GetReferenceSurface());
  return 1;
}

void QelTransformedSurfaceKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* reference, short, short) {
  if (reference != GetReferenceSurface()) return QelKvonull();
  UpdateOptData();
}

// --- Equations

void QelTransformedSurfaceKvo::Lock(const void* owner) {
  _reference.Lock();
  QelSurfaceKvo::Lock(owner);
}

void QelTransformedSurfaceKvo::Unlock(const void* owner) {
  QelSurfaceKvo::Unlock(owner);
  _reference.Unlock();
}

// --- Copies and motions

QelSurLimits QelTransformedSurfaceKvo::FitLimits(const QelSurLimits& limits, const QelSurLimits& formerReach,
                                                 const QelMathTransformation2D* map) const {
  QelSurLimits moved = limits, movedReach = formerReach;
  if (map) {
    limits.ApplyTransformation2D(*map, moved);
    formerReach.ApplyTransformation2D(*map, movedReach);
  }
  auto ends = moved.GetExtremities();
  const auto before = movedReach.GetExtremities(), now = Reference().GetMaxLimits().GetExtremities();
  for (int k = 0; k < 4; ++k) {
    if (ends[k] == before[k]) ends[k] = now[k];
  }
  return {ends[0], ends[1], ends[2], ends[3], GetParamReference()};
}

void QelTransformedSurfaceKvo::FitAllLimits(const QelSurLimits& formerReach,
                                            const QelMathTransformation2D* map) {
  QelSurLimits current;
  QelSurfaceKvo::GetLimits(current);
  StoreLimits(FitLimits(current, formerReach, map));
}

bool QelTransformedSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  return _reference.CopyFrom(static_cast<const QelTransformedSurfaceKvo&>(source)._reference, manager) &&
         QelSurfaceKvo::CopyFrom(source, manager);
}

void QelTransformedSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  QelSurLimits current;
  source.QelSurfaceKvo::GetLimits(current);
  StoreLimits(current);
  // The map is there when the reference was fitted to another model.
  const auto* const change = QelKvoAttrReframeDesignLimits::ReadReframeAssoc(&Reference());
  FitAllLimits(static_cast<const QelTransformedSurfaceKvo&>(source).Reference().GetMaxLimits(),
               change ? change->GetMapUV() : nullptr);
}

QelGeometry* QelTransformedSurfaceKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  if (!motion || manager.IsSimilitude()) return QelSurfaceKvo::CloneAndMove3D(manager);
  if (manager.MovesItself(GetOwnSurface())) RefuseOperation("CloneAndMove3D");
  QelGeoFactory* const factory = manager.GetFactory();
  QelSoftwareConfiguration* const configuration = manager.GetSoftwareConfiguration();
  QelIKvoObject* const reference =
      factory ? QelBringIntoFactory(Reference(), factory, configuration) : nullptr;
  if (!reference) return QelNoObject();
  QelCloneManager copier(factory, QelDuplicate, configuration);
  copier.Add(GetReferenceSurface(), reference);
  QelIKvoObject* const copy = Clone(copier);
  if (!copy) return QelNoObject();
  static_cast<QelTransformedSurfaceKvo*>(GetImplKvo(copy))->ComposeMap(*motion, {});
  return static_cast<QelGeometry*>(copy);
}

QelKvoAttrReframeDesignLimits* QelTransformedSurfaceKvo::ReframeDesignLimits(const double&,
                                                                             const QelCloneManager* manager) {
  const auto* const change =
      manager ? QelKvoAttrReframeDesignLimits::ReadReframeAssoc(&Reference()) : nullptr;
  if (!change || !change->GetMapUV()) return nullptr;
  return QelKvoAttrReframeDesignLimits::CreateReframeLink(
      this, new QelMathTransformation2D(*change->GetMapUV()), nullptr);
}

void QelTransformedSurfaceKvo::MoveDefinition(const QelMathTransformation& motion,
                                              QelTransfoManager& manager) {
  QelSurface* const reference = GetReferenceSurface();
  if (manager.IsSimilitude() ? manager.IsInvariant(reference) : manager.LeaveBehind(reference))
    return ComposeMap(motion, {});
  // The image of the reference under the same motion takes its place.
  const QelMathTransformation* const inverse = manager.GetMathInverse();
  if (!inverse) RefuseOperation("Move3D");
  if (!_reference.FindMoved(manager).image) return QelKvonull();
  ComposeMap(motion, *inverse);
  MoveReference(manager);
}

const QelMathTransformation2D* QelTransformedSurfaceKvo::MoveReference(QelTransfoManager& manager) {
  const auto [image, map] = _reference.FindMoved(manager);
  if (!image) return QelNoObject();
  const QelSurLimits formerReach = Reference().GetMaxLimits();
  SetReference(image);
  FitAllLimits(formerReach, map);
  if (map) manager.SetTransfoUV(GetInterface(), *map);
  return map;
}

void QelTransformedSurfaceKvo::Clear() {
  QelSurfaceKvo::Clear();
  _reference.Clear();
}

// --- Queries

void QelTransformedSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                              QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits) return;  // the reference is cut itself
  if (manager.QueryKind != QelKvoCollectLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  QelSurface* const reference = GetReferenceSurface();
  if (!reference) return QelKvonull();
  QelSurLimits onReference = limits;
  onReference.SetParamReference(reference->GetParamReference());
  if (manager.MustPropagateToSurface(GetOwnSurface(), onReference, reference))
    reference->PropagateQuery(GetOwnSurface(), onReference, manager);
}

// --- Dump

void QelTransformedSurfaceKvo::DumpReference(QelKvoOutput& output) const {
  const QelSurface* const reference = GetReferenceSurface();
  if (!reference) return QelKvonull();
  output << " Refers to Surface " << reference->IsA() << " " << reference->GetTag() << "\n";
}

void QelTransformedSurfaceKvo::DumpLimits(QelKvoOutput& output) const {
  double u0, v0, u1, v1;
  int arcU0, arcV0, arcU1, arcV1;
  GetLimits().GetLocalExtremities(u0, v0, u1, v1, arcU0, arcV0, arcU1, arcV1);
  output << " U   = [ " << u0 << " , " << u1 << " ]\n"
         << " V   = [ " << v0 << " , " << v1 << " ]\n"
         << " IU  = [ " << arcU0 << " , " << arcU1 << " ]\n"
         << " IV  = [ " << arcV0 << " , " << arcV1 << " ]\n";
}
