/*
 * Implements a torus as a tube section turned around the axis of its frame. Creation, offsetting
 * and changes of parameters keep angles as the reference: a v is the minor angle less the angle
 * shift, times the scale, and the recorded limits are derived from the angles. Define checks and
 * places everything before it stores anything. When the minor radius exceeds the major one, the
 * tube crosses the axis, and the torus is then confined to either the outer or the inner part of
 * the section; parameter search, mapping and offsetting all depend on which one it is.
 */
#include "library/SurfaceKvo.m/Elementary/QelTorusKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusImplicitEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusSection.h"
#include "platform/mathematics/QelKvoComputeAngle.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoCleaner.h"

QEL_KVO_CLASS_ENTRY(QelTorus, QelTorusKvo)

// --- Set-up

namespace {

constexpr const char* kFile = "QelTorusKvo";

// The error carries the resolution, the least radius that makes sense in the model.
void CheckRadius(double radius, const char* name, double least, double resolution) {
  QelCheckNumber(radius, name);
  // Written as a negation so that a value that is not a number is refused too.
  if (!(radius > least))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, name, resolution)
        .Explain(name, ": ", radius, ", must be above ", least)
        .Throw(kFile, __LINE__);
}

// Never returns, which is why PlaceMinorAngles can end with this call and no return value.
[[noreturn]] void RefuseSelfIntersection(double major, double minor, double start, double end) {
  QelGeoObInError(0, "GeoObInTorusSelfIntersecting_ERR_1150")
      .Explain("With the radii ", major, " and ", minor, " the tube crosses the axis between the angles ",
               start, " and ", end)
      .Throw(kFile, __LINE__);
}

}  // namespace

void QelTorusKvo::Set(const QelMathAxis& axis, double majorRadius, double majorStart, double majorEnd,
                      double minorRadius, double minorStart, double minorEnd) {
  QelCheckAxis(axis);
  QelCheckNumber(majorStart, "Major Start Angle");
  QelCheckNumber(majorEnd, "Major End Angle");
  QelCheckNumber(minorStart, "Minor Start Angle");
  QelCheckNumber(minorEnd, "Minor End Angle");
  const Frame frame = MakeFrame(axis);
  CheckPoint(frame.origin, QelThrowError);
  // The radii are passed again as scales, so on a new torus u is a length along the circle of the
  // tube's centre and v a length along the section.
  Define(frame, majorRadius, {majorStart, majorEnd}, minorRadius, {minorStart, minorEnd}, majorRadius,
         minorRadius);
}

// Scales of about the radii are those of a new torus.
void QelTorusKvo::Define(const Frame& frame, double majorRadius, const QelMathInterval& major,
                         double minorRadius, const QelMathInterval& minor, double scaleU, double scaleV) {
  const QelTolerance& tolerance = GetToleranceObject();
  const double resolution = GetResolution(QelResolutionLength);
  CheckRadius(majorRadius, "Major Radius", tolerance.GetRelative(), resolution);
  CheckRadius(minorRadius, "Minor Radius", tolerance.GetRelative(), resolution);
  // A tube that touches the axis up to rounding touches it.
  if (std::abs(majorRadius - minorRadius) < tolerance.Margin(majorRadius, 0)) minorRadius = majorRadius;
  const Angles majorAngles = PlaceMajorAngles(major.GetLow(), major.GetHigh());
  // Needs the minor radius as adjusted above: once it equals the major one, the tube no longer
  // counts as crossing the axis and its angles may cover a whole turn.
  const Angles minorAngles = PlaceMinorAngles(majorRadius, minorRadius, minor.GetLow(), minor.GetHigh());
  QelCheckTurn(QelParamTurn(scaleU, 1, scaleU * majorAngles.greatest.GetLow()), "Major Radius", majorRadius);
  QelCheckTurn(QelParamTurn(scaleV, 1, scaleV * minorAngles.shift), "Minor Radius", minorRadius);

  // The checks above work on local values only, so a refusal there leaves the torus as it was.
  SetFrame(frame);
  _majorRadius = majorRadius;
  _minorRadius = minorRadius;
  _greatestMajor = majorAngles.greatest;
  _greatestMinor = minorAngles.greatest;
  _angleShift = minorAngles.shift;
  // The order matters: StoreScales reads the greatest major angles, and StoreAngles needs the new
  // turns and the angle shift to make parameters from angles.
  StoreScales(scaleU, scaleV);
  StoreAngles(majorAngles.current, minorAngles.current);
  DefinitionHasChanged();
}

