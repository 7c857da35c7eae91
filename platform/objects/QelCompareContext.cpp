/*
 * Remembers the outcomes of geometry comparisons, so that a pair that hasn't changed needn't be
 * compared again. StoreComparison files a result under the serial numbers of the two objects, and
 * GetComparison gives it back only while their versions still match and the present allowances
 * permit it. The results lie in a list, in the order of first storing, and a map leads from serial
 * numbers to places in it; the two are emptied together. Pairs found the same can be collected in
 * a second list.
 */
#include "platform/objects/QelCompareContext.h"

#include <cmath>
#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/objects/QelGeometryKvo.h"

namespace {

// An object as it was when it was compared. Serial numbers are never used again and the stamp grows with
// every change, so neither a changed object nor a new one at an old address is taken for this one. An object
// isn't told when only the limits change of what it lies on, but the comparison can look at them.
struct Version {
  unsigned long long serial = 0;
  unsigned stamp = 0;
  unsigned long long trimCount = 0;  // of all geometry
  bool operator==(const Version&) const = default;
};

struct SerialPair {
  unsigned long long first, second;
  bool operator==(const SerialPair&) const = default;
};
// The multiplication sets the order apart: a plain XOR would give 6 for both (3, 5) and (5, 3),
// and 0 for each object compared with itself.
struct SerialPairHash {
  std::size_t operator()(const SerialPair& pair) const noexcept {
    return static_cast<std::size_t>(pair.first * 0x9e3779b97f4a7c15u ^ pair.second);
  }
};

// Keeps the interface object, so that a pointer handed out later is never one to freed memory.
class HeldGeometry {
 public:
  explicit HeldGeometry(const QelGeometry* geometry) : _geometry(const_cast<QelGeometry*>(geometry)) {
    _geometry->AddRef();
  }
  // The source is left with null, so its destructor doesn't release the reference that has moved
  // on.
  HeldGeometry(HeldGeometry&& other) noexcept : _geometry(std::exchange(other._geometry, nullptr)) {}
  HeldGeometry& operator=(HeldGeometry&& other) noexcept {
    std::swap(_geometry, other._geometry);
    return *this;
  }
  ~HeldGeometry() {
    if (_geometry) _geometry->Release();
  }
  const QelGeometry* Get() const { return _geometry; }

 private:
  QelGeometry* _geometry;
};

struct Compared {
  HeldGeometry first, second;
  Version firstVersion, secondVersion;
  std::uint64_t hash;  // of the two objects, without addresses
  QelCompareResult result;
};

// False for a geometry without an implementation object: such a pair is then neither found nor
// stored.
bool FindVersion(const QelGeometry* geometry, Version& version) {
  const QelKvoObject* const object = QelKvoObject::GetImplKvo(geometry);
  if (!object) return false;
  // The trim count is one for all geometry, so a change of it makes the entries stored before
  // miss, even those whose own objects didn't change.
  version = {object->GetSerial(), object->GetStamp(), QelGeometryKvo::GetTrimCount()};
  return true;
}

std::uint64_t Mix(std::uint64_t hash, std::uint64_t value) { return (hash ^ value) * 0x100000001b3u; }

// Needs an implementation object; StoreComparison has made sure of that with FindVersion.
std::uint64_t HashOf(const QelGeometry* geometry, std::uint64_t hash) {
  const QelKvoObject* const object = QelKvoObject::GetImplKvo(geometry);
  return Mix(Mix(hash, object->GetVolatileType()), object->GetTag());
}

// Whether comparing afresh, with what is allowed now, would end as it did when the stored result was made.
bool IsStillValid(const QelCompareResult& stored, const QelCompareResult& now) {
  switch (stored.Outcome) {
    case QelCompareDifferent: {
      // With more allowed than then, the comparison would have gone on.
      const bool allowsSmaller = now.AllowSmaller && !now.IsLarger;
      const bool allowsLarger = now.AllowLarger && !now.IsSmaller;
      // Say the stored comparison allowed neither and ended as different: if smaller is allowed
      // now, it has to be run again. A stored IsLarger counts as well, because a comparison that
      // found larger first closes the way to smaller anyway.
      return (!allowsSmaller || stored.AllowSmaller || stored.IsLarger) &&
             (!allowsLarger || stored.AllowLarger || stored.IsSmaller);
    }
    case QelCompareNotComparable:
    case QelCompareError:
      // With less allowed than then, it may end as different before it comes to that.
      return false;
    // Smaller and larger pass even where they aren't allowed now; it is UpdateForCachedResult that
    // turns them into different then.
    default:
      return true;
  }
}

}  // namespace

