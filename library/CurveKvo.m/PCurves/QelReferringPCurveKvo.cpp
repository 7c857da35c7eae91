/*
 * Passes questions about parameters on to the reference and keeps only a range of its own. Where
 * an answer is indispensable, a lost reference throws through Reference; where an empty answer
 * will do, FindReference reports it. GetLimits cuts the range to what the reference offers and
 * notes in _limitsFit when no cut was needed, which ChangeLimits and DropCaches forget again.
 * Motions and reframing first make the definition follow the surfaces, then pass the range through
 * ChangeLimits.
 */
#include "library/CurveKvo.m/PCurves/QelReferringPCurveKvo.h"

#include <utility>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelModelRoom.h"
#include "platform/objects/QelTransfoManager.h"

// Gives back the pointer after its passage through QelOwnInterface, and refuses one that has no
// implementation behind it.
QelPCurve* QelReferringPCurveKvo::CheckReferencePointer(QelPCurve* reference) {
  QelPCurve* const own = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(own), "Curve pointer");
  return own;
}

const QelPCurveKvo& QelReferringPCurveKvo::Reference() const {
  return QelImplOf<const QelPCurveKvo>(_reference.Get(), "Curve pointer");
}

const QelPCurveKvo* QelReferringPCurveKvo::FindReference() const {
  // The cast relies on the link holding nothing but p-curves.
  const auto* const reference = static_cast<const QelPCurveKvo*>(GetImplKvo(_reference.Get()));
  if (!reference) QelKvonull();
  return reference;
}

// --- Limits and parameters

void QelReferringPCurveKvo::GetLimits(QelCrvLimits& limits) const {
  SetLimitsOf(_start, _end, limits);
  // Once the stored range is known to fit, the reference needn't be asked for its greatest limits
  // again.
  if (_limitsFit.Holds()) return;
  const QelCrvLimits stored = limits;
  const QelPCurveKvo* const reference = FindReference();
  // The range on a closed reference isn't cut, so it can run across the closing point.
  if (reference && !reference->IsClosed()) QelCutToRange(GetMaxLimits(), limits);
  // Only an uncut range is remembered. A cut one is worked out at each call, so it can grow back
  // when the reference does.
  if (limits == stored) _limitsFit.Keep();
}

// Asks around the stored range, so that the answer belongs to the part of the reference where this
// curve lies.
void QelReferringPCurveKvo::GetMaxLimits(QelCrvLimits& limits) const {
  limits = {};
  if (const QelPCurveKvo* const reference = FindReference())
    reference->GetMaxLimitsAround({_start, _end}, limits);
}

void QelReferringPCurveKvo::GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const {
  limits = {};
  if (const QelPCurveKvo* const reference = FindReference()) reference->GetMaxLimitsAround(range, limits);
}

void QelReferringPCurveKvo::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  limits = {};
  if (const QelPCurveKvo* const reference = FindReference()) reference->GetInternalMaxLimits(arc, limits);
}

const QelKnotVector* QelReferringPCurveKvo::GetKnotVector() const {
  const QelPCurveKvo* const reference = FindReference();
  return reference ? reference->GetKnotVector() : nullptr;
}

const QelCrvParamReference* QelReferringPCurveKvo::GetParamReference() const {
  const QelPCurveKvo* const reference = FindReference();
  return reference ? reference->GetParamReference() : nullptr;
}

double QelReferringPCurveKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return Reference().GetNaturalParamFromParam(param);
}

void QelReferringPCurveKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  Reference().GetParamFromNaturalParam(natural, param);
}

double QelReferringPCurveKvo::GetParamResolution(const QelCrvLimits& limits) const {
  return Reference().GetParamResolution(limits);
}

void QelReferringPCurveKvo::ReframeRange(double& start, double& end, double oldInfinite) const {
  const QelPCurveKvo* const reference = FindReference();
  if (reference) reference->ReframeRange(start, end, oldInfinite);
}

// A change that reverses the parameter turns the range round: t to -t makes -2 and -5 of 2 and 5,
// and the swap restores the order as -5 to -2. The new range has to be tested against the
// reference again.
void QelReferringPCurveKvo::ChangeLimits(const RangeChange& change) {
  change(_start, _end);
  if (_start > _end) std::swap(_start, _end);
  _limitsFit.Forget();
}

