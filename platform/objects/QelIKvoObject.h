#pragma once

#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelInterface.h"
#include "platform/framework/QelLists.h"
#include "platform/objects/QelKvoMode.h"
#include "platform/objects/QelOngoingWork.h"

class QelCloneManager;
class QelGeoFactory;
class QelKvoAttrId;
class QelKvoObject;
class QelKvoStreamAttribute;
class QelTolerance;
class QelTwx_CHECKUP;

// What callers can ask of every object of the library. IsA() names its kind, such as "QelCircle". Once the
// object is removed, IsNull and IsImplementKvoRemoved are true, IsATypeOf is false for every code, GetImplKvo
// is null, and the other operations throw QelGeoObInError "GeoObInInvalidPointer".
class QEL_EXPORT QelIKvoObject : public QelInterface<QelIKvoObject, QelIKvoUnknown> {
 public:
  static constexpr const char* kName = "QelIKvoObject";
  static constexpr QelGeometricType TypeCode = 0;
  using QelInterface::QelInterface;

  // The implementation; null when there is none in this library. With a type code: only when it is of that
  // type; code 1 accepts every object.
  virtual QelKvoObject* GetImplKvo() const;
  QelKvoObject* GetImplKvo(QelGeometricType typeCode) const;

  bool IsATypeOf(QelGeometricType code) const;
  bool IsSameTypeAs(const QelIKvoUnknown* other) const;
  bool IsImplementKvoRemoved() const;

  // Identifier in the container, kept by saving and loading.
  unsigned GetTag() const;
  // The factory of that mode in which the object lives.
  QelGeoFactory* GetContainer(short = 1, QelKvoMode mode = QelKvoOrdinary) const;
  const QelTolerance& GetToleranceObject() const;
  // Kind 11: how often other objects use this one, and applications hold it.
  unsigned GetUseCount(int kind = 11) const;
  void SetMode(QelKvoMode mode);
  bool IsExplicit() const;
  void SetExplicit();
  bool IsFromStream() const;

  // Runs the object's checks and answers the number of faults.
  int Completed(int mode = 0, const char* text = nullptr, void* = nullptr);
  void CompletedFreeze();
  bool HasBeenCompletedAsNoMoreModifiable() const;
  bool IsModifiable() const;
  int Check(QelTwx_CHECKUP* report);

  // The object adds a reference of its own; the caller keeps his. An attribute with the same identifier goes.
  void PutAttribute(QelKvoStreamAttribute* attribute);
  QelKvoStreamAttribute* GetAttribute(const QelKvoAttrId* id) const;
  void ReleaseAttribute(QelKvoStreamAttribute* attribute);
  void DeleteAttribute(QelKvoStreamAttribute* attribute);
  void DeleteAllAttribute();
  void GetListAttribute(QelListPtr<QelKvoStreamAttribute>& attributes) const;
  // The attribute after the given one; the first after null.
  QelKvoStreamAttribute* GetNextAttribute(const QelKvoStreamAttribute* previous) const;

  // The objects that this one needs. The lists can differ in length; read the shortest.
  void GetLinks(QelListPtrQelIKvoObject& links, QelKvoLinkType type, QelRawCollint* kinds = nullptr,
                QelListValQelString* names = nullptr) const;
  void GetAllLinks(QelListPtrQelIKvoObject& links) const;

  QelIKvoObject* Clone(QelCloneManager& manager) const;

  // An application's own hold on the object: as long as it lasts, the object isn't removed. When that
  // was asked for meanwhile, it has to be asked for again.
  void QelAddRefFrom(const void* from);
  void QelReleaseFrom(const void* from);

 protected:
  // The implementation; throws when the object is removed.
  QelKvoObject& Object() const;
  template <class K>
  K& Impl() const {
    return QelIKvoUnknown::Impl<K>();
  }
  // The same for an operation that can change the object. The argument lives until that returns: a callback
  // that removes the object meanwhile doesn't take it away from under the change.
  template <class K>
  K& Impl(const QelOngoingWork& = QelOngoingWork()) {
    return QelIKvoUnknown::Impl<K>();
  }
};

// What an object stores for another one that it depends on: the interface that belongs to the given one's
// implementation. Null for null, for a removed object and for a container; an interface of another library's
// object is answered as it is. Needs the definition of I.
template <class I>
I* QelOwnInterface(I* given);

namespace QelIKvoObjectDetail {
QEL_EXPORT QelIKvoObject* OwnInterface(QelIKvoObject* given);
}

template <class I>
I* QelOwnInterface(I* given) {
  // An object has one interface object, so the answer is of the given one's type.
  return static_cast<I*>(QelIKvoObjectDetail::OwnInterface(given));
}
