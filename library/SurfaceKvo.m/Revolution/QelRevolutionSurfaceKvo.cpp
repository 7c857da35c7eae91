/*
 * Sweeps a profile curve around an axis: u runs along the profile and v is proportional to the
 * angle of rotation. Three fields hold what the extruded base class doesn't: _frame, the axis as a
 * right-handed frame; _turn, the conversion between v and angles; and _middle, the v at the centre
 * of the greatest limits, which span one period. The setters check their input, store it, and then
 * announce the change through DefinitionHasChanged or IsTrimmed. Evaluation, circles and boxes
 * derive from these fields and the profile, and the offset code builds or refits a profile whose
 * own definition depends on the axis.
 */
#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>
#include <vector>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvoFunctionXY.h"
#include "library/SurfaceKvo.m/Surfaces/QelBandCloud.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelPatchRanges.h"

QEL_KVO_CLASS_ENTRY(QelRevolutionSurface, QelRevolutionSurfaceKvo)

// --- Set-up

QelRevolutionSurfaceKvo::Frame QelRevolutionSurfaceKvo::MakeFrame(const QelMathAxis& axis) {
  Frame frame{axis.GetOrigin()};
  axis.GetDirections(frame.x, frame.y, frame.z);
  constexpr double kRounding = 1e-15;
  // The sign of the triple product tells the handedness: negative for a left-handed axis.
  const bool isRightHanded = (frame.x ^ frame.y) * frame.z > 0;
  const double slant =
      std::max({std::abs(frame.x * frame.y), std::abs(frame.y * frame.z), std::abs(frame.z * frame.x)});
  // A frame that is already good is returned untouched, since computing it again could change its
  // last digits.
  if (isRightHanded && slant <= kRounding) return frame;  // bit for bit
  // Reversing z keeps the sense of rotation from x to y. For x = (1, 0, 0), y = (0, 1, 0), z = (0,
  // 0, -1), z becomes (0, 0, 1) and z ^ x gives y back.
  if (!isRightHanded) frame.z = -frame.z;
  // x loses its part along z and y is rebuilt from both, so z is the direction that a slanted axis
  // keeps.
  frame.x = frame.x - (frame.x * frame.z) * frame.z;
  frame.x.Normalize();
  frame.y = frame.z ^ frame.x;
  return frame;
}

// Averages the distance to the axis at five evenly spaced parameters, both ends included.
// Distances 0, 1, 2, 3 and 4 give 2, so a profile that touches the axis still has a usable radius.
double QelRevolutionSurfaceKvo::ComputeMediumRadius(const QelCurve& profile, const Frame& frame) {
  const QelCrvLimits limits = profile.GetLimits();
  double sum = 0;
  for (int i = 0; i < 5; ++i) {
    QelCrvParam param;
    param.SetParam(0.25 * i, limits);
    sum += frame.GetArm(profile.EvalPoint(param)).Norm();
  }
  return sum / 5;
}

double QelRevolutionSurfaceKvo::CheckMediumRadius(const QelCurve& profile, const Frame& frame) {
  const double radius = ComputeMediumRadius(profile, frame);
  // The negated comparison also refuses a radius that isn't a number.
  if (!(radius > profile.GetToleranceObject().GetTinyLength()))
    QelGeometricObjectsInputError(QelErrorNotRegular)
        .Explain("Profile: lies on the axis")
        .Throw("QelRevolutionSurfaceKvo", __LINE__);
  return radius;
}

// Checks and conversions are made on local values, and the fields are assigned after them, so an
// input refused by a check leaves the former frame, turn and middle in place.
void QelRevolutionSurfaceKvo::Set(QelCurve* given, const QelCrvLimits& limits, const QelMathAxis& axis,
                                  double startAngle, double endAngle) {
  const Profile profile = CheckProfile(given, limits);
  QelCheckAxis(axis);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  QelCheckAngles(startAngle, endAngle);
  const Frame frame = MakeFrame(axis);
  CheckPoint(frame.origin, QelThrowError);
  const double radius = CheckMediumRadius(*profile.curve, frame);
  const QelParamTurn turn = IsInserted() ? _turn.WithLength(radius) : QelParamTurn(radius);
  QelCheckTurn(turn, "Profile", radius);
  // The angle itself has passed, but the parameter made from it is a new number and is checked
  // again.
  QelCheckNumber(turn.GetParam(startAngle), "Start Angle");
  HoldProfile(profile, turn.GetParam(startAngle), turn.GetParam(endAngle));
  _frame = frame;
  _turn = turn;
  // Centres the greatest limits on the sweep: angles 0 to pi give a middle at pi / 2, and so a
  // range from -pi / 2 to 3 pi / 2.
  _middle = turn.GetParam(0.5 * (startAngle + endAngle));
  DefinitionHasChanged();
}

