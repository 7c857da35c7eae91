/*
 * Implements what surfaces share that arise from turning a straight profile, a radius r(v) and a
 * height h(v), around the Z axis of a frame. The turn object converts the parameter u to the
 * angle, while EvalProfile and its companions supply the profile itself. Single points, rows and
 * offset rows all find the place around the axis first, then the profile, and join the two in
 * Turn. Boxes of each kind rest on GetExtent, the range of the surface along one direction. Limits
 * are stored as recorded and cut to the range of the profile only when GetLimits reads them.
 */
#include "library/SurfaceKvo.m/Elementary/QelRevolvedSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/QelScaledParams.h"
#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"
#include "library/SurfaceKvo.m/Surfaces/QelAxisLine.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLine.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelTransfoManager.h"

// The unit vector from the axis at this angle: x at 0, y at a quarter turn.
QelMathVector QelRevolvedSurfaceKvo::Frame::GetRadial(double angle) const {
  return std::cos(angle) * x + std::sin(angle) * y;
}

// --- Set-up

QelRevolvedSurfaceKvo::Frame QelRevolvedSurfaceKvo::MakeFrame(const QelMathAxis& axis) {
  // Z is kept as given, X loses its part along Z, and Y is rebuilt from both. The hand has to be
  // read before that, since a rebuilt Y takes its side from it; without the factor a left-handed
  // axis would turn right-handed.
  Frame frame;
  frame.origin = axis.GetOrigin();
  axis.GetDirections(frame.x, frame.y, frame.z);
  const double hand = frame.IsLeftHanded() ? -1 : 1;
  // Directions that are orthogonal already keep their bits.
  if (frame.x * frame.z != 0) {
    frame.x = frame.x - (frame.x * frame.z) * frame.z;
    frame.x.Normalize();
  }
  // X may have just changed, so Y is tested against the corrected X and not the one that came in.
  if (frame.y * frame.z != 0 || frame.x * frame.y != 0) frame.y = hand * (frame.z ^ frame.x);
  return frame;
}

void QelRevolvedSurfaceKvo::CheckOrder(const char* startName, double start, const char* endName, double end) {
  QelCheckNumber(start, startName);
  QelCheckNumber(end, endName);
  // Equal ends are refused too. A comparison with NaN is false, so this test alone would let one
  // pass; the numbers are checked before it.
  if (start >= end)
    QelGeometricObjectsInputError(QelErrorEmptyInterval)
        .SetParameters(3, "interval start", "less than", "interval end")
        .Explain(startName, ": ", start, ", must be below the ", endName, ", ", end)
        .Throw("QelRevolvedSurfaceKvo", __LINE__);
}

QelMathAxis QelRevolvedSurfaceKvo::GetAxis() const {
  return QelMathAxis::FromUnitVectors(_frame.origin, _frame.x, _frame.y, _frame.z);
}

void QelRevolvedSurfaceKvo::SetOrigin(const QelMathPoint& origin) {
  // The check comes before the assignment, so that a refused point leaves the origin as it was.
  CheckPoint(origin, QelThrowError);
  _frame.origin = origin;
  DefinitionHasChanged();
}

double QelRevolvedSurfaceKvo::GetStartAngle() const {
  return _turn.GetAngle(GetStoredLimits().GetRangeU().GetLow());
}

double QelRevolvedSurfaceKvo::GetEndAngle() const {
  return _turn.GetAngle(GetStoredLimits().GetRangeU().GetHigh());
}

// --- Limits and parameters

void QelRevolvedSurfaceKvo::GetLimits(QelSurLimits& limits) const {
  // Only v is clamped, and only in the answer: with a profile range of -10 to 10, a stored end of
  // 12 reads as 10 but stays 12 in the store.
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  const QelMathInterval range = GetProfileRange();
  SetLimitsOf(startU, std::clamp(startV, range.GetLow(), range.GetHigh()), endU,
              std::clamp(endV, range.GetLow(), range.GetHigh()), limits);
}

void QelRevolvedSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  const QelMathInterval range = GetProfileRange();
  SetLimitsOf(_turn.GetLow(), range.GetLow(), _turn.GetHigh(), range.GetHigh(), limits);
}

void QelRevolvedSurfaceKvo::SetLimits(const QelSurLimits& limits) {
  QelSurLimits recorded = limits;
  // Empty limits have no ends to convert and are handed on as they came.
  if (!limits.IsEmpty()) {
    const auto [startU, startV, endU, endV] = limits.GetExtremities();
    SetLimitsOf(GetRecordedU(startU), GetRecordedV(startV), GetRecordedU(endU), GetRecordedV(endV), recorded);
  }
  QelSurfaceKvo::SetLimits(recorded);
  // The cleaner runs last, so that it sees the surface with its new limits.
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());
}

void QelRevolvedSurfaceKvo::StoreRecordedLimits(double startU, double startV, double endU, double endV) {
  // Converts the ends as SetLimits does, but stores them directly, without the cleaner;
  // MoveDefinition uses it in the middle of a change.
  StoreLimits(GetRecordedU(startU), GetRecordedV(startV), GetRecordedU(endU), GetRecordedV(endV));
}

void QelRevolvedSurfaceKvo::CheckRecordedRange(const QelParamTurn& turn, double startU, double endU,
                                               const char* field) const {
  // Far from zero a whole turn is rounded more coarsely.
  const double margin = QelMathAtLeastRounding(turn.GetPeriod() * GetToleranceObject().GetRelative(),
                                               std::max(std::abs(startU), std::abs(endU)));
  // The test is written as a negation so that NaN, for which both comparisons are false, is
  // refused as well. A range of length zero passes, and so does a whole turn that exceeds the
  // period by no more than the margin.
  if (!(startU <= endU && endU - startU <= turn.GetPeriod() + margin)) RefuseRecord(field);
}

void QelRevolvedSurfaceKvo::GetMappingU(QelMathTransformation1D& map) const {
  // The map has no offset: the angle zero is at u = 0, whatever the greatest limits are.
  map.SetCoef(_turn.GetAngularSpeed(), 0);
}

QelSolutionDiagnostic QelRevolvedSurfaceKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  const QelSolutionDiagnostic found = GetParam(point, param, GetMaxLimits());
  // On the axis each u gives the same point. The search ran over the greatest limits and took
  // their middle, so u is replaced by the middle of the present limits, while v is kept.
  if (found == QelSolutionSingular) {
    const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
    param = ParamAt(0.5 * (startU + endU), param.GetLocalParamV());
  }
  return found;
}

