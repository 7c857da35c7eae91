#pragma once

#include "platform/framework/QelBaseUnknown.h"

// Makes the newer family of interfaces for geometric objects. Another library defines and registers it; here
// it has only its name and identifier.
class QEL_EXPORT QelIDweGeomObjKvoItfBldr : public QelBaseUnknown {
 public:
  static const char* ClassName() { return "QelIDweGeomObjKvoItfBldr"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;
  static const QelIID& ClassId() { return MetaObject().ClassId(); }
};

// The registered builder, which is kept once it is found. None: a failed system check, and null.
QEL_EXPORT QelIDweGeomObjKvoItfBldr* QelKvoGetGeomObjKvoItfBldr();
