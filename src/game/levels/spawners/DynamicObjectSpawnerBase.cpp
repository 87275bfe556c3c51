#include "game/levels/spawners/DynamicObjectSpawnerBase.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<DynamicObjectSpawnerBase>& type) {
  using T = DynamicObjectSpawnerBase;
  type.field("spawnDistanceToPlayer", &T::spawnDistanceToPlayer_);
  type.field("autoRespawnTime", &T::autoRespawnTime_);
  type.field("spawned", &T::spawned_);
}

void DynamicObjectSpawnerBase::setUp() {
  EventsController::OnGameInitialization.add(base::method<&DynamicObjectSpawnerBase::ResetObject>(this));
}

void DynamicObjectSpawnerBase::cleanUp() {
  EventsController::OnGameInitialization.remove(base::method<&DynamicObjectSpawnerBase::ResetObject>(this));
  ResetObject();
}

// Out of a pool it stands in a new place. Whoever it brought to the last one has long gone his own way.
void DynamicObjectSpawnerBase::onEnable() {
  hasSpawnedObject_ = false;
  spawnedObject_ = {};
}

void DynamicObjectSpawnerBase::ResetObject() {
  hasSpawnedObject_ = false;
  // Forgotten first: on its way out it may say that it has gone.
  if (engine::Object* object = std::exchange(spawnedObject_, {}).get()) PoolManager::Despawn(*object);
  autoRespawnDelayedCall_.kill();
}

bool DynamicObjectSpawnerBase::isGameplay() const { return gameController_->GameState() == GameState::Gameplay; }

void DynamicObjectSpawnerBase::onLateFrame() {
  if (hasSpawnedObject_ || !isGameplay()) return;
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin();
  if (!skin || skin->PlayerSkinType() != PlayerSkinType::PickupTruck) {
    const LevelController& levels = *LevelController::Instance();
    for (const Level* level : {levels.CurrentLevel(), levels.CurrentTutorialLevel()}) {
      if (level && level->HasCompletedAllWaves()) return;
    }
  }
  const float playerX = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  const float distance = spawnDistanceToPlayer_ + cameraStatistics_->ExtraHalfWidth();
  if (std::abs(playerX - object().worldPosition().x) > distance) return;
  hasSpawnedObject_ = true;
  spawnedObject_ = SpawnObject();
  if (spawnedObject_) spawned_();
}

void DynamicObjectSpawnerBase::OnObjectDespawnedExternally() {
  spawnedObject_ = {};
  TryAutoRespawn();
}

void DynamicObjectSpawnerBase::TryAutoRespawn() {
  if (autoRespawnTime_ <= 0 || !isGameplay()) return;
  autoRespawnDelayedCall_.kill();
  autoRespawnDelayedCall_ = engine::callAfter(autoRespawnTime_, [this] { hasSpawnedObject_ = false; });
  autoRespawnDelayedCall_.owner(*this);
}

}  // namespace KTV
