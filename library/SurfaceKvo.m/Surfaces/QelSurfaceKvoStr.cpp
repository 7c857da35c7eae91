// Copies and motions of QelSurfaceKvo, and the p-curves that go with it.
#include <algorithm>
#include <cmath>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelTransfoManager.h"

// --- Comparison under a transformation

namespace {

// The ratio is compared exactly, without a tolerance: a scaling by 1.0000001 counts as a motion
// and takes the long way through the callers.
bool IsNoMotion(const QelMathTransformation& transformation) {
  double ratio = 0.0;
  return transformation.IsScaling(&ratio) && ratio == 1.0;
}

// The map is optional. The result is true so that a caller can return it as its own answer.
bool AnswerIdentity(QelMathTransformation2D* map) {
  if (map) *map = QelMathTransformation2D();
  return true;
}

}  // namespace

// Moves ten sample points of the surface and looks for each image on the surface again; one miss
// ends it with false. The first three pairs of parameters also give the map from the old
// parameters to the new ones. Without an implicit equation the answer is no, except where nothing
// moves.
bool QelSurfaceKvo::IsInvariant(const QelMathTransformation& transformation,
                                QelMathTransformation2D* map) const {
  if (IsNoMotion(transformation)) return AnswerIdentity(map);
  if (!HasImplicitEquation()) return false;

  const QelTolerance& tolerance = GetToleranceObject();
  const QelSurLimits limits = GetMaxLimits();
  const auto [lowU, lowV, highU, highV] = limits.GetExtremities();
  const double widthU = highU - lowU, widthV = highV - lowV;
  // Relative places: u can be an angle while v runs over the whole model.
  QelMathPoint2D from[3], to[3];
  // The places run along a parabola: k = 0, 1, 2 give (0.05, 0.095), (0.15, 0.255) and (0.25,
  // 0.375). Three points on a line would not fix a map of the plane.
  for (int k = 0; k < 10; ++k) {
    // Places spread over the surface, no three of them on a line.
    const double s = 0.05 + 0.1 * k, t = 0.5 - 2 * (s - 0.5) * (s - 0.5);
    QelSurParam param, paramOfImage;
    param.SetParam(s, t, limits);
    const QelMathPoint image = transformation * EvalPoint(param);
    const QelSolutionDiagnostic found = GetParam(image, paramOfImage, limits);
    if (found != QelSolutionOne && found != QelSolutionOnSeam) return false;
    // Having parameters isn't enough: the point evaluated from them has to coincide with the
    // image.
    if (!tolerance.AreConfused(image, EvalPoint(paramOfImage))) return false;
    // Three pairs determine an affine map, so the other seven places only test that their images
    // lie on the surface.
    if (k >= 3) continue;
    const auto [u, v] = paramOfImage.GetParams();
    from[k] = {s, t};
    to[k] = {(u - lowU) / widthU, (v - lowV) / widthV};
    // A place on the seam answers with either end of the turn; neighbours are less than half a turn apart.
    if (IsPeriodicU()) to[k][0] -= std::round(to[k][0] - to[0][0]);
    // The same in v. With the first image at 0.98, a neighbour found at 0.03 becomes 1.03, because
    // round(-0.95) is -1. For k = 0 the difference is zero and nothing is taken off.
    if (IsPeriodicV()) to[k][1] -= std::round(to[k][1] - to[0][1]);
  }
  if (!map) return true;
  QelMathTransformation2D toRelative, toGlobal;
  // The product below works from right to left: parameters to relative places, the sampled map,
  // then back to parameters. For u from 2 to 6, u = 4 becomes 4 / 4 - 2 / 4 = 0.5.
  toRelative.SetCoef(1 / widthU, 0, 0, 1 / widthV, -lowU / widthU, -lowV / widthV);
  toGlobal.SetCoef(widthU, 0, 0, widthV, lowU, lowV);
  *map = toGlobal * QelMathTransformation2D(from, to) * toRelative;
  return true;
}

// The surface itself under no motion is answered at once. Otherwise the types have to agree before
// IsMovedOnto is asked, since its overrides cast the other surface to their own class.
bool QelSurfaceKvo::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                               QelMathTransformation2D* map) const {
  const QelKvoObject* const object = GetImplKvo(other ? other->GetGeometricRep() : nullptr);
  if (!object) return QelNoObject();
  if (other == GetOwnSurface() && IsNoMotion(transformation)) return AnswerIdentity(map);
  return object->GetType() == GetType() &&
         IsMovedOnto(transformation, static_cast<const QelSurfaceKvo&>(*object), map);
}

// The answer of surface types that have no test of their own. QelTabulatedCylinderKvo overrides
// it.
bool QelSurfaceKvo::IsMovedOnto(const QelMathTransformation&, const QelSurfaceKvo&,
                                QelMathTransformation2D*) const {
  return false;
}

// The same question as IsConfused, with the transformation taken from a running manager. On
// success the map of the parameters is left with the manager under this surface's interface; on
// failure the manager gets none.
bool QelSurfaceKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  if (!other) return QelNoObject();
  const QelMathTransformation* const transformation = manager.GetMathTransformation();
  if (!transformation || !other->IsATypeOf(QelSurface::TypeCode)) return false;
  QelMathTransformation2D map;
  if (!IsConfused(*transformation, static_cast<const QelSurface*>(other), &map)) return false;
  manager.SetTransfoUV(GetInterface(), map);
  return true;
}

