/*
 * Checks the arguments for surfaces and passes them to the matching Basic method, which makes the
 * surface. Pointers are tested before they are used, and a refusal leaves by an exception, since
 * the results of the checks are not looked at. Beyond single values, a few methods test how values
 * fit together, such as the ends of a cylinder or the sector of a circular sweep. Overloads for a
 * profile without limits take the profile's own and go on through the fuller overload. The plane
 * through three points is the one case that answers null instead of throwing when the geometry
 * does not suffice.
 */
#include <cmath>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurLimits.h"

// Creation of surfaces: checks and conversions. Fillets and chamfers have a file of their own.

QelPlane* QelGeoFactoryProtected::CreatePlane(const QelMathPlane& plane) {
  QelCheckPlane(plane);
  return CreatePlaneBasic(plane);
}

// Callers try another surface when there is no plane, so that is no error.
QelPlane* QelGeoFactoryProtected::CreatePlane(const QelMathPoint& origin, const QelMathPoint& second,
                                              const QelMathPoint& third) {
  // All points are tested before any geometry, so that a bad coordinate is reported as an error.
  // Without this it could end in one of the null answers below, which mean that the points are
  // valid but span no plane.
  for (const QelMathPoint* const point : {&origin, &second, &third}) QelCheckPoint(*point);
  // A zero answer from Compare ends the attempt, as the next step needs two distinct points to
  // build a line.
  if (!Compare(origin, second)) return nullptr;
  // The third point must lie off the line through the other two by more than the tolerance. With
  // (0,0,0), (10,0,0) and (5,0,0) the distance is 0 and the answer is null; with (5,3,0) as the
  // third point it is 3 and the work goes on. Written as a negated "greater than", the test also
  // answers null when the distance is not a number.
  if (!(QelMathLine(origin, second).DistanceTo(third) > GetIdenticalPointTolerance())) return nullptr;
  QelMathPlane plane;
  plane.SetOrigin(origin);
  // The two vectors from the origin need not be perpendicular, as with (10,0,0) and (5,3,0). Any
  // result other than 0 means that the plane was not set, and is answered with null as well.
  if (plane.SetDirections(second - origin, third - origin) != 0) return nullptr;
  // Goes straight to the Basic method and not through the overload above, so QelCheckPlane is not
  // run on this plane.
  return CreatePlaneBasic(plane);
}

QelCylinder* QelGeoFactoryProtected::CreateCylinder(const QelMathAxis& axis, double radius, double axisStart,
                                                    double axisEnd, double startAngle, double endAngle) {
  QelCheckAxis(axis);
  // The radius of a cylinder has a check of its own for being positive; those of the cone, sphere
  // and torus go through QelCheckNumber.
  QelCheckPositive(radius, "Radius");
  QelCheckNumber(axisStart, "Axis Start");
  QelCheckNumber(axisEnd, "Axis End");
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  // The axis interval must have a length: 0 to 10 goes on, while 5 to 5 and 10 to 0 are refused.
  // Both ends have passed QelCheckNumber before they are compared. The angles are not compared
  // here.
  if (axisStart >= axisEnd)
    QelGeometricObjectsInputError(0x2001E)
        .SetParameters(3, "interval start", "less than", "interval end")
        .Throw("QelGeoFactoryProtected", __LINE__);
  return CreateCylinderBasic(axis, radius, axisStart, axisEnd, startAngle, endAngle);
}

// Unlike the ends of a cylinder, the start and end rule lengths are not compared with each other,
// nor are the angles. Their order is left to CreateConeBasic.
QelCone* QelGeoFactoryProtected::CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle,
                                            double startAngle, double endAngle, double startRule,
                                            double endRule) {
  QelCheckAxis(axis);
  QelCheckNumber(startRadius, "Start Radius");
  QelCheckNumber(coneAngle, "Cone Angle");
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  QelCheckNumber(startRule, "Start Rule Length");
  QelCheckNumber(endRule, "End Rule Length");
  return CreateConeBasic(axis, startRadius, coneAngle, startAngle, endAngle, startRule, endRule);
}

// The meridian and parallel ranges are tested number by number; nothing here compares a start with
// its end.
QelSphere* QelGeoFactoryProtected::CreateSphere(const QelMathAxis& axis, double radius, double merStart,
                                                double merEnd, double parStart, double parEnd) {
  QelCheckAxis(axis);
  QelCheckNumber(radius, "Radius");
  QelCheckNumber(merStart, "Meridian Start Angle");
  QelCheckNumber(merEnd, "Meridian End Angle");
  QelCheckNumber(parStart, "Parallel Start Angle");
  QelCheckNumber(parEnd, "Parallel End Angle");
  return CreateSphereBasic(axis, radius, merStart, merEnd, parStart, parEnd);
}

