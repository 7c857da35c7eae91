/*
 * Tests the collecting of check findings, the reporting of changes to frozen objects and the
 * running of registered cleaner rules. A check walks from an object through its links, and the
 * collector remembers whom it has visited. Selected rules, the error output and the rule registry
 * outlive a single call, so the tests restore or empty them before they end.
 */
#include "platform/objects/QelTwx_CHECKUP.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelTestObject.h"
#include "platform/objects/QelTwx_FREEZE.h"

namespace {

// Has one fault, one gap that is accepted, and checks what it depends on.
class FaultyKvo final : public QelTestObjectKvo {
 public:
  using QelTestObjectKvo::QelTestObjectKvo;
  // The pass is entered before anything is reported or followed. An object reached again with the
  // same collector returns at once, which prevents double findings and would also end a cycle of
  // links.
  void CheckUp(QelTwx_CHECKUP* report) override {
    if (!EnterCheckPass(report)) return;
    if (isHopeless) throw std::runtime_error("hopeless");
    report->Offense(QelKvoInconsistent, this, "Radius", "negative", {}, {7}, {"outer"}, 612);
    report->KeepItAsBribe(QelKvoGap, this, "Gap", "0.0005");
    report->Warning(this, "Limits", "long");
    report->Respect(this, "Centre");
    for (const Link& link : links) link.target->Check(report);
  }
  bool isHopeless = false;
};

}  // namespace

TEST(QelTwx_CHECKUPTest, CollectsEachObjectOnce) {
  // These objects have no container, so the test releases them itself at the end.
  FaultyKvo *const shared = new FaultyKvo, *const object = new FaultyKvo;
  object->LinkTo(shared->GetInterface());
  // The second link to the same object is deliberate: the shared object must still be counted
  // once.
  object->LinkTo(shared->GetInterface());
  QelTwx_CHECKUP report, detailed(true, true);
  // One offense for each of the two objects. The accepted gap, the warning and the respected item
  // don't count.
  EXPECT_EQ(object->Check(&report), 2);
  EXPECT_EQ(report.GetFindings().size(), 4u);
  // Both objects are already known to this collector, so the call finds nothing new and returns 0,
  // not the earlier total.
  EXPECT_EQ(object->Check(&report), 0);
  EXPECT_EQ(object->Check(&detailed), 2);  // every collector starts anew
  // Each object makes four entries, and the detailed collector keeps all eight, whereas the plain
  // one kept four.
  EXPECT_EQ(detailed.GetFindings().size(), 8u);
  EXPECT_EQ(detailed.GetFindings()[0].rule, 612);
  report.PotDeVin(QelKvoDegenerate, object, "Arc", nullptr);
  EXPECT_EQ(report.GetNbOffenses(), 3);

  QelKvoOutput errors(3);
  // The output is a local object, so the previous one must be put back before this one goes out of
  // scope.
  QelKvoOutput* const previous = QelKvoOutput::Redirect(2, &errors);
  EXPECT_EQ(object->Completed(0, "after a move"), 2);
  EXPECT_NE(errors.GetText().find("after a move"), std::string::npos);
  EXPECT_NE(errors.GetText().find("Radius: negative 7 outer"), std::string::npos);
  object->isHopeless = true;
  // The exception from CheckUp doesn't reach the caller but counts as one fault.
  EXPECT_EQ(object->Completed(), 1);
  QelKvoOutput::Redirect(2, previous);
  object->Release();
  shared->Release();
}

TEST(QelTwx_CHECKUPTest, CallsNoFaultyObjectSoundWhenMemoryRunsOut) {
  FaultyKvo* const object = new FaultyKvo;
  QelKvoOutput errors(3);
  QelKvoOutput* const previous = QelKvoOutput::Redirect(2, &errors);
  bool hasFailed = true;
  // Makes a different allocation fail in each round and stops after the first round in which none
  // failed. The answer must be 1 throughout, whether the check finds the offense or breaks off for
  // lack of memory.
  for (int n = 0; hasFailed; ++n) {
    const QelFailingAllocations failing(n);
    EXPECT_EQ(object->Completed(), 1) << "allocation " << n;
    hasFailed = QelFailingAllocations::HasFailed();
  }
  QelKvoOutput::Redirect(2, previous);
  object->Release();
}

