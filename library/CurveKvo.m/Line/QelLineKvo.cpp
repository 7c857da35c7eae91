/*
 * Implements a straight curve P(t) = _origin + t * _unit * _direction, bounded by the parameters
 * _start and _end. The setters check their input before they assign fields, then cut the limits
 * where needed and announce the change. Evaluation, equations and boxes all read these same five
 * fields. Lengths such as the model's infinite one are divided by the speed before they meet the
 * limits, because _start and _end are parameters, not lengths.
 */
#include "library/CurveKvo.m/Line/QelLineKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelModelRoom.h"

QEL_KVO_CLASS_ENTRY(QelLine, QelLineKvo)

// --- Set-up

void QelLineKvo::SetFromPoints(const QelMathPoint& first, const QelMathPoint& second) {
  CheckPoint(first, QelThrowError);
  CheckPoint(second, QelThrowError);
  // The length is tested before any field is assigned, so refused points leave the line as it was.
  const double length = first.DistanceTo(second);
  if (const std::unique_ptr<QelError> error = CheckCurveLength(length, QelReturnError))
    error->Throw("QelLineKvo", __LINE__);
  _direction = second - first;
  // The origin lies midway, which makes the limits symmetric. Points (0,0,0) and (10,0,0) with
  // _unit 2 give origin (5,0,0) and limits -2.5 to 2.5. This needs the full difference, so
  // _direction is normalized only afterwards.
  _origin = first + 0.5 * _direction;
  _direction.Normalize();
  _end = 0.5 * length / _unit;
  _start = -_end;
  CutToMaxLimits();
  DefinitionHasChanged();
}

void QelLineKvo::SetFromPointAndDirection(const QelMathPoint& origin, const QelMathDirection& direction) {
  CheckPoint(origin, QelThrowError);
  QelCheckDirection(direction, "Direction");
  _origin = origin;
  _direction = direction;
  _end = GetInfinite() / _unit;
  _start = -_end;
  CutToMaxLimits();
  DefinitionHasChanged();
}

void QelLineKvo::SetOrigin(const QelMathPoint& origin) {
  CheckPoint(origin, QelThrowError);
  _origin = origin;
  DefinitionHasChanged();
}

void QelLineKvo::SetDirection(const QelMathVector& direction) {
  QelCheckDirection(direction, "Direction");
  const double length = direction.Norm();
  if (!IsSoundSpeed(_unit * length))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Direction", length)
        .Explain("Direction: its length is ", length, ", must be neither tiny nor huge")
        .Throw("QelLineKvo", __LINE__);
  _direction = direction;
  IsModified();
}

// --- Limits and parameters

void QelLineKvo::GetMaxLimits(QelCrvLimits& limits) const {
  const QelMathInterval room = QelModelRoom(Project(QelMathO), GetInfinite() / GetSpeed());
  SetLimitsOf(room.GetLow(), room.GetHigh(), limits);
}

void QelLineKvo::CutToMaxLimits() {
  const auto [low, high] = GetMaxLimits().GetExtremities();
  // With limits 5 to 8 and a maximum of -3 to 3, cutting would give 5 to 3. Such limits stay as
  // they are, so callers can't count on the result lying within the maximum.
  if (_start >= high || _end <= low) return;  // beyond them, where cutting would turn the line round
  _start = std::max(_start, low);
  _end = std::min(_end, high);
}

double QelLineKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return GetNaturalUnit() * param.GetLocalParam();
}

void QelLineKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  CreateParam(natural / GetNaturalUnit(), param);
}

void QelLineKvo::ReframeRange(double& start, double& end, double oldInfinite) const {
  QelReframe(start, end, oldInfinite / GetSpeed(), GetInfinite() / GetSpeed());
}

// Reports one solution for every point: neither its distance from the line nor the limits are
// tested here.
QelSolutionDiagnostic QelLineKvo::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  param = ParamAt(Project(point));
  return QelSolutionOne;
}

