#pragma once

#include "base/Json.h"

namespace base {

// A list or an object. Large objects find their keys through a hash table of positions, kept up to date by every
// change, so that reading never writes and several threads may read one document.
struct Json::Node {
  static constexpr size_t ABSENT = SIZE_MAX;
  static constexpr int DEEPEST = 500;  // levels of a text: a hostile one must not exhaust the stack

  std::vector<Entry> entries;
  int line = 0;

  size_t find(std::string_view key) const;
  void set(std::string_view key, Json value, int keyLine = 0);
  void remove(size_t position);
  void clear();
  std::shared_ptr<Node> copy() const;

 private:
  static constexpr size_t SMALL = 12;  // up to here a walk over the keys is faster
  static constexpr size_t FIRST_TABLE = 64;

  size_t home(std::string_view key) const { return std::hash<std::string_view>()(key) & (table_.size() - 1); }
  void enter(size_t position);
  void rebuild(size_t slots);

  std::vector<uint32_t> table_;  // position + 1 of an entry, 0 when free; the length is a power of two
};

}  // namespace base
