/*
 * Bounds a denominator by its weights as well as by the polynomial's own estimate.
 */
#include "library/SurfaceKvo.m/Nurbs/QelDenominatorPolynomXY.h"

QelMathInterval QelDenominatorPolynomXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                      int orderX, int orderY) const {
  const QelMathInterval image = QelMathPolynomXY::EvalInterval(x, y, orderX, orderY);
  // Derivatives are not means of the weights, nor are values outside the patch, so there the plain
  // estimate stands.
  if (orderX + orderY > 0 || !x.IsIncludedIn(_u) || !y.IsIncludedIn(_v)) return image;
  QelMathInterval common;
  // Ranges that share nothing leave the estimate as it is.
  return common.SetToIntersection(image, _weights) ? common : image;
}
