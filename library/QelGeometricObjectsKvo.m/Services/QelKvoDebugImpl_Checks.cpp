// Switches for deeper checks, the cleaner, and what topology does.
#include <atomic>
#include <memory>
#include <utility>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelDebug.h"
#include "platform/objects/QelKvoTopo.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

// A null trace counts as switched off, just like a value of 0. Other values, such as 2 or -1, are
// all answered as plain 1.
int IsActive(const QelTrace* trace) { return trace && trace->GetValue() != 0 ? 1 : 0; }

// Topology switches its checks of upward links off for a while; then the trace doesn't count.
std::atomic<int> upwardLinkChecks{1};

}  // namespace

int QelKvoDebugImpl::_CheckCurveActive() { return IsActive(_QelKvoCheckCurve); }
int QelKvoDebugImpl::_CheckEdgeCurveActive() { return IsActive(_QelKvoCheckEdgeCurve); }
int QelKvoDebugImpl::_CheckPOECActive() { return IsActive(_QelKvoCheckPOEC); }

// Both the switch and the trace have to be on. With the switch at 0 the answer is 0, whatever the
// trace holds.
int QelKvoDebugImpl::_CheckUpwardLinksIsOn() {
  return upwardLinkChecks != 0 ? IsActive(_QelKvoCheckUpwardLinks) : 0;
}

// Returns the former state, which the caller passes back later to restore it. From the initial 1,
// an outer call with 0 gets 1 and a nested call with 0 gets 0; handing back 0 and then 1 leaves
// the checks off until the outer caller is done.
int QelKvoDebugImpl::_CheckUpwardLinksTemporaryChange(int state) {
  // Values other than 0 and 1 change nothing and merely read the current state.
  if (state != 0 && state != 1) return upwardLinkChecks;
  const int previous = upwardLinkChecks.exchange(state);
  // Runs just for a real change while the trace is active; setting the state it already has has no
  // further effect.
  if (previous != state && IsActive(_QelKvoCheckUpwardLinks) != 0) QelKvoTopo::CheckActivation();
  return previous;
}

// --- Cleaner

void QelKvoDebugImpl::_KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter) {
  QelTwx_CHECKUP::KvoCleanerCheckSelectRuleBegin(rule, parameter);
}

void QelKvoDebugImpl::_KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter) {
  QelTwx_CHECKUP::KvoCleanerCheckSelectRuleAdd(rule, parameter);
}

void QelKvoDebugImpl::_KvoCleanerSpecificCheck(QelIKvoObject* object, const char* text) {
  QelKvoObject* const implementation = QelFind<QelKvoObject>(object);
  if (!implementation) return;
  // The report belongs to this function and is freed on return, so the check gets a borrowed
  // pointer and Tell has to come before the end of the scope.
  const std::unique_ptr<QelTwx_CHECKUP> report(
      QelTwx_CHECKUP::CreateCheckUpForCompleted(implementation, text));
  QelTwx_CHECKUP::KvoCleanerSpecificCheck(object, report.get());
  report->Tell();
}

// --- Topology

bool QelKvoDebugImpl::_GetUselessComponent(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                           QelListPtrQelIKvoObject& second, unsigned char flag) {
  return QelKvoTopo::GetUselessPoecPCurve(factory, first, second, flag);
}

void QelKvoDebugImpl::_UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point,
                                             unsigned char flag) {
  QelKvoTopo::UnlinkUselessGeometry(topology, event, point, flag);
}

bool QelKvoDebugImpl::_SimplifyEdgeCurve(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                                         QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                                         QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end) {
  return QelKvoTopo::Simplify(configuration, geometry, edgeCurve, orientation, done, start, end);
}
