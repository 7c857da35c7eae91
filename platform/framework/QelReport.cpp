#include "platform/framework/QelReport.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <string>
#include <type_traits>

#include "platform/framework/QelDebug.h"

namespace {

const char* KindName(QelReportKind kind) {
  switch (kind) {
    case QelReportKind::NullPointer:
      return "null pointer";
    case QelReportKind::Unexpected:
      return "unexpected state";
    case QelReportKind::Numbered:
      return "numbered report";
    case QelReportKind::OneShot:
      return "first occurrence";
    case QelReportKind::Equation:
      return "equation error";
    case QelReportKind::Freeze:
      return "change of a frozen object";
    case QelReportKind::Tolerance:
      return "tolerance";
    case QelReportKind::SystemCheck:
      return "system check";
  }
  return "report";
}

void WriteReport(const QelReport& report, void*) {
  if (!QelKvoDebugAvailable()) return;
  std::string details;
  if (report.number != 0) details += ", number " + std::to_string(report.number);
  if (report.object) {
    char address[32];
    std::snprintf(address, sizeof address, ", object %p", report.object);
    details += address;
  }
  std::fprintf(stderr, "%s: %s%s, %s:%u\n", KindName(report.kind), report.text, details.c_str(),
               report.file ? report.file : "?", report.line);
}

struct Handler {
  std::mutex mutex;
  QelReportHandler function = &WriteReport;
  void* context = nullptr;
};

// Made without memory, of which there may be none left to report, and used until the very end of the process.
Handler& TheHandler() {
  static constinit Handler handler;
  static_assert(std::is_trivially_destructible_v<Handler>);
  return handler;
}

void Report(QelReportKind kind, const char* text, const void* object, int number,
            const std::source_location& where) {
  QelMakeReport({kind, text, object, number, where.file_name(), where.line()});
}

}  // namespace

void QelSetReportHandler(QelReportHandler handler, void* context) {
  Handler& current = TheHandler();
  const std::scoped_lock lock(current.mutex);
  current.function = handler ? handler : &WriteReport;
  current.context = handler ? context : nullptr;
}

void QelMakeReport(const QelReport& report) {
  Handler& current = TheHandler();
  std::unique_lock lock(current.mutex);
  const QelReportHandler function = current.function;
  void* const context = current.context;
  lock.unlock();  // a handler may report itself
  function(report, context);
}

void QelKvonull(std::source_location where) {
  Report(QelReportKind::NullPointer, where.function_name(), nullptr, 0, where);
}

void QelKvonull(const char* file, int line) {
  QelMakeReport({QelReportKind::NullPointer, "a needed object is missing", nullptr, 0, file,
                 line > 0 ? static_cast<unsigned>(line) : 0u});
}

void qelkvoerror(std::source_location where) {
  Report(QelReportKind::Unexpected, where.function_name(), nullptr, 0, where);
}

void kvoier(int number, const void* object, int, std::source_location where) {
  Report(QelReportKind::Numbered, where.function_name(), object, number, where);
}

void qelkvoerrordebugoneshotormore(int& counter, const char* text, std::source_location where) {
  // The counter stays at 1: a second call tells nothing new, and it can't overflow.
  if (std::atomic_ref(counter).exchange(1, std::memory_order_relaxed) == 0) {
    Report(QelReportKind::OneShot, text ? text : where.function_name(), nullptr, 1, where);
  }
}

void QelTwxEquationError(const void* object, const char* tag, const void*, int number,
                         std::source_location where) {
  Report(QelReportKind::Equation, tag ? tag : "", object, number, where);
}

void QelSysCheckFailure(const char* text, const char* file, int line) {
  QelMakeReport({QelReportKind::SystemCheck, text ? text : "", nullptr, 0, file,
                 line > 0 ? static_cast<unsigned>(line) : 0u});
}

QelFatalException::~QelFatalException() = default;

void QelFatalError(const char* text, const char* file, int line) {
  std::fprintf(stderr, "%s (%s:%d)\n", text, file, line);
  throw QelFatalException(text);
}

void QelReportDetail::AssertionFailed(const char* conditionText, const std::source_location& where) {
  const std::string text = std::string("AssertionFailed:") + conditionText;
  QelFatalError(text.c_str(), where.file_name(), static_cast<int>(where.line()));
}
