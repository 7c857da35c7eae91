#include "library/LawKvo.m/Laws/QelSTypeLawKvo.h"

#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathPolynomX.h"

QEL_KVO_CLASS_ENTRY(QelSTypeLaw, QelSTypeLawKvo)

namespace {

constexpr int kMaxDegree = 2 * QelSTypeLawKvo::kMaxOrder + 1;

void CheckOrder(int order) {
  if (order < 0 || order > QelSTypeLawKvo::kMaxOrder)
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Null Derivative Order")
        .SetParameters(3, order, 0, QelSTypeLawKvo::kMaxOrder)
        .Explain("Null Derivative Order: ", order, ", must lie between 0 and ", QelSTypeLawKvo::kMaxOrder)
        .Throw("QelSTypeLawKvo", __LINE__);
}

// The slope is a multiple of x^order1 * (length - x)^order2. With y = 2 * x / length - 1 its integral runs
// from -1 to 1, and in powers of y no digits are lost:
//   F = v1 + (v2 - v1) * I(y) / I(1),  I(y) = integral of (1 + z)^order1 * (1 - z)^order2 from -1 to y.
// Everything about the integrand is a whole number, exact up to the highest degree.
std::unique_ptr<QelMathFunctionX> MakeSPolynom(double length, double v1, int order1, double v2, int order2) {
  double integrand[kMaxDegree] = {1.0};
  for (int factor = 0; factor < order1 + order2; ++factor) {
    const double sign = factor < order1 ? 1.0 : -1.0;
    for (int i = factor + 1; i > 0; --i) integrand[i] += sign * integrand[i - 1];
  }
  const int degree = order1 + order2 + 1;
  // I(1) = 2^degree * order1! * order2! / degree!; the share of the way done at the middle, y = 0, is the sum
  // of the last binomial coefficients of that degree over all of them.
  double power = 1.0, binomial = 1.0, sumOfLast = 0.0, binomialOfOrders = 1.0;
  for (int i = 1; i <= degree; ++i) {
    power *= 2.0;
    binomial = binomial * (degree - i + 1) / i;
    if (i > order1) sumOfLast += binomial;
  }
  for (int i = 1; i <= order1; ++i) binomialOfOrders = binomialOfOrders * (order2 + i) / i;
  const double perUnit = degree * binomialOfOrders / power;  // 1 / I(1)

  double coefficients[kMaxDegree + 1];
  coefficients[0] = v1 + (v2 - v1) * sumOfLast / power;
  double scale = v2 - v1;
  for (int i = 1; i <= degree; ++i) {
    scale *= 2.0 / length;
    coefficients[i] = scale * perUnit * integrand[i - 1] / i;
  }
  return std::make_unique<QelMathPolynomX>(degree, coefficients, 0.5 * length);
}

}  // namespace

// --- Set-up

std::unique_ptr<QelMathFunctionX> QelSTypeLawKvo::MakePiece(double length, double v1, double v2) const {
  return MakeSPolynom(length, v1, _order1, v2, _order2);
}

void QelSTypeLawKvo::Set(double t1, double v1, int order1, double t2, double v2, int order2) {
  CheckOrder(order1);
  CheckOrder(order2);
  _order1 = order1;
  _order2 = order2;
  Set(t1, v1, t2, v2);
}

void QelSTypeLawKvo::GetNullDerivativeOrders(int& order1, int& order2) const {
  order1 = _order1;
  order2 = _order2;
}

void QelSTypeLawKvo::SetNullDerivativeOrders(int order1, int order2) {
  CheckOrder(order1);
  CheckOrder(order2);
  double t1, v1, t2, v2;
  GetDefinition(t1, v1, t2, v2);
  Pieces pieces;
  pieces.push_back(MakeSPolynom(t2 - t1, v1, order1, v2, order2));
  const int former1 = _order1, former2 = _order2;
  Shape formerShape = SetShape({t1, t2}, std::move(pieces));
  _order1 = order1;
  _order2 = order2;
  TellUsersOrUndo([&] {
    SwapShape(formerShape);
    _order1 = former1;
    _order2 = former2;
  });
}

void QelSTypeLawKvo::Stretch(const std::vector<double>& params, double factor) {
  const int former1 = _order1, former2 = _order2;
  if (factor < 0) std::swap(_order1, _order2);
  try {
    QelOneArcLawKvo::Stretch(params, factor);
  } catch (...) {
    _order1 = former1;
    _order2 = former2;
    throw;
  }
}

// --- Copies

void QelSTypeLawKvo::CopyDefinition(const QelLawKvo& other) {
  QelOneArcLawKvo::CopyDefinition(other);
  static_cast<const QelSTypeLawKvo&>(other).GetNullDerivativeOrders(_order1, _order2);
}

// --- Dump

void QelSTypeLawKvo::Dump(QelKvoOutput& output) const {
  QelLawKvo::Dump(output);
  DumpSamples(output);
  output << " Dump STypeLaw Values :\n"
         << " ---------------------\n"
         << " Value at the first parameter is " << GetFirstValue() << "\n"
         << " Value at the second parameter is " << GetSecondValue() << "\n"
         << " Null Derivative Order at the first parameter is " << _order1 << "\n"
         << " Null Derivative Order at the second parameter is " << _order2 << "\n";
}
