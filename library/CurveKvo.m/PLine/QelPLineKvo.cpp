/*
 * Computes with a straight line in the parameter plane of a surface, kept as _origin + t *
 * _direction between _start and _end. Set and the two end setters turn points into that form; a
 * line of constant u or v that runs upwards gets exact zeros and ones, which GetStoredKind later
 * tests by equality. The greatest limits come from where the line leaves its support, and places
 * in space from the support. Motions rewrite the equation and scale the range by the same growth.
 * On a plane many answers are shorter, since the line is straight in space too.
 */
#include "library/CurveKvo.m/PLine/QelPLineKvo.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB2D.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelModelRoom.h"

QEL_KVO_CLASS_ENTRY(QelPLine, QelPLineKvo)

namespace {

QelMathVector2D ValuesOf(const QelSurParam& point) {
  QelCheckParam(point);
  const auto [u, v] = point.GetParams();
  return {u, v};
}

}  // namespace

// --- Set-up

void QelPLineKvo::Set(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  const QelMathVector2D first = ValuesOf(start), last = ValuesOf(end);
  // ComputeFromExtremities checks the ends again, but by then the line is subscribed to its new
  // support. Ends that can't be used have to be refused before that.
  CheckExtremities(first, last);
  SubscribeToSupport(own);
  ComputeFromExtremities(first, last);
  DefinitionHasChanged();
}

void QelPLineKvo::SetStartPoint(const QelSurParam& start) {
  // The end that stays is worked out from the old equation. Origin, direction and both parameters
  // are then made anew, so a parameter taken earlier may name another place afterwards.
  ComputeFromExtremities(ValuesOf(start), PointAt(_end));
  DefinitionHasChanged();
}

void QelPLineKvo::SetEndPoint(const QelSurParam& end) {
  ComputeFromExtremities(PointAt(_start), ValuesOf(end));
  DefinitionHasChanged();
}

// Ends so far apart that their distance is no number make a line that can't be saved.
void QelPLineKvo::CheckExtremities(const QelMathVector2D& start, const QelMathVector2D& end) {
  // The square of the distance is at most twice the sum of the two square norms, so when this
  // number is finite, the length of the chord is too.
  QelCheckNumber(2 * (start.SquareNorm() + end.SquareNorm()), "Length");
}

void QelPLineKvo::ComputeFromExtremities(const QelMathVector2D& start, const QelMathVector2D& end) {
  CheckExtremities(start, end);
  const QelTolerance& tolerance = GetToleranceObject();
  const QelMathVector2D chord = end - start;
  for (const int k : {0, 1}) {  // u, then v is constant
    const int running = 1 - k;
    // The running coordinate has to grow. From (2, 1) to (2, 5) the origin becomes (2, 0), the
    // direction (0, 1) and the range 1 to 5, so the parameter is v itself. The same line downwards
    // fails here and takes the general form below.
    if (!(tolerance.Margin(start[k], end[k]) > std::abs(chord[k]) && chord[running] > 0)) continue;
    _origin = _direction = QelMathVector2D();
    _origin[k] = start[k];
    _direction[running] = 1;
    _start = start[running];
    _end = end[running];
    return;
  }
  // In the general form the origin is the middle and the parameter a length: (0, 0) to (6, 8)
  // gives origin (3, 4), direction (0.6, 0.8) and range -5 to 5. Ends that coincide have no
  // direction, so (1, 0) stands in and the later divisions by the norm still work.
  const double length = chord.Norm();
  _origin = 0.5 * (start + end);
  _direction = length > tolerance.GetNumerical() ? chord / length : QelMathVector2D(1, 0);
  _end = 0.5 * length;
  _start = -_end;
}

