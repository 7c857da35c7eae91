/*
 * Makes a sphere out of the revolved surface by giving it the profile r = R * cos(k * v), h = R *
 * sin(k * v), with v = 0 on the equator. One turn serves both parameters, so its angular speed k
 * converts u and v alike. Set and SetLimits check their input before they store it, and changes of
 * size go through StoreSize, which keeps radius and frame together. Points, curves, boxes and
 * offsets are then worked out from the frame, the turn and the radius.
 */
#include "library/SurfaceKvo.m/Elementary/QelSphereKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"
#include "library/SurfaceKvo.m/Elementary/QelPolarSphereEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelSphereImplicitEquation.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QEL_KVO_CLASS_ENTRY(QelSphere, QelSphereKvo)

// --- Set-up

namespace {

// The caller does the test; low and high only go into the message, so they have to be kept in step
// with the condition.
void Require(bool isSound, const char* name, double value, double low, double high) {
  if (!isSound)
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, name)
        .SetParameters(2, low, high)
        .Explain(name, ": ", value, ", must lie between ", low, " and ", high)
        .Throw("QelSphereKvo", __LINE__);
}

}  // namespace

// Everything that can be refused is checked before SetTurn, so that a refused input leaves the
// sphere as it was.
void QelSphereKvo::Set(const QelMathAxis& axis, double radius, double meridianStart, double meridianEnd,
                       double parallelStart, double parallelEnd) {
  QelCheckAxis(axis);
  QelCheckPositive(radius, "Radius");
  QelCheckNumber(meridianStart, "Meridian Start Angle");
  QelCheckNumber(meridianEnd, "Meridian End Angle");
  QelCheckNumber(parallelStart, "Parallel Start Angle");
  QelCheckNumber(parallelEnd, "Parallel End Angle");
  // The slack lets an end miss a pole by rounding, but only outwards: the start must still lie
  // below the upper pole, and the end above the start.
  const double slack = GetToleranceObject().GetAngular();
  Require(parallelStart >= -QelPIBY2 - slack && parallelStart < QelPIBY2, "Start parallel angle (radians)",
          parallelStart, -QelPIBY2, QelPIBY2);
  Require(parallelEnd > parallelStart && parallelEnd <= QelPIBY2 + slack, "End parallel angle (radians)",
          parallelEnd, parallelStart, QelPIBY2);
  // Angles aren't wrapped: a range across the start of the turn has to be given as 350 to 370
  // degrees, as 350 to 10 is refused.
  if (meridianEnd <= meridianStart)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Curve Length", radius * (meridianEnd - meridianStart))
        .Explain("Meridian Start Angle: ", meridianStart, ", must be below the Meridian End Angle, ",
                 meridianEnd)
        .Throw("QelSphereKvo", __LINE__);
  // A longer range is cut to one turn, 0 to 3 pi becoming 0 to 2 pi, before its length is checked.
  meridianEnd = std::min(meridianEnd, meridianStart + Qel2PI);
  CheckSize(radius, meridianEnd - meridianStart, parallelEnd - parallelStart);
  const Frame frame = MakeFrame(axis);
  CheckPoint(frame.origin, QelThrowError);

  // A sphere that has a radius keeps the length of its turn, so another Set doesn't rescale its
  // parameters. This reads the old _radius, and so must come before StoreSize.
  QelParamTurn turn(_radius > 0 ? GetTurn().GetLength() : radius);
  turn.PlaceAround(turn.GetParam(meridianStart), turn.GetParam(meridianEnd), GetToleranceObject());
  SetTurn(turn);
  StoreSize(frame, radius);
  StoreLimits(turn.GetParam(meridianStart), turn.GetParam(parallelStart), turn.GetParam(meridianEnd),
              turn.GetParam(parallelEnd));
  DefinitionHasChanged();
}

// The products are divided again from left to right, which gives the directions as they come back
// from vectors of length radius; writing plain frame.x could change their last bits. The frame may
// be the sphere's own, since the new one is complete before SetFrame gets it.
void QelSphereKvo::StoreSize(const Frame& frame, double radius) {
  _radius = radius;
  SetFrame({frame.origin, radius * frame.x / radius, radius * frame.y / radius, radius * frame.z / radius});
}

// Checks arc lengths, angle times radius: half a turn at radius 10 is 31.4 long. The meridian
// range is measured on the equator, the longest parallel, even where the limits don't reach it.
void QelSphereKvo::CheckSize(double radius, double meridians, double parallels) const {
  for (const double angle : {meridians, parallels}) {
    if (const std::unique_ptr<QelError> error = CheckCurveLength(angle * radius, QelReturnError))
      error->Throw("QelSphereKvo", __LINE__);
  }
}

