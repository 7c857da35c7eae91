/*
 * Evaluates and changes circles and ellipses in the parameter plane of a surface, given as a
 * centre plus cos a times _atStart plus sin a times _atQuarter. StoreShape derives these two
 * vectors from _shape, so they must change together, and _turn converts between angles and
 * parameters. FindLimitsOnSupport finds the arc within the sides of the surface; limits,
 * closedness and the search for a point's parameter rest on it. Under a motion of the plane,
 * TransformDefinitionUV changes the conic in place for similitudes, while CreateImageUV makes a
 * new conic for other maps.
 */
#include "library/CurveKvo.m/PConics/QelPConicKvo.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Conics/QelConicAffineImage.h"
#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"
#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelString.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelGeoFactoryProtected.h"

namespace {

QelMathVector2D DirectionAt(double angle) { return {std::cos(angle), std::sin(angle)}; }

QelMathVector2D ValuesOf(const QelSurParam& place) {
  double u, v;
  place.GetParams(u, v);
  return {u, v};
}

// How far an ellipse with these two conjugate half axes reaches in a coordinate.
double ReachOf(const QelMathVector2D& p, const QelMathVector2D& q, int k) { return std::hypot(p[k], q[k]); }

}  // namespace

QelPCurve* QelPConicKvo::CreateFrom(const QelConicImage& image, const QelMathVector2D& center,
                                    QelSurface* support) {
  QelGeoFactoryProtected& factory = QelCreatorOf(support->GetContainer());
  const double turn = image.axisAngle;
  // Nearly equal half axes make a circle with their mean as radius. The test expects major to be
  // no less than minor.
  if (image.major - image.minor < image.minor * QelGetDefaultTolerance().GetRelative()) {
    const double radius = 0.5 * (image.major + image.minor);
    return factory.Create<QelPCircleKvo>([&](QelPCircleKvo& circle) {
      // A circle has no offset, so the direction of the axis goes into its angles: axis angle 0.5
      // and start 0.2 make it start at 0.7. An ellipse keeps the angles and takes 0.5 as its
      // offset.
      circle.Define({center, radius, radius, 0}, turn + image.start, turn + image.end, support);
    });
  }
  return factory.Create<QelPEllipseKvo>([&](QelPEllipseKvo& ellipse) {
    ellipse.Define({center, image.major, image.minor, std::max(turn, 0.0)}, image.start, image.end, support);
  });
}

// --- Set-up

void QelPConicKvo::Define(const Shape& shape, double startAngle, double endAngle, QelSurface* support) {
  // The turn and the start parameter are checked before anything is stored.
  const QelParamTurn turn = FindTurn(shape);
  QelCheckNumber(turn.GetParam(startAngle), GetStartName());
  // The support has to be there before StoreShape, which asks the surface for its parameter
  // reference.
  SubscribeToSupport(support);
  StoreShape(shape);
  _turn = turn;
  // The angles become parameters by the turn just stored. On a circle of radius 2 with unit 1,
  // angle 1.5 gives 3.
  _start = _turn.GetParam(startAngle);
  _end = _turn.GetParam(endAngle);
  _turn.PlaceAround(_start, _end, GetToleranceObject());
  DefinitionHasChanged();
}

// Works out and checks the turn for a shape without storing it, so that Define and ChangeShape can
// still refuse with the conic unchanged.
QelParamTurn QelPConicKvo::FindTurn(const Shape& shape) const {
  const double length = GetLengthOf(shape);
  const QelParamTurn turn = IsInserted() ? _turn.WithLength(length) : QelParamTurn(length);
  QelCheckTurn(turn, IsCircle() ? "Radius" : "Axes", length);
  return turn;
}

double QelPConicKvo::GetLengthOf(const Shape& shape) const {
  // Half axes 3 and 4 count as length 5.
  return IsCircle() ? shape.major : std::hypot(shape.major, shape.minor);
}

