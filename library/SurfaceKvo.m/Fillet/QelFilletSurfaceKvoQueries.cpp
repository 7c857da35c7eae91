// Which part of a fillet, and of what it touches, is in use.
#include <algorithm>
#include <cmath>
#include <numeric>

#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoQueryManager.h"

namespace {

// Null counts as no type, so missing supports and contacts can be asked about without a test
// before.
template <class I>
bool Is(const QelGeometry* object) {
  return object && object->IsATypeOf(I::TypeCode);
}

// A range of the parameters that contacts and fillet share.
struct Range {
  double low, high;
  // A scale for margins, not a length: the greatest magnitude at the low ends plus that at the
  // high ends. Ranges from -2 to 10 and from -3 to 9 give 3 + 10 = 13.
  double GetSize(const Range& other) const {
    return std::max(std::abs(low), std::abs(other.low)) + std::max(std::abs(high), std::abs(other.high));
  }
};

// The contact must be a curve, as the cast doesn't test it; callers make sure with
// SharesParamsWithContacts. When nothing is recorded the range stays unchanged.
bool ReadRecorded(const QelKvoQueryManager& manager, const QelGeometry* contact, Range& range) {
  QelCrvLimits limits;
  if (!manager.GetRecordedCurveLimits(static_cast<const QelCurve*>(contact), limits)) return false;
  limits.GetExtremities(range.low, range.high);
  return true;
}

}  // namespace

// Looks at the first two sides only, for tri-tangent fillets as well.
bool QelFilletSurfaceKvo::HasSupports() const {
  return std::all_of(_sides.begin(), _sides.begin() + 2,
                     [](const Side& side) { return side.support && side.contact; });
}

bool QelFilletSurfaceKvo::LiesOnSurfaces() const {
  return Is<QelSurface>(_sides[0].support) && Is<QelSurface>(_sides[1].support);
}

// The ball rolled along both contacts, which have the parameters of the sections.
bool QelFilletSurfaceKvo::SharesParamsWithContacts() const {
  const bool isRolling = IsMadeBy(QelVariableFillet) || IsMadeBy(QelConstantFillet) ||
                         IsMadeBy(QelVariableFilletG1) || IsMadeBy(QelConstantChordalFillet) ||
                         IsMadeBy(QelVariableChordalFillet);
  // Only when all of this holds may a u of the fillet be set against a parameter of a contact, as
  // the limits request and WidenToContacts do.
  return isRolling && GetGenericFillet() && LiesOnSurfaces() && Is<QelPSpline>(_sides[0].contact) &&
         Is<QelPSpline>(_sides[1].contact);
}

void QelFilletSurfaceKvo::DoLimitsRequest(QelKvoLimitsRequest request, QelKvoQueryManager& manager) {
  if (GetHeldKind() < 0 || !_tool || !HasSupports()) return QelKvonull();
  if (request != QelKvoAskLimits || !SharesParamsWithContacts()) return;
  Range first, second;
  QelSurLimits ofHeld;
  // If one of the three has no recorded limits yet, there is nothing to compare and the request is
  // made.
  if (ReadRecorded(manager, _sides[0].contact, first) && ReadRecorded(manager, _sides[1].contact, second) &&
      manager.GetRecordedSurfaceLimits(GetHeld(), ofHeld)) {
    const QelTolerance& tolerance = GetToleranceObject();
    const double margin = (first.GetSize(second) + tolerance.GetScale()) * tolerance.GetRelative();
    const auto [lowU, lowV, highU, highV] = ofHeld.GetExtremities();
    // Nothing is asked when both contacts end together and the held surface stays within them.
    // With contacts from 0 to 10, a held range from 2 to 8 is settled, while one from 0 to 11
    // leads to a new request.
    if (std::abs(second.low - first.low) <= margin && std::abs(second.high - first.high) <= margin &&
        0.5 * (first.low + second.low) - margin <= lowU && highU <= 0.5 * (first.high + second.high) + margin)
      return;
  }
  manager.AddLimitsRequest(QelKvoAskLimits, GetInterface());
}

void QelFilletSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                         QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits) return;
  // Without a tool or complete sides there is no telling how limits carry over to the contacts, so
  // the base class takes over.
  if (manager.QueryKind != QelKvoCollectLimits || !_tool || !HasSupports())
    return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  if (GetHeldKind() < 0) return QelKvonull();
  // Done before the cases part, so the held surface gets the query even when the rest is left to
  // the base class.
  PassQueryTo(GetHeld(), limits, manager);

  const bool isConstant = IsMadeBy(QelConstantFillet);
  // The order counts: the curve has to be support 1 and the surface support 2.
  const bool isOnCurve = isConstant && Is<QelCurve>(_sides[0].support) && Is<QelSurface>(_sides[1].support);
  const bool isVariable = IsMadeBy(QelVariableFillet) || IsMadeBy(QelVariableFilletG1) ||
                          IsMadeBy(QelConstantChordalFillet) || IsMadeBy(QelVariableChordalFillet);
  if (!isOnCurve && !((isConstant || isVariable) && LiesOnSurfaces()))
    return QelSurfaceKvo::PropagateQuery(from, limits, manager);

  // These are copies, which WidenToContacts may change; the limits that came in stay as they are.
  auto [lowU, lowV, highU, highV] = limits.GetExtremities();
  if (SharesParamsWithContacts()) WidenToContacts(manager, lowU, highU);
  // The values of v at which the arcs start, on contact 1, and end, on contact 2. Only a generic
  // fillet tells them; for other surfaces they stay 0 and aren't used, since no range is projected
  // then.
  double startV = 0.0, endV = 0.0;
  const QelGenericFillet* const generic = GetGenericFillet();
  if (generic) generic->GetCreationLimitsV(startV, endV);
  // When support 1 is a curve, the query goes to that curve in place of contact 1.
  if (!isOnCurve)
    PassQueryToContact(0, lowU, highU, startV, manager);
  else if (generic)
    PassRangeTo(static_cast<QelCurve*>(_sides[0].support), lowU, highU, startV, manager);
  else  // u runs across the curve
    manager.PropagateWithoutLimits(GetInterface(), _sides[0].support);
  PassQueryToContact(1, lowU, highU, endV, manager);
}

// Where one contact is in use farther than the other, the fillet is used there too.
void QelFilletSurfaceKvo::WidenToContacts(const QelKvoQueryManager& manager, double& low,
                                          double& high) const {
  Range first, second;
  const bool hasFirst = ReadRecorded(manager, _sides[0].contact, first);
  const bool hasSecond = ReadRecorded(manager, _sides[1].contact, second);
  if (!hasFirst && !hasSecond) return;
  // A missing range takes the values of the other, and hasBoth then widens at both ends without
  // comparing. If only one contact is recorded, from 0 to 10, a query from 2 to 8 becomes 0 to 10.
  if (!hasFirst) first = second;
  if (!hasSecond) second = first;
  const bool hasBoth = hasFirst && hasSecond;
  const QelTolerance& tolerance = GetToleranceObject();
  const double margin = (first.GetSize(second) + tolerance.GetScale()) * tolerance.GetRelative();
  // Each end is widened by itself, and only where the contacts part. A query from 2 to 8 with
  // contacts from 0 to 10 and from 0 to 6 keeps its low end at 2, and its high end goes to 10.
  if (!hasBoth || std::abs(second.low - first.low) > margin) low = std::min({low, first.low, second.low});
  if (!hasBoth || std::abs(second.high - first.high) > margin)
    high = std::max({high, first.high, second.high});
}

void QelFilletSurfaceKvo::PassQueryToContact(int k, double low, double high, double v,
                                             QelKvoQueryManager& manager) const {
  QelGeometry* const contact = GetSide(k).contact;
  // A point has no range, so it is dealt with before the curves and low, high and v play no part.
  if (Is<QelPointOnSurface>(contact)) {
    if (manager.MustPropagateToPoint(GetInterface(), contact))
      static_cast<QelPoint*>(contact)->PropagateQuery(GetInterface(), manager);
  } else if (!GetGenericFillet()) {
    // A canonical surface has parameters of its own that don't carry over to the contact, so the
    // contact is taken as used in full.
    if (IsMadeBy(QelConstantFillet)) manager.PropagateWithoutLimits(GetInterface(), contact);
  } else if (Is<QelPSpline>(contact)) {
    auto* const curve = static_cast<QelCurve*>(contact);
    // Here u is taken as the parameter of the spline, and low and high pass unchanged. Other
    // curves on a surface need the projection below.
    PassQueryToCurve(curve, {low, high, curve->GetParamReference()}, manager);
  } else if (Is<QelPCurve>(contact)) {
    PassRangeTo(static_cast<QelCurve*>(contact), low, high, v, manager);
  }
}

