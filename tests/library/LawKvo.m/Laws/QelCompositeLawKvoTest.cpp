/*
 * Checks laws that are pieced together from one function for an arc, with n + 1 parameters
 * bounding n arcs. The fixture's helpers create such a law, replace a stretch of it and read its
 * parameters back, and the tests then compare values, derivatives and continuity with numbers
 * worked out by hand. The later tests have a law continued beyond its ends within given bounds.
 * Refused calls are checked by their error code, and then for what they leave behind: the law as
 * it was, no lock and no new object in the container.
 */
#include "platform/interfaces/QelCompositeLaw.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <sstream>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelTestSupport.h"

namespace {

using Functions = std::vector<const QelMathFunctionX*>;

// The laws of a test live in one fresh container, so the object counts checked after refusals
// start from nothing.
class QelCompositeLawKvoTest : public testing::Test {
 protected:
  // Takes one parameter more than functions, since only the functions are counted and the
  // parameters travel as a bare pointer. The vectors end with the call, so a law can't lean on
  // their storage afterwards.
  QelCompositeLaw* Create(std::vector<double> params, Functions functions) {
    return factory->CreateCompositeLaw(static_cast<int>(functions.size()), params.data(), functions.data());
  }
  static void Replace(QelCompositeLaw* law, std::vector<double> params, Functions functions) {
    law->Set(static_cast<int>(functions.size()), params.data(), functions.data());
  }
  static std::vector<double> ParamsOf(const QelLaw* law) {
    std::vector<double> params;
    for (int i = 0; i < law->GetNumberOfConstraints(); ++i) params.push_back(law->GetConstraintParam(i));
    return params;
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  // Offset, then slope, of the distance from the arc's start and not of the law's parameter. On an
  // arc from 1, fromTwo gives 2 at t = 1 and 2 + 2.5 = 4.5 at t = 3.5.
  const QelMathLinearX identity{0, 1}, fromOne{1, 1}, fromTwo{2, 1}, steep{1, 2};
};

// Without a side, a joint belongs to the arc that starts there: at t = 1 the first arc ends at 1
// and the second starts at 2, so Eval gives 2. Beyond the domain the first or last arc simply goes
// on, until the law is made periodic.
TEST_F(QelCompositeLawKvoTest, TheSideChoosesTheArc) {
  QelCompositeLaw* const law = Create({0, 1, 3}, {&identity, &fromTwo});
  EXPECT_EQ(law->Eval(1), 2);
  EXPECT_EQ(law->Eval(1.0, QelLawSideBefore), 1);
  EXPECT_EQ(law->Eval(1, QelLawSideAfter), 2);  // a parameter, not an arc
  EXPECT_EQ(law->Eval(0.0, QelLawSideBefore), 0);
  EXPECT_EQ(law->Eval(3.5, QelLawSideAfter), 4.5);
  EXPECT_EQ(law->EvalFirstDeriv(-1.0, QelLawSideBefore), 1);
  law->SetPeriodic(1);
  // The period is 3, so 3.5 folds back to 0.5 on the first arc.
  EXPECT_EQ(law->Eval(3.5, QelLawSideBefore), 0.5);
  // The unscaled values run from 0 to 2 + 2 = 4. A negative factor swaps the extremes, so the
  // greatest value becomes the least: 4 * -2 = -8.
  law->MultiplyScaling(-2);
  double min, max;
  law->GetMinMax(min, max);
  EXPECT_EQ(min, -8);
  EXPECT_EQ(max, 0);
}

TEST_F(QelCompositeLawKvoTest, ContinuityIsTheHighestDerivativeThatAgrees) {
  const QelMathTrigonometricX sine(0, 1, 0, 1);
  // Coefficients of the sine about 1, where the first arc ends, each being a derivative over a
  // factorial. Cut after the square, the polynomial has no third derivative where the sine has
  // -cos(1), so continuity stops at 2; with the cube it reaches 3.
  const double s = std::sin(1), c = std::cos(1), taylor[] = {s, c, -s / 2, -c / 6};
  const QelMathPolynomX second(2, taylor), third(3, taylor);
  struct Case {
    Functions functions;
    int continuity;
  };
  // The answers run from -1 for a jump in the value, over 0 for a kink, to 3 when the third
  // derivatives agree too.
  for (const Case& k : {Case{{&identity, &fromOne}, 3},
                        {{&identity, &fromTwo}, -1},
                        {{&identity, &steep}, 0},
                        {{&sine, &second}, 2},
                        {{&sine, &third}, 3}}) {
    const QelCompositeLaw* const law = Create({0, 1, 3}, k.functions);
    EXPECT_EQ(law->GetContinuityAtConstraint(1), k.continuity);
    EXPECT_EQ(law->GetContinuity(), k.continuity);
    // An end has no second arc to disagree with, so it counts as 10. A law of one arc gives the
    // same for the whole, while a point inside an arc gives 3 even if the law jumps elsewhere.
    EXPECT_EQ(law->GetContinuityAtConstraint(0), 10);
  }
  EXPECT_EQ(Create({0, 1, 3}, {&identity, &fromTwo})->GetContinuity(1.5), 3);
  EXPECT_EQ(Create({0, 1}, {&identity})->GetContinuity(), 10);
}

// The law is 1 / (1 + x). Two hundred changes of domain cancel out in pairs, so the law read back
// from the saved stream must again give 1 / 1.5 = 2/3 in the middle. The functions must still be
// writable and readable after so many changes of parameter.
TEST_F(QelCompositeLawKvoTest, ManyChangesOfTheDomainLeaveAReadableLaw) {
  const double one = 1;
  const QelMathPolynomX numerator(0, &one);
  const QelMathFractionX fraction(&numerator, &fromOne, QelGetDefaultTolerance());
  QelCompositeLaw* const law = Create({0, 1}, {&fraction});
  for (int i = 0; i < 100; ++i) {
    law->SetDomain(0, 2);
    law->SetDomain(0, 1);
  }
  std::stringstream stream;
  ASSERT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(factory.get(), stream, 999), 0);
  const QelFactoryOwner loaded(QelKvoDebug::Services()._QelLoadKvoContainer(stream, nullptr));
  // The tag survives saving, so it finds the law again in the loaded container, where pointers of
  // the first one mean nothing.
  const auto* const again = QelCast<QelLaw>(loaded->FindObjectFromTag(law->GetTag()));
  ASSERT_NE(again, nullptr);
  EXPECT_DOUBLE_EQ(again->Eval(0.5), 2.0 / 3.0);
}

// A replacement must begin and end at existing constraints, or reach beyond the domain while still
// touching or covering an end. The law here is t itself over both arcs, so a changed value shows
// which stretch was taken.
TEST_F(QelCompositeLawKvoTest, AStretchIsReplaced) {
  struct Case {
    std::vector<double> params;
    Functions functions;
    std::vector<double> newParams;
    double t, value;
  };
  const QelMathLinearX seven(7, 0);
  for (const Case& c : {Case{{1, 3}, {&seven}, {0, 1, 3}, 2, 7},
                        {{3, 4}, {&seven}, {0, 1, 3, 4}, 3.5, 7},
                        {{-2, -1, 1}, {&seven, &steep}, {-2, -1, 1, 3}, 0, 3},
                        {{-1, 0}, {&seven}, {-1, 0, 1, 3}, 0.5, 0.5}}) {
    QelCompositeLaw* const law = Create({0, 1, 3}, {&identity, &fromOne});
    Replace(law, c.params, c.functions);
    EXPECT_EQ(ParamsOf(law), c.newParams);
    EXPECT_EQ(law->Eval(c.t), c.value);
  }
  QelCompositeLaw* const law = Create({0, 1, 3}, {&identity, &fromOne});
  // The first two cut through an arc, at 0.5 and at 2. The third leaves a gap between 3 and 4, the
  // fourth has no length, the fifth has no function and the last has a missing one.
  EXPECT_EQ(ErrorCodeOf([&] { Replace(law, {0.5, 1}, {&seven}); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { Replace(law, {0, 2}, {&seven}); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { Replace(law, {4, 5}, {&seven}); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { Replace(law, {1, 1}, {&seven}); }), 0x20007u);
  EXPECT_EQ(ErrorCodeOf([&] { Replace(law, {1}, {}); }), 0x20005u);
  EXPECT_EQ(ErrorCodeOf([&] { Replace(law, {1, 3}, {nullptr}); }), 0x20001u);
  // One law goes through all six refusals, so a change made before its check would show here.
  EXPECT_EQ(law->Eval(2), 2);
}

TEST_F(QelCompositeLawKvoTest, EquationsFollowAReplacementUnderALock) {
  QelCompositeLaw* const law = Create({0, 1, 3}, {&identity, &fromOne});
  // Equations can be asked for only while the law is locked, and they last as long as the lock
  // does. That is why the old one may still be used after the replacement.
  const QelEquationLock lock(law);
  QelMathFunctionX *old, *equation;
  law->GetEquation(2, old);
  Replace(law, {3, 4, 5, 6}, {&steep, &identity, &fromTwo});
  // Three arcs are added after the two old ones. Equations must be those of the new arcs and take
  // the distance from the arc's start, hence the same 0.25 on both sides.
  for (int arc = 1; arc <= 5; ++arc) {
    law->GetEquation(arc, equation);
    EXPECT_EQ(equation->Eval(0.25), law->Eval(law->GetConstraintParam(arc - 1) + 0.25)) << arc;
  }
  // The equation fetched earlier still describes the arc as it was then: 1 + 0.25.
  EXPECT_EQ(old->Eval(0.25), 1.25);
}

// A missing pointer gives 0x20001 and too small a count 0x20005, which holds for a spline of one
// point too. The empty container at the end shows that no half-made object was left in it.
TEST_F(QelCompositeLawKvoTest, NothingComesOfMissingFunctionsAndLaws) {
  const double params[] = {0, 1};
  const QelMathFunctionX* missing = nullptr;
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateCompositeLaw(1, params, &missing); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateC2ExtrapolationCompositeLaw(nullptr, 0, 1, 0); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateSplineLaw(1, params, params); }), 0x20005u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateCompositeLaw(0, params, &missing); }), 0x20005u);
  EXPECT_EQ(QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount(), 0u);
}

