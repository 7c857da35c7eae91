/*
 * Composes the text of an error and fixes it at the moment of the throw. Throw lets the concrete
 * class copy itself, and SetThrownAt stores the finished log text in that copy, where what() finds
 * it without building a string.
 */
#include "platform/framework/QelError.h"

#include <charconv>
#include <utility>

#include "platform/framework/QelString.h"

QelError::QelError(std::uint32_t code, std::string sentence, std::string messageId, std::string catalogue)
    : _code(code),
      _sentence(std::move(sentence)),
      _messageId(std::move(messageId)),
      _catalogue(std::move(catalogue)) {}

bool QelError::IsAKindOf(const char* name) const noexcept { return name && std::string_view(name) == kName; }

void QelError::AddExplanation(double number) { _explanation += QelNumberText(number); }

std::string QelError::GetText() const {
  if (!_explanation.empty()) return _explanation;
  std::string text = _sentence;
  const char* separator = ": ";
  const auto append = [&](const std::string& value) {
    text += separator + value;
    separator = ", ";
  };
  // Texts come before numbers, in whatever order they were added: the first value follows ": ",
  // the others ", ".
  for (const std::string& value : _texts) append(value);
  for (const double value : _numbers) append(QelNumberText(value));
  return text;
}

const char* QelError::what() const noexcept { return _what.empty() ? _sentence.c_str() : _what.c_str(); }

void QelError::Throw(const char* file, int line) const {
  ThrowCopy(file, line);
  // Not reached, since ThrowCopy throws; it keeps the promise of [[noreturn]] for a virtual call.
  std::terminate();
}

void QelError::SetThrownAt(const char* file, int line) {
  _file = file ? file : "";
  _line = line;
  char code[8];
  const auto end = std::to_chars(code, code + sizeof code, _code, 16).ptr;
  _what = GetText() + " [" + IsA() + " 0x" + std::string(code, end) + ", " + _file + ":" +
          std::to_string(_line) + "]";
}
