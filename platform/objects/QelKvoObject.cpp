/*
 * Implements what implementation objects share: identity, uses, links, notices of change,
 * attributes, and default answers for what classes define. While an interface is bound, references
 * are counted there and not here. An object in a container lives until that removes it; one
 * without a container deletes itself in OnInterfaceUnused. Both ends pass through GiveBack, which
 * clears the object and drops its uses. Attributes, retired functions and the dynamic object sit
 * in _extras, which is made when first needed and can therefore be null.
 */
#include "platform/objects/QelKvoObject.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <exception>
#include <memory>
#include <string>
#include <vector>

#include "platform/framework/QelFillDictionary.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoGraph.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoObjectExtras.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

std::atomic<unsigned long long> nextSerial{1};
// One value for each thread, so that a setting made on one thread doesn't change removals on
// another.
thread_local bool removalsTakeHelpers = false;

// Ids are compared by the text of both names, so two separate id objects with equal names count as
// one. Two nulls match as well.
bool IsSameId(const QelKvoAttrId* a, const QelKvoAttrId* b) {
  return a == b || (a && b && std::strcmp(a->GetFirstName(), b->GetFirstName()) == 0 &&
                    std::strcmp(a->GetSecondName(), b->GetSecondName()) == 0);
}

// What callers see of an attribute. Data that its component can't read stay as they are.
QelKvoStreamAttribute* Seen(QelKvoStreamAttribute* kept) {
  QelKvoStreamAttribute* const actual = kept->GetActual();
  return actual ? actual : kept;
}

}  // namespace

// The container argument isn't used: the object starts unbound. Relaxed order is enough for the
// serial, since the number must be unique but publishes no other data.
QelKvoObject::QelKvoObject(QelKvoContainer*) : _serial(nextSerial.fetch_add(1, std::memory_order_relaxed)) {}

// The number that the next object to be made will get, unless another thread makes one first.
unsigned long long QelKvoObject::GetNextSerial() noexcept {
  return nextSerial.load(std::memory_order_relaxed);
}

QelKvoObject::~QelKvoObject() {
  // The mark goes up first, so that code reached from the steps below sees a dying object. The
  // interface is detached because it can outlive its implementation.
  SetFlag(QelKvoFlagBeingDestroyed, true);
  _uses.End();
  DeleteAllAttribute();
  if (_interface) _interface->Detach();
}

const QelMetaClass& QelKvoObject::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelBaseUnknown::MetaObject(),
                                 sizeof(QelKvoObject));
  return meta;
}

const QelMetaClass& QelKvoObject::GetMetaObject() const { return MetaObject(); }

// --- Identity and interface

QelIKvoObject* QelKvoObject::GetInterface() const {
  if ((_flags & QelKvoFlagInterfaceOutOfLine) != 0) return GetContainerInterface();
  // An interface that nobody references isn't handed out; callers get null, as if none were bound.
  return _interface && _interface->GetInterfaceCount() > 0 ? _interface : nullptr;
}

QelKvoObject* QelKvoObject::GetImplKvo(const QelIKvoObject* itf) { return itf ? itf->GetImplKvo() : nullptr; }

// An object is bound once. A second interface is reported and detached, so that it doesn't point
// to an object that doesn't know it. Objects with the out-of-line flag pass theirs to
// SetContainerInterface instead.
void QelKvoObject::BindInterface(QelIKvoObject* itf) {
  if (!itf) return QelKvonull();
  if ((_flags & QelKvoFlagInterfaceOutOfLine) != 0) return SetContainerInterface(itf);
  if (_interface) {
    kvoier(667, this, 0);
    return itf->Detach();
  }
  _interface = itf;
}

QelIKvoObject* QelKvoObject::GetContainerInterface() const { return nullptr; }

// The default refuses. A class that sets the out-of-line flag needs its own version of this and of
// GetContainerInterface.
void QelKvoObject::SetContainerInterface(QelIKvoObject* itf) {
  QelKvonull();
  if (itf) itf->Detach();
}

