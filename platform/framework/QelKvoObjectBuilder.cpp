#include "platform/framework/QelKvoObjectBuilder.h"

QelKvoObjectBuilder& QelKvoObjectBuilder::GetSingleton() {
  static QelKvoObjectBuilder& singleton = *new QelKvoObjectBuilder;
  return singleton;
}

void QelKvoObjectBuilder::Register(const QelIID& id, QelBaseUnknown* builder) {
  const std::scoped_lock lock(mutex_);
  if (builder) {
    builders_[id] = builder;
  } else {
    builders_.erase(id);
  }
}

QelBaseUnknown* QelKvoObjectBuilder::Find(const QelIID& id) const {
  const std::scoped_lock lock(mutex_);
  const auto found = builders_.find(id);
  return found == builders_.end() ? nullptr : found->second;
}
