/*
 * Copies objects into a target factory and keeps a record of each one's image. Add notes what is
 * wanted, Run makes the missing images, and ReadImage makes one on demand, also from within the
 * copying of another object, so that copying recurses through MakeImage and the Clone of the
 * objects. The records, the stack of copies under way and the marks for taking copies back are
 * shared through _copies. A mark is the last tag that a container had given out; what is newer
 * goes when a copy or the whole run fails.
 */
#include "platform/objects/QelCloneManager.h"

#include <algorithm>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCloneManagerCopies.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

unsigned GetLastTag(const QelKvoContainer* container) {
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  return data ? data->GetLastTag() : 0;
}

double GetInfinite(const QelKvoContainer* container) {
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  // Without a container or its shared data, the value of the normal category stands in: 1e7.
  return data ? data->GetInfinite() : QelGetDefaultTolerance().GetInfinite();
}

}  // namespace

QelCloneManager::QelCloneManager(QelGeoFactory* target, int type, QelSoftwareConfiguration* configuration)
    : _copies(std::make_unique<Copies>(target, type)) {
  QelKvoAttrReframeDesignLimits::AttrId();  // made now: the destructor needs it, and can't fail
  _copies->configuration = configuration;
  if (configuration) configuration->AddRef();
}

QelCloneManager::~QelCloneManager() {
  for (const auto& [object, record] : _copies->records) {
    // Given and shared images weren't made here, so they keep their attributes.
    if (!record.isCopied) continue;
    QelKvoObject* const copy = QelKvoObject::GetImplKvo(record.image);
    if (copy) copy->ReleaseAttribute(QelKvoAttrReframeDesignLimits::ReadReframeAssoc(copy));
  }
  if (_copies->configuration) _copies->configuration->Release();
}

QelGeoFactory* QelCloneManager::GetFactory() const { return _copies->target; }

int QelCloneManager::GetType() const { return _copies->type; }

QelSoftwareConfiguration* QelCloneManager::GetSoftwareConfiguration() const { return _copies->configuration; }

int QelCloneManager::GetQelBackTargetVersion() const { return _copies->backTargetVersion; }

void QelCloneManager::SetQelBackTargetVersion(int version) { _copies->backTargetVersion = version; }

bool QelCloneManager::FactoryScaleIsChanging() const {
  if (_copies->underWay.empty()) return false;
  const QelKvoContainer* const target = QelKvoContainer::GetContainer(GetFactory(), QelKvoOrdinary);
  // The innermost copy under way decides, as its source can lie in another container than the
  // object that was asked for first.
  return target && GetInfinite(target) != GetInfinite(_copies->underWay.back().source->GetOwningContainer());
}

bool QelCloneManager::KeepsParameters() const { return _copies->keepsParameters; }

void QelCloneManager::SetKeepsParameters(bool keeps) { _copies->keepsParameters = keeps; }

// --- Images

bool QelCloneManager::HasGivenImages() const { return _copies->hasGivenImages; }

bool QelCloneManager::Add(const QelIKvoObject* object, QelIKvoObject* image) {
  if (!object || object->IsNull() || (image && image->IsNull())) {
    QelKvonull();
    _copies->hasConflict = true;
    return false;
  }
  Record& record = _copies->Know(object);
  // With an image given, only a different one already known is a conflict. Without one, the caller
  // wants a copy: an image that is no copy is a conflict, while an existing copy will do.
  if (image ? record.image && record.image != image : _copies->GetImage(record) && !record.isCopied) {
    _copies->hasConflict = true;
    return false;
  }
  if (image) _copies->Know(image);  // what can fail comes first
  // The list and the nested calls of MakeImage hold on to records while new ones are added, so the
  // records have to keep their addresses. Objects with a given image are listed too; ReadImage
  // answers for them at once.
  _copies->added.push_back(&record);
  if (image) {
    record.isGiven = _copies->hasGivenImages = true;
    _copies->SetImage(record, image);
  } else {
    record.isAdded = true;
    if (record.isCopied) SetModeOfCopy(record);  // until now somebody else's helper
  }
  return true;
}

QelIKvoObject* QelCloneManager::ReadImage(const QelIKvoObject* object) {
  if (!object || object->IsNull()) return nullptr;
  Record& record = _copies->Know(object);
  if (QelIKvoObject* const image = _copies->GetImage(record)) return image;
  // Ends the recursion when objects link to each other in a circle: the one that is being copied
  // has no image to offer yet.
  if (record.isUnderWay) return QelNoObject();
  return MakeImage(record);
}

void QelCloneManager::Run() {
  const QelOngoingWork work;
  // With the marks of an earlier run still there, Undo would remove the copies of that run as
  // well.
  _copies->marks.clear();
  try {
    MakeAllImages();
  } catch (...) {
    Undo();
    throw;
  }
  // A copy that waits for its last user, as its source does, may have got none.
  for (const auto& [object, record] : _copies->records)
    if (record.isCopied) QelKvoContainer::LetGo(QelKvoObject::GetImplKvo(record.image));
}

void QelCloneManager::MakeAllImages() {
  // Objects that are being copied can add others.
  for (std::size_t i = 0; i < _copies->added.size(); ++i) {
    const QelIKvoObject* const object = _copies->added[i]->object.Get();
    // An object that has become null in the meantime is passed over; any other without an image
    // ends the run.
    if (object->IsNull() || ReadImage(object)) continue;
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(2, "QelCloneManager::Run", object->GetTag())
        .Throw("QelCloneManager", __LINE__);
  }
}

