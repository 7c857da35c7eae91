#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareGeometryKvo.h"

QelKvoDebugImpl* QelKvoDebugImpl::_TheOne = nullptr;

QelKvoDebugImpl::QelKvoDebugImpl() { _TheOne = this; }

QelKvoDebugImpl::~QelKvoDebugImpl() { _TheOne = nullptr; }

QelCompareGeometry* QelKvoDebugImpl::_CreateCompareGeometry(QelCompareContext* context) {
  return new QelCompareGeometryKvo(context);
}
