/*
 * Runs one set of tests over a table of laws, each built anew by its own maker function in a fresh
 * container. The tests compare a law with itself seen another way: derivatives with differences of
 * values, batches and equations with single values, extremes with samples, solutions with
 * evaluation, and scaled, reversed, copied or reloaded laws with the source. Tolerances grow with
 * the size of the law's values. Since nothing here depends on the kind of law, a failure names the
 * law by its label in the table.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <sstream>
#include <string>
#include <vector>

#include "library/LawKvo.m/Laws/QelCompareLaws.h"
#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCompositeLaw.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

// What must hold for every law. A new one joins with a line in the table at the end.

namespace {

// The maker is a plain function pointer, so a lambda in the table can't capture anything and must
// build everything from the factory it is given.
struct Case {
  const char* name;
  QelLaw* (*make)(QelGeoFactory&);
};

// Limits the dump to persistent data, so that a law and its reloaded copy can be compared as text.
std::string DumpOf(const QelIKvoObject* object) {
  QelKvoOutput output(3);
  output.SetDedicatedToPersistentData(1);
  QelDump(object, output);
  return output.GetText();
}

class EveryLaw : public testing::TestWithParam<Case> {
 protected:
  // A parameter at a share of an arc.
  static double At(const QelLaw& law, int arc, double share) {
    // Arcs count from 1 and constraints from 0, so arc n lies between constraints n - 1 and n.
    const double start = law.GetConstraintParam(arc - 1);
    return start + share * (law.GetConstraintParam(arc) - start);
  }
  static double SizeOf(const QelLaw& law) {
    double min, max;
    law.GetMinMax(min, max);
    // The 1 keeps tolerances above zero for a law whose values are all near zero.
    return 1.0 + std::max(std::abs(min), std::abs(max));
  }
  // Value and derivatives of both are the same, when the parameter and the values of the second are
  // multiplied.
  static void ExpectSameShape(const QelLaw& law, const QelLaw& other, double alongParam, double alongValue) {
    ASSERT_EQ(law.GetNumberOfConstraints(), other.GetNumberOfConstraints());
    for (int arc = 1; arc < law.GetNumberOfConstraints(); ++arc) {
      for (const double share : {0.0, 0.3, 1.0}) {
        const double a = At(law, arc, share), b = At(other, arc, share);
        // Rounding grows with each derivative, hence ten and a hundred times this allowance below.
        const double tolerance = 1e-11 * SizeOf(law) * std::max(1.0, std::abs(alongValue));
        EXPECT_NEAR(alongValue * law.Eval(arc, a), other.Eval(arc, b), tolerance);
        EXPECT_NEAR(alongValue * law.EvalFirstDeriv(arc, a), alongParam * other.EvalFirstDeriv(arc, b),
                    10 * tolerance);
        EXPECT_NEAR(alongValue * law.EvalSecondDeriv(arc, a),
                    alongParam * alongParam * other.EvalSecondDeriv(arc, b), 100 * tolerance);
      }
    }
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  // Made from the container, so it must stay declared after it: members are initialized in the
  // order of their declaration.
  QelLaw& law{*GetParam().make(*factory)};
};

TEST_P(EveryLaw, DerivativesAreThoseOfTheValues) {
  for (int arc = 1; arc < law.GetNumberOfConstraints(); ++arc) {
    // Central differences err by the square of the step, while too small a step would drown in
    // rounding. Tying it to the arc's length suits short and long arcs alike.
    const double step = 1e-5 * (At(law, arc, 1) - At(law, arc, 0));
    for (const double share : {0.0, 0.1, 0.5, 1.0}) {  // an arc goes on a little beyond its ends
      const double t = At(law, arc, share), tolerance = 1e-6 * SizeOf(law);
      SCOPED_TRACE(testing::Message() << "arc " << arc << ", t = " << t);
      // The type of the parameter picks the overloads that take an arc. Without a fixed arc, a
      // sample just past a joint would come from the neighbour and the difference would measure
      // the jump.
      const auto difference = [&](double (QelLaw::*f)(int, double) const) {
        return ((law.*f)(arc, t + step) - (law.*f)(arc, t - step)) / (2 * step);
      };
      EXPECT_NEAR(law.EvalFirstDeriv(arc, t), difference(&QelLaw::Eval), tolerance);
      EXPECT_NEAR(law.EvalSecondDeriv(arc, t), difference(&QelLaw::EvalFirstDeriv), tolerance);
      EXPECT_NEAR(law.EvalThirdDeriv(arc, t), difference(&QelLaw::EvalSecondDeriv), tolerance);
    }
  }
}

TEST_P(EveryLaw, BatchesAndEquationsAgreeWithSingleValues) {
  // Equations are handed out only under a lock, and it must outlast their use below.
  const QelEquationLock lock(&law);
  QelMathFunctionX* whole;
  law.GetGlobalEquation(whole);
  for (int arc = 1; arc < law.GetNumberOfConstraints(); ++arc) {
    const double t = At(law, arc, 0.4), tolerance = 1e-13 * SizeOf(law);
    QelMathFunctionX* equation;
    law.GetEquation(arc, equation);
    // An arc's equation counts from the arc's start, whereas the one for the whole law takes the
    // law's own parameter.
    EXPECT_NEAR(equation->Eval(t - At(law, arc, 0)), law.Eval(t), tolerance);
    EXPECT_NEAR(whole->Eval(t), law.Eval(t), tolerance);
    double f = 0, d2 = 0, d3 = 0;
    // The bits 1, 2, 4 and 8 ask for the value and three derivatives. The first derivative is
    // asked for without a place to put it, which must be skipped, and the further bit 32 must not
    // disturb the rest.
    law.Eval(&t, 1, 1 | 2 | 4 | 8 | 32, &f, nullptr, &d2, &d3);
    EXPECT_EQ(f, law.Eval(t));
    EXPECT_EQ(d2, law.EvalSecondDeriv(t));
    EXPECT_EQ(d3, law.EvalThirdDeriv(t));
    double two[] = {t, t}, values[] = {0, 0};  // a single parameter goes its own way
    law.Eval(&t, 1, 7, &f, nullptr, &d2, nullptr);
    law.Eval(two, 2, 1, values, nullptr, nullptr, nullptr);
    // Exact equality is meant: both ways must do the same arithmetic, or results would depend on
    // how many parameters are passed at once.
    EXPECT_EQ(f, values[1]);
    EXPECT_EQ(d2, law.EvalSecondDeriv(t));
    // Evaluation of a single parameter must stay off the heap, with and without a given arc. Only
    // allocations count here, so d2 may serve as two outputs.
    EXPECT_EQ(CountAllocations([&] { law.Eval(arc, &t, 1, 15, &f, &d2, &d3, &d2); }), 0u);
    EXPECT_EQ(CountAllocations([&] { law.Eval(&t, 1, 7, &f, &d2, &d3, nullptr); }), 0u);
  }
}

TEST_P(EveryLaw, ExtremesAreThoseOfSamples) {
  double start, end, min, max;
  law.GetDomain(start, end);
  law.GetMinMax(min, max);
  double low = INFINITY, high = -INFINITY;
  constexpr int kSteps = 5000;
  for (int i = 0; i <= kSteps; ++i) {
    const double value = law.Eval(start + (end - start) * i / kSteps);
    low = std::min(low, value);
    high = std::max(high, value);
  }
  const double between = 1e-5 * SizeOf(law);  // samples miss the extreme itself
  // The true minimum can't lie above a sampled one except by rounding, but may lie a little below
  // it, between two samples. The maximum is checked the other way round.
  EXPECT_LE(min, low + 1e-12 * SizeOf(law));
  EXPECT_GE(min, low - between);
  EXPECT_GE(max, high - 1e-12 * SizeOf(law));
  EXPECT_LE(max, high + between);
}

TEST_P(EveryLaw, TakesTheValuesThatItIsSolvedFor) {
  double start, end;
  law.GetDomain(start, end);
  // A value that the law surely takes, so an answer of no solution would be wrong.
  const double value = law.Eval(start + 0.37 * (end - start));
  QelMathSetOfPointsND solutions(1);
  QelMathSetOfPointsND wide(3);
  // Solutions are single parameters, so a set of points with three coordinates is refused.
  EXPECT_EQ(ErrorCodeOf([&] { (void)!law.Solve(value, wide); }), 0x20008u);
  const QelMathDiagnostic answer = law.Solve(value, solutions);
  // A constant law takes its value everywhere and has no points to list, so an empty set must come
  // with the answer of infinitely many.
  EXPECT_EQ(answer, solutions.GetNumberOfPoints() > 0 ? QelMathSolved : QelMathInfinityOfSolutions);
  for (int i = 0; i < solutions.GetNumberOfPoints(); ++i)
    EXPECT_NEAR(law.Eval(*solutions.GetPoint(i)), value, 1e-9 * SizeOf(law));
  // Far outside the values of the laws in the table, and NaN equals nothing. Neither may be
  // mistaken for the constant case, where the set is empty too.
  EXPECT_EQ(law.Solve(1e6, solutions), QelMathNoSolution);
  EXPECT_EQ(law.Solve(NAN, solutions), QelMathNoSolution);
}

TEST_P(EveryLaw, ScalingAndDomainChangeValuesAndParametersAlone) {
  // The changes add up on one copy: first the values, then the domain, then the period. The
  // untouched law remains the measure.
  QelLaw& changed = *law.Duplicate(factory.get());
  changed.MultiplyScaling(-2.5);
  ExpectSameShape(law, changed, 1.0, -2.5);
  double start, end;
  law.GetDomain(start, end);
  changed.SetDomain(3, 3 + 4 * (end - start));
  ExpectSameShape(law, changed, 4.0, -2.5);
  changed.SetPeriodic(1);
  const double period = 4 * (end - start), t = 3 + 0.3 * period;
  // Whole periods in both directions, from a point well away from the seam, must lead back to the
  // same value.
  for (const int turns : {-2, 1, 5})
    EXPECT_NEAR(changed.Eval(t + turns * period), changed.Eval(t), 1e-11 * SizeOf(changed)) << turns;
}

// What moves can turn about the parameter that its law starts from, and leave others as they were.
TEST_P(EveryLaw, FollowsAReversedParameter) {
  constexpr double scale = -2, shift = 3;
  QelLaw* const shared = law.Duplicate(factory.get());
  QelTransfoManager manager(QelMathTransformation(QelMathI), factory.get(), QelMovedCopies);
  // The parameter t becomes -2t + 3. A law over 1 to 5 then runs from -7 to 1, with its start at
  // the upper end.
  const QelLaw& reversed = *QelLawKvo::Follow(shared, {1, scale, shift}, manager);
  const int arcs = law.GetNumberOfConstraints() - 1;
  for (int arc = 1; arc <= arcs; ++arc) {
    for (const double share : {0.0, 0.3, 1.0}) {
      const double t = At(law, arc, share), there = scale * t + shift, tolerance = 1e-11 * SizeOf(law);
      // The order of arcs turns round too: of four arcs, the first becomes the fourth, and a share
      // of 0.3 becomes 0.7.
      const int arcThere = arcs + 1 - arc;
      EXPECT_NEAR(At(reversed, arcThere, 1 - share), there, 1e-13);
      EXPECT_NEAR(law.Eval(arc, t), reversed.Eval(arcThere, there), tolerance);
      EXPECT_NEAR(law.EvalFirstDeriv(arc, t), scale * reversed.EvalFirstDeriv(arcThere, there),
                  10 * tolerance);
    }
  }
  // The same law and manager without a change of parameter must not return the reversed copy made
  // before. One law can be shared by users of which only some are reversed.
  const QelLaw& back = *QelLawKvo::Follow(shared, {}, manager);
  EXPECT_NE(&back, &reversed);
  ExpectSameShape(law, back, 1.0, 1.0);
}

TEST_P(EveryLaw, CopiesLiveOnWithoutTheSource) {
  const std::string dump = DumpOf(&law);
  const QelFactoryOwner second(QelCreateKvoContainer(0, 1.0));
  unsigned tag;
  {
    // The first container ends with this block and takes the source with it. The copy must own all
    // that it needs, since it is saved only afterwards.
    const QelFactoryOwner first(QelCreateKvoContainer(0, 1.0));
    QelLaw* const source = law.Duplicate(first.get());
    tag = source->Duplicate(second.get())->GetTag();
  }
  std::stringstream stream;
  ASSERT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(second.get(), stream, 999), 0);
  const QelFactoryOwner loaded(QelKvoDebug::Services()._QelLoadKvoContainer(stream, nullptr));
  const auto* const again = QelCast<QelLaw>(loaded->FindObjectFromTag(tag));
  ASSERT_NE(again, nullptr);
  ExpectSameShape(law, *again, 1.0, 1.0);
  // Text, shape and comparison should all agree after a duplicate, a save and a load. The scaled
  // copy below shows that the comparison can also tell laws apart.
  EXPECT_EQ(DumpOf(again), dump);
  EXPECT_EQ(Compare(static_cast<const QelLaw*>(&law), again, 1e-12), QelCompareSame);
  QelLaw& changed = *law.Duplicate(factory.get());
  changed.MultiplyScaling(1.5);
  EXPECT_EQ(Compare(static_cast<const QelLaw*>(&changed), again, 1e-12), QelCompareDifferent);
}

// Uneven spacing, one imposed slope and one imposed second derivative make the arcs differ from a
// plain interpolation through the points.
QelLaw* MakeSpline(QelGeoFactory& factory) {
  const double params[] = {-1, 0, 2, 5, 6}, values[] = {3, 4, -1, 2, 2.5};
  QelSplineLaw* const law = factory.CreateSplineLaw(5, params, values);
  law->SetSlope(1, -0.5);
  law->SetSecondDerivative(3, 0.25);
  return law;
}

// The functions are locals that end with this call, so the law evaluated later can't depend on
// them. The wave serves two arcs and starts afresh on each, since functions count from the arc's
// start.
QelLaw* MakeComposite(QelGeoFactory& factory) {
  const QelMathTrigonometricX wave(1, 2, 0.5, 1.7);
  const QelMathLinearX line(4, -1);
  const double params[] = {10, 12.5, 13, 15};
  const QelMathFunctionX* functions[] = {&wave, &line, &wave};
  return factory.CreateCompositeLaw(3, params, functions);
}

// The label becomes part of the test's name, so it must be unique and made of letters and digits.
INSTANTIATE_TEST_SUITE_P(
    Laws, EveryLaw,
    testing::Values(
        Case{"Constant", [](QelGeoFactory& f) -> QelLaw* { return f.CreateConstantLaw(-2, 7, 3.5); }},
        Case{"Linear", [](QelGeoFactory& f) -> QelLaw* { return f.CreateLinearLaw(1, 5, 4, -2); }},
        Case{"SType", [](QelGeoFactory& f) -> QelLaw* { return f.CreateSTypeLaw(0, 1, 2, 5, 4, 1); }},
        Case{"Spline", MakeSpline}, Case{"Composite", MakeComposite},
        Case{"Extrapolated",
             [](QelGeoFactory& f) -> QelLaw* {
               // The bounds -5 and 8 lie outside the spline's given values, which leaves room to
               // continue both ends. The spline stays in the same container beside the result.
               return f.CreateC2ExtrapolationCompositeLaw(MakeSpline(f), -5, 8, 0);
             }}),
    [](const testing::TestParamInfo<Case>& test) { return test.param.name; });

}  // namespace
