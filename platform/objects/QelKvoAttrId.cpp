/*
 * Keeps one process-wide table from pairs of names to identifiers, guarded by a mutex. The
 * registering constructor enters the identifier and takes its name pointers from the table's key,
 * so the caller's strings may go afterwards; the NotRegistered constructor bypasses the table and
 * keeps the caller's pointers.
 */
#include "platform/objects/QelKvoAttrId.h"

#include <map>
#include <mutex>
#include <string>
#include <utility>

namespace {

using Names = std::pair<std::string, std::string>;

struct Registry {
  std::mutex mutex;
  std::map<Names, const QelKvoAttrId*> identifiers;
};

Registry& TheRegistry() {
  static Registry& registry = *new Registry;  // identifiers are static objects: some end after this file's
  return registry;
}

}  // namespace

QelKvoAttrId::QelKvoAttrId(const char* first, const char* second, QelKvoStreamAttribute* (*create)())
    : _create(create) {
  Registry& registry = TheRegistry();
  const std::scoped_lock lock(registry.mutex);
  // emplace leaves an entry that exists as it is, so a later identifier only borrows the strings.
  // Map nodes don't move, which keeps the c_str() pointers valid.
  const auto entry =
      registry.identifiers.emplace(Names(first ? first : "", second ? second : ""), this).first;
  _first = entry->first.first.c_str();
  _second = entry->first.second.c_str();
}

QelKvoAttrId::QelKvoAttrId(const char* first, const char* second, NotRegistered)
    : _first(first ? first : ""), _second(second ? second : ""), _create(nullptr) {}

const QelKvoAttrId* QelKvoAttrId::FindAttrId(const char* first, const char* second) {
  Registry& registry = TheRegistry();
  const std::scoped_lock lock(registry.mutex);
  const auto found = registry.identifiers.find(Names(first ? first : "", second ? second : ""));
  return found == registry.identifiers.end() ? nullptr : found->second;
}
