/*
 * Checks the rules that turn the derivatives of functions of x and y into those of their product,
 * quotient, root, composition and unit vector. Functions appear as bare lists of ten numbers in
 * the order value, x, y, xx, xy, yy, xxx, xxy, xyy, yyy. The product rule is compared with numbers
 * worked out by hand and then serves, through Multiply, to build what the other rules are measured
 * against. An error in the product rule therefore shows up in the later tests too.
 */
#include "platform/functions/QelMathDerivationRulesXY.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace {

using Orders = std::vector<double>;

Orders Multiply(const Orders& f, const Orders& g) {
  Orders out(10);
  QelMathProductOrdersXY(3, f.data(), g.data(), out.data());
  return out;
}

void ExpectSame(const Orders& found, const Orders& expected) {
  for (std::size_t i = 0; i < 10; ++i) EXPECT_NEAR(found[i], expected[i], 1e-12) << i;
}

// Any ten numbers are the derivatives of some function.
const Orders f{2, 0.5, -1, 0.3, 0.7, -0.2, 1.1, -0.4, 0.6, 0.9};
const Orders g{1.5, -0.3, 0.8, 0.2, -0.6, 0.4, 0.5, 1.2, -0.7, 0.1};

// The rules are played off against each other; the first one against a product that is known.
TEST(QelMathDerivationRulesXY, AgreeWithEachOther) {
  // The functions x and y at the point (2, 5). For x^2 y the value is 4 * 5 = 20, the x slope 2xy
  // = 20, the y slope x^2 = 4 and the xxy derivative 2.
  const Orders x{2, 1, 0, 0, 0, 0, 0, 0, 0, 0}, y{5, 0, 1, 0, 0, 0, 0, 0, 0, 0};
  ExpectSame(Multiply(Multiply(x, x), y), {20, 20, 4, 10, 4, 0, 0, 2, 0, 0});
  ExpectSame(Multiply(Multiply(y, x), y), {50, 25, 20, 0, 10, 4, 0, 0, 2, 0});

  Orders out(10);
  QelMathQuotientOrdersXY(3, Multiply(f, g).data(), g.data(), out.data());
  ExpectSame(out, f);
  // The root gives f back rather than -f because f has the positive value 2.
  QelMathSquareRootOrdersXY(3, Multiply(f, f).data(), out.data());
  ExpectSame(out, f);
  const double cube[] = {8, 12, 12, 6};  // and its derivatives at f = 2
  QelMathCompositionOrdersXY(3, cube, f.data(), out.data());
  ExpectSame(out, Multiply(Multiply(f, f), f));
  // u^2 v + u v^2 at (2, 1.5)
  const double sum[] = {10.5, 8.25, 10, 3, 7, 4, 0, 2, 2, 0};
  // The list above starts with 4 * 1.5 + 2 * 2.25 = 10.5, then the u slope 2uv + v^2 = 8.25 and
  // the v slope u^2 + 2uv = 10.
  QelMathCompositionOrdersUV(3, sum, f.data(), g.data(), out.data());
  const Orders product = Multiply(f, g);
  Orders expected = Multiply(product, f);
  std::transform(expected.begin(), expected.end(), Multiply(product, g).begin(), expected.begin(),
                 std::plus<>());
  ExpectSame(out, expected);
}

TEST(QelMathDerivationRulesXY, UnitVectorsKeepLengthAndDirection) {
  double w[3][10], unit[3][10];
  // The vector is (f, g, f g); its first value 2 keeps the length away from zero.
  const Orders third = Multiply(f, g);
  std::copy(f.begin(), f.end(), w[0]);
  std::copy(g.begin(), g.end(), w[1]);
  std::copy(third.begin(), third.end(), w[2]);
  QelMathUnitVectorOrdersXY(3, w, unit);
  const Orders n[] = {{unit[0], unit[0] + 10}, {unit[1], unit[1] + 10}, {unit[2], unit[2] + 10}};
  Orders square(10);
  for (const Orders& c : n)
    for (std::size_t i = 0; i < 10; ++i) square[i] += Multiply(c, c)[i];
  // A unit vector has the constant squared length 1, so the nine derivatives of that sum vanish.
  ExpectSame(square, {1, 0, 0, 0, 0, 0, 0, 0, 0, 0});
  // Equal cross products show that both vectors lie on one line; the sign test at the end rules
  // out the opposite direction.
  ExpectSame(Multiply(n[0], g), Multiply(n[1], f));
  ExpectSame(Multiply(n[0], third), Multiply(n[2], f));
  EXPECT_GT(n[0][0], 0);
}

// An interval about each number gives an interval about each result.
TEST(QelMathDerivationRulesXY, IntervalsHoldTheNumbers) {
  QelMathInterval wide[3][10], unit[3][10];
  double w[3][10], exact[3][10];
  for (int k = 0; k < 3; ++k)
    for (int i = 0; i < 10; ++i) {
      w[k][i] = k == 0 ? f[i] : k == 1 ? g[i] : f[9 - i];
      wide[k][i] = {w[k][i] - 1e-3, w[k][i] + 1e-3};
    }
  QelMathUnitVectorOrdersXY(3, w, exact);
  QelMathUnitVectorOrdersXY(3, wide, unit);
  for (int k = 0; k < 3; ++k)
    for (int i = 0; i < 10; ++i) {
      EXPECT_TRUE(unit[k][i].IsContaining(exact[k][i])) << k << i;
      // Without a bound on the length, an answer of the whole line would pass the test above.
      EXPECT_LT(unit[k][i].GetLength(), 1) << k << i;
    }
}

}  // namespace
