/*
 * Joins the base's gunner to a truck skeleton that the base moves in his place. Animation goes
 * through ride(), particles through begin() and finish(), and a few flags tell which actions are
 * allowed at the moment.
 */
#pragma once

#include "engine/core/Routine.h"
#include "engine/tween/Tween.h"
#include "game/player/PlayerControllerBase.h"

namespace KTV {

class PoolableLoopedParticleSystem;

// The pickup truck: rides on to the right by itself, jumps when the player says so, and runs over what stands in its
// way. The hero fights from its bed.
class VehiclePlayerController : public PlayerControllerBase {
 public:
  // World units, handed to the base through TransitionTravelDistance().
  static constexpr float TRANSITION_TRAVEL_DISTANCE = 28.8f;

  // Starts the intro and returns at once; the truck accepts jumps only when that routine is done.
  void Initialize() override;
  bool CancelFlipAbility() const override { return false; }  // the hero turns, the truck never does
  void OnMeleeDetectorTriggerEnter(IByPlayerChainHittable& hittable) override;

  void onCreate() override;
  void onDisable() override;
  void onQuit() override;

 private:
  friend void describe(engine::Type<VehiclePlayerController>& type);
  float TransitionTravelDistance() const override { return TRANSITION_TRAVEL_DISTANCE; }
  // Does nothing, so the base's position limits do not hold back the truck, whose place comes from
  // its ride animation.
  void ApplyPlayerPositionLimits() override {}
  void OnGameOverWon(bool isTutorial) override;
  void ReduceHealth(float damage) override;
  void Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) override;
  void Move() override;
  void OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) override;
  void OnSkeletonAnimationEnd(engine::TrackEntry& entry) override;

  // Gives the base the truck instead of the gunner as the skeleton that moves the player.
  engine::Skeleton& movedSkeleton() const override { return *vehicle_; }
  engine::Tracks& ride() const;
  bool isRiding(const std::string& animation, int track = -1) const;  // on the motion track unless given
  engine::Routine intro();
  void AnimateRideFullSpeed();
  void AnimateAcceleration();
  void AnimateDeceleration();
  void AnimateIntroStop();
  void AnimateStationary();
  void AnimateJump();
  void activateAmbientSound();

  using LoopedParticles = engine::LifeRef<PoolableLoopedParticleSystem>;
  // Expects an empty reference, while finish() accepts an empty one and leaves it empty.
  static void begin(LoopedParticles& particles, PoolableLoopedParticleSystem* prefab, engine::Object* at);
  static void finish(LoopedParticles& particles, engine::Object* at);
  void StartExhaustParticle();
  void StopExhaustParticle();
  void StopJumpParticle();
  void StartCrashSmokeParticle();
  void StopCrashSmokeParticle();
  void ReleaseJumpParticleTween();
  void PlayIdleSound();
  void StopIdleSound();

  engine::Skeleton* vehicle_ = nullptr;  // the base's is the gunner's
  std::string gunnerIdleAnimation_, gunnerDeathAnimation_;
  // Kept apart from the motion track, so that jumps and run-overs play while the ride goes on.
  int nonRootMotionTrackId_ = 2, runOverTrackId_ = 4;
  std::string idleHeadAnimation_, rideAnimation_, rideIdleAnimation_;
  std::string jumpInAnimation_, jumpAnimation_, jumpOutAnimation_, jumpAnimationEvent_, landAnimationEvent_;
  std::string accelerateAnimation_, decelerateAnimation_, introStopAnimation_, stationaryAnimation_;
  std::string runOverAnimation_, crashAnimation_, idleAfterCrashAnimation_;
  PoolableLoopedParticleSystem *jumpParticleSystemPrefab_ = nullptr, *crashSmokeParticlePrefab_ = nullptr,
                               *exhaustParticleSystemPrefab_ = nullptr;
  engine::Object *crashExplosionParticle_ = nullptr, *crashExplosionParticlePosition_ = nullptr;
  engine::Object *crashSmokeParticlePosition_ = nullptr, *jumpDriveTransform_ = nullptr;
  // When the level's info is this same object, the intro stops the truck and waits for the
  // tutorial.
  TutorialControllerInfo* controlsTutorialControllerInfo_ = nullptr;
  std::string ambientSoundPlaylist_ = "[No Playlist]";
  std::string idleSoundName_, jumpSoundName_, landSoundName_, startEngineSoundName_, crashExplosionSoundName_;

  // At most one system of each kind is held; the reference is empty when none runs.
  LoopedParticles exhaustParticles_, jumpParticles_, crashSmokeParticles_;
  // isJumping_ lasts from AnimateJump to the end of the jump animation, without the jump-out.
  // isInMotion_ lasts from the end of the intro to death or the next Initialize.
  bool hasIdleSound_ = false, isJumping_ = false, isInMotion_ = false;
  // Has to be killed before a new jump sets it and when the object is disabled.
  engine::Tween stopJumpParticleTween_;
};

}  // namespace KTV
