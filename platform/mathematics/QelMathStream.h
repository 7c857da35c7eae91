#pragma once

#include <cstddef>
#include <memory>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathStreamImpl.h"

// A stream of values: owns the implementation that writes or reads them until it is closed.
class QEL_EXPORT QelMathStream {
 public:
  QelMathStream();                                     // writes into memory
  QelMathStream(const void* block, std::size_t size);  // reads a copy of the block
  explicit QelMathStream(std::unique_ptr<QelMathStreamImpl> implementation);
  virtual ~QelMathStream();
  QelMathStream(const QelMathStream&) = delete;
  QelMathStream& operator=(const QelMathStream&) = delete;

  QelMathStreamImpl* GetImpl() const { return _implementation.get(); }  // null after Close
  void Close() { _implementation.reset(); }

 private:
  std::unique_ptr<QelMathStreamImpl> _implementation;
};
