/*
 * Checks the arguments for curves that lie in the parameter plane of a surface and passes them to
 * the matching Basic method, which makes the curve. The support surface is tested first, except
 * for the foreign curve and the non-linear transformation. The checks answer nothing that is used
 * here, so a refusal leaves by an exception and the Basic call is not reached. One method also
 * takes over an object from its caller and has to hold it before the first check can throw.
 */
#include <memory>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"

// Creation of curves in a surface's parameter plane: checks and conversions.

namespace {

// Takes the axis apart into its origin and two directions and tests six numbers, two for each. In
// the round k = 0 these are the first coordinates of all three, in the round k = 1 the second
// ones. Whether the directions are perpendicular is not tested here.
void CheckAxis(const QelMathAxis2D& axis) {
  QelMathVector2D first, second;
  axis.GetDirections(first, second);
  for (int k = 0; k < 2; ++k) {
    QelCheckNumber(axis.GetOrigin()[k], "Point Coordinate");
    QelCheckNumber(first[k], "Axis Direction");
    QelCheckNumber(second[k], "Axis Direction");
  }
}

// Null means that the caller gives no limits, and passes. Otherwise limits[0] and limits[1] are
// read, so the array needs at least two entries.
void CheckNaturalLimits(const double* limits) {
  if (limits) QelCheckNumbers(2, limits, "Limits");
}

}  // namespace

// The one place where the support changes its place among the arguments.
QelPLine* QelGeoFactoryProtected::CreatePLine(const QelSurParam& start, const QelSurParam& end,
                                              QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckParam(start);
  QelCheckParam(end);
  return CreatePLineBasic(support, start, end);
}

// The two angles are tested one by one and not compared, so their order is left to
// CreatePCircleBasic.
QelPCircle* QelGeoFactoryProtected::CreatePCircle(double radius, const QelSurParam& center, double startAngle,
                                                  double endAngle, QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckNumber(radius, "Radius");
  QelCheckParam(center);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  return CreatePCircleBasic(radius, center, startAngle, endAngle, support);
}

// The axes are not compared with each other here; a minor axis longer than the major one gets as
// far as CreatePEllipseBasic.
QelPEllipse* QelGeoFactoryProtected::CreatePEllipse(double major, double minor, double offsetAngle,
                                                    const QelSurParam& center, double startAngle,
                                                    double endAngle, QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckNumber(major, "Major Axis");
  QelCheckNumber(minor, "Minor Axis");
  QelCheckNumber(offsetAngle, "Offset Angle");
  QelCheckParam(center);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  return CreatePEllipseBasic(major, minor, offsetAngle, center, startAngle, endAngle, support);
}

QelPParabola* QelGeoFactoryProtected::CreatePParabola(const QelMathAxis2D& axis, double focal,
                                                      const double* limits, QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  CheckAxis(axis);
  QelCheckNumber(focal, "Focal parameter");
  // Null limits are handed on as null, so CreatePParabolaBasic has to deal with them too.
  CheckNaturalLimits(limits);
  return CreatePParabolaBasic(axis, focal, limits, support);
}

QelPHyperbola* QelGeoFactoryProtected::CreatePHyperbola(const QelMathAxis2D& axis, double a, double b,
                                                        const double* limits, QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  CheckAxis(axis);
  // Both numbers carry the same label, so the message does not tell which of them was refused.
  QelCheckNumber(a, "Parameters A and B");
  QelCheckNumber(b, "Parameters A and B");
  CheckNaturalLimits(limits);
  return CreatePHyperbolaBasic(axis, a, b, limits, support);
}

QelPNurbs* QelGeoFactoryProtected::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                                const double* weights, QelSurface* support,
                                                QelParameterizationOption option, int check) {
  QelCheckPointer(support, "Surface pointer");
  // Knots, flag, points and weights are tested in one call because they depend on each other: a
  // rational curve has one weight for each control point, and in a non-rational one weights have
  // no meaning. The option and the check flag go on untested.
  QelCheckPNurbs(knots, isRational, uv, weights);
  return CreatePNurbsBasic(knots, isRational, uv, weights, support, option, check);
}

// The indices iu and iv are not tested here against the dimension of the point sets.
QelPSpline* QelGeoFactoryProtected::CreatePSpline(const QelMathSetOfPointsND* params,
                                                  const QelMathSetOfPointsND* points,
                                                  const QelMathSetOfPointsND* d1,
                                                  const QelMathSetOfPointsND* d2, int iu, int iv,
                                                  QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckSamples(params, points, d1, d2);
  return CreatePSplineBasic(params, points, d1, d2, iu, iv, support);
}

// Here the points and their vectors come in one set, and the parameters in a plain array. The
// array carries no length of its own, so it has to match the set.
QelPSpline* QelGeoFactoryProtected::CreatePSpline(const QelMathSetOfPointsNDWithVectors* points,
                                                  const double* params, QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckSamples(points, params);
  return CreatePSplineBasic(points, params, support);
}

QelTrimmedPCurve* QelGeoFactoryProtected::CreateTrimmedPCurve(QelSurface* support, QelPCurve* reference,
                                                              const QelCrvLimits& limits) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckPointer(reference, "Curve pointer");
  QelCheckOptionalLimits(limits);
  return CreateTrimmedPCurveBasic(support, reference, limits);
}

// The data is taken over even when the support is refused, so that is done below, where the data is held.
QelIForeignPCurve* QelGeoFactoryProtected::CreateForeignPCurve(QelForeignPCurveData* data,
                                                               QelSurface* support) {
  QelCheckPointer(data, "Foreign data");
  return CreateForeignPCurveBasic(data, support);
}

QelPCurveEquation* QelGeoFactoryProtected::CreatePCurveEquation(const QelMathFunctionX* u,
                                                                const QelMathFunctionX* v, double start,
                                                                double end, double maxStart, double maxEnd,
                                                                QelSurface* support) {
  QelCheckPointer(support, "Surface pointer");
  QelCheckPointer(u, "Function");
  QelCheckPointer(v, "Function");
  // The four limits share one label and are not compared with each other; whether the maximum
  // range encloses the current one is left to the Basic method.
  for (const double limit : {start, end, maxStart, maxEnd}) QelCheckNumber(limit, "Limits");
  return CreatePCurveEquationBasic(u, v, start, end, maxStart, maxEnd, support);
}

QelNonLinearTransfoPCurve* QelGeoFactoryProtected::CreateNonLinearTransfoPCurve(
    QelPCurve* source, double shiftU, double shiftV, QelMathNonLinearTransformation2D* transformation,
    QelSurface* support) {
  // The transformation belongs to this method from here on. If a later check throws, the
  // unique_ptr deletes it, so a caller must not use or delete it after the call, whether that
  // succeeds or fails. This line has to stay above the first check, or a refused source curve
  // would leak the transformation.
  std::unique_ptr<QelMathNonLinearTransformation2D> owned(transformation);
  QelCheckPointer(source, "Curve pointer");
  // A null transformation does no harm in the unique_ptr above, which deletes nothing in that
  // case.
  QelCheckPointer(transformation, "Transformation");
  QelCheckPointer(support, "Surface pointer");
  QelCheckNumber(shiftU, "ShiftU");
  QelCheckNumber(shiftV, "ShiftV");
  // Ownership passes on only here, after the last check. From release on, this method no longer
  // deletes the transformation.
  return CreateNonLinearTransfoPCurveBasic(source, shiftU, shiftV, owned.release(), support);
}
