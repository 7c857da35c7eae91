/*
 * Creates surface objects, from planes and other elementary shapes to NURBS, swept, offset, draft
 * and transformed surfaces. A public or protected call gets the implementation factory through
 * Of(*this) and passes its arguments to a Basic method, which has Create supply the concrete
 * surface and fill it in a lambda. A few calls do more first: a plane through three points may end
 * with a null result, and a profile given without limits supplies its own. Definitions and foreign
 * data that arrive as raw pointers go into an owner at once. Transformations come by reference and
 * stay with the caller.
 */
#include <memory>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Directional/QelDirectionalSurfaceKvo.h"
#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelConeKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelPlaneKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelSphereKvo.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusKvo.h"
#include "library/SurfaceKvo.m/Foreign/QelForeignSurfaceKvo.h"
#include "library/SurfaceKvo.m/Nurbs/QelNurbsSurfaceKvo.h"
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"
#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvo.h"
#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceKvo.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceKvo.h"
#include "library/SurfaceKvo.m/Sweep/QelSweepSegmentSurfaceKvo.h"
#include "library/SurfaceKvo.m/Sweep/QelSweepSurfaceKvo.h"
#include "library/SurfaceKvo.m/Tabulated/QelTabulatedCylinderKvo.h"
#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"
#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelProcSurfaceDef.h"
#include "platform/interfaces/QelSpecSurfaceDef.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurLimits.h"

// Takes a finished mathematical plane. The three-point overload ends in the same Basic method once
// it has worked out an origin and two directions.
QelPlane* QelGeoFactory::CreatePlane(const QelMathPlane& plane) {
  return QelGeoFactoryKvo::Of(*this).CreatePlaneBasic(plane);
}

QelPlane* QelGeoFactoryKvo::CreatePlaneBasic(const QelMathPlane& plane) {
  return Create<QelPlaneKvo>([&](QelPlaneKvo& created) { created.Set(plane); });
}

QelPlane* QelGeoFactory::CreatePlane(const QelMathPoint& origin, const QelMathPoint& second,
                                     const QelMathPoint& third) {
  return QelGeoFactoryKvo::Of(*this).CreatePlaneBasic(origin, second, third);
}

// Callers try another surface when there is no plane, so that is no error.
QelPlane* QelGeoFactoryKvo::CreatePlaneBasic(const QelMathPoint& origin, const QelMathPoint& second,
                                             const QelMathPoint& third) {
  // All three points are checked before any geometry is computed, so a bad third point is reported
  // even when the first two coincide and the result would be null anyway.
  for (const QelMathPoint* const point : {&origin, &second, &third}) QelCheckPoint(*point);
  // This has to come before the line is built, as two coincident points give no direction for it.
  // A zero from Compare means there is nothing to span a plane.
  if (!Compare(origin, second)) return nullptr;
  // Rejects three points in a row. For (0,0,0), (10,0,0) and (5,0,0) the distance is 0, which is
  // never above the tolerance, so the result is null; with (5,3,0) the distance is 3 and the plane
  // can go on. Writing it as a negated "greater than" also turns away a distance that is not a
  // number, which a plain "less or equal" test would let through.
  if (!(QelMathLine(origin, second).DistanceTo(third) > GetIdenticalPointTolerance())) return nullptr;
  QelMathPlane plane;
  plane.SetOrigin(origin);
  // Both directions start at the origin point: for (0,0,0), (10,0,0) and (5,3,0) they are (10,0,0)
  // and (5,3,0). They need not be perpendicular or of unit length when passed in. A non-zero
  // return means that the plane could not be set, and it is treated like the cases above.
  if (plane.SetDirections(second - origin, third - origin) != 0) return nullptr;
  // Creation starts only here, so the null returns above leave no half-made surface behind.
  return CreatePlaneBasic(plane);
}

// The extent along the axis comes before the angles, and all five numbers are double. (axis, 5, 0,
// 20, 0, 3) means radius 5, from 0 to 20 along the axis and from 0 to 3 in angle.
QelCylinder* QelGeoFactory::CreateCylinder(const QelMathAxis& axis, double radius, double axisStart,
                                           double axisEnd, double startAngle, double endAngle) {
  return QelGeoFactoryKvo::Of(*this).CreateCylinderBasic(axis, radius, axisStart, axisEnd, startAngle,
                                                         endAngle);
}

