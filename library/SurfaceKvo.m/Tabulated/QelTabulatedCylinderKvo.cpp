/*
 * Computes the surface that a profile sweeps along a straight direction: its point at (u, v) is
 * profile(u) + v * _direction. Profile and limits are kept by the base class, the direction here.
 * The direction's length can differ from 1, so a length along it is v times its norm, and the
 * getters and setters of start and end convert between the two. Set, SetCurve and SetDirection
 * check, store, and tell the change last. Comparison and offset build on the same formula.
 */
#include "library/SurfaceKvo.m/Tabulated/QelTabulatedCylinderKvo.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathSumXYs.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelModelRoom.h"

QEL_KVO_CLASS_ENTRY(QelTabulatedCylinder, QelTabulatedCylinderKvo)

// --- Set-up

void QelTabulatedCylinderKvo::Set(QelCurve* given, const QelCrvLimits& limits,
                                  const QelMathDirection& direction, double start, double end) {
  // The checks come before anything is stored, so input that they refuse leaves the former
  // definition in place.
  const Profile profile = CheckProfile(given, limits);
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(start, "Start");
  QelCheckNumber(end, "End");
  // The check is asked to return its error, which is then thrown under this class's name.
  if (const std::unique_ptr<QelError> error = CheckCurveLength(end - start, QelReturnError))
    error->Throw("QelTabulatedCylinderKvo", __LINE__);
  // An inserted surface keeps the length of its direction, and the given lengths are converted:
  // with a norm of 2, a start of 10 is stored as v = 5.
  const double unit = IsInserted() ? _direction.Norm() : 1;  // another one than 1 after a scaling
  HoldProfile(profile, start / unit, end / unit);
  StoreDirection(unit * direction);
  DefinitionHasChanged();
}

void QelTabulatedCylinderKvo::SetCurve(QelCurve* given) {
  const Profile profile = CheckProfile(given, {});
  // It is the checked curve that is compared, not the given one.
  if (profile.curve == GetProfileCurve()) return;
  // Read before HoldProfile replaces it, as the new profile is swept over the same range in v.
  const Definition former = GetDefinition();
  HoldProfile(profile, former.startV, former.endV);
  DefinitionHasChanged();
}

// Turns the direction and keeps its length, so start and end stay the same lengths.
void QelTabulatedCylinderKvo::SetDirection(const QelMathDirection& direction) {
  QelCheckDirection(direction, "Direction");
  const QelMathVector former = _direction;
  StoreDirection(former.Norm() * direction);
  // CheckRegularity takes no argument and looks at the surface as it is, so the new direction has
  // to be stored first. If it fails, the former one is put back and the error goes on to the
  // caller.
  try {
    CheckRegularity();
  } catch (...) {
    StoreDirection(former);
    throw;
  }
  DefinitionHasChanged();
}

// From v to a length: with a norm of 2, v = 5 is 10 along the direction. SetStart and SetEnd
// divide by the same norm.
double QelTabulatedCylinderKvo::GetStart() const { return _direction.Norm() * GetDefinition().startV; }

double QelTabulatedCylinderKvo::GetEnd() const { return _direction.Norm() * GetDefinition().endV; }

void QelTabulatedCylinderKvo::SetStart(double length) {
  QelCheckNumber(length, "Start");
  SetLimitsV(length / _direction.Norm(), GetDefinition().endV);
}

void QelTabulatedCylinderKvo::SetEnd(double length) {
  QelCheckNumber(length, "End");
  SetLimitsV(GetDefinition().startV, length / _direction.Norm());
}

// The limits are stored together, so the present ones in u are read and written back unchanged.
// The values of v that come with them are ignored.
void QelTabulatedCylinderKvo::SetLimitsV(double start, double end) {
  double startU, endU, former;
  GetStartGlobalParam(startU, former);
  GetEndGlobalParam(endU, former);
  StoreLimits(startU, start, endU, end);
  IsTrimmed(1);
}

// --- Limits and parameters

void QelTabulatedCylinderKvo::GetMappingV(QelMathTransformation1D& map) const {
  // From v to length, without a shift: v = 0 lies on the profile.
  map.SetCoef(_direction.Norm(), 0);
}

