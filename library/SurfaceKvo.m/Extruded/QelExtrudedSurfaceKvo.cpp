/*
 * Keeps what surfaces swept from a profile curve have in common. The linear map _toProfile takes u
 * to the profile's parameter, and limits, evaluation, equations and comparison all have to respect
 * it. To evaluate, the profile's derivatives are first taken in u, and Sweep then combines them
 * with v. Limits are stored as they are given and cut to what the profile offers when they are
 * read, because the profile can change in the meantime. A profile with knots goes with the
 * identity map, so that its arcs are also those of the surface.
 */
#include "library/SurfaceKvo.m/Extruded/QelExtrudedSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/Shared.m/QelScaledParams.h"
#include "library/SurfaceKvo.m/Extruded/QelExtrSurValid.h"
#include "library/SurfaceKvo.m/Surfaces/QelBorderLines.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathCompositeXY.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcOffsetProfileDef.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelModelRoom.h"

// --- Set-up

QelExtrudedSurfaceKvo::Profile QelExtrudedSurfaceKvo::CheckProfile(QelCurve* given,
                                                                   const QelCrvLimits& limits) const {
  // Empty limits stand for the curve's own. The last step keeps the end from falling below the
  // start, whatever the range check let pass: 2 to 1.9999 becomes 2 to 2.
  QelCurve* const curve = QelOwnInterface(given);
  QelCheckPointer(curve, "Curve pointer");
  QelCheckOptionalLimits(limits);
  const auto [start, end] = (limits.IsEmpty() ? curve->GetLimits() : limits).GetExtremities();
  const auto [low, high] = curve->GetMaxLimits().GetExtremities();
  QelCheckRange("Start Limit", "End Limit", start, end, low, high, GetToleranceObject());
  return {curve, start, std::max(start, end)};
}

// The limits are values of the profile's own parameter. They are values of u only under the
// identity, so a former map has to go.
void QelExtrudedSurfaceKvo::HoldProfile(const Profile& profile, double startV, double endV) {
  _profile.Set(profile.curve, QelKvoSubscription);
  _toProfile = {};
  StoreLimits(profile.start, startV, profile.end, endV);
}

void QelExtrudedSurfaceKvo::SetLike(const QelExtrudedSurfaceKvo& source, QelCurve* profile,
                                    const QelSurLimits& limits) {
  // The map comes with the limits, which are values of the source's u. The new profile therefore
  // has to run with the same parameter as the source's.
  _profile.Set(profile, QelKvoSubscription);
  _toProfile = source._toProfile;
  StoreLimits(limits);
}

const QelCurveBaseKvo& QelExtrudedSurfaceKvo::GetProfile() const {
  return QelImplOf<const QelCurveBaseKvo>(_profile.Get(), "Curve pointer");
}

// A missing profile is reported here and comes back as null, so callers just leave without a
// report of their own.
const QelCurveBaseKvo* QelExtrudedSurfaceKvo::FindProfile() const {
  const auto* const curve = static_cast<const QelCurveBaseKvo*>(GetImplKvo(_profile.Get()));
  if (!curve) QelKvonull();
  return curve;
}

void QelExtrudedSurfaceKvo::GetProfileLimits(const QelSurLimits& limits, QelCrvLimits& ofProfile) const {
  ofProfile = {};
  const QelCurveBaseKvo* const profile = FindProfile();
  if (!profile || limits.IsEmpty()) return;
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  // A negative scale turns the ends round: under the map 5 - u, u from 1 to 3 gives 4 and 2, which
  // are put in order as 2 to 4. The result stays empty without a profile or limits.
  const double start = _toProfile.Apply(startU), end = _toProfile.Apply(endU);
  ofProfile.SetExtremities(std::min(start, end), std::max(start, end), profile->GetParamReference());
}

void QelExtrudedSurfaceKvo::GetULimits(QelCrvLimits& limits) const {
  const QelCurveBaseKvo* const profile = FindProfile();
  const Definition definition = GetDefinition();
  limits = QelCrvLimits(definition.startU, definition.endU, profile ? profile->GetParamReference() : nullptr);
}