QelCylinder* QelGeoFactoryKvo::CreateCylinderBasic(const QelMathAxis& axis, double radius, double axisStart,
                                                   double axisEnd, double startAngle, double endAngle) {
  return Create<QelCylinderKvo>([&](QelCylinderKvo& cylinder) {
    cylinder.Set(axis, radius, axisStart, axisEnd, startAngle, endAngle);
  });
}

// The order differs from CreateCylinder: here the angular range comes first and the rule range
// last. Code changed from one to the other must swap the two pairs, as the compiler will not
// notice.
QelCone* QelGeoFactory::CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle,
                                   double startAngle, double endAngle, double startRule, double endRule) {
  return QelGeoFactoryKvo::Of(*this).CreateConeBasic(axis, startRadius, coneAngle, startAngle, endAngle,
                                                     startRule, endRule);
}

// coneAngle and the two range angles stand side by side and share a type. They are passed on
// unchanged, so the caller and Set have to agree on the unit.
QelCone* QelGeoFactoryKvo::CreateConeBasic(const QelMathAxis& axis, double startRadius, double coneAngle,
                                           double startAngle, double endAngle, double startRule,
                                           double endRule) {
  return Create<QelConeKvo>([&](QelConeKvo& cone) {
    cone.Set(axis, startRadius, coneAngle, startAngle, endAngle, startRule, endRule);
  });
}

// The mer pair comes before the par pair. Neither pair is sorted, so a start larger than its end
// reaches Set as it was given.
QelSphere* QelGeoFactory::CreateSphere(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                                       double parStart, double parEnd) {
  return QelGeoFactoryKvo::Of(*this).CreateSphereBasic(axis, radius, merStart, merEnd, parStart, parEnd);
}

QelSphere* QelGeoFactoryKvo::CreateSphereBasic(const QelMathAxis& axis, double radius, double merStart,
                                               double merEnd, double parStart, double parEnd) {
  return Create<QelSphereKvo>(
      [&](QelSphereKvo& sphere) { sphere.Set(axis, radius, merStart, merEnd, parStart, parEnd); });
}

// Each radius is followed by its own range, so the two radii are not neighbours. (axis, 20, 0, 6,
// 5, 0, 3) means major radius 20 over 0 to 6 and minor radius 5 over 0 to 3.
QelTorus* QelGeoFactory::CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart,
                                     double majorEnd, double minorRadius, double minorStart,
                                     double minorEnd) {
  return QelGeoFactoryKvo::Of(*this).CreateTorusBasic(axis, majorRadius, majorStart, majorEnd, minorRadius,
                                                      minorStart, minorEnd);
}

QelTorus* QelGeoFactoryKvo::CreateTorusBasic(const QelMathAxis& axis, double majorRadius, double majorStart,
                                             double majorEnd, double minorRadius, double minorStart,
                                             double minorEnd) {
  // The radii are not compared here; a minor radius above the major one goes to Set like any
  // other.
  return Create<QelTorusKvo>([&](QelTorusKvo& torus) {
    torus.Set(axis, majorRadius, majorStart, majorEnd, minorRadius, minorStart, minorEnd);
  });
}

// Unlike CreatePNurbs, this takes both knot vectors as const, so callers can pass shared or
// temporary ones. The u vector comes before v, and the types are the same, so a swap compiles.
QelNurbsSurface* QelGeoFactory::CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v,
                                                   int isRational, const QelMathGridOfPoints& points,
                                                   const double* weights, QelParameterizationOption option,
                                                   int check) {
  return QelGeoFactoryKvo::Of(*this).CreateNurbsSurfaceBasic(u, v, isRational, points, weights, option,
                                                             check);
}