QelResult QelKvoObject::QueryInterface(const QelIID& id, void** out) {
  if (!out) return QelResultFailure;
  *out = nullptr;
  // The interface answers for itself; asked in full, it would send the question back.
  if (_interface && _interface->QelBaseUnknown::QueryInterface(id, out) == QelResultDone)
    return QelResultDone;
  const QelTieCreator creator = QelFillDictionary::Find(GetMetaObject(), id);
  // A dying object gets no new tie, even when the dictionary has a creator for the id.
  if (!creator || IsBeingDestroyed()) return QelResultNoInterface;
  *out = creator(this, nullptr);
  return *out ? QelResultDone : QelResultNoInterface;
}

// Object and interface share one count while they are bound; Release forwards in the same way.
std::uint32_t QelKvoObject::AddRef() noexcept {
  return _interface ? _interface->AddRef() : QelKvoFusion::AddRef();
}

std::uint32_t QelKvoObject::Release() noexcept {
  if (_interface) return _interface->Release();
  std::uint32_t left = 0;
  // OnInterfaceUnused can delete this object, so the result is kept in a local variable and no
  // member is read afterwards.
  if (DropReference(left)) OnInterfaceUnused();
  return left;
}

void QelKvoObject::OnInterfaceUnused() noexcept {
  // An object in a container belongs to the container.
  if (_container || IsBeingDestroyed()) return;
  // Set before GiveBack, so that a call that comes back here meanwhile returns at the test above
  // and the object isn't deleted twice.
  SetFlag(QelKvoFlagBeingDestroyed, true);
  GiveBack();
  delete this;
}

void QelKvoObject::SetTag(unsigned tag) {
  if (_tag == tag) return;
  _tag = tag;
  // The container is told just for an inserted object; in that state _container must not be null.
  if (_state == State::Inserted) _container->QuickTagClose();
}

// The class name without its ending: "QelCircleKvo" gives "QelCircle". A name without that ending
// stays whole.
void QelKvoObject::GetSessionType(QelUnicodeString& type) const {
  std::string name = IsA();
  if (name.ends_with("Kvo")) name.resize(name.size() - 3);
  type = QelUnicodeString(std::move(name));
}

// Gives null when the object is unbound or its container has no handle for the mode. The cast
// relies on the interface of a handle being a QelGeoFactory.
QelGeoFactory* QelKvoObject::GetContainer(int, QelKvoMode mode) const {
  const QelKvoContainer* const container = GetOwningContainer();
  const QelKvoContainer* const handle = container ? container->GetHandle(mode) : nullptr;
  return handle ? static_cast<QelGeoFactory*>(handle->GetInterface()) : nullptr;
}

void QelKvoObject::SetMode(QelKvoMode mode) {
  const bool isContainer =
      (_flags & QelKvoFlagInterfaceOutOfLine) != 0;  // its handles have their modes for good
  if (isContainer || (mode != QelKvoOrdinary && mode != QelKvoExplicit)) return QelKvonull();
  SetFlag(QelKvoFlagExplicit, mode == QelKvoExplicit);
  // An explicit object must not go with its last user. Going back to ordinary doesn't make it
  // removable again; that takes a call of SetRemovable.
  if (mode == QelKvoExplicit) SetRemovable(false);
}

// --- Uses

unsigned QelKvoObject::AddReference(const QelIKvoObject* from) {
  if (from && from->IsNull()) {
    QelKvonull();
    return GetTrueUseCount();
  }
  QelKvoObject* const holder = GetImplKvo(from);
  if (holder && _interface) {
    holder->_uses.Add(_interface, QelKvoPlainReference);
  } else {
    _uses.AddAnonymous();
  }
  return GetTrueUseCount();
}

unsigned QelKvoObject::ReleaseReference(const QelIKvoObject* from, unsigned char, void*) {
  if (from && from->IsNull()) return GetTrueUseCount();  // its links went with it
  QelKvoObject* const holder = GetImplKvo(from);
  if (holder && _interface) {
    holder->_uses.Drop(_interface, QelKvoPlainReference);
  } else {
    _uses.DropAnonymous();
  }
  return GetTrueUseCount();
}

