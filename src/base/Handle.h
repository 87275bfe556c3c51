#pragma once

#include <cstdint>
#include <type_traits>

namespace base {

namespace detail {
extern constinit const uint32_t* slotGenerations;  // of the objects that exist, by Handle::index

template <class U, class T>
concept KindOf = std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>;
}  // namespace detail

// Names one Referable for as long as it exists; afterwards it reads as dead, whatever takes its place in memory.
struct Handle {
  uint32_t index = 0;
  uint32_t generation = 0;  // 0: names nothing

  bool alive() const { return detail::slotGenerations[index] == generation; }
  friend bool operator==(Handle, Handle) = default;
};

// Base of everything that others may refer to while it can disappear: engine objects, components, assets. Made, asked
// and destroyed on the main thread only.
class Referable {
 public:
  Referable();
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  virtual ~Referable();

  Handle handle() const { return handle_; }

 protected:
  // References read as none from now on, although the memory lives until the frame's end.
  void endReferences();

 private:
  Handle handle_;
};

// A reference that reads as none once its target is destroyed. Trivially copyable, so that it can cross waits.
// T may be an interface that is not a Referable itself, as long as the object behind it is one.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target) {
    if (!target) return;
    if constexpr (std::is_base_of_v<Referable, T>) {
      handle_ = target->handle();
    } else {
      const auto* referable = dynamic_cast<const Referable*>(target);
      if (referable) handle_ = referable->handle();
    }
  }
  template <detail::KindOf<T> U>
  Ref(const Ref<U>& other) : handle_(other.handle()), target_(other.get()) {}

  T* get() const { return handle_.alive() ? target_ : nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }
  Handle handle() const { return handle_; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

 private:
  Handle handle_;
  T* target_ = nullptr;
};

}  // namespace base
