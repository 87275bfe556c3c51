#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "base/Handle.h"
#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/looks/WeakSpotPosition.h"
#include "game/framework/ISpawnable.h"
#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"
#include "game/player/DamageType.h"

namespace engine {
class Drawable;
class Light;
class TrackEntry;
}  // namespace engine

namespace KTV {

// One enemy in play: holds together its mind (states and commands that all of its kind share), its body parts and their
// health, its looks and its weapons.
class EnemyController : public engine::Component,
                        public ISpawnable,
                        public IEnemyKillListener,
                        public IEnemyAttackInfo {
 public:
  using Vec2 = engine::Vec2;
  enum class EnemyCondition { Active = 0, Inactive = 1 };
  static constexpr int SORT_ORDER_INCREMENT_WEAK_SPOT = 1;
  static constexpr int SORT_ORDER_INCREMENT_WEAPON = 2;
  static constexpr float WEAK_SPOT_DAMAGE_TRANSFER_MULTIPLIER = 0.2f;
  static constexpr float CHAIN_HIT_ANIMATION_INTERVAL = 0.3f;
  static constexpr float RANDOM_RAYCAST_POINT_OFFSET = 4;
  static constexpr float EXPLOSION_OFFSET = 0;

  EnemyController();
  ~EnemyController() override;

  // Makes a freshly spawned enemy live. The listener hears of its death, once.
  void Initialize(IEnemyKillListener* enemyKilledListener, EnemySpawnSource enemySpawnSource,
                  EnemyVisualDatabase* visualDatabase, WeakSpotPosition singleWeakSpotPosition);
  void TransitionToState(EnemyState& toState);
  void SuddenDeath();  // without damage; counts as no one's kill
  bool IsAlive() const;
  EnemyCondition Condition() const { return condition_; }

  // Who and what belongs to it.
  KTV::EnemyAsset* EnemyAsset() const { return enemyAsset_; }
  KTV::EnemyAssetType EnemyAssetType() const;
  EnemyState* CurrentState() const { return currentState_; }  // none while pooled
  KTV::CommandSequenceExec& CommandSequenceExec() const { return *commandSequenceExec_; }
  KTV::CommandSequenceExec& GlobalCommandSequenceExec() const { return *globalCommandSequenceExec_; }
  EnemyDamageControl& DamageControl() const { return *damageControl_; }
  EnemyDamageConfig* DamageConfig() const { return damageConfig_; }
  EnemyVisualComponent* VisualComponent() const { return visualComponent_; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  SpawnedEnemiesInfo* SpawnedInfo() const { return spawnedEnemiesInfo_; }
  KTV::EnemyRandomRegister* EnemyRandomRegister() const { return enemyRandomRegister_; }  // may be none
  EnemyCommand* GetExternalEnemyCommand(const EnemyCommand& source) const;  // what a placeholder stands for
  engine::Object* MouthTransform() const { return mouthTransform_; }
  int OnHitPlayerTrackId() const;

  // Who brought it, and whom it brings.
  EnemySpawnSource SpawnSource() const { return spawnSource_; }
  void AddEnemyKilledListener(IEnemyKillListener& listener);  // dropped when the listener goes back to its pool
  size_t EnemyKilledListenersCount() const { return enemyKilledListeners_.size(); }
  IEnemyKillListener* WaveKillListener() const { return waveKillListener_.get(); }
  int WillSpawnEnemyAfterDeath() const { return willSpawnEnemyAfterDeath_; }
  void SetWillSpawnEnemyAfterDeath(int count) { willSpawnEnemyAfterDeath_ = count; }
  EnemyController* Master() const { return master_.get(); }
  void SetMaster(EnemyController* master) { master_ = master; }
  int ActiveSpawnedMinions() const;
  void OnEnemyKilled(KTV::EnemyAsset& enemy,
                     EnemySpawnSource enemySpawnSource) override;  // a minion dies with its master
  void OnAdditionalEnemiesSpawned(int additionalCount) override { (void)additionalCount; }

  // The fight.
  IFriendly* CurrentFriendlyTarget() const { return currentFriendlyTarget_.get(); }
  bool CanUpdateFriendly() const { return canUpdateFriendly_; }
  void SetCanUpdateFriendly(bool canUpdate) { canUpdateFriendly_ = canUpdate; }
  float AttackPositionX() const override { return object().worldPosition().x; }
  float EndPlayerBoundsLeftX() const { return endPlayerBoundsLeftX_; }  // as they were when it came
  float EndPlayerBoundsRightX() const { return endPlayerBoundsRightX_; }

  // Body parts, by kind in order of their first appearance.
  const std::vector<std::vector<EnemyBodyPart*>>& EnemyBodyPartsByIndex() const { return enemyBodyPartsByIndex_; }
  const std::vector<EnemyBodyPart*>* GetEnemyBodyPartsByType(InteractableType type) const;  // none without such a part
  bool HasBodyPart(InteractableType type) const { return GetEnemyBodyPartsByType(type) != nullptr; }
  const std::vector<DetachParticlePosition*>& GetDetachParticlePositionsByType(InteractableType type) const;
  bool IsArmored(InteractableType type) const;
  bool IsPenetrable() const { return isPenetrable_; }
  bool DisableCollidersBehindCeiling() const { return disableCollidersBehindCeiling_; }
  void ActivateAllColliders(bool activateColliders);
  void UpdateHasUsableColliders();
  bool HasUsableColliders() const { return IsAlive(); }
  EnemyBodyPart* GetRandomEnemyBodyPart() const;  // one that can be shot; may be none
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
  InteractableType LastHitBodyPart() const { return lastHitBodyPart_; }  // in this frame
  DamageType LastHitAliveDamageType() const { return lastHitAliveDamageType_; }
  void PrepareForOneShotKill();
  void SetReducedDamageMode(float reducedDamageCoef);  // -1: off
  void BlowUpTemp(float blowArcDegrees);               // and back to the pool
  void ApplyVFXOnHit(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth, DamageType damageType,
                     Vec2 particleVelocity);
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

  // Weapons, one for each hand.
  EnemyWeaponController* GetWeapon(EnemyWeaponType type) const;  // may be none
  void SetWeapon(EnemyWeaponType type, EnemyWeaponController* weapon);
  void FireWeapon(EnemyWeaponType type, EnemyWeaponDynamicBehaviour* dynamicBehaviour);
  void DropWeapon(EnemyWeaponType type);
  void DespawnWeapon(EnemyWeaponType type);
  void OnWeaponDropComplete(EnemyWeaponType type, EnemyWeaponController& droppedWeapon);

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
  void OnAnimationEvent(engine::TrackEntry& trackEntry, const std::string& event);
  void OnAnimationComplete(engine::TrackEntry& trackEntry);
  void OnAnimationEnd(engine::TrackEntry& trackEntry);

  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;
  void onFrame() override;

  // The simple mind, until the real one takes over.
  void TakeDamage(float damage, Vec2 hitPosition);
  float TotalHealth() const { return totalHealth_; }
  float CurrentGlobalHealth() const { return health_; }
  float CurrentGlobalHealthPercent01() const { return totalHealth_ > 0 ? health_ / totalHealth_ : 0; }

 private:
  friend void describe(engine::Type<EnemyController>& type);
  void OnAsyncSceneLoadStarted(SceneInfo& scene);
  void onAnimationEvent(engine::TrackEntry& entry, const std::string& event);
  int rowBeforePlayer(float away) const;

  KTV::EnemyAsset* enemyAsset_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  EnemyVisualComponent* visualComponent_ = nullptr;
  KTV::SpawnedEnemiesInfo* spawnedEnemiesInfo_ = nullptr;
  KTV::EnemyRandomRegister* enemyRandomRegister_ = nullptr;
  engine::Object* mouthTransform_ = nullptr;
  bool isPenetrable_ = true;
  bool disableCollidersBehindCeiling_ = false;

  std::shared_ptr<KTV::CommandSequenceExec> commandSequenceExec_, globalCommandSequenceExec_;
  std::shared_ptr<EnemyDamageControl> damageControl_;
  EnemyDamageConfig* damageConfig_ = nullptr;
  EnemyState* currentState_ = nullptr;
  EnemyCondition condition_ = EnemyCondition::Inactive;
  std::vector<std::vector<EnemyBodyPart*>> enemyBodyPartsByIndex_;

  EnemySpawnSource spawnSource_ = EnemySpawnSource::Wave;
  std::vector<base::Ref<IEnemyKillListener>> enemyKilledListeners_;
  base::Ref<IEnemyKillListener> waveKillListener_;
  int willSpawnEnemyAfterDeath_ = 0;
  base::Ref<EnemyController> master_;

  base::Ref<IFriendly> currentFriendlyTarget_;
  bool canUpdateFriendly_ = true;
  float endPlayerBoundsLeftX_ = 0, endPlayerBoundsRightX_ = 0;

  Vec2 lastHitAliveDirection_;
  InteractableType lastHitBodyPart_ = InteractableType::None;
  DamageType lastHitAliveDamageType_ = DamageType::Physical;

  EnemyVisualDatabase* visualDatabase_ = nullptr;
  EnemyVisualConfiguration* visualConfiguration_ = nullptr;
  int pathSortingOrder_ = -1;
  engine::Color baseColor_;
  EnemyInteractableAnimations* interactableAnimations_ = nullptr;
  EnemyAttachmentSettings* attachmentSettings_ = nullptr;
  KTV::WeakSpotPosition weakSpotPosition_ = KTV::WeakSpotPosition::Default;

  std::vector<engine::Collider*> colliders_;
  std::string attack_ = "attack";  // its animation, with the event strike_on
  float reach_ = 1.3f;
  float damage_ = 8;
  float restAfterDeath_ = 1.5f;  // seconds on the ground
  engine::Object* blood_ = nullptr;
  float health_ = 0, totalHealth_ = 0;
};

}  // namespace KTV
