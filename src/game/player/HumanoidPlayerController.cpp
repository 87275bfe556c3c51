#include "game/player/HumanoidPlayerController.h"

#include "GCore/core/GCore.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/CameraStatistics.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/LongWait.h"
#include "game/framework/SceneTransitionController.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "game/levels/TutorialController.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<HumanoidPlayerController>& type) {
  using T = HumanoidPlayerController;
  type.base<PlayerControllerBase>();
  type.field("playerHeadCentre", &T::playerHeadCentre_).required();
  type.field("spawnedEnemiesInfo", &T::spawnedEnemiesInfo_).onlyAsset();
  type.field("controlsTutorialControllerInfo", &T::controlsTutorialControllerInfo_).required();
  type.field("ambientSoundPlaylist", &T::ambientSoundPlaylist_);
  type.field("hurtSound", &T::hurtSound_);
  type.field("deathSound", &T::deathSound_);
}
static engine::Registered<HumanoidPlayerController> registered;

constexpr float STICK_AT_REST = 0.01f;

void HumanoidPlayerController::Initialize() {
  PlayerControllerBase::Initialize();
  skeletonAnimation_->tracks().set(headTrackId_, "head_idle");
  stopAll();  // an earlier way into the level
  start(introWalk());
}

engine::Routine HumanoidPlayerController::introWalk() {
  IsAlienBitten = false;
  SetPosition(InitialWalkStartPosition().xy());
  cameraStatistics_->InitializeCamera(*GetCameraProfile(), LevelStartPosition());
  co_await engine::nextFrame();

  play("run");
  LongWait wait;
  wait.For("the hero to reach his place");
  while (Position().x < LevelStartPosition().x) co_await engine::nextFrame();
  wait.Over();

  play("idle");
  const double end = TimeController::GameTime() + skeletonAnimation_->rig().mix();
  while (TimeController::GameTime() < end) {
    SetPosition(LevelStartPosition().xy());
    co_await engine::nextFrame();
  }
  cameraStatistics_->SetFollowTransform(&object());
  uiInstancePermanent_->Manager()->OpenScreen(uiInstancePermanent_->Screens().GameplayScreen(), {}, true);
  gameController_->TriggerOnGameStarted();

  TutorialController* controls = controlsTutorialControllerInfo_->TutorialController();
  const Level* level = LevelController::Instance()->CurrentLevel();
  const TutorialControllerInfo* info = level ? level->TutorialControllerInfo() : nullptr;
  const bool knowsControls = kvlib::GCore::get().hasCompletedTutorial(0) || (controls && controls->IsTutorialRunning());
  TutorialController* tutorial = knowsControls ? (info ? info->TutorialController() : nullptr) : controls;
  if (tutorial) {
    tutorial->StartTutorial();
    co_await engine::waitWhile([running = base::Ref(tutorial)] { return running && running->IsTutorialRunning(); });
  }
  audioController_->ActivateNonInteruptedWorldAmbientSound(ambientSoundPlaylist_);
}

void HumanoidPlayerController::play(const char* animation) {
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  const engine::TrackEntry* current = tracks.current(motionTrackId_);
  if (!current || current->name() != animation) tracks.set(motionTrackId_, animation);
}

void HumanoidPlayerController::fadeOutAllButMotion() {
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  for (int track = 0; track < tracks.count(); ++track) {
    if (track != motionTrackId_) tracks.setEmpty(track);
  }
}

void HumanoidPlayerController::Move() {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  const float x = input.MoveDirection().x;
  if (!CanMoveInDirection(x)) return play("idle");
  if (!input.HasAimInput() && spawnedEnemiesInfo_->AreAllEnemiesDead()) SetFacingDirection(x > 0);
  const bool isForward = IsFacingInDirection(x > 0 ? CharacterFaceDirection::Right : CharacterFaceDirection::Left);
  play(isForward ? "walk" : "back_walk");
  if (engine::TrackEntry* walk = skeletonAnimation_->tracks().current(motionTrackId_)) {
    const bool isFast = boosterController_->IsBoosterActive(BoosterController::SPEED);
    walk->setTimeScale(isFast ? boosterController_->SpeedBoosterMultiplierValue() : 1);
  }
}

bool HumanoidPlayerController::CanMoveInDirection(float x) const {
  if (IsMovementBlocked() || std::abs(x) < STICK_AT_REST) return false;
  const float at = Position().x;
  return x < 0 ? playerMovementBoundsInfo_->GetDistanceToOuterLeftBlockingPositionX(at) > 0
               : playerMovementBoundsInfo_->GetDistanceToOuterRightBlockingPositionX(at) > 0;
}

void HumanoidPlayerController::OnHitBeforeDamage(InteractableType interactableType, int animationLayer,
                                                 Vec2 hitPosition, DamageType damageType, Vec2 hitDirection) {
  if (!IsAlive()) return;
  const bool isFromBehind = IsFacingInDirection(CharacterFaceDirection::Right) == (hitDirection.x > 0);
  skeletonAnimation_->tracks().set(animationLayer, isFromBehind ? "hit_back" : "hit_front");
  skeletonAnimation_->tracks().queueEmpty(animationLayer);
  audioController_->PlayPlayerSound(hurtSound_);
}

// Armour takes it first, then the vest, then the body.
void HumanoidPlayerController::ReduceHealth(float damage) {
  PlayerStats& stats = *PlayerStats::Instance();
  stats.CurrentAdditionalArmor -= damage;
  if (stats.CurrentAdditionalArmor <= 0) {
    stats.CurrentVest += std::exchange(stats.CurrentAdditionalArmor, 0.0f);
    if (stats.CurrentVest <= 0) stats.CurrentHealth += std::exchange(stats.CurrentVest, 0.0f);
  }
  stats.TriggerOnPlayerHealthChanged();
}

void HumanoidPlayerController::Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) {
  fadeOutAllButMotion();
  const bool isInFront = IsFacingInDirection(CharacterFaceDirection::Right) == (enemyPosition.x > Position().x);
  skeletonAnimation_->tracks().set(motionTrackId_, isInFront ? "death_back" : "death_forward");
  audioController_->PlayPlayerSound(deathSound_);
  LevelController::Instance()->FailCurrentLevel(&enemyAsset);
}

void HumanoidPlayerController::OnGameOverWon(bool isTutorial) {
  uiInstancePermanent_->Manager()->CloseScreen(uiInstancePermanent_->Screens().GameplayScreen(), true);
  if (!isTutorial) sceneTransitionController_->OnGameOverWon();
  cameraStatistics_->RemoveFollowTransform(Position());
  PlayerStats::Instance()->Inventory()->Reset();
  fadeOutAllButMotion();
  SetFacingDirection(true);
  skeletonAnimation_->tracks().set(motionTrackId_, "win");
  skeletonAnimation_->tracks().queue(motionTrackId_, "walk", true);
}

}  // namespace KTV
