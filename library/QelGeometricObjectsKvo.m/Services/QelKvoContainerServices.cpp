/*
 * Offers plain functions for making, closing, saving, loading, duplicating and dumping containers.
 * Each one starts the library first, because the services object that it calls next is made by
 * that start; so any of them may be the first call in a process.
 */
#include "platform/interfaces/QelKvoContainerServices.h"

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"

QelGeoFactory* QelCreateKvoContainer(int scaleCategory, double unit) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::Services()._QelCreateKvoContainer(scaleCategory, unit);
}

int QelCloseKvoContainer(QelGeoFactory* factory) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::Services()._QelCloseKvoContainer(factory);
}

int QelSaveKvoContainer(QelGeoFactory* factory, const char* path, int version) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::Services()._Save(factory, path, 0, version);
}

int QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) {
  QelKvoDebugImpl_INIT();
  return QelKvoDebug::Services()._QelSaveKvoContainer(factory, stream);
}

QelGeoFactory* QelLoadKvoContainer(const char* path, int* version) {
  QelKvoDebugImpl_INIT();
  // Starts as null because the result of _Load is not looked at: if nothing is loaded and nothing
  // thrown, the caller gets null.
  QelGeoFactory* factory = nullptr;
  QelKvoDebug::Services()._Load(path, factory, 0, version);
  return factory;
}

QelGeoFactory* QelLoadKvoContainer(QelKvoStream& stream) {
  QelKvoDebugImpl_INIT();
  // Calls a static function of QelKvoDebug instead of the services object, and asks for no
  // version.
  return QelKvoDebug::KvoLoadRootContainer(stream, nullptr, 0);
}

QelGeoFactory* QelDuplicateKvoContainer(QelGeoFactory* factory) {
  QelKvoDebugImpl_INIT();
  // As in loading, the result code is dropped, so null is all that tells the caller of a copy that
  // was not made.
  QelGeoFactory* copy = nullptr;
  QelKvoDebug::Services()._Duplicate(factory, copy);
  return copy;
}

void QelDump(const QelIKvoObject* object, QelKvoOutput& output) {
  QelKvoDebugImpl_INIT();
  QelKvoDebug::Services()._Dump(object, output);
}
