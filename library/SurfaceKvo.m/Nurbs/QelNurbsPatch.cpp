/*
 * Evaluates one patch of a B-spline surface and turns it into function objects. The constructor
 * stores the numbers with v running first, plus the box of the poles and the range of the weights;
 * evaluation only reads them. The form decides what the numbers mean, factors of powers about the
 * middle or Bezier poles, so a formula may be picked only after asking HasPowers. Eval and EvalRow
 * turn the order into a template argument, sum three coordinates and the weight together, and
 * leave the division and the origin to Finish. CreateFunctions builds polynomials or fractions
 * from the same numbers.
 */
#include "library/SurfaceKvo.m/Nurbs/QelNurbsPatch.h"

#include <algorithm>
#include <memory>

#include "library/SurfaceKvo.m/Nurbs/QelDenominatorPolynomXY.h"
#include "platform/functions/QelBsplineKernel.h"
#include "platform/functions/QelMathCombinationXY.h"
#include "platform/functions/QelMathDerivationRulesXY.h"
#include "platform/functions/QelMathFractionXY.h"
#include "platform/functions/QelMathPiecewiseXY.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelWithOrder.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathFour.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParamData.h"

// --- Set-up

QelNurbsPatch::QelNurbsPatch(const Form& form, const std::vector<double>& bezier,
                             const std::vector<double>& values)
    : _form(form) {
  // Both inputs run through u first, the stored values through v first. With degrees 1 in u and 2
  // in v, pole (1, 0) is read at 4 * 1 = 4 and its values are written at 4 * 3 = 12.
  const std::size_t countU = static_cast<std::size_t>(form.degreeU) + 1, countV = GetCount() / countU;
  _values.resize(4 * GetCount());
  QelMathInterval range[3];
  // The member starts as the range 1 to 1, which is right without weights. Left in, that 1 would
  // widen the range: weights 2 and 3 would give 1 to 3.
  if (form.isRational) _weights.SetEmpty();
  for (std::size_t i = 0; i < countU; ++i) {
    for (std::size_t j = 0; j < countV; ++j) {
      const double* const pole = &bezier[4 * (j * countU + i)];
      std::copy_n(&values[4 * (j * countU + i)], 4, &_values[4 * (i * countV + j)]);
      if (form.isRational) _weights.AddInside(pole[3]);
      // A rational pole comes as w (P - O), so the division gives P - O. The box is thus one of
      // the poles themselves, not of the weighted ones.
      for (int c = 0; c < 3; ++c) range[c].AddInside(form.isRational ? pole[c] / pole[3] : pole[c]);
    }
  }
  // The ranges were taken relative to the origin, so it is added back here.
  for (int c = 0; c < 3; ++c) {
    _low[c] = form.origin[c] + range[c].GetLow();
    _high[c] = form.origin[c] + range[c].GetHigh();
  }
}

// From the Bezier poles: the factors of the powers of u and v about a place that is given by its ratios.
std::vector<double> QelNurbsPatch::MakePowers(std::size_t c, double middleU, double middleV) const {
  // Needs Bezier poles in the values, so it may be called only for a form without powers. It
  // converts along v for each row of poles, then along u for each power of v.
  const std::size_t countU = static_cast<std::size_t>(_form.degreeU) + 1, countV = GetCount() / countU;
  std::vector<double> factors(GetCount()), row(countV), column(countU), converted(countU);
  for (std::size_t i = 0; i < countU; ++i) {
    for (std::size_t j = 0; j < countV; ++j) row[j] = _values[4 * (i * countV + j) + c];
    BezierToTaylor(_form.degreeV, row.data(), middleV, &factors[i * countV]);
  }
  double perV = 1;
  // The conversion works in ratios of the length, the factors are wanted for the parameter itself.
  // Hence a division by the length for each power: with lengths 2 and 4, the factor of u v^2 is
  // divided by 2 * 16 = 32.
  for (std::size_t j = 0; j < countV; ++j, perV /= _form.lengthV) {
    for (std::size_t i = 0; i < countU; ++i) column[i] = factors[i * countV + j];
    BezierToTaylor(_form.degreeU, column.data(), middleU, converted.data());
    double perUV = perV;
    for (std::size_t i = 0; i < countU; ++i, perUV /= _form.lengthU)
      factors[i * countV + j] = perUV * converted[i];
  }
  return factors;
}

