#pragma once

#include <atomic>
#include <cstdint>

#include "platform/framework/QelExport.h"

// Debug switches are environment variables. Some change results, so all of them count as absent unless
// the variable "QelKvoDebugAvailable" holds an integer other than 0 when this is asked for the first time.
QEL_EXPORT bool QelKvoDebugAvailable();

// The environment variable, with or without debugging; null when absent.
QEL_EXPORT const char* QelGetEnv(const char* name);
// The same as an integer; 0 when absent or no number.
QEL_EXPORT int QelGetIntegerEnv(const char* name);

// An integer that can be changed while the program runs, and that what is being traced looks at.
class QEL_EXPORT QelTrace {
 public:
  explicit QelTrace(int value) : _value(value) {}
  int GetValue() const { return _value.load(std::memory_order_relaxed); }
  void SetValue(int value) { _value.store(value, std::memory_order_relaxed); }

 private:
  std::atomic<int> _value;
};

struct QEL_EXPORT QelMathDebug {
  static int _integerGetEnv(const char* name);         // 0 when absent or no number
  static const char* _stringGetEnv(const char* name);  // null when absent
  static double _doubleGetEnv(const char* name);       // 0.0 when absent, no number, or not finite

  static QelMathDebug* GetDebugOnly();  // null unless debugging is available
  // The trace of that name. It starts with the value of the switch of the same name and lives as long as the
  // process.
  QelTrace* CreateTrace(const char* name, const char* description, int kind, const char* output, int size);
};

struct QEL_EXPORT QelGeoDebug {
  // Tag of the object whose life is followed, 0 for none.
  static std::uint32_t QelKvoFollowTag_Tag;
};

// Ends the process at once: flushes the standard streams and runs no destructor.
[[noreturn]] QEL_EXPORT void QelExit(int status);
