#include "game/player/GeneralPlayerControllerBase.h"

#include "GCore/core/GCore.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/scenes/LongWait.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/FriendlyBodyPartBase.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/companions/Drone.h"
#include "game/player/companions/HumanoidAutoAimCompanion.h"
#include "game/player/companions/TurretCompanion.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<GeneralPlayerControllerBase>& type) {
  using T = GeneralPlayerControllerBase;
  type.base<PlayerControllerBase>();
  type.part(&T::hurt_);
  type.field("poisonedAnimation", &T::poisonedAnimation_);
  type.field("headIdleAnimation", &T::headIdleAnimation_);
  type.field("deathForwardAnimation", &T::deathForwardAnimation_).required();
  type.field("deathBackwardAnimation", &T::deathBackwardAnimation_).required();
  type.field("tutorialDeathAnimation", &T::tutorialDeathAnimation_);
  type.field("deadHeadAnimation", &T::deadHeadAnimation_);
  type.field("blowHeadSlotsToHideNames", &T::blowHeadSlotsToHideNames_);
  type.field("neckSlotName", &T::neckSlotName_);
  type.field("blowHeadNeckAttachmentName", &T::blowHeadNeckAttachmentName_);
  type.field("vestSlotName", &T::vestSlotName_);
  type.field("onTurnRightEventKey", &T::onTurnRightEventKey_);
  type.field("onTurnEventKey", &T::onTurnEventKey_);
  type.field("onHitGroundKey", &T::onHitGroundKey_);
  type.field("walkAnimationTimeScale", &T::walkAnimationTimeScale_);
  type.field("neckBloodSquirtParticleSystemPrefab", &T::neckBloodSquirtParticleSystemPrefab_);
  type.field("speedBoosterParticleSystemPrefab", &T::speedBoosterParticleSystemPrefab_);
  type.field("blowHeadParticleSystemPrefab", &T::blowHeadParticleSystemPrefab_);
  type.field("neckBloodSquirtParent", &T::neckBloodSquirtParent_);
  type.field("ambientSoundPlaylist", &T::ambientSoundPlaylist_);
  type.field("aliveIdleSound", &T::aliveIdleSound_);
  type.field("deathSound", &T::deathSound_);
  type.field("hitGroundSound", &T::hitGroundSound_);
  type.field("vestBrokenSound", &T::vestBrokenSound_);
  type.field("walkAwayWonSound", &T::walkAwayWonSound_);
  type.field("controlsTutorialControllerInfo", &T::controlsTutorialControllerInfo_).required();
}

constexpr float STICK_AT_REST = 0.01f;

void GeneralPlayerControllerBase::onCreate() {
  PlayerControllerBase::onCreate();
  hurt_.Initialize(*audioController_);
}

// --- into the level ---

void GeneralPlayerControllerBase::Initialize() {
  PlayerControllerBase::Initialize();
  if (!headIdleAnimation_.empty()) skeletonAnimation_->tracks().set(headTrackId_, headIdleAnimation_, true);
  restoreHead();
  showVest(PlayerStats::Instance()->CurrentVest > 0);
  PlayAliveIdleSound();
  spawnSpeedBoosterParticles();
  stop(wayIn_);  // an earlier one
  wayIn_ = start(introWalk());
}

void GeneralPlayerControllerBase::spawnSpeedBoosterParticles() {
  if (!boosterController_->IsBoosterActive(BoosterController::SPEED)) {
    if (speedBoosterParticles_) speedBoosterParticles_->StopAndDespawn(true);
  } else if (!speedBoosterParticles_ && speedBoosterParticleSystemPrefab_) {
    speedBoosterParticles_ = &PoolManager::Spawn(*speedBoosterParticleSystemPrefab_, object().worldPosition());
    speedBoosterParticles_->FollowTransform(object());
  }
}

