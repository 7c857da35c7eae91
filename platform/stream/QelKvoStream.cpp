/*
 * The public constructors build a QelKvoStreamKvoImpl for their source or target, and the last one
 * passes it to the base class. While it lives, length and copies come from it. Close completes the
 * save, moves the output into _closedBytes and lets the implementation go; the same queries are
 * then answered from there.
 */
#include "platform/stream/QelKvoStream.h"

#include <algorithm>
#include <utility>

#include "platform/stream/QelKvoFileWriter.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

QelKvoStream::QelKvoStream() : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(this)) {}
QelKvoStream::QelKvoStream(std::string_view path, int streamType, unsigned char flag)
    : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(path, streamType, flag, this)) {}
QelKvoStream::QelKvoStream(std::size_t size, int streamType, unsigned char flag)
    : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(size, streamType, flag, this)) {}
QelKvoStream::QelKvoStream(const void* block, std::size_t size)
    : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(block, size, this)) {}
QelKvoStream::QelKvoStream(std::istream& input)
    : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(input, this)) {}
QelKvoStream::QelKvoStream(std::ostream& output, std::size_t size, unsigned char flag)
    : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(output, size, flag, this)) {}
QelKvoStream::QelKvoStream(std::unique_ptr<QelKvoFileWriter> file)
    : QelKvoStream(std::make_unique<QelKvoStreamKvoImpl>(std::move(file), this)) {}
QelKvoStream::QelKvoStream(std::unique_ptr<QelKvoStreamKvoImpl> implementation)
    : QelMathStream(std::move(implementation)) {
  // An implementation handed in from outside may not know this stream yet, and may be null.
  if (GetImpl()) GetImpl()->CastToKvoImpl()->SetOwner(this);
}
QelKvoStream::~QelKvoStream() = default;

void QelKvoStream::Close() {
  QelKvoStreamImpl* const implementation = GetImpl();
  if (!implementation) return;
  // Closes the base stream on every way out, also when Complete throws. The output has to be taken
  // before that, while the implementation still exists.
  const struct Closer {
    QelMathStream& stream;
    ~Closer() { stream.Close(); }
  } closer{*this};
  QelKvoStreamKvoImpl& engine = *implementation->CastToKvoImpl();
  engine.Complete();
  _closedBytes = engine.TakeOutput();
}

std::size_t QelKvoStream::GetLength() const {
  return GetImpl() ? GetImpl()->CastToKvoImpl()->GetLength() : _closedBytes.size();
}

std::size_t QelKvoStream::GetMemoryCopy(void* buffer, std::size_t size) const {
  if (GetImpl()) return GetImpl()->CastToKvoImpl()->GetMemoryCopy(buffer, size);
  // With 10 bytes kept, a buffer of 4 gets 4 and a buffer of 20 gets 10.
  const std::size_t count = std::min(size, _closedBytes.size());
  std::copy_n(_closedBytes.begin(), count, static_cast<unsigned char*>(buffer));
  return count;
}