// --- Extrapolation

TEST_F(QelCompositeLawKvoTest, ExtrapolationEndsFlatWithinTheBounds) {
  QelSTypeLaw* const curve = factory->CreateSTypeLaw(1000, 10, 1, 2000, 12, 1);
  curve->SetScaleOption(2, 1, 3);
  const QelLaw* law = factory->CreateC2ExtrapolationCompositeLaw(curve, 10, 12, QelLawExtrapolateBoth);
  // Each end gets two added arcs of equal length, here about 645.5. The curve is symmetric about t
  // = 1500 and value 11, so the parameters mirror each other, as do the values 10.5 and 11.5
  // checked below.
  const std::vector<double> expected{-290.99445, 354.50278, 1000, 2000, 2645.49722, 3290.99445};
  const std::vector<double> params = ParamsOf(law);
  ASSERT_EQ(params.size(), expected.size());
  for (std::size_t i = 0; i < params.size(); ++i) EXPECT_NEAR(params[i], expected[i], 1e-5);
  EXPECT_NEAR(law->Eval(0), 10.5, 1e-12);
  EXPECT_NEAR(law->Eval(3000), 11.5, 1e-12);
  int x, f, review;
  // The scale options come from the source law, so a continued law keeps what was set on the
  // original.
  EXPECT_EQ(law->GetScaleOption(x, f, review), 1);
  EXPECT_EQ((std::vector<int>{x, f, review}), (std::vector<int>{2, 1, 3}));

  QelLinearLaw* const line = factory->CreateLinearLaw(0, 0, 1, 1);
  law = factory->CreateC2ExtrapolationCompositeLaw(line, -10, 10, QelLawExtrapolateEnd);
  EXPECT_EQ(ParamsOf(law), (std::vector<double>{0, 1, 8.5, 16}));
  // A blend of fifth degree from value 1 and slope 1 to a flat 5.5, over a length of 7.5, has (1 +
  // 5.5) / 2 + 7.5 * 5 / 32 = 4.421875 in its middle. The level 5.5 lies halfway between the end
  // value 1 and the bound 10.
  EXPECT_NEAR(law->Eval(4.75), 4.421875, 1e-12);
  EXPECT_NEAR(law->Eval(12), 5.5, 1e-12);

  law = factory->CreateC2ExtrapolationCompositeLaw(factory->CreateConstantLaw(0, 1, 3), 0, 5, 0);
  // With no slope or curvature to derive a length from, the added arcs are as long as the law
  // itself. Mode 0 continues both ends.
  EXPECT_EQ(ParamsOf(law), (std::vector<double>{-2, -1, 0, 1, 2, 3}));
  EXPECT_EQ(law->Eval(-1.5), 3);

  // A periodic law has no ends to continue, so it comes back with its own domain and still
  // periodic, and even the mode 5 isn't refused.
  line->SetPeriodic(1);
  law = factory->CreateC2ExtrapolationCompositeLaw(line, -10, 10, 5);
  EXPECT_EQ(ParamsOf(law), (std::vector<double>{0, 1}));
  EXPECT_TRUE(law->IsPeriodic());
}

