/*
 * Makes the text that stands for an object in dumps, from class name and tag.
 */
#include "platform/objects/QelKvoName.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelKvoObject.h"

std::string QelKvoName(const QelIKvoObject* object, int level) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  // Without an implementation the level doesn't matter: a live interface gives its own class name.
  if (!implementation) return object && !object->IsNull() ? object->IsA() : "NULL";
  std::string name;
  // The level is read as two bits; level 0 gives an empty text.
  if (level & 1) name = implementation->IsA();
  if (level & 2) {
    if (!name.empty()) name += '_';
    name += std::to_string(implementation->GetTag());
  }
  return name;
}

void QelKvoName(const QelIKvoObject* object, QelKvoOutput& output, int level) {
  output << QelKvoName(object, level);
}