void QelPLineKvo::SetEquation(const QelMathVector2D& origin, const QelMathVector2D& direction) {
  const QelTolerance& tolerance = GetToleranceObject();
  const double rounding = tolerance.GetNumerical();
  // The rounding allowed in the origin grows with the size of the origin and the scale of the
  // model.
  const double shift = (std::abs(origin[0]) + tolerance.GetScale() + std::abs(origin[1])) * rounding;
  _origin = origin;
  _direction = direction;
  for (const int k : {0, 1}) {
    const int running = 1 - k;
    // Brings back the exact zeros and ones that rounding in a motion has blurred, as GetStoredKind
    // compares without tolerance. The origin has to fit too: with origin (3, 5) and direction (0,
    // 1) the parameter is v - 5 and not v, so that equation is kept as it is.
    if (!(std::abs(direction[k]) < rounding && std::abs(direction[running] - 1) < rounding &&
          std::abs(origin[running]) < shift))
      continue;
    _origin[running] = _direction[k] = 0;
    _direction[running] = 1;
  }
}

// Tells whether the line has the exact form in which its parameter equals the running coordinate.
// Kind U means that u is constant.
QelIsoParameter QelPLineKvo::GetStoredKind() const {
  if (_direction[0] == 0 && _direction[1] == 1 && _origin[1] == 0) return QelIsoParameterU;
  if (_direction[0] == 1 && _direction[1] == 0 && _origin[0] == 0) return QelIsoParameterV;
  return QelIsoParameterNone;
}

// Looks at the direction alone, and within a tolerance, so it finds more than GetStoredKind: a
// line with direction (0, -1) is of constant u here, though it has no stored kind.
QelIsoParameter QelPLineKvo::GetIsoKind() const {
  const double rounding = GetToleranceObject().GetRelative() * _direction.Norm();
  return std::abs(_direction[0]) < rounding   ? QelIsoParameterU
         : std::abs(_direction[1]) < rounding ? QelIsoParameterV
                                              : QelIsoParameterNone;
}

// --- Limits and parameters

void QelPLineKvo::GetMaxLimits(QelCrvLimits& limits) const {
  GetMaxLimitsAround(QelMathInterval::Between(_start, _end), limits);
}

void QelPLineKvo::GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const {
  limits = QelCrvLimits();
  if (!FindSurface()) return;
  double low, high;
  // With no limits from the support, the range asked about is itself the answer.
  if (!FindLimitsOnSupport(low, high)) return SetLimitsOf(range.GetLow(), range.GetHigh(), limits);
  const bool runsAround = RunsAround();
  const QelMathTurns turns({low, high});
  // Goes beyond the support's limits only on a side where the part already does. With limits 0 to
  // 10 and a part from 2 to 14, the low end is 0 and the high end is what FindEndTowards(14, 10)
  // gives.
  const auto findAround = [&](const QelMathInterval& part) -> QelMathInterval {
    return {part.GetLow() < low ? FindEndTowards(part.GetLow(), low) : low,
            part.GetHigh() > high ? FindEndTowards(part.GetHigh(), high) : high};
  };
  // Whoever stands on a part of the line can get all of it. Rounding leads nowhere else.
  const QelMathInterval own = QelMathInterval::Between(_start, _end);
  QelMathInterval found = runsAround ? turns.GetTurnAround(own) : findAround(own);
  const double margin = QelMathTurns::GetMargin(found);
  // The line's own stretch decides first. Only a range that sticks out of that result by more than
  // the margin gets limits found around itself.
  if (!range.IsIncludedIn({found.GetLow() - margin, found.GetHigh() + margin}))
    found = runsAround ? turns.GetOneTurnAround(range) : findAround(range);
  SetLimitsOf(found.GetLow(), found.GetHigh(), limits);
}

// One that comes back to its start, like a parallel of a sphere.
bool QelPLineKvo::RunsAround() const {
  // On a line of constant v it is u that runs, so the period in u counts, and the other way round.
  const QelIsoParameter kind = GetIsoKind();
  return (kind == QelIsoParameterV && Surface().IsPeriodicU()) ||
         (kind == QelIsoParameterU && Surface().IsPeriodicV());
}