void QelPConicKvo::StoreShape(const Shape& shape) {
  // What a record tells, in local values of a patch, is the same place.
  const QelSurParam place(shape.center[0], shape.center[1], Surface().GetParamReference());
  _shape = shape;
  _shape.center = ValuesOf(place);
  const QelMathVector2D axis = DirectionAt(shape.offset);
  _atStart = shape.major * axis;
  // The second half axis is the first direction turned by a quarter. Half axes 3 and 2 with offset
  // 0 give (3, 0) and (0, 2).
  _atQuarter = shape.minor * QelMathVector2D(-axis[1], axis[0]);
}

void QelPConicKvo::ChangeShape(const Shape& shape) {
  // FindTurn can refuse, so it runs before the shape is stored.
  const QelParamTurn turn = FindTurn(shape);
  StoreShape(shape);
  _turn = turn;
  DefinitionHasChanged();
}

QelSurParam QelPConicKvo::GetCenter() const {
  return {_shape.center[0], _shape.center[1], Surface().GetParamReference()};
}

void QelPConicKvo::SetCenter(const QelSurParam& center) {
  QelCheckParam(center);
  Shape shape = _shape;
  shape.center = ValuesOf(center);
  ChangeShape(shape);
}

// The whole conic has to fit, not just the arc in use; the limit angles are not even passed. It
// works on the given shape, so it can run before anything is stored.
void QelPConicKvo::CheckFit(const Shape& shape, const QelSurfaceKvo& surface) const {
  double least[2], most[2];
  surface.GetMaxLimits().GetExtremities(least[0], least[1], most[0], most[1]);
  const QelMathVector2D axis = DirectionAt(shape.offset);
  for (const int k : {0, 1}) {
    // Coordinate k is a cosine plus a sine term, and its peak is the root of the sum of their
    // squares. Half axes 2 and 1 with offset 0 reach 2 in u and 1 in v; turned by 45 degrees they
    // reach about 1.58 in both.
    const double reach = ReachOf(shape.major * axis, shape.minor * QelMathVector2D(-axis[1], axis[0]), k);
    const double low = shape.center[k] - reach, high = shape.center[k] + reach;
    const double margin = GetSideMargin(std::max(std::abs(least[k]), std::abs(most[k])));
    if (!(low >= least[k] - margin && high <= most[k] + margin))
      QelGeoObInError(0, GetSizeMessage())
          .SetParameters(2, QelNumberText(std::max(high, -low)), QelNumberText(std::max(most[k], -least[k])))
          .Explain(IsCircle() ? "Circle" : "Ellipse", ": its ", k == 0 ? "u" : "v", " runs from ", low,
                   " to ", high, ", must lie between ", least[k], " and ", most[k])
          .Throw("QelPConicKvo", __LINE__);
  }
}

// --- Limits and parameters

