/*
 * Samples lines of one length along a contact curve, makes a ruled surface of them and holds it
 * beside the contact and the interval of the contact in use. Set creates this state. Later
 * ExtendContactLimits adds lines to the same held surface, while PropagateQuery narrows the
 * interval after a cut. Both work out anew how u relates to the contact's parameter, because the
 * pairs that Set hands out aren't kept here. The interval goes through StoreContactLimits in most
 * places, which keeps _start at or below _end.
 */
#include "library/SurfaceKvo.m/Directional/QelDirectionalSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Bissector/QelContactMap.h"
#include "library/SurfaceKvo.m/Bissector/QelLineSamples.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "platform/interfaces/QelBissectorSampler.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/objects/QelCrvLimits.h"

QEL_KVO_CLASS_ENTRY(QelDirectionalSurface, QelDirectionalSurfaceKvo)

// --- Set-up

void QelDirectionalSurfaceKvo::Set(QelPCurve* contact, const QelCrvLimits* limits, double angle,
                                   double length, QelMathSetOfPointsND& map) {
  QelPCurve* const own = QelOwnInterface(contact);
  QelCheckPointer(GetImplKvo(own), "Curve pointer");
  if (limits) QelCheckOptionalLimits(*limits);
  QelCheckNumber(angle, "Angle");
  QelCheckNumber(length, "Length");
  const QelTolerance& tolerance = GetToleranceObject();
  // The negated test also refuses an angle that is not a number.
  if (!(std::abs(angle) < tolerance.GetAngular()))
    QelGeometricObjectsInternalError(QelErrorBadData)
        .SetParameters(1, "QelRuledSurface")
        .Explain("Angle: ", angle, ", must be 0")
        .Throw("QelDirectionalSurfaceKvo", __LINE__);

  const QelCrvLimits onContact = limits && !limits->IsEmpty() ? *limits : own->GetMaxLimits();
  QelBissectorSampler lines(own, nullptr, nullptr, 0, length, 0);
  const QelLineSamples samples(lines, onContact.GetRange(), tolerance);
  // Each line gets the pair (t, t), so on a new surface u is the contact's own parameter: the line
  // at t = 2.5 gives (2.5, 2.5). The pairs go to the caller's map only after the surface is
  // adopted, so an error before that leaves the map as it was.
  QelMathSetOfPointsND pairs(2);
  for (int i = 0; i < samples.params.GetNumberOfPoints(); ++i) {
    const double t = *samples.params.GetPoint(i), pair[] = {t, t};
    pairs.AddPoint(pair);
  }
  QelSurface* const held = samples.CreateSurface(QelCreatorOf(GetFactory()));
  // The contact is held with QelKvoTrimSubscription. CopyFrom, MoveDefinition and Clear name the
  // same kind when they replace it or let it go, and the four must agree.
  Adopt(held, [&] { HoldWith(held, _contact, own, QelKvoTrimSubscription); });
  StoreContactLimits(onContact);
  _angle = angle;
  _length = length;
  map = std::move(pairs);
  DefinitionHasChanged();
}

void QelDirectionalSurfaceKvo::StoreContactLimits(const QelCrvLimits& limits) {
  // The ends may come in either order: 5 and 2 are stored as 2 and 5. MoveDefinition counts on
  // this when a motion reverses the contact.
  const auto [low, high] = limits.GetExtremities();
  _start = std::min(low, high);
  _end = std::max(low, high);
}

void QelDirectionalSurfaceKvo::GetContactLimits(QelCrvLimits& limits) const {
  limits = QelCrvLimits(_start, _end, _contact ? _contact->GetParamReference() : nullptr);
}

