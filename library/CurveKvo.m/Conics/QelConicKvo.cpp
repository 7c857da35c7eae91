/*
 * Implements what circles and ellipses share, from set-up to comparison. Centre, two unit
 * directions, half axes and parameter turn define the conic; the turn translates between stored
 * parameters and angles, so limits, evaluation and point search rely on it. Changes check first
 * and assign afterwards, then rebuild the cached vectors with Prepare if axes or directions are
 * new, since evaluation reads those vectors. Similitudes can alter the conic in place, whereas
 * other affine motions make a new circle or ellipse through the factory and report how the
 * parameters map.
 */
#include "library/CurveKvo.m/Conics/QelConicKvo.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Conics/QelConicAffineImage.h"
#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/QelScaledParams.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoQueryManager.h"

namespace {

// In a plane with the directions that the image refers to. Null without a factory.
QelConic* CreateConic(QelGeoFactory* factory, const QelMathPlane& plane, const QelConicImage& image) {
  if (!factory) return nullptr;
  const double turn = image.axisAngle;
  // Axes this close count as equal, and the circle gets their mean as radius. It keeps the plane's
  // directions, so the axis angle goes into the ends: axis angle 0.5 and start 0.2 give a start at
  // 0.7.
  if (image.major - image.minor < image.minor * QelGetDefaultTolerance().GetRelative())
    return factory->CreateCircle(0.5 * (image.major + image.minor), plane, turn + image.start,
                                 turn + image.end);
  QelMathVector e1, e2;
  plane.GetDirections(e1, e2);
  const double c = std::cos(turn), s = std::sin(turn);
  // Here the plane itself is turned until its first direction lies on the major axis, so the ends
  // stay as they are.
  return factory->CreateEllipse(image.major, image.minor,
                                QelMathPlane(plane.GetOrigin(), c * e1 + s * e2, c * e2 - s * e1),
                                image.start, image.end);
}

}  // namespace

// --- Set-up

void QelConicKvo::Define(const QelMathPlane& plane, double major, double minor, double startAngle,
                         double endAngle) {
  QelCheckPlaneDirections(plane);
  CheckLength(major, endAngle - startAngle);
  _turn = FindTurn(major, minor);
  _center = plane.GetOrigin();
  plane.GetDirections(_u, _v);
  _major = major;
  _minor = minor;
  // Needs the new turn, whose unit and length make parameters of the angles. With radius 10 and
  // unit 1, an end at a quarter turn becomes 15.71.
  _start = _turn.GetParam(startAngle);
  _end = _turn.GetParam(endAngle);
  _turn.PlaceAround(_start, _end, GetToleranceObject());
  Prepare();
  DefinitionHasChanged();
}

void QelConicKvo::CheckLength(double major, double radians) const {
  // The error is asked for as a value and thrown from here under this class's name. For an ellipse
  // the product is an upper bound of the length, as no radius exceeds the major half axis.
  if (const std::unique_ptr<QelError> error = CheckCurveLength(radians * major, QelReturnError))
    error->Throw("QelConicKvo", __LINE__);
}

void QelConicKvo::SetCenter(const QelMathPoint& center) {
  CheckPoint(center, QelThrowError);
  _center = center;
  // The cached vectors are measured from the centre, so moving it needs no Prepare.
  DefinitionHasChanged();
}

QelParamTurn QelConicKvo::FindTurn(double major, double minor) const {
  const double length = GetReferenceLength(major, minor);
  // An inserted conic keeps its angles by a change of unit: when the length goes from 10 to 20,
  // unit 1 becomes 2 and parameter 10 stays at 1 rad. Before insertion there is no old unit to
  // carry over.
  const QelParamTurn turn = IsInserted() ? _turn.WithLength(length) : QelParamTurn(length);
  QelCheckTurn(turn, major == minor ? "Radius" : "Major Axis", major);
  return turn;
}

void QelConicKvo::ChangeAxes(double major, double minor) {
  // Comes first because it can refuse the axes and starts from the old turn. The ends aren't
  // touched: their parameters keep their angles.
  _turn = FindTurn(major, minor);
  _major = major;
  _minor = minor;
  Prepare();
  DefinitionHasChanged();
}

void QelConicKvo::GetPlane(QelMathPlane& plane) const { plane = QelMathPlane(_center, _u, _v); }

double QelConicKvo::GetEccentricity() const {
  const double ratio = _minor / _major;
  // Equals 1 - ratio^2, but keeps its digits when the axes are nearly equal. Half axes 5 and 3
  // give 0.4 * 1.6 = 0.64, hence 0.8.
  return std::sqrt((1 - ratio) * (1 + ratio));
}

