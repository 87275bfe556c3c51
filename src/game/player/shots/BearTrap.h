#pragma once

#include "game/player/shots/SlidingBulletBase.h"
#include "game/player/shots/TrapJaws.h"

namespace KTV {

class MeleeHitDetectorPerSecond;

// Slides out, lies down with its barbed wire and snaps at the first enemy that steps into it.
class BearTrap : public SlidingBulletBase {
 public:
  static constexpr float SNAP_FORCE_MIN_X = -2, SNAP_FORCE_MAX_X = 2;
  static constexpr float SNAP_FORCE_MIN_Y = 10, SNAP_FORCE_MAX_Y = 15;
  static constexpr float SNAP_TORQUE_MIN = -1, SNAP_TORQUE_MAX = 1;
  static constexpr float SNAP_DESPAWN_DELAY = 2;

  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  void Initialize(double shotTime, float forceMultiplier, base::Delegate<void()> onDespawnCallback) override;
  void OnSpawn() override;
  void OnDespawn() override;
  void onTriggerEnter(engine::Collider&) override { Snap(); }

 protected:
  void OnSlideComplete() override;
  virtual void Snap();

 private:
  friend void describe(engine::Type<BearTrap>& type);
  void takeWire();

  TrapJaws* jaws_ = nullptr;
  engine::Collider* activationCollider_ = nullptr;  // on an object of its own
  MeleeHitDetectorPerSecond* barbedWireMeleeHitDetectorPerSecondPrefab_ = nullptr;
  engine::LifeRef<MeleeHitDetectorPerSecond> barbedWireMeleeHitDetectorPerSecond_;
  bool hasSnapped_ = false;
};

}  // namespace KTV
