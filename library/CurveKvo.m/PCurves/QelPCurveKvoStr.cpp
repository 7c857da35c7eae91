// Copies, motions and projections of QelPCurveKvo.
#include <cmath>

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelTransfoManager.h"

// --- Invariance

bool QelPCurveKvo::IsInvariant(const QelMathTransformation& transformation,
                               QelMathTransformation1D* map) const {
  // Without a support no motion can be judged, so the answer is false and map is left unwritten.
  if (!FindSurface()) return false;
  QelMathTransformation2D induced;  // exactly the identity under the identity
  // The identity is accepted without asking the surface, and induced then stays at its initial
  // identity. For other motions the surface has to map onto itself first; only then does the map
  // that it induces on the parameters decide.
  return (transformation.IsIdentity() || Surface().IsInvariant(transformation, &induced)) &&
         CheckSupportScale(induced) && IsInvariant2D(induced, map);
}

// Looks for a scaling by exactly 1, about whatever centre, since that moves nothing. A map that
// slides the curve along itself is therefore answered false here. On false, map isn't written; on
// true it becomes the identity.
bool QelPCurveKvo::IsInvariant2D(const QelMathTransformation2D& transformation,
                                 QelMathTransformation1D* map) const {
  QelMathPoint2D centre;
  double ratio;
  if (!transformation.IsScaling(centre, ratio) || ratio != 1.0) return false;
  if (map) *map = {};
  return true;
}

// In a periodic direction the parameter has to stay where it is, so the map must keep its own
// scale at 1 and add nothing from the other parameter or from a shift. With a period in U, the map
// u + 0.5 gives c[4] = 0.5 and is refused. A direction without a period isn't restricted here.
bool QelPCurveKvo::CheckSupportScale(const QelMathTransformation2D& transformation) const {
  double c[6];
  transformation.GetCoef(c);
  // The margin depends on the software level, so one and the same map can pass at one level and
  // fail at another.
  const double margin = QelMathDirtyKvoLevel(0) >= QelKvoVersionLevel_XScale_Geometry_28_1
                            ? GetToleranceObject().GetRelative()
                            : GetToleranceObject().GetLengthResolution();
  const auto keeps = [margin](double same, double other, double shift) {
    return std::abs(same - 1) <= margin && std::abs(other) <= margin && std::abs(shift) <= margin;
  };
  const QelSurfaceKvo& surface = Surface();
  return (!surface.IsPeriodicU() || keeps(c[0], c[2], c[4])) &&
         (!surface.IsPeriodicV() || keeps(c[3], c[1], c[5]));
}

// Two p-curves match only if the manager also accepts their supports as a pair. Another kind of
// curve has no support to compare, so the base answer is enough; the type test must come before
// the cast.
bool QelPCurveKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  if (!QelCurveKvo::IsDeepConfused(manager, other)) return false;
  if (!other->IsATypeOf(QelPCurve::TypeCode)) return true;
  return manager.Add(GetSupport(), static_cast<const QelPCurve*>(other)->GetSupport());
}

// --- Copies and motions

bool QelPCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  // The source must be a p-curve, as the cast isn't checked. When the support link can't be
  // copied, the base part isn't copied either and the answer is false.
  return _support.CopyFrom(static_cast<const QelPCurveKvo&>(source)._support, manager) &&
         QelCurveKvo::CopyFrom(source, manager);
}

// Follows a change of the support's own parameters: the map is read from the attribute that the
// reframing left on the support. Without a manager, an attribute or a map in it, nothing changes.
// The manager itself is only tested for null.
QelKvoAttrReframeDesignLimits* QelPCurveKvo::ReframeDesignLimits(const double&,
                                                                 const QelCloneManager* manager) {
  const auto* const change =
      manager ? QelKvoAttrReframeDesignLimits::ReadReframeAssoc(GetImplKvo(GetSupport())) : nullptr;
  if (change && change->GetMapUV()) ApplyTransformation2D(nullptr, *change->GetMapUV(), nullptr);
  return nullptr;
}

// False means that there is no direct way to build an image. CloneAndMove3D then falls back to the
// base and CloneAndTransform2D to a copy that is transformed afterwards. An override that answers
// true takes over responsibility for image and map.
bool QelPCurveKvo::CreateImageUV(const QelMathTransformation2D&, QelSurface*, QelPCurve*&,
                                 QelMathTransformation1D&) const {
  return false;
}

