/*
 * Holds a cylinder as a frame, a turn in u (radius, unit, low end) and a unit along the axis, and
 * derives from them its evaluation, equations, boxes, copies, motions and offsets. Limits are
 * stored as parameters, so lengths along the axis are divided by _unitV on the way in and
 * multiplied by it on the way out. New angles or u limits from a caller go through StoreLimitsU,
 * which keeps them within one turn and the turn around them. The profile methods supply the radius
 * and height that the revolved base class works with.
 */
#include "library/SurfaceKvo.m/Elementary/QelCylinderKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderImplicitEquation.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelModelRoom.h"

QEL_KVO_CLASS_ENTRY(QelCylinder, QelCylinderKvo)

// --- Set-up

void QelCylinderKvo::Set(const QelMathAxis& axis, double radius, double axisStart, double axisEnd,
                         double startAngle, double endAngle) {
  QelCheckAxis(axis);
  QelCheckPositive(radius, "Radius");
  QelParamTurn turn(radius);
  QelCheckTurn(turn, "Radius", radius);
  CheckOrder("Axis Start", axisStart, "Axis End", axisEnd);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  Frame frame = MakeFrame(axis);
  CheckPoint(frame.origin, QelThrowError);
  // A left-handed axis becomes a right-handed frame by replacing z, which turns heights round:
  // axis limits 2 and 5 are then stored as -5 and -2.
  const bool isReversed = frame.IsLeftHanded();
  frame.z = frame.x ^ frame.y;
  SetFrame(frame);
  _unitV = 1;
  // The zeros for u are placeholders. StoreLimitsU reads the v limits back from the store, so they
  // have to be there first.
  StoreLimits(0, isReversed ? -axisEnd : axisStart, 0, isReversed ? -axisStart : axisEnd);
  StoreLimitsU(turn, radius * startAngle, radius * endAngle);
  // StoreLimitsU works on its own copy of the turn, so the turn is placed here again, around the
  // limits as stored, which may have become a whole turn.
  const QelMathInterval u = GetStoredLimits().GetRangeU();
  turn.PlaceAround(u.GetLow(), u.GetHigh(), GetToleranceObject());
  SetTurn(turn);
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());  // and again once the factory has it
}

// The stored limits in u need no change, because WithLength keeps the angle that a given u stands
// for.
void QelCylinderKvo::SetRadius(double radius) {
  QelCheckPositive(radius, "Radius");
  const QelParamTurn turn = GetTurn().WithLength(radius);
  QelCheckTurn(turn, "Radius", radius);
  SetTurn(turn);
  DefinitionHasChanged();
}

// A stored v of 3 with _unitV = 2 is a length of 6.
double QelCylinderKvo::GetAxisStart() const { return _unitV * GetStoredLimits().GetRangeV().GetLow(); }

double QelCylinderKvo::GetAxisEnd() const { return _unitV * GetStoredLimits().GetRangeV().GetHigh(); }

void QelCylinderKvo::SetAxisLimits(double start, double end) {
  CheckOrder("Axis Start", start, "Axis End", end);
  const QelMathInterval u = GetStoredLimits().GetRangeU();
  // StoreLimits takes all four ends at once, so the u limits are written back as they were.
  StoreLimits(u.GetLow(), start / _unitV, u.GetHigh(), end / _unitV);
  IsTrimmed(1);
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());
}

// A start above the end is not refused here: StoreLimitsU makes a whole turn of it.
void QelCylinderKvo::SetAngleLimits(double start, double end) {
  QelCheckNumber(start, "Start Angle");
  QelCheckNumber(end, "End Angle");
  StoreLimitsU(GetTurn(), GetTurn().GetParam(start), GetTurn().GetParam(end));
  IsTrimmed(1);
}