void QelRevolutionSurfaceKvo::SetProfile(QelCurve* given) {
  const Profile profile = CheckProfile(given, {});
  // The same curve again changes nothing, so no change is announced.
  if (profile.curve == GetProfileCurve()) return;
  const double radius = CheckMediumRadius(*profile.curve, _frame);
  // HoldProfile stores V limits along with the profile, so the present ones are read first and
  // handed back to it. _middle stays as it is.
  const Definition former = GetDefinition();
  HoldProfile(profile, former.startV, former.endV);
  _turn.SetLength(radius);
  DefinitionHasChanged();
}

// Gives the frame that MakeFrame made, not the axis as it was passed: a left-handed one comes back
// with its third direction reversed.
QelMathAxis QelRevolutionSurfaceKvo::GetAxis() const {
  return QelMathAxis::FromUnitVectors(_frame.origin, _frame.x, _frame.y, _frame.z);
}

void QelRevolutionSurfaceKvo::SetAxis(const QelMathAxis& axis) {
  QelCheckAxis(axis);
  const Frame frame = MakeFrame(axis);
  CheckPoint(frame.origin, QelThrowError);
  // CheckRegularity takes no argument and looks at the surface itself, so the new frame has to be
  // in place before the check. If it throws, the former frame is put back and the error goes on to
  // the caller.
  const Frame former = std::exchange(_frame, frame);
  try {
    CheckRegularity();
  } catch (...) {
    _frame = former;
    throw;
  }
  DefinitionHasChanged();
}

double QelRevolutionSurfaceKvo::GetStartAngle() const { return _turn.GetAngle(GetDefinition().startV); }

double QelRevolutionSurfaceKvo::GetEndAngle() const { return _turn.GetAngle(GetDefinition().endV); }

// The start asked for is kept, and the end gives way if the sweep would exceed one turn. With an
// end at 3 pi / 2, a start at -pi would make 5 pi / 2, so the end moves to pi.
void QelRevolutionSurfaceKvo::SetStartAngle(double angle) {
  QelCheckNumber(angle, "Start Angle");
  const double start = _turn.GetParam(angle), end = GetDefinition().endV;
  StoreLimitsV(start, IsLongerThanTurn(start, end) ? start + _turn.GetPeriod() : end);
}

// The mirror of SetStartAngle: here the end asked for is kept and the start moves to one period
// before it.
void QelRevolutionSurfaceKvo::SetEndAngle(double angle) {
  QelCheckNumber(angle, "End Angle");
  const double start = GetDefinition().startV, end = _turn.GetParam(angle);
  StoreLimitsV(IsLongerThanTurn(start, end) ? end - _turn.GetPeriod() : start, end);
}

bool QelRevolutionSurfaceKvo::IsLongerThanTurn(double start, double end) const {
  // The margin lets a full turn with a rounding error pass as a full turn.
  return end - start > _turn.GetPeriod() + GetToleranceObject().Margin(start, end);
}

bool QelRevolutionSurfaceKvo::IsOnTurn(double start, double end) const {
  const QelMathInterval greatest = GetRangeV();
  // The margin is taken from the greatest range, and the smaller and larger bound are sorted out
  // below, so start and end can come in either order.
  const double margin = GetToleranceObject().Margin(greatest.GetLow(), greatest.GetHigh());
  return std::min(start, end) >= greatest.GetLow() - margin &&
         std::max(start, end) <= greatest.GetHigh() + margin;
}

