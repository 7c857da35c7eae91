/*
 * Keeps a cone as a radius, an angle with its sine and cosine, and a linear map between rule
 * length and v, on top of the inherited frame, turn and limits. The limits are held as parameters,
 * so set-up and the scale setters first fix the turn and the map, then store the limits and report
 * the change. Evaluation, equations and boxes go from v to the rule length, and from there to
 * radius and height by the same cosine and sine. The apex is the lower bound for the rules
 * throughout.
 */
#include "library/SurfaceKvo.m/Elementary/QelConeKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Elementary/QelConeEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelConeImplicitEquation.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelModelRoom.h"

QEL_KVO_CLASS_ENTRY(QelCone, QelConeKvo)

// --- Set-up

namespace {

void CheckStartRadius(double radius) {
  QelCheckNumber(radius, "Start Radius");
  // A radius of 0 passes: the cone then starts at its apex. OffsetProfile uses this check too.
  if (radius < 0)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Start Radius", 0.0)
        .Explain("Start Radius: ", radius, ", must not be below 0")
        .Throw("QelConeKvo", __LINE__);
}

}  // namespace

void QelConeKvo::Set(const QelMathAxis& axis, double startRadius, double coneAngle, double startAngle,
                     double endAngle, double startRule, double endRule) {
  QelCheckAxis(axis);
  QelCheckNumber(coneAngle, "Cone Angle");
  QelCheckNumber(startRule, "Start Rule Length");
  QelCheckNumber(endRule, "End Rule Length");
  const QelTolerance& tolerance = GetToleranceObject();
  CheckOrder("Start Angle", startAngle, "End Angle", endAngle);
  CheckStartRadius(startRadius);
  const QelAngleSinCos slope(coneAngle);
  // An angle of 45 given in degrees has sine 0.85 and cosine 0.53 when read as radians, so the
  // sine test alone would let it pass. That test in turn keeps later divisions by sine and cosine
  // away from 0.
  const bool isWithinQuarter = coneAngle > 0 && coneAngle < QelPIBY2;  // degrees can have such a sine too
  if (!isWithinQuarter || !(std::min(slope.cosine, slope.sine) >= tolerance.GetAngular()))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Cone Angle")
        .SetParameters(2, 0.0, QelPIBY2)
        .Explain("Cone Angle: ", coneAngle, ", must lie between 0 and ", QelPIBY2)
        .Throw("QelConeKvo", __LINE__);
  const Frame frame = MakeFrame(axis);
  CheckPoint(frame.origin, QelThrowError);
  const double scaleU = 1e5 * tolerance.GetLengthResolution();
  QelCheckNumber(scaleU * startAngle, "Start Angle");

  // Radius and angle have to be stored before PlaceAtApex, which finds the apex from them.
  _radius = startRadius;
  SetConeAngle(coneAngle);
  // The lengths are sorted first, so that the lower one meets the apex. The ruled length is tested
  // afterwards, because moving the start onto the apex shortens it.
  if (startRule > endRule) std::swap(startRule, endRule);
  startRule = PlaceAtApex(startRule);
  if (!(endRule - startRule >= tolerance.GetRelative()))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Ruled Length", GetResolution(QelResolutionLength))
        .Explain("Ruled Length: ", endRule - startRule, ", must be above 0")
        .Throw("QelConeKvo", __LINE__);
  SetFrame(frame);
  // With scale 1 and offset 0 a rule length is its own v, so the lengths can go straight into the
  // limits below.
  _scaleV = 1;
  _vAtLenZero = 0;
  // At most one turn is kept: angles from 1 to 9 become 1 to 7.28.
  endAngle = std::min(endAngle, startAngle + Qel2PI);
  QelParamTurn angles;
  angles.PlaceAround(startAngle, endAngle, tolerance);
  // The turn must be in place before the limits are stored, since they are converted by it.
  SetRecordedTurn(scaleU, angles.GetLow());
  StoreRecordedLimits(GetTurn().GetParam(startAngle), startRule, GetTurn().GetParam(endAngle), endRule);
  DefinitionHasChanged();
}

// The angle is set through here, so that the stored sine and cosine keep in step with it.
void QelConeKvo::SetConeAngle(double angle) {
  _angle = angle;
  _slope = QelAngleSinCos(angle);
}

