/*
 * Creates curves that lie in the parameter space of a support surface. A public or protected call
 * reaches the implementation factory through Of(*this), and a Basic method there has Create supply
 * the concrete curve and fills it in a lambda with one Set call. Lines and NURBS curves can be
 * asked for through both interfaces, with the same result path. Foreign data and two-dimensional
 * transformations arrive as raw pointers and are put into an owner before anything else happens.
 * The other pointers, the support among them, are passed on as they are.
 */
#include <memory>
#include <utility>

#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"
#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"
#include "library/CurveKvo.m/PConics/QelPHyperbolaKvo.h"
#include "library/CurveKvo.m/PConics/QelPParabolaKvo.h"
#include "library/CurveKvo.m/PEquation/QelPCurveEquationKvo.h"
#include "library/CurveKvo.m/PForeign/QelForeignPCurveKvo.h"
#include "library/CurveKvo.m/PLine/QelPLineKvo.h"
#include "library/CurveKvo.m/PNurbs/QelPNurbsKvo.h"
#include "library/CurveKvo.m/PSpline/QelPSplineKvo.h"
#include "library/CurveKvo.m/PTransformed/QelNonLinearTransfoPCurveKvo.h"
#include "library/CurveKvo.m/PTrimmed/QelTrimmedPCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"
#include "platform/objects/QelCrvLimits.h"

// The support moves from last place to first on the way to CreatePLineBasic. The types differ, so
// the compiler would catch a forgotten reordering of the support, but not a swap of start and end.
QelPLine* QelGeoFactory::CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePLineBasic(support, start, end);
}

// Same body as the public CreatePLine. Put any change to how lines are built in CreatePLineBasic,
// so that both entry points keep giving the same curve.
QelPLine* QelGeoFactoryProtected::CreatePLine(const QelSurParam& start, const QelSurParam& end,
                                              QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePLineBasic(support, start, end);
}

QelPLine* QelGeoFactoryKvo::CreatePLineBasic(QelSurface* support, const QelSurParam& start,
                                             const QelSurParam& end) {
  // Set wants the support last again, so the order is turned back here.
  return Create<QelPLineKvo>([&](QelPLineKvo& line) { line.Set(start, end, support); });
}

// Angles are passed on as given, with no wrapping, ordering or change of unit: a start of 5 and an
// end of 7 reach Set as 5 and 7.
QelPCircle* QelGeoFactory::CreatePCircle(double radius, const QelSurParam& center, double startAngle,
                                         double endAngle, QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePCircleBasic(radius, center, startAngle, endAngle, support);
}

QelPCircle* QelGeoFactoryKvo::CreatePCircleBasic(double radius, const QelSurParam& center, double startAngle,
                                                 double endAngle, QelSurface* support) {
  return Create<QelPCircleKvo>(
      [&](QelPCircleKvo& circle) { circle.Set(radius, center, startAngle, endAngle, support); });
}

// The first three arguments are all double and are not compared or swapped. A call with 2 and 5
// makes major 2 and minor 5, and offsetAngle comes before the center, unlike the start and end
// angles.
QelPEllipse* QelGeoFactory::CreatePEllipse(double major, double minor, double offsetAngle,
                                           const QelSurParam& center, double startAngle, double endAngle,
                                           QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePEllipseBasic(major, minor, offsetAngle, center, startAngle,
                                                         endAngle, support);
}

QelPEllipse* QelGeoFactoryKvo::CreatePEllipseBasic(double major, double minor, double offsetAngle,
                                                   const QelSurParam& center, double startAngle,
                                                   double endAngle, QelSurface* support) {
  return Create<QelPEllipseKvo>([&](QelPEllipseKvo& ellipse) {
    ellipse.Set(major, minor, offsetAngle, center, startAngle, endAngle, support);
  });
}

// The limits come as a bare pointer with no count, so the caller has to supply as many values as
// Set reads. The array must stay valid for the length of the call.
QelPParabola* QelGeoFactory::CreatePParabola(const QelMathAxis2D& axis, double focal, const double* limits,
                                             QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePParabolaBasic(axis, focal, limits, support);
}

