/*
 * Holds a plane as a frame of an origin, two directions and a unit for each, and works out points,
 * parameters, equations, boxes, motions and offsets from it. A parameter is a length along a
 * direction divided by its unit, so u and v are expected to be unit vectors at right angles.
 * Limits are stored without being cut, and GetLimits cuts them to the room of the model on
 * reading. For motions, LiesOn decides whether a moved plane falls on another, and MapParams
 * relates the parameters of the two.
 */
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/functions/QelMathLinearRN.h"
#include "platform/functions/QelMathLinearXY.h"
#include "platform/interfaces/QelLine.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelModelRoom.h"

QEL_KVO_CLASS_ENTRY(QelPlane, QelPlaneKvo)

// --- Set-up

void QelPlaneKvo::Set(const QelMathPlane& plane) {
  QelCheckPlaneDirections(plane);
  // Working on a copy keeps the units of the old frame and leaves _frame untouched if the check of
  // the origin throws.
  Frame frame = _frame;
  frame.origin = plane.GetOrigin();
  plane.GetDirections(frame.u, frame.v);
  CheckPoint(frame.origin, QelThrowError);
  _frame = frame;
  // A plane already inserted keeps its limits and reports the change. A new one is made to reach
  // the infinite length each way: with 1000 and unit 2, from -500 to 500.
  if (IsInserted()) return DefinitionHasChanged();
  const double u = GetInfinite() / _frame.unitU, v = GetInfinite() / _frame.unitV;
  StoreLimits(-u, -v, u, v);
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());  // and again once the factory has it
}

// --- Limits and parameters

void QelPlaneKvo::GetLimits(QelSurLimits& limits) const {
  // The stored limits stay as they are, so a part cut off now can come back when the origin moves
  // or the model grows. Limits wholly outside the room collapse onto its nearer end.
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  const auto [lowU, lowV, highU, highV] = GetMaxLimits().GetExtremities();
  SetLimitsOf(std::clamp(startU, lowU, highU), std::clamp(startV, lowV, highV), std::clamp(endU, lowU, highU),
              std::clamp(endV, lowV, highV), limits);
}

void QelPlaneKvo::GetMaxLimits(QelSurLimits& limits) const {
  // The room is taken around the foot of the origin of space on the plane, not around the plane's
  // own origin. An origin 30 along u, with unit 2 and infinite length 1000, gives the middle -15
  // and the half width 500.
  const QelMathVector toMiddle = QelMathO - _frame.origin;
  const QelMathInterval u = QelModelRoom(toMiddle * _frame.u / _frame.unitU, GetInfinite() / _frame.unitU),
                        v = QelModelRoom(toMiddle * _frame.v / _frame.unitV, GetInfinite() / _frame.unitV);
  SetLimitsOf(u.GetLow(), v.GetLow(), u.GetHigh(), v.GetHigh(), limits);
}

void QelPlaneKvo::SetLimits(const QelSurLimits& limits) {
  QelCheckLimits(limits);
  // Stored as given; GetLimits does the cutting to the model.
  StoreLimits(limits);
  IsTrimmed(1);
}

void QelPlaneKvo::GetMappingU(QelMathTransformation1D& map) const { map.SetCoef(_frame.unitU, 0); }

void QelPlaneKvo::GetMappingV(QelMathTransformation1D& map) const { map.SetCoef(_frame.unitV, 0); }

QelSolutionDiagnostic QelPlaneKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  const QelMathVector fromOrigin = point - _frame.origin;
  // A coordinate that is infinite or NaN, or so large that its square overflows, gives no solution
  // and leaves param alone.
  if (!std::isfinite(fromOrigin.SquareNorm())) return QelSolutionNone;
  // The part of the vector along the normal drops out, so a point off the plane gets the
  // parameters of its foot. A point 6 along u with unit 2 has parameter 3.
  param = ParamAt(fromOrigin * _frame.u / _frame.unitU, fromOrigin * _frame.v / _frame.unitV);
  return QelSolutionOne;
}