QelExtrudedSurfaceKvo::Definition QelExtrudedSurfaceKvo::GetDefinition() const {
  QelSurLimits limits;
  QelSurfaceKvo::GetLimits(limits);
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  double start = startU, end = endU;
  // The profile can have become shorter since the limits were stored, so they are cut to its
  // present range.
  if (FindProfile()) QelCutToRange(GetRangeU(), start, end);
  // The limits are rebuilt only when an end has moved. Setting them from global values looks for
  // the arcs anew, and an end on a knot could then pass to the neighbouring arc.
  if (start != startU || end != endU) limits.SetExtremities(start, startV, end, endV, GetParamReference());
  return MakeDefinition(limits);
}

QelExtrudedSurfaceKvo::Definition QelExtrudedSurfaceKvo::GetStoredDefinition() const {
  if (GetKnotVectorU()) return GetDefinition();  // the arcs of the stored ends can be gone
  QelSurLimits limits;
  QelSurfaceKvo::GetLimits(limits);
  // Without knots the ends go out as they were stored, not cut to the profile.
  return MakeDefinition(limits);
}

QelExtrudedSurfaceKvo::Definition QelExtrudedSurfaceKvo::MakeDefinition(const QelSurLimits& limits) const {
  // Each end in u is kept as an arc with a local value, which still tells on which side of a knot
  // it lies.
  QelSurParam start, end;
  limits.GetExtremities(start, end);
  Definition definition{_profile.Get(),
                        {start.GetLocalParamU(), start.GetPatchU()},
                        {end.GetLocalParamU(), end.GetPatchU()},
                        start.GetLocalParamV(),
                        end.GetLocalParamV(),
                        1,
                        0};
  _toProfile.GetCoef(definition.scale, definition.shift);
  return definition;
}

int QelExtrudedSurfaceKvo::GetIndexOffset() const {
  const auto* const profile = static_cast<const QelCurveBaseKvo*>(GetImplKvo(_profile.Get()));
  return profile ? profile->GetIndexOffset() : 0;
}

void QelExtrudedSurfaceKvo::SetDefinition(const Definition& definition) {
  const auto& [profile, startU, endU, startV, endV, scale, shift] = definition;
  // All checks come before the first store, so a refused record changes neither the profile, nor
  // the map, nor the limits.
  if (!profile) RefuseRecord();
  const int offset = QelImplOf<const QelCurveBaseKvo>(profile, "Curve pointer").GetIndexOffset();
  // Arc numbers are shifted by the profile's offset: with an offset of 2 and 5 arcs, the numbers
  // from -1 to 3 are accepted.
  const auto hasArc = [&, arcs = profile->GetNumberOfComponent()](const QelParamData& position) {
    return position.ArcNumber + offset >= 1 && position.ArcNumber + offset <= arcs;
  };
  if (!hasArc(startU)) RefuseRecord("IUMin");
  if (!hasArc(endU)) RefuseRecord("IUMax");
  if (!std::isfinite(startU.LocalValue)) RefuseRecord("UMin");
  if (!std::isfinite(endU.LocalValue)) RefuseRecord("UMax");
  if (!std::isfinite(startV)) RefuseRecord("Start");
  if (!std::isfinite(endV)) RefuseRecord("End");
  // The arcs of the surface would not be those of the profile any more.
  const bool isMapped = scale != 1 || shift != 0;
  // The map is inverted later on, so a scale without a finite inverse is refused, too: 1 / 1e-320
  // overflows although the scale itself isn't zero.
  if (!(std::isfinite(1 / scale) && scale != 0) || (isMapped && profile->GetKnotVector()))
    RefuseRecord("UScale");
  if (!std::isfinite(shift)) RefuseRecord("UShift");
  _profile.Set(profile, QelKvoSubscription);
  _toProfile.SetCoef(scale, shift);
  StoreLimits(QelSurLimits(QelSurParam(startU, {startV, 1}, GetParamReference()),
                           QelSurParam(endU, {endV, 1}, GetParamReference())));
}

// --- Limits and parameters