// Beyond each side that the conic passes lies one arc, and the limits end where the next of them begins.
bool QelPConicKvo::FindLimitsOnSupport(double& low, double& high) const {
  double sides[2][2];  // of u and v
  Surface().GetMaxLimits().GetExtremities(sides[0][0], sides[1][0], sides[0][1], sides[1][1]);
  const double middle = 0.5 * (GetStartAngle() + GetEndAngle());
  // The search starts with two turns on either side of the arc's middle; each side that cuts the
  // conic narrows it.
  double first = middle - 2 * Qel2PI, last = middle + 2 * Qel2PI;
  bool isCut = false;
  for (const int k : {0, 1}) {
    const double reach = ReachOf(_atStart, _atQuarter, k);
    const double farthest = std::max(std::abs(sides[k][0]), std::abs(sides[k][1]));
    // The angle at which coordinate k is greatest; its least value lies half a turn away.
    const double towardsHigh = std::atan2(_atQuarter[k], _atStart[k]);
    for (const int side : {0, 1}) {
      const double room = side == 1 ? sides[k][1] - _shape.center[k] : _shape.center[k] - sides[k][0];
      // A side that the conic touches, or passes by no more than the margin, does not cut it.
      if (!(room < reach - GetSideMargin(farthest))) continue;
      isCut = true;
      const double beyond = side == 1 ? towardsHigh : towardsHigh + QelPI;
      // Up to this angle on either side of the peak the conic is beyond the side. For radius 2 and
      // room 1 it is acos(0.5), a third of pi. A room below -reach would leave the range of acos;
      // the bound of -1 makes the whole turn lie beyond.
      const double halfWidth = std::acos(std::max(room / reach, -1.0));
      // The first peak at or after the middle ends the arc, and the one a turn earlier begins it.
      // With the peak at 0, the middle at pi and a half width of pi / 3, the arc runs from about
      // 1.05 to 5.24.
      const double next = beyond + Qel2PI * std::ceil((middle - beyond) / Qel2PI);
      last = std::min(last, next - halfWidth);
      first = std::max(first, next - Qel2PI + halfWidth);
    }
  }
  constexpr double kRounding = 1e-9;
  // On false low and high are not written, so callers that set them to the whole turn go on with
  // that. It is also the answer when the current arc reaches out of the arc found.
  if (!isCut || !(first <= GetStartAngle() + kRounding && last >= GetEndAngle() - kRounding)) return false;
  // The current ends are always included, so rounding cannot put them outside their own greatest
  // limits.
  low = std::min(_turn.GetParam(first), _start);
  high = std::max(_turn.GetParam(last), _end);
  return true;
}

void QelPConicKvo::GetMaxLimits(QelCrvLimits& limits) const {
  limits = QelCrvLimits();
  if (!FindSurface()) return;
  double low = _turn.GetLow(), high = _turn.GetHigh();
  // The answer is not needed: the whole turn stays when nothing cuts the conic.
  FindLimitsOnSupport(low, high);
  SetLimitsOf(low, high, limits);
}

void QelPConicKvo::SetLimits(const QelCrvLimits& limits) {
  double start, end, low = _turn.GetLow(), high = _turn.GetHigh();
  CheckLimits(limits, start, end);
  FindLimitsOnSupport(low, high);
  QelCheckRange(GetStartName(), GetEndName(), start, end, low, high, GetToleranceObject());
  end = std::max(start, end);  // it may lie below by the margin
  // The turn moves after the range check, so refused limits do not shift it.
  KeepLimitsInTurn(start, end);
  StoreLimits(start, end);
}

// Unlike SetLimits, this moves the turn to the arc before the range is checked. On an uncut circle
// whose turn runs from 0 to 6.28, an arc from 7 to 8 is out of range for SetLimits alone but is
// accepted here.
void QelPConicKvo::SetArc(const QelCrvLimits& limits) {
  double start, end;
  CheckLimits(limits, start, end);
  KeepLimitsInTurn(start, end);
  SetLimits({start, std::min(end, _turn.GetHigh()), GetParamReference()});  // a turn too long by rounding
}

// Limits within the turn, up to the margin, leave it where it is, so the seam does not move
// without need.
void QelPConicKvo::KeepLimitsInTurn(double start, double end) {
  const double margin = GetToleranceObject().Margin(_turn.GetLow(), _turn.GetHigh());
  if (!(start >= _turn.GetLow() - margin && end <= _turn.GetHigh() + margin))
    _turn.PlaceAround(start, end, GetToleranceObject());
}

bool QelPConicKvo::IsClosed() const {
  double low, high;
  // Closed tells of the whole conic, not of the arc in use: on a plane it is always so, elsewhere
  // when no arc within the sides is found.
  return FindSurface() && (IsOnPlane() || !FindLimitsOnSupport(low, high));
}

double QelPConicKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return _turn.GetAngle(param.GetLocalParam());
}

void QelPConicKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  CreateParam(_turn.GetParam(natural), param);
}