unsigned QelKvoObject::SpecificGetUseCount(int) const { return 0; }

// A global reference counts twice: as an anonymous use of the object and in the container's own
// count for it.
void QelKvoObject::QelAddRefFrom(const void*) {
  AddReference();
  if (_container) _container->CountGlobalReference(this, 1);
}

void QelKvoObject::QelReleaseFrom(const void*) {
  // When the container doesn't accept the decrement, the anonymous use stays too, which keeps the
  // two counts in step.
  if (_container && !_container->CountGlobalReference(this, -1)) return;
  ReleaseReference(nullptr);
}

// Returns the former setting, so that a caller can restore it when done.
bool QelKvoObject::SetReleaseReference(bool on) { return std::exchange(removalsTakeHelpers, on); }

bool QelKvoObject::GetReleaseReference() { return removalsTakeHelpers; }

void QelKvoObject::SubscribeTo(QelIKvoObject* newTarget, QelIKvoObject* oldTarget, int kind) {
  // The use can be all that keeps the interface. An object in a container stays until that removes it.
  QelKvoObject* const former = oldTarget != newTarget ? GetImplKvo(oldTarget) : nullptr;
  // Read before the exchange, since a former target outside a container can be gone after it. One
  // inside a container is still there, and LetGo can decide about it. With equal old and new
  // targets, nothing is let go.
  const bool isInContainer = former && former->_container;
  _uses.Exchange(newTarget, oldTarget, kind);
  if (!isInContainer || IsBeingDestroyed()) return;  // what a dying object used is seen to by its removal
  QelKvoContainer::LetGo(former);
}

// --- Links

void QelKvoObject::GetLinks(QelListPtrQelIKvoObject& links, QelKvoLinkType type, QelRawCollint* kinds,
                            QelListValQelString* names) const {
  // The three lists run in parallel: entry i of kinds and of names describes link i. Links of
  // attributes are appended to the first list alone, so kinds and names cover just the object's
  // own links.
  links.RemoveAll();
  if (kinds) kinds->RemoveAll();
  if (names) names->RemoveAll();
  if (type & QelKvoOwnLinks) {
    GetLinksKvo(links, QelKvoOwnLinks, kinds, names);
    // Runs from the end, so that a removal doesn't shift positions still to be visited. With A,
    // null, B, position 2 goes from all the lists and B moves up to 2. The size tests allow for
    // shorter side lists.
    for (int i = links.Size(); i >= 1; --i) {
      if (links[i]) continue;
      links.RemovePosition(i);
      if (kinds && kinds->Size() >= i) kinds->RemovePosition(i);
      if (names && names->Size() >= i) names->RemovePosition(i);
    }
  }
  if (!(type & QelKvoAttributeLinks) || !_extras) return;
  const int own = links.Size();
  QelListPtrQelIKvoObject ofAttribute;
  for (const QelKvoStreamAttribute* attribute : _extras->attributes) {
    attribute->GetLinks(ofAttribute);
    for (QelIKvoObject* link : ofAttribute) {
      // A foreign object names the links of its data as its own.
      const int place = links.Locate(link);
      if (link && (place == 0 || place > own)) links.Append(link);
    }
  }
}

// Fills the lists from ListLinks, so a class can describe its links there in one place. Nulls stay
// in at this stage; GetLinks takes them out.
void QelKvoObject::GetLinksKvo(QelListPtrQelIKvoObject& links, QelKvoLinkType, QelRawCollint* kinds,
                               QelListValQelString* names) const {
  links.RemoveAll();
  if (kinds) kinds->RemoveAll();
  if (names) names->RemoveAll();
  ListLinks(QelKvoLinkList(links, kinds, names));
}

void QelKvoObject::ListLinks(const QelKvoLinkList&) const {}

// --- Changes

void QelKvoObject::IsModified() {
  // The caches go before the users are told, so that a user who evaluates the object in answer
  // doesn't read old values.
  SetDiff_Modified(1);
  RaiseStamp();
  DropCaches();
  _uses.Tell(false);
}

