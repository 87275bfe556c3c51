/*
 * Runs one pooled enemy from spawn to despawn and passes frames, animation news and collider
 * contacts to its current state and its two command executors. Initialize sets up a life and
 * enters the first state, onFrame steps the commands and then the state, and OnDespawn takes
 * everything down again. This runs inside work, which holds back animation starts until the
 * outermost call has finished. Since a command can send the enemy back to the pool in the middle
 * of a call, the stepping and transition code compares the object's life number before it goes on.
 */
#include "game/enemies/EnemyController.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetLoader.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/EnemyAttachmentSettings.h"
#include "game/enemies/looks/EnemyGroupSoundActivation.h"
#include "game/enemies/looks/EnemyInteractableAnimations.h"
#include "game/enemies/looks/EnemyVfxController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/enemies/minds/CommandSequenceExec.h"
#include "game/enemies/minds/EnemyRandomRegister.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/enemies/minds/ExternalConfig.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/EventsController.h"
#include "game/framework/TimeController.h"
#include "game/framework/effects/ActorLightsController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolExpander.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/InteractablesInfo.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/SpawnedFriendliesInfo.h"
#include "game/player/gear/GearBase.h"
#include "game/player/hits/EnemyDamageSourceVFXReactions.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<EnemyController>& type) {
  using T = EnemyController;
  type.field("enemyAsset", &T::enemyAsset_).fromOwnObject().required();
  type.field("requiredAssetTypes", &T::requiredAssetTypes_);
  type.field("requiredAssetTypesCount", &T::requiredAssetTypesCount_);
  type.field("isPenetrable", &T::isPenetrable_);
  type.field("disableCollidersBehindCeiling", &T::disableCollidersBehindCeiling_);
  type.field("mouthTransform", &T::mouthTransform_);
  type.field("externalStateSpecificData", &T::externalStateSpecificData_);
  type.field("externalStates", &T::externalStates_);
  type.field("externalCommands", &T::externalCommands_);
  type.field("visualComponent", &T::visualComponent_).fromOwnObject().required();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("bodyParts", &T::bodyParts_).fromChildren();
  type.field("enemyVfxController", &T::enemyVfxController_).fromOwnObject().required();
  type.field("damageVFXReactions", &T::damageVFXReactions_).fromChildren().required();
  type.field("enemyChainHitGroupSound", &T::enemyChainHitGroupSound_);
  type.field("interactableAnimations", &T::ownInteractableAnimations_);
  type.field("attachmentSettings", &T::ownAttachmentSettings_);
  type.field("separationRenderers", &T::separationRenderers_);
  type.field("lights", &T::lights_).fromOwnObject();
  type.field("bodyPartLayers", &T::bodyPartLayers_);
}
static engine::Registered<EnemyController> registered;

EnemyController::EnemyController()
    : commandSequenceExec_(std::make_unique<KTV::CommandSequenceExec>()),
      globalCommandSequenceExec_(std::make_unique<KTV::CommandSequenceExec>()),
      damageControl_(std::make_unique<EnemyDamageControl>()) {}
EnemyController::~EnemyController() = default;

// The object

void EnemyController::onCreate() {
  // The groups are built once for the object. OnSpawn, Initialize and OnDespawn walk them in each
  // life, so they must exist before the first spawn.
  SortBodyParts();
  for (size_t i = 0; i < requiredAssetTypes_.size(); ++i) {
    const KTV::EnemyAssetType type = requiredAssetTypes_[i];
    // A kind that is listed twice keeps its first count.
    const auto first = static_cast<size_t>(std::find(requiredAssetTypes_.begin(), requiredAssetTypes_.end(), type) -
                                           requiredAssetTypes_.begin());
    // With types A, B, A and counts 2, 3, 5 the last entry finds index 0 and asks for 2 again.
    // With a single count in the list, B would get 1.
    const int count = first < requiredAssetTypesCount_.size() ? requiredAssetTypesCount_[first] : 1;
    // The callback captures the expander and the count but not the enemy, so it does not depend on
    // the enemy when the load ends. A load that yields no asset expands nothing.
    enemyAssetLoader_->LoadEnemyAssetAsync(type, [expander = poolExpander_, count](KTV::EnemyAsset* asset) {
      if (asset) expander->ExpandPoolPerFrame(&asset->object(), count);
    });
  }
}

