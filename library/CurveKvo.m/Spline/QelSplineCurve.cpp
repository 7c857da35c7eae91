/*
 * Passes each call on to the QelSplineCurveKvo behind the object and adds no checks of its own.
 * The forms with separate x, y and z only pack or unpack a point or vector around the same calls.
 */
#include "platform/interfaces/QelSplineCurve.h"

#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"

int QelSplineCurve::GetNumberOfPoints() const { return Impl<QelSplineCurveKvo>().GetNumberOfPoints(); }

QelMathPoint QelSplineCurve::GetPoint(int i) const { return Impl<QelSplineCurveKvo>().GetPoint(i); }

void QelSplineCurve::GetPoint(int i, double& x, double& y, double& z) const {
  // The whole point is fetched before x, y and z are written, so a number that is refused leaves
  // the caller's variables as they were.
  const QelMathPoint point = GetPoint(i);
  x = point.GetX(), y = point.GetY(), z = point.GetZ();
}

QelMathVector QelSplineCurve::GetTangent(int i) const { return Impl<QelSplineCurveKvo>().GetTangent(i); }

void QelSplineCurve::GetTangent(int i, double& x, double& y, double& z) const {
  // As with points, nothing is written until the tangent has been found.
  const QelMathVector tangent = GetTangent(i);
  x = tangent.GetX(), y = tangent.GetY(), z = tangent.GetZ();
}

double QelSplineCurve::GetParameter(int i) const { return Impl<QelSplineCurveKvo>().GetParameter(i); }

void QelSplineCurve::SetPoint(int i, double x, double y, double z) {
  Impl<QelSplineCurveKvo>().SetPoint(i, QelMathPoint(x, y, z));
}

void QelSplineCurve::SetPointUnchecked(int i, double x, double y, double z) {
  Impl<QelSplineCurveKvo>().SetPointUnchecked(i, QelMathPoint(x, y, z));
}

void QelSplineCurve::SetTangent(int i, double x, double y, double z) {
  Impl<QelSplineCurveKvo>().SetTangent(i, QelMathVector(x, y, z));
}

void QelSplineCurve::SetTangentUnchecked(int i, double x, double y, double z) {
  Impl<QelSplineCurveKvo>().SetTangentUnchecked(i, QelMathVector(x, y, z));
}

void QelSplineCurve::SetParameter(int i, const double& value) {
  Impl<QelSplineCurveKvo>().SetParameter(i, value);
}

void QelSplineCurve::Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                              const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds,
                              int ix, int iy, int iz) {
  // The numbers ix, iy and iz tell which components of the sets hold the coordinates, so the sets
  // may carry others too.
  Impl<QelSplineCurveKvo>().Extrapol(parameters, points, tangents, seconds, ix, iy, iz);
}