TEST(QelTwx_CHECKUPTest, ReportsChangesOfFrozenObjects) {
  QelTestFactory factory;
  QelTestObjectKvo* const object = factory.Create();
  QelTwx_FREEZE::Error(object, "SetRadius", 0, 1, "", 0);
  EXPECT_EQ(factory.reports, 1);
  EXPECT_TRUE(factory.lastReport.kind == QelReportKind::Freeze && factory.lastReport.object == object &&
              factory.lastReport.number == 1);
}

TEST(QelKvoCleanerTest, RunsTheSelectedRulesOnce) {
  QelTestFactory factory;
  // Created before any rule is registered, because rule 611 would make the creation throw.
  QelIKvoObject* const object = factory.Create()->GetInterface();
  EXPECT_FALSE(QelKvoCleanerIsActive(0));
  // The result shows whether the parameter arrived: its size, here 3, or 1 without one.
  const auto findSize = [](QelIKvoObject*, QelTwx_CHECKUP*, const QelGeoClnCheckParameter* parameter) {
    return parameter ? static_cast<int>(parameter->size) : 1;
  };
  QelKvoCleanerRegisterRule(610, findSize);
  QelKvoCleanerRegisterRule(
      611, [](QelIKvoObject* checked, QelTwx_CHECKUP* report, const QelGeoClnCheckParameter*) -> int {
        QelKvoCheckBehavior::SetKvoCleanerRuleStatusKO(checked, 611, true);
        // The status is set before this throw, so a rule that breaks off still leaves its mark on
        // the object.
        if (!report) throw std::runtime_error("needs a collector");
        return 10;
      });
  EXPECT_TRUE(QelKvoCleanerIsActive(0));

  QelTwx_CHECKUP report;
  const QelGeoClnCheckParameter parameter{610, 3, nullptr};
  const auto select = [&] {
    QelTwx_CHECKUP::KvoCleanerCheckSelectRuleBegin(610, &parameter);
    QelTwx_CHECKUP::KvoCleanerCheckSelectRuleAdd(611, nullptr);
    QelTwx_CHECKUP::KvoCleanerCheckSelectRuleAdd(612, nullptr);  // nobody knows it
  };
  select();
  // Rule 610 gives 3 and rule 611 gives 10. The unregistered 612 adds nothing and causes no error.
  EXPECT_EQ(QelTwx_CHECKUP::KvoCleanerSpecificCheck(object, &report), 13);
  // A check uses up the selection, so a second one has no rules to run.
  EXPECT_EQ(QelTwx_CHECKUP::KvoCleanerSpecificCheck(object, &report), 0);
  select();
  EXPECT_THROW(QelTwx_CHECKUP::KvoCleanerSpecificCheck(object, nullptr), std::runtime_error);
  // The selection is gone even though the check before ended with an exception.
  EXPECT_EQ(QelTwx_CHECKUP::KvoCleanerSpecificCheck(object, &report), 0);
  EXPECT_TRUE(QelKvoCheckBehavior::IsKvoCleanerRuleStatusKO(object, 611));
  EXPECT_FALSE(QelKvoCheckBehavior::IsKvoCleanerRuleStatusKO(object, 610));

  // A new object that fails its rule badly never enters the factory.
  const int alive = QelTestObjectKvo::alive;
  // Creation runs the object's own rule, 611, without a collector, and the rule's exception
  // reaches the caller.
  EXPECT_THROW(factory.protectedFactory.Create<QelTestObjectKvo>([](QelTestObjectKvo&) {}),
               std::runtime_error);
  EXPECT_EQ(QelTestObjectKvo::alive, alive);

  // Registering null removes a rule. The registry isn't tied to this factory, so rules left in it
  // would also apply to objects that later tests create.
  QelKvoCleanerRegisterRule(610, nullptr);
  QelKvoCleanerRegisterRule(611, nullptr);
  EXPECT_FALSE(QelKvoCleanerIsActive(0));
}
