#include "platform/framework/QelGeometricObjectsErrors.h"

#include <charconv>
#include <string>
#include <string_view>

namespace {

struct NumberedSentence {
  std::uint32_t code;
  const char* input;
  const char* internal;  // null: the same
};
constexpr NumberedSentence kNumbered[] = {
    {4, "The object lies outside the limits of its support", nullptr},
    {0x20001, "A needed object is missing", nullptr},
    {0x20002, "The object cannot be created from this data", nullptr},
    {0x20003, "The object has no interface", nullptr},
    {0x20005, "Too few items are given", nullptr},
    {0x20006, "The index lies outside its range", nullptr},
    {0x20007, "The value is not below its upper neighbour", nullptr},
    {0x20008, "The value is not above its lower limit", "The operation is not possible on this object"},
    {0x20009, "The value lies outside its range", nullptr},
    {0x2000A, "The limits are not defined", nullptr},
    {0x2000B, "The point has no parameter on the support", nullptr},
    {0x2000D, "The curve leaves the limits of its support", nullptr},
    {0x2000E, "The object is of the wrong kind", nullptr},
    {0x2000F, "The object holds nothing to answer with", nullptr},
    {0x20011, "The point has no single parameter on the surface", nullptr},
    {0x20013, "At least two points are needed", nullptr},
    {0x20014, "The surface would not be regular", nullptr},
    {0x20019, "The curve does not belong to this edge curve, or has no usable limits", nullptr},
    {0x2001A, "The two curves must be different", nullptr},
    {0x2001E, "The interval is reversed or empty", nullptr},
    {0x2001F, "The range is longer than one turn", nullptr},
};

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

std::string FindNumbered(std::uint32_t code, bool isInternal) {
  for (const NumberedSentence& row : kNumbered) {
    if (row.code == code) return isInternal && row.internal ? row.internal : row.input;
  }
  char digits[8];
  return "Error 0x" + std::string(digits, std::to_chars(digits, digits + sizeof digits, code, 16).ptr);
}

std::string FindInCatalogue(std::string_view messageId) {
  for (const CatalogueSentence& row : kCatalogue) {
    if (row.id == messageId) return row.sentence;
  }
  return std::string(messageId);
}

}  // namespace

QelGeometricObjectsInputError::QelGeometricObjectsInputError(std::uint32_t code)
    : QelErrorClass(code, FindNumbered(code, false)) {}

QelGeometricObjectsInternalError::QelGeometricObjectsInternalError(std::uint32_t code)
    : QelErrorClass(code, FindNumbered(code, true)) {}

QelGeoObIntError::QelGeoObIntError(std::uint32_t number, const char* messageId, const char* catalogue)
    : QelErrorClass(number, FindInCatalogue(messageId), messageId, catalogue) {}

QelGeoObInError::QelGeoObInError(std::uint32_t number, const char* messageId, const char* catalogue)
    : QelErrorClass(number, FindInCatalogue(messageId), messageId, catalogue) {}

QelGeoObInErrorDataKvo::QelGeoObInErrorDataKvo(std::uint32_t number, const char* messageId,
                                               const char* catalogue)
    : QelErrorClass(number, messageId, catalogue) {}

QelKvoNoMoreMemoryError::QelKvoNoMoreMemoryError(std::size_t bytes)
    : QelErrorClass(0, "There is not enough memory for so many bytes") {
  SetParameters(1, bytes);
}
