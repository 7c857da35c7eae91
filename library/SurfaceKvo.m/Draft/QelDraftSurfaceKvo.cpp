/*
 * Keeps a surface of straight rulings that leave a neutral curve at a draft angle, together with
 * the data it was made from. Each way of setting it up ends in TakeOver, which replaces links,
 * data and placement together, followed by the notice that the definition has changed. After that
 * the draft type decides the route: on a plane the stored data give the extent and TrimPlane
 * derives the limits from them, while on a cone or a ruled surface the limits of the held surface
 * are the extent. Methods that need one-sided data get them from FindSimpleData and give up when
 * it answers null.
 */
#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/GenericRuled/QelGenericRuledSurfaceKvo.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelContactOnSupport.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QEL_KVO_CLASS_ENTRY(QelDraftSurface, QelDraftSurfaceKvo)

// --- Set-up

namespace {

QelMathDirection DirectionOf(const QelDraftSurfaceCreationData& data) {
  return {data.Direction[0], data.Direction[1], data.Direction[2]};
}

// The ruling of a line: by the angle to the pulling direction, or by that to the surface of the profile.
QelMathVector FindRuling(const QelSimpleDraftSurfaceCreationData& data, const QelMathLine& line) {
  const QelMathDirection d = DirectionOf(data);
  if (!data.Profile) return QelFindDraftRuling(line, d, data.Angle);
  // Complete has refused a profile of another type by now, and a plane without a neutral curve, so
  // the cast and the use of NeutralCurve below hold.
  const auto& profile = static_cast<const QelPCurve&>(*data.Profile);
  // Parameter 0 of the profile is the starting value. With an edge curve, the place is asked for
  // that corresponds to parameter 0 of the neutral curve, because the two curves need not share
  // their parameters.
  QelCrvParam place = profile.CreateParam(0);
  if (data.EdgeCurve && data.EdgeCurve->IsATypeOf(QelEdgeCurve::TypeCode))
    static_cast<const QelEdgeCurve*>(data.EdgeCurve)
        ->GetEquivalentPoint(data.NeutralCurve->CreateParam(0), data.NeutralCurve, &profile, place);
  const QelMathVector normal = profile.GetSupport()->EvalNormal(profile.EvalPointUV(place));
  // An orientation of 0 turns the normal over, so the angle is then taken against the opposite
  // normal.
  return QelFindSquareDraftRuling(data.SurfaceOrientation ? normal : -normal, d, data.Angle);
}

}  // namespace

// Throws unless the first length lies strictly below the second, so 5 and 5 are refused. For -5
// and 10 the total of 15 must also pass the check of curve lengths.
void QelDraftSurfaceKvo::CheckLengths(double start, double end) const {
  QelCheckNumber(start, "Length");
  QelCheckNumber(end, "Length");
  if (!(start < end))
    QelRefuseDraft(
        "Length: " + QelNumberText(end) + ", must lie above the first one, " + QelNumberText(start),
        __LINE__);
  // The error is asked for as an object, so that it can be thrown under the name of this class.
  if (const std::unique_ptr<QelError> error = CheckCurveLength(end - start, QelReturnError))
    error->Throw("QelDraftSurfaceKvo", __LINE__);
}

// The checks and Complete work on the caller's data or on a copy, so a refusal before TakeOver
// leaves the present definition in place.
void QelDraftSurfaceKvo::Set(const QelDraftSurfaceCreationData* given) {
  QelCheckPointer(given, "Definition");
  QelCheckDraftData(*given);
  QelSurface* const held = QelOwnInterface(given->Surface);
  QelCheckPointer(GetImplKvo(held), "Surface pointer");
  if (!held->IsATypeOf(QelCone::TypeCode) && !held->IsATypeOf(QelPlane::TypeCode) &&
      !held->IsATypeOf(QelGenericRuledSurface::TypeCode))
    QelRefuseDraft("Surface: must be a plane, a cone or a generic ruled surface", __LINE__);
  QelDraftData data = QelCopyDraftData(*given);
  if (!data) QelRefuseDraft("Definition: its type belongs to another class", __LINE__);
  QelTakeDraftLinks(*data);

  // Only data of one side are completed. A draft of two sides goes on with a default place.
  auto* const simple = dynamic_cast<QelSimpleDraftSurfaceCreationData*>(data.get());
  const QelDraftPlace place = simple ? Complete(*simple, *held) : QelDraftPlace();
  QelFreeDraftLimits(*data);
  TakeOver(std::move(data), place, held);
  // This must follow TakeOver, since TrimPlane reads the member place and the held surface. The
  // pointer is still good: the move handed on the ownership, not the object.
  if (simple && GetDraftType() == QelDraftPlane) TrimPlane(*simple);
  DefinitionHasChanged();
}

