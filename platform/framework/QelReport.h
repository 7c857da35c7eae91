#pragma once

#include <source_location>
#include <stdexcept>

#include "platform/framework/QelExport.h"

// Reports record a missing object or an impossible state and return; the caller then gives its neutral
// answer. Only fatal errors leave the operation. To see reports, run the program with the environment
// variable QelKvoDebugAvailable=1, which has them written to the standard error stream, or set a handler.

enum class QelReportKind {
  NullPointer,
  Unexpected,
  Numbered,
  OneShot,
  Equation,
  Freeze,
  Tolerance,
  SystemCheck
};

struct QelReport {
  QelReportKind kind;
  const char* text;    // never null: what is wrong, or the operation that was given a null pointer
  const void* object;  // the object concerned, or null
  int number;
  const char* file;  // null when unknown
  unsigned line;
};

// Must not throw, and may be called from any thread.
using QelReportHandler = void (*)(const QelReport&, void* context);

// Null: the default handler, which writes a line to the standard error stream when debugging is available.
QEL_EXPORT void QelSetReportHandler(QelReportHandler handler, void* context);
QEL_EXPORT void QelMakeReport(const QelReport& report);

// A pointer that must not be null is.
QEL_EXPORT void QelKvonull(std::source_location where = std::source_location::current());
QEL_EXPORT void QelKvonull(const char* file, int line);
inline void qelkvonull(std::source_location where = std::source_location::current()) { QelKvonull(where); }
inline void qelkvonull(const char* file, int line) { QelKvonull(file, line); }

// Reports a missing object, and is the neutral answer: null as a pointer, false as a truth value.
//   if (!factory) return QelNoObject();
class [[nodiscard]] QelNoObject {
 public:
  explicit QelNoObject(std::source_location where = std::source_location::current()) { QelKvonull(where); }
  template <class T>
  operator T*() const {
    return nullptr;
  }
  operator bool() const { return false; }
};

// A state that should not occur.
QEL_EXPORT void qelkvoerror(std::source_location where = std::source_location::current());
QEL_EXPORT void kvoier(int number, const void* object, int,
                       std::source_location where = std::source_location::current());
// Reports the first call, when the counter is 0, and sets it to 1. Null as text stands for the operation.
QEL_EXPORT void qelkvoerrordebugoneshotormore(int& counter, const char* text = nullptr,
                                              std::source_location where = std::source_location::current());
// An object's equations are locked, unlocked or asked for in the wrong order; the tag tells how.
QEL_EXPORT void QelTwxEquationError(const void* object, const char* tag, const void*, int,
                                    std::source_location where = std::source_location::current());
QEL_EXPORT void QelSysCheckFailure(const char* text, const char* file, int line);

// A broken invariant. Guards that catch the modeler's own errors let it pass; a host may catch it to let the
// user save.
class QEL_EXPORT QelFatalException : public std::logic_error {
 public:
  using std::logic_error::logic_error;
  ~QelFatalException() override;
};

// Writes text, file and line to the standard error stream and throws QelFatalException with the text.
[[noreturn]] QEL_EXPORT void QelFatalError(const char* text, const char* file, int line);

namespace QelReportDetail {
[[noreturn]] QEL_EXPORT void AssertionFailed(const char* conditionText, const std::source_location& where);
}

// Fatal error "AssertionFailed:" and the text of the condition, unless it holds. Not for destructors.
inline void QelAssert(bool condition, const char* conditionText,
                      std::source_location where = std::source_location::current()) {
  if (!condition) [[unlikely]]
    QelReportDetail::AssertionFailed(conditionText, where);
}
