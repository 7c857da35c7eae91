#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"
#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"
#include "library/CurveKvo.m/PLine/QelPLineKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelPLine* QelGeoFactoryKvo::CreatePLineBasic(QelSurface* support, const QelSurParam& start,
                                             const QelSurParam& end) {
  return Create<QelPLineKvo>([&](QelPLineKvo& line) { line.Set(start, end, support); }, {.cleanerRule = 510});
}

QelPCircle* QelGeoFactoryKvo::CreatePCircleBasic(double radius, const QelSurParam& center, double startAngle,
                                                 double endAngle, QelSurface* support) {
  return Create<QelPCircleKvo>(
      [&](QelPCircleKvo& circle) { circle.Set(radius, center, startAngle, endAngle, support, 0); },
      {.cleanerRule = 510});
}

QelPEllipse* QelGeoFactoryKvo::CreatePEllipseBasic(double major, double minor, double offsetAngle,
                                                   const QelSurParam& center, double startAngle,
                                                   double endAngle, QelSurface* support) {
  return Create<QelPEllipseKvo>(
      [&](QelPEllipseKvo& ellipse) {
        ellipse.Set(major, minor, offsetAngle, center, startAngle, endAngle, support, 0);
      },
      {.cleanerRule = 510});
}

QelPParabola* QelGeoFactoryKvo::CreatePParabolaBasic(const QelMathAxis2D& axis, double focal,
                                                     const double* limits, QelSurface* support) {
  QelUnavailable("CreatePParabolaBasic", axis, focal, limits, support);
}

QelPHyperbola* QelGeoFactoryKvo::CreatePHyperbolaBasic(const QelMathAxis2D& axis, double a, double b,
                                                       const double* limits, QelSurface* support) {
  QelUnavailable("CreatePHyperbolaBasic", axis, a, b, limits, support);
}

QelPNurbs* QelGeoFactoryKvo::CreatePNurbsBasic(QelKnotVector& knots, int isRational, const double* uv,
                                               const double* weights, QelSurface* support,
                                               QelParameterizationOption option, int check) {
  QelUnavailable("CreatePNurbsBasic", knots, isRational, uv, weights, support, option, check);
}

QelPSpline* QelGeoFactoryKvo::CreatePSplineBasic(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int iu, int iv,
                                                 QelSurface* support) {
  QelUnavailable("CreatePSplineBasic", params, points, d1, d2, iu, iv, support);
}

QelPSpline* QelGeoFactoryKvo::CreatePSplineBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params, QelSurface* support) {
  QelUnavailable("CreatePSplineBasic", points, params, support);
}

QelTrimmedPCurve* QelGeoFactoryKvo::CreateTrimmedPCurveBasic(QelSurface* support, QelPCurve* reference,
                                                             const QelCrvLimits& limits) {
  QelUnavailable("CreateTrimmedPCurveBasic", support, reference, limits);
}

QelIForeignPCurve* QelGeoFactoryKvo::CreateForeignPCurveBasic(QelForeignPCurveData* data,
                                                              QelSurface* support) {
  QelUnavailable("CreateForeignPCurveBasic", data, support);
}

QelPCurveEquation* QelGeoFactoryKvo::CreatePCurveEquationBasic(const QelMathFunctionX* u,
                                                               const QelMathFunctionX* v, double start,
                                                               double end, double maxStart, double maxEnd,
                                                               QelSurface* support) {
  QelUnavailable("CreatePCurveEquationBasic", u, v, start, end, maxStart, maxEnd, support);
}

QelNonLinearTransfoPCurve* QelGeoFactoryKvo::CreateNonLinearTransfoPCurveBasic(
    QelPCurve* source, double shiftU, double shiftV, QelMathNonLinearTransformation2D* transformation,
    QelSurface* support) {
  QelUnavailable("CreateNonLinearTransfoPCurveBasic", source, shiftU, shiftV, transformation, support);
}