void QelExtrudedSurfaceKvo::GetLimits(QelSurLimits& limits) const {
  // The same argument serves for the greatest limits and then for the stored ones, so the ranges
  // of the first are put aside before the second overwrite them.
  GetMaxLimits(limits);
  if (limits.IsEmpty()) return;  // reported
  const QelMathInterval leftU = limits.GetRangeU(), leftV = limits.GetRangeV();
  QelSurfaceKvo::GetLimits(limits);
  auto [startU, startV, endU, endV] = limits.GetExtremities();
  QelCutToRange(leftU, startU, endU);
  // Both ends in v can be set alone, and then stand the other way round for a while.
  if (startV > endV) std::swap(startV, endV);
  // Both ends in v are clamped separately. Limits that lie wholly outside shrink to a border: 6 to
  // 8 in a range of 0 to 5 becomes 5 to 5.
  limits.SetExtremities(startU, std::clamp(startV, leftV.GetLow(), leftV.GetHigh()), endU,
                        std::clamp(endV, leftV.GetLow(), leftV.GetHigh()), GetParamReference());
}

void QelExtrudedSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  limits = {};
  if (!FindProfile()) return;
  const QelMathInterval u = GetRangeU(), v = GetRangeV();
  limits.SetExtremities(u.GetLow(), v.GetLow(), u.GetHigh(), v.GetHigh(), GetParamReference());
}

// What there is of the profile, where the surface stands on it.
QelMathInterval QelExtrudedSurfaceKvo::GetRangeU() const {
  // The ends are not taken from GetLimits, because that asks for the greatest limits, which come
  // from here: the calls would never end.
  double startU, endU, ignored;
  GetStartGlobalParam(startU, ignored);
  GetEndGlobalParam(endU, ignored);
  QelCrvLimits greatest;
  GetProfile().GetMaxLimitsAround(QelMathInterval::Between(_toProfile.Apply(startU), _toProfile.Apply(endU)),
                                  greatest);
  const QelMathInterval range = greatest.GetRange();
  // The range found is one of the profile's parameter and has to go back to u. With the map 2 * u
  // + 4, the profile's 0 to 10 is -2 to 3 in u. Between puts the ends in order when the scale is
  // negative.
  QelMathTransformation1D toSurface;
  if (_toProfile.IsIdentity() || _toProfile.GetInverse(toSurface) != 0) return range;
  return QelMathInterval::Between(toSurface.Apply(range.GetLow()), toSurface.Apply(range.GetHigh()));
}

void QelExtrudedSurfaceKvo::GetArcIndexing(int& offsetU, int& nbArcsU, int& offsetV, int& nbArcsV) const {
  offsetU = GetProfile().GetIndexOffset();
  nbArcsU = GetProfile().GetNumberOfComponent();
  offsetV = 0;
  nbArcsV = 1;
}

// Unlike FindProfile, this doesn't report a missing profile: it counts as one without knots.
const QelKnotVector* QelExtrudedSurfaceKvo::GetKnotVectorU() const {
  const auto* const profile = static_cast<const QelCurveBaseKvo*>(GetImplKvo(_profile.Get()));
  return profile ? profile->GetKnotVector() : nullptr;
}

void QelExtrudedSurfaceKvo::AddBorderLines(std::vector<QelBorderLines>& lines) const {
  const QelCurveBaseKvo* const profile = FindProfile();
  if (!profile) return;
  const QelMathInterval whole = profile->GetMaxLimits().GetRange();
  std::vector<double> borders = QelCurveBorders(*profile, whole);
  // The last border is an end of the profile. When the profile is closed it's the same place as
  // the first, which stays; when it's open, the first goes as well, since both are edges of the
  // surface and not lines within it.
  borders.pop_back();
  const bool isPeriodic = profile->IsClosed();
  if (!isPeriodic) borders.erase(borders.begin());
  // A closed profile of a single arc has just its starting point left here. Without knots, one
  // border alone makes no line.
  if (borders.empty() || (borders.size() == 1 && !profile->GetKnotVector())) return;
  double scale, shift;
  _toProfile.GetCoef(scale, shift);
  // From the profile's parameter back to u. With the map 6 - 2 * u, the borders 2 and 4 become 2
  // and 1, so they are reversed to rise again, and a period of 10 becomes 5.
  for (double& border : borders) border = (border - shift) / scale;
  if (scale < 0) std::reverse(borders.begin(), borders.end());
  lines.push_back({{1, 0}, std::move(borders), isPeriodic ? whole.GetLength() / std::abs(scale) : 0});
}

