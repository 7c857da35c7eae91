/*
 * Solves functions with known roots and extremes and compares both the returned diagnostic and the
 * points found. The helpers build functions with closed form, as compositions or as values alone,
 * so that each way to a result is held against a known answer. One result set is reused from case
 * to case, so a call that finds nothing must also empty it.
 */
#include "platform/functions/QelMathSolverX.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCompositionX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

using Function = std::unique_ptr<QelMathFunctionX>;

// The coefficients ascend from the constant term: {2, -3, 1} is 2 - 3x + x^2, of degree 3 - 1 = 2,
// with roots 1 and 2.
Function Polynomial(std::vector<double> c) {
  return std::make_unique<QelMathPolynomX>(static_cast<int>(c.size()) - 1, c.data());
}

// The same function without closed form: f(1 * x) as a composition that nobody simplifies.
Function Opaque(std::vector<double> c) {
  return std::make_unique<QelMathCompositionXDel>(Polynomial(c).release(), new QelMathLinearX(0, 1));
}

// The same without interval forms.
class ValueAlone : public QelMathBasisFunctionX {
 public:
  explicit ValueAlone(double (*f)(double)) : QelMathBasisFunctionX(QelGetDefaultTolerance()), _f(f) {}
  using QelMathBasisFunctionX::Eval;
  // Overriding one Eval hides the other overloads of the base, so the using declaration above
  // brings them back.
  double Eval(double x) const override { return _f(x); }
  QelMathFunctionX* Duplicate() const override { return new ValueAlone(*this); }

 private:
  double (*_f)(double);
};

Function SineOfSquare() {
  return std::make_unique<QelMathCompositionXDel>(new QelMathTrigonometricX(0, 1, 0, 1),
                                                  Polynomial({0, 0, 1}).release());
}

// x on [0, 1), x - 3 on [1, 2), x + 1 from there on: jumps over zero, and no root but 0.
Function Steps() {
  // A piece gets the distance from its left border, not x itself: on [1, 2) -2 + (x - 1) is x - 3,
  // and from 2 on 3 + (x - 2) is x + 1. The values jump from 1 to -2 and from -1 to 3.
  const QelMathFunctionX* const pieces[] = {new QelMathLinearX(0, 1), new QelMathLinearX(-2, 1),
                                            new QelMathLinearX(3, 1)};
  const double borders[] = {0, 1, 2, 3};
  return std::make_unique<QelMathPiecewiseXDel>(3, borders, pieces);
}

// x / (x - 1): the sign changes at the pole 1, which is no root, and the root 0 lies outside the
// domain [0.2, 1.7] used below.
Function Pole() {
  return std::make_unique<QelMathFractionXDel>(new QelMathLinearX(0, 1), new QelMathLinearX(-1, 1),
                                               QelGetDefaultTolerance());
}

// cos^2 + sin^2 + constant, whose interval forms do not see that it is constant.
Function Unity(double constant) {
  const auto square = [](double a, double b) {
    return new QelMathProdXDel(new QelMathTrigonometricX(a, b, 0, 1), new QelMathTrigonometricX(a, b, 0, 1));
  };
  const QelMathFunctionX* const squares[] = {square(1, 0), square(0, 1)};
  const double weights[] = {1, 1};
  return std::make_unique<QelMathCombinationXDel>(2, squares, weights, constant);
}

std::vector<double> GetPoints(const QelMathSetOfPointsND& set) {
  std::vector<double> points;
  for (int i = 0; i < set.GetNumberOfPoints(); ++i) points.push_back(*set.GetPoint(i));
  return points;
}

void ExpectPoints(const std::vector<double>& expected, const QelMathSetOfPointsND& set, double precision) {
  const std::vector<double> points = GetPoints(set);
  // Ends only this helper, not the calling test. Equal sizes keep the index below valid for both
  // vectors.
  ASSERT_EQ(expected.size(), points.size()) << testing::PrintToString(points);
  for (std::size_t i = 0; i < points.size(); ++i) EXPECT_NEAR(expected[i], points[i], precision);
}

const QelMathInterval kWholeLine = QelMathWholeLine();

}  // namespace

