#pragma once

#include "platform/framework/QelExport.h"

class QelGeoFactory;

// An operation of the modeler at work on a factory.
class QEL_EXPORT QelGeoOperator {
 public:
  explicit QelGeoOperator(QelGeoFactory* factory) : _factory(factory) {}
  virtual ~QelGeoOperator();
  QelGeoFactory* GetFactory() const { return _factory; }

 private:
  QelGeoFactory* _factory;
};
