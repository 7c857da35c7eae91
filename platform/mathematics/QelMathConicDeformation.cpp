/*
 * Maps points, derivatives and interval boxes between a plane and a cone by way of polar
 * coordinates about the z axis. Folding multiplies the polar angle by 1 / sin(alpha), unfolding by
 * sin(alpha); radius and z are turned by the half-angle into distance from the axis and height.
 * The two undo each other only within one covering of the cone: a flat sector of 2 pi sin(alpha),
 * half a turn for alpha = pi / 6, already closes it, and wider ones overlap.
 */
#include "platform/mathematics/QelMathConicDeformation.h"

#include "platform/mathematics/QelMathArctangent.h"

namespace {

// The Jacobian of a map given in polar coordinates of (x, y), from its derivatives in the radius, the angle
// and z. On the axis the angle counts as 0 and the terms divided by the radius are dropped.
QelMath3x3Matrix FromPolar(const QelMathPoint& p, double radius, const QelMathVector& inRadius,
                           const QelMathVector& inAngle, const QelMathVector& inZ) {
  if (radius == 0.0) return {inRadius, QelMathVector(), inZ};
  const double cosine = p.GetX() / radius, sine = p.GetY() / radius;
  // Chain rule: the radius changes by cosine and sine along x and y, the angle by -sine / radius
  // and cosine / radius.
  return {cosine * inRadius - sine / radius * inAngle, sine * inRadius + cosine / radius * inAngle, inZ};
}

}  // namespace

int QelMathConicDeformation::GetNumberOfCoefficients() const { return 1; }
void QelMathConicDeformation::GetCoefficients(double* coefficients) const { *coefficients = _halfAngle; }

int QelMathConicDeformationFolded::GetKind() const { return QelMathConicFolded; }
const char* QelMathConicDeformationFolded::IsA() const { return "QelMathConicDeformationFolded"; }
QelMathConicDeformationFolded* QelMathConicDeformationFolded::Duplicate() const {
  return new QelMathConicDeformationFolded(*this);
}

// For alpha = pi / 6 and limit pi, (0, 2, 0) has r = 2 and angle pi / 2, so theta = pi, k = 1 and
// the height is 1.732. The result (-1, 0, 1.732) is again 2 away from the apex.
QelMathPoint QelMathConicDeformationFolded::Deform(const QelMathPoint& p, double arctanLimit) const {
  const double r = std::hypot(p.GetX(), p.GetY());
  const double theta = _c * QelMathArctangent(p.GetY(), p.GetX(), arctanLimit);
  const double k = r * _sine - p.GetZ() * _cosine;
  return {k * std::cos(theta), k * std::sin(theta), r * _cosine + p.GetZ() * _sine};
}

QelMath3x3Matrix QelMathConicDeformationFolded::DeformJacobian(const QelMathPoint& p) const {
  const double r = std::hypot(p.GetX(), p.GetY());
  const double theta = _c * QelMathArctangent(p.GetY(), p.GetX(), GetArctanLimit());
  const double k = r * _sine - p.GetZ() * _cosine;
  const double cosine = std::cos(theta), sine = std::sin(theta);
  // Only k and the height depend on r and z, and only theta on the angle, so each derivative has
  // few terms; the factor _c comes from theta.
  return FromPolar(p, r, {_sine * cosine, _sine * sine, _cosine}, _c * k * QelMathVector(-sine, cosine, 0.0),
                   {-_cosine * cosine, -_cosine * sine, _sine});
}

void QelMathConicDeformationFolded::Deform(const QelMathInterval in[3], QelMathInterval out[3],
                                           double arctanLimit) const {
  const QelMathInterval r = sqrt(square(in[0]) + square(in[1]));
  const QelMathInterval theta = _c * QelMathArctangent(in[1], in[0], arctanLimit);
  const QelMathInterval k = r * _sine - in[2] * _cosine;
  // Computed before out is written, so that in and out may be the same array.
  const QelMathInterval height = r * _cosine + in[2] * _sine;
  out[0] = k * cos(theta);
  out[1] = k * sin(theta);
  out[2] = height;
}

int QelMathConicDeformationUnfolded::GetKind() const { return QelMathConicUnfolded; }
const char* QelMathConicDeformationUnfolded::IsA() const { return "QelMathConicDeformationUnfolded"; }
QelMathConicDeformationUnfolded* QelMathConicDeformationUnfolded::Duplicate() const {
  return new QelMathConicDeformationUnfolded(*this);
}

// The limit decides where the cone is cut open: raising it by 2 pi turns the flat image by 2 pi
// sin(alpha), in general to another place. With limit pi and alpha = pi / 6, (-1, 0, 1.732) gives
// phi = pi / 2 and r = 2, hence (0, 2, 0).
QelMathPoint QelMathConicDeformationUnfolded::Deform(const QelMathPoint& p, double arctanLimit) const {
  const double rho = std::hypot(p.GetX(), p.GetY());
  const double phi = _sine * QelMathArctangent(p.GetY(), p.GetX(), arctanLimit);
  const double r = rho * _sine + p.GetZ() * _cosine;
  return {r * std::cos(phi), r * std::sin(phi), p.GetZ() * _sine - rho * _cosine};
}

QelMath3x3Matrix QelMathConicDeformationUnfolded::DeformJacobian(const QelMathPoint& p) const {
  const double rho = std::hypot(p.GetX(), p.GetY());
  const double phi = _sine * QelMathArctangent(p.GetY(), p.GetX(), GetArctanLimit());
  const double r = rho * _sine + p.GetZ() * _cosine;
  const double cosine = std::cos(phi), sine = std::sin(phi);
  return FromPolar(p, rho, {_sine * cosine, _sine * sine, -_cosine},
                   _sine * r * QelMathVector(-sine, cosine, 0.0), {_cosine * cosine, _cosine * sine, _sine});
}

void QelMathConicDeformationUnfolded::Deform(const QelMathInterval in[3], QelMathInterval out[3],
                                             double arctanLimit) const {
  // Radius and angle are treated as independent, so the result encloses the image of the box but
  // can be larger. A box that meets the axis or the cut gets the whole window of angles.
  const QelMathInterval rho = sqrt(square(in[0]) + square(in[1]));
  const QelMathInterval phi = _sine * QelMathArctangent(in[1], in[0], arctanLimit);
  const QelMathInterval r = rho * _sine + in[2] * _cosine;
  const QelMathInterval height = in[2] * _sine - rho * _cosine;
  out[0] = r * cos(phi);
  out[1] = r * sin(phi);
  out[2] = height;
}
