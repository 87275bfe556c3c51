#pragma once

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// A booster card. Others act on it; it only says what it is worth.
class BoosterBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual int getCurrentFirepower() { return 0; }
  virtual int getVersion() { return Version; }
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  float UIDamageMultiplier() const { return uiDamageMultiplier_; }
  int Version = 0;

 protected:
  friend void describe(engine::Type<BoosterBase>& type);
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  float firepowerMultiplier_ = 1;
  float uiDamageMultiplier_ = 1;
};
void describe(engine::Type<BoosterBase>& type);

// A vehicle card: a weapon and a gear.
class VehicleBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual int getCurrentFirepower();
  virtual int getVersion() { return Version; }
  int Version = 0;

 private:
  friend void describe(engine::Type<VehicleBase>& type);
  WeaponBase* weapon_ = nullptr;
  GearBase* gear_ = nullptr;
};

}  // namespace KTV
