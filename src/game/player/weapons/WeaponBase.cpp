#include "game/player/weapons/WeaponBase.h"

#include <stdexcept>

#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<WeaponBase>& type) {
  type.field("version", &WeaponBase::Version);
  type.field("playerSkin", &WeaponBase::playerSkin_);
  type.field("playerSkeletonDataAsset", &WeaponBase::playerSkeletonDataAsset_);
  type.field("firepowerMultiplier", &WeaponBase::firepowerMultiplier_);
  type.field("uiDamageMultiplier", &WeaponBase::uiDamageMultiplier_);
  type.field("cardUpgradeInfo", &WeaponBase::cardUpgradeInfo_).required();
  type.field("usePlayerAimPointTransform", &WeaponBase::usePlayerAimPointTransform_);
  type.field("weaponAngleData", &WeaponBase::WeaponAngleData);
  type.field("canReloadAutomatically", &WeaponBase::canReloadAutomatically_);
  type.field("skin", &WeaponBase::skin_);
  type.field("emptySkin", &WeaponBase::emptySkin_);
  type.field("holds", &WeaponBase::holds_);
  type.field("attackAnimationKey", &WeaponBase::attackAnimationKey_);
  type.field("idleAnimationKey", &WeaponBase::idleAnimationKey_);
  type.field("aimAnimationKey", &WeaponBase::aimAnimationKey_);
  type.field("reloadAnimationKey", &WeaponBase::reloadAnimationKey_);
  type.field("animationShotsCount", &WeaponBase::animationShotsCount_);
  type.field("animationDurationMultiplier", &WeaponBase::animationDurationMultiplier_);
  type.field("reloadBoneTransformTypes", &WeaponBase::reloadBoneTransformTypes_);
  type.field("onReloadParticleEventName", &WeaponBase::onReloadParticleEventName_);
  type.field("reloadParticleSystemPrefab", &WeaponBase::reloadParticleSystemPrefab_);
  type.field("plasmaBoneKey", &WeaponBase::plasmaBoneKey_);
  type.field("idleParticleSystemPrefab", &WeaponBase::idleParticleSystemPrefab_);
  type.field("equipSound", &WeaponBase::equipSound_);
  type.field("attackSound", &WeaponBase::attackSound_);
  type.field("reloadSound", &WeaponBase::reloadSound_);
}

void WeaponBase::onCreate() {
  if (holds_.empty()) return;
  for (const auto& [key, movement] : {std::pair{&idleAnimationKey_, "_idle"},
                                      {&aimAnimationKey_, "_aim"},
                                      {&attackAnimationKey_, "_attack"},
                                      {&reloadAnimationKey_, "_reload"}}) {
    if (key->empty()) *key = holds_ + movement;
  }
}

// --- its card ---

std::string WeaponBase::getId() { return cardUpgradeInfo_->CardUpgradeId(); }

float WeaponBase::AttackSpeedUncached() const {
  const engine::Animation* attack =
      playerSkeletonDataAsset_ ? playerSkeletonDataAsset_->animation(attackAnimationKey_) : nullptr;
  if (!attack) throw std::runtime_error(name() + " has no animation '" + attackAnimationKey_ + "' to attack with");
  return attack->length() * animationDurationMultiplier_ / static_cast<float>(animationShotsCount_);
}

float WeaponBase::GetDamagePerSecond(CardUpgradePropertyValueType valueType, int specificLevel) {
  return cardUpgradeInfo_->GetProperty(CardPropertyType::Damage).GetValue(valueType, specificLevel) /
         AttackSpeedUncached();
}

int WeaponBase::GetDamagePerSecondInt(CardUpgradePropertyValueType valueType, int specificLevel) {
  return base::roundEven(GetDamagePerSecond(valueType, specificLevel));
}

int WeaponBase::getCurrentFirepower() {
  return base::roundEven(GetDamagePerSecond(CardUpgradePropertyValueType::CurrentLevel) * firepowerMultiplier_);
}

// --- its clip ---

bool WeaponBase::HasFullClip() const {
  return ammoLeftInClip_ == cardUpgradeInfo_->GetProperty(CardPropertyType::ClipSize).IntValue();
}

bool WeaponBase::HasPendingReload() const {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  return (input.HasReloadInput() || (hasPendingAutomaticReload_ && !input.HasFireInput())) && !HasFullClip();
}

void WeaponBase::SetHasPendingAutomaticReload(bool pending) {
  hasPendingAutomaticReload_ = pending && canReloadAutomatically_ && !HasFullClip();
}

void WeaponBase::useRound() {
  --ammoLeftInClip_;
  showSkin();
  UpdatePlasmaBone(false);
  EventsController::TriggerOnWeaponStatsChanged(*this);
}

void WeaponBase::ReloadClip() {
  ammoLeftInClip_ = cardUpgradeInfo_->GetProperty(CardPropertyType::ClipSize).IntValue();
  showSkin();
  UpdatePlasmaBone(true);
  isReloading_ = hasPendingAutomaticReload_ = false;
  EventsController::TriggerOnWeaponStatsChanged(*this);
}

void WeaponBase::ReloadAnimated() {
  isReloading_ = true;
  hasPendingAutomaticReload_ = false;
  engine::TrackEntry& entry = PlayablesHelper::KTV_SetAnimation(hero(), track(), reloadAnimationKey_, false);
  entry.complete.add(base::method<&WeaponBase::OnReloadCompleted>(this));
  entry.end.add(base::method<&WeaponBase::OnReloadCompleted>(this));
  entry.event.add(base::method<&WeaponBase::OnReloadTrackEvent>(this));
  play(reloadSound_);
}