// The range that v may take, built around the v where a point of the profile, moving along the
// direction, comes nearest to the model's origin. The size of the model is divided by the
// direction's norm to be in units of v.
QelMathInterval QelTabulatedCylinderKvo::GetRangeV() const {
  const double square = _direction.SquareNorm();
  if (!_nearestIsKnown.Holds()) {
    // The profile starts where its parameter is 0, or as near to that as it goes: lines are endless.
    const QelCurve& profile = *GetProfileCurve();
    // A profile from 3 to 8 is evaluated at 3, one from -5 to 5 at 0.
    const auto [low, high] = profile.GetMaxLimits().GetExtremities();
    QelMathPoint origin;
    try {
      origin = profile.EvalPoint(QelCrvParam(std::clamp(0.0, low, high), profile.GetParamReference()));
    } catch (const QelError&) {  // it has no point there: the size of the model counts
    }
    // Divided by the square of the norm because the direction needn't be of length 1. With
    // direction (0, 0, 2) and the point (0, 0, 10), -20 / 4 gives v = -5, which leads to z = 0.
    _nearest = (QelMathO - origin) * _direction / square;
    // Marked as known once the value is stored. Later calls skip the evaluation for as long as the
    // mark holds.
    _nearestIsKnown.Keep();
  }
  return QelModelRoom(_nearest, GetInfinite() / std::sqrt(square));
}

void QelTabulatedCylinderKvo::ReframeV(double& start, double& end, double oldInfinite) const {
  const double unit = _direction.Norm();
  // Both sizes of the model are lengths, while start and end are values of v.
  QelReframe(start, end, oldInfinite / unit, GetInfinite() / unit);
}

// --- Evaluation

QelMathTransformation QelTabulatedCylinderKvo::GetMotion(double v) const {
  return QelMathTransformation(v * _direction);
}

// Writes the derivatives by total order: for order 2 these are S, Su, Sv, Suu, Suv, Svv. The
// profile's own derivatives go to the first place of their order, here 0, 1 and 3.
void QelTabulatedCylinderKvo::Sweep(const QelMathVector* profile, double v, int order,
                                    QelMathVector* out) const {
  // Suv, Svv and higher ones with v stay zero, since the surface is linear in v and its direction
  // doesn't depend on u.
  std::fill_n(out, NumberOfOrders(order), QelMathVector());
  out[0] = profile[0] + v * _direction;
  for (int k = 1; k <= order; ++k) out[NumberOfOrders(k - 1)] = profile[k];
  // Place 2 is Sv, which exists from order 1 on.
  if (order > 0) out[2] = _direction;
}

// Coordinate k is profile[k](u) plus a linear function of v that is 0 at v = 0 and has the slope
// _direction[k].
std::unique_ptr<QelMathCompositeXY> QelTabulatedCylinderKvo::CreateCoordinate(
    int k, const QelMathFunctionX* const (&profile)[3]) const {
  auto slide = std::make_unique<QelMathLinearX>(0, _direction[k]);
  auto sum = std::make_unique<QelMathSumXYs>(profile[k], slide.get());
  // The slide is handed over to the sum, which needs it for as long as it lives. The function of
  // the profile isn't handed over here.
  sum->Own(slide.release());
  return sum;
}

// --- Iso-parametric curves

QelIsoParameter QelTabulatedCylinderKvo::IsLinear() const { return QelIsoParameterU; }

bool QelTabulatedCylinderKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam&) const {
  return iso == QelIsoParameterU;
}

QelMathCurve* QelTabulatedCylinderKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso != QelIsoParameterU) return nullptr;
  // The line starts at local v = 0 and not at the asked point, so it is the same for whatever v
  // the parameter has.
  return new QelMathLine(EvalPoint(param) + -param.GetLocalParamV() * _direction, _direction);
}

QelCurve* QelTabulatedCylinderKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                          QelGeoFactory* factory) const {
  // Without a factory no line can be created, so that case goes to the base class too.
  if (iso != QelIsoParameterU || !factory)
    return QelExtrudedSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);
  const QelMathPoint point = EvalPoint(param);
  // The limits as seen from the evaluated point: 0 to 10 at v = 4 becomes -4 to 6, and the ends
  // are found by going that far along the direction.
  const QelMathInterval line = GetLimits().GetRangeV() - param.GetLocalParamV();
  return factory->CreateLine(point + line.GetLow() * _direction, point + line.GetHigh() * _direction);
}

