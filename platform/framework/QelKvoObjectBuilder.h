#pragma once

#include <map>
#include <mutex>

#include "platform/framework/QelBaseUnknown.h"
#include "platform/framework/QelExport.h"

// Finds builder objects by class identifier. The registered builders belong to those who register them.
class QEL_EXPORT QelKvoObjectBuilder {
 public:
  static QelKvoObjectBuilder& GetSingleton();

  // A later builder for the same identifier replaces the earlier one; null takes it away.
  void Register(const QelIID& id, QelBaseUnknown* builder);
  QelBaseUnknown* Find(const QelIID& id) const;

 private:
  QelKvoObjectBuilder() = default;

  mutable std::mutex _mutex;
  std::map<QelIID, QelBaseUnknown*> _builders;
};
