/*
 * Connects each named version with its definition in the registry. The bodies read alike, but
 * kNumber is that of the struct the method belongs to. Repeated calls give the same object, and a
 * number that IsValid refuses would give null.
 */
#include "platform/stream/QelKvoVersions.h"

QelKvoVersionDefinition* QelKvoVersionV2R0::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
QelKvoVersionDefinition* QelKvoVersionV2R1::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
QelKvoVersionDefinition* QelKvoVersionV2R2::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
QelKvoVersionDefinition* QelKvoVersionFyl4::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
QelKvoVersionDefinition* QelKvoVersionFyl5::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
QelKvoVersionDefinition* QelKvoVersionFyl6::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
QelKvoVersionDefinition* QelKvoVersionY8_11::GetDefinition() {
  return QelKvoVersionDefinition::QueryVersionDefinition(kNumber);
}
