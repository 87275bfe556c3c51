#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "base/Log.h"

namespace engine {

// Files that are loaded once and shared by name: pictures, sounds, rigs. A file that is missing or broken is logged
// once, and `standIn` serves in its place.
template <class T>
class Resources {
 public:
  using Load = std::function<std::unique_ptr<T>(const std::string& name)>;  // throws when it can't
  using StandIn = std::function<std::unique_ptr<T>(const std::string& name)>;

  Resources(std::string kind, Load load, StandIn standIn)
      : kind_(std::move(kind)), load_(std::move(load)), standIn_(std::move(standIn)) {}

  T* get(const std::string& name) {
    auto it = loaded_.find(name);
    if (it != loaded_.end()) return it->second.get();
    std::unique_ptr<T> made;
    if (!base::guarded(kind_ + " '" + name + "'", [&] { made = load_(name); })) {
      ++failures_;
      made = standIn_(name);
    }
    return loaded_.emplace(name, std::move(made)).first->second.get();
  }
  void clear() { loaded_.clear(); }
  int failures() const { return failures_; }

 private:
  std::string kind_;
  Load load_;
  StandIn standIn_;
  std::unordered_map<std::string, std::unique_ptr<T>> loaded_;
  int failures_ = 0;
};

}  // namespace engine