// --- Evaluation

namespace {

// The Bernstein polynomials of a degree at t, from 0 to length, with their derivatives up to an order.
template <int Order>
struct Bernstein {
  // By order of the derivative, then by number of the polynomial.
  double orders[Order + 1][QelKnotVector::kMaxDegree + 1];

  Bernstein(int degree, double length, double t) {
    const double ratio = t / length;
    double row[QelKnotVector::kMaxDegree + 1] = {1};
    // Orders above the degree vanish and are not reached below, where k is at most the degree.
    for (int k = degree + 1; k <= Order; ++k) std::fill_n(orders[k], degree + 1, 0.0);
    for (int n = 0; n <= degree; ++n) {
      if (n > 0) {
        row[n] = 0;
        // Raises the degree from n - 1 to n in place. It runs downwards because row[i - 1] must
        // still be the value of the lower degree.
        for (int i = n; i > 0; --i) row[i] = (1 - ratio) * row[i] + ratio * row[i - 1];
        row[0] *= 1 - ratio;
      }
      // The k-th derivatives are k-th differences of the polynomials whose degree is lower by k.
      const int k = degree - n;
      // A row of too low a degree serves just to build the next one. For degree 5 and order 2, the
      // rows of degrees 3, 4 and 5 give the second derivatives, the first ones and the values.
      if (k > Order) continue;
      double* const out = orders[k];
      std::copy_n(row, n + 1, out);
      // Each step takes differences of neighbours and multiplies by m / length. First derivatives
      // of a cubic start from the row of degree 2 and take one step with 3 / length. The first and
      // the last entry have one neighbour only, so they stand outside the inner loop.
      for (int m = n + 1; m <= degree; ++m) {
        const double factor = m / length;
        out[m] = factor * out[m - 1];
        for (int i = m - 1; i > 0; --i) out[i] = factor * (out[i - 1] - out[i]);
        out[0] *= -factor;
      }
    }
  }
};

// Where a derivative stands in S | Su, Sv | Suu, ...
constexpr int PlaceOf(int orderU, int orderV) {
  // Derivatives are grouped by total order, then by order in v: Suv is at 2 * 3 / 2 + 1 = 4.
  // PlaceOf(0, Order) + 1 is therefore the count up to an order, 10 for order 3.
  return (orderU + orderV) * (orderU + orderV + 1) / 2 + orderV;
}

constexpr double kFactorials[] = {1, 1, 2, 6};

// The sum of values[k] x^k with its derivatives, by nested multiplication: out[k] is the k-th derivative,
// divided by its factorial. A degree of 0 stands for any.
template <int Order, int Degree>
[[gnu::always_inline]] inline void EvalPowers(const double* values, int anyDegree, double x,
                                              QelMathFour* out) {
  // A degree known at compile time lets the loop be unrolled.
  const int degree = Degree > 0 ? Degree : anyDegree;
  QelMathFour sums[Order + 1] = {QelMathFour::Load(values + 4 * degree)};
#pragma GCC unroll 4
  for (int i = degree - 1; i >= 0; --i) {
    // From the highest order down, as each sum needs the next lower one from before this step. For
    // 1 + 2x + 3x^2 at x = 2, the pair (value, derivative) goes from (3, 0) to (8, 3) to (17, 14).
    for (int k = Order; k > 0; --k) sums[k] = sums[k] * x + sums[k - 1];
    sums[0] = sums[0] * x + QelMathFour::Load(values + 4 * i);
  }
  std::copy_n(sums, Order + 1, out);
}

// The same in two variables, with the derivatives themselves.
template <int Order, int Degree>
[[gnu::always_inline]] inline void EvalPowersXY(const double* values, int degreeU, int degreeV, double u,
                                                double v, QelMathFour* out) {
  // The loop reads these sums before it has set them, so it depends on a new QelMathFour being
  // zero.
  QelMathFour sums[Order + 1][Order + 1];  // [order in v][order in u]
  const int last = Degree > 0 ? Degree : degreeU, count = (Degree > 0 ? Degree : degreeV) + 1;
#pragma GCC unroll 4
  for (int i = last; i >= 0; --i) {
    QelMathFour row[Order + 1];
    EvalPowers<Order, Degree>(values + 4 * i * count, degreeV, v, row);
    for (int b = 0; b <= Order; ++b) {
      // Sums whose orders add up to more than Order are left out; nothing reads them.
      for (int a = Order - b; a > 0; --a) sums[b][a] = sums[b][a] * u + sums[b][a - 1];
      sums[b][0] = sums[b][0] * u + row[b];
    }
  }
  // Nested multiplication leaves out the factorials: Suu still needs a factor of 2, Suv a factor
  // of 1. Up to first order the factor is 1 and the multiplication is saved.
  for (int b = 0; b <= Order; ++b)
    for (int a = 0; a + b <= Order; ++a)
      out[PlaceOf(a, b)] = a + b < 2 ? sums[b][a] : sums[b][a] * (kFactorials[a] * kFactorials[b]);
}

// Sums along v for each row of poles, then adds the row to the results with its factors in u. The
// poles must run through v first, as the patch stores them. These are the derivatives themselves,
// without factorials to make up for.
template <int Order>
void EvalBezier(const Bernstein<Order>& u, int countU, const Bernstein<Order>& v, int countV,
                const double* poles, QelMathFour* out) {
  std::fill_n(out, PlaceOf(0, Order) + 1, QelMathFour());
  for (int i = 0; i < countU; ++i) {
    QelMathFour row[Order + 1];
    for (int j = 0; j < countV; ++j, poles += 4)
      for (int b = 0; b <= Order; ++b) row[b] = row[b] + QelMathFour::Load(poles) * v.orders[b][j];
    for (int b = 0; b <= Order; ++b)
      for (int a = 0; a + b <= Order; ++a) out[PlaceOf(a, b)] = out[PlaceOf(a, b)] + row[b] * u.orders[a][i];
  }
}

}  // namespace