struct QelCompareContext::Data {
  // Within NaN, which no difference exceeds, all would be the same.
  Data(double given, QelSoftwareConfiguration* used)
      : tolerance(std::isnan(given) ? 0 : given), configuration(used) {}

  // Tolerance and configuration can't change later, so only the switches have to empty the cache.
  const double tolerance;
  QelSoftwareConfiguration* const configuration;
  bool checkCurrentLimits = false;
  bool checkCircleMaxLimits = false;
  bool checkExtrapolatedSurfaces = false;
  bool checkMaximumLimits = false;
  bool storeSameComparedGeometries = false;

  std::vector<Compared> cache;  // in the order of their first comparison
  // Leads to indices in the cache. They stay right because entries are replaced in place or all
  // cleared together, never removed singly.
  std::unordered_map<SerialPair, std::size_t, SerialPairHash> places;
  std::vector<std::pair<HeldGeometry, HeldGeometry>> same;

  // Only a real change empties the cache: 2 on a switch that is already on counts as no change.
  // The pairs in same stay.
  void Set(bool& flag, unsigned char on) {
    if (flag == (on != 0)) return;
    flag = on != 0;
    cache.clear();
    places.clear();
  }
};

QelCompareContext::QelCompareContext(QelSoftwareConfiguration* configuration, double tolerance)
    : _data(std::make_unique<Data>(tolerance, configuration)) {
  if (configuration) configuration->AddRef();
}

QelCompareContext::~QelCompareContext() {
  if (_data->configuration) _data->configuration->Release();
}

double QelCompareContext::GetTolerance() const { return _data->tolerance; }
QelSoftwareConfiguration* QelCompareContext::GetSoftwareConfiguration() const { return _data->configuration; }

bool QelCompareContext::GetCheckCurrentLimits() const { return _data->checkCurrentLimits; }
bool QelCompareContext::GetCheckCircleMaxLimits() const { return _data->checkCircleMaxLimits; }
bool QelCompareContext::GetCheckExtrapolatedSurfaces() const { return _data->checkExtrapolatedSurfaces; }
bool QelCompareContext::GetCheckMaximumLimits() const { return _data->checkMaximumLimits; }
bool QelCompareContext::GetStoreSameComparedGeometries() const { return _data->storeSameComparedGeometries; }

void QelCompareContext::SetCheckCurrentLimits(unsigned char on) { _data->Set(_data->checkCurrentLimits, on); }
void QelCompareContext::SetCheckCircleMaxLimits(unsigned char on) {
  _data->Set(_data->checkCircleMaxLimits, on);
}
void QelCompareContext::SetCheckExtrapolatedSurfaces(unsigned char on) {
  _data->Set(_data->checkExtrapolatedSurfaces, on);
}
void QelCompareContext::SetCheckMaximumLimits(unsigned char on) { _data->Set(_data->checkMaximumLimits, on); }
void QelCompareContext::SetStoreSameComparedGeometries(unsigned char on) {
  _data->Set(_data->storeSameComparedGeometries, on);
}

