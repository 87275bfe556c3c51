#pragma once

#include "GCore/core/ICardMeta.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// What a challenge asks for, with which weapon and gear, and what it gives.
class LevelObjectiveBase : public engine::Asset {
 public:
  virtual bool IsCompleteUpdate() = 0;  // each frame of the run
  virtual std::vector<kvlib::ICardMeta> GetLevelObjectiveRewards() = 0;
  WeaponBase* EquipWeapon() const { return equipWeapon_; }  // none: what the player carries
  GearBase* EquipGear() const { return equipGear_; }

 protected:
  friend void describe(engine::Type<LevelObjectiveBase>& type);
  WeaponBase* equipWeapon_ = nullptr;
  GearBase* equipGear_ = nullptr;
};

void describe(engine::Type<LevelObjectiveBase>& type);

}  // namespace KTV