void QelCylinderKvo::SetUParametrization(double unitU, double minParam, double start, double end) {
  QelCheckPositive(unitU, "U Unit");
  QelCheckNumber(minParam, "Min Param");
  QelCheckNumber(start, "Start");
  QelCheckNumber(end, "End");
  // Only the radius comes from the old turn. minParam holds as long as start and end fit in the
  // turn that begins there; otherwise StoreLimitsU moves the turn.
  const QelParamTurn turn(GetRadius(), unitU, minParam);
  QelCheckTurn(turn, "U Unit", unitU);
  StoreLimitsU(turn, start, end);
  DefinitionHasChanged();
}

void QelCylinderKvo::StoreLimitsU(QelParamTurn turn, double start, double end) {
  // With a period of 6.28, limits 3 and 1 become 3 and 9.28, and limits 0 and 7 become 0 and 6.28.
  // Equal limits stay as they are.
  if (start > end || end - start > turn.GetPeriod()) end = start + turn.GetPeriod();
  const double margin = GetToleranceObject().Margin(turn.GetLow(), turn.GetHigh());
  // Limits that pass the ends of the turn by no more than the margin leave the turn where it is,
  // so rounding alone cannot move it.
  if (!(start >= turn.GetLow() - margin && end <= turn.GetHigh() + margin))
    turn.PlaceAround(start, end, GetToleranceObject());
  QelCheckTurn(turn, "Start", start);
  const QelMathInterval v = GetStoredLimits().GetRangeV();
  StoreLimits(start, v.GetLow(), end, v.GetHigh());
  SetTurn(turn);
}

// --- Limits and parameters

void QelCylinderKvo::GetMappingV(QelMathTransformation1D& map) const { map.SetCoef(_unitV, 0); }

// Both arguments are lengths made into parameters: the height of the origin of space as seen from
// the centre, and the infinite length. The room thus depends on where the centre lies along the
// axis.
QelMathInterval QelCylinderKvo::GetProfileRange() const {
  return QelModelRoom((QelMathO - GetFrame().origin) * GetFrame().z / _unitV, GetInfinite() / _unitV);
}

// On a profile parallel to the axis, v follows from the height alone; the radius and the nearby v
// make no difference.
QelRevolvedSurfaceKvo::Foot QelCylinderKvo::FindFoot(double, double height, double) const {
  return {height / _unitV};
}

// --- Evaluation

void QelCylinderKvo::EvalProfile(double v, int order, double* radius, double* height) const {
  // The radius is constant, hence the slope 0; the height grows by _unitV for each unit of v.
  EvalLine(GetRadius(), 0, order, radius);
  EvalLine(_unitV * v, _unitV, order, height);
}

QelSurfaceEquation QelCylinderKvo::CreateLocalEquation(int, int) const {
  const Frame& frame = GetFrame();
  const double radius = GetRadius();
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    // Coordinate k is radius * x[k] * cos + radius * y[k] * sin + origin[k] + _unitV * z[k] * v.
    // The equation keeps the pointer to the tolerance object, not a copy, so that object must
    // outlive it.
    equation[k] = std::make_unique<QelCylinderEquation>(radius * frame.x[k], radius * frame.y[k],
                                                        frame.origin[k], GetTurn().GetAngularSpeed(),
                                                        _unitV * frame.z[k], &GetToleranceObject());
  }
  return equation;
}

std::unique_ptr<QelMathFunctionRN> QelCylinderKvo::CreateImplicitEquation() const {
  return std::make_unique<QelCylinderImplicitEquation>(GetOrigin(), GetFrame().z, GetRadius());
}

// --- Boxes

QelMathInterval QelCylinderKvo::GetProfileExtent(const QelMathInterval& v, double a, double c) const {
  // The range of a * radius + c * height. With v used once, interval arithmetic adds no width of
  // its own.
  return v * (_unitV * c) + a * GetRadius();
}

