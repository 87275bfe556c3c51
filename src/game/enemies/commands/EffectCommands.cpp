/*
 * Starts, sustains and ends the lights, particles, sounds, slow motion, camera shakes and input
 * switches that enemy commands ask for. ExecuteInternal starts an effect, OnUpdate returns true as
 * long as the command has to go on, and Dispose ends or forgets what was started. One command
 * object can serve several enemies at once, so what must outlast ExecuteInternal is kept in maps
 * keyed by the enemy. The particle, sound and shake maps get no entry from an instantaneous
 * command. The describe functions bind fields to names given as strings, so renaming a member does
 * not change the name it is described by.
 */
#include "game/enemies/commands/EffectCommands.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/framework/AudioController.h"
#include "game/framework/SlowMotionController.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/input/InputInformation.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"
#include "game/levels/SceneEnvironment.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<LightIntensityCommand>& type) {
  type.base<WaitRandomTimeCommand>();
  type.field("fadeIn", &LightIntensityCommand::fadeIn_);
}
static engine::Registered<LightIntensityCommand> registeredLightIntensity;

void describe(engine::Type<DimLightsCommand>& type) { type.base<EnemyCommand>(); }
static engine::Registered<DimLightsCommand> registeredDimLights;

void describe(engine::Type<PlayParticleCommand>& type) {
  type.base<WaitRandomTimeCommand>();
  type.field("spawnAtBoneName", &PlayParticleCommand::spawnAtBoneName_);
  type.field("followEnemy", &PlayParticleCommand::followEnemy_);
  type.field("followBone", &PlayParticleCommand::followBone_);
  type.field("placeAtCeiling", &PlayParticleCommand::placeAtCeiling_);
  type.field("applyOffsetFromEnemy", &PlayParticleCommand::applyOffsetFromEnemy_);
  type.field("offsetFromEnemy", &PlayParticleCommand::offsetFromEnemy_);
  type.field("loopedParticleSystem", &PlayParticleCommand::loopedParticleSystem_);
  type.field("burstParticleSystem", &PlayParticleCommand::burstParticleSystem_);
  type.field("singleCycleParticleSystem", &PlayParticleCommand::singleCycleParticleSystem_);
  type.field("endless", &PlayParticleCommand::endless_);
}
static engine::Registered<PlayParticleCommand> registeredPlayParticle;

void describe(engine::Type<SoundCommand>& type) {
  type.base<EnemyCommand>();
  type.field("play", &SoundCommand::play_);
  type.field("placeAtTransform", &SoundCommand::placeAtTransform_);
  type.field("followTransform", &SoundCommand::followTransform_);
  type.field("stopWithFade", &SoundCommand::stopWithFade_);
  type.field("sound", &SoundCommand::sound_);
}
static engine::Registered<SoundCommand> registeredSound;

void describe(engine::Type<SlowMotionCommand>& type) {
  type.base<EnemyCommand>();
  type.field("duration", &SlowMotionCommand::duration_);
}
static engine::Registered<SlowMotionCommand> registeredSlowMotion;

void describe(engine::Type<CameraShakeCommand>& type) {
  type.base<EnemyCommand>();
  // Required because ExecuteInternal calls Shake through this pointer without a null test.
  type.field("shaker", &CameraShakeCommand::shaker_).required();
}
static engine::Registered<CameraShakeCommand> registeredCameraShake;

void describe(engine::Enum<PlayerInputControlType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<PlayerInputControlCommand>& type) {
  type.base<EnemyCommand>();
  type.field("type", &PlayerInputControlCommand::type_);
}
static engine::Registered<PlayerInputControlCommand> registeredPlayerInputControl;

void LightIntensityCommand::ExecuteInternal(EnemyController* enemy) {
  WaitRandomTimeCommand::ExecuteInternal(enemy);
  // Looked up only after the base call, so that the fade takes the same time as the wait recorded
  // for this enemy. A fresh draw could give another length, and is used only when there is no
  // entry.
  const float* wait = remainingTimeByController_.find(enemy);
  enemy->ActivateLights(fadeIn_, wait ? *wait : GetRandomTime(enemy));
}

void DimLightsCommand::ExecuteInternal(EnemyController*) {
  // A scene without an environment is left as it is.
  if (SceneEnvironment* place = sceneEnvironmentInfo_->SceneEnvironment()) place->DimLights();
}

// A bone decides the position alone: the offset and the ceiling flag count only without one.
// Otherwise x comes from the enemy and y is the ceiling or 0. With the enemy at x 4, a forward x
// of -1 and an offset of 2, the effect appears at x 2.
engine::Vec3 PlayParticleCommand::place(EnemyController& enemy, const engine::Bone& bone) const {
  if (bone) return SkeletonExtensions::KTV_GetBonePosition(bone);
  float x = enemy.object().worldPosition().x;
  if (applyOffsetFromEnemy_) x += enemy.VisualComponent()->GetForwardVector().x * offsetFromEnemy_;
  return {x, placeAtCeiling_ ? sceneEnvironmentInfo_->SceneEnvironment()->CeilingPosition() : 0};
}