// --- Copies and motions

void QelTabulatedCylinderKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelExtrudedSurfaceKvo::CopyDefinition(source, manager);
  // The vector is copied with its length, so that v means the same on both surfaces.
  StoreDirection(static_cast<const QelTabulatedCylinderKvo&>(source)._direction);
}

void QelTabulatedCylinderKvo::MoveDefinition(const QelMathTransformation& motion,
                                             QelTransfoManager& manager) {
  QelExtrudedSurfaceKvo::MoveDefinition(motion, manager);
  // What the parameters take of a scaling is divided out of the direction. With a ratio of 2, a
  // factor of 2 leaves its length as it was, while a factor of 1 doubles it.
  StoreDirection(motion * _direction / QelScaledParams(manager).GetParamFactor());
}

// Finds how far the moved profile might have to slide along the moved direction to fall onto the
// other profile, in multiples of that direction. These are candidates from one point and its
// tangent; IsMovedOnto tests them on the whole profile. The list is empty when there is nothing to
// try.
std::vector<double> QelTabulatedCylinderKvo::FindSlides(const QelMathTransformation& motion,
                                                        const QelTabulatedCylinderKvo& other) const {
  const QelCurve &own = *GetProfileCurve(), &target = *other.GetProfileCurve();
  const QelTolerance& tolerance = GetToleranceObject();
  QelCrvLimits part;
  GetProfileLimits(GetLimits(), part);
  QelCrvParam middle;
  middle.SetParam(0.5, part);
  const QelCrvParam place(middle.GetParam(), target.GetParamReference());
  const QelCrvLimits range = target.GetMaxLimits();
  // The other profile may not reach this parameter, and it is evaluated there further down.
  if (!range.IsContaining(place)) return {};

  // Points of the same parameter, when the profile kept its own.
  const QelMathVector slide = motion * _direction;
  const QelMathLine path(motion * own.EvalPoint(middle), slide);
  const QelMathPoint point = target.EvalPoint(place);
  const QelMathVector gap = point - path.EvalPoint(0), tangent = target.EvalFirstDeriv(place);
  // The two points differ just by a slide, which is then the sole candidate: a gap of (0, 0, 6)
  // with a slide of (0, 0, 2) gives 12 / 4 = 3.
  if (gap.IsParallel(slide)) return {gap * slide / slide.SquareNorm()};
  // Otherwise where the path meets the other profile, if that is straight, or its plane.
  std::vector<double> slides;
  double distance, along, ignored;
  int count;
  // For a straight profile its tangent is the profile itself, so the place where the path comes
  // nearest to it is a candidate if the two really meet there.
  QelMathLine(point, tangent).DistanceTo(path, distance, along, ignored, count);
  if (count == 1 && tolerance.AreConfused(path.EvalPoint(along), path.EvalPoint(along) + distance * slide))
    slides.push_back(along);
  const QelMathPoint start = target.EvalPoint(range.GetLow()), end = target.EvalPoint(range.GetHigh());
  // The farther end is taken, so the chord doesn't vanish when the point is an end of the profile
  // itself.
  const QelMathVector chord = (start.DistanceTo(point) > end.DistanceTo(point) ? start : end) - point;
  // Tangent and chord span the plane of a flat, curved profile. When they are parallel there is no
  // such plane, and the test above has dealt with the straight case.
  if (!chord.IsParallel(tangent) &&
      QelMathPlane(point, tangent, chord).Intersect(path, along, tolerance.GetRelative()) == 1)
    slides.push_back(along);
  return slides;
}