QelPParabola* QelGeoFactoryKvo::CreatePParabolaBasic(const QelMathAxis2D& axis, double focal,
                                                     const double* limits, QelSurface* support) {
  return Create<QelPParabolaKvo>(
      [&](QelPParabolaKvo& parabola) { parabola.Set(axis, focal, limits, support); });
}

QelPHyperbola* QelGeoFactory::CreatePHyperbola(const QelMathAxis2D& axis, double a, double b,
                                               const double* limits, QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePHyperbolaBasic(axis, a, b, limits, support);
}

// Differs from the parabola only in taking two lengths, a and b, where that one takes focal. They
// have the same type, so their order matters and the compiler cannot check it.
QelPHyperbola* QelGeoFactoryKvo::CreatePHyperbolaBasic(const QelMathAxis2D& axis, double a, double b,
                                                       const double* limits, QelSurface* support) {
  return Create<QelPHyperbolaKvo>(
      [&](QelPHyperbolaKvo& hyperbola) { hyperbola.Set(axis, a, b, limits, support); });
}

// The knots are taken by non-const reference, unlike the knot vectors of CreateNurbsSurface, so a
// temporary or a const vector cannot be passed. No copy is made on the way to Set.
QelPNurbs* QelGeoFactory::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                       const double* weights, QelSurface* support,
                                       QelParameterizationOption option, int check) {
  return QelGeoFactoryKvo::Of(*this).CreatePNurbsBasic(knots, isRational, uv, weights, support, option,
                                                       check);
}

// The protected twin of the public call; both end in CreatePNurbsBasic, where the int flag is
// turned into a bool.
QelPNurbs* QelGeoFactoryProtected::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                                const double* weights, QelSurface* support,
                                                QelParameterizationOption option, int check) {
  return QelGeoFactoryKvo::Of(*this).CreatePNurbsBasic(knots, isRational, uv, weights, support, option,
                                                       check);
}

QelPNurbs* QelGeoFactoryKvo::CreatePNurbsBasic(QelKnotVector& knots, int isRational, const double* uv,
                                               const double* weights, QelSurface* support,
                                               QelParameterizationOption option, int check) {
  // Any non-zero isRational counts as true, so 1, 2 and -1 all give a rational curve and only 0
  // does not. The weights pointer is passed on in both cases, so a null one for a non-rational
  // curve goes through here untouched.
  return Create<QelPNurbsKvo>(
      [&](QelPNurbsKvo& nurbs) { nurbs.Set(knots, isRational != 0, uv, weights, support, option, check); });
}

// Of the two CreatePSpline overloads this one takes parameters, points and derivatives as separate
// sets. The four sets share one type, so a swapped pair, such as d1 and d2, still compiles. The
// sets are pointers, which lets a caller leave one null; Set decides what that means.
QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int iu, int iv,
                                         QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePSplineBasic(params, points, d1, d2, iu, iv, support);
}

QelPSpline* QelGeoFactoryKvo::CreatePSplineBasic(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int iu, int iv,
                                                 QelSurface* support) {
  return Create<QelPSplineKvo>(
      [&](QelPSplineKvo& spline) { spline.Set(params, points, d1, d2, iu, iv, support); });
}

// Here the points come first and the parameters second, the reverse of the other overload. The
// points and their vectors travel in one object, and the parameters are a bare array whose length
// must fit that object.
QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                         QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePSplineBasic(points, params, support);
}

QelPSpline* QelGeoFactoryKvo::CreatePSplineBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params, QelSurface* support) {
  // The template argument is the same as in the other overload, so both forms give the same
  // concrete type; only the choice of Set differs.
  return Create<QelPSplineKvo>([&](QelPSplineKvo& spline) { spline.Set(points, params, support); });
}

QelTrimmedPCurve* QelGeoFactory::CreateTrimmedPCurve(QelSurface* support, QelPCurve* reference,
                                                     const QelCrvLimits& limits) {
  return QelGeoFactoryKvo::Of(*this).CreateTrimmedPCurveBasic(support, reference, limits);
}

