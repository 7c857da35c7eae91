/*
 * Connects the spline curve's calls to their outcome: the forms that return a point or a tangent
 * go through the overload with three coordinates, and the other bodies pass their qualified name
 * and arguments to QelUnavailable. Bodies with a result have no return statement after that call,
 * so they rely on it not coming back.
 */
#include "platform/interfaces/QelSplineCurve.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"

int QelSplineCurve::GetNumberOfPoints() const { QelUnavailable("QelSplineCurve::GetNumberOfPoints"); }

// The point is built only if the coordinate overload comes back, from what it leaves in x, y and
// z. The index isn't tested here.
QelMathPoint QelSplineCurve::GetPoint(int i) const {
  double x = 0, y = 0, z = 0;
  GetPoint(i, x, y, z);
  return QelMathPoint(x, y, z);
}

void QelSplineCurve::GetPoint(int i, double& x, double& y, double& z) const {
  QelUnavailable("QelSplineCurve::GetPoint", i, x, y, z);
}

QelMathVector QelSplineCurve::GetTangent(int i) const {
  double x = 0, y = 0, z = 0;
  GetTangent(i, x, y, z);
  return QelMathVector(x, y, z);
}

void QelSplineCurve::GetTangent(int i, double& x, double& y, double& z) const {
  QelUnavailable("QelSplineCurve::GetTangent", i, x, y, z);
}

double QelSplineCurve::GetParameter(int i) const { QelUnavailable("QelSplineCurve::GetParameter", i); }

void QelSplineCurve::SetPoint(int i, double x, double y, double z) {
  QelUnavailable("QelSplineCurve::SetPoint", i, x, y, z);
}

// Doesn't go through SetPoint, whose refusal of a cubic curve must not apply to this form.
void QelSplineCurve::SetPointUnchecked(int i, double x, double y, double z) {
  QelUnavailable("QelSplineCurve::SetPointUnchecked", i, x, y, z);
}

void QelSplineCurve::SetTangent(int i, double x, double y, double z) {
  QelUnavailable("QelSplineCurve::SetTangent", i, x, y, z);
}

void QelSplineCurve::SetTangentUnchecked(int i, double x, double y, double z) {
  QelUnavailable("QelSplineCurve::SetTangentUnchecked", i, x, y, z);
}

void QelSplineCurve::SetParameter(int i, const double& value) {
  QelUnavailable("QelSplineCurve::SetParameter", i, value);
}

// The sets go on as pointers and none is read here, so a null for seconds gets through.
void QelSplineCurve::Extrapol(const QelMathSetOfPointsND* parameters, const QelMathSetOfPointsND* points,
                              const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds,
                              int ix, int iy, int iz) {
  QelUnavailable("QelSplineCurve::Extrapol", parameters, points, tangents, seconds, ix, iy, iz);
}