QelNurbsSurface* QelGeoFactoryKvo::CreateNurbsSurfaceBasic(const QelKnotVector& u, const QelKnotVector& v,
                                                           int isRational, const QelMathGridOfPoints& points,
                                                           const double* weights,
                                                           QelParameterizationOption option, int check) {
  // The int flag becomes a bool by comparison with zero, so 2 counts as rational just as 1 does.
  // The weights are passed whatever the flag says, and check and option go through unread.
  return Create<QelNurbsSurfaceKvo>([&](QelNurbsSurfaceKvo& surface) {
    surface.Set(u, v, isRational != 0, points, weights, option, check);
  });
}

QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelMathAxis& axis,
                                                             double startAngle, double endAngle) {
  // Must stay ahead of the next line, which dereferences the profile to read its limits.
  QelCheckPointer(profile, "Curve pointer");
  // Goes through the overload with explicit limits, so leaving them out is the same as passing the
  // profile's own limits at the time of the call.
  return CreateRevolutionSurface(profile, profile->GetLimits(), axis, startAngle, endAngle);
}

// Use this form to turn only a part of the profile. The profile is not dereferenced here, so no
// pointer check is needed before passing it on.
QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathAxis& axis, double startAngle,
                                                             double endAngle) {
  return QelGeoFactoryKvo::Of(*this).CreateRevolutionSurfaceBasic(profile, limits, axis, startAngle,
                                                                  endAngle);
}

QelRevolutionSurface* QelGeoFactoryKvo::CreateRevolutionSurfaceBasic(QelCurve* profile,
                                                                     const QelCrvLimits& limits,
                                                                     const QelMathAxis& axis,
                                                                     double startAngle, double endAngle) {
  // The limits are captured by reference. With the short overload they come from GetLimits() in
  // the calling expression, and even a temporary there lives until that whole call has ended.
  return Create<QelRevolutionSurfaceKvo>(
      [&](QelRevolutionSurfaceKvo& surface) { surface.Set(profile, limits, axis, startAngle, endAngle); });
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  // Guards the GetLimits() call below, as in the short form of CreateRevolutionSurface.
  QelCheckPointer(profile, "Curve pointer");
  return CreateTabulatedCylinder(profile, profile->GetLimits(), direction, start, end);
}

// The limits bound the profile, while start and end bound the surface along the direction. The two
// ranges are independent and neither is derived from the other.
QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  return QelGeoFactoryKvo::Of(*this).CreateTabulatedCylinderBasic(profile, limits, direction, start, end);
}

QelTabulatedCylinder* QelGeoFactoryKvo::CreateTabulatedCylinderBasic(QelCurve* profile,
                                                                     const QelCrvLimits& limits,
                                                                     const QelMathDirection& direction,
                                                                     double start, double end) {
  // The direction has its own type and is passed on as it came; this method neither turns it round
  // nor scales it.
  return Create<QelTabulatedCylinderKvo>(
      [&](QelTabulatedCylinderKvo& surface) { surface.Set(profile, limits, direction, start, end); });
}

// The numbers go with the curve before them: vA and vStart with first, vB and vEnd with second. To
// exchange the curves, move each together with its pair, or the values end up on the wrong curve
// without a compile error.
QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* first, double vA, double vStart,
                                                   const QelCurve* second, double vB, double vEnd) {
  return QelGeoFactoryKvo::Of(*this).CreateRuledSurfaceBasic(first, vA, vStart, second, vB, vEnd);
}

QelRuledSurface* QelGeoFactoryKvo::CreateRuledSurfaceBasic(const QelCurve* first, double vA, double vStart,
                                                           const QelCurve* second, double vB, double vEnd) {
  return Create<QelRuledSurfaceKvo>(
      [&](QelRuledSurfaceKvo& surface) { surface.Set(first, vA, vStart, second, vB, vEnd); });
}

// This overload needs one curve only and gets the other dimension from a direction and an angle.
// The compiler tells the two apart by the second argument, a direction here and a number in the
// other form.
QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* curve, const QelMathDirection& direction,
                                                   double angle, double vStart, double vEnd,
                                                   const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* stops) {
  return QelGeoFactoryKvo::Of(*this).CreateRuledSurfaceBasic(curve, direction, angle, vStart, vEnd, limits,
                                                             stops);
}

