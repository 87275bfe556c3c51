/*
 * Holds what is common to gear and ultimates: figures read from upgrade cards, a cooldown on game
 * time, and the course of one use. The update methods turn input into a request to Inventory once
 * the gear is ready and idle. StartAttacking stamps the time and plays the animation, whose
 * completion or end leads to StopAttacking, which hands control back to Inventory. The figures
 * call one another through virtual methods, so overriding GetDamage changes all that are derived
 * from it.
 */
#include "game/player/gear/GearBase.h"

#include "base/Rounding.h"
#include "engine/core/Math.h"
#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<GearBase>& type) {
  type.field("version", &GearBase::Version);
  type.field("cardUpgradeInfo", &GearBase::cardUpgradeInfo_).required();
  type.field("cooldownOverrideCardUpgradeInfo", &GearBase::cooldownOverrideCardUpgradeInfo_);
  type.field("ultimateDurationUIOverrideCardUpgradeInfo", &GearBase::ultimateDurationUIOverrideCardUpgradeInfo_);
  type.field("firepowerMultiplier", &GearBase::firepowerMultiplier_);
  type.field("uiDamageMultiplier", &GearBase::uiDamageMultiplier_);
  type.field("uiUltimateDmg", &GearBase::uiUltimateDmg_);
  type.field("unequipWeaponWhenAttacking", &GearBase::unequipWeaponWhenAttacking_);
  type.field("attackAnimationKey", &GearBase::attackAnimationKey_);
  type.field("skin", &GearBase::skin_);
  type.field("iconAtlasIx", &GearBase::iconAtlasIx_);
}

// --- its card ---

std::string GearBase::getId() { return cardUpgradeInfo_->CardUpgradeId(); }

// Both the real cooldown and the damage per second use this card, so the figure shown matches the
// timer.
CardUpgradeInfoBase& GearBase::cooldownCard() const {
  return *(cooldownOverrideCardUpgradeInfo_ ? cooldownOverrideCardUpgradeInfo_ : cardUpgradeInfo_);
}

float GearBase::GetDamage(ValueType valueType, int specificLevel) {
  return cardUpgradeInfo_->GetProperty(CardPropertyType::Damage).GetValue(valueType, specificLevel);
}

// What lasts deals its damage every second.
float GearBase::GetDamagePerUse(ValueType valueType, int specificLevel) {
  const float damage = GetDamage(valueType, specificLevel);
  // A damage of 20 with a duration of 10 gives 200 per use; on a card without a duration it stays
  // 20.
  if (!cardUpgradeInfo_->HasProperty(CardPropertyType::Duration)) return damage;
  return damage * cardUpgradeInfo_->GetProperty(CardPropertyType::Duration).GetValue(valueType, specificLevel);
}

float GearBase::GetDamagePerSecond(ValueType valueType, int specificLevel) {
  // Spreads one use over the cooldown: 200 per use with a cooldown of 40 makes 5 per second.
  return GetDamagePerUse(valueType, specificLevel) /
         cooldownCard().GetProperty(CardPropertyType::Cooldown).GetValue(valueType, specificLevel);
}

int GearBase::GetDamageInt(ValueType valueType, int specificLevel) {
  return base::roundEven(GetDamage(valueType, specificLevel));
}
int GearBase::GetDamagePerUseInt(ValueType valueType, int specificLevel) {
  // Rounding comes last: 2.4 damage over 5 seconds gives 12, where rounding the damage first would
  // give 10.
  return base::roundEven(GetDamagePerUse(valueType, specificLevel));
}
int GearBase::GetDamagePerSecondInt(ValueType valueType, int specificLevel) {
  return base::roundEven(GetDamagePerSecond(valueType, specificLevel));
}
int GearBase::getCurrentFirepower() {
  return base::roundEven(GetDamagePerSecond(ValueType::CurrentLevel) * firepowerMultiplier_);
}
int GearBase::UiUltimateDmg() const { return base::roundEven(uiUltimateDmg_); }

// --- its cooldown ---

float GearBase::Cooldown() const { return cooldownCard().GetProperty(CardPropertyType::Cooldown).Value(); }
// After Reset the last use lies so far in the past that any ordinary cooldown has already run out.
bool GearBase::IsReady() const { return TimeController::GameTime() >= lastUsedTime_ + Cooldown(); }

