/*
 * Runs a player made of two skeletons: the base's gunner and a truck whose motion track carries
 * the ride. Initialize clears what an earlier run left and starts intro(), which brings the truck
 * to its place, hands over to camera, screen and tutorial, and sets isInMotion_ as its last act.
 * From then on Move can turn jump input into jumps, which play on a second track over the ride.
 * Die replaces the ride with the crash and fails the level. Looped particles and the idle sound
 * are started and stopped through paired helpers, and onDisable ends them.
 */
#include "game/player/VehiclePlayerController.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/effects/ActorLightsController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/scenes/LongWait.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/IInteractable.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<VehiclePlayerController>& type) {
  using T = VehiclePlayerController;
  type.base<PlayerControllerBase>();
  type.field("vehicle", &T::vehicle_).fromOwnObject().required();
  type.field("gunnerIdleAnimation", &T::gunnerIdleAnimation_).required();
  type.field("gunnerDeathAnimation", &T::gunnerDeathAnimation_).required();
  type.field("nonRootMotionTrackId", &T::nonRootMotionTrackId_);
  type.field("runOverTrackId", &T::runOverTrackId_);
  type.field("idleHeadAnimation", &T::idleHeadAnimation_).required();
  type.field("rideAnimation", &T::rideAnimation_).required();
  type.field("rideIdleAnimation", &T::rideIdleAnimation_).required();
  type.field("jumpInAnimation", &T::jumpInAnimation_).required();
  type.field("jumpAnimation", &T::jumpAnimation_).required();
  type.field("jumpOutAnimation", &T::jumpOutAnimation_).required();
  type.field("jumpAnimationEvent", &T::jumpAnimationEvent_);
  type.field("landAnimationEvent", &T::landAnimationEvent_);
  type.field("accelerateAnimation", &T::accelerateAnimation_).required();
  type.field("decelerateAnimation", &T::decelerateAnimation_).required();
  type.field("introStopAnimation", &T::introStopAnimation_).required();
  type.field("stationaryAnimation", &T::stationaryAnimation_).required();
  type.field("runOverAnimation", &T::runOverAnimation_).required();
  type.field("crashAnimation", &T::crashAnimation_).required();
  type.field("idleAfterCrashAnimation", &T::idleAfterCrashAnimation_).required();
  type.field("jumpParticleSystemPrefab", &T::jumpParticleSystemPrefab_).required();
  type.field("crashSmokeParticlePrefab", &T::crashSmokeParticlePrefab_).required();
  type.field("exhaustParticleSystemPrefab", &T::exhaustParticleSystemPrefab_).required();
  type.field("crashExplosionParticle", &T::crashExplosionParticle_).required();
  type.field("crashExplosionParticlePosition", &T::crashExplosionParticlePosition_).required();
  type.field("crashSmokeParticlePosition", &T::crashSmokeParticlePosition_).required();
  type.field("jumpDriveTransform", &T::jumpDriveTransform_).required();
  type.field("controlsTutorialControllerInfo", &T::controlsTutorialControllerInfo_);
  type.field("ambientSoundPlaylist", &T::ambientSoundPlaylist_);
  type.field("idleSoundName", &T::idleSoundName_);
  type.field("jumpSoundName", &T::jumpSoundName_);
  type.field("landSoundName", &T::landSoundName_);
  type.field("startEngineSoundName", &T::startEngineSoundName_);
  type.field("crashExplosionSoundName", &T::crashExplosionSoundName_);
}
static engine::Registered<VehiclePlayerController> registered;

constexpr float JUMP_DRIVE_TIME = 0.6f;  // seconds

void VehiclePlayerController::onCreate() {
  PlayerControllerBase::onCreate();
  // Track 0 moves nothing and the motion track moves the truck in full. The order matters if the
  // motion track is itself 0: the second call then wins.
  rootMotion_->setMultiplier(0, {0, 0});
  rootMotion_->setMultiplier(motionTrackId_, {1, 1});
}

// --- into the level ---

