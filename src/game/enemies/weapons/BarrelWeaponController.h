#pragma once

#include "engine/core/Only.h"
#include "game/enemies/weapons/HittableByPlayerWeaponController.h"

namespace KTV {

// A barrel that blows up when it is shot or touches the player. A level isn't won while it stands.
class BarrelWeaponController : public HittableByPlayerWeaponController {
 public:
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<BarrelWeaponController>& type);
  virtual void OnSpawnBarrel();
  virtual void OnDespawnBarrel();
  virtual void OnExplode();  // once in its life
  void OnWeaponDestroyed() override;
  void DoDamageOnPlayer(Collider& collision) override;
  DamageType GetWeaponDamageType() const override { return DamageType::Fire; }

 private:
  engine::Object* destroyParticlePfb_ = nullptr;
  std::vector<engine::Object*> destroyParticlePositions_;
  float destroyParticleOffset_ = 0.02f;  // seconds of real time from one piece of debris to the next
  engine::Object* explodeParticlePfb_ = nullptr;
  std::vector<engine::Object*> explodeParticlePositions_;
  engine::Object* explosionLightPosition_ = nullptr;
  bool canExplode_ = false;
};
void describe(engine::Type<BarrelWeaponController>& type);

// One that rolls through the level, each a little different, and is gone once it has left the view to the left. Near
// the player it counts as an attacker.
class RollingBarrelWeaponController : public BarrelWeaponController {
 public:
  static constexpr float DESTROY_OUTSIDE_CAMERA_OFFSET = 3;
  static constexpr float THREATENS_FROM = 4;
  void onLateFrame() override;

 protected:
  void OnSpawnBarrel() override;
  void OnDespawnBarrel() override;

 private:
  friend void describe(engine::Type<RollingBarrelWeaponController>& type);
  engine::Only<CameraStatistics> cameraStatistics_;
  std::string rollingAnimationName_;
  std::vector<std::string> barrelSkins_;
  float timeScaleFrom_ = 1, timeScaleTo_ = 1;  // of its rolling
  float sizeScaleFrom_ = 1, sizeScaleTo_ = 1;
  std::string idleSound_ = "[None]";
};

}  // namespace KTV