QelDraftPlace QelDraftSurfaceKvo::Complete(QelSimpleDraftSurfaceCreationData& data,
                                           const QelSurface& held) const {
  CheckLengths(data.Length1, data.Length2);
  if (data.Profile && !data.Profile->IsATypeOf(QelPCurve::TypeCode))
    QelRefuseDraft("Profile: must be a curve on a surface", __LINE__);
  // FindRuling reads the orientation only with a profile. A fixed 0 keeps a leftover value from
  // making two equal definitions differ.
  if (!data.Profile) data.SurfaceOrientation = 0;
  if (data.Profile && data.AngleLaw) {
    double least, greatest;
    data.AngleLaw->GetMinMax(least, greatest);
    // A law with one value throughout is a constant angle: with a least and greatest value of 0.1,
    // Angle becomes 0.1. A law that varies leaves Angle as given.
    if (least == greatest) data.Angle = least;
  }
  if (data.NeutralCurve && data.NeutralLimits.IsEmpty()) data.NeutralLimits = data.NeutralCurve->GetLimits();
  // A ruled surface keeps its links and needs no placement, so it leaves before they are cleared
  // below.
  if (held.IsATypeOf(QelGenericRuledSurface::TypeCode)) return {};

  QelDraftPlace place;
  if (held.IsATypeOf(QelCone::TypeCode)) {
    QelMathVector x, y, z;
    static_cast<const QelCone&>(held).GetAxis().GetDirections(x, y, z);
    place.type = QelDraftCone;
    // The sign of the product tells whether the axis of the cone runs with the pulling direction.
    // A product of 0 counts as up.
    place.pointsUp = z * DirectionOf(data) >= 0;
  } else {
    const std::unique_ptr<const QelMathCurve> shape(data.NeutralCurve ? data.NeutralCurve->GetMathCurve()
                                                                      : nullptr);
    // A null neutral curve is refused here as well, which FindRuling relies on.
    if (!shape || !shape->IsATypeOf(QelMathLine::TypeCode))
      QelRefuseDraft("Neutral Curve: must be a line, for a plane", __LINE__);
    const auto& line = static_cast<const QelMathLine&>(*shape);
    // The ruling has to be found before the links are cleared, because it's computed from the
    // neutral curve, the profile and the edge curve.
    place = QelPlaceDraftLine(line, FindRuling(data, line), DirectionOf(data));
  }
  // Planes and cones go on without what they were made from.
  QelEditDraftLinks(data, [](auto*& link, const char*) { link = nullptr; });
  data.SurfaceOrientation = 0;
  return place;
}

