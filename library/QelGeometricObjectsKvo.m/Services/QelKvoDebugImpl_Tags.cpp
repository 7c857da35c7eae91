// Carrying tags over from one set of objects to another.
#include <algorithm>
#include <utility>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelOrderedMap.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

struct Carried {
  QelKvoObject* object;        // that gets the tag
  const QelKvoObject* source;  // that has it elsewhere
};
using CarriedTags = QelOrderedMap<unsigned, Carried>;

// Everything that can be refused is refused here, before anything changes. Where two objects bring the same
// tag, the first pair holds.
CarriedTags ListCarriedTags(const QelKvoObjectMap& map, const QelKvoContainer* container) {
  CarriedTags tags;
  for (const auto& [from, to] : map) {
    const QelKvoObject* const source = QelKvoObject::GetImplKvo(from);
    QelKvoObject* const object = QelKvoObject::GetImplKvo(to);
    if (!source || !object || source->GetTag() == 0) continue;
    const QelKvoContainer* const home = object->GetOwningContainer();
    QelAssert(!home || home == container, "pCont==Container");
    if (source->GetTag() >= QelKvoContainer::kFirstRefusedTag) QelKvoContainer::ThrowNoMoreTags();
    if (!tags.Contains(source->GetTag())) tags.Set(source->GetTag(), {object, source});
  }
  return tags;
}

void TellFollowedTag(const CarriedTags& tags) {
  const Carried* const followed = tags.Find(QelGeoDebug::QelKvoFollowTag_Tag);
  if (!followed || followed->object->GetTag() == followed->source->GetTag()) return;
  const QelKvoObject& object = *followed->object;
  QelPrintFixedTo(QelKvoOutput::GetErr(), "After Tag Synchronization ", QelKvoName(object.GetInterface()),
                  " \t becomes ", object.IsA(), "_", QelGeoDebug::QelKvoFollowTag_Tag, " address= ", &object,
                  "\n");
}

}  // namespace

void QelKvoDebugImpl::_SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map) {
  const QelKvoContainer* const container = QelFindContainer(factory);
  QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  if (!map || !data || container->GetObjectCount() == 0) return;
  const CarriedTags tags = ListCarriedTags(*map, container);
  unsigned last = data->GetLastTag();
  std::vector<std::pair<QelPtr<QelIKvoObject>, bool>> appearances;
  for (const auto& [tag, carried] : tags) {
    last = std::max(last, tag);
    if (carried.object->IsShown() != carried.source->IsShown())
      appearances.emplace_back(carried.object->GetInterface(), carried.source->IsShown());
  }
  if (~0u - last < container->GetObjectCount()) QelKvoContainer::ThrowNoMoreTags();
  TellFollowedTag(tags);

  // Whoever has a tag that another object gets makes room first. Memory is needed for the list of objects
  // alone, so all tags are carried over or none.
  QelForEachObject(*container, [&](QelKvoObject& object) {
    const Carried* const carried = tags.Find(object.GetTag());
    if (carried && carried->object != &object) object.SetTag(++last);
  });
  data->SetLastTag(last);
  for (const auto& [tag, carried] : tags) {
    carried.object->SetTag(tag);
    if (carried.source->GetStreamOrigin() != QelKvoMadeInMemory &&
        carried.object->GetStreamOrigin() == QelKvoMadeInMemory)
      carried.object->SetStreamOrigin(QelKvoReplacesReadObject);
  }
  // Listeners hear of this, and may remove objects.
  for (const auto& [object, isShown] : appearances) isShown ? _Show(object.Get()) : _NoShow(object.Get());
}
