// Which objects of a factory matter: its roots, what they need, and what is left over.
#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelOrderedMap.h"
#include "platform/objects/QelGeometricTypeEntry.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// Uses by others. The curves that a surface keeps for itself lie on it, and so use it too.
unsigned CountOutsideUses(const QelKvoObject& object) {
  unsigned count = object.GetTrueUseCount();
  for (const QelKvoLink& link : object.GetUses().GetUsers())
    if (object.GetUses().Keeps(link.holder)) --count;
  return count;
}

// Whether no other object uses it. An application's hold is no such use.
bool IsRoot(const QelKvoContainer& container, const QelKvoObject& object) {
  return CountOutsideUses(object) <= container.KvoGlobalAddRef_GetUseCount(object.GetInterface());
}

// The persistence marks of a container: at first they are on what the container itself needs.
class PersistenceMarks {
 public:
  explicit PersistenceMarks(QelKvoContainer& container) : _container(container) {
    _container.InitTransactionBit(0);
    Mark(_container);
  }
  ~PersistenceMarks() { _container.InitTransactionBit(0); }
  PersistenceMarks(const PersistenceMarks&) = delete;
  PersistenceMarks& operator=(const PersistenceMarks&) = delete;

  // The object and all that it needs.
  void Mark(QelKvoObject& object) { object.ComputePersistentObjectsForStream(_context, 3); }

 private:
  QelKvoContainer& _container;
  QelKvoStream _context;
};

// Lists what has no mark, and what of it isn't used. False when there is nothing.
template <class Condition>
bool ListUnmarked(const QelKvoContainer& container, QelListPtrQelIKvoObject& unused,
                  QelListPtrQelIKvoObject& unreached, Condition isOfInterest) {
  QelForEachObject(container, [&](const QelKvoObject& object) {
    if (object.IsPersistenceMarked() || !isOfInterest(object)) return;
    unreached.Append(object.GetInterface());
    if (CountOutsideUses(object) == 0) unused.Append(object.GetInterface());
  });
  return unreached.Size() > 0;
}

}  // namespace

void QelKvoDebugImpl::_GetFederators(QelGeoFactory* factory, QelListPtrQelIKvoObject& federators,
                                     unsigned options, QelGeometricType type) {
  enum : unsigned { kOnlyShown = 1, kOnlyRoots = 2, kWithoutOthers = 16, kOnlyOthers = 32 };
  constexpr QelGeometricType kOther = 0x1000002;  // objects that another library keeps in the container

  federators.RemoveAll();
  const QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  if (!data) return;
  // The user's own objects are explicit. In an ordinary factory, and in a model from a file, the roots stand
  // for them.
  const bool areExplicit = data->IsMadeInMemory() && data->GetExplicitFactory() != 0;
  const bool onlyRoots = !areExplicit || (options & kOnlyRoots) != 0;
  QelForEachObject(*container, [&](const QelKvoObject& object) {
    if ((areExplicit && !object.IsExplicit()) || !object.IsATypeOf(type)) return;
    if ((options & kOnlyShown) != 0 && !object.IsShown()) return;
    const bool isOther = object.IsATypeOf(kOther);
    if ((options & kWithoutOthers) != 0 ? isOther : (options & kOnlyOthers) != 0 && !isOther) return;
    if (!onlyRoots || IsRoot(*container, object)) federators.Append(object.GetInterface());
  });
}

bool QelKvoDebugImpl::_GetNewObjectLeaks(QelGeoFactory* factory, const QelListPtrQelIKvoObject& references,
                                         QelListPtrQelIKvoObject& unused,
                                         QelListPtrQelIKvoObject& unreached) {
  unused.RemoveAll();
  unreached.RemoveAll();
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  if (!container || container->GetObjectCount() == 0) return false;
  PersistenceMarks marks(*container);
  for (const QelIKvoObject* const reference : references) {
    QelKvoObject* const object = QelFind<QelKvoObject>(reference);
    if (!object) return false;
    marks.Mark(*object);
  }
  return ListUnmarked(*container, unused, unreached, [](const QelKvoObject& object) {
    return object.GetStreamOrigin() == QelKvoMadeInMemory;
  });
}

bool QelKvoDebugImpl::_GetNotPersistent(QelGeoFactory* factory, QelListPtrQelIKvoObject& unused,
                                        QelListPtrQelIKvoObject& unreached) {
  unused.RemoveAll();
  unreached.RemoveAll();
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  if (!data || data->GetExplicitFactory() == 0) return false;
  PersistenceMarks marks(*container);
  QelForEachObject(*container, [&](QelKvoObject& object) {
    if (object.IsExplicit()) marks.Mark(object);
  });
  return ListUnmarked(*container, unused, unreached, [](const QelKvoObject&) { return true; });
}

void QelKvoDebugImpl::_PurgeNonPersistent(unsigned mode) {
  for (QelKvoContainer* container = QelKvoContainer::Scan(nullptr); container;
       container = QelKvoContainer::Scan(container))
    container->CleanNewerUnused(static_cast<int>(mode));
}

void QelKvoDebugImpl::_SynchronizeExplicitWithNullUseCount(QelGeoFactory* factory) {
  constexpr QelGeometricType kBody = 0x8000004;
  const QelKvoContainer* const container = QelFindContainer(factory);
  if (!container) return;
  QelForEachObject(*container, [&](QelKvoObject& object) {
    const bool isExplicit = object.IsATypeOf(kBody) || IsRoot(*container, object);
    object.SetMode(isExplicit ? QelKvoExplicit : QelKvoOrdinary);
  });
}

void QelKvoDebugImpl::_GetContents(QelGeoFactory* factory, QelKvoContents*& contents) {
  const QelKvoContainer* const container = QelFindContainer(factory);
  if (!container) return;
  if (contents) return QelKvonull();
  auto all = std::make_unique<QelKvoContents>();
  QelForEachObject(*container,
                   [&](const QelKvoObject& object) { all->Set(object.GetTag(), object.GetInterface()); });
  contents = all.release();
}

// --- Statistics

void QelKvoDebugImpl::_DumpStatsGeometricTypes(const QelListPtrQelIKvoObject& objects, QelKvoOutput& output) {
  QelOrderedMap<QelGeometricType, QelGeometricTypeEntry> types;
  std::int64_t total = 0;
  for (QelIKvoObject* const object : objects) {
    if (!object) {
      QelKvonull();
      continue;
    }
    const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);  // null: removed meanwhile
    const QelGeometricType type = implementation ? implementation->GetVolatileType() : 0;
    if (!types.Contains(type)) types.Set(type, {type, {object}, 0});
    ++types.Find(type)->count;
    ++total;
  }
  std::vector<QelGeometricTypeEntry> entries;
  for (const auto& [type, entry] : types) entries.push_back(entry);
  std::sort(entries.begin(), entries.end(), KvoTypeSortByCumulated);
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
    const QelKvoObject* const sample = QelKvoObject::GetImplKvo(entry->sample[1]);
    const std::int64_t percentage = (200 * std::int64_t{entry->count} + total) / (2 * total);  // half goes up
    output << "      " << kvosetw(30) << (sample ? sample->IsA() : "* * * Unknown type * * *") << " : "
           << kvosetw(10) << entry->count << kvosetw(5) << percentage << "%\n";
  }
}