void QelDirectionalSurfaceKvo::ExtendContactLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  const auto ends = limits.GetExtremities();
  const double start = std::min(ends[0], ends[1]), end = std::max(ends[0], ends[1]);
  const double resolution = GetToleranceObject().GetTinyLength();
  // One call extends one end, and the front goes first. With 0 to 10 in use, limits from -2 to 12
  // add only the part from -2; a second call with the same limits then adds the part up to 12.
  const bool isInFront = start < _start - resolution;
  // Limits that stay inside the present ones, within the resolution, change nothing.
  if (!isInFront && !(end > _end + resolution)) return;

  // The lines can reach farther than their part of the contact: a cut leaves whole arcs.
  QelSurface* const held = GetHeld();
  QelCrvLimits present;
  GetContactLimits(present);
  // The type test here is what makes the cast to QelGenericRuledSurface below valid. Any failure
  // ends in the error before the surface or the interval has changed.
  const auto toContact = _contact && held && held->IsATypeOf(QelGenericRuledSurface::TypeCode)
                             ? QelFindContactMap(*held, *_contact, present)
                             : std::nullopt;
  if (!toContact)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelDirectionalSurface::ExtendContactLimits")
        .Explain("Contact: the surface doesn't start there any more")
        .Throw("QelDirectionalSurfaceKvo", __LINE__);
  const QelMathInterval lines = GetMaxLimits().GetRangeU();
  // Sorted because u may run against the contact. If u goes from 0 to 5 and t = 10 - 2u, the ends
  // come out as 10 and 0, and low = 0, high = 10.
  const auto [low, high] = std::minmax({toContact->Apply(lines.GetLow()), toContact->Apply(lines.GetHigh())});
  // Only the gap between the lines that exist and the new end is sampled. With lines from 0 to 10
  // and 2 to 8 in use, an end of 9 gives from = 10 and to = 9, so no line is added and only _end
  // moves; an end of 12 samples 10 to 12.
  const double from = isInFront ? start : high, to = isInFront ? low : end;
  // Read before the extrapolation changes the held surface, as MaxLimitsHaveChanged needs the
  // limits from both before and after.
  const QelSurLimits before = GetMaxLimits();
  if (to > from + resolution) {
    QelBissectorSampler sampler(_contact, nullptr, nullptr, 0, _length, 0);
    sampler.SetSide(0.5 * (low + high));  // the new lines start from one that is there
    QelLineSamples samples(sampler, {from, to}, GetToleranceObject());
    // The samples carry parameters of the contact, but the held surface may by now have another u.
    // The inverse map turns them into its u before they are added.
    QelMathTransformation1D toSurface;
    toContact->GetInverse(toSurface);
    samples.SetParam(toSurface);
    static_cast<QelGenericRuledSurface*>(held)->Extrapolation(&samples.params, &samples.lines, &samples.first,
                                                              &samples.second, 0, 3);
  }
  (isInFront ? _start : _end) = isInFront ? start : end;
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

// --- Copies and motions

bool QelDirectionalSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  QelIKvoObject* const image =
      manager.ReadImage(static_cast<const QelDirectionalSurfaceKvo&>(source)._contact);
  // Without the image of a curve on a surface the copy fails here, before the base class has
  // copied anything.
  if (!image || !image->IsATypeOf(QelPCurve::TypeCode)) return false;
  // The call takes the old contact along with the new one, so _contact may change only after it.
  // MoveDefinition keeps the same order.
  SubscribeTo(image, _contact, QelKvoTrimSubscription);
  _contact = static_cast<QelPCurve*>(image);
  return QelSpecSurfaceBaseKvo::CopyFrom(source, manager);
}

// Copies only the plain numbers; the contact is a link and comes through CopyFrom.
void QelDirectionalSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& surface = static_cast<const QelDirectionalSurfaceKvo&>(source);
  _start = surface._start;
  _end = surface._end;
  _angle = surface._angle;
  _length = surface._length;
}

