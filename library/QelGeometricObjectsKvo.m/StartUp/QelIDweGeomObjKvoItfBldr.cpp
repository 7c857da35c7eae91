/*
 * Gives the builder interface its metaclass and finds the registered builder by its identifier.
 * The first successful search is kept in an atomic pointer, and later calls return it without
 * asking the object builder again.
 */
#include "library/QelGeometricObjectsKvo.m/StartUp/QelIDweGeomObjKvoItfBldr.h"

#include <atomic>

#include "platform/framework/QelKvoObjectBuilder.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelInterfaceIdentifiers.h"

const QelMetaClass& QelIDweGeomObjKvoItfBldr::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Builder, &QelBaseUnknown::MetaObject(),
                                 sizeof(QelIDweGeomObjKvoItfBldr), "QelNull", IID_QelIDweGeomObjKvoItfBldr);
  return meta;
}

const QelMetaClass& QelIDweGeomObjKvoItfBldr::GetMetaObject() const { return MetaObject(); }

QelIDweGeomObjKvoItfBldr* QelKvoGetGeomObjKvoItfBldr() {
  static std::atomic<QelIDweGeomObjKvoItfBldr*> known{nullptr};
  if (QelIDweGeomObjKvoItfBldr* const builder = known) return builder;
  QelBaseUnknown* const found = QelKvoObjectBuilder::GetSingleton().Find(IID_QelIDweGeomObjKvoItfBldr);
  if (!found) QelSysCheckFailure("ExpressionCheck:pBuilder != NULL", "QelIDweGeomObjKvoItfBldr", __LINE__);
  // Should the failed check return, null is stored here. That equals the state before any search,
  // so the next call searches again.
  known = static_cast<QelIDweGeomObjKvoItfBldr*>(found);
  return known;
}
