#pragma once

#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/minds/EnemyStatefulState.h"
#include "game/enemies/states/SpikeConfig.h"

namespace KTV {

class EnemyWeaponDynamicBehaviour;
class PoolableLoopedParticleSystem;

// Rows of strikes with gaps: each event of an animation shows a row, the next one lets it strike.

struct BS01_PhaseTwoData {
  std::vector<engine::LifeRef<EnemyWeaponController>> projectiles;  // of the row that hasn't struck yet
  std::vector<engine::Vec3> attackPositions;                        // where they will fall, until they are up there
  float attackThresholdX = 0;                                       // towards which the row runs
  int spikeAttackState = 0;
  int shootAttackState = 0;
  float shootAttackTime = -1;  // seconds since the last shot; -1: none is on its way
};

// Raises spikes, or shoots up what then comes down in a row.
class BS01_PhaseTwo : public EnemyStatefulState<BS01_PhaseTwoData> {
 public:
  static constexpr int ATTACK_SPIKES_COUNT = 12;
  static constexpr int ATTACK_SHOOT_COUNT = 12;
  static constexpr float SHOOT_REPOSITION_AFTER = 0.5f;    // seconds after the shot
  static constexpr float SHOOT_FIRE_AFTER_REPOSITION = 1;  // likewise

  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void UpdateState(EnemyController& enemy, float deltaTime) override;
  void OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<BS01_PhaseTwo>& type);
  void attackWithSpikes(EnemyController& enemy, BS01_PhaseTwoData& data);
  void shoot(EnemyController& enemy, BS01_PhaseTwoData& data);
  void reposition(BS01_PhaseTwoData& data);
  void letFall(BS01_PhaseTwoData& data);
  void finishLastRow(BS01_PhaseTwoData& data);

  engine::Only<EnemyAssetLoader> assetLoader_;
  engine::Only<PoolExpander> poolExpander_;
  std::string attackSpikesAnimationName_, attackSpikesEventName_;
  EnemyAssetType spikeAssetType_ = EnemyAssetType::NONE;
  PoolableLoopedParticleSystem* spikeTelegraphPrefab_ = nullptr;
  std::string shootAnimationName_, shootEventName_;
  EnemyAssetType shootAssetType_ = EnemyAssetType::NONE;
  PoolableLoopedParticleSystem* shootTelegraphPrefab_ = nullptr;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  float spikeOffsetFromBoss_ = 4;
  std::vector<SpikeConfig> spikeWavesConfig_;  // by turns
  EnemyWeaponDynamicBehaviour* shootDynamicBehaviour_ = nullptr;
  EnemyWeaponDynamicBehaviour* shootDownDynamicBehaviour_ = nullptr;
  EnemyCommand* spawnShootWeaponCommand_ = nullptr;  // puts one into its primary hand
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
};

// Hangs a row above the screen, then drops it.
class BS02_HitState : public EnemyStatefulState<BS01_PhaseTwoData> {
 public:
  static constexpr int ATTACK_COUNT = 10;

  void OnEnter(EnemyController& enemy, EnemyState* oldState) override;
  void OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) override;
  void OnExit(EnemyController& enemy, EnemyState* newState) override;

 private:
  friend void describe(engine::Type<BS02_HitState>& type);
  void hang(EnemyController& enemy, BS01_PhaseTwoData& data);
  void drop(BS01_PhaseTwoData& data);

  engine::Only<EnemyAssetLoader> assetLoader_;
  engine::Only<PoolExpander> poolExpander_;
  std::string hitEventName_;
  EnemyAssetType hitAssetType_ = EnemyAssetType::NONE;
  PoolableLoopedParticleSystem* hitTelegraphPrefab_ = nullptr;
  EnemyWeaponDynamicBehaviour* staticWeaponBehaviour_ = nullptr;
  EnemyWeaponDynamicBehaviour* dynamicWeaponBehaviour_ = nullptr;
  std::vector<SpikeConfig> spikeWavesConfig_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
};

}  // namespace KTV