QelTorusKvo::Angles QelTorusKvo::PlaceMajorAngles(double start, double end) const {
  const QelTolerance& tolerance = GetToleranceObject();
  CheckOrder("Start Angle", start, "End Angle", end);
  if (end - start > Qel2PI + tolerance.GetAngular())
    QelGeometricObjectsInputError(QelErrorMoreThanTurn)
        .SetParameters(2, "trim", "equal to or less")
        .Explain("Angles from ", start, " to ", end, ": more than one turn")
        .Throw(kFile, __LINE__);
  // A range that is a turn up to rounding becomes exactly one turn, also when it is slightly
  // longer. Otherwise an end close to 2 * pi is set to it, so that no sliver is left there.
  if (end - start > Qel2PI - tolerance.GetRelative()) {
    end = start + Qel2PI;
  } else if (std::abs(end - Qel2PI) < tolerance.GetRelative()) {
    end = Qel2PI;
  }
  double low, high;
  QelKvoComputeMaxAnglesScaleOff(tolerance, start, end, Qel2PI, low, high);
  return {{start, end}, {low, high}};
}

QelTorusKvo::Angles QelTorusKvo::PlaceMinorAngles(double major, double minor, double start,
                                                  double end) const {
  if (minor <= major) return PlaceMajorAngles(start, end);
  CheckOrder("Start Angle", start, "End Angle", end);
  // The section has the radius major + minor * cos q, which is 0 at this angle. With major 1 and
  // minor 2 it is 2 * pi / 3, so the inner part runs from 2 * pi / 3 to 4 * pi / 3 and the outer
  // one from -2 * pi / 3 to 2 * pi / 3.
  const double crossing = std::acos(-major / minor);
  for (const QelMathInterval& part :
       {QelMathInterval(crossing, Qel2PI - crossing), QelMathInterval(-crossing, crossing)}) {
    // Whole turns that bring the angles to this part. With the radii 1 and 2, angles from 5 * pi /
    // 3 to 7 * pi / 3 fit the outer part after a shift of -2 * pi, as -pi / 3 to pi / 3.
    const double shift = QelMathTurns({0, Qel2PI}).GetShiftTowards(part, {start, end});
    const double low = start + shift, high = end + shift, slack = GetToleranceObject().GetAngular();
    // Ends that stick out by no more than the slack are cut back to the part. A range that spans a
    // crossing fits neither part and is refused after the loop.
    if (low >= part.GetLow() - slack && high <= part.GetHigh() + slack)
      return {{std::max(low, part.GetLow()), std::min(high, part.GetHigh())}, part, shift};
  }
  RefuseSelfIntersection(major, minor, start, end);
}

void QelTorusKvo::StoreScales(double scaleU, double scaleV) {
  // The recorded limits are not touched, so a caller that wants to keep the angles must store them
  // again afterwards.
  SetTurn(QelParamTurn(scaleU, 1, scaleU * _greatestMajor.GetLow()));
  _minorTurn = QelParamTurn(scaleV);
}

void QelTorusKvo::StoreAngles(const QelMathInterval& major, const QelMathInterval& minor) {
  // Taking off the shift gives v the value that belongs to the angles as they were given. With a
  // scale of 2, an angle of 5 * pi / 3 that was placed at -pi / 3 with the shift -2 * pi still has
  // v = 10 * pi / 3.
  StoreRecordedLimits(GetTurn().GetParam(major.GetLow()), _minorTurn.GetParam(minor.GetLow() - _angleShift),
                      GetTurn().GetParam(major.GetHigh()),
                      _minorTurn.GetParam(minor.GetHigh() - _angleShift));
}

