#pragma once

#include <array>
#include <cmath>
#include <functional>
#include <vector>

#include "platform/functions/QelMathDerivationRules.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

// The sections that fillets are made from, out of closed formulas.

// A number that depends on u, with its first two derivatives: formulas written with it give these as well.
struct QelTestNumber {
  double orders[3];

  QelTestNumber(double constant = 0, double slope = 0, double bend = 0) : orders{constant, slope, bend} {}
  static QelTestNumber Variable(double u) { return {u, 1, 0}; }
  // f(x), from the derivatives of f at x.
  QelTestNumber Apply(double f, double f1, double f2) const {
    const double outer[] = {f, f1, f2};
    QelTestNumber result;
    QelMathCompositionOrders(2, outer, orders, result.orders);
    return result;
  }
};
inline QelTestNumber operator+(const QelTestNumber& a, const QelTestNumber& b) {
  return {a.orders[0] + b.orders[0], a.orders[1] + b.orders[1], a.orders[2] + b.orders[2]};
}
inline QelTestNumber operator*(const QelTestNumber& a, const QelTestNumber& b) {
  QelTestNumber result;
  QelMathProductOrders(2, a.orders, b.orders, result.orders);
  return result;
}
inline QelTestNumber operator-(const QelTestNumber& a, const QelTestNumber& b) { return a + b * -1.0; }
inline QelTestNumber sin(const QelTestNumber& x) {
  const double s = std::sin(x.orders[0]), c = std::cos(x.orders[0]);
  return x.Apply(s, c, -s);
}
inline QelTestNumber cos(const QelTestNumber& x) {
  const double s = std::sin(x.orders[0]), c = std::cos(x.orders[0]);
  return x.Apply(c, -s, -c);
}
using QelTestTriple = std::array<QelTestNumber, 3>;

// A section at one u: an arc about a centre, from one angle to another in the plane of two directions.
struct QelTestArc {
  QelTestTriple centre, first, second;
  QelTestNumber radius, startAngle, endAngle;
};

// The arguments of the creation methods: a parameter for each section, and its ten numbers (trace 1 at 0,
// trace 2 at 3, centre at 6, opening at 9) with both derivatives.
struct QelTestSections {
  QelMathSetOfPointsND params{1}, values{10}, d1{10}, d2{10};

  QelTestSections(const std::vector<double>& us,
                  const std::function<QelTestArc(const QelTestNumber& u)>& arc) {
    for (const double u : us) Add(u, arc(QelTestNumber::Variable(u)));
  }
  void Add(double u, const QelTestArc& arc) {
    std::array<QelTestNumber, 10> section;
    for (std::size_t k = 0; k < 3; ++k) {
      const auto at = [&](const QelTestNumber& angle) {
        return arc.centre[k] + arc.radius * (cos(angle) * arc.first[k] + sin(angle) * arc.second[k]);
      };
      section[k] = at(arc.startAngle);
      section[3 + k] = at(arc.endAngle);
      section[6 + k] = arc.centre[k];
    }
    const QelTestNumber opening = arc.endAngle - arc.startAngle;
    section[9] = opening.orders[0] < 0 ? opening * -1.0 : opening;
    params.AddPoint(&u);
    QelMathSetOfPointsND* const sets[] = {&values, &d1, &d2};
    for (int n = 0; n < 3; ++n) {
      double numbers[10];
      for (std::size_t c = 0; c < 10; ++c) numbers[c] = section[c].orders[n];
      sets[n]->AddPoint(numbers);
    }
  }
};

// A ball rolls along a helix about the plane's normal, with a circle (rise 0) and a straight line (path
// radius 0) as special cases. u is the angle about the normal; on a line the distance over the rise. The
// contacts are angles in the plane across the path: 0 points away from the normal, and they turn about the
// direction of travel.
struct QelTestBall {
  QelMathPlane plane;
  double pathRadius, rise;  // the rise for each radian
  double radius;
  double startAngle, endAngle;

  QelTestArc operator()(const QelTestNumber& u) const {
    QelMathVector x, y;
    plane.GetDirections(x, y);
    const QelMathVector z = plane.GetNormal();
    const QelMathPoint origin = plane.GetOrigin();
    const QelTestNumber angle = pathRadius == 0 ? QelTestNumber(0) : u, c = cos(angle), s = sin(angle);
    // The direction of travel is (pathRadius * along + rise * z) / speed.
    const double speed = std::hypot(pathRadius, rise);
    QelTestArc arc;
    for (int k = 0; k < 3; ++k) {
      const auto place = static_cast<std::size_t>(k);
      const QelTestNumber outwards = c * x[k] + s * y[k], along = c * y[k] - s * x[k];
      arc.centre[place] = u * (rise * z[k]) + outwards * pathRadius + origin[k];
      arc.first[place] = outwards;
      arc.second[place] = along * (rise / speed) - z[k] * pathRadius / speed;
    }
    arc.radius = radius;
    arc.startAngle = startAngle;
    arc.endAngle = endAngle;
    return arc;
  }
  QelMathPoint GetCentre(double u) const {
    const QelTestTriple centre = (*this)(u).centre;
    return {centre[0].orders[0], centre[1].orders[0], centre[2].orders[0]};
  }
};
