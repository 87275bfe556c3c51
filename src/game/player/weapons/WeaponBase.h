#pragma once

#include <string>
#include <vector>

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "game/player/WeaponAngleData.h"

namespace KTV {

class PoolableLoopedParticleSystem;
class PoolableSingleCycleParticleSystem;
enum class CardUpgradePropertyValueType;

// A weapon card as it works in a level: its clip, its aim, its place in the hero's hands. How it hurts is told by the
// classes below it. Lives for the whole process and keeps its state from level to level.
class WeaponBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual float AttackTravelSpeed() const { return 0; }  // of its bullets, in units a second
  virtual float AttackSpeedUncached() const;             // seconds from one shot to the next
  virtual void Initialize(int weaponIndex);
  virtual void CreatePools() = 0;
  virtual int getCurrentFirepower();
  virtual int getVersion() { return Version; }
  virtual float GetDamagePerSecond(CardUpgradePropertyValueType valueType, int specificLevel = -1);
  virtual int GetDamagePerSecondInt(CardUpgradePropertyValueType valueType, int specificLevel = -1);
  virtual void Reset();

  // By the loadout: each frame while it is equipped.
  virtual void UpdateWeapon();
  virtual void LateUpdateWeapon() {}
  virtual void Equip();
  virtual void Unequip();
  virtual void ReloadClip();  // at once
  // The level asks for a reload at a quiet moment, or takes that back.
  void SetHasPendingAutomaticReload(bool pending);

  int Version = 0;
  KTV::WeaponAngleData WeaponAngleData;
  int WeaponIndex() const { return weaponIndex_; }  // in the loadout's list; -1: a vehicle's
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  float UIDamageMultiplier() const { return uiDamageMultiplier_; }
  bool UsePlayerAimPointTransform() const { return usePlayerAimPointTransform_; }
  // The hero's own form of a movement while he carries this weapon, if he has one: a pistol leaves his hand free.
  std::string AnimationWhileHeld(const std::string& animation) const;
  const std::string& IdleAnimationKey() const { return idleAnimationKey_; }
  const std::string& AimAnimationKey() const { return aimAnimationKey_; }
  const std::string& Skin() const { return skin_; }
  bool IsEquipped() const { return isEquipped_; }
  bool IsAttacking() const { return isAttacking_; }  // the player aims or fires with it
  bool IsReloading() const { return isReloading_; }
  int AmmoLeftInClip() const { return ammoLeftInClip_; }
  bool HasEmptyClip() const { return ammoLeftInClip_ == 0; }
  bool HasFullClip() const;
  bool CanReload() const { return !isReloading_ && !HasFullClip(); }
  bool HasPendingReload() const;
  virtual engine::Vec2 WeaponAimPoint() const;

  void onCreate() override;

 protected:
  friend void describe(engine::Type<WeaponBase>& type);
  virtual void StartAttacking();
  virtual void StopAttacking();
  virtual void UpdateAimDirection(bool updateSkeleton, bool usePreviousFrameInput, float offsetDirectionAngle);
  virtual void UpdatePlasmaBone(bool isInstant);
  virtual void SpawnIdleParticleSystem();
  virtual void DespawnIdleParticleSystem();
  virtual void ReloadAnimated();
  virtual void OnReloadCompleted(engine::TrackEntry& entry);
  virtual void OnReloadTrackEvent(engine::TrackEntry& entry, const std::string& event);

  void showSkin();
  void useRound();         // one less in the clip, and who watches it hears of it
  void RestoreRestPose();  // after an attack: the idle animation, and the bones that aimed back in their place
  void play(const std::string& sound) const;
  void stop(const std::string& sound, bool fade) const;
  engine::Skeleton& hero() const;
  int track() const;

  PlayerSkinType playerSkin_{};
  engine::Rig* playerSkeletonDataAsset_ = nullptr;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<AudioController> audioController_;
  float firepowerMultiplier_ = 1;
  float uiDamageMultiplier_ = 1;
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  bool usePlayerAimPointTransform_ = false;
  bool canReloadAutomatically_ = true;
  virtual bool isLoaded() const { return !HasEmptyClip(); }
  // Skins of the hero's rig with the weapon in it, loaded and not; vehicles need none.
  std::string skin_, emptySkin_;
  std::string holds_;  // which of the hero's ways to hold a weapon it takes: the animations that aren't given are its
  std::string attackAnimationKey_, idleAnimationKey_, aimAnimationKey_, reloadAnimationKey_;
  int animationShotsCount_ = 1;
  float animationDurationMultiplier_ = 1;
  std::vector<ReloadBoneTransformType> reloadBoneTransformTypes_;
  std::string onReloadParticleEventName_;
  PoolableSingleCycleParticleSystem* reloadParticleSystemPrefab_ = nullptr;
  std::string plasmaBoneKey_;  // shows by its height how full the clip is
  PoolableLoopedParticleSystem* idleParticleSystemPrefab_ = nullptr;
  std::string equipSound_, attackSound_, reloadSound_;

  int weaponIndex_ = 0;
  bool isEquipped_ = false, isAttacking_ = false, isReloading_ = false;
  int ammoLeftInClip_ = 0;
  bool hasPendingAutomaticReload_ = false;
  float attackSpeedCached_ = 0;
  engine::RoutineHandle attackCoroutine_;

 private:
  engine::Bone plasmaBone_;
  engine::Tween plasmaScaleTweener_;
  engine::LifeRef<PoolableLoopedParticleSystem> idleParticleSystem_;
};
void describe(engine::Type<WeaponBase>& type);

}  // namespace KTV