void QelKvoObject::DropCaches() {}

// Takes ownership of the function. Without a lock it's deleted at once; under a lock somebody may
// still read it, so it waits in the extras for DeleteRetiredFunctions.
void QelKvoObject::RetireFunction(QelMathFunctionGeneral* function) {
  if (!function) return;
  // Held from the lock test to the end, so that DeleteRetiredFunctions can't touch the list of
  // retired functions at the same time.
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!IsLocked()) {
    delete function;
    return;
  }
  try {
    Extras().retired.emplace_back(function);
  } catch (const std::bad_alloc&) {
    // It's never freed: somebody reads it.
  }
}

void QelKvoObject::DeleteRetiredFunctions() {
  // Declared before the guard and so destroyed after it: the functions are freed when the mutex is
  // no longer held.
  std::vector<std::unique_ptr<QelMathFunctionGeneral>> retired;
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (_extras) retired.swap(_extras->retired);
}

// The default is never locked, so RetireFunction deletes at once unless a class answers otherwise.
bool QelKvoObject::IsLocked(int* count) const {
  if (count) *count = 0;
  return false;
}

void QelKvoObject::LockEquation(void*) {}

void QelKvoObject::UnLockEquation(void*) {}

// --- End

void QelKvoObject::SelfDestruction() {
  // An inserted object has to be taken out by its container first. A second call does nothing. The
  // memory isn't freed here.
  if (_state == State::Inserted) return QelKvonull();
  if (_state == State::Removed) return;
  _state = State::Removed;
  SetFlag(QelKvoFlagBeingDestroyed, true);
  GiveBack();
}

void QelKvoObject::Clear() {
  DeleteAllAttribute();
  if (_extras && _extras->dynObject) {
    // The dynamic object lets go of its own contents before it's deleted.
    _extras->dynObject->Clear();
    _extras->dynObject.reset();
  }
}

void QelKvoObject::GiveBack() noexcept {
  // Has to come before DropAll, after which the links would no longer name these targets.
  if (QelOngoingWork::GetCurrent()) {  // what it stood on may have waited for it alone
    for (const QelKvoLink& link : _uses.GetTargets())
      if (link.target && !link.target->IsBeingDestroyed()) QelKvoContainer::LetGo(link.target);
  }
  try {
    // First the version of the class, then the base version by name, in case an override doesn't
    // call it; a second run finds nothing to do. An exception must not leave this noexcept method,
    // as it would end the program.
    Clear();
    QelKvoObject::Clear();
  } catch (...) {
    qelkvoerror();
  }
  // Dropped after Clear, so that an override of Clear can still reach the objects it uses.
  _uses.DropAll();
  DeleteRetiredFunctions();
}

// --- Attributes, dynamic object, appearance

QelKvoObjectExtras& QelKvoObject::Extras() {
  if (!_extras) _extras = std::make_unique<QelKvoObjectExtras>();
  return *_extras;
}

// Keeps one attribute for each id: a former one with the same id is released, and the new one goes
// to the end of the list.
void QelKvoObject::PutAttribute(QelKvoStreamAttribute* attribute) {
  if (!attribute) return QelKvonull();
  std::vector<QelKvoStreamAttribute*>& attributes = Extras().attributes;
  // Room is made before anything changes, so that push_back below can't fail after the former
  // attribute is gone and the reference is taken.
  attributes.reserve(attributes.size() + 1);
  attribute->AddRef();  // it may be the one that goes
  for (QelKvoStreamAttribute* const former : attributes) {
    if (!IsSameId(former->GetAttrId(), attribute->GetAttrId())) continue;
    ReleaseAttribute(former);
    // The loop must stop here, since ReleaseAttribute has erased an element of the vector it walks
    // through.
    break;
  }
  attributes.push_back(attribute);
  attribute->SetOwningObject(GetInterface());
}

QelKvoStreamAttribute* QelKvoObject::GetAttribute(const QelKvoAttrId* id) const {
  if (!_extras || !id) return nullptr;
  for (QelKvoStreamAttribute* attribute : _extras->attributes) {
    // Unlike Seen, this doesn't fall back to the kept data: if GetActual gives null, so does this
    // method.
    if (IsSameId(attribute->GetAttrId(), id)) return attribute->GetActual(id);
  }
  return nullptr;
}

