/*
 * Maps class identifiers to builder pointers, with one mutex around each access. The map deletes
 * no builder, so an owner must register null for its identifier before destroying the builder.
 */
#include "platform/framework/QelKvoObjectBuilder.h"

QelKvoObjectBuilder& QelKvoObjectBuilder::GetSingleton() {
  static QelKvoObjectBuilder& singleton = *new QelKvoObjectBuilder;
  return singleton;
}

void QelKvoObjectBuilder::Register(const QelIID& id, QelBaseUnknown* builder) {
  const std::scoped_lock lock(_mutex);
  if (builder) {
    _builders[id] = builder;
  } else {
    _builders.erase(id);
  }
}

QelBaseUnknown* QelKvoObjectBuilder::Find(const QelIID& id) const {
  const std::scoped_lock lock(_mutex);
  const auto found = _builders.find(id);
  return found == _builders.end() ? nullptr : found->second;
}