// The turn and the limits stay, so angles and parameters keep their values while arcs grow with
// the radius.
void QelSphereKvo::SetRadius(double radius) {
  QelCheckPositive(radius, "Radius");
  CheckSize(radius, GetEndAngle() - GetStartAngle(), GetParallelEndAngle() - GetParallelStartAngle());
  StoreSize(GetFrame(), radius);
  DefinitionHasChanged();
}

// Worked out from the stored limits at each call, in radians: 0 on the equator, -pi/2 and pi/2 at
// the poles.
double QelSphereKvo::GetParallelStartAngle() const {
  return GetTurn().GetAngle(GetStoredLimits().GetRangeV().GetLow());
}

double QelSphereKvo::GetParallelEndAngle() const {
  return GetTurn().GetAngle(GetStoredLimits().GetRangeV().GetHigh());
}

// --- Limits and parameters

void QelSphereKvo::SetLimits(const QelSurLimits& limits) {
  QelCheckLimits(limits);
  const QelParamTurn& turn = GetTurn();
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  QelCheckRange("Parallel Start angle (radians)", "Parallel End angle (radians)", turn.GetAngle(startV),
                turn.GetAngle(endV), -QelPIBY2, QelPIBY2, GetToleranceObject());
  // An empty range is refused too, whatever tolerance the check above allows. The comparison is
  // between parameters, the message gives angles.
  Require(endV > startV, "Parallel End angle (radians)", turn.GetAngle(endV), turn.GetAngle(startV),
          QelPIBY2);
  // Meridians must stay within the turn as it was last placed; Set is what places it anew.
  QelCheckRange("Meridian Start angle (radians)", "Meridian End angle (radians)", turn.GetAngle(startU),
                turn.GetAngle(endU), turn.GetAngle(turn.GetLow()), turn.GetAngle(turn.GetHigh()),
                GetToleranceObject());
  QelRevolvedSurfaceKvo::SetLimits(limits);
}

void QelSphereKvo::GetMappingV(QelMathTransformation1D& map) const { GetMappingU(map); }

QelMathInterval QelSphereKvo::GetProfileRange() const {
  const double pole = GetTurn().GetParam(QelPIBY2);
  return {-pole, pole};
}

// The latitude of the point is that of its foot, however far it is from the centre: 3 out and 3 up
// gives pi/4. As radius is 0 or more, the answer stays between the poles and is never opposite,
// and nearV isn't needed.
QelRevolvedSurfaceKvo::Foot QelSphereKvo::FindFoot(double radius, double height, double) const {
  return {GetTurn().GetParam(std::atan2(height, radius))};
}

QelSolutionDiagnostic QelSphereKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  const QelSolutionDiagnostic found = GetParam(point, param, GetMaxLimits());
  // Any u fits a point on the axis. With no limits given, the middle u of the base gives way to
  // parameter 0, folded by the turn; v is kept.
  if (found == QelSolutionSingular)
    param = ParamAt(GetTurn().Fold(0, GetToleranceObject()), param.GetLocalParamV());
  return found;
}

QelSolutionDiagnostic QelSphereKvo::GetParam(const QelMathPoint& point, QelSurParam& param,
                                             const QelSurLimits& limits) const {
  // Only the exact centre is refused: any other point has a direction, and with it a nearest
  // place. The overload without limits comes through here as well.
  if (point.DistanceTo(GetOrigin()) == 0)
    QelGeometricObjectsInputError(QelErrorManyParams)
        .SetParameters(3, point.GetX(), point.GetY(), point.GetZ())
        .Explain("Point: the centre of a sphere, as near to one of its points as to any other")
        .Throw("QelSphereKvo", __LINE__);
  return QelRevolvedSurfaceKvo::GetParam(point, param, limits);
}