float GearBase::CurrentCooldownPercentage() const {
  // Used at 100 with a cooldown of 20, it stands at 0.25 at 105; from 120 on the clamp holds it at
  // 1.
  return engine::clamp01(static_cast<float>((TimeController::GameTime() - lastUsedTime_) / Cooldown()));
}

float GearBase::UltimateDurationUIOverride() const {
  CardUpgradeInfoBase* card = ultimateDurationUIOverrideCardUpgradeInfo_;
  return card ? card->GetProperty(CardPropertyType::Duration).Value() : 0;
}

// Counts the start of the level as a use, whereas Reset leaves the gear ready at once.
void GearBase::UpdateGameTameOnGameInit() { lastUsedTime_ = TimeController::GameTime(); }

// --- its use ---

void GearBase::Equip() {
  isEquipped_ = true;
  // Raised after the flag is set, so listeners already see the gear as equipped.
  EventsController::TriggerOnGearStatsChanged(*this);
}

void GearBase::Unequip() {
  isEquipped_ = false;
  // Null because no track has ended. The call is virtual, so a subclass can still finish its own
  // part of the attack.
  if (isAttacking_) StopAttacking(nullptr);
}

void GearBase::UpdateGear() {
  Inventory& inventory = *PlayerStats::Instance()->Inventory();
  if (isWanted(PlayerStats::Instance()->InputInformation().HasFireGearInput())) {
    inventory.ActivateGear(unequipWeaponWhenAttacking_);
  }
  // Comes after the activation, which may change the current weapon; keepAiming looks the weapon
  // up afresh.
  keepAiming();
}

void GearBase::UpdateUltimate() {
  Inventory& inventory = *PlayerStats::Instance()->Inventory();
  if (isWanted(PlayerStats::Instance()->InputInformation().HasFireUltimateInput())) {
    inventory.ActivateUltimate(unequipWeaponWhenAttacking_);
  }
  keepAiming();
}

// Input during an attack or a cooldown is dropped, not kept for later.
bool GearBase::isWanted(bool hasInput) const { return hasInput && !isAttacking_ && IsReady(); }

void GearBase::keepAiming() const {
  PlayerStats& player = *PlayerStats::Instance();
  WeaponBase* weapon = player.Inventory()->CurrentWeapon();
  if (isAttacking_ && weapon) player.UpdateAimDirection(*weapon, false, false, 0);
}

void GearBase::StartAttacking() {
  isAttacking_ = true;
  // The cooldown runs from the start of the attack: with 10 seconds of it, an attack lasting 3
  // leaves 7 to wait.
  lastUsedTime_ = TimeController::GameTime();
  PlayerStats& player = *PlayerStats::Instance();
  if (!skin_.empty()) player.SkeletonAnimation()->wear(skin_);
  const WeaponBase* weapon = player.Inventory()->CurrentWeapon();
  engine::TrackEntry& entry = PlayablesHelper::KTV_SetAnimationThenEmpty(
      *player.SkeletonAnimation(), player.GearAnimationLayer(),
      weapon ? weapon->AnimationWhileHeld(attackAnimationKey_) : attackAnimationKey_);
  attackTrackEntry_ = &entry;
  // Whichever of the two comes first finishes the attack.
  entry.complete.add(base::method<&GearBase::onAttackOver>(this));
  entry.end.add(base::method<&GearBase::onAttackOver>(this));
}

void GearBase::StopAttacking(engine::TrackEntry*) {
  // The handlers go first, so that nothing done below can bring this animation back here. The
  // entry may be gone by now, hence the check.
  if (engine::TrackEntry* entry = attackTrackEntry_.get()) {
    entry->complete.remove(base::method<&GearBase::onAttackOver>(this));
    entry->end.remove(base::method<&GearBase::onAttackOver>(this));
  }
  // Clears the flag before Inventory is told, so a nested or second call returns here and the gear
  // is deactivated once per attack.
  if (!std::exchange(isAttacking_, false)) return;
  PlayerStats::Instance()->Inventory()->DeactivateGearOrUltimate(unequipWeaponWhenAttacking_);
}

}  // namespace KTV
