#include "game/player/BoosterBase.h"

#include "engine/core/Type.h"
#include "game/player/CardUpgradeInfoBase.h"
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
static engine::Registered<BoosterBase> registered;
static engine::Registered<VehicleBase> registeredVehicle;

std::string BoosterBase::getId() { return cardUpgradeInfo_->CardUpgradeId(); }

std::string VehicleBase::getId() { return weapon_->getId(); }
int VehicleBase::getCurrentFirepower() { return weapon_->getCurrentFirepower() + gear_->getCurrentFirepower(); }

}  // namespace KTV
