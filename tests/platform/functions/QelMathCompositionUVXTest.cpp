/*
 * Checks a composition f(u(t), v(t)) with f = u v, u = t^2 and v = t^3, which makes t^5. At t = 2
 * its value and derivatives are thus 32, 5 * 16 = 80, 20 * 8 = 160 and 60 * 4 = 240. A deep copy
 * then gives the numbers and the intervals that are compared.
 */
#include "platform/functions/QelMathCompositionUVX.h"

#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

TEST(QelMathCompositionUVX, ChainRule) {
  const double product[] = {0, 0, 0, 1}, square[] = {0, 0, 1}, cube[] = {0, 0, 0, 1};
  const QelMathPolynomXY f(1, 1, product, 0, 0);
  const QelMathPolynomX u(2, square), v(3, cube);
  std::unique_ptr<QelMathFunctionX> composed(f.CreateCompositionX(&u, &v));
  const std::unique_ptr<QelMathFunctionX> copy(composed->DeepDuplicate());
  double a[4], b[4];
  composed->EvalOrders(2, 3, a);
  const double expected[] = {32, 80, 160, 240};
  for (int i = 0; i < 4; ++i) EXPECT_DOUBLE_EQ(a[i], expected[i]) << i;
  // The copy is evaluated after its original is gone, so it may not lean on it; memcmp asks for
  // equal bits, not near values.
  composed.reset();
  copy->EvalOrders(2, 3, b);
  EXPECT_EQ(std::memcmp(a, b, sizeof a), 0);
  EXPECT_EQ(CountAllocations([&] { copy->EvalOrders(1, 3, b); }), 0u);

  const QelMathInterval t(1, 2),
      values[4] = {copy->Eval(t), copy->EvalFirstDeriv(t), copy->EvalSecondDeriv(t), copy->EvalThirdDeriv(t)};
  for (int i = 0; i <= 20; ++i) {
    copy->EvalOrders(1 + i / 20.0, 3, b);
    for (int k = 0; k < 4; ++k) EXPECT_TRUE(values[k].IsContaining(b[k])) << k << " at " << i;
  }
  EXPECT_EQ(f.CreateCompositionX(&u, nullptr), nullptr);
}

}  // namespace
