#pragma once

#include "platform/objects/QelKvoDebug.h"

// The library's services for the modeler. There is one object of this class, made by QelKvoDebugImpl_INIT;
// callers reach it through QelKvoDebug. Services that it doesn't define answer neutrally.
class QEL_EXPORT QelKvoDebugImpl final : public QelKvoDebug {
 public:
  QelKvoDebugImpl();
  ~QelKvoDebugImpl() override;
  static QelKvoDebugImpl* _TheOne;

  // Makes a factory with a new container of the given scale category.
  static void NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory);

  // --- Factories and their containers
  void _NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory) override;
  QelBaseUnknown* _CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container) override;
  QelGeoFactory* _QelCreateKvoContainer(int scaleCategory, double unit) override;
  int _QelCloseKvoContainer(QelGeoFactory* factory) override;

  // --- Curves, surfaces and points
  QelCompareGeometry* _CreateCompareGeometry(QelCompareContext* context) override;
};

// Starts the library, once in a process: registers its classes and its services. Safe from every thread.
QEL_EXPORT void QelKvoDebugImpl_INIT();