// The major and minor radii are not compared, so the shape that results from their ratio is a
// matter for CreateTorusBasic.
QelTorus* QelGeoFactoryProtected::CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart,
                                              double majorEnd, double minorRadius, double minorStart,
                                              double minorEnd) {
  QelCheckAxis(axis);
  QelCheckNumber(majorRadius, "Major Radius");
  QelCheckNumber(majorStart, "Major Start Angle");
  QelCheckNumber(majorEnd, "Major End Angle");
  QelCheckNumber(minorRadius, "Minor Radius");
  QelCheckNumber(minorStart, "Minor Start Angle");
  QelCheckNumber(minorEnd, "Minor End Angle");
  return CreateTorusBasic(axis, majorRadius, majorStart, majorEnd, minorRadius, minorStart, minorEnd);
}

QelNurbsSurface* QelGeoFactoryProtected::CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v,
                                                            int isRational, const QelMathGridOfPoints& points,
                                                            const double* weights,
                                                            QelParameterizationOption option, int check) {
  // The arguments are tested together because their sizes depend on each other. A rational surface
  // has one weight for each control point, so a grid of 4 by 3 points needs 12 weights. The option
  // and the check flag go on untested.
  QelCheckNurbsSurface(u, v, isRational, points, weights);
  return CreateNurbsSurfaceBasic(u, v, isRational, points, weights, option, check);
}

QelRevolutionSurface* QelGeoFactoryProtected::CreateRevolutionSurface(QelCurve* profile,
                                                                      const QelMathAxis& axis,
                                                                      double startAngle, double endAngle) {
  // This test must come before the next line, which calls GetLimits through the pointer.
  QelCheckPointer(profile, "Curve pointer");
  // The fuller overload tests the limits, the axis and the angles, so they need no check here. It
  // tests the profile a second time, which changes nothing.
  return CreateRevolutionSurface(profile, profile->GetLimits(), axis, startAngle, endAngle);
}

QelRevolutionSurface* QelGeoFactoryProtected::CreateRevolutionSurface(QelCurve* profile,
                                                                      const QelCrvLimits& limits,
                                                                      const QelMathAxis& axis,
                                                                      double startAngle, double endAngle) {
  QelCheckPointer(profile, "Curve pointer");
  // Limits given by a caller and those taken from the profile by the shorter overload both pass
  // through here.
  QelCheckOptionalLimits(limits);
  QelCheckAxis(axis);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  return CreateRevolutionSurfaceBasic(profile, limits, axis, startAngle, endAngle);
}

QelTabulatedCylinder* QelGeoFactoryProtected::CreateTabulatedCylinder(QelCurve* profile,
                                                                      const QelMathDirection& direction,
                                                                      double start, double end) {
  // Needed before GetLimits is called through the pointer; the remaining checks are made by the
  // fuller overload.
  QelCheckPointer(profile, "Curve pointer");
  return CreateTabulatedCylinder(profile, profile->GetLimits(), direction, start, end);
}

QelTabulatedCylinder* QelGeoFactoryProtected::CreateTabulatedCylinder(QelCurve* profile,
                                                                      const QelCrvLimits& limits,
                                                                      const QelMathDirection& direction,
                                                                      double start, double end) {
  QelCheckPointer(profile, "Curve pointer");
  QelCheckOptionalLimits(limits);
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(start, "Start");
  QelCheckNumber(end, "End");
  return CreateTabulatedCylinderBasic(profile, limits, direction, start, end);
}

// The curves are const and are handed on as two groups, each with its own pair of V parameters.
// The order within the groups has to stay as it is: all four parameters are doubles, so the
// compiler would not notice an exchange.
QelRuledSurface* QelGeoFactoryProtected::CreateRuledSurface(const QelCurve* first, double vA, double vStart,
                                                            const QelCurve* second, double vB, double vEnd) {
  QelCheckPointer(first, "Curve pointer");
  QelCheckPointer(second, "Curve pointer");
  // All four parameters share one label, so the message alone does not tell which of them was
  // refused.
  for (const double v : {vA, vStart, vB, vEnd}) QelCheckNumber(v, "V Parameter");
  return CreateRuledSurfaceBasic(first, vA, vStart, second, vB, vEnd);
}

