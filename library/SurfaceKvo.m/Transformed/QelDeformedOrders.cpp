/*
 * Carries the value and derivatives of a surface through a cylindric or conic deformation with the
 * chain rule. Both entry points run the same path: the right transformation, the rolling or
 * unrolling in polar coordinates, then the left transformation. The tables hold one row per
 * coordinate, with the value first, and the templates let numbers and intervals share the
 * formulas. For single points the tables serve only from the second order on, the rest coming from
 * F itself; for intervals only the values are taken from F.
 */
#include "library/SurfaceKvo.m/Transformed/QelDeformedOrders.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathDerivationRulesXY.h"
#include "platform/mathematics/QelMathArctangent.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"

namespace {

// Value and derivatives together: 1, 3, 6 and 10 for orders 0 to 3. The tables have 10 columns, so
// order 3 is the highest they can hold.
int NumberOfOrders(int order) { return (order + 1) * (order + 2) / 2; }

double DistanceFromZero(double x) { return std::abs(x); }
// The least distance over the interval: [2, 5] and [-5, -2] both give 2, while [-1, 3] holds zero
// and gives 0.
double DistanceFromZero(const QelMathInterval& x) { return std::max({x.GetLow(), -x.GetHigh(), 0.0}); }

// A linear combination of the rows, plus a constant.
template <class T>
void Combine(int order, const double (&factors)[3], const T (&p)[3][10], double constant, T* out) {
  for (int n = 0; n < NumberOfOrders(order); ++n)
    out[n] = factors[0] * p[0][n] + factors[1] * p[1][n] + factors[2] * p[2][n];
  // Only the value takes the constant, whose derivatives vanish.
  out[0] = out[0] + constant;
}

template <class T>
void Apply(const QelMathTransformation& map, int order, const T (&p)[3][10], T (&out)[3][10]) {
  // Each row of out reads all three rows of p, so the two tables must be different ones.
  const QelMath3x3Matrix& m = map.GetMatrix();
  for (int row = 0; row < 3; ++row)
    Combine(order, {m(row, 0), m(row, 1), m(row, 2)}, p, map.GetVector()[row], out[row]);
}

// The polar coordinates of (x, y). The angle's derivatives are those of atan(y / x) or of -atan(x / y).
template <class T>
void ToPolar(int order, const T* x, const T* y, double arctanLimit, T* radius, T* angle) {
  T square1[10], square2[10], quotient[10]{}, arctan[4];
  QelMathProductOrdersXY(order, x, x, square1);
  QelMathProductOrdersXY(order, y, y, square2);
  // Over an interval a product takes its factors as independent, so [-1, 2] times itself reaches
  // down to -2. The values are therefore taken again as squares before the root.
  square1[0] = square(x[0]);
  square2[0] = square(y[0]);
  for (int n = 0; n < NumberOfOrders(order); ++n) square1[n] = square1[n] + square2[n];
  QelMathSquareRootOrdersXY(order, square1, radius);

  // Dividing by the coordinate farther from zero keeps a quotient of numbers within -1 and 1.
  // Where both are zero, the derivatives aren't finite.
  const bool isFlat = DistanceFromZero(x[0]) >= DistanceFromZero(y[0]);
  isFlat ? QelMathQuotientOrdersXY(order, y, x, quotient) : QelMathQuotientOrdersXY(order, x, y, quotient);
  const T& q = quotient[0];
  const T reciprocal = 1.0 / (1.0 + square(q));
  arctan[0] = QelMathArctangent(y[0], x[0], arctanLimit);
  // The derivatives of atan at q are 1/(1+q²), -2q/(1+q²)² and (6q²-2)/(1+q²)³, at q = 1 thus 1/2,
  // -1/2 and 1/2. The sign in the first one passes on to the other two.
  arctan[1] = (isFlat ? 1.0 : -1.0) * reciprocal;
  arctan[2] = -2.0 * (q * (arctan[1] * reciprocal));
  arctan[3] = (6.0 * square(q) - 2.0) * (arctan[1] * square(reciprocal));
  QelMathCompositionOrdersXY(order, arctan, quotient, angle);
}

// (radius * cos(angle), radius * sin(angle))
template <class T>
void FromPolar(int order, const T* radius, const T* angle, T* x, T* y) {
  using std::cos, std::sin;
  const T c = cos(angle[0]), s = sin(angle[0]);
  // Each entry is the derivative of the one before, as the composition needs them.
  const T cosine[] = {c, -s, -c, s}, sine[] = {s, c, -s, -c};
  T turned[10];
  QelMathCompositionOrdersXY(order, cosine, angle, turned);
  // Radius and angle are read again after x is written, so x must not share their storage.
  QelMathProductOrdersXY(order, radius, turned, x);
  QelMathCompositionOrdersXY(order, sine, angle, turned);
  QelMathProductOrdersXY(order, radius, turned, y);
}

template <class T>
void Scale(int order, double factor, const T* f, T* out) {
  for (int n = 0; n < NumberOfOrders(order); ++n) out[n] = factor * f[n];
}

// The formulas stand at QelMathCylindricDeformation. The section (z + R, x) is rolled about the axis.
template <class T>
void DeformByCylinder(const QelMathCylindricDeformation& D, bool folds, int order, const T (&p)[3][10],
                      T (&out)[3][10]) {
  // Folding turns x into the angle x / R: with R = 10, the point x = 5π, z = 0 goes to x = 10, z =
  // -10. Unfolding takes it back. There, side mirrors the section for a negative R, so that the
  // angle is still measured from the line through the origin.
  const double R = D.GetRadius(), side = R < 0 ? -1.0 : 1.0;
  T radius[10], angle[10], x[10], z[10];
  std::copy(p[1], p[1] + 10, out[1]);
  Scale(order, folds ? 1.0 : side, p[2], z);
  z[0] = z[0] + (folds ? R : side * R);
  if (folds) {
    Scale(order, 1.0 / R, p[0], angle);
    FromPolar(order, z, angle, out[2], out[0]);
  } else {
    Scale(order, side, p[0], x);
    ToPolar(order, z, x, D.GetArctanLimit(), radius, angle);
    Scale(order, R, angle, out[0]);
    Scale(order, side, radius, out[2]);
  }
  out[2][0] = out[2][0] - R;
}

// The formulas stand at QelMathConicDeformation.
template <class T>
void DeformByCone(const QelMathConicDeformation& D, bool folds, int order, const T (&p)[3][10],
                  T (&out)[3][10]) {
  const double sine = std::sin(D.GetHalfAngle()), cosine = std::cos(D.GetHalfAngle());
  const double side = folds ? -1.0 : 1.0;
  T radius[10], angle[10], turned[10], k[10];
  ToPolar(order, p[0], p[1], D.GetArctanLimit(), radius, angle);
  Scale(order, folds ? D.GetC() : sine, angle, turned);
  for (int n = 0; n < NumberOfOrders(order); ++n) {
    // In the half plane through the axis, this is a rotation of (radius, z), and folding uses the
    // inverse one. Unfolding at a half angle of 30 degrees takes radius 1, z = √3 to k = 2 and
    // height 0, and halves the angle.
    k[n] = sine * radius[n] + side * cosine * p[2][n];
    out[2][n] = sine * p[2][n] - side * cosine * radius[n];
  }
  FromPolar(order, k, turned, out[0], out[1]);
}

template <class T>
void Deform(const QelMathNonLinearTransformation& F, int order, const T (&p)[3][10], T (&out)[3][10]) {
  T in[3][10], deformed[3][10];
  Apply(*F.GetRightTransformation(), order, p, in);
  const int kind = F.GetKind();
  // This relies on the order of the kinds: whatever comes after the cylindric ones is cast to a
  // cone.
  if (kind <= QelMathCylindricUnfolded) {
    DeformByCylinder(static_cast<const QelMathCylindricDeformation&>(F), kind == QelMathCylindricFolded,
                     order, in, deformed);
  } else {
    DeformByCone(static_cast<const QelMathConicDeformation&>(F), kind == QelMathConicFolded, order, in,
                 deformed);
  }
  Apply(*F.GetLeftTransformation(), order, deformed, out);
}

}  // namespace

