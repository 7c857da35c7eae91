/*
 * Evaluates a function of two variables along a line on which one of them stays at _value and t
 * takes the place of the other. Values and derivatives come from one EvalOrders call of the inner
 * function, ranges from its interval forms, with the fixed variable as an interval of zero length.
 * The inner function is borrowed; only a deep copy also holds it in _owned.
 */
#include "platform/functions/QelMathIsoparX.h"

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelTolerance.h"

QelMathIsoparX::QelMathIsoparX(const QelMathFunctionXY* f, Fixed fixed, double value)
    : _function(f), _fixed(fixed), _value(value) {
  if (!f) QelKvonull();
}

QelMathIsoparX::QelMathIsoparX(const QelMathIsoparX& other)
    : QelMathFunctionClass(other), _function(other._function), _fixed(other._fixed), _value(other._value) {}

bool QelMathIsoparX::IsOption(int option) const { return _function && _function->IsOption(option); }

int QelMathIsoparX::GetDirectComponents(int size, const QelMathFunctionGeneral** out) const {
  if (size >= 1) out[0] = _function;
  return 1;
}

// The inner function's revision is added, so that a change there shows here too.
unsigned QelMathIsoparX::GetDeepRevision() const {
  return GetRevision() + (_function ? _function->GetDeepRevision() : 0);
}

void QelMathIsoparX::EvalOrders(double t, int order, double* out) const {
  // Room for order 3 at most: 1 + 2 + 3 + 4 results.
  double f[10];
  if (_function) _function->EvalOrders(_fixed == X ? _value : t, _fixed == X ? t : _value, order, f);
  // The pure derivatives stand first and last among those of one order.
  for (int k = 0; k <= order; ++k) {
    // With x fixed, k = 2 reads f[3 + 2], the second derivative in y; with y fixed it reads f[3].
    out[k] = _function ? f[k * (k + 1) / 2 + (_fixed == X ? k : 0)] : QelMathInfinite;
  }
}

QelMathInterval QelMathIsoparX::EvalInterval(const QelMathInterval& t, int order) const {
  if (!_function) return QelMathWholeLine();
  const QelMathInterval value(_value, _value), &x = _fixed == X ? value : t, &y = _fixed == X ? t : value;
  if (order > 0) return _function->EvalInterval(x, y, _fixed == X ? 0 : order, _fixed == X ? order : 0);
  const QelTolerance* tolerance = _function->GetToleranceObject();
  return _function->Eval(x, y, tolerance ? *tolerance : QelGetDefaultTolerance());
}

QelMathFunctionX* QelMathIsoparX::Duplicate() const { return new QelMathIsoparX(*this); }

QelMathFunctionX* QelMathIsoparX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  std::unique_ptr<const QelMathFunctionXY> own(_function ? _function->DeepDuplicateWithTol(tolerance)
                                                         : nullptr);
  if (!own) return QelNoObject();
  auto* copy = new QelMathIsoparX(own.get(), _fixed, _value);
  // Moving the owner leaves the object where it is, so _function stays valid.
  copy->_owned = std::move(own);
  return copy;
}
