#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/tween/Ease.h"

namespace engine {

namespace detail {
struct TweenList;
struct TweenNode;
}  // namespace detail

enum class Loop : uint8_t { Restart, BackAndForth };

// Something that changes over time: a value, a sequence of other tweens, or a call that waits. It runs from the moment
// in which it is made, first moves at the next tween step, and then is forgotten.
//
// A Tween only names it: copies name the same one, and once it has ended or was killed every call does nothing. A tween
// ends without a word when its target or owner is destroyed or goes back to its pool. It goes on while the target is
// inactive.
class Tween {
 public:
  Tween() = default;  // names none

  // Settings; to be made before its first step. All eases are linear unless set.
  Tween ease(Ease ease, float overshoot = OVERSHOOT) const;
  Tween ease(Curve curve) const;     // over times from 0 to 1
  Tween delay(float seconds) const;  // before each whole run, not before each round
  Tween loops(int rounds, Loop kind = Loop::Restart) const;
  Tween endless(Loop kind = Loop::BackAndForth) const;
  template <class T>
  Tween from(T start) const;  // written to the target at once
  Tween relative() const;     // the end value counts from the start value
  Tween speedBased() const;   // the duration it was given is a speed, in units a second
  Tween unscaled(bool ignoreTimeScale = true) const;
  Tween timeScale(float factor) const;  // at any time. In a sequence only the sequence's own counts
  Tween owner(const base::Referable& owner) const;
  Tween onStart(std::function<void()> call) const;  // after the delay
  Tween onUpdate(std::function<void()> call) const;
  Tween onComplete(std::function<void()> call) const;

  bool running() const;  // also during its delay; no more when onComplete is called
  explicit operator bool() const { return running(); }
  float elapsed() const;           // seconds since its delay ended, over all rounds
  void seek(float elapsed) const;  // shows that moment; calls neither start nor complete
  void rewind() const;             // back to the start values and to before its delay; goes on from there
  void complete() const;           // jumps to its end and calls back within this call; an endless one ends its round
  void kill() const;               // stops where it stands and never calls back

  friend bool operator==(Tween, Tween) = default;

 private:
  friend struct detail::TweenList;
  friend class Sequence;
  detail::TweenNode* node() const;  // none when it is over
  Tween fromNumbers(const std::array<float, 4>& start) const;
  uint32_t index_ = 0;
  uint32_t generation_ = 0;
};

// Tweens that run after and beside each other on one clock. Each reads its start value when its turn comes. Delays,
// loops and eases lie over the whole. Adding none, or one that has ended, does nothing. An empty one completes too.
class Sequence : public Tween {
 public:
  Sequence() = default;  // names none

  Sequence append(Tween tween) const;  // after everything so far
  Sequence join(Tween tween) const;    // together with the last tween or interval appended
  Sequence insert(float at, Tween tween) const;
  Sequence interval(float seconds) const;  // nothing, after everything so far
  Sequence call(std::function<void()> action) const;
  Sequence callAt(float at, std::function<void()> action) const;

