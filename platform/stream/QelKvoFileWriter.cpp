#include "platform/stream/QelKvoFileWriter.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <string_view>
#include <system_error>
#include <utility>

#include "platform/mathematics/QelKvoStreamError.h"

namespace {

namespace fs = std::filesystem;

constexpr int kMaxLinks = 40;
constexpr int kMaxNames = 100;
constexpr std::size_t kMaxWrite = std::size_t{1} << 30;  // systems take at most about 2 GiB at once

// Where the path leads. The last link of the chain can point to a file that doesn't exist yet.
fs::path FollowLinks(fs::path path) {
  std::error_code error;
  for (int i = 0; i < kMaxLinks && fs::is_symlink(path, error); ++i)
    path = path.parent_path() / fs::read_symlink(path, error);
  return path;
}

std::string SystemReason() { return std::generic_category().message(errno); }

constexpr const char* kPrefix = ".saving-";

std::string NewName() {
  static std::atomic<unsigned> counter{0};
  return kPrefix + std::to_string(::getpid()) + "-" + std::to_string(++counter);
}

// Removes what programs left behind that were killed while they saved. Whoever still writes a file holds its
// lock; where there are no locks, nothing is removed.
void RemoveAbandoned(const std::string& directory) noexcept {
  DIR* const entries = ::opendir(directory.c_str());
  if (!entries) return;
  while (const dirent* const entry = ::readdir(entries)) {
    if (!std::string_view(entry->d_name).starts_with(kPrefix)) continue;
    const int file =
        ::openat(::dirfd(entries), entry->d_name, O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0) continue;
    if (::flock(file, LOCK_EX | LOCK_NB) == 0) ::unlinkat(::dirfd(entries), entry->d_name, 0);
    ::close(file);
  }
  ::closedir(entries);
}

// False when somebody took a new file for an abandoned one, before it was locked.
bool LockNew(int file) {
  struct stat status {};
  return ::flock(file, LOCK_EX) != 0 || ::fstat(file, &status) != 0 || status.st_nlink > 0;
}

}  // namespace

QelKvoFileWriter::~QelKvoFileWriter() { Discard(); }

void QelKvoFileWriter::Open() {
  Discard();
  const fs::path target = FollowLinks(_path);
  struct stat old {};
  const bool exists = ::stat(target.c_str(), &old) == 0;
  if (!exists && errno != ENOENT) Fail(QelKvoStreamFaultOpen, SystemReason());
  if (exists && !S_ISREG(old.st_mode)) Fail(QelKvoStreamFaultOpen, "not an ordinary file");
  // Renaming over a file doesn't need the right to write it, so a protected one would be lost.
  if (exists && ::access(target.c_str(), W_OK) != 0) Fail(QelKvoStreamFaultOpen, SystemReason());

  _target = target.string();
  _directory = target.has_parent_path() ? target.parent_path().string() : ".";
  RemoveAbandoned(_directory);
  for (int i = 0; i < kMaxNames && _file < 0; ++i) {
    std::string name = (target.parent_path() / NewName()).string();
    _file = ::open(name.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (_file < 0 && errno != EEXIST) break;
    if (_file >= 0 && !LockNew(_file)) ::close(std::exchange(_file, -1));
    if (_file >= 0) _temporary = std::move(name);
  }
  if (_file < 0) Fail(QelKvoStreamFaultOpen, SystemReason());
  if (!exists) return;
  // Only a privileged user can give the file to its old owner; for others it is enough to keep the
  // permissions.
  [[maybe_unused]] const int owner = ::fchown(_file, old.st_uid, old.st_gid);
  if (::fchmod(_file, old.st_mode & 07777) != 0) Fail(QelKvoStreamFaultOpen, SystemReason());
}

void QelKvoFileWriter::Write(const void* bytes, std::size_t size) {
  const auto* next = static_cast<const char*>(bytes);
  while (size > 0) {
    const ssize_t written = WriteSome(_file, next, std::min(size, kMaxWrite));
    if (written < 0 && errno == EINTR) continue;
    if (written == 0) errno = ENOSPC;
    if (written <= 0) Fail(QelKvoStreamFaultWrite, SystemReason());
    next += written;
    size -= static_cast<std::size_t>(written);
  }
}

void QelKvoFileWriter::Commit() {
  const struct Lock {
    ~Lock() {
      if (file >= 0) ::close(file);
    }
    int file;
  } lock{::dup(_file)};  // the file is locked until it has its name
  if (Synchronise(_file) != 0) Fail(QelKvoStreamFaultWrite, SystemReason());
  if (CloseFile(std::exchange(_file, -1)) != 0) Fail(QelKvoStreamFaultWrite, SystemReason());
  if (Rename(_temporary.c_str(), _target.c_str()) != 0) Fail(QelKvoStreamFaultWrite, SystemReason());
  _temporary.clear();

  // So that the new name outlasts a power cut. The save is done: whatever fails now is no error any more.
  const int directory = ::open(_directory.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (directory < 0) return;
  ::fsync(directory);
  ::close(directory);
}

void QelKvoFileWriter::Discard() noexcept {
  if (_file >= 0) ::close(std::exchange(_file, -1));
  if (!_temporary.empty()) ::unlink(_temporary.c_str());
  _temporary.clear();
}

ssize_t QelKvoFileWriter::WriteSome(int file, const void* bytes, std::size_t size) {
  return ::write(file, bytes, size);
}
int QelKvoFileWriter::Synchronise(int file) { return ::fsync(file); }
int QelKvoFileWriter::CloseFile(int file) { return ::close(file); }
int QelKvoFileWriter::Rename(const char* from, const char* to) { return std::rename(from, to); }

void QelKvoFileWriter::Fail(int fault, const std::string& reason) {
  Discard();
  const char* const what =
      fault == QelKvoStreamFaultOpen ? "cannot open: " : "cannot save, the old file is unchanged: ";
  QelKvoStreamError(fault, _path, what + reason).Throw("QelKvoFileWriter", __LINE__);
}