// The tolerance gives a length; dividing by the speed turns it into a parameter difference.
double QelLineKvo::GetParamMargin(const QelMathPoint& point, const QelCrvParam&) const {
  return GetToleranceObject().Margin(point.DistanceTo(QelMathO), _origin.DistanceTo(QelMathO)) / GetSpeed();
}

// --- Evaluation

void QelLineKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  out[0] = PointAt(param.GetLocalParam()) - QelMathO;
  if (order >= 1) out[1] = _unit * _direction;
  if (order >= 2) out[2] = {};
  if (order >= 3) out[3] = {};
}

QelCurveEquation QelLineKvo::GetArcEquation(int) const {
  const auto make = [this](int k) {
    return std::make_unique<QelMathLinearX>(_origin[k], _unit * _direction[k]);
  };
  return {make(0), make(1), make(2)};
}

// Each call allocates a new object that the line doesn't keep; the caller has to delete it.
QelMathCurve* QelLineKvo::GetMathCurve() const { return new QelMathLine(_origin, _unit * _direction); }

// --- Boxes

void QelLineKvo::GetBoundingBox(QelMathBox& box) const {
  // The two ends suffice for a straight curve. Inflating gives thickness to the box of a line
  // parallel to a coordinate axis, which would otherwise be flat.
  box = QelMathBox(PointAt(_start), PointAt(_end));
  box.Inflate(GetToleranceObject().GetTinyLength());
}

void QelLineKvo::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  box.SetEmpty();
  if (limits.IsEmpty()) return;
  box = QelMathBox(EvalPoint(limits.GetLow()), EvalPoint(limits.GetHigh()));
  box.InflateForRounding(GetToleranceObject());
}

void QelLineKvo::GetInternalMaxBoundingBox(int arc, QelMathBox& box) const {
  QelCrvLimits limits;
  GetInternalMaxLimits(arc, limits);
  box = QelMathBox(EvalPoint(limits.GetLow()), EvalPoint(limits.GetHigh()));
  box.Inflate(GetToleranceObject().GetTinyLength());
}

int QelLineKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  if (box.GetType() != QelMathOBBType || limits.IsEmpty()) return QelCurveKvo::GetAdvancedBox(limits, box);
  QelMathOBB& oriented = static_cast<QelMathOBB&>(box);
  if (oriented.IsDirectionForced()) return QelCurveKvo::GetAdvancedBox(limits, box);
  const QelMathPoint low = EvalPoint(limits.GetLow()), high = EvalPoint(limits.GetHigh());
  const double length = low.DistanceTo(high), resolution = GetToleranceObject().GetLengthResolution();
  // These axes remain when the piece is shorter than the resolution and has no usable direction.
  QelMathVector u(1, 0, 0), v(0, 1, 0);
  if (length >= resolution) {
    u = low - high;
    u.Normalize();
    // Starts from the Y axis, or from X when u is nearly parallel to Y, since removing the part
    // along u would then leave almost nothing. For u = (0.6, 0.8, 0) the product is 0.8, so Y
    // stays and v becomes (-0.8, 0.6, 0).
    if (std::abs(v * u) > 0.9) v = QelMathVector(1, 0, 0);
    v -= (v * u) * u;
    v.Normalize();
  }
  const double half[3] = {0.5 * length, 0, 0};
  oriented.Set(QelMathOBBBase(u, v, u ^ v, half, low + 0.5 * (high - low)));
  oriented.Inflate(resolution);
  return 0;
}

// --- Copies and motions

