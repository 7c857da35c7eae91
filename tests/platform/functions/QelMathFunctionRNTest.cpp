/*
 * Checks functions of several variables given by a pointer to their coordinates. Volume supplies
 * single evaluators for points, from which the base class must fill the combined form with value,
 * gradient and Hessian. It has no interval evaluator, so the base class must answer a box with an
 * infinite upper end. A linear function is checked through a deep copy, on a point as well as on a
 * box.
 */
#include "platform/functions/QelMathFunctionRN.h"

#include <gtest/gtest.h>

#include <memory>

#include "platform/functions/QelMathLinearRN.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// x * y * z, without interval forms.
class Volume : public QelMathFunctionRN {
 public:
  // The using declarations bring back the base class overloads that the overrides below would
  // hide, such as the combined form and the one for boxes.
  Volume() : QelMathFunctionRN(3) {}
  using QelMathFunctionRN::Eval;
  using QelMathFunctionRN::EvalFirstDeriv;
  using QelMathFunctionRN::EvalSecondDeriv;
  double Eval(const double* p) const override { return p[0] * p[1] * p[2]; }
  // The slope is the product of the two other coordinates: for i = 1 these are p[2] and p[0].
  double EvalFirstDeriv(int i, const double* p) const override { return p[(i + 1) % 3] * p[(i + 2) % 3]; }
  // The indices 0, 1 and 2 add up to 3, so 3 - i - j is the one left over: i = 0 and j = 2 give
  // p[1].
  double EvalSecondDeriv(int i, int j, const double* p) const override { return i == j ? 0 : p[3 - i - j]; }
  QelMathFunctionRN* Duplicate() const override { return new Volume(*this); }
};

}  // namespace

TEST(QelMathFunctionRNTest, TheOptionFormCallsTheSingleOnes) {
  const double p[] = {2, 3, 5};
  double f = 0, gradient[3], hessian[9];
  Volume().Eval(p, 7, &f, gradient, hessian);
  const double expectedGradient[] = {15, 10, 6}, expectedHessian[] = {0, 5, 3, 5, 0, 2, 3, 2, 0};
  EXPECT_EQ(30, f);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(expectedGradient[i], gradient[i]);
  for (int i = 0; i < 9; ++i) EXPECT_EQ(expectedHessian[i], hessian[i]);
  const QelMathInterval box[3];
  EXPECT_EQ(QelMathInfinite, Volume().Eval(box).GetHigh());
}

TEST(QelMathLinearRNTest, IsAPlane) {
  const double normal[] = {1, -2, 3}, p[] = {4, 5, 6};
  const QelMathLinearRN original(3, normal, 0.5, QelGetDefaultTolerance(), nullptr);
  const std::unique_ptr<QelMathFunctionRN> plane(original.DeepDuplicate());
  // 4 - 10 + 18 + 0.5 = 12.5.
  EXPECT_EQ(12.5, plane->Eval(p));
  EXPECT_EQ(-2, plane->EvalFirstDeriv(1, p));
  EXPECT_EQ(0, plane->EvalSecondDeriv(1, 1, p));
  const QelMathInterval box[] = {{0, 1}, {0, 1}, {0, 1}};
  const QelMathInterval image = plane->Eval(box);
  // The lowest corner is (0, 1, 0) with -2 + 0.5, the highest (1, 0, 1) with 1 + 3 + 0.5.
  EXPECT_EQ(-1.5, image.GetLow());
  EXPECT_EQ(4.5, image.GetHigh());
  EXPECT_EQ(3, plane->GetNumberOfVariables());
}
