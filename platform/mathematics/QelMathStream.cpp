/*
 * Every constructor ends in the one that takes an implementation, which starts either empty for
 * writing or with its own copy of a block for reading.
 */
#include "platform/mathematics/QelMathStream.h"

#include <utility>
#include <vector>

namespace {

// A null block gives no bytes, whatever the size says.
std::vector<unsigned char> Copy(const void* block, std::size_t size) {
  const auto* const bytes = static_cast<const unsigned char*>(block);
  return block ? std::vector<unsigned char>(bytes, bytes + size) : std::vector<unsigned char>();
}

}  // namespace

QelMathStream::QelMathStream() : QelMathStream(std::make_unique<QelMathStreamImpl>()) {}
QelMathStream::QelMathStream(const void* block, std::size_t size)
    : QelMathStream(std::make_unique<QelMathStreamImpl>(Copy(block, size))) {}
QelMathStream::QelMathStream(std::unique_ptr<QelMathStreamImpl> implementation)
    : _implementation(std::move(implementation)) {}
QelMathStream::~QelMathStream() = default;