double QelTorusKvo::GetMinorStartAngle() const {
  return _minorTurn.GetAngle(GetStoredLimits().GetRangeV().GetLow()) + _angleShift;
}

double QelTorusKvo::GetMinorEndAngle() const {
  return _minorTurn.GetAngle(GetStoredLimits().GetRangeV().GetHigh()) + _angleShift;
}

void QelTorusKvo::SetMinorPeriodStart(double angle) {
  QelCheckNumber(angle, "Angle");
  const double slack = GetToleranceObject().GetAngular();
  // The new period must start between -2 * pi and 0, so that it contains the angle 0; any other
  // start, or a section that is not periodic, leaves the torus unchanged.
  if (!IsPeriodicV() || angle < -Qel2PI - slack || angle > slack) return;
  const double low = std::clamp(angle, -Qel2PI, 0.0), high = low + Qel2PI;
  const double start = GetMinorStartAngle(), end = GetMinorEndAngle();
  const bool isWhole = end - start > Qel2PI - slack;
  // A partial zone must lie within the new period. A zone from 0 to pi allows a start at -pi, but
  // not at -3 * pi / 2, where the period would end at pi / 2. A whole zone moves along with the
  // period instead.
  if (!isWhole && (start < low - slack || end > high + slack)) return;
  _greatestMinor = {low, high};
  StoreAngles(
      {GetStartAngle(), GetEndAngle()},
      isWhole ? _greatestMinor : QelMathInterval(std::clamp(start, low, high), std::clamp(end, low, high)));
  IsTrimmed(1);
}

// The end is one turn after the start, so the angles accepted here run from 0 to 2 * pi.
void QelTorusKvo::SetMinorPeriodEnd(double angle) { SetMinorPeriodStart(angle - Qel2PI); }

void QelTorusKvo::SetUScale(double scale) { ChangeParameters(scale, GetVScale(), _angleShift); }

void QelTorusKvo::SetVScale(double scale) { ChangeParameters(GetUScale(), scale, _angleShift); }

// Moves v and not the surface: with a V scale of 2 and a zone that starts at the angle 0, one turn
// makes the first v -4 * pi.
void QelTorusKvo::SetAngleShift(int turns) { ChangeParameters(GetUScale(), GetVScale(), turns * Qel2PI); }

void QelTorusKvo::ChangeParameters(double scaleU, double scaleV, double angleShift) {
  // Both turns are tested before anything is stored, so a bad scale for one direction leaves the
  // other unchanged too.
  for (const QelParamTurn& turn : {QelParamTurn(scaleU, 1, scaleU * _greatestMajor.GetLow()),
                                   QelParamTurn(scaleV, 1, scaleV * angleShift)})
    if (!(turn.GetLength() > GetToleranceObject().GetRelative() && turn.IsValid())) return qelkvoerror();
  // These must be read before the scales and the shift change, because they are computed from the
  // recorded limits with the old ones.
  const QelMathInterval major(GetStartAngle(), GetEndAngle()),
      minor(GetMinorStartAngle(), GetMinorEndAngle());
  _angleShift = angleShift;
  StoreScales(scaleU, scaleV);
  StoreAngles(major, minor);
  DefinitionHasChanged();
}

// The crossing angle lies between pi / 2 and pi, so the inner part starts above 0 and the outer
// one below. The sign of the low end is enough to tell them apart.
bool QelTorusKvo::IsInside() const { return _minorRadius > _majorRadius && _greatestMinor.GetLow() > 0; }

// --- Limits and parameters

void QelTorusKvo::GetMappingV(QelMathTransformation1D& map) const {
  // The angle is v times the speed plus the shift: with a scale of 2 and a shift of 2 * pi, v = 2
  // is the angle 1 + 2 * pi.
  map.SetCoef(_minorTurn.GetAngularSpeed(), _angleShift);
}

QelMathInterval QelTorusKvo::GetProfileRange() const {
  return {_minorTurn.GetParam(_greatestMinor.GetLow() - _angleShift),
          _minorTurn.GetParam(_greatestMinor.GetHigh() - _angleShift)};
}

double QelTorusKvo::GetRecordedU(double u) const { return GetTurn().GetParam(GetTurn().GetAngle(u)); }