void EnemyController::onEnable() {
  EventsController::OnAsyncSceneLoadStarted.add(base::method<&EnemyController::OnAsyncSceneLoadStarted>(this));
}

void EnemyController::onDisable() {
  EventsController::OnAsyncSceneLoadStarted.remove(base::method<&EnemyController::OnAsyncSceneLoadStarted>(this));
}

void EnemyController::OnAsyncSceneLoadStarted(SceneInfo& scene) {
  if (condition_ == EnemyCondition::Inactive) return;
  SuddenDeath();
  // A step without time lets the commands and the state react to the sudden death at once instead
  // of in the next frame.
  step(0);
}

void EnemyController::OnSpawn() {
  for (const auto& parts : enemyBodyPartsByIndex_) {
    for (EnemyBodyPart* part : parts) part->OnSpawn();
  }
  if (lights_) lights_->Reset();
  // Stays false until the first onFrame has looked at the colliders, so GetRandomEnemyBodyPart
  // finds nothing before then.
  hasUsableColliders_ = false;
  lastChainHitAnimationTime_ = -1;
}

void EnemyController::Initialize(IEnemyKillListener* enemyKilledListener, EnemySpawnSource enemySpawnSource,
                                 EnemyVisualDatabase* visualDatabase, KTV::WeakSpotPosition singleWeakSpotPosition) {
  endPlayerBoundsRightX_ = playerMovementBoundsInfo_->GetOuterRightBlockingPositionX();
  endPlayerBoundsLeftX_ = playerMovementBoundsInfo_->GetOuterLeftBlockingPositionX();
  canUpdateFriendly_ = true;
  // The target is chosen before the first state is entered, so that state can already ask for it.
  lockOnFriendly();
  lastHitAliveDirection_ = {};
  lastHitBodyPart_ = InteractableType::None;
  lastHitAliveDamageType_ = DamageType::Physical;
  allowHitAnimation_ = true;

  // The database entry for this kind supplies both the damage settings used below and the state in
  // which the life begins.
  const SpawnDatabaseEnemyAssetConfig& config = SpawnDatabase::Instance()->GetAssetConfig(EnemyAssetType());
  damageConfig_ = config.DamageConfig();
  if (enemyKilledListener) AddEnemyKilledListener(*enemyKilledListener);
  waveKillListener_ = enemyKilledListener;
  spawnSource_ = enemySpawnSource;
  visualDatabase_ = visualDatabase;
  visualConfiguration_ = visualDatabase ? visualDatabase->GetEnemyVisualConfiguration(EnemyAssetType()) : nullptr;
  weakSpotPosition_ = singleWeakSpotPosition;
  willSpawnEnemyAfterDeath_ = 0;
  // A state of the last life may have put others in their place, so both go back to the enemy's
  // own before the looks are set up.
  interactableAnimations_ = ownInteractableAnimations_;
  attachmentSettings_ = ownAttachmentSettings_;
  setUpLooks();

  damageControl_->Initialize(*damageConfig_);
  NoteArmor(*damageConfig_);
  for (const auto& parts : enemyBodyPartsByIndex_) {
    for (const EnemyBodyPart* part : parts) {
      WeakSpot* weakSpot = part->WeakSpot();
      if (!weakSpot) continue;
      const KTV::WeakSpotPosition position = weakSpot->WeakSpotPosition();
      // A weak spot marked Default is set up in any case, another one just when it sits at the
      // position chosen for this life. The rest are left alone.
      if (position == KTV::WeakSpotPosition::Default || position == weakSpotPosition_) weakSpot->Initialize();
    }
  }
  UpdateVisualAttachments();
  // Must precede the transition: the first state and its commands may ask IsAlive or call
  // SuddenDeath, and the first would say no and the second do nothing while the enemy is inactive.
  condition_ = EnemyCondition::Active;
  // Stands last because the commands it starts can already send the enemy back to the pool. Code
  // after it could not rely on this life.
  TransitionToState(*config.State());
}