// Takes the sums in the order of PlaceOf, with the weight as fourth component. A rational patch
// needs the derivatives of numerator and weight up to the same order for the quotient rule. The
// origin is added to the point alone, since a constant has no derivatives.
template <int Order, class Values>
[[gnu::always_inline]] inline void QelNurbsPatch::Finish(const Values& values, QelMathVector* out) const {
  constexpr int kCount = PlaceOf(0, Order) + 1;
  if (_form.isRational) {
    double weight[kCount], numerator[kCount], quotient[kCount];
    for (int k = 0; k < kCount; ++k) weight[k] = values[k][3];
    for (int c = 0; c < 3; ++c) {
      for (int k = 0; k < kCount; ++k) numerator[k] = values[k][c];
      QelMathQuotientOrdersXY(Order, numerator, weight, quotient);
      for (int k = 0; k < kCount; ++k) out[k][c] = quotient[k];
    }
  } else {
    for (int k = 0; k < kCount; ++k) out[k] = {values[k][0], values[k][1], values[k][2]};
  }
  out[0] = out[0] + _form.origin;
}

template <int Order>
void QelNurbsPatch::EvalOrders(double u, double v, QelMathVector* out) const {
  QelMathFour values[PlaceOf(0, Order) + 1];
  const int degreeU = _form.degreeU, degreeV = _form.degreeV;
  // Powers count from the middle: with a length of 4, u = 1 becomes -1. The Bernstein polynomials
  // below take u and v from the start of the patch.
  const double fromMiddleU = u - 0.5 * _form.lengthU, fromMiddleV = v - 0.5 * _form.lengthV;
  // Degrees 3 and 3 add up to 6, so such a patch holds powers and needs no further question.
  if (degreeU == 3 && degreeV == 3) {
    EvalPowersXY<Order, 3>(_values.data(), 3, 3, fromMiddleU, fromMiddleV, values);
  } else if (HasPowers()) {
    EvalPowersXY<Order, 0>(_values.data(), degreeU, degreeV, fromMiddleU, fromMiddleV, values);
  } else {
    const Bernstein<Order> alongU(degreeU, _form.lengthU, u), alongV(degreeV, _form.lengthV, v);
    EvalBezier(alongU, degreeU + 1, alongV, degreeV + 1, _values.data(), values);
  }
  Finish<Order>(values, out);
}

