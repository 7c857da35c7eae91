#pragma once

#include "platform/framework/QelExport.h"

class QelGeoFactory;

// An operation of the modeler at work on a factory.
class QEL_EXPORT QelGeoOperator {
 public:
  explicit QelGeoOperator(QelGeoFactory* factory) : factory_(factory) {}
  virtual ~QelGeoOperator();
  QelGeoFactory* GetFactory() const { return factory_; }

 private:
  QelGeoFactory* factory_;
};