void QelDraftSurfaceKvo::Set(const QelCurve* neutral, const QelMathDirection& direction, double angle,
                             double length1, double length2, QelMathSetOfPointsND& map,
                             const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact) {
  QelCheckPointer(neutral, "Curve pointer");
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(angle, "Angle");
  QelCheckDraftAngle(angle);
  CheckLengths(length1, length2);
  if (limits) QelCheckOptionalLimits(*limits);

  QelCurve* const curve = QelOwnInterface(const_cast<QelCurve*>(neutral));
  QelCheckPointer(GetImplKvo(curve), "Curve pointer");
  auto data = std::make_unique<QelSimpleDraftSurfaceCreationData>();
  for (int k = 0; k < 3; ++k) data->Direction[k] = direction[k];
  data->Angle = angle;
  data->Length1 = length1;
  data->Length2 = length2;
  // Empty limits count as none given, and the draft then spans the limits of the curve.
  data->NeutralLimits = limits && !limits->IsEmpty() ? *limits : curve->GetLimits();
  QelFreeDraftLimits(*data);

  // Finish is reached only after the new surface has been taken over, so an exception on the way
  // leaves this work unfinished.
  QelUnfinishedWork work(GetFactory());
  QelDraftShape shape = QelCreateDraftShape(
      GetFactory(), *curve, {data->NeutralLimits.GetRange(), direction, angle, length1, length2, exact},
      GetToleranceObject());
  // Only a ruled surface stays linked to its neutral curve. Planes and cones go on without it, as
  // they do after Complete.
  if (shape.surface && shape.surface->IsATypeOf(QelGenericRuledSurface::TypeCode)) data->NeutralCurve = curve;
  Adopt(shape.surface, [&] { TakeOver(std::move(data), shape.place, shape.surface); });
  work.Finish();
  // The local pointer has been moved from, so the data are fetched from the member. The trim waits
  // for TakeOver because it needs the new place.
  if (GetDraftType() == QelDraftPlane) TrimPlane(*FindSimpleData());
  map = std::move(shape.map);
  DefinitionHasChanged();
}

void QelDraftSurfaceKvo::Set(const QelSurface* surface) {
  QelCheckPointer(surface, "Surface pointer");
  auto* const copy = static_cast<QelSurface*>(QelCreatorOf(GetFactory()).Clone(surface));
  // Null data make TakeOver drop the links of the former definition, and FindSimpleData finds
  // nothing from now on.
  Adopt(copy, [&] { TakeOver(nullptr, {}, copy); });
  DefinitionHasChanged();
}

// The order carries the promise of all or nothing: circles are refused, the new links made and the
// surface held before _data and _place change. An exception up to there leaves both members as
// they were.
void QelDraftSurfaceKvo::TakeOver(QelDraftData data, const QelDraftPlace& place, QelSurface* held) {
  std::vector<QelIKvoObject*> next;
  if (data) QelVisitDraftLinks(*data, [&](QelIKvoObject* link, const char*) { next.push_back(link); });
  for (const QelIKvoObject* const link : next) GetUses().RefuseCircle(link);
  QelNewLinks links(*this, next);
  if (held) Hold(held);
  links.Keep();
  // The former data stay alive in a local variable, because their links are still needed for
  // unsubscribing. The new links are kept before the old ones are dropped, so an object that both
  // name is added before it's removed.
  const QelDraftData former = std::exchange(_data, std::move(data));
  _place = place;
  if (!former) return;
  QelVisitDraftLinks(*former, [&](QelIKvoObject* link, const char*) { SubscribeTo(nullptr, link); });
}

// --- The data

QelSimpleDraftSurfaceCreationData* QelDraftSurfaceKvo::FindSimpleData() const {
  // Data of two sides fail the cast and count as none, as do data without a held surface. The
  // pointer isn't const, and the setters change the stored data through it.
  auto* const data = dynamic_cast<QelSimpleDraftSurfaceCreationData*>(_data.get());
  return data && GetHeld() ? data : QelNoObject();
}

QelDraftSurfaceCreationData* QelDraftSurfaceKvo::GetCreationData() const {
  if (!_data || !GetHeld()) return QelNoObject();
  QelDraftData data = QelCopyDraftData(*_data);
  // The answer names the surface that is held at this moment, whatever the stored data say.
  data->Surface = GetHeld();
  QelBindDraftLimits(*data);
  // Only the copy is brought to unit length, so a stored direction (0, 0, 2) is answered as (0, 0,
  // 1) and stays as it was given.
  const auto normalize = [](double(&direction)[3]) {
    const QelMathDirection unit(direction[0], direction[1], direction[2]);
    for (int k = 0; k < 3; ++k) direction[k] = unit[k];
  };
  normalize(data->Direction);
  if (auto* const sides = dynamic_cast<QelDraftTwoSidesCreationData*>(data.get()))
    normalize(sides->Direction2);
  if (auto* const simple = dynamic_cast<QelSimpleDraftSurfaceCreationData*>(data.get())) {
    const QelDraftType type = GetDraftType();
    // A cone answers 0 and 0 here. Its extent is to be had from GetLengths, which reads the
    // limits.
    if (type == QelDraftCone) simple->Length1 = simple->Length2 = 0;
    if (type == QelDraftGenericRuled && GetHeld()->IsATypeOf(QelGenericRuledSurface::TypeCode))
      FindRuledLengths(simple->Length1, simple->Length2);
  }
  return data.release();
}

