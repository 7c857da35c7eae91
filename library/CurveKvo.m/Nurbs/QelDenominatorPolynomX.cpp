/*
 * Bounds a rational arc's denominator over an interval, cutting the polynomial's own bound down to
 * the weights' range.
 */
#include "library/CurveKvo.m/Nurbs/QelDenominatorPolynomX.h"

QelMathInterval QelDenominatorPolynomX::EvalInterval(const QelMathInterval& x, int order) const {
  const QelMathInterval image = QelMathPolynomX::EvalInterval(x, order);
  // Derivatives, and places off the arc, aren't held by the weights.
  if (order > 0 || !x.IsIncludedIn(_arc)) return image;
  QelMathInterval common;
  return common.SetToIntersection(image, _weights) ? common : image;
}
