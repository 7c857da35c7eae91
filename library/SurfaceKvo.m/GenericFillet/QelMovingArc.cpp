#include "library/SurfaceKvo.m/GenericFillet/QelMovingArc.h"

#include <cmath>

#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "platform/functions/QelMathDerivationRules.h"

QelMovingArc QelMovingArc::Get(const QelHermiteNodes& sections, int i) {
  using Fillet = QelGenericFilletKvo;
  const int count = sections.GetCount();
  QelMovingArc arc;
  for (int n = 0; n < 3; ++n) {
    const double* const values = sections.GetValues(static_cast<QelHermiteNodes::Order>(n)) + i;
    const auto triple = [&](int first) -> QelMathVector {
      return {values[first * count], values[(first + 1) * count], values[(first + 2) * count]};
    };
    // Differences are taken here, where far from the origin they lose nothing.
    const QelMathVector centre = triple(Fillet::kCentre);
    arc.a[n] = triple(Fillet::kTrace1) - centre;
    arc.b[n] = triple(Fillet::kTrace2) - centre;
    arc.opening[n] = values[Fillet::kOpening * count];
    if (n > 0) arc.travel[n - 1] = centre;
  }
  return arc;
}

QelMovingArc QelMovingArc::GetEnd(const QelHermiteNodes& sections, int i, double h, bool isEnd) {
  QelMovingArc arc = Get(sections, isEnd ? i + 1 : i);
  for (int k = 0; k < 3; ++k) {
    double c[6];
    sections.GetPolynomial(i, h, QelGenericFilletKvo::kCentre + k, c);
    arc.travel[2][k] = 6 * c[3] + (isEnd ? h * (24 * c[4] + h * 60 * c[5]) : 0);
  }
  return arc;
}

bool QelMovingArc::IsFlat() const { return std::abs(std::sin(opening[0])) < 1e-6; }

bool QelMovingArc::GetQuarterArm(int side, QelMathVector (&arm)[3]) const {
  if (!IsFlat()) {
    // (b - a * cos(opening)) / sin(opening)
    const double sine = std::sin(opening[0]), cosine = std::cos(opening[0]);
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
  if (!(across[0].SquareNorm() > 1e-16 * travel[0].SquareNorm() * a[0].SquareNorm())) return false;
  double coordinates[3][4], unit[3][4];
  for (int k = 0; k < 3; ++k) {
    for (int n = 0; n < 3; ++n) coordinates[k][n] = across[n][k];
  }
  QelMathUnitVectorOrders(2, coordinates, unit);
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
  GetQuarterArm(1, arm);
  const double side = (travel[0] ^ a[0]) * arm[0];
  return side > 0 ? 1 : side < 0 ? -1 : 0;
}