TEST(SolveFunctionXTest, FindsEveryRootOnce) {
  const double twoRoots = std::sqrt(QelPI);
  // 0.09 - 0.6x + x^2 is (x - 0.3)^2, which touches zero without a change of sign. The triple root
  // is that of (x - 0.3)^3, where an error of 1e-16 in the value moves the root by its cube root,
  // about 5e-6, hence the precision 1e-5. A constant 5e-10 counts as zero everywhere, while 1e-12
  // + 1e-12x on the whole line keeps its root -1.
  const struct {
    const char* name;
    Function f;
    QelMathInterval domain;
    QelMathDiagnostic answer;
    std::vector<double> roots;
    double precision = 1e-15;
  } cases[] = {
      {"two on the whole line", Polynomial({2, -3, 1}), kWholeLine, QelMathSolved, {1, 2}},
      {"none on the whole line", Polynomial({1, 0, 1}), kWholeLine, QelMathSolved, {}},
      {"none above a half line's end", Polynomial({2, -3, 1}), {1e6, QelMathInfinite}, QelMathSolved, {}},
      {"a double root", Polynomial({0.09, -0.6, 1}), {0, 1}, QelMathSolved, {0.3}},
      {"a double root in a wide domain", Polynomial({0.09, -0.6, 1}), {-1e13, 1e13}, QelMathSolved, {0.3}},
      {"a triple root", Polynomial({-0.027, 0.27, -0.9, 1}), {0, 1}, QelMathSolved, {0.3}, 1e-5},
      {"at both ends", Polynomial({0, 1, -1}), {0, 1}, QelMathSolved, {0, 1}},
      {"Wilkinson's polynomial of degree 6",
       Polynomial({720, -1764, 1624, -735, 175, -21, 1}),
       {0, 7},
       QelMathSolved,
       {1, 2, 3, 4, 5, 6},
       1e-11},
      {"a tiny polynomial", Polynomial({1e-12, 1e-12}), kWholeLine, QelMathSolved, {-1}},
      {"zero", Polynomial({0, 0}), kWholeLine, QelMathInfinityOfSolutions, {}},
      {"nearly zero", Polynomial({5e-10}), {0, 1}, QelMathInfinityOfSolutions, {}},
      {"zero in disguise", Unity(-1), {0, 6}, QelMathInfinityOfSolutions, {}},
      {"sin(x^2)", SineOfSquare(), {0, 2}, QelMathSolved, {0, twoRoots}},
      {"opaque double root", Opaque({0.09, -0.6, 1}), {0, 1}, QelMathSolved, {0.3}, 1e-9},
      {"opaque on the whole line", Opaque({2, -3, 1}), kWholeLine, QelMathNoSolution, {}},
      {"values alone",
       Function(new ValueAlone([](double x) { return std::sin(x); })),
       {-1, 7},
       QelMathSolved,
       {0, QelPI, Qel2PI}},
      {"jumps", Steps(), {0, 3}, QelMathSolved, {0}},
      {"a pole", Pole(), {0.2, 1.7}, QelMathSolved, {}},
      {"a function that turns around",
       std::make_unique<QelMathPeriodicXDel>(new QelMathLinearX(-0.25, 1), 1, 0),
       {-1, 1.5},
       QelMathSolved,
       {-0.75, 0.25, 1.25}},
      {"reversed domain", Polynomial({0, 1}), {1, -1}, QelMathNoSolution, {}},
      {"invalid value", Polynomial({NAN, 1}), {-1, 1}, QelMathNoSolution, {}},
      {"no function", nullptr, {0, 1}, QelMathNoSolution, {}},
  };
  QelMathSetOfPointsND roots(1);
  for (const auto& [name, f, domain, answer, expected, precision] : cases) {
    SCOPED_TRACE(name);
    // A null function and a reversed domain are legal input and give QelMathNoSolution. So does
    // the opaque polynomial on the whole line, though the same one in closed form is solved there.
    EXPECT_EQ(answer, SolveFunctionX(f.get(), domain, roots, nullptr, 0, nullptr));
    ExpectPoints(expected, roots, precision);
  }
}

TEST(SolveFunctionXTest, RootsPutBackGiveZero) {
  // A function with many roots, cut by a line: every root is one, and no sign change between them is missed.
  const QelMathTrigonometricX wave(0, 1, 0, 40);
  const QelMathLinearX line(0.1, 0.3);
  // The terms are locals, so unlike in Unity the combination must not delete them.
  const QelMathFunctionX* const terms[] = {&wave, &line};
  const double weights[] = {1, 1};
  const QelMathCombinationX f(2, terms, weights, 0);
  QelMathSetOfPointsND set(1);
  ASSERT_EQ(QelMathSolved, SolveFunctionX(&f, {-3, 3}, set, nullptr, 0, nullptr));
  std::vector<double> roots = GetPoints(set);
  for (const double root : roots) EXPECT_LT(std::abs(f.Eval(root)), 1e-13);
  std::size_t changes = 0;
  // Adds 1 for each pair of neighbouring samples with opposite signs. The step 6e-5 is far below
  // the half wave pi / 40, about 0.079, so equal counts speak against both missed and repeated
  // roots.
  for (int i = 1; i < 100000; ++i) changes += f.Eval(-3 + 6e-5 * (i - 1)) * f.Eval(-3 + 6e-5 * i) < 0;
  EXPECT_EQ(changes, roots.size());
}

TEST(SolveFunctionXTest, TolerancesFollowTheScale) {
  const Function f = Polynomial({1e-8, 0, 1});  // touches zero within 1e-7, the precision of a large model
  QelMathAttrTolObject tolerance(QelTolerance::Get(QelScaleLarge));
  QelMathAttrScaleOption scale(1, 1), none(0, 0);
  QelMathAttrList attributes;
  attributes.Add(&tolerance);
  attributes.Add(&scale);
  QelMathSetOfPointsND roots(1);
  // f never gets below 1e-8, yet with the tolerance of the large scale its minimum at 0 counts as
  // a root.
  EXPECT_EQ(QelMathSolved, SolveFunctionX(f.get(), {-1, 1}, roots, &attributes, 0, nullptr));
  ExpectPoints({0}, roots, 0);
  // The list now holds two scale options, and the one added last must decide: with it 1e-8 no
  // longer passes for zero.
  attributes.Add(&none);
  EXPECT_EQ(QelMathSolved, SolveFunctionX(f.get(), {-1, 1}, roots, &attributes, 0, nullptr));
  ExpectPoints({}, roots, 0);
}

