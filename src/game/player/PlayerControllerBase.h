#pragma once

#include "engine/core/Component.h"
#include "engine/skeleton/RootMotion.h"
#include "game/framework/Types.h"
#include "game/player/IFriendly.h"
#include "game/player/PlayerSkinType.h"

namespace KTV {

// The player's character in a level: its way in, its steps in each frame, the limits of its place, and what it suffers.
class PlayerControllerBase : public engine::Component, public IFriendly {
 public:
  static constexpr float LEVEL_START_DISTANCE_FROM_LEFT_LIMIT = 5;

  virtual void Initialize();  // at each level's set-up: enters the level

  bool IsAlive() const override;
  Vec2 Position() const override;
  void SetPosition(Vec2 position);
  float TargetPriorityDistance() const override { return 0; }
  bool IsFacingInDirection(CharacterFaceDirection direction) const override;
  void SetFacingDirection(bool isFacingRight);
  void SetFacingDirection(CharacterFaceDirection direction);
  engine::Vec3 LevelStartPosition() const;
  engine::Vec3 InitialWalkStartPosition() const;
  CameraProfile* GetCameraProfile() const;
  virtual bool CancelFlipAbility() const = 0;

  PlayerSkinType PlayerSkin() const { return playerSkin_; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  KTV::Dissolver* Dissolver() const { return dissolver_; }
  KTV::ActorLightsController* ActorLightsController() const { return actorLightsController_; }
  engine::Object* FollowMessageTransform() const { return followMessageTransform_; }
  engine::Object* FlipPivot() const { return flipPivot_; }
  engine::Object* FirePointTransform() const { return firePointTransform_; }
  int MotionTrackId() const { return motionTrackId_; }
  int HeadTrackId() const { return headTrackId_; }
  int WeaponAnimationLayer() const { return weaponTrackId_; }
  int GearAnimationLayer() const { return gearTrackId_; }
  bool IsMovementBlocked() const { return sourcesBlockingMovementCount_ > 0; }
  bool FlipIsLocked = false;
  bool IsAlienBitten = false;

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

  void onCreate() override;
  void onEnable() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDisable() override;

 protected:
  friend void describe(engine::Type<PlayerControllerBase>& type);
  virtual float TransitionTravelDistance() const = 0;  // how far left of its place the character walks in
  virtual void ApplyPlayerPositionLimits();
  virtual void OnGameOverWon(bool isTutorial) {}
  virtual void OnHitBeforeDamage(InteractableType interactableType, int animationLayer, Vec2 hitPosition,
                                 DamageType damageType, Vec2 hitDirection) {}
  virtual void ReduceHealth(float damage) = 0;
  virtual void Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) = 0;
  virtual void Move() = 0;

  bool isDodging() const;
  void OnDamageReceived(float damage, EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition,
                        DamageType damageType);

  GameController* gameController_ = nullptr;
  PlayerMovementBoundsInfo* playerMovementBoundsInfo_ = nullptr;
  KTV::Dissolver* dissolver_ = nullptr;
  SceneTransitionController* sceneTransitionController_ = nullptr;
  CameraStatistics* cameraStatistics_ = nullptr;
  UIInstancePermanent* uiInstancePermanent_ = nullptr;
  AudioController* audioController_ = nullptr;
  BoosterController* boosterController_ = nullptr;
  KTV::ActorLightsController* actorLightsController_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::RootMotion* rootMotion_ = nullptr;
  PlayerSkinType playerSkin_ = PlayerSkinType::Brann;
  engine::Object *followMessageTransform_ = nullptr, *flipPivot_ = nullptr, *firePointTransform_ = nullptr;
  SkeletonColorTweener* slotColorTweener_ = nullptr;
  CameraProfile *cameraProfile_ = nullptr, *defenseCameraProfile_ = nullptr;
  int motionTrackId_ = 0, headTrackId_ = 1, weaponTrackId_ = 2, gearTrackId_ = 3;
  int sourcesBlockingMovementCount_ = 0;
};
void describe(engine::Type<PlayerControllerBase>& type);

}  // namespace KTV
