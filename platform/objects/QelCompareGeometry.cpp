/*
 * Makes comparers through the services of QelKvoDebug, so that no concrete class is named here.
 */
#include "platform/objects/QelCompareGeometry.h"

#include "platform/objects/QelKvoDebug.h"

QelCompareGeometry::~QelCompareGeometry() = default;

QelCompareGeometry* QelCompareGeometry::CreateCompareGeometry(QelCompareContext* context) {
  return QelKvoDebug::Services()._CreateCompareGeometry(context);
}
