#pragma once

#include "platform/objects/QelGeometryKvo.h"

// Base of the curves' implementation classes. It adds nothing but its name.
class QEL_EXPORT QelOwnedKvo : public QelGeometryKvo {
 public:
  using QelGeometryKvo::QelGeometryKvo;

  static const char* ClassName() { return "QelOwnedKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;
};