// The caller sets the allowances in result beforehand, since they decide whether a stored outcome
// may be used.
bool QelCompareContext::GetComparison(const QelGeometry* const& first, const QelGeometry* const& second,
                                      QelCompareResult& result) {
  Version firstVersion, secondVersion;
  if (!FindVersion(first, firstVersion) || !FindVersion(second, secondVersion)) return false;
  const auto place = _data->places.find({firstVersion.serial, secondVersion.serial});
  if (place == _data->places.end()) return false;
  const Compared& compared = _data->cache[place->second];
  // An outdated entry stays in its place until StoreComparison overwrites it for the same pair.
  if (compared.firstVersion != firstVersion || compared.secondVersion != secondVersion) return false;
  if (!IsStillValid(compared.result, result)) return false;
  result.Outcome = compared.result.Outcome;
  return true;
}

void QelCompareContext::StoreComparison(const QelGeometry* first, const QelGeometry* second,
                                        const QelCompareResult& result) {
  Version firstVersion, secondVersion;
  if (!FindVersion(first, firstVersion) || !FindVersion(second, secondVersion)) return;

  Compared compared{HeldGeometry(first),
                    HeldGeometry(second),
                    firstVersion,
                    secondVersion,
                    HashOf(second, HashOf(first, 0xcbf29ce484222325u)),
                    result};
  const SerialPair serials{firstVersion.serial, secondVersion.serial};
  if (const auto place = _data->places.find(serials); place != _data->places.end()) {
    // The pair keeps its index, so the order for GetCacheElement and the checksum doesn't change.
    // The old references move into the local object and are released with it.
    _data->cache[place->second] = std::move(compared);
  } else {
    _data->cache.push_back(std::move(compared));
    _data->places.emplace(serials, _data->cache.size() - 1);
  }
  // Pairs are added at each storing, so one that is stored twice appears twice. Smaller and larger
  // don't count as the same here.
  if (_data->storeSameComparedGeometries && result.Outcome == QelCompareSame) {
    _data->same.emplace_back(first, second);
  }
}

int QelCompareContext::GetNumCacheElements() const { return static_cast<int>(_data->cache.size()); }

// Takes no reference for the caller: the pointers are only sure to hold while the entry stays in
// the cache.
bool QelCompareContext::GetCacheElement(int index, const QelGeometry*& first, const QelGeometry*& second,
                                        QelCompareResult& result) const {
  if (index < 0 || index >= GetNumCacheElements()) return false;
  const Compared& compared = _data->cache[static_cast<std::size_t>(index)];
  first = compared.first.Get();
  second = compared.second.Get();
  result = compared.result;
  return true;
}

int QelCompareContext::GetNumSameComparedGeometries() const { return static_cast<int>(_data->same.size()); }

bool QelCompareContext::GetSameComparedGeometries(int index, const QelGeometry*& first,
                                                  const QelGeometry*& second) const {
  if (index < 0 || index >= GetNumSameComparedGeometries()) return false;
  const auto& pair = _data->same[static_cast<std::size_t>(index)];
  first = pair.first.Get();
  second = pair.second.Get();
  return true;
}

void QelCompareContext::ClearSameComparedGeometries() { _data->same.clear(); }

// The values are numbered from 1: the number of entries, then the six outcomes, then the hash.
// Three pairs that are the same and one that is different give 4 in values[1], 3 in values[2] and
// 1 in values[3].
bool QelCompareContext::ComputeCheckSumValues(QelRawCollint& values) const {
  values.RemoveAll();
  values.Size(GetNumCheckSumValues(), 0);
  values[1] = GetNumCacheElements();
  std::uint64_t hash = 0xcbf29ce484222325u;
  for (const Compared& compared : _data->cache) {
    const std::uint32_t outcome = compared.result.Outcome;
    if (outcome >= QelCompareSame && outcome <= QelCompareError) ++values[static_cast<int>(outcome) + 1];
    hash = Mix(Mix(hash, compared.hash), outcome);
  }
  // Folds the upper half into the lower, so that all 64 bits have a say in the 32 that are kept.
  values[8] = static_cast<int>(static_cast<std::uint32_t>(hash ^ hash >> 32));
  return true;
}