// The low parameter takes the way through the angle and back, so that it equals the one a reader
// gets from the recorded angle.
void QelConeKvo::SetRecordedTurn(double scale, double lowAngle) {
  const QelParamTurn turn(scale);
  SetTurn(QelParamTurn(scale, 1, turn.GetParam(turn.GetAngle(turn.GetParam(lowAngle)))));
}

// Radius 10 and cosine 0.5 put the apex at -20. With a length resolution of 0.001 a start at
// -20.0005 becomes -20, and one at -21 is refused. For long rules the relative bound takes over,
// as rounding grows with the length.
double QelConeKvo::PlaceAtApex(double startRule) const {
  const double apex = GetApexRuleLength();
  if (startRule >= apex) return startRule;
  const QelTolerance& tolerance = GetToleranceObject();
  const double beyond = apex - startRule;
  if (beyond >=
      std::max(tolerance.GetLengthResolution(), 0.5 * std::abs(startRule + apex) * tolerance.GetNumerical()))
    QelGeoObInError(0, "GeoObInConeSelfIntersecting_ERR_1100")
        .Explain("Start Rule Length: ", startRule, ", must not lie beyond the apex at ", apex)
        .Throw("QelConeKvo", __LINE__);
  return apex;
}

// Lengths are not stored but derived from the v limits, so they depend on the scale and offset in
// force.
double QelConeKvo::GetStartRuleLength() const {
  return GetRuleLength(GetStoredLimits().GetRangeV().GetLow());
}

double QelConeKvo::GetEndRuleLength() const { return GetRuleLength(GetStoredLimits().GetRangeV().GetHigh()); }

// Radius 10 at 45 degrees gives a rule length of -14.14, times the sine -10: the apex lies 10
// below the origin.
QelMathPoint QelConeKvo::GetApex() const {
  return GetOrigin() + GetApexRuleLength() * _slope.sine * GetFrame().z;
}

void QelConeKvo::SetUScale(double scale) {
  if (!(scale > GetResolution(QelResolutionLength) && std::isfinite(scale))) return qelkvoerror();
  SetScales(scale, _scaleV, _vAtLenZero);
}

void QelConeKvo::SetVScale(double scale) {
  if (!(scale > GetResolution(QelResolutionLength) && std::isfinite(scale))) return qelkvoerror();
  SetScales(GetUScale(), scale, _vAtLenZero);
}

void QelConeKvo::SetVAtLenZero(double v) {
  QelCheckNumber(v, "V Parameter");
  SetScales(GetUScale(), _scaleV, v);
}

void QelConeKvo::SetScales(double scaleU, double scaleV, double vAtLenZero) {
  // Angles and lengths are read with the old scales, before these change, and are turned into the
  // new parameters below. A rule from 0 to 10 gets v from 5 to 25 with scale 2 and offset 5.
  const double startAngle = GetStartAngle(), endAngle = GetEndAngle();
  const double startRule = GetStartRuleLength(), endRule = GetEndRuleLength();
  const double lowAngle = GetTurn().GetAngle(GetTurn().GetLow());
  // A finite scale can still overflow on a long rule. The test is written out because GetV would
  // use the old scale, and it comes before any change, so a refusal leaves the cone as it was.
  const bool isFinite =
      std::isfinite(startRule * scaleV + vAtLenZero) && std::isfinite(endRule * scaleV + vAtLenZero);
  if (!(isFinite && QelParamTurn(scaleU, 1, scaleU * lowAngle).IsValid())) return qelkvoerror();
  SetRecordedTurn(scaleU, lowAngle);
  _scaleV = scaleV;
  _vAtLenZero = vAtLenZero;
  // GetV already works with the new scale and offset here, so the assignments must stay above.
  StoreRecordedLimits(GetTurn().GetParam(startAngle), GetV(startRule), GetTurn().GetParam(endAngle),
                      GetV(endRule));
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelConeKvo::SetLimits(const QelSurLimits& limits) {
  QelCheckLimits(limits);
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  const QelSurLimits greatest = GetMaxLimits();
  const double margin = GetToleranceObject().Margin(GetTurn().GetLow(), GetTurn().GetHigh());
  if (endU < startU - margin || endV < startV - margin || !greatest.IsContaining(limits, margin))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "MaxLimits")
        .SetParameters(2, 0.0, 0.0)
        .Explain("MaxLimits: u from ", startU, " to ", endU, " and v from ", startV, " to ", endV,
                 " must be in order and lie within them")
        .Throw("QelConeKvo", __LINE__);
  // The margin lets limits reach a little past the apex, where the radius would be negative, so
  // both v values are raised to it.
  const double apex = greatest.GetRangeV().GetLow();
  QelRevolvedSurfaceKvo::SetLimits(
      QelSurLimits(startU, std::max(startV, apex), endU, std::max(endV, apex), GetParamReference()));
}

