#include "tests/proving/ProvingShot.h"

#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/proving/ProvingCrate.h"
#include "tests/proving/ProvingWalker.h"

using KTV::PoolManager;

void describe(engine::Type<ProvingShot>& type) {
  type.field("sparks", &ProvingShot::sparks_).required();
  type.field("blood", &ProvingShot::blood_).required();
  type.field("speed", &ProvingShot::speed_);
  type.field("range", &ProvingShot::range_);
}
static engine::Registered<ProvingShot> registered;

void ProvingShot::onFrame() {
  const float step = speed_ * engine::Time::delta();
  object().setPosition(object().position() + object().right() * step);
  flown_ += step;
  if (flown_ > range_) PoolManager::Despawn(object());
}

void ProvingShot::onTriggerEnter(engine::Collider& other) {
  const engine::ParticleSystem* effect = nullptr;
  if (auto* walker = other.object().getInParents<ProvingWalker>()) {
    if (walker->hit()) effect = blood_;
  } else if (auto* crate = other.object().getInParents<ProvingCrate>()) {
    crate->hit();
    effect = sparks_;
  }
  if (!effect) return;  // it flies over the fallen
  auto& splash = PoolManager::Spawn(*effect, object().worldPosition(), object().worldRotation());
  splash.play();
  PoolManager::Despawn(splash.object(), splash.longestLife() + splash.duration());
  PoolManager::Despawn(object());
}
