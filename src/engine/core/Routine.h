#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>

#include "base/Handle.h"

namespace engine {

class Component;
class Routines;

// Names one started routine; a stale one names nothing and stopping it does nothing.
struct RoutineHandle {
  uint64_t id = 0;
  bool running() const;
  explicit operator bool() const { return running(); }
  friend bool operator==(RoutineHandle, RoutineHandle) = default;
};

// A function that waits across frames:
//
//   Routine Door::open() {
//     while (angle_ < 90) { angle_ += 2; co_await nextFrame(); }
//     co_await seconds(1.5f);
//   }
//   ... component.start(open());
//
// The first step runs inside start(). Pass parameters by value, use no capturing lambda as a routine, and keep co_await
// out of ?: and braces.
class Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  // Why a routine stands still, asked once a frame. No wait ends in the frame in which it began.
  struct Wait {
    // Copied into the routine; true as long as the wait lasts.
    static constexpr size_t ROOM = 32;
    bool (*keepWaiting)(void* data) = nullptr;
    alignas(8) unsigned char data[ROOM] = {};
  };

  struct promise_type {
    Wait wait;
    std::exception_ptr failure;  // logged by the host's step
    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }  // thrown on from here, it would free them twice
  };

  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Routine(const Routine&) = delete;
  Routine& operator=(const Routine&) = delete;
  ~Routine() {
    if (frame_) frame_.destroy();
  }

 private:
  friend class Routines;
  explicit Routine(Frame frame) : frame_(frame) {}
  Frame frame_;
};

// What `co_await` takes. `Condition` is called once a frame and says whether to go on waiting.
template <class Condition>
struct WaitWhile {
  static_assert(std::is_trivially_copyable_v<Condition> && sizeof(Condition) <= Routine::Wait::ROOM,
                "a condition must be trivially copyable and small: capture plain values and Refs");
  Condition condition;

  bool await_ready() const noexcept { return false; }
  void await_suspend(Routine::Frame frame) const noexcept {
    Routine::Wait& wait = frame.promise().wait;
    new (wait.data) Condition(condition);
    wait.keepWaiting = [](void* data) -> bool { return (*static_cast<Condition*>(data))(); };
  }
  void await_resume() const noexcept {}
};

template <class Condition>
auto waitWhile(Condition condition) {
  return WaitWhile<Condition>{condition};
}
template <class Condition>
auto waitUntil(Condition condition) {
  return waitWhile([condition]() mutable { return !condition(); });
}
inline auto nextFrame() {
  return waitWhile([] { return false; });
}

namespace detail {
struct TimedWait {
  double end;
  bool real;
  bool operator()() const;
};
}  // namespace detail
WaitWhile<detail::TimedWait> seconds(float duration);      // game time; 0 still waits a frame
WaitWhile<detail::TimedWait> realSeconds(float duration);  // goes on while game time stands still
inline auto finished(RoutineHandle routine) {
  return waitWhile([routine] { return routine.running(); });
}

}  // namespace engine
