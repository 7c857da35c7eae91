#pragma once

#include "platform/framework/QelGeometricType.h"
#include "platform/objects/QelKvoStreamAttribute.h"

class QelCloneManager;
class QelIKvoUnknown;
class QelKvoObject;
class QelKvoOutput;
class QelTransfoManager;

// Geometry that another software supplies. The library's foreign curve, p-curve and surface ask it every
// question that they are asked. It is attached to its object as an attribute, under an identifier that can
// make an empty one, and is saved and loaded with the object.
//
// Data that changes by itself must tell it, by IsModified of its object's implementation (GetImplKvo). Or the
// boxes of all that stands on it stay as they were.
//
// Whoever makes data holds its first reference. Giving it to a creation method hands that over.
class QEL_EXPORT QelForeignGeometryData : public QelKvoStreamAttribute {
 public:
  // New data for a copy of the object, with its links as the manager gives them; null when there is none.
  // Nothing has moved yet.
  virtual QelForeignGeometryData* Clone(QelCloneManager& manager) const = 0;
  // Applies the manager's transformation. When QelIsoSimilitudeFixed holds for the manager, parameters grow
  // with the object: the data multiplies them by the ratio. Otherwise they stay.
  virtual void Move3D(QelTransfoManager& manager) = 0;
  virtual void Dump(QelKvoOutput& output) const;

  bool IsNeededByRecords() const override { return true; }
  // Not counted; null while the data is on no object.
  void SetOwningObject(QelIKvoUnknown* owner) override { _owner = owner; }
  QelIKvoUnknown* GetOwningObject() const { return _owner; }

 protected:
  // The implementation of the owner, whose general operations serve as defaults. Throws when the data is on
  // no object of that type.
  const QelKvoObject& GetOwner(QelGeometricType type) const;

 private:
  QelIKvoUnknown* _owner = nullptr;
};
