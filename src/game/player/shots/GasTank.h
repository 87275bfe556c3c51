#pragma once

#include "game/player/shots/ShootableEquipment.h"
#include "game/player/shots/SlidingExplosive.h"

namespace KTV {

// Slides out wobbling and goes off a frame after anything of the player's has hit it: also the blast of the next tank.
class GasTank : public SlidingExplosive, public ShootableEquipment {
 public:
  engine::Object& Transform() const override { return object(); }
  bool IsAlive() const override { return !hasExploded_; }
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, engine::Vec2 hitPosition) override;

  void OnSpawn() override;
  void OnDespawn() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<GasTank>& type);
  void OnHit(engine::Vec3) override { Explode(); }
  std::span<engine::Collider* const> colliders() const override { return {&gasTankCollider_, 1}; }

  float shakeAngle_ = 20;
  int shakeVibrato_ = 20;
  float shakeRandomness_ = 90;
  bool shakeFadeOut_ = true;
  engine::Collider* gasTankCollider_ = nullptr;
  engine::Tween shakeTweener_;
};

}  // namespace KTV
