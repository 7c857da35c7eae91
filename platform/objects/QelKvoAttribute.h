#pragma once

#include <atomic>
#include <cstdint>

#include "platform/framework/QelExport.h"

// Something that an application hangs on an object. Counted: the count starts at 1, and at 0 the attribute
// goes.
class QEL_EXPORT QelKvoAttribute {
 public:
  QelKvoAttribute() = default;
  QelKvoAttribute(const QelKvoAttribute&) = delete;
  QelKvoAttribute& operator=(const QelKvoAttribute&) = delete;

  std::uint32_t AddRef() noexcept;
  std::uint32_t Release() noexcept;

 protected:
  virtual ~QelKvoAttribute();

 private:
  std::atomic<std::uint32_t> _count{1};
};