void QelRevolutionSurfaceKvo::StoreLimitsV(double start, double end) {
  QelCheckNumber(start, "Start Angle");
  QelCheckNumber(end, "End Angle");
  // Just the U limits are wanted here; former takes the V values that are about to be replaced.
  double startU, endU, former;
  GetStartGlobalParam(startU, former);
  GetEndGlobalParam(endU, former);
  StoreLimits(startU, start, endU, end);
  // The greatest range moves only when the new limits leave it. With the middle at pi it covers 0
  // to 2 pi: limits from pi / 2 to pi leave it alone, while -pi / 2 to pi / 2 bring the middle to
  // 0.
  if (!IsOnTurn(start, end)) _middle = 0.5 * (start + end);
  IsTrimmed(1);
}

void QelRevolutionSurfaceKvo::SetMeanAngle(double angle) {
  QelCheckNumber(angle, "Mean Angle");
  // IsOnTurn reads _middle through GetRangeV, so the new value is stored before the test and taken
  // back if it fails.
  const double former = std::exchange(_middle, _turn.GetParam(angle));
  const Definition sweep = GetDefinition();
  if (!IsOnTurn(sweep.startV, sweep.endV)) {
    _middle = former;
    const double half = 0.5 * _turn.GetPeriod();
    // The turn must still contain the sweep, so the middle can be at most half a turn from either
    // end. A sweep from 0 to pi / 2 allows -pi / 2 to pi.
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Mean Angle")
        .SetParameters(2, _turn.GetAngle(sweep.endV - half), _turn.GetAngle(sweep.startV + half))
        .Explain("Mean Angle: ", angle, ", must be from ", _turn.GetAngle(sweep.endV - half), " to ",
                 _turn.GetAngle(sweep.startV + half))
        .Throw("QelRevolutionSurfaceKvo", __LINE__);
  }
  IsTrimmed(1);
}

// Changes the numbers of v and not the shape. The unit is divided by the factor, while _middle and
// both V limits are multiplied by it: with factor 2, limits 0 to 10 become 0 to 20 and a middle of
// 5 becomes 10. These must change together, or the limits would stand for other angles.
void QelRevolutionSurfaceKvo::ScaleVParameter(double factor) {
  QelCheckPositive(factor, "Factor");
  double startU, startV, endU, endV;
  GetStartGlobalParam(startU, startV);
  GetEndGlobalParam(endU, endV);
  const QelParamTurn turn(_turn.GetLength(), _turn.GetUnit() / factor);
  // The new turn is checked before a field changes.
  QelCheckTurn(turn, "Factor", factor);
  _turn = turn;
  _middle *= factor;
  StoreLimits(startU, factor * startV, endU, factor * endV);
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelRevolutionSurfaceKvo::GetMappingV(QelMathTransformation1D& map) const {
  // There is no constant term: v = 0 is the profile where it stands, unrotated.
  map.SetCoef(_turn.GetAngularSpeed(), 0);
}

QelMathInterval QelRevolutionSurfaceKvo::GetRangeV() const {
  const double half = 0.5 * _turn.GetPeriod();
  return {_middle - half, _middle + half};
}

// --- Evaluation

QelMathTransformation QelRevolutionSurfaceKvo::GetMotion(double v) const {
  return {_turn.GetAngularSpeed() * v, QelMathLine(_frame.origin, _frame.z)};
}

// Turns the derivatives of the profile by u into those of the surface by u and v, up to the total
// order given. Each vector is split into a part along the axis, which rotation leaves alone, and a
// part across it, which moves by cosine and sine. profile must hold order + 1 vectors, the point
// first.
void QelRevolutionSurfaceKvo::Sweep(const QelMathVector* profile, double v, int order,
                                    QelMathVector* out) const {
  const double k = _turn.GetAngularSpeed(), cosine = std::cos(k * v), sine = std::sin(k * v);
  const QelMathVector origin = _frame.origin - QelMathO;
  for (int inU = 0; inU <= order; ++inU) {
    // The point is taken relative to the axis origin; derivatives are directions and need no
    // shift.
    const QelMathVector arm = inU == 0 ? profile[0] - origin : profile[inU];
    const QelMathVector along = (arm * _frame.z) * _frame.z;
    const QelMathVector across = arm - along, turned = _frame.z ^ arm;
    double a = cosine, b = sine;  // and their derivatives by v
    for (int inV = 0; inU + inV <= order; ++inV) {
      // The total order inU + inV chooses the block and inV the place in it: the point, then u, v,
      // then uu, uv, vv.
      out[NumberOfOrders(inU + inV - 1) + inV] = a * across + b * turned;
      // Differentiates both factors by v at once: a' = -k b and b' = k a. exchange hands over the
      // old b while it stores the new one. With k = 2, the pair (1, 0) becomes (0, 2) and then
      // (-4, 0).
      a = -k * std::exchange(b, k * a);
    }
    // The part along the axis doesn't depend on v, so it goes to the entry without a derivative by
    // v.
    out[NumberOfOrders(inU - 1)] += along;
  }
  // The origin is constant and so belongs to the point alone.
  out[0] += origin;
}

std::unique_ptr<QelMathCompositeXY> QelRevolutionSurfaceKvo::CreateCoordinate(
    int k, const QelMathFunctionX* const (&profile)[3]) const {
  // With the unit vector of axis k as direction, the function yields one coordinate; k must be 0,
  // 1 or 2.
  QelMathVector direction;
  direction[k] = 1;
  return std::make_unique<QelRevolutionSurfaceKvoFunctionXY>(
      direction, _frame.origin, _frame.z, _turn.GetAngularSpeed(), profile, GetToleranceObject());
}

// --- Iso-parametric curves

QelIsoParameter QelRevolutionSurfaceKvo::IsCircular() const {
  const QelCurve* const profile = GetProfileCurve();
  const std::unique_ptr<QelMathCurve> curve(GetImplKvo(profile) ? profile->GetMathCurve() : nullptr);
  return curve && curve->IsATypeOf(QelMathCircle::TypeCode) ? QelIsoParameterUV : QelIsoParameterU;
}

bool QelRevolutionSurfaceKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam&) const {
  // The first test is needed since a combined value such as QelIsoParameterUV would also pass the
  // mask.
  return (iso == QelIsoParameterU || iso == QelIsoParameterV) && (IsCircular() & iso) != 0;
}

QelMathCurve* QelRevolutionSurfaceKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (!HasMathCurve(iso, param)) return nullptr;
  // The circle starts at the surface point with v = 0 and its scale is the angular speed, so its
  // parameter is v itself. Its centre, start minus arm, is the foot of that point on the axis.
  if (iso == QelIsoParameterU) {
    const QelMathPoint start =
        EvalPoint(QelSurParam({param.GetLocalParamU(), param.GetPatchU()}, {0, 1}, GetParamReference()));
    const QelMathVector arm = _frame.GetArm(start);
    return new QelMathCircle(start + -1 * arm, arm, _frame.z ^ arm, arm.Norm(), _turn.GetAngularSpeed(), 0);
  }
  std::unique_ptr<QelMathCurve> curve(GetProfileCurve()->GetMathCurve());
  // HasMathCurve has found the profile to be a circle, which makes the cast valid.
  auto& circle = static_cast<QelMathCircle&>(*curve);
  const QelMathTransformation motion = GetMotion(param.GetLocalParamV());
  QelMathVector u, v;
  circle.GetDirections(u, v);
  circle.SetCenter(motion * circle.GetCenter());
  circle.SetDirections(motion * u, motion * v);
  // Makes the circle take u in place of the profile's parameter. The shift comes before the scale
  // because ConvertParamToAngle has to work with the circle's former scale. The difference of the
  // images of 1 and 0 is the slope of the map: for t = 5 - u it is 4 - 5 = -1, which reverses the
  // circle.
  circle.SetShift(circle.ConvertParamToAngle(GetMapToProfile().Apply(0)));
  circle.SetScale(circle.GetScale() * (GetMapToProfile().Apply(1) - GetMapToProfile().Apply(0)));
  return curve.release();
}