QelRuledSurface* QelGeoFactoryKvo::CreateRuledSurfaceBasic(const QelCurve* curve,
                                                           const QelMathDirection& direction, double angle,
                                                           double vStart, double vEnd,
                                                           const QelCrvLimits* limits,
                                                           const QelListPtrQelCrvParam* stops) {
  // The limits and stops are pointers, so a caller may leave them null. They are not dereferenced
  // here, and Set is what gives a null its meaning.
  return Create<QelRuledSurfaceKvo>([&](QelRuledSurfaceKvo& surface) {
    surface.Set(curve, direction, angle, vStart, vEnd, limits, stops);
  });
}

// Takes the offset geometry as a surface pointer. A literal nullptr as third argument selects this
// overload, since the other one needs a limits object.
QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     QelSurface* offsetGeometry) {
  return QelGeoFactoryKvo::Of(*this).CreateOffsetSurfaceBasic(offset, reference, offsetGeometry);
}

// The new object is called created to keep it apart from the two surfaces passed in, reference and
// offsetGeometry. These share a type, so their order must be kept through to Set.
QelOffsetSurface* QelGeoFactoryKvo::CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             QelSurface* offsetGeometry) {
  return Create<QelOffsetSurfaceKvo>(
      [&](QelOffsetSurfaceKvo& created) { created.Set(offset, reference, offsetGeometry); });
}

// Takes limits in place of a ready offset surface. The sign of the offset is kept: -2 reaches Set
// as -2.
QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits) {
  return QelGeoFactoryKvo::Of(*this).CreateOffsetSurfaceBasic(offset, reference, limits);
}

QelOffsetSurface* QelGeoFactoryKvo::CreateOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                             const QelSurLimits& limits) {
  return Create<QelOffsetSurfaceKvo>(
      [&](QelOffsetSurfaceKvo& created) { created.Set(offset, reference, limits); });
}

QelIForeignSurface* QelGeoFactory::CreateForeignSurface(QelForeignSurfaceData* data) {
  // Held by an owner before Of runs, so that the data is not left without one if that call throws.
  QelForeignDataOwner<QelForeignSurfaceData> owned(data);
  return QelGeoFactoryKvo::Of(*this).CreateForeignSurfaceBasic(std::move(owned));
}

QelIForeignSurface* QelGeoFactoryKvo::CreateForeignSurfaceBasic(
    QelForeignDataOwner<QelForeignSurfaceData> data) {
  // Tested before Create, so that null data is reported before a surface is begun. The owner is
  // asked for its pointer because the raw one is no longer at hand at this point.
  QelCheckPointer(data.get(), "Foreign data");
  // Only the plain pointer goes to SetData; the owner stays with this method as its parameter.
  return Create<QelForeignSurfaceKvo>([&](QelForeignSurfaceKvo& surface) { surface.SetData(data.get()); });
}

// The first of three overloads, with all inputs packed in one data object. The pointer is passed
// on without being put into an owner, so this call does not delete the object.
QelDraftSurface* QelGeoFactory::CreateDraftSurface(QelDraftSurfaceCreationData* data) {
  return QelGeoFactoryKvo::Of(*this).CreateDraftSurfaceBasic(data);
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(QelDraftSurfaceCreationData* data) {
  return Create<QelDraftSurfaceKvo>([&](QelDraftSurfaceKvo& draft) { draft.Set(data); });
}

// Starts from an existing surface, which is const and so is only read through this pointer. A bare
// nullptr would fit this overload and the one for creation data equally well and does not compile;
// cast it to the type that is meant.
QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelSurface* surface) {
  return QelGeoFactoryKvo::Of(*this).CreateDraftSurfaceBasic(surface);
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(const QelSurface* surface) {
  return Create<QelDraftSurfaceKvo>([&](QelDraftSurfaceKvo& draft) { draft.Set(surface); });
}

// Starts from a neutral curve and a direction. The map is a non-const reference to the caller's
// own object, so it has to exist before the call, and what Set writes through it is visible to the
// caller. The limits and exact pointers may be null as far as this method is concerned.
QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelCurve* neutral, const QelMathDirection& direction,
                                                   double angle, double length1, double length2,
                                                   QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* exact) {
  return QelGeoFactoryKvo::Of(*this).CreateDraftSurfaceBasic(neutral, direction, angle, length1, length2, map,
                                                             limits, exact);
}