// Gives the place of the point as a fraction of the way between two ends of an iso-parametric
// curve. With ends at 0 and pi/2, a point at pi/8 gives 0.25.
QelSolutionDiagnostic QelSphereKvo::GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                                     const QelSurParam& from, const QelSurParam& to,
                                                     double& ratio) const {
  const std::unique_ptr<QelMathCurve> curve(GetMathCurve(iso, from));
  if (!curve) RefuseOperation("GetParam");
  const auto& circle = static_cast<const QelMathCircle&>(*curve);
  double t;
  if (!circle.Project(point, t)) return QelSolutionSingular;

  // Along a meridian v changes, along a parallel u, so the ends are read from that parameter.
  const bool isMeridian = iso == QelIsoParameterU;
  const double start = GetTurn().GetAngle(isMeridian ? from.GetLocalParamV() : from.GetLocalParamU());
  const double end = GetTurn().GetAngle(isMeridian ? to.GetLocalParamV() : to.GetLocalParamU());
  const double middle = 0.5 * (start + end), half = 0.5 * std::abs(end - start);
  // Until the last step ratio holds an angle, taken in the turn nearest to the middle of the
  // range. For ends at 3 and 4, a circle angle of -2.5 becomes 3.78.
  ratio = middle + std::remainder(circle.ConvertParamToAngle(t) - middle, Qel2PI);
  // Far from the origin, an end is known no better than its coordinates.
  const QelTolerance& tolerance = GetToleranceObject();
  // Divided by the radius of this circle, the margin becomes an angle, which is wider on small
  // parallels near a pole.
  const double noise = tolerance.Margin(point.DistanceTo(QelMathO), 0) / circle.GetRadius();
  if (std::abs(ratio - middle) > half + std::max(tolerance.GetRelative(), noise)) return QelSolutionNone;
  // The clamp takes back what the tolerance let through. The difference keeps its sign, so ends
  // may run downwards: from 1 to 0, an angle of 0.25 gives 0.75.
  if (start != end) ratio = std::clamp((ratio - start) / (end - start), 0.0, 1.0);
  return QelSolutionOne;
}

// --- Evaluation

void QelSphereKvo::EvalProfile(double v, int order, double* radius, double* height) const {
  const double k = GetTurn().GetAngularSpeed();
  const QelAngleSinCos latitude(k * v);
  radius[0] = _radius * latitude.cosine;
  height[0] = _radius * latitude.sine;
  // Each order follows from the one before, as r' = -k * h and h' = k * r. For R = 2, k = 0.5 and
  // v = 0, r is 2, 0, -0.5 and h is 0, 1, 0. The speed is k * R everywhere, as the base's
  // EvalOffsetRow needs.
  for (int i = 1; i <= order; ++i) {
    radius[i] = -k * height[i - 1];
    height[i] = k * radius[i - 1];
  }
}

// One equation for each coordinate, with the axes already scaled by the radius. The two indices
// make no difference.
QelSurfaceEquation QelSphereKvo::CreateLocalEquation(int, int) const {
  const Frame& frame = GetFrame();
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    equation[k] = std::make_unique<QelPolarSphereEquation>(
        frame.origin[k], _radius * frame.x[k], _radius * frame.y[k], _radius * frame.z[k],
        GetTurn().GetAngularSpeed(), &GetToleranceObject());
  }
  return equation;
}

std::unique_ptr<QelMathFunctionRN> QelSphereKvo::CreateImplicitEquation() const {
  return std::make_unique<QelSphereImplicitEquation>(GetOrigin(), _radius);
}

// --- Iso-parametric curves

QelIsoParameter QelSphereKvo::IsLinear() const { return QelIsoParameterNone; }

QelIsoParameter QelSphereKvo::IsCircular() const { return QelIsoParameterUV; }

QelMathCurve* QelSphereKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso != QelIsoParameterU) return QelRevolvedSurfaceKvo::GetMathCurve(iso, param);
  const double k = GetTurn().GetAngularSpeed();
  const Frame& frame = GetFrame();
  // A full circle through both poles in the plane of E and Z. Its angle starts at the equator and
  // grows by k, so its parameter is v itself. The caller owns it.
  return new QelMathCircle(frame.origin, frame.GetRadial(k * param.GetLocalParamU()), frame.z, _radius, k, 0);
}

QelCurve* QelSphereKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                               QelGeoFactory* factory) const {
  // The base handles parallels, and calls without a factory; what follows needs one.
  if (!factory || iso == QelIsoParameterV)
    return QelRevolvedSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);
  if (iso != QelIsoParameterU) return nullptr;
  const Frame& frame = GetFrame();
  const QelMathVector radial = frame.GetRadial(GetTurn().GetAngle(param.GetLocalParamU()));
  // With E first and Z second, angles in this plane are latitudes, so the arc can grow as far as
  // the poles.
  return MakeArc(*factory, _radius, QelMathPlane(frame.origin, radial, frame.z), {-QelPIBY2, QelPIBY2},
                 {GetParallelStartAngle(), GetParallelEndAngle()});
}