double QelPConicKvo::GetParamResolution(const QelCrvLimits&) const {
  // The distance of the centre counts as well as the size, so the resolution gets coarser far from
  // the origin. Radius 1 around (10, 0) gives about 10.39 + 10, times the numerical tolerance.
  const double length = 3 * std::sqrt(3.0) * (_shape.major + _shape.minor);
  return (length + std::abs(_shape.center[0]) + std::abs(_shape.center[1])) *
         GetToleranceObject().GetNumerical();
}

QelSolutionDiagnostic QelPConicKvo::GetParamUV(const QelSurParam& point, QelCrvParam& param) const {
  const QelTolerance& tolerance = GetToleranceObject();
  if (!FindSurface()) return QelSolutionNone;
  const QelMathVector2D arm = ValuesOf(point) - _shape.center;
  // The centre lies in no direction from itself, so no angle can be told.
  if (std::abs(arm[0]) < tolerance.GetTinyLength() && std::abs(arm[1]) < tolerance.GetTinyLength())
    return QelSolutionSingular;
  // Dividing by the squared half axes gives the cosine and the sine of the conic's own angle, not
  // of the direction to the point. With half axes 3 and 2, the arm (0, 2) gives 0 and 4 / 4 = 1, a
  // quarter turn. Whether the point is on the conic is not tested.
  const double along = (arm * _atStart) / (_shape.major * _shape.major);
  const double across = (arm * _atQuarter) / (_shape.minor * _shape.minor);
  const double value = _turn.GetParam(std::atan2(across, along));
  QelParamTurn turn = _turn;
  double low, high;
  const bool isCut = FindLimitsOnSupport(low, high);  // then it has ends, and no seam
  // The copy of the turn is centred on the arc, so a value on the arc is not folded to the other
  // end. For an arc from 1.05 to 5.24 and period 6.28 it starts near 0.
  if (isCut) turn.SetLow(0.5 * (low + high - turn.GetPeriod()));
  param = ParamAt(turn.Fold(value, tolerance));
  const double margin = turn.GetParam(tolerance.GetRelative());
  return !isCut && turn.IsOnSeam(param.GetLocalParam(), margin) ? QelSolutionOnSeam : QelSolutionOne;
}

// --- Evaluation and shape

void QelPConicKvo::EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const {
  const double speed = _turn.GetAngularSpeed(), angle = speed * param.GetLocalParam();
  const double c = std::cos(angle), s = std::sin(angle);
  const QelMathVector2D radius = c * _atStart + s * _atQuarter;
  out[0] = _shape.center + radius;
  if (order >= 1) out[1] = speed * (c * _atQuarter - s * _atStart);
  if (order >= 2) out[2] = -speed * speed * radius;
  // The third derivative is taken from out[1], which is filled by then.
  if (order >= 3) out[3] = -speed * speed * out[1];
}

QelCurveEquationUV QelPConicKvo::GetArcEquationUV(int) const {
  const auto make = [this](int k) {
    // The same cosine and sine terms as in EvalOrdersUV, one coordinate at a time. There is a
    // single arc, so its number is not used.
    return std::make_unique<QelMathTrigonometricX>(_atStart[k], _atQuarter[k], _shape.center[k],
                                                   _turn.GetAngularSpeed(), &GetToleranceObject());
  };
  return {make(0), make(1)};
}

// Succeeds when the support is a plane whose u and v directions are perpendicular and equally
// long, so that shapes keep their form in space. On failure the frame may be partly filled and
// must not be used.
bool QelPConicKvo::FindPlaneFrame(PlaneFrame& frame) const {
  if (!IsOnPlane()) return false;
  const QelSurParam center = GetCenter();
  Surface().EvalPoint(center, frame.origin);
  Surface().EvalFirstDeriv(center, frame.u, frame.v);
  frame.unit = frame.u.Norm();
  const double margin = GetToleranceObject().GetRelative() * frame.unit;
  // The scalar product grows with the square of the unit, hence the second factor in its margin.
  if (!(std::abs(frame.v.Norm() - frame.unit) <= margin &&
        std::abs(frame.u * frame.v) <= margin * frame.unit))
    return false;
  frame.u.Normalize();
  frame.v.Normalize();
  return true;
}

