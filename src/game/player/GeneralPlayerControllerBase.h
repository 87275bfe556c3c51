/*
 * Adds to PlayerControllerBase what a walking or driving character needs: overrides for hits,
 * bites, poison, damage, death, movement and victory. The animations for standing, walking,
 * running and winning stay pure virtual, so a concrete character supplies them. A single
 * HurtReactions member shows the harm. Overrides further down, such as those of
 * HumanoidPlayerController, call the version of this class first and then add their own work.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "game/player/HurtReactions.h"
#include "game/player/PlayerControllerBase.h"

namespace KTV {

// What walks into a level on its own feet or tracks: it goes where the player wants, shows what is done to it, falls
// when it is too much, and walks away when the level is won.
class GeneralPlayerControllerBase : public PlayerControllerBase {
 public:
  // Reaches the base class through TransitionTravelDistance(), which is virtual, so a subclass
  // that needs another distance overrides that method and leaves the constant alone.
  static constexpr float TRANSITION_TRAVEL_DISTANCE = 7.8f;
  static constexpr float ROBOT_SPAWN_POSITION_OFFSET_X = 5;
  // The neck's blood flies up from a head that falls forward, and back from one that falls backward.
  static constexpr float NECK_FORWARD_BLOOD_SQUIRT_LOCAL_ROTATION = 0;
  static constexpr float NECK_BACKWARD_BLOOD_SQUIRT_LOCAL_ROTATION = -45;

  void Initialize() override;
  void OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 bitePosition,
                     bool isBlockingMovement) override;
  void OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) override;
  void OnPoisonStarted(InteractableType interactableType, int animationLayer, bool isBlockingMovement) override;
  void OnPoisonEnded(int animationLayer, bool isBlockingMovement) override;

  // A subclass that overrides this has to call it, and HumanoidPlayerController does so before it
  // sets up its legs.
  void onCreate() override;
  void onDisable() override;
  void onQuit() override;

 protected:
  // A friend because describe binds fields by member pointer, and the fields here are private.
  friend void describe(engine::Type<GeneralPlayerControllerBase>& type);
  float TransitionTravelDistance() const override { return TRANSITION_TRAVEL_DISTANCE; }
  void OnGameOverWon(bool isTutorial) override;
  void OnHitBeforeDamage(InteractableType interactableType, int animationLayer, Vec2 hitPosition, DamageType damageType,
                         Vec2 hitDirection) override;
  void OnHeavyBlow(int animationLayer, bool isFromFront) override;
  void OnBiteUpdateBeforeDamage(EnemyAsset& enemyAsset, Vec2 bitePosition) override;
  void OnPoisonUpdateBeforeDamage() override;
  void ReduceHealth(float damage) override;
  void Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) override;
  void Move() override;
  // An override has to pass the event on, or the handling in this class never sees it.
  void OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) override;

  virtual void ApplyMoveSpeedModifications();
  virtual bool CanMoveInDirection(Vec2 moveDirection) const;
  // HumanoidPlayerController relies on repeated calls while the character stands: only a later
  // call can notice that the waiting time is over. An implementation must therefore not restart an
  // animation that should go on.
  virtual void StartIdleAnimation() = 0;
  virtual void StartWalkForwardAnimation() = 0;
  virtual void StartWalkBackwardAnimation() = 0;
  // A character without a run of its own can forward this to StartWalkForwardAnimation, as
  // HumanoidPlayerController does.
  virtual void StartRunAnimation() = 0;
  virtual void StartWinAnimation() = 0;

 private:
  engine::Routine introWalk();
  void TrySpawnBoosterPrefabs();
  void GameOverWonWalk(bool isTutorial);
  void BlowHead();
  void restoreHead();
  void showVest(bool worn);
  void PlayAliveIdleSound();
  void StopAliveIdleSound();
  void spawnSpeedBoosterParticles();

  // Needs its Initialize with the audio controller before the first hit or bite on a living
  // character, because CryOut uses that pointer without a test.
  HurtReactions hurt_;
  std::string poisonedAnimation_, headIdleAnimation_, deathForwardAnimation_, deathBackwardAnimation_,
      tutorialDeathAnimation_, deadHeadAnimation_;
  std::vector<std::string> blowHeadSlotsToHideNames_;
  std::string neckSlotName_, blowHeadNeckAttachmentName_, vestSlotName_;
  std::string onTurnRightEventKey_, onTurnEventKey_, onHitGroundKey_;
  float walkAnimationTimeScale_ = 1;
  PoolableLoopedParticleSystem *neckBloodSquirtParticleSystemPrefab_ = nullptr,
                               *speedBoosterParticleSystemPrefab_ = nullptr;
  PoolableBurstParticleSystem* blowHeadParticleSystemPrefab_ = nullptr;
  engine::Object* neckBloodSquirtParent_ = nullptr;
  std::string ambientSoundPlaylist_ = "[No Playlist]";
  std::string aliveIdleSound_, deathSound_, hitGroundSound_, vestBrokenSound_, walkAwayWonSound_;
  TutorialControllerInfo* controlsTutorialControllerInfo_ = nullptr;
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;

  // These references can be empty, so test them before use, as HurtReactions does with its bite
  // particles.
  engine::LifeRef<PoolableLoopedParticleSystem> neckBloodSquirt_, speedBoosterParticles_;
  bool hasAliveIdleSound_ = false;
};
void describe(engine::Type<GeneralPlayerControllerBase>& type);

}  // namespace KTV
