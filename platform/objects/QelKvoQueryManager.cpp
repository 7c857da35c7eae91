/*
 * Finds the ranges of curves and surfaces that a set of objects uses, then asks the reached
 * objects to cut themselves to these. Run collects first: objects receive a range, offer parts of
 * it to what they stand on through the MustPropagate methods, and go on where the record grew.
 * CollectRequests repeats this until merged ranges, requests and links bring nothing new. Then Run
 * switches QueryKind and Forced and hands each recorded range out once more, users first. Both
 * phases share Records, which isn't emptied between runs, so a second Run on the same manager
 * starts with the ranges of the first.
 */
#include "platform/objects/QelKvoQueryManager.h"

#include <algorithm>
#include <unordered_set>
#include <utility>
#include <vector>

#include "platform/framework/QelOrderedMap.h"
#include "platform/framework/QelOrderedSet.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

// What is in use of one object: a range of a curve or of a surface; neither for a point and a law.
struct Use {
  QelPtr<QelIKvoObject> object;
  QelCrvLimits curve;
  QelSurLimits surface;
  bool isPassedOn = true;  // as a whole, not only the parts that it was put together from
};

// Both widen a range, and answer whether it grew by more than rounding.
bool Widen(QelCrvLimits& range, const QelCrvLimits& limits, const QelTolerance& tolerance) {
  const QelCrvLimits added(limits.GetLow(), limits.GetHigh(), QelLimitsInOrder);
  if (limits.IsEmpty() || added.IsEmpty()) return false;
  if (range.IsEmpty()) {
    range = added;
    return true;
  }
  const auto [low, high] = range.GetExtremities();
  const auto [addedLow, addedHigh] = added.GetExtremities();
  // The ends move even when the growth is within the margin, but the answer is then false, so
  // rounding can't keep a query going. With 0 to 1 recorded, adding 0.5 to 2 leaves the low end,
  // moves the high end to 2 and answers true.
  const bool grows = !range.IsContaining(added, tolerance.Margin(addedLow, addedHigh));
  if (addedLow < low) range.SetLow(added.GetLow());
  if (addedHigh > high) range.SetHigh(added.GetHigh());
  return grows;
}

bool Widen(QelSurLimits& range, const QelSurLimits& limits, const QelTolerance& tolerance) {
  const auto [u0, v0, u1, v1] = limits.GetExtremities();
  const QelSurLimits added(u0, v0, u1, v1, limits.GetParamReference(), QelLimitsInOrder);
  if (limits.IsEmpty() || added.IsEmpty()) return false;
  // One margin serves both directions, the larger of the two. The comparison has to come before
  // AddInside, after which the range would contain the addition anyway.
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

// Asks an object with what is in use of it.
void PassOn(const Use& use, QelKvoQueryManager& manager) {
  // Source is null because the manager asks here, not a user of the object. An empty range isn't
  // passed on, so points and laws are left alone.
  QelGeometryKvo* const geometry = GetGeometry(use.object.Get());
  if (QelCurveSource* const curve = geometry && !use.curve.IsEmpty() ? geometry->AsCurve() : nullptr)
    curve->PropagateQuery(nullptr, use.curve, manager);
  if (QelSurfaceSource* const surface = geometry && !use.surface.IsEmpty() ? geometry->AsSurface() : nullptr)
    surface->PropagateQuery(nullptr, use.surface, manager);
}

// Others keep whole arcs and patches; these are cut to what is in use, which can be a vertex or a line.
bool IsCutToNothing(const Use& use) {
  QelGeometryKvo* const geometry = GetGeometry(use.object.Get());
  if (!geometry) return false;
  const double resolution = geometry->GetToleranceObject().GetLengthResolution();
  // Measures by way of the middle, because the ends of a closed curve coincide: on a full circle
  // of radius 10 they are 0 apart, but the sum is 20 + 20 = 40.
  const auto isShort = [&](const auto& at) {
    return at(0.5).DistanceTo(at(0)) + at(0.5).DistanceTo(at(1)) < resolution;
  };
  if (geometry->IsATypeOf(QelEdgeCurve::TypeCode) && !use.curve.IsEmpty()) {
    return isShort([&](double ratio) {
      QelCrvParam param;
      param.SetParam(ratio, use.curve);
      QelMathPoint point;
      geometry->AsCurve()->Eval(param, QelCrvEvalCommand::EvalPoint, &point, nullptr, nullptr, nullptr);
      return point;
    });
  }
  if (!geometry->IsATypeOf(QelNonLinearTransfoSurface::TypeCode) || use.surface.IsEmpty()) return false;
  const auto at = [&](double u, double v) {
    QelSurParam param;
    param.SetParam(u, v, use.surface);
    QelMathPoint point;
    geometry->AsSurface()->EvalPoint(param, point);
    return point;
  };
  // One short middle line is enough. A patch of 5 by 0 gives 2.5 + 2.5 along one direction and 0
  // along the other, so it's cut to a line and counts.
  return isShort([&](double u) { return at(u, 0.5); }) || isShort([&](double v) { return at(0.5, v); });
}

}  // namespace

