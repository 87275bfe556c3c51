/*
 * Keeps its pairs in a vector and finds a key by walking it from the front, so a lookup takes
 * longer as the map grows. Inserting goes through find() first, which keeps the keys unique.
 */
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace base {

// A small map from text to values that keeps the order of insertion; a replaced value keeps its place.
template <class V>
class OrderedMap {
 public:
  // The pointer holds only until the next insertion or removal, which may move the entries.
  V* find(std::string_view key) {
    auto it = std::find_if(entries_.begin(), entries_.end(), [&](const auto& entry) { return entry.first == key; });
    return it == entries_.end() ? nullptr : &it->second;
  }
  const V* find(std::string_view key) const { return const_cast<OrderedMap*>(this)->find(key); }
  bool has(std::string_view key) const { return find(key) != nullptr; }
  // A missing key is added at the end with an empty value, so reading through this changes the
  // map.
  V& operator[](std::string_view key) {
    if (V* found = find(key)) return *found;
    return entries_.emplace_back(std::string(key), V{}).second;
  }
  void erase(std::string_view key) {
    std::erase_if(entries_, [&](const auto& entry) { return entry.first == key; });
  }
  void clear() { entries_.clear(); }
  size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

 private:
  std::vector<std::pair<std::string, V>> entries_;
};

}  // namespace base
