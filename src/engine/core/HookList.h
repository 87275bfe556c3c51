#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

class Component;

// The active components that have one hook, by their key. Components may come and go while it is walked: those that
// went are skipped, those that came wait for the next walk.
class HookList {
 public:
  void add(uint64_t key, Component& component);
  void remove(uint64_t key, Component& component);

  template <class Visit>
  void walk(Visit visit) {
    tidy();
    walking_ = true;
    for (size_t i = 0; i < entries_.size(); ++i) {
      if (Component* component = entries_[i].component) visit(*component);
    }
    walking_ = false;
  }

 private:
  struct Entry {
    uint64_t key;
    Component* component;  // none: it went away
    friend bool operator<(const Entry& a, const Entry& b) { return a.key < b.key; }
  };
  Entry* find(uint64_t key);
  void tidy();

  std::vector<Entry> entries_;  // sorted
  std::vector<Entry> added_;    // since the last walk began
  bool walking_ = false;
  bool gaps_ = false;
};

}  // namespace engine