QelCurve* QelRevolutionSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                          QelGeoFactory* factory) const {
  if (iso != QelIsoParameterU || !factory)
    return QelExtrudedSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);
  const QelMathPoint start =
      EvalPoint(QelSurParam({param.GetLocalParamU(), param.GetPatchU()}, {0, 1}, GetParamReference()));
  const QelMathVector arm = _frame.GetArm(start);
  // Angles of the circle count from the frame's x, those of the surface from the profile. shift,
  // the angle of the point at v = 0, leads from the latter to the former.
  double shift = std::atan2(arm * _frame.y, arm * _frame.x);
  // Over the greatest turn first, so that it can grow as this surface can.
  double low = _turn.GetAngle(GetRangeV().GetLow()) + shift;
  // Both values move by a full turn, so the points stay the same. A range from -pi to pi with
  // shift 0 becomes pi to 3 pi, and the surface's angle 0 is then found at 2 pi.
  if (low < 0) {  // the circle's angles start above 0
    low += Qel2PI;
    shift += Qel2PI;
  }
  QelUnfinishedWork work(factory);
  QelCircle* const circle = factory->CreateCircle(
      arm.Norm(), QelMathPlane(start + -1 * arm, _frame.x, _frame.y), low, low + Qel2PI);
  if (!circle) return nullptr;
  const QelMathInterval v = GetLimits().GetRangeV();
  QelCrvParam first, last;
  circle->GetParamFromNaturalParam(_turn.GetAngle(v.GetLow()) + shift, first);
  circle->GetParamFromNaturalParam(_turn.GetAngle(v.GetHigh()) + shift, last);
  circle->SetLimits(QelCrvLimits(first, last));
  // Finish comes after the limits are set, so an error before it leaves the work unfinished.
  work.Finish();
  return circle;
}

// --- Boxes

bool QelRevolutionSurfaceKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  return type == QelMathOBBCloudType || QelExtrudedSurfaceKvo::IsAdvancedBoundingBoxTypeAvailable(type);
}

int QelRevolutionSurfaceKvo::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  if (box.GetType() != QelMathOBBCloudType || limits.IsEmpty())
    return QelExtrudedSurfaceKvo::GetAdvancedBox(limits, box);
  const auto ends = limits.GetExtremities();
  const double ofOneBox = QelKvoSwitches::Get().OBBCloud_RevolutionSurface_Angle;
  // Rounding down and adding 1 keeps each sector within the angle for one box: a sweep of 2.5 such
  // angles gets 3 sectors, and a very short one gets 1. GetAngle can be applied to a difference
  // because v and the angle are proportional.
  const int sectors = static_cast<int>(std::abs(_turn.GetAngle(ends[3] - ends[1])) / ofOneBox) + 1;
  return QelCoverWithBands(
      *this, limits, [sectors](int) { return sectors; }, static_cast<QelMathOBBCloud&>(box));
}

// --- Copies and motions

void QelRevolutionSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelExtrudedSurfaceKvo::CopyDefinition(source, manager);
  const auto& surface = static_cast<const QelRevolutionSurfaceKvo&>(source);
  _frame = surface._frame;
  _turn = surface._turn;
  _middle = surface._middle;
}

void QelRevolutionSurfaceKvo::MoveDefinition(const QelMathTransformation& motion,
                                             QelTransfoManager& manager) {
  // The origin is moved and checked before the base class moves the profile, so a motion that
  // takes it out of range is refused with the surface still whole.
  Frame moved{motion * _frame.origin, motion * _frame.x, motion * _frame.y, {}};
  CheckPoint(moved.origin, QelThrowError);
  QelExtrudedSurfaceKvo::MoveDefinition(motion, manager);
  // A motion can scale, and the frame needs unit vectors.
  moved.x.Normalize();
  moved.y.Normalize();
  // z is computed from x and y instead of being moved, which keeps the frame right-handed under a
  // mirror. Mirrored along x, the rotation from x to y runs the other way, and z reverses with it.
  moved.z = moved.x ^ moved.y;
  _frame = moved;
  const QelScaledParams params(manager);
  _turn = QelParamTurn(_turn.GetLength() * params.GetRatio(), _turn.GetUnit() * params.GetUnitFactor());
  // _middle is a parameter, so it follows the factor for parameters, not the ratio of lengths.
  _middle *= params.GetParamFactor();
}