QelCurve* QelPConicKvo::CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                              QelSetOfCrvParams* out) const {
  if (!factory) return QelNoObject();
  PlaneFrame frame;
  if (!FindPlaneFrame(frame)) return nullptr;
  QelCurve* const curve = CreateInSpace(*factory, frame);
  QelCarryParams(GetLimits(), curve, false, in, out);
  return curve;
}

// --- Copies and motions

bool QelPConicKvo::IsInvariant2D(const QelMathTransformation2D& transformation,
                                 QelMathTransformation1D* map) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const auto stays = [&](const QelMathVector2D& place) {
    const QelMathPoint2D point = QelMathPoint2D() + place;
    return (transformation * point - point).Norm() <= tolerance.GetTinyLength();
  };
  // The centre and the low end of the greatest limits must both stay in place, which leaves the
  // identity and the mirror in the line through them.
  if (!transformation.IsIsometry() || !stays(_shape.center)) return false;
  const QelMathVector2D axis = DirectionAt(_shape.offset), image = transformation * axis;
  // Without equal half axes the major axis has to stay on its line too.
  if (std::abs(_shape.major - _shape.minor) > tolerance.GetTinyLength() && !axis.IsParallel(image))
    return false;
  QelMathVector2D start;
  EvalOrdersUV(GetMaxLimits().GetLow(), 0, &start);
  if (!stays(start)) return false;
  double area = 1;
  transformation.IsSimilitude(&area);
  // A mirror turns the parameter around. On a circle mirrored in the u direction the axis keeps
  // its angle, so the factor is -1 and the shift 0.
  if (map) map->SetCoef(std::copysign(1.0, area), _turn.GetParam(std::atan2(axis ^ image, axis * image)));
  return true;
}

void QelPConicKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& conic = static_cast<const QelPConicKvo&>(source);
  CopyLimits(conic);
  // As it is: the support of a moved copy can go around at other values already.
  _shape = conic._shape;
  _atStart = conic._atStart;
  _atQuarter = conic._atQuarter;
  _turn = conic._turn;
}

bool QelPConicKvo::CreateImageUV(const QelMathTransformation2D& transformation, QelSurface* support,
                                 QelPCurve*& image, QelMathTransformation1D& map) const {
  // False means that nothing was made; TransformDefinitionUV takes the similitudes. True with a
  // null image means that the map leaves no conic.
  if (transformation.IsSimilitude()) return false;
  image = nullptr;
  const std::optional<QelConicImage> shape =
      QelConicAffineImage(transformation * _atStart, transformation * _atQuarter, GetStartAngle(),
                          GetEndAngle(), GetToleranceObject());
  if (!shape) return true;
  const QelMathVector2D center = transformation * (QelMathPoint2D() + _shape.center) - QelMathPoint2D();
  image = CreateFrom(*shape, center, support);
  if (!image) return true;
  const auto& conic = static_cast<const QelPConicKvo&>(*image->GetImplKvo());
  const bool isReversed = shape->angles.Apply(1) < shape->angles.Apply(0);
  const double factor = (isReversed ? -1 : 1) * _turn.GetAngularSpeed() / conic._turn.GetAngularSpeed();
  // The shift takes _start to the matching end of the image. With speeds 1 and 0.5, _start 2 and
  // an image from 4 to 10, the map is 2 t + 0; reversed it is -2 t + 14, which takes 2 to 10.
  map.SetCoef(factor, (isReversed ? conic._end : conic._start) - factor * _start);
  return true;
}