void QelCylinderKvo::GetDirBox(QelMathDirBox& box) const {
  // Normals run along the radial directions, so the middle of the arc is the centre of the box: an
  // arc from 0 to 90 degrees gives direction 45 and half angle 45. The cap at pi covers a whole
  // turn that rounding made slightly longer.
  const double halfAngle = 0.5 * (GetEndAngle() - GetStartAngle());
  box.Set(GetFrame().GetRadial(GetStartAngle() + halfAngle), std::min(halfAngle, QelPI));
}

// --- Copies and motions

void QelCylinderKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelRevolvedSurfaceKvo::CopyDefinition(source, manager);
  // _unitV lives in this class, so it is copied here beside what the base class copies. The cast
  // needs source to be a cylinder.
  _unitV = static_cast<const QelCylinderKvo&>(source)._unitV;
}

void QelCylinderKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  // Taken before the base class moves the definition, because scaling the profile changes _unitV.
  // It is the old reach counted in the new parameters, to be compared with the new reach below.
  const double oldReach = QelScaledParams(manager).GetParamFactor() * GetInfinite() / _unitV;
  QelRevolvedSurfaceKvo::MoveDefinition(motion, manager);
  auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  QelKeepEndless(startV, endV, oldReach, GetInfinite() / _unitV);
  StoreLimits(startU, startV, endU, endV);
}

// An angle is u * unit / radius. With ratio 2 and unit factor 2, radius 10 and unit 1 become 20
// and 2, and u = 10 is 1 radian before and after. With a parameter factor of 2 instead, u = 20
// takes its place.
void QelCylinderKvo::ScaleProfile(const QelScaledParams& params) {
  const QelParamTurn& turn = GetTurn();
  SetTurn(QelParamTurn(turn.GetLength() * params.GetRatio(), turn.GetUnit() * params.GetUnitFactor(),
                       turn.GetLow() * params.GetParamFactor()));
  _unitV *= params.GetUnitFactor();
}

bool QelCylinderKvo::MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                                double& factor, double& offset) const {
  const auto& cylinder = static_cast<const QelCylinderKvo&>(other);
  const double radius = ratio * GetRadius();
  if (!(std::abs(radius - cylinder.GetRadius()) <= GetToleranceObject().Margin(radius, cylinder.GetRadius())))
    return false;
  // With ratio 1, sense -1, shift 6 and units 1 here and 2 there, v = 4 comes to height -4 + 6 =
  // 2, which is v = 1 on the other cylinder: -0.5 * 4 + 3.
  factor = sense * ratio * _unitV / cylinder._unitV;
  offset = shift / cylinder._unitV;
  return true;
}

QelKvoAttrReframeDesignLimits* QelCylinderKvo::ReframeDesignLimits(const double&,
                                                                   const QelCloneManager* manager) {
  const double infinite = GetInfinite(), reach = infinite / _unitV;
  auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  Frame frame = GetFrame();
  const double height = (frame.origin - QelMathO) * frame.z, shift = height / _unitV;
  // The centre moves only under a manager, and only if both the middle of the limits and the foot
  // of the origin of space are at least one reach away from it.
  if (!manager || std::abs(0.5 * (startV + endV)) < reach || std::abs(shift) < reach) return nullptr;
  auto* const map = new QelMathTransformation2D;
  // Heights will be counted from the new centre, so v grows by shift while u stays. With reach
  // 1000, unit 1 and a centre at height 5000, limits -5010 and -4990 become -10 and 10.
  map->SetCoef(1, 0, 0, 1, 0, shift);
  QelKvoAttrReframeDesignLimits* const link =
      QelKvoAttrReframeDesignLimits::CreateReframeLink(this, map, nullptr);
  frame.origin = frame.origin - height * frame.z;
  SetFrame(frame);
  // No farther than the infinite box around the origin of space.
  const auto cut = [&](double v) {
    // Coordinate k of the axis at v is origin[k] + _unitV * z[k] * v, held here between -infinite
    // and infinite. With z = (0, 0, 1), centre 0, unit 2 and infinite 1000, v = 800 is cut to 500.
    // Components near 0 are skipped because z[k] is a divisor. The frame is captured by reference
    // and already has its new origin.
    for (int k = 0; k < 3; ++k) {
      if (std::abs(frame.z[k]) <= GetToleranceObject().GetRelative()) continue;
      v = std::clamp(frame.z[k] * v, (-infinite - frame.origin[k]) / _unitV,
                     (infinite - frame.origin[k]) / _unitV) /
          frame.z[k];
    }
    return v;
  };
  StoreLimits(startU, cut(startV + shift), endU, cut(endV + shift));
  return link;
}