// How far the line goes on towards a place beyond its end within the support's greatest limits. A plane ends
// nowhere, and a closed surface starts again at its seam.
double QelPLineKvo::FindEndTowards(double t, double end) const {
  if (IsOnPlane()) return t;
  const QelSurfaceKvo& surface = Surface();
  const QelSurLimits limits = surface.GetMaxLimits();
  const bool isPeriodic[] = {surface.IsPeriodicU(), surface.IsPeriodicV()};
  // Each coordinate in turn can pull the place back to the border it has crossed, and v is tested
  // where u has left it. With origin (0, 0), direction (1, 1), u up to 10 and v up to 8, a start
  // from t = 12 towards 8 gives 10 after u and 8 after v.
  double found = t;
  for (const int k : {0, 1}) {
    const QelMathInterval range = k == 0 ? limits.GetRangeU() : limits.GetRangeV();
    const QelMathVector2D place = PointAt(found);
    if (isPeriodic[k] || IsInside(place, k, range)) continue;
    const double border = std::clamp(place[k], range.GetLow(), range.GetHigh());
    // Where this coordinate doesn't run, the division by 0 gives an infinite value, which the next
    // test turns into the support's own end.
    found = (border - _origin[k]) / _direction[k];
    if (!QelMathInterval::Between(t, end).IsContaining(found)) return end;  // it runs beside the support
  }
  return found;
}

// Whether one coordinate of a place lies within the support's limits. How far it lies outside counts by what
// it means in space.
bool QelPLineKvo::IsInside(const QelMathVector2D& place, int k, const QelMathInterval& range) const {
  const double inside = std::clamp(place[k], range.GetLow(), range.GetHigh());
  const double excess = std::abs(place[k] - inside);
  const QelTolerance& tolerance = GetToleranceObject();
  // Most of the cost lies in evaluating the surface, so an excess within rounding is accepted
  // before that.
  if (excess <= tolerance.Margin(range.GetLow(), range.GetHigh())) return true;
  QelMathVector2D border = place;
  // The derivative is taken on the border in this coordinate, not at the place outside it.
  border[k] = inside;
  QelMathVector derivatives[2];
  try {
    Surface().EvalFirstDeriv({border[0], border[1], Surface().GetParamReference()}, derivatives[0],
                             derivatives[1]);
  } catch (const QelError&) {
    return false;  // what the surface stands on has become too short
  }
  // The excess times the length of the derivative is about the distance in space: at 100 per unit,
  // an excess of 0.001 means 0.1. Both sides are squares, which saves the root.
  return derivatives[k].SquareNorm() * excess * excess < tolerance.GetSquareLengthResolution();
}

// False when the line runs beside the support, or as good as never leaves it.
bool QelPLineKvo::FindLimitsOnSupport(double& low, double& high) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const QelSurfaceKvo& surface = Surface();
  // The crossings are measured as lengths along a unit direction, so the thresholds below don't
  // depend on the speed of the line. The division at the end turns them back into parameters.
  const double speed = _direction.Norm();
  const QelMathVector2D unit = _direction / speed;
  const auto [u0, v0, u1, v1] = surface.GetMaxLimits().GetExtremities();
  const double least[] = {u0, v0}, most[] = {u1, v1};
  // The lengths along the line between which one coordinate runs through its limits.
  const auto cross = [&](int k) {
    return QelMathInterval::Between((least[k] - _origin[k]) / unit[k], (most[k] - _origin[k]) / unit[k]);
  };
  const auto isInside = [&](double t, int k) { return IsInside(_origin + t * unit, k, {least[k], most[k]}); };

  // The faster coordinate comes first, because its part of the unit direction is at least 0.7 and
  // safe to divide by.
  const int along = std::abs(unit[0]) > std::abs(unit[1]) ? 0 : 1, across = 1 - along;
  const double slope = unit[across] * unit[across];
  QelMathInterval range = cross(along);
  // A smaller slope counts as parallel to the axis, and the division by almost 0 in cross(across)
  // is left out.
  if (slope >= tolerance.GetSquareRelative()) {
    // Less than one in ten across. If both ends are still inside by what they mean in space, the
    // full range stays, and a tiny excess doesn't shorten the line much.
    const bool isNearlyParallel = slope < 0.01 * unit[along] * unit[along];
    if (!(isNearlyParallel && isInside(range.GetLow(), across) && isInside(range.GetHigh(), across))) {
      const double longest = 1e8 * tolerance.GetScale();
      // The line has to be within both coordinates at once. With u from 0 to 10, v from 0 to 4,
      // origin (0, 0) and unit direction (0.6, 0.8), v allows 0 to 5 and u 0 to 16.7, which leaves
      // 0 to 5.
      if (!range.SetToIntersection(range, cross(across)) ||
          std::max(std::abs(range.GetLow()), std::abs(range.GetHigh())) > longest)
        return false;
    }
  }
  low = range.GetLow() / speed;
  high = range.GetHigh() / speed;
  return true;
}

