/*
 * Forwards the public calls on an interpolating spline in a parameter plane to its QelPSplineKvo
 * object. Places are turned from QelSurParam into plain (u, v) pairs on the way in, and
 * InsertPoint and Extrapol let the caller choose which coordinates of wider arrays serve as u and
 * v. Calls marked as unchecked go to separate methods of the implementation.
 */
#include "platform/interfaces/QelPSpline.h"

#include "library/CurveKvo.m/PSpline/QelPSplineKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/objects/QelParamOn.h"

namespace {

// Keeps the two values and drops the parameter reference, which the implementation puts back from
// its own support in GetPlace.
QelMathPoint2D PlaceOf(const QelSurParam& param) {
  const auto [u, v] = param.GetParams();
  return {u, v};
}

}  // namespace

int QelPSpline::GetNumberOfPoints() const { return Impl<QelPSplineKvo>().GetNumberOfPoints(); }

// Can change during the life of a spline: SetSecondDerivative turns degree 3 into degree 5.
int QelPSpline::GetInterpolationDegree() const { return Impl<QelPSplineKvo>().IsQuintic() ? 5 : 3; }

QelSurParam QelPSpline::GetPoint(int i) const { return Impl<QelPSplineKvo>().GetPlace(i); }

void QelPSpline::GetPoint(int i, QelSurParam& param) const { param = GetPoint(i); }

QelMathVector2D QelPSpline::GetTangent(int i) const { return Impl<QelPSplineKvo>().GetTangent(i); }

void QelPSpline::GetTangent(int i, QelMathVector2D& vector) const { vector = GetTangent(i); }

void QelPSpline::GetSecondDerivative(int i, QelMathVector2D& second) const {
  // Also answers for a cubic spline, which holds no second derivatives; the value is then
  // evaluated at the knot.
  second = Impl<QelPSplineKvo>().GetSecondDerivative(i);
}

double QelPSpline::GetParameter(int i) const { return Impl<QelPSplineKvo>().GetParameter(i); }

void QelPSpline::SetPoint(int i, const QelSurParam& point) {
  Impl<QelPSplineKvo>().SetPoint(i, PlaceOf(point));
}

void QelPSpline::SetPointUnchecked(int i, const QelSurParam& point) {
  Impl<QelPSplineKvo>().SetPointUnchecked(i, PlaceOf(point));
}

void QelPSpline::SetTangent(int i, const QelMathVector2D& tangent) {
  Impl<QelPSplineKvo>().SetTangent(i, tangent);
}

void QelPSpline::SetTangentUnchecked(int i, const QelMathVector2D& tangent) {
  Impl<QelPSplineKvo>().SetTangentUnchecked(i, tangent);
}

void QelPSpline::SetSecondDerivative(int i, const QelMathVector2D& second) {
  Impl<QelPSplineKvo>().SetSecondDerivative(i, second);
}

void QelPSpline::SetParameter(int i, const double& value) { Impl<QelPSplineKvo>().SetParameter(i, value); }

void QelPSpline::SetParameterUnchecked(int i, const double& value) {
  Impl<QelPSplineKvo>().SetParameterUnchecked(i, value);
}

bool QelPSpline::InsertPoint(int after, double t, const double* point, const double* tangent,
                             const double* second, int iu, int iv) {
  // All three arrays are needed, the second derivatives too, because insertion works on a quintic
  // spline only.
  for (const double* const array : {point, tangent, second}) QelCheckPointer(array, "Array");
  // With iu = 1 and iv = 2 an array {7, 8, 9} gives (8, 9). The same two indices apply to point,
  // tangent and second derivative.
  return Impl<QelPSplineKvo>().InsertPoint(after, t, {point[iu], point[iv]}, {tangent[iu], tangent[iv]},
                                           {second[iu], second[iv]});
}

void QelPSpline::Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                          const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu,
                          int iv) {
  Impl<QelPSplineKvo>().Extrapol(parameters, points, tangents, seconds, iu, iv);
}

bool QelPSpline::ReduceToLimits(const QelCrvLimits& limits, int cut) {
  // With cut equal to 0 whole arcs are kept; any other value lets the two end arcs be cut inside.
  return Impl<QelPSplineKvo>().ReduceToLimits(QelLimitsOn(*this, limits), cut != 0);
}
