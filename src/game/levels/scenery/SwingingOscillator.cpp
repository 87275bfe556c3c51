/*
 * Swings an object about its z axis with an endless tween that starts at a random point. Each step
 * adds the angle to the rotation saved in onCreate, so errors don't build up.
 */
#include "game/levels/scenery/SwingingOscillator.h"

#include "base/Random.h"
#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<SwingingOscillator>& type) {
  type.field("angle", &SwingingOscillator::angle_);
  type.field("duration", &SwingingOscillator::duration_);
  type.field("easing", &SwingingOscillator::easing_);
}
static engine::Registered<SwingingOscillator> registered;

void SwingingOscillator::onCreate() { initialLocalRotation_ = object().rotation().eulerAngles(); }

void SwingingOscillator::onEnable() {
  const float start = base::sharedRandom().range(0.0f, duration_);
  // An angle of 30 swings from -15 to 15 degrees.
  tweener_ = engine::tweenValue(-angle_ / 2, angle_ / 2, duration_, [this](float degrees) { turn(degrees); });
  tweener_.owner(*this).ease(easing_).endless(engine::Loop::BackAndForth);
  tweener_.seek(start);
}

void SwingingOscillator::turn(float degrees) {
  object().setRotation(engine::Quat::euler(initialLocalRotation_ + engine::Vec3(0, 0, degrees)));
}

void SwingingOscillator::CancelSwinging() {
  // The endless swing has to end first, or both tweens would turn the object. The new one takes
  // over the handle, so onDisable can stop it too.
  tweener_.kill();
  tweener_ = engine::tweenAngle(object(), 0, 0.5f).ease(engine::Ease::OutElastic);
}

}  // namespace KTV
