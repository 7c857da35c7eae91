#pragma once

#include <cstddef>

#include "platform/framework/QelFillDictionary.h"
#include "platform/framework/QelGeometricType.h"
#include "platform/objects/QelExportTie.h"
#include "platform/stream/QelKvoVersionDefinition.h"

// What the start-up, the streams and the size report need to know of a concrete class.
struct QelKvoClassEntry {
  const QelMetaClass* implementation;
  const QelMetaClass* itf;
  QelTieCreator tie;
  QelGeometricType typeCode;
  int persistentType;
  QelKvoVersionDefinition::Constructor constructor;
};

// Defines the entry of a class and the exported creator of its interface object. It stands in the class's
// source file, and the class has a line in QelKvoClasses.def:
//   QEL_KVO_CLASS_ENTRY(QelCircle, QelCircleKvo)
#define QEL_KVO_CLASS_ENTRY(Itf, Impl)                                                  \
  QEL_EXPORT_TIE(Itf, Impl)                                                             \
  QelKvoClassEntry QelKvoClassEntryOf##Impl() {                                         \
    return {&Impl::MetaObject(), &Itf::MetaObject(),         &CreateTIE##Itf##Impl,     \
            Impl::TypeCode,      Impl::kInfo.persistentType, &Impl::CreateInContainer}; \
  }
