/*
 * Checks what laws have in common below their interface, mostly through splines and lines: finding
 * arcs, folding periodic parameters, locks and the equations that depend on them, refused changes,
 * and streaming by version. Expected values are small enough to follow by hand. Where a refusal
 * must leave nothing behind, the saved bytes of the whole container are compared before and after.
 * The last test runs in a child process, because it depends on environment switches and ends the
 * process.
 */
#include "library/LawKvo.m/Laws/QelLawKvo.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <sstream>
#include <string>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelLawKvoTest : public testing::Test {
 protected:
  QelSplineLaw* CreateSpline(std::vector<double> params, std::vector<double> values) {
    return factory->CreateSplineLaw(static_cast<int>(params.size()), params.data(), values.data());
  }
  // The cast isn't checked at run time, so only laws may be passed.
  static const QelLawKvo& ImplOf(const QelLaw* law) {
    return static_cast<const QelLawKvo&>(*law->GetImplKvo());
  }
  // Turns the container's state into a string that two moments can be compared by. The check is a
  // non-fatal one because a fatal one can't be used in a function that returns a value.
  std::string Save() const {
    std::ostringstream stream;
    EXPECT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(factory.get(), stream, 999), 0);
    return stream.str();
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelLawKvoTest, FindsArcsAndConstraints) {
  const QelSplineLaw* const law = CreateSpline({0, 1, 2}, {5, 6, 5});
  struct Case {
    double t;
    int arc, nearest;
  };
  // A parameter outside goes to the first or last arc, and a joint to the arc that starts there.
  // Halfway between two constraints the lower one is nearest: 0.5 gives 0 and 1.5 gives 1.
  for (const Case& c : {Case{-5, 1, 0}, {0.5, 1, 0}, {1, 2, 1}, {1.5, 2, 1}, {7, 2, 2}}) {
    EXPECT_EQ(law->GetArcIndex(c.t), c.arc) << c.t;
    EXPECT_EQ(law->GetNearestConstraintIndex(c.t), c.nearest) << c.t;
  }
  // Three constraints have indices 0 to 2 and their two arcs 1 to 2, so 3 and 0 are refused and
  // not clamped as parameters are.
  EXPECT_EQ(ErrorCodeOf([&] { law->GetConstraintParam(3); }), 0x20006u);
  EXPECT_EQ(ErrorCodeOf([&] { law->Eval(3, 1.0); }), 0x20006u);
  EXPECT_EQ(ErrorCodeOf([&] { law->Eval(0, 1.0); }), 0x20006u);
}

TEST_F(QelLawKvoTest, ArcLimitsKeepTheirToleranceFarFromZero) {
  const QelLawKvo& law = ImplOf(CreateSpline({20000, 20001, 20002}, {1, 2, 3}));
  struct Case {
    double t;
    int arc;
    double low, high;
  };
  // Here a joint belongs to the arc that ends there, unlike in the search above. Outside, the
  // answer is 0 or one past the last arc, with limits that reach 50000 beyond the end: 20000 -
  // 50000 = -30000 and 20002 + 50000 = 70002.
  for (const Case& c : {Case{20001, 1, 20000, 20001},
                        {20002, 2, 20001, 20002},
                        {20000 - 1e-12, 1, 20000, 20001},
                        {19999, 0, -30000, 20000},
                        {20003, 3, 20002, 70002}}) {
    double low, high;
    EXPECT_EQ(law.GetArcLimitsAt(c.t, low, high), c.arc) << c.t;
    EXPECT_EQ(low, c.low) << c.t;
    EXPECT_EQ(high, c.high) << c.t;
  }
}

