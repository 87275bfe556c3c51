#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "base/Handle.h"

namespace base {

template <class Signature>
class Delegate;

namespace detail {
template <class F, class Self, class R, class... Args>
concept FunctionOf = !std::is_same_v<std::decay_t<F>, Self> && std::is_invocable_r_v<R, F&, Args...>;

template <auto Method>
struct Calls {};  // its type's name says which method that is
}  // namespace detail

// A callable that compares equal by object and method, so that a listener or a delayed action can be taken back.
// It does nothing once its object is destroyed. Made by `method<&Hud::onHit>(hud)`, or from a function object,
// which equals only its own copies.
template <class R, class... Args>
class Delegate<R(Args...)> {
 public:
  Delegate() = default;
  Delegate(std::nullptr_t) {}

  template <detail::FunctionOf<Delegate, R, Args...> F>
  Delegate(F&& function) : function_(std::make_shared<std::function<R(Args...)>>(std::forward<F>(function))) {
    object_ = function_.get();
    code_ = &function_->target_type();
    call_ = [](void* object, Args... args) -> R {
      return (*static_cast<std::function<R(Args...)>*>(object))(std::forward<Args>(args)...);
    };
  }
  // A function object that ends with its owner.
  template <class F>
  Delegate(const Referable& owner, F&& function) : Delegate(std::forward<F>(function)) {
    owner_ = owner.handle();
    owned_ = true;
  }

  template <auto Method, class T>
  static Delegate bind(T* object) {
    Delegate result;
    result.object_ = const_cast<std::remove_const_t<T>*>(object);
    result.code_ = &typeid(detail::Calls<Method>);
    result.call_ = [](void* target, Args... args) -> R {
      return (static_cast<T*>(target)->*Method)(std::forward<Args>(args)...);
    };
    if constexpr (std::is_base_of_v<Referable, std::remove_const_t<T>>) {
      result.owner_ = object->handle();
      result.owned_ = true;
    }
    return result;
  }

  explicit operator bool() const { return call_ != nullptr; }
  // Whether a call would reach something: false when empty or when the object has gone.
  bool live() const { return call_ && (!owned_ || owner_.alive()); }
  const std::type_info& code() const { return *code_; }  // what it calls, for the log

  R operator()(Args... args) const {
    if (!live()) {
      if constexpr (std::is_void_v<R>) {
        return;
      } else {
        return R{};
      }
    }
    auto keep = function_;  // the call may drop this delegate
    return call_(object_, std::forward<Args>(args)...);
  }

  friend bool operator==(const Delegate& a, const Delegate& b) {
    return a.object_ == b.object_ && a.call_ == b.call_ && a.owner_ == b.owner_;
  }
  size_t hash() const { return std::hash<void*>()(object_) * 31 + std::hash<void*>()(reinterpret_cast<void*>(call_)); }

 private:
  using Call = R (*)(void*, Args...);

  void* object_ = nullptr;
  Call call_ = nullptr;
  const std::type_info* code_ = &typeid(void);
  Handle owner_;
  bool owned_ = false;
  std::shared_ptr<std::function<R(Args...)>> function_;
};

namespace detail {
template <class M>
struct MethodOf;
template <class C, class R, class... Args>
struct MethodOf<R (C::*)(Args...)> {
  using Signature = R(Args...);
};
template <class C, class R, class... Args>
struct MethodOf<R (C::*)(Args...) const> {
  using Signature = R(Args...);
};
}  // namespace detail

template <auto Method, class T>
auto method(T* object) {
  return Delegate<typename detail::MethodOf<decltype(Method)>::Signature>::template bind<Method>(object);
}

}  // namespace base

template <class Signature>
struct std::hash<base::Delegate<Signature>> {
  size_t operator()(const base::Delegate<Signature>& delegate) const { return delegate.hash(); }
};