double QelTorusKvo::GetRecordedV(double v) const {
  // The shift cancels on paper but not in rounding. The detour gives v the same digits as a limit
  // that is read as an angle and stored again by StoreAngles.
  const double angle = _minorTurn.GetAngle(v) + _angleShift;
  return _minorTurn.GetParam(angle - _angleShift);
}

bool QelTorusKvo::IsTubeCentre(double radius, double height) const {
  // From here all points of the section are equally far. The inner part is left out because
  // FindFoot measures it from across the axis, where the arm to the tube's centre cannot vanish.
  return !IsInside() && std::hypot(radius - _majorRadius, height) <=
                            GetToleranceObject().Margin(_majorRadius, GetOrigin().DistanceTo(QelMathO));
}

bool QelTorusKvo::IsTubeCentre(const QelMathPoint& point) const {
  const QelMathVector arm = point - GetOrigin();
  return IsTubeCentre(std::hypot(arm * GetFrame().x, arm * GetFrame().y), arm * GetFrame().z);
}

QelRevolvedSurfaceKvo::Foot QelTorusKvo::FindFoot(double radius, double height, double nearV) const {
  // No v is nearer than another, so the caller's own value is kept.
  if (IsTubeCentre(radius, height)) return {nearV};
  const bool isOpposite = IsInside();
  // The inner part has negative radii, so the point is seen from the other side of the axis. With
  // major 1 and minor 2, a point at 0.5 from the axis and height 0 gives atan2(0, -1.5) = pi,
  // where the section radius is -1. The angle shift can be left out, as it is made of whole turns
  // and MoveNear picks the turn.
  const double v = _minorTurn.GetParam(std::atan2(height, (isOpposite ? -radius : radius) - _majorRadius));
  return {QelMathTurns({0, _minorTurn.GetPeriod()}).MoveNear(nearV, v), isOpposite};
}

QelSolutionDiagnostic QelTorusKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  if (!IsTubeCentre(point)) return QelRevolvedSurfaceKvo::GetParam(point, param);
  // The base class still supplies a u, searched over the whole turn, and a v within the limits.
  // Its own diagnostic is dropped, since the free v makes the answer singular in any case.
  const QelMathInterval v = GetLimits().GetRangeV();
  QelSurLimits around;
  SetLimitsOf(GetTurn().GetLow(), v.GetLow(), GetTurn().GetHigh(), v.GetHigh(), around);
  QelRevolvedSurfaceKvo::GetParam(point, param, around);
  return QelSolutionSingular;
}

QelSolutionDiagnostic QelTorusKvo::GetParam(const QelMathPoint& point, QelSurParam& param,
                                            const QelSurLimits& limits) const {
  QelSurParam nearest;
  const QelSolutionDiagnostic found = QelRevolvedSurfaceKvo::GetParam(point, nearest, limits);
  const double reach = 100 * GetToleranceObject().GetLengthResolution();
  // The nearest place counts only if the point lies on the surface up to the reach; otherwise
  // param keeps its old value. A distance that is not a number also ends here.
  if (found == QelSolutionNone || !(EvalPoint(nearest).DistanceTo(point) <= reach)) return QelSolutionNone;
  param = nearest;
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  // A tube centre gets this far only when the minor radius is within the reach. Limits that hold a
  // single v leave one answer, and the same goes for a single u below.
  if (IsTubeCentre(point)) return startV == endV ? QelSolutionOne : QelSolutionSingular;
  return found == QelSolutionSingular && startU == endU ? QelSolutionOne : found;
}

// --- Evaluation

void QelTorusKvo::EvalProfile(double v, int order, double* radius, double* height) const {
  // The angle shift is not needed, since whole turns do not change the section.
  QelEvalTorusSection(_majorRadius, _minorRadius, _minorTurn.GetAngularSpeed(), v, order, radius, height);
}

