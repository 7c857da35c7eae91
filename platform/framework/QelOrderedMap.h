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
  int Size() const { return static_cast<int>(entries_.size()); }
  bool Contains(const K& key) const { return places_.contains(key); }
  // A known key keeps its place and gets the new value.
  void Set(const K& key, V value) {
    // Room first: without memory nothing must change.
    if (entries_.size() == entries_.capacity()) entries_.reserve(2 * entries_.size() + 1);
    const auto [place, isNew] = places_.try_emplace(key, entries_.size());
    if (isNew) {
      entries_.emplace_back(key, std::move(value));
    } else {
      entries_[place->second].second = std::move(value);
    }
  }
  // Null when the key is unknown. The pointer holds until the next key is added.
  V* Find(const K& key) {
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &entries_[place->second].second;
  }
  const V* Find(const K& key) const {
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &entries_[place->second].second;
  }
  void RemoveAll() {
    places_.clear();
    entries_.clear();
  }

  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  auto rbegin() const { return entries_.rbegin(); }
  auto rend() const { return entries_.rend(); }

 private:
  std::unordered_map<K, std::size_t, Hash> places_;
  std::vector<std::pair<K, V>> entries_;
};
