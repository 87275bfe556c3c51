#include "game/player/BoosterBase.h"

#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/companions/AutoAimCompanion.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<BoosterBase>& type) {
  type.field("version", &BoosterBase::Version);
  type.field("cardUpgradeInfo", &BoosterBase::cardUpgradeInfo_).required();
  type.field("firepowerMultiplier", &BoosterBase::firepowerMultiplier_);
  type.field("uiDamageMultiplier", &BoosterBase::uiDamageMultiplier_);
}
void describe(engine::Type<VehicleBase>& type) {
  type.field("version", &VehicleBase::Version);
  type.field("weapon", &VehicleBase::weapon_).required();
  type.field("gear", &VehicleBase::gear_).required();
}
void describe(engine::Type<AutoAimCompanionBooster>& type) {
  type.base<BoosterBase>();
  type.field("autoAimCompanion", &AutoAimCompanionBooster::autoAimCompanion_).required();
}
void describe(engine::Type<SkillBase>& type) {
  type.field("version", &SkillBase::Version);
  type.field("cardUpgradeInfo", &SkillBase::cardUpgradeInfo_).required();
  type.field("valueType", &SkillBase::valueType_);
}
static engine::Registered<BoosterBase> registered;
static engine::Registered<AutoAimCompanionBooster> registeredCompanion;
static engine::Registered<SkillBase> registeredSkill;
static engine::Registered<VehicleBase> registeredVehicle;

std::string BoosterBase::getId() { return cardUpgradeInfo_->CardUpgradeId(); }

int AutoAimCompanionBooster::getCurrentFirepower() {
  return base::roundEven(autoAimCompanion_->GetDamagePerSecond(CardUpgradePropertyValueType::CurrentLevel) *
                         firepowerMultiplier_);
}

std::string SkillBase::getId() { return cardUpgradeInfo_->CardUpgradeId(); }
CardUpgradePropertyBase& SkillBase::CardUpgradeProperty() const { return cardUpgradeInfo_->GetProperty(valueType_); }

std::string VehicleBase::getId() { return weapon_->getId(); }
int VehicleBase::getCurrentFirepower() { return weapon_->getCurrentFirepower() + gear_->getCurrentFirepower(); }

}  // namespace KTV