// True for an isometry that keeps the origin, the direction of the axis and the handedness, that
// is, a rotation about the axis. map, which can be null, then receives the matching shift of v: a
// quarter turn takes x to y, atan2(1, 0) is pi / 2, and v grows by the parameter of that angle.
bool QelRevolutionSurfaceKvo::IsInvariant(const QelMathTransformation& transformation,
                                          QelMathTransformation2D* map) const {
  if (QelMathDirtyKvoLevel(0) < QelKvoVersionLevel_RevolutionSurface_InvarianceMethods)
    return QelExtrudedSurfaceKvo::IsInvariant(transformation, map);
  if (!transformation.IsIsometry()) return false;
  const QelTolerance& tolerance = GetToleranceObject();
  const QelMathVector x = transformation * _frame.x, y = transformation * _frame.y,
                      z = transformation * _frame.z;
  const bool keepsAxis = tolerance.AreConfused(_frame.origin, transformation * _frame.origin) &&
                         z * _frame.z > 0 && (z ^ _frame.z).Norm() <= tolerance.GetAngular();
  if (!keepsAxis || !((x ^ y) * z > 0)) return false;
  if (map) map->SetCoef(1, 0, 0, 1, 0, _turn.GetParam(std::atan2(x * _frame.y, x * _frame.x)));
  return true;
}

// --- Offset

namespace {

// Two vectors of length zero count as the same, so profiles that both lack a plane match here.
bool AreSame(const QelMathVector& a, const QelMathVector& b) {
  return (a - b).SquareNorm() <= QelGetDefaultTolerance().GetSquareRelative();
}

}  // namespace

// Compares with x ^ y and not with the axis's own z, because MakeFrame reverses the z of a
// left-handed axis. Such an axis can still match, and isLeftHanded reports the difference in
// handedness.
bool QelRevolutionSurfaceKvo::IsSameAxis(const QelMathAxis& axis, bool& isLeftHanded) const {
  QelMathVector x, y, z;
  axis.GetDirections(x, y, z);
  isLeftHanded = (x ^ y) * z < 0;
  return GetToleranceObject().AreConfused(_frame.origin, axis.GetOrigin()) && AreSame(_frame.z, x ^ y);
}

// Finds whether the profile lies in a plane through the axis. If so, the normal is that plane's,
// with its sense set by the side of the axis where the farthest sample lies. If not, the normal is
// zero, which callers use as the sign for no plane.
QelRevolutionSurfaceKvo::Position QelRevolutionSurfaceKvo::FindPosition(const QelCurve& profile,
                                                                        const QelCrvLimits& part) const {
  const QelTolerance& tolerance = GetToleranceObject();
  constexpr int kPerPiece = 10;
  const auto armAt = [&](double t) {
    return _frame.GetArm(profile.EvalPoint({t, profile.GetParamReference()}));
  };

  // The part in use tells the side: beyond it a profile can cross the axis.
  const auto [first, last] = part.GetExtremities();
  QelMathVector longest;
  for (int i = 0; i <= kPerPiece; ++i) {
    const QelMathVector arm = armAt(QelMathSample(first, last, i, kPerPiece + 1));
    if (arm.SquareNorm() > longest.SquareNorm()) longest = arm;
  }
  Position position;
  position.normal = _frame.z ^ longest;
  position.normal.Normalize();

  const double toOrigin = _frame.origin.DistanceTo(QelMathO), reach = longest.Norm();
  const auto getRounding = [&](const QelMathVector& arm) {
    const double length = arm.Norm();
    // The normal comes from the longest arm, and its error grows in proportion beyond that length:
    // an arm three times as long gets three times the margin.
    return tolerance.Margin(toOrigin, length) * std::max(1.0, length / reach);
  };
  const auto isInPlane = [&](const QelMathVector& arm) {
    return std::abs(arm * position.normal) <= getRounding(arm);
  };
  const std::vector<double> borders =
      QelCurveBorders(*QelSourceOf(&profile), profile.GetMaxLimits().GetRange());
  bool isPlane = true;
  // Planarity is tested over the profile's greatest limits, piece by piece between its borders, so
  // that a bend outside the part in use is found too.
  for (std::size_t piece = 1; isPlane && piece < borders.size(); ++piece) {
    for (int i = 0; isPlane && i <= kPerPiece; ++i)
      isPlane = isInPlane(armAt(QelMathSample(borders[piece - 1], borders[piece], i, kPerPiece + 1)));
  }
  if (isPlane) {
    for (int i = 0; i <= kPerPiece; ++i) {
      const QelMathVector arm = armAt(QelMathSample(first, last, i, kPerPiece + 1));
      // The product divided by reach is the arm's extent towards the longest one. With a longest
      // arm of 5, a sample 2 beyond the axis gives -10, or -2 after the division, and so lies on
      // the other side.
      position.crossesAxis |= arm * longest < -getRounding(arm) * reach;
    }
    return position;
  }
  position.normal = {};
  // Without a plane, both ends of the part have to be clear of the axis.
  position.hasOffset = std::min(armAt(first).Norm(), armAt(last).Norm()) > tolerance.GetLengthResolution();
  return position;
}