void QelConeKvo::GetMappingV(QelMathTransformation1D& map) const {
  // The inverse of GetV: with scale 2 and offset 5, v = 25 gives 12.5 - 2.5 = 10.
  map.SetCoef(1 / _scaleV, -_vAtLenZero / _scaleV);
}

QelMathInterval QelConeKvo::GetProfileRange() const {
  // The height of the model's origin along the axis, turned into a rule length, places the room.
  // Below, the apex cuts it off.
  const double nearest = (QelMathO - GetOrigin()) * GetFrame().z * _slope.sine;
  const QelMathInterval room = QelModelRoom(nearest, GetInfinite());
  return {GetV(std::max(room.GetLow(), GetApexRuleLength())), GetV(room.GetHigh())};
}

// What lies below the apex has no place on the cone.
QelRevolvedSurfaceKvo::Foot QelConeKvo::FindFoot(double radius, double height, double) const {
  const double apex = GetApexRuleLength();
  if (height < apex * _slope.sine - GetToleranceObject().GetLengthResolution()) return {-QelMathInfinite};
  // Projects the point at a right angle onto the rule. With start radius 10 at 45 degrees, radius
  // 12 and height 2 give the length 2.83, where the cone has radius 12 again.
  return {GetV((radius - _radius) * _slope.cosine + height * _slope.sine)};
}

// Rounding twice can end at another number than rounding once, and beyond the apex.
double QelConeKvo::GetRecordedV(double v) const {
  const auto record = [this](double value) {
    return GetV(std::max(GetRuleLength(value), GetApexRuleLength()));
  };
  // Repeats the way to the rule length and back until v no longer changes, so that recording it
  // again yields the same number. After eight more rounds the last value is taken as it is.
  double recorded = record(v);
  for (int k = 0; k < 8 && recorded != v; ++k) {
    v = recorded;
    recorded = record(v);
  }
  return recorded;
}

// --- Evaluation

void QelConeKvo::EvalProfile(double v, int order, double* radius, double* height) const {
  // The speed is the rule length per unit of v: scale 2 and cosine 0.5 let the radius grow by 0.25
  // per unit.
  const double speed = 1 / _scaleV, length = speed * (v - _vAtLenZero);
  EvalLine(_radius + length * _slope.cosine, speed * _slope.cosine, order, radius);
  EvalLine(length * _slope.sine, speed * _slope.sine, order, height);
}

QelSurfaceEquation QelConeKvo::CreateLocalEquation(int, int) const {
  const Frame& frame = GetFrame();
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    // The two radial parts of a coordinate merge into one wave: x cos a + y sin a = across * cos(a
    // - phase). For x = 0.6 and y = 0.8, across is 1 and the phase 0.927.
    double across = std::hypot(frame.x[k], frame.y[k]);
    // A coordinate along the axis has no wave, and rounding in the frame would give it an
    // arbitrary phase.
    if (across < GetToleranceObject().GetNumerical()) across = 0;
    const double growth = across * _slope.cosine / _scaleV, slope = frame.z[k] * _slope.sine / _scaleV;
    equation[k] = std::make_unique<QelConeEquation>(
        QelConeEquation::Numbers{.frequency = GetTurn().GetAngularSpeed(),
                                 .phase = across == 0 ? 0 : std::atan2(frame.y[k], frame.x[k]),
                                 .growth = growth,
                                 .amplitude = across * _radius - growth * _vAtLenZero,
                                 .slope = slope,
                                 .constant = frame.origin[k] - slope * _vAtLenZero},
        &GetToleranceObject());
  }
  return equation;
}

std::unique_ptr<QelMathFunctionRN> QelConeKvo::CreateImplicitEquation() const {
  return std::make_unique<QelConeImplicitEquation>(GetOrigin(), GetFrame().z, _radius, _slope.cosine,
                                                   _slope.sine, GetToleranceObject());
}