// A similitude turns the axes, and a mirror reverses the angles. The axes of a circle stay those of the
// plane: there the turn is added to the angles.
QelMathTransformation1D QelPConicKvo::TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                            double growth) {
  double ratio = 0;
  // The refusal precedes every write, so the conic is unchanged after it.
  if (!transformation.IsSimilitude(&ratio) || !(std::abs(ratio) > 0 && std::isfinite(ratio)))
    RefuseOperation("ApplyTransformation2D");
  const double size = std::abs(ratio), sense = std::copysign(1.0, ratio);
  const double rounding = GetToleranceObject().GetNumerical();
  // What rounding has put below 0 stays there, rather than to come out as nearly a whole turn.
  const auto fold = [rounding](double angle) {
    return angle - Qel2PI * std::floor((angle + rounding) / Qel2PI);
  };
  const QelMathVector2D imageOfU = transformation * QelMathVector2D(1, 0);
  const double turn = std::atan2(imageOfU[1], imageOfU[0]);

  Shape shape = _shape;
  shape.center = transformation * (QelMathPoint2D() + _shape.center) - QelMathPoint2D();
  shape.major *= size;
  shape.minor *= size;
  const double oldStart = GetStartAngle();
  double shift = 0;
  if (IsCircle()) {
    shift = fold(turn);
  } else {
    // A mirror counts the offset the other way: if u goes to -u, the turn is pi, and offset 0.5
    // becomes pi - 0.5.
    shape.offset = std::max(fold(turn + sense * _shape.offset), 0.0);
  }
  // A mirrored angle is the shift minus the old one. Without a turn added, an arc from 1 to 2
  // would come to lie from -2 to -1; with it, the arc runs from about 4.28 to 5.28.
  if (sense < 0 && !(shift > rounding)) shift += Qel2PI;
  const double start = sense > 0 ? oldStart + shift : shift - GetEndAngle();
  // An arc from the first turn comes to start there.
  if (start >= Qel2PI - rounding && !(oldStart >= Qel2PI - rounding)) {
    // A circle's arc that starts at 5 and is turned by 2 would start at 7; with one turn less it
    // starts at about 0.72.
    shift -= Qel2PI;
  } else if (start < -rounding && !(oldStart < -rounding)) {
    shift += Qel2PI;
  }

  StoreShape(shape);
  // The length grows by the size, and the unit by size / growth, so parameters come out multiplied
  // by just the growth.
  QelParamTurn after(GetLengthOf(shape), _turn.GetUnit() * size / growth);
  const QelMathTransformation1D map(sense * growth, after.GetParam(shift));
  // A mirror swaps the ends, so the old high end gives the new low one; the limits below are
  // sorted for the same reason.
  after.SetLow(map.Apply(sense > 0 ? _turn.GetLow() : _turn.GetHigh()));
  const double ends[2] = {map.Apply(_start), map.Apply(_end)};
  _start = std::min(ends[0], ends[1]);
  _end = std::max(ends[0], ends[1]);
  _turn = after;
  return map;
}

// --- Comparison

bool QelPConicKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                       QelCompareResult& result) const {
  // The caller must pass a conic. Where the turn begins is compared just on request of the
  // context, as two conics can differ in that alone.
  const auto& conic = static_cast<const QelPConicKvo&>(other);
  const double tolerance = context.GetTolerance();
  return CompareLimits(conic, context, result) &&
         SameData(_shape.center, conic._shape.center, tolerance, result) &&
         SameData(_turn.GetUnit(), conic._turn.GetUnit(), tolerance, result) &&
         SameData(_shape.major, conic._shape.major, tolerance, result) &&
         SameData(_shape.minor, conic._shape.minor, tolerance, result) &&
         SameData(_shape.offset, conic._shape.offset, tolerance, result) &&
         (!context.GetCheckCircleMaxLimits() ||
          SameData(_turn.GetLow(), conic._turn.GetLow(), tolerance, result));
}