QelSolutionDiagnostic QelPlaneKvo::GetParam(const QelMathPoint& point, QelSurParam& param,
                                            const QelSurLimits& limits) const {
  QelSurParam found;
  if (GetParam(point, found) == QelSolutionNone) return QelSolutionNone;
  const QelTolerance& tolerance = GetToleranceObject();
  // Rounding grows with the size of the coordinates, so the margin does too. It is a length, hence
  // the division by each unit before it is compared with parameters.
  const double size = std::max(point.DistanceTo(QelMathO), point.DistanceTo(_frame.origin));
  const double margin = (size + tolerance.GetScale()) * tolerance.GetNumerical();
  return KeepWithinLimits(found.GetLocalParamU(), found.GetLocalParamV(), margin / _frame.unitU,
                          margin / _frame.unitV, limits, param);
}

// --- Evaluation

void QelPlaneKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  const QelMathVector Su = _frame.GetSu(), Sv = _frame.GetSv();
  out[0] = (_frame.origin - QelMathO) + param.GetLocalParamU() * Su + param.GetLocalParamV() * Sv;
  if (order < 1) return;
  out[1] = Su;
  out[2] = Sv;
  // The surface is linear in u and v, so derivatives from the second order on are zero vectors.
  std::fill(out + 3, out + NumberOfOrders(order), QelMathVector());
}

void QelPlaneKvo::ComputeNormal(const QelSurParam&, const QelMathVector&, const QelMathVector&,
                                QelMathDirection& normal) const {
  // The normal is the same everywhere, so neither the parameter nor the derivatives are needed.
  normal = GetNormal();
}

QelSurfaceEquation QelPlaneKvo::CreateLocalEquation(int, int) const {
  const QelMathVector Su = _frame.GetSu(), Sv = _frame.GetSv();
  QelSurfaceEquation equation;
  // Coordinate k is origin[k] + u * Su[k] + v * Sv[k], one equation for the whole plane.
  for (int k = 0; k < 3; ++k) equation[k] = std::make_unique<QelMathLinearXY>(_frame.origin[k], Su[k], Sv[k]);
  return equation;
}

std::unique_ptr<QelMathFunctionRN> QelPlaneKvo::CreateImplicitEquation() const {
  // The value at p is normal * p - normal * origin, the signed distance for a unit normal. For the
  // plane z = 5 facing up, the constant is -5 and a point at z = 7 gives 2.
  const QelMathVector normal = _frame.u ^ _frame.v;
  const double coefficients[] = {normal.GetX(), normal.GetY(), normal.GetZ()};
  return std::make_unique<QelMathLinearRN>(3, coefficients, -(normal * (_frame.origin - QelMathO)),
                                           GetToleranceObject(), nullptr);
}

QelIsoParameter QelPlaneKvo::IsLinear() const { return QelIsoParameterUV; }

QelMathCurve* QelPlaneKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  // The parameter held fixed comes from param and the other is set to 0, so the line passes
  // through that point along the free direction. Any iso other than V is taken as U.
  return iso == QelIsoParameterV
             ? new QelMathLine(EvalPoint(ParamAt(0, param.GetLocalParamV())), _frame.GetSu())
             : new QelMathLine(EvalPoint(ParamAt(param.GetLocalParamU(), 0)), _frame.GetSv());
}

QelCurve* QelPlaneKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                              QelGeoFactory* factory) const {
  if (!factory) return QelNoObject();
  // The segment runs between the limits of the free parameter as cut to the model. The fixed
  // parameter is used as given and is not compared with the limits.
  auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  if (iso == QelIsoParameterV) {
    startV = endV = param.GetLocalParamV();
  } else {
    startU = endU = param.GetLocalParamU();
  }
  return factory->CreateLine(EvalPoint(ParamAt(startU, startV)), EvalPoint(ParamAt(endU, endV)));
}

// --- Boxes

void QelPlaneKvo::GetBoundingBox(QelMathBox& box) const { GetBox(GetLimits(), box); }