bool QelExtrudedSurfaceKvo::IsPeriodicU() const {
  const QelCurveBaseKvo* const profile = FindProfile();
  return profile && profile->IsClosed();
}

bool QelExtrudedSurfaceKvo::QelKvoPeriodicityManager_GetInfo(unsigned char direction,
                                                             QelKvoPeriodicityInfo& info) const {
  info = {};
  if (direction != QelPeriodicInU || !FindProfile()) return false;
  const QelCurve* profile = _profile.Get();
  if (profile->IsATypeOf(QelEdgeCurve::TypeCode)) {
    // An edge curve with one component closes as that one does.
    const auto* const edge = static_cast<const QelEdgeCurve*>(profile);
    // Next(nullptr) gives the first component and Next(first) the one after it, so the edge is
    // replaced only when there is no second one.
    const QelCurve* const first = edge->Next(nullptr);
    if (first && !edge->Next(first)) profile = first;
  }
  return QelKvoPeriodicityManager::GetInfo(profile, info);
}

// --- Evaluation

void QelExtrudedSurfaceKvo::EvalProfile(const QelParamData& u, int order, QelMathVector* out) const {
  const QelCurveBaseKvo& profile = GetProfile();
  const QelCrvParamReference* const reference = profile.GetParamReference();
  if (_toProfile.IsIdentity()) return profile.EvalOrders(QelCrvParam(u, reference), order, out);
  double scale, shift;
  _toProfile.GetCoef(scale, shift);
  // Only the local value is mapped and the arc stays. That holds because a profile with knots has
  // the identity map, which was dealt with above.
  profile.EvalOrders(QelCrvParam(scale * u.LocalValue + shift, u.ArcNumber, reference), order, out);
  // The derivatives are wanted in u, so by the chain rule the k-th one is multiplied by scale to
  // the power k: with a scale of 2 the first is doubled and the second taken 4 times.
  double factor = 1;
  for (int k = 1; k <= order; ++k) {
    factor *= scale;
    out[k] = factor * out[k];
  }
}

void QelExtrudedSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  // There is room for the point and three derivatives, so the order must not exceed 3.
  QelMathVector profile[4];
  EvalProfile({param.GetLocalParamU(), param.GetPatchU()}, order, profile);
  Sweep(profile, param.GetLocalParamV(), order, out);
}

void QelExtrudedSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                    QelMathVector* out) const {
  QelMathVector profile[4];
  // The profile doesn't depend on v, so one evaluation serves the whole row. The output needs
  // NumberOfOrders(order) vectors for each v, one block after the other.
  EvalProfile(u, order, profile);
  for (const QelParamData& position : v) {
    Sweep(profile, position.LocalValue, order, out);
    out += NumberOfOrders(order);
  }
}

QelSurfaceEquation QelExtrudedSurfaceKvo::CreateLocalEquation(int i, int) const {
  const QelMathFunctionX* profile[3];
  GetProfile().GetEquation(i, profile[0], profile[1], profile[2]);
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    // Each coordinate function gets compositions of its own, because it is to own them and the
    // three coordinates are destroyed separately.
    std::unique_ptr<const QelMathFunctionX> mapped[3];
    const QelMathFunctionX* coordinates[3] = {profile[0], profile[1], profile[2]};
    if (!_toProfile.IsIdentity()) {
      double scale, shift;
      _toProfile.GetCoef(scale, shift);
      for (int j = 0; j < 3; ++j) {
        // A duplicate goes into the composition, since the original belongs to the profile and
        // must not be given away.
        mapped[j].reset(QelMathFunctionX::CreateCompositionXDel(profile[j]->Duplicate(),
                                                                new QelMathLinearX(shift, scale)));
        coordinates[j] = mapped[j].get();
      }
    }
    std::unique_ptr<QelMathCompositeXY> coordinate = CreateCoordinate(k, coordinates);
    // The coordinate holds plain pointers to these functions, so it takes them over; otherwise
    // they would be gone at the end of this turn. Under the identity it refers to the profile's
    // own functions instead, and then lives only as long as they do.
    for (auto& function : mapped) {
      if (function) coordinate->Own(function.release());
    }
    equation[k] = std::move(coordinate);
  }
  return equation;
}

