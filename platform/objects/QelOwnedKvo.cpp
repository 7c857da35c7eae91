/*
 * Builds the class description on the first call, with that of QelGeometryKvo as its parent, and
 * shares it afterwards.
 */
#include "platform/objects/QelOwnedKvo.h"

const QelMetaClass& QelOwnedKvo::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelGeometryKvo::MetaObject(),
                                 sizeof(QelOwnedKvo));
  return meta;
}

const QelMetaClass& QelOwnedKvo::GetMetaObject() const { return MetaObject(); }