TEST_F(QelLawKvoTest, PeriodicLawsAreFoldedInOneStep) {
  QelSplineLaw* const law = CreateSpline({0, 1, 2}, {1, 3, 2});
  const double inside = law->Eval(1.5);
  law->SetPeriodic(1);
  const QelEquationLock lock(law);
  QelMathFunctionX* whole;
  law->GetGlobalEquation(whole);
  // The period is 2, so -0.5 folds to 1.5.
  EXPECT_EQ(law->Eval(-0.5), inside);
  // Upper ends of a period keep the value 2 of the law's end and don't fall back to 1, the value
  // at its start.
  for (const double t : {2.0, 4.0}) EXPECT_DOUBLE_EQ(law->Eval(t), 2) << t;
  // Subtracting 2 from 1e300 changes nothing in a double, so folding by repeated steps would never
  // end. The global equation must fold exactly as the law does.
  for (const double t : {-0.5, 1.5, 2.0, 4.0, 1e300}) EXPECT_EQ(whole->Eval(t), law->Eval(t)) << t;
}

TEST_F(QelLawKvoTest, EquationsOutliveChangesAndEndWithTheLastLock) {
  QelSplineLaw* const law = CreateSpline({0, 1}, {0, 1});
  const QelLawKvo& object = ImplOf(law);
  QelMathFunctionX *before, *last;
  law->Lock();
  // Locks are counted, so the first unlock below doesn't yet release the equations.
  law->Lock();
  law->GetEquation(1, before);
  // The law grows from one arc to four while an equation of the first is in use. That equation
  // must stay the straight line from 0 to 1, though the arc itself bends once the points of the
  // square are added.
  for (const double t : {2.0, 3.0, 4.0}) law->AddConstraint(t, t * t);
  law->GetEquation(4, last);
  EXPECT_DOUBLE_EQ(last->Eval(0.5), law->Eval(3.5));
  EXPECT_EQ(before->Eval(0.5), 0.5);
  law->Unlock();
  law->Unlock();
  EXPECT_FALSE(object.IsLocked());

  // The handler is a plain function pointer and can't capture a local, hence the static list. It
  // is cleared in case the test runs more than once in a process.
  static std::vector<std::string> reports;
  reports.clear();
  QelSetReportHandler([](const QelReport& report, void*) { reports.emplace_back(report.text); }, nullptr);
  // Both misuses are reported and don't throw: one unlock beyond the count, and an equation asked
  // for without a lock, which also sets the pointer to null.
  law->Unlock();
  law->GetEquation(1, before);
  QelSetReportHandler(nullptr, nullptr);
  EXPECT_EQ(reports, (std::vector<std::string>{"TooMuch_Unlock", "GetEquation_NotLocked"}));
  EXPECT_EQ(before, nullptr);
  const QelEquationLock lock(law);  // the one too many isn't owed
  law->GetEquation(1, before);
  EXPECT_NE(before, nullptr);
}

TEST_F(QelLawKvoTest, RefusedChangesLeaveTheLaw) {
  // Goes from 1 at 0 to 5 at 2, so its middle is 3. That value at the end shows that none of the
  // refused calls had changed the law.
  QelLinearLaw* const law = factory->CreateLinearLaw(0, 1, 2, 5);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetDomain(3, 3); }), 0x20007u);
  // Ends closer than the tolerance count as equal at the normal scale, just as the exact 3 and 3
  // do. Infinite and NaN arguments have a code of their own.
  EXPECT_EQ(ErrorCodeOf([&] { law->SetDomain(0, 1e-12); }), 0x20007u);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetDomain(0, INFINITY); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { law->MultiplyScaling(NAN); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { law->Set(1, 0, 1, 5); }), 0x20007u);
  EXPECT_EQ(ErrorCodeOf([&] { law->SetScaleOption(1, 1 << 30, 0); }), 0x20009u);
  EXPECT_EQ(law->Eval(1), 3);
}

TEST_F(QelLawKvoTest, ARefusedLawLeavesNoTrace) {
  factory->CreateLinearLaw(0, 0, 1, 5);
  // Compares all that is saved, which would reveal more than a count of objects could, such as a
  // leftover that shifts later data.
  const std::string before = Save();
  const double close[] = {0, 1e-12}, values[] = {1, 2};
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateLinearLaw(1, 0, 1, 5); }), 0x20007u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateSplineLaw(2, close, values); }), 0x20007u);
  EXPECT_EQ(Save(), before);
  // At another scale only the order counts.
  const QelFactoryOwner large(QelCreateKvoContainer(QelScaleLarge, 1.0));
  EXPECT_NE(large->CreateSplineLaw(2, close, values), nullptr);
}