void QelExtrudedSurfaceKvo::Lock(const void* owner) {
  // The profile is locked first and unlocked last, so it's held for as long as the surface is.
  _profile.Lock();
  QelSurfaceKvo::Lock(owner);
}

void QelExtrudedSurfaceKvo::Unlock(const void* owner) {
  QelSurfaceKvo::Unlock(owner);
  _profile.Unlock();
}

void QelExtrudedSurfaceKvo::CheckRegularity() const {
  // The checker is a temporary: it's destroyed, and its lock on the surface released, before the
  // error is thrown.
  if (!QelExtrSurValid(*this).IsRegular())
    QelGeometricObjectsInputError(QelErrorNotRegular).Throw("QelExtrudedSurfaceKvo", __LINE__);
}

// --- Iso-parametric curves

QelCurve* QelExtrudedSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                        QelGeoFactory* factory) const {
  // With v fixed, the curve may be had as a moved copy of the profile, which is tried first. When
  // that gives null, the base class makes the curve.
  if (iso == QelIsoParameterV && factory) {
    if (QelCurve* const curve = MakeMovedProfile(param, *factory)) return curve;
  }
  return QelSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);
}

// Null when it doesn't run along u as the surface does.
QelCurve* QelExtrudedSurfaceKvo::MakeMovedProfile(const QelSurParam& param, QelGeoFactory& factory) const {
  if (IsProfileReversed()) return nullptr;
  QelUnfinishedWork work(&factory);
  QelTransfoManager manager(GetMotion(param.GetLocalParamV()), &factory, QelMovedCopies);
  manager.Add(_profile.Get(), nullptr);
  manager.Run();
  const auto [curve, map] = _profile.FindMoved(manager);
  if (!curve) return nullptr;

  // The copy can have another parameter than the profile, so the limits and the test place go
  // through its map: u to the profile's parameter, and that to the copy's.
  const QelMathTransformation1D known = map ? *map : QelMathTransformation1D();
  QelCrvLimits former, limits;
  GetProfileLimits(GetLimits(), former);
  const auto [start, end] = former.GetExtremities();
  limits.SetExtremities(known.Apply(start), known.Apply(end), curve->GetParamReference());
  curve->SetLimits(limits);
  const QelCrvParam place(known.Apply(_toProfile.Apply(param.GetParamU())), curve->GetParamReference());
  QelMathVector S[NumberOfOrders(1)];
  EvalOrders(param, 1, S);
  // The copy is accepted only when it passes through the surface's point at this parameter and
  // doesn't run against Su there. Finish comes after both tests, so a refused copy counts as
  // unfinished work.
  const bool isOnSurface = GetToleranceObject().AreConfused(curve->EvalPoint(place), QelMathO + S[0]);
  if (!isOnSurface || curve->EvalFirstDeriv(place) * S[1] < 0) return nullptr;
  work.Finish();
  return curve;
}

// --- Offsets

bool QelExtrudedSurfaceKvo::IsProfileReversed() const { return _toProfile.Apply(1) < _toProfile.Apply(0); }

const QelProcCurveDef* QelExtrudedSurfaceKvo::FindDefinition(int type) const {
  const QelCurve* const profile = _profile.Get();
  // The type is tested first, because the cast to a procedural curve isn't checked.
  if (!profile->IsATypeOf(QelProcCurve::TypeCode)) return nullptr;
  const QelProcCurveDef* const definition = static_cast<const QelProcCurve*>(profile)->GetDefinition();
  return definition && definition->GetType() == type ? definition : nullptr;
}

double QelExtrudedSurfaceKvo::AddToOffset(const QelProcOffsetProfileDef& former, const QelCrvLimits& part,
                                          double offset) const {
  // The middle of the part is used on the present profile and on the one it was offset from, so
  // both must share their parameters.
  QelCrvParam middle;
  middle.SetParam(0.5, part);
  // The point and first derivative of the curve, swept to v = 0, give S, Su and Sv in this order,
  // and the normal is Su x Sv.
  const auto normalWith = [&](const QelCurve& profile) {
    const QelMathVector C[] = {profile.EvalPoint(middle) - QelMathO, profile.EvalFirstDeriv(middle)};
    QelMathVector S[NumberOfOrders(1)];
    Sweep(C, 0, 1, S);
    return S[1] ^ S[2];
  };
  // Beyond a centre of curvature the normal points to the other side.
  const bool isTurned = normalWith(*_profile.Get()) * normalWith(*former.GetCurve()) < 0;
  // The offsets add up along the former profile's normal: 2 on top of 5 gives 7, but 3 when the
  // present normal is opposite.
  return former.GetOffsetRadius() + (isTurned ? -offset : offset);
}