void QelKvoObject::ReleaseAttribute(QelKvoStreamAttribute* attribute) {
  if (!_extras || !attribute) return;
  std::vector<QelKvoStreamAttribute*>& attributes = _extras->attributes;
  const auto found = std::find_if(attributes.begin(), attributes.end(), [&](QelKvoStreamAttribute* kept) {
    // Callers may hold the stored attribute or the one that Seen gave them for it; both find the
    // same entry.
    return kept == attribute || Seen(kept) == attribute;
  });
  if (found == attributes.end()) return;
  QelKvoStreamAttribute* const kept = *found;
  // Taken out of the list before the release, so that code reached from there no longer finds it.
  attributes.erase(found);
  kept->SetOwningObject(nullptr);
  kept->Release();
}

void QelKvoObject::DeleteAllAttribute() {
  if (!_extras) return;
  std::vector<QelKvoStreamAttribute*> attributes;
  // The list is emptied in one step, so that no attribute can be found here while they are
  // released one by one.
  attributes.swap(_extras->attributes);
  for (QelKvoStreamAttribute* attribute : attributes) {
    attribute->SetOwningObject(nullptr);
    attribute->Release();
  }
}

void QelKvoObject::GetListAttribute(QelListPtr<QelKvoStreamAttribute>& attributes) const {
  attributes.RemoveAll();
  if (!_extras) return;
  for (QelKvoStreamAttribute* attribute : _extras->attributes) attributes.Append(Seen(attribute));
}

// Walks the list one call at a time: with A and B kept, null gives A, A gives B, and B gives null.
// An attribute that isn't in the list gives null too, so take the next one before releasing the
// current one.
QelKvoStreamAttribute* QelKvoObject::GetNextAttribute(const QelKvoStreamAttribute* previous) const {
  if (!_extras) return nullptr;
  bool isNext = !previous;
  for (QelKvoStreamAttribute* attribute : _extras->attributes) {
    if (isNext) return Seen(attribute);
    isNext = attribute == previous || Seen(attribute) == previous;
  }
  return nullptr;
}

QelKvoDynObject* QelKvoObject::GetDynObject() const { return _extras ? _extras->dynObject.get() : nullptr; }

QelKvoDynObject* QelKvoObject::CreateDynObject() {
  return StoreDynObject(std::make_unique<QelKvoDynObject>(this));
}

// There's at most one dynamic object. If one exists it stays, and the one passed in is destroyed
// with the parameter.
QelKvoDynObject* QelKvoObject::StoreDynObject(std::unique_ptr<QelKvoDynObject> created) {
  if (GetDynObject()) return QelNoObject();
  Extras().dynObject = std::move(created);
  return GetDynObject();
}

// Just the flags count, not what a derived dynamic object stores besides. No dynamic object counts
// as useless too.
short QelKvoObject::DynObjectIsUseless() const {
  return !GetDynObject() || GetDynObject()->GetFlags() == 0 ? 1 : 0;
}

void QelKvoObject::FreeIfUselessDynObject() {
  if (GetDynObject() && DynObjectIsUseless() != 0) _extras->dynObject.reset();
}

void QelKvoObject::SetDiff_Modified(unsigned char on) {
  QelKvoDynObject* const dynObject = GetDynObject();
  // Objects that the incremental save doesn't follow get no mark, and no dynamic object is made
  // for it.
  if (dynObject && dynObject->HasFlag(QelKvoDynFollowed)) dynObject->SetFlag(QelKvoDynModified, on != 0);
}

void QelKvoObject::PutColor(unsigned char red, unsigned char green, unsigned char blue,
                            unsigned char alwaysTell) {
  // The colour lives in the dynamic object, which is made here if there's none yet.
  QelKvoDynObject* const dynObject = GetDynObject() ? GetDynObject() : CreateDynObject();
  if (!dynObject) return;
  dynObject->SetColor({red, green, blue});
  AppearanceChanged(alwaysTell != 0);
}