QelSolutionDiagnostic QelRevolvedSurfaceKvo::GetParam(const QelMathPoint& point, QelSurParam& param,
                                                      const QelSurLimits& limits) const {
  // Works in the frame: the point is split into radius, angle and height, FindFoot finds v on the
  // profile, and the angle gives u. The result is then tested against the limits with margins that
  // grow from one attempt to the next.
  if (limits.IsEmpty()) return QelSolutionNone;
  const QelTolerance& tolerance = GetToleranceObject();
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  const QelMathVector arm = point - _frame.origin;
  // Catches coordinates that are not finite, and also those whose squares overflow; no parameter
  // could be derived from them.
  if (!std::isfinite(arm.SquareNorm())) return QelSolutionNone;
  const double x = arm * _frame.x, y = arm * _frame.y, radius = std::hypot(x, y);
  const Foot foot = FindFoot(radius, arm * _frame.z, 0.5 * (startV + endV));
  double r[2], h[2];
  // The first derivatives give the length in space of a unit of v, by which a distance is turned
  // into a margin for v.
  EvalProfile(foot.v, 1, r, h);

  // The parameters may run beyond the limits by what means no more than this distance in space.
  const auto findWithin = [&, middleU = 0.5 * (startU + endU)](double distance) {
    const bool isSingular = radius < distance && IsSingularOnAxis();
    // A foot on the opposite side has a negative radius, so the angle that leads to it is half a
    // turn away from that of the point. At a singular point the angle means nothing, and the
    // middle of the limits stands in.
    const double u = isSingular ? middleU : _turn.GetParam(std::atan2(y, x) + (foot.isOpposite ? QelPI : 0));
    // On the axis, the distance would allow a whole radian.
    const double marginAngle = isSingular ? 0 : distance / std::max(radius, distance);
    // A distance at a radius is an angle: 0.001 at radius 50 allows 0.00002 radians. The relative
    // tolerance is the least that is allowed, also for a singular point.
    const double marginU = _turn.GetParam(std::max(tolerance.GetRelative(), marginAngle));
    const double marginV = distance / std::hypot(r[1], h[1]);
    const QelSolutionDiagnostic found = KeepWithinLimits(u, foot.v, marginU, marginV, limits, param);
    // A point near the axis counts as singular only if it lies within the limits at all; otherwise
    // the answer stays that there is none.
    return found != QelSolutionNone && isSingular ? QelSolutionSingular : found;
  };
  // Rounding first: next to the axis, a wider margin would move points along their small circle.
  const double noise = tolerance.Margin(point.DistanceTo(QelMathO), _frame.origin.DistanceTo(QelMathO));
  QelSolutionDiagnostic found = findWithin(noise * tolerance.GetNumerical() / tolerance.GetRelative());
  // Each wider margin is tried only after the narrower one has found nothing, so a point that fits
  // closely is never judged by the coarse one.
  if (found == QelSolutionNone) found = findWithin(noise);
  // A vertex can miss its tip, or the border, by as much as counts for the same place.
  const double resolution = tolerance.GetLengthResolution();
  if (found == QelSolutionNone && IsSingularOnAxis() && resolution > noise) found = findWithin(resolution);
  return found;
}

// --- Evaluation

// The point of the profile with this radius and height, turned to a place around the axis.
void QelRevolvedSurfaceKvo::Turn(const double* r, const double* h, const Place& place, int order,
                                 QelMathVector* out) const {
  // The entries are the value, then the derivatives u, v, uu, uv, vv, uuu, uuv, uvv, vvv. Radial
  // changes into tangent and tangent into -radial, with a factor k for each order in u. Height
  // terms appear only where there is no derivative by u, since Z does not turn. The arrays r and h
  // must be filled up to the given order.
  const auto& [radial, tangent] = place;
  const double k = _turn.GetAngularSpeed();
  out[0] = (_frame.origin - QelMathO) + r[0] * radial + h[0] * _frame.z;
  if (order < 1) return;
  out[1] = k * r[0] * tangent;
  out[2] = r[1] * radial + h[1] * _frame.z;
  if (order < 2) return;
  out[3] = -k * k * r[0] * radial;
  out[4] = k * r[1] * tangent;
  out[5] = r[2] * radial + h[2] * _frame.z;
  if (order < 3) return;
  out[6] = -k * k * out[1];
  out[7] = -k * k * r[1] * radial;
  out[8] = k * r[2] * tangent;
  out[9] = r[3] * radial + h[3] * _frame.z;
}

QelRevolvedSurfaceKvo::Place QelRevolvedSurfaceKvo::FindPlace(double u) const {
  const QelAngleSinCos angle(_turn.GetAngularSpeed() * u);
  // The second vector is the derivative of the first by the angle, in a left-handed frame too;
  // Turn relies on this and not on a cross product.
  return {angle.cosine * _frame.x + angle.sine * _frame.y, angle.cosine * _frame.y - angle.sine * _frame.x};
}

void QelRevolvedSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  double r[5], h[5];
  EvalProfile(param.GetLocalParamV(), order, r, h);
  Turn(r, h, FindPlace(param.GetLocalParamU()), order, out);
}

void QelRevolvedSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                    QelMathVector* out) const {
  // The row shares one u, so sine and cosine are computed once for all its points. Each point
  // fills NumberOfOrders(order) entries, and the output moves on by as many.
  const Place place = FindPlace(u.LocalValue);
  for (const QelParamData& position : v) {
    double r[5], h[5];
    EvalProfile(position.LocalValue, order, r, h);
    Turn(r, h, place, order, out);
    out += NumberOfOrders(order);
  }
}

// The profile moves along its own normal (h', -r') / |(r', h')|, in which the divisor is constant.
bool QelRevolvedSurfaceKvo::EvalOffsetRow(const QelParamData& u, std::span<const QelParamData> v,
                                          double distance, int order, QelMathVector* out) const {
  const Place place = FindPlace(u.LocalValue);
  const double outwards = GetSense() * distance;
  for (const QelParamData& position : v) {
    // Derivative i of the offset profile needs derivative i + 1 of the profile, so one order more
    // is evaluated; five entries are enough up to order 3.
    double r[5], h[5];
    EvalProfile(position.LocalValue, order + 1, r, h);
    const double shift = outwards / std::sqrt(r[1] * r[1] + h[1] * h[1]);
    // The loop must run upwards: step i changes only the entries i and reads the entries i + 1,
    // which are still those of the original profile. With r = 5, r' = 0, h' = 2 and an outward
    // distance of 1, shift is 0.5 and r becomes 6, while h stays.
    for (int i = 0; i <= order; ++i) {
      r[i] += shift * h[i + 1];
      h[i] -= shift * r[i + 1];
    }
    Turn(r, h, place, order, out);
    out += NumberOfOrders(order);
  }
  return true;
}

// In a right-handed frame Su x Sv = k * r * (h' * E - r' * Z), where Su and Sv are at right angles. On the
// axis only the formula is left.
void QelRevolvedSurfaceKvo::ComputeNormal(const QelSurParam& param, const QelMathVector& Su,
                                          const QelMathVector& Sv, QelMathDirection& normal) const {
  const double v = param.GetLocalParamV();
  double r[2], h[2];
  // Compares squares, so Su may be as short as 1e-9 of Sv before its direction is given up. Nearer
  // to the axis Su fades to nothing, and the cross product with it.
  if (Su.SquareNorm() > 1e-18 * Sv.SquareNorm()) {
    EvalProfile(v, 0, r, h);
    // Su changes its sign with r, so the order of the factors changes with it and the normal does
    // not flip where the profile crosses the axis. With r = 2 and not inside it is Su ^ Sv, with r
    // = -2 it is Sv ^ Su.
    normal = QelMathDirection(IsInside() == (r[0] < 0) ? Su ^ Sv : Sv ^ Su);
    return;
  }
  EvalProfile(v, 1, r, h);
  const QelMathVector radial = _frame.GetRadial(_turn.GetAngularSpeed() * param.GetLocalParamU());
  // The formula leaves out the factor r, which is why it still gives a direction at r = 0.
  normal = QelMathDirection(GetSense() * (h[1] * radial - r[1] * _frame.z));
}

// --- Iso-parametric curves

QelIsoParameter QelRevolvedSurfaceKvo::IsLinear() const { return QelIsoParameterU; }

QelIsoParameter QelRevolvedSurfaceKvo::IsCircular() const { return QelIsoParameterV; }

bool QelRevolvedSurfaceKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso != QelIsoParameterV) return iso == QelIsoParameterU;
  double r, h;
  EvalProfile(param.GetLocalParamV(), 0, &r, &h);
  // A circle no longer than the resolution counts as a point. With a resolution of 0.001 the
  // radius has to exceed about 0.00016.
  return Qel2PI * std::abs(r) > GetResolution(QelResolutionLength);
}

QelMathCurve* QelRevolvedSurfaceKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (!HasMathCurve(iso, param)) return nullptr;
  if (iso == QelIsoParameterV) {
    double r, h;
    EvalProfile(param.GetLocalParamV(), 0, &r, &h);
    // A circle needs a positive radius. Where r is negative the curve starts on the other side of
    // the axis, which the phase of half a turn restores.
    return new QelMathCircle(_frame.origin + h * _frame.z, _frame.x, _frame.y, std::abs(r),
                             _turn.GetAngularSpeed(), r < 0 ? QelPI : 0);
  }
  QelMathVector S[NumberOfOrders(1)];
  // The profile is straight, so its point at v = 0 and the constant derivative by v describe the
  // whole line: S(v) = S(0) + v * Sv. The v of the parameter passed in plays no part.
  EvalOrders(ParamAt(param.GetLocalParamU(), 0), 1, S);
  return new QelMathLine(QelMathO + S[0], S[2]);
}

QelCurve* QelRevolvedSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                        QelGeoFactory* factory) const {
  if (!factory) return QelNoObject();
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  if (iso != QelIsoParameterV) {
    const double u = param.GetLocalParamU();
    return factory->CreateLine(EvalPoint(ParamAt(u, startV)), EvalPoint(ParamAt(u, endV)));
  }
  double r, h;
  EvalProfile(param.GetLocalParamV(), 0, &r, &h);
  // For a negative radius, the greatest range and the present angles move by the same half turn,
  // so the arc stays inside its range. At r = -3 the circle has radius 3, and the angle 0 of the
  // surface is the angle pi of the circle.
  const double shift = r < 0 ? QelPI : 0, low = _turn.GetAngle(_turn.GetLow()) + shift;
  return MakeArc(*factory, std::abs(r), QelMathPlane(_frame.origin + h * _frame.z, _frame.x, _frame.y),
                 {low, low + Qel2PI}, {_turn.GetAngle(startU) + shift, _turn.GetAngle(endU) + shift});
}

QelCurve* QelRevolvedSurfaceKvo::MakeArc(QelGeoFactory& factory, double radius, const QelMathPlane& plane,
                                         const QelMathInterval& greatest, const QelMathInterval& angles) {
  // The circle is created over its greatest range and trimmed afterwards, so that it can be
  // extended later. Its parameters need not be angles, hence the circle itself converts the ends.
  QelCircle* const circle = factory.CreateCircle(radius, plane, greatest.GetLow(), greatest.GetHigh());
  if (!circle) return nullptr;
  QelCrvParam start, end;
  circle->GetParamFromNaturalParam(angles.GetLow(), start);
  circle->GetParamFromNaturalParam(angles.GetHigh(), end);
  circle->SetLimits(QelCrvLimits(start, end));
  return circle;
}

// --- Boxes

// A point at the angle a has the component r * (x * cos a + y * sin a) + z * h, which for each r and h is
// greatest and least where the bracket is.
QelMathInterval QelRevolvedSurfaceKvo::GetExtent(const QelMathVector& direction,
                                                 const QelMathInterval& angles,
                                                 const QelMathInterval& v) const {
  // The extent is measured from the origin of the frame, so callers add the origin themselves.
  // With r = 5, a direction along X and angles from 0 to a quarter turn, the bracket runs from 0
  // to 1 and the extent from 0 to 5.
  const double axial = direction * _frame.z;
  const QelMathInterval radial = ACosPlusBSin(angles, direction * _frame.x, direction * _frame.y);
  QelMathInterval extent = GetProfileExtent(v, radial.GetLow(), axial);
  extent.AddInside(GetProfileExtent(v, radial.GetHigh(), axial));
  return extent;
}

void QelRevolvedSurfaceKvo::GetBoundingBox(QelMathBox& box) const { GetBox(GetLimits(), box); }

