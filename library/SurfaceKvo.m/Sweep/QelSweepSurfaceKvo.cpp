/*
 * Keeps a clone of a given B-spline surface and answers through it. Set makes the clone and holds
 * it; periodicity, comparison and dump then ask the held surface and cope with there being none.
 */
#include "library/SurfaceKvo.m/Sweep/QelSweepSurfaceKvo.h"

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoPeriodicityManager.h"

QEL_KVO_CLASS_ENTRY(QelSweepSurface, QelSweepSurfaceKvo)

// --- Set-up

void QelSweepSurfaceKvo::Set(const QelNurbsSurface* surface) {
  // What is checked is the implementation behind the pointer, before anything is cloned.
  QelCheckPointer(GetImplKvo(surface), "Surface pointer");
  auto* const copy = static_cast<QelSurface*>(QelCreatorOf(GetFactory()).Clone(surface));
  Adopt(copy, [&] { Hold(copy); });
  DefinitionHasChanged();
}

// --- Queries

bool QelSweepSurfaceKvo::QelKvoPeriodicityManager_GetInfo(unsigned char direction,
                                                          QelKvoPeriodicityInfo& info) const {
  // Emptied first, so that without a held surface the caller gets false and an empty info.
  info = {};
  const auto* const held = static_cast<const QelSurfaceKvo*>(GetImplKvo(GetHeld()));
  return held && held->QelKvoPeriodicityManager_GetInfo(direction, info);
}

// --- Comparison and dump

bool QelSweepSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                           QelCompareResult& result) const {
  // Relies on the other surface being of this class. The limits are compared once the held
  // surfaces agree.
  const auto& surface = static_cast<const QelSweepSurfaceKvo&>(other);
  return CompareGeometricEntities(GetHeld(), surface.GetHeld(), context, result) &&
         CompareLimits(other, context, result);
}

void QelSweepSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << "  Dump SweepSurfaceKvo values : \n"
         << "  ----------------------------  \n";
  if (!GetHeld()) return QelKvonull();
  output << " Refers to Surface " << GetHeld()->IsA() << " " << GetHeld()->GetTag() << "\n";
}
