#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCrvLimits.h"

class QelCurveSource;

// Where a curve runs that isn't smooth inside its arcs, such as one that passes from patch to patch of its
// surface: its smooth parts, each with its ends and a ball that holds it. Whoever looks for a place near a
// point can pass over most of them.
struct QEL_EXPORT QelCurveOutline {
  QelCurveOutline(const QelCurveSource& curve, const QelCrvLimits& limits);

  // Up to rounding of the ends.
  bool IsCovering(const QelCrvLimits& other) const;

  struct End {
    double local = 0;
    QelMathPoint point;
    QelMathVector d1, d2;
  };
  struct Part {
    int arc;
    End low, high;
    End middle;  // at the middle parameter; the ball stands around it
    double radius;
  };
  // The middle of the polynomial of degree 5 that has the points and derivatives of both ends.
  static QelMathPoint GetMiddleBetween(const End& low, const End& high);

  QelCrvLimits limits;
  std::vector<Part> parts;  // in order; none when every arc is smooth
};
