#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"

#include <vector>

#include "platform/stream/QelKvoVersions.h"

#define QEL_KVO_CLASS(Impl, Version) QelKvoClassEntry QelKvoClassEntryOf##Impl();
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClasses.def"
#undef QEL_KVO_CLASS

std::span<const QelKvoListedClass> QelKvoGetClassList() {
  // Lives until the process ends: a host may still save while its static objects go.
  static const auto& classes = *new std::vector<QelKvoListedClass>{
#define QEL_KVO_CLASS(Impl, Version) {QelKvoClassEntryOf##Impl(), Version::GetDefinition()},
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClasses.def"
#undef QEL_KVO_CLASS
  };
  return classes;
}