void QelCloneManager::Undo() {
  for (const auto& [container, lastTag] : _copies->marks) container->RemoveNewer(lastTag);
}

// Shares the object or copies it. While its Clone runs, the object stands on top of the stack,
// from which IsShared learns who is asking; the stack and the flag are put back on success and on
// failure alike.
QelIKvoObject* QelCloneManager::MakeImage(Record& record) {
  const QelKvoObject* const source = QelKvoObject::GetImplKvo(record.object.Get());
  QelKvoContainer* const container = QelKvoContainer::GetContainer(GetFactory(), QelKvoOrdinary);
  if (!container || !container->GetSharedData())
    QelGeoObInError(0, "GeoObInInvalidPointer")
        .SetParameters(1, "Target Factory")
        .Throw("QelCloneManager", __LINE__);
  if (!source) return QelNoObject();
  // An object that was added is copied even if it could be shared; only linked ones are asked
  // about.
  if (!record.isAdded && IsShared(*source)) {
    _copies->SetImage(record, record.object.Get());
    return record.image;
  }

  const QelOngoingWork work;
  // Taken before the copy begins, so that a failure also removes the objects that were copied for
  // its sake.
  const unsigned lastTag = GetLastTag(container);
  std::vector<std::pair<QelKvoContainer*, unsigned>>& marks = _copies->marks;
  // Only the first copy into a container sets its mark, which Undo goes back to. If the last tag
  // was 40 then and the copies got 41 to 45, all five go, however deeply they were nested.
  if (std::none_of(marks.begin(), marks.end(), [&](const auto& mark) { return mark.first == container; })) {
    marks.emplace_back(container, lastTag);
  }

  QelIKvoObject* image = nullptr;
  _copies->underWay.push_back({source, std::nullopt});
  record.isUnderWay = true;
  try {
    // Clone gets this manager and may ask ReadImage for what the object links to, which leads back
    // here with a deeper stack.
    image = QelOwnInterface(MakeCopy(*source));
    // Stands inside the try block, so that a copy whose image can't be recorded is removed too.
    if (image) _copies->SetImage(record, image);
  } catch (...) {
    _copies->underWay.pop_back();
    record.isUnderWay = false;
    container->RemoveNewer(lastTag);
    throw;
  }
  _copies->underWay.pop_back();
  record.isUnderWay = false;
  if (!image) {
    container->RemoveNewer(lastTag);  // images that others need too are made again
    return nullptr;
  }
  const QelKvoObject* const copy = QelKvoObject::GetImplKvo(image);
  // With 40 as the last tag, an image with tag 38 is no copy: its mode stays untouched here, and
  // the destructor passes it over.
  record.isCopied = copy && copy->GetTag() > lastTag;  // not something that was there before
  if (record.isCopied) SetModeOfCopy(record);
  return image;
}

QelIKvoObject* QelCloneManager::MakeCopy(const QelKvoObject& source) { return source.Clone(*this); }

// Runs when a copy is made, and again from Add when a copy that was made for another object is now
// wanted for itself.
void QelCloneManager::SetModeOfCopy(const Record& record) const {
  QelKvoObject* const copy = QelKvoObject::GetImplKvo(record.image);
  const QelGeoFactoryProtected* const target =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(GetFactory());
  if (!copy || !target) return;
  if (record.isAdded) {
    copy->SetMode(target->IsExplicit() ? QelKvoExplicit : QelKvoOrdinary);
    copy->SetRemovable(false);                                  // the caller asked for it
  } else if (_copies->Find(record.image)->source == &record) {  // no other object's image before
    copy->SetMode(QelKvoOrdinary);
    const QelKvoObject* const source = QelKvoObject::GetImplKvo(record.object.Get());
    copy->SetRemovable(source && source->IsRemovable());  // goes with its last user, as the source does
  }
}

// Border curves have to stay on the same surface, and copying that one would copy its border curves again,
// without end. What an object is evaluated through, and its laws, are changed by their owner: two owners
// would change them for each other.
bool QelCloneManager::IsShared(const QelKvoObject& linked) const {
  // With no copy under way, the object is asked for directly and not as a link, so it is copied
  // and not shared.
  if (GetType() != QelDuplicate || _copies->underWay.empty() || linked.IsATypeOf(QelLaw::TypeCode) ||
      linked.GetOwningContainer() != QelKvoContainer::GetContainer(GetFactory(), QelKvoOrdinary)) {
    return false;
  }
  Copies::Work& work = _copies->underWay.back();
  // The links are read at the first question and kept with the work, so that further links of the
  // same object don't read them again.
  if (!work.held) {
    work.held.emplace();
    QelListPtrQelIKvoObject links;
    QelRawCollint kinds;
    work.source->GetLinks(links, QelKvoOwnLinks, &kinds);
    // The two lists run side by side and count from 1; the shorter one sets the end, so that
    // neither is read beyond its size.
    for (int i = 1; i <= std::min(links.Size(), kinds.Size()); ++i) {
      if (kinds[i] == static_cast<int>(QelNeeded::Evaluated))
        work.held->insert(QelKvoObject::GetImplKvo(links[i]));
    }
  }
  // What the source is evaluated through is held and needs its own copy; other links may point to
  // the same object as before.
  return !work.held->contains(&linked);
}