bool QelLineKvo::IsInvariant(const QelMathTransformation& transformation,
                             QelMathTransformation1D* map) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const QelMathVector direction = transformation * _direction;
  // Written as a negated comparison so that a NaN also counts as flattened.
  const bool isFlattened = !(direction.Norm() > tolerance.GetNumerical() * _direction.Norm());
  if (isFlattened || !direction.IsParallel(_direction)) return false;
  const QelMathPoint origin = transformation * _origin;
  const QelMathVector shift = origin - _origin;
  const double square = _direction.SquareNorm();
  const double threshold =
      (origin.SquareDistanceTo(QelMathO) + tolerance.GetSquareScale() + _origin.SquareDistanceTo(QelMathO)) *
      tolerance.GetSquareRelative();
  // The cross product holds the distance from the line times the length of _direction, hence the
  // factor square. A shift along the line passes, however long it is.
  if (shift.SquareNorm() > threshold && (shift ^ _direction).SquareNorm() > threshold * square) return false;
  // Maps t to a * t + b. A shift of 6 along a unit direction with _unit 2 gives a = 1 and b = 3; a
  // reversed direction gives a negative a.
  if (map) map->SetCoef(direction * _direction / square, shift * _direction / (_unit * square));
  return true;
}

void QelLineKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& line = static_cast<const QelLineKvo&>(source);
  CopyLimits(line);
  _origin = line._origin;
  _direction = line._direction;
  _unit = line._unit;
}

void QelLineKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  const QelMathPoint origin = motion * _origin;
  CheckPoint(origin, QelThrowError);
  QelMathVector direction = motion * _direction;
  const double stretch = direction.Norm();
  // Measures how strongly the motion stretches at all, so that an evenly small scale isn't taken
  // for a projection along the line.
  double largestStretch = 0;
  for (const QelMathVector axis : {QelMathVector(1, 0, 0), QelMathVector(0, 1, 0), QelMathVector(0, 0, 1)})
    largestStretch = std::max(largestStretch, (motion * axis).Norm());
  // Scaling a unit direction by 2 with _unit 1 and limits -5 to 5 gives _unit 1 and limits -10 to
  // 10 for a parameter factor of 2, or _unit 2 and unchanged limits for a factor of 1. Both are 20
  // long.
  const double unit = _unit * (stretch / params.GetParamFactor());
  // A projection along the line makes it a point.
  if (!(stretch > GetToleranceObject().GetNumerical() * largestStretch * _direction.Norm()) ||
      !IsSoundSpeed(unit))
    RefuseOperation("Move3D");
  // Must be computed before the fields change, as it needs the speed of the unmoved line. The
  // factor brings it to the scale of the new limits.
  const double oldReach = params.GetParamFactor() * GetInfinite() / GetSpeed();
  direction.Normalize();
  _origin = origin;
  _direction = direction;
  _unit = unit;
  _start *= params.GetParamFactor();
  _end *= params.GetParamFactor();
  QelKeepEndless(_start, _end, oldReach, GetInfinite() / GetSpeed());
}

QelKvoAttrReframeDesignLimits* QelLineKvo::ReframeDesignLimits(const double& oldInfinite,
                                                               const QelCloneManager*) {
  ReframeRange(_start, _end, oldInfinite);
  CutToMaxLimits();  // a smaller model has no room for every line
  return nullptr;
}

// Cuts the limits before the base class handles the change, so that it meets the final ones.
void QelLineKvo::IsModified() {
  CutToMaxLimits();
  QelMonoArcCurveKvo::IsModified();
}

// --- Comparison and dump

bool QelLineKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                   QelCompareResult& result) const {
  // The cast relies on the caller to pass another line. The first difference ends the comparison.
  const auto& line = static_cast<const QelLineKvo&>(other);
  const double tolerance = context.GetTolerance();
  return CompareLimits(line, context, result) && SameData(_unit, line._unit, tolerance, result) &&
         SameData(_origin, line._origin, tolerance, result) &&
         SameData(_direction, line._direction, tolerance, result);
}

// The limits are printed as parameters; multiplied by _unit and the length of the direction they
// give distances from the origin.
void QelLineKvo::Dump(QelKvoOutput& output) const {
  output << " Dump Line values :\n"
         << " __________________\n"
         << " Origin    : " << _origin << "\n"
         << " Direction : " << _direction << "\n"
         << " Echelle   : " << _unit << "\n"
         << " From " << _start << " to " << _end << "\n";
}