// --- Equations

void QelReferringPCurveKvo::Lock(const void* owner) {
  // The reference is locked first and unlocked last, so it is locked for as long as this curve is.
  _reference.Lock();
  QelPCurveKvo::Lock(owner);
}

void QelReferringPCurveKvo::Unlock(const void* owner) {
  QelPCurveKvo::Unlock(owner);
  _reference.Unlock();
}

// --- Copies and motions

bool QelReferringPCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& curve = static_cast<const QelReferringPCurveKvo&>(source);
  // When the reference can't be copied, the range stays untouched.
  if (!_reference.CopyFrom(curve._reference, manager)) return false;
  _start = curve._start;
  _end = curve._end;
  return QelPCurveKvo::CopyFrom(source, manager);
}

void QelReferringPCurveKvo::Move3D(QelTransfoManager& manager) {
  QelSurface *support = nullptr, *otherSupport = nullptr;
  const QelMathTransformation2D *map = nullptr, *mapOfReference = nullptr;
  manager.ComputeUV(GetSupport(), support, map);
  const auto [moved, params] = _reference.FindMoved(manager);
  QelPCurve* reference = moved;
  // Both images are needed; with one missing, the curve keeps its links and its range.
  if (!support || !reference) return QelKvonull();
  if (!manager.IsInvariant(reference))
    manager.ComputeUV(reference->GetSupport(), otherSupport, mapOfReference);

  // A missing map counts as the identity, as for a reference that the motion leaves alone.
  const QelMathTransformation2D identity, &ofSupport = map ? *map : identity,
                                          &ofReference = mapOfReference ? *mapOfReference : identity;
  QelMathTransformation1D change;
  QelMathTransformation2D back;
  // Only a moving copy may get a new reference, and only if the reference's map can be inverted.
  // The product applies back first: from the moved reference's surface to its former parameters,
  // then on with the support's map.
  QelPCurve* const own = manager.IsMovingCopy(GetInterface()) && ofReference.GetInverse(back) == 0
                             ? MakeReference(*reference, *support, ofSupport * back, change)
                             : nullptr;
  if (own) {
    // Nobody may need the moved one then.
    if (!manager.IsAdded(reference)) GetImplKvo(reference)->SetRemovable(true);
    reference = own;
  } else {
    FollowMaps(ofSupport, ofReference);
  }
  // The links change only now, after the steps above that can refuse the motion.
  SubscribeToSupport(support);
  _reference.Set(reference);
  // The right factor acts first: with params 2t and change t + 1, the limit 3 becomes 6 and then
  // 7.
  if (params) change = change * *params;
  if (!IsIdentity2D(ofSupport, 0)) manager.SetTransfoUV(GetInterface(), ofSupport);
  if (params || own) {
    ChangeLimits([&change](double& start, double& end) {
      start = change.Apply(start);
      end = change.Apply(end);
    });
    manager.SetTransfoW(GetInterface(), change);
  }
  DefinitionHasChanged();
}

QelKvoAttrReframeDesignLimits* QelReferringPCurveKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                          const QelCloneManager* manager) {
  // Gives the identity when there is no manager or the surface has no recorded map, so FollowMaps
  // can be called in each case.
  const auto mapOf = [manager](const QelSurface* surface) {
    const auto* const change =
        manager ? QelKvoAttrReframeDesignLimits::ReadReframeAssoc(GetImplKvo(surface)) : nullptr;
    return change && change->GetMapUV() ? *change->GetMapUV() : QelMathTransformation2D();
  };
  FollowMaps(mapOf(GetSupport()), mapOf(Reference().GetSupport()));
  const double infinite = QelMovedInfinite(oldInfinite, manager);
  // The limits follow by the reference's own rule, since they are values of its parameter.
  ChangeLimits([&](double& start, double& end) { ReframeRange(start, end, infinite); });
  return nullptr;
}

void QelReferringPCurveKvo::DropCaches() {
  _limitsFit.Forget();
  QelPCurveKvo::DropCaches();
}

void QelReferringPCurveKvo::Clear() {
  QelPCurveKvo::Clear();
  _reference.Clear();
}