// Builds the offset by offsetting the profile and sweeping it around the same axis. map stays null
// on this path, as the new surface has the same parameters. Where FindPosition finds no offset of
// the profile, the base class takes over.
QelSurface* QelRevolutionSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                                  const QelSurLimits& limits,
                                                  QelMathTransformation2D*& map) const {
  map = nullptr;
  if (!factory || !GetImplKvo(GetProfileCurve())) return QelNoObject();
  CheckOffsetLimits(limits);
  QelCrvLimits whole, part;
  GetProfileLimits(GetLimits(), whole);
  GetProfileLimits(limits, part);
  // The side is judged over the surface's own limits, not the part asked for, so different parts
  // agree on it.
  Position position = FindPosition(*GetProfileCurve(), whole);
  if (!position.hasOffset) return QelExtrudedSurfaceKvo::CreateOffset(factory, offset, limits, map);

  // A profile that runs against u has its normal on the other side.
  const bool isPlane = position.normal.SquareNorm() > 0;
  if (isPlane && IsProfileReversed()) position.normal = -position.normal;
  // Without a plane there is no normal to reverse, so the distance carries the sign instead.
  double distance = !isPlane && IsProfileReversed() ? -offset : offset;
  QelCurve* profile = GetProfileCurve();
  // An offset of an offset is one of the first profile.
  if (const QelProcCurveDef* const definition = FindDefinition(QelProcCurveRevolutionProfileOffset)) {
    const auto& former = static_cast<const QelProcOffsetRevolProfileDef&>(*definition);
    bool isLeftHanded;
    // Distances can be added only if both offsets are measured alike: same axis, same handedness,
    // same normal. Otherwise the new offset is put on top of the former one.
    if (IsSameAxis(former.GetAxis(), isLeftHanded) && !isLeftHanded &&
        AreSame(former.GetVector(), position.normal)) {
      distance = AddToOffset(former, part, distance);
      profile = former.GetCurve();
    }
  }
  const auto [start, end] = part.GetExtremities();
  return CreateSweep<QelRevolutionSurfaceKvo>(
      factory, new QelProcOffsetRevolProfileDef(profile, GetAxis(), position.normal, distance, start, end),
      limits, [this](QelRevolutionSurfaceKvo& made, const QelCurve& curve) {
        made._frame = _frame;
        made._turn = _turn;
        // The offset profile has another mean distance to the axis; one that collapses onto the
        // axis is refused here.
        made._turn.SetLength(CheckMediumRadius(curve, _frame));
        made._middle = _middle;
      });
}

void QelRevolutionSurfaceKvo::DropCaches() {
  QelExtrudedSurfaceKvo::DropCaches();
  // The profile's curve can have changed along with the caches, so its offset rule is fitted
  // again, but not while the surface is outside its container or being destroyed.
  if (IsInserted() && !IsBeingDestroyed()) FitOffsetProfile();
}