void EnemyController::OnDespawn() {
  for (const auto& parts : enemyBodyPartsByIndex_) {
    for (EnemyBodyPart* part : parts) part->OnDespawn();
  }
  // When a command or state causes the despawn, this runs nested and at once, and the outer call
  // finds out through isStillInPlay.
  work([this] { DisposeEverything(); });
}

void EnemyController::DisposeEverything() {
  if (EnemyRandomRegister()) EnemyRandomRegister()->Deregister(*this);
  if (enemyChainHitGroupSound_) enemyChainHitGroupSound_->OnEnemyDespawn(*this);
  baseColor_ = {};
  // Commands are disposed before the state is left, and both still find the enemy's looks, weapons
  // and target in place.
  commandSequenceExec_->Dispose(this);
  globalCommandSequenceExec_->Dispose(this);
  // Null as the next state tells the old one that nothing follows. Clearing the pointer afterwards
  // is what stops the event handlers and the rest of a running step.
  if (currentState_) currentState_->OnExit(*this, nullptr);
  currentState_ = nullptr;
  bite_.End();
  started_.clear();
  DespawnWeapon(EnemyWeaponType::Primary);
  DespawnWeapon(EnemyWeaponType::Secondary);
  // Has to come before the count of coming enemies is reset, since the listeners are told that
  // count. After a SuddenDeath the list is already empty and no one hears twice.
  NorifyOnKilledListeners();
  waveKillListener_ = nullptr;
  master_ = nullptr;
  willSpawnEnemyAfterDeath_ = 0;
  // The configuration needs the held order to release it, so both are cleared afterwards.
  if (visualConfiguration_) visualConfiguration_->ReleasePath(pathSortingOrder_);
  visualConfiguration_ = nullptr;
  visualDatabase_ = nullptr;
  pathSortingOrder_ = -1;
  hasUsableColliders_ = false;
  enemyAsset_->Release();
  lastHitBodyPart_ = InteractableType::None;
  condition_ = EnemyCondition::Inactive;
  damageVFXReactions_->Dispose();
  currentFriendlyTarget_ = nullptr;
  // The commands on exit may have saved values anew.
  if (EnemyRandomRegister()) EnemyRandomRegister()->Deregister(*this);
  // One that was taken away alive must not keep the level waiting.
  spawnedEnemiesInfo_->DeregisterAttackingEnemy(*enemyAsset_);
  spawnedEnemiesInfo_->DeregisterEnemy(*enemyAsset_);
}

// The mind

// Animations start within the calls that set them. Its states hear of that when the work is done that brought them.
template <class Action>
void EnemyController::work(Action action) {
  // A nested call runs its action straight away and leaves the waiting animation starts to the
  // outermost one.
  if (isAtWork_) return action();
  // The destructor lowers the flag even if the action throws. Otherwise later calls would count as
  // nested and the waiting starts would never be passed on.
  struct Work {
    explicit Work(bool& flag) : flag_(flag) { flag_ = true; }
    ~Work() { flag_ = false; }
    bool& flag_;
  } atWork(isAtWork_);
  action();
  // The flag is still up here, so an animation started by the state in reply joins the end of the
  // queue and is handled in this same loop.
  while (!started_.empty()) {
    // Copied and removed before the call, because the state may add to the queue or, by a despawn,
    // clear it.
    const base::Ref<engine::TrackEntry> entry = started_.front();
    started_.erase(started_.begin());
    if (entry && currentState_) currentState_->OnAnimationStart(*this, *entry);
  }
}

// Any of its commands may send it back to the pool, from where it may even have come back.
bool EnemyController::isStillInPlay(uint32_t life) const { return currentState_ && object().life() == life; }

