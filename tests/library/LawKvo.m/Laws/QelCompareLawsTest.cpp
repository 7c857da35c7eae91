/*
 * Checks the comparison of laws by what defines them: kind, parameters, values, periods, options
 * and inner functions. One test runs a table of pairs against expected outcomes, and the other
 * covers functions that can't be compared. The laws are made in a factory local to each test.
 */
#include "library/LawKvo.m/Laws/QelCompareLaws.h"

#include <gtest/gtest.h>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/interfaces/QelCompositeLaw.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/objects/QelKvoObject.h"

namespace {

// In the table below, 1 stands for equal laws, 2 for different ones and 6 for a pair with a
// removed law. Two null laws count as equal.
int CompareLaws(const QelLaw* first, const QelLaw* second) { return Compare(first, second, 1e-6); }

TEST(QelCompareLawsTest, TheDefinitionsDecide) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelGeoFactory& f = *factory;
  // Three parameters bound the two intervals of the composite laws and also place the three spline
  // values. The first and last values agree, as a spline joined at its ends needs.
  const double params[] = {0, 1, 2}, values[] = {1, 2, 1};
  const QelMathLinearX identity(0, 1), steep(0, 2);
  const QelMathFunctionX* functions[] = {&identity, &steep};
  const QelMathFunctionX* others[] = {&identity, &identity};
  const auto spline = [&] { return f.CreateSplineLaw(3, params, values); };
  QelSplineLaw *const withSlope = spline(), *const joined = spline(), *const withSecond = spline();
  withSlope->SetSlope(0, 0);
  withSecond->SetSecondDerivative(1, 3);
  joined->SetPeriodicConstraints(1);
  QelLaw *const periodic = f.CreateConstantLaw(0, 1, 2), *const withOption = f.CreateConstantLaw(0, 1, 2);
  periodic->SetPeriodic(1);
  withOption->SetScaleOption(1, 1, 0);
  QelLaw* const constant = f.CreateConstantLaw(0, 1, 2);
  QelLaw* const linear = f.CreateLinearLaw(0, 2, 1, 3);
  // The pointer is taken before the removal, so that the law can still be handed to the comparison
  // afterwards.
  const QelPtr<QelLaw> removed(f.CreateConstantLaw(0, 1, 2));
  f.Remove(removed.Get(), QelRemoveAlone);

  struct Case {
    const char* what;
    const QelLaw *first, *second;
    int outcome;
  };
  for (const Case& c : {
           // Naming the type once is enough for the list to become one of Case. In the row on
           // kinds the linear law has the value 2 at both ends, so it equals the constant in its
           // values and differs in kind alone. In the row on end values 1e-7 is within the
           // tolerance of 1e-6, and 3.1 against 3 decides.
           Case{"none", nullptr, nullptr, 1},
           {"one missing", constant, nullptr, 2},
           {"one removed", constant, removed.Get(), 6},
           {"kinds", constant, f.CreateLinearLaw(0, 2, 1, 2), 2},
           {"periods", constant, periodic, 2},
           {"scale options", constant, withOption, 2},
           {"values", constant, f.CreateConstantLaw(0, 1, 2.1), 2},
           {"parameters", constant, f.CreateConstantLaw(0, 1.1, 2), 2},
           {"within the tolerance", constant, f.CreateConstantLaw(1e-7, 1, 2), 1},
           {"end values", linear, f.CreateLinearLaw(0, 2 + 1e-7, 1, 3.1), 2},
           {"equal lines", linear, f.CreateLinearLaw(0, 2, 1, 3), 1},
           {"orders", f.CreateSTypeLaw(0, 2, 1, 1, 3, 1), f.CreateSTypeLaw(0, 2, 1, 1, 3, 2), 2},
           {"equal S", f.CreateSTypeLaw(0, 2, 1, 1, 3, 1), f.CreateSTypeLaw(0, 2, 1, 1, 3, 1), 1},
           {"equal splines", spline(), spline(), 1},
           {"slopes", withSlope, spline(), 2},
           {"second derivatives", withSecond, spline(), 2},
           {"joined ends", joined, spline(), 2},
           {"functions", f.CreateCompositeLaw(2, params, functions), f.CreateCompositeLaw(2, params, others),
            2},
           {"equal functions", f.CreateCompositeLaw(2, params, functions),
            f.CreateCompositeLaw(2, params, functions), 1},
       })
    EXPECT_EQ(CompareLaws(c.first, c.second), c.outcome) << c.what;
}

TEST(QelCompareLawsTest, UnknownFunctionsAreNotComparable) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelMathLinearX identity(0, 1), steep(0, 2);
  const QelMathProdX product(&identity, &steep);
  // The linear function was comparable in the table above, so it's the product that decides here.
  const QelMathFunctionX* functions[] = {&identity, &product};
  const double params[] = {0, 1, 2};
  const QelLaw* const first = factory->CreateCompositeLaw(2, params, functions);
  const QelLaw* const second = factory->CreateCompositeLaw(2, params, functions);
  // Both laws come from the same array of functions, yet that isn't taken as proof that they are
  // equal.
  EXPECT_EQ(CompareLaws(first, second), QelCompareNotComparable);
  // The comparison must leave neither law locked, even when it ends without a verdict.
  EXPECT_FALSE(first->GetImplKvo()->IsLocked());
  EXPECT_FALSE(second->GetImplKvo()->IsLocked());
}

}  // namespace