QelSurfaceEquation QelTorusKvo::CreateLocalEquation(int, int) const {
  const Frame& frame = GetFrame();
  const QelTorusEquation::Shape shape{_majorRadius, _minorRadius, GetUScale(), GetVScale()};
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    // Coordinate k is the origin plus the wave of x and y times the section radius plus z times
    // the height. One formula holds everywhere, so the two indices are unused.
    equation[k] = std::make_unique<QelTorusEquation>(shape, frame.x[k], frame.y[k], frame.z[k],
                                                     frame.origin[k], &GetToleranceObject());
  }
  return equation;
}

std::unique_ptr<QelMathFunctionRN> QelTorusKvo::CreateImplicitEquation() const {
  // Describes the full torus: neither the limits nor the choice between inner and outer part
  // enters.
  return std::make_unique<QelTorusImplicitEquation>(GetOrigin(), GetFrame().z, _majorRadius, _minorRadius);
}

// --- Iso-parametric curves

QelIsoParameter QelTorusKvo::IsLinear() const { return QelIsoParameterNone; }

QelIsoParameter QelTorusKvo::IsCircular() const { return QelIsoParameterUV; }

bool QelTorusKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso != QelIsoParameterU) return QelRevolvedSurfaceKvo::HasMathCurve(iso, param);
  // The circle of the tube must be longer than the length resolution. With a resolution of 0.001
  // the minor radius has to exceed about 0.00016.
  return Qel2PI * _minorRadius > GetResolution(QelResolutionLength);
}

QelMathCurve* QelTorusKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso != QelIsoParameterU) return QelRevolvedSurfaceKvo::GetMathCurve(iso, param);
  if (!HasMathCurve(iso, param)) return nullptr;
  const QelMathVector radial = GetFrame().GetRadial(GetTurn().GetAngle(param.GetLocalParamU()));
  // With the speed and the shift of the section, the parameter of the circle is v itself. The
  // caller receives a new object.
  return new QelMathCircle(GetOrigin() + _majorRadius * radial, radial, GetFrame().z, _minorRadius,
                           _minorTurn.GetAngularSpeed(), _angleShift);
}

QelCurve* QelTorusKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                              QelGeoFactory* factory) const {
  if (!factory || iso != QelIsoParameterU)
    return QelRevolvedSurfaceKvo::MakeIsoParametricCurve(QelIsoParameterV, param, factory);
  const QelMathVector radial = GetFrame().GetRadial(GetTurn().GetAngle(param.GetLocalParamU()));
  // The arc covers the present zone, while the greatest minor angles are handed over as the range
  // it may be extended to.
  return MakeArc(*factory, _minorRadius,
                 QelMathPlane(GetOrigin() + _majorRadius * radial, radial, GetFrame().z), _greatestMinor,
                 {GetMinorStartAngle(), GetMinorEndAngle()});
}

// --- Boxes

QelMathInterval QelTorusKvo::GetProfileExtent(const QelMathInterval& v, double a, double c) const {
  // The range of a * radius + c * height: the constant part a * major is taken out, which leaves a
  // single wave in v times the minor radius.
  return ACosPlusBSin(v * _minorTurn.GetAngularSpeed(), a, c) * _minorRadius + a * _majorRadius;
}

// --- Copies and motions

void QelTorusKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelRevolvedSurfaceKvo::CopyDefinition(source, manager);
  // The cast is unchecked, so the source must be a torus.
  const auto& torus = static_cast<const QelTorusKvo&>(source);
  _majorRadius = torus._majorRadius;
  _minorRadius = torus._minorRadius;
  _greatestMajor = torus._greatestMajor;
  _greatestMinor = torus._greatestMinor;
  _minorTurn = torus._minorTurn;
  _angleShift = torus._angleShift;
}

void QelTorusKvo::ScaleProfile(const QelScaledParams& params) {
  _majorRadius *= params.GetRatio();
  _minorRadius *= params.GetRatio();
  // Angles, greatest limits and angle shift stay as they are; only lengths and the parameters per
  // radian change.
  StoreScales(params.GetParamFactor() * GetUScale(), params.GetParamFactor() * GetVScale());
}