engine::Routine GeneralPlayerControllerBase::introWalk() {
  IsAlienBitten = false;
  SetPosition(InitialWalkStartPosition().xy());
  cameraStatistics_->InitializeCamera(*GetCameraProfile(), LevelStartPosition());
  TrySpawnBoosterPrefabs();
  co_await engine::nextFrame();

  StartRunAnimation();
  LongWait wait;
  wait.For("the hero to reach his place");
  while (Position().x < LevelStartPosition().x) co_await engine::nextFrame();
  wait.Over();

  StartIdleAnimation();
  const double end = TimeController::GameTime() + skeletonAnimation_->rig().mix();
  while (TimeController::GameTime() < end) {
    SetPosition(LevelStartPosition().xy());
    co_await engine::nextFrame();
  }
  cameraStatistics_->SetFollowTransform(&object());
  uiInstancePermanent_->Manager()->OpenScreen(uiInstancePermanent_->Screens().Get<UIGameplayScreen>(), {}, true);
  gameController_->TriggerOnGameStarted();

  TutorialController* controls = controlsTutorialControllerInfo_->TutorialController();
  const Level* level = LevelController::Instance()->CurrentLevel();
  const TutorialControllerInfo* info = level ? level->TutorialControllerInfo() : nullptr;
  const bool knowsControls = IsDone(TutorialPart::ControlsEnd) || (controls && controls->IsTutorialRunning());
  TutorialController* tutorial = knowsControls ? (info ? info->TutorialController() : nullptr) : controls;
  if (tutorial) {
    tutorial->StartTutorial();
    co_await engine::waitWhile([running = base::Ref(tutorial)] { return running && running->IsTutorialRunning(); });
  }
  audioController_->ActivateNonInteruptedWorldAmbientSound(ambientSoundPlaylist_);
}

void GeneralPlayerControllerBase::TrySpawnBoosterPrefabs() {
  const Inventory& inventory = *PlayerStats::Instance()->Inventory();
  const auto bring = [this](const char* booster, const auto* companion, engine::Vec3 position) {
    if (!companion || !boosterController_->IsBoosterActive(booster)) return;
    PoolManager::Spawn(*companion, position, {}, [](BulletBase& bullet) { bullet.Initialize(0); });
  };
  const engine::Vec3 here = object().worldPosition();
  const Level* level = LevelController::Instance()->CurrentLevel();
  if (!level || level->LevelType() != LevelType::Defense) {
    bring(BoosterController::DRONE, inventory.DronePrefab(), here);
    bring(BoosterController::TURRET, inventory.TurretPrefab(), here);
  }
  bring(BoosterController::ROBOT, inventory.RobotPrefab(), here - engine::Vec3(ROBOT_SPAWN_POSITION_OFFSET_X, 0));
}

// --- walking ---

void GeneralPlayerControllerBase::Move() {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  const Vec2 direction = input.MoveDirection();
  if (!CanMoveInDirection(direction)) return StartIdleAnimation();
  const bool toRight = direction.x > 0;
  if (!input.HasAimInput() && spawnedEnemiesInfo_->AreAllEnemiesDead()) SetFacingDirection(toRight);
  if (IsFacingInDirection(toRight ? CharacterFaceDirection::Right : CharacterFaceDirection::Left)) {
    StartWalkForwardAnimation();
  } else {
    StartWalkBackwardAnimation();
  }
  ApplyMoveSpeedModifications();
}

void GeneralPlayerControllerBase::ApplyMoveSpeedModifications() {
  engine::TrackEntry* walk = skeletonAnimation_->tracks().current(motionTrackId_);
  if (!walk) return;
  const bool isFast = boosterController_->IsBoosterActive(BoosterController::SPEED);
  walk->setTimeScale(walkAnimationTimeScale_ * (isFast ? boosterController_->SpeedBoosterMultiplierValue() : 1));
}

bool GeneralPlayerControllerBase::CanMoveInDirection(Vec2 moveDirection) const {
  if (IsMovementBlocked() || std::abs(moveDirection.x) < STICK_AT_REST) return false;
  const float x = Position().x;
  return moveDirection.x < 0 ? playerMovementBoundsInfo_->GetDistanceToOuterLeftBlockingPositionX(x) > 0
                             : playerMovementBoundsInfo_->GetDistanceToOuterRightBlockingPositionX(x) > 0;
}

// --- what is done to it ---

