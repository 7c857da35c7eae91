/*
 * Keeps one process-wide registry of version definitions and of the functions registered for each
 * type and version. Definitions are made when they are first asked for and are never removed, so
 * their pointers stay valid. The Register methods file a function under the definition's own
 * number, and Find puts together what applies to a type at a given version. One mutex guards both
 * maps.
 */
#include "platform/stream/QelKvoVersionDefinition.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <map>
#include <memory>
#include <mutex>

#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoVersions.h"

namespace {

constexpr unsigned kInitDone = 0x1ACF45E;

// Must stay in rising order, because Find searches it with upper_bound.
constexpr std::array kNamedVersions{QelKvoVersionV2R0::kNumber, QelKvoVersionV2R1::kNumber,
                                    QelKvoVersionV2R2::kNumber, QelKvoVersionFyl4::kNumber,
                                    QelKvoVersionFyl5::kNumber, QelKvoVersionFyl6::kNumber,
                                    QelKvoVersionY8_11::kNumber};

// Lives until the process ends: a host may still save while its static objects go.
struct Registry {
  std::mutex mutex;
  std::map<int, std::unique_ptr<QelKvoVersionDefinition>> definitions;         // by number
  std::map<int, std::map<int, QelKvoVersionDefinition::Functions>> functions;  // by type, then number
};

Registry& GetRegistry() {
  static Registry& registry = *new Registry;
  return registry;
}

// The member pointer picks the slot to fill. The other slots of a new entry stay null, which is
// why Find tests each one by itself.
template <class Function>
void Register(int type, int number, Function QelKvoVersionDefinition::Functions::*which, Function function) {
  Registry& registry = GetRegistry();
  const std::lock_guard guard(registry.mutex);
  Function& entry = registry.functions[type][number].*which;
  QelAssert(!entry || entry == function, "one function for a type and version");
  entry = function;
}

}  // namespace

unsigned QelKvoVersionDefinition::_MakeSureInitDone = 0;

void QelKvoVersionDefinition::_DoMakeSureInit() {
  // Runs before the lock is taken: QueryVersionDefinition locks the same mutex, which isn't
  // recursive.
  for (const int number : kNamedVersions) QueryVersionDefinition(number);
  const std::lock_guard guard(GetRegistry().mutex);
  _MakeSureInitDone = kInitDone;
}

QelKvoVersionDefinition* QelKvoVersionDefinition::GetCurrent() { return QueryVersionDefinition(kCurrent); }

QelKvoVersionDefinition* QelKvoVersionDefinition::QueryVersionDefinition(int number) {
  // Has to come before the check, since 999 lies below kLowest and would be refused.
  if (number == kAskForCurrent) number = kCurrent;
  if (!IsValid(number)) return nullptr;
  Registry& registry = GetRegistry();
  const std::lock_guard guard(registry.mutex);
  std::unique_ptr<QelKvoVersionDefinition>& definition = registry.definitions[number];
  // The constructor is private, so make_unique couldn't call it.
  if (!definition) definition.reset(new QelKvoVersionDefinition(number));
  return definition.get();
}

void QelKvoVersionDefinition::RegisterConstructor(int type, Constructor function) {
  Register(type, _number, &Functions::constructor, function);
}
void QelKvoVersionDefinition::RegisterStreaming(int type, Streaming function) {
  Register(type, _number, &Functions::streaming, function);
}
void QelKvoVersionDefinition::RegisterUnstreaming(int type, Unstreaming function) {
  Register(type, _number, &Functions::unstreaming, function);
}
void QelKvoVersionDefinition::RegisterCorrection(int type, Correction function) {
  Register(type, _number, &Functions::correction, function);
}

QelKvoVersionDefinition::Functions QelKvoVersionDefinition::Find(int type, int version) {
  Registry& registry = GetRegistry();
  const std::lock_guard guard(registry.mutex);
  Functions found;
  const auto ofType = registry.functions.find(type);
  if (ofType == registry.functions.end()) return found;

  // Numbers rise, so later registrations replace earlier ones, each function by itself. With a
  // constructor at 1000 and streaming at 1000 and 1005, version 1007 gets the constructor of 1000
  // and the streaming of 1005.
  for (const auto& [number, functions] : ofType->second) {
    if (number > version) break;
    if (functions.constructor) found.constructor = functions.constructor;
    if (functions.streaming) found.streaming = functions.streaming;
    if (functions.unstreaming) found.unstreaming = functions.unstreaming;
  }
  // Corrections aren't inherited: only the last named version not above this one counts. For 1006,
  // upper_bound stops at 1007 and the step back gives 1005, so a correction registered at 1002
  // isn't found. Below 1000 there is nothing to step back to.
  const auto above = std::upper_bound(kNamedVersions.begin(), kNamedVersions.end(), version);
  if (above != kNamedVersions.begin()) {
    const auto last = ofType->second.find(*std::prev(above));
    if (last != ofType->second.end()) found.correction = last->second.correction;
  }
  return found;
}

int QelKvoStreamVersionOfNKvoSaved() { return QelKvoVersionDefinition::kCurrent; }
