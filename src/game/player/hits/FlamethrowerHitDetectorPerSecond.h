/*
 * Declares a flame detector that holds a pooled tail and is also that tail's owner, so that the
 * tail can report when it is stopped.
 */
#pragma once

#include "game/player/hits/DelayedHitDetectorPerSecond.h"

namespace KTV {

// A flame, which drags its tail behind it.
class FlamethrowerHitDetectorPerSecond : public MeleeHitDetectorPerSecond, public IDelayedHitDetectorOwner {
 public:
  void UpdateTransform(Vec3 position, Quat rotation, Vec3 localScale) override;
  float GetDamage(const engine::Object* owner) const override;
  // Without this, UpdateTransform() could go on sending poses to a tail that has been stopped.
  void OnDelayedHitDetectorDespawned() override { delayedHitDetector_ = {}; }
  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<FlamethrowerHitDetectorPerSecond>& type);
  DelayedHitDetectorPerSecond* delayedHitDetectorPrefab_ = nullptr;
  engine::LifeRef<DelayedHitDetectorPerSecond> delayedHitDetector_;
};

}  // namespace KTV
