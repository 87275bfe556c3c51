/*
 * Holds what one enemy object knows and the calls through which the game reaches it. A life starts
 * with OnSpawn, becomes active with Initialize, is driven by onFrame and ends with OnDespawn,
 * after which the same object can be used again. Body parts, weapons and the visual component
 * report what happens to them, and the controller hands collider contacts and animation news to
 * its current state. The fields are grouped by how long they last: given by content, made once
 * with the object, or belonging to one life. A new field of the last group needs a reset in
 * OnSpawn, Initialize or DisposeEverything.
 */
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/Handle.h"
#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/core/Owner.h"
#include "engine/physics/Physics.h"
#include "game/enemies/Bite.h"
#include "game/enemies/EnemyBody.h"
#include "game/enemies/EnemyHands.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/looks/WeakSpotPosition.h"
#include "game/framework/Types.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/levels/InteractableType.h"
#include "game/player/DamageType.h"

namespace engine {
class Drawable;
class TrackEntry;
}  // namespace engine

namespace KTV {

class BulletBase;
class EnemyHealthBar;

// One enemy in play: holds together its mind (states and commands that all of its kind share), its body and its health,
// its looks and what it holds in its hands.
class EnemyController : public engine::Component,
                        public EnemyBody,
                        public EnemyHands,
                        public ISpawnable,
                        public IEnemyKillListener,
                        public IEnemyAttackInfo {
 public:
  using Vec2 = engine::Vec2;
  // An object starts Inactive, Initialize makes it Active, and SuddenDeath or the despawn makes it
  // Inactive again.
  enum class EnemyCondition { Active = 0, Inactive = 1 };
  static constexpr int SORT_ORDER_INCREMENT_WEAK_SPOT = 1;
  static constexpr int SORT_ORDER_INCREMENT_WEAPON = 2;
  static constexpr float WEAK_SPOT_DAMAGE_TRANSFER_MULTIPLIER = 0.2f;
  static constexpr float CHAIN_HIT_ANIMATION_INTERVAL = 0.3f;
  // Both the largest distance from which the ray of GetRaycastHitOnRandomBodyPart starts and, with
  // a tenth added, the length of that ray.
  static constexpr float RANDOM_RAYCAST_POINT_OFFSET = 4;
  static constexpr float EXPLOSION_OFFSET = 0;

  EnemyController();
  ~EnemyController() override;

  // Makes a freshly spawned enemy live. The listener hears of its death, once.
  void Initialize(IEnemyKillListener* enemyKilledListener, EnemySpawnSource enemySpawnSource,
                  EnemyVisualDatabase* visualDatabase, WeakSpotPosition singleWeakSpotPosition);
  // May be called from within a state or a command. A change made while a state is being entered
  // wins over the outer one. The state entered can differ from the one passed in if
  // externalStates_ maps it to another.
  void TransitionToState(EnemyState& toState);
  // Tells the listeners and does nothing on an enemy that is already inactive. The clean-up is
  // left to OnDespawn.
  void SuddenDeath();  // without damage; counts as no one's kill
  // Needs both an active condition and health that is left, so it is false after SuddenDeath even
  // at full health.
  bool IsAlive() const;
  EnemyCondition Condition() const { return condition_; }

  // Who and what belongs to it.
  KTV::EnemyAsset* EnemyAsset() const { return enemyAsset_; }
  KTV::EnemyAssetType EnemyAssetType() const;
  EnemyState* CurrentState() const { return currentState_; }  // none while pooled
  KTV::CommandSequenceExec& CommandSequenceExec() const { return *commandSequenceExec_; }
  KTV::CommandSequenceExec& GlobalCommandSequenceExec() const { return *globalCommandSequenceExec_; }
  EnemyDamageControl& DamageControl() const { return *damageControl_; }
  // Null until the first Initialize, which sets it anew for each life.
  EnemyDamageConfig* DamageConfig() const { return damageConfig_; }
  EnemyVisualComponent* VisualComponent() const { return visualComponent_; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  SpawnedEnemiesInfo* SpawnedInfo() const { return spawnedEnemiesInfo_; }
  // Made afresh on each call, so the result has to be tested each time, as DisposeEverything does
  // before both of its uses.
  engine::Only<KTV::EnemyRandomRegister> EnemyRandomRegister() const { return {}; }  // may be none
  // Null when the enemy has no externalCommands_.
  EnemyCommand* GetExternalEnemyCommand(const EnemyCommand& source) const;           // what a placeholder stands for
  engine::Object* MouthTransform() const { return mouthTransform_; }
  int OnHitPlayerTrackId() const;

  // Who brought it, and whom it brings.
  void AddEnemyKilledListener(IEnemyKillListener& listener);  // dropped when the listener goes back to its pool
  IEnemyKillListener* WaveKillListener() const { return waveKillListener_.get(); }
  int WillSpawnEnemyAfterDeath() const { return willSpawnEnemyAfterDeath_; }
  // Has to be set after Initialize, which resets it to 0, and before the listeners are told. With
  // 3 they hear of 3 additional enemies and then of the kill; with 0 just of the kill.
  void SetWillSpawnEnemyAfterDeath(int count) { willSpawnEnemyAfterDeath_ = count; }
  EnemyController* Master() const { return master_.get(); }
  // Stores the link and nothing more. To die with its master, the minion must also be added to the
  // master's kill listeners.
  void SetMaster(EnemyController* master) { master_ = master; }
  int ActiveSpawnedMinions() const;
  void OnEnemyKilled(KTV::EnemyAsset& enemy,
                     EnemySpawnSource enemySpawnSource) override;  // a minion dies with its master
  void OnAdditionalEnemiesSpawned(int additionalCount) override { (void)additionalCount; }

  // The fight.
  IFriendly* CurrentFriendlyTarget() const { return currentFriendlyTarget_.get(); }
  bool CanUpdateFriendly() const { return canUpdateFriendly_; }
  // With false the present target is held for as long as it exists. Initialize sets it back to
  // true.
  void SetCanUpdateFriendly(bool canUpdate) { canUpdateFriendly_ = canUpdate; }
  KTV::Bite& Bite() { return bite_; }
  float AttackPositionX() const override { return object().worldPosition().x; }
  float EndPlayerBoundsLeftX() const { return endPlayerBoundsLeftX_; }  // as they were when it came
  float EndPlayerBoundsRightX() const { return endPlayerBoundsRightX_; }

  // Its body: more in EnemyBody.h.
  bool IsPenetrable() const { return isPenetrable_; }
  bool DisableCollidersBehindCeiling() const { return disableCollidersBehindCeiling_; }
  // Empty when no part can be shot, and throws std::logic_error when the ray meets nothing. The
  // point may belong to another enemy standing in the way, so callers should look at the collider.
  std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const;

  // Hits, told by the body part that was hit.
  bool OnBulletHit(EnemyBodyPart& enemyBodyPart, Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection);
  void OnMeleeHit(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerHit& meleeHitDetector, Vec2 hitPosition);
  void OnChainHitStarted(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerSecond& meleeHitDetector, Vec2 hitPosition,
                         DamageType playerDamageType);
  void OnChainHitUpdated(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerSecond& meleeHitDetector, Vec2 hitPosition,
                         engine::Quat hitRotation, DamageType playerDamageType);
  void OnChainHitEnded(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerSecond& meleeHitDetector,
                       DamageType playerDamageType);
  void OnExplosion(EnemyBodyPart& enemyBodyPart, ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection,
                   DamageType damageType);
  Vec2 GetExplodeDirectionReferencePoint() const;
  Vec2 LastHitAliveDirection() const { return lastHitAliveDirection_; }
  // Set back to None at the end of onFrame, after the commands and the state have run. Later in
  // the frame it no longer tells of the hit.
  InteractableType LastHitBodyPart() const { return lastHitBodyPart_; }  // in this frame
  DamageType LastHitAliveDamageType() const { return lastHitAliveDamageType_; }
  void PrepareForOneShotKill();
  void SetReducedDamageMode(float reducedDamageCoef);  // -1: off
  void BlowUpTemp(float blowArcDegrees);               // and back to the pool
  void ApplyVFXOnHit(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth, DamageType damageType,
                     Vec2 particleVelocity);
  void InitializeHealthBar(EnemyHealthBar& healthBar);
  void UpdateHealthBar();

  // What its colliders and its weapons touch goes to its state.
  void OnBodyPartTriggerEnter2D(engine::Collider& colliderOnEnemy, engine::Collider& collision);
  void OnBodyPartTriggerStay2D(engine::Collider& colliderOnEnemy, engine::Collider& collision);
  void OnBodyPartTriggerExit2D(engine::Collider& colliderOnEnemy, engine::Collider& collision);
  void OnWeaponTriggerEnter2D(engine::Collider& weaponCollider, engine::Collider& collision,
                              EnemyWeaponController& weapon);
  void OnWeaponTriggerStay2D(engine::Collider& weaponCollider, engine::Collider& collision,
                             EnemyWeaponController& weapon);
  void OnWeaponTriggerExit2D(engine::Collider& weaponCollider, engine::Collider& collision,
                             EnemyWeaponController& weapon);

  // Looks.
  EnemyVisualDatabase* VisualDatabase() const { return visualDatabase_; }                 // may be none
  EnemyVisualConfiguration* VisualConfiguration() const { return visualConfiguration_; }  // may be none
  int PathSortingOrder() const { return pathSortingOrder_; }                              // -1: none held
  engine::Color BaseColor() const { return baseColor_; }
  EnemyInteractableAnimations* InteractableAnimations() const { return interactableAnimations_; }
  EnemyAttachmentSettings* AttachmentSettings() const { return attachmentSettings_; }
  KTV::WeakSpotPosition WeakSpotPosition() const { return weakSpotPosition_; }
  void SetEnemyRendererSortingOrder(int order);
  void SetEnemyRendererSortingLayer(const std::string& layerName);
  void SetEnemyBaseColor(engine::Color color);
  void ActivateLights(bool fadeIn, float time);
  void RepositionLightsAccordingToFlip();
  void UpdateVisualAttachments();

  // Told by the visual component.
  void OnAnimationStart(engine::TrackEntry& trackEntry);
  // The commands hear of the event first, then the state, if there still is one.
  void OnAnimationEvent(engine::TrackEntry& trackEntry, const std::string& event);
  void OnAnimationComplete(engine::TrackEntry& trackEntry);
  void OnAnimationEnd(engine::TrackEntry& trackEntry);

  // Resets the parts, the lights and a few flags. The enemy stays inactive and without a state
  // until Initialize.
  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;
  void onFrame() override;

  // Subscribes to the start of a scene load, and onDisable removes the same subscription. The two
  // must stay a pair, or a disabled enemy would still be called.
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<EnemyController>& type);
  // A listener that comes from a pool hears nothing any more once it went back there.
  struct Listener {
    // An entry is skipped if either this reference is empty or the life below has ended.
    base::Ref<IEnemyKillListener> listener;
    engine::Owner life;
  };

  // Ends an active enemy when another scene begins to load, and leaves pooled or already dead ones
  // alone.
  void OnAsyncSceneLoadStarted(SceneInfo& scene);
  template <class Action>
  void work(Action action);
  // Expects the number read before the call that may have ended the life. One read afterwards
  // would match a new life and hide the change.
  bool isStillInPlay(uint32_t life) const;
  // A time of 0 is allowed and lets the commands and the state react without moving on.
  void step(float deltaTime);
  void lockOnFriendly();
  void setUpLooks();
  template <class Action>
  void forEachWeakSpot(Action action) const;  // with its figure
  // Meant to run inside work. It copes with an enemy that has no state or visual configuration.
  void DisposeEverything();
  void NorifyOnKilledListeners();
  std::string hiddenBodyMessage() const;

  void noteShot(const EnemyBodyPart& enemyBodyPart, const BulletBase& source, Vec2 hitDirection);
  void noteKill(const std::string& weaponId, DamageType damageType);
  Vec2 awayFromPlayer(bool mayTurnAround) const;
  void OnHasHit(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& health, bool isDamagePerSecond,
                bool playHitAnimation);
  void OnHitLogic(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& health, bool playHitAnimation);
  void TransferHitToWeakSpot(const IPlayerDamageSource& damageSource, bool isDamagePerSecond);
  void ForceDetachOnBodyPart(InteractableType type, bool isDamagePerSecond);
  EnemyBodyPart* GetBodyPartWithActiveWeakSpot() const;

  // From content
  KTV::EnemyAsset* enemyAsset_ = nullptr;
  engine::Only<KTV::EnemyAssetLoader> enemyAssetLoader_;
  engine::Only<KTV::PoolExpander> poolExpander_;
  // Their pools are filled ahead when the object is created, so that they need not be loaded in
  // the middle of a fight.
  std::vector<KTV::EnemyAssetType> requiredAssetTypes_;  // what it brings into play
  // Matched to the list above by position, so the order of the two must agree.
  std::vector<int> requiredAssetTypesCount_;             // how many of each must wait in their pools; 1 unless given
  engine::Only<KTV::SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<KTV::SpawnedFriendliesInfo> spawnedFriendliesInfo_;
  engine::Only<KTV::PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  bool isPenetrable_ = true;
  bool disableCollidersBehindCeiling_ = false;
  engine::Object* mouthTransform_ = nullptr;
  EnemyStateExternalData* externalStateSpecificData_ = nullptr;
  ExternalStates* externalStates_ = nullptr;
  ExternalCommandsConfig* externalCommands_ = nullptr;
  EnemyVisualComponent* visualComponent_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  EnemyVfxController* enemyVfxController_ = nullptr;
  EnemyDamageSourceVFXReactions* damageVFXReactions_ = nullptr;
  engine::Only<GameplayAccuracyStats> gameplayWeaponStats_;
  engine::Only<GameplayKillStats> gameplayKillStats_;
  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
  EnemyGroupSoundActivation* enemyChainHitGroupSound_ = nullptr;
  EnemyInteractableAnimations* ownInteractableAnimations_ = nullptr;  // until a state brings others
  EnemyAttachmentSettings* ownAttachmentSettings_ = nullptr;
  std::vector<engine::Drawable*> separationRenderers_;
  ActorLightsController* lights_ = nullptr;  // may be none
  // Limits the ray of GetRaycastHitOnRandomBodyPart to these layers.
  engine::LayerMask bodyPartLayers_;

  // Made once for each enemy object
  std::unique_ptr<KTV::CommandSequenceExec> commandSequenceExec_, globalCommandSequenceExec_;
  // The same object serves all lives and is set up again from damageConfig_ in Initialize.
  std::unique_ptr<EnemyDamageControl> damageControl_;

  // Of this life
  EnemyDamageConfig* damageConfig_ = nullptr;
  // Shared with other enemies of the kind and not owned. Null means that frames, animation news
  // and contacts are ignored.
  EnemyState* currentState_ = nullptr;
  EnemyCondition condition_ = EnemyCondition::Inactive;
  // True while work runs. Nested calls see it and leave started_ to the outermost one.
  bool isAtWork_ = false;
  // Handled oldest first. Cleared on despawn, so that no start from one life reaches a state of
  // the next.
  std::vector<base::Ref<engine::TrackEntry>> started_;  // animations whose start it still has to hear of

  EnemySpawnSource spawnSource_ = EnemySpawnSource::Wave;
  // Initialize adds to this list without clearing it and relies on its having been emptied at
  // death or despawn.
  std::vector<Listener> enemyKilledListeners_;
  // Kept apart from the list because the list is emptied at death, while this stays readable until
  // the despawn.
  base::Ref<IEnemyKillListener> waveKillListener_;
  int willSpawnEnemyAfterDeath_ = 0;
  engine::LifeRef<EnemyController> master_;

  // Checked in each frame, since an empty one is filled again even when updates are forbidden.
  base::Ref<IFriendly> currentFriendlyTarget_;
  bool canUpdateFriendly_ = true;
  // Receives the enemy while it is still being built, so its constructor must not use the members
  // declared below it.
  KTV::Bite bite_{*this};
  float endPlayerBoundsLeftX_ = 0, endPlayerBoundsRightX_ = 0;

  Vec2 lastHitAliveDirection_;
  InteractableType lastHitBodyPart_ = InteractableType::None;
  DamageType lastHitAliveDamageType_ = DamageType::Physical;
  bool allowHitAnimation_ = true;
  // Set back to -1 on each spawn, so that no time from the last life carries over.
  double lastChainHitAnimationTime_ = -1;

  EnemyVisualDatabase* visualDatabase_ = nullptr;
  // Picked from the database by the enemy's type at Initialize, and null when no database was
  // given.
  EnemyVisualConfiguration* visualConfiguration_ = nullptr;
  // A held order goes back through ReleasePath before this returns to -1. Overwriting it earlier
  // would lose the order that has to be released.
  int pathSortingOrder_ = -1;
  engine::Color baseColor_;
  // Begins each life as the enemy's own and is replaced when a state brings others, as is the
  // field below.
  EnemyInteractableAnimations* interactableAnimations_ = nullptr;
  EnemyAttachmentSettings* attachmentSettings_ = nullptr;
  KTV::WeakSpotPosition weakSpotPosition_ = KTV::WeakSpotPosition::Default;
};

}  // namespace KTV