void QelConicKvo::Prepare() {
  _atStart = _major * _u;
  _atQuarter = _minor * _v;
}

// --- Limits and parameters

void QelConicKvo::GetMaxLimits(QelCrvLimits& limits) const {
  SetLimitsOf(_turn.GetLow(), _turn.GetHigh(), limits);
}

void QelConicKvo::SetLimitsWithin(const QelCrvLimits& limits, const char* startName, const char* endName) {
  double start, end;
  CheckLimits(limits, start, end);
  QelCheckRange(startName, endName, start, end, _turn.GetLow(), _turn.GetHigh(), GetToleranceObject());
  StoreLimits(start, end);
}

double QelConicKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return _turn.GetAngle(param.GetLocalParam());
}

void QelConicKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  CreateParam(_turn.GetParam(natural), param);
}

QelSolutionDiagnostic QelConicKvo::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const QelMathVector arm = point - _center;
  const double x = arm * _u, y = arm * _v;
  // The centre has no angle; param is left untouched.
  if (std::abs(x) < tolerance.GetTinyLength() && std::abs(y) < tolerance.GetTinyLength())
    return QelSolutionSingular;
  // Dividing x and y by their half axes would make a circle of the ellipse; multiplying both by
  // major * minor spares the divisions. With axes 5 and 3 the point (3, 2.4) gives atan2(12, 9),
  // the angle with cosine 0.6 and sine 0.8. For a point off an ellipse the result is in general
  // not the nearest one.
  param = ParamAt(_turn.Fold(_turn.GetParam(std::atan2(_major * y, _minor * x)), tolerance));
  return _turn.IsOnSeam(param.GetLocalParam(), GetParamMargin(point, param)) ? QelSolutionOnSeam
                                                                             : QelSolutionOne;
}

double QelConicKvo::GetParamMargin(const QelMathPoint& point, const QelCrvParam& param) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const double noise = tolerance.Margin(point.DistanceTo(QelMathO), _center.DistanceTo(QelMathO));
  // Divided by the curve's speed, a distance becomes a width in the parameter. The first term is a
  // floor: the relative tolerance taken as an angle.
  return std::max(_turn.GetParam(tolerance.GetRelative()), noise / EvalFirstDeriv(param).Norm());
}

// --- Evaluation

void QelConicKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  const double speed = _turn.GetAngularSpeed(), angle = speed * param.GetLocalParam();
  const double c = std::cos(angle), s = std::sin(angle);
  const QelMathVector radius = c * _atStart + s * _atQuarter;
  // The caller's array needs room for order + 1 vectors, up to four: nothing beyond out[3] is
  // written.
  out[0] = _center - QelMathO + radius;
  if (order >= 1) out[1] = speed * (c * _atQuarter - s * _atStart);
  if (order >= 2) out[2] = -speed * speed * radius;
  if (order >= 3) out[3] = -speed * speed * out[1];
}

QelCurveEquation QelConicKvo::GetArcEquation(int) const {
  const auto make = [this](int k) {
    return std::make_unique<QelMathTrigonometricX>(_atStart[k], _atQuarter[k], _center[k],
                                                   _turn.GetAngularSpeed(), &GetToleranceObject());
  };
  return {make(0), make(1), make(2)};
}

int QelConicKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                  QelSetOfCrvParams* out) const {
  if (!plane) return QelProjectionNotHandled;
  return QelProjectConic(*this, _center, _major * _u, _minor * _v, GetStartAngle(), GetEndAngle(), plane,
                         result, in, out);
}

// --- Copies and motions

bool QelConicKvo::IsInvariant(const QelMathTransformation& transformation,
                              QelMathTransformation1D* map) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const double margin = tolerance.GetSquareThreshold() * tolerance.GetSquareScale();
  const auto stays = [&](const QelMathPoint& point) {
    return point.SquareDistanceTo(transformation * point) <= margin;
  };
  const QelMathVector normal = _u ^ _v, u = transformation * _u;
  if (!transformation.IsIsometry() || !stays(_center) || !normal.IsParallel(transformation * normal))
    return false;
  if (_major - _minor > tolerance.GetTinyLength() && !_u.IsParallel(u)) return false;
  if (!stays(EvalPoint(ParamAt(_turn.GetLow())))) return false;
  if (map) {
    // The sense is -1 when the image runs backwards about the old normal; the shift is the angle
    // from U to its image. A half turn about U gives -1 and 0, so t goes to -t.
    const double sense = std::copysign(1.0, (u ^ transformation * _v) * normal);
    map->SetCoef(sense, _turn.GetParam(std::atan2((_u ^ u) * normal, _u * u)));
  }
  return true;
}

void QelConicKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& conic = static_cast<const QelConicKvo&>(source);
  CopyLimits(conic);
  _center = conic._center;
  _u = conic._u;
  _v = conic._v;
  _major = conic._major;
  _minor = conic._minor;
  _turn = conic._turn;
  Prepare();
}

void QelConicKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  if (!motion.IsSimilitude()) RefuseOperation("Move3D");
  const QelMathPoint center = motion * _center;
  CheckPoint(center, QelThrowError);
  _center = center;
  _u = motion * _u;
  _v = motion * _v;
  // A scaling stretches the directions too. They go back to length 1, and the ratio goes into the
  // half axes instead.
  _u.Normalize();
  _v.Normalize();
  _major *= params.GetRatio();
  _minor *= params.GetRatio();
  _start *= params.GetParamFactor();
  _end *= params.GetParamFactor();
  // Must follow the new axes, from which it takes the length. The angle t * Unit / L stays when
  // both factors multiply to the ratio: at ratio 2, either the unit or the parameters double.
  _turn = QelParamTurn(GetReferenceLength(_major, _minor), _turn.GetUnit() * params.GetUnitFactor(),
                       _turn.GetLow() * params.GetParamFactor());
  Prepare();
}

QelGeometry* QelConicKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  return motion && !manager.IsSimilitude() ? CreateAffineImage(*motion, manager)
                                           : QelMonoArcCurveKvo::CloneAndMove3D(manager);
}

QelGeometry* QelConicKvo::CreateAffineImage(const QelMathTransformation& motion,
                                            QelTransfoManager& manager) const {
  // The plane's second direction lies on the side of q: the image runs in the same sense.
  const QelMathVector p = motion * _atStart, q = motion * _atQuarter;
  // In general p and q are no longer orthogonal. Written in the plane's directions they become
  // pairs of numbers, from which the principal axes follow.
  const QelMathPlane plane(motion * _center, p, q);
  QelMathVector e1, e2;
  plane.GetDirections(e1, e2);
  const std::optional<QelConicImage> image = QelConicAffineImage(
      {p * e1, p * e2}, {q * e1, q * e2}, GetStartAngle(), GetEndAngle(), GetToleranceObject());
  if (!image) RefuseOperation("CloneAndMove3D");
  QelConic* const conic = CreateConic(manager.GetFactory(), plane, *image);
  if (!conic) return QelNoObject();
  auto& copy = static_cast<QelConicKvo&>(*conic->GetImplKvo());
  // Equal steps in angle are different steps in parameter. A circle of radius 10, unit 1 and start
  // 0, stretched by 2 along U, becomes an ellipse with half axes 20 and 10 and L = 22.36. The
  // factor is 2.236, and parameter 10 goes to 22.36: 1 rad on both.
  const double factor = _turn.GetAngularSpeed() / copy._turn.GetAngularSpeed();
  const QelMathTransformation1D map(factor, copy._start - factor * _start);
  copy._turn.SetLow(map.Apply(_turn.GetLow()));  // an arc can be widened to the same turn
  if (!map.IsIdentity()) manager.SetTransfoW(GetInterface(), map);
  return conic;
}

// A conic stands on nothing that could be asked too, and its greatest limits can't be cut.
void QelConicKvo::PropagateQuery(QelIKvoUnknown*, const QelCrvLimits&, QelKvoQueryManager& manager) {
  if (manager.QueryKind > QelKvoCutLimits) QelKvonull();
}

// --- Comparison

bool QelConicKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                    QelCompareResult& result) const {
  const auto& conic = static_cast<const QelConicKvo&>(other);
  const double tolerance = context.GetTolerance();
  // The chain stops at the first part that differs. The low end of the turn counts just on
  // request, as equal arcs can have it in different places.
  return CompareLimits(conic, context, result) &&
         SameData(_turn.GetUnit(), conic._turn.GetUnit(), tolerance, result) &&
         SameData(_major, conic._major, tolerance, result) &&
         SameData(_minor, conic._minor, tolerance, result) &&
         (!context.GetCheckCircleMaxLimits() ||
          SameData(_turn.GetLow(), conic._turn.GetLow(), tolerance, result)) &&
         SameData(_center, conic._center, tolerance, result) && SameData(_u, conic._u, tolerance, result) &&
         SameData(_v, conic._v, tolerance, result);
}