void VehiclePlayerController::Initialize() {
  PlayerControllerBase::Initialize();
  ride().setEmpty(nonRootMotionTrackId_);
  skeletonAnimation_->tracks().set(motionTrackId_, gunnerIdleAnimation_, true);
  skeletonAnimation_->tracks().set(headTrackId_, idleHeadAnimation_, true);
  if (actorLightsController_) actorLightsController_->ActivateInEnemyLights(true);
  // The controller can be initialized again, so particles, sound and flags of an earlier run are
  // cleared before the new intro.
  StopExhaustParticle();
  StopJumpParticle();
  StopCrashSmokeParticle();
  isJumping_ = isInMotion_ = false;
  // Two intros at once would both place the truck and start the game, so the old routine is
  // stopped before its handle is overwritten.
  stop(wayIn_);  // an earlier one
  wayIn_ = start(intro());
}

// The way into the level, spread over frames. The truck starts at the walk-in position and either
// brakes to a stop, if this level teaches the controls, or rides at full speed up to the level's
// start. Only then do camera, gameplay screen and tutorial begin.
engine::Routine VehiclePlayerController::intro() {
  SetPosition(InitialWalkStartPosition().xy());
  cameraStatistics_->InitializeCamera(*GetCameraProfile(), LevelStartPosition());
  co_await engine::nextFrame();

  const Level* level = LevelController::Instance()->CurrentLevel();
  const TutorialControllerInfo* info = level ? level->TutorialControllerInfo() : nullptr;
  // The infos are compared by address: the level must use the very object set on this vehicle. A
  // level without an info never matches.
  const bool teachesControls = info && info == controlsTutorialControllerInfo_;
  LongWait wait;
  wait.For("the truck to reach its place");
  if (teachesControls) {
    // The stop animation plays once with the stationary loop queued behind it, so the wait below
    // ends when that loop takes over the motion track.
    AnimateIntroStop();
    while (isRiding(introStopAnimation_)) co_await engine::nextFrame();
    StopExhaustParticle();
  } else {
    // Here the ride loops without end, so arrival is judged by position: the wait lasts until x
    // reaches the level's start.
    AnimateRideFullSpeed();
    while (Position().x < LevelStartPosition().x) co_await engine::nextFrame();
  }
  wait.Over();
  // The camera stood still while the truck drove in and follows it from here.
  cameraStatistics_->SetFollowTransform(&object());
  uiInstancePermanent_->Manager()->OpenScreen(uiInstancePermanent_->Screens().Get<UIGameplayScreen>(), {}, true);
  gameController_->TriggerOnGameStarted();

  TutorialController* tutorial = info ? info->TutorialController() : nullptr;
  // A tutorial that is already running is not started a second time.
  if (tutorial && !tutorial->IsTutorialRunning()) tutorial->StartTutorial();
  if (teachesControls) {
    // The wait ends at once if there is no tutorial, and also if the tutorial object goes away
    // while it runs.
    co_await engine::waitWhile([running = base::Ref(tutorial)] { return running && running->IsTutorialRunning(); });
    audioController_->PlayPlayerSound(startEngineSoundName_);
    // The engine is heard for one second before the truck pulls away.
    co_await engine::seconds(1);
    AnimateAcceleration();
  }
  // Set last, because AnimateJump refuses to jump until it is true; input during the intro or the
  // controls tutorial makes no jump.
  isInMotion_ = true;
}

// --- riding ---

engine::Tracks& VehiclePlayerController::ride() const { return vehicle_->tracks(); }

bool VehiclePlayerController::isRiding(const std::string& animation, int track) const {
  // A negative track stands for the motion track. Only the entry now playing counts, not queued
  // ones, and an empty track gives false.
  const engine::TrackEntry* entry = ride().current(track < 0 ? motionTrackId_ : track);
  return entry && entry->name() == animation;
}

void VehiclePlayerController::activateAmbientSound() {
  audioController_->ActivateNonInteruptedWorldAmbientSound(ambientSoundPlaylist_);
}

void VehiclePlayerController::AnimateRideFullSpeed() {
  activateAmbientSound();
  ride().set(motionTrackId_, rideAnimation_, true);
  ride().set(nonRootMotionTrackId_, rideIdleAnimation_, true);
  StartExhaustParticle();
}

