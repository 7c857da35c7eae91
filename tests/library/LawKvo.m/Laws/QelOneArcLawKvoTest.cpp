/*
 * Checks laws that map a parameter to a value over one arc: constant, linear and S-shaped. Each
 * test asks its own factory for a law, changes it through setters and compares evaluation, solving
 * and limits with values worked out by hand. The scaling factor is a state of its own that
 * outlives later changes of value, coefficients or domain, so expected numbers after
 * MultiplyScaling carry it. The last test feeds a hand-written record to a linear law under two
 * stream versions.
 */
#include <gtest/gtest.h>

#include <vector>

#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelOneArcLawKvoTest : public testing::Test {
 protected:
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  // Solve replaces the points of the call before; otherwise the counts of 0 that follow a solved
  // case could not hold.
  QelMathSetOfPointsND solutions{1};
};

TEST_F(QelOneArcLawKvoTest, ConstantLawsHoldTheirValueEverywhere) {
  QelConstantLaw* const law = factory->CreateConstantLaw(0, 1, 3);
  law->MultiplyScaling(2);
  for (const double t : {-100.0, 0.5, 100.0}) {
    EXPECT_EQ(law->Eval(t), 6);
    EXPECT_EQ(law->EvalFirstDeriv(t), 0);
  }
  // Solving works on scaled values: 2 * 3 = 6 holds everywhere, while the unscaled 3 is reached
  // nowhere.
  EXPECT_EQ(law->Solve(6, solutions), QelMathInfinityOfSolutions);
  EXPECT_EQ(law->Solve(3, solutions), QelMathNoSolution);
  law->SetValue(4);
  EXPECT_EQ(law->GetValue(), 4);
  EXPECT_EQ(law->Eval(7, 0.5), 8);  // there is one arc, whatever its number
}

TEST_F(QelOneArcLawKvoTest, LinearLawsKeepTheirDigitsFarFromZero) {
  // The slope is 2.5 / 0.5 = 5, so a form a * t + b would need b near -1.25e6, where neighbouring
  // doubles are about 2e-10 apart. The tolerance of 1e-14 demands evaluation relative to an end of
  // the arc.
  EXPECT_NEAR(factory->CreateLinearLaw(250000.3, 5.2, 250000.8, 7.7)->Eval(250000.3), 5.2, 1e-14);
}

TEST_F(QelOneArcLawKvoTest, LinearLawsAreSolvedInClosedForm) {
  struct Case {
    double t1, v1, t2, v2, value;
    int answer;
    double t;
  };
  // In order: 1 + 2t = 3 gives t = 1; 9 would need t = 4, past the end; a value 1e-11 too low is
  // still solved, at the end 0 and not at -5e-12; a level law yields no single point; a slope of
  // 5e-11 must not count as level and gives 2e5.
  for (const Case& c : {Case{0, 1, 2, 5, 3, 0, 1},
                        {0, 1, 2, 5, 9, 8, 0},
                        {0, 1, 2, 5, 1 - 1e-11, 0, 0},
                        {0, 4, 2, 4, 4, 2, 0},
                        {0, 0, 4e5, 2e-5, 1e-5, 0, 2e5}}) {
    QelLinearLaw* const law = factory->CreateLinearLaw(c.t1, c.v1, c.t2, c.v2);
    EXPECT_EQ(law->Solve(c.value, solutions), c.answer) << c.value;
    ASSERT_EQ(solutions.GetNumberOfPoints(), c.answer == 0 ? 1 : 0) << c.value;
    if (c.answer == 0) {
      EXPECT_DOUBLE_EQ(*solutions.GetPoint(0), c.t) << c.value;
    }
  }
}

TEST_F(QelOneArcLawKvoTest, LinearLawsHaveCoefficientsAndPeriods) {
  QelLinearLaw* const law = factory->CreateLinearLaw(0, 1, 2, 5);
  double a, b;
  law->GetCoefficients(a, b);
  EXPECT_EQ(a, 2);
  EXPECT_EQ(b, 1);
  law->SetPeriodic(1);
  // 2.5 wraps to 0.5, which gives 2. The end 2 is not wrapped to 0, where the value would be 1.
  EXPECT_EQ(law->Eval(2.5), 2);
  EXPECT_EQ(law->Eval(2), 5);
  law->MultiplyScaling(-1);
  double min, max;
  law->GetMinMax(min, max);  // not in order: callers know it so
  EXPECT_EQ(min, -1);
  EXPECT_EQ(max, -5);
  // The factor -1 survives new coefficients: -(3 * 1 + 1) = -4.
  law->SetCoefficients(3, 1);
  EXPECT_EQ(law->Eval(1), -4);
}

