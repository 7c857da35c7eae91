#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareGeometryKvo.h"

#include <functional>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareEntities.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelCompareContext.h"

namespace {

// Asks the context; without one it reports that and gives the neutral answer.
template <class Operation, class... Arguments>
auto Ask(QelCompareContext* context, Operation operation, Arguments&&... arguments) {
  using Answer = std::invoke_result_t<Operation, QelCompareContext&, Arguments...>;
  if (context) return std::invoke(operation, *context, std::forward<Arguments>(arguments)...);
  QelKvonull();
  return Answer();
}

}  // namespace

bool QelCompareGeometryKvo::GetCheckCurrentLimits() const {
  return Ask(context_, &QelCompareContext::GetCheckCurrentLimits);
}
bool QelCompareGeometryKvo::GetCheckCircleMaxLimits() const {
  return Ask(context_, &QelCompareContext::GetCheckCircleMaxLimits);
}
bool QelCompareGeometryKvo::GetCheckExtrapolatedSurfaces() const {
  return Ask(context_, &QelCompareContext::GetCheckExtrapolatedSurfaces);
}
bool QelCompareGeometryKvo::GetCheckMaximumLimits() const {
  return Ask(context_, &QelCompareContext::GetCheckMaximumLimits);
}

QelCompareContext* QelCompareGeometryKvo::GetCompareContext() const {
  if (!context_) QelKvonull();
  return context_;
}

int QelCompareGeometryKvo::GetNumCacheElements() const {
  return Ask(context_, &QelCompareContext::GetNumCacheElements);
}
bool QelCompareGeometryKvo::GetCacheElement(int index, const QelGeometry*& first, const QelGeometry*& second,
                                            QelCompareResult& result) const {
  return Ask(context_, &QelCompareContext::GetCacheElement, index, first, second, result);
}

int QelCompareGeometryKvo::GetNumCheckSumValues() const {
  return Ask(context_, &QelCompareContext::GetNumCheckSumValues);
}
bool QelCompareGeometryKvo::ComputeCheckSumValues(QelRawCollint& values) const {
  return Ask(context_, &QelCompareContext::ComputeCheckSumValues, values);
}

void QelCompareGeometryKvo::SetStoreSameComparedGeometries(unsigned char on) {
  Ask(context_, &QelCompareContext::SetStoreSameComparedGeometries, on);
}
bool QelCompareGeometryKvo::GetStoreSameComparedGeometries() const {
  return Ask(context_, &QelCompareContext::GetStoreSameComparedGeometries);
}
int QelCompareGeometryKvo::GetNumSameComparedGeometries() const {
  return Ask(context_, &QelCompareContext::GetNumSameComparedGeometries);
}
bool QelCompareGeometryKvo::GetSameComparedGeometries(int index, const QelGeometry*& first,
                                                      const QelGeometry*& second) const {
  return Ask(context_, &QelCompareContext::GetSameComparedGeometries, index, first, second);
}
void QelCompareGeometryKvo::ClearSameComparedGeometries() {
  Ask(context_, &QelCompareContext::ClearSameComparedGeometries);
}

void QelCompareGeometryKvo::SetCheckCurrentLimits(unsigned char on) {
  Ask(context_, &QelCompareContext::SetCheckCurrentLimits, on);
}
void QelCompareGeometryKvo::SetCheckCircleMaxLimits(unsigned char on) {
  Ask(context_, &QelCompareContext::SetCheckCircleMaxLimits, on);
}
void QelCompareGeometryKvo::SetCheckExtrapolatedSurfaces(unsigned char on) {
  Ask(context_, &QelCompareContext::SetCheckExtrapolatedSurfaces, on);
}
void QelCompareGeometryKvo::SetCheckMaximumLimits(unsigned char on) {
  Ask(context_, &QelCompareContext::SetCheckMaximumLimits, on);
}

void QelCompareGeometryKvo::Run() {
  result_ = {};
  result_.SetOutcome(QelCompareError);
  if (!first_ || !second_ || !context_) return;
  result_.AllowSmaller = result_.AllowLarger = context_->GetCheckExtrapolatedSurfaces();
  try {
    CompareGeometricEntities(first_, second_, *context_, result_);
  } catch (const QelError&) {
    result_.SetOutcome(QelCompareError);
  }
}

bool QelCompareGeometryKvo::CheckDataSizes(bool&, QelString&, std::uint64_t&, std::uint64_t&) const {
  return true;
}