// The natural parameter is the length from the origin in the parameter plane, not in space: at
// speed 2, the local parameter 3 gives 6. GetParamFromNaturalParam divides by the same speed.
double QelPLineKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return _direction.Norm() * param.GetLocalParam();
}

void QelPLineKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  CreateParam(natural / _direction.Norm(), param);
}

double QelPLineKvo::GetParamResolution(const QelCrvLimits& limits) const {
  const auto [low, high] = limits.GetExtremities();
  const double longest = std::max(std::abs(low), std::abs(high));
  const double speed = std::abs(_direction[0]) + std::abs(_direction[1]);
  // Rounding grows with the terms that make up a coordinate. Origin (3, 4), direction (0.6, 0.8)
  // and limits -5 to 5 give 2 * 1.4 * 5 + 7 = 21 times the numerical tolerance.
  return (2 * speed * longest + std::abs(_origin[0]) + std::abs(_origin[1])) *
         GetToleranceObject().GetNumerical();
}

QelSolutionDiagnostic QelPLineKvo::GetParamUV(const QelSurParam& point, QelCrvParam& param) const {
  const QelMathVector2D fromOrigin = ValuesOf(point) - _origin;
  // The foot of the perpendicular in the parameter plane, so a point beside the line gets an
  // answer as well. The square norm allows for a direction of any length: from origin (0, 0) with
  // direction (0, 2), the point (3, 6) gives 12 / 4 = 3.
  param = ParamAt((fromOrigin * _direction) / _direction.SquareNorm());
  return QelSolutionOne;
}

// --- Evaluation and shape

void QelPLineKvo::EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const {
  out[0] = PointAt(param.GetLocalParam());
  if (order >= 1) out[1] = _direction;
  if (order >= 2) out[2] = {};
  if (order >= 3) out[3] = {};
}

// One pair of linear functions describes the whole line, so the number of the arc doesn't matter.
QelCurveEquationUV QelPLineKvo::GetArcEquationUV(int) const {
  return {std::make_unique<QelMathLinearX>(_origin[0], _direction[0]),
          std::make_unique<QelMathLinearX>(_origin[1], _direction[1])};
}

bool QelPLineKvo::HasMathCurve() const {
  const QelSurfaceKvo* const surface = FindSurface();
  const QelSurface* const shape = surface ? surface->GetGeometricRep() : nullptr;
  if (!shape) return QelNoObject();
  // On a plane the direction doesn't matter. On other shapes only a line of constant u or v can
  // have such a curve, and the surface has the last word.
  if (shape->IsATypeOf(QelPlane::TypeCode)) return true;
  const QelIsoParameter kind = GetIsoKind();
  return kind != QelIsoParameterNone &&
         QelImplOf<const QelSurfaceKvo>(shape, "Surface pointer").HasMathPLines() &&
         surface->HasMathCurve(kind, GetStartPoint());
}