TEST_F(QelOneArcLawKvoTest, STypeLawsAreFlatAtTheirEnds) {
  struct Case {
    double t1, v1;
    int order1;
    double t2, v2;
    int order2;
    double t;
    std::vector<double> expected;  // value, then derivatives
  };
  // The polynomial has degree order1 + order2 + 1. For orders 2 and 1 it is 4s^3 - 3s^4 with s
  // from 0 to 1: t = 1002.5 gives s = 0.25 and 0.05078125, hence 5 + 3 * 0.05078125 = 5.15234375.
  // Derivatives are divided by the length 10 once per order.
  for (const Case& c : {Case{0, 0, 0, 1, 1, 0, 0.5, {0.5, 1, 0}},
                        {0, 0, 1, 1, 1, 1, 0.5, {0.5, 1.5, 0}},
                        {0, 0, 2, 1, 1, 0, 0.5, {0.125, 0.75, 3, 6}},
                        {1000, 5, 2, 1010, 8, 1, 1002.5, {5.15234375, 0.16875}},
                        {1000, 5, 2, 1010, 8, 1, 1005, {5.9375, 0.45, 0.09, -0.036}},
                        {0, 0, 10, 1, 1, 10, 0.9, {0.999998646935028}},
                        {0, 0, 20, 1, 1, 20, 1, {1, 0, 0, 0}}}) {
    SCOPED_TRACE(testing::Message() << "orders " << c.order1 << " and " << c.order2 << ", t = " << c.t);
    QelSTypeLaw* const law = factory->CreateSTypeLaw(c.t1, c.v1, c.order1, c.t2, c.v2, c.order2);
    double out[4];
    law->Eval(&c.t, 1, 15, out, out + 1, out + 2, out + 3);
    for (std::size_t k = 0; k < c.expected.size(); ++k) EXPECT_NEAR(out[k], c.expected[k], 1e-10) << k;
  }
  QelSTypeLaw* const law = factory->CreateSTypeLaw(1000, 5, 2, 1010, 8, 1);
  // The first two derivatives vanish at 1000, so a step that divides by the slope would fail
  // there. The end must still be found, exactly and once.
  EXPECT_EQ(law->Solve(5, solutions), QelMathSolved);
  ASSERT_EQ(solutions.GetNumberOfPoints(), 1);
  EXPECT_EQ(*solutions.GetPoint(0), 1000);
}

TEST_F(QelOneArcLawKvoTest, STypeLawsFollowEveryChange) {
  QelSTypeLaw* const law = factory->CreateSTypeLaw(0, 0, 1, 1, 1, 1);
  law->SetPeriodic(1);
  // 1.25 wraps to 0.25, and 3 * 0.0625 - 2 * 0.015625 = 0.15625.
  EXPECT_DOUBLE_EQ(law->Eval(1.25), 0.15625);
  law->MultiplyScaling(2);
  EXPECT_DOUBLE_EQ(law->Eval(1.25), 0.3125);
  law->SetDomain(0, 2);
  // The period grows with the domain: 2.5 wraps to 0.5, a quarter of the new length, so the value
  // stays.
  EXPECT_DOUBLE_EQ(law->Eval(2.5), 0.3125);
  law->SetNullDerivativeOrders(0, 0);
  EXPECT_DOUBLE_EQ(law->Eval(2.5), 0.5);
  for (const int order : {-1, 21}) {
    EXPECT_EQ(ErrorCodeOf([&] { law->SetNullDerivativeOrders(0, order); }), 0x20009u);
    EXPECT_EQ(ErrorCodeOf([&] { factory->CreateSTypeLaw(0, 0, order, 1, 1, 0); }), 0x20009u);
  }
  int order1, order2;
  // Refused orders leave the pair (0, 0) set before them.
  law->GetNullDerivativeOrders(order1, order2);
  EXPECT_EQ(order1 + order2, 0);
}

// Records from before version 1007 end after the values.
TEST_F(QelOneArcLawKvoTest, OldRecordsHaveNoScaling) {
  QelKvoStream out;
  const double params[] = {0, 2};
  out.GetImpl()->WriteLong(2, "");
  out.GetImpl()->WriteDouble(params, 2, "");
  out.GetImpl()->WriteLong(0, "");
  out.GetImpl()->WriteDouble(3, "");
  out.GetImpl()->WriteDouble(7, "");
  const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
  QelLinearLaw* const law = factory->CreateLinearLaw(0, 0, 1, 1);
  QelListPtrQelIKvoObject links;
  for (const int version : {1006, 1007}) {
    QelKvoStream in(bytes.data(), bytes.size());
    in.GetImpl()->SetVersion(version);
    const auto read = [&] { law->GetImplKvo()->UnStream(links, in); };
    if (version == 1006) {
      read();
    } else {
      // From 1007 on a scaling factor is expected after the values, so the reader runs out of
      // bytes.
      EXPECT_ANY_THROW(read());
    }
    // Halfway from 3 at 0 to 7 at 2. The failed read must leave the law usable.
    EXPECT_EQ(law->Eval(1), 5);
  }
}

}  // namespace
