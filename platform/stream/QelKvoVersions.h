/*
 * Pairs each named version's number with access to its definition. The numbers rise but leave
 * gaps, such as 1006 between 1005 and 1007. A new struct here isn't enough for corrections: Find
 * sees only the numbers listed in kNamedVersions, which must be extended as well.
 */
#pragma once

#include "platform/stream/QelKvoVersionDefinition.h"

// The versions with a name. Types are registered under the first version that has them.

struct QEL_EXPORT QelKvoVersionV2R0 {
  static constexpr int kNumber = 1000;
  static QelKvoVersionDefinition* GetDefinition();
};
struct QEL_EXPORT QelKvoVersionV2R1 {
  static constexpr int kNumber = 1001;
  static QelKvoVersionDefinition* GetDefinition();
};
struct QEL_EXPORT QelKvoVersionV2R2 {
  static constexpr int kNumber = 1002;
  static QelKvoVersionDefinition* GetDefinition();
};
struct QEL_EXPORT QelKvoVersionFyl4 {
  static constexpr int kNumber = 1005;
  static QelKvoVersionDefinition* GetDefinition();
};
struct QEL_EXPORT QelKvoVersionFyl5 {
  static constexpr int kNumber = 1007;
  static QelKvoVersionDefinition* GetDefinition();
};
struct QEL_EXPORT QelKvoVersionFyl6 {
  static constexpr int kNumber = 1010;
  static QelKvoVersionDefinition* GetDefinition();
};
struct QEL_EXPORT QelKvoVersionY8_11 {
  static constexpr int kNumber = 1012;
  static QelKvoVersionDefinition* GetDefinition();
};
