#pragma once

#include <functional>
#include <unordered_set>
#include <vector>

// A hashed set that is visited in the order in which its elements came, so that no result depends on
// addresses.
template <class K, class Hash = std::hash<K>>
class QelOrderedSet {
 public:
  int Size() const { return static_cast<int>(_order.size()); }
  bool Contains(const K& key) const { return _known.contains(key); }
  // False, and nothing changes, when the key is already there.
  bool Insert(const K& key) {
    // Room first: without memory nothing must change.
    if (_order.size() == _order.capacity()) _order.reserve(2 * _order.size() + 1);
    if (!_known.insert(key).second) return false;
    _order.push_back(key);
    return true;
  }
  void RemoveAll() {
    _known.clear();
    _order.clear();
  }

  auto begin() const { return _order.begin(); }
  auto end() const { return _order.end(); }
  auto rbegin() const { return _order.rbegin(); }
  auto rend() const { return _order.rend(); }

 private:
  std::unordered_set<K, Hash> _known;
  std::vector<K> _order;
};

class QelIKvoUnknown;
using QelHashTabQelIKvoUnknown = QelOrderedSet<QelIKvoUnknown*>;
