/*
 * Maps parameters between two curves by one function, which takes a reference parameter to a curve
 * parameter. The way back has no formula: it is searched for by bisection over a stored domain of
 * reference values, so the function must run one way there. Function and domain describe the same
 * mapping, so inverting the map or changing the reference parameter replaces both before the base
 * class follows.
 */
#include "platform/objects/QelMathFunctionMapX.h"

#include <cmath>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// The x in the domain at which a function that runs one way takes a value; the nearer end when it doesn't.
double FindArgument(const QelMathFunctionX& function, const QelMathInterval& domain, double value) {
  double low = domain.GetLow();
  double high = domain.GetHigh();
  // Equal end values count as rising. A falling function swaps the half that is kept: for -x on 0
  // to 4 and the value -3, the middle 2 gives -2, not below -3, so low becomes 2.
  const bool isRising = function.Eval(low) <= function.Eval(high);
  for (;;) {
    const double middle = low + 0.5 * (high - low);
    // Ends when no double is left between the two ends. Written as a negation, so that a NaN or
    // infinite middle ends the loop too.
    if (!(middle > low && middle < high)) break;
    (isRising == (function.Eval(middle) < value) ? low : high) = middle;
  }
  return std::abs(function.Eval(low) - value) < std::abs(function.Eval(high) - value) ? low : high;
}

// The inverse of a function that runs one way over a domain.
class InverseX final : public QelMathBasisFunctionX {
 public:
  // Holds its own copy of the function, so it can outlive the map it came from.
  InverseX(const QelMathFunctionX& function, const QelMathInterval& domain)
      : QelMathBasisFunctionX(QelGetDefaultTolerance()),
        _function(function.DeepDuplicate()),
        _domain(domain) {}

  using QelMathBasisFunctionX::Eval;
  using QelMathBasisFunctionX::EvalFirstDeriv;
  double Eval(double x) const override { return FindArgument(*_function, _domain, x); }
  // The slope of an inverse is the reciprocal of the function's slope at the argument found, so
  // each call runs a whole search.
  double EvalFirstDeriv(double x) const override { return 1 / _function->EvalFirstDeriv(Eval(x)); }
  QelMathFunctionX* Duplicate() const override { return new InverseX(*_function, _domain); }

 private:
  std::unique_ptr<const QelMathFunctionX> _function;
  QelMathInterval _domain;
};

}  // namespace

QelMathFunctionMapX::QelMathFunctionMapX(const QelCurve* reference, const QelCrvLimits& limits,
                                         const QelCurve* curve, const QelCrvLimits& curveLimits, double gap,
                                         QelMathFunctionX* function)
    : QelIdentityMapX(reference, limits, curve, curveLimits, gap),
      _function(function),
      _domain(GetRange(true)) {
  if (!function)
    QelGeometricObjectsInputError(QelErrorNotOfEdge)
        .SetParameters(1, "Function")
        .Explain("Function: it is missing")
        .Throw("QelMathFunctionMapX", __LINE__);
}

QelMathFunctionMapX::QelMathFunctionMapX(const QelMathFunctionMapX& other)
    : QelIdentityMapX(other), _function(other._function->DeepDuplicate()), _domain(other._domain) {}

std::size_t QelMathFunctionMapX::GetDynamicMemoryBytes() const {
  return _function->GetEstimatedMemoryBytes();
}

short QelMathFunctionMapX::GetOrientation() const {
  return MapToCurve(_domain.GetHigh()) < MapToCurve(_domain.GetLow()) ? -1 : 1;
}

void QelMathFunctionMapX::GetMappingLimits(const QelCurve* side, double& start, double& end) const {
  const QelMathInterval range = IsReferenceSide(side) ? _domain : MapRange(true, _domain);
  start = range.GetLow();
  end = range.GetHigh();
}

double QelMathFunctionMapX::MapToReference(double curve) const {
  return FindArgument(*_function, _domain, curve);
}

void QelMathFunctionMapX::Invert() {
  // Taken first, while the function and domain are still the old ones. The inverse then copies the
  // old domain to search in, so the domain may be replaced only after that.
  const QelMathInterval image = MapRange(true, _domain);
  _function.reset(CreateFunctionX(0, 0, nullptr));
  _domain = image;
  QelIdentityMapX::Invert();
}

QelMathFunctionX* QelMathFunctionMapX::CreateFunctionX(short way, unsigned char, const double*) const {
  return way == 1 ? _function->DeepDuplicate() : new InverseX(*_function, _domain);
}

void QelMathFunctionMapX::ChangeParameter(bool onReference, double factor, double offset) {
  if (onReference) {
    // The function must now undo the change before it evaluates. With factor 2 and offset 3, a
    // domain of 0 to 1 becomes 3 to 5, and the new parameter 5 goes back to -1.5 + 0.5 * 5 = 1.
    _function.reset(QelMathFunctionX::CreateCompositionXDel(
        _function.release(), new QelMathLinearX(-offset / factor, 1 / factor)));
    _domain = _domain * factor + offset;
  } else {
    // Here the change applies to the function's result; the domain stays, being in reference
    // values.
    _function.reset(
        QelMathFunctionX::CreateCompositionXDel(new QelMathLinearX(offset, factor), _function.release()));
  }
  QelIdentityMapX::ChangeParameter(onReference, factor, offset);
}

int QelMathFunctionMapX::IsStreamable(int version, unsigned char& exact) const {
  return QelMathFunctionGeneral::IsStreamable(_function.get(), version, exact);
}

void QelMathFunctionMapX::Dump(QelKvoOutput& output) const {
  output << "Function mapping (" << _function->IsA() << ")\n";
}
