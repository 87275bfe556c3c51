#pragma once

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// A gear card, or a trooper's ultimate, as it works in a level.
class GearBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual int getCurrentFirepower() { return 0; }
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  bool IsEquipped() const { return isEquipped_; }
  bool IsAttacking() const { return isAttacking_; }
  double LastUseTime() const { return lastUseTime_; }  // game time; its cooldown counts from there
  void SetLastUseTime(double time) { lastUseTime_ = time; }

  virtual void Equip() { isEquipped_ = true; }
  virtual void Unequip() { isEquipped_ = false; }
  virtual void UpdateGear() {}
  virtual void Reset() {}

 protected:
  friend void describe(engine::Type<GearBase>& type);
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  bool isEquipped_ = false, isAttacking_ = false;
  double lastUseTime_ = 0;
};

}  // namespace KTV
