#pragma once

#include <limits>
#include <string>

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "engine/skeleton/Tracks.h"
#include "game/framework/Types.h"

namespace KTV {

enum class CardUpgradePropertyValueType;

// A gear card, or a trooper's ultimate, as it works in a level: used with a button of its own, and then it cools down.
class GearBase : public engine::Asset, public kvlib::ICardDataInterface {
 public:
  std::string getId() override;
  virtual void Initialize(int gearIndex) { gearIndex_ = gearIndex; }
  virtual void CreatePools() = 0;
  virtual int getCurrentFirepower();
  virtual int getVersion() { return Version; }
  using ValueType = CardUpgradePropertyValueType;
  virtual float GetDamagePerSecond(ValueType valueType, int specificLevel = -1);
  virtual int GetDamagePerSecondInt(ValueType valueType, int specificLevel = -1);
  virtual float GetDamagePerUse(ValueType valueType, int specificLevel = -1);
  virtual int GetDamagePerUseInt(ValueType valueType, int specificLevel = -1);
  virtual float GetDamage(ValueType valueType, int specificLevel = -1);
  virtual int GetDamageInt(ValueType valueType, int specificLevel = -1);

  virtual void Reset() { lastUsedTime_ = NEVER; }
  virtual void Equip();
  virtual void Unequip();
  virtual void UpdateGear();
  virtual void UpdateUltimate();
  virtual void UpdateGameTameOnGameInit();  // a level has begun: it cools down from now on
  virtual void StartAttacking();

  int Version = 0;
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  CardUpgradeInfoBase* CooldownOverrideCardUpgradeInfo() const { return cooldownOverrideCardUpgradeInfo_; }
  float UIDamageMultiplier() const { return uiDamageMultiplier_; }
  int UiUltimateDmg() const;
  int IconAtlasIx() const { return iconAtlasIx_; }
  int GearIndex() const { return gearIndex_; }  // in the loadout's list; -1: a vehicle's
  bool IsEquipped() const { return isEquipped_; }
  bool IsAttacking() const { return isAttacking_; }
  float Cooldown() const;  // seconds
  bool IsReady() const;
  float CurrentCooldownPercentage() const;   // a fraction; 1: ready
  float UltimateDurationUIOverride() const;  // seconds; 0: the HUD shows none

 protected:
  friend void describe(engine::Type<GearBase>& type);
  virtual void StopAttacking(engine::TrackEntry* entry);

  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  CardUpgradeInfoBase* cooldownOverrideCardUpgradeInfo_ = nullptr;
  CardUpgradeInfoBase* ultimateDurationUIOverrideCardUpgradeInfo_ = nullptr;
  float firepowerMultiplier_ = 1, uiDamageMultiplier_ = 1;
  float uiUltimateDmg_ = 0;
  bool unequipWeaponWhenAttacking_ = true;
  std::string attackAnimationKey_;
  std::string skin_;  // of the hero's rig, with the thing in the throwing hand
  int iconAtlasIx_ = 0;

 private:
  static constexpr double NEVER = std::numeric_limits<float>::lowest();
  CardUpgradeInfoBase& cooldownCard() const;
  bool isWanted(bool hasInput) const;
  void keepAiming() const;
  void onAttackOver(engine::TrackEntry& entry) { StopAttacking(&entry); }

  int gearIndex_ = 0;
  bool isEquipped_ = false, isAttacking_ = false;
  double lastUsedTime_ = NEVER;  // game time
  base::Ref<engine::TrackEntry> attackTrackEntry_;
};
void describe(engine::Type<GearBase>& type);

}  // namespace KTV
