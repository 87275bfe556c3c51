#pragma once

#include <algorithm>
#include <vector>

#include "base/Delegate.h"
#include "base/Log.h"

namespace base {

// Calls its listeners in the order in which they were added. During a raise, a listener that was removed is not
// called any more and one that was added is not called yet; one that throws is logged and the others still hear.
template <class... Args>
class Event {
 public:
  using Listener = Delegate<void(Args...)>;

  void add(Listener listener) { entries_.push_back({std::move(listener), ++lastId_}); }

  // Removes the first listener that equals this one.
  void remove(const Listener& listener) {
    auto it = std::find_if(entries_.begin(), entries_.end(), [&](const Entry& e) { return e.listener == listener; });
    if (it != entries_.end()) entries_.erase(it);
  }
  void clear() { entries_.clear(); }
  size_t size() const { return entries_.size(); }

  void raise(Args... args) {
    std::vector<Entry> snapshot = entries_;
    bool anyDead = false;
    for (const Entry& entry : snapshot) {
      if (!entry.listener.live()) {
        anyDead = true;
      } else if (has(entry.id)) {
        guarded("event listener", entry.listener.code(), [&] { entry.listener(args...); });
      }
    }
    if (anyDead) std::erase_if(entries_, [](const Entry& e) { return !e.listener.live(); });
  }

 private:
  struct Entry {
    Listener listener;
    uint64_t id;
  };
  bool has(uint64_t id) const {  // ids rise along the list
    auto it = std::lower_bound(entries_.begin(), entries_.end(), id,
                               [](const Entry& entry, uint64_t wanted) { return entry.id < wanted; });
    return it != entries_.end() && it->id == id;
  }

  std::vector<Entry> entries_;
  uint64_t lastId_ = 0;
};

}  // namespace base
