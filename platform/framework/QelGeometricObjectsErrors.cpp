/*
 * Gives each error class its sentence. Numbered errors look theirs up by code, the others by
 * message id in a catalogue, and both lookups have a fallback, so an unknown key still yields a
 * text. The constructors pass the result to the base class, which stores it.
 */
#include "platform/framework/QelGeometricObjectsErrors.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <string>
#include <string_view>

namespace {

struct NumberedSentence {
  std::uint32_t code;
  const char* sentence;
};
#define QEL_ERROR_ROW(name, number, sentence) {name, sentence},
// The order of the rows matters. FindNumbered answers the first row with a code, and kNotPossible
// takes the row right after the first one with 0x20008. A row inserted between QelErrorNotAbove
// and QelErrorNotPossible would lend its sentence to internal errors.
constexpr NumberedSentence kNumbered[] = {QEL_NUMBERED_ERRORS(QEL_ERROR_ROW)};
#undef QEL_ERROR_ROW

struct CatalogueSentence {
  std::string_view id;
  const char* sentence;
};
constexpr CatalogueSentence kCatalogue[] = {
    {"GeoObIntInvalidParameterValue", "The stored or given definition is not valid"},
    {"GeoObIntShouldBeA", "The object is not of the kind this operation needs"},
    {"GeoObIntBadGeometry", "The limits do not lie on the surface"},
    {"GeoObInInvalidPointer", "A needed object is missing"},
    {"GeoObInIncompatibleLimitAngles_ERR_1002", "The start angle is greater than the end angle"},
    {"GeoObImpossibleCreation_ERR_1015", "The ellipse does not fit on its support surface"},
    {"GeoObImpossibleCreation_ERR_1016", "The circle does not fit on its support surface"},
    {"GeoObInConeSelfIntersecting_ERR_1100", "The cone would run through its apex"},
    {"GeoObInTorusSelfIntersecting_ERR_1150", "The torus would cut through itself"},
    {"GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930",
     "The software that defines this geometry is not installed"},
};

std::string FindNumbered(std::uint32_t code) {
  for (const NumberedSentence& row : kNumbered) {
    if (row.code == code) return row.sentence;
  }
  // Eight digits hold any 32-bit code, and to_chars writes no terminating zero, so the string is
  // built from the end it returns. Code 0x20010 has no row and gives "Error 0x20010".
  char digits[8];
  return "Error 0x" + std::string(digits, std::to_chars(digits, digits + sizeof digits, code, 16).ptr);
}

// The second row of a number with two meanings.
constexpr const char* kNotPossible =
    std::find_if(std::begin(kNumbered), std::end(kNumbered),
                 [](const NumberedSentence& row) { return row.code == QelErrorNotPossible; })[1]
        .sentence;

std::string FindInCatalogue(std::string_view messageId) {
  for (const CatalogueSentence& row : kCatalogue) {
    if (row.id == messageId) return row.sentence;
  }
  return std::string(messageId);
}

}  // namespace

QelGeometricObjectsInputError::QelGeometricObjectsInputError(std::uint32_t code)
    : QelErrorClass(code, FindNumbered(code)) {}

// Both names of 0x20008 are the same number, so the class of the error has to choose the meaning:
// here the second sentence, in an input error the first.
QelGeometricObjectsInternalError::QelGeometricObjectsInternalError(std::uint32_t code)
    : QelErrorClass(code, code == QelErrorNotPossible ? kNotPossible : FindNumbered(code)) {}

QelGeoObIntError::QelGeoObIntError(std::uint32_t number, const char* messageId, const char* catalogue)
    : QelErrorClass(number, FindInCatalogue(messageId), messageId, catalogue) {}

QelGeoObInError::QelGeoObInError(std::uint32_t number, const char* messageId, const char* catalogue)
    : QelErrorClass(number, FindInCatalogue(messageId), messageId, catalogue) {}

// The sentence is looked up by the constructor of QelGeoObInError, which this call reaches through
// the inherited constructors.
QelGeoObInErrorDataKvo::QelGeoObInErrorDataKvo(std::uint32_t number, const char* messageId,
                                               const char* catalogue)
    : QelErrorClass(number, messageId, catalogue) {}

QelKvoNoMoreMemoryError::QelKvoNoMoreMemoryError(std::size_t bytes)
    : QelErrorClass(0, "There is not enough memory for so many bytes") {
  // The size is kept as a number parameter, so GetText appends it to the sentence.
  SetParameters(1, bytes);
}