// --- Boxes

QelMathInterval QelConeKvo::GetProfileExtent(const QelMathInterval& v, double a, double c) const {
  // The range of a * radius + c * height. Both are linear in the rule length, which is gathered
  // into one factor so that it enters once and the range does not widen.
  const QelMathInterval lengths(GetRuleLength(v.GetLow()), GetRuleLength(v.GetHigh()));
  return lengths * (a * _slope.cosine + c * _slope.sine) + a * _radius;
}

// The normals sin c * E(a) - cos c * Z lie on a circle around -Z. An arc of less than half of it fits into a
// narrower cone, through both of its ends and its middle.
void QelConeKvo::GetDirBox(QelMathDirBox& box) const {
  const Frame& frame = GetFrame();
  const double hand = frame.IsLeftHanded() ? -1 : 1;
  const double half = 0.5 * (GetEndAngle() - GetStartAngle());
  // The cone around the whole circle is the fallback, valid for any arc; it is replaced only by a
  // narrower one.
  box.Set(-hand * frame.z, _angle);
  if (half > QelPIBY2 - GetToleranceObject().GetAngular()) return;
  // The axis aims at the middle of the chord between the end normals, which makes the ends the
  // farthest of the arc. For c = pi / 4 and half = pi / 3 the tilt is 0.464 and the cosine 0.79,
  // an opening of 0.66 instead of 0.785.
  const QelAngleSinCos tilt(std::atan2(_slope.sine * std::cos(half), _slope.cosine));
  const double cosine = _slope.sine * tilt.sine * std::cos(half) + _slope.cosine * tilt.cosine;
  if (cosine > _slope.cosine)
    box.Set(hand * (tilt.sine * frame.GetRadial(GetStartAngle() + half) - tilt.cosine * frame.z),
            std::acos(std::min(cosine, 1.0)));
}

// --- Copies and motions

void QelConeKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelRevolvedSurfaceKvo::CopyDefinition(source, manager);
  // The cast relies on the source being a cone as well.
  const auto& cone = static_cast<const QelConeKvo&>(source);
  _radius = cone._radius;
  SetConeAngle(cone._angle);
  _scaleV = cone._scaleV;
  _vAtLenZero = cone._vAtLenZero;
}

void QelConeKvo::ScaleProfile(const QelScaledParams& params) {
  // A copy, because SetRecordedTurn replaces the turn while its old length and low angle are still
  // needed. The cone angle does not change under scaling, so the apex length follows from the new
  // radius.
  const QelParamTurn turn = GetTurn();
  SetRecordedTurn(turn.GetLength() * params.GetParamFactor(), turn.GetAngle(turn.GetLow()));
  _radius *= params.GetRatio();
  _scaleV /= params.GetUnitFactor();
  _vAtLenZero *= params.GetParamFactor();
}

bool QelConeKvo::MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                            double& factor, double& offset) const {
  const auto& cone = static_cast<const QelConeKvo&>(other);
  const QelTolerance& tolerance = GetToleranceObject();
  if (sense < 0 || !(std::abs(cone._angle - _angle) < (std::abs(_angle) + 1) * tolerance.GetRelative()))
    return false;
  // Rounding moves the apex the farther, the flatter or steeper the cone.
  const double height = ratio * GetApexRuleLength() * _slope.sine + shift;
  const QelMathPoint apex = cone.GetApex(), moved = cone.GetOrigin() + height * cone.GetFrame().z;
  // The blur is 2 up to 45 degrees and grows for steeper cones: a cotangent of 0.1 gives 10.1. It
  // enters squared, like the distances.
  const double steepness = std::min(1.0, _slope.cosine / _slope.sine);
  const double blur = steepness + 1 / steepness;
  const double size =
      tolerance.GetSquareScale() + apex.SquareDistanceTo(QelMathO) + moved.SquareDistanceTo(QelMathO);
  if (!(apex.SquareDistanceTo(moved) <= blur * blur * size * tolerance.GetSquareRelative())) return false;
  factor = ratio * cone._scaleV / _scaleV;
  // The foot of this cone's start circle. On a flat cone the shift alone would take it far along the rules.
  const double rule = (ratio * _radius - cone._radius) * cone._slope.cosine + shift * cone._slope.sine;
  // The map is v' = factor * v + offset and takes length 0 of this cone to the length rule of the
  // other. With factor 1, own offset 5, other offset 0 and rule 3 it is -2, so v = 5 goes to 3.
  offset = cone.GetV(rule) - factor * _vAtLenZero;
  return true;
}

