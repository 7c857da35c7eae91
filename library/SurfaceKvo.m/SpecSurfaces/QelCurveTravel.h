#pragma once

#include <array>

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"

class QelCurve;

// A place on a curve, for lines that are told by the curve's direction there.
struct QelCurveTravel {
  QelCurveTravel(const QelCurve& curve, double t);

  QelMathPoint point;
  QelMathVector derivatives[3];
  // A vector that points the way the curve runs, with its first and second derivative: the first derivative
  // of the curve or, where it comes from rest or comes to rest at an end, what this is a multiple of.
  QelMathVector direction[3];
};

// What answers at a parameter: the curve's arc and, when it is drawn on a surface, the patch of that.
std::array<int, 3> QelFindCurvePiece(const QelCurve& curve, double t);