// The map finds the use of an object; the list beside it keeps the sequence in which objects were
// reached, and can be walked by index while it grows.
struct QelKvoQueryManager::Records {
  QelOrderedMap<const QelIKvoObject*, Use> uses;
  std::vector<const QelIKvoObject*> order;  // of the uses
  QelOrderedSet<const QelIKvoObject*> requests;
  QelSoftwareConfiguration* configuration = nullptr;

  // The use of an object, and whether it's a new one.
  std::pair<Use&, bool> Know(QelIKvoObject* object) {
    if (Use* const known = uses.Find(object)) return {*known, false};
    // A new use has empty ranges and counts as passed on until Add merges something into it.
    uses.Set(object, {object, {}, {}});
    order.push_back(object);
    return {*uses.Find(object), true};
  }
  template <class Limits>
  bool Add(QelIKvoObject* target, Limits Use::*range, const Limits& limits) {
    const QelKvoObject* const object = QelKvoObject::GetImplKvo(target);
    if (!object) return QelNoObject();
    // The object is recorded before its range is widened, so one with empty limits counts as
    // reached too and ReachForgotten doesn't take it up again.
    Use& use = Know(target).first;
    if (!Widen(use.*range, limits, object->GetToleranceObject())) return false;
    // False when the merged range is more than the caller's part. With 0 to 1 recorded, adding 2
    // to 3 makes 0 to 3, and the gap from 1 to 2 is left for PassOnWhole. Adding 0 to 5 covers
    // everything, so nothing is left over.
    use.isPassedOn = limits.IsContaining(use.*range, 0);  // which the caller passes on
    return true;
  }
  // Objects pass on the parts that come to them. The whole that these make can need more of what they stand
  // on: between two vertices an edge is in use, too.
  void PassOnWhole(QelKvoQueryManager& manager) {
    // Passing on can widen an object that was already visited, so the rounds go on until one finds
    // nothing pending.
    for (bool isNew = true; isNew;) {
      isNew = false;
      for (std::size_t i = 0; i < order.size(); ++i) {  // more are reached on the way
        Use& known = *uses.Find(order[i]);
        // Marked before it's passed on: if the range grows again meanwhile, Add can clear the mark
        // and the next round sees it.
        if (std::exchange(known.isPassedOn, true)) continue;
        isNew = true;
        // A copy, because the query can widen this record or add others while the range is being
        // read.
        const Use use = known;
        PassOn(use, manager);
      }
    }
  }
  // What an object in use stands on is in use too. Where it doesn't tell how much of that, it's all. True
  // when there was something.
  bool ReachForgotten(QelKvoQueryManager& manager) {
    const std::size_t before = order.size();
    QelListPtrQelIKvoObject links;
    // Also walks the objects that it adds itself, so one call follows the links all the way down.
    for (std::size_t i = 0; i < order.size(); ++i) {
      const QelKvoObject* const object = QelKvoObject::GetImplKvo(order[i]);
      if (!object) continue;
      object->GetLinks(links, QelKvoOwnLinks);
      for (QelIKvoObject* const link : links)
        if (!uses.Find(link)) manager.PropagateWithoutLimits(object->GetInterface(), link);
    }
    return order.size() > before;
  }
  // What is cut can't tell its users any more where they stood on it: they are cut before.
  std::vector<const QelIKvoObject*> ListUsersFirst() const {
    QelListPtrQelIKvoObject reached, needed;
    for (const QelIKvoObject* const object : order)
      if (uses.Find(object)->object) reached.Append(const_cast<QelIKvoObject*>(object));
    QelKvoContainer::GetAllDependancies(reached, needed);
    std::vector<const QelIKvoObject*> users;
    std::unordered_set<const QelIKvoObject*> isNeeded(needed.begin(), needed.end());
    for (const QelIKvoObject* const object : reached)
      if (!isNeeded.contains(object)) users.push_back(object);
    // The list counts from 1 and is read backwards to get users before what they need. Objects
    // without a record are left out, since Run dereferences the record of each one listed.
    for (int i = needed.Size(); i >= 1; --i)
      if (uses.Find(needed[i])) users.push_back(needed[i]);
    return users;
  }
  template <class Limits>
  bool Get(const QelIKvoObject* object, Limits Use::*range, Limits& limits) const {
    const Use* const use = uses.Find(object);
    // Without a recorded range the caller's limits stay unchanged.
    if (!use || (use->*range).IsEmpty()) return false;
    limits = use->*range;
    return true;
  }
};

