/*
 * Evaluates plain and rational B-spline curves arc by arc, from poles, weights and knots kept in
 * the form that evaluation reads. A changed pole or weight is stored first, then its homogeneous
 * rows follow, and UpdatePowers rebuilds the coefficients from the rows; out of this order the
 * tables would disagree. Up to degree 3 Eval sums those powers, above it De Boor's triangle runs
 * on the rows, and both ways end in Finish, which divides what is rational and writes what is
 * wanted. CreateFunctions and HasHole turn an arc into a Bezier curve instead.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsPoles.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "library/CurveKvo.m/Nurbs/QelDenominatorPolynomX.h"
#include "platform/functions/QelBsplineKernel.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelWithOrder.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

// --- Set-up

template <int Dimension>
QelNurbsPoles<Dimension>::QelNurbsPoles(const QelKnotVector& knots, const double* poles,
                                        const double* weights)
    : _degree(knots.GetDegree()), _count(knots.GetNumberOfVertices()) {
  // The order counts: the arrays get their full size before StorePole, which fills copies up to
  // their end, and the weights are there before the homogeneous rows that read them. The powers
  // come last, from finished rows.
  SetKnots(knots);
  const std::size_t rows = static_cast<std::size_t>(_count) + (knots.IsPeriodic() ? _degree : 0);
  _poles.resize(rows * Dimension);
  if (weights) {
    _weights.assign(weights, weights + _count);
    _homogeneous.resize(rows * (Dimension + 1));
  }
  for (int i = 0; i < _count; ++i) StorePole(i, poles + static_cast<std::size_t>(i) * Dimension);
  UpdatePowers();
}

template <int Dimension>
void QelNurbsPoles<Dimension>::SetKnots(const QelKnotVector& knots) {
  const std::vector<double> flat = knots.ListFlatKnots();
  _knots.resize(flat.size());
  for (std::size_t i = 0; i < flat.size(); ++i) {
    _knots[i].value = flat[i];
    for (std::size_t k = 0; k < 3; ++k) {
      // In the flat knots 0 0 0 0 1 2 2 2 2 the fourth one gets 1, 1/2 and 1/2, while the first
      // gets three zeros.
      const double span = i + k + 1 < flat.size() ? flat[i + k + 1] - flat[i] : 0;
      _knots[i].perSpan[k] = span > 0 ? 1 / span : 0;  // no arc asks for an empty one
    }
  }
  // Each arc moves on by the multiplicity of the knot at its start. Multiplicities 4, 2, 4 of a
  // cubic give the first poles 0 and 2. The start of arc 1 is then flat knot 2 + 3 = 5, the last
  // copy of that knot, so the next one ends the arc.
  _firstPoles.assign(static_cast<std::size_t>(knots.GetNumberOfArcs()), 0);
  for (int arc = 1; arc < knots.GetNumberOfArcs(); ++arc)
    _firstPoles[arc] = _firstPoles[arc - 1] + knots.GetKnotMultiplicity(arc + 1);
}

template <int Dimension>
void QelNurbsPoles<Dimension>::SetPole(int i, const double* pole) {
  StorePole(i, pole);
  // Rebuilds the powers of all arcs, since pole 0 moves the origin of every homogeneous row.
  // Setting many poles one by one repeats this each time; the constructor calls StorePole for that
  // reason and updates once.
  UpdatePowers();
}

template <int Dimension>
void QelNurbsPoles<Dimension>::StorePole(int i, const double* pole) {
  // Fills the repeated rows as well. With 5 poles and degree 3 there are 8 rows: pole 1 goes to
  // rows 1 and 6, pole 4 to row 4 alone.
  for (std::size_t place = static_cast<std::size_t>(i) * Dimension; place < _poles.size();
       place += static_cast<std::size_t>(_count) * Dimension)
    std::copy_n(pole, Dimension, &_poles[place]);
  if (!IsRational()) return;
  if (i == 0) {  // the others count from it
    // Four numbers, because Load reads four; the places beyond the dimension stay 0.
    double origin[4] = {};
    std::copy_n(pole, Dimension, origin);
    _origin = QelMathFour::Load(origin);
    // During construction the other poles are still 0 here. Their rows are made again when their
    // own turn comes.
    for (int other = 1; other < _count; ++other) UpdateHomogeneous(other);
  }
  UpdateHomogeneous(i);
}

template <int Dimension>
void QelNurbsPoles<Dimension>::SetWeight(int i, double weight) {
  // A curve that isn't rational has no weights to write to. The origin depends on the position of
  // pole 0 alone and can stay.
  _weights[i] = weight;
  UpdateHomogeneous(i);
  UpdatePowers();
}

template <int Dimension>
void QelNurbsPoles<Dimension>::UpdateHomogeneous(int i) {
  // Reads the first copy of the pole and writes all copies of its row, so the pole must be stored
  // before.
  const double* const pole = &_poles[static_cast<std::size_t>(i) * Dimension];
  for (std::size_t place = static_cast<std::size_t>(i) * (Dimension + 1); place < _homogeneous.size();
       place += static_cast<std::size_t>(_count) * (Dimension + 1)) {
    double* const row = &_homogeneous[place];
    for (int c = 0; c < Dimension; ++c) row[c] = _weights[i] * (pole[c] - _origin[c]);
    row[Dimension] = _weights[i];
  }
}

// --- Evaluation
//
// De Boor's triangle joins neighbouring rows of coordinates, level after level, until one is left: the point.
// Derivatives are made of the steps from row to row, which keep their digits far from the origin.

namespace {

// The last levels, written out for the compiler. `start` is the knot at the start of the arc. The orders are
// written four numbers apart.
template <int Order, int Levels, int Size>
inline void EvalLastLevels(const QelFlatKnot* start, int degree, double t, const double* rows, double* out) {
  // On a level, step i lies between the knots start[i + 1 - level] and start[i + 1], whose
  // distance is the stored span number level - 1. That list has three entries, which is why at
  // most three levels are done here.
  double ratio[4][3] = {}, perSpan[4][3] = {};  // by level and step
  for (int level = 1; level <= Levels; ++level) {
    for (int i = 0; i < level; ++i) {
      const QelFlatKnot& from = start[i + 1 - level];
      perSpan[level][i] = from.perSpan[level - 1];
      // t counts from the start of the arc. Adding the difference of two knots keeps digits that t
      // plus a large knot value would lose.
      ratio[level][i] = (t + (start->value - from.value)) * perSpan[level][i];
    }
  }
  // Factors of the derivatives. Take degree 2, one arc from 0 to 1 and the rows 0, 1, 0, the curve
  // 2t(1 - t): slope is 2 and both bends are 2. The steps 1 and -1 give the second derivative -2 -
  // 2 = -4. At t = 0.5 the first row moves by 0.5 and the remaining step is 0, so the point is 0.5
  // and the slope 0.
  const double slope = degree * perSpan[1][0];
  const double bend0 = (degree - 1) * slope * perSpan[2][0], bend1 = (degree - 1) * slope * perSpan[2][1];
  for (int c = 0; c < Size; ++c) {
    // Only the steps and the movement of the first row are carried from level to level. Orders
    // above the number of levels stay 0.
    double step0 = rows[Size + c] - rows[c], step1 = 0, moved = 0, second = 0, third = 0;
    if constexpr (Levels >= 2) step1 = rows[2 * Size + c] - rows[Size + c];
    if constexpr (Levels >= 3) {
      const double step2 = rows[3 * Size + c] - rows[2 * Size + c];
      const double turn0 = perSpan[3][1] * step1 - perSpan[3][0] * step0;
      const double turn1 = perSpan[3][2] * step2 - perSpan[3][1] * step1;
      // Must come before the steps are changed below: the third derivative needs those of four
      // rows, the second those of three.
      third = (degree - 2) * (bend1 * turn1 - bend0 * turn0);
      const double part0 = ratio[3][0] * step0, part1 = ratio[3][1] * step1, part2 = ratio[3][2] * step2;
      moved = part0;
      step0 += part1 - part0;
      step1 += part2 - part1;
    }
    if constexpr (Levels >= 2) {
      second = bend1 * step1 - bend0 * step0;
      const double part0 = ratio[2][0] * step0, part1 = ratio[2][1] * step1;
      moved += part0;
      step0 += part1 - part0;
    }
    out[c] = rows[c] + (moved + ratio[1][0] * step0);
    if constexpr (Order >= 1) out[4 + c] = slope * step0;
    if constexpr (Order >= 2) out[8 + c] = second;
    if constexpr (Order >= 3) out[12 + c] = third;
  }
}

// With the levels in front of them, on rows that start at 0.
template <int Order, int Size>
void EvalAllLevels(const QelFlatKnot* start, int degree, double t, const double* poles, double* out) {
  double rows[(QelKnotVector::kMaxDegree + 1) * Size];
  // Differences from the first row keep the digits of a small arc far from the origin.
  for (int i = 0; i <= degree; ++i)
    for (int c = 0; c < Size; ++c) rows[i * Size + c] = poles[i * Size + c] - poles[c];
  for (int level = degree; level > 3; --level) {
    // Going up, each row still finds its neighbour as the level before left it. Degree 5 runs
    // levels 5 and 4 and leaves four rows.
    for (int i = 0; i < level; ++i) {
      const double from = start[i + 1 - level].value;
      // The divisor spans at least the arc itself, since one knot is at or before its start and
      // the other at or behind its end. So it isn't 0 on an arc that has a length.
      const double ratio = (t + (start->value - from)) / (start[i + 1].value - from);
      double* const row = rows + i * Size;
      for (int c = 0; c < Size; ++c) row[c] += ratio * (row[Size + c] - row[c]);
    }
  }
  EvalLastLevels<Order, 3, Size>(start, degree, t, rows, out);
  // Only the value gets the first row back; derivatives don't change with a shift.
  for (int c = 0; c < Size; ++c) out[c] += poles[c];
}

// At the start of an arc of degree 1 to 3.
template <int Size>
void EvalStart(const QelFlatKnot* start, int degree, const double* rows, double* out) {
  // Fewer levels leave the higher orders 0, so a line or a parabola fills the same four orders as
  // a cubic.
  switch (degree) {
    case 1:
      return EvalLastLevels<3, 1, Size>(start, 1, 0, rows, out);
    case 2:
      return EvalLastLevels<3, 2, Size>(start, 2, 0, rows, out);
    default:
      return EvalLastLevels<3, 3, Size>(start, 3, 0, rows, out);
  }
}

// Quotients by the last of the homogeneous coordinates, which stands in the given place.
template <int Order, int Last>
[[gnu::always_inline]] inline void Divide(QelMathFour (&q)[Order + 1]) {
  // The weight must not vanish here; HasHole tells whether it does somewhere.
  const double reciprocal = 1 / q[0][Last];
  double w[4] = {};
  // Taken before the divisions below, which overwrite the last coordinate too.
  for (int k = 1; k <= Order; ++k) w[k] = q[k][Last] * reciprocal;
  // Each order takes off the products of the lower ones, already divided, so they must go upwards.
  // For 3t / (1 + t) at t = 1 the value is 3 / 2 = 1.5 and the derivative 3 / 2 - 1.5 * 1 / 2 =
  // 0.75.
  q[0] = q[0] * reciprocal;
  if constexpr (Order >= 1) q[1] = q[1] * reciprocal - q[0] * w[1];
  if constexpr (Order >= 2) q[2] = q[2] * reciprocal - q[0] * w[2] - q[1] * (2 * w[1]);
  if constexpr (Order >= 3) q[3] = q[3] * reciprocal - q[0] * w[3] - q[1] * (3 * w[2]) - q[2] * (3 * w[1]);
}

// From the coefficients of the powers of t, which stand four numbers apart:
//   a3 t^3 + a2 t^2 + a1 t + a0,  (3 a3 t + 2 a2) t + a1,  2 (3 a3 t + a2),  6 a3.
// Sums of two halves are ready sooner than nested ones.
template <int Order>
[[gnu::always_inline]] inline void EvalPowers(const double* powers, double t, QelMathFour (&out)[Order + 1]) {
  const auto a0 = QelMathFour::Load(powers), a1 = QelMathFour::Load(powers + 4),
             a2 = QelMathFour::Load(powers + 8), a3 = QelMathFour::Load(powers + 12);
  // For t^3 at t = 2 these are 2, 2, 4 and 6. They give the value 2 * 4 = 8, the first derivative
  // (2 + 4) * 2 = 12 and the second 6 + 6 = 12.
  const QelMathFour cubic = a3 * t, one = cubic + a2, two = one + cubic, three = two + cubic;
  out[0] = one * (t * t) + (a1 * t + a0);
  if constexpr (Order >= 1) out[1] = (one + two) * t + a1;
  if constexpr (Order >= 2) out[2] = three + three;
  if constexpr (Order >= 3) out[3] = a3 * 6;
}

// The same for several places, of which the compiler evaluates some at once.
template <int Dimension, bool IsRational>
void EvalPolynomials(const double* powers, const QelMathFour& origin, int count, const double* t,
                     double* points, double* d1, double* d2) {
  constexpr int Size = Dimension + (IsRational ? 1 : 0);
  double coefficients[Size][4];
  // Turned round from power by power to coordinate by coordinate, as Horner's scheme reads them.
  for (int c = 0; c < Size; ++c)
    for (int k = 0; k < 4; ++k) coefficients[c][k] = powers[4 * k + c];
  for (int i = 0; i < count; ++i) {
    double weight[3], numerator[3], value[3];
    if constexpr (IsRational) QelMathHorner<2>(coefficients[Dimension], 3, t[i], weight);
    for (int c = 0; c < Dimension; ++c) {
      if constexpr (IsRational) {
        QelMathHorner<2>(coefficients[c], 3, t[i], numerator);
        QelMathQuotientOrders(2, numerator, weight, value);
        // The homogeneous rows count from the origin. Derivatives don't need it back.
        value[0] += origin[c];
      } else {
        QelMathHorner<2>(coefficients[c], 3, t[i], value);
      }
      points[i * Dimension + c] = value[0];
      d1[i * Dimension + c] = value[1];
      d2[i * Dimension + c] = value[2];
    }
  }
}

}  // namespace

// The derivatives at the start of an arc are factorial times the coefficients.
template <int Dimension>
void QelNurbsPoles<Dimension>::UpdatePowers() {
  // Higher degrees leave the table empty, and the callers of GetPowers must check the degree
  // first.
  if (_degree > kMostPowers) return;
  constexpr double kPerFactorial[] = {1, 1, 1.0 / 2, 1.0 / 6};
  // For a rational curve these are powers of the homogeneous coordinates, weight included; the
  // division waits until evaluation.
  const auto evalStart = IsRational() ? &EvalStart<Dimension + 1> : &EvalStart<Dimension>;
  _powers.assign(4 * (kMostPowers + 1) * _firstPoles.size(), 0);
  for (int arc = 0; arc < static_cast<int>(_firstPoles.size()); ++arc) {
    double* const powers = &_powers[static_cast<std::size_t>(arc) * 4 * (kMostPowers + 1)];
    evalStart(GetStart(arc), _degree, GetRows(arc), powers);
    for (int i = 0; i < 4 * (kMostPowers + 1); ++i) powers[i] *= kPerFactorial[i / 4];
  }
}

template <int Dimension>
void QelNurbsPoles<Dimension>::Eval(int arc, double t, double* point, double* d1, double* d2,
                                    double* d3) const {
  // The highest order wanted decides, even when lower ones are null: a quotient needs all the
  // orders below it.
  const int highest = d3 ? 3 : d2 ? 2 : d1 ? 1 : 0;
  if (_degree > kMostPowers) [[unlikely]]
    return EvalLevels(arc, t, highest, point, d1, d2, d3);
  QelWithOrder(highest, [&](auto order) {
    QelMathFour orders[order + 1];
    EvalPowers<order>(GetPowers(arc), t, orders);
    this->Finish<order>(orders, point, d1, d2, d3);
  });
}

template <int Dimension>
void QelNurbsPoles<Dimension>::EvalLevels(int arc, double t, int highest, double* point, double* d1,
                                          double* d2, double* d3) const {
  QelWithOrder(highest, [&](auto order) {
    // Zeroed because Load takes four numbers per order, while a plane curve fills two or three.
    double values[4 * (order + 1)] = {};
    const auto eval = IsRational() ? &EvalAllLevels<order, Dimension + 1> : &EvalAllLevels<order, Dimension>;
    eval(GetStart(arc), _degree, t, GetRows(arc), values);
    QelMathFour orders[order + 1];
    for (int k = 0; k <= order; ++k) orders[k] = QelMathFour::Load(values + 4 * k);
    this->Finish<order>(orders, point, d1, d2, d3);
  });
}

// Writes straight to where the caller wants it: a copy would wait for what was just written.
template <int Dimension>
template <int Order>
[[gnu::always_inline]] inline void QelNurbsPoles<Dimension>::Finish(QelMathFour (&orders)[Order + 1],
                                                                    double* point, double* d1, double* d2,
                                                                    double* d3) const {
  // The origin is added after the division, and to the point alone. The weight is in the last
  // place and isn't written out.
  if (IsRational()) {
    Divide<Order, Dimension>(orders);
    orders[0] = orders[0] + _origin;
  }
  const auto write = [](const QelMathFour& value, double* out) {
    if (!out) return;
    for (int c = 0; c < Dimension; ++c) out[c] = value[c];
  };
  write(orders[0], point);
  if constexpr (Order >= 1) write(orders[1], d1);
  if constexpr (Order >= 2) write(orders[2], d2);
  if constexpr (Order >= 3) write(orders[3], d3);
}

template <int Dimension>
void QelNurbsPoles<Dimension>::EvalTogether(int arc, int count, const double* t,
                                            double* const (&out)[4]) const {
  // The polynomials give no third derivative, so asking for one takes the slower way below.
  if (_degree <= 3 && !out[3]) {
    // EvalPolynomials writes all three orders, so what is null gets a buffer to write to. It holds
    // kMostPlaces places, which is the limit for count.
    double unwanted[3][kMostPlaces * Dimension];
    double* all[3];
    for (int k = 0; k < 3; ++k) all[k] = out[k] ? out[k] : unwanted[k];
    const auto eval = IsRational() ? &EvalPolynomials<Dimension, true> : &EvalPolynomials<Dimension, false>;
    return eval(GetPowers(arc), _origin, count, t, all[0], all[1], all[2]);
  }
  for (int i = 0; i < count; ++i) {
    const auto at = [&](int k) { return out[k] ? out[k] + i * Dimension : nullptr; };
    Eval(arc, t[i], at(0), at(1), at(2), at(3));
  }
}

// --- Functions and hull

// The arc alone, as a Bezier curve: what is evaluated, counted from its first row unless it is rational.
template <int Dimension>
std::vector<double> QelNurbsPoles<Dimension>::GetBezierRows(int arc) const {
  const int size = Dimension + (IsRational() ? 1 : 0);
  const std::size_t count = static_cast<std::size_t>(_degree) + 1;
  const double* const given = GetRows(arc);
  std::vector<double> rows(given, given + count * size);
  // Rational rows count from the origin already. Who uses the others must add the first row again,
  // as CreateFunctions does.
  if (!IsRational())
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i] -= given[i % size];

  std::vector<double> knots;
  knots.reserve(2 * static_cast<std::size_t>(_degree));
  // The 2 * degree knots around the arc are all that shape it: for a cubic start[-2] to start[3].
  for (int i = 1 - _degree; i <= _degree; ++i) knots.push_back(GetStart(arc)[i].value);
  return ArcToBezier(_degree, size, knots.data(), rows);
}

template <int Dimension>
void QelNurbsPoles<Dimension>::CreateFunctions(int arc, const QelTolerance& tolerance,
                                               Functions& functions) const {
  constexpr int kMaxDegreeInOne = 16, kDegreePerPiece = 8;
  const int size = Dimension + (IsRational() ? 1 : 0);
  const std::size_t count = static_cast<std::size_t>(_degree) + 1;
  // Rounded up: degree 16 stays whole, degree 17 gives 24 / 8 = 3 pieces.
  const int pieces = _degree <= kMaxDegreeInOne ? 1 : (_degree + kDegreePerPiece - 1) / kDegreePerPiece;
  const double length = GetStart(arc)[1].value - GetStart(arc)->value, part = length / pieces;
  const std::vector<double> bezier = GetBezierRows(arc);

  std::vector<double> ordinates(count);
  // The coefficients about the middle of a piece.
  const auto getCoefficients = [&](int c, int piece) {
    std::vector<double> coefficients(count);
    for (std::size_t i = 0; i < count; ++i) ordinates[i] = bezier[i * size + c];
    // Expanded about the middle of the piece, in a parameter that runs from 0 to 1 over the whole
    // arc. With three pieces the middles are 1/6, 1/2 and 5/6.
    BezierToTaylor(_degree, ordinates.data(), (piece + 0.5) / pieces, coefficients.data());
    double power = 1;
    for (double& coefficient : coefficients) {
      // Back to the parameter of the curve: the coefficient of power k is divided by the length k
      // times.
      coefficient /= power;
      power *= length;
    }
    return coefficients;
  };
  const auto createPiece = [&](int c, int piece) -> std::unique_ptr<QelMathFunctionX> {
    std::vector<double> numerator = getCoefficients(c, piece);
    if (!IsRational()) {
      // Gives back the first row that GetBezierRows took off. A shift changes the constant term
      // alone.
      numerator[0] += GetRows(arc)[c];
      return std::make_unique<QelMathPolynomX>(_degree, numerator.data(), 0.5 * part);
    }
    const std::vector<double> weight = getCoefficients(Dimension, piece);
    // The rows hold w (P - O), so O times the weight is added to get w P, in every coefficient
    // since the weight varies along the arc.
    for (std::size_t k = 0; k < count; ++k) numerator[k] += _origin[c] * weight[k];
    const double margin = tolerance.GetTinyLength();
    auto above = std::make_unique<QelMathPolynomX>(_degree, numerator.data(), 0.5 * part);
    auto below = std::make_unique<QelDenominatorPolynomX>(
        _degree, weight.data(), 0.5 * part, QelMathInterval(-margin, part + margin), GetWeightRange(arc));
    // Released only once the fraction exists, so both are still freed if its constructor throws.
    auto fraction = std::make_unique<QelMathFractionXDel>(above.get(), below.get(), tolerance);
    above.release();
    below.release();
    return fraction;
  };
  for (int c = 0; c < Dimension; ++c) {
    if (pieces == 1) {
      functions[c] = createPiece(c, 0);
      continue;
    }
    std::vector<std::unique_ptr<QelMathFunctionX>> made;
    std::vector<const QelMathFunctionX*> given;
    std::vector<double> borders{0};
    for (int i = 0; i < pieces; ++i) {
      made.push_back(createPiece(c, i));
      given.push_back(made.back().get());
      // The last border is the length itself, as the sum of the parts may miss it by rounding.
      borders.push_back(i + 1 < pieces ? (i + 1) * part : length);
    }
    functions[c] = std::make_unique<QelMathPiecewiseXDel>(pieces, borders.data(), given.data());
    // The piecewise function owns the pieces from here on.
    for (auto& piece : made) piece.release();
  }
}

template <int Dimension>
QelMathInterval QelNurbsPoles<Dimension>::GetWeightRange(int arc) const {
  QelMathInterval range;
  // Weights aren't repeated behind the last one as poles are, hence the remainder: with 5 poles a
  // cubic arc from pole 4 takes the weights 4, 0, 1, 2.
  for (int i = 0; i <= _degree; ++i) range.AddInside(_weights[(_firstPoles[arc] + i) % _count]);
  return range;
}

template <int Dimension>
bool QelNurbsPoles<Dimension>::GetHull(int arc, double* low, double* high) const {
  // Leaves `low` and `high` untouched when it fails. A weight of 0 fails too.
  if (IsRational() && !(GetWeightRange(arc).GetLow() > 0)) return false;
  const double* const poles = GetFirstPole(arc);
  for (int c = 0; c < Dimension; ++c) {
    low[c] = high[c] = poles[c];
    for (int i = 1; i <= _degree; ++i) {
      low[c] = std::min(low[c], poles[i * Dimension + c]);
      high[c] = std::max(high[c], poles[i * Dimension + c]);
    }
  }
  return true;
}

namespace {

// 0 for what has no finite reciprocal.
int SignOf(double y) {
  // What is not a number gives 0 as well, and HasRoot then reports a root.
  constexpr double kSmallest = std::numeric_limits<double>::min();
  return (y >= kSmallest) - (y <= -kSmallest);
}

// Halves the Bezier polygon until its ordinates, which hold the polynomial between them, have one sign.
bool HasRoot(std::vector<double> ordinates, int halvings) {
  const int sign = SignOf(ordinates.front());
  // The first and last ordinates are values of the polynomial, so a change of sign between them
  // means a root.
  if (sign == 0 || SignOf(ordinates.back()) != sign) return true;
  if (std::all_of(ordinates.begin(), ordinates.end(), [sign](double y) { return SignOf(y) == sign; }))
    return false;
  // Undecided after the last halving counts as a root.
  if (halvings == 0) return true;
  std::vector<double> first;
  // De Casteljau at the middle: `first` collects the left half while the right half remains in
  // place. The ordinates 1, -0.5, 1 give 1, 0.25, 0.25 and 0.25, 0.25, 1, both positive, so there
  // is no root although one ordinate was negative.
  for (std::size_t left = ordinates.size(); left > 0; --left) {
    first.push_back(ordinates[0]);
    for (std::size_t i = 0; i + 1 < left; ++i) ordinates[i] += 0.5 * (ordinates[i + 1] - ordinates[i]);
  }
  return HasRoot(std::move(first), halvings - 1) || HasRoot(std::move(ordinates), halvings - 1);
}

}  // namespace

template <int Dimension>
bool QelNurbsPoles<Dimension>::HasHole() const {
  constexpr int kHalvings = 30;
  // Positive weights have a positive sum everywhere. A curve that isn't rational has no weights
  // and leaves here too, so the rows below do have one as their last number.
  if (std::all_of(_weights.begin(), _weights.end(), [](double weight) { return SignOf(weight) > 0; }))
    return false;
  for (int arc = 0; arc < static_cast<int>(_firstPoles.size()); ++arc) {
    const std::vector<double> rows = GetBezierRows(arc);
    std::vector<double> ordinates;
    // Every row ends with its weight. These are the Bezier ordinates of the denominator over the
    // arc.
    for (std::size_t i = Dimension; i < rows.size(); i += Dimension + 1) ordinates.push_back(rows[i]);
    if (HasRoot(std::move(ordinates), kHalvings)) return true;
  }
  return false;
}

template <int Dimension>
std::size_t QelNurbsPoles<Dimension>::GetDynamicMemoryBytes() const {
  // Counts what is reserved, which may be more than what is used, and leaves out the object
  // itself.
  return _firstPoles.capacity() * sizeof(int) + _knots.capacity() * sizeof(QelFlatKnot) +
         (_poles.capacity() + _weights.capacity() + _homogeneous.capacity() + _powers.capacity()) *
             sizeof(double);
}

// The members are defined in this source, so other sources can link to these two dimensions alone.
// With a weight, three coordinates just fill a QelMathFour.
template class QelNurbsPoles<2>;
template class QelNurbsPoles<3>;
