#pragma once

#include <cstddef>

#include "platform/framework/QelBaseUnknown.h"
#include "platform/framework/QelExport.h"
#include "platform/framework/QelMetaClass.h"

// Makes or finds the interface object of an implementation, with one reference added.
using QelTieCreator = QelBaseUnknown* (*)(QelBaseUnknown* object, QelBaseUnknown* outer);

// The process-wide dictionary: which implementation class answers which interface, and through which creator.
// Constructing a QelFillDictionary enters one record; a second record for the same pair is ignored.
class QEL_EXPORT QelFillDictionary {
 public:
  QelFillDictionary(const QelMetaClass& implementation, const QelMetaClass& itf, QelTieCreator creator,
                    const void* = nullptr, int = 1);
  // Binds a class identifier to the class that stands for it.
  QelFillDictionary(const QelIID& id, const QelIID& metaClassId, const QelMetaClass& meta,
                    const void* = nullptr);

  static std::size_t GetCount();
  // The creator entered for the class or the nearest of its bases; null when there is none.
  static QelTieCreator Find(const QelMetaClass& implementation, const QelIID& itf);
};
