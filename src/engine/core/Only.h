#pragma once

#include <cstdint>
#include <functional>
#include <typeinfo>
#include <utility>

#include "engine/core/Asset.h"

namespace engine {

namespace detail {
Asset* onlyAsset(const std::function<bool(Asset&)>& take);  // the only one that is taken, or none
uint32_t assetsVersion();
[[noreturn]] void failMissingAsset(const std::type_info& type);
// Found once, not for each that wants it.
template <class T>
T* onlyAsset() {
  static T* found = nullptr;
  static uint32_t version = 0;
  if (std::exchange(version, assetsVersion()) == assetsVersion()) return found;
  T* candidate = nullptr;
  const bool only = onlyAsset([&candidate](Asset& asset) {
    T* taken = dynamic_cast<T*>(&asset);
    if (taken) candidate = taken;
    return taken != nullptr;
  });
  return found = only ? candidate : nullptr;
}
}  // namespace detail

// A shared service, reached by its type alone: the only asset of that type finds itself when it is first needed.
//
//   engine::Only<AudioController> audioController_;
//
// As a pointer it is none where content has no such asset; to use it then is an error that says so.
template <class T>
class Only {
 public:
  operator T*() const { return detail::onlyAsset<T>(); }
  T* operator->() const {
    if (T* found = *this) return found;
    detail::failMissingAsset(typeid(T));
  }
  T& operator*() const { return *operator->(); }
};

}  // namespace engine
