#pragma once

#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPlaneMapValue.h"

// The rolling of a plane's section (x, z) on a circle of radius R and its inverse: what the cylindric
// deformations of space and of the plane share. Both are the identity to first order at the origin.
//
//   fold:   (x, z) -> ((R + z) sin(x / R), (R + z) cos(x / R) - R)
//   unfold: (x, z) -> (R atan2(s x, s (z + R)), s sqrt(x^2 + (z + R)^2) - R), with s the sign of R
struct QelMathCylinderMap {
  static QelMathPlaneMapValue Fold(double radius, double x, double z, int order);
  static QelMathPlaneMapValue Unfold(double radius, double x, double z, double arctanLimit, int order);

  // The ranges of both values over a box.
  static void Fold(double radius, const QelMathInterval& x, const QelMathInterval& z, QelMathInterval out[2]);
  static void Unfold(double radius, const QelMathInterval& x, const QelMathInterval& z, double arctanLimit,
                     QelMathInterval out[2]);
  // The ranges of the derivatives of each value in x and z.
  static void FoldSlopes(double radius, const QelMathInterval& x, const QelMathInterval& z,
                         QelMathInterval out[2][2]);
  static void UnfoldSlopes(double radius, const QelMathInterval& x, const QelMathInterval& z,
                           QelMathInterval out[2][2]);
};