void QelFilletSurfaceKvo::PassQueryToCurve(QelCurve* curve, const QelCrvLimits& limits,
                                           QelKvoQueryManager& manager) const {
  if (manager.MustPropagateToCurve(GetInterface(), limits, curve))
    curve->PropagateQuery(GetInterface(), limits, manager);
}

void QelFilletSurfaceKvo::PassRangeTo(QelCurve* curve, double low, double high, double v,
                                      QelKvoQueryManager& manager) const {
  const double resolution = GetResolution(QelResolutionLength);
  const QelCrvLimits greatest = curve->GetMaxLimits();
  // The ends give the range, and the middle tells on which side of a closed curve it lies. If a
  // projection fails or an end lands too far off, the whole curve is taken as used, which is too
  // much rather than too little.
  const double along[] = {low, std::midpoint(low, high), high};
  QelCrvParam found[3];
  for (int k = 0; k < 3; ++k) {
    QelSurParam place;
    CreateParam(along[k], v, place);
    int status = 0;
    double distance = 0.0;
    manager.ProjectPointOnCurve(EvalPoint(place), curve, greatest, resolution, status, found[k], distance);
    const bool isNear = k == 1 || distance <= resolution;  // between sections the two can part a little
    if (status != 1 || !isNear) return manager.PropagateWithoutLimits(GetInterface(), curve);
  }
  // The curve may run against u, so the ends are put in order: 7 and 3 give 3 to 7. The braces
  // matter: minmax of a list answers values, while with two arguments it would answer references
  // to temporaries that are gone by the next line.
  const auto [start, end] = std::minmax({found[0].GetParam(), found[2].GetParam()});
  const QelCrvLimits between(start, end, curve->GetParamReference());
  // Over the seam of a closed curve, what lies between the ends is the part that isn't in use.
  if (!between.IsContaining(found[1], GetToleranceObject().Margin(start, end)))
    return manager.PropagateWithoutLimits(GetInterface(), curve);
  // Ends at 2 and 6 with the middle at 4 get here and pass on 2 to 6. On a closed curve, ends at 1
  // and 9 with the middle at 9.8 don't.
  PassQueryToCurve(curve, between, manager);
}

unsigned QelFilletSurfaceKvo::QueryLimitsManagement(QelSurLimits*) const {
  // Without a tool or complete sides the fillet only follows what it is made from and never grows.
  if (!_tool || !HasSupports()) return QelLimitsFollow;
  const QelGeometry *const contact1 = _sides[0].contact, *const contact2 = _sides[1].contact;
  const bool isConstant = IsMadeBy(QelConstantFillet);
  const bool haveSplines = Is<QelPSpline>(contact1) && Is<QelPSpline>(contact2);
  const auto endsClearly = [](const QelGeometry* contact) {
    return Is<QelPointOnSurface>(contact) || Is<QelPSpline>(contact) || Is<QelPLine>(contact);
  };
  bool grows = false, followsRequests = false;
  if (const QelGenericFillet* const generic = GetGenericFillet()) {
    if (isConstant) {
      // A curve as support 1 allows growth too, if the other contact is a spline, but no requests:
      // those need two surfaces, as in SharesParamsWithContacts.
      grows = LiesOnSurfaces() || (Is<QelCurve>(_sides[0].support) && Is<QelSurface>(_sides[1].support) &&
                                   Is<QelPSpline>(contact2));
      followsRequests = LiesOnSurfaces() && haveSplines;
    } else if (IsMadeBy(QelVariableFillet) || IsMadeBy(QelVariableFilletG1)) {
      int count = 0;
      const double *params = nullptr, *d1 = nullptr, *d2 = nullptr;
      if (LiesOnSurfaces() && haveSplines) generic->GetPointSpine(count, params, d1, d2);
      // The pointers stay null unless the condition above let the spine be read, and one that is
      // missing is enough to rule out growth.
      grows = followsRequests = params && d1 && d2;
    }
  } else if (isConstant && LiesOnSurfaces()) {
    // Among the canonical surfaces only cylinder and sphere can grow; a torus or cone ends up
    // false here.
    grows = GetHeldKind() == QelFilletHoldsCylinder
                ? Is<QelPLine>(contact1) && Is<QelPLine>(contact2)
                : GetHeldKind() == QelFilletHoldsSphere && endsClearly(contact1) && endsClearly(contact2);
  }
  // Requests come only together with growth in u, because each case above that sets
  // followsRequests sets grows as well.
  return QelLimitsFollow | (grows ? QelLimitsGrowInU : 0u) |
         (followsRequests ? QelLimitsGrowInV | QelLimitsWantRequest : 0u);
}
