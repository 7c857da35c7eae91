#pragma once

#include <cstddef>
#include <cstdint>

#include "platform/framework/QelError.h"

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