void QelDeformOrders(const QelMathNonLinearTransformation& F, int order, QelMathVector* S) {
  // Kept because the Jacobian and the value need the original point, while S is overwritten in
  // place. The higher orders come first, as they read the old S[1] and S[2].
  const QelMathPoint point = QelMathO + S[0];
  if (order >= 2) {
    double p[3][10], out[3][10];
    const int count = NumberOfOrders(order);
    for (int k = 0; k < 3; ++k) {
      for (int n = 0; n < count; ++n) p[k][n] = S[n][k];
    }
    Deform(F, order, p, out);
    for (int k = 0; k < 3; ++k) {
      // On the axis there are none.
      for (int n = 3; n < count; ++n) S[n][k] = std::isfinite(out[k][n]) ? out[k][n] : 0.0;
    }
  }
  if (order >= 1) {
    QelMath3x3Matrix jacobian;
    F.EvalJacobian(point, jacobian);
    S[1] = jacobian * S[1];
    S[2] = jacobian * S[2];
  }
  QelMathPoint image;
  F.Eval(point, image, 0.0);
  S[0] = image - QelMathO;
}

void QelDeformOrders(const QelMathNonLinearTransformation& F, int order, const QelMathInterval (&S)[3][10],
                     QelMathInterval (&out)[3][10]) {
  Deform(F, order, S, out);
  // S is read again after out was filled, so they must not be the same table.
  for (int k = 0; k < 3; ++k) out[k][0] = F.Eval(k, S[0][0], S[1][0], S[2][0], 0.0);
}
