#include "platform/framework/QelSoftwareConfiguration.h"

#include "platform/framework/QelReport.h"

namespace {

// Above every gate: behaviour is the newest unless someone asks for less.
std::atomic<short> processLevel{3000};

QelSoftwareConfiguration& GetProcessConfiguration() {
  static QelSoftwareConfiguration& configuration = *new QelSoftwareConfiguration;  // used until the very end
  return configuration;
}

}  // namespace

std::uint32_t QelSoftwareConfiguration::AddRef() noexcept {
  return _count.fetch_add(1, std::memory_order_relaxed) + 1;
}

std::uint32_t QelSoftwareConfiguration::Release() noexcept {
  const std::uint32_t count = _count.fetch_sub(1, std::memory_order_acq_rel) - 1;
  // The process's configuration outlives a caller who releases it once too often.
  if (count == 0 && !IsShared()) delete this;
  return count;
}

bool QelSoftwareConfiguration::IsShared() const { return this == &GetProcessConfiguration(); }

void QelSoftwareConfiguration::SetLevel(short level) {
  if (IsShared()) return qelkvoerror();
  _level = level;
}

void QelSoftwareConfiguration::SetLevel(const char* name, short level) {
  if (IsShared()) return qelkvoerror();
  _named[name ? name : ""] = level;
}

short QelSoftwareConfiguration::GetLevel() const {
  return _level ? *_level : processLevel.load(std::memory_order_relaxed);
}

short QelSoftwareConfiguration::GetLevel(const char* name) const {
  const auto found = _named.find(name ? name : "");
  return found == _named.end() ? GetLevel() : found->second;
}

int QelSoftwareConfiguration::GetValue(const char* name) const {
  const auto found = _named.find(name ? name : "");
  return found == _named.end() ? 0 : found->second;
}

QelSoftwareConfiguration* QelCreateSoftwareConfiguration(int, const QelBaseUnknown*) {
  QelSoftwareConfiguration& configuration = GetProcessConfiguration();
  configuration.AddRef();
  return &configuration;
}

short QelMathDirtyKvoLevel(int) { return processLevel.load(std::memory_order_relaxed); }

short QelMathDirtyKvoLevel(const QelSoftwareConfiguration* configuration) {
  return configuration ? configuration->GetLevel() : QelMathDirtyKvoLevel(0);
}

short GetGyvKvoLevel() { return QelMathDirtyKvoLevel(0); }

short GetKvoLevel(const QelSoftwareConfiguration* configuration, const char* name) {
  return configuration ? configuration->GetLevel(name) : QelMathDirtyKvoLevel(0);
}

void QelSetProcessKvoLevel(short level) { processLevel.store(level, std::memory_order_relaxed); }