QelMathCurve* QelPLineKvo::GetMathCurve() const {
  const QelSurfaceKvo* const surface = FindSurface();
  const QelSurface* const shape = surface ? surface->GetGeometricRep() : nullptr;
  if (!shape) return QelNoObject();
  const bool isOnPlane = shape->IsATypeOf(QelPlane::TypeCode);
  const QelIsoParameter kind = GetIsoKind();
  if (!isOnPlane && kind == QelIsoParameterNone) return nullptr;
  // Place and tangent are taken in the middle of the greatest limits, and the curve in space is
  // fitted to them there.
  const QelCrvLimits limits = GetMaxLimits();
  QelCrvParam middle;
  middle.SetParam(0.5, limits);
  const double t = middle.GetParam();
  QelMathPoint point;
  QelMathVector tangent;
  Eval(middle, QelCrvEvalCommand::EvalPoint | QelCrvEvalCommand::EvalFirstDerivative, &point, &tangent,
       nullptr, nullptr);

  const auto createLine = [&] {
    const QelCrvParam zero = ParamAt(0);
    // The line starts from the place of parameter 0. If the limits don't reach that far, it is
    // found by going back from the middle: t = 6, x = 12 and a tangent of 2 in x give x = 0.
    return new QelMathLine(limits.IsContaining(zero) ? EvalPoint(zero) : point - t * tangent, tangent);
  };
  if (isOnPlane) return createLine();
  std::unique_ptr<QelMathCurve> curve(shape->GetMathCurve(kind, EvalPointUV(middle)));
  if (curve && curve->IsATypeOf(QelMathLine::TypeCode)) return createLine();
  if (!curve || !curve->IsATypeOf(QelMathCircle::TypeCode)) return nullptr;
  auto& circle = static_cast<QelMathCircle&>(*curve);
  // Written as a negation, so that a radius that is no number is refused too. On this way out the
  // pointer's owner deletes the circle; otherwise the caller takes it over.
  if (!(Qel2PI * circle.GetRadius() > GetResolution(QelResolutionLength))) return nullptr;
  circle.RunAlong(t, point, tangent);
  return curve.release();
}

QelCurve* QelPLineKvo::CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                             QelSetOfCrvParams* out) const {
  if (!factory) return QelNoObject();
  if (_start == _end || !FindSurface()) return nullptr;
  const QelSurParam start = GetStartPoint(), end = GetEndPoint();
  QelCurve* curve = nullptr;
  bool isReversed = false;
  if (IsOnPlane()) {
    const QelMathPoint first = EvalPoint(ParamAt(_start)), last = EvalPoint(ParamAt(_end));
    if (first.DistanceTo(last) < factory->GetResolution()) return nullptr;  // no line is that short
    curve = factory->CreateLine(first, last);
  } else {
    // The surface's own curve runs over its current limits only.
    const QelIsoParameter kind = GetIsoKind();
    // The covered limits are in order even where the line runs backwards, so its sense has to be
    // found again from the ends.
    const QelSurLimits covered(start, end, QelLimitsInOrder), limits = Surface().GetLimits();
    const auto [u0, v0, u1, v1] = covered.GetExtremities();
    const double margin = GetToleranceObject().Margin(std::max(std::abs(u0), std::abs(u1)),
                                                      std::max(std::abs(v0), std::abs(v1)));
    if (kind == QelIsoParameterNone || !limits.IsContaining(covered, margin)) return nullptr;
    QelCrvLimits limitsOfCurve;
    curve = Surface().CreateIsoParametricCurve(kind, start, covered, limitsOfCurve, factory);
    if (!curve) return QelNoObject();
    // Another p-curve is no answer here. The factory has already made it, so it must be removed
    // and not just dropped.
    if (curve->IsATypeOf(QelPCurve::TypeCode)) {
      factory->Remove(curve, 0);
      return nullptr;
    }
    curve->SetLimits(limitsOfCurve);
    // A line of constant u runs in v: from v = 5 to v = 2 the difference is -3, and the new curve
    // runs the other way.
    isReversed = (end - start)[kind == QelIsoParameterU ? 1 : 0] < 0;
  }
  QelCarryParams(GetLimits(), curve, isReversed, in, out);
  return curve;
}

// --- Boxes

void QelPLineKvo::GetBoundingBoxUV(const QelCrvLimits& limits, QelSurLimits& box) const {
  box = QelSurLimits();
  if (limits.IsEmpty() || !FindSurface()) return;
  // Both coordinates are linear in the parameter, so the two ends span the whole box.
  const QelMathVector2D low = PointAt(limits.GetLow().GetLocalParam());
  const QelMathVector2D high = PointAt(limits.GetHigh().GetLocalParam());
  // Reversed limits of a line of constant u or v stay reversed.
  const int isOrdered = GetStoredKind() == QelIsoParameterNone;
  box = QelSurLimits(low[0], low[1], high[0], high[1], Surface().GetParamReference(), isOrdered);
}

