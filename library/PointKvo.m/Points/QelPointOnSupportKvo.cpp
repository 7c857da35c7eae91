/*
 * Manages the link from a point to its curve or surface, from subscription to clearing, and
 * compares two such points by parameter first and support second.
 */
#include "library/PointKvo.m/Points/QelPointOnSupportKvo.h"

#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelKvoLinkList.h"

void QelPointOnSupportKvo::SubscribeToSupport(QelGeometry* support) {
  // The subscription call takes the old support as well as the new one, so it must come before
  // _support is overwritten.
  SubscribeTo(support, _support, QelKvoSubscription);
  _support = support;
}

void QelPointOnSupportKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(_support, QelNeeded::FromOutside, "Support");
}

void QelPointOnSupportKvo::Clear() {
  SubscribeToSupport(nullptr);
  QelPointKvo::Clear();
}

void QelPointOnSupportKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                           QelCompareResult& result) const {
  if (!MustCompareMembers(*this, other, result)) return;
  const auto& point = static_cast<const QelPointOnSupportKvo&>(*other);
  // The supports are compared only if the parameters agree; otherwise the outcome set by
  // CompareParams stands.
  if (CompareParams(point, context.GetTolerance(), result))
    CompareGeometricEntities(_support, point._support, context, result);
}