// Tells whether the moved surface falls onto the other one, and how the parameters go over. The
// directions have to be parallel, but may be opposite. The profiles needn't coincide under the
// motion itself: one may lie further along the direction than the other.
bool QelTabulatedCylinderKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                                          QelMathTransformation2D* map) const {
  const auto& surface = static_cast<const QelTabulatedCylinderKvo&>(other);
  const QelMathVector slide = motion * _direction;
  if (!motion.IsSimilitude() || !slide.IsParallel(surface._direction)) return false;
  QelMathTransformation1D ofU;
  double found = 0;
  bool isFound = IsProfileMovedOnto(motion, surface, ofU);
  if (!isFound) {
    for (const double length : FindSlides(motion, surface)) {
      // The motion is applied first and the slide after it.
      isFound = IsProfileMovedOnto(QelMathTransformation(length * slide) * motion, surface, ofU);
      found = length;
      if (isFound) break;
    }
  }
  if (!isFound) return false;
  if (!map) return true;
  // One step in v after the motion, measured in the other surface's direction. It is negative when
  // the two run against each other.
  const double factor = slide * surface._direction / surface._direction.SquareNorm();
  double scale, shift;
  ofU.GetCoef(scale, shift);
  // The other profile lies at v = found of the moved surface, so the new v is (v - found) *
  // factor. With found = 3 and factor = 2, v = 5 becomes 4.
  map->SetCoef(scale, 0, 0, factor, shift, -found * factor);
  return true;
}

// --- Offset

QelMathVector QelTabulatedCylinderKvo::FindPlaneNormal() const {
  const auto normalOf = [this](const QelCurve* curve) -> QelMathVector {
    if (!curve->IsATypeOf(QelPCurve::TypeCode)) return {};
    const QelSurface* const support = static_cast<const QelPCurve*>(curve)->GetSupport();
    const QelSurface* const shape = support ? support->GetGeometricRep() : nullptr;
    if (!shape || !shape->IsATypeOf(QelPlane::TypeCode)) return {};
    QelMathPoint origin;
    QelMathVector normal;
    static_cast<const QelPlane*>(shape)->GetOriginAndNormal(origin, normal);
    // The margin goes with the length of the direction, so a scaled direction gets the same
    // answer.
    const double margin = GetToleranceObject().GetRelative() * _direction.Norm();
    return std::abs(normal * _direction) < margin ? normal : QelMathVector();
  };
  const QelCurve* const profile = GetProfileCurve();
  if (!profile->IsATypeOf(QelEdgeCurve::TypeCode)) return normalOf(profile);
  const auto* const edge = static_cast<const QelEdgeCurve*>(profile);
  // One curve on a fitting plane is enough, so the search ends with the first.
  for (const QelCurve* curve = edge->Next(nullptr); curve; curve = edge->Next(curve)) {
    const QelMathVector normal = normalOf(curve);
    if (normal.SquareNorm() > 0) return normal;
  }
  return {};
}

// Copies the surface by a translation and gives the copy the limits that were asked for. If there
// is no image, the result is null and the work stays unfinished.
QelSurface* QelTabulatedCylinderKvo::CreateShiftedCopy(const QelMathVector& shift, QelGeoFactory& factory,
                                                       const QelSurLimits& limits) const {
  QelUnfinishedWork work(&factory);
  QelTransfoManager manager(QelMathTransformation(shift), &factory, QelMovedCopies);
  manager.Add(GetOwnSurface(), nullptr);
  manager.Run();
  auto* const copy = static_cast<QelSurface*>(manager.ReadImage(GetOwnSurface()));
  if (!copy) return nullptr;
  copy->SetLimits(limits);
  work.Finish();
  return copy;
}

namespace {

// The offset of a round profile by its radius is a line along the direction: it sweeps no surface.
void CheckWidth(const QelCurve& profile, double start, double end, const QelMathVector& direction) {
  constexpr int kPlaces = 5;
  double width = 0, size = 0;
  for (int i = 0; i < kPlaces; ++i) {
    const QelCrvParam place(QelMathSample(start, end, i, kPlaces), profile.GetParamReference());
    QelMathPoint point;
    QelMathVector tangent;
    profile.Eval(place, QelCrvEvalCommand::EvalUpToFirstDerivative, &point, &tangent);
    // The part of the tangent that lies across the direction, summed over five places. It relies
    // on a direction of length 1: a profile from 0 to 10 with a unit tangent straight across gives
    // 5 * 10 / 5 = 10, one along the direction gives 0.
    width += (tangent ^ direction).Norm() * std::abs(end - start) / kPlaces;
    size = std::max(size, point.DistanceTo(QelMathO));
  }
  // Written as a negation so that a width that is not a number is refused too.
  if (!(width > profile.GetToleranceObject().Margin(size, 0)))
    QelGeometricObjectsInputError(QelErrorNotRegular)
        .Explain("Offset: the profile shrinks to a line along the direction")
        .Throw("QelTabulatedCylinderKvo", __LINE__);
}

}  // namespace

