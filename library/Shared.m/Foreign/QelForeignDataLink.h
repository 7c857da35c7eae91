#pragma once

#include <memory>

#include "platform/interfaces/QelForeignGeometryData.h"
#include "platform/objects/QelKvoObject.h"

class QelKvoLinkList;
class QelKvoStreamImpl;

// Holds foreign data for its maker, and gives back his reference.
struct QelForeignDataReleaser {
  void operator()(QelForeignGeometryData* data) const { data->Release(); }
};
template <class Data>
using QelForeignDataOwner = std::unique_ptr<Data, QelForeignDataReleaser>;

// A member for the data of a foreign object. The data is an attribute of the object; this remembers only its
// identifier, and so does the record.
class QEL_EXPORT QelForeignDataLinkBase {
 public:
  QelForeignDataLinkBase(const QelForeignDataLinkBase&) = delete;
  QelForeignDataLinkBase& operator=(const QelForeignDataLinkBase&) = delete;

  // Adds a reference. Null takes the former data off the object.
  void Set(QelForeignGeometryData* data);
  void Forget() { _id = nullptr; }

  // What the data needs.
  void ListLinks(const QelKvoLinkList& list) const;

  // The identifier. One that nobody here knows is refused, and so is an object that has lost its data, unless
  // its class can do without.
  void Exchange(QelKvoStreamImpl& record, bool canBeMissing = false);
  // Whether the record named data that is to be there.
  bool HasIdentifier() const { return _id != nullptr; }

 protected:
  QelForeignDataLinkBase(QelKvoObject* owner, const char* name) : _owner(owner), _name(name) {}
  QelKvoStreamAttribute* FindAttribute() const { return _owner->GetAttribute(_id); }
  [[noreturn]] void ThrowMissing(const char* what) const;

  QelKvoObject* const _owner;
  const char* const _name;  // of the class of the data

 private:
  const QelKvoAttrId* _id = nullptr;
};

template <class Data>
class QelForeignDataLink : public QelForeignDataLinkBase {
 public:
  explicit QelForeignDataLink(QelKvoObject* owner) : QelForeignDataLinkBase(owner, Data::kName) {}

  // Null when the object has lost it.
  Data* Find() const { return dynamic_cast<Data*>(FindAttribute()); }
  Data& Get() const {
    Data* const data = Find();
    if (!data) ThrowMissing(_name);
    return *data;
  }
};
