#pragma once

#include "game/player/weapons/WeaponBase.h"

namespace KTV {

// One plain gun for all weapons, whose bullets arrive at once, until each has its own.
class PlainGun : public WeaponBase {
 public:
  void CreatePools() override {}
  float AttackSpeedUncached() const override { return interval_; }
  void Equip() override;
  void Unequip() override;
  void UpdateWeapon() override;

 private:
  friend void describe(engine::Type<PlainGun>& type);
  void aim(engine::Vec2 direction);
  void fire(engine::Vec2 direction);
  bool isInSight(engine::Vec2 point) const;
  void showShot(engine::Vec2 direction) const;

  CameraStatistics* cameraStatistics_ = nullptr;
  float interval_ = 0.2f;                               // between two shots
  engine::Object *flash_ = nullptr, *trail_ = nullptr;  // at the muzzle, and where the bullet flew
  double nextShotTime_ = 0;
};

}  // namespace KTV
