#pragma once

#include <cstddef>

#include "platform/framework/QelLists.h"
#include "platform/objects/QelKvoAttribute.h"

class QelIKvoUnknown;
class QelKvoAttrId;
class QelKvoStream;

// An attribute that can be saved with its object. An object has at most one of each identifier.
class QEL_EXPORT QelKvoStreamAttribute : public QelKvoAttribute {
 public:
  virtual const QelKvoAttrId* GetAttrId() const = 0;
  // True when other objects evaluate this one through the attribute: it's then read together with its object.
  virtual bool IsNeededByRecords() const;
  // Told by the object that it's put on, and with null when it's taken off.
  virtual void SetOwningObject(QelIKvoUnknown* owner);
  // The objects that the attribute needs. They can go before the attribute does: it holds them with AddRef,
  // and leaves out those that are gone.
  virtual void GetLinks(QelListPtrQelIKvoObject& links) const;
  virtual std::size_t GetDynamicMemoryBytes() const;

  // 1 when a record of this stream version can hold the attribute. With 0, as here, it isn't saved.
  virtual int _IsStreamable(int version, unsigned char& exact) const;
  // UnStream gets the links that Stream named. When it named none, they are those of GetLinks.
  virtual void Stream(QelKvoStream& stream) const;
  virtual void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream);

  // The attribute itself. One that keeps the data of a component that wasn't there answers the component's
  // own attribute once the identifier can make it, and null when that one can't read the data. Without an
  // identifier the registered one of the same names counts.
  virtual QelKvoStreamAttribute* GetActual(const QelKvoAttrId* id = nullptr);
};
