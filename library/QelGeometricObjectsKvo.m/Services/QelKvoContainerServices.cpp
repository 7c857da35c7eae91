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

int QelSaveKvoContainer(QelGeoFactory* factory, const char* path, int version) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::Save(factory, path, 0, version);
}

int QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::QelSaveKvoContainer(factory, stream);
}

QelGeoFactory* QelLoadKvoContainer(const char* path, int* version) {
  QelKvoDebugImpl_INIT();
  QelGeoFactory* factory = nullptr;
  QelKvoDebug::Load(path, factory, 0, version);
  return factory;
}

QelGeoFactory* QelDuplicateKvoContainer(QelGeoFactory* factory) {
  QelKvoDebugImpl_INIT();
  QelGeoFactory* copy = nullptr;
  QelKvoDebug::Duplicate(factory, copy);
  return copy;
}

void QelDump(const QelIKvoObject* object, QelKvoOutput& output) {
  QelKvoDebugImpl_INIT();
  QelKvoDebug::Dump(object, output);
}