void GeneralPlayerControllerBase::OnHitBeforeDamage(InteractableType interactableType, int animationLayer,
                                                    Vec2 hitPosition, DamageType damageType, Vec2 hitDirection) {
  hurt_.OnHit(*skeletonAnimation_, IsAlive(), interactableType, animationLayer, hitPosition, damageType, hitDirection);
}

void GeneralPlayerControllerBase::OnHeavyBlow(int animationLayer, bool isFromFront) {
  hurt_.OnHeavyBlow(*skeletonAnimation_, animationLayer, isFromFront);
}

void GeneralPlayerControllerBase::OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType,
                                                Vec2 bitePosition, bool isBlockingMovement) {
  hurt_.OnBiteStarted(*skeletonAnimation_, IsAlive(), enemyAsset, interactableType, bitePosition);
  if (enemyAsset.EnemyAssetType() == EnemyAssetType::Alien01) IsAlienBitten = true;
  PlayerControllerBase::OnBiteStarted(enemyAsset, interactableType, bitePosition, isBlockingMovement);
}

void GeneralPlayerControllerBase::OnBiteUpdateBeforeDamage(EnemyAsset& enemyAsset, Vec2 bitePosition) {
  hurt_.OnBiteUpdate(enemyAsset, bitePosition);
}

void GeneralPlayerControllerBase::OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) {
  hurt_.OnBiteEnded(*skeletonAnimation_, enemyAsset);
  if (enemyAsset.EnemyAssetType() == EnemyAssetType::Alien01) IsAlienBitten = false;
  PlayerControllerBase::OnBiteEnded(enemyAsset, isBlockingMovement);
}

void GeneralPlayerControllerBase::OnPoisonStarted(InteractableType interactableType, int animationLayer,
                                                  bool isBlockingMovement) {
  PlayerControllerBase::OnPoisonStarted(interactableType, animationLayer, isBlockingMovement);
  if (!IsAlive()) return;
  if (!poisonedAnimation_.empty()) skeletonAnimation_->tracks().set(animationLayer, poisonedAnimation_, true);
  hurt_.CryOut(*skeletonAnimation_);
}

void GeneralPlayerControllerBase::OnPoisonUpdateBeforeDamage() { hurt_.OnPoisonUpdate(); }

void GeneralPlayerControllerBase::OnPoisonEnded(int animationLayer, bool isBlockingMovement) {
  PlayerControllerBase::OnPoisonEnded(animationLayer, isBlockingMovement);
  skeletonAnimation_->tracks().setEmpty(animationLayer);
}

// Armour takes it first, then the vest, then the body.
void GeneralPlayerControllerBase::ReduceHealth(float damage) {
  PlayerStats& stats = *PlayerStats::Instance();
  stats.CurrentAdditionalArmor -= damage;
  if (stats.CurrentAdditionalArmor <= 0) {
    const bool hadVest = stats.HasVest();
    stats.CurrentVest += std::exchange(stats.CurrentAdditionalArmor, 0.0f);
    if (stats.CurrentVest <= 0) {
      if (hadVest && !vestSlotName_.empty()) {
        showVest(false);
        audioController_->PlayPlayerSound(vestBrokenSound_);
      }
      stats.CurrentHealth += std::exchange(stats.CurrentVest, 0.0f);
    }
  }
  stats.TriggerOnPlayerHealthChanged();
}

void GeneralPlayerControllerBase::showVest(bool worn) {
  if (vestSlotName_.empty()) return;
  if (worn) {
    skeletonAnimation_->resetPicture(vestSlotName_);
  } else {
    skeletonAnimation_->setPicture(vestSlotName_, "");
  }
}

// --- death ---

