#pragma once

#include <list>

#include "base/Handle.h"
#include "game/framework/Types.h"

namespace KTV {

// Counts what all assets remember of enemies: as much as before once they have gone.
class RememberedByEnemy {
 public:
  static int count() { return count_; }
  RememberedByEnemy() { ++count_; }
  RememberedByEnemy(const RememberedByEnemy&) { ++count_; }
  ~RememberedByEnemy() { --count_; }

 private:
  static inline int count_ = 0;
};

// What a shared asset remembers for each enemy, in the order in which they came. A value stays in its place until it is
// taken out.
template <class T>
class ByEnemy {
 public:
  struct Entry {
    base::Ref<EnemyController> enemy;
    T value{};
    RememberedByEnemy counted{};
  };

  T* find(const EnemyController* enemy) {  // none when nothing is remembered
    for (Entry& entry : entries_) {
      if (enemy && entry.enemy == enemy) return &entry.value;
    }
    return nullptr;
  }
  const T* find(const EnemyController* enemy) const { return const_cast<ByEnemy*>(this)->find(enemy); }
  bool contains(const EnemyController* enemy) const { return find(enemy) != nullptr; }
  T& operator[](EnemyController* enemy) {  // made when missing
    if (T* found = find(enemy)) return *found;
    entries_.remove_if([](const Entry& entry) { return !entry.enemy; });  // destroyed meanwhile
    return entries_.emplace_back(Entry{enemy}).value;
  }
  bool erase(const EnemyController* enemy) {  // whether there was something
    return entries_.remove_if([enemy](const Entry& entry) { return enemy && entry.enemy == enemy; }) > 0;
  }
  void clear() { entries_.clear(); }
  bool empty() const { return entries_.empty(); }
  size_t size() const { return entries_.size(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

 private:
  std::list<Entry> entries_;
};

}  // namespace KTV