// The support stands first in the public call, here and in Set, unlike the other curves, where Set
// takes it last. Keep this in mind when copying one of the neighbouring methods.
QelTrimmedPCurve* QelGeoFactoryKvo::CreateTrimmedPCurveBasic(QelSurface* support, QelPCurve* reference,
                                                             const QelCrvLimits& limits) {
  return Create<QelTrimmedPCurveKvo>(
      [&](QelTrimmedPCurveKvo& curve) { curve.Set(support, reference, limits); });
}

QelIForeignPCurve* QelGeoFactory::CreateForeignPCurve(QelForeignPCurveData* data, QelSurface* support) {
  // The raw pointer goes into its owner in a statement of its own, before Of is called, so it
  // already has a holder if a later step throws.
  QelForeignDataOwner<QelForeignPCurveData> owned(data);
  // The move passes the data on to the by-value parameter; owned must not be used after this.
  return QelGeoFactoryKvo::Of(*this).CreateForeignPCurveBasic(std::move(owned), support);
}

QelIForeignPCurve* QelGeoFactoryKvo::CreateForeignPCurveBasic(QelForeignDataOwner<QelForeignPCurveData> data,
                                                              QelSurface* support) {
  // Set gets the plain pointer from get(), while the owner itself remains the parameter of this
  // method.
  return Create<QelForeignPCurveKvo>([&](QelForeignPCurveKvo& curve) { curve.Set(data.get(), support); });
}

// Both functions have the same type, so swapping u and v compiles. The bounds go inner pair first,
// then outer pair: (u, v, 0, 1, -5, 5) gives start 0, end 1, maxStart -5 and maxEnd 5. No test is
// made here that one pair lies within the other.
QelPCurveEquation* QelGeoFactory::CreatePCurveEquation(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                                       double start, double end, double maxStart,
                                                       double maxEnd, QelSurface* support) {
  return QelGeoFactoryKvo::Of(*this).CreatePCurveEquationBasic(u, v, start, end, maxStart, maxEnd, support);
}

QelPCurveEquation* QelGeoFactoryKvo::CreatePCurveEquationBasic(const QelMathFunctionX* u,
                                                               const QelMathFunctionX* v, double start,
                                                               double end, double maxStart, double maxEnd,
                                                               QelSurface* support) {
  return Create<QelPCurveEquationKvo>(
      [&](QelPCurveEquationKvo& curve) { curve.Set(u, v, start, end, maxStart, maxEnd, support); });
}

QelNonLinearTransfoPCurve* QelGeoFactoryProtected::CreateNonLinearTransfoPCurve(
    QelPCurve* source, double shiftU, double shiftV, QelMathNonLinearTransformation2D* transformation,
    QelSurface* support) {
  // From this line on the call owns the transformation, even when it fails: if Of or a later step
  // throws, the unique_ptr deletes it. The caller must therefore pass an object made with new and
  // must not delete it afterwards. A null pointer simply gives an empty unique_ptr.
  std::unique_ptr<QelMathNonLinearTransformation2D> owned(transformation);
  return QelGeoFactoryKvo::Of(*this).CreateNonLinearTransfoPCurveBasic(source, shiftU, shiftV,
                                                                       std::move(owned), support);
}

QelNonLinearTransfoPCurve* QelGeoFactoryKvo::CreateNonLinearTransfoPCurveBasic(
    QelPCurve* source, double shiftU, double shiftV,
    std::unique_ptr<QelMathNonLinearTransformation2D> transformation, QelSurface* support) {
  // The parameter is captured by reference, which is what allows the lambda to move from it
  // without being mutable. The lambda can do its work only once, since a second run would hand Set
  // an empty pointer. If Create fails before running it, the transformation is still in the
  // parameter and is deleted on the way out.
  return Create<QelNonLinearTransfoPCurveKvo>([&](QelNonLinearTransfoPCurveKvo& curve) {
    curve.Set(source, shiftU, shiftV, std::move(transformation), support);
  });
}