// Constraints that a small model tells apart can be one point to a larger one.
TEST_F(QelLawKvoTest, CopiesAtAnyScaleCanBeEvaluated) {
  const QelFactoryOwner small(QelCreateKvoContainer(QelScaleSmall, 1.0));
  const QelFactoryOwner large(QelCreateKvoContainer(QelScaleLarge, 1.0));
  const double close[] = {0, 1e-11, 1}, values[] = {1, 2, 3};
  // Valid here because the small scale tells 0 and 1e-11 apart. The copy must be taken over with
  // all three constraints and not be refused or divide by a vanishing length.
  QelLaw* const law = small->CreateSplineLaw(3, close, values);
  law->SetScaleOption(1, 1, 0);
  QelCloneManager copier(large.get(), QelDuplicate);
  EXPECT_EQ(static_cast<QelLaw*>(copier.ReadImage(law))->Eval(1), 3);
}

TEST_F(QelLawKvoTest, ScaleOptionsAreKeptFromVersion1130On) {
  QelLinearLaw* const law = factory->CreateLinearLaw(0, 0, 1, 5);
  // Starting from 7 shows that the defaults 1, 1 and 0 are really written, even though the result
  // 0 says that no options were set.
  int x = 7, f = 7, review = 7;
  EXPECT_EQ(law->GetScaleOption(x, f, review), 0);
  EXPECT_EQ((std::vector<int>{x, f, review}), (std::vector<int>{1, 1, 0}));
  law->SetScaleOption(2, 1, 0);
  for (const int version : {1129, 1130}) {
    QelKvoStream out;
    // The writer and the reader must be given the same version before they are used, since it
    // decides whether the options are in the stream.
    out.GetImpl()->SetVersion(version);
    ImplOf(law).Stream(out);
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    QelKvoStream in(bytes.data(), bytes.size());
    in.GetImpl()->SetVersion(version);
    // Has other values at first, so the 5 at the end proves that the line was read. Under 1129 its
    // options stay at the defaults.
    QelLaw* const other = factory->CreateLinearLaw(0, 0, 1, 1);
    QelListPtrQelIKvoObject links;
    other->GetImplKvo()->UnStream(links, in);
    EXPECT_EQ(other->GetScaleOption(x, f, review), version == 1130 ? 1 : 0);
    EXPECT_EQ((std::vector<int>{x, f, review}), (std::vector<int>{version == 1130 ? 2 : 1, 1, 0}));
    EXPECT_EQ(other->Eval(1), 5);
  }
}

// In a process of its own, since switches are read once.
TEST(QelLawKvoDeathTest, TheCertificationOfScaleOptionsEndsTheProcess) {
  // This style starts the program anew for the child, so the switches set below are in place
  // before it first reads them.
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  setenv("QelKvoDebugAvailable", "1", 1);
  setenv("KvoLawForceScaleCheck", "4", 1);
  const auto evaluate = [](bool isReviewed) {
    const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
    QelLaw* const law = factory->CreateLinearLaw(0, 0, 1, 5);
    if (isReviewed) law->SetScaleOption(1, 1, 2);
    law->Eval(0.5);
    // Reached only if the evaluation lets the process live. A child that returned from here would
    // count as not having ended, and the code 0 tells this way out from the 78.
    std::_Exit(0);
  };
  // With default options the first evaluation ends the process with 78, while a third option of 2
  // lets it pass.
  EXPECT_EXIT(evaluate(false), testing::ExitedWithCode(78), "");
  EXPECT_EXIT(evaluate(true), testing::ExitedWithCode(0), "");
  // The parent's environment is restored, so that later tests and their children don't inherit the
  // check.
  unsetenv("QelKvoDebugAvailable");
  unsetenv("KvoLawForceScaleCheck");
}

}  // namespace