void QelKvoObject::GetColor(unsigned char& red, unsigned char& green, unsigned char& blue) const {
  const QelKvoDynObject* const dynObject = GetDynObject();
  // Without a colour the arguments keep their values, so callers should fill in their default
  // first.
  if (!dynObject || !dynObject->HasFlag(QelKvoDynHasColor)) return;
  red = dynObject->GetColor().red;
  green = dynObject->GetColor().green;
  blue = dynObject->GetColor().blue;
}

void QelKvoObject::Show() {
  SetFlag(QelKvoFlagShown, true);
  AppearanceChanged();
}

void QelKvoObject::NoShow() {
  SetFlag(QelKvoFlagShown, false);
  AppearanceChanged();
}

void QelKvoObject::AppearanceChanged(bool alwaysTell) {
  // Changes of ordinary objects are told just on request, by alwaysTell or by the debug switch. An
  // unbound object has nobody to tell.
  if (_container && (alwaysTell || IsExplicit() || QelKvoDebug::EventsOnImplicit != 0)) {
    _container->Callback(GetInterface(), QelKvoAppearanceChanged);
  }
}

// --- What classes define

std::size_t QelKvoObject::GetDynamicMemoryBytes() const {
  std::size_t bytes = 0;
  // Counts the records of what this object uses. The records of its own users belong to those
  // holders.
  for ([[maybe_unused]] const QelKvoLink& link : _uses.GetTargets()) bytes += sizeof(QelKvoLink);
  if (!_extras) return bytes;
  bytes += sizeof(QelKvoObjectExtras) + _extras->attributes.capacity() * sizeof(void*);
  for (const QelKvoStreamAttribute* attribute : _extras->attributes)
    bytes += attribute->GetDynamicMemoryBytes();
  // The dynamic object is a separate allocation, so its own size counts here along with what it
  // holds.
  if (const QelKvoDynObject* const dynObject = _extras->dynObject.get()) {
    bytes += dynObject->GetStaticMemoryBytes() + dynObject->GetDynamicMemoryBytes();
  }
  return bytes;
}

void QelKvoObject::RunCleanerRules() const { QelKvoCleanerRun(GetInterface(), GetCleanerRule()); }

void QelKvoObject::DumpElem(QelKvoOutput& output) const {
  output << QelKvoName(GetInterface()) << "\n";
  Dump(output);
}

void QelKvoObject::Dump(QelKvoOutput&) const {}

// Exchange and CopyFrom end here by default, so a class that is streamed or cloned must supply its
// own. The error names class and operation, as in "QelCircleKvo::Clone".
void QelKvoObject::RefuseOperation(const char* operation) const {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, std::string(IsA()) + "::" + operation)
      .Throw("QelKvoObject", __LINE__);
}

void QelKvoObject::Exchange(QelKvoStreamImpl&) { RefuseOperation("Exchange"); }

void QelKvoObject::RefuseRecord(const char* field) const {
  QelGeoObIntError error(4, "GeoObIntInvalidParameterValue");
  if (field) error.SetParameters(1, field);
  error.Throw(IsA(), __LINE__);
}

// Makes an empty object of the same type in the manager's factory, lets it copy this one, then
// adapts its design range if the scale changes.
QelIKvoObject* QelKvoObject::Clone(QelCloneManager& manager) const {
  QelKvoObject* const copy = GetImplKvo(CreateOfSameType(manager.GetFactory()));
  if (!copy) return QelNoObject();
  // Until guard.copy is set to null, each way out, an exception included, removes the unfinished
  // copy from its container.
  struct Guard {
    ~Guard() {
      if (copy) copy->_container->RemoveWithUsers(copy);
    }
    QelKvoObject* copy;
  } guard{copy};
  if (!copy->CopyFrom(*this, manager)) return QelNoObject();
  const QelKvoContainer* const container = GetOwningContainer();
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  // The infinite passed is that of the source's container, because the copy has to be converted
  // from the old scale. An unbound source uses its default tolerance.
  ReframeDesignRange(copy, data ? data->GetInfinite() : GetToleranceObject().GetInfinite(), manager);
  guard.copy = nullptr;
  return copy->GetInterface();
}