// --- Copies and motions

bool QelExtrudedSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  // The profile goes first, and a failure there stops the copy, so the limits and the map are not
  // taken over without it.
  return _profile.CopyFrom(static_cast<const QelExtrudedSurfaceKvo&>(source)._profile, manager) &&
         QelSurfaceKvo::CopyFrom(source, manager);
}

void QelExtrudedSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& surface = static_cast<const QelExtrudedSurfaceKvo&>(source);
  _toProfile = surface._toProfile;
  CopyLimits(surface);
}

void QelExtrudedSurfaceKvo::MoveDefinition(const QelMathTransformation&, QelTransfoManager& manager) {
  const auto [profile, map] = _profile.FindMoved(manager);
  // Nothing has been changed at this point, so a refused motion leaves the definition as it was.
  // Only similitudes pass, since one factor has to do for all lengths.
  if (!profile || !manager.IsSimilitude() || manager.IsInvariant(_profile.Get())) RefuseOperation("Move3D");
  const double factorV = QelScaledParams(manager).GetParamFactor();
  const QelMathTransformation1D toMoved = map ? *map * _toProfile : _toProfile;

  // u follows the profile's parameter where it must: on knots, and where lengths are to grow.
  QelMathTransformation1D ofU;
  double scale, shift;
  toMoved.GetCoef(scale, shift);
  if (profile->GetKnotVector()) {
    ofU = toMoved;
  } else if (factorV != 1) {
    double former, ignored;
    _toProfile.GetCoef(former, ignored);
    // Only the size of the change goes into u, neither its sign nor its shift. When the scale goes
    // from 2 to -6, u grows 3 times and the new map keeps -2, so the surface still runs the same
    // way.
    ofU.SetCoef(std::abs(scale / former), 0);
  }
  QelMathTransformation1D back;
  ofU.GetInverse(back);

  double startU, startV, endU, endV;
  GetStartGlobalParam(startU, startV);
  GetEndGlobalParam(endU, endV);
  startU = ofU.Apply(startU);
  endU = ofU.Apply(endU);
  _profile.Set(profile, QelKvoSubscription);
  // Read from right to left, the product takes the new u to the old one and then to the moved
  // profile, so points keep their places. With knots, ofU is toMoved itself, and nothing is left
  // for the map.
  _toProfile = profile->GetKnotVector() ? QelMathTransformation1D() : toMoved * back;
  // What reaches the end of the model still does.
  const double infinite = factorV * GetInfinite();
  startV *= factorV;
  endV *= factorV;
  ReframeV(startV, endV, infinite);
  // With knots, ofU can have a negative scale and turn the ends round, so they are put in order.
  StoreLimits(std::min(startU, endU), startV, std::max(startU, endU), endV);
  // No record is made for the manager when both parameters stay the same.
  if (ofU.IsIdentity() && factorV == 1) return;
  QelMathTransformation2D record;
  // These now become the coefficients of ofU and no longer those of toMoved. The record leads from
  // old to new parameters: u to scale * u + shift, and v to factorV * v.
  ofU.GetCoef(scale, shift);
  record.SetCoef(scale, 0, 0, factorV, shift, 0);
  manager.SetTransfoUV(GetInterface(), record);
}

bool QelExtrudedSurfaceKvo::IsProfileMovedOnto(const QelMathTransformation& motion,
                                               const QelExtrudedSurfaceKvo& other,
                                               QelMathTransformation1D& map) const {
  QelMathTransformation1D ofProfile, toOther;
  if (!GetProfile().IsConfused(motion, other._profile.Get(), &ofProfile)) return false;
  other._toProfile.GetInverse(toOther);
  // Read from right to left: u to this profile, on to the other profile, and back to the other
  // surface's u. With 2 * u here, a profile map t + 1 and 4 * u there, 3.5 goes to 7, 8 and 2. The
  // map is left alone when the profiles don't match.
  map = toOther * ofProfile * _toProfile;
  return true;
}