QelSurface* QelConeKvo::OffsetProfile(QelGeoFactoryProtected& target, double distance,
                                      const QelSurLimits& limits, QelMathTransformation2D*&) const {
  const QelMathInterval range = GetProfileRange(), v = limits.GetRangeV();
  const double endV = std::min(v.GetHigh(), range.GetHigh());
  double start = GetRuleLength(std::max(v.GetLow(), range.GetLow()));

  // The normal is sin c * E - cos c * Z.
  double radius = _radius + start * _slope.cosine + distance * _slope.sine;
  const double margin = (GetToleranceObject().GetScale() + GetTurn().GetPeriod() + range.GetLength()) *
                        GetToleranceObject().GetRelative();
  // A radius of -0.001 with cosine 0.5 moves the start up by 0.002, to where the offset rule meets
  // the axis. A radius further below 0 is refused by CheckStartRadius.
  if (radius < 0 && radius > -margin) {  // just beyond the apex: from there
    start -= radius / _slope.cosine;
    radius = 0;
  }
  CheckStartRadius(radius);
  return target.Create<QelConeKvo>([&](QelConeKvo& cone) {
    Frame frame = GetFrame();
    // The new origin is the centre of the offset start circle, where the new rule length is 0.
    // Giving that length the old v of the start keeps all parameters, so the map is left
    // untouched.
    frame.origin = frame.origin + (start * _slope.sine - distance * _slope.cosine) * frame.z;
    cone.SetFrame(frame);
    cone.SetTurn(GetTurn());
    cone._radius = radius;
    cone.SetConeAngle(_angle);
    cone._scaleV = _scaleV;
    cone._vAtLenZero = GetV(start);
    // The start may have moved past the end, so the end is raised to it.
    cone.StoreRecordedLimits(GetTurn().GetLow(), GetV(start), GetTurn().GetHigh(),
                             std::max(endV, GetV(start)));
  });
}

// --- Comparison and dump

bool QelConeKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                   QelCompareResult& result) const {
  const auto& cone = static_cast<const QelConeKvo&>(other);
  const double tolerance = context.GetTolerance();
  // Stops at the first difference; the inherited part comes last.
  return SameData(_scaleV, cone._scaleV, tolerance, result) &&
         SameData(_vAtLenZero, cone._vAtLenZero, tolerance, result) &&
         SameData(_radius, cone._radius, tolerance, result) &&
         SameData(_angle, cone._angle, tolerance, result) &&
         QelRevolvedSurfaceKvo::CompareDefinition(other, context, result);
}

void QelConeKvo::Dump(QelKvoOutput& output) const {
  const Frame& frame = GetFrame();
  const QelParamTurn& turn = GetTurn();
  output << " Dump Cone values :\n"
         << " ______________________\n"
         << " Reference point on axis is " << frame.origin << "\n";
  // Such texts are compared, and angles differ in their last digits.
  const int digits = output.precision();
  // With 12 digits 0.1 + 0.2 reads 0.3, and not 0.30000000000000004.
  if (output.IsDedicatedToPersistentData()) output.precision(12);
  output << " ex Direction is" << frame.x << "\n"
         << " ey Direction is" << frame.y << "\n"
         << " ez (axis) Direction is" << frame.z << "\n"
         << " Exterior Cone Angle is " << _angle << "\n"
         << " Radius at reference point is " << _radius << "\n"
         << " Angles run from " << GetStartAngle() << " to " << GetEndAngle() << "\n"
         << " Rule length runs from " << GetStartRuleLength() << " to " << GetEndRuleLength() << "\n"
         << " Internal scaling: \n"
         << "    U = " << GetUScale() << "* Angle\n"
         << "    V = " << _scaleV << "* RuleLength + " << _vAtLenZero << "\n"
         << " MaxLimits of Angle = [ " << turn.GetAngle(turn.GetLow()) << " , "
         << turn.GetAngle(turn.GetHigh()) << " ]\n";
  // The output belongs to the caller, who gets the former precision back.
  output.precision(digits);
}
