#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"

#include <vector>

#include "platform/stream/QelKvoVersions.h"

#define QEL_KVO_CLASS(Impl, Version) QelKvoClassEntry QelKvoClassEntryOf##Impl();
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClasses.def"
#undef QEL_KVO_CLASS

std::span<const QelKvoListedClass> QelKvoGetClassList() {
  static const std::vector<QelKvoListedClass> classes{
#define QEL_KVO_CLASS(Impl, Version) {QelKvoClassEntryOf##Impl(), Version::GetDefinition()},
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClasses.def"
#undef QEL_KVO_CLASS
  };
  return classes;
}
