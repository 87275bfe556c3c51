#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Routine.h"
#include "game/framework/InputInformation.h"
#include "game/framework/Types.h"
#include "game/framework/Utils.h"
#include "game/player/PlayerHealthInfo.h"

namespace KTV {

// The player within a level: health, aim, input, loadout, and the way to the character. Outlives levels and characters.
class PlayerStats : public engine::Asset {
 public:
  static constexpr float DEFAULT_HEALTH = 100;
  static constexpr int DEFAULT_HEALTH_INT = 100;

  static PlayerStats* Instance() { return instance_; }

  void Initialize(PlayerControllerBase* player);
  static float DefaultHealth();
  void ResetHealth();
  void ResetAimAngles();
  void TriggerOnPlayerHealthChanged();

  float CurrentHealth = 0, CurrentVest = 0, CurrentAdditionalArmor = 0;
  bool HasVest() const { return CurrentVest > 0; }
  bool HasAdditionalArmor() const { return CurrentAdditionalArmor > 0; }
  bool IsAlive() const { return CurrentHealth > 0; }
  float CurrentHealthPercentage() const;  // fractions
  float CurrentVestPercentage() const;
  float CurrentAdditionalArmorPercentage() const;
  bool IsAttacking() const;

  bool IsFacingInDirection(CharacterFaceDirection direction) const;
  void SetFacingDirection(bool isFacingRight);
  void SetFacingDirection(CharacterFaceDirection direction) {
    SetFacingDirection(direction == CharacterFaceDirection::Right);
  }

  // The character and what it carries. All but the first two need one.
  PlayerControllerBase* Player() const;
  bool HasPlayerInstance() const { return Player() != nullptr; }
  engine::Object* PlayerTransform() const;
  engine::Skeleton* SkeletonAnimation() const;
  KTV::Dissolver* Dissolver() const;
  engine::Object* FollowMessageTransform() const;
  engine::Object* FirePointTransform() const;
  int WeaponAnimationLayer() const;
  int GearAnimationLayer() const;
  bool IsPlayerActiveSelf() const;
  void SetIsPlayerActiveSelf(bool active);
  engine::RoutineHandle StartCoroutine(engine::Routine routine);
  void StopCoroutine(engine::RoutineHandle routine);

  KTV::Inventory* Inventory() const { return inventory_; }
  KTV::InputInformation& InputInformation() const { return *inputInformation_; }
  float PlayerAimAngle = 0, WeaponHolderAngle = 0;
  bool ClampAimTargetDistanceByGround = true;
  bool IsFacingRightPreviousUpdate() const { return isFacingRightPreviousUpdate_; }

  PlayerStats();
  ~PlayerStats() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<PlayerStats>& type);
  float fullVest() const;
  float fullArmor() const;
  static inline PlayerStats* instance_ = nullptr;
  KTV::Inventory* inventory_ = nullptr;
  BoosterController* boosterController_ = nullptr;
  PlayerSkinControllerInfo* playerSkinControllerInfo_ = nullptr;
  std::unique_ptr<KTV::InputInformation> inputInformation_;
  base::Ref<engine::Component> player_;
  bool isFacingRightPreviousUpdate_ = true;
};

}  // namespace KTV
