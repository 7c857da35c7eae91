/*
 * Runs registered check functions on objects and remembers which object failed which rule. A check
 * has two steps on one thread: the selecting functions fill a thread-local list, then
 * KvoCleanerSpecificCheck empties it, runs the function found for each number and adds up the
 * findings. QelKvoCleanerRun does both for a single rule. The rule table and the failures are
 * shared by the threads under one mutex, and isActive mirrors whether the table has entries, so
 * that it can be asked without the lock.
 */
#include "platform/objects/QelKvoCleaner.h"

#include <map>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTwx_CHECKUP.h"

std::atomic<bool> QelKvoCleanerDetail::isActive{false};

namespace {

// The rules that are known, and the objects that failed one, by serial number. Never destroyed: a factory can
// be closed after the end of main.
struct Cleaner {
  std::mutex mutex;
  std::map<int, QelKvoCleanerRule> rules;
  std::set<std::pair<unsigned long long, int>> failures;
};

Cleaner& TheCleaner() {
  static Cleaner& cleaner = *new Cleaner;
  return cleaner;
}

// The lock ends before the function is called, so a rule can register rules or set a failure
// status without blocking itself on this mutex.
QelKvoCleanerRule FindRule(int rule) {
  Cleaner& cleaner = TheCleaner();
  const std::lock_guard lock(cleaner.mutex);
  const auto found = cleaner.rules.find(rule);
  return found == cleaner.rules.end() ? nullptr : found->second;
}

struct SelectedRule {
  int rule;
  // Not copied: it must stay valid until KvoCleanerSpecificCheck has run.
  const QelGeoClnCheckParameter* parameter;
};
// What the thread's next specific check runs.
thread_local std::vector<SelectedRule> selection;

}  // namespace

void QelKvoCleanerRegisterRule(int rule, QelKvoCleanerRule function) {
  Cleaner& cleaner = TheCleaner();
  const std::lock_guard lock(cleaner.mutex);
  if (function) {
    cleaner.rules[rule] = function;
  } else {
    cleaner.rules.erase(rule);
  }
  // Set under the lock, so that the flag can't fall behind a registration on another thread.
  QelKvoCleanerDetail::isActive = !cleaner.rules.empty();
}

int QelKvoCleanerRun(QelIKvoObject* object, int rule) {
  if (!object || rule == 0 || !QelKvoCleanerIsActive(0)) return 0;
  const QelGeoClnCheckParameter parameter{.rule = rule};
  QelTwx_CHECKUP::KvoCleanerCheckSelectRuleBegin(rule, &parameter);
  return QelTwx_CHECKUP::KvoCleanerSpecificCheck(object, nullptr);
}

void QelTwx_CHECKUP::KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter) {
  selection.clear();
  KvoCleanerCheckSelectRuleAdd(rule, parameter);
}

void QelTwx_CHECKUP::KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter) {
  selection.push_back({rule, parameter});
}

int QelTwx_CHECKUP::KvoCleanerSpecificCheck(QelIKvoObject* object, QelTwx_CHECKUP* report) {
  // The selection ends here, whatever happens: a rule can throw, or start a selection of its own.
  const std::vector<SelectedRule> selected = std::exchange(selection, {});
  if (!object) return 0;
  int findings = 0;
  for (const SelectedRule& entry : selected) {
    // A number without a registered function is passed over and adds nothing.
    if (const QelKvoCleanerRule function = FindRule(entry.rule)) {
      findings += function(object, report, entry.parameter);
    }
  }
  return findings;
}

void QelKvoCheckBehavior::SetKvoCleanerRuleStatusKO(const QelIKvoObject* object, int rule, bool failed) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return QelKvonull();
  const std::pair entry(implementation->GetSerial(), rule);
  Cleaner& cleaner = TheCleaner();
  const std::lock_guard lock(cleaner.mutex);
  if (failed) {
    cleaner.failures.insert(entry);
  } else {
    cleaner.failures.erase(entry);
  }
}

bool QelKvoCheckBehavior::IsKvoCleanerRuleStatusKO(const QelIKvoObject* object, int rule) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return false;
  Cleaner& cleaner = TheCleaner();
  const std::lock_guard lock(cleaner.mutex);
  return cleaner.failures.contains({implementation->GetSerial(), rule});
}
