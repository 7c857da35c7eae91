/*
 * Forwards the making and closing of containers to QelKvoDebug, each time after
 * QelKvoDebugImpl_INIT, so either function may be called first.
 */
#include "platform/interfaces/QelKvoContainerServices.h"

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"

QelGeoFactory* QelCreateKvoContainer(int scaleCategory, double unit) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::QelCreateKvoContainer(scaleCategory, unit);
}

int QelCloseKvoContainer(QelGeoFactory* factory) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::QelCloseKvoContainer(factory);
}
