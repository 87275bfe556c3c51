/*
 * Declares gear that spawns a bullet when the throwing animation says so. The settings are filled
 * in through describe, while the last two fields are the state of a single use, shared by
 * StartAttacking, ThrowBullet and StopAttacking. Subclasses can replace the reaction to animation
 * events or the throw itself.
 */
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/player/gear/GearBase.h"

namespace KTV {

class BulletBase;
class FadingLight;

// Gear that leaves the hand: thrown, laid down or sent out. One use lets go at least one thing.
class ThrownGear : public GearBase {
 public:
  void CreatePools() override;
  void StartAttacking() override;

 protected:
  friend void describe(engine::Type<ThrownGear>& type);
  void StopAttacking(engine::TrackEntry* entry) override;
  virtual void OnAnimationEvent(engine::TrackEntry& entry, const std::string& event);
  // An override that doesn't call this one leaves hasThrownBullet_ unset, and StopAttacking will
  // then call it once more.
  virtual void ThrowBullet();

 private:
  void turnToEnemies() const;
  void play(const std::string& sound) const;

  float forceMultiplier_ = 1, forceMultiplierStepPerBullet_ = 0;
  bool inheritAttackDirection_ = false;  // of the hand
  engine::Vec3 attackDirection_;         // otherwise; degrees
  BulletBase* bulletPrefab_ = nullptr;
  float fadingLightFadeDuration_ = 1;
  bool fadingLightFollowPlayer_ = false;
  FadingLight* fadingLightPrefab_ = nullptr;
  float slowMotionDuration_ = 0;
  SlowMotionController* slowMotionController_ = nullptr;
  std::string onThrownEvent_;
  int poolSize_ = 1;
  bool useAutoAimDirection_ = false;
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<AudioController> audioController_;
  std::string throwGearSound_, startSound_;

  // True from the first throw until the use ends.
  bool hasThrownBullet_ = false;
  float currentForceMultiplier_ = 1;
};
void describe(engine::Type<ThrownGear>& type);

}  // namespace KTV
