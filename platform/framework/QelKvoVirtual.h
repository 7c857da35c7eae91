#pragma once

#include <cstddef>

#include "platform/framework/QelExport.h"

// Base of functions, definitions, tool data, sharpness data and parameter references: objects without
// interface that tell how much memory they take, in bytes.
class QEL_EXPORT QelKvoVirtual {
 public:
  virtual ~QelKvoVirtual();

  // What the object allocated beside itself.
  virtual std::size_t GetDynamicMemoryBytes() const;
  // The size of the object; that of this base alone where a class doesn't answer its own.
  virtual std::size_t GetStaticMemoryBytes() const;
  std::size_t GetEstimatedMemoryBytes() const { return GetStaticMemoryBytes() + GetDynamicMemoryBytes(); }

 protected:
  QelKvoVirtual() = default;
  QelKvoVirtual(const QelKvoVirtual&) = default;
  QelKvoVirtual& operator=(const QelKvoVirtual&) = default;
};