void QelRevolvedSurfaceKvo::ComputeTrimmedBox(int, int, const QelMathInterval& u, const QelMathInterval& v,
                                              QelMathBox& box) const {
  const QelMathInterval angles = u * _turn.GetAngularSpeed();
  const QelMathInterval x = GetExtent({1, 0, 0}, angles, v) + _frame.origin.GetX();
  const QelMathInterval y = GetExtent({0, 1, 0}, angles, v) + _frame.origin.GetY();
  const QelMathInterval z = GetExtent({0, 0, 1}, angles, v) + _frame.origin.GetZ();
  box.SetExtremities(x.GetLow(), x.GetHigh(), y.GetLow(), y.GetHigh(), z.GetLow(), z.GetHigh());
  // The extents are exact only up to rounding, so the box is widened to be sure to hold the
  // surface.
  box.InflateForRounding(GetToleranceObject());
}

void QelRevolvedSurfaceKvo::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  // Emptied first, because the return for empty limits leaves the box at that.
  box.SetEmpty();
  const QelSurLimits ordered = InOrder(limits);
  if (ordered.IsEmpty()) return;
  ComputeTrimmedBox(1, 1, ordered.GetRangeU(), ordered.GetRangeV(), box);
}

QelMathOBBBase QelRevolvedSurfaceKvo::MakeOrientedBox(const QelMathVector& first, const QelMathVector& second,
                                                      const QelMathInterval& angles,
                                                      const QelMathInterval& v) const {
  // The two directions must be perpendicular unit vectors, as the third is their cross product and
  // lengths are measured along all three. An extent from 2 to 6 gives a half length of 2 and moves
  // the centre by 4 along its axis.
  const QelMathVector axes[] = {first, second, first ^ second};
  double half[3];
  QelMathPoint centre = _frame.origin;
  for (int k = 0; k < 3; ++k) {
    const QelMathInterval extent = GetExtent(axes[k], angles, v);
    half[k] = 0.5 * extent.GetLength();
    centre = centre + 0.5 * (extent.GetLow() + extent.GetHigh()) * axes[k];
  }
  return {axes[0], axes[1], axes[2], half, centre};
}

// Along the axis and the middle radius, or, for less than half a turn, along the chord of the section in the
// plane of the middle radius: whichever is smaller.
QelMathOBBBase QelRevolvedSurfaceKvo::FindOrientedBox(const QelMathInterval& angles,
                                                      const QelMathInterval& v) const {
  const double middle = 0.5 * (angles.GetLow() + angles.GetHigh()), halfAngle = 0.5 * angles.GetLength();
  const QelMathVector radial = _frame.GetRadial(middle), tangent = _frame.GetRadial(middle + QelPIBY2);
  const QelMathOBBBase alongAxis = MakeOrientedBox(radial, tangent, angles, v);
  // From half a turn on, the cosine below is zero or negative, and the chord no longer follows the
  // section.
  if (halfAngle >= QelPIBY2) return alongAxis;
  double r[2], h[2];
  EvalProfile(v.GetLow(), 0, &r[0], &h[0]);
  EvalProfile(v.GetHigh(), 0, &r[1], &h[1]);
  // At the borders only the cosine of the half angle is left of a radius along the middle one.
  // With 60 degrees to each side, r from 2 to 4 and h from 0 to 3, the chord is 1 along the middle
  // radius and 3 along Z. It is perpendicular to the tangent, as MakeOrientedBox needs.
  QelMathVector chord = (r[1] - r[0]) * std::cos(halfAngle) * radial + (h[1] - h[0]) * _frame.z;
  if (!(chord.SquareNorm() > 0)) return alongAxis;
  chord.Normalize();
  const QelMathOBBBase alongChord = MakeOrientedBox(chord, tangent, angles, v);
  return alongChord.Volume() < alongAxis.Volume() ? alongChord : alongAxis;
}