void GeneralPlayerControllerBase::Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) {
  fadeOutAllBut(motionTrackId_);
  const bool isTutorial = enemyAsset.EnemyAssetType() == EnemyAssetType::DEPRECATED_BossSpider01TutorialEncounter;
  const bool isInFront = IsInFront(enemyPosition);
  if (!isTutorial && neckBloodSquirtParent_) {
    neckBloodSquirtParent_->setAngle(isInFront ? NECK_BACKWARD_BLOOD_SQUIRT_LOCAL_ROTATION
                                               : NECK_FORWARD_BLOOD_SQUIRT_LOCAL_ROTATION);
  }
  const std::string& fall = isInFront ? deathBackwardAnimation_ : deathForwardAnimation_;
  skeletonAnimation_->tracks().set(motionTrackId_, isTutorial ? tutorialDeathAnimation_ : fall, false);
  StopAliveIdleSound();
  audioController_->PlayPlayerSound(deathSound_);
  if (interactableType == InteractableType::PlayerHead && !isTutorial) BlowHead();
  LevelController::Instance()->FailCurrentLevel(&enemyAsset);
}

void GeneralPlayerControllerBase::BlowHead() {
  if (neckSlotName_.empty()) return;  // it has none that could come off
  if (playerHead_) playerHead_->Collider()->setEnabled(false);
  skeletonAnimation_->tracks().set(headTrackId_, deadHeadAnimation_, false);
  for (const std::string& slot : blowHeadSlotsToHideNames_) skeletonAnimation_->setPicture(slot, "");
  skeletonAnimation_->setPicture(neckSlotName_, blowHeadNeckAttachmentName_);
  PoolManager::Spawn(*blowHeadParticleSystemPrefab_, playerHeadCentre_->worldPosition());
  // Mirrored with the neck on which it hangs.
  neckBloodSquirt_ = &PoolManager::Spawn(*neckBloodSquirtParticleSystemPrefab_, neckBloodSquirtParent_);
}

void GeneralPlayerControllerBase::restoreHead() {
  if (neckSlotName_.empty()) return;
  if (playerHead_) playerHead_->Collider()->setEnabled(true);
  skeletonAnimation_->refresh();  // the animation that took the head off holds its slots no more
  for (const std::string& slot : blowHeadSlotsToHideNames_) skeletonAnimation_->resetPicture(slot);
  skeletonAnimation_->resetPicture(neckSlotName_);
  if (neckBloodSquirt_) neckBloodSquirt_->StopAndDespawn(true);
}

// --- victory ---

void GeneralPlayerControllerBase::OnGameOverWon(bool isTutorial) { GameOverWonWalk(isTutorial); }

void GeneralPlayerControllerBase::GameOverWonWalk(bool isTutorial) {
  uiInstancePermanent_->Manager()->CloseScreen(uiInstancePermanent_->Screens().Get<UIGameplayScreen>(), true);
  if (!isTutorial) sceneTransitionController_->OnGameOverWon();
  cameraStatistics_->RemoveFollowTransform(Position());
  const Level* level = LevelController::Instance()->CurrentLevel();
  if (isTutorial || !level || level->LevelType() != LevelType::Boss) {
    audioController_->PlayPlayerSound(walkAwayWonSound_);
  }
  PlayerStats::Instance()->Inventory()->Reset();
  fadeOutAllBut(motionTrackId_);
  StartWinAnimation();
}

// --- what is heard of it ---

void GeneralPlayerControllerBase::OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) {
  if (event == onTurnRightEventKey_) SetFacingDirection(true);
  if (event == onTurnEventKey_) SetFacingDirection(!IsFacingInDirection(CharacterFaceDirection::Right));
  if (event == onHitGroundKey_) audioController_->PlayPlayerSound(hitGroundSound_);
}

void GeneralPlayerControllerBase::PlayAliveIdleSound() {
  if (std::exchange(hasAliveIdleSound_, true)) return;
  audioController_->PlayPlayerSoundIfNotPlaying(aliveIdleSound_);
}

void GeneralPlayerControllerBase::StopAliveIdleSound() {
  if (std::exchange(hasAliveIdleSound_, false)) audioController_->StopSoundGroup(aliveIdleSound_, &object(), false);
}

void GeneralPlayerControllerBase::onDisable() {
  hurt_.OnLeave(*skeletonAnimation_);
  StopAliveIdleSound();
  if (speedBoosterParticles_) speedBoosterParticles_->StopAndDespawn(true);
  PlayerControllerBase::onDisable();
}

void GeneralPlayerControllerBase::onQuit() { StopAliveIdleSound(); }

}  // namespace KTV