bool QelTorusKvo::MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                             double& factor, double& offset) const {
  const auto& torus = static_cast<const QelTorusKvo&>(other);
  const QelTolerance& tolerance = GetToleranceObject();
  const auto areSame = [&](double a, double b) { return std::abs(a - b) <= tolerance.Margin(a, b); };
  const QelMathPoint& origin = torus.GetOrigin();
  // A torus cannot slide along its axis onto itself, so apart from the radii and the part of the
  // section, the shift between the origins must vanish too. On failure factor and offset are not
  // set.
  if (!areSame(ratio * _majorRadius, torus._majorRadius) ||
      !areSame(ratio * _minorRadius, torus._minorRadius) || IsInside() != torus.IsInside() ||
      !tolerance.AreConfused(origin, origin + shift * torus.GetFrame().z))
    return false;
  // Leads from this v to the other one: V scales of 2 here and 4 there with the sense -1 give -2.
  factor = sense * torus.GetVScale() / GetVScale();
  // Whole turns, so that the middle of the greatest limits comes into those of the other one.
  offset = QelMathTurns({0, torus._minorTurn.GetPeriod()})
               .GetShiftTowards(torus.GetProfileRange(), factor * GetProfileRange());
  return true;
}

QelSurface* QelTorusKvo::OffsetProfile(QelGeoFactoryProtected& target, double distance,
                                       const QelSurLimits& limits, QelMathTransformation2D*&) const {
  const double minorRadius = _minorRadius + distance;
  const QelMathInterval range = GetProfileRange(), v = limits.GetRangeV();
  // The angles are taken without the angle shift. Define places them again and finds the shift for
  // the new radius, so with the same scales each v keeps its place and no map has to be returned.
  const double start = _minorTurn.GetAngle(std::max(v.GetLow(), range.GetLow()));
  const double end = _minorTurn.GetAngle(std::min(v.GetHigh(), range.GetHigh()));
  return target.Create<QelTorusKvo>([&](QelTorusKvo& torus) {
    torus.Define(GetFrame(), _majorRadius, _greatestMajor, minorRadius, {start, end}, GetUScale(),
                 GetVScale());
    // An offset may not change sides. An inner part with the radii 3 and 4 offset by -2 gets a
    // tube of radius 2, which no longer crosses the axis and has no inner part, so it is refused.
    if (torus.IsInside() != IsInside()) RefuseSelfIntersection(_majorRadius, minorRadius, start, end);
  });
}

// --- Comparison and dump

bool QelTorusKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                    QelCompareResult& result) const {
  const auto& torus = static_cast<const QelTorusKvo&>(other);
  const double tolerance = context.GetTolerance();
  // Stops at the first difference, and the base class compares its share only when the torus data
  // agree.
  return SameData(GetVScale(), torus.GetVScale(), tolerance, result) &&
         SameData(_angleShift, torus._angleShift, tolerance, result) &&
         SameData(_majorRadius, torus._majorRadius, tolerance, result) &&
         SameData(_minorRadius, torus._minorRadius, tolerance, result) &&
         QelRevolvedSurfaceKvo::CompareDefinition(other, context, result);
}

void QelTorusKvo::Dump(QelKvoOutput& output) const {
  const Frame& frame = GetFrame();
  output << " Dump Torus values :\n"
         << " ______________________\n"
         << " Center of symmetry is " << frame.origin << "\n";
  // Such texts are compared, and angles differ in their last digits.
  const int digits = output.precision();
  if (output.IsDedicatedToPersistentData()) output.precision(12);
  output << " ex Direction is" << frame.x << "\n"
         << " ey Direction is" << frame.y << "\n"
         << " ez Direction is" << frame.z << "\n"
         << " Major Radius is " << _majorRadius << "\n"
         << " (scaling of U) " << GetUScale() << "\n"
         << " Minor Radius is " << _minorRadius << "\n"
         << " (scaling of V) " << GetVScale() << " Angle shift " << _angleShift << "\n"
         << " Major angles run from " << GetStartAngle() << " to " << GetEndAngle() << "\n"
         << " Minor angles run from " << GetMinorStartAngle() << " to " << GetMinorEndAngle() << "\n";
  // The stream belongs to the caller, so its precision is put back.
  output.precision(digits);
}