void QelPlaneKvo::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  // Emptied first, so that empty limits leave an empty box and not what the caller had in it.
  box.SetEmpty();
  const QelSurLimits ordered = InOrder(limits);
  if (ordered.IsEmpty()) return;
  const auto [startU, startV, endU, endV] = ordered.GetExtremities();
  // Limits bound a parallelogram in space, whose extreme coordinates lie at its corners, so four
  // points are enough.
  for (const double u : {startU, endU}) {
    for (const double v : {startV, endV}) box.AddInside(EvalPoint(ParamAt(u, v)));
  }
  box.InflateForRounding(GetToleranceObject());
}

// One direction with an opening of 0, as the normal does not vary.
void QelPlaneKvo::GetDirBox(QelMathDirBox& box) const { box.Set(GetNormal(), 0); }

int QelPlaneKvo::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  const QelSurLimits ordered = InOrder(limits);
  // Only an oriented box over limits that are not empty is made here; the type test is also what
  // makes the cast below valid.
  if (box.GetType() != QelMathOBBType || ordered.IsEmpty())
    return QelElementarySurfaceKvo::GetAdvancedBox(ordered, box);
  const auto [startU, startV, endU, endV] = ordered.GetExtremities();
  const QelMathPoint centre = EvalPoint(ParamAt(0.5 * (startU + endU), 0.5 * (startV + endV)));
  // Half sizes are lengths: u from 0 to 10 with unit 2 gives 10. Across the plane the length
  // resolution stands in for 0, so the box has some thickness.
  const double half[] = {0.5 * _frame.unitU * (endU - startU), 0.5 * _frame.unitV * (endV - startV),
                         GetToleranceObject().GetLengthResolution()};
  auto& oriented = static_cast<QelMathOBB&>(box);
  oriented.Set(QelMathOBBBase(_frame.u, _frame.v, GetNormal(), half, centre));
  oriented.InflateForRounding(GetToleranceObject());
  return 0;
}

// --- Copies and motions

QelMathTransformation2D QelPlaneKvo::MapParams(const Frame& from, const QelMathTransformation& motion,
                                               const Frame& to) {
  // A point of the first plane is moved and then projected on the directions of the second; any
  // distance between the planes drops out, so call this only when one falls on the other. A
  // translation of 6 along u with unit 2, from a frame onto itself, gives u + 3.
  const QelMathVector Su = motion * from.GetSu(), Sv = motion * from.GetSv();
  const QelMathVector shift = motion * from.origin - to.origin;
  const QelMathVector perU = to.u / to.unitU, perV = to.v / to.unitV;
  QelMathTransformation2D map;
  map.SetCoef(Su * perU, Su * perV, Sv * perU, Sv * perV, shift * perU, shift * perV);
  return map;
}

bool QelPlaneKvo::LiesOn(const Frame& other, const QelMathTransformation& motion) const {
  QelMathVector moved = (motion * _frame.u) ^ (motion * _frame.v), normal = other.u ^ other.v;
  // A motion that flattens the plane onto a line or point leaves no normal to compare. The negated
  // test turns a NaN away as well.
  if (!(moved.SquareNorm() > 0)) return false;
  moved.Normalize();
  normal.Normalize();
  if (QelMathDirtyKvoLevel(0) < QelKvoVersionLevel_Plane_IsInvariant_ParallelTest) {
    if (!moved.IsParallel(normal)) return false;
  } else {
    // Over the whole model the planes come no farther apart than the resolution.
    const double sine = GetResolution(QelResolutionLength) / GetModelSize();
    // The sine of the angle between the normals is compared in squares, so a plane turned over
    // also passes. A resolution of 0.001 over a model size of 1000000 allows a sine of 1e-9.
    if (!((moved ^ normal).SquareNorm() <= sine * sine)) return false;
  }
  const QelMathPoint origin = motion * _frame.origin;
  // Only the distance along the normal counts, so a shift within the plane is accepted. The
  // formula needs the normal normalized above.
  const QelMathPoint foot = origin - (origin - other.origin) * normal * normal;  // on the other plane
  return GetToleranceObject().AreConfused(origin, foot);
}