bool QelKvoObject::CopyFrom(const QelKvoObject&, QelCloneManager&) { RefuseOperation("Clone"); }

void QelKvoObject::PrepareMotion(QelTransfoManager&) {}

void QelKvoObject::Move3D(QelTransfoManager&) {}

// Clones and moves with the same manager; a failed clone gives null. The cast requires the
// interface of the copy to be a QelGeometry.
QelGeometry* QelKvoObject::CloneAndMove3D(QelTransfoManager& manager) const {
  QelIKvoObject* const copy = Clone(manager);
  if (QelKvoObject* const object = GetImplKvo(copy)) object->Move3D(manager);
  return static_cast<QelGeometry*>(copy);
}

bool QelKvoObject::IsDeepConfused(QelTransfoManager&, const QelGeometry*) const { return false; }

QelKvoAttrReframeDesignLimits* QelKvoObject::ReframeDesignLimits(const double&, const QelCloneManager*) {
  return nullptr;
}

void QelKvoObject::ReframeDesignRange(QelKvoObject* copy, const double& oldInfinite,
                                      QelCloneManager& manager) {
  if (copy && manager.FactoryScaleIsChanging()) copy->ReframeDesignLimits(oldInfinite, &manager);
}

QelIKvoObject* QelKvoObject::CreateOfSameType(QelGeoFactory* factory) const {
  QelGeoFactoryProtected* const target = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory);
  return target ? target->CreateEmpty(*this) : nullptr;
}

// The type comes from the source, while the new object goes into the given factory. A source
// without an implementation gives null.
QelIKvoObject* QelKvoObject::CreateOfSameType(const QelIKvoObject* source, QelGeoFactory* factory) {
  const QelKvoObject* const object = GetImplKvo(source);
  return object ? object->CreateOfSameType(factory) : nullptr;
}

void QelKvoObject::CheckUp(QelTwx_CHECKUP*) {}

int QelKvoObject::Check(QelTwx_CHECKUP* report) {
  QelTwx_CHECKUP own;
  QelTwx_CHECKUP& collector = report ? *report : own;
  // A report can already hold offences of other objects, so the difference is returned: 2 before
  // and 5 after give 3. Without a report a local one does the counting.
  const int before = collector.GetNbOffenses();
  CheckUp(&collector);
  return collector.GetNbOffenses() - before;
}

bool QelKvoObject::EnterCheckPass(const QelTwx_CHECKUP* report) const {
  if (report) return report->Enter(this);
  return QelNoObject();
}

int QelKvoObject::Completed(int, const char* text, void*) {
  try {
    const std::unique_ptr<QelTwx_CHECKUP> report(QelTwx_CHECKUP::CreateCheckUpForCompleted(this, text));
    CheckUp(report.get());
    return report->Tell();
  } catch (const std::exception&) {
    qelkvoerror();
    return 1;  // an object that can't even be checked isn't sound
  }
}

void QelKvoObject::CompletedFreeze() {
  // The answer isn't used: the object is frozen whatever the check finds.
  Completed();
  SetFlag(QelKvoFlagFrozen, true);
}

// Narrower than IsFrozen, which also accepts the mark that CompletedFreeze sets.
bool QelKvoObject::HasBeenCompletedAsNoMoreModifiable() const { return HasFlag(QelKvoFlagNoMoreModifiable); }

void QelKvoObject::DoLimitsRequest(QelKvoLimitsRequest, QelKvoQueryManager&) {}

void QelKvoObject::StartQuery(QelIKvoUnknown*, QelKvoQueryManager&) {}

unsigned QelKvoObject::GetLimitsManagement() const { return 0; }

int QelKvoObject::IsIndexOffsetSensitive(QelListPtrQelIKvoObject&) { return 0; }

void QelKvoObject::UpdateAfterCleanNegativeOffsets(QelIKvoObject*, short, short) {}