// A flat surface is offset by shifting a copy. Others get a new tabulated cylinder whose profile
// is the offset of this one, measured across the direction. The map is handed back as null in both
// cases.
QelSurface* QelTabulatedCylinderKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                                  const QelSurLimits& limits,
                                                  QelMathTransformation2D*& map) const {
  map = nullptr;
  if (!factory || !GetImplKvo(GetProfileCurve())) return QelNoObject();
  CheckOffsetLimits(limits);
  QelMathVector normal = FindPlaneNormal();
  if (normal.SquareNorm() > 0) {
    normal.Normalize();
    QelSurParam middle;
    middle.SetParam(0.5, 0.5, limits);
    QelMathVector Su, Sv;
    EvalFirstDeriv(middle, Su, Sv);
    // The offset goes to the side of Su ^ Sv, while the plane's normal may point the other way.
    // For Su ^ Sv along -z, a normal of +z and an offset of 3, the shift is (0, 0, -3). One place
    // is enough, since the surface is flat.
    return CreateShiftedCopy((Su ^ Sv) * normal < 0 ? -offset * normal : offset * normal, *factory, limits);
  }

  // An offset of an offset is one of the first profile.
  QelMathVector direction = _direction;
  direction.Normalize();
  // The offset's side depends on the sense of the direction, so it is turned when the surface runs
  // through the profile backwards.
  if (IsProfileReversed()) direction = -direction;
  QelCurve* profile = GetProfileCurve();
  QelCrvLimits part;
  GetProfileLimits(limits, part);
  double distance = offset;
  if (const QelProcCurveDef* const definition = FindDefinition(QelProcCurveTabulatedProfileOffset)) {
    const auto& former = static_cast<const QelProcOffsetTabProfileDef&>(*definition);
    // The two offsets can be joined when both were made with the same direction. An opposite one
    // differs by 2, whose square is 4, and then the present profile is offset as it is.
    if ((former.GetDirection() - direction).SquareNorm() < GetToleranceObject().GetSquareRelative()) {
      distance = AddToOffset(former, part, offset);
      profile = former.GetCurve();
    }
  }
  double start, end;
  part.GetExtremities(start, end);
  return CreateSweep<QelTabulatedCylinderKvo>(
      factory, new QelProcOffsetTabProfileDef(profile, direction, distance, start, end), limits,
      [&](QelTabulatedCylinderKvo& made, const QelCurve& curve) {
        // The new profile is measured, since it is the offset that can shrink, and with the unit
        // direction that the sum needs.
        CheckWidth(curve, start, end, direction);
        // The stored direction with its length, not the normalised or turned one: the limits in v
        // are meant for it.
        made.StoreDirection(_direction);
      });
}

// --- Comparison, links and dump

bool QelTabulatedCylinderKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                QelCompareResult& result) const {
  // The direction is compared with its length, so two surfaces of the same shape but with a
  // different scale in v count as different.
  return SameData(_direction, static_cast<const QelTabulatedCylinderKvo&>(other)._direction,
                  context.GetTolerance(), result) &&
         QelExtrudedSurfaceKvo::CompareDefinition(other, context, result);
}

void QelTabulatedCylinderKvo::ListLinks(const QelKvoLinkList& list) const {
  // The profile is the one link; the direction is a plain value.
  list.Add(GetProfileCurve(), QelNeeded::FromOutside, "Curve");
}

void QelTabulatedCylinderKvo::Dump(QelKvoOutput& output) const {
  // Start and end are printed as stored values of v, which differ from GetStart and GetEnd when
  // the direction's length isn't 1.
  const Definition sweep = GetDefinition();
  output << " Dump TabulatedCylinder values : \n"
         << " ------------------------------_ \n";
  if (QelKvoPeriodicityManager::HasInfo(GetInterface()))
    QelKvoPeriodicityManager::Dump(GetInterface(), output);
  output << " Direction          : " << _direction << "\n"
         << " From " << sweep.startV << " to " << sweep.endV << "\n";
  DumpProfile(output);
  DumpMap(output);
}