// --- Boxes

QelMathInterval QelSphereKvo::GetProfileExtent(const QelMathInterval& v, double a, double c) const {
  // a * r + c * h is R * (a * cos + c * sin) of the latitude. The radius is positive, so the
  // bounds keep their order.
  return ACosPlusBSin(v * GetTurn().GetAngularSpeed(), a, c) * _radius;
}

// --- Copies and motions

void QelSphereKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelRevolvedSurfaceKvo::CopyDefinition(source, manager);
  _radius = static_cast<const QelSphereKvo&>(source)._radius;
}

// The base adapts the turn first; the radius is this class's own and is scaled here.
void QelSphereKvo::ScaleProfile(const QelScaledParams& params) {
  QelRevolvedSurfaceKvo::ScaleProfile(params);
  StoreSize(GetFrame(), _radius * params.GetRatio());
}

bool QelSphereKvo::MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                              double& factor, double& offset) const {
  const auto& sphere = static_cast<const QelSphereKvo&>(other);
  const QelTolerance& tolerance = GetToleranceObject();
  const double radius = ratio * _radius;
  // Written as a negated comparison so that a radius that isn't a number is refused as well.
  if (!(std::abs(radius - sphere._radius) <= tolerance.Margin(radius, sphere._radius))) return false;
  const QelMathPoint& center = sphere.GetOrigin();
  // A sphere has no freedom along its axis: the shift must be too small to tell the two centres
  // apart.
  if (!tolerance.AreConfused(center, center + shift * sphere.GetFrame().z)) return false;
  // Equal latitudes give v' = sense * k / k' * v. With k = 0.1 and k' = 0.2, v = 10 becomes 5,
  // both at 1 radian. Equator goes to equator, hence no offset.
  factor = sense * GetTurn().GetAngularSpeed() / sphere.GetTurn().GetAngularSpeed();
  offset = 0;
  return true;
}

QelSurface* QelSphereKvo::OffsetProfile(QelGeoFactoryProtected& target, double distance,
                                        const QelSurLimits& limits, QelMathTransformation2D*&) const {
  // The offset direction h' * E - r' * Z points away from the centre, so the distance adds to the
  // radius: 5 with -2 gives 3. An inward distance of the radius or more is refused.
  const double radius = _radius + distance;
  QelCheckPositive(radius, "Radius");
  const QelMathInterval range = GetProfileRange(), v = limits.GetRangeV();
  // Limits may be longer than the profile, so they are cut at the poles.
  const double low = std::max(v.GetLow(), range.GetLow()), high = std::min(v.GetHigh(), range.GetHigh());
  return target.Create<QelSphereKvo>([&](QelSphereKvo& sphere) {
    const QelParamTurn& turn = GetTurn();
    sphere.CheckSize(radius, Qel2PI, turn.GetAngle(high - low));
    // With the same turn, a point and its offset have the same parameters, and the map can stay
    // null. In u the new sphere gets the whole turn, which is why a full one is checked above.
    sphere.SetTurn(turn);
    sphere.StoreSize(GetFrame(), radius);
    sphere.StoreRecordedLimits(turn.GetLow(), low, turn.GetHigh(), high);
  });
}

// --- Comparison and dump

bool QelSphereKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                     QelCompareResult& result) const {
  // A different radius settles the comparison, and the base is then not asked.
  return SameData(_radius, static_cast<const QelSphereKvo&>(other)._radius, context.GetTolerance(), result) &&
         QelRevolvedSurfaceKvo::CompareDefinition(other, context, result);
}

// The directions are written with the length of the radius, not as unit vectors, and the limits as
// angles.
void QelSphereKvo::Dump(QelKvoOutput& output) const {
  const Frame& frame = GetFrame();
  output << " Dump Sphere values : \n"
         << " --------------------_\n"
         << " Center               : " << frame.origin << "\n"
         << " Direction U          : " << _radius * frame.x << "\n"
         << " Direction V          : " << _radius * frame.y << "\n"
         << " Direction W          : " << _radius * frame.z << "\n"
         << " Radius               : " << _radius << "\n"
         << " Meridians from " << GetStartAngle() << " to " << GetEndAngle() << "\n"
         << " Parallels from " << GetParallelStartAngle() << " to " << GetParallelEndAngle() << "\n"
         << " Parametrization Unit : " << GetTurn().GetLength() << "\n";
}
