#include "platform/objects/QelKvoAttrIsopar.h"

const QelKvoAttrId* QelKvoAttrIsopar() {
  static const QelKvoAttrId id("QelKvoAttrIsopar", "GeometricObjects");
  return &id;
}

namespace {
// Made at the start: every surface that is closed asks for it, and closing a model needs no memory.
[[maybe_unused]] const QelKvoAttrId* const madeAtStart = QelKvoAttrIsopar();
}  // namespace
