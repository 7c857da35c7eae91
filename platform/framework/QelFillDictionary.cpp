/*
 * Keeps one process-wide map from a class and an interface to the creator of the interface object.
 * Constructors enter records under an exclusive lock, while Find and GetCount share theirs, so
 * lookups don't block each other.
 */
#include "platform/framework/QelFillDictionary.h"

#include <map>
#include <mutex>
#include <shared_mutex>
#include <utility>

namespace {

struct Dictionary {
  std::shared_mutex mutex;
  std::map<std::pair<QelIID, QelIID>, QelTieCreator> records;  // by class and interface
};

// Never destroyed: objects can be asked for their interfaces until the very end of the process.
Dictionary& TheDictionary() {
  static Dictionary& dictionary = *new Dictionary;
  return dictionary;
}

void Enter(const QelIID& implementation, const QelIID& itf, QelTieCreator creator) {
  Dictionary& dictionary = TheDictionary();
  const std::unique_lock lock(dictionary.mutex);
  // emplace leaves an existing record alone, so the first creator entered for a pair stays.
  dictionary.records.emplace(std::pair(implementation, itf), creator);
}

}  // namespace

QelFillDictionary::QelFillDictionary(const QelMetaClass& implementation, const QelMetaClass& itf,
                                     QelTieCreator creator, const void*, int) {
  Enter(implementation.ClassId(), itf.ClassId(), creator);
}

QelFillDictionary::QelFillDictionary(const QelIID& id, const QelIID& metaClassId, const QelMetaClass&,
                                     const void*) {
  // The null creator makes this a mere marker: GetCount includes it, but Find passes over it.
  Enter(id, metaClassId, nullptr);
}

std::size_t QelFillDictionary::GetCount() {
  Dictionary& dictionary = TheDictionary();
  const std::shared_lock lock(dictionary.mutex);
  return dictionary.records.size();
}

QelTieCreator QelFillDictionary::Find(const QelMetaClass& implementation, const QelIID& itf) {
  Dictionary& dictionary = TheDictionary();
  const std::shared_lock lock(dictionary.mutex);
  // Goes from the class up through its bases. If only the base of a class has a record for the
  // interface, the first lookup fails and the second answers the base's creator.
  for (const QelMetaClass* meta = &implementation; meta; meta = meta->GetBase()) {
    const auto found = dictionary.records.find(std::pair(meta->ClassId(), itf));
    if (found != dictionary.records.end() && found->second) return found->second;
  }
  return nullptr;
}