TEST(MinimizeFunctionXTest, FindsLocalExtremes) {
  // x^4 - x^2 has the derivative 2x(2x^2 - 1), hence minima of -0.25 at -sqrt(0.5) and sqrt(0.5).
  // It is 0 at -1, 0 and 1 alike, so all three are maxima once the ends count, and the absolute
  // maximum is the first of them, -1.
  const double side = std::sqrt(0.5);
  const Function twoMinima = Polynomial({0, 0, -1, 0, 1}), line = Polynomial({0, 1}), four = Polynomial({4});
  const Function opaque = Opaque({0, 0, -1, 0, 1}), unity = Unity(0);
  const Function sine(new ValueAlone([](double x) { return std::sin(x); }));
  // In distances from the left borders -1 and 0 these are 1 - (x + 1) = -x and x, together |x|
  // with its corner at 0.
  const QelMathFunctionX* const pieces[] = {new QelMathLinearX(1, -1), new QelMathLinearX(0, 1)};
  const double borders[] = {-1, 0, 1};
  const QelMathPiecewiseXDel corner(2, borders, pieces);
  // Indices into the array attributes in the loop below, so both must keep the same order.
  enum { kAll, kAbsolute, kInterior, kBelow };
  const struct {
    const char* name;
    const QelMathFunctionX* f;
    QelMathInterval domain;
    int attribute;
    QelMathDiagnostic minimum, maximum;
    std::vector<double> minima, maxima;
    // Near an extreme the function is flat: a value exact to 1e-16 fixes x only to about 1e-8,
    // which is the precision granted to the sine with values alone.
    double precision = 1e-15;
  } cases[] = {
      {"line", line.get(), {0, 2}, kAbsolute, QelMathSolved, QelMathSolved, {0}, {2}},
      {"constant",
       four.get(),
       {0, 2},
       kAll,
       QelMathInfinityOfSolutions,
       QelMathInfinityOfSolutions,
       {1},
       {1}},
      {"constant above the limit",
       four.get(),
       {0, 2},
       kBelow,
       QelMathInfinityOfSolutions,
       QelMathInfinityOfSolutions,
       {},
       {1}},
      {"constant in disguise",
       unity.get(),
       {0, 2},
       kAll,
       QelMathInfinityOfSolutions,
       QelMathInfinityOfSolutions,
       {1},
       {1}},
      {"two minima", twoMinima.get(), {-1, 1}, kInterior, QelMathSolved, QelMathSolved, {-side, side}, {0}},
      {"ends count", twoMinima.get(), {-1, 1}, kAll, QelMathSolved, QelMathSolved, {-side, side}, {-1, 0, 1}},
      {"first of equals", twoMinima.get(), {-1, 1}, kAbsolute, QelMathSolved, QelMathSolved, {-side}, {-1}},
      {"limit", twoMinima.get(), {-1, 1.5}, kBelow, QelMathSolved, QelMathSolved, {-side, side}, {1.5}},
      {"opaque", opaque.get(), {-1, 1}, kInterior, QelMathSolved, QelMathSolved, {-side, side}, {0}, 1e-14},
      {"value alone",
       sine.get(),
       {0, 7},
       kInterior,
       QelMathSolved,
       QelMathSolved,
       {1.5 * QelPI},
       {QelPIBY2},
       1e-8},
      {"corner", &corner, {-1, 0.5}, kAll, QelMathSolved, QelMathSolved, {0}, {-1, 0.5}},
      {"empty domain", line.get(), {}, kAll, QelMathNoSolution, QelMathNoSolution, {}, {}},
      {"no function", nullptr, {0, 1}, kAll, QelMathNoSolution, QelMathNoSolution, {}, {}},
  };
  QelMathAttrString absolute("AbsoluteExtremum"), interior("InteriorExtremum");
  // Lets through minima below 0.1 and maxima above it: on [-1, 1.5] the maxima of 0 at -1 and 0
  // drop out, and 1.5 with its value 2.8125 stays.
  QelMathAttrDoubleValue limit("LimitValue", 0.1);
  QelMathSetOfPointsND points(1);
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    QelMathAttr* const attributes[] = {nullptr, &absolute, &interior, &limit};
    // A new list for each case keeps attributes from piling up. kAll adds a null pointer, which
    // has to act like no attribute.
    QelMathAttrList list;
    list.Add(attributes[c.attribute]);
    EXPECT_EQ(c.minimum, MinimizeFunctionX(c.f, c.domain, points, &list, nullptr));
    ExpectPoints(c.minima, points, c.precision);
    EXPECT_EQ(c.maximum, MaximizeFunctionX(c.f, c.domain, points, &list, nullptr));
    ExpectPoints(c.maxima, points, c.precision);
  }
}
