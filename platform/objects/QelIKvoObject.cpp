/*
 * Forwards what callers ask of an interface to the implementation behind it. The implementation is
 * looked up anew at each call, so a removal shows at once. The type and removal queries use the
 * lookup that can answer null and turn that into a plain answer; the other operations go through
 * Object(), which throws instead. No state is kept here.
 */
#include "platform/objects/QelIKvoObject.h"

#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoObject.h"

// Each step can end in null, and so does the result then: no implementation, nothing behind it, or
// something that isn't a QelKvoObject. The other methods rest on this one lookup.
QelKvoObject* QelIKvoObject::GetImplKvo() const {
  QelBaseUnknown* const implementation = Implementation();
  QelBaseUnknown* const object = implementation ? implementation->GetImpl() : nullptr;
  return object ? object->CastToKvoObject() : nullptr;
}

// Code 1 is accepted without asking the object, but still gives null when there is no
// implementation.
QelKvoObject* QelIKvoObject::GetImplKvo(QelGeometricType typeCode) const {
  QelKvoObject* const object = GetImplKvo();
  return object && (typeCode == 1 || object->IsATypeOf(typeCode)) ? object : nullptr;
}

QelKvoObject& QelIKvoObject::Object() const {
  if (QelKvoObject* const object = GetImplKvo()) return *object;
  // Must not return, as there is no object left to refer to.
  ThrowNoImplementation();
}

bool QelIKvoObject::IsATypeOf(QelGeometricType code) const {
  const QelKvoObject* const object = GetImplKvo();
  // Unlike GetImplKvo with a code, this has no exception for code 1: the object itself decides.
  return object && object->IsATypeOf(code);
}

bool QelIKvoObject::IsSameTypeAs(const QelIKvoUnknown* other) const {
  return Object().IsSameTypeAs(other) != 0;
}

bool QelIKvoObject::IsImplementKvoRemoved() const {
  const QelKvoObject* const object = GetImplKvo();
  // A missing implementation counts as removed, so this can be asked at any time without a throw.
  return !object || object->IsImplementKvoRemoved() != 0;
}

unsigned QelIKvoObject::GetTag() const { return Object().GetTag(); }

QelGeoFactory* QelIKvoObject::GetContainer(short option, QelKvoMode mode) const {
  return Object().GetContainer(option, mode);
}

const QelTolerance& QelIKvoObject::GetToleranceObject() const { return Object().GetToleranceObject(); }

unsigned QelIKvoObject::GetUseCount(int kind) const { return Object().GetUseCount(kind); }

void QelIKvoObject::SetMode(QelKvoMode mode) { Object().SetMode(mode); }

bool QelIKvoObject::IsExplicit() const { return Object().IsExplicit(); }

void QelIKvoObject::SetExplicit() { Object().SetExplicit(); }

// Every origin other than made in memory counts as from a stream.
bool QelIKvoObject::IsFromStream() const { return Object().GetStreamOrigin() != QelKvoMadeInMemory; }

int QelIKvoObject::Completed(int mode, const char* text, void* extra) {
  return Object().Completed(mode, text, extra);
}

void QelIKvoObject::CompletedFreeze() { Object().CompletedFreeze(); }

bool QelIKvoObject::HasBeenCompletedAsNoMoreModifiable() const {
  return Object().HasBeenCompletedAsNoMoreModifiable();
}

bool QelIKvoObject::IsModifiable() const { return !Object().IsFrozen(); }

int QelIKvoObject::Check(QelTwx_CHECKUP* report) { return Object().Check(report); }

void QelIKvoObject::PutAttribute(QelKvoStreamAttribute* attribute) { Object().PutAttribute(attribute); }

QelKvoStreamAttribute* QelIKvoObject::GetAttribute(const QelKvoAttrId* id) const {
  return Object().GetAttribute(id);
}

void QelIKvoObject::ReleaseAttribute(QelKvoStreamAttribute* attribute) {
  Object().ReleaseAttribute(attribute);
}

void QelIKvoObject::DeleteAttribute(QelKvoStreamAttribute* attribute) { Object().DeleteAttribute(attribute); }

void QelIKvoObject::DeleteAllAttribute() { Object().DeleteAllAttribute(); }

void QelIKvoObject::GetListAttribute(QelListPtr<QelKvoStreamAttribute>& attributes) const {
  Object().GetListAttribute(attributes);
}

QelKvoStreamAttribute* QelIKvoObject::GetNextAttribute(const QelKvoStreamAttribute* previous) const {
  return Object().GetNextAttribute(previous);
}

void QelIKvoObject::GetLinks(QelListPtrQelIKvoObject& links, QelKvoLinkType type, QelRawCollint* kinds,
                             QelListValQelString* names) const {
  Object().GetLinks(links, type, kinds, names);
}

void QelIKvoObject::GetAllLinks(QelListPtrQelIKvoObject& links) const { Object().GetAllLinks(links); }

QelIKvoObject* QelIKvoObject::Clone(QelCloneManager& manager) const { return Object().Clone(manager); }

void QelIKvoObject::QelAddRefFrom(const void* from) { Object().QelAddRefFrom(from); }

void QelIKvoObject::QelReleaseFrom(const void* from) { Object().QelReleaseFrom(from); }

// Two interfaces to the same implementation give the same answer, so links can be compared by
// pointer.
QelIKvoObject* QelIKvoObjectDetail::OwnInterface(QelIKvoObject* given) {
  if (!given || given->IsNull()) return nullptr;
  const QelKvoObject* const object = given->GetImplKvo();
  if (!object) return given;  // another library's
  // With this flag the answer is null although the object exists, so a caller must not take null
  // as proof of a removal.
  return object->HasFlag(QelKvoFlagInterfaceOutOfLine) ? nullptr : object->GetInterface();
}