// Any motion that the support can follow.
QelGeometry* QelPCurveKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  QelSurface* support = nullptr;
  const QelMathTransformation2D* induced = nullptr;
  manager.ComputeUV(GetSupport(), support, induced);
  QelPCurve* image = nullptr;
  QelMathTransformation1D map;
  // There are three outcomes: false from CreateImageUV leads to the general copy, true with an
  // image gives the result, and true without an image means that the motion is impossible and is
  // refused.
  if (!support || !induced || !CreateImageUV(*induced, support, image, map))
    return QelCurveBaseKvo::CloneAndMove3D(manager);
  if (!image) RefuseOperation("CloneAndMove3D");
  if (!map.IsIdentity()) manager.SetTransfoW(GetInterface(), map);
  return image;
}

// Moves this curve in place: first onto the moved support, then through the map that the motion
// induces on the parameters. Without an image of the support the curve is left as it is.
void QelPCurveKvo::Move3D(QelTransfoManager& manager) {
  QelSurface* const before = GetSupport();
  const auto [image, induced] = _support.FindMoved(manager);
  if (!image) return QelKvonull();
  if (image != before) SetSupport(image);
  const bool isPrecise = QelMathDirtyKvoLevel(0) >= QelKvoVersionLevel_Pline_CloneAndMove3DPreciseTolerance;
  // How near to the identity a map must be to be skipped also depends on the software level,
  // through isPrecise.
  if (induced && !IsIdentity2D(*induced, isPrecise)) {
    manager.SetTransfoUV(GetInterface(), *induced);  // for p-curves that are made from this one
    try {
      QelMathTransformation1D map;
      ApplyTransformation2D(&manager, *induced, &map);
      if (!map.IsIdentity()) manager.SetTransfoW(GetInterface(), map);
    } catch (...) {
      // The new support was set before the definition could follow. When the definition refuses
      // the map, the former support comes back, so that the old definition isn't left on the new
      // surface.
      if (image != before) SetSupport(before);
      throw;
    }
  }
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());
}

// A class that can follow a map of the surface parameters has to override this; otherwise the map
// is refused under the name of the operation that calls it.
QelMathTransformation1D QelPCurveKvo::TransformDefinitionUV(const QelMathTransformation2D&, double) {
  RefuseOperation("ApplyTransformation2D");
}

// Changes the definition first. If that throws, the curve isn't marked as modified and map keeps
// its value.
void QelPCurveKvo::ApplyTransformation2D(QelTransfoManager* manager,
                                         const QelMathTransformation2D& transformation,
                                         QelMathTransformation1D* map) {
  // The curve's parameter is stretched only under a manager for which QelIsoSimilitudeFixed holds,
  // and only by a similitude. The sign is dropped so that the direction of the parameter stays: a
  // ratio of -2 gives a growth of 2. In other cases growth is 1.
  double ratio = 1, growth = 1;
  if (manager && QelIsoSimilitudeFixed(*manager) && transformation.IsSimilitude(&ratio) && ratio != 0)
    growth = std::abs(ratio);
  const QelMathTransformation1D change = TransformDefinitionUV(transformation, growth);
  const QelKvoPeriodicityKeeper keeper(GetInterface());
  IsModified();
  if (map) *map = change;
}

// Builds a transformed copy and leaves this curve alone. It answers 0 with a result, or 2 without
// one. Some failures throw instead; result is null and map the identity by then, so no old value
// is left in them.
int QelPCurveKvo::CloneAndTransform2D(const QelMathTransformation2D* transformation, QelSurface* support,
                                      QelPCurve*& result, QelMathTransformation1D* map) const {
  result = nullptr;
  if (map) *map = {};
  QelGeoFactory* const factory = GetFactory();
  if (!factory || !transformation) {
    QelKvonull();
    return 2;
  }
  double coefficients[6];
  transformation->GetCoef(coefficients);
  QelCheckNumbers(6, coefficients, "Transformation");
  // Only a matrix with both columns zero is refused here. A map such as (u, v) to (u, 0) passes,
  // since a curve can survive it.
  if (transformation->GetMatrix().GetColumn(0).SquareNorm() == 0 &&
      transformation->GetMatrix().GetColumn(1).SquareNorm() == 0)
    RefuseOperation("CloneAndTransform2D");  // to a point
  QelUnfinishedWork work(factory);
  QelSurface* target = support ? support : GetSupport();
  const QelKvoObject* const object = GetImplKvo(target);
  // A support owned by another container is duplicated first, so that the image doesn't lie on a
  // surface of a foreign container. A support without an owning container is used as it is.
  if (object && object->GetOwningContainer() && object->GetOwningContainer() != GetOwningContainer()) {
    QelCloneManager copier(factory, QelDeepDuplicate);
    target = static_cast<QelSurface*>(copier.ReadImage(target));
  }
  const bool isSame = IsIdentity2D(*transformation, 0);
  QelPCurve* image = nullptr;
  QelMathTransformation1D change;
  if (!CreateImageUV(*transformation, target, image, change)) {
    QelCloneManager copier(factory, QelDeepDuplicate);
    copier.Add(GetInterface(), nullptr);
    // Pairing the support with target makes the copy lie on target instead of on a duplicate of
    // the old support.
    copier.Add(GetSupport(), target);
    copier.Run();
    image = static_cast<QelPCurve*>(copier.ReadImage(GetInterface()));
    if (GetImplKvo(image) && !isSame)
      QelImplOf<QelPCurveKvo>(*image).ApplyTransformation2D(nullptr, *transformation, &change);
  }
  if (!GetImplKvo(image)) return 2;
  // An unchanged copy on the same support needs no test. After a new map or a new support, the
  // curve may no longer fit the surface.
  if (!isSame || target != GetSupport()) {
    const auto& curve = QelImplOf<const QelPCurveKvo>(*image);
    curve.CheckFit(curve.Surface());
  }
  // Reached only when the checks have passed; result and map are written after it, so the caller
  // doesn't see a half-made image.
  work.Finish();
  result = image;
  if (map) *map = change;
  return 0;
}

