/*
 * Makes the border segments of surfaces that run between two supports, and settles which stretch
 * of u they cover on a surface that closes on itself. A request clears its results, lets a
 * callback make the borders, and hands them out only when that succeeds. Where a border can cross
 * the seam, FollowContact samples the contact to learn which way round it runs, then shifts both
 * ends together by whole turns. The free functions build one segment and decide which end of the
 * range a place on the seam means.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelBorders.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvParam.h"

namespace {

// How much of u is as long as the length resolution at a place.
double GetResolutionU(const QelSurfaceKvo& surface, const QelSurParam& at) {
  const QelTolerance& tolerance = surface.GetToleranceObject();
  const double resolution = tolerance.GetLengthResolution();
  QelMathVector S[3];
  surface.EvalOrders(at, 1, S);
  // The length resolution divided by the speed along u: 0.001 at speed 50 is 0.00002 of u. Where
  // the surface hardly moves with u the quotient would explode, so there the length itself serves.
  const double speed = S[1].Norm();
  return speed > tolerance.GetRelative() ? resolution / speed : resolution;
}

}  // namespace

// Only wanted results are written, because the pointer of any other may be null.
void QelBorderRequest::Store(const Borders& made) const {
  for (int k = 0; k < 4; ++k)
    if (IsWanted(k)) *results[static_cast<std::size_t>(k)] = made[static_cast<std::size_t>(k)];
}

void QelBorderRequest::Answer(QelGeoFactory* factory, const std::function<bool(Borders& made)>& make) const {
  // Clearing comes first, so that each early return below leaves null in the wanted results.
  Store({});
  if (!factory) return QelKvonull();
  QelUnfinishedWork work(factory);
  Borders made{};
  if (!make(made)) return;
  // The work has to be finished before the results go out; leaving without this drops what make
  // created.
  work.Finish();
  Store(made);
}

// Compares the parameters, not the pointers. Two null bounds don't count as the same.
bool QelBorderRequest::HaveSameBound(std::size_t k, std::size_t other) const {
  return bounds[k] && bounds[other] && *bounds[k] == *bounds[other];
}

// Walks along the contact from the first bound to the second and keeps u continuous from step to
// step. On a range of 0 to 6.28, a contact that starts at 6 and crosses the seam to 0.5 gives an
// end of 6.78. Without two different bounds, or where a point has no parameter on the surface,
// endU comes back as it was.
double QelBorderRequest::FindEndU(const QelSurfaceKvo& surface, const QelCurve& contact, double startU,
                                  double endU) const {
  const QelCrvParam *const start = bounds[0], *const end = bounds[1];
  if (!start || !end || *start == *end) return endU;
  const QelMathTurns turns(surface.GetMaxLimits().GetRangeU());
  constexpr int steps = 8;  // each is far less than half a turn
  double u = startU;
  for (int i = 1; i <= steps; ++i) {
    QelCrvParam next;
    next.SetParam(static_cast<double>(i) / steps, *start, *end);
    QelSurParam param;
    if (surface.GetParam(contact.EvalPoint(next), param) == QelSolutionNone) return endU;
    u = turns.MoveNear(u, param.GetParamU());
  }
  return turns.MoveNear(u, endU);
}

void QelBorderRequest::FollowContact(const QelSurfaceKvo& surface, const QelCurve& contact,
                                     double (&u)[4]) const {
  if (!surface.IsPeriodicU()) return;
  u[1] = FindEndU(surface, contact, u[0], u[1]);

  const QelMathInterval whole = surface.GetMaxLimits().GetRangeU();
  const QelMathInterval border = QelMathInterval::Between(u[0], u[1]);
  // On a range of 0 to 6.28 a border of length 1 has room for its lower end from 0 to 5.28.
  const QelMathInterval room(whole.GetLow(), whole.GetHigh() - border.GetLength());  // for its lower end
  // A contact reaches the seam only as exactly as files and intersections tell. That counts for borders that
  // fit nowhere without it.
  const QelMathTurns turns(whole);
  const double rounding = QelMathTurns::GetMargin(whole);
  QelSurParam start;
  const bool isFound = surface.GetParam(contact.EvalPoint(contact.GetStartLimit()), start) != QelSolutionNone;
  const double margin = isFound ? std::max(rounding, GetResolutionU(surface, start)) : rounding;
  // The narrow margin is tried first, so the wider one only matters for a border that rounding
  // alone doesn't bring in.
  const double low = turns.MoveInto(room, turns.MoveInto(room, border.GetLow(), rounding), margin);
  for (const std::size_t end : {0, 1}) {
    // Both ends move by the same amount, which keeps the length and direction of the border: 7 to
    // 8 becomes 0.72 to 1.72.
    u[end] += low - border.GetLow();
    const double inside = std::clamp(u[end], whole.GetLow(), whole.GetHigh());
    if (std::abs(u[end] - inside) < margin) u[end] = inside;
  }

  // Section 2 looks at end 1 and then end 0, section 3 at end 0 and then end 1. If both ends
  // match, the later assignment wins.
  for (const std::size_t section : {2, 3})
    for (const std::size_t end : {3 - section, section - 2})  // its own end counts last
      if (HaveSameBound(section, end)) u[section] = u[end];
}

QelGeometry* QelCreateBorder(const QelSurfaceKvo& surface, QelGeoFactory& factory, const QelSurParam& from,
                             const QelSurParam& to) {
  auto* const own = static_cast<QelSurface*>(surface.GetInterface());
  // Compare is true for different places, so a line without length is never asked for.
  if (surface.Compare(from, to)) return factory.CreatePLine(from, to, own);
  return factory.CreatePointOnSurface(from, own);
}

// On a range of 0 to 6.28, a start at 6.28 becomes 0 and an end at 0 becomes 6.28. Other places
// keep their u.
double QelFindBorderU(const QelSurfaceKvo& surface, const QelSurParam& at, bool isStart) {
  const double u = at.GetParamU(), step = GetResolutionU(surface, at);
  const QelMathInterval whole = surface.GetMaxLimits().GetRangeU();
  if (isStart) return whole.GetHigh() - u < step ? whole.GetLow() : u;
  return u - whole.GetLow() < step ? whole.GetHigh() : u;
}