void QelPLineKvo::GetBoundingBox(QelMathBox& box) const {
  IsOnPlane() ? GetBox(GetLimits(), box) : QelPCurveKvo::GetBoundingBox(box);
}

// The ends span a box in space only where the line is straight there. On other surfaces it can
// bulge between them, and the general method takes over, as it does for empty limits.
void QelPLineKvo::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  if (limits.IsEmpty() || !IsOnPlane()) return QelPCurveKvo::GetBox(limits, box);
  box = QelMathBox(EvalPoint(limits.GetLow()), EvalPoint(limits.GetHigh()));
  box.InflateForRounding(GetToleranceObject());
  box.Inflate(GetToleranceObject().GetLengthResolution());
}

int QelPLineKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  if (box.GetType() != QelMathOBB2DType || limits.IsEmpty()) return QelPCurveKvo::GetAdvancedBox(limits, box);
  const double low = limits.GetLow().GetLocalParam(), high = limits.GetHigh().GetLocalParam();
  // Half the length in the parameter plane: limits -5 to 5 at speed 1 give 5. The box has no
  // thickness across the line.
  const double speed = _direction.Norm(), extent = 0.5 * std::abs(high - low) * speed;
  const QelMathPoint2D centre = QelMathPoint2D() + PointAt(0.5 * (low + high));
  auto& oriented = static_cast<QelMathOBB2D&>(box);
  const QelIsoParameter kind = GetStoredKind();
  if (kind == QelIsoParameterNone) {
    const QelMathVector2D along = _direction / speed;
    const double half[2] = {extent, 0};
    oriented.Set(along, {-along[1], along[0]}, half, centre);
  } else {
    // With an exact form the axes of the box stay u and v, and the extent goes to the coordinate
    // that runs.
    const double half[2] = {kind == QelIsoParameterV ? extent : 0, kind == QelIsoParameterU ? extent : 0};
    oriented.Set({1, 0}, {0, 1}, half, centre);
  }
  return 0;
}

// --- Copies and motions

bool QelPLineKvo::IsInvariant2D(const QelMathTransformation2D& transformation,
                                QelMathTransformation1D* map) const {
  // The moved line has to be parallel to the old one, and its origin has to lie on it. Only then
  // can the motion be told as a change of the parameter.
  const QelMathVector2D direction = transformation * _direction;
  if (!direction.IsParallel(_direction)) return false;
  const QelMathVector2D origin = transformation * (QelMathPoint2D() + _origin) - QelMathPoint2D();
  const QelMathVector2D shift = origin - _origin;
  const QelTolerance& tolerance = GetToleranceObject();
  const double square = _direction.SquareNorm();
  const double threshold = (origin.SquareNorm() + tolerance.GetSquareScale() + _origin.SquareNorm()) *
                           tolerance.GetSquareRelative();
  // This is the distance of the moved origin from the line, times the norm of the direction. That
  // is why the threshold is multiplied by the square norm.
  const double aside = _direction[0] * shift[1] - _direction[1] * shift[0];
  if (aside * aside > threshold * square) return false;
  // The projections on the old direction give factor and shift: direction (1, 0) moved by (3, 0)
  // gives t + 3. The map is written only when the answer is true.
  if (map) map->SetCoef((direction * _direction) / square, (shift * _direction) / square);
  return true;
}

void QelPLineKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& line = static_cast<const QelPLineKvo&>(source);
  CopyLimits(line);
  _origin = line._origin;
  _direction = line._direction;
}

QelMathTransformation1D QelPLineKvo::TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                           double growth) {
  const QelMathVector2D origin = transformation * (QelMathPoint2D() + _origin) - QelMathPoint2D();
  // The speed falls by the growth and the range rises by it, so the ends keep their places. With
  // no motion and growth 2, direction (1, 0) over 0 to 4 becomes (0.5, 0) over 0 to 8.
  const QelMathVector2D direction = (transformation * _direction) / growth;
  // Tested before any member is written.
  if (!IsSoundSpeed(direction.Norm())) RefuseOperation("ApplyTransformation2D");  // a point
  SetEquation(origin, direction);
  _start *= growth;
  _end *= growth;
  return {growth, 0};
}

