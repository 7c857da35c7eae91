#pragma once

#include <cstddef>
#include <cstdint>

#include "platform/framework/QelError.h"

// What the numbered errors say: name, number, sentence. 0x20008 has two meanings: the first is that of input
// errors, the second that of internal ones.
// clang-format off
#define QEL_NUMBERED_ERRORS(Row) \
  Row(QelErrorOutsideSupport, 4,       "The object lies outside the limits of its support") \
  Row(QelErrorNoObject,       0x20001, "A needed object is missing") \
  Row(QelErrorBadData,        0x20002, "The object cannot be created from this data") \
  Row(QelErrorNoInterface,    0x20003, "The object has no interface") \
  Row(QelErrorTooFew,         0x20005, "Too few items are given") \
  Row(QelErrorIndex,          0x20006, "The index lies outside its range") \
  Row(QelErrorNotBelow,       0x20007, "The value is not below its upper neighbour") \
  Row(QelErrorNotAbove,       0x20008, "The value is not above its lower limit") \
  Row(QelErrorNotPossible,    0x20008, "The operation is not possible on this object") \
  Row(QelErrorOutOfRange,     0x20009, "The value lies outside its range") \
  Row(QelErrorNoLimits,       0x2000A, "The limits are not defined") \
  Row(QelErrorNoParam,        0x2000B, "The point has no parameter on the support") \
  Row(QelErrorLeavesSupport,  0x2000D, "The curve leaves the limits of its support") \
  Row(QelErrorWrongKind,      0x2000E, "The object is of the wrong kind") \
  Row(QelErrorHoldsNothing,   0x2000F, "The object holds nothing to answer with") \
  Row(QelErrorManyParams,     0x20011, "The point has no single parameter on the surface") \
  Row(QelErrorOnePoint,       0x20013, "At least two points are needed") \
  Row(QelErrorNotRegular,     0x20014, "The surface would not be regular") \
  Row(QelErrorNotOfEdge,      0x20019, "The curve does not belong to this edge curve, or has no usable limits") \
  Row(QelErrorSameCurve,      0x2001A, "The two curves must be different") \
  Row(QelErrorEmptyInterval,  0x2001E, "The interval is reversed or empty") \
  Row(QelErrorMoreThanTurn,   0x2001F, "The range is longer than one turn")
// clang-format on

#define QEL_ERROR_NAME(name, number, sentence) name = number,
enum QelGeometricObjectsErrorNumber : std::uint32_t { QEL_NUMBERED_ERRORS(QEL_ERROR_NAME) };
#undef QEL_ERROR_NAME

// A caller's value is refused.
class QEL_EXPORT QelGeometricObjectsInputError final : public QelErrorClass<QelGeometricObjectsInputError> {
 public:
  static constexpr const char* kName = "QelGeometricObjectsInputError";
  explicit QelGeometricObjectsInputError(std::uint32_t code);
};

// An operation can't be done, or isn't offered by this kind of object.
class QEL_EXPORT QelGeometricObjectsInternalError final
    : public QelErrorClass<QelGeometricObjectsInternalError> {
 public:
  static constexpr const char* kName = "QelGeometricObjectsInternalError";
  explicit QelGeometricObjectsInternalError(std::uint32_t code);
};

// Errors whose sentences stand in a catalogue under a message id; an unknown id is its own sentence.
class QEL_EXPORT QelGeoObIntError final : public QelErrorClass<QelGeoObIntError> {
 public:
  static constexpr const char* kName = "QelGeoObIntError";
  QelGeoObIntError(std::uint32_t number, const char* messageId,
                   const char* catalogue = "QelGeometricObjects");
};

class QEL_EXPORT QelGeoObInError : public QelErrorClass<QelGeoObInError> {
 public:
  static constexpr const char* kName = "QelGeoObInError";
  QelGeoObInError(std::uint32_t number, const char* messageId, const char* catalogue = "QelGeometricObjects");
};

// The software that defines a foreign geometry isn't known here. Its two names are also the error's texts.
class QEL_EXPORT QelGeoObInErrorDataKvo final
    : public QelErrorClass<QelGeoObInErrorDataKvo, QelGeoObInError> {
 public:
  static constexpr const char* kName = "QelGeoObInErrorDataKvo";
  QelGeoObInErrorDataKvo(std::uint32_t number, const char* messageId,
                         const char* catalogue = "QelGeometricObjects");
  QelError& SetData(const char* first, const char* second) { return SetParameters(2, first, second); }
};

// No memory for a buffer whose size came from data.
class QEL_EXPORT QelKvoNoMoreMemoryError final : public QelErrorClass<QelKvoNoMoreMemoryError> {
 public:
  static constexpr const char* kName = "QelKvoNoMoreMemoryError";
  explicit QelKvoNoMoreMemoryError(std::size_t bytes);
};