void PlayParticleCommand::ExecuteInternal(EnemyController* enemy) {
  WaitRandomTimeCommand::ExecuteInternal(enemy);
  // An empty name gives a bone that tests false, which place() and the bookkeeping below take as
  // "no bone".
  const engine::Bone bone =
      spawnAtBoneName_.empty() ? engine::Bone() : enemy->SkeletonAnimation()->bone(spawnAtBoneName_);
  const engine::Vec3 position = place(*enemy, bone);
  // Only one effect is spawned even if several are set: burst goes before single cycle, and single
  // cycle before looped.
  if (burstParticleSystem_) {
    PoolManager::Spawn(*burstParticleSystem_, position);
  } else if (singleCycleParticleSystem_) {
    PoolManager::Spawn(*singleCycleParticleSystem_, position);
  } else if (loopedParticleSystem_) {
    PoolableLoopedParticleSystem& looped = PoolManager::Spawn(*loopedParticleSystem_, position);
    if (followEnemy_) looped.FollowTransform(enemy->VisualComponent()->object());
    // An instantaneous command cannot count on a later OnUpdate or Dispose to end the loop, so the
    // stop is scheduled right here. Otherwise the system is remembered, and Dispose stops it.
    if (IsInstantaneous(enemy)) {
      looped.StopAndDespawnDelayed(GetRandomTime(enemy), false);
    } else {
      psByEnemy_[enemy] = &looped;
      if (bone) boneByEnemy_[enemy] = bone;
    }
  }
}

bool PlayParticleCommand::OnUpdate(EnemyController* enemy, float deltaTime) {
  // Both tests are needed: there may be no entry for this enemy, or the reference in it may no
  // longer lead to a particle system.
  if (const auto* looped = psByEnemy_.find(enemy); looped && *looped) {
    const engine::Bone* bone = boneByEnemy_.find(enemy);
    if (followBone_ && bone) (*looped)->object().setWorldPosition(SkeletonExtensions::KTV_GetBonePosition(*bone));
    // Returns before the base counts down its wait, so time cannot end an endless loop. Without a
    // live looped system the flag has no effect and the wait decides.
    if (endless_) return true;
  }
  return WaitRandomTimeCommand::OnUpdate(enemy, deltaTime);
}

void PlayParticleCommand::Dispose(EnemyController* enemy) {
  // The system has to be stopped before the erase, which drops the reference that leads to it.
  if (const auto* looped = psByEnemy_.find(enemy); looped && *looped) (*looped)->StopAndDespawn(false);
  psByEnemy_.erase(enemy);
  boneByEnemy_.erase(enemy);
  WaitRandomTimeCommand::Dispose(enemy);
}

// Used for starting and for stopping alike, so that a stop names the same object that the sound
// was placed at.
engine::Object* SoundCommand::place(EnemyController* enemy) const {
  return placeAtTransform_ && enemy ? &enemy->object() : nullptr;
}

void SoundCommand::ExecuteInternal(EnemyController* enemy) {
  if (sound_.empty()) return;
  if (!play_) {
    audioController_->StopSoundGroup(sound_, place(enemy), stopWithFade_);
    return;
  }
  // A repeated run first stops the sound that this command still holds for the enemy. On a first
  // run release() finds no entry and does nothing.
  if (!IsInstantaneous(enemy) && enemy) {
    release(enemy);
    soundForEnemies_[enemy] = true;
  }
  audioController_->PlaySoundGroupAndForget(sound_, place(enemy), followTransform_);
}

// With an enemy, the entry made by playing keeps the command going, so a command that only stops a
// sound is over at once. Without an enemy there is no entry to ask, and a command that is not
// instantaneous goes on until it is disposed.
bool SoundCommand::OnUpdate(EnemyController* enemy, float) {
  return !IsInstantaneous(enemy) && (!enemy || soundForEnemies_.contains(enemy));
}

void SoundCommand::release(EnemyController* enemy) {
  // The erase is also the test: it fails when this enemy has no sound on record, so a second
  // release does not stop the group again.
  if (IsInstantaneous(enemy) || (enemy && !soundForEnemies_.erase(enemy))) return;
  audioController_->StopSoundGroup(sound_, place(enemy), stopWithFade_);
}

void SoundCommand::Dispose(EnemyController* enemy) {
  release(enemy);
  EnemyCommand::Dispose(enemy);
}

void SlowMotionCommand::ExecuteInternal(EnemyController*) { slowMotionController_->StartSlowMotion(duration_); }

void CameraShakeCommand::ExecuteInternal(EnemyController* enemy) {
  const CameraShaker::ShakeId shake = shaker_->Shake();
  // The shake starts in any case. Its id is kept only when there is an enemy to file it under and
  // a state to hold back.
  if (enemy && !IsInstantaneous(enemy)) shakeByEnemy_[enemy] = shake;
}

// Holds the command until the shaker reports that this very shake is over. A missing id or a
// missing shaker ends it at once.
bool CameraShakeCommand::OnUpdate(EnemyController* enemy, float) {
  const CameraShaker::ShakeId* shake = shakeByEnemy_.find(enemy);
  return shake && CameraShaker::Instance() && CameraShaker::Instance()->IsShaking(*shake);
}

void CameraShakeCommand::Dispose(EnemyController* enemy) {
  // Forgets the id only; the shake is not told to stop here.
  shakeByEnemy_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

void PlayerInputControlCommand::ExecuteInternal(EnemyController*) {
  // Nothing is remembered for undoing this, so disabled input needs another command of type
  // Enable, or some other caller, to come back.
  PlayerStats::Instance()->InputInformation().SetIsAllInputEnabled(type_ == PlayerInputControlType::Enable);
}

}  // namespace KTV
