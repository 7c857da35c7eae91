/*
 * Turns the nodes of an interpolated fillet into an arc in motion and finds the arm that, with a,
 * spans the arc's plane. Get takes the arms relative to the centre, and GetEnd adds the travel to
 * them. GetQuarterArm reads the travel for a flat arc only, and GetSide reads it in any case, so
 * both of these uses need an arc from GetEnd. Derivatives up to the second are carried through
 * each step by the product, quotient and chain rules.
 */
#include "library/SurfaceKvo.m/GenericFillet/QelMovingArc.h"

#include <cmath>

#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "platform/functions/QelMathDerivationRules.h"

namespace {

using Fillet = QelGenericFilletKvo;

// The numbers lie component by component, a node being one place in each run. With 4 nodes, node 1
// and first 3, the places read are 13, 17 and 21.
QelMathVector Read(const QelHermiteNodes& sections, int order, int i, int first) {
  const int count = sections.GetCount();
  const double* const values = sections.GetValues(static_cast<QelHermiteNodes::Order>(order)) + i;
  return {values[first * count], values[(first + 1) * count], values[(first + 2) * count]};
}

}  // namespace

QelMovingArc QelMovingArc::Get(const QelHermiteNodes& sections, int i) {
  QelMovingArc arc;
  for (int n = 0; n < 3; ++n) {
    // Differences are taken here, where far from the origin they lose nothing.
    const QelMathVector centre = Read(sections, n, i, Fillet::kCentre);
    arc.a[n] = Read(sections, n, i, Fillet::kTrace1) - centre;
    arc.b[n] = Read(sections, n, i, Fillet::kTrace2) - centre;
    arc.opening[n] = sections.GetValues(
        static_cast<QelHermiteNodes::Order>(n))[Fillet::kOpening * sections.GetCount() + i];
  }
  return arc;
}

QelMovingArc QelMovingArc::GetEnd(const QelHermiteNodes& sections, int i, double h, bool isEnd) {
  const int node = isEnd ? i + 1 : i;
  QelMovingArc arc = Get(sections, node);
  QelMathVector d[4];  // the centre's derivatives, from the first one on
  for (int n = 0; n < 2; ++n) d[n] = Read(sections, n + 1, node, Fillet::kCentre);
  const double w = isEnd ? h : 0;
  for (int k = 0; k < 3; ++k) {
    double c[6];
    sections.GetPolynomial(i, h, Fillet::kCentre + k, c);
    // Third and fourth derivatives of c[0] + c[1] * w + ... + c[5] * w^5. The nodes store none
    // above the second, so they come from the polynomial, at w = 0 or w = h.
    d[2][k] = 6 * c[3] + w * (24 * c[4] + w * 60 * c[5]);
    d[3][k] = 24 * c[4] + w * 120 * c[5];
  }
  // At rest, the speed over the time t from there has the direction of the travel, or the opposite one where
  // the centre arrives: d[1] + d[2] * t / 2 + d[3] * t^2 / 6.
  const bool isAtRest = d[0].Norm() <= 1e-9 * h * d[1].Norm();
  // Differentiating that quotient at t = 0 gives d[1], d[2] / 2 and d[3] / 3, hence the division
  // by n + 1. At the end t is negative, which turns the sign.
  for (int n = 0; n < 3; ++n) arc.travel[n] = isAtRest ? (isEnd ? -1.0 : 1.0) / (n + 1) * d[n + 1] : d[n];
  return arc;
}

bool QelMovingArc::IsFlat() const { return std::abs(std::sin(opening[0])) < 1e-6; }

bool QelMovingArc::GetQuarterArm(int side, QelMathVector (&arm)[3]) const {
  if (!IsFlat()) {
    // (b - a * cos(opening)) / sin(opening)
    const double sine = std::sin(opening[0]), cosine = std::cos(opening[0]);
    // Cosine and sine with their first two derivatives by the angle. Composed with the opening,
    // they become derivatives along the travel.
    const double ofCosine[] = {cosine, -sine, -cosine}, ofSine[] = {sine, cosine, -sine};
    double cosines[3], sines[3];
    QelMathCompositionOrders(2, ofCosine, opening, cosines);
    QelMathCompositionOrders(2, ofSine, opening, sines);
    for (int k = 0; k < 3; ++k) {
      const double coordinates[] = {a[0][k], a[1][k], a[2][k]};
      double along[3], quotient[3];
      QelMathProductOrders(2, coordinates, cosines, along);
      const double rest[] = {b[0][k] - along[0], b[1][k] - along[1], b[2][k] - along[2]};
      QelMathQuotientOrders(2, rest, sines, quotient);
      for (int n = 0; n < 3; ++n) arm[n][k] = quotient[n];
    }
    return true;
  }
  const QelMathVector across[] = {travel[0] ^ a[0], (travel[1] ^ a[0]) + (travel[0] ^ a[1]),
                                  (travel[2] ^ a[0]) + 2 * (travel[1] ^ a[1]) + (travel[0] ^ a[2])};
  // Squares are compared, so the limit is a sine of 1e-8 between travel and arm. Written with a
  // negation, the test also refuses a zero arm, a zero travel and NaN, before anything is divided
  // by r.
  if (!(across[0].SquareNorm() > 1e-16 * travel[0].SquareNorm() * a[0].SquareNorm())) return false;
  double coordinates[3][4], unit[3][4];
  for (int k = 0; k < 3; ++k) {
    for (int n = 0; n < 3; ++n) coordinates[k][n] = across[n][k];
  }
  QelMathUnitVectorOrders(2, coordinates, unit);
  // The length of a and its derivatives, from r * r = a * a differentiated twice.
  const double r = a[0].Norm(), r1 = a[0] * a[1] / r, r2 = (a[1] * a[1] + a[0] * a[2] - r1 * r1) / r;
  const double radius[] = {side * r, side * r1, side * r2};
  for (int k = 0; k < 3; ++k) {
    double product[3];
    QelMathProductOrders(2, radius, unit[k], product);
    for (int n = 0; n < 3; ++n) arm[n][k] = product[n];
  }
  return true;
}

int QelMovingArc::GetSide() const {
  QelMathVector arm[3];
  // The 1 has no effect on an arc that is not flat. The sign found here follows the same
  // convention as the side that a flat arc is given.
  GetQuarterArm(1, arm);
  const double side = (travel[0] ^ a[0]) * arm[0];
  return side > 0 ? 1 : side < 0 ? -1 : 0;
}