QelKvoQueryManager::QelKvoQueryManager(QelSoftwareConfiguration* configuration)
    : _records(std::make_unique<Records>()) {
  // The reference is held for the life of the manager and released in the destructor; null is
  // allowed.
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
  // There is no range that could grow, so only the first arrival lets the query go on.
  return _records->Know(target).second;
}

// Takes the maximum limits, where KeepWhole takes the current ones. The query goes on only if the
// record grew, which also ends it for objects reached by several ways.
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
  // Nothing may be cut while ranges are still being collected, since a later user can need more.
  QueryKind = QelKvoCollectLimits;
  Forced = false;
  for (const QelIKvoObject* object : objects) KeepWhole(object);
  CollectRequests();

  QueryKind = QelKvoCutLimits;
  Forced = true;
  for (const QelIKvoObject* object : _records->ListUsersFirst()) {
    // An object with a request keeps its limits, so it isn't asked to cut.
    if (HasLimitsRequest(object)) continue;
    const Use use = *_records->uses.Find(object);
    PassOn(use, *this);
  }
}

// What the query starts from is in use as it is.
void QelKvoQueryManager::KeepWhole(const QelIKvoObject* object) {
  QelGeometryKvo* const geometry = GetGeometry(object);
  auto* const target = const_cast<QelIKvoObject*>(object);
  if (QelCurveSource* const curve = geometry ? geometry->AsCurve() : nullptr) {
    QelCrvLimits limits;
    curve->GetLimits(limits);
    if (_records->Add(target, &Use::curve, limits)) curve->PropagateQuery(nullptr, limits, *this);
  } else if (QelSurfaceSource* const surface = geometry ? geometry->AsSurface() : nullptr) {
    QelSurLimits limits;
    surface->GetLimits(limits);
    if (_records->Add(target, &Use::surface, limits)) surface->PropagateQuery(nullptr, limits, *this);
  } else if (QelKvoObject* const other = QelKvoObject::GetImplKvo(object)) {
    // Other objects start the query without being recorded, so Run doesn't ask them to cut unless
    // something else reaches them.
    other->StartQuery(nullptr, *this);
  }
}

// Objects that can't follow keep all that they have, and need all that they stand on.
void QelKvoQueryManager::CollectRequests() {
  // References, not copies: both grow during the loops below.
  const std::vector<const QelIKvoObject*>& reached = _records->order;
  const QelOrderedSet<const QelIKvoObject*>& requests = _records->requests;
  int served = 0;
  for (bool isNew = true; isNew;) {
    // Ranges are completed before the test for short ones, because a request is never withdrawn:
    // what is one vertex now can be a whole edge once merged ranges are passed on.
    _records->PassOnWhole(*this);
    for (std::size_t i = 0; i < reached.size(); ++i) {  // more are reached on the way
      QelKvoObject* const object = QelKvoObject::GetImplKvo(reached[i]);
      if (!object) continue;
      // Asked again in each round; a repeated request adds nothing to the set.
      if (object->GetLimitsManagement() & QelLimitsWantRequest)
        object->DoLimitsRequest(QelKvoAskLimits, *this);
      if (IsCutToNothing(*_records->uses.Find(reached[i]))) AddLimitsRequest(QelKvoAskLimits, reached[i]);
    }
    isNew = served < requests.Size();
    // Served carries over from round to round, so each request is handled once. This relies on new
    // requests going behind the old ones. If round one finds two, served goes from 0 to 2 and
    // round two starts at the third.
    for (; served < requests.Size(); ++served) {
      PropagateWithoutLimits(nullptr, const_cast<QelIKvoObject*>(requests.begin()[served]));
    }
    // Comes last, when no request is open, because it takes objects up to their maximum limits;
    // the query might still have reached them with a smaller range.
    if (!isNew) isNew = _records->ReachForgotten(*this);
  }
}
