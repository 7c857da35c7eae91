#pragma once

#include <cstddef>
#include <functional>
#include <unordered_map>
#include <utility>
#include <vector>

// A hashed map that is visited in the order in which its keys came, so that no result depends on addresses.
// Visiting gives pairs of key and value.
template <class K, class V, class Hash = std::hash<K>>
class QelOrderedMap {
 public:
  int Size() const { return static_cast<int>(_entries.size()); }
  bool Contains(const K& key) const { return _places.contains(key); }
  // A known key keeps its place and gets the new value.
  void Set(const K& key, V value) {
    // Room first: without memory nothing must change.
    if (_entries.size() == _entries.capacity()) _entries.reserve(2 * _entries.size() + 1);
    const auto [place, isNew] = _places.try_emplace(key, _entries.size());
    if (isNew) {
      _entries.emplace_back(key, std::move(value));
    } else {
      _entries[place->second].second = std::move(value);
    }
  }
  // Null when the key is unknown. The pointer holds until the next key is added.
  V* Find(const K& key) {
    const auto place = _places.find(key);
    return place == _places.end() ? nullptr : &_entries[place->second].second;
  }
  const V* Find(const K& key) const {
    const auto place = _places.find(key);
    return place == _places.end() ? nullptr : &_entries[place->second].second;
  }
  void RemoveAll() {
    _places.clear();
    _entries.clear();
  }

  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }
  auto rbegin() const { return _entries.rbegin(); }
  auto rend() const { return _entries.rend(); }

 private:
  std::unordered_map<K, std::size_t, Hash> _places;
  std::vector<std::pair<K, V>> _entries;
};
