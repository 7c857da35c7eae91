/*
 * Finds an object's container and, through it, the tolerance to work with, and compares type
 * codes.
 */
#include "platform/objects/QelKvoFusion.h"

#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelRootSharedDataKvo.h"

QelKvoContainer* QelKvoFusion::GetImplicitOfCKvoContainer() const { return _container; }

// With the out-of-line flag the virtual method answers, since a container class can override it;
// otherwise the field is read directly.
QelKvoContainer* QelKvoFusion::GetOwningContainer() const {
  return (_flags & QelKvoFlagInterfaceOutOfLine) != 0 ? GetImplicitOfCKvoContainer() : _container;
}

const QelTolerance& QelKvoFusion::GetToleranceObject() const {
  const QelKvoContainer* const container = GetOwningContainer();
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  return data ? data->GetToleranceObject() : QelGetDefaultTolerance();
}

// The codes must be equal, so a derived type isn't the same. A null argument gives 0.
int QelKvoFusion::IsSameTypeAs(const QelIKvoUnknown* other) const {
  QelBaseUnknown* const implementation = other ? const_cast<QelIKvoUnknown*>(other)->GetImpl() : nullptr;
  const QelKvoObject* const object = implementation ? implementation->CastToKvoObject() : nullptr;
  return object && object->GetVolatileType() == GetVolatileType() ? 1 : 0;
}
