#include "platform/objects/QelKvoAttrIsopar.h"

const QelKvoAttrId* QelKvoAttrIsopar() {
  static const QelKvoAttrId id("QelKvoAttrIsopar", "GeometricObjects");
  return &id;
}