// The samples lie at half the lengths. Where the surface was changed it has the say, when its rulings are of
// one length.
void QelDraftSurfaceKvo::FindRuledLengths(double& start, double& end) const {
  const auto& held = static_cast<const QelGenericRuledSurface&>(*GetHeld());
  double heldStart, heldEnd;
  held.GetOriginalVRange(heldStart, heldEnd);
  // An original v range from -5 to 10 thus stands for lengths from -10 to 20. SetLengths halves
  // them in the same way when it replaces the curves.
  heldStart *= 2;
  heldEnd *= 2;
  const QelTolerance& tolerance = GetToleranceObject();
  // Two lengths of about 0 mean unknown. CheckLengths refuses such a pair from callers, so it
  // can't be mistaken for a real extent.
  const bool isUnknown = start > -tolerance.GetTinyLength() && end < tolerance.GetTinyLength();
  const double margin = tolerance.Margin(start, end);
  // Stored lengths that agree with the surface are answered as they are, which spares them the
  // rounding of the surface's own numbers.
  if (!isUnknown && std::abs(heldStart - start) <= margin && std::abs(heldEnd - end) <= margin) return;
  start = heldStart;
  end = heldEnd;
  // With nothing stored to contradict, the range of the surface is the answer and the rulings
  // aren't measured.
  if (isUnknown) return;
  QelPrintFixed("************** Probleme dans QelDraftSurfaceKvo::GetCreationData  ****************\n");
  QelMathSetOfPointsND params(1), lines(6), d1(6), d2(6);
  held.GetDefinitionPoints(params, lines, d1, d2);
  // Each sample holds the two ends of a ruling, which lie half the total length apart: for lengths
  // -10 and 20 that's 15, so the squared distance must be 225 within the resolution.
  const double half = 0.5 * (end - start);
  for (int i = 0; i < lines.GetNumberOfPoints(); ++i) {
    const double* const ends = lines.GetPoint(i);
    const double square = QelSquareDistanceND(3, ends, ends + 3);
    // One ruling of another length is enough to answer 0 and 0, the mark for unknown. The half
    // length was computed before the loop, so this reset doesn't disturb the remaining tests.
    if (!(std::abs(square - half * half) <= tolerance.GetSquareLengthResolution())) start = end = 0;
  }
}

// --- Extent

// The rectangle around the lines from (t, start) to (t, end), for t from end to end of the neutral line.
void QelDraftSurfaceKvo::TrimPlane(const QelSimpleDraftSurfaceCreationData& data) {
  // Each of the four corners is the foot on the neutral line plus a length along the ruling. With
  // a line scale of 2 and a ruling (0.5, 0.8), t = 3 and length 10 give u = 2 * 3 + 10 * 0.5 = 11
  // and v = 8. Slanted rulings make the rectangle wider than the area they cover.
  QelSurLimits around;
  for (const double t : data.NeutralLimits.GetExtremities()) {
    for (const double length : {data.Length1, data.Length2})
      around.AddInside(QelSurParam(_place.lineScale * t + length * _place.rulingU, length * _place.rulingV,
                                   GetHeld()->GetParamReference()));
  }
  GetHeld()->SetLimits(around);
}

void QelDraftSurfaceKvo::GetLengths(double& start, double& end) const {
  const auto* const data = FindSimpleData();
  if (!data) return;
  // The limits of a plane blend neutral parameter and length in u, so the lengths can't be read
  // back from them and come from the data. Without data, start and end stay untouched.
  const bool isPlane = GetDraftType() == QelDraftPlane;
  const QelMathInterval v = isPlane ? QelMathInterval(data->Length1, data->Length2) : GetLimits().GetRangeV();
  start = v.GetLow();
  end = v.GetHigh();
}

