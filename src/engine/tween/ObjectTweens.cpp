/*
 * Builds the ready-made tweens for an Object: position, scale, angle, jumps and shakes. Simple
 * ones pass a getter and a setter to tween(), while angles, jumps and shakes fill in a node
 * themselves and hand it to TweenList::start(). JumpTween and ShakeTween change only how a share
 * of the way becomes a value, by overriding at(). The functions in a node refer to the object
 * directly, so the node's target has to be that same object: its end also ends the tween.
 */
#include "base/Random.h"
#include "engine/tween/TweenNode.h"

namespace engine {

using detail::Numbers;
using detail::numbers;
using detail::TweenList;
using detail::ValueTween;

namespace {

float angleOf(const Object& object) { return object.angle(); }

// A half turn about y, by which things face left, stays.
void setAngle(Object& object, float degrees) {
  Vec3 angles = object.rotation().eulerAngles();
  angles.z = degrees;
  // Without a tilt about x or y the rotation is built from z alone.
  object.setRotation(angles.x == 0 && angles.y == 0 ? Quat::aroundZ(degrees) : Quat::euler(angles));
}

// Returns the node before it is started, so that the callers can still choose between shorterWay
// and relative.
std::unique_ptr<ValueTween> angleTween(Object& object, float to, float duration) {
  auto node = std::make_unique<ValueTween>();
  node->target = Owner(&object);
  node->duration = std::max(duration, 0.0f);
  node->get = [&object] { return numbers(angleOf(object)); };
  node->set = [&object](const Numbers& n) { setAngle(object, n[0]); };
  node->end = numbers(to);
  return node;
}

struct JumpTween : ValueTween {
  Numbers at(float share) const override {
    Numbers result = ValueTween::at(share);
    // The whole part of inArc is the arc, the rest the place within it. 4 * part * (1 - part) is 1
    // in the middle and 0 at both ends: with 2 jumps, a share of 0.25 is at full height, and 0.5
    // and 1 are on the ground line.
    const float inArc = share * static_cast<float>(jumps);
    const float part = inArc - std::floor(inArc);
    result[1] += height * 4 * part * (1 - part);
    return result;
  }
  float height = 0;
  int jumps = 1;
};

// Swings from one side of where it began to the other, ever less far, and ends there.
struct ShakeTween : ValueTween {
  void begin() override {
    ValueTween::begin();
    // At least 2, so that there is one turning point away from the start. 10 swings a second over
    // 0.5 seconds make 5.
    const int swings = std::max(2, static_cast<int>(std::lround(static_cast<float>(shake.vibrato) * duration)));
    base::MersenneTwister& random = base::sharedRandom();
    // The added entries are zero, and the loop below leaves the first and the last alone, so the
    // shake begins and ends exactly at the start value.
    offsets.resize(static_cast<size_t>(swings) + 1);
    Numbers side;
    for (float& each : side) each = random.range(0, 2) ? 1.0f : -1.0f;
    for (int i = 1; i < swings; ++i) {
      // With 5 swings the turning points have 0.8, 0.6, 0.4 and 0.2 of the strength.
      const float fade = shake.fadeOut ? 1 - static_cast<float>(i) / static_cast<float>(swings) : 1;
      for (size_t axis = 0; axis < side.size(); ++axis) {
        // The cosine shortens a swing by chance: up to 90 degrees it stays on its side with
        // anything from none to all of its strength, beyond that it may land on the other side.
        const float stray = random.range(-shake.randomness, shake.randomness) / DEGREES;
        offsets[static_cast<size_t>(i)][axis] = strength[axis] * side[axis] * std::cos(stray) * fade;
        side[axis] = -side[axis];
      }
    }
  }
  Numbers at(float share) const override {
    Numbers result = start;
    if (offsets.empty()) return result;
    // Clamped because an ease may go beyond 0 and 1, where there are no offsets.
    const float place = clamp01(share) * static_cast<float>(offsets.size() - 1);
    // At a share of 1 the place is the last offset itself; stepping back by one keeps from + 1
    // within the list, and part becomes 1.
    const size_t from = std::min(static_cast<size_t>(place), offsets.size() - 2);
    // Slows down at each turning point, so the direction doesn't change with a jerk.
    const float part = eased(Ease::InOutSine, place - static_cast<float>(from));
    for (size_t i = 0; i < result.size(); ++i) result[i] += lerp(offsets[from][i], offsets[from + 1][i], part);
    return result;
  }
  Numbers strength{};
  Shake shake;
  std::vector<Numbers> offsets;
};

Tween startShake(Object& object, std::function<Numbers()> get, std::function<void(const Numbers&)> set,
                 const Numbers& strength, float duration, Shake shake) {
  auto node = std::make_unique<ShakeTween>();
  node->target = Owner(&object);
  node->duration = std::max(duration, 0.0f);
  node->get = std::move(get);
  node->set = std::move(set);
  // No end value is set, since at() works from the start value and the offsets alone.
  node->strength = strength;
  node->shake = shake;
  return TweenList::get().start(std::move(node));
}

Vec3 vectorOf(const Numbers& n) { return detail::fromNumbers<Vec3>(n); }

}  // namespace

Tween tweenPosition(Object& object, Vec3 to, float duration) {
  return tween(object, &Object::position, &Object::setPosition, to, duration);
}

Tween tweenX(Object& object, float to, float duration) {
  return tween<float>(
      object, [&object] { return object.position().x; },
      [&object](float x) {
        // Read anew at each step, so that tweenX and tweenY can run on the same object together.
        const Vec3 now = object.position();
        object.setPosition({x, now.y, now.z});
      },
      to, duration);
}

Tween tweenY(Object& object, float to, float duration) {
  return tween<float>(
      object, [&object] { return object.position().y; },
      [&object](float y) {
        const Vec3 now = object.position();
        object.setPosition({now.x, y, now.z});
      },
      to, duration);
}

Tween tweenWorldPosition(Object& object, Vec3 to, float duration) {
  return tween(object, &Object::worldPosition, &Object::setWorldPosition, to, duration);
}

Tween tweenScale(Object& object, Vec3 to, float duration) {
  return tween<Vec3>(
      object, [&object] { return object.scale(); }, [&object](Vec3 scale) { object.setScale(scale); }, to, duration);
}

Tween tweenScale(Object& object, float to, float duration) { return tweenScale(object, {to, to, to}, duration); }

Tween tweenAngle(Object& object, float to, float duration) {
  auto node = angleTween(object, to, duration);
  // From 350 to 10 this turns by 20 forwards, not by 340 back.
  node->shorterWay = true;
  return TweenList::get().start(std::move(node));
}

Tween tweenTurn(Object& object, float by, float duration) {
  auto node = angleTween(object, by, duration);
  // Here `by` counts from the angle at the start, and without shorterWay 720 stays two full turns.
  node->relative = true;
  return TweenList::get().start(std::move(node));
}

Tween tweenJump(Object& object, Vec3 to, float height, int jumps, float duration) {
  auto node = std::make_unique<JumpTween>();
  node->target = Owner(&object);
  node->duration = std::max(duration, 0.0f);
  node->get = [&object] { return numbers(object.worldPosition()); };
  node->set = [&object](const Numbers& n) { object.setWorldPosition(vectorOf(n)); };
  node->end = numbers(to);
  node->height = height;
  // With 0 jumps part would stay 0 and the object would slide without an arc.
  node->jumps = std::max(jumps, 1);
  return TweenList::get().start(std::move(node));
}

// Each moment is the start position plus an offset, on all axes, so a change someone else makes to
// the position meanwhile doesn't last.
Tween shakePosition(Object& object, Vec3 strength, float duration, Shake shake) {
  return startShake(
      object, [&object] { return numbers(object.position()); },
      [&object](const Numbers& n) { object.setPosition(vectorOf(n)); }, numbers(strength), duration, shake);
}

Tween shakeScale(Object& object, Vec3 strength, float duration, Shake shake) {
  return startShake(
      object, [&object] { return numbers(object.scale()); },
      [&object](const Numbers& n) { object.setScale(vectorOf(n)); }, numbers(strength), duration, shake);
}

Tween shakeAngle(Object& object, float degrees, float duration, Shake shake) {
  return startShake(
      object, [&object] { return numbers(object.angle()); }, [&object](const Numbers& n) { setAngle(object, n[0]); },
      numbers(degrees), duration, shake);
}

}  // namespace engine
