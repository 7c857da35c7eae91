/*
 * Supplies derivatives by differences for functions that may know only their value. Each evaluator
 * differentiates the virtual one below it, so an override at one level also improves the levels
 * above. With no override, a third derivative costs eight values: two second derivatives, each of
 * two first ones, each of two values.
 */
#include "platform/functions/QelMathBasisFunctionX.h"

#include <algorithm>
#include <cmath>

#include "platform/mathematics/QelTolerance.h"

namespace {

// The difference of `derivative` around x, divided by the step that was really taken.
template <class Derivative>
double CentralDifference(Derivative&& derivative, double x, double step) {
  // Both abscissae are rounded, so their distance may differ from 2 * step; dividing by the actual
  // distance keeps that error out.
  const double before = x - step, after = x + step;
  return (derivative(after) - derivative(before)) / (after - before);
}

}  // namespace

// The tolerance is kept as a pointer and must outlive the function. The scale taken from it is
// stored, so the two have to be replaced together.
QelMathBasisFunctionX::QelMathBasisFunctionX(const QelTolerance& tolerance, int scalePower)
    : _tolerance(&tolerance), _variableScale(tolerance.GetScalePower(scalePower)), _scalePower(scalePower) {}

QelMathBasisFunctionX::QelMathBasisFunctionX(const QelMathBasisFunctionX&) = default;
QelMathBasisFunctionX::~QelMathBasisFunctionX() = default;

void QelMathBasisFunctionX::SetScaleOption(const QelMathAttrScaleOption& option) { _scaleOption = option; }

int QelMathBasisFunctionX::GetScaleOption(QelMathAttrScaleOption& out) const {
  if (_scaleOption) out = *_scaleOption;
  return _scaleOption.has_value();
}

void QelMathBasisFunctionX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  // The options are bits, and a pointer is written only when its bit is set; the others are not
  // touched.
  if (options & QelMathValue) *f = Eval(x);
  if (options & QelMathFirstDeriv) *d1 = EvalFirstDeriv(x);
  if (options & QelMathSecondDeriv) *d2 = EvalSecondDeriv(x);
}

double QelMathBasisFunctionX::EvalFirstDeriv(double x) const {
  // Near x = 0 the variable's scale keeps the step from vanishing. With a scale of 1, the step is
  // 6e-6 at x = 0 and 1.2e-5 at x = 2.
  return CentralDifference([this](double t) { return Eval(t); }, x,
                           kFirstStep * std::max(std::abs(x), _variableScale));
}

double QelMathBasisFunctionX::EvalSecondDeriv(double x) const {
  // The step is wider than for the first derivative, because noise in the function differenced
  // here is divided by it.
  return CentralDifference([this](double t) { return EvalFirstDeriv(t); }, x,
                           kSecondStep * std::max(std::abs(x), _variableScale));
}

double QelMathBasisFunctionX::EvalThirdDeriv(double x) const {
  return CentralDifference([this](double t) { return EvalSecondDeriv(t); }, x,
                           kThirdStep * std::max(std::abs(x), _variableScale));
}

void QelMathBasisFunctionX::EvalOrders(double x, int order, double* out) const {
  // Order 2 and above asks for value, first and second derivative (1 + 2 + 4 = 7), order 1 for the
  // first two (3), order 0 for the value (1).
  Eval(x, order >= 2 ? 7 : order == 1 ? 3 : 1, out, out + 1, out + 2);
  if (order >= 3) out[3] = EvalThirdDeriv(x);
}

QelMathFunctionX* QelMathBasisFunctionX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  QelMathFunctionX* const copy = DeepDuplicate();
  // The stored scale is computed anew from the same power, or the steps would still follow the old
  // tolerance. With a null tolerance the copy is returned as it was made.
  if (auto* const own = dynamic_cast<QelMathBasisFunctionX*>(copy); own && tolerance) {
    own->_tolerance = tolerance;
    own->_variableScale = tolerance->GetScalePower(_scalePower);
  }
  return copy;
}