void QelDraftSurfaceKvo::SetLengths(double start, double end) {
  auto* const data = FindSimpleData();
  if (!data) return;
  CheckLengths(start, end);
  const QelDraftType type = GetDraftType();
  if (type == QelDraftPlane) {
    // The trim is tried with a copy, and the data change only once the plane has accepted its new
    // limits. SetNeutralRange does the same.
    QelSimpleDraftSurfaceCreationData changed = *data;
    changed.Length1 = start;
    changed.Length2 = end;
    TrimPlane(changed);
    *data = changed;
  } else {
    // The u range is passed on unchanged, so that only the extent along v moves.
    const QelMathInterval u = GetLimits().GetRangeU();
    GetHeld()->SetLimits({u.GetLow(), start, u.GetHigh(), end, GetHeld()->GetParamReference()});
    // Rulings that differ in length, of which none is known, stay as they are.
    const double tiny = GetToleranceObject().GetTinyLength();
    const bool isKnown = !(data->Length1 > -tiny && data->Length2 < tiny);
    if (isKnown && GetHeld()->IsATypeOf(QelGenericRuledSurface::TypeCode))
      QelImplOf<QelGenericRuledSurfaceKvo>(*GetHeld()).ReplaceCurves(0.5 * start, 0.5 * end);
    // On a cone that points up, v runs against the rulings, so the data take the negated lengths
    // in swapped order: v from 2 to 6 is stored as -6 and -2, which keeps the first below the
    // second.
    const bool isReversed = type == QelDraftCone && _place.pointsUp;
    data->Length1 = isReversed ? -end : start;
    data->Length2 = isReversed ? -start : end;
  }
  IsTrimmed(1);
}

void QelDraftSurfaceKvo::GetNeutralRange(double& start, double& end) const {
  const auto* const data = FindSimpleData();
  if (!data) return;
  // On a plane, u isn't the neutral parameter but a scaled one, so the range comes from the data.
  // On the other surfaces the two are the same.
  const QelMathInterval range =
      GetDraftType() == QelDraftPlane ? data->NeutralLimits.GetRange() : GetLimits().GetRangeU();
  start = range.GetLow();
  end = range.GetHigh();
}

void QelDraftSurfaceKvo::SetNeutralRange(double start, double end) {
  auto* const data = FindSimpleData();
  if (!data) return;
  QelCheckNumber(start, "Parameter");
  QelCheckNumber(end, "Parameter");
  if (GetDraftType() == QelDraftPlane) {
    QelSimpleDraftSurfaceCreationData changed = *data;
    // Stored limits carry no parameter reference. PropagateQuery adds that of the neutral curve
    // when it passes them on.
    changed.NeutralLimits = QelCrvLimits(start, end, nullptr, QelLimitsInOrder);
    TrimPlane(changed);
    *data = changed;
  } else {
    // Here only the held surface is trimmed. NeutralLimits in the data stay, and for a ruled draft
    // UpdateNeutralLimits is the one that changes them.
    const QelMathInterval v = GetLimits().GetRangeV();
    GetHeld()->SetLimits(
        {start, v.GetLow(), end, v.GetHigh(), GetHeld()->GetParamReference(), QelLimitsInOrder});
  }
  IsTrimmed(1);
}