const QelKnotVector* QelKvoObject::GetKnotVectorU() const { return nullptr; }

const QelKnotVector* QelKvoObject::GetKnotVectorV() const { return nullptr; }

void QelKvoObject::CheckLoaded() const {}

// Empties the list, so that a caller who uses one list for several objects doesn't keep links of
// the one before.
void QelKvoObject::GetLateStreamLinks(QelListPtrQelIKvoObject& links) const { links.RemoveAll(); }

void QelKvoObject::SetLateStreamLinks(QelListPtrQelIKvoObject&) {}

int QelKvoObject::GetStreamPreferedRank() const { return 0; }

bool QelKvoObject::AllLinkedObjectsAlreadyStreamed() const {
  QelListPtrQelIKvoObject links;
  GetLinks(links, QelKvoOwnLinks);
  for (const QelIKvoObject* link : links) {
    const QelKvoObject* const object = GetImplKvo(link);
    // A link without an implementation here doesn't hold the object back, and links of attributes
    // aren't looked at.
    if (object && !object->IsStreamed()) return false;
  }
  return true;
}

bool QelKvoObject::IsSmallerThan255BytesOnDisk() const { return false; }

int QelKvoObject::GetMaxSimilarityLevel() const { return 0; }

void QelKvoObject::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl*, QelListPtrQelIKvoObject&,
                                                              LimitCompactInfo&) {}

// Nulls are already taken out by GetLinks, but an object linked twice counts twice.
int QelKvoObject::GetNumberOfLinkedObjects() const {
  QelListPtrQelIKvoObject links;
  GetLinks(links, QelKvoOwnLinks);
  return links.Size();
}

void QelKvoObject::LinkSharpnessDataAsMain(QelKvoSharpnessData*) {}

void QelKvoObject::UnlinkSharpnessDataAsMain(QelKvoSharpnessData*) {}

void QelKvoObject::LinkSharpnessDataAsBounded(QelKvoSharpnessData*) {}

void QelKvoObject::UnlinkSharpnessDataAsBounded(QelKvoSharpnessData*) {}

QelTwxTopology* QelKvoObject::CastToQelTwxTopology() { return nullptr; }

void QelKvoObject::ComputePersistentObjectsForStream(QelKvoStream&, int) {
  // A list of objects still to visit takes the place of recursion, so that a long chain of links
  // can't exhaust the call stack.
  std::vector<QelKvoObject*> reached{this};
  QelListPtrQelIKvoObject links, late;
  while (!reached.empty()) {
    QelKvoObject* const object = reached.back();
    reached.pop_back();
    // The mark ends cycles and repeats: an object that was pushed twice is skipped the second
    // time. Marks left from an earlier pass would stop the walk as well, so they have to be
    // cleared first, as InitTransactionBit does.
    if (object->IsPersistenceMarked()) continue;
    object->SetPersistenceMarked(true);
    object->GetAllLinks(links);
    object->GetLateStreamLinks(late);
    for (const QelListPtrQelIKvoObject* const list : {&links, &late}) {
      for (const QelIKvoObject* const link : *list) {
        if (QelKvoObject* const needed = GetImplKvo(link)) reached.push_back(needed);
      }
    }
  }
}

void QelKvoObject::InitTransactionBit(int) { SetPersistenceMarked(false); }

void QelKvoObject::FillGraphWithDependancies(QelKvoGraph& graph) const {
  QelIKvoObject* const own = GetInterface();
  if (!own) return QelKvonull();
  QelListPtrQelIKvoObject objects, links;
  QelKvoContainer::GetAllDependancies({own}, objects);
  // The object itself must be a node even if the dependencies don't include it, but it must not
  // appear twice.
  if (objects.Locate(own) == 0) objects.Append(own);
  // All nodes go in before the first edge, so that both ends of a link among these objects are
  // known to the graph by then.
  for (QelIKvoObject* object : objects) graph.AddNode(object);
  for (QelIKvoObject* object : objects) {
    object->GetAllLinks(links);
    for (QelIKvoObject* link : links) graph.AddEdge(object, link);
  }
}
