/*
 * Merges functions into one polynomial or one trigonometric function by working on their
 * coefficients. A combination made of polynomials alone is summed as such; one with another
 * function in it must be trigonometric, with constants allowed. A composition needs an inner
 * function of degree 1 at most, which shifts and stretches the variable of the outer one. The
 * caller owns the result, and null means that the functions have to be kept as they are.
 */
#include "platform/functions/QelMathClosedForms.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"

namespace {

const QelMathPolynomX* AsPolynomial(const QelMathFunctionX& f) {
  // The cast is unchecked and relies on the kind code alone.
  return f.IsATypeOf(QelMathPolynomX::kInfo.kind) ? static_cast<const QelMathPolynomX*>(&f) : nullptr;
}

const QelMathTrigonometricX* AsTrigonometric(const QelMathFunctionX& f) {
  return f.IsATypeOf(QelMathTrigonometricX::kInfo.kind) ? static_cast<const QelMathTrigonometricX*>(&f)
                                                        : nullptr;
}

bool IsConstant(const QelMathPolynomX& p) {
  const double* const c = p.GetCoefficients();
  // Looks at the coefficients and not at the degree: a polynomial of degree 2 whose higher
  // coefficients are zero is constant too. For degree 0 the range is empty and the answer is true.
  return std::all_of(c + 1, c + p.GetDegree() + 1, [](double higher) { return higher == 0.0; });
}

QelMathFunctionX* CombinePolynomials(int n, const QelMathFunctionX* const* functions,
                                     const double* coefficients, double constant) {
  int degree = 0;
  // Reads the first function at once, so n must be at least 1.
  double origin = AsPolynomial(*functions[0])->GetOrigin();
  for (int i = 0; i < n; ++i) {
    const QelMathPolynomX& p = *AsPolynomial(*functions[i]);
    // Origins must agree only among polynomials above degree 1, and the sum takes theirs. A square
    // about 0 and a square about 1 give null; a line about 5 goes with either.
    if (p.GetDegree() > 1 && degree > 1 && p.GetOrigin() != origin) return nullptr;
    if (p.GetDegree() > 1) origin = p.GetOrigin();
    degree = std::max(degree, p.GetDegree());
  }
  auto sum = std::make_unique<QelMathPolynomX>(degree);
  sum->SetOrigin(origin);
  for (int i = 0; i < n; ++i) sum->Add(*AsPolynomial(*functions[i]), coefficients[i]);
  sum->Add(QelMathPolynomX(0, &constant, origin), 1.0);
  return sum.release();
}

QelMathFunctionX* CombineTrigonometric(int n, const QelMathFunctionX* const* functions,
                                       const double* coefficients, double constant) {
  const QelMathTrigonometricX* first = nullptr;
  double a = 0.0, b = 0.0;
  for (int i = 0; i < n; ++i) {
    if (const QelMathPolynomX* const p = AsPolynomial(*functions[i])) {
      if (!IsConstant(*p)) return nullptr;
      constant += coefficients[i] * p->GetCoefficients()[0];
      continue;
    }
    const QelMathTrigonometricX* const t = AsTrigonometric(*functions[i]);
    // Frequencies are compared exactly, so even a difference by rounding gives null.
    if (!t || (first && t->GetFrequency() != first->GetFrequency())) return nullptr;
    if (!first) first = t;
    a += coefficients[i] * t->GetCosine();
    b += coefficients[i] * t->GetSine();
    constant += coefficients[i] * t->GetDCOffset();
  }
  // `first` is set here: this function is called only when some function is not a polynomial, and
  // that one has either set it or led to null.
  return new QelMathTrigonometricX(a, b, constant, first->GetFrequency(), first->GetToleranceObject());
}

}  // namespace

QelMathFunctionX* QelMathClosedCombination(int n, const QelMathFunctionX* const* functions,
                                           const double* coefficients, double constant) {
  const bool arePolynomials =
      std::all_of(functions, functions + n, [](const QelMathFunctionX* f) { return AsPolynomial(*f); });
  return arePolynomials ? CombinePolynomials(n, functions, coefficients, constant)
                        : CombineTrigonometric(n, functions, coefficients, constant);
}

QelMathFunctionX* QelMathClosedComposition(const QelMathFunctionX& outer, const QelMathFunctionX& inner) {
  const QelMathPolynomX* const line = AsPolynomial(inner);
  if (!line || line->GetDegree() > 1) return nullptr;
  const double value = line->GetCoefficients()[0];
  // A polynomial of degree 0 has no second coefficient to read.
  const double slope = line->GetDegree() == 1 ? line->GetCoefficients()[1] : 0.0;
  if (const QelMathPolynomX* const p = AsPolynomial(outer))
    return p->ComposeWithLine(value, slope, line->GetOrigin());
  if (const QelMathTrigonometricX* const t = AsTrigonometric(outer)) {
    // With the phase w * q of the line's value q at 0: cos(w (m x + q)) and sin(w (m x + q)) are combinations
    // of cos(w m x) and sin(w m x).
    const double phase = t->GetFrequency() * (value - slope * line->GetOrigin());
    const double c = std::cos(phase), s = std::sin(phase);
    return new QelMathTrigonometricX(t->GetCosine() * c + t->GetSine() * s,
                                     t->GetSine() * c - t->GetCosine() * s, t->GetDCOffset(),
                                     t->GetFrequency() * slope, t->GetToleranceObject());
  }
  return nullptr;
}