void QelDraftSurfaceKvo::UpdateNeutralLimits(const QelSimpleDraftSurfaceCreationData* given) {
  auto* const data = FindSimpleData();
  if (!data) return;
  if (!given) return QelKvonull();
  // The former maximum has to be read before the data change, since the notice at the end compares
  // the old one with the new one.
  const QelSurLimits before = GetMaxLimits();
  // Planes and cones take nothing from the given data. They only go through the refresh and the
  // notices.
  if (GetDraftType() == QelDraftGenericRuled) {
    QelCheckOptionalLimits(given->NeutralLimits);
    const auto [start, end] = given->NeutralLimits.GetExtremities();
    data->NeutralLimits = QelCrvLimits(start, end, nullptr, QelLimitsInOrder);
  }
  UpdateOptData();
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

void QelDraftSurfaceKvo::GetOrientations(short& first, short& second) const {
  if (!FindSimpleData()) return;
  first = 1;
  second = GetDraftType() == QelDraftCone && _place.pointsUp ? -1 : 1;
}

// --- P-lines

QelPLine* QelDraftSurfaceKvo::CreatePLine(QelGeoFactory* factory, const QelMathVector2D& from,
                                          const QelMathVector2D& to, double low, double high) const {
  if (!factory) return QelNoObject();
  // Without a line from the factory the method returns null and Finish isn't reached.
  QelUnfinishedWork work(factory);
  const QelSurParam start(from[0], from[1], GetParamReference()), end(to[0], to[1], GetParamReference());
  QelPLine* const line = factory->CreatePLine(start, end, GetOwnSurface());
  if (!line) return nullptr;
  line->SetLimits({low, high, line->GetParamReference()});
  work.Finish();
  return line;
}

QelPLine* QelDraftSurfaceKvo::CreateNeutralPCurve(QelGeoFactory* factory) const {
  const auto* const data = FindSimpleData();
  if (!data) return nullptr;
  double start = 0, end = 0;
  GetNeutralRange(start, end);
  const QelDraftType type = GetDraftType();
  // A neutral range from 1 to 3 with a line scale of 2 becomes u from 2 to 6 on a plane. The other
  // surfaces take the neutral parameter as u, hence a scale of 1.
  const double scale = type == QelDraftPlane ? _place.lineScale : 1, size = GetToleranceObject().GetScale();
  const bool isCone = GetHeld()->IsATypeOf(QelCone::TypeCode);
  // The neutral curve lies where the length along the rulings is 0. That's v = 0 on a plane or a
  // ruled surface, while a cone has to be asked for its v.
  const double v = isCone ? static_cast<const QelCone*>(GetHeld())->GetVAtLenZero() : 0;
  return CreatePLine(factory, {-size, v}, {size, v}, scale * start, scale * end);
}

QelPLine* QelDraftSurfaceKvo::CreateRulingPCurve(QelGeoFactory* factory, double u) const {
  if (!FindSimpleData()) return nullptr;
  double start = 0, end = 0;
  GetLengths(start, end);
  if (GetDraftType() == QelDraftPlane) {
    // The ruling passes through the foot on the neutral line, and its vector fixes the slope. The
    // lengths then serve directly as limits.
    const QelMathVector2D foot(_place.lineScale * u, 0), ruling(_place.rulingU, _place.rulingV);
    return CreatePLine(factory, foot - ruling, foot + ruling, start, end);
  }
  short along = 1, sense = 1;
  GetOrientations(along, sense);
  const double step = sense * GetToleranceObject().GetScale();
  // With a sense of -1 the line is drawn from high v to low v, so that it follows the ruling. The
  // limits must turn with it: v from 2 to 6 becomes -6 to -2 along the line.
  if (sense < 0) std::tie(start, end) = std::pair(-end, -start);
  return CreatePLine(factory, {u, -step}, {u, step}, start, end);
}

// --- Copies and motions

bool QelDraftSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& draft = static_cast<const QelDraftSurfaceKvo&>(source);
  QelDraftData data = draft._data ? QelCopyDraftData(*draft._data) : nullptr;
  bool isComplete = true;
  if (data) {
    QelEditDraftLinks(*data, [&](auto*& link, const char*) {
      if (!link) return;
      // The links have different pointer types, and the image comes back as a more general one, so
      // it's cast to the type of the link at hand.
      link = static_cast<std::remove_reference_t<decltype(link)>>(manager.ReadImage(link));
      isComplete = isComplete && link;
    });
    // One link without an image fails the whole copy, before anything in this object has changed.
    if (!isComplete) return false;
  }
  // The null leaves the held surface alone in TakeOver. The base class copies its own part
  // afterwards.
  TakeOver(std::move(data), draft._place, nullptr);
  return QelSpecSurfaceBaseKvo::CopyFrom(source, manager);
}

void QelDraftSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  if (!_data) return QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);
  // The motion is applied to a copy, so when the base class refuses it the stored data haven't
  // moved.
  QelDraftData moved = QelCopyDraftData(*_data);
  QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);  // refuses what is no similitude
  QelMoveDraftData(*moved, motion, manager);
  // The member is handed in by reference as its own new value, so the placement stays the same.
  TakeOver(std::move(moved), _place, nullptr);
}