bool QelPlaneKvo::IsInvariant(const QelMathTransformation& transformation,
                              QelMathTransformation2D* map) const {
  if (!LiesOn(_frame, transformation)) return false;
  // Without a map only the geometry is in question, and the length of the shift below is not
  // looked at.
  if (!map) return true;
  if (QelMathDirtyKvoLevel(0) >= QelKvoVersionLevel_Plane_IsInvariant_CheckTranslationLength) {
    const QelMathVector shift = transformation * _frame.origin - _frame.origin;
    // From this level on, a shift within the plane of more than a tenth of the model size along u
    // or v counts as not invariant, though the plane falls on itself.
    const double longest = 0.1 * GetModelSize();
    if (std::abs(shift * _frame.u) > longest || std::abs(shift * _frame.v) > longest) return false;
  }
  *map = MapParams(_frame, transformation, _frame);
  return true;
}

bool QelPlaneKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                              QelMathTransformation2D* map) const {
  const Frame& frame = static_cast<const QelPlaneKvo&>(other)._frame;
  // Only the unbounded planes are compared; limits play no part. The cast needs other to be a
  // plane.
  if (!LiesOn(frame, motion)) return false;
  if (map) *map = MapParams(_frame, motion, frame);
  return true;
}

void QelPlaneKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& plane = static_cast<const QelPlaneKvo&>(source);
  // The units come along with the frame, so the copied limits keep their meaning.
  _frame = plane._frame;
  CopyLimits(plane);
}

void QelPlaneKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  double ratio = 1;
  const bool isSimilitude = manager.IsSimilitude(&ratio), isCopy = QelTransfoManagerFixed(manager, 0);
  const QelMathPlane image(motion * _frame.origin, motion * _frame.u, motion * _frame.v);
  const bool isFlattened = !(image.GetNormal().SquareNorm() > 0);
  // A motion that is not a similitude would not keep lengths in proportion, so it is accepted only
  // under isCopy. One that flattens the plane is refused in either case.
  if (isFlattened || !(isSimilitude || isCopy)) RefuseOperation("Move3D");
  CheckPoint(image.GetOrigin(), QelThrowError);

  Frame moved = _frame;
  moved.origin = image.GetOrigin();
  image.GetDirections(moved.u, moved.v);
  // Here the units take up the scaling and the parameters stay: with ratio 2, limits 0 and 10 are
  // kept and unit 1 becomes 2, so the length goes from 10 to 20.
  if (isSimilitude && !QelIsoSimilitudeFixed(manager)) {
    moved.unitU *= ratio;
    moved.unitV *= ratio;
    auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
    // A new plane that grows keeps its limits, though the model has no room for all of it any more.
    const auto reach = [this](double unit) { return GetInfinite() / std::min(unit, 1.0); };
    // In reach, units above 1 count as 1. With an infinite length of 1000, unit 2 gives 1000 and
    // unit 0.5 gives 2000.
    QelKeepEndless(startU, endU, reach(_frame.unitU), reach(moved.unitU));
    QelKeepEndless(startV, endV, reach(_frame.unitV), reach(moved.unitV));
    StoreLimits(startU, startV, endU, endV);
  } else {
    // Here the units stay and the parameters change, so the manager is told the map and the limits
    // are carried through it.
    const QelMathTransformation2D map = MapParams(_frame, motion, moved);
    manager.SetTransfoUV(GetInterface(), map);
    TransformLimits(map);
  }
  // Assigned last, because MapParams and TransformLimits above need the old frame, the latter also
  // through GetLimits.
  _frame = moved;
}

