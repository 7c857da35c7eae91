#pragma once

#include "platform/functions/QelMathPolynomX.h"

// The denominator of a rational arc: a mean of the weights, and so never outside their range on the arc. This
// is what tells that the quotient has no pole there.
class QEL_EXPORT QelDenominatorPolynomX final : public QelMathPolynomX {
 public:
  QelDenominatorPolynomX(int degree, const double* coefficients, double origin, const QelMathInterval& arc,
                         const QelMathInterval& weights)
      : QelMathPolynomX(degree, coefficients, origin), _arc(arc), _weights(weights) {}

  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathFunctionX* Duplicate() const override { return new QelDenominatorPolynomX(*this); }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 private:
  QelMathInterval _arc;
  QelMathInterval _weights;
};
