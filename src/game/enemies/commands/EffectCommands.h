#pragma once

#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/minds/commands/WaitCommands.h"
#include "game/framework/camera/CameraShaker.h"

namespace KTV {

class PoolableBurstParticleSystem;
class PoolableLoopedParticleSystem;
class PoolableSingleCycleParticleSystem;

// What an enemy makes the player see and hear.

// Fades the lights on the enemy in or out, in the time that it waits.
class LightIntensityCommand : public WaitRandomTimeCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<LightIntensityCommand>& type);
  bool fadeIn_ = false;
};

// Darkens the place.
class DimLightsCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<DimLightsCommand>& type);
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
};

// Shows one of three kinds of effects. A looped one plays as long as the command waits, an endless one until the
// command is disposed.
class PlayParticleCommand : public WaitRandomTimeCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<PlayParticleCommand>& type);
  engine::Vec3 place(EnemyController& enemy, const engine::Bone& bone) const;

  std::string spawnAtBoneName_;  // empty: on the ground below the enemy, or at the ceiling above it
  bool followEnemy_ = false;
  bool followBone_ = false;
  bool placeAtCeiling_ = false;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  bool applyOffsetFromEnemy_ = false;
  float offsetFromEnemy_ = 0;  // forwards
  PoolableLoopedParticleSystem* loopedParticleSystem_ = nullptr;
  PoolableBurstParticleSystem* burstParticleSystem_ = nullptr;
  PoolableSingleCycleParticleSystem* singleCycleParticleSystem_ = nullptr;
  bool endless_ = false;
  ByEnemy<engine::LifeRef<PoolableLoopedParticleSystem>> psByEnemy_;
  ByEnemy<engine::Bone> boneByEnemy_;
};

// Plays or stops a sound. When the command holds back states, the sound ends with it.
class SoundCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<SoundCommand>& type);
  engine::Object* place(EnemyController* enemy) const;  // none: the camera
  void release(EnemyController* enemy);

  engine::Only<AudioController> audioController_;
  bool play_ = true;
  bool placeAtTransform_ = true;
  bool followTransform_ = true;
  bool stopWithFade_ = false;
  std::string sound_;
  ByEnemy<bool> soundForEnemies_;
};

// Time itself holds its breath: for a moment that nobody should miss.
class SlowMotionCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<SlowMotionCommand>& type);
  engine::Only<SlowMotionController> slowMotionController_;
  float duration_ = 1;  // real seconds
};

class CameraShakeCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<CameraShakeCommand>& type);
  CameraShakeConfig* shaker_ = nullptr;
  ByEnemy<CameraShaker::ShakeId> shakeByEnemy_;
};

enum class PlayerInputControlType { Enable = 0, Disable = 1 };
void describe(engine::Enum<PlayerInputControlType>& names);

// Takes the controls out of the player's hands, or gives them back.
class PlayerInputControlCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool NeedsEnemy() const override { return false; }

 private:
  friend void describe(engine::Type<PlayerInputControlCommand>& type);
  PlayerInputControlType type_ = PlayerInputControlType::Enable;
};

}  // namespace KTV
