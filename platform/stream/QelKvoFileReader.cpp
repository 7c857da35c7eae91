/*
 * Loads a whole file, or one image of a stream, into a byte vector. Both functions first read as
 * many bytes as an image header takes, and what these hold decides how much more may follow.
 * ReadMore does the reading for both through a callable that answers how many bytes it got, 0
 * meaning the end.
 */
#include "platform/stream/QelKvoFileReader.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstring>
#include <istream>
#include <system_error>

#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelReserveBytes.h"
#include "platform/stream/QelKvoImageFormat.h"

using namespace QelKvoImageFormat;

namespace {

constexpr std::size_t kPiece = std::size_t{1} << 18;
// What isn't an image can only hold plain values. A file as large as this is something else.
constexpr std::uint64_t kLargestPlainFile = std::uint64_t{64} << 20;

[[noreturn]] void Fail(int fault, const std::string& path, const std::string& detail) {
  QelKvoStreamError(fault, path, detail).Throw("QelKvoFileReader", __LINE__);
}

bool IsImage(const std::vector<unsigned char>& bytes) {
  return bytes.size() >= sizeof kMagic && std::memcmp(bytes.data(), kMagic, sizeof kMagic) == 0;
}

// Adds up to that many bytes, a piece at a time: the number may be false.
template <class ReadSome>
void ReadMore(std::vector<unsigned char>& bytes, std::uint64_t count, const ReadSome& readSome) {
  while (count > 0) {
    const std::size_t begin = bytes.size();
    const auto piece = static_cast<std::size_t>(std::min<std::uint64_t>(count, kPiece));
    // Growing by at most 256 KiB before each read keeps a false count from claiming its memory at
    // once. Afterwards the vector is cut to what came; a short read isn't the end, so the loop
    // goes on.
    bytes.resize(begin + piece);
    const std::size_t read = readSome(bytes.data() + begin, piece);
    bytes.resize(begin + read);
    if (read == 0) return;
    count -= read;
  }
}

class File {
 public:
  // O_NONBLOCK keeps the call from waiting for a writer when the path names a pipe, which GetSize
  // then refuses. If opening fails, the exception leaves the constructor and the destructor
  // doesn't run, so no invalid descriptor is closed.
  explicit File(const std::string& path)
      : _path(path), _file(::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK)) {
    if (_file < 0) FailOpen();
  }
  ~File() { ::close(_file); }
  File(const File&) = delete;
  File& operator=(const File&) = delete;

  std::uint64_t GetSize() const {
    struct stat status {};
    if (::fstat(_file, &status) != 0) FailOpen();
    if (!S_ISREG(status.st_mode)) Fail(QelKvoStreamFaultOpen, _path, "cannot open: not an ordinary file");
    return static_cast<std::uint64_t>(status.st_size);
  }
  std::size_t ReadSome(unsigned char* bytes, std::size_t size) const {
    ssize_t read;
    // A signal can interrupt the call before any byte came; it's simply repeated.
    do read = ::read(_file, bytes, size);
    while (read < 0 && errno == EINTR);
    if (read < 0) FailOpen();
    return static_cast<std::size_t>(read);
  }

 private:
  [[noreturn]] void FailOpen() const {
    Fail(QelKvoStreamFaultOpen, _path, "cannot open: " + std::generic_category().message(errno));
  }

  // Only a reference: the path must outlive this object.
  const std::string& _path;
  int _file;
};

}  // namespace

std::vector<unsigned char> QelKvoReadFile(const std::string& path) {
  const File file(path);
  const std::uint64_t size = file.GetSize();
  const auto readSome = [&](unsigned char* bytes, std::size_t count) { return file.ReadSome(bytes, count); };
  std::vector<unsigned char> bytes;
  ReadMore(bytes, sizeof(Header), readSome);
  // Tested before the rest is read. An image may be larger than the limit.
  if (!IsImage(bytes) && size > kLargestPlainFile)
    Fail(QelKvoStreamFaultFormat, path, "not a container file");
  QelReserveBytes(bytes, size);
  // The first bytes are already there. The minimum keeps the difference at 0 if the file has grown
  // past size meanwhile.
  ReadMore(bytes, size - std::min<std::uint64_t>(size, bytes.size()), readSome);
  return bytes;
}

std::vector<unsigned char> QelKvoReadStream(std::istream& input) {
  const auto readSome = [&](unsigned char* bytes, std::size_t count) {
    input.read(reinterpret_cast<char*>(bytes), static_cast<std::streamsize>(count));
    // At the end of the input read fails, but gcount still tells how many bytes arrived.
    return static_cast<std::size_t>(input.gcount());
  };
  std::vector<unsigned char> bytes;
  ReadMore(bytes, sizeof(Header), readSome);
  if (IsImage(bytes) && bytes.size() == sizeof(Header)) {
    Header header;
    std::memcpy(&header, bytes.data(), sizeof header);
    // The length includes the header. A smaller one would wrap around to a huge count, so the
    // maximum makes it 0.
    ReadMore(bytes, std::max<std::uint64_t>(header.length, sizeof header) - sizeof header, readSome);
    return bytes;
  }
  // Added to the bytes already read, this can pass the limit slightly, which is how the next line
  // notices an input that is too long.
  ReadMore(bytes, kLargestPlainFile, readSome);
  if (bytes.size() > kLargestPlainFile) Fail(QelKvoStreamFaultFormat, "", "not a container file");
  return bytes;
}
