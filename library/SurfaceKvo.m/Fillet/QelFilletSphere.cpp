// Fillets that a ball fills without moving its centre: the patches where three edges meet.
#include <algorithm>
#include <cmath>
#include <utility>

#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSector.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "platform/functions/QelMathArctanCosX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

// One border of the fillet, as seen from the ball's centre.
class Trace {
 public:
  // Keeps a reference to the sections, so a trace must not outlive them.
  Trace(const QelFilletFit& fit, bool isSecond)
      : _sections(fit.sections), _isSecond(isSecond), _resolution(fit.tolerance.GetLengthResolution()) {}

  int GetCount() const { return _sections.GetCount(); }
  // Measured from the centre of section 0, not from that of section k. IsOneBall has to pass
  // first: it makes sure that the centres agree within the resolution.
  QelMathVector GetArm(int k) const {
    const QelFilletSections::Arc arc = _sections.GetArc(k);
    return (_isSecond ? arc.trace2 : arc.trace1) - _sections.GetArc(0).center;
  }
  QelMathVector GetTravel(int k) const {
    const QelFilletSections::Motion motion = _sections.GetMotion(k);
    return _isSecond ? motion.trace2 : motion.trace1;
  }
  QelMathVector GetFirst() const { return GetArm(0); }
  QelMathVector GetLast() const { return GetArm(GetCount() - 1); }

  // Places are compared with the first one, not with their neighbours, so a slow drift can't slip
  // through. The derivatives then rule out a loop between two sections.
  bool StaysInPlace() const {
    return Holds([&](int k) { return (GetArm(k) - GetFirst()).Norm() <= _resolution; }) &&
           _sections.RunsStraight(GetPoint(), _resolution);
  }
  // The normal of the plane through the centre in which the trace runs: the longest product tells it best.
  QelMathVector FindNormal() const {
    // On a closed trace the last arm equals the first and their product vanishes, so a section in
    // between decides. If all arms lie on one line the result stays zero, which callers must turn
    // away before they use it as an axis.
    QelMathVector normal;
    for (int k = 1; k < GetCount(); ++k) {
      const QelMathVector product = GetFirst() ^ GetArm(k);
      if (product.SquareNorm() > normal.SquareNorm()) normal = product;
    }
    return normal;
  }
  // On the circle across an axis. Any two places lie on a great circle, and often on a parallel: the
  // direction of travel tells on which one it runs. The angle is about that by which it turns.
  bool RunsAcross(QelMathVector axis, double angle) const {
    constexpr double kFlat = 1e-6;
    axis.Normalize();
    // Heights are compared with that of the first arm, not with 0, so parallels pass as well as
    // great circles. The slope is taken relative to the speed, which makes it independent of how
    // fast the parameter runs.
    return Holds([&](int k) {
             return std::abs((GetArm(k) - GetFirst()) * axis) <= _resolution &&
                    std::abs(GetTravel(k) * axis) <= kFlat * GetTravel(k).Norm();
           }) &&
           _sections.TurnsAbout(_sections.GetArc(0).center, axis, angle, GetPoint(), _resolution);
  }

 private:
  int GetPoint() const { return _isSecond ? _sections.iTrace2 : _sections.iTrace1; }
  template <class Test>
  bool Holds(const Test& test) const {
    for (int k = 0; k < GetCount(); ++k)
      if (!test(k)) return false;
    return true;
  }

  const QelFilletSections& _sections;
  bool _isSecond;
  double _resolution;
};

bool IsOneBall(const QelFilletFit& fit) {
  const double resolution = fit.tolerance.GetLengthResolution();
  const QelFilletSections::Arc first = fit.sections.GetArc(0);
  const double radius = first.GetArm1().Norm();
  // Written as a negated comparison, so that a radius that is not a number is refused too.
  if (!(radius > resolution)) return false;
  for (int k = 0; k < fit.sections.GetCount(); ++k) {
    const QelFilletSections::Arc arc = fit.sections.GetArc(k);
    if (!(arc.center.DistanceTo(first.center) <= resolution &&
          std::abs(arc.GetArm1().Norm() - radius) <= resolution &&
          std::abs(arc.GetArm2().Norm() - radius) <= resolution))
      return false;
  }
  // Centres that agree at the sections may still wander in between; the derivatives tell.
  return fit.sections.RunsStraight(fit.sections.iCenter, resolution);
}