// Decides by comparing the two geometries and not by sampling points, so it can answer yes only
// where nothing moves. The map of a match is the identity. The motion is tested first: with a real
// one, even an absent other surface gives false.
bool QelSurfaceKvo::TestConfusionUsingCompareGeometry(const QelMathTransformation& transformation,
                                                      const QelSurface* other,
                                                      QelMathTransformation2D* map) const {
  if (!IsNoMotion(transformation)) return false;
  if (other && other == GetOwnSurface()) return AnswerIdentity(map);
  if (!other) return QelNoObject();
  try {
    // The configuration is given back with Release. It is declared before the context and the
    // comparison, so it is let go after both of them.
    const std::unique_ptr<QelSoftwareConfiguration, void (*)(QelSoftwareConfiguration*)> configuration(
        QelCreateSoftwareConfiguration(1), [](QelSoftwareConfiguration* c) { c->Release(); });
    QelCompareContext context(configuration.get(), 1e-38);
    const std::unique_ptr<QelCompareGeometry> comparison(QelCompareGeometry::CreateCompareGeometry(&context));
    if (!comparison) return false;
    comparison->SetGeometries(GetGeometricRep(), other->GetGeometricRep());
    comparison->Run();
    return comparison->GetOutcome() == QelCompareSame && AnswerIdentity(map);
  } catch (const QelError&) {
    return false;  // what can't be compared isn't the same
  }
}

// --- Copies and offset

bool QelSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  // The source has to be of the same class as this surface: overrides of CopyDefinition cast it
  // down without a test.
  CopyDefinition(static_cast<const QelSurfaceKvo&>(source), manager);
  return true;
}

void QelSurfaceKvo::PrepareMotion(QelTransfoManager& manager) {
  for (QelSurfaceKvo* const surface : FindSurfacesBeside()) surface->ComeAlongOrKeepShape(manager);
}

// An identity returns before anything is touched, so no change is told. Otherwise the definition
// moves first and the change is told after it, when the new shape is in place.
void QelSurfaceKvo::Move3D(QelTransfoManager& manager) {
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  if (!motion) RefuseOperation("Move3D");
  if (manager.IsIdentity()) return;
  MoveDefinition(*motion, manager);
  // Lives until the end of the method and so spans TellChange.
  const QelKvoPeriodicityKeeper keeper(GetInterface());
  TellChange();
}

// A similitude keeps the kind of surface, and a stretchable one bears other transformations too:
// both are copied as what they are. The rest become a linear transformation of a copy.
QelGeometry* QelSurfaceKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  if (!manager.GetMathTransformation()) RefuseOperation("CloneAndMove3D");
  return manager.IsSimilitude() || IsStretchable() ? QelGeometryKvo::CloneAndMove3D(manager)
                                                   : CreateLinearTransfoCopy(manager);
}

QelGeometry* QelSurfaceKvo::CreateLinearTransfoCopy(QelTransfoManager& manager) const {
  // The image follows this surface, which has to stay where it is.
  if (manager.MovesItself(GetOwnSurface())) RefuseOperation("CloneAndMove3D");
  QelGeoFactory* const factory = manager.GetFactory();
  if (!factory) return QelNoObject();
  QelGeoFactoryProtected& target = QelCreatorOf(factory);
  auto* const surface =
      static_cast<QelSurface*>(QelBringIntoFactory(*this, factory, manager.GetSoftwareConfiguration()));
  if (!surface) return QelNoObject();
  QelMathTransformation copy = *manager.GetMathTransformation();
  return target.CreateLinearTransfoSurface(copy, surface);
}

// Accepts limits that stick out of the greatest ones by no more than a margin, which grows with
// the model's scale and the surface's own widths. Anything else throws, with both sets of limits
// in the message.
void QelSurfaceKvo::CheckOffsetLimits(const QelSurLimits& limits) const {
  const QelSurLimits greatest = GetMaxLimits();
  const auto [lowU, lowV, highU, highV] = greatest.GetExtremities();
  const QelTolerance& tolerance = GetToleranceObject();
  const double margin = (tolerance.GetScale() + (highU - lowU) + (highV - lowV)) * tolerance.GetRelative();
  const auto [startU, startV, endU, endV] = limits.GetExtremities();  // reversed ones hold nothing
  // Ends that are equal pass, and so do ends reversed by less than the margin; a start of 5 with
  // an end of 3 doesn't.
  if (greatest.IsContaining(limits, margin) && startU <= endU + margin && startV <= endV + margin) return;
  QelGeoObIntError(13, "GeoObIntBadGeometry")
      .SetParameters(1, "(CreateOffset)")
      .Explain("Limits of the offset: u from ", startU, " to ", endU, " and v from ", startV, " to ", endV,
               ", must lie within those of the surface, from ", lowU, " to ", highU, " and from ", lowV,
               " to ", highV)
      .Throw("QelSurfaceKvo", __LINE__);
}

// The general way: a procedural surface that refers to this one, with the map handed back as null.
// The limits are checked before anything is created.
QelSurface* QelSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                                        QelMathTransformation2D*& map) const {
  map = nullptr;
  if (!factory) return QelNoObject();
  QelGeoFactoryProtected& target = QelCreatorOf(factory);
  CheckOffsetLimits(limits);
  return target.CreateProcOffsetSurface(offset, GetOwnSurface(), limits);
}
