#pragma once

#include <cstddef>
#include <iosfwd>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/mathematics/QelMathStream.h"
#include "platform/stream/QelKvoStreamImpl.h"

class QelKvoFileWriter;

// A stream of objects: a file, a C++ stream or memory. Stream types: 11 writes, 28 reads. Sizes are hints;
// the flags change nothing.
//
// A file keeps its old content until a save is complete. A save that nobody completed is thrown away, with a
// line on the error output.
class QEL_EXPORT QelKvoStream : public QelMathStream {
 public:
  QelKvoStream();  // for walks that only need a context
  // Throws at once when the path can't be opened.
  QelKvoStream(std::string_view path, int streamType, unsigned char flag);
  QelKvoStream(std::size_t size, int streamType, unsigned char flag);
  QelKvoStream(const void* block, std::size_t size);  // reads a copy of it
  explicit QelKvoStream(std::istream& input);
  QelKvoStream(std::ostream& output, std::size_t size, unsigned char flag);
  explicit QelKvoStream(std::unique_ptr<QelKvoFileWriter> file);
  explicit QelKvoStream(std::unique_ptr<QelKvoStreamKvoImpl> implementation);
  ~QelKvoStream() override;

  QelKvoStreamImpl* GetImpl() const {  // null after Close
    return static_cast<QelKvoStreamImpl*>(QelMathStream::GetImpl());
  }
  // Completes a save of single objects, or of plain values.
  void Close();

  // The bytes written, also after Close.
  std::size_t GetLength() const;
  std::size_t GetMemoryCopy(void* buffer, std::size_t size) const;  // answers how many were copied

 private:
  std::vector<unsigned char> _closedBytes;
};
