#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "game/framework/Types.h"
#include "game/framework/helpers/Utils.h"
#include "game/framework/input/InputInformation.h"
#include "game/player/PlayerBones.h"
#include "game/player/PlayerHealthInfo.h"
#include "game/player/WeaponAngleData.h"

namespace KTV {

// The player within a level: health, aim, input, loadout, and the way to the character. Outlives levels and characters.
class PlayerStats : public engine::Asset {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using ReloadBoneTransformType = KTV::ReloadBoneTransformType;
  static constexpr float DEFAULT_HEALTH = 100;
  static constexpr int DEFAULT_HEALTH_INT = 100;

  static engine::Only<PlayerStats> Instance() { return {}; }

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
  static bool IsFacingDirectionRight(CharacterFaceDirection direction) {
    return direction == CharacterFaceDirection::Right;
  }
  void SetFacingDirection(bool isFacingRight);
  void SetFacingDirection(CharacterFaceDirection direction) { SetFacingDirection(IsFacingDirectionRight(direction)); }

  // The aim bends the character so that the weapon's line meets what the player aims at. Angles are degrees, up is
  // positive on either side.
  void UpdateAimDirection(WeaponBase& weapon, bool updateSkeleton, bool usePreviousFrameInput,
                          float offsetDirectionAngle);
  void UpdateAimDirection(const WeaponAngleData& data, bool updateSkeleton, bool usePreviousFrameInput,
                          float offsetDirectionAngle, float playerAimAngle, float weaponHolderAngle);
  void UpdateAimAngles(const WeaponAngleData& data, float playerAimAngle, float weaponHolderAngle);

  // Where shots, thrown things and effects leave the character, in the scene.
  Vec3 GetForwardAttackPosition(int index) const;  // at the muzzle
  Vec3 GetBackAttackPosition(int index) const;     // behind it, on the same line
  engine::Quat GetAttackRotation() const;
  Vec3 GetAttackDirection() const;
  Vec3 GetAttackLocalScale() const;  // mirrors what is spawned with the character
  Vec3 GetBoneAimPosition() const;
  Vec3 GetHandNearAttackPosition() const;
  engine::Quat GetHandNearAttackRotation() const;
  engine::Object* GetReloadBoneTransform(ReloadBoneTransformType type) const;  // may be none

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

  engine::Only<KTV::Inventory> Inventory() const { return {}; }
  KTV::InputInformation& InputInformation() const { return *inputInformation_; }
  const KTV::PlayerBones& PlayerBones() const { return playerBones_; }
  float PlayerAimAngle = 0, WeaponHolderAngle = 0;
  bool ClampAimTargetDistanceByGround = true;
  bool IsFacingRightPreviousUpdate() const { return isFacingRightPreviousUpdate_; }

  PlayerStats();
  ~PlayerStats() override;
  void onEnable() override;

 private:
  friend void describe(engine::Type<PlayerStats>& type);
  float fullVest() const;
  float fullArmor() const;
  Vec2 aimDirection(bool usePreviousFrameInput, float offsetDirectionAngle) const;
  engine::Only<BoosterController> boosterController_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  KTV::PlayerBones playerBones_;
  std::unique_ptr<KTV::InputInformation> inputInformation_;
  base::Ref<engine::Component> player_;
  bool isFacingRightPreviousUpdate_ = true;
};

}  // namespace KTV
