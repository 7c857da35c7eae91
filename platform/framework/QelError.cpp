#include "platform/framework/QelError.h"

#include <charconv>
#include <utility>

#include "platform/framework/QelString.h"

QelError::QelError(std::uint32_t code, std::string sentence, std::string messageId, std::string catalogue)
    : code_(code),
      sentence_(std::move(sentence)),
      messageId_(std::move(messageId)),
      catalogue_(std::move(catalogue)) {}

bool QelError::IsAKindOf(const char* name) const noexcept { return name && std::string_view(name) == kName; }

std::string QelError::GetText() const {
  std::string text = sentence_;
  const char* separator = ": ";
  const auto append = [&](const std::string& value) {
    text += separator + value;
    separator = ", ";
  };
  for (const std::string& value : texts_) append(value);
  for (const double value : numbers_) append(QelNumberText(value));
  return text;
}

const char* QelError::what() const noexcept { return what_.empty() ? sentence_.c_str() : what_.c_str(); }

void QelError::Throw(const char* file, int line) const {
  ThrowCopy(file, line);
  std::terminate();
}

void QelError::SetThrownAt(const char* file, int line) {
  file_ = file ? file : "";
  line_ = line;
  char code[8];
  const auto end = std::to_chars(code, code + sizeof code, code_, 16).ptr;
  what_ = GetText() + " [" + IsA() + " 0x" + std::string(code, end) + ", " + file_ + ":" +
          std::to_string(line_) + "]";
}