QelGeometry* QelPLineKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  QelGeometry* const copy = QelPCurveKvo::CloneAndMove3D(manager);
  // Null when the copy isn't such a line, and then there is nothing to cut.
  auto* const line = dynamic_cast<QelPLineKvo*>(GetImplKvo(copy));
  if (line && manager.FactoryScaleIsChanging()) line->CutToSupport();
  return copy;
}

// A smaller model has no room for every surface, and the line ends where its surface does. Both have moved.
void QelPLineKvo::CutToSupport() {
  const QelMathInterval left = GetMaxLimits().GetRange(), own = QelMathInterval::Between(_start, _end);
  // A line already inside needs no cut, and one wholly outside would have nothing left. With
  // limits 2 to 8, a line over 0 to 5 is cut and one over 0 to 1 keeps its range.
  if (own.IsIncludedIn(left) || own.GetLow() >= left.GetHigh() || own.GetHigh() <= left.GetLow()) return;
  QelCutToRange(left, _start, _end);
  IsTrimmed(1);
}

QelKvoAttrReframeDesignLimits* QelPLineKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                const QelCloneManager* manager) {
  if (!IsOnPlane()) {
    QelPCurveKvo::ReframeDesignLimits(oldInfinite, manager);
    const bool moves = dynamic_cast<const QelTransfoManager*>(manager);
    // During a motion the cut is left to CloneAndMove3D, which makes it on the finished copy.
    if (!moves) CutToSupport();
    return nullptr;
  }
  const int across = 1 - GetMainAxis();
  // How far the line strays from its main axis. It has to be measured here, before ReframeRange
  // changes the ends.
  const double width = std::abs((_end - _start) * _direction[across]);
  const double infinite = QelMovedInfinite(oldInfinite, manager), start = _start, end = _end;
  ReframeRange(_start, _end, infinite);
  // Changed ends show that the line belonged to the infinite size. Others keep their place across,
  // and so does a line that is wider than the length resolution.
  const bool isEndless = _start != start || _end != end;
  if (!isEndless || width > GetResolution(QelResolutionLength)) return nullptr;
  // One along the border of an endless plane stays there.
  const auto limits = Surface().GetLimits().GetExtremities();
  // The reframing works on a pair of coordinates, so the mirrored value serves as the second one.
  // Only the first is used afterwards.
  double place = _origin[across], opposite = -place;
  ReframeCoordinates(place, opposite, across, infinite);
  // The new place is taken only where it falls on a border of the plane; otherwise the origin
  // stays.
  for (const double border : {limits[across], limits[across + 2]})
    if (std::abs(place - border) <= GetToleranceObject().Margin(place, border)) _origin[across] = place;
  return nullptr;
}

void QelPLineKvo::ReframeRange(double& start, double& end, double oldInfinite) const {
  if (!IsOnPlane()) return;
  const int along = GetMainAxis();
  const double from = PointAt(start)[along], to = PointAt(end)[along];
  double newFrom = from, newTo = to;
  ReframeCoordinates(newFrom, newTo, along, oldInfinite);
  // The change of the coordinate is turned into one of the parameter: 20 more at a speed of 0.5
  // along the axis adds 40. An end that isn't reframed gets exactly 0 added, which
  // ReframeDesignLimits relies on when it compares the ends without tolerance. The direction must
  // not be 0 along this axis.
  start += (newFrom - from) / _direction[along];
  end += (newTo - to) / _direction[along];
}

void QelPLineKvo::ReframeCoordinates(double& from, double& to, int axis, double oldInfinite) const {
  QelMathTransformation1D toLength;
  axis == 0 ? Surface().GetMappingU(toLength) : Surface().GetMappingV(toLength);
  double unit, shift;
  toLength.GetCoef(unit, shift);
  // The infinite sizes are lengths and the coordinates are not, so both sizes are divided by the
  // length of one unit: at 10 per unit, 1000 becomes 100.
  QelReframe(from, to, oldInfinite / unit, GetInfinite() / unit);
}