QelDraftSurface* QelGeoFactoryKvo::CreateDraftSurfaceBasic(
    const QelCurve* neutral, const QelMathDirection& direction, double angle, double length1, double length2,
    QelMathSetOfPointsND& map, const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact) {
  // Three doubles follow the direction, in the order angle, length1, length2. Both lengths keep
  // their sign and are not added together or sorted here.
  return Create<QelDraftSurfaceKvo>([&](QelDraftSurfaceKvo& draft) {
    draft.Set(neutral, direction, angle, length1, length2, map, limits, exact);
  });
}

// The contact is a curve in a surface's parameter space, not a space curve as for
// CreateDraftSurface, and no separate surface is passed. It is offered on the protected interface
// only.
QelDirectionalSurface* QelGeoFactoryProtected::CreateDirectionalSurface(QelPCurve* contact,
                                                                        QelCrvLimits* limits, double angle,
                                                                        double length,
                                                                        QelMathSetOfPointsND& map) {
  return QelGeoFactoryKvo::Of(*this).CreateDirectionalSurfaceBasic(contact, limits, angle, length, map);
}

QelDirectionalSurface* QelGeoFactoryKvo::CreateDirectionalSurfaceBasic(QelPCurve* contact,
                                                                       QelCrvLimits* limits, double angle,
                                                                       double length,
                                                                       QelMathSetOfPointsND& map) {
  // The limits are a pointer and the map a reference, so only the limits can be left out. Both go
  // to Set without a copy being made here.
  return Create<QelDirectionalSurfaceKvo>(
      [&](QelDirectionalSurfaceKvo& surface) { surface.Set(contact, limits, angle, length, map); });
}

// Wraps a NURBS surface that already exists, so the caller has to create that one first, for
// instance with CreateNurbsSurface.
QelSweepSurface* QelGeoFactoryProtected::CreateSweepSurface(QelNurbsSurface* surface) {
  return QelGeoFactoryKvo::Of(*this).CreateSweepSurfaceBasic(surface);
}

QelSweepSurface* QelGeoFactoryKvo::CreateSweepSurfaceBasic(QelNurbsSurface* surface) {
  return Create<QelSweepSurfaceKvo>([&](QelSweepSurfaceKvo& sweep) { sweep.Set(surface); });
}

// The creation data is const and not put into an owner, so the caller still has it after the call
// and has to free it if needed.
QelSweepSegmentSurface* QelGeoFactoryProtected::CreateSweepSegmentSurface(
    const QelSweepSegmentSurfaceCreationData* data) {
  return QelGeoFactoryKvo::Of(*this).CreateSweepSegmentSurfaceBasic(data);
}

QelSweepSegmentSurface* QelGeoFactoryKvo::CreateSweepSegmentSurfaceBasic(
    const QelSweepSegmentSurfaceCreationData* data) {
  return Create<QelSweepSegmentSurfaceKvo>([&](QelSweepSegmentSurfaceKvo& sweep) { sweep.Set(data); });
}

QelSpecSurface* QelGeoFactoryProtected::CreateSpecSurface(QelSpecSurfaceDef* definition) {
  // Takes over the definition straight away, so that it is deleted if any later step throws. It
  // must come from new, and the caller must not delete it or pass it a second time.
  std::unique_ptr<QelSpecSurfaceDef> owned(definition);
  return QelGeoFactoryKvo::Of(*this).CreateSpecSurfaceBasic(std::move(owned));
}

QelSpecSurface* QelGeoFactoryKvo::CreateSpecSurfaceBasic(std::unique_ptr<QelSpecSurfaceDef> definition) {
  // Set receives the ownership itself, not just a pointer. After the lambda has run, definition is
  // empty, so nothing may read it after Create.
  return Create<QelSpecSurfaceKvo>([&](QelSpecSurfaceKvo& surface) { surface.Set(std::move(definition)); });
}