QelRuledSurface* QelGeoFactoryProtected::CreateRuledSurface(const QelCurve* curve,
                                                            const QelMathDirection& direction, double angle,
                                                            double vStart, double vEnd,
                                                            const QelCrvLimits* limits,
                                                            const QelListPtrQelCrvParam* stops) {
  QelCheckPointer(curve, "Curve pointer");
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(angle, "Angle");
  QelCheckNumber(vStart, "V Parameter");
  QelCheckNumber(vEnd, "V Parameter");
  // Null limits are allowed and go on as null. The stops are not tested here, neither the pointer
  // nor the entries.
  if (limits) QelCheckOptionalLimits(*limits);
  return CreateRuledSurfaceBasic(curve, direction, angle, vStart, vEnd, limits, stops);
}

// The geometry of the offset is required in this overload, and a null is refused. Callers who have
// none use the overload with limits.
QelOffsetSurface* QelGeoFactoryProtected::CreateOffsetSurface(double offset, QelSurface* reference,
                                                              QelSurface* offsetGeometry) {
  QelCheckPointer(reference, "Surface pointer");
  QelCheckPointer(offsetGeometry, "Surface pointer");
  QelCheckNumber(offset, "Offset");
  return CreateOffsetSurfaceBasic(offset, reference, offsetGeometry);
}

QelOffsetSurface* QelGeoFactoryProtected::CreateOffsetSurface(double offset, QelSurface* reference,
                                                              const QelSurLimits& limits) {
  QelCheckPointer(reference, "Surface pointer");
  QelCheckNumber(offset, "Offset");
  QelCheckOptionalLimits(limits);
  return CreateOffsetSurfaceBasic(offset, reference, limits);
}

// Just the pointer is tested; what the data holds is left to CreateForeignSurfaceBasic.
QelIForeignSurface* QelGeoFactoryProtected::CreateForeignSurface(QelForeignSurfaceData* data) {
  QelCheckPointer(data, "Foreign data");
  return CreateForeignSurfaceBasic(data);
}

// The creation data is not const and is handed on as it is, so the Basic method may change it. Its
// contents are not tested here.
QelDraftSurface* QelGeoFactoryProtected::CreateDraftSurface(QelDraftSurfaceCreationData* data) {
  QelCheckPointer(data, "Definition");
  return CreateDraftSurfaceBasic(data);
}

QelDraftSurface* QelGeoFactoryProtected::CreateDraftSurface(const QelSurface* surface) {
  QelCheckPointer(surface, "Surface pointer");
  return CreateDraftSurfaceBasic(surface);
}

// The map is a reference to an object of the caller that is not const, so the Basic method can
// write to it. Null limits are allowed; the list of exact parameters goes on untested.
QelDraftSurface* QelGeoFactoryProtected::CreateDraftSurface(
    const QelCurve* neutral, const QelMathDirection& direction, double angle, double length1, double length2,
    QelMathSetOfPointsND& map, const QelCrvLimits* limits, const QelListPtrQelCrvParam* exact) {
  QelCheckPointer(neutral, "Curve pointer");
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(angle, "Angle");
  // Both lengths carry the same label, so the message does not tell them apart.
  QelCheckNumber(length1, "Length");
  QelCheckNumber(length2, "Length");
  if (limits) QelCheckOptionalLimits(*limits);
  return CreateDraftSurfaceBasic(neutral, direction, angle, length1, length2, map, limits, exact);
}

QelGenericRuledSurface* QelGeoFactoryProtected::CreateGenericRuledSurface(const QelMathSetOfPointsND* params,
                                                                          const QelMathSetOfPointsND* points,
                                                                          const QelMathSetOfPointsND* d1,
                                                                          const QelMathSetOfPointsND* d2,
                                                                          int offsetT1, int offsetT2) {
  QelCheckSamples(params, points, d1, d2);
  // The two offsets are tested against the points and both sets of derivatives, each time with a
  // width of 3, so one offset has to suit all three sets. The loop dereferences the sets and has
  // to stay behind QelCheckSamples.
  for (const QelMathSetOfPointsND* const set : {points, d1, d2}) {
    QelCheckComponent(offsetT1, 3, *set);
    QelCheckComponent(offsetT2, 3, *set);
  }
  return CreateGenericRuledSurfaceBasic(params, points, d1, d2, offsetT1, offsetT2);
}

