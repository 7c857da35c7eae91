#include "platform/objects/QelKvoQueryManager.h"

#include <optional>
#include <utility>
#include <vector>

#include "platform/framework/QelOrderedMap.h"
#include "platform/framework/QelOrderedSet.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

constexpr unsigned kWantsRequest = 64;  // of an object's limits management

// What is in use of one object: a range of a curve or of a surface; neither for a point and a law.
struct Use {
  QelPtr<QelIKvoObject> object;
  QelCrvLimits curve;
  QelSurLimits surface;
};

// Both widen a range, and answer whether it grew by more than rounding.
bool Widen(QelCrvLimits& range, const QelCrvLimits& limits, const QelTolerance& tolerance) {
  const QelCrvLimits added(limits.GetLow(), limits.GetHigh(), 1);
  if (limits.IsEmpty() || added.IsEmpty()) return false;
  if (range.IsEmpty()) {
    range = added;
    return true;
  }
  const auto [low, high] = range.GetExtremities();
  const auto [addedLow, addedHigh] = added.GetExtremities();
  const bool grows = !range.IsContaining(added, tolerance.Margin(addedLow, addedHigh));
  if (addedLow < low) range.SetLow(added.GetLow());
  if (addedHigh > high) range.SetHigh(added.GetHigh());
  return grows;
}

bool Widen(QelSurLimits& range, const QelSurLimits& limits, const QelTolerance& tolerance) {
  const auto [u0, v0, u1, v1] = limits.GetExtremities();
  const QelSurLimits added(u0, v0, u1, v1, limits.GetParamReference(), 1);
  if (limits.IsEmpty() || added.IsEmpty()) return false;
  const double margin = std::max(tolerance.Margin(u0, u1), tolerance.Margin(v0, v1));
  const bool grows = range.IsEmpty() || !range.IsContaining(added, margin);
  range.AddInside(added);
  return grows;
}

QelGeometryKvo* GetGeometry(const QelIKvoObject* object) {
  QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  return implementation && implementation->IsATypeOf(QelGeometry::TypeCode)
             ? static_cast<QelGeometryKvo*>(implementation)
             : nullptr;
}

}  // namespace

struct QelKvoQueryManager::Records {
  QelOrderedMap<const QelIKvoObject*, Use> uses;
  std::vector<const QelIKvoObject*> order;  // of the uses
  QelOrderedSet<const QelIKvoObject*> requests;
  QelSoftwareConfiguration* configuration = nullptr;

  // The use of an object, and whether it's a new one.
  std::pair<Use&, bool> Know(QelIKvoObject* object) {
    if (Use* const known = uses.Find(object)) return {*known, false};
    uses.Set(object, {object, {}, {}});
    order.push_back(object);
    return {*uses.Find(object), true};
  }
  template <class Limits>
  bool Add(QelIKvoObject* target, Limits Use::*range, const Limits& limits) {
    const QelKvoObject* const object = QelKvoObject::GetImplKvo(target);
    if (!object) return QelNoObject();
    return Widen(Know(target).first.*range, limits, object->GetToleranceObject());
  }
  template <class Limits>
  bool Get(const QelIKvoObject* object, Limits Use::*range, Limits& limits) const {
    const Use* const use = uses.Find(object);
    if (!use || (use->*range).IsEmpty()) return false;
    limits = use->*range;
    return true;
  }
};

QelKvoQueryManager::QelKvoQueryManager(QelSoftwareConfiguration* configuration)
    : _records(std::make_unique<Records>()) {
  _records->configuration = configuration;
  if (configuration) configuration->AddRef();
}

QelKvoQueryManager::~QelKvoQueryManager() {
  if (_records->configuration) _records->configuration->Release();
}

QelSoftwareConfiguration* QelKvoQueryManager::GetSoftwareConfiguration() const {
  return _records->configuration;
}

bool QelKvoQueryManager::GetRecordedCurveLimits(const QelCurve* curve, QelCrvLimits& limits) const {
  return _records->Get(curve, &Use::curve, limits);
}

bool QelKvoQueryManager::GetRecordedSurfaceLimits(const QelSurface* surface, QelSurLimits& limits) const {
  return _records->Get(surface, &Use::surface, limits);
}

bool QelKvoQueryManager::MustPropagateToCurve(QelIKvoUnknown*, const QelCrvLimits& limits, QelCurve* target) {
  return _records->Add(target, &Use::curve, limits);
}

bool QelKvoQueryManager::MustPropagateToSurface(QelIKvoUnknown*, const QelSurLimits& limits,
                                                QelSurface* target) {
  return _records->Add(target, &Use::surface, limits);
}