// Neither the rounding of parameters far from zero nor that of great derivatives parts the arcs.
TEST_F(QelCompositeLawKvoTest, ExtrapolationsAreSmoothAtEveryScaleAndPlace) {
  for (const int category : {QelScaleNormal, QelScaleLarge, QelScaleSmall}) {
    const QelFactoryOwner model(QelCreateKvoContainer(category, 1.0));
    const double s = model->GetToleranceObject().GetScale();
    // Parameters, values and bounds are all multiplied by the scale, so the shape is the same in
    // each model and only the rounding differs. A start such as -20.3 has no exact double, and 1e5
    // leaves few digits for arcs of 0.3 and 0.8.
    for (const double start : {0.0, -20.3, 1e5}) {
      const double params[] = {start * s, (start + 0.3) * s, (start + 1.1) * s},
                   values[] = {s, -2 * s, 3 * s};
      const QelLaw* const law = model->CreateSplineLaw(3, params, values);
      EXPECT_GE(model->CreateC2ExtrapolationCompositeLaw(law, -9 * s, 9 * s, 0)->GetContinuity(), 2)
          << "scale " << s << ", from " << start;
    }
  }
}

TEST_F(QelCompositeLawKvoTest, ImpossibleExtrapolationsAreRefused) {
  QelLinearLaw* const line = factory->CreateLinearLaw(0, 0, 1, 1);
  struct Case {
    double min, max;
    std::uint32_t code;
  };
  // The line reaches 1 with slope 1. A bound of 1 leaves no room to level off, a bound of 0.5
  // already excludes the end value, and equal bounds leave no range at all.
  for (const Case& c : {Case{0, 1, 0x20002}, {0, 0.5, 0x20009}, {1, 1, 0x20007}}) {
    EXPECT_EQ(ErrorCodeOf([&] { factory->CreateC2ExtrapolationCompositeLaw(line, c.min, c.max, 2); }),
              c.code);
    // A refusal must also give back whatever lock was taken on the source.
    EXPECT_FALSE(line->GetImplKvo()->IsLocked());
  }
  EXPECT_EQ(QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount(), 1u);
}

