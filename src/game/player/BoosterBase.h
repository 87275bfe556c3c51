#pragma once

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

class AutoAimCompanion;
class CardUpgradePropertyBase;
enum class CardPropertyType;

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

// A booster that brings a companion: it is worth what that one does.
class AutoAimCompanionBooster : public BoosterBase {
 public:
  int getCurrentFirepower() override;

 private:
  friend void describe(engine::Type<AutoAimCompanionBooster>& type);
  AutoAimCompanion* autoAimCompanion_ = nullptr;
};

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

// A card that only improves one number.
class SkillBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual int getCurrentFirepower() { return 0; }
  virtual int getVersion() { return Version; }
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  CardUpgradePropertyBase& CardUpgradeProperty() const;
  int Version = 0;

 private:
  friend void describe(engine::Type<SkillBase>& type);
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  CardPropertyType valueType_{};
};

}  // namespace KTV
