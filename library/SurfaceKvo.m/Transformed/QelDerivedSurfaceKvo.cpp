/*
 * Keeps the limits, locks and copies of a surface in step with the reference that it is computed
 * from. The limits are stored as they were set and cut to the greatest ones only when read. A copy
 * takes over the link to the reference first, and the maps found through that link tell how its
 * parameters changed.
 */
#include "library/SurfaceKvo.m/Transformed/QelDerivedSurfaceKvo.h"

#include <algorithm>

#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"

// --- Limits

QelSurLimits QelDerivedSurfaceKvo::GetStoredLimits() const {
  QelSurLimits limits;
  QelSurfaceKvo::GetLimits(limits);
  return limits;
}

void QelDerivedSurfaceKvo::GetLimits(QelSurLimits& limits) const {
  // The stored limits stay untouched, so a part that was cut off comes back when the greatest
  // limits grow again.
  limits = KeepWithin(GetMaxLimits(), GetStoredLimits());
  limits.SetParamReference(GetParamReference());
}

QelSurLimits QelDerivedSurfaceKvo::FitLimits(const QelSurLimits& limits, const QelSurLimits& greatestBefore,
                                             const QelSurLimits& greatest,
                                             const QelMathTransformation2D* map) {
  QelSurLimits moved = limits, before = greatestBefore;
  if (map) {
    limits.ApplyTransformation2D(*map, moved);
    greatestBefore.ApplyTransformation2D(*map, before);
  }
  auto ends = moved.GetExtremities();
  const auto endsBefore = before.GetExtremities(), endsNow = greatest.GetExtremities();
  // An end is compared exactly with the old greatest one, after both went through the same map. If
  // an end at 1000 was the greatest and that is now 5000, it becomes 5000; one at 999 stays.
  for (int k = 0; k < 4; ++k) {
    if (ends[k] == endsBefore[k]) ends[k] = endsNow[k];
  }
  return {ends[0], ends[1], ends[2], ends[3], greatest.GetParamReference()};
}

// --- Equations

void QelDerivedSurfaceKvo::Lock(const void* owner) {
  // The reference is locked first and released last, so it stays locked for as long as this
  // surface is.
  _reference.Lock();
  QelSurfaceKvo::Lock(owner);
}

void QelDerivedSurfaceKvo::Unlock(const void* owner) {
  QelSurfaceKvo::Unlock(owner);
  _reference.Unlock();
}

// --- Copies

bool QelDerivedSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  return _reference.CopyFrom(static_cast<const QelDerivedSurfaceKvo&>(source)._reference, manager) &&
         QelSurfaceKvo::CopyFrom(source, manager);
}

const QelMathTransformation2D* QelDerivedSurfaceKvo::GetReframedParams() const {
  const auto* const change = QelKvoAttrReframeDesignLimits::ReadReframeAssoc(&Reference());
  return change ? change->GetMapUV() : nullptr;
}

QelMathTransformation2D QelDerivedSurfaceKvo::GetCopiedParams(QelCloneManager& manager) const {
  const QelMathTransformation2D* const reframed = GetReframedParams();
  const QelMathTransformation2D fitted = reframed ? *reframed : QelMathTransformation2D();
  auto* const motion = dynamic_cast<QelTransfoManager*>(&manager);
  const QelMathTransformation2D* const moved = motion ? FindMovedReference(*motion).map : nullptr;
  // The fitting is applied first, then the motion. With neither, the result is the identity.
  return moved ? *moved * fitted : fitted;
}

void QelDerivedSurfaceKvo::Clear() {
  QelSurfaceKvo::Clear();
  _reference.Clear();
}
