#pragma once

#include <unordered_map>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/skeleton/RootMotion.h"
#include "engine/skeleton/Tracks.h"
#include "game/framework/Types.h"
#include "game/player/IFriendly.h"

namespace KTV {

class IByPlayerChainHittable;
class PlayerBodyPart;
class SpawnedFriendliesInfo;

// The player's character in a level, whatever it is: how it enters, how far it can go and what it suffers. Its state
// that outlives it stands in PlayerStats.
class PlayerControllerBase : public engine::Component, public IFriendly {
 public:
  static constexpr float LEVEL_START_DISTANCE_FROM_LEFT_LIMIT = 5;
  static constexpr engine::Vec3 MONSTER_STRIKE_SCALE{1.25f, 1.25f, 1.25f};
  static constexpr float HEAVY_BLOW = 0.15f;  // share of his health; it throws him back
  static constexpr float MONSTER_STRIKE_SCALE_SPEED_PER_SECOND = 2;

  virtual void Initialize();  // at each level's set-up: enters the level

  bool IsAlive() const override;
  Vec2 Position() const override;
  void SetPosition(Vec2 position);
  float TargetPriorityDistance() const override { return 0; }
  engine::Object* PlayerHeadCentre() const override { return playerHeadCentre_; }
  engine::Object* BiteAdjustmentTransform() const override { return biteAdjustmentTransform_; }
  engine::Object* SpiderAttachPoint() const override { return spiderAttachPoint_; }
  engine::Object* AlienAttachPoint() const override { return alienAttachPoint_; }
  bool IsFacingInDirection(CharacterFaceDirection direction) const override;
  void SetFacingDirection(bool isFacingRight);
  void SetFacingDirection(CharacterFaceDirection direction);
  virtual bool CancelFlipAbility() const = 0;
  engine::Vec3 LevelStartPosition() const;
  engine::Vec3 InitialWalkStartPosition() const;
  CameraProfile* GetCameraProfile() const;
  void SetCollidersEnabled(bool enabled);  // true: as they were before

  PlayerSkinType PlayerSkin() const { return playerSkin_; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  KTV::Dissolver* Dissolver() const { return dissolver_; }
  KTV::ActorLightsController* ActorLightsController() const { return actorLightsController_; }
  engine::Object* FollowMessageTransform() const { return followMessageTransform_; }
  engine::Object* FlipPivot() const { return flipPivot_; }
  engine::Object* ExhaustTransform() const { return exhaustTransform_; }
  engine::Object* ExhaustTransform2() const { return exhaustTransform2_; }
  engine::Object* FlamethrowerValveTransform() const { return flamethrowerValveTransform_; }
  engine::Object* MinigunCartridgeBeltTransform() const { return minigunCartridgeBeltTransform_; }
  engine::Object* FirePointTransform() const { return firePointTransform_; }
  int MotionTrackId() const { return motionTrackId_; }
  int WeaponAnimationLayer() const { return weaponTrackId_; }
  int GearAnimationLayer() const { return gearTrackId_; }
  bool IsMovementBlocked() const { return sourcesBlockingMovementCount_ > 0; }
  bool FlipIsLocked = false;
  bool IsAlienBitten = false;  // he can't roll then

  void OnHit(EnemyAsset& enemyAsset, InteractableType interactableType, int animationLayer, float damage,
             Vec2 hitPosition, Vec2 enemyPosition, DamageType damageType, Vec2 hitDirection) final;
  void OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 bitePosition,
                     bool isBlockingMovement) override;
  void OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) override;
  void OnBiteUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage, Vec2 bitePosition,
                    Vec2 enemyPosition) final;
  void OnPoisonStarted(InteractableType interactableType, int animationLayer, bool isBlockingMovement) override;
  void OnPoisonUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage, Vec2 enemyPosition,
                      DamageType damageType) final;
  void OnPoisonEnded(int animationLayer, bool isBlockingMovement) override;
  virtual void OnMeleeDetectorTriggerEnter(IByPlayerChainHittable& hittable) { (void)hittable; }  // it ran into it

  void onCreate() override;
  void onEnable() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDisable() override;

 protected:
  friend void describe(engine::Type<PlayerControllerBase>& type);
  virtual float TransitionTravelDistance() const = 0;  // how far left of its place the character comes in
  virtual void ApplyPlayerPositionLimits();
  virtual void OnGameOverWon(bool isTutorial) { (void)isTutorial; }
  virtual void OnHitBeforeDamage(InteractableType interactableType, int animationLayer, Vec2 hitPosition,
                                 DamageType damageType, Vec2 hitDirection) {}
  virtual void OnHeavyBlow(int animationLayer, bool isFromFront) {}
  bool IsInFront(Vec2 position) const;
  virtual void OnBiteUpdateBeforeDamage(EnemyAsset& enemyAsset, Vec2 bitePosition) {}
  virtual void OnPoisonUpdateBeforeDamage() {}
  virtual void ReduceHealth(float damage) = 0;
  virtual void Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) = 0;
  virtual void Move() = 0;  // each frame while the player plays
  virtual void OnSkeletonAnimationStart(engine::TrackEntry& entry) { (void)entry; }
  virtual void OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) {}
  virtual void OnSkeletonAnimationEnd(engine::TrackEntry& entry) { (void)entry; }

  // The figure whose animations carry the character.
  virtual engine::Skeleton& movedSkeleton() const { return *skeletonAnimation_; }
  bool isDodging() const;
  const std::string& playing(int track) const;  // the animation's name; empty when nothing plays
  void fadeOutAllBut(int track);                // -1: all
  void OnDamageReceived(float damage, EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition,
                        DamageType damageType);

  engine::Only<GameController> gameController_;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  KTV::Dissolver* dissolver_ = nullptr;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<UIInstancePermanent> uiInstancePermanent_;
  engine::Only<AudioController> audioController_;
  engine::Only<BoosterController> boosterController_;
  KTV::ActorLightsController* actorLightsController_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::RootMotion* rootMotion_ = nullptr;
  engine::Only<SpawnedFriendliesInfo> spawnedFriendliesInfo_;
  std::vector<engine::Collider*> colliders_;
  PlayerSkinType playerSkin_{};
  PlayerBodyPart* playerHead_ = nullptr;
  engine::Object *biteAdjustmentTransform_ = nullptr, *playerHeadCentre_ = nullptr, *spiderAttachPoint_ = nullptr,
                 *alienAttachPoint_ = nullptr;
  engine::Object *followMessageTransform_ = nullptr, *flipPivot_ = nullptr, *exhaustTransform_ = nullptr,
                 *exhaustTransform2_ = nullptr, *flamethrowerValveTransform_ = nullptr,
                 *minigunCartridgeBeltTransform_ = nullptr, *firePointTransform_ = nullptr;
  SkeletonColorTweener* slotColorTweener_ = nullptr;
  CameraProfile *cameraProfile_ = nullptr, *defenseCameraProfile_ = nullptr;
  engine::RoutineHandle wayIn_;  // into the level
  int motionTrackId_ = 0, headTrackId_ = 1, weaponTrackId_ = 2, gearTrackId_ = 3;

 private:
  void hearSkeleton();
  void onSkeletonPosed();
  void scaleWithMonsterStrike();
  int sourcesBlockingMovementCount_ = 0;
  std::unordered_map<engine::Collider*, bool> colliderStates_;
};
void describe(engine::Type<PlayerControllerBase>& type);

}  // namespace KTV
