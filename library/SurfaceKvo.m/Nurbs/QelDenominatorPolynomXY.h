#pragma once

#include "platform/functions/QelMathPolynomXY.h"

// The denominator of a rational patch: a mean of the weights, and so never outside their range on the patch.
// This is what tells that the quotient has no pole there.
class QEL_EXPORT QelDenominatorPolynomXY final : public QelMathPolynomXY {
 public:
  QelDenominatorPolynomXY(const QelMathPolynomXY& polynomial, const QelMathInterval& u,
                          const QelMathInterval& v, const QelMathInterval& weights)
      : QelMathPolynomXY(polynomial), _u(u), _v(v), _weights(weights) {}

  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  QelMathFunctionXY* Duplicate() const override { return new QelDenominatorPolynomXY(*this); }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 private:
  QelMathInterval _u, _v;  // the patch
  QelMathInterval _weights;
};
