#pragma once

#include <cstdint>
#include <functional>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/core/Asset.h"

namespace engine {

class Component;

namespace detail {
template <class T>
inline constinit base::Ref<base::Referable> firstComponent;  // of those of class T that live; kept by the world
Asset* onlyAsset(const std::function<bool(Asset&)>& take);   // the only one that is taken, or none
uint32_t assetsVersion();
[[noreturn]] void failMissing(const std::type_info& type);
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

// A shared service, reached by its type alone: the only asset of that type, or the component of exactly that class that
// was created first and still lives.
//
//   engine::Only<AudioController> audioController_;
//
// As a pointer it is none where there is no such service; to use it then is an error that says so.
template <class T>
class Only {
 public:
  operator T*() const {
    if constexpr (std::is_base_of_v<Component, T>) {
      return static_cast<T*>(detail::firstComponent<T>.get());
    } else {
      return detail::onlyAsset<T>();
    }
  }
  T* operator->() const {
    if (T* found = *this) return found;
    detail::failMissing(typeid(T));
  }
  T& operator*() const { return *operator->(); }
};

}  // namespace engine
