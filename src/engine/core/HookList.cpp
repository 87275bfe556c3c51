/*
 * Keeps components sorted by key while putting changes off: remove() empties an entry, add()
 * queues a new one, and tidy(), called as a walk starts, applies both.
 */
#include "engine/core/HookList.h"

#include <algorithm>

namespace engine {

HookList::Entry* HookList::find(uint64_t key) {
  auto it = std::lower_bound(entries_.begin(), entries_.end(), Entry{key, nullptr});
  return it != entries_.end() && it->key == key ? &*it : nullptr;
}

void HookList::add(uint64_t key, Component& component) {
  if (Entry* old = find(key)) {  // it left and came back before the gap was closed
    old->component = &component;
  } else {
    added_.push_back({key, &component});
  }
}

void HookList::remove(uint64_t key, Component& component) {
  if (Entry* entry = find(key)) {
    // Erasing here would shift the entries under the index of a running walk.
    entry->component = nullptr;
    gaps_ = true;
    return;
  }
  auto it = std::find_if(added_.rbegin(), added_.rend(), [&](const Entry& e) { return e.component == &component; });
  // base() of a reverse iterator points one past its element, so it is advanced first to erase the
  // right one.
  if (it != added_.rend()) added_.erase(std::next(it).base());
}

void HookList::tidy() {
  if (walking_) return;
  if (gaps_) {
    std::erase_if(entries_, [](const Entry& entry) { return !entry.component; });
    gaps_ = false;
  }
  if (added_.empty()) return;
  std::sort(added_.begin(), added_.end());
  // If all new keys are larger, appending keeps the order; otherwise the two sorted halves are
  // merged.
  const bool later = entries_.empty() || entries_.back() < added_.front();
  const auto middle = static_cast<std::ptrdiff_t>(entries_.size());
  entries_.insert(entries_.end(), added_.begin(), added_.end());
  if (!later) std::inplace_merge(entries_.begin(), entries_.begin() + middle, entries_.end());
  added_.clear();
}

}  // namespace engine
