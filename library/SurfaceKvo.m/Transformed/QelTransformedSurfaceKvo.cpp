/*
 * Carries what images of a reference surface have in common, whatever the map of space: limits,
 * copies, motions and queries. The image has the parameters of its reference, so limits and
 * changes of parameters pass between the two unconverted. Derived classes supply the map through
 * ComposeMap and may extend TakeLimits. In a motion, MoveDefinition either changes the map alone
 * or lets MoveReference exchange the reference as well, after which the limits are fitted to the
 * new one.
 */
#include "library/SurfaceKvo.m/Transformed/QelTransformedSurfaceKvo.h"

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTransfoManager.h"

// --- Limits and parameters

void QelTransformedSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  Reference().GetMaxLimitsAround(GetStoredLimits(), limits);
  // The limits come from the reference but are handed out as limits of this surface.
  // PropagateQuery makes the opposite change.
  limits.SetParamReference(GetParamReference());
}

int QelTransformedSurfaceKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  sensitive.Append(GetReferenceSurface());
  return 1;
}

// Reacts only to the reference, the one object that IsIndexOffsetSensitive lists.
void QelTransformedSurfaceKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* reference, short, short) {
  if (reference != GetReferenceSurface()) return QelKvonull();
  UpdateOptData();
}

// --- Copies and motions

void QelTransformedSurfaceKvo::TakeLimits(const QelTransformedSurfaceKvo& image,
                                          const QelSurLimits& formerReach,
                                          const QelMathTransformation2D* map) {
  StoreLimits(FitLimits(image.GetStoredLimits(), formerReach, Reference().GetMaxLimits(), map));
}

void QelTransformedSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  const auto& image = static_cast<const QelTransformedSurfaceKvo&>(source);
  const QelMathTransformation2D map = GetCopiedParams(manager);
  // The reach of the source's reference tells what its limits were measured against. They are
  // fitted to the reference of this copy, which must therefore be set already.
  TakeLimits(image, image.Reference().GetMaxLimits(), &map);
}

QelGeometry* QelTransformedSurfaceKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  // Similitudes go the general way. For any other map the copy stands on the unmoved reference and
  // takes the whole motion into its own map, so the reference needs no image under it.
  if (!motion || manager.IsSimilitude()) return QelSurfaceKvo::CloneAndMove3D(manager);
  if (manager.MovesItself(GetOwnSurface())) RefuseOperation("CloneAndMove3D");
  QelGeoFactory* const factory = manager.GetFactory();
  QelSoftwareConfiguration* const configuration = manager.GetSoftwareConfiguration();
  QelIKvoObject* const reference =
      factory ? QelBringIntoFactory(Reference(), factory, configuration) : nullptr;
  if (!reference) return QelNoObject();
  QelCloneManager copier(factory, QelDuplicate, configuration);
  // The pair is entered before cloning, so that the copy refers to this reference.
  copier.Add(GetReferenceSurface(), reference);
  QelIKvoObject* const copy = Clone(copier);
  if (!copy) return QelNoObject();
  // The reference has not moved, so nothing has to be undone before the map.
  static_cast<QelTransformedSurfaceKvo*>(GetImplKvo(copy))->ComposeMap(*motion, {});
  return static_cast<QelGeometry*>(copy);
}

QelKvoAttrReframeDesignLimits* QelTransformedSurfaceKvo::ReframeDesignLimits(const double&,
                                                                             const QelCloneManager* manager) {
  const QelMathTransformation2D* const map = manager ? GetReframedParams() : nullptr;
  if (!map) return nullptr;
  // The link gets its own copy of the map, not the one that GetReframedParams returned.
  return QelKvoAttrReframeDesignLimits::CreateReframeLink(this, new QelMathTransformation2D(*map), nullptr);
}

void QelTransformedSurfaceKvo::MoveDefinition(const QelMathTransformation& motion,
                                              QelTransfoManager& manager) {
  QelSurface* const reference = GetReferenceSurface();
  // When the reference stays where it is, the motion just follows the present map.
  if (manager.IsSimilitude() ? manager.IsInvariant(reference) : manager.LeaveBehind(reference))
    return ComposeMap(motion, {});
  // The image of the reference under the same motion takes its place.
  const QelMathTransformation* const inverse = manager.GetMathInverse();
  // The reference moves too, so the new map must first undo the motion, then apply the old map,
  // then move. Take a map that doubles x, a point at 3 and a shift by 10: the image goes from 6 to
  // 16. The moved reference has 13, which goes back to 3, on to 6 and then to 16. Without the
  // inverse it would be 36.
  if (!inverse) RefuseOperation("Move3D");
  // Looked up before the map changes, since a new map on the old reference would give a wrong
  // surface.
  if (!FindMovedReference(manager).image) return QelKvonull();
  ComposeMap(motion, *inverse);
  MoveReference(manager);
}

// Null means either that the reference has no image or that its parameters stay the same.
const QelMathTransformation2D* QelTransformedSurfaceKvo::MoveReference(QelTransfoManager& manager) {
  const auto [image, map] = FindMovedReference(manager);
  if (!image) return QelNoObject();
  if (!manager.IsMovingCopy(GetInterface())) {
    // Must be read before SetReference, after which Reference() is the new surface.
    const QelSurLimits formerReach = Reference().GetMaxLimits();
    SetReference(image);
    TakeLimits(*this, formerReach, map);
  }
  // A change of the reference's parameters is the same change for this surface, so it is recorded
  // here under its own interface.
  if (map) manager.SetTransfoUV(GetInterface(), *map);
  return map;
}

// --- Queries

void QelTransformedSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                              QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits) return;  // the reference is cut itself
  if (manager.QueryKind != QelKvoCollectLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  QelSurface* const reference = GetReferenceSurface();
  if (!reference) return QelKvonull();
  // The numbers stay the same; only the surface they count on changes.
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
  // Each value is local to the arc printed for it, so U and IU must be read together: 0.8 in arc 1
  // lies before 0.2 in arc 3.
  int arcU0, arcV0, arcU1, arcV1;
  GetLimits().GetLocalExtremities(u0, v0, u1, v1, arcU0, arcV0, arcU1, arcV1);
  output << " U   = [ " << u0 << " , " << u1 << " ]\n"
         << " V   = [ " << v0 << " , " << v1 << " ]\n"
         << " IU  = [ " << arcU0 << " , " << arcU1 << " ]\n"
         << " IV  = [ " << arcV0 << " , " << arcV1 << " ]\n";
}