void EnemyController::onFrame() {
  if (!currentState_) return;
  // A command can hold the target by forbidding updates, but a target that is gone is replaced all
  // the same.
  if (canUpdateFriendly_ || !currentFriendlyTarget_) lockOnFriendly();
  // Read before the step, since afterwards it could already be the number of a new life.
  const uint32_t life = object().life();
  step(TimeController::DeltaTime());
  if (!isStillInPlay(life)) return;
  // Hidden colliders are updated first, as the line below reads which colliders are enabled.
  for (EnemyBodyPart* part : bodyParts_) part->UpdateHiddenColliders();
  UpdateHasUsableColliders();
  // Forgotten only after the step, so that the commands and the state could still see which part
  // was hit.
  lastHitBodyPart_ = InteractableType::None;
  allowHitAnimation_ = true;
}

void EnemyController::lockOnFriendly() {
  IFriendly* closest = spawnedFriendliesInfo_->GetClosestFriendly(AttackPositionX(), true);
  if (currentFriendlyTarget_.get() != closest) currentFriendlyTarget_ = closest;
}

void EnemyController::step(float deltaTime) {
  work([&] {
    const uint32_t life = object().life();
    commandSequenceExec_->OnUpdate(this, deltaTime);
    // The state's own commands go first, then the global ones, then the state. Each later stage is
    // skipped if an earlier one ended this life.
    if (isStillInPlay(life)) globalCommandSequenceExec_->OnUpdate(this, deltaTime);
    if (isStillInPlay(life)) currentState_->UpdateState(*this, deltaTime);
  });
}

void EnemyController::TransitionToState(EnemyState& toState) {
  work([&] {
    const uint32_t life = object().life();
    // Content may map a shared state to another one for this enemy. Without a mapping the
    // requested state is entered.
    EnemyState* replacement = externalStates_ ? externalStates_->GetTarget(&toState) : nullptr;
    EnemyState& newState = replacement ? *replacement : toState;
    EnemyState* oldState = currentState_;
    // Commands of the old state stop before it is left, so none of them runs on into the new one.
    commandSequenceExec_->Dispose(this);
    if (oldState) {
      oldState->OnExit(*this, &newState);
      // Tested just where there was an old state: on the first transition of a life currentState_
      // is still null, and the test would always fail.
      if (!isStillInPlay(life)) return;
    }
    currentState_ = &newState;
    const EnemyStateData* data = externalStateSpecificData_ ? externalStateSpecificData_->GetData(&newState) : nullptr;
    // A state that brings nothing of its own keeps what the enemy has now, which may come from an
    // earlier state.
    if (data && data->InteractableAnimations()) interactableAnimations_ = data->InteractableAnimations();
    if (data && data->Attachments()) {
      attachmentSettings_ = data->Attachments();
      UpdateVisualAttachments();
    }
    newState.OnEnter(*this, oldState);
    // OnEnter may itself have changed the state. That inner transition has already started its own
    // commands, and going on would replace them with those of a state already left.
    if (!isStillInPlay(life) || currentState_ != &newState) return;
    commandSequenceExec_->Initialize(newState);
    // Starts the first commands within this call, without waiting a frame.
    commandSequenceExec_->OnUpdate(this, 0);
  });
}

EnemyCommand* EnemyController::GetExternalEnemyCommand(const EnemyCommand& source) const {
  return externalCommands_ ? externalCommands_->GetTarget(&source) : nullptr;
}

void EnemyController::OnAnimationStart(engine::TrackEntry& trackEntry) {
  if (!currentState_) return;
  // An animation set by a command or state reports its start while that code is still running. It
  // waits in the queue, so the state does not hear of it halfway through its own work.
  if (isAtWork_) {
    started_.emplace_back(&trackEntry);
  } else {
    work([&] { currentState_->OnAnimationStart(*this, trackEntry); });
  }
}

void EnemyController::OnAnimationEvent(engine::TrackEntry& trackEntry, const std::string& event) {
  if (!currentState_) return;
  work([&] {
    commandSequenceExec_->OnAnimationEvent(this, trackEntry, event);
    globalCommandSequenceExec_->OnAnimationEvent(this, trackEntry, event);
    // Tested again, as the commands above may have ended the life and cleared the state.
    if (currentState_) currentState_->OnAnimationEvent(*this, trackEntry, event);
  });
}