// Completion and end both arrive here; an interrupted reload counts as well.
void WeaponBase::OnReloadCompleted(engine::TrackEntry& entry) {
  if (!isReloading_) return;
  if (isEquipped_) SpawnIdleParticleSystem();
  ReloadClip();
  entry.complete.remove(base::method<&WeaponBase::OnReloadCompleted>(this));
  entry.end.remove(base::method<&WeaponBase::OnReloadCompleted>(this));
  entry.event.remove(base::method<&WeaponBase::OnReloadTrackEvent>(this));
}

void WeaponBase::OnReloadTrackEvent(engine::TrackEntry&, const std::string& event) {
  if (event != onReloadParticleEventName_ || !reloadParticleSystemPrefab_) return;
  for (ReloadBoneTransformType type : reloadBoneTransformTypes_) {
    engine::Object* place = PlayerStats::Instance()->GetReloadBoneTransform(type);
    if (!place) continue;
    PoolManager::Spawn(*reloadParticleSystemPrefab_, place->worldPosition(), place->worldRotation())
        .FollowTransform(*place);
  }
}

void WeaponBase::UpdatePlasmaBone(bool isInstant) {
  if (!plasmaBone_) return;
  plasmaScaleTweener_.kill();
  const float start = plasmaBone_.scale().y;
  const float target =
      static_cast<float>(ammoLeftInClip_) / cardUpgradeInfo_->GetProperty(CardPropertyType::ClipSize).Value();
  const auto show = [bone = plasmaBone_, start, target](float part) {
    bone.setScale({bone.scale().x, engine::lerp(start, target, engine::clamp01(part))});
  };
  if (isInstant) {
    show(1);
  } else {
    plasmaScaleTweener_ = engine::tweenValue(0.0f, 1.0f, attackSpeedCached_, show).ease(engine::Ease::OutExpo);
  }
}

// --- in the hero's hands ---

engine::Skeleton& WeaponBase::hero() const { return *PlayerStats::Instance()->SkeletonAnimation(); }
int WeaponBase::track() const { return PlayerStats::Instance()->WeaponAnimationLayer(); }
void WeaponBase::play(const std::string& sound) const {
  if (audioController_) audioController_->PlayPlayerSound(sound);
}
void WeaponBase::stop(const std::string& sound, bool fade) const {
  if (audioController_) audioController_->StopPlayerSound(sound, fade);
}

void WeaponBase::Initialize(int weaponIndex) {
  weaponIndex_ = weaponIndex;
  attackSpeedCached_ = AttackSpeedUncached();
}

void WeaponBase::Equip() {
  isEquipped_ = true;
  showSkin();
  plasmaBone_ = plasmaBoneKey_.empty() ? engine::Bone() : hero().bone(plasmaBoneKey_);  // heroes change
  RestoreRestPose();
  SpawnIdleParticleSystem();
  EventsController::TriggerOnWeaponStatsChanged(*this);
  play(equipSound_);
}

void WeaponBase::Unequip() {
  StopAttacking();
  isEquipped_ = false;
  DespawnIdleParticleSystem();
}

void WeaponBase::showSkin() {
  const std::string& skin = isLoaded() || emptySkin_.empty() ? skin_ : emptySkin_;
  if (isEquipped_ && !skin.empty() && (hero().skins().empty() || hero().skins().back() != skin)) hero().wear(skin);
}

std::string WeaponBase::AnimationWhileHeld(const std::string& animation) const {
  const std::string own = holds_ + "_" + animation;
  return hero().rig().animation(own) ? own : animation;
}

void WeaponBase::Reset() { PlayerStats::Instance()->UpdateAimAngles(WeaponAngleData, 0, 0); }

void WeaponBase::RestoreRestPose() {
  PlayablesHelper::KTV_SetAnimation(hero(), track(), idleAnimationKey_, true);
  PlayerStats::Instance()->UpdateAimAngles(WeaponAngleData, 0, 0);
}

void WeaponBase::UpdateWeapon() {
  showSkin();
  const bool hasAimInput = PlayerStats::Instance()->InputInformation().HasAimInput();
  if (isAttacking_) {
    if (!hasAimInput) StopAttacking();
  } else if (hasAimInput || HasPendingReload() || hasPendingAutomaticReload_) {
    StartAttacking();
  }
}

void WeaponBase::StartAttacking() { isAttacking_ = isEquipped_; }
void WeaponBase::StopAttacking() { isAttacking_ = false; }

engine::Vec2 WeaponBase::WeaponAimPoint() const {
  const PlayerStats& player = *PlayerStats::Instance();
  if (usePlayerAimPointTransform_) return player.GetBoneAimPosition().xy();
  return player.PlayerTransform()->worldPosition().xy() + WeaponAngleData.averageAimPoint;
}

void WeaponBase::UpdateAimDirection(bool updateSkeleton, bool usePreviousFrameInput, float offsetDirectionAngle) {
  PlayerStats::Instance()->UpdateAimDirection(*this, updateSkeleton, usePreviousFrameInput, offsetDirectionAngle);
}

void WeaponBase::SpawnIdleParticleSystem() {
  if (!idleParticleSystemPrefab_ || idleParticleSystem_) return;
  engine::Object& muzzle = *PlayerStats::Instance()->FirePointTransform();
  PoolableLoopedParticleSystem& effect =
      PoolManager::Spawn(*idleParticleSystemPrefab_, muzzle.worldPosition(), muzzle.worldRotation());
  effect.FollowTransform(muzzle);
  idleParticleSystem_ = &effect;
}

void WeaponBase::DespawnIdleParticleSystem() {
  if (idleParticleSystem_) idleParticleSystem_->StopAndDespawn(true);
  idleParticleSystem_ = nullptr;
}

}  // namespace KTV