void VehiclePlayerController::AnimateAcceleration() {
  activateAmbientSound();
  ride().set(motionTrackId_, accelerateAnimation_, false);
  // The full-speed loop is queued behind the one-shot acceleration, so no later call is needed to
  // go over to it.
  ride().queue(motionTrackId_, rideAnimation_, true);
  ride().set(nonRootMotionTrackId_, rideIdleAnimation_, true);
  StartExhaustParticle();
}

void VehiclePlayerController::AnimateDeceleration() {
  activateAmbientSound();
  ride().set(motionTrackId_, decelerateAnimation_, false);
}

void VehiclePlayerController::AnimateIntroStop() {
  activateAmbientSound();
  ride().set(motionTrackId_, introStopAnimation_, false);
  ride().queue(motionTrackId_, stationaryAnimation_, true);
  StartExhaustParticle();
}

void VehiclePlayerController::AnimateStationary() { ride().set(motionTrackId_, stationaryAnimation_, true); }

void VehiclePlayerController::Move() {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  if (!input.HasAimInput()) SetFacingDirection(true);  // the gunner watches the road
  if (input.HasJumpInput()) AnimateJump();
}

void VehiclePlayerController::AnimateJump() {
  // No jump before the intro is over, during another jump or after death.
  if (!isInMotion_ || isJumping_ || !IsAlive()) return;
  isJumping_ = true;
  // A jump asked for while the last one is still in its jump-out goes straight into the next jump.
  // Otherwise the order is jump-in, jump, jump-out, and then the riding loop again.
  if (isRiding(jumpOutAnimation_, nonRootMotionTrackId_)) {
    ride().set(nonRootMotionTrackId_, jumpAnimation_, false);
  } else {
    ride().set(nonRootMotionTrackId_, jumpInAnimation_, false);
    ride().queue(nonRootMotionTrackId_, jumpAnimation_, false);
  }
  ride().queue(nonRootMotionTrackId_, jumpOutAnimation_, false);
  ride().queue(nonRootMotionTrackId_, rideIdleAnimation_, true);
  // begin() overwrites the reference, so particles of the previous jump must be finished first.
  StopJumpParticle();
  begin(jumpParticles_, jumpParticleSystemPrefab_, jumpDriveTransform_);
  // The old timer would cut the new particles short: with jumps at 0 s and 0.4 s it would fire at
  // 0.6 s, only 0.2 s into the second.
  ReleaseJumpParticleTween();
  stopJumpParticleTween_ = engine::callAfter(JUMP_DRIVE_TIME, [this] { StopJumpParticle(); }).owner(*this);
}

void VehiclePlayerController::OnSkeletonAnimationEnd(engine::TrackEntry& entry) {
  // The flag falls with the jump itself, not with the jump-out after it. That gap is what lets
  // AnimateJump chain the next jump from the jump-out.
  if (entry.name() == jumpAnimation_) isJumping_ = false;
}

void VehiclePlayerController::OnSkeletonAnimationCustomEvent(engine::TrackEntry& entry, const std::string& event) {
  // Sounds are tied to events of the jump animation; events of the same name in other animations
  // stay silent.
  if (entry.name() != jumpAnimation_) return;
  if (event == jumpAnimationEvent_) audioController_->PlayPlayerSound(jumpSoundName_);
  if (event == landAnimationEvent_) audioController_->PlayPlayerSound(landSoundName_);
}

void VehiclePlayerController::OnMeleeDetectorTriggerEnter(IByPlayerChainHittable& hittable) {
  // Played on its own track, so the ride and a jump go on beneath it. A target that is no longer
  // alive causes no bump.
  if (hittable.IsAlive()) ride().set(runOverTrackId_, runOverAnimation_, false);
}

// --- the end ---

void VehiclePlayerController::ReduceHealth(float damage) {
  PlayerStats::Instance()->CurrentHealth -= damage;
  // Sent after the health has changed, so that listeners read the new value.
  PlayerStats::Instance()->TriggerOnPlayerHealthChanged();
}

