// Carrying tags over from one set of objects to another.
#include <algorithm>
#include <string>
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

// By tag: the object that gets it, and the one that it comes from.
using CarriedTags = QelOrderedMap<unsigned, std::pair<QelKvoObject*, const QelKvoObject*>>;

// Everything that can be refused is refused here, before anything changes. Where two objects bring the same
// tag, the first pair holds.
CarriedTags ListCarriedTags(const QelKvoObjectMap& map, const QelKvoContainer* container) {
  CarriedTags tags;
  for (const auto& [from, to] : map) {
    const QelKvoObject* const source = QelKvoObject::GetImplKvo(from);
    QelKvoObject* const target = QelKvoObject::GetImplKvo(to);
    if (!source || !target || source->GetTag() == 0) continue;
    const QelKvoContainer* const home = target->GetOwningContainer();
    QelAssert(!home || home == container, "pCont==Container");
    if (source->GetTag() >= QelKvoContainer::kFirstRefusedTag) QelKvoContainer::ThrowNoMoreTags();
    if (!tags.Contains(source->GetTag())) tags.Set(source->GetTag(), {target, source});
  }
  return tags;
}

void GiveTag(QelKvoObject& object, unsigned tag) {
  if (object.GetTag() == tag) return;
  const std::string former = QelKvoName(object.GetInterface());
  object.SetTag(tag);
  if (tag != QelGeoDebug::QelKvoFollowTag_Tag) return;
  QelKvoOutput::GetErr() << "After Tag Synchronization " << former << " \t becomes "
                         << QelKvoName(object.GetInterface()) << " address= " << &object << "\n";
}

}  // namespace

void QelKvoDebugImpl::_SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map) {
  const QelKvoContainer* const container = QelFindContainer(factory);
  QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  if (!map || !data || container->GetObjectCount() == 0) return;
  const CarriedTags tags = ListCarriedTags(*map, container);
  unsigned last = data->GetLastTag();
  for (const auto& [tag, pair] : tags) last = std::max(last, tag);
  if (~0u - last < container->GetObjectCount()) QelKvoContainer::ThrowNoMoreTags();

  // Whoever has a tag that another object gets makes room first.
  QelForEachObject(*container, [&](QelKvoObject& object) {
    const auto* const carried = tags.Find(object.GetTag());
    if (carried && carried->first != &object) object.SetTag(++last);
  });
  data->SetLastTag(last);
  for (const auto& [tag, pair] : tags) GiveTag(*pair.first, tag);

  // Listeners hear of this, and may remove objects.
  std::vector<std::pair<QelPtr<QelIKvoObject>, bool>> appearances;
  for (const auto& [tag, pair] : tags) {
    const auto& [object, source] = pair;
    if (source->GetStreamOrigin() != QelKvoMadeInMemory && object->GetStreamOrigin() == QelKvoMadeInMemory)
      object->SetStreamOrigin(QelKvoReplacesReadObject);
    if (object->IsShown() != source->IsShown())
      appearances.emplace_back(object->GetInterface(), source->IsShown());
  }
  for (const auto& [object, isShown] : appearances) isShown ? _Show(object.Get()) : _NoShow(object.Get());
}