QelKvoAttrReframeDesignLimits* QelExtrudedSurfaceKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                          const QelCloneManager* manager) {
  double startU, startV, endU, endV;
  GetStartGlobalParam(startU, startV);
  GetEndGlobalParam(endU, endV);
  QelMathTransformation1D toSurface;
  _toProfile.GetInverse(toSurface);
  // Which ends reach the end of the model is for the profile to say, in its own parameter and with
  // the infinite value that belongs to it. So the ends in u make the trip there and back.
  const double onProfile = QelMovedInfinite(oldInfinite, manager);
  const double start = _toProfile.Apply(startU), end = _toProfile.Apply(endU);
  double newStart = start, newEnd = end;
  GetProfile().ReframeRange(newStart, newEnd, onProfile);
  // An end that wasn't reframed keeps its exact value; mapping it there and back could change its
  // last digits.
  if (newStart != start) startU = toSurface.Apply(newStart);
  if (newEnd != end) endU = toSurface.Apply(newEnd);
  ReframeV(startV, endV, oldInfinite);
  StoreLimits(startU, startV, endU, endV);
  return nullptr;
}

void QelExtrudedSurfaceKvo::Clear() {
  QelSurfaceKvo::Clear();
  _profile.Clear();
}

// --- Links and queries

void QelExtrudedSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                           QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits) return;  // the profile is cut itself
  if (manager.QueryKind != QelKvoCollectLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  QelCrvLimits ofProfile;
  // The query comes with limits in u, while the profile expects them in its own parameter.
  GetProfileLimits(limits, ofProfile);
  if (ofProfile.IsEmpty()) return;  // reported
  QelCurve* const profile = _profile.Get();
  if (manager.MustPropagateToCurve(GetInterface(), ofProfile, profile))
    profile->PropagateQuery(GetInterface(), ofProfile, manager);
}

int QelExtrudedSurfaceKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  sensitive.Append(_profile.Get());
  return 1;
}

// The limits are global values, so only what is kept for each patch gets another place.
void QelExtrudedSurfaceKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short, short) {
  // A support other than the profile is reported, and nothing is updated.
  if (support != _profile.Get()) return QelKvonull();
  UpdateOptData();
}

// --- Comparison and dump

bool QelExtrudedSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                              QelCompareResult& result) const {
  // The cast isn't checked, so the other surface must be of this kind.
  const auto& surface = static_cast<const QelExtrudedSurfaceKvo&>(other);
  double scale, shift, otherScale, otherShift;
  _toProfile.GetCoef(scale, shift);
  surface._toProfile.GetCoef(otherScale, otherShift);
  const double tolerance = context.GetTolerance();
  // The comparison stops at the first difference. The numbers come first, and the profiles, which
  // are whole curves, are compared only when these agree.
  return CompareLimits(surface, context, result) && SameData(scale, otherScale, tolerance, result) &&
         SameData(shift, otherShift, tolerance, result) &&
         CompareGeometricEntities(_profile.Get(), surface._profile.Get(), context, result);
}

void QelExtrudedSurfaceKvo::DumpProfile(QelKvoOutput& output) const {
  // GetDefinition gives the limits as cut to the profile, so the output can differ from what is
  // stored. A missing profile drops only the first line.
  const Definition sweep = GetDefinition();
  if (sweep.profile) output << " Refers to Curve " << sweep.profile->GetTag() << "\n";
  output << " from " << sweep.startU.ArcNumber << "," << sweep.startU.LocalValue << " to "
         << sweep.endU.ArcNumber << "," << sweep.endU.LocalValue << "\n";
}

void QelExtrudedSurfaceKvo::DumpMap(QelKvoOutput& output) const {
  // The profile's parameter is scale * u + shift, and both are written even for the identity, as 1
  // and 0.
  const Definition sweep = GetDefinition();
  output << " Scale on U Parameter is " << sweep.scale << "\n"
         << " Shift on U Parameter is " << sweep.shift << "\n";
}
