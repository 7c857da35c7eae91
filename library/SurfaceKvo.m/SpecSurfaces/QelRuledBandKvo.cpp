/*
 * Sets up and maintains a surface that leaves its geometry to a held plane, cone or ruled surface
 * and remembers the supports, contacts and leader it came from. Take chooses and adopts the held
 * surface; links change through Refer, which keeps the subscriptions in step with _links. For
 * borders, FindBounds gives four values of u, and ParamOn turns them into parameters on the sides.
 * Copies and motions look up the images of the links first, so that a missing one stops them
 * before the links change.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelBorders.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandFit.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStreamImpl.h"

// --- Set-up

void QelRuledBandKvo::Take(const QelRuledBandFit& fit, QelSurface* plane, bool trustsTangents,
                           const Links& links) {
  // A plane given by the caller wins, and its borders aren't swapped. Without one a cone is tried,
  // and CreateRuled is the last resort when FindCone returns no surface.
  QelRuledBandFit::Shape shape{plane, false};
  if (!shape.surface) shape = fit.FindCone(trustsTangents);
  if (!shape.surface) shape = {fit.CreateRuled(), false};
  // The links are set before the surface is held. Both steps run inside Adopt, which removes the
  // new surface again when either of them throws.
  Adopt(shape.surface, [&] {
    Refer(links);
    Hold(shape.surface);
  });
  _areBordersSwapped = shape.isReversed;
}

// Exchanges the trim subscriptions on the former links for those on the next ones. _links is
// assigned afterwards, so when Replace throws it still names the former links.
void QelRuledBandKvo::Refer(const Links& links) {
  const auto next = links.List(), former = _links.List();
  QelNewLinks(*this, next, QelKvoTrimSubscription).Replace(former);
  _links = links;
}

const QelRuledBandKvo::Side& QelRuledBandKvo::GetSide(int side, const char* operation) const {
  if (side < 0 || side > 1)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, std::string(IsA()) + "::" + operation)
        .Explain("Support Index: ", side, ", must be 0 or 1")
        .Throw("QelRuledBandKvo", __LINE__);
  return _links.sides[static_cast<std::size_t>(side)];
}

// --- The held surface

int QelRuledBandKvo::GetHeldKind() const {
  const QelSurface* const held = GetHeld();
  if (QelCast<const QelPlane>(held)) return QelHoldsPlane;
  if (QelCast<const QelCone>(held)) return QelHoldsCone;
  return QelCast<const QelGenericRuledSurface>(held) ? QelHoldsGenericRuled : -1;
}

const char* QelRuledBandKvo::GetHeldKindName() const {
  constexpr const char* kNames[] = {"Unknown", "GenericRuled", "Cone", "Plane"};
  // Kind -1 gives entry 0, so the table needs the codes to run GenericRuled 0, Cone 1, Plane 2.
  return kNames[GetHeldKind() + 1];
}

void QelRuledBandKvo::GetSessionType(QelUnicodeString& type) const {
  QelSpecSurfaceBaseKvo::GetSessionType(type);
  if (GetHeldKind() < 0) return;
  type.Append(".");
  type.Append(GetHeldKindName());
}

// --- Borders

const QelCurve* QelRuledBandKvo::FindContactCurve(int side) const {
  return QelCast<const QelCurve>(_links.sides[static_cast<std::size_t>(side)].contact);
}

void QelRuledBandKvo::CreateBorders(QelGeoFactory* factory, const QelBorderRequest& request,
                                    bool mustFindBounds) const {
  request.Answer(factory, [&](QelBorderRequest::Borders& made) {
    // u[0] and u[1] are the ends of the borders along the sides, u[2] and u[3] the places of the
    // two sections. They are settled before the first border is made, so a refusal makes none.
    double u[4];
    if (!GetHeld() || !FindBounds(request, mustFindBounds, u)) return bool{QelNoObject()};
    for (int k = 0; k < 4; ++k) {
      if (!request.IsWanted(k)) continue;
      made[static_cast<std::size_t>(k)] =
          k < 2 ? QelCreateBorder(*this, *factory, ParamOn(k, u[0]), ParamOn(k, u[1]))
                : QelCreateBorder(*this, *factory, ParamOn(0, u[k]), ParamOn(1, u[k]));
    }
    return true;
  });
}

bool QelRuledBandKvo::FindBounds(const QelBorderRequest& request, bool mustFind, double (&u)[4]) const {
  const int side = request.contactIndex;
  const QelCurve* const contact = side == 0 || side == 1 ? FindContactCurve(side) : nullptr;
  const auto [lowU, lowV, highU, highV] = GetLimits().GetExtremities();
  for (int k = 0; k < 4; ++k) {
    const bool isStart = k % 2 == 0;
    // A section starts with the value already found for its end. With limits 0 to 10 and bounds[0]
    // giving 2, u[2] is 2 as well, unless bounds[2] says otherwise.
    u[k] = k >= 2 ? u[k - 2] : isStart ? lowU : highU;
    const QelCrvParam* const bound = request.bounds[static_cast<std::size_t>(k)];
    if (!bound) continue;
    if (GetHeldKind() == QelHoldsGenericRuled) {
      u[k] = bound->GetParam();
    } else if (contact) {
      QelSurParam param;
      const QelSolutionDiagnostic found = GetParam(contact->EvalPoint(*bound), param);
      if (found == QelSolutionOne || found == QelSolutionOnSeam) u[k] = QelFindBorderU(*this, param, isStart);
    } else if (mustFind) {
      return false;
    }
  }
  // The copies made in the loop can be out of date once FollowContact has had u, so the sections
  // without bounds are set again from the ends.
  if (contact && GetHeldKind() == QelHoldsCone) {
    request.FollowContact(*this, *contact, u);
    for (const std::size_t k : {2, 3})
      if (!request.bounds[k]) u[k] = u[k - 2];
  }
  return true;
}

QelSurParam QelRuledBandKvo::ParamOn(int side, double u) const {
  QelSurParam param;
  const bool isPlane = GetHeldKind() == QelHoldsPlane;
  // A triangle has a corner in place of a side, and the limits tell the rectangle around it.
  const auto findCorner = [&](int of) {
    return QelCast<const QelPoint>(_links.sides[static_cast<std::size_t>(of)].contact);
  };
  if (const QelPoint* const corner = findCorner(side); corner && isPlane) {
    GetParam(corner->GetMathPoint(), param);
    return param;
  }
  const auto [lowU, lowV, highU, highV] = GetLimits().GetExtremities();
  // Not swapped, side 0 lies at lowV and side 1 at highV; swapped, it's the other way round.
  double v = (side == 0) == _areBordersSwapped ? highV : lowV;
  // On a plane the supports can run towards each other. The limits don't tell, the contact does.
  const auto* const contact = FindContactCurve(side);
  if (contact && isPlane) {
    const double resolution = GetResolution(QelResolutionLength);
    const auto find = [&](double ratio) {
      QelCrvParam place;
      place.SetParam(ratio, contact->GetLimits());
      QelSurParam found;
      GetParam(contact->EvalPoint(place), found);
      return found.GetParams();
    };
    // These are the contact's places in the parameters of the plane. With a corner opposite, u is
    // kept between its ends: a contact from u 2 to 8 turns u 10 into 8.
    const auto start = find(0), middle = find(0.5), end = find(1);
    // Where the corner lies beside it, the rectangle is longer than the contact.
    if (findCorner(1 - side)) u = std::clamp(u, std::min(start[0], end[0]), std::max(start[0], end[0]));
    // The line through the contact's ends gives v at a given u: from (0, 0) to (10, 5) the slope
    // is 0.5, and u 4 gives v 2.
    const double slope = (end[1] - start[1]) / (end[0] - start[0]);
    const auto getV = [&](double at) { return start[1] + (at - start[0]) * slope; };
    // The line counts only when the contact's middle lies on it too. A limit that already agrees
    // with it within the resolution is kept unchanged.
    if (std::abs(getV(middle[0]) - middle[1]) <= resolution && std::abs(getV(u) - v) > resolution)
      v = getV(u);
  }
  CreateParam(u, v, param);
  return param;
}

// --- Copies and motions

namespace {

// What the manager has for each of them; false when one is missing.
bool FindImages(QelRuledBandKvo::Links& links, QelCloneManager& manager) {
  // A null link stays null and doesn't count as missing. After a missing image the loop goes on,
  // so on false the links are partly null and mustn't be taken over.
  bool isComplete = true;
  const auto replace = [&](QelGeometry*& link) {
    if (!link) return;
    link = static_cast<QelGeometry*>(manager.ReadImage(link));
    if (!link) isComplete = false;
  };
  for (QelRuledBandKvo::Side& side : links.sides) {
    replace(side.support);
    replace(side.contact);
  }
  replace(links.leader);
  return isComplete;
}

}  // namespace

bool QelRuledBandKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  Links images = static_cast<const QelRuledBandKvo&>(source)._links;
  if (!FindImages(images, manager)) return false;
  Refer(images);
  return QelSpecSurfaceBaseKvo::CopyFrom(source, manager);
}

void QelRuledBandKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  _areBordersSwapped = static_cast<const QelRuledBandKvo&>(source)._areBordersSwapped;
}

void QelRuledBandKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  Links images = _links;
  // Checked before the base exchanges the held surface, so a missing image is refused while the
  // old surface and links are still in place.
  if (!FindImages(images, manager)) RefuseOperation("Move3D");
  QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);
  Refer(images);
}

void QelRuledBandKvo::Clear() {
  QelSpecSurfaceBaseKvo::Clear();
  Refer({});
}

// --- Links and queries

void QelRuledBandKvo::ListBand(const QelKvoLinkList& list, const char* held,
                               const std::array<const char*, 5>& names) const {
  ListHeld(list, held);
  if (!HasSupports()) return;
  const auto links = _links.List();
  // The leader is last in List, so leaving it out doesn't shift the others. The names must follow
  // the same order: two supports, two contacts, leader.
  const std::size_t count = _links.leader ? 5 : 4;
  for (std::size_t k = 0; k < count; ++k) list.Add(links[k], QelNeeded::FromOutside, names[k]);
}

void QelRuledBandKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                     QelKvoQueryManager& manager) {
  QelSpecSurfaceBaseKvo::PropagateQuery(from, limits, manager);
  if (manager.QueryKind != QelKvoCollectLimits) return;
  for (const Side& side : _links.sides)
    if (side.contact) manager.PropagateWithoutLimits(GetInterface(), side.contact);
}

// --- Comparison and record

bool QelRuledBandKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                        QelCompareResult& result) const {
  // The cast relies on the caller to pass a surface of this base.
  const auto& surface = static_cast<const QelRuledBandKvo&>(other);
  if (!CompareGeometricEntities(GetHeld(), surface.GetHeld(), context, result)) return false;
  if (_areBordersSwapped != surface._areBordersSwapped) return result.SetOutcome(QelCompareDifferent);
  if (!CompareLimits(other, context, result)) return false;
  const auto links = _links.List(), others = surface._links.List();
  for (std::size_t k = 0; k < links.size(); ++k)
    if (!CompareGeometricEntities(links[k], others[k], context, result)) return false;
  return true;
}

// Writing and reading share one order of links and fields, which must stay the same for both.
// Reading fills local copies, and the members change after the last field.
void QelRuledBandKvo::ExchangeBand(QelKvoStreamImpl& record, bool withLeader) {
  QelSurface* held = GetHeld();
  Links links = _links;
  record.PlainLink(held, "Surface");
  const auto isThere = [&](const QelGeometry* link) {
    // No mark is stored for an absent link. On reading, a link that remains counts as there, so a
    // link of another kind mustn't stand in its place.
    return record.IsWriting() ? link != nullptr : record.GetRemainingLinks() > 0;
  };
  if (isThere(links.sides[0].support)) {
    for (Side& side : links.sides) record.PlainLink(side.support, "Support");
    for (Side& side : links.sides) record.PlainLink(side.contact, "Contact");
    if (withLeader && isThere(links.leader)) record.PlainLink(links.leader, "Leader");
  }
  auto kind = static_cast<std::int16_t>(GetHeldKind());
  std::int16_t areBordersSwapped = _areBordersSwapped;
  record.Field(kind, "Type");
  record.Field(areBordersSwapped, "BordersWithSupportsSwapped");
  if (record.IsWriting()) return;
  if (!GetImplKvo(held)) RefuseRecord("Surface");
  Refer(links);
  Hold(held);
  // The stored kind doesn't choose the surface; it's a check on the one that was read.
  if (kind != GetHeldKind()) RefuseRecord("Type");
  _areBordersSwapped = areBordersSwapped != 0;
}
