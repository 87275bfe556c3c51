#include "game/player/PlayerControllerBase.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraProfile.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/effects/ActorLightsController.h"
#include "game/framework/effects/Dissolver.h"
#include "game/framework/effects/SkeletonColorTweener.h"
#include "game/framework/effects/SpriteFlasher.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/FriendlyBodyPartBase.h"
#include "game/levels/Level.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/SpawnedFriendliesInfo.h"
#include "game/player/TrooperClothes.h"
#include "ui/framework/UIInstancePermanent.h"

namespace KTV {

void describe(engine::Type<PlayerControllerBase>& type) {
  using T = PlayerControllerBase;
  type.field("dissolver", &T::dissolver_).fromChildren();
  type.field("actorLightsController", &T::actorLightsController_).fromChildren();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("rootMotion", &T::rootMotion_).fromOwnObject().required();
  type.field("colliders", &T::colliders_);
  type.field("playerSkin", &T::playerSkin_);
  type.field("playerHead", &T::playerHead_);
  type.field("biteAdjustmentTransform", &T::biteAdjustmentTransform_).required();
  type.field("playerHeadCentre", &T::playerHeadCentre_).required();
  type.field("spiderAttachPoint", &T::spiderAttachPoint_).required();
  type.field("alienAttachPoint", &T::alienAttachPoint_).required();
  type.field("followMessageTransform", &T::followMessageTransform_);
  type.field("flipPivot", &T::flipPivot_);
  type.field("exhaustTransform", &T::exhaustTransform_);
  type.field("exhaustTransform2", &T::exhaustTransform2_);
  type.field("flamethrowerValveTransform", &T::flamethrowerValveTransform_);
  type.field("minigunCartridgeBeltTransform", &T::minigunCartridgeBeltTransform_);
  type.field("firePointTransform", &T::firePointTransform_);
  type.field("slotColorTweener", &T::slotColorTweener_).onlyAsset();
  type.field("cameraProfile", &T::cameraProfile_).required();
  type.field("defenseCameraProfile", &T::defenseCameraProfile_);
  type.field("motionTrackId", &T::motionTrackId_);
  type.field("headTrackId", &T::headTrackId_);
  type.field("weaponTrackId", &T::weaponTrackId_);
  type.field("gearTrackId", &T::gearTrackId_);
}

void PlayerControllerBase::onCreate() {
  object().keepAcrossLoads();
  if (colliders_.empty()) colliders_ = object().allInChildren<engine::Collider>();
}

void PlayerControllerBase::onEnable() {
  // The animations that set the character up are not its own doing.
  TimeController::ExecuteDelayedAction(this, base::method<&PlayerControllerBase::hearSkeleton>(this));
  EventsController::OnGameOverWon.add(base::method<&PlayerControllerBase::OnGameOverWon>(this));
  movedSkeleton().posed.add(base::method<&PlayerControllerBase::onSkeletonPosed>(this));
  spawnedFriendliesInfo_->RegisterPlayer(*this);
}

void PlayerControllerBase::hearSkeleton() {
  engine::Tracks& tracks = movedSkeleton().tracks();
  tracks.start.add(base::method<&PlayerControllerBase::OnSkeletonAnimationStart>(this));
  tracks.event.add(base::method<&PlayerControllerBase::OnSkeletonAnimationCustomEvent>(this));
  tracks.end.add(base::method<&PlayerControllerBase::OnSkeletonAnimationEnd>(this));
}

void PlayerControllerBase::onDisable() {
  TimeController::CancelDelayedAction(this, base::method<&PlayerControllerBase::hearSkeleton>(this));
  engine::Tracks& tracks = movedSkeleton().tracks();
  tracks.start.remove(base::method<&PlayerControllerBase::OnSkeletonAnimationStart>(this));
  tracks.event.remove(base::method<&PlayerControllerBase::OnSkeletonAnimationCustomEvent>(this));
  tracks.end.remove(base::method<&PlayerControllerBase::OnSkeletonAnimationEnd>(this));
  EventsController::OnGameOverWon.remove(base::method<&PlayerControllerBase::OnGameOverWon>(this));
  movedSkeleton().posed.remove(base::method<&PlayerControllerBase::onSkeletonPosed>(this));
  spawnedFriendliesInfo_->DeregisterFriendly(*this);
}

void PlayerControllerBase::Initialize() {
  PlayerStats& stats = *PlayerStats::Instance();
  FlipIsLocked = false;
  stats.Initialize(this);
  object().setActive(true);
  SetFacingDirection(true);
  FlipIsLocked = CancelFlipAbility();
  using Skin = PlayerSkinType;
  const bool isVehicle = playerSkin_ == Skin::Mech || playerSkin_ == Skin::PickupTruck || playerSkin_ == Skin::Tank;
  if (isVehicle) WearTrooperClothes(*skeletonAnimation_);  // the chosen hero drives
  stats.ResetHealth();
  stats.ResetAimAngles();
  stats.Inventory()->Initialize();
  object().setScale(1);
}

// --- each frame ---

bool PlayerControllerBase::isDodging() const {
  const DodgeReaction* dodge = PlayerStats::Instance()->Inventory()->Dodge();
  return dodge && dodge->IsAttacking();
}

void PlayerControllerBase::onFrame() {
  PlayerStats& stats = *PlayerStats::Instance();
  stats.Inventory()->UpdateCurrentWeapons();
  scaleWithMonsterStrike();
  if (stats.IsAlive() && gameController_->GameState() == GameState::Gameplay && !isDodging()) Move();
}

void PlayerControllerBase::onLateFrame() { PlayerStats::Instance()->Inventory()->LateUpdateCurrentWeapons(); }

// While something multiplies all damage, it shows.
void PlayerControllerBase::scaleWithMonsterStrike() {
  const CardPropertyGlobalMultipliersInfo* multipliers = CardPropertyGlobalMultipliersInfo::Instance();
  const bool isStrong = multipliers && multipliers->HasGlobalMultiplier(CardPropertyType::Damage);
  const engine::Vec3 target = isStrong ? MONSTER_STRIKE_SCALE : engine::Vec3(1, 1, 1);
  const engine::Vec3 way = target - object().scale();
  const float left = way.length();
  if (left * left < 1e-10f) return;
  const float step = MONSTER_STRIKE_SCALE_SPEED_PER_SECOND * TimeController::DeltaTime();
  object().setScale(step >= left ? target : object().scale() + way * (step / left));
}

// The animation has moved the character.
void PlayerControllerBase::onSkeletonPosed() {
  if (IsAlive() && gameController_->GameState() == GameState::Gameplay) ApplyPlayerPositionLimits();
}

void PlayerControllerBase::ApplyPlayerPositionLimits() {
  const float x = Position().x;
  const float before = x - rootMotion_->delta().x;
  const float left = playerMovementBoundsInfo_->GetOuterLeftBlockingPositionX(before);
  const float right = playerMovementBoundsInfo_->GetOuterRightBlockingPositionX(before);
  SetPosition({x < left ? left : std::min(x, right), 0});
}

const std::string& PlayerControllerBase::playing(int track) const {
  static const std::string nothing;
  const engine::TrackEntry* entry = skeletonAnimation_->tracks().current(track);
  return entry ? entry->name() : nothing;
}

void PlayerControllerBase::fadeOutAllBut(int kept) {
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  for (int track = 0; track < tracks.count(); ++track) {
    if (track != kept) tracks.setEmpty(track);
  }
}

void PlayerControllerBase::SetCollidersEnabled(bool enabled) {
  if (enabled) {
    for (const auto& [collider, wasEnabled] : colliderStates_) collider->setEnabled(wasEnabled);
    return;
  }
  colliderStates_.clear();
  for (engine::Collider* collider : colliders_) {
    colliderStates_[collider] = collider->isEnabled();
    collider->setEnabled(false);
  }
}

// --- where it is ---

bool PlayerControllerBase::IsAlive() const { return PlayerStats::Instance()->IsAlive(); }
engine::Vec2 PlayerControllerBase::Position() const { return object().worldPosition().xy(); }
void PlayerControllerBase::SetPosition(Vec2 position) { object().setWorldPosition(position); }

bool PlayerControllerBase::IsFacingInDirection(CharacterFaceDirection direction) const {
  return PlayerStats::Instance()->IsFacingInDirection(direction);
}
void PlayerControllerBase::SetFacingDirection(bool isFacingRight) {
  PlayerStats::Instance()->SetFacingDirection(isFacingRight);
}
void PlayerControllerBase::SetFacingDirection(CharacterFaceDirection direction) {
  PlayerStats::Instance()->SetFacingDirection(direction);
}

engine::Vec3 PlayerControllerBase::LevelStartPosition() const {
  const float left = playerMovementBoundsInfo_->LeftOuterLimitPositionX();
  const Level* level = LevelController::Instance()->CurrentLevel();
  switch (level ? level->LevelType() : LevelType::Normal) {
    case LevelType::Challenge:
    case LevelType::Arena:
    case LevelType::Defense:
    case LevelType::TryWeapon:
    case LevelType::TryTrooper:
      return {(left + playerMovementBoundsInfo_->RightOuterLimitPositionX()) / 2, 0};
    default:
      return {left + LEVEL_START_DISTANCE_FROM_LEFT_LIMIT, 0};
  }
}

engine::Vec3 PlayerControllerBase::InitialWalkStartPosition() const {
  return LevelStartPosition() - engine::Vec3(TransitionTravelDistance(), 0);
}

CameraProfile* PlayerControllerBase::GetCameraProfile() const {
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isDefense = level && level->LevelType() == LevelType::Defense;
  return isDefense && defenseCameraProfile_ ? defenseCameraProfile_ : cameraProfile_;
}

// --- what it suffers ---

void PlayerControllerBase::OnDamageReceived(float damage, EnemyAsset& enemyAsset, InteractableType interactableType,
                                            Vec2 enemyPosition, DamageType damageType) {
  if (isDodging()) return;
  if (slotColorTweener_) slotColorTweener_->TweenSkeletonColor(*skeletonAnimation_, damageType, {});
  Level* level = LevelController::Instance()->CurrentLevel();
  const bool isWon = level && level->IsFightWon();
  // What flies outlives the fight.
  if (!IsAlive() || isWon || gameController_->GameState() != GameState::Gameplay) return;
  ReduceHealth(damage);
  SpriteFlasher* flasher = cameraStatistics_->HitSpriteFlasher();
  if (IsAlive()) {
    if (flasher) flasher->Flash();
    return;
  }
  Die(enemyAsset, interactableType, enemyPosition);
  if (flasher) flasher->ExtendedFlash();
}

bool PlayerControllerBase::IsInFront(Vec2 position) const {
  const float away = position.x - Position().x;
  return IsFacingInDirection(CharacterFaceDirection::Right) ? away > 0 : away < 0;
}

void PlayerControllerBase::OnHit(EnemyAsset& enemyAsset, InteractableType interactableType, int animationLayer,
                                 float damage, Vec2 hitPosition, Vec2 enemyPosition, DamageType damageType,
                                 Vec2 hitDirection) {
  if (isDodging()) return;
  OnHitBeforeDamage(interactableType, animationLayer, hitPosition, damageType, hitDirection);
  if (IsAlive() && damage >= HEAVY_BLOW * PlayerStats::DefaultHealth()) {
    OnHeavyBlow(animationLayer, IsInFront(enemyPosition));
  }
  OnDamageReceived(damage, enemyAsset, interactableType, enemyPosition, damageType);
}

void PlayerControllerBase::OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 bitePosition,
                                         bool isBlockingMovement) {
  if (isBlockingMovement) ++sourcesBlockingMovementCount_;
}
void PlayerControllerBase::OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) {
  if (isBlockingMovement) --sourcesBlockingMovementCount_;
}
void PlayerControllerBase::OnBiteUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage,
                                        Vec2 bitePosition, Vec2 enemyPosition) {
  if (isDodging()) return;
  OnBiteUpdateBeforeDamage(enemyAsset, bitePosition);
  OnDamageReceived(damage, enemyAsset, interactableType, enemyPosition, DamageType::Physical);
}
void PlayerControllerBase::OnPoisonStarted(InteractableType interactableType, int animationLayer,
                                           bool isBlockingMovement) {
  if (isBlockingMovement) ++sourcesBlockingMovementCount_;
}
void PlayerControllerBase::OnPoisonEnded(int animationLayer, bool isBlockingMovement) {
  if (isBlockingMovement) --sourcesBlockingMovementCount_;
}
void PlayerControllerBase::OnPoisonUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage,
                                          Vec2 enemyPosition, DamageType damageType) {
  if (isDodging()) return;
  OnPoisonUpdateBeforeDamage();
  OnDamageReceived(damage, enemyAsset, interactableType, enemyPosition, damageType);
}

}  // namespace KTV
