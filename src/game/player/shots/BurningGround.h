#pragma once

#include "engine/tween/Tween.h"
#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

class MeleeHitDetectorPerSecond;
class PoolableLoopedParticleSystem;

// Fire that falls to the ground and burns there for the duration of its card. The detector that it carries does the
// damage.
class BurningGround : public AreaEffectBase {
 public:
  static constexpr float FALL_SPEED = 40;  // units a second

  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  float Duration() const;
  void OnDespawn() override;

 protected:
  void ApplyAreaEffect() override;
  virtual void StopAndDespawn();

 private:
  friend void describe(engine::Type<BurningGround>& type);
  float putOut();  // returns the seconds until the flames have died down

  MeleeHitDetectorPerSecond* fireHitDetectorPrefab_ = nullptr;
  PoolableLoopedParticleSystem* fireParticleSystemPrefab_ = nullptr;
  engine::LifeRef<MeleeHitDetectorPerSecond> fireHitDetector_;
  engine::LifeRef<PoolableLoopedParticleSystem> fireParticleSystem_;
  engine::Tween delayedDespawnTween_, fallTween_, flamesFallTween_;
};

}  // namespace KTV