// Brings the normal stored in an offset profile into line with where its base curve now lies. When
// the stored vector already fits, the method returns without dropping the profile's caches.
void QelRevolutionSurfaceKvo::FitOffsetProfile() {
  QelKvoObject* const profile = GetImplKvo(GetProfileCurve());
  const QelProcCurveDef* const definition =
      profile ? FindDefinition(QelProcCurveRevolutionProfileOffset) : nullptr;
  if (!definition || !GetImplKvo(definition->GetCurve())) return;
  auto& rule = const_cast<QelProcOffsetRevolProfileDef&>(
      static_cast<const QelProcOffsetRevolProfileDef&>(*definition));
  bool isLeftHanded;
  if (!IsSameAxis(rule.GetAxis(), isLeftHanded)) return;
  const QelCurve& curve = *rule.GetCurve();
  Position position;
  try {
    position = FindPosition(curve, {rule.GetUMin(), rule.GetUMax(), curve.GetParamReference()});
  } catch (const QelError&) {
    return;  // a curve without points there has no offset either
  }
  if (IsProfileReversed()) position.normal = -position.normal;
  const bool isPlane = position.normal.SquareNorm() > 0, wasPlane = rule.GetVector().SquareNorm() > 0;
  // Parallel vectors can still be opposite. On a curve that crosses the axis the longest arm can
  // be on either side, so an opposite normal tells nothing there and the stored one is kept.
  const bool isSamePlane = isPlane && wasPlane && position.normal.IsParallel(rule.GetVector());
  if (!position.hasOffset || (!isPlane && !wasPlane) || AreSame(position.normal, rule.GetVector()) ||
      (isSamePlane && position.crossesAxis))
    return;
  // With a plane the normal carries the sign for a reversed profile, without one the distance
  // does, as in CreateOffset. Going from one to the other therefore changes the sign: an offset of
  // 2 becomes -2. A left-handed axis reverses once more, so the two together cancel out.
  const bool isTurned = isPlane != wasPlane && IsProfileReversed() != isLeftHanded;
  rule.SetPlane(position.normal, isTurned ? -rule.GetOffsetRadius() : rule.GetOffsetRadius());
  // Comes after SetPlane, so that what the profile computes next uses the new rule.
  profile->DropCaches();
}

// --- Comparison, links and dump

bool QelRevolutionSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                QelCompareResult& result) const {
  // The cast needs other to be of this class. The chain stops at the first difference, and the
  // base class is compared last.
  const auto& surface = static_cast<const QelRevolutionSurfaceKvo&>(other);
  const double tolerance = context.GetTolerance();
  return SameData(_turn.GetLength(), surface._turn.GetLength(), tolerance, result) &&
         SameData(_turn.GetUnit(), surface._turn.GetUnit(), tolerance, result) &&
         SameData(_middle, surface._middle, tolerance, result) &&
         SameData(_frame.origin, surface._frame.origin, tolerance, result) &&
         SameData(_frame.x, surface._frame.x, tolerance, result) &&
         SameData(_frame.y, surface._frame.y, tolerance, result) &&
         SameData(_frame.z, surface._frame.z, tolerance, result) &&
         QelExtrudedSurfaceKvo::CompareDefinition(other, context, result);
}

void QelRevolutionSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetProfileCurve(), QelNeeded::FromOutside, "Support");
}

void QelRevolutionSurfaceKvo::Dump(QelKvoOutput& output) const {
  const Definition sweep = GetDefinition();
  output << " Dump RevolutionSurface values : \n"
         << " ------------------------------- \n";
  if (QelKvoPeriodicityManager::HasInfo(GetInterface()))
    QelKvoPeriodicityManager::Dump(GetInterface(), output);
  // The sweep and the mean are printed as parameters v, whatever their labels say; _turn converts
  // them to angles.
  output << " Origin           : " << _frame.origin << "\n"
         << " First  Direction : " << _frame.x << "\n"
         << " Second Direction : " << _frame.y << "\n"
         << " Third  Direction : " << _frame.z << "\n"
         << " Going From :" << sweep.startV << " to : " << sweep.endV << "\n"
         << "  MeanAngle (MaxLimits): " << _middle << "\n"
         << " Parametrization unit is " << _turn.GetUnit() << "\n"
         << " Medium Radius to Revol Axis is " << _turn.GetLength() << "\n";
  DumpMap(output);
  DumpProfile(output);
  output << "IndexOffsetU  : " << GetIndexOffset() << "\n";
}
