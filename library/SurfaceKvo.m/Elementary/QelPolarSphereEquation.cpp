/*
 * Evaluates one coordinate of a sphere with its derivatives, its ranges, its restrictions to one
 * parameter and its sums, all in closed form. The derivative by u and a combination of equations
 * with equal k have the same shape again, so they come back as this class with new coefficients.
 * Fixing one parameter leaves a trigonometric function of the other. The coefficients are set by
 * the constructor, and the methods here only read them.
 */
#include "library/SurfaceKvo.m/Elementary/QelPolarSphereEquation.h"

#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"
#include "library/SurfaceKvo.m/Elementary/QelWaveRange.h"
#include "platform/functions/QelMathTrigonometricX.h"

QelPolarSphereEquation::QelPolarSphereEquation(double constant, double a, double b, double c, double k,
                                               const QelTolerance* tolerance)
    : QelExactEquation(tolerance), _constant(constant), _a(a), _b(b), _c(c), _k(k) {}

void QelPolarSphereEquation::EvalOrders(double u, double v, int order, double* out) const {
  const QelAngleSinCos x(_k * u), y(_k * v);
  // Differentiated by the angle k * u, across gives along and along gives -across, so these two
  // serve all the derivatives below.
  const double across = _a * x.cosine + _b * x.sine, along = _b * x.cosine - _a * x.sine;
  const double value = across * y.cosine + _c * y.sine;
  out[0] = _constant + value;
  if (order < 1) return;
  out[1] = _k * along * y.cosine;
  out[2] = _k * (_c * y.cosine - across * y.sine);
  if (order < 2) return;
  out[3] = -_k * _k * across * y.cosine;
  out[4] = -_k * _k * along * y.sine;
  out[5] = -_k * _k * value;
  if (order < 3) return;
  out[6] = -_k * _k * out[1];
  out[7] = -_k * _k * -_k * across * y.sine;
  out[8] = -_k * _k * out[1];
  out[9] = -_k * _k * out[2];
}

// For each v the function is linear in the bracket, so its ends are reached where the bracket has its own.
QelMathInterval QelPolarSphereEquation::EvalInterval(const QelMathInterval& u, const QelMathInterval& v,
                                                     int orderU, int orderV) const {
  const QelMathInterval bracket = QelWaveRange(u * _k, _a, _b, orderU);
  // The term c * sin kv is free of u, so a derivative by u drops it.
  const double c = orderU == 0 ? _c : 0;
  QelMathInterval range = QelWaveRange(v * _k, bracket.GetLow(), c, orderV);
  range.AddInside(QelWaveRange(v * _k, bracket.GetHigh(), c, orderV));
  // The ranges are differentiated by the angles, so each order still owes a factor k: with k = 0.5
  // and one order in each parameter, the factor is 0.25. The constant survives only in the value
  // itself.
  return orderU + orderV == 0 ? range + _constant : range * std::pow(_k, orderU + orderV);
}

QelMathFunctionXY* QelPolarSphereEquation::CreateDerivX() const {
  // With a = 2, b = 3 and k = 0.5 the new pair is 1.5 and -1, as the derivative of 2 * cos 0.5u +
  // 3 * sin 0.5u is 1.5 * cos 0.5u - sin 0.5u.
  return new QelPolarSphereEquation(0, _k * _b, -_k * _a, 0, _k, _tolerance);
}

QelMathFunctionX* QelPolarSphereEquation::CreateIsoparX(double u) const {
  const QelAngleSinCos x(_k * u);
  return new QelMathTrigonometricX(_a * x.cosine + _b * x.sine, _c, _constant, _k, _tolerance);
}

QelMathFunctionX* QelPolarSphereEquation::CreateIsoparY(double v) const {
  const QelAngleSinCos y(_k * v);
  return new QelMathTrigonometricX(_a * y.cosine, _b * y.cosine, _constant + _c * y.sine, _k, _tolerance);
}

QelMathFunctionXY* QelPolarSphereEquation::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                             const double* coefficients,
                                                             double constant) const {
  double a = 0, b = 0, c = 0;
  for (int i = 0; i < n; ++i) {
    const auto* const term = dynamic_cast<const QelPolarSphereEquation*>(functions[i]);
    // Terms of another class or with a k that is not exactly equal have no common formula; nullptr
    // tells the caller so. This object lends only k and the tolerance: its own coefficients count
    // only if it is among the functions.
    if (!term || term->_k != _k) return nullptr;
    constant += coefficients[i] * term->_constant;
    a += coefficients[i] * term->_a;
    b += coefficients[i] * term->_b;
    c += coefficients[i] * term->_c;
  }
  return new QelPolarSphereEquation(constant, a, b, c, _k, _tolerance);
}