bool QelKvoQueryManager::MustPropagateToPoint(QelIKvoUnknown*, QelIKvoObject* target) {
  if (!QelKvoObject::GetImplKvo(target)) return QelNoObject();
  return _records->Know(target).second;
}

void QelKvoQueryManager::PropagateWithoutLimits(QelIKvoUnknown* source, QelIKvoObject* target) {
  QelGeometryKvo* const geometry = GetGeometry(target);
  if (QelCurveSource* const curve = geometry ? geometry->AsCurve() : nullptr) {
    QelCrvLimits limits;
    curve->GetMaxLimits(limits);
    if (_records->Add(target, &Use::curve, limits)) curve->PropagateQuery(source, limits, *this);
  } else if (QelSurfaceSource* const surface = geometry ? geometry->AsSurface() : nullptr) {
    QelSurLimits limits;
    surface->GetMaxLimits(limits);
    if (_records->Add(target, &Use::surface, limits)) surface->PropagateQuery(source, limits, *this);
  } else if (MustPropagateToPoint(source, target)) {
    QelKvoObject::GetImplKvo(target)->StartQuery(source, *this);
  }
}

void QelKvoQueryManager::AddLimitsRequest(int kind, const QelIKvoObject* object) {
  if (kind != QelKvoAskLimits || !object) return QelKvonull();
  _records->requests.Insert(object);
}

bool QelKvoQueryManager::HasLimitsRequest(const QelIKvoObject* object) const {
  return _records->requests.Contains(object);
}

void QelKvoQueryManager::ProjectPointOnCurve(const QelMathPoint& point, const QelCurve* curve,
                                             const QelCrvLimits& limits, double tolerance, int& status,
                                             QelCrvParam& param, double& distance) {
  status = QelProjectPointOnCurve(point, curve, limits, tolerance, param, distance);
}

void QelKvoQueryManager::Run(const QelListPtrQelIKvoObject& objects) {
  QueryKind = QelKvoCollectLimits;
  Forced = false;
  for (const QelIKvoObject* object : objects) {
    if (QelKvoObject* const start = QelKvoObject::GetImplKvo(object)) start->StartQuery(nullptr, *this);
  }
  CollectRequests();
  for (const QelIKvoObject* object : objects) KeepWhole(object);

  QueryKind = QelKvoCutLimits;
  Forced = true;
  const std::vector<const QelIKvoObject*> reached = _records->order;
  for (const QelIKvoObject* object : reached) {
    if (HasLimitsRequest(object)) continue;
    const Use use = *_records->uses.Find(object);
    QelGeometryKvo* const geometry = GetGeometry(object);
    if (QelCurveSource* const curve = geometry && !use.curve.IsEmpty() ? geometry->AsCurve() : nullptr) {
      curve->PropagateQuery(nullptr, use.curve, *this);
    }
    if (QelSurfaceSource* const surface =
            geometry && !use.surface.IsEmpty() ? geometry->AsSurface() : nullptr) {
      surface->PropagateQuery(nullptr, use.surface, *this);
    }
  }
}

// What the query starts from was asked for as it is, also when others use only a part of it.
void QelKvoQueryManager::KeepWhole(const QelIKvoObject* object) {
  QelGeometryKvo* const geometry = GetGeometry(object);
  Use* const use = geometry ? _records->uses.Find(object) : nullptr;
  if (!use) return;
  if (const QelCurveSource* const curve = geometry->AsCurve()) {
    QelCrvLimits limits;
    curve->GetLimits(limits);
    Widen(use->curve, limits, geometry->GetToleranceObject());
  } else if (const QelSurfaceSource* const surface = geometry->AsSurface()) {
    QelSurLimits limits;
    surface->GetLimits(limits);
    Widen(use->surface, limits, geometry->GetToleranceObject());
  }
}

// Objects that can't follow keep all that they have, and need all that they stand on.
void QelKvoQueryManager::CollectRequests() {
  const std::vector<const QelIKvoObject*>& reached = _records->order;
  const QelOrderedSet<const QelIKvoObject*>& requests = _records->requests;
  int served = 0;
  for (bool isNew = true; isNew;) {
    for (std::size_t i = 0; i < reached.size(); ++i) {  // more are reached on the way
      QelKvoObject* const object = QelKvoObject::GetImplKvo(reached[i]);
      if (object && object->GetLimitsManagement() & kWantsRequest) {
        object->DoLimitsRequest(QelKvoAskLimits, *this);
      }
    }
    isNew = served < requests.Size();
    for (; served < requests.Size(); ++served) {
      PropagateWithoutLimits(nullptr, const_cast<QelIKvoObject*>(requests.begin()[served]));
    }
  }
}