// A right-handed frame of unit vectors. The two directions given must be perpendicular already:
// they are normalized, but not straightened.
struct Frame {
  QelMathVector x, y, z;
  Frame(const QelMathVector& along, const QelMathVector& up) : x(along), z(up) {
    x.Normalize();
    z.Normalize();
    y = z ^ x;
  }
  double GetAngle(const QelMathVector& arm) const { return std::atan2(arm * y, arm * x); }
  double GetHeight(const QelMathVector& arm) const {
    return std::atan2(arm * z, std::hypot(arm * x, arm * y));
  }
  QelMathVector In(const QelMathVector& v) const { return {v * x, v * y, v * z}; }
};

// --- Both borders run on the ball. The arcs stand on meridians: their planes meet in the polar axis.

bool FindPolarFrame(const QelFilletFit& fit, const Trace& trace1, const Trace& trace2, Frame& frame) {
  // A product of two arms has the length radius² * sin(angle). Against radius * resolution this
  // asks whether one arm's end lies at least the resolution off the other's line. With radius 10
  // and resolution 0.001 the sine must reach 0.0001.
  const double resolution = fit.tolerance.GetLengthResolution(),
               least = trace1.GetFirst().Norm() * resolution;
  const int last = trace1.GetCount() - 1;
  const auto normalAt = [&](int k) { return trace2.GetArm(k) ^ trace1.GetArm(k); };
  const auto hasPlane = [&](int k) { return normalAt(k).Norm() >= least; };  // else it's half-round
  const auto findLongest = [&](const auto& vectorAt) {
    int longest = 0;
    for (int k = 1; k <= last; ++k)
      if (vectorAt(k).SquareNorm() > vectorAt(longest).SquareNorm()) longest = k;
    return longest;
  };

  if (hasPlane(0) && hasPlane(last)) {
    QelMathVector x = normalAt(0);
    x.Normalize();
    const auto productAt = [&](int k) { return x ^ normalAt(k); };
    // Perpendicular to the normals of two arc planes, and so along the line that both planes
    // share: the polar axis. The section with the longest product fixes it best.
    const QelMathVector z = productAt(findLongest(productAt));
    if (!(z.Norm() >= least)) return false;  // all arcs lie in one plane
    frame = Frame(x, z);
  } else {
    // The only plane that is known holds the axis, across the arc's middle.
    const int k = hasPlane(0) ? 0 : hasPlane(last) ? last : findLongest(normalAt);
    // Without any plane, all arcs are half-round and nothing singles out an axis.
    if (!hasPlane(k)) return false;
    // The sum of the arms points to the arc's middle. The axis is square to it within the arc's
    // plane, so the ends lie at opposite heights, such as 40 and -40 degrees.
    frame = Frame(normalAt(k), normalAt(k) ^ (trace1.GetArm(k) + trace2.GetArm(k)));
  }
  return true;
}

QelFilletShape FindBlockedSphere(const QelFilletFit& fit) {
  const Trace trace1(fit, false), trace2(fit, true);
  // A mere placeholder, which FindPolarFrame replaces when it succeeds.
  Frame frame({1, 0, 0}, {0, 0, 1});
  if (!FindPolarFrame(fit, trace1, trace2, frame)) return {};

  QelFilletShape shape;
  // A trace that stays at a pole has no angle.
  const Trace& moving = trace1.StaysInPlace() ? trace2 : trace1;
  // Negative when the trace turns clockwise about z. Turning z over makes u grow along the spine,
  // but it also turns v over, and with it the supports change places.
  if ((frame.z ^ moving.GetFirst()) * moving.GetTravel(0) < 0) {
    frame = Frame(frame.x, -frame.z);
    shape.areSupportsSwapped = true;
  }
  const double angular = fit.tolerance.GetAngular();
  const auto angleOf = [&](const QelMathVector& arm) {
    const double angle = frame.GetAngle(arm);
    return angle < 0 ? angle + Qel2PI : angle;
  };
  const double start = angleOf(moving.GetFirst());
  double end = angleOf(moving.GetLast());
  // The end must lie beyond the start: from 350 to 20 degrees becomes 350 to 380. An end within
  // the angular tolerance of the start means a whole turn, so 90 to 90 becomes 90 to 450.
  if (end < start + angular) end = (end >= start - angular ? start : end) + Qel2PI;

  const double radius = moving.GetFirst().Norm(), resolution = fit.tolerance.GetLengthResolution();
  for (const Trace* const trace : {&trace1, &trace2}) {
    QelFilletSphereBorder border;
    if (trace->StaysInPlace()) {
      border.isOnParallel = true;
      // The parameters of the sphere are lengths, hence angle times radius. The sign picks the
      // pole on the trace's side; the next line makes sure that the trace really sits there.
      border.v = std::copysign(QelPIBY2, trace->GetFirst() * frame.z) * radius;
      if (!(std::abs(std::abs(trace->GetFirst() * frame.z) - radius) <= resolution)) return {};
    } else {
      const QelMathVector normal = trace->FindNormal();
      // A great circle through the poles has no single v for each u, and the border's equation
      // divides by the normal's z. A zero normal fails this test as well, before RunsAcross
      // normalizes it.
      if (!(std::abs(normal * frame.z) > resolution * normal.Norm()) ||
          !trace->RunsAcross(normal, end - start))
        return {};
      border.normal = frame.In(normal);
    }
    shape.borders.push_back(border);
  }
  const QelMathAxis axis(fit.sections.GetArc(0).center, frame.x, frame.y, frame.z);
  // The sphere reaches from pole to pole, and the borders tell where the arcs end. They are filled
  // in even when no sphere could be made, so look at the surface first.
  shape.surface =
      QelTryToMake([&] { return fit.factory.CreateSphere(axis, radius, start, end, -QelPIBY2, QelPIBY2); });
  return shape;
}

