#pragma once

#include "platform/framework/QelExport.h"

class QelGeoFactory;

// An application's temporary map of a factory's pointers.
class QEL_EXPORT QelTwxTempoULONGPTR {
 public:
  explicit QelTwxTempoULONGPTR(QelGeoFactory* factory) : _factory(factory) {}
  virtual ~QelTwxTempoULONGPTR() = default;
  QelGeoFactory* GetFactory() const { return _factory; }

 private:
  QelGeoFactory* _factory;
};
