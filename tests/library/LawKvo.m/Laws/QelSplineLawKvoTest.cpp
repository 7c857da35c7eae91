/*
 * Checks a law that interpolates values given at increasing parameters, with optional slopes and
 * second derivatives at these constraints. The tests build small laws through Create, edit their
 * constraints and compare shape, stored lists and error codes. Refused edits are followed by
 * checks that the law kept its state, so the order of calls within a test matters.
 */
#include "platform/interfaces/QelSplineLaw.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelTestSupport.h"

namespace {

class QelSplineLawKvoTest : public testing::Test {
 protected:
  // The count comes from params alone, so values must be at least as long.
  QelSplineLaw* Create(std::vector<double> params, std::vector<double> values) {
    return factory->CreateSplineLaw(static_cast<int>(params.size()), params.data(), values.data());
  }
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelSplineLawKvoTest, KeepsTheShapeOfItsValues) {
  const QelSplineLaw* const line = Create({0, 2}, {1, 5});
  EXPECT_DOUBLE_EQ(line->Eval(-1), -1);
  EXPECT_DOUBLE_EQ(line->Eval(3), 7);

  const QelSplineLaw* const law = Create({0, 40, 100}, {5, 8, 6});
  // The law bulges above its chords, which pass through 6.5 at 20 and 7 at 70, and is level at the
  // highest value.
  EXPECT_NEAR(law->Eval(20), 7.0848214286, 1e-10);
  EXPECT_NEAR(law->Eval(70), 7.2767857143, 1e-10);
  EXPECT_NEAR(law->EvalFirstDeriv(40), 0, 1e-14);
  EXPECT_EQ(law->GetContinuity(), 2);
  QelMathSetOfPointsND solutions(1);
  EXPECT_EQ(law->Solve(8, solutions), QelMathSolved);  // the top, which two arcs have
  ASSERT_EQ(solutions.GetNumberOfPoints(), 1);
  EXPECT_EQ(*solutions.GetPoint(0), 40);

  QelSplineLaw* const steep = Create({0, 1, 2}, {0, 1, 2});
  // A slope of almost three times the chord's makes the law overshoot its values, but by no more
  // than 0.1.
  steep->SetSlope(1, 2.999);
  double min, max;
  steep->GetMinMax(min, max);
  EXPECT_GE(min, -0.1);
  EXPECT_LE(max, 2.1);
}

TEST_F(QelSplineLawKvoTest, GivenDerivativesAreStretchedWithTheDomain) {
  QelSplineLaw* const law = Create({0, 1}, {0, 1});
  law->SetSlope(0, 3);
  EXPECT_DOUBLE_EQ(law->Eval(0.5), 0.75);
  law->SetDomain(0, 2);
  // The middle moves from 0.5 to 1 and keeps its value; the slope 3 is halved as the length
  // doubles.
  EXPECT_DOUBLE_EQ(law->Eval(1), 0.75);
  double slope = 0;
  EXPECT_TRUE(law->GetSlope(0, slope));
  EXPECT_DOUBLE_EQ(slope, 1.5);
  // No slope was given at this end, although the law has one there.
  EXPECT_FALSE(law->GetSlope(1, slope));
  law->RemoveSlope(0);
  // Without the slope the law is straight again, from 0 to 1 over a length of 2.
  EXPECT_DOUBLE_EQ(law->Eval(0.5), 0.25);
}

TEST_F(QelSplineLawKvoTest, JoinedEndsStayTogether) {
  QelSplineLaw* const law = Create({0, 1, 2}, {5, 6, 5});
  law->SetPeriodicConstraints(1);
  EXPECT_TRUE(law->HasPeriodicConstraints());
  // Changing one end alone would part it from the other, which still has the value 5.
  EXPECT_EQ(ErrorCodeOf([&] { law->SetValue(0, 7); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetSlope(0, 1); }), 0x20006u);
  EXPECT_EQ(law->Eval(0), 5);
  law->SetSecondDerivative(0, 0.5);  // holds for both ends
  EXPECT_NEAR(law->EvalSecondDeriv(2), 0.5, 1e-12);

  QelSplineLaw* const rising = Create({0, 1, 2, 3}, {0, 1, -1, 0});
  rising->SetPeriodicConstraints(1);
  // The neighbours across the join are -1 before and 1 after, two units apart, so the common slope
  // is 2 / 2 = 1.
  EXPECT_NEAR(rising->EvalFirstDeriv(0), 1, 1e-12);
  EXPECT_NEAR(rising->EvalFirstDeriv(3), 1, 1e-12);
  QelSplineLaw* const open = Create({0, 1}, {0, 1});
  // Ends with the values 0 and 1 cannot be joined, and the flag stays off.
  EXPECT_EQ(ErrorCodeOf([&] { open->SetPeriodicConstraints(1); }), 0x20009u);
  EXPECT_FALSE(open->HasPeriodicConstraints());
}

TEST_F(QelSplineLawKvoTest, ConstraintsKeepTheirOrder) {
  QelSplineLaw* const law = Create({20000, 20001, 20002}, {1, 2, 3});
  struct Case {
    double t;
    std::uint32_t code;
  };
  // Doubles near 20000 are about 3.6e-12 apart, so 1e-11 makes a distinct number that is still
  // refused as too close to an end.
  for (const Case& c : {Case{20001, 0x20007},
                        {20000, 0x20008},
                        {20000 - 1e-11, 0x20007},
                        {20002 + 1e-11, 0x20008},
                        {NAN, 0x20008}})
    EXPECT_EQ(ErrorCodeOf([&] { law->AddConstraint(c.t, 7); }), c.code) << c.t;
  EXPECT_EQ(law->GetNumberOfConstraints(), 3);

  // A constraint may not reach its neighbour; index 3 does not exist, as they count from 0.
  EXPECT_EQ(ErrorCodeOf([&] { law->SetConstraintParam(0, 20001); }), 0x20007u);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetConstraintParam(1, 20002); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetConstraintParam(2, 20001); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetConstraintParam(3, 20005); }), 0x20006u);
  law->SetConstraint(1, 20001.5, 2.5);
  law->AddConstraint(19990, 0);
  law->AddConstraint(20010, 4);
  law->AddConstraint(20001, 2);
  int n;
  double *params, *values;
  // The arrays belong to the caller and are freed with delete[] below, after the vectors have
  // copied them.
  law->GetConstraints(n, params, values);
  EXPECT_EQ(std::vector<double>(params, params + n),
            (std::vector<double>{19990, 20000, 20001, 20001.5, 20002, 20010}));
  EXPECT_EQ(std::vector<double>(values, values + n), (std::vector<double>{0, 1, 2, 2.5, 3, 4}));
  delete[] params;
  delete[] values;

  // Later constraints move down, so index 1 four times leaves 19990 and 20010. Two are the least a
  // law can have. The line between them passes 0 + 4 * 10 / 20 = 2 at 20000.
  for (int i = 0; i < 4; ++i) law->RemoveConstraint(1);
  EXPECT_EQ(ErrorCodeOf([&] { law->RemoveConstraint(0); }), 0x20008u);
  EXPECT_EQ(law->Eval(20000), 2);

  QelSplineLaw* const periodic = Create({0, 1, 2}, {5, 6, 5});
  periodic->SetPeriodic(1);
  periodic->AddConstraint(2.5, 9);
  // 2.5 is brought into the period as 0.5 before it is sorted in.
  EXPECT_EQ(periodic->GetConstraintParam(1), 0.5);

  // As far outside as the ranges reach that are answered there: these end at no constraint.
  QelSplineLaw* const wide = Create({0, 1}, {0, 1});
  wide->AddConstraint(-50000, 2);
  wide->AddConstraint(50001, 2);
  EXPECT_EQ(wide->GetNumberOfConstraints(), 4);
}

}  // namespace