 private:
  friend Sequence sequence();
  explicit Sequence(Tween tween) : Tween(tween) {}
};
Sequence sequence();  // an empty one

// Runs the action once, later: also with 0 seconds not within this call. `owner()` makes it end with someone.
Tween callAfter(float seconds, std::function<void()> action);

namespace detail {
using Numbers = std::array<float, 4>;
inline Numbers numbers(float v) { return {v}; }
inline Numbers numbers(Vec2 v) { return {v.x, v.y}; }
inline Numbers numbers(Vec3 v) { return {v.x, v.y, v.z}; }
inline Numbers numbers(Color v) { return {v.r, v.g, v.b, v.a}; }
template <class T>
T fromNumbers(const Numbers& n) {
  if constexpr (std::is_arithmetic_v<T>) {
    return static_cast<T>(n[0]);
  } else if constexpr (std::is_same_v<T, Vec2>) {
    return {n[0], n[1]};
  } else if constexpr (std::is_same_v<T, Vec3>) {
    return {n[0], n[1], n[2]};
  } else {
    static_assert(std::is_same_v<T, Color>, "a tween moves numbers, vectors and colours");
    return {n[0], n[1], n[2], n[3]};
  }
}
Tween startValue(const base::Referable* target, std::function<Numbers()> get, std::function<void(const Numbers&)> set,
                 const Numbers& to, float duration);
}  // namespace detail

template <class T>
Tween Tween::from(T start) const {
  return fromNumbers(detail::numbers(start));
}

// Moves what a pair of functions reads and writes:
//   tween<Vec2>(hud, [=] { return ...; }, [=](Vec2 v) { ... }, end, 0.3f)
template <class T, std::invocable Get, std::invocable<T> Set>
Tween tween(const base::Referable& target, Get get, Set set, std::type_identity_t<T> to, float duration) {
  return detail::startValue(
      &target, [get = std::move(get)] { return detail::numbers(static_cast<T>(get())); },
      [set = std::move(set)](const detail::Numbers& n) mutable { set(detail::fromNumbers<T>(n)); }, detail::numbers(to),
      duration);
}

// Moves a property: tween(bar, &Image::fill, &Image::setFill, 0.5f, 0.4f).
template <class Target, class G, class R, class S, class V, class A>
Tween tween(Target& target, V (G::*get)() const, R (S::*set)(A), std::type_identity_t<std::decay_t<V>> to,
            float duration) {
  Target* object = &target;
  return tween<std::decay_t<V>>(
      target, [object, get] { return (object->*get)(); },
      [object, set](std::decay_t<V> value) { (object->*set)(static_cast<std::decay_t<A>>(value)); }, to, duration);
}

// Calls `update` with a value on its way from one end to the other. Give it an owner when it uses one.
template <class T, std::invocable<T> Update>
Tween tweenValue(T from, std::type_identity_t<T> to, float duration, Update update) {
  return detail::startValue(
             nullptr, nullptr,
             [update = std::move(update)](const detail::Numbers& n) mutable { update(detail::fromNumbers<T>(n)); },
             detail::numbers(to), duration)
      .from(from);
}

// The alpha of anything with alpha() or color(); the rest of its colour stays what others make it.
template <class Target>
Tween tweenAlpha(Target& target, float alpha, float duration) {
  Target* object = &target;
  if constexpr (requires { target.setAlpha(alpha); }) {
    return tween<float>(
        target, [object] { return object->alpha(); }, [object](float a) { object->setAlpha(a); }, alpha, duration);
  } else {
    return tween<float>(
        target, [object] { return object->color().a; },
        [object](float a) { object->setColor(object->color().withAlpha(a)); }, alpha, duration);
  }
}
template <class Target>
Tween tweenColor(Target& target, Color color, float duration) {
  Target* object = &target;
  return tween<Color>(
      target, [object] { return object->color(); }, [object](Color c) { object->setColor(c); }, color, duration);
}

// Placement relative to the parent, and in the scene.
Tween tweenPosition(Object& object, Vec3 to, float duration);
Tween tweenX(Object& object, float to, float duration);  // the other coordinates stay what others make them
Tween tweenY(Object& object, float to, float duration);
Tween tweenWorldPosition(Object& object, Vec3 to, float duration);
Tween tweenScale(Object& object, Vec3 to, float duration);
Tween tweenScale(Object& object, float to, float duration);
// About z, in degrees; a half turn about y stays. To an angle the shorter way, and by an angle, which may be many
// turns.
Tween tweenAngle(Object& object, float to, float duration);
Tween tweenTurn(Object& object, float by, float duration);
// In `jumps` arcs of that height to a place in the scene.
Tween tweenJump(Object& object, Vec3 to, float height, int jumps, float duration);

// Shakes and comes back. `vibrato`: swings a second; `randomness`: how far, in degrees, a swing may leave the straight
// way back, 0 to 180.
struct Shake {
  int vibrato = 10;
  float randomness = 90;
  bool fadeOut = true;
};
Tween shakePosition(Object& object, Vec3 strength, float duration, Shake shake = {});
Tween shakeScale(Object& object, Vec3 strength, float duration, Shake shake = {});
Tween shakeAngle(Object& object, float degrees, float duration, Shake shake = {});

}  // namespace engine