void VehiclePlayerController::Die(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 enemyPosition) {
  StopExhaustParticle();
  StartCrashSmokeParticle();
  if (actorLightsController_) actorLightsController_->ActivateInEnemyLights(false);
  // Every truck track is emptied first, or the riding loop, a jump or a run-over would still play
  // over the crash.
  for (int track = 0; track < ride().count(); ++track) ride().setEmpty(track);
  ride().set(motionTrackId_, crashAnimation_, false);
  ride().queue(motionTrackId_, idleAfterCrashAnimation_, true);
  fadeOutAllBut(motionTrackId_);
  // The same track number is used on the gunner's skeleton, which is separate from the truck's, so
  // the two animations do not replace each other.
  skeletonAnimation_->tracks().set(motionTrackId_, gunnerDeathAnimation_, false);
  PoolManager::Spawn(*crashExplosionParticle_, crashExplosionParticlePosition_->worldPosition());
  audioController_->PlayPlayerSound(crashExplosionSoundName_);
  LevelController::Instance()->FailCurrentLevel(&enemyAsset);
  // With isInMotion_ down, AnimateJump stays shut until the intro of a new run has finished.
  isJumping_ = isInMotion_ = false;
}

void VehiclePlayerController::OnGameOverWon(bool isTutorial) {
  uiInstancePermanent_->Manager()->CloseScreen(uiInstancePermanent_->Screens().Get<UIGameplayScreen>(), true);
  // After a tutorial there is no scene transition; the screen is closed and the camera let go in
  // both cases.
  if (!isTutorial) sceneTransitionController_->OnGameOverWon();
  cameraStatistics_->RemoveFollowTransform(Position());
}

void VehiclePlayerController::onDisable() {
  StopExhaustParticle();
  StopJumpParticle();
  StopCrashSmokeParticle();
  // The timer's callback uses this object, so it is killed along with the particles it would stop.
  ReleaseJumpParticleTween();
  PlayerControllerBase::onDisable();
}

void VehiclePlayerController::onQuit() { StopIdleSound(); }

// --- smoke and noise ---

void VehiclePlayerController::begin(LoopedParticles& particles, PoolableLoopedParticleSystem* prefab,
                                    engine::Object* at) {
  // The reference is overwritten without a look at what it held, so callers finish the old system
  // first. Both the prefab and the object to follow must be set.
  particles = &PoolManager::Spawn(*prefab, at->worldPosition());
  particles->FollowTransform(*at);
}

void VehiclePlayerController::finish(LoopedParticles& particles, engine::Object* at) {
  // With nothing running this only clears the reference, so the stop methods can be called at any
  // time, as Initialize does. Following ends before the system goes back to the pool, so it does
  // not return there still tied to this truck.
  if (particles) {
    particles->ClearFollowTransform(*at);
    particles->StopAndDespawn(false);
  }
  particles = {};
}

void VehiclePlayerController::StartExhaustParticle() {
  // Stopping first also ends the idle sound, so exhaust and sound start again together.
  StopExhaustParticle();
  PlayIdleSound();
  begin(exhaustParticles_, exhaustParticleSystemPrefab_, exhaustTransform_);
}

void VehiclePlayerController::StopExhaustParticle() {
  StopIdleSound();
  finish(exhaustParticles_, exhaustTransform_);
}

void VehiclePlayerController::StopJumpParticle() { finish(jumpParticles_, jumpDriveTransform_); }

void VehiclePlayerController::StartCrashSmokeParticle() {
  StopCrashSmokeParticle();
  begin(crashSmokeParticles_, crashSmokeParticlePrefab_, crashSmokeParticlePosition_);
}

void VehiclePlayerController::StopCrashSmokeParticle() { finish(crashSmokeParticles_, crashSmokeParticlePosition_); }

void VehiclePlayerController::ReleaseJumpParticleTween() {
  stopJumpParticleTween_.kill();
  stopJumpParticleTween_ = {};
}

void VehiclePlayerController::PlayIdleSound() {
  // The flag lets only the first call through; further calls do nothing until StopIdleSound lowers
  // it.
  if (!std::exchange(hasIdleSound_, true)) audioController_->PlayPlayerSoundIfNotPlaying(idleSoundName_);
}

void VehiclePlayerController::StopIdleSound() {
  // The sound is stopped only if this controller started it, so the many stops without a start
  // never reach the audio controller.
  if (std::exchange(hasIdleSound_, false)) audioController_->StopPlayerSound(idleSoundName_, true);
}

}  // namespace KTV
