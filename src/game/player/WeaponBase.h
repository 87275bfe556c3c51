#pragma once

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace KTV {

// A weapon card as it works in a level.
class WeaponBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  bool IsEquipped() const { return isEquipped_; }
  bool IsAttacking() const { return isAttacking_; }
  virtual engine::Vec2 WeaponAimPoint() const;  // where its shots start
  void SetHasPendingAutoReload(bool pending) { hasPendingAutoReload_ = pending; }

  virtual void Equip();
  virtual void Unequip();
  virtual void UpdateWeapon() {}
  virtual void LateUpdateWeapon() {}
  virtual void Reset() {}

 protected:
  friend void describe(engine::Type<WeaponBase>& type);
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  bool isEquipped_ = false, isAttacking_ = false, hasPendingAutoReload_ = false;
};

}  // namespace KTV