// The caller provides (order + 1) * (order + 2) / 2 vectors, 6 for order 2.
void QelNurbsPatch::Eval(double u, double v, int order, QelMathVector* out) const {
  QelWithOrder(order, [&](auto k) { this->EvalOrders<k>(u, v, out); });
}

// At a constant u each derivative in u is a polynomial in v. A degree of 0 stands for any.
template <int Order, int DegreeV>
void QelNurbsPatch::EvalRowOfDegree(double u, std::span<const QelParamData> v, QelMathVector* out) const {
  const int degreeU = _form.degreeU, degreeV = DegreeV > 0 ? DegreeV : _form.degreeV;
  // Room for 12 factors of four numbers. Degrees that are at least 1 and add up to at most 12
  // don't exceed 11, which makes 12 factors.
  double inV[Order + 1][4 * kMostPowers], column[4 * kMostPowers];
  for (int j = 0; j <= degreeV; ++j) {
    // The factors of one power of v lie a whole row apart, so they are gathered before the sum in
    // u.
    for (int i = 0; i <= degreeU; ++i) std::copy_n(&_values[4 * (i * (degreeV + 1) + j)], 4, column + 4 * i);
    QelMathFour orders[Order + 1];
    EvalPowers<Order, 0>(column, degreeU, u - 0.5 * _form.lengthU, orders);
    for (int a = 0; a <= Order; ++a)
      for (int c = 0; c < 4; ++c) inV[a][4 * j + c] = orders[a][c];
  }
  for (const QelParamData& position : v) {
    QelMathFour values[PlaceOf(0, Order) + 1];
    // The polynomial for order a in u gives the orders in v. Neither sum has its factorials yet,
    // so both come in together.
    for (int a = 0; a <= Order; ++a) {
      QelMathFour orders[Order + 1];
      EvalPowers<Order, DegreeV>(inV[a], degreeV, position.LocalValue - 0.5 * _form.lengthV, orders);
      for (int b = 0; a + b <= Order; ++b)
        values[PlaceOf(a, b)] = orders[b] * (kFactorials[a] * kFactorials[b]);
    }
    Finish<Order>(values, out);
    out += PlaceOf(0, Order) + 1;
  }
}

template <int Order>
void QelNurbsPatch::EvalRowOrders(double u, std::span<const QelParamData> v, QelMathVector* out) const {
  if (HasPowers())
    return _form.degreeV == 3 ? EvalRowOfDegree<Order, 3>(u, v, out) : EvalRowOfDegree<Order, 0>(u, v, out);
  for (const QelParamData& position : v) {
    EvalOrders<Order>(u, position.LocalValue, out);
    out += PlaceOf(0, Order) + 1;
  }
}

// The arc numbers of the positions aren't looked at: the caller must pass positions of this patch
// alone.
void QelNurbsPatch::EvalRow(double u, std::span<const QelParamData> v, int order, QelMathVector* out) const {
  QelWithOrder(order, [&](auto k) { this->EvalRowOrders<k>(u, v, out); });
}

// --- Functions and hull

// From the powers about the middle of a piece.
QelSurfaceEquation QelNurbsPatch::CreatePiece(std::vector<double> (&powers)[4], double lengthU,
                                              double lengthV, const QelTolerance& tolerance) const {
  const auto createPolynomial = [&](int c) {
    return std::make_unique<QelMathPolynomXY>(_form.degreeU, _form.degreeV, powers[c].data(), 0.5 * lengthU,
                                              0.5 * lengthV);
  };
  QelSurfaceEquation equation;
  if (!_form.isRational) {
    for (int c = 0; c < 3; ++c) {
      // Changes the caller's array, so powers must be filled anew before another call.
      powers[c][0] += _form.origin[c];
      equation[c] = createPolynomial(c);
    }
    return equation;
  }
  const double margin = tolerance.GetTinyLength();
  auto denominator = std::make_unique<const QelDenominatorPolynomXY>(
      *createPolynomial(3), QelMathInterval(-margin, lengthU + margin),
      QelMathInterval(-margin, lengthV + margin), _weights);
  // Stays valid after the release below: the first fraction then owns the denominator, and the
  // other two go on using it through this pointer.
  const QelMathFunctionXY* const common = denominator.get();
  for (int c = 0; c < 3; ++c) {
    std::unique_ptr<const QelMathFunctionXY> numerator = createPolynomial(c);
    auto quotient = std::make_unique<QelMathFractionXY>(numerator.get(), common, tolerance);
    quotient->Own(numerator.release());
    if (c == 0) quotient->Own(denominator.release());  // the others live no longer than x
    // The origin stays outside: far away it would drown the numerator.
    const QelMathFunctionXY* const terms[] = {quotient.get()};
    const double factors[] = {1};
    auto coordinate = std::make_unique<QelMathCombinationXY>(1, terms, factors, _form.origin[c]);
    coordinate->Own(quotient.release());
    equation[c] = std::move(coordinate);
  }
  return equation;
}

