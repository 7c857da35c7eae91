/*
 * Turns each item into text first and sends it through the string_view operator, which applies the
 * pending width and writes to the stream that GetStream picks at that moment. Memory and file
 * outputs own their stream; the standard and error outputs look in the shared redirection table
 * before falling back to std::cout or std::cerr. Numbers are formatted with to_chars, which keeps
 * the locale out of the text.
 */
#include "platform/framework/QelKvoOutput.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <iostream>
#include <sstream>
#include <utility>

#include "platform/framework/QelDebug.h"

namespace {

constexpr int kUsualPrecision = 15;       // 1235 * 0.001 is shown as 1.235
constexpr int kPersistentPrecision = 30;  // every digit counts when texts are compared

// Where the standard and the error output go instead; the stream is that of the output at the time of the
// redirection.
struct Redirection {
  QelKvoOutput* target = nullptr;
  std::ostream* stream = nullptr;
};
// Indexed by mode - 1: 0 for the standard output, 1 for the error output. No lock guards it.
Redirection redirections[2];

std::unique_ptr<std::ostream> OpenOwnStream(int mode, const char* file) {
  if (mode == QelKvoOutput::Memory) {
    auto memory = std::make_unique<std::ostringstream>();
    memory->exceptions(std::ios::badbit);  // without memory the text would only end early
    return memory;
  }
  if (mode == QelKvoOutput::File) return std::make_unique<std::ofstream>(file ? file : "");
  // The remaining modes own nothing; GetStream relies on this null to tell them apart.
  return nullptr;
}

template <class Integer>
std::string IntegerText(Integer value, int base = 10) {
  // The longest decimal, -9223372036854775808, takes 20 characters, and 64 bits in hexadecimal
  // take 16. to_chars writes no terminator, so its end pointer bounds the string.
  char digits[24];
  return {digits, std::to_chars(digits, digits + sizeof digits, value, base).ptr};
}

}  // namespace

QelKvoOutput::QelKvoOutput(int mode, const char* file)
    : _mode(mode), _precision(kUsualPrecision), _own(OpenOwnStream(mode, file)) {}

QelKvoOutput::~QelKvoOutput() = default;

QelKvoOutput& QelKvoOutput::GetOut() {
  static QelKvoOutput& output = *new QelKvoOutput(StandardOutput);  // used until the very end of the process
  return output;
}

QelKvoOutput& QelKvoOutput::GetErr() {
  static QelKvoOutput& output = *new QelKvoOutput(ErrorOutput);
  return output;
}

QelKvoOutput& QelKvoOutput::GetOdt() {
  // Chosen at the first call and kept from then on.
  static QelKvoOutput& output = *new QelKvoOutput(QelKvoDebugAvailable() ? ErrorOutput : Nowhere);
  return output;
}

QelKvoOutput* QelKvoOutput::Redirect(int mode, QelKvoOutput* target) {
  if (mode != StandardOutput && mode != ErrorOutput) return nullptr;
  Redirection& redirection = redirections[mode - 1];
  QelKvoOutput* const previous = redirection.target;
  // The target's stream is looked up now, not at each write, so two outputs redirected to each
  // other can't loop. The target must outlive the redirection.
  redirection = {target, target ? target->GetStream() : nullptr};
  return previous;
}

std::ostream* QelKvoOutput::GetStream() const {
  if (_own) return _own.get();
  if (_mode != StandardOutput && _mode != ErrorOutput) return nullptr;
  // Tests the target and not the stream: a target that writes nowhere has a null stream, and the
  // text is then dropped instead of reaching the console.
  if (const Redirection& redirection = redirections[_mode - 1]; redirection.target) return redirection.stream;
  return _mode == StandardOutput ? &std::cout : &std::cerr;
}

std::string QelKvoOutput::GetText() const {
  // The cast holds because OpenOwnStream makes an ostringstream for this mode.
  return _mode == Memory ? static_cast<const std::ostringstream&>(*_own).str() : std::string();
}

int QelKvoOutput::precision(int digits) { return std::exchange(_precision, digits); }

void QelKvoOutput::SetDedicatedToPersistentData(unsigned char on) {
  _isPersistent = on != 0;
  // Overwrites a precision set by hand, also when the mode doesn't change.
  _precision = _isPersistent ? kPersistentPrecision : kUsualPrecision;
}

std::string QelKvoOutput::FormatNumber(double value) const {
  // One text for every NaN, whatever its sign bit.
  if (std::isnan(value)) return "nan";
  // -0.0 == 0.0 is true, so both zeros become the positive one.
  const double shown = _isPersistent && value == 0.0 ? 0.0 : value;
  char digits[32];
  // The persistent 30 becomes 17, enough to tell any two doubles apart; 0 and negative values
  // become 1.
  const int count = std::clamp(_precision, 1, 17);
  return {digits,
          std::to_chars(digits, digits + sizeof digits, shown, std::chars_format::general, count).ptr};
}

QelKvoOutput& QelKvoOutput::operator<<(std::string_view text) {
  std::ostream* const stream = GetStream();
  // Writes the width only when there is one: threads share the standard outputs.
  if (_width > 0) {
    // The width is used up even without a stream. With width 5, "ab" gets 3 blanks; a longer text
    // is written whole.
    const auto width = static_cast<std::size_t>(std::exchange(_width, 0));
    if (stream && text.size() < width) *stream << std::string(width - text.size(), ' ');
  }
  if (stream) stream->write(text.data(), static_cast<std::streamsize>(text.size()));
  return *this;
}

QelKvoOutput& QelKvoOutput::operator<<(const char* text) {
  // Null leaves a pending width for the next item.
  return text ? *this << std::string_view(text) : *this;
}
QelKvoOutput& QelKvoOutput::operator<<(char character) { return *this << std::string_view(&character, 1); }
QelKvoOutput& QelKvoOutput::operator<<(int value) { return *this << IntegerText(value); }
QelKvoOutput& QelKvoOutput::operator<<(unsigned value) { return *this << IntegerText(value); }
QelKvoOutput& QelKvoOutput::operator<<(long value) { return *this << IntegerText(value); }
QelKvoOutput& QelKvoOutput::operator<<(unsigned long value) { return *this << IntegerText(value); }
QelKvoOutput& QelKvoOutput::operator<<(long long value) { return *this << IntegerText(value); }
QelKvoOutput& QelKvoOutput::operator<<(unsigned long long value) { return *this << IntegerText(value); }
QelKvoOutput& QelKvoOutput::operator<<(double value) { return *this << FormatNumber(value); }
QelKvoOutput& QelKvoOutput::operator<<(const void* address) {
  return *this << IntegerText(reinterpret_cast<std::uintptr_t>(address), 16);
}
QelKvoOutput& QelKvoOutput::operator<<(QelKvoWidth width) {
  _width = width.value;
  return *this;
}