const char* QelDraftSurfaceKvo::GetReplacementVerb() const {
  const bool isNeutralNeutral = _data && _data->GetDataType() == QelDraftNeutralNeutral;
  return isNeutralNeutral ? "Returns" : QelSpecSurfaceBaseKvo::GetReplacementVerb();
}

void QelDraftSurfaceKvo::Clear() {
  if (_data) {
    // The data object survives with its numbers. Each link is set to null once it has been
    // dropped, so that ListLinks doesn't report it afterwards.
    QelEditDraftLinks(*_data, [&](auto*& link, const char*) {
      SubscribeTo(nullptr, link);
      link = nullptr;
    });
  }
  QelSpecSurfaceBaseKvo::Clear();
}

// --- Links and queries

void QelDraftSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  ListHeld(list, "DraftSurface");
  if (!_data) return;
  QelVisitDraftLinks(*_data, [&](QelIKvoObject* link, const char* name) {
    // Optional links such as profile or edge curve may be null and aren't listed.
    if (link) list.Add(link, QelNeeded::FromOutside, name);
  });
}

namespace {

// Whether the support is a surface and its contact a curve on it, alone or in an edge.
bool IsOnSurface(QelGeometry* contact, QelIKvoObject* support) {
  // A contact on some other surface doesn't count: the curve found must name this very support.
  auto* const surface = QelCast<QelSurface>(support);
  const auto* const curve = surface ? QelCast<QelPCurve>(QelContactOnSupport(contact, surface)) : nullptr;
  return curve && curve->GetSupport() == surface;
}

}  // namespace

// What it was made from is in use, so that it can be made again: of the neutral curve the part that it starts
// from, which some old files don't tell, and all of the rest. Only a surface on which its own contact lies is
// left to that contact, which tells how much of it the draft needs.
void QelDraftSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                        QelKvoQueryManager& manager) {
  QelSpecSurfaceBaseKvo::PropagateQuery(from, limits, manager);
  if (manager.QueryKind != QelKvoCollectLimits || !_data) return;
  const auto* const simple = dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(_data.get());
  // A neutral range of no length leaves this null. The neutral curve is then treated like the
  // other links below and queried without limits.
  QelCurve* const neutral =
      simple && simple->NeutralLimits.GetRange().GetLength() > 0 ? simple->NeutralCurve : nullptr;
  std::vector<QelGeometry*> contacts;  // of the first links, which are the supports of a draft of two sides
  // The contacts stand in the order in which QelVisitDraftLinks visits the supports. Changing
  // either order alone would pair a support with the wrong contact.
  if (const auto* const sides = dynamic_cast<const QelDraftTwoSidesCreationData*>(_data.get()))
    contacts = {sides->Contact1, sides->Contact2, sides->ContactParting};
  auto next = contacts.begin();
  QelVisitDraftLinks(*_data, [&](QelIKvoObject* link, const char*) {
    // The iterator moves on before any return, so a skipped link still uses up its contact and the
    // later pairs stay aligned.
    QelGeometry* const contact = next == contacts.end() ? nullptr : *next++;
    if (!GetImplKvo(link) || IsOnSurface(contact, link)) return;
    if (link != neutral) return manager.PropagateWithoutLimits(GetInterface(), link);
    const auto [start, end] = simple->NeutralLimits.GetExtremities();
    const QelCrvLimits range(start, end, neutral->GetParamReference());
    if (manager.MustPropagateToCurve(GetInterface(), range, neutral))
      neutral->PropagateQuery(GetInterface(), range, manager);
  });
}

// --- Comparison and dump