QelSurfaceEquation QelNurbsPatch::CreateFunctions(const QelTolerance& tolerance) const {
  std::vector<double> powers[4];
  // Sorts the stored values by component, which keeps v running first.
  if (HasPowers()) {
    for (std::size_t c = 0; c < 4; ++c)
      for (std::size_t k = 0; k < GetCount(); ++k) powers[c].push_back(_values[4 * k + c]);
    return CreatePiece(powers, _form.lengthU, _form.lengthV, tolerance);
  }
  constexpr int kDegreePerPiece = 5;
  const auto cut = [](int degree, double length) {
    // Rounds up, so that a piece has to cover 5 degrees at most: degree 8 gives 2 pieces, degree
    // 11 gives 3.
    const int pieces = (degree + kDegreePerPiece - 1) / kDegreePerPiece;
    std::vector<double> borders;
    for (int i = 0; i < pieces; ++i) borders.push_back(i * (length / pieces));
    // The length itself, since the product of count and step could miss it by rounding.
    borders.push_back(length);
    return borders;
  };
  const std::vector<double> bordersU = cut(_form.degreeU, _form.lengthU);
  const std::vector<double> bordersV = cut(_form.degreeV, _form.lengthV);
  const int piecesU = static_cast<int>(bordersU.size()) - 1, piecesV = static_cast<int>(bordersV.size()) - 1;
  std::vector<std::unique_ptr<const QelMathFunctionXY>> pieces[3];
  for (int i = 0; i < piecesU; ++i) {
    for (int j = 0; j < piecesV; ++j) {
      // The middles of the pieces as ratios of the whole patch: 0.25 and 0.75 for two pieces.
      for (int c = 0; c < 4; ++c) powers[c] = MakePowers(c, (i + 0.5) / piecesU, (j + 0.5) / piecesV);
      QelSurfaceEquation piece =
          CreatePiece(powers, _form.lengthU / piecesU, _form.lengthV / piecesV, tolerance);
      for (int c = 0; c < 3; ++c) pieces[c].push_back(std::move(piece[c]));
    }
  }
  QelSurfaceEquation equation;
  for (int c = 0; c < 3; ++c)
    equation[c].reset(QelMathPiecewiseXY::CreateOwning(piecesU, bordersU.data(), piecesV, bordersV.data(),
                                                       std::move(pieces[c])));
  return equation;
}

// The box isn't compared, as evaluation doesn't use it. A NaN among the values makes a patch
// differ even from itself.
bool QelNurbsPatch::IsSame(const QelNurbsPatch& other) const {
  const auto isSame = [](const QelMathVector& a, const QelMathVector& b) {
    return a[0] == b[0] && a[1] == b[1] && a[2] == b[2];
  };
  return _form.degreeU == other._form.degreeU && _form.degreeV == other._form.degreeV &&
         _form.lengthU == other._form.lengthU && _form.lengthV == other._form.lengthV &&
         _form.isRational == other._form.isRational && isSame(_form.origin, other._form.origin) &&
         _values == other._values;
}

bool QelNurbsPatch::GetHull(QelMathBox& box) const {
  // Written so that a NaN fails too. Without weights the range is 1 to 1 and passes. On false the
  // box is left as it was.
  if (!(_weights.GetLow() > 0)) return false;
  box = QelMathBox(QelMathO + _low, QelMathO + _high);
  return true;
}