// --- Comparison, checks and dump

bool QelPLineKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                      QelCompareResult& result) const {
  // The cast checks nothing, so the caller has to pass a line.
  const auto& line = static_cast<const QelPLineKvo&>(other);
  // In different forms the parameters mean different things, and comparing the numbers would tell
  // nothing.
  if (GetStoredKind() != line.GetStoredKind()) return result.SetOutcome(QelCompareDifferent);
  const double tolerance = context.GetTolerance();
  return CompareLimits(line, context, result) && SameData(_origin, line._origin, tolerance, result) &&
         SameData(_direction, line._direction, tolerance, result);
}

bool QelPLineKvo::StaysOnSupport(const QelSurLimits& limits, const QelSurLimits&, double gap,
                                 std::string& text) const {
  // A line whose box leaves the support can still cross it.
  const auto [lowU, lowV, highU, highV] = limits.GetExtremities();
  // The places come from the greatest limits, not the current ones. They are put at height 0, so
  // that the box and line of space can serve for the parameter plane.
  const auto [start, end] = GetMaxLimits().GetExtremities();
  const auto inSpace = [](const QelMathVector2D& point) { return QelMathPoint(point[0], point[1], 0); };
  // The gap widens the support on each side: u from 0 to 10 with a gap of 0.1 counts as -0.1 to
  // 10.1.
  const QelMathBox support({lowU - gap, lowV - gap, 0}, {highU + gap, highV + gap, 0});
  text = "No Gap Value";
  return support.IsIntersecting(QelMathLine(inSpace(PointAt(start)), inSpace(PointAt(end))));
}

void QelPLineKvo::Dump(QelKvoOutput& output) const {
  output << " Dump PLine on Surface :\n"
         << " ______________________\n";
  // Goes by the exact form, so a line of constant u that runs downwards is written with origin and
  // direction.
  switch (GetStoredKind()) {
    case QelIsoParameterU:
      output << " Explicit IsoParametric: U=" << _origin[0] << "\n";
      break;
    case QelIsoParameterV:
      output << " Explicit IsoParametric: V=" << _origin[1] << "\n";
      break;
    default:
      output << " Origin is U=" << _origin[0] << ", V=" << _origin[1] << "\n"
             << " Direction is " << _direction[0] << " , " << _direction[1] << "\n";
  }
  const QelSurface* const support = GetSupport();
  // What follows needs the surface, so the dump of a line without a support ends here.
  if (!GetImplKvo(support)) return;
  output << "Support is a " << support->IsA() << " with tag " << support->GetTag() << "\n"
         << " Going from " << _start << " to " << _end << "\n";
  const QelCrvLimits limits = GetMaxLimits();
  const auto dumpEnd = [&](const char* title, const QelCrvParam& param) {
    output << title << "\n   CrvParam = " << param.GetParam() << "\n";
    // A dump of persistent data stops at the parameter and leaves out the places computed from it.
    if (output.IsDedicatedToPersistentData()) return;
    const QelMathVector2D place = PointAt(param.GetLocalParam());
    const QelMathPoint point = EvalPoint(param);
    output << "   SurParam = ( " << place[0] << " , " << place[1] << " ) \n   3D : x = " << point.GetX()
           << " , y = " << point.GetY() << " , z = " << point.GetZ() << "\n";
  };
  output << "================\nMaximum Limits :\n";
  dumpEnd("Low Param : ", limits.GetLow());
  dumpEnd("High Param : ", limits.GetHigh());
  if (output.IsDedicatedToPersistentData()) return;
  const auto [u0, v0, u1, v1] = Surface().GetMaxLimits().GetExtremities();
  output << "================\nSupport Maximum Limits : \n   Umin = " << u0 << "\n   Vmin = " << v0
         << "\n   Umax = " << u1 << "\n   Vmax = " << v1 << "\n";
}
