#include "platform/objects/QelKvoAttrId.h"

#include <map>
#include <mutex>
#include <utility>

namespace {

struct Registry {
  std::mutex mutex;
  std::map<std::pair<std::string, std::string>, const QelKvoAttrId*> identifiers;
};

Registry& TheRegistry() {
  static Registry& registry = *new Registry;  // identifiers are static objects: some end after this file's
  return registry;
}

}  // namespace

QelKvoAttrId::QelKvoAttrId(const char* first, const char* second, QelKvoStreamAttribute* (*create)())
    : first_(first ? first : ""), second_(second ? second : ""), create_(create) {
  Registry& registry = TheRegistry();
  const std::scoped_lock lock(registry.mutex);
  registry.identifiers.emplace(std::pair(first_, second_), this);
}

QelKvoAttrId::QelKvoAttrId(const char* first, const char* second, NotRegistered)
    : first_(first ? first : ""), second_(second ? second : ""), create_(nullptr) {}

const QelKvoAttrId* QelKvoAttrId::FindAttrId(const char* first, const char* second) {
  Registry& registry = TheRegistry();
  const std::scoped_lock lock(registry.mutex);
  const auto found = registry.identifiers.find(
      std::pair<std::string, std::string>(first ? first : "", second ? second : ""));
  return found == registry.identifiers.end() ? nullptr : found->second;
}