QelProcSurface* QelGeoFactoryProtected::CreateProcSurface(QelProcSurfaceDef* definition) {
  // The same take-over as in CreateSpecSurface, for another type of definition. A null pointer
  // gives an empty unique_ptr, which travels on to Set.
  std::unique_ptr<QelProcSurfaceDef> owned(definition);
  return QelGeoFactoryKvo::Of(*this).CreateProcSurfaceBasic(std::move(owned));
}

QelProcSurface* QelGeoFactoryKvo::CreateProcSurfaceBasic(std::unique_ptr<QelProcSurfaceDef> definition) {
  // The capture by reference matters: a unique_ptr cannot be copied into the lambda. If Create
  // throws before the lambda runs, the parameter still owns the definition and frees it.
  return Create<QelProcSurfaceKvo>([&](QelProcSurfaceKvo& surface) { surface.Set(std::move(definition)); });
}

// Has the same arguments as the limits form of CreateOffsetSurface but gives a different type of
// surface, so the two calls are not interchangeable.
QelProcOffsetSurface* QelGeoFactoryProtected::CreateProcOffsetSurface(double offset, QelSurface* reference,
                                                                      const QelSurLimits& limits) {
  return QelGeoFactoryKvo::Of(*this).CreateProcOffsetSurfaceBasic(offset, reference, limits);
}

QelProcOffsetSurface* QelGeoFactoryKvo::CreateProcOffsetSurfaceBasic(double offset, QelSurface* reference,
                                                                     const QelSurLimits& limits) {
  return Create<QelProcOffsetSurfaceKvo>(
      [&](QelProcOffsetSurfaceKvo& created) { created.Set(offset, reference, limits); });
}

// The transformation is a non-const reference, so a temporary cannot be passed. It is not owned
// here, in contrast to CreateNonLinearTransfoPCurve, which takes over its transformation; do not
// pass an object that nobody will free.
QelLinearTransfoSurface* QelGeoFactoryProtected::CreateLinearTransfoSurface(
    QelMathTransformation& transformation, QelSurface* surface) {
  return QelGeoFactoryKvo::Of(*this).CreateLinearTransfoSurfaceBasic(transformation, surface);
}

QelLinearTransfoSurface* QelGeoFactoryKvo::CreateLinearTransfoSurfaceBasic(
    QelMathTransformation& transformation, QelSurface* surface) {
  // The new surface is called image because surface names the one to be transformed.
  return Create<QelLinearTransfoSurfaceKvo>(
      [&](QelLinearTransfoSurfaceKvo& image) { image.Set(transformation, surface); });
}

// Has no limits argument, so Set gets only the transformation and the surface. Use the longer
// overload to restrict the range.
QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurface(
    QelMathNonLinearTransformation& transformation, QelSurface* surface) {
  return QelGeoFactoryKvo::Of(*this).CreateNonLinearTransfoSurfaceBasic(transformation, surface);
}

// Takes the general transformation type by reference, not the two-dimensional one used for
// parameter curves. No pointer is wrapped, so a failure here leaves the caller's transformation
// undeleted.
QelNonLinearTransfoSurface* QelGeoFactoryKvo::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation& transformation, QelSurface* surface) {
  return Create<QelNonLinearTransfoSurfaceKvo>(
      [&](QelNonLinearTransfoSurfaceKvo& image) { image.Set(transformation, surface); });
}

// The limits are non-const, so a caller needs a named object, and its content may differ
// afterwards if Set writes to it. Pass a copy if the original values are still needed.
QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurface(
    QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) {
  return QelGeoFactoryKvo::Of(*this).CreateNonLinearTransfoSurfaceBasic(transformation, surface, limits);
}

QelNonLinearTransfoSurface* QelGeoFactoryKvo::CreateNonLinearTransfoSurfaceBasic(
    QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) {
  // Both overloads create the same concrete type; the extra argument alone selects the Set that
  // takes limits.
  return Create<QelNonLinearTransfoSurfaceKvo>(
      [&](QelNonLinearTransfoSurfaceKvo& image) { image.Set(transformation, surface, limits); });
}