bool QelDraftSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                           QelCompareResult& result) const {
  const auto& draft = static_cast<const QelDraftSurfaceKvo&>(other);
  if (!CompareGeometricEntities(GetHeld(), draft.GetHeld(), context, result)) return false;
  // Two drafts without data are equal once their surfaces are. If only one of them has data they
  // differ.
  if (!_data || !draft._data) return _data || draft._data ? result.SetOutcome(QelCompareDifferent) : true;
  const auto* const simple = dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(_data.get());
  const auto* const otherSimple = dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(draft._data.get());
  if (simple && otherSimple) {
    if (_place.type != draft._place.type || _place.pointsUp != draft._place.pointsUp)
      return result.SetOutcome(QelCompareDifferent);
    // Placement, lengths and the ends of the neutral range are laid out as seven numbers in the
    // same order for both drafts, so that one call compares them within the tolerance.
    const auto numbersOf = [](const QelDraftPlace& place, const QelSimpleDraftSurfaceCreationData& data) {
      const auto [low, high] = data.NeutralLimits.GetExtremities();
      return std::array{place.lineScale, place.rulingU, place.rulingV, data.Length1, data.Length2, low, high};
    };
    const auto numbers = numbersOf(_place, *simple), others = numbersOf(draft._place, *otherSimple);
    if (!SameData(numbers.data(), others.data(), static_cast<int>(numbers.size()), context.GetTolerance(),
                  result))
      return false;
  }
  return SameData(*_data, *draft._data, context, result);
}

void QelDraftSurfaceKvo::Dump(QelKvoOutput& output) const {
  if (!GetHeld()) return QelKvonull();
  const auto* const sides = dynamic_cast<const QelDraftTwoSidesCreationData*>(_data.get());
  const bool isNeutralNeutral = sides && sides->GetDataType() == QelDraftNeutralNeutral;
  // The code is 2 for two neutral curves, 1 for other drafts of two sides and 0 for the rest,
  // which includes a draft without data.
  output << " Draft is of Type : "
         << (isNeutralNeutral ? 2
             : sides          ? 1
                              : 0)
         << "\n"
         << " DraftSurface Refers " << GetHeld()->IsA() << " " << GetHeld()->GetTag() << "\n";
  if (sides) return QelDumpDraftData(output, *sides);
  // What isn't two-sided is taken to be one-sided without a test, so a further family of data
  // would need its own branch before this cast.
  if (_data) DumpSimple(output, static_cast<const QelSimpleDraftSurfaceCreationData&>(*_data));
}

void QelDraftSurfaceKvo::DumpSimple(QelKvoOutput& output,
                                    const QelSimpleDraftSurfaceCreationData& data) const {
  const auto [low, high] = data.NeutralLimits.GetExtremities();
  if (data.NeutralCurve)
    output << " Neutral is " << data.NeutralCurve->IsA() << " " << data.NeutralCurve->GetTag() << "\n";
  output << " DraftSurface of Type=  ";
  const QelDraftType type = GetDraftType();
  // Cones and planes return early, because Complete has cleared the links that the lines for ruled
  // surfaces describe.
  if (type == QelDraftCone) {
    output << " Cone \n";
    return;
  }
  if (type == QelDraftPlane) {
    output << " Plane \n"
           << " LineScale = " << _place.lineScale << "\n"
           << " u : [ min= " << _place.lineScale * low << " , max= " << _place.lineScale * high << " ]\n"
           << " U : [ u= " << _place.rulingU << " , v= " << _place.rulingV << " ]\n"
           << " lengths = [ " << data.Length1 << " , " << data.Length2 << " ]\n";
    return;
  }
  output << " GenericRuledSurface \n"
         << (data.Profile ? " Draft equerre\n" : " Draft enveloppe des cones\n") << " On interval = [ " << low
         << " , " << high << " ]\n"
         << " Direction = ( " << data.Direction[0] << " , " << data.Direction[1] << " , " << data.Direction[2]
         << " )\n";
  // A law takes the place of the number, since Complete copies its value into Angle only when it's
  // constant and a profile is given.
  if (data.AngleLaw) {
    output << " Loi d'angle : " << data.AngleLaw->GetTag() << "\n";
  } else {
    output << " Angle     = " << data.Angle << "\n";
  }
  // Edge curve and orientation tell something only about a profile, so without one the dump ends
  // here.
  if (!data.Profile) return;
  output << "\n Profile is " << data.Profile->IsA() << " " << data.Profile->GetTag() << "\n";
  if (data.EdgeCurve) output << " included in EdgeCurve " << data.EdgeCurve->GetTag() << "\n";
  output << " Surface orientation " << (data.SurfaceOrientation ? "positive" : "negative") << "\n";
}