// A section is an arc's centre and its two ends. Half the angle between them lies strictly between 0 and a
// quarter turn, or the arc has no plane.
QelCircularSweep* QelGeoFactoryProtected::CreateCircularSweep(const QelMathSetOfPointsNDWithVectors* points,
                                                              const double* params) {
  QelCheckSamples(points, params);
  // The margin keeps the half angle clear of both ends of its range, where rounding would decide
  // between a valid and an invalid sector.
  const double margin = QelGetDefaultTolerance().GetNumerical();
  // The sector test applies to points with nine coordinates: 0 to 2 are the centre, 3 to 5 the
  // first end and 6 to 8 the second. With another dimension the loop does not run at all, and the
  // points go on to the Basic method without this test.
  for (int i = 0; points->GetDimension() == 9 && i < points->GetNumberOfPoints(); ++i) {
    const double* const p = points->GetPoint(i);
    // Both vectors start at the centre, so the angle between them is that of the arc, wherever the
    // section lies in space.
    const QelMathVector first(p[3] - p[0], p[4] - p[1], p[5] - p[2]);
    const QelMathVector second(p[6] - p[0], p[7] - p[1], p[8] - p[2]);
    // The length of the cross product and the scalar product give the angle between 0 and pi
    // without normalizing the vectors. For (1,0,0) and (0,1,0) they are 1 and 0, so the angle is
    // pi/2 and half is about 0.785, which passes. For (1,0,0) and (-1,0,0) they are 0 and -1, so
    // half is pi/2 and is refused.
    const double half = std::atan2((first ^ second).Norm(), first * second) / 2;
    // Coinciding ends give 0 and are refused, and so is an end that lies on the centre, as
    // atan2(0, 0) is 0. The negated form also refuses a value that is not a number. The error
    // carries the half angle in radians.
    if (!(half > margin && half < QelPIBY2 - margin))
      QelGeometricObjectsInputError(0x20008)
          .SetParameters(1, "Sector")
          .SetParameters(1, half)
          .Throw("QelGeoFactoryProtected", __LINE__);
  }
  return CreateCircularSweepBasic(points, params);
}

// No support surface is passed here; the contact curve is the one geometric object that the Basic
// method gets. The limits may be null, and the map can be written to by the Basic method.
QelDirectionalSurface* QelGeoFactoryProtected::CreateDirectionalSurface(QelPCurve* contact,
                                                                        QelCrvLimits* limits, double angle,
                                                                        double length,
                                                                        QelMathSetOfPointsND& map) {
  QelCheckPointer(contact, "Curve pointer");
  if (limits) QelCheckOptionalLimits(*limits);
  QelCheckNumber(angle, "Angle");
  QelCheckNumber(length, "Length");
  return CreateDirectionalSurfaceBasic(contact, limits, angle, length, map);
}

QelSweepSurface* QelGeoFactoryProtected::CreateSweepSurface(QelNurbsSurface* surface) {
  QelCheckPointer(surface, "Surface pointer");
  return CreateSweepSurfaceBasic(surface);
}

QelSweepSegmentSurface* QelGeoFactoryProtected::CreateSweepSegmentSurface(
    const QelSweepSegmentSurfaceCreationData* data) {
  QelCheckPointer(data, "Definition");
  return CreateSweepSegmentSurfaceBasic(data);
}

QelSpecSurface* QelGeoFactoryProtected::CreateSpecSurface(QelSpecSurfaceDef* definition) {
  QelCheckPointer(definition, "Definition");
  return CreateSpecSurfaceBasic(definition);
}

QelProcSurface* QelGeoFactoryProtected::CreateProcSurface(QelProcSurfaceDef* definition) {
  QelCheckPointer(definition, "Definition");
  return CreateProcSurfaceBasic(definition);
}

// Takes the same arguments and makes the same checks as the offset surface with limits, but ends
// in a Basic method of its own. A change to the checks of one probably concerns the other too.
QelProcOffsetSurface* QelGeoFactoryProtected::CreateProcOffsetSurface(double offset, QelSurface* reference,
                                                                      const QelSurLimits& limits) {
  QelCheckPointer(reference, "Surface pointer");
  QelCheckNumber(offset, "Offset");
  QelCheckOptionalLimits(limits);
  return CreateProcOffsetSurfaceBasic(offset, reference, limits);
}

QelLinearTransfoSurface* QelGeoFactoryProtected::CreateLinearTransfoSurface(
    QelMathTransformation& transformation, QelSurface* surface) {
  QelCheckPointer(surface, "Surface pointer");
  // The linear transformation has a check of its own. The two non-linear methods below test just
  // the surface and, where given, the limits, and pass their transformation on untested.
  QelCheckTransformation(transformation);
  return CreateLinearTransfoSurfaceBasic(transformation, surface);
}

QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurface(
    QelMathNonLinearTransformation& transformation, QelSurface* surface) {
  QelCheckPointer(surface, "Surface pointer");
  return CreateNonLinearTransfoSurfaceBasic(transformation, surface);
}

// The limits are not const here, unlike in the other methods with surface limits, so the Basic
// method may change the caller's object.
QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurface(
    QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) {
  QelCheckPointer(surface, "Surface pointer");
  QelCheckOptionalLimits(limits);
  return CreateNonLinearTransfoSurfaceBasic(transformation, surface, limits);
}
