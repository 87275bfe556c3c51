#pragma once

#include "engine/core/Only.h"
#include "game/enemies/weapons/HittableByPlayerWeaponController.h"
#include "game/framework/helpers/Utils.h"
#include "game/player/SpikeHeight.h"

namespace KTV {

class PoolableBurstParticleSystem;

// A spike that waits below the ground, shoots up after a warning and sinks back. It hurts only as it rises, and once.
// If it hit no one, the player can't pass it while it stands.
class Spike01Controller : public HittableByPlayerWeaponController {
 public:
  // Its height above the ground, seen when it strikes.
  static constexpr float SPIKE_POSITION_Y_HIGH = 0;
  static constexpr float SPIKE_POSITION_Y_MEDIUM = -1.85f;
  static constexpr float SPIKE_POSITION_Y_LOW = -2.85f;
  static constexpr float SPIKE_TELEGRAPH_AT_Y = 0.1f;
  static constexpr float SPIKE_HIDE_AFTER_BLOW = 1;  // seconds

  using HittableByPlayerWeaponController::Initialize;
  virtual void Initialize(SpikeHeight spikeHeight, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                          bool autoDespawn);
  void SetSpikeHeight(SpikeHeight height);
  KTV::SpikeHeight SpikeHeight() const { return spikeHeight_; }
  float BlockingDistance() const { return blockingDistance_; }

  using HittableByPlayerWeaponController::TelegraphAttack;
  void TelegraphAttack(const PoolableLoopedParticleSystem& particle) override;
  void Attack(float timeBeforeAttack) override;  // 0: within this call
  void TelegraphAndAttack(const PoolableLoopedParticleSystem& particle, float timeBeforeAttack);
  void ForceHide();
  void ReleaseAttackSequence();
  void SetSkin(int id);  // one of two, by turns
  Vec3 GetAttackPosition() const;
  static Vec3 GetAttackPosition(KTV::SpikeHeight height, float x);

  void PlayIdle(int track);
  void PlayShake(int track);
  void PlayAttack(int track);
  void PlayHide(int track);
  void PlayBlow(int track);
  void CancelTrack(int track);

  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::EnemyAttackNoAimAssist; }
  void DiscardWithoutDespawn() override;
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  void OnEnterCollisionWithPlayer(Collider& collision) override;
  void DoDamageOnPlayer(Collider& collision) override;
  void OnHitByPlayer(IPlayerDamageSource& damageSource, bool isDamagePerSecond) override;
  void OnWeaponDestroyed() override;

 private:
  friend void describe(engine::Type<Spike01Controller>& type);
  void StartAttack();
  void OnAnimationStart(engine::TrackEntry& entry);
  void OnAnimationComplete(engine::TrackEntry& entry);
  void OnAttackComplete();
  void OnCherenDespawn();

  std::string attackBehaviourLayer_, restrictBehaviorLayer_;  // in front when high, behind when it only bars the way
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  float blockingDistance_ = 1;
  CharacterFaceDirection intrinsicFaceDirection_ = CharacterFaceDirection::Left;
  std::string idleAnimationName_, shakeAnimationName_, hitAnimationName_, attackAnimationName_, hideAnimationName_,
      blowAnimationName_;
  float idleDuration_ = 0.9f;  // seconds that it stands
  std::string skin1_, skin2_;
  std::string maskSlotName_, maskAttachmentName_;  // hides its foot as it rises
  std::string showSound_;
  PoolableBurstParticleSystem* blowPrefab_ = nullptr;
  engine::Object* blowPrefabPosition_ = nullptr;

  KTV::SpikeHeight spikeHeight_ = KTV::SpikeHeight::High;
  engine::Tween attackTween_;  // what comes next
  bool isHiding_ = false;
  bool canHitPlayer_ = false;
};

}  // namespace KTV