// --- Projections

int QelPCurveKvo::ProjectFromTheSide(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                     QelSetOfCrvParams* out) const {
  // With two or more given points, the first and the last one span the line, so they have to be in
  // order. Otherwise the curve's limits are used.
  const int count = in ? in->GetNumberOfPoints() : 0;
  const QelCrvLimits limits =
      count >= 2 ? QelCrvLimits(in->GetPoint(0), in->GetPoint(count - 1)) : GetLimits();
  QelSurParam start, end;
  plane->GetParam(EvalPoint(limits.GetLow()), start);
  plane->GetParam(EvalPoint(limits.GetHigh()), end);
  // Only the two ends are looked at: a curve that ends where it starts has no line to give,
  // whatever lies between.
  if (!plane->Compare(start, end)) return QelProjectionDegenerateConic;
  QelGeoFactory* const factory = plane->GetContainer();
  result = factory->CreatePLine(start, end, plane);
  if (!in || !out) return QelProjectionDone;
  out->SetParamReference(result->GetParamReference());
  out->SetNumberOfPoints(count);
  for (int i = 0; i < count; ++i) {
    QelCrvParam param;
    // One point without a parameter on the line spoils the whole answer, so the line is removed
    // again. Parameters already written to out stay there.
    if (result->GetParam(EvalPoint(in->GetPoint(i)), param) == QelSolutionNone) {
      factory->Remove(result, 0);
      result = nullptr;
      return QelProjectionNotHandled;
    }
    out->SetPoint(i, param);
  }
  return QelProjectionDone;
}

// Maps the curve exactly when both its support and the target are planes, and leaves other cases
// to the base. A support seen edge-on gives a line through ProjectFromTheSide.
int QelPCurveKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                   QelSetOfCrvParams* out) const {
  if (!FindSurface()) return QelProjectionNotHandled;
  if (!plane || !IsOnPlane()) return QelCurveKvo::CreateProjection(plane, result, in, out);
  QelMathPoint origin;
  QelMathVector n;
  plane->GetOriginAndNormal(origin, n);
  n.Normalize();
  QelMathDirection own;
  // One point is enough, since the normal of a plane is the same everywhere.
  Surface().EvalNormal(EvalPointUV(GetLimits().GetLow()), own);
  if (n.IsOrthogonal(own)) return ProjectFromTheSide(plane, result, in, out);

  const auto column = [&n](int k) {
    QelMathVector axis;
    axis[k] = 1;
    return axis - n[k] * n;
  };
  // The columns take the part along n away from each axis, and the shift puts the result at the
  // height of the plane. For origin (0, 0, 5) and n = (0, 0, 1), the point (2, 3, 9) goes to (2,
  // 3, 0) and then to (2, 3, 5). This holds only for a normal of length 1.
  const QelMathTransformation projection(QelMath3x3Matrix(column(0), column(1), column(2)),
                                         ((origin - QelMathO) * n) * n);
  QelMathTransformation2D induced;
  QelMathTransformation1D map;
  if (!Surface().IsConfused(projection, plane, &induced) ||
      CloneAndTransform2D(&induced, plane, result, &map) != 0)
    return QelCurveKvo::CreateProjection(plane, result, in, out);
  if (!in || !out) return QelProjectionDone;
  out->SetParamReference(result->GetParamReference());
  out->SetNumberOfPoints(in->GetNumberOfPoints());
  for (int i = 0; i < in->GetNumberOfPoints(); ++i) {
    out->SetPoint(i, {map.Apply(in->GetPoint(i).GetParam()), result->GetParamReference()});  // keeps its turn
  }
  return QelProjectionDone;
}