TEST_F(QelCompositeLawKvoTest, RandomEndsAreContinuedSmoothlyWithinTheBounds) {
  std::mt19937 random(3);
  std::uniform_real_distribution<double> unit(-1, 1);
  int made = 0;
  for (int i = 0; i < 500; ++i) {
    // Derivatives of all sizes, bounds near and far.
    const auto any = [&] { return unit(random) * std::pow(10, 3 * unit(random)); };
    const double data[] = {any(), any(), 0.5 * any()};
    const QelMathPolynomX end(2, data);
    const double min = data[0] - std::abs(any()), max = data[0] + std::abs(any());
    const QelLaw* const source = Create({-1e-3, 0}, {&end});
    // The function's data are those at the arc's start: continue the law there, and its mirror image behind.
    const double mirrored[] = {data[0], -data[1], data[2]};
    const QelMathPolynomX mirror(2, mirrored, 1e-3);
    const QelLaw* const mirrorSource = Create({0, 1e-3}, {&mirror});
    for (const bool isBehind : {false, true}) {
      SCOPED_TRACE(testing::Message() << "case " << i << ", behind: " << isBehind);
      const QelLaw* law = nullptr;
      const std::uint32_t code = ErrorCodeOf([&] {
        law = factory->CreateC2ExtrapolationCompositeLaw(isBehind ? mirrorSource : source, min, max,
                                                         isBehind ? 2 : 1);
      });
      // Some random ends can't be levelled off within the bounds, which is the one refusal
      // allowed. The law then stays null and the case is skipped.
      EXPECT_TRUE(code == 0 || code == 0x20002) << code;
      if (!law) continue;
      ++made;
      // Mode 1 puts two arcs in front, so the old start becomes constraint 2; mode 2 puts them
      // behind, so the old end stays constraint 1.
      const int joint = isBehind ? 1 : 2;
      const double t = law->GetConstraintParam(joint), size = 1 + std::abs(max) + std::abs(min);
      double before[3], after[3];
      // Arc n ends at constraint n and arc n + 1 starts there, so naming the arc gives both
      // one-sided results at the same t. The mask 7 asks for the value and two derivatives.
      law->Eval(joint, &t, 1, 7, before, before + 1, before + 2, nullptr);
      law->Eval(joint + 1, &t, 1, 7, after, after + 1, after + 2, nullptr);
      const double start = law->GetConstraintParam(isBehind ? 1 : 0),
                   finish = law->GetConstraintParam(isBehind ? 3 : 2), length = 0.5 * (finish - start);
      // Rounding of the values weighs more in the derivatives of a short arc.
      double rounding = 1e-14 * size;
      // Each derivative divides by the length once more: with arcs of 0.1, an allowance of 1e-14
      // for the value becomes 1e-12 for the second derivative.
      for (int k = 0; k < 3; ++k, rounding /= length)
        EXPECT_NEAR(before[k], after[k], 1e-9 * std::abs(before[k]) + rounding);
      // Samples both added arcs. Touching the right values at the joints isn't enough, since a
      // blend could swing past a bound in between.
      for (int k = 0; k <= 128; ++k) {
        const double value = law->Eval(start + (finish - start) * k / 128);
        EXPECT_GE(value, min - 1e-9 * size);
        EXPECT_LE(value, max + 1e-9 * size);
      }
    }
  }
  // Of 1000 attempts at most 99 may be refused, or the checks above would pass by being skipped.
  EXPECT_GT(made, 900);
}

}  // namespace
