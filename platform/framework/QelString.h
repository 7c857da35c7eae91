#pragma once

#include <string>
#include <utility>

#include "platform/framework/QelExport.h"

// Texts are UTF-8 everywhere.
using QelString = std::string;

// A number as text. The format is "%g", or "%12g" for at least 12 characters with blanks on the left. The
// decimal sign is a point, whatever locale the program has set.
QEL_EXPORT std::string QelNumberText(double value, const char* format = "%g");

class QEL_EXPORT QelUnicodeString : public std::string {
 public:
  using std::string::string;
  QelUnicodeString() = default;
  QelUnicodeString(std::string text) : std::string(std::move(text)) {}

  static QelUnicodeString BuildFromNum(double value, const char* format = "%g") {
    return QelNumberText(value, format);
  }
  QelUnicodeString& Append(const std::string& text) {
    append(text);
    return *this;
  }
};