// --- One border stays in a point, the pole, about which the other one, the rolling border, turns.

// The least height that the rolling border reaches.
double FindLowestHeight(const Frame& frame, const Trace& rolling, const QelMathVector& normal, double width) {
  // On a great circle the lowest and highest points lie half a turn apart in u. A border that
  // starts downwards and ends upwards has passed the lowest one; beyond half a turn either sign is
  // proof enough. Otherwise the lower end counts.
  const double atStart = rolling.GetTravel(0) * frame.z;
  const double atEnd = rolling.GetTravel(rolling.GetCount() - 1) * frame.z;
  const bool passesLowest = (atStart < 0 && atEnd > 0) || (width > QelPI && (atStart < 0 || atEnd > 0));
  return passesLowest ? -frame.z.GetAngleTo(normal)
                      : std::min(frame.GetHeight(rolling.GetFirst()), frame.GetHeight(rolling.GetLast()));
}

QelFilletShape FindPolarPatch(const QelFilletFit& fit) {
  const bool isPoleFirst =
      fit.configuration == QelFilletDegenerated1 || fit.configuration == QelFilletTriTangent;
  // The flag asks for trace 2, so the pole and the rolling border get opposite ones.
  const Trace pole(fit, !isPoleFirst), rolling(fit, isPoleFirst);
  const QelMathVector up = pole.GetFirst(), side = up ^ rolling.GetFirst();
  const double resolution = fit.tolerance.GetLengthResolution(), radius = rolling.GetFirst().Norm();
  if (!pole.StaysInPlace() || !(side.Norm() > resolution * radius)) return {};
  // side ^ up is the part of the first rolling arm that is square to the pole's direction, so the
  // rolling border starts at u = 0.
  const Frame frame(side ^ up, up);

  constexpr double whole = Qel2PI;
  const double near = fit.tolerance.GetRelative(), last = frame.GetAngle(rolling.GetLast());
  const bool isForward = rolling.GetTravel(0) * frame.y > 0;
  // The angle comes between -180 and 180 degrees. With the last arm at -90, other is 270: a
  // forward border covers 0 to 270, a backward one 270 to 360. Near 0 the border has closed, and
  // either way it covers 0 to 360.
  const double other = last >= near ? last : last < -near ? last + whole : isForward ? whole : 0.0;
  const double start = isForward ? 0.0 : other, end = isForward ? other : whole;

  QelFilletShape shape;
  shape.areSupportsSwapped = isPoleFirst;
  QelFilletSphereBorder border;
  border.runsAgainstU = !isForward;
  double lowest = frame.GetHeight(rolling.GetFirst());
  // The equator is both a parallel and a great circle. Tested first, the parallel wins and needs
  // no curve equation.
  if (rolling.RunsAcross(frame.z, end - start)) {
    border.isOnParallel = true;
    border.v = radius * lowest;
  } else {
    QelMathVector normal = rolling.FindNormal();
    if (!(std::abs(normal * frame.z) > resolution * normal.Norm()) ||
        !rolling.RunsAcross(normal, end - start))
      return {};
    // FindLowestHeight needs the normal on the pole's side: a plane tilted by 30 degrees then has
    // its lowest point at -30. Turned the other way, the angle would come out as 150.
    if (normal * frame.z < 0) normal = -normal;
    border.normal = frame.In(normal);
    lowest = FindLowestHeight(frame, rolling, normal, end - start);
  }
  shape.borders.push_back(border);

  // Tri-tangent arcs go on beyond the rolling border, by as much again. Between parallel sides they end at
  // the other pole, give or take what rounding makes of it.
  const double reached = fit.isTriTangent ? 2 * lowest - QelPIBY2 : lowest;
  // An arc from the pole down to 30 degrees spans 60, and as much again ends at 2 * 30 - 90 = -30.
  // From a lowest height of -10 it would end at -110, beyond the other pole, which is refused. The
  // overshoot is judged as a length on the ball, and what passes is clamped.
  if (!((-QelPIBY2 - reached) * radius <= resolution)) return {};
  const double bottom = std::max(reached, -QelPIBY2);
  const QelMathAxis axis(fit.sections.GetArc(0).center, frame.x, frame.y, frame.z);
  shape.surface =
      QelTryToMake([&] { return fit.factory.CreateSphere(axis, radius, start, end, bottom, QelPIBY2); });
  return shape;
}

}  // namespace

