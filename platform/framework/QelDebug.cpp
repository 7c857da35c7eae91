#include "platform/framework/QelDebug.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <iostream>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <system_error>

namespace {

// The number at the start of a text, 0 when there is none or it is out of range. Independent of the locale.
template <class Number>
Number ReadNumber(const char* text) {
  std::string_view rest = text ? text : "";
  rest.remove_prefix(std::min(rest.find_first_not_of(" \t\n\v\f\r"), rest.size()));
  if (rest.starts_with('+') && !rest.starts_with("+-")) rest.remove_prefix(1);
  Number number{};
  const auto read = std::from_chars(rest.data(), rest.data() + rest.size(), number);
  return read.ec == std::errc() ? number : Number{};
}

bool IsDebuggingAskedFor() { return QelGetIntegerEnv("QelKvoDebugAvailable") != 0; }

struct Traces {
  std::mutex mutex;
  std::map<std::string, QelTrace, std::less<>> byName;
};

}  // namespace

bool QelKvoDebugAvailable() {
  static const bool isAvailable = IsDebuggingAskedFor();
  return isAvailable;
}

const char* QelGetEnv(const char* name) { return name ? std::getenv(name) : nullptr; }

int QelGetIntegerEnv(const char* name) { return ReadNumber<int>(QelGetEnv(name)); }

const char* QelMathDebug::_stringGetEnv(const char* name) {
  return QelKvoDebugAvailable() ? QelGetEnv(name) : nullptr;
}

int QelMathDebug::_integerGetEnv(const char* name) { return ReadNumber<int>(_stringGetEnv(name)); }

double QelMathDebug::_doubleGetEnv(const char* name) {
  const double value = ReadNumber<double>(_stringGetEnv(name));
  return std::isfinite(value) ? value : 0.0;
}

QelMathDebug* QelMathDebug::GetDebugOnly() {
  static QelMathDebug debug;
  return QelKvoDebugAvailable() ? &debug : nullptr;
}

QelTrace* QelMathDebug::CreateTrace(const char* name, const char*, int, const char*, int) {
  static Traces& traces = *new Traces;  // read until the very end of the process
  const std::string key = name ? name : "";
  const std::lock_guard lock(traces.mutex);
  return &traces.byName.try_emplace(key, _integerGetEnv(key.c_str())).first->second;
}

// Read while the library is loaded, which must not be the first question: a host may still switch debugging
// on.
std::uint32_t QelGeoDebug::QelKvoFollowTag_Tag =
    IsDebuggingAskedFor() ? static_cast<std::uint32_t>(QelGetIntegerEnv("QelKvoFollowTag_Tag")) : 0;

void QelExit(int status) {
  std::cout.flush();
  std::cerr.flush();
  std::clog.flush();
  std::fflush(nullptr);
  std::_Exit(status);
}