int QelRevolvedSurfaceKvo::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  const QelMathAdvancedBoxTypeEnum type = box.GetType();
  const QelSurLimits ordered = InOrder(limits);
  if (ordered.IsEmpty() || (type != QelMathOBBType && type != QelMathOBBCloudType))
    return QelElementarySurfaceKvo::GetAdvancedBox(ordered, box);
  const QelMathInterval u = ordered.GetRangeU(), v = ordered.GetRangeV();
  // The width is converted by itself, which works because angle and parameter are proportional.
  const double start = _turn.GetAngle(u.GetLow()), width = _turn.GetAngle(u.GetLength());
  const auto fill = [&](QelMathOBB& oriented, double from, double to) {
    oriented.Set(FindOrientedBox({from, to}, v));
    oriented.InflateForRounding(GetToleranceObject());
  };
  if (type == QelMathOBBType) {
    fill(static_cast<QelMathOBB&>(box), start, start + width);
    return 0;
  }
  // The count is rounded down and increased by one, so each sector of a turn is narrower than the
  // cloud angle: with a width of 3.14 and a cloud angle of 0.5 there would be 7 sectors of about
  // 0.45. Widths beyond a whole turn add none.
  const int sectors = static_cast<int>(std::min(width, Qel2PI) / GetCloudAngle()) + 1;
  auto boxes = std::make_unique<QelMathOBB[]>(static_cast<std::size_t>(sectors));
  for (int k = 0; k < sectors; ++k)
    fill(boxes[k], start + k * width / sectors, start + (k + 1) * width / sectors);
  // Until here the array belongs to the unique pointer, which frees it if filling a box throws;
  // the release hands it over to the cloud.
  static_cast<QelMathOBBCloud&>(box).SetChildrenNoAlloc(boxes.release(), sectors);
  return 0;
}

// --- Copies and motions

void QelRevolvedSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  // The cast is not checked: the source has to be a surface of this family.
  const auto& surface = static_cast<const QelRevolvedSurfaceKvo&>(source);
  _frame = surface._frame;
  _turn = surface._turn;
  CopyLimits(surface);
}

void QelRevolvedSurfaceKvo::ScaleProfile(const QelScaledParams& params) {
  const double factor = params.GetParamFactor();
  // The length and the start of the greatest range grow with the parameters, while the unit stays.
  // MoveDefinition multiplies the limits in u by the same factor.
  _turn = QelParamTurn(_turn.GetLength() * factor, _turn.GetUnit(), _turn.GetLow() * factor);
}

void QelRevolvedSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  // Other motions would make ellipses of the circles around the axis. This and the check of the
  // origin come before the first assignment to a member, so a refusal leaves the surface
  // unchanged.
  if (!manager.IsSimilitude()) RefuseOperation("Move3D");
  Frame moved{motion * _frame.origin, motion * _frame.x, motion * _frame.y, motion * _frame.z};
  CheckPoint(moved.origin, QelThrowError);
  for (QelMathVector* const direction : {&moved.x, &moved.y, &moved.z}) direction->Normalize();
  const bool isReversed = KeepsHand() && manager.GetOrientationChange() < 0;
  // A surface that keeps its hand cannot take over a mirrored frame: Z is rebuilt from X and Y and
  // then points against the moved axis, so v has to run backwards. Without KeepsHand the frame
  // simply becomes mirrored.
  if (KeepsHand()) moved.z = (_frame.IsLeftHanded() ? -1 : 1) * (moved.x ^ moved.y);

  const QelScaledParams params(manager);
  const double factorU = params.GetParamFactor(), factorV = isReversed ? -factorU : factorU;
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  _frame = moved;
  ScaleProfile(params);
  // A negative factor exchanges the ends of v, so they are swapped to stay in order: mirrored with
  // factor 2, the limits 1 to 3 become -6 to -2. The old limits were read before ScaleProfile
  // changed the turn.
  StoreRecordedLimits(factorU * startU, factorV * (isReversed ? endV : startV), factorU * endU,
                      factorV * (isReversed ? startV : endV));
  // Where the parameters keep their values, no map is announced to the manager.
  if (factorU == 1 && factorV == 1) return;
  QelMathTransformation2D map;
  map.SetCoef(factorU, 0, 0, factorV, 0, 0);
  manager.SetTransfoUV(GetInterface(), map);
}

