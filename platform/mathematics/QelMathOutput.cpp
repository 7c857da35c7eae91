/*
 * Writes points and vectors as text. The four operators hand a prefix and a dimension to one
 * template, which builds the whole text first and then sends it to the output once.
 */
#include "platform/mathematics/QelMathOutput.h"

#include <string>

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/mathematics/QelMathVector2D.h"

namespace {

// One item, so that a width asked for counts for the whole.
template <int dimension, class Value>
QelKvoOutput& WriteCoordinates(QelKvoOutput& out, const char* prefix, const Value& value) {
  std::string text = "( ";
  for (int i = 0; i < dimension; ++i) {
    if (i > 0) text += ", ";
    text += prefix;
    // The letter is picked by position, so the dimension can be 3 at most; with prefix d and i = 1
    // the name becomes dy.
    text += "xyz"[i];
    text += '=' + out.FormatNumber(value[i]);
  }
  return out << text + " )";
}

}  // namespace

QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathPoint& point) {
  return WriteCoordinates<3>(out, "", point);
}
QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathVector& vector) {
  return WriteCoordinates<3>(out, "d", vector);
}
QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathPoint2D& point) {
  return WriteCoordinates<2>(out, "", point);
}
QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathVector2D& vector) {
  return WriteCoordinates<2>(out, "d", vector);
}