QelSurface* QelCylinderKvo::OffsetProfile(QelGeoFactoryProtected& target, double distance,
                                          const QelSurLimits& limits, QelMathTransformation2D*& map) const {
  // An inward distance as large as the radius leaves nothing to build: radius 10 and distance -10
  // give 0, which the check is there to catch.
  const double radius = GetRadius() + distance;
  QelCheckPositive(radius, "Radius");
  const bool keepsLengths = QelKvoSwitches::Get().QelCylinderKvo_NonIsoparametricOffset;
  const double factor = keepsLengths ? radius / GetRadius() : 1;
  QelSurface* const result = target.Create<QelCylinderKvo>([&](QelCylinderKvo& cylinder) {
    QelParamTurn turn = GetTurn();
    turn.SetLength(radius);
    // With the switch on, the unit stays and u grows with the radius: from radius 10 to 15 at unit
    // 1, u = 10 becomes 15, still 1 radian. The map filled in below tells the caller of this
    // factor.
    if (keepsLengths) turn = QelParamTurn(radius, GetTurn().GetUnit(), factor * turn.GetLow());
    const QelMathInterval v = limits.GetRangeV();
    cylinder.SetFrame(GetFrame());
    cylinder.SetTurn(turn);
    cylinder._unitV = _unitV;
    // The u limits asked for are not used. v limits in the wrong order give an empty range at
    // their start.
    cylinder.StoreLimits(turn.GetLow(), v.GetLow(), turn.GetHigh(), std::max(v.GetLow(), v.GetHigh()));
  });
  if (result && keepsLengths) {
    map = new QelMathTransformation2D;
    map->SetCoef(factor, 0, 0, 1, 0, 0);
  }
  return result;
}

// --- Comparison and dump

bool QelCylinderKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                       QelCompareResult& result) const {
  const auto& cylinder = static_cast<const QelCylinderKvo&>(other);
  const double tolerance = context.GetTolerance();
  // The low end of the turn counts only if the context asks for it; otherwise cylinders that
  // differ just in where their turn begins compare as equal.
  return SameData(_unitV, cylinder._unitV, tolerance, result) &&
         QelRevolvedSurfaceKvo::CompareDefinition(other, context, result) &&
         (!context.GetCheckCircleMaxLimits() ||
          SameData(GetTurn().GetLow(), cylinder.GetTurn().GetLow(), tolerance, result));
}

void QelCylinderKvo::Dump(QelKvoOutput& output) const {
  const Frame& frame = GetFrame();
  // Limits are written as parameters, so an AxisStart of 3 with unit V 2 is a height of 6.
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  output << " Dump Cylinder values :\n"
         << " ______________________\n"
         << " Center is " << frame.origin << "\n"
         << " U Direction is" << frame.x << "\n"
         << " V Direction is" << frame.y << "\n"
         << " [UxV Direction is" << frame.z << "]\n"
         << " Parametrization Unit U is " << GetTurn().GetUnit() << "\n"
         << " Parametrization Unit V is " << _unitV << "\n"
         << " Radius is " << GetRadius() << "\n"
         << " BaseStart is " << startU << "  BaseEnd is " << endU << "\n"
         << " AxisStart is " << startV << "  AxisEnd is " << endV << "\n";
}