void QelDirectionalSurfaceKvo::MoveDefinition(const QelMathTransformation& motion,
                                              QelTransfoManager& manager) {
  QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);
  if (!_contact) return QelKvonull();
  QelSurface* support = nullptr;
  const QelMathTransformation2D* onSupport = nullptr;
  manager.ComputeUV(_contact->GetSupport(), support, onSupport);
  // The sign of the length tells on which side of the support's normal the lines go. The new
  // length therefore depends on the motion and also on how the support's parameters changed, which
  // is why the support's map is asked for first.
  _length = QelProcOffsetSurfaceKvo::GetMovedOffset(_length, motion, onSupport);
  QelCurve* contact = nullptr;
  const QelMathTransformation1D* alongContact = nullptr;
  manager.ComputeW(_contact, contact, alongContact);
  if (!contact) return QelKvonull();
  SubscribeTo(contact, _contact, QelKvoTrimSubscription);
  _contact = static_cast<QelPCurve*>(contact);
  // Without a map the parameters on the contact are unchanged. With a map t' = -t, the interval 2
  // to 5 gives -2 and -5, which are stored as -5 and -2.
  if (alongContact)
    StoreContactLimits(
        {alongContact->Apply(_start), alongContact->Apply(_end), _contact->GetParamReference()});
}

void QelDirectionalSurfaceKvo::Clear() {
  QelSpecSurfaceBaseKvo::Clear();
  SubscribeTo(nullptr, _contact, QelKvoTrimSubscription);
  _contact = nullptr;
}

// --- Links and queries

void QelDirectionalSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  ListHeld(list, "DirectionalSurface");
  list.Add(_contact, QelNeeded::FromOutside, "Contact");
}

void QelDirectionalSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                              QelKvoQueryManager& manager) {
  QelSpecSurfaceBaseKvo::PropagateQuery(from, limits, manager);
  const bool isCut = manager.QueryKind == QelKvoCutLimits;
  // Only cuts and the collecting of limits concern the contact; for other queries the base class
  // has done all there is to do.
  if (!isCut && manager.QueryKind != QelKvoCollectLimits) return;
  if (!GetHeld() || !_contact) return QelKvonull();
  QelCrvLimits present;
  GetContactLimits(present);
  // Translates the limits on the surface into the part of the contact that its lines start from.
  // The result is empty when no such part can be found.
  const auto inUse = QelFindContactLimits(*GetHeld(), limits, *_contact, present);
  if (isCut) {
    if (inUse) {
      StoreContactLimits(*inUse);
      RaiseStamp();  // comparisons look at it
    } else {
      QelPrintFixed("**** Desextrapolation de QelDirectionalSurfaceKvo: probleme grave\n");
    }
  } else if (!inUse) {
    // With the part in use unknown, the contact is reported without limits rather than with an
    // interval that might be too small.
    manager.PropagateWithoutLimits(GetInterface(), _contact);
  } else if (manager.MustPropagateToCurve(GetInterface(), *inUse, _contact)) {
    _contact->PropagateQuery(GetInterface(), *inUse, manager);
  }
}

// --- Comparison and dump

bool QelDirectionalSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                 QelCompareResult& result) const {
  const auto& surface = static_cast<const QelDirectionalSurfaceKvo&>(other);
  const double tolerance = context.GetTolerance();
  // The chain stops at the first difference, so the later members are not looked at and result
  // keeps the outcome of the comparison that failed.
  return CompareGeometricEntities(GetHeld(), surface.GetHeld(), context, result) &&
         CompareLimits(other, context, result) && SameData(_angle, surface._angle, tolerance, result) &&
         SameData(_length, surface._length, tolerance, result) &&
         SameData(_start, surface._start, tolerance, result) &&
         SameData(_end, surface._end, tolerance, result) &&
         CompareGeometricEntities(_contact, surface._contact, context, result);
}

void QelDirectionalSurfaceKvo::Dump(QelKvoOutput& output) const {
  if (!GetHeld() || !_contact) return QelKvonull();
  output << " Dump DirectionalSurface values : \n"
         << " -------------------------------- \n"
         << " Refers to Surface " << GetHeld()->IsA() << " " << GetHeld()->GetTag() << "\n"
         << " Contact curve is a " << _contact->IsA() << " " << _contact->GetTag() << "\n"
         << " On interval = [ " << _start << " , " << _end << " ]\n"
         << " Length = " << _length << "\n"
         << " Angle  = " << _angle << "\n";
}
