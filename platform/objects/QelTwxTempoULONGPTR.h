#pragma once

#include "platform/framework/QelExport.h"

class QelGeoFactory;

// An application's temporary map of a factory's pointers.
class QEL_EXPORT QelTwxTempoULONGPTR {
 public:
  explicit QelTwxTempoULONGPTR(QelGeoFactory* factory) : factory_(factory) {}
  virtual ~QelTwxTempoULONGPTR();
  QelGeoFactory* GetFactory() const { return factory_; }

 private:
  QelGeoFactory* factory_;
};
