#include "platform/framework/QelString.h"

#include <charconv>
#include <cmath>
#include <cstddef>
#include <string_view>

std::string QelNumberText(double value, const char* format) {
  // Of the format only the width matters: what stands between '%' and 'g'.
  const std::string_view pattern = format ? format : "";
  std::size_t width = 0;
  if (pattern.size() > 2) std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), width);

  // A NaN has a sign that means nothing.
  const double shown = std::isnan(value) ? std::abs(value) : value;
  char digits[32];
  const auto end = std::to_chars(digits, digits + sizeof digits, shown, std::chars_format::general, 6).ptr;
  const std::string text(digits, end);
  return text.size() < width ? std::string(width - text.size(), ' ') + text : text;
}
