#pragma once

#include <sys/types.h>

#include <cstddef>
#include <string>

#include "platform/framework/QelExport.h"

// Replaces a file as a whole: the new content goes to a new file in the same directory, which takes the old
// one's place only when it is complete and safe on the disk. Whatever fails before that leaves the old file
// as it was, and no new one. What a program left there that was killed meanwhile goes with the next save.
class QEL_EXPORT QelKvoFileWriter {
 public:
  explicit QelKvoFileWriter(std::string path) : _path(std::move(path)) {}
  virtual ~QelKvoFileWriter();
  QelKvoFileWriter(const QelKvoFileWriter&) = delete;
  QelKvoFileWriter& operator=(const QelKvoFileWriter&) = delete;

  const std::string& GetPath() const { return _path; }
  bool IsOpen() const { return _file >= 0; }

  // Each throws QelKvoStreamError with the system's reason: "open" before anything was written, else "write".
  void Open();                                      // makes the new file
  void Write(const void* bytes, std::size_t size);  // at its end
  void Commit();                                    // puts it in the old one's place
  void Discard() noexcept;                          // removes it

 protected:
  // The system's calls that can fail once the file is open: -1 and errno. A write may take a part of the
  // bytes.
  virtual ssize_t WriteSome(int file, const void* bytes, std::size_t size);
  virtual int Synchronise(int file);
  virtual int CloseFile(int file);
  virtual int Rename(const char* from, const char* to);

 private:
  [[noreturn]] void Fail(int fault, const std::string& reason);

  std::string _path;       // as given
  std::string _target;     // with links followed
  std::string _directory;  // where it lies
  std::string _temporary;  // the new file
  int _file = -1;
};