QelSurface* QelRevolvedSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                                const QelSurLimits& limits,
                                                QelMathTransformation2D*& map) const {
  // Cleared first, so that the caller finds no stale pointer after an early return.
  map = nullptr;
  QelGeoFactoryProtected* const target = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory);
  if (!target) return QelNoObject();
  CheckOffsetLimits(limits);
  // A left-handed frame and an inside surface each reverse the normal against the profile. One of
  // them turns the sign of the offset, both together cancel out.
  return OffsetProfile(*target, _frame.IsLeftHanded() != IsInside() ? -offset : offset, limits, map);
}

bool QelRevolvedSurfaceKvo::IsInvariant(const QelMathTransformation& transformation,
                                        QelMathTransformation2D* map) const {
  return IsMovedOnto(transformation, *this, map);
}

bool QelRevolvedSurfaceKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                                        QelMathTransformation2D* map) const {
  const auto& surface = static_cast<const QelRevolvedSurfaceKvo&>(other);
  const Frame& to = surface._frame;
  double ratio = 1;
  if (!motion.IsSimilitude(&ratio)) return false;
  const QelMathPoint origin = motion * _frame.origin;
  // The moved directions keep the scale of the motion in their length. This does no harm below,
  // where copysign reads only a sign and atan2 only a ratio.
  const QelMathVector x = motion * _frame.x, y = motion * _frame.y, z = motion * _frame.z;
  if (!QelIsSameAxisLine(origin, z, to.origin, to.z, GetToleranceObject())) return false;
  double factorV, offsetV;
  // The profile is compared in the frame of the other surface: the scale, whether the axes point
  // the same way, and how high the moved origin lies on the other axis. Axes pointing against each
  // other are thus possible.
  if (!MapProfile(surface, std::abs(ratio), std::copysign(1.0, z * to.z), (origin - to.origin) * to.z,
                  factorV, offsetV))
    return false;
  if (!map) return true;

  // Negative when the two surfaces turn around the axis in opposite directions, in which case u
  // runs backwards in the map. With speeds of 1 here and 0.5 there, and equal directions, factorU
  // is 2.
  const double sense = std::copysign(1.0, (x ^ y) * (to.x ^ to.y));
  const QelParamTurn& turn = surface._turn;
  const double factorU = sense * _turn.GetAngularSpeed() / turn.GetAngularSpeed();
  // The angle of the moved X in the other frame is where u = 0 arrives; atan2 leaves it open by
  // whole turns.
  double offsetU = turn.GetParam(std::atan2(x * to.y, x * to.x));
  // Whole turns more or less, so that the middle of the greatest limits comes into those of the other one.
  const QelMathInterval own(_turn.GetLow(), _turn.GetHigh()), others(turn.GetLow(), turn.GetHigh());
  offsetU += QelMathTurns({0, turn.GetPeriod()}).GetShiftTowards(others, factorU * own + offsetU);
  map->SetCoef(factorU, 0, 0, factorV, offsetU, offsetV);
  return true;
}

// --- Comparison

bool QelRevolvedSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                              QelCompareResult& result) const {
  const auto& surface = static_cast<const QelRevolvedSurfaceKvo&>(other);
  const Frame& frame = surface._frame;
  const double tolerance = context.GetTolerance();
  // The chain stops at the first difference, so the limits decide before the turn, and the turn
  // before the frame.
  return CompareLimits(other, context, result) &&
         SameData(_turn.GetUnit(), surface._turn.GetUnit(), tolerance, result) &&
         SameData(_turn.GetLength(), surface._turn.GetLength(), tolerance, result) &&
         SameData(_frame.origin, frame.origin, tolerance, result) &&
         SameData(_frame.x, frame.x, tolerance, result) && SameData(_frame.y, frame.y, tolerance, result) &&
         SameData(_frame.z, frame.z, tolerance, result);
}