void EnemyController::OnAnimationComplete(engine::TrackEntry& trackEntry) {
  if (!currentState_) return;
  work([&] {
    globalCommandSequenceExec_->OnAnimationComplete(this, trackEntry);
    // The answer of the state's own executor is passed on to the state. The global executor goes
    // first and its answer is not used.
    const bool unblockedState = commandSequenceExec_->OnAnimationComplete(this, trackEntry);
    if (currentState_) currentState_->OnAnimationComplete(*this, trackEntry, unblockedState);
  });
}

void EnemyController::OnAnimationEnd(engine::TrackEntry& trackEntry) {
  if (!currentState_) return;
  work([&] {
    globalCommandSequenceExec_->OnAnimationEnd(this, trackEntry);
    const bool unblockedState = commandSequenceExec_->OnAnimationEnd(this, trackEntry);
    if (currentState_) currentState_->OnAnimationEnd(*this, trackEntry, unblockedState);
  });
}

void EnemyController::OnBodyPartTriggerEnter2D(engine::Collider& colliderOnEnemy, engine::Collider& collision) {
  // Null in place of a weapon tells the state that the enemy's own body was touched. The weapon
  // versions below go to the same state methods with the weapon filled in.
  if (currentState_) work([&] { currentState_->OnStateTriggerEnter2D(*this, colliderOnEnemy, collision, nullptr); });
}
void EnemyController::OnBodyPartTriggerStay2D(engine::Collider& colliderOnEnemy, engine::Collider& collision) {
  if (currentState_) work([&] { currentState_->OnStateTriggerStay2D(*this, colliderOnEnemy, collision, nullptr); });
}
void EnemyController::OnBodyPartTriggerExit2D(engine::Collider& colliderOnEnemy, engine::Collider& collision) {
  if (currentState_) work([&] { currentState_->OnStateTriggerExit2D(*this, colliderOnEnemy, collision, nullptr); });
}
void EnemyController::OnWeaponTriggerEnter2D(engine::Collider& weaponCollider, engine::Collider& collision,
                                             EnemyWeaponController& weapon) {
  if (currentState_) work([&] { currentState_->OnStateTriggerEnter2D(*this, weaponCollider, collision, &weapon); });
}
void EnemyController::OnWeaponTriggerStay2D(engine::Collider& weaponCollider, engine::Collider& collision,
                                            EnemyWeaponController& weapon) {
  if (currentState_) work([&] { currentState_->OnStateTriggerStay2D(*this, weaponCollider, collision, &weapon); });
}
void EnemyController::OnWeaponTriggerExit2D(engine::Collider& weaponCollider, engine::Collider& collision,
                                            EnemyWeaponController& weapon) {
  if (currentState_) work([&] { currentState_->OnStateTriggerExit2D(*this, weaponCollider, collision, &weapon); });
}

// Life and death

bool EnemyController::IsAlive() const {
  // The condition is tested first because damageConfig_ is null until the first Initialize, and an
  // inactive enemy must not get as far as using it.
  return condition_ == EnemyCondition::Active && damageControl_->IsAlive(*damageConfig_);
}

void EnemyController::SuddenDeath() {
  if (condition_ == EnemyCondition::Inactive) return;
  // Set before the listeners are told, so a listener that calls back into SuddenDeath returns at
  // once. The state stays in place, so the enemy is still stepped until it is despawned.
  condition_ = EnemyCondition::Inactive;
  NorifyOnKilledListeners();
  UpdateHealthBar();
}

void EnemyController::AddEnemyKilledListener(IEnemyKillListener& listener) {
  enemyKilledListeners_.push_back({&listener, engine::Owner(dynamic_cast<const base::Referable*>(&listener))});
}