// The limits around what they held. Those at the end of the model stay there.
void QelPlaneKvo::TransformLimits(const QelMathTransformation2D& map) {
  // The image is worked out from the limits as cut to the model, not from the stored ones.
  QelSurLimits moved;
  GetLimits().ApplyTransformation2D(map, moved);
  const auto own = GetLimits().GetExtremities();
  auto image = moved.GetExtremities();
  const double u = GetInfinite() / _frame.unitU, v = GetInfinite() / _frame.unitV;
  // Same order as GetExtremities: start u, start v, end u, end v.
  const double ends[] = {-u, -v, u, v};
  for (int k = 0; k < 4; ++k) {
    // The ratio is near 1 only if the limit has both the size and the sign of its end. With an end
    // of 1000 and a shift of 5, a limit of 1000 would go to 1005 and is put back to 1000.
    if (std::abs(own[k] / ends[k] - 1) < GetToleranceObject().GetRelative()) image[k] = ends[k];
  }
  StoreLimits(image[0], image[1], image[2], image[3]);
}

QelKvoAttrReframeDesignLimits* QelPlaneKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                const QelCloneManager*) {
  auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  // The old and new infinite lengths are divided by the units to match the stored parameters. The
  // frame does not move, so parameters keep their meaning and no link is returned.
  QelReframe(startU, endU, oldInfinite / _frame.unitU, GetInfinite() / _frame.unitU);
  QelReframe(startV, endV, oldInfinite / _frame.unitV, GetInfinite() / _frame.unitV);
  StoreLimits(startU, startV, endU, endV);
  return nullptr;
}

QelSurface* QelPlaneKvo::CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                                      QelMathTransformation2D*& map) const {
  // An offset plane keeps the parameters of this one, so there is no map. It is cleared before the
  // factory test so that the caller also finds null when nothing is made.
  map = nullptr;
  QelGeoFactoryProtected* const target = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory);
  if (!target) return QelNoObject();
  return target->Create<QelPlaneKvo>([&](QelPlaneKvo& plane) {
    plane._frame = _frame;
    // A negative offset goes to the other side of the plane. The units come with the copied frame,
    // so the limits can be passed on as they are.
    plane._frame.origin = _frame.origin + offset * GetNormal();
    plane.CheckPoint(plane._frame.origin, QelThrowError);
    plane.SetLimits(limits);
  });
}

// --- Comparison and dump

bool QelPlaneKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                    QelCompareResult& result) const {
  const Frame& frame = static_cast<const QelPlaneKvo&>(other)._frame;
  const double tolerance = context.GetTolerance();
  // Compares definitions, not just geometry: the same plane with another origin, direction or unit
  // counts as different. The chain stops at the first difference.
  return CompareLimits(other, context, result) && SameData(_frame.unitU, frame.unitU, tolerance, result) &&
         SameData(_frame.unitV, frame.unitV, tolerance, result) &&
         SameData(_frame.origin, frame.origin, tolerance, result) &&
         SameData(_frame.u, frame.u, tolerance, result) && SameData(_frame.v, frame.v, tolerance, result);
}

void QelPlaneKvo::Dump(QelKvoOutput& output) const {
  output << " Dump Plane  values :\n"
         << " ____________________\n"
         << " Origin is ";
  if (output.IsDedicatedToPersistentData()) {
    // Such texts are compared: noise about 0 must not tell two planes apart.
    QelMathVector origin = _frame.origin - QelMathO;
    for (int k = 0; k < 3; ++k) {
      // Near 0 this comes to a test against the relative tolerance itself: if that were 1e-12,
      // 5e-13 would become 0 and 0.001 would stay. Larger coordinates are not touched.
      if (std::abs(origin[k]) <= (std::abs(origin[k]) + 1) * QelGetDefaultTolerance().GetRelative())
        origin[k] = 0;
    }
    output << origin;
  } else {
    output << _frame.origin;
  }
  // The stored limits are written, not those cut to the model.
  const auto [startU, startV, endU, endV] = GetStoredLimits().GetExtremities();
  output << "\n First Direction is " << _frame.u << " with scale " << _frame.unitU << "\n From " << startU
         << " to " << endU << "\n Second Direction is " << _frame.v << " with scale " << _frame.unitV
         << "\n From " << startV << " to " << endV << "\n";
  // Kept out of the compared texts, where the two directions above already fix it.
  if (!output.IsDedicatedToPersistentData()) output << " Normal          is " << GetNormal() << "\n";
}
