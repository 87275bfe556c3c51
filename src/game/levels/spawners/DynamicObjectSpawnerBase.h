#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace KTV {

// Stands in a level and brings one object when the player comes near. Once in each play, or again some time after that
// object has gone.
class DynamicObjectSpawnerBase : public engine::Component {
 public:
  void ResetObject();
  virtual void OnObjectDespawnedExternally();  // whatever happened to it

  void onCreate() override { setUp(); }
  void onDestroy() override { cleanUp(); }
  void onEnable() override;
  void onLateFrame() override;
  void onQuit() override { spawnedObject_ = {}; }

 protected:
  friend void describe(engine::Type<DynamicObjectSpawnerBase>& type);
  virtual engine::Object* SpawnObject() = 0;  // none: this spawner is spent for the play
  virtual void TryAutoRespawn();
  void setUp();
  void cleanUp();
  bool isGameplay() const;

  float spawnDistanceToPlayer_ = 10;
  float autoRespawnTime_ = 0;  // seconds of game time after the object has gone; 0: never
  engine::Binding spawned_;    // what else happens in the scene then
  engine::Only<GameController> gameController_;
  engine::Only<AudioController> audioController_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<CameraStatistics> cameraStatistics_;

  bool hasSpawnedObject_ = false;
  engine::LifeRef<engine::Object> spawnedObject_;
  engine::Tween autoRespawnDelayedCall_;
};
void describe(engine::Type<DynamicObjectSpawnerBase>& type);

}  // namespace KTV