void EnemyController::NorifyOnKilledListeners() {
  // Taking the list out first means each entry is told once, and a listener that adds another one
  // during the loop does not disturb it.
  const std::vector<Listener> listeners = std::exchange(enemyKilledListeners_, {});
  for (const Listener& each : listeners) {
    if (!each.life.alive() || !each.listener) continue;
    // Told before the kill, so a listener that counts living enemies can add 3 before it takes
    // away 1 and does not reach zero too early.
    if (willSpawnEnemyAfterDeath_ > 0) each.listener->OnAdditionalEnemiesSpawned(willSpawnEnemyAfterDeath_);
    each.listener->OnEnemyKilled(*enemyAsset_, spawnSource_);
  }
}

void EnemyController::OnEnemyKilled(KTV::EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) { SuddenDeath(); }

KTV::EnemyAssetType EnemyController::EnemyAssetType() const { return enemyAsset_->EnemyAssetType(); }
int EnemyController::OnHitPlayerTrackId() const { return enemyAsset_->OnHitPlayerTrackId(); }
int EnemyController::ActiveSpawnedMinions() const {
  return spawnedEnemiesInfo_->GetRegisteredMinionsCount(*enemyAsset_);
}

// Its outline

// Content has switched off what the ray should meet.
std::string EnemyController::hiddenBodyMessage() const {
  KTV::Inventory* inventory = PlayerStats::Instance()->Inventory();
  const auto idOf = [](auto* item) { return item ? item->getId() : std::string(); };
  return "Enemy core body collider disabled 2. Enemy [" + engine::Enum<KTV::EnemyAssetType>::nameOf(EnemyAssetType()) +
         "]. Current State [" + (currentState_ ? currentState_->name() : "") + "] Player Weapon [" +
         idOf(inventory->CurrentWeapon()) + "], Gear [" + idOf(inventory->CurrentGear()) + "]";
}

// A ray from somewhere near it finds a point on its outline.
std::optional<engine::RayHit> EnemyController::GetRaycastHitOnRandomBodyPart() const {
  const EnemyBodyPart* part = GetRandomEnemyBodyPart();
  const engine::Collider* wanted = part ? part->GetRandomEnabledCollider() : nullptr;
  if (!wanted) return {};
  const Vec2 centre = wanted->bounds().centre();
  // The start lies up to 4 units from the centre of the collider and the ray is 4.4 long, so it
  // passes the centre even from the farthest start.
  const Vec2 from = centre + RandomUtils::GetRandomPointInsideCircle(RANDOM_RAYCAST_POINT_OFFSET);
  const std::span<engine::RayHit> buffer = Utils::GetRaycastTempBuffer(TempBufferSize::Large);
  const int count =
      engine::Physics::castRay(from, centre - from, RANDOM_RAYCAST_POINT_OFFSET * 1.1f, bodyPartLayers_, buffer);
  const std::span<engine::RayHit> hits = buffer.first(static_cast<size_t>(count));
  // Other enemies may stand in the way. The first hit that belongs to this enemy is preferred, and
  // if there is none the first hit of all is taken.
  auto own = std::find_if(hits.begin(), hits.end(), [this](const engine::RayHit& hit) {
    const IByPlayerShootable* target = interactablesInfo_->GetPlayerShootable(*hit.collider);
    return target && &target->OwnerObject() == &object();
  });
  // The hits are a view into a shared buffer, so the chosen one is copied before the buffer is
  // released. The release also comes before the throw, so the buffer goes back in either case.
  std::optional<engine::RayHit> result;
  if (!hits.empty()) result = own == hits.end() ? hits.front() : *own;
  Utils::ReleaseRaycastTempBuffer(buffer);
  if (!result) throw std::logic_error(hiddenBodyMessage());
  // When another collider was met, the point moves 10 to 90 percent of the way to that collider's
  // centre. From x = 2 with the centre at x = 6, a draw of 0.5 gives x = 4.
  if (result->collider != wanted) {
    const Vec2 to = result->collider->bounds().centre();
    result->point = result->point + (to - result->point) * base::sharedRandom().range(0.1f, 0.9f);
  }
  return result;
}

}  // namespace KTV
