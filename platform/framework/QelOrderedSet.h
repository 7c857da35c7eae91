#pragma once

#include <functional>
#include <unordered_set>
#include <vector>

// A hashed set that is visited in the order in which its elements came, so that no result depends on
// addresses.
template <class K, class Hash = std::hash<K>>
class QelOrderedSet {
 public:
  int Size() const { return static_cast<int>(order_.size()); }
  bool Contains(const K& key) const { return known_.contains(key); }
  // False, and nothing changes, when the key is already there.
  bool Insert(const K& key) {
    // Room first: without memory nothing must change.
    if (order_.size() == order_.capacity()) order_.reserve(2 * order_.size() + 1);
    if (!known_.insert(key).second) return false;
    order_.push_back(key);
    return true;
  }
  void RemoveAll() {
    known_.clear();
    order_.clear();
  }

  auto begin() const { return order_.begin(); }
  auto end() const { return order_.end(); }
  auto rbegin() const { return order_.rbegin(); }
  auto rend() const { return order_.rend(); }

 private:
  std::unordered_set<K, Hash> known_;
  std::vector<K> order_;
};

class QelIKvoUnknown;
using QelHashTabQelIKvoUnknown = QelOrderedSet<QelIKvoUnknown*>;
