/*
 * Runs the comparison of two geometries and passes calls about settings, cache and check sums on
 * to the context. Those calls go through Ask, which answers a null context with a report and a
 * zero or false value. Run resets the result, takes the permission for extrapolated surfaces from
 * the context and lets CompareGeometricEntities fill in the rest. Settings must therefore be made
 * before Run.
 */
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareGeometryKvo.h"

#include <functional>

#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelCompareContext.h"

namespace {

// Asks the context; without one it reports that and gives the neutral answer.
template <class Operation, class... Arguments>
auto Ask(QelCompareContext* context, Operation operation, Arguments&&... arguments) {
  using Answer = std::invoke_result_t<Operation, QelCompareContext&, Arguments...>;
  // Forwarding keeps the callers' variables as references, so the context fills their own first,
  // second and result.
  if (context) return std::invoke(operation, *context, std::forward<Arguments>(arguments)...);
  QelKvonull();
  // This is false for bool and 0 for int. For void it is a plain return, so the setters can use
  // the same helper.
  return Answer();
}

}  // namespace

bool QelCompareGeometryKvo::GetCheckCurrentLimits() const {
  return Ask(_context, &QelCompareContext::GetCheckCurrentLimits);
}
bool QelCompareGeometryKvo::GetCheckCircleMaxLimits() const {
  return Ask(_context, &QelCompareContext::GetCheckCircleMaxLimits);
}
bool QelCompareGeometryKvo::GetCheckExtrapolatedSurfaces() const {
  return Ask(_context, &QelCompareContext::GetCheckExtrapolatedSurfaces);
}
bool QelCompareGeometryKvo::GetCheckMaximumLimits() const {
  return Ask(_context, &QelCompareContext::GetCheckMaximumLimits);
}

QelCompareContext* QelCompareGeometryKvo::GetCompareContext() const {
  // The pointer is itself the answer here, so a null one is reported and still returned.
  if (!_context) QelKvonull();
  return _context;
}

int QelCompareGeometryKvo::GetNumCacheElements() const {
  return Ask(_context, &QelCompareContext::GetNumCacheElements);
}
bool QelCompareGeometryKvo::GetCacheElement(int index, const QelGeometry*& first, const QelGeometry*& second,
                                            QelCompareResult& result) const {
  // Without a context the answer is false, and first, second and result stay as they were.
  return Ask(_context, &QelCompareContext::GetCacheElement, index, first, second, result);
}

int QelCompareGeometryKvo::GetNumCheckSumValues() const {
  return Ask(_context, &QelCompareContext::GetNumCheckSumValues);
}
bool QelCompareGeometryKvo::ComputeCheckSumValues(QelRawCollint& values) const {
  return Ask(_context, &QelCompareContext::ComputeCheckSumValues, values);
}

void QelCompareGeometryKvo::SetStoreSameComparedGeometries(unsigned char on) {
  Ask(_context, &QelCompareContext::SetStoreSameComparedGeometries, on);
}
bool QelCompareGeometryKvo::GetStoreSameComparedGeometries() const {
  return Ask(_context, &QelCompareContext::GetStoreSameComparedGeometries);
}
int QelCompareGeometryKvo::GetNumSameComparedGeometries() const {
  return Ask(_context, &QelCompareContext::GetNumSameComparedGeometries);
}
bool QelCompareGeometryKvo::GetSameComparedGeometries(int index, const QelGeometry*& first,
                                                      const QelGeometry*& second) const {
  // The index is handed on as it is; no range is checked here.
  return Ask(_context, &QelCompareContext::GetSameComparedGeometries, index, first, second);
}
void QelCompareGeometryKvo::ClearSameComparedGeometries() {
  Ask(_context, &QelCompareContext::ClearSameComparedGeometries);
}

void QelCompareGeometryKvo::SetCheckCurrentLimits(unsigned char on) {
  // The switches live in the context and not in this object, so a change also counts for others
  // that use the same context.
  Ask(_context, &QelCompareContext::SetCheckCurrentLimits, on);
}
void QelCompareGeometryKvo::SetCheckCircleMaxLimits(unsigned char on) {
  Ask(_context, &QelCompareContext::SetCheckCircleMaxLimits, on);
}
void QelCompareGeometryKvo::SetCheckExtrapolatedSurfaces(unsigned char on) {
  // The result takes this setting over at the start of Run, so a change made later has no effect
  // until the next one.
  Ask(_context, &QelCompareContext::SetCheckExtrapolatedSurfaces, on);
}
void QelCompareGeometryKvo::SetCheckMaximumLimits(unsigned char on) {
  Ask(_context, &QelCompareContext::SetCheckMaximumLimits, on);
}

void QelCompareGeometryKvo::Run() {
  _result = {};
  // The outcome is an error from the start, so the early return below can't leave the outcome of
  // an earlier run.
  _result.SetOutcome(QelCompareError);
  if (!_first || !_second || !_context) return;
  // One switch opens both directions. It is read after the reset above, which would otherwise wipe
  // out the two permissions.
  _result.AllowSmaller = _result.AllowLarger = _context->GetCheckExtrapolatedSurfaces();
  try {
    CompareGeometricEntities(_first, _second, *_context, _result);
  } catch (const QelError&) {
    // The comparison may have set another outcome before it threw, so the error is written over
    // it. Exceptions of other types pass through to the caller.
    _result.SetOutcome(QelCompareError);
  }
}

bool QelCompareGeometryKvo::CheckDataSizes(bool&, QelString&, std::uint64_t&, std::uint64_t&) const {
  // The four output arguments are left untouched.
  return true;
}
