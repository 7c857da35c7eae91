/*
 * Builds the surface of a swept segment from sampled points and derivatives. Set checks the
 * samples, resolves supports, contacts and spine, fits the band, and hands the fit, a plane if
 * there is one, and the links to the base class; the change is told last. ListLinks and Dump name
 * the same five links in the same order.
 */
#include "library/SurfaceKvo.m/Sweep/QelSweepSegmentSurfaceKvo.h"

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelContactOnSupport.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandFit.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelSweepSegmentSurfaceCreationData.h"

QEL_KVO_CLASS_ENTRY(QelSweepSegmentSurface, QelSweepSegmentSurfaceKvo)

// --- Set-up

namespace {

// Null passes through and is no error. A pointer that was given but yields no interface fails
// under the name passed in.
template <class I>
I* TakeOver(I* given, const char* name) {
  I* const own = QelOwnInterface(given);
  if (given) QelCheckPointer(own, name);  // a removed one is none
  return own;
}

// An edge curve stands for a curve on each surface around it.
QelRuledBandKvo::Side TakeSide(QelGeometry* givenSupport, QelGeometry* givenContact) {
  QelGeometry* const support = TakeOver(givenSupport, "Support");
  QelGeometry* const contact = TakeOver(givenContact, "Contact pointer");
  const auto* const edge = QelCast<const QelEdgeCurve>(contact);
  if (!edge) return {support, contact};
  // The edge's curve on the support is looked for if that is a surface. Beside a curve, or without
  // a support, its reference curve is taken.
  const bool isOnSurface = support && support->IsATypeOf(QelSurface::TypeCode);
  return {support, isOnSurface ? QelContactOnSupport(contact, support) : edge->GetRefCurve()};
}

// A segment that moves straight on, across itself, sweeps a rectangle. The origin of its plane is the point
// nearest to that of the model.
QelSurface* FindPlane(const QelRuledBandFit& fit) {
  const QelRuledBandFit::Track &a = fit.GetTrack(0), &b = fit.GetTrack(1);
  if (a.isPoint || b.isPoint || !fit.IsStraight()) return nullptr;
  // Both ends have to travel in parallel, and across the segment at the start and at the end. With
  // travel (10, 0, 0) and end points (10, 0, 0) and (12, 3, 0), the product is 20 and there is no
  // plane.
  const QelMathVector travel = a.GetChord(), segment = b.start - a.start;
  if (!travel.IsParallel(b.GetChord()) || !travel.IsOrthogonal(segment) ||
      !travel.IsOrthogonal(b.end - a.end))
    return nullptr;
  QelMathVector along, across, rest;
  (QelMathO - a.start).OrthoComponents(travel, along, rest);
  rest.OrthoComponents(segment, across, rest);
  // The part of the way to the model's origin that lies in the plane. From a start (5, 2, 7) in a
  // plane along x and y it is (-5, -2, 0), so the plane starts at (0, 0, 7).
  const QelMathVector shift = along + across;
  return fit.CreatePlane(a.start + shift, a.end + shift, b.start + shift);
}

}  // namespace

void QelSweepSegmentSurfaceKvo::Set(const QelSweepSegmentSurfaceCreationData* data) {
  QelCheckPointer(data, "Definition");
  const QelRuledBandSamples samples{data->Parameters,
                                    data->Points,
                                    data->Tangents,
                                    data->SecondDerivatives,
                                    {data->OffsetT1, data->OffsetT2}};
  samples.Check();
  Links links;
  // Without a support no link is kept, even if a guide or a spine is given.
  if (data->Support) {
    links.sides = {TakeSide(data->Support, data->ContactOnSupport),
                   TakeSide(data->Guide, data->ContactOnGuide)};
    links.leader = TakeOver(data->Spine, "Spine");
  }
  // Opened before the fit and finished after Take: an exception in between leaves it unfinished.
  QelUnfinishedWork work(GetFactory());
  const QelRuledBandFit fit(samples, *GetFactory(), GetToleranceObject());
  Take(fit, FindPlane(fit), false, links);
  work.Finish();
  DefinitionHasChanged();
}

// --- Links

void QelSweepSegmentSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  ListBand(list, "SweepSegmentSurface", {"Support", "Guide", "ContactSupport1", "ContactSupport2", "Spine"});
}

// --- Dump

void QelSweepSegmentSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " Dump SweepSegmentSurface values : \n"
         << " --------------------------- \n"
         << " BordersWithSupportsSwapped : " << (AreBordersSwapped() ? 1 : 0) << "\n";
  if (!GetHeld()) return QelKvonull();
  output << " Refers to Surface " << GetHeld()->IsA() << " " << GetHeld()->GetTag() << "\n";
  // Names are picked by index, so they have to follow the order of List() and be as many.
  constexpr const char* kNames[] = {"Support", "Guide", "Contact Support", "Contact Guide", "Spine"};
  const auto links = GetBandLinks().List();
  for (std::size_t k = 0; k < links.size(); ++k)
    if (links[k])
      output << " " << kNames[k] << " is " << links[k]->IsA() << " " << links[k]->GetTag() << "\n";
}
