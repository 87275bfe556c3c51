#pragma once

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace KTV {

// A weapon card as it works in a level. For now all of them are one plain gun, whose bullets arrive at once.
class WeaponBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual int getCurrentFirepower();
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  bool IsEquipped() const { return isEquipped_; }
  bool IsAttacking() const { return isAttacking_; }
  virtual engine::Vec2 WeaponAimPoint() const;  // where its shots start
  void SetHasPendingAutoReload(bool pending) { hasPendingAutoReload_ = pending; }

  virtual void Equip();
  virtual void Unequip();
  virtual void UpdateWeapon();
  virtual void LateUpdateWeapon() {}
  virtual void Reset() {}

 protected:
  friend void describe(engine::Type<WeaponBase>& type);
  void aim(engine::Vec2 direction);
  void fire(engine::Vec2 direction);
  bool isInSight(engine::Vec2 point) const;
  void showShot(engine::Vec2 direction) const;

  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  AudioController* audioController_ = nullptr;
  CameraStatistics* cameraStatistics_ = nullptr;
  std::string skin_;  // of the hero, with the weapon in it
  std::string fireSound_;
  float interval_ = 0.2f;                               // between two shots
  engine::Object *flash_ = nullptr, *trail_ = nullptr;  // at the muzzle, and where the bullet flew
  bool isEquipped_ = false, isAttacking_ = false, hasPendingAutoReload_ = false;
  double nextShotTime_ = 0;
};

}  // namespace KTV