QelFilletShape QelFindFilletSphere(const QelFilletFit& fit) {
  constexpr int fixed = QelFilletDegenerated1 | QelFilletDegenerated2 | QelFilletBlockedSphere;
  // Tri-tangent fillets must have exactly that configuration, while for others one of the fixed
  // bits is enough.
  const bool mayBeSphere = fit.isTriTangent ? fit.configuration == QelFilletTriTangent
                                            : fit.isSupport1Surface && (fit.configuration & fixed) != 0;
  if (!mayBeSphere || !IsOneBall(fit)) return {};
  // Only the pure blocked configuration has two borders that may both move. Combined with another
  // bit it is tried as a polar patch.
  return fit.configuration == QelFilletBlockedSphere ? FindBlockedSphere(fit) : FindPolarPatch(fit);
}

// --- Borders

QelPCurve* QelCreateFilletSphereBorder(const QelFilletSphereBorder& border, QelSurface* fillet, double radius,
                                       QelGeoFactory& factory) {
  const auto [start, lowV, end, highV] = fillet->GetLimits().GetExtremities();
  if (border.isOnParallel) {
    // At a pole this line still has its full length in u, although all its points fall together in
    // space.
    const QelSurParam low = fillet->CreateParam(start, border.v), high = fillet->CreateParam(end, border.v);
    return border.runsAgainstU ? factory.CreatePLine(high, low, fillet)
                               : factory.CreatePLine(low, high, fillet);
  }
  const auto [maxStart, maxLowV, maxEnd, maxHighV] = fillet->GetMaxLimits().GetExtremities();
  // u = shift + sense * t. The points of the great circle have n * P = 0.
  const double sense = border.runsAgainstU ? -1.0 : 1.0, shift = border.runsAgainstU ? start + end : 0.0;
  const QelMathVector& n = border.normal;
  // Reversed, u = start + end - t runs from end to start while t runs from start to end, so the
  // curve keeps its limits in both senses.
  const QelMathLinearX u(shift, sense);
  // With P = (cos v cos u, cos v sin u, sin v), n * P = 0 gives tan v = -hypot(nx, ny) / nz *
  // cos(u - atan2(ny, nx)). Division by the radius turns lengths into angles. For n = (0, -1, 1)
  // this is tan v = sin u, so v is 45 degrees at u = 90. Turning n over changes nothing, as both
  // factors change sign.
  const QelMathArctanCosX v(radius, -std::hypot(n.GetX(), n.GetY()) / n.GetZ(), -sense / radius,
                            std::atan2(n.GetY(), n.GetX()) - shift / radius, 0.0);
  // Reversal swaps the outer limits, hence the sorting: with 2 to 5 inside 0 to 10 the shift is 7,
  // and t may run from -3 to 7.
  const auto [maxLow, maxHigh] = std::minmax({sense * (maxStart - shift), sense * (maxEnd - shift)});
  return factory.CreatePCurveEquation(&u, &v, start, end, maxLow, maxHigh, fillet);
}
